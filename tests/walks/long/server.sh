#!/usr/bin/env bash
# Whole matches over UDP in real time, side by side: tests/walks/long/server.sh [NAME...]
# Needs build/game, build/tests/crowd and the built content. What they print stays in build/server_walks.
set -uo pipefail
cd "$(dirname "$0")/../../.."
out=build/server_walks
mkdir -p $out

free_port() { PYTHONPATH=tests/programs python3 -Bc "import socket, running; print(running.free_port(socket.$1))"; }
memory_of() { awk '/RssAnon/ { print $2 }' "/proc/$1/status"; }

start_server() { # its options; sets port, meta and server
    port=$(free_port SOCK_DGRAM) meta=$(free_port SOCK_STREAM)
    build/game --serverPort "$port" --metaIp 127.0.0.1 --metaPort "$meta" --metaApiAuthToken any "$@" &>"$out/$name.log" &
    server=$!
    trap 'kill $server 2>/dev/null' EXIT
}

crowd() { build/tests/crowd --port "$port" "$@" >"$out/$name.txt" 2>"$out/$name.err"; }
thirty() { start_server && crowd --fleet "$meta" --players 30 -badNetwork -reconnect "$@"; }

walk_canned() { start_server -disableMeta --maxBattles 1 && crowd --matches 1 && wait $server; }
walk_solo() { thirty && grep -q '^30 results, 1 of them first' "$out/$name.txt"; }
walk_outage() { thirty --outage 60,120; }
walk_squads() { thirty --squad 3; }

walk_hostile() {
    start_server
    crowd --fleet "$meta" --players 10 -hostile --seconds 300 &
    sleep 120
    local early late bytes
    early=$(memory_of $server)
    wait $! || return
    late=$(memory_of $server) bytes=$(wc -c <"$out/$name.log")
    echo "hostile: $early KB of memory after two minutes, $late KB after five; $bytes bytes of log"
    ((late < early * 11 / 10 && bytes < 200000))
}

walks=()
for name in ${*:-canned solo outage squads hostile}; do
    ("walk_$name" && echo "$name: $(tail -n 1 "$out/$name.txt")" || ! echo "$name FAILED: see $out/$name.*") &
    walks+=($!)
done
code=0
for walk in "${walks[@]}"; do wait "$walk" || code=1; done
exit $code
