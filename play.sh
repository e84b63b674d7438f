#!/usr/bin/env bash
# Builds and starts the game. Options go on to it: ./play.sh --user-folder ~/second-player
set -euo pipefail
cd "$(dirname "$0")"

# What makes the start quick below is there on Linux only.
[ "$(uname)" = Linux ] || exec dotnet run --project src/Velmora -- "$@"

# To ask the build whether there is anything to do takes longer than to start, and a story needs no build at all.
game=src/Velmora/bin/play
built=src/Velmora/bin/built
mistakes=stories/bin/mistakes.txt
changed_since() {
    [ -n "$(find "${@:2}" \( -name bin -o -name obj \) -prune -o -newer "$1" -print -quit 2>&1)" ]
}
# Of two players who start at once, one builds and the other one waits. What a build leaves running must not keep the lock.
(
    flock 9
    if changed_since "$built" src tools Directory.*; then
        tools/need.sh libGL.so.1:libgl1 libX11.so.6:libx11-6 libXcursor.so.1:libxcursor1 libXrandr.so.2:libxrandr2 \
            libXinerama.so.1:libxinerama1 libXi.so.6:libxi6 libpulse.so.0:libpulse0
        [ -e "$built" ] || echo "The game is being built. That takes a minute or two, and happens only once."
        # A full path, as --output makes one, ends the build where a folder has an apostrophe in its name.
        dotnet publish src/Velmora --configuration Release --no-self-contained -p:PublishDir=bin/play/ -p:CarriesContent=false \
            -nologo -verbosity:quiet -clp:ErrorsOnly 9<&-
        touch "$built"
    fi
    if changed_since "$mistakes" stories; then
        dotnet tools/StoryPackages/bin/Release/net10.0/StoryPackages.dll stories stories/bin > /dev/null
    fi
) 9< play.sh
cat "$mistakes" >&2

# Pictures are large: memory that comes in large pages is there at once, not 4 KB at a time, and 32 MB at hand bring a whole stage.
# Such room for each thread would be too much, so all take from one heap.
export GLIBC_TUNABLES=glibc.malloc.hugetlb=1:glibc.malloc.top_pad=33554432:glibc.malloc.arena_max=1
exec dotnet "$game/Velmora.dll" "$@"
