#!/usr/bin/env bash
# A second run prints the same bytes, also when another battle runs beside it: fighter_demo.sh PROGRAM
set -euo pipefail
program=$1
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT

"$program" >"$folder/alone.txt" || { cat "$folder/alone.txt"; exit 1; }
"$program" --second-world >"$folder/beside.txt" || { cat "$folder/beside.txt"; exit 1; }
diff "$folder/alone.txt" "$folder/beside.txt"
