#!/usr/bin/env bash
# Ten players on a bad network: they get every event, and come back after their server was frozen for 4 seconds.
set -euo pipefail
demo=$1
port=$(python3 -c 'import socket; s = socket.socket(type=socket.SOCK_DGRAM); s.bind(("", 0)); print(s.getsockname()[1])')
out=$(mktemp)

"$demo" serve --port $port -badNetwork >/dev/null 2>&1 &
server=$!
trap 'kill -CONT $server; kill $server; rm -f "$out"' EXIT

"$demo" play --port $port --players 10 --seconds 12 -badNetwork >"$out" 2>/dev/null &
players=$!
until [ "$(grep -o '^player [0-9]*: on connection' "$out" | sort -u | wc -l)" = 10 ]; do
    kill -0 $players
    sleep 0.1
done
kill -STOP $server
sleep 4
kill -CONT $server
wait $players || { tail -n 20 "$out"; exit 1; }

returned=$(grep -c 'on connection [2-9]' "$out" || true)
[ "$returned" -ge 10 ] || { echo "only $returned of 10 players came back"; exit 1; }
