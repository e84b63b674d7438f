#!/usr/bin/env bash
# Installs what is missing, on Debian and Ubuntu. Each argument is a command or library and the package it comes from,
# such as libGL.so.1:libgl1.
set -euo pipefail

libraries=$(/sbin/ldconfig -p || true)
packages=()
for need in "$@"; do
    name=${need%%:*}
    if ! command -v "$name" > /dev/null && [[ $libraries != *"$name"* ]]; then
        packages+=("${need#*:}")
    fi
done

[ ${#packages[@]} -gt 0 ] || exit 0
root=()
[ "$(id -u)" = 0 ] || root=(sudo)
can_install=true
for tool in "${root[@]}" apt-get; do
    command -v "$tool" > /dev/null || can_install=false
done
! $can_install || "${root[@]}" apt-get update -q

# Not every system has this one as a package, and nothing can be built without it.
sdk=dotnet-sdk-10.0
lacks_sdk=false
[[ " ${packages[*]} " != *" $sdk "* ]] || lacks_sdk=true
if $lacks_sdk && ! apt-cache show "$sdk" > /dev/null 2>&1; then
    echo "The .NET 10 SDK is missing, and this system has no package $sdk: https://dotnet.microsoft.com/download tells how to get it." >&2
    exit 1
fi

if ! $can_install; then
    echo "Please install what these Debian packages hold: ${packages[*]}" >&2
    $lacks_sdk && exit 1
    exit 0
fi

"${root[@]}" apt-get install -q -y --no-install-recommends "${packages[@]}"
