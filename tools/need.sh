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
if ! command -v apt-get > /dev/null; then
    echo "Please install what these Debian packages hold: ${packages[*]}" >&2
    exit 0
fi

root=()
[ "$(id -u)" = 0 ] || root=(sudo)
"${root[@]}" apt-get update -q
"${root[@]}" apt-get install -q -y --no-install-recommends "${packages[@]}"
