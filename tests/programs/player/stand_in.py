#!/usr/bin/env python3
# Stands in for either server in the player's own test: tells its switches, gets ready, and prints what is posted to it.
# --say LINE logs that first; --exit CODE ends it before it is ready.
import http.server
import os
import signal
import sys


def option(name):
    return sys.argv[sys.argv.index(name) + 1] if name in sys.argv else None


class Handler(http.server.BaseHTTPRequestHandler):
    def do_POST(self):
        print(self.path, self.rfile.read(int(self.headers["Content-Length"])).decode(), flush=True)
        self.send_response(200 if os.environ["BATTLE_SERVER_AUTH_TOKEN"] in self.headers.values() else 401)
        self.end_headers()


print(*sys.argv[1:])
if option("--say"):
    print(option("--say"))
if option("--exit"):
    sys.exit(int(option("--exit")))

if option("--port"):
    server = http.server.HTTPServer(("127.0.0.1", int(option("--port"))), Handler)
    print(f"listening on 127.0.0.1:{option('--port')}", flush=True)
    server.serve_forever()
print(f"[Server] Started at port {option('--serverPort')}.", flush=True)
signal.pause()
