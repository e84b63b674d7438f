#!/usr/bin/env bash
# Builds and starts the game. Options go on to it: ./play.sh --user-folder second-player
set -euo pipefail
cd "$(dirname "$0")"

tools/need.sh libGL.so.1:libgl1 libX11.so.6:libx11-6 libXcursor.so.1:libxcursor1 libXrandr.so.2:libxrandr2 \
    libXinerama.so.1:libxinerama1 libXi.so.6:libxi6 libpulse.so.0:libpulse0
exec dotnet run --project src/Velmora --configuration Release -- "$@"
