#!/usr/bin/env bash
# Runs all effects of the game and checks what effect_demo says of them: effect_demo.sh PROGRAM
set -uo pipefail
program=$1
config=content/Preloaded/Config

fail() { echo "effect_demo: $1"; exit 1; }

"$program" $config/Effects/Beam.asset --ticks 20 | diff tests/programs/effect_demo.txt - || fail "another trace"

all=$("$program" --all --ticks 100) || fail "$(tail -n 20 <<<"$all")"
! grep '^Warning: ' <<<"$all" || fail "warnings"

# alone the graph's own number, by the ability the ability's
arrows() { "$program" "$config/$1/ArrowVolley.asset" | grep -o ' Arrow.start.OnStart' | wc -l; }
[ "$(arrows Effects) $(arrows Abilities)" = "5 3" ] || fail "the volley has $(arrows Effects) and $(arrows Abilities) arrows"

pulses=$("$program" $config/Effects/AltarPulse.asset --altar --ticks 1000 | grep -o ' start.OnStart' | wc -l)
[ "$pulses" = 1 ] || fail "an altar started its effect $pulses times"

# every class of nodes proves itself in the content
for node in $("$program" --nodes | sed -n 's/^\([A-Za-z]*\) (.*/\1/p'); do
    grep -qr "\"$node\"" $config/Effects || fail "no graph uses $node"
done
