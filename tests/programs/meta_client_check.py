"""Runs meta_client in all its forms at once, each against a peer of its own: meta_client_check.py PROGRAM"""

import base64
import hashlib
import json
import os
import socket
import subprocess
import sys
import tempfile
import threading
import time
from concurrent.futures import ThreadPoolExecutor
from http.server import BaseHTTPRequestHandler, ThreadingHTTPServer
from pathlib import Path

sys.dont_write_bytecode = True
from running import PATIENCE

TOKEN = "the-secret-token"
USER = "00000000-0000-4000-8000-000000000007"
ANSWERS = {
    "/public/v1/pre_register/guid/": {"register_status": "completed"},
    "/public/v1/auth/guid/": {"token": TOKEN, "socket_token": TOKEN, "lifetime": 600, "uuid": USER},
}


class Handler(BaseHTTPRequestHandler):
    protocol_version = "HTTP/1.1"

    def do_POST(self):
        body = self.rfile.read(int(self.headers.get("Content-Length", 0))).decode()
        self.server.posts.append((self.path, body))
        answer = json.dumps({"result": ANSWERS.get(self.path)}).encode()
        self.send_response(200)
        self.send_header("Content-Type", "text/html" if "bank" in self.path else "application/json")
        self.send_header("Content-Length", len(answer))
        self.end_headers()
        self.wfile.write(answer)

    def do_GET(self):
        if "Upgrade" not in self.headers:
            return self.do_POST()
        key = self.headers["Sec-WebSocket-Key"] + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11"
        self.send_response(101)
        self.send_header("Upgrade", "websocket")
        self.send_header("Connection", "Upgrade")
        self.send_header("Sec-WebSocket-Accept", base64.b64encode(hashlib.sha1(key.encode()).digest()).decode())
        self.end_headers()
        self.close_connection = True

        # short text frames only: agrees to everything, and repeats chat messages
        while (head := self.rfile.read(6))[:1] == b"\x81":
            text = bytes(byte ^ head[2 + i % 4] for i, byte in enumerate(self.rfile.read(head[1] & 127)))
            join, reference, topic, event, payload = json.loads(text)
            self.send_frame([join, reference, topic, "phx_reply", {"status": "ok", "response": {}}])
            if event == "send_message":
                self.send_frame([None, None, topic, "new_message", payload])

    def send_frame(self, message):
        text = json.dumps(message).encode()
        self.wfile.write(bytes([0x81, len(text)]) + text)

    def log_message(self, *_):
        pass


class Peer(ThreadingHTTPServer):
    """Holds its port from the start, and refuses connections until it is opened."""

    def __init__(self):
        super().__init__(("127.0.0.1", 0), Handler, bind_and_activate=False)
        self.server_bind()
        self.posts = []

    def open(self):
        self.server_activate()
        threading.Thread(target=self.serve_forever, daemon=True).start()
        return self

    def url(self, path):
        return f"http://127.0.0.1:{self.server_port}{path}"

    def bodies(self, path):
        return [body for posted, body in self.posts if posted == path]

    def handle_error(self, *_):
        pass  # clients just end


def start(folder, script, *options):
    if "\n" in script:
        (folder / "script").write_text(script)
        script = folder / "script"
    environment = dict(os.environ, XDG_DATA_HOME=str(folder), XDG_CACHE_HOME=str(folder), PLATFORM_KIND="standalone")
    return subprocess.Popen([sys.argv[1], script, *map(str, options)], env=environment, text=True,
                            stdout=subprocess.PIPE, stderr=subprocess.STDOUT)


def finish(client):
    output = client.stdout.read()
    assert client.wait() == 0, output
    return output


def read_until(client, text):
    assert any(text in line for line in client.stdout), f"ended without {text}"


def offline(folder):
    output = finish(start(folder, "tests/meta/offline.txt", "-disableMeta"))
    answers = [line.split() for line in output.splitlines() if line.startswith("answer ")]
    statuses = [answer[2] for answer in answers]
    assert len({answer[1] for answer in answers}) == 58, output
    assert (statuses.count("200"), statuses.count("500")) == (40, 18), output
    assert "Unreadable" not in output and "Error parsing" not in output, output


def late_peer_with_channels(folder):
    peer = Peer()
    script = """login
        call AuthorizeByGuidRequest
        join user:{user}
        expect joined user:""" + USER + """
        join chat:region:eu
        push chat:region:eu send_message {"text": "hello"}
        expect new_message {"text":"hello"
        """
    client = start(folder, script, "--metaPort", peer.server_port)
    read_until(client, "public/v1/version/ failed with state: Error")
    peer.open()
    assert TOKEN not in finish(client)
    assert not [file for file in folder.rglob("*") if file.is_file() and TOKEN.encode() in file.read_bytes()]


def telemetry(folder):
    def run():
        peer = Peer().open()
        finish(start(folder, "login\n", "-disableMeta", "--statisticsUri", peer.url("/events")))
        return "".join(peer.bodies("/events"))

    first, second = run(), run()
    assert all(len(json.loads(line)) == 4 for line in (first + second).splitlines())
    assert first.index('"client__install"') < first.index('"Installed"') < first.index('"Launched"'), first
    assert '"Launched"' in second and '"client__install"' not in second and '"Installed"' not in second, second


def error_reports(folder):
    script = "login\ncall CurrencyRequest\nwait 50\n"
    peer, dead = Peer().open(), Peer()

    client = start(folder, script, "--metaPort", peer.server_port, "--sentryUri", peer.url("/reports"))
    while not any("Invalid Content-Type" in report for report in peer.bodies("/reports")):
        assert client.poll() is None, client.stdout.read()
        time.sleep(0.05)
    time.sleep(0.5)  # in which a second one would come
    client.terminate()
    finish(client)
    assert sum("Invalid Content-Type" in report for report in peer.bodies("/reports")) == 1

    client = start(folder, script, "--metaPort", peer.server_port, "--sentryUri", dead.url("/reports"))
    read_until(client, "An error report was lost")
    time.sleep(0.5)
    client.terminate()
    rest = finish(client)
    # reports of failed reports would come once a frame; a busy machine may add a lost heartbeat
    assert rest.count("report was lost") <= 2, rest


def hanging_request(folder):
    with socket.create_server(("127.0.0.1", 0)) as silent:
        client = start(folder, "login\n", "--metaPort", silent.getsockname()[1])
        connections = []
        while not connections or b"version" not in connections[-1].recv(1000):
            connections.append(silent.accept()[0])
        client.terminate()
        assert client.wait(PATIENCE) == 0


def in_own_folder(check):
    with tempfile.TemporaryDirectory() as folder:
        check(Path(folder))


checks = [offline, late_peer_with_channels, telemetry, error_reports, hanging_request]
with ThreadPoolExecutor(len(checks)) as threads:
    list(threads.map(in_own_folder, checks))
