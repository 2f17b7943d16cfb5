"""Programs that a check runs side by side."""

import random
import socket
import subprocess
import tempfile
import time
from pathlib import Path

# of a machine on which all else runs too
PATIENCE = 600


claims = []


def free_port(kind):
    """One that neither the system nor another check hands to anybody else: a server may take minutes until it listens.

    Checks tell each other of theirs by a socket's name, which goes with its process.
    """
    while True:
        port = random.randrange(10000, 20000)
        claim = socket.socket(socket.AF_UNIX)
        with socket.socket(type=kind) as probe:
            try:
                claim.bind(f"\0check-port-{port}")
                probe.bind(("127.0.0.1", port))
            except OSError:
                continue
        claims.append(claim)
        return port


class Run:
    """A program whose output is kept. It is killed at the end of its with block."""

    def __init__(self, *arguments, environment=None):
        self.file = tempfile.NamedTemporaryFile()
        self.process = subprocess.Popen([str(a) for a in arguments], env=environment, stdout=self.file,
                                        stderr=subprocess.STDOUT)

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
