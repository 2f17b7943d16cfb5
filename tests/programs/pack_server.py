#!/usr/bin/env python3
"""Serves the packs of a web build on the loopback address: pack_server.py PORT FOLDER [--slow PACK] [--missing PACK]

The slow pack trickles until somebody asks for its rest. Who asks for its beginning again has lost what he had: that
ends the server with code 1.
"""
import argparse
import http.server
import os
import pathlib
import time

SLOW_BYTES_PER_SECOND = 50_000

parser = argparse.ArgumentParser()
parser.add_argument("port", type=int)
parser.add_argument("folder", type=pathlib.Path)
parser.add_argument("--slow")
parser.add_argument("--missing")
options = parser.parse_args()
begun = set()


class Packs(http.server.BaseHTTPRequestHandler):
    def do_GET(self):
        file = options.folder / pathlib.PurePosixPath(self.path).name
        pack = file.name.rpartition("_")[0]
        if pack == options.missing or not file.is_file():
            return self.send_error(404)

        start = int(self.headers.get("Range", "bytes=0-").removeprefix("bytes=").partition("-")[0])
        trickles = pack == options.slow and start == 0
        if trickles and pack in begun:
            print(f"{pack} is asked for from its beginning again", flush=True)
            os._exit(1)
        begun.add(pack)

        content = file.read_bytes()
        self.send_response(206 if start else 200)
        self.send_header("Content-Length", str(len(content) - start))
        if start:
            self.send_header("Content-Range", f"bytes {start}-{len(content) - 1}/{len(content)}")
        self.end_headers()

        step = SLOW_BYTES_PER_SECOND // 10 if trickles else len(content)
        try:
            for place in range(start, len(content), step):
                self.wfile.write(content[place : place + step])
                time.sleep(0.1 if trickles else 0)
        except ConnectionError:
            pass  # the client was killed


server = http.server.ThreadingHTTPServer(("127.0.0.1", options.port), Packs)
print("listening", flush=True)
server.serve_forever()
