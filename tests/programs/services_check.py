"""Plays the scripts of the meta services against real servers: services_check.py META_CLIENT META_SERVER GAME"""

import json
import os
import re
import socket
import sys
import tempfile
import time
import urllib.request
import uuid
from concurrent.futures import ThreadPoolExecutor
from contextlib import contextmanager
from datetime import datetime
from pathlib import Path

sys.dont_write_bytecode = True
from running import Run, free_port

CLIENT, META_SERVER, GAME = sys.argv[1:4]
TOKEN = "the-secret-token"
SEASON = json.loads(Path("content/Preloaded/Config/Meta/Season.asset").read_text())
DAY = 86400


def run(folder, *arguments):
    return Run(*arguments, environment=dict(os.environ, XDG_DATA_HOME=folder, XDG_CACHE_HOME=folder,
                                            PLATFORM_KIND="standalone", BATTLE_SERVER_AUTH_TOKEN=TOKEN))


@contextmanager
def meta_server(folder):
    with run(folder, META_SERVER, "--port", 0, "--testing") as server:
        server.wait_for("listening on")
        yield server, re.search(r"listening on .*:(\d+)", server.output())[1]


def battle_server(folder, meta):
    return run(folder, GAME, *meta, "--metaApiAuthToken", TOKEN, "--serverRegion", "local", "--serverPort",
               free_port(socket.SOCK_DGRAM))


def play(script, *options):
    with tempfile.TemporaryDirectory() as folder, run(folder, CLIENT, script, *options) as client:
        client.ends_with(0)
        return client.output()


def last_state(output, name):
    return re.findall(f"^state {name} .*", output, re.MULTILINE)[-1]


def seconds_to_noon_of_a_loot_box_day():
    """Never back: the client, whose clock is real, would take the day's offers for expired."""
    passed = time.time() - datetime.fromisoformat(SEASON["Start"]).timestamp()
    tasks = next(slot["_tasks"] for slot in SEASON["Slots"] if slot["MetaUid"] == "slot_3")
    return min(int((day + 0.5) * DAY - passed) % (SEASON["Duration"] * DAY)
               for day, task in enumerate(tasks) if task == ":LootBoxesOpened1")


def shift_to_noon_of_a_loot_box_day(port):
    body = json.dumps({"shiftSeconds": seconds_to_noon_of_a_loot_box_day()}).encode()
    request = urllib.request.Request(f"http://127.0.0.1:{port}/internal/v1/test/clock", body, {"X-QUELM-TOKEN": TOKEN})
    urllib.request.build_opener(urllib.request.ProxyHandler({})).open(request).close()


def day(folder):
    with meta_server(folder) as (server, port):
        shift_to_noon_of_a_loot_box_day(port)
        meta = ["--metaIp", "127.0.0.1", "--metaPort", port]
        account = [*meta, "--playerGuid", uuid.uuid4()]
        with battle_server(folder, meta):
            server.wait_for("is announced")
            evening = play("tests/meta/services_day.txt", *account)
        assert "slot_3 1/1 claimed" in evening and "iron_helmet" not in last_state(evening, "Inventory"), evening

        morning = play("tests/meta/services_start.txt", *account)
        for state in ("Currency", "Inventory"):
            assert last_state(morning, state) == last_state(evening, state), evening + morning


def offline(folder):
    script = Path(folder, "queue.txt")
    script.write_text(Path("tests/meta/services_start.txt").read_text() + "do queue\nexpect Transition 127.0.0.1:5555\n")
    play(script, "-disableMeta")


def duo(folder):
    """The meta server dies in the middle of their chat. The battle server comes only then."""
    port = free_port(socket.SOCK_STREAM)
    meta = ["--metaIp", "127.0.0.1", "--metaPort", port]

    def server():
        return run(folder, META_SERVER, "--port", port, "--matchWait", 0)

    def player(role):
        return run(f"{folder}/{role}", CLIENT, f"tests/meta/duo_{role}.txt", *meta, "--playerGuid", uuid.uuid4())

    with server() as first, player("host") as host, player("guest") as guest:
        host.wait_for("chat Gustav: Thanks.")
        first.process.kill()
        with battle_server(folder, meta) as battle:
            battle.wait_for("Started at port")  # the queue would not wait for as long as a busy machine needs
            time.sleep(3)
            with server():
                battles = []
                for client in (host, guest):
                    client.ends_with(0)
                    battles += re.findall("message Transition .*", client.output())
                    assert client.output().count("chat Hilda: Still there?") == 1, client.output()
                assert len(battles) == 2 and battles[0] == battles[1] and battles[0].endswith("capacity 2"), battles


def in_own_folder(check):
    with tempfile.TemporaryDirectory() as folder:
        check(folder)


checks = [day, offline, duo]
with ThreadPoolExecutor(len(checks)) as threads:
    list(threads.map(in_own_folder, checks))
