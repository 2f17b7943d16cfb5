#!/usr/bin/env bash
# Walks on a bad line: tests/walks/long/line.sh "TROUBLE..." [WALK...]
#   tests/walks/long/line.sh "fault=500 fault=401 fault=json fault=cut fault=late expired" line_store line_queue
#   tests/walks/long/line.sh "stall=3 socket=20" line_twice line_squad
# Plays line_*.txt, or those that are named, once for each trouble, and prints what the player was told of each deed that
# met it: "done" where the server did it, as when it is sent again; "-" where he learned nothing of a failure. Faults alone
# are told apart so: after "expired" and stalls "-" stands for both. tests/programs/line.py lists the troubles; "expired"
# ends his login before the deed. AT_ONCE walks run side by side (2). Their steps and pictures stay in build/lines.
set -uo pipefail
cd "$(dirname "$0")/../../.."
export out=build/lines
mkdir -p $out

play() { # a walk's name and a trouble
    local run=$out/$1-${2//[^a-z0-9]/_}
    build/tests/player "tests/walks/long/$1.txt" --trouble "$2" --out "$run" &>"$run.txt"
    local code=$?
    echo "== $1 $2: $([[ $code == 0 ]] && echo passed || tail -n 3 "$run.txt")"
    awk '
        function report() {
            if (deed != "") print "   " (told ? told : isDone[deeds] ? "done" : "-") "  <- " deed
            deed = told = ""
        }
        FILENAME ~ /line.log$/ {
            if ($2 == "LINE" && $3 != "calm") { ++faults; path = $3; sub(/.*:/, "", path); sub(/\/$/, "", path) }
            else if (faults && index($3, path) && $5 == 200 && $4 !~ /^(page|json|empty)$/) isDone[faults] = 1
            next
        }
        /  line \$TROUBLE/ { report(); deed = $4; sub(/.*:/, "", deed); ++deeds }
        /  do try tap / && deed != "" { last = $0; sub(/.*do try tap /, "", last); deed = deed ", " last }
        /  TOLD / && deed != "" { text = $0; sub(/.*TOLD /, "", text); told = told " [" substr(text, 1, 90) "]" }
        /  NOT DONE/ { print "   " substr($0, 1, 160) }
        /  line calm/ { report() }' "$run/player-files/line.log" "$run.txt"
}
export -f play

walks=${*:2}
walks=${walks:-$(basename -s .txt tests/walks/long/line_*.txt)}
for trouble in $1; do printf "%s $trouble\n" $walks; done | xargs -P "${AT_ONCE:-2}" -L 1 bash -c 'play "$@"' line
