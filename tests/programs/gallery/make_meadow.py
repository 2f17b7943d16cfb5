#!/usr/bin/env python3
"""Writes those files of content/Demo/Meadow/ that nobody would write by hand: Props, Terrain and the three pictures.

The middle is laid out by hand, the rest is scattered. Run it in the project's folder after changing it.
"""

import base64
import gzip
import json
import math
import random
import struct
import zlib
from pathlib import Path

FOLDER = Path("content/Demo/Meadow")
SIZE = 96
SAMPLES = 2 * SIZE + 1
PROPS = 400
SQUARE = (4.6, 4)
HUTS = [(-6.5, 7.2), (24, 9), (-27, 8), (14, -22), (-20, 28), (33, 30)]
LAYERS = {"Grass": 8, "DarkGrass": 8, "Dirt": 6, "Sand": 6, "Cobble": 4}
PLACED = {
    "Oak": [(-13.6, 4.6), (1.2, 9.6), (11.8, -8.4), (-17, 8), (17, 3.5)],
    "Maple": [(4.6, 11), (-13.6, 9.6), (8.6, -9.4)],
    "Pine": [(8.4, 8.8), (11.8, 10.6), (11.2, 5.8), (15.5, 8.5), (-1.5, 14), (-16.4, 3), (7.5, 13.5), (2.6, -8)],
    "Rock": [(7.4, -5.6), (-12.4, -2.4), (13.6, 2.4), (-2.2, -8.2)],
}


def ramp(start, end, value):
    share = min(max((value - start) / (end - start), 0), 1)
    return share * share * (3 - 2 * share)


def from_pond(x, z):
    nearest = min(math.dist((x, z), (-11.5, -7)) - 4.2, math.dist((x, z), (-6.5, -9.6)) - 3.3)
    return nearest + 0.3 * math.sin(x * 1.1) * math.cos(z * 0.9)


def from_road(x, z):
    paths = [abs(x - hut_x) for hut_x, hut_z in HUTS[:3] if -1 < z < hut_z]
    return min([abs(z + 0.8 - 1.8 * math.sin(x * 0.2 + 2.6))] + paths)


def from_huts(x, z):
    return min(max(abs(x - hut_x) - 3.1, abs(z - hut_z) - 2.4) for hut_x, hut_z in HUTS)


def height(x, z):
    return -ramp(0.5, -2, from_pond(x, z))


def scatter(chance):
    props = [(kind, x, z) for kind, places in PLACED.items() for x, z in places]
    while len(props) + len(HUTS) < PROPS:
        x, z = chance.uniform(-47, 47), chance.uniform(-47, 47)
        is_in_middle = abs(x) < 17 and -11 < z < 14
        is_free = from_road(x, z) > 3.2 and from_pond(x, z) > 2.5 and from_huts(x, z) > 2.5
        if is_free and not is_in_middle and all(math.dist((x, z), other[1:]) > 3 for other in props):
            props.append((chance.choices(list(PLACED), [4, 1, 4, 2])[0], round(x, 1), round(z, 1)))
    return props


def write_props(props, chance):
    nodes = [{"use": "Demo/Meadow/Hut", "position": [x, 0, z]} for x, z in HUTS]
    for kind, x, z in props:
        nodes.append({"use": "Demo/Meadow/" + kind, "position": [x, 0, z], "rotation": [0, chance.randrange(360), 0],
                      "scale": [round(chance.uniform(0.85, 1.15), 2)] * 3})
    lines = ",\n".join("    " + json.dumps(node) for node in nodes)
    (FOLDER / "Props.blueprint").write_text('{\n  "children": [\n' + lines + "\n  ]\n}\n")


def write_terrain(places):
    heights = struct.pack(f"<{len(places)}f", *(round(height(x, z), 3) + 0.0 for x, z in places))
    (FOLDER / "Terrain.asset").write_text(json.dumps({
        "$type": "TerrainData",
        "Size": [SIZE, SIZE],
        "Columns": SAMPLES,
        "Rows": SAMPLES,
        "Heights": "gz:" + base64.b64encode(gzip.compress(heights, mtime=0)).decode(),
        "Layers": [{"Image": "Battle/Ground/" + name, "TileSize": size} for name, size in LAYERS.items()],
        "Splats": ["Demo/Meadow/Weights0", "Demo/Meadow/Weights1"],
    }, indent=2) + "\n")


def write_picture(name, pixels):
    """From four parts between 0 and 1 for each sample."""
    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))

    rows = [pixels[row * SAMPLES:(row + 1) * SAMPLES] for row in reversed(range(SAMPLES))]
    data = b"".join(b"\0" + bytes(round(part * 255) for pixel in row for part in pixel) for row in rows)
    head = struct.pack(">IIBBBBB", SAMPLES, SAMPLES, 8, 6, 0, 0, 0)
    (FOLDER / name).write_bytes(
        b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", head) + chunk(b"IDAT", zlib.compress(data, 9)) + chunk(b"IEND", b""))


def weights(x, z, feet):
    wood = min(sum(ramp(4.7, 0.65, foot) * 0.75 for foot in feet), 1)
    layers = [1]
    for share in (wood, ramp(2, 0.6, from_road(x, z)), ramp(1.7, 0.4, from_pond(x, z)),
                  ramp(4.6, 2, math.dist((x, z), SQUARE))):
        layers = [weight * (1 - share) for weight in layers] + [share]
    return layers + [0] * 3


def open_sky(x, z, feet):
    return ramp(-0.9, 1.1, from_huts(x, z)) * math.prod(0.35 + 0.65 * ramp(0.26, 1.9, foot) for foot in feet)


def main():
    chance = random.Random(3)
    props = scatter(chance)
    places = [(column / 2 - SIZE / 2, row / 2 - SIZE / 2) for row in range(SAMPLES) for column in range(SAMPLES)]
    feet = [[away for _, *prop in props if (away := math.dist(place, prop)) < 5] for place in places]
    all_weights = [weights(*place, near) for place, near in zip(places, feet)]

    write_props(props, chance)
    write_terrain(places)
    write_picture("Weights0.png", [layers[:4] for layers in all_weights])
    write_picture("Weights1.png", [layers[4:] for layers in all_weights])
    write_picture("Relief.png", [(-height(*place), open_sky(*place, near), 0, 1) for place, near in zip(places, feet)])


main()
