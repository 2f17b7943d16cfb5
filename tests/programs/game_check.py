"""Starts battle servers and ends them in every way, all at once: game_check.py GAME CROWD"""

import os
import socket
import sys
import tempfile
import time
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

sys.dont_write_bytecode = True
from running import Run, free_port

GAME, CROWD = sys.argv[1:3]
TOKEN = "the-secret-token"


def refuses_a_taken_port():
    with socket.socket(type=socket.SOCK_DGRAM) as holder:
        holder.bind(("", 0))
        with Run(GAME, "-disableMeta", "--serverPort", holder.getsockname()[1]) as game:
            game.ends_with(1)


def catches_signals(process):
    status = Path(f"/proc/{process.pid}/status").read_text()
    return int(status.split("SigCgt:")[1].split()[0], 16) & 1 << 14


def is_ended_while_loading():
    with Run(GAME, "-disableMeta", "--serverPort", free_port(socket.SOCK_DGRAM)) as game:
        while game.process.poll() is None and not catches_signals(game.process):
            time.sleep(0.01)
        game.process.terminate()
        game.ends_with(0)


def is_ended_at(moment, fleet_stays=True):
    port, meta = free_port(socket.SOCK_DGRAM), free_port(socket.SOCK_STREAM)
    with (
        Run(CROWD, "--port", port, "--fleet", meta, "--players", 2) as crowd,
        Run(GAME, "--serverPort", port, "--metaIp", "127.0.0.1", "--metaPort", meta, "--metaApiAuthToken", TOKEN) as game,
    ):
        crowd.wait_for(moment)
        if not fleet_stays:
            crowd.process.kill()
        game.process.terminate()
        game.ends_with(0)
        assert TOKEN not in game.output(), "the token is logged"

        if fleet_stays and "/start/" in crowd.output():
            crowd.wait_for("/finish/")
            reports = [line for line in crowd.output().splitlines() if "/finish/" in line]
            assert len(reports) == 1 and "shutdown" in reports[0].lower(), reports


with tempfile.TemporaryDirectory() as folder, ThreadPoolExecutor(8) as pool:
    os.environ["XDG_DATA_HOME"] = os.environ["XDG_CACHE_HOME"] = folder
    runs = [pool.submit(check) for check in (refuses_a_taken_port, is_ended_while_loading)]
    runs += [pool.submit(is_ended_at, moment) for moment in ("/startup/", "/start/", "health")]
    runs.append(pool.submit(is_ended_at, "/start/", fleet_stays=False))
    for run in runs:
        run.result()
