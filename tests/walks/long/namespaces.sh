#!/usr/bin/env bash
# A meta server, two battle servers and two clients, each on a machine of its own: a network namespace with an address
# in 10.77.0.0/24 that loses five of a hundred packets. Both clients play a match, the second on the other server.
#
# Anna's system lets only its own program ping, as Debian 12. Boris sits behind a router. The server "west" has a
# second address, from which the system would answer.
#
#   sudo tests/walks/long/namespaces.sh
#
# Needs build/game, build/meta_server, build/tests/player and the built content. Logs and pictures stay in
# build/namespaces. docs/server.md explains the options.
set -euo pipefail
cd "$(dirname "$0")/../../.."
out=$PWD/build/namespaces
rm -rf "$out" && mkdir -p "$out"
export BATTLE_SERVER_AUTH_TOKEN=$RANDOM$RANDOM$RANDOM

machines=(meta west east anna boris)
running=()
stop() {
    ((${#running[@]} == 0)) || kill "${running[@]}" 2>/dev/null || true
    wait
    for name in hub "${machines[@]}"; do ip netns del "game_$name" 2>/dev/null || true; done
}
trap stop EXIT

# one switch, and a cable from each machine to it
ip netns add game_hub
ip -n game_hub link add switch type bridge
ip -n game_hub link set switch up
for i in "${!machines[@]}"; do
    name=${machines[i]}
    ip netns add "game_$name"
    ip -n "game_$name" link add cable type veth peer name "$name" netns game_hub
    ip -n game_hub link set "$name" master switch up
    ip -n "game_$name" address add "10.77.0.$((i + 1))/24" dev cable
    ip -n "game_$name" link set cable up
    ip -n "game_$name" link set lo up
    ip netns exec "game_$name" nft "add table inet line; add chain inet line in { type filter hook input priority 0; };
        add rule inet line in iifname cable numgen random mod 100 < 5 drop"
done

ip -n game_west address add 10.77.0.12/24 dev cable
ip -n game_west route replace 10.77.0.0/24 dev cable src 10.77.0.12

# the hub is the router
ip -n game_hub address add 10.77.0.254/24 dev switch
ip -n game_hub link set boris nomaster
ip -n game_hub address add 10.78.0.254/24 dev boris
ip -n game_boris address flush dev cable
ip -n game_boris address add 10.78.0.1/24 dev cable
ip -n game_boris route add default via 10.78.0.254
ip netns exec game_hub sysctl -qw net.ipv4.ip_forward=1
ip netns exec game_hub nft "add table ip line; add chain ip line out { type nat hook postrouting priority 100; };
    add rule ip line out oifname switch masquerade"

ip netns exec game_anna sysctl -qw net.ipv4.ping_group_range="1 0"
ip netns exec game_boris sysctl -qw net.ipv4.ping_group_range="0 2147483647"

on() { # MACHINE COMMAND...
    ip netns exec "game_$1" env XDG_DATA_HOME="$out/$1" XDG_CACHE_HOME="$out/$1" "${@:2}" &>"$out/$1.log" &
    running+=($!)
}

await() { # TEXT LOG... until one of them has it
    for ((tries = 0; tries < 1200; tries++)); do
        ! grep -qs "$1" "${@:2}" || return 0
        sleep 0.1
    done
    echo "waited in vain for \"$1\"" >&2
    exit 1
}

client() { # MACHINE DEVICE
    cat >"$out/$1.txt" <<END
size 1280 720
run clock sleep infinity
start --metaIp 10.77.0.1 --metaPort 3000 --playerGuid $2
include $PWD/tests/walks/parts/match_to_result.txt
tap {{match_result.continue}}
do route MetaMainRoute
wait 2
picture main
END
    on "$1" build/tests/player "$out/$1.txt" --out "$out/$1"
}

on meta build/meta_server --listen 10.77.0.1 --port 3000 --database "$out/accounts.db" --fixture tests/meta/travellers.json
await "listening on" "$out/meta.log"
on west build/game --serverIp 10.77.0.2 --metaIp 10.77.0.1 --metaPort 3000
on east build/game --serverIp 10.77.0.3 --metaIp 10.77.0.1 --metaPort 3000
await "announced at 10.77.0.2" "$out/meta.log"
await "announced at 10.77.0.3" "$out/meta.log"

client anna 00000050-0000-4000-8000-000000000001
await "request accepted" "$out/west.log" "$out/east.log"
client boris 00000050-0000-4000-8000-000000000002

code=0
for player in "${running[@]: -2}"; do wait "$player" || code=1; done
for log in west east; do
    grep -q "request accepted" "$out/$log.log" || { echo "the server $log had no match"; code=1; }
done
! grep -h "cannot be pinged" "$out/anna.log" "$out/boris.log" || code=1
grep -hE 'has passed|txt:[0-9]+: ' "$out/anna.log" "$out/boris.log"
exit $code
