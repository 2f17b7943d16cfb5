#!/usr/bin/env bash
# Platform, options and flags decide what the process is; the ids of its assets stay the same.
set -euo pipefail
demo=$1
hashes=()

# expect "first line" "third line" arguments...
expect() {
    local roles=$1 scene=$2 output
    shift 2
    output=$("$demo" --ticks 10 "$@")
    hashes+=("$(grep hash <<<"$output")")
    grep -qx "roles: $roles" <<<"$output" && grep -qx "scene $scene" <<<"$output" || { echo "$output"; exit 1; }
}

export PLATFORM_KIND=standalone
expect "battle server" "BattleMap, interest radius 15"
expect "client" "BattleMap, interest radius 15" --mode clientOnly
export PLATFORM_KIND=phone
expect "client, tutorial server" "BattleMap_SlowerGameplay, interest radius 18" --flags SlowerGameplay_target

[ "$(printf '%s\n' "${hashes[@]}" | sort -u | wc -l)" = 1 ] || { printf '%s\n' "${hashes[@]}"; exit 1; }
