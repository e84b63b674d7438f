#!/usr/bin/env bash
# Checks the code's format, builds everything and runs all tests, those with a window on a virtual screen.
set -euo pipefail
cd "$(dirname "$0")"

# Other systems have a screen, and nothing to install.
[ "$(uname)" = Linux ] || exec dotnet test

tools/need.sh Xvfb:xvfb xauth:xauth libGL.so.1:libgl1 libX11.so.6:libx11-6 libXcursor.so.1:libxcursor1 \
    libXrandr.so.2:libxrandr2 libXinerama.so.1:libxinerama1 libXi.so.6:libxi6 libXtst.so.6:libxtst6 \
    pulseaudio:pulseaudio parec:pulseaudio-utils dbus-daemon:dbus-daemon

result=0
dotnet build Velmora.slnx -nologo -v quiet -clp:ErrorsOnly
dotnet format Velmora.slnx --no-restore --verify-no-changes || result=1

output=$(mktemp)
trap 'rm -f "$output"' EXIT
# A test that hangs is ended and named.
xvfb-run -a -s "-screen 0 1920x1080x24" dotnet test Velmora.slnx --no-build -nologo \
    --blame-hang-timeout 15min --blame-hang-dump-type none | tee "$output" || result=1

# Each project ends with a line such as "Passed!  - Failed:     0, Passed:    22, Skipped:     0, ...".
awk '/ - Failed: +[0-9]+, Passed: +[0-9]+/ {
    match($0, /Failed: +[0-9]+/); failed += substr($0, RSTART + 7, RLENGTH - 7)
    match($0, /Passed: +[0-9]+/); passed += substr($0, RSTART + 7, RLENGTH - 7)
} END { printf "%d passed, %d failed\n", passed, failed }' "$output"
exit $result
