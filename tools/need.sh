#!/usr/bin/env bash
# Installs what is missing, on Debian and Ubuntu, with what the .NET SDK needs itself. Each argument is a command or library and the
# package it comes from, such as libGL.so.1:libgl1. Where it cannot be installed, this says what to install, and fails.
set -euo pipefail

# Every release names the packages of these two libraries anew, but not the tools that bring them along.
sdk=dotnet-sdk-10.0
needs=("dotnet:$sdk" libssl.so:openssl libicuuc.so:icu-devtools "$@")

# A system without this list keeps its libraries in places of its own.
libraries=$(/sbin/ldconfig -p 2> /dev/null || true)
packages=()
for need in "${needs[@]}"; do
    name=${need%%:*}
    [[ $name != *.so* || -n $libraries ]] || continue
    if ! command -v "$name" > /dev/null && [[ $libraries != *"$name"* ]]; then
        packages+=("${need#*:}")
    fi
done

[ ${#packages[@]} -gt 0 ] || exit 0
fail() {
    echo "$1" >&2
    exit 1
}
please="Please install what these Debian packages hold, and start again: ${packages[*]}"
root=()
[ "$(id -u)" = 0 ] || root=(sudo)
can_install=true
for tool in "${root[@]}" apt-get; do
    command -v "$tool" > /dev/null || can_install=false
done
! $can_install || "${root[@]}" apt-get update -q || fail "$please"

# Not every system has this one as a package, and nothing can be built without it.
if [[ " ${packages[*]} " == *" $sdk "* ]] && ! apt-cache show "$sdk" > /dev/null 2>&1; then
    fail "The .NET 10 SDK is missing, and this system has no package $sdk: https://dotnet.microsoft.com/download tells how to get it."
fi

$can_install && "${root[@]}" apt-get install -q -y --no-install-recommends "${packages[@]}" || fail "$please"
