#!/usr/bin/env bash
# Monkeys of many seeds, some at a time: tests/walks/long/monkey.sh FIRST LAST [AT_ONCE [BUILD_FOLDER [WALK...]]]
# Each plays the walks monkey*.txt in turn, or those that are named, as monkey_killing. What they did stays in
# build/monkeys; a failed one prints how to repeat it. With TROUBLE they play on a bad line, as tests/programs/line.py
# knows it: TROUBLE="delay=0.1 stalls=8 random=0.1 modes=500,401,json,closed,cut,late"
set -uo pipefail
cd "$(dirname "$0")/../../.."
export player=${4:-build}/tests/player out=build/monkeys
mkdir -p $out

# Sanitized, a monkey and his servers take 1.2 GB; with the usual half gigabyte of freed memory it would be 1.8.
export ASAN_OPTIONS=${ASAN_OPTIONS:-quarantine_size_mb=16:thread_local_quarantine_size_kb=64}

"${4:-build}/content" >/dev/null || exit # so that no two of them make it at once

play() { # a walk's name and a seed
    local run=$out/$1-$2
    "$player" "tests/walks/long/$1.txt" --seed "$2" --out "$run" ${TROUBLE:+--trouble "$TROUBLE"} &>"$run.txt" && rm -r "$run" && return
    echo "FAILED: $player tests/walks/long/$1.txt --seed $2"
    grep 'monkey.*: do monkey' "$run.txt" || tail -n 3 "$run.txt"
    return 1
}
export -f play

walks=${*:5}
walks=${walks:-$(basename -s .txt tests/walks/long/monkey*.txt)}
for seed in $(seq "$1" "$2"); do printf "%s $seed\n" $walks; done | xargs -P "${3:-2}" -L 1 bash -c 'play "$@"' monkey
code=$?

# each line of a monkey begins with the time and the count of actions, which begins anew with each walk
awk '
    FNR == 1 { last = 0; place = "" }
    $1 !~ /^[0-9.]+$/ || $2 !~ /^[0-9]+$/ { next }
    { count[place] += $2 - last; total += $2 - last; last = $2 }
    $3 == "in" { sub(/.*  in /, ""); place = $0 }
    END { for (place in count) print count[place], place | "sort -rn"; close("sort -rn"); print total, "actions" }
' $out/*.txt
exit $code
