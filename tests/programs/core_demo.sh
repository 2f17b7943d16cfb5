#!/usr/bin/env bash
# Runs core_demo in all its forms at once and checks what they leave: core_demo.sh PROGRAM
set -uo pipefail
program=$1
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
unset LC_ALL LC_MESSAGES LANG PLATFORM_KIND

fail() { echo "core_demo: $1"; exit 1; }

# start NAME [VARIABLE=VALUE...] COMMAND...: with settings and logs of its own
start() { env XDG_DATA_HOME="$folder/$1" XDG_CACHE_HOME="$folder/$1" "${@:2}"; }

start plain timeout -s KILL 3 "$program" 2>"$folder/killed.txt" &
killed=$!
start server "$program" -server >"$folder/server.txt" 2>"$folder/server-errors.txt" &
start russian LC_ALL=ru_RU.UTF-8 "$program" 2>"$folder/russian.txt" &
start file PLATFORM_KIND=developer "$program" -logToFile 2>"$folder/file.txt" &

wait $killed 2>/dev/null
start plain "$program" 2>"$folder/plain.txt" || fail "exit code $?"
wait

grep -q 'Earlier starts: 0' "$folder/killed.txt" || fail "the first start is not the first"
diff tests/programs/core_demo.txt "$folder/plain.txt" || fail "other entries than in core_demo.txt"

python3 - "$folder/server.txt" <<'CHECK' || fail "the server's log is not made of JSON lines"
import json, sys
entries = [json.loads(line) for line in open(sys.argv[1], newline="\n") if line.strip()]
assert entries and all(entry["logLevel"] in ("Log", "Warning") for entry in entries)
CHECK
[ -s "$folder/server-errors.txt" ] && fail "the server writes elsewhere: $(cat "$folder/server-errors.txt")"

grep -q 'Label Greeting: Good day!' "$folder/russian.txt" && fail "a Russian device starts in English"
grep -q 'Label OnlyEnglish: This stands' "$folder/russian.txt" || fail "no help from the default language"

logs=$(find "$folder/file" -path '*/AutoLogs/*' -printf '%f\n')
[[ $logs =~ ^T[-_0-9]+_E0_W1_L[0-9]+\.txt$ ]] || fail "log files: $logs"

! grep -qa 'Release builds lack this text' "$program" || fail "it holds texts for developers"
