#!/usr/bin/env bash
# Draws every picture and sound of the game again from its source in this folder.
# Usage: art/render.sh [part]   where part is one of the steps below; without it, all of them.
# Needs node and npm, and Debian's librsvg2-bin, optipng, pngquant, sox, fluidsynth and fluid-soundfont-gm.
set -euo pipefail
cd "$(dirname "$0")"

pictures=../content/Pictures
sounds=../content/Sounds
lamp=../stories/last-lamp
lines=../stories/crossed-lines
export FONTCONFIG_FILE=$PWD/fonts.conf
[ -d node_modules ] || npm ci --no-audit --no-fund

step() {
    local name=$1 source=$2
    shift 2
    if [ -z "$only" ] || [ "$only" = "$name" ]; then node "$source" "$@"; fi
}

only=${1:-}
step shapes interface/shapes.mjs "$pictures"
step shades interface/shades.mjs "$pictures"
step icons interface/icons.mjs "$pictures"
step minigames interface/minigames.mjs "$pictures"
step interface-sounds interface/sounds.mjs "$sounds"
step title title/title.mjs "$pictures"
step icon title/icon.mjs "$pictures"
step endings title/endings.mjs "$lamp" "$pictures"
step figures lib/armature.mjs last-lamp/figures.mjs "$lamp/chara"
step scenes last-lamp/scenes.mjs "$lamp"
step things last-lamp/objects.mjs "$lamp"
step lips last-lamp/lips.mjs "$lamp"
step music last-lamp/music.mjs "$lamp" ../content
step effects last-lamp/effects.mjs "$lamp"
step lines-figures lib/armature.mjs crossed-lines/figures.mjs "$lines/chara"
step lines-scenes crossed-lines/scenes.mjs "$lines"
step lines-things crossed-lines/objects.mjs "$lines"
step lines-effects crossed-lines/effects.mjs "$lines"
step lines-covers crossed-lines/covers.mjs "$lines"
