#!/usr/bin/env bash
# A build for the web against a real web server on the loopback address: kills in mid-download, a damaged cache,
# swapped packs, certificates.
#
#   delivery.sh BUILD_FOLDER
set -euo pipefail
build=$(realpath "$1")
work=$(mktemp -d)
chmod 755 "$work"
game= apache=
trap 'kill -9 $game $apache 2>/dev/null || true; wait 2>/dev/null; rm -rf "$work"' EXIT

fail() {
    echo "delivery: $*" >&2
    tail -n 20 "$work/game.log" "$work/error.log" >&2
    exit 1
}

await() { # WHAT CONDITION...
    for ((tries = 0; tries < 30000; tries++)); do
        "${@:2}" 2>/dev/null && return
        sleep 0.02
    done
    fail "waited in vain for $1"
}

free_port() { PYTHONPATH=tests/programs python3 -Bc "import socket, running; print(running.free_port(socket.SOCK_$1))"; }
plain=$(free_port STREAM) secure=$(free_port STREAM)

stop_server() { [ -z "$apache" ] || { kill -9 "$apache"; wait "$apache" 2>/dev/null || true; apache=; }; }

listens() { (: <"/dev/tcp/127.0.0.1/$plain"); }

start_server() { # [KILOBYTES_A_SECOND]
    stop_server
    local modules=/usr/lib/apache2/modules
    cat >"$work/apache.conf" <<END
$(for name in mpm_event authz_core env ratelimit ssl; do echo "LoadModule ${name}_module $modules/mod_$name.so"; done)
ServerName localhost
Listen 127.0.0.1:$plain
Listen 127.0.0.1:$secure
DocumentRoot $work/web/packs
PidFile $work/apache.pid
ErrorLog $work/error.log
CustomLog $work/access.log "%U %{Range}i %>s"
${1:+SetOutputFilter RATE_LIMIT}
${1:+SetEnv rate-limit ${1:-}}
<VirtualHost 127.0.0.1:$secure>
SSLEngine on
SSLCertificateFile $work/server.crt
SSLCertificateKeyFile $work/server.key
</VirtualHost>
END
    rm -f "$work/apache.pid"
    : >"$work/access.log"
    /usr/sbin/apache2 -X -f "$work/apache.conf" &
    apache=$!
    await "the web server" listens
}

start_game() { # PROGRAM
    : >"$work/game.log"
    XDG_DATA_HOME=$work/home XDG_CACHE_HOME=$work/home/cache "$1" -disableMeta --serverPort "$(free_port DGRAM)" \
        >"$work/game.log" 2>&1 &
    game=$!
}

kill_game() { kill -9 "$game" 2>/dev/null || true; wait "$game" 2>/dev/null || true; game=; }
has_ended() { ! kill -0 "$game"; }
has_map_or_ended() { grep -q "$ready" "$work/game.log" || has_ended; }
ready='Started at port'

# answers the hash of the ids
loads() { # PROGRAM WHEN
    start_game "$1"
    await "a start $2" has_map_or_ended
    grep -q "$ready" "$work/game.log" || fail "the game did not start $2"
    kill_game
    ids=$(sed -n 's/.*the hash of their ids is //p' "$work/game.log")
}

refuses() { # WHEN
    start_game "$web"
    await "a refusal $1" has_map_or_ended
    ! grep -q "$ready" "$work/game.log" || fail "the game started $1"
    kill_game
}

stored() { find "$work/home" -name "$1"; }
forget() { rm -rf "$work/home"; }

# The bakes of the local build spare this one its own.
mkdir -p "$work/web/content"
cp -r "$build/data" "$build/game" "$work/web/"
mv "$work/web/data/Cache" "$work/web/cache"
cp -r content/StreamingAssets "$work/web/content/"
"$build/content" content "$work/web/data" -packsUrl "http://127.0.0.1:$plain" >/dev/null
web=$work/web/game
tag=Resources/BuildTag.asset
cmp -s "$build/data/$tag" "$work/web/data/$tag" || fail "the build tags differ"
openssl req -x509 -newkey rsa:2048 -nodes -days 2 -subj /CN=localhost -addext subjectAltName=DNS:localhost \
    -keyout "$work/server.key" -out "$work/server.crt" 2>/dev/null

loads "$build/game" "from local packs"
local_ids=$ids

forget
start_server
loads "$web" "from the web"
[ -n "$ids" ] && [ "$ids" = "$local_ids" ] || fail "the ids are $ids from the web, $local_ids from local packs"
unbroken=$(cat "$(stored 'meta_-_*.optimized')" | sha256sum)

# a fighter and a Russian text, fetched by the program that draws them
draw() { # PICTURE DATA_FOLDER
    XDG_DATA_HOME=$work/home XDG_CACHE_HOME=$work/home/cache "$build/tests/gallery" "$work/$1.png" --build "$2" \
        Wear/Fighter --view menu --wear IronHelmet_Male,IronCuirass_Male,GreatSword --size 640x360 \
        Screens/Encyclopedia/BasicsArticle --language Russian >"$work/game.log" 2>&1 || fail "no pictures from $2"
}
forget
draw local "$build/data"
draw web "$work/web/data"
[ -n "$(stored 'meta_-_*.optimized')" ] || fail "the gallery fetched nothing"
cmp "$work/local.png" "$work/web.png" || fail "the pictures from the web differ"

forget
start_server 8000
length=0
has_grown() { [ "$(stat -c %s "$(stored 'meta_-_*.tmp')")" -gt $((length + 1000000)) ]; }
lengths=()
for _ in 1 2 3; do
    start_game "$web"
    await "the download" has_grown
    kill_game
    length=$(stat -c %s "$(stored 'meta_-_*.tmp')")
    lengths+=("$length")
done
loads "$web" "after three kills"
for length in "${lengths[@]}"; do
    await "a request from byte $length" grep -q "^/meta_.* bytes=$length- 206" "$work/access.log"
done
[ "$(cat "$(stored 'meta_-_*.optimized')" | sha256sum)" = "$unbroken" ] || fail "the resumed pack differs"

stop_server
loads "$web" "with the server off"

start_server
printf 'damage' | dd of="$(stored 'preloaded_-_*.optimized')" bs=1 seek=200000 conv=notrunc status=none
loads "$web" "with a damaged cache"
await "the damaged pack's request" grep -q '^/preloaded_' "$work/access.log"
! grep -q '^/meta_' "$work/access.log" || fail "a sound pack was fetched again"

swap_packs() {
    local one=("$work"/web/packs/preloaded_*) other=("$work"/web/packs/battle_*)
    mv "$one" "$work/swapped" && mv "$other" "$one" && mv "$work/swapped" "$other"
}
forget
swap_packs
refuses "with swapped packs"
[ -z "$(stored 'preloaded_-_*')" ] || fail "a foreign pack was kept"
swap_packs

name_server() { sed -i "s|\"https\?://[^\"]*\"|\"$1/\"|" "$work/web/data/Resources/LodestoressConfig.asset"; }
forget
name_server "https://localhost:$secure"
refuses "with an unknown issuer"
export SSL_CERT_FILE=$work/server.crt
name_server "https://127.0.0.1:$secure"
refuses "with another host's certificate"
name_server "https://localhost:$secure"
loads "$web" "with a trusted certificate"
echo "delivery: all as it should be"
