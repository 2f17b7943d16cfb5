#!/usr/bin/env bash
# What whole matches must show: match.sh PROGRAM
set -euo pipefail
program=$1
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT

fail() { echo "$1"; exit 1; }
play() { "$program" "$@" >"$folder/out.txt" || { tail -n 20 "$folder/out.txt"; exit 1; }; }
shows() { grep -q "$1" "$folder/out.txt" || fail "no line with: $1"; }
hash() { grep -o 'hash .*' "$folder/out.txt"; }

play --events --picture "$folder/match.png"
shows '^place  1 .* wins'
shows '^place 30 '
shows 'notice .* kills fighter'
shows 'announced: notice.chests'
shows 'announced: notice.loot'
shows 'telemetry  Chest .* dies .* has dropped'
[ -s "$folder/match.png" ] || fail "no picture"

play --squad 3
shows ' knock-downs, [1-9][0-9]* raises'
[ "$(grep -c '^place 10 ' "$folder/out.txt")" = 3 ] || fail "the last team doesn't share its place"

# looking at a match doesn't change it
play --at 40
first=$(hash)
play --at 40 --picture "$folder/close.png" --around 600,600 --show all --mind 0
shows "$first"
shows 'LeaveAstral = 1'
shows 'MovementMode: '
play --at 40 --seed 2
[ "$(hash)" != "$first" ] || fail "another seed gives the same match"

# a match doesn't change the next one; such short ones miss the yardsticks
play --squad 3 --at 60 --seed 2 --picture "$folder/alone.png"
"$program" --squad 3 --at 60 --matches 2 --picture "$folder/second.png" >/dev/null || true
cmp "$folder/alone.png" "$folder/second.png" || fail "a match is another one after a match"

for wrong in "--squad 0" "--show nothing" "--map Nowhere" "--mode none" "--preset Nobody" --walk; do
    code=0
    "$program" $wrong >/dev/null 2>&1 || code=$?
    [ $code = 2 ] || fail "$wrong ends with code $code"
done
