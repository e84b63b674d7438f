#!/usr/bin/env bash
# Builds and starts the game. Options go on to it: ./play.sh --user-folder second-player
set -euo pipefail
cd "$(dirname "$0")"

tools/need.sh libGL.so.1:libgl1 libX11.so.6:libx11-6 libXcursor.so.1:libxcursor1 libXrandr.so.2:libxrandr2 \
    libXinerama.so.1:libxinerama1 libXi.so.6:libxi6 libpulse.so.0:libpulse0

# To ask the build whether there is anything to do takes longer than to start.
built=src/Velmora/bin/built
if [ -n "$(find src stories tools Directory.* -newer "$built" -not -path "*/bin*" -not -path "*/obj*" -print -quit 2>&1)" ]; then
    dotnet build src/Velmora --configuration Release -nologo -verbosity:quiet -clp:ErrorsOnly
    touch "$built"
fi
exec dotnet src/Velmora/bin/Release/net10.0/Velmora.dll "$@"
