#!/usr/bin/env bash
# What a match must show: match_demo.sh PROGRAM
set -euo pipefail
program=$1
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT

fail() { echo "$1"; exit 1; }
play() { "$program" "$@" >"$folder/out.txt" || { tail -n 20 "$folder/out.txt"; exit 1; }; }
shows() { grep -q "$1" "$folder/out.txt" || fail "no line with: $1"; }

play --player 3 --ticks 150
shows 'Boar .* comes into view'
shows ' goes out of view$'
shows 'dropped by Boar .* lies on the ground'
first=$(tail -n 1 "$folder/out.txt")

play --player 3 --ticks 150
shows "$first"
play --player 3 --ticks 150 --seed 2
grep -q "$first" "$folder/out.txt" && fail "another seed gives the same packets"

play --crowded
shows '7 packets and 2,921 bytes'

play --ticks 1 --mode ranked --points 120
shows 'scenario Silver'
play --ticks 1 --mode ranked --points -5
shows 'scenario Default'
