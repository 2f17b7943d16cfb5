"""Runs meta_server as a process: meta_server_check.py META_SERVER META_CLIENT [SEED]

meta_client plays everything.txt. Then random and damaged requests come, with kill -9 in the middle of some.
"""

import http.client
import json
import os
import random
import re
import subprocess
import sys
import tempfile
import time
import uuid
from pathlib import Path

SERVER, CLIENT = sys.argv[1:3]
SEED = int(sys.argv[3]) if len(sys.argv) > 3 else 1
VETERAN = "00000001-0000-4000-8000-000000000001"
FLEET_TOKEN = "the-secret-token"
STORE = json.loads(Path("content/Preloaded/Config/Meta/StoreConfig.asset").read_text())["$nested"]


class Server:
    """It is killed at the end of its with block."""

    def __init__(self, folder):
        self.environment = dict(os.environ, XDG_DATA_HOME=folder, BATTLE_SERVER_AUTH_TOKEN=FLEET_TOKEN)
        self.log = Path(folder, "log")
        self.log.touch()
        self.start()

    def start(self):
        starts = self.log.read_text().count("listening on")
        options = "--port 0 --testing --matchWait 0 --fixture tests/meta/veteran.json".split()
        with self.log.open("a") as log:
            self.process = subprocess.Popen([SERVER, *options], env=self.environment, stdout=log, stderr=log)
        while len(ports := re.findall(r"listening on .*:(\d+)\n", self.log.read_text())) == starts:
            assert self.process.poll() is None, self.log.read_text()
            time.sleep(0.02)
        self.port = int(ports[-1])
        self.connection = http.client.HTTPConnection("127.0.0.1", self.port)

    def kill(self):
        self.process.kill()
        self.process.wait()

    def __enter__(self):
        return self

    def __exit__(self, *_):
        self.kill()

    def send(self, path, token, body=None):
        text = body if body is None or isinstance(body, bytes) else json.dumps(body).encode()
        self.connection.request("GET" if body is None else "POST", "/" + path, text, {"X-QUELM-TOKEN": token})

    def ask(self, path, token="", body=None):
        self.send(path, token, body)
        answer = self.connection.getresponse()
        text = answer.read()
        assert answer.status < 500, (path, body, self.log.read_text()[-2000:])
        return answer.status, json.loads(text).get("result")


def plays_everything(folder):
    # without its last minute of waiting
    script = Path(folder, "script.txt")
    script.write_text(Path("tests/meta/everything.txt").read_text().split("\nwait 45")[0])
    with Server(folder) as server:
        run = subprocess.run([CLIENT, script, "--metaPort", str(server.port)], env=server.environment,
                             capture_output=True, text=True)
    output = run.stdout + run.stderr
    assert run.returncode == 0 and "[Error]" not in output and "unreadable" not in output, output[-3000:]
    assert len(set(re.findall(r"^answer (\w+) 20", output, re.M))) == 58
    assert len(set(re.findall(r"^event \S+ (\S+)", output, re.M))) == 16


def random_request(chance, items):
    item = lambda: chance.choice(items + [0, 99999])
    crate = chance.choice(["bronze_crate", "gold_crate", "ranger_crate", "none"])
    look = chance.choice(["gold", "red", "iron_helmet_model", "winged_greaves_model"])
    path, body = chance.choice([
        ("private/v2/store/purchase/", {"product": chance.choice([crate, "soft_8000", "hard_80", "pass_levels_5"])}),
        ("private/v2/store/purchase_lootbox/", {}),
        ("private/v2/crate/open/", {"crate_name": crate}),
        ("private/v1/level_up/", {"target_id": item(), "item_ids": [item(), item()]}),
        ("private/v1/level_up_class/", {"class": chance.choice(["melee", "mage", ""])}),
        ("private/v2/equipment/", {"equipment": {"head": item(), "class": 1}}),
        ("private/v2/modification/change_colors/", {"targets": [{"target_id": item(), "color": look}]}),
        ("private/v2/modification/change_models/", {"targets": [{"target_id": item(), "model": look}]}),
        ("private/v1/battle_pass/claim_reward/", {"stage": f"stage_{chance.randrange(33)}"}),
        ("private/v1/league/receive_reward/", {"level": f"gold_{chance.randrange(4)}", "class": ""}),
        ("private/v1/micro_leagues/create/", {"competitors_count": chance.choice([-1, 5, 2**31 - 1])}),
        ("private/v1/account/metadata/", {"metadata": {"Name": "A", "PlayerType": chance.choice(["PlayerMale", 77])}}),
        ("private/v1/friends/", {"code": "' OR 1 --"}),
        (f"private/v3/offers/{uuid.UUID(int=chance.getrandbits(128))}/purchase/", {}),
    ])
    text = bytearray(json.dumps(body).encode())
    if chance.random() < 0.3:
        place = chance.randrange(len(text))
        text[place:place + chance.randrange(4)] = chance.choice([b"", b"-", b"9" * 20, b"null", b"[" * 300, b"\xff", b"\\u0000"])
    return path, bytes(text)


def survives_kills(folder):
    chance = random.Random(SEED)
    with Server(folder) as server:
        token = server.ask("public/v1/auth/guid/", body={"device_guid": VETERAN})[1]["token"]

        def state():
            return [server.ask(f"private/v1/{part}/", token)[1] for part in ("bank", "inventory")]

        for _ in range(6):
            for _ in range(150):
                before = state()
                items = [item["id"] for item in before[1]["inventory"]["items"]]
                status, _ = server.ask((request := random_request(chance, items))[0], token, request[1])
                bank, _ = after = state()
                assert status == 200 or after == before, request
                assert min(bank["default"], bank["premium"], bank["currencies"]["lootpoints"]) >= 0

            # A purchase is under way. It is there wholly or not at all, and all before it is there.
            server.ask("private/v2/store/purchase/", token, {"product": "hard_1200"})
            before = state()
            server.send("private/v2/store/purchase/", token, {"product": "silver_crate"})
            time.sleep(chance.random() / 1000)
            server.kill()
            server.start()
            if (after := state()) != before:
                before[0]["premium"] -= STORE["SilverCrate"]["Price"]["Amount"]
                crates = before[1]["inventory"]["crates"]
                crates["silver_crate"] = crates.get("silver_crate", 0) + 1
            assert after == before
        assert not any(secret in server.log.read_text() for secret in (token, VETERAN, FLEET_TOKEN))


for check in plays_everything, survives_kills:
    with tempfile.TemporaryDirectory() as own_folder:
        check(own_folder)
