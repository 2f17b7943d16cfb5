#!/usr/bin/env bash
# gallery.sh GALLERY: draws each kind of content, and holds the program to what it promises.
set -euo pipefail
gallery=$1
out=$(mktemp -d)
trap 'rm -rf "$out"' EXIT

fail() { echo "gallery.sh: $*" >&2; exit 1; }

meadow=(Demo/Meadow --size 320x180 --frames 2 --at 0.5)
"$gallery" "${meadow[@]}" "$out/first.png" --stats
"$gallery" "${meadow[@]}" "$out/second.png"
cmp "$out/first.png" "$out/second.png" || fail "two runs differ"

"$gallery" "${meadow[@]}" "$out/features.png" --set Darkness.active=true --set Glow.active=true
cmp -s "$out/first.png" "$out/features.png" && fail "the features change nothing"

"$gallery" Demo/Meadow/Hut Demo/Meadow/Paints/Coat Battle/Ground/Cobble Sounds/Interface/Tap "$out/kinds.png" \
    --size 160x90 --turn 2 | grep "^  6  Sounds/Interface/Tap$" || fail "the sheet has other cells"

# refused ANSWER ARGUMENT...: one line, and code 1
refused() {
    local code=0
    env -u DISPLAY -u WAYLAND_DISPLAY "$gallery" "${@:2}" >"$out/said" 2>&1 || code=$?
    sed -i '/^ATTENTION: /d' "$out/said" # Debian 13's graphics driver tells of its options, whatever it is told
    [[ $code == 1 && $(wc -l <"$out/said") == 1 ]] && grep -i "$1" "$out/said" || fail "${*:2}: $code, $(<"$out/said")"
}
refused "Nearest: Demo/Meadow," Demo/Medow "$out/none.png"
refused "display" Demo/Meadow --window
refused "speaks no Klingon" Kit/Button "$out/none.png" --language Klingon

if "$gallery" Kit/Label "$out/raw.png" --size 320x180 --set ':TextLabel.text={0}'; then
    fail "a finding is no failure"
fi
