#!/usr/bin/env bash
# Every duel ends with a death, and a second run prints the same bytes, also when another one runs beside it:
# duel_demo.sh PROGRAM
set -euo pipefail
program=$1
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT

for duel in tests/duels/*.txt; do
    "$program" "$duel" --picture "$folder/duel.png" >"$folder/alone.txt" || { echo "$duel"; tail -n 20 "$folder/alone.txt"; exit 1; }
    "$program" "$duel" --second-world >"$folder/beside.txt" || { tail -n 20 "$folder/beside.txt"; exit 1; }
    diff "$folder/alone.txt" "$folder/beside.txt"
done

"$program" --all >"$folder/all.txt" || { cat "$folder/all.txt"; exit 1; }
