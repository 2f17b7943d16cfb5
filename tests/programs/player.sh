#!/usr/bin/env bash
# player.sh PLAYER GROUP: holds the program to what it promises.
#   faults    a walk for each kind of failure
#   company   servers, a second player, restarts, and that no process stays
#   kit       the kit's walk: twice the same pictures, and with the mouse
set -euo pipefail
player=$1
out=$(mktemp -d)
trap 'rm -rf "$out"' EXIT

fail() { echo "player.sh: $*" >&2; exit 1; }

# walk NAME LINE...
walk() { printf '%s\n' "${@:2}" >"$out/$1.txt"; }

# play LINE...: sets code
play() {
    walk main "$@"
    code=0
    "$player" "$out/main.txt" --out "$out/main" --size 960x540 >"$out/steps" 2>"$out/said" || code=$?
}

passes() {
    play "$@"
    [[ $code == 0 ]] || fail "$*: code $code, $(<"$out/said")"
}

# fails NUMBER PATTERN LINE...: at that line, with those words
fails() {
    play "${@:3}"
    [[ $code == 1 && $(<"$out/said") == *main.txt:$1:\ *$2* ]] || fail "${*:3}: code $code, $(<"$out/said")"
}

# eventually COMMAND...
eventually() {
    for _ in {1..6000}; do "$@" && return; sleep 0.1; done
    fail "never: $*"
}

faults() {
    local kit='open Demo/Interface/Kit' lists='open Demo/Interface/Lists'

    walk part '' 'tap'
    fails 2 '"tpa" (the nearest is "tap")' "$kit" 'tpa Confirm'
    fails 2 'closing quote' "$kit" 'tap "Confirm'
    fails 2 'end of the line, not "twice"' "$kit" 'tap Confirm twice'
    fails 2 'nearest is "Enter"' "$kit" 'key Entre'
    fails 2 'a name of letters' "$kit" 'picture ../elsewhere'
    fails 2 'names itself' "$kit" 'include main.txt'
    fails 2 'part.txt:2: expected a target' "$kit" 'beside part.txt'
    [[ ! -e $out/main ]] || fail "a walk with a faulty line has begun"

    fails 3 'ClearPanel lies on top of*Confirm' "$kit" 'do cover Confirm' 'tap "Confirm"'
    [[ -s $out/main/failed.png ]] && grep -q 'Label .*"Confirm"' "$out/main/failed.txt" || fail "no picture and tree"

    fails 1 'nearest is "Demo/Interface/Kit"' 'open Demo/Interface/Kitt'
    fails 2 'Equip is disabled' "$kit" 'tap "Equip"'
    fails 2 'may mean 6 nodes' "$kit" 'tap Cards/Card'
    fails 2 'not to be seen' "$kit" 'wait "Defeat" within 1'
    fails 2 'Label is to be seen' "$kit" 'expect no "Conf*"'
    fails 2 'reads "Confirm"' "$kit" 'expect Confirm reads "Conf"'
    fails 2 'is interactable' "$kit" 'expect Confirm disabled'
    fails 2 'translation is missing*no.such.key' "$kit" 'expect no {{no.such.key}}'
    fails 2 'Veil lies on top' 'open Demo/Interface/Popup' 'tap Tab[0]'
    fails 2 'nowhere in' "$lists" 'reveal "501" in Cards'

    fails 3 'cut text: *Confirm' "$kit" 'do caption Confirm "Confirm, and be quick about it"' 'picture cut'
    cmp -s "$out/main/cut.png" "$out/main/cut-findings.png" && fail "the finding is not framed"

    fails 3 'logs an error: This button is spoilt' "$kit" 'do spoil Leave' 'tap Leave' 'wait 1' 'expect error "spoilt"'
    fails 2 'no such error' "$kit" 'expect error "spoilt"' 'tap Leave'
    passes "$kit" 'do spoil Leave' 'tap Leave' 'expect error "button*spoilt"' \
        'tap Sounds' 'do value Sounds 1' 'restart' 'do value Sounds 0'
}

isGone() { ! grep -qs '^State:.[^Z]' "/proc/$(<"$1")/status"; }

company() {
    export PLAYER_META_SERVER=$PWD/tests/programs/player/stand_in.py PLAYER_BATTLE_SERVER=$PWD/tests/programs/player/stand_in.py
    local files=$out/main/player-files guid=11111111-2222-3333-4444-555555555555
    echo '{"accounts": [{"name": "Anna", "deviceGuid": "'$guid'"}]}' >"$out/two.json"

    # The second player's programs are his own; ports and token are those of the first.
    walk second "meta $out/two.json Anna" 'open Demo/Interface/Popup' 'picture seen' \
        "run tell echo \$META_PORT >$out/port; exit 7" 'expect error "tell has ended with code 7"'
    passes 'clock +1d' 'start -disableMeta' "meta $out/two.json Anna --seed 3" 'battle -disableDeath' 'beside second.txt' \
        'restart' 'clock +1h' 'stop battle' 'battle'
    [[ -s $out/main/second/seen.png ]] || fail "the second player has drawn nothing"
    local port=$(<"$out/port")
    grep -q -- "--seed 3 --testing --port $port --database $files/meta/.* --fixture $out/two.json" "$files/meta.log" &&
        grep -q -- "--metaPort $port " "$files/battle.log" || fail "wrong switches: $(cat "$files"/*.log)"
    [[ $(grep -o 'shiftSeconds":[0-9]*' "$files/meta.log" | tr -dc '0-9\n' | xargs) == '86400 90000' ]] ||
        fail "wrong calendar: $(<"$files/meta.log")"

    walk second 'expect "Nothing"'
    fails 1 'second has ended with code 1*second.txt:1' 'beside second.txt'
    fails 1 'has no account "Ana" (the nearest is "Anna")' "meta $out/two.json Ana"
    fails 1 'meta logs an error: no database' 'meta --say "[Error] no database"'
    fails 1 'battle logs an error: no map' 'battle --say "{\"logLevel\":\"Exception\",\"message\":\"no map\"}"'
    fails 1 'meta has ended with code 3' 'meta --exit 3'
    passes 'expect error "no database"' 'meta --say "[Error] no database"' 'stop meta'

    # also a program's own children, which were started before a restart
    walk main 'start -disableMeta' "run deaf trap '' TERM; sleep 600 & echo \$! >$out/child; wait" 'restart' 'wait 600'
    "$player" "$out/main.txt" --out "$out/main" >"$out/steps" &
    local id=$!
    eventually grep -q 'wait 600' "$out/steps"
    eventually test -s "$out/child"
    isGone "$out/child" && fail "a restart has ended a program"
    kill -KILL $id
    eventually isGone "$out/child"
}

kit() {
    for run in first second; do
        "$player" tests/walks/kit.txt --size 960x540 --out "$out/$run" >/dev/null
    done
    diff -r -x player-files "$out/first" "$out/second" || fail "two runs differ"
    "$player" tests/walks/kit.txt --size 960x540 --out "$out/mouse" --mouse >/dev/null
}

"$2"
