"""Starts battle servers and ends them in every way, all at once: game_check.py GAME CROWD"""

import os
import socket
import subprocess
import sys
import tempfile
import time
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

GAME, CROWD = sys.argv[1:3]
TOKEN = "the-secret-token"
# of a machine on which all else runs too
PATIENCE = 120


def free_port(kind):
    with socket.socket(type=kind) as probe:
        probe.bind(("127.0.0.1", 0))
        return probe.getsockname()[1]


class Run:
    """A program whose output is kept. It is killed at the end of its with block."""

    def __init__(self, *arguments):
        self.file = tempfile.NamedTemporaryFile()
        self.process = subprocess.Popen([str(a) for a in arguments], stdout=self.file, stderr=subprocess.STDOUT)

    def __enter__(self):
        return self

    def __exit__(self, *_):
        self.process.kill()
        self.process.wait()

    def output(self):
        return Path(self.file.name).read_text()

    def wait_for(self, text):
        end = time.monotonic() + PATIENCE
        while True:
            goes_on = self.process.poll() is None and time.monotonic() < end
            if text in self.output():
                return
            assert goes_on, f"no {text!r} in:\n{self.output()[-2000:]}"
            time.sleep(0.05)

    def ends_with(self, code):
        assert self.process.wait(PATIENCE) == code, f"code {self.process.returncode} after:\n{self.output()[-2000:]}"


def has_no_client():
    with Run(GAME, "--mode", "clientOnly") as game:
        game.ends_with(2)
        game.wait_for("has no client")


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
    runs = [pool.submit(check) for check in (has_no_client, refuses_a_taken_port, is_ended_while_loading)]
    runs += [pool.submit(is_ended_at, moment) for moment in ("/startup/", "/start/", "health")]
    runs.append(pool.submit(is_ended_at, "/start/", fleet_stays=False))
    for run in runs:
        run.result()
