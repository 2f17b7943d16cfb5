#!/usr/bin/env python3
"""A phone's line between the game's client and its servers: line.py PORT META_PORT BATTLE_PORT

It stands before the meta server (requests and websockets) and, by changing the address in what that says, before the
battle server (datagrams). It is perfect until somebody asks it for trouble, as walks do with `line`:

    curl "localhost:PORT/line?delay=0.1&fault=500:store/purchase"

calm                 a perfect line again; whoever still waits is cut off
delay=S              each way, in seconds; jitter=S lets datagrams overtake each other
rate=BYTES           a second, for all requests and answers together
stall=S, stalls=S    it stands still for S seconds from now on; again and again, for 1 to S seconds
fault=MODE:PATH      the next request whose first line has PATH; MODE*N:PATH the next N, MODE*always:PATH all
random=P             each request fails with this chance, in a mode of `modes` (MODE,MODE...), by `seed`
each=MODE            the first request of every kind fails so, from now on
socket=S, mute=S     websockets close now, and can't open for S seconds; they stay open and silent
loss=P, cut=S        of datagrams: lost ones; all are lost for S seconds
port, swallow=S      the client's port changes; all are kept back for S seconds

Modes of a fault:
  400 401 403 500    answered so, with the game's JSON; 502 with a page; the server never hears of it
  page json empty    200 with a page, as a hotspot's; with cut JSON; with {}
  closed silent      closed at once, or never answered; the server never hears of it
  cut mute           the server does it, but its answer is lost: closed, or never answered
  late spoilt        the server does it, and the answer comes 8 s later, or is an error 500
  double twice       it is answered twice; the server hears it twice, and the second answer counts

Each request is a line of the log: seconds, method and path, what became of it, the body's start.
"""
import asyncio
import json
import random
import re
import sys
import time
import types
import urllib.parse

port, meta_port, battle_port = map(int, sys.argv[1:4])
began = time.monotonic()
chance = random.Random(1)
LATE_SECONDS = 8
PAGE = b"<html><body><h1>Please sign in to this network</h1></body></html>"

CALM = dict(delay=0, rate=0, jitter=0, stalls=0, random=0, loss=0, each="", modes=["500"])
UNTIL = dict(stall=0, cut=0, swallow=0, mute=0, socket=0)  # when each of them ends
line = types.SimpleNamespace(**CALM, **UNTIL)
faults = []  # [mode, path, how many are left]
failed_kinds = set()
sockets = set()
unanswered = set()
narrow_place = asyncio.Lock()
backs = {}  # the way to the battle server, for each address of a client


def say(*words):
    print(f"{time.monotonic() - began:8.2f}", *words, flush=True)


def change(name, value):
    if name == "calm":
        for writer in [*unanswered]:
            writer.transport.abort()
        faults.clear()
        vars(line).update(CALM, **UNTIL)
    elif name == "fault":
        mode, path = value.split(":", 1)
        mode, _, count = mode.partition("*")
        faults.append([mode, path, sys.maxsize if count == "always" else int(count or 1)])
    elif name in UNTIL:
        setattr(line, name, time.monotonic() + float(value))
        for writer in [*sockets] if name == "socket" else []:
            writer.transport.abort()
    elif name == "port":
        backs.clear()
    elif name == "seed":
        chance.seed(int(value))
    elif name == "modes":
        line.modes = value.split(",")
    elif name == "each":
        failed_kinds.clear()
        line.each = value
    elif name in CALM:
        setattr(line, name, float(value))
    else:
        raise ValueError(name)


async def wait_until(*names):
    while (left := max(getattr(line, name) for name in names) - time.monotonic()) > 0:
        await asyncio.sleep(min(left, 0.1))  # a calm may end it


async def travel(extra=0):
    await asyncio.sleep(line.delay + extra)
    await wait_until("stall")


async def squeeze(data, send=lambda piece: None):
    piece = 100
    while line.rate and data:
        async with narrow_place:  # which lets the next one pass after each piece
            await asyncio.sleep(min(piece, len(data)) / line.rate)
        send(data[:piece])
        data = data[piece:]
    send(data)


def mode_for(kind, first_line):
    for fault in faults:
        if fault[1] in first_line and fault[2] > 0:
            fault[2] -= 1
            return fault[0]
    if line.each and kind not in failed_kinds:
        failed_kinds.add(kind)
        return line.each
    return chance.choice(line.modes) if chance.random() < line.random else ""


def answer(status, body, kind="application/json"):
    return f"HTTP/1.1 {status} X\r\nContent-Type: {kind}\r\nContent-Length: {len(body)}\r\n\r\n".encode() + body


def refusal(status, reason):
    return answer(status, json.dumps({"error": 1, "error_message": reason}).encode())


INSTEAD = {
    **{mode: refusal(mode, "refused") for mode in ("400", "401", "403", "500")},
    "502": answer(502, PAGE, "text/html"),
    "page": answer(200, PAGE, "text/html"),
    "json": answer(200, b'{"error":0,"result":{"'),
    "empty": answer(200, b"{}"),
    "closed": b"",
    "silent": b"",
}


async def read_message(reader):
    head = await reader.readuntil(b"\r\n\r\n")
    length = re.search(rb"(?i)\r\ncontent-length: *(\d+)", head)
    return head, await reader.readexactly(int(length[1])) if length else b""


async def ask_server(head, body):
    reader, writer = await asyncio.open_connection("127.0.0.1", meta_port)
    writer.write(re.sub(rb"(?i)\r\nconnection:[^\r]*", b"", head)[:-2] + b"Connection: close\r\n\r\n" + body)
    head, body = await read_message(reader)
    writer.close()
    return answer(int(head.split()[1]), lead_here(body))


def lead_here(data):
    """Both ports have five digits, so a websocket's message stays as long as it says."""
    return data.replace(b"127.0.0.1:%d" % battle_port, b"127.0.0.1:%d" % port)


async def serve(reader, writer):
    try:
        await asyncio.sleep(2 * line.delay)  # the connection's handshake
        while await serve_request(reader, writer):
            pass
    except (asyncio.IncompleteReadError, OSError):
        pass
    finally:
        writer.close()


async def serve_request(reader, writer):
    """Whether the connection may take another one."""
    head, body = await read_message(reader)
    method, path = head.decode("latin1").split(" ")[:2]
    if path.startswith("/line?"):
        query = path.partition("?")[2]
        for name, value in urllib.parse.parse_qsl(query, keep_blank_values=True):
            change(name, value)
        say("LINE", urllib.parse.unquote(query))
        writer.write(answer(200, b"{}"))
        return True
    if b"upgrade: websocket" in head.lower():
        return await carry_socket(head, reader, writer)

    kind = method + " " + re.sub(r"[0-9a-f]{8}-[0-9a-f-]{27}", "ID", path.strip("/").partition("?")[0])
    mode = mode_for(kind, path)
    arrived = time.monotonic()
    await travel()
    await squeeze(head + body)
    if mode == "twice":
        await ask_server(head, body)
    reply = INSTEAD[mode] if mode in INSTEAD else await ask_server(head, body)
    if mode == "spoilt":
        reply = refusal(500, "spoilt")
    say(kind, mode or "-", reply[9:12].decode(), f"{time.monotonic() - arrived:.2f}", body[:160].decode("utf8", "replace"))

    if mode in ("closed", "cut"):
        return writer.transport.abort()
    if mode in ("silent", "mute"):
        unanswered.add(writer)
        await reader.read()
        return unanswered.discard(writer)
    await travel(LATE_SECONDS if mode == "late" else 0)
    await squeeze(reply * (2 if mode == "double" else 1), writer.write)
    return True


async def carry_socket(head, reader, writer):
    await travel()
    if time.monotonic() < line.socket:
        say("SOCKET refused")
        return writer.transport.abort()
    say("SOCKET opens")
    from_server, to_server = await asyncio.open_connection("127.0.0.1", meta_port)
    to_server.write(head)
    sockets.add(writer)
    await asyncio.gather(carry(reader, to_server), carry(from_server, writer))
    sockets.discard(writer)
    say("SOCKET ends")


async def carry(source, target):
    under_way = asyncio.Queue()

    async def deliver():
        while True:
            due, data = await under_way.get()
            await asyncio.sleep(max(0, due - time.monotonic()))
            await wait_until("stall", "mute")
            if not data:
                return target.close()
            target.write(data)

    delivery = asyncio.create_task(deliver())
    data = True
    while data:
        try:
            data = await source.read(65536)
        except OSError:
            data = b""
        under_way.put_nowait((time.monotonic() + line.delay, lead_here(data)))
    await delivery


class Front(asyncio.DatagramProtocol):
    """Takes the clients' datagrams."""

    def connection_made(self, transport):
        self.transport = transport

    def datagram_received(self, data, client):
        asyncio.create_task(self.forward(data, client))

    async def forward(self, data, client):
        if client not in backs:
            backs[client] = asyncio.create_task(asyncio.get_running_loop().create_datagram_endpoint(
                lambda: Back(self.transport, client), remote_addr=("127.0.0.1", battle_port)))
            say("UDP from a new port")
        transport, _ = await backs[client]
        await send_later(lambda: transport.sendto(data))


class Back(asyncio.DatagramProtocol):
    """Takes the battle server's datagrams to one client."""

    def __init__(self, front, client):
        self.front, self.client = front, client

    def datagram_received(self, data, _):
        asyncio.create_task(send_later(lambda: self.front.sendto(data, self.client)))

    def error_received(self, error):
        pass  # the battle server is gone


async def send_later(send):
    if time.monotonic() < line.cut or chance.random() < line.loss:
        return
    await asyncio.sleep(line.delay + chance.random() * line.jitter)
    await wait_until("stall", "swallow")
    send()


async def stall_now_and_then():
    while True:
        await asyncio.sleep(chance.uniform(5, 20))
        if line.stalls:
            seconds = chance.uniform(1, line.stalls)
            change("stall", seconds)
            say(f"STALL {seconds:.1f}")


async def main():
    await asyncio.get_running_loop().create_datagram_endpoint(Front, local_addr=("127.0.0.1", port))
    server = await asyncio.start_server(serve, "127.0.0.1", port)
    print("listening", flush=True)
    async with server:
        await asyncio.gather(server.serve_forever(), stall_now_and_then())


asyncio.run(main())
