"""Shapes that the nozzles of the paint gun leave: white covers, black does not.

    python3 nozzles.py
"""
import math
import pathlib
import random
import struct
import zlib

SIZE = 64
FOLDER = pathlib.Path(__file__).resolve().parents[2] / "content" / "painting"


def save(name, shape):
    rows = b"".join(b"\0" + bytes(round(255 * min(max(shape(x / SIZE * 2 - 1, y / SIZE * 2 - 1), 0), 1)) for x in range(SIZE)) for y in range(SIZE))
    chunk = lambda kind, data: struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))
    head = struct.pack(">IIBBBBB", SIZE, SIZE, 8, 0, 0, 0, 0)
    (FOLDER / f"nozzle_{name}.png").write_bytes(b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", head) + chunk(b"IDAT", zlib.compress(rows, 9)) + chunk(b"IEND", b""))


# A flat jet; its ends are thinner.
save("fan", lambda x, y: math.exp(-((x / 0.24) ** 4)) * (1 - 0.5 * y * y))

dice = random.Random(4)
drops = []
while len(drops) < 34:
    x, y, r = dice.uniform(-0.85, 0.85), dice.uniform(-0.85, 0.85), dice.choice((0.05, 0.07, 0.07, 0.1, 0.15))
    if math.hypot(x, y) + r < 0.8 and all(math.hypot(x - a, y - b) > r + c + 0.03 for a, b, c in drops):
        drops.append((x, y, r))
save("drops", lambda x, y: max(1 - (math.hypot(x - a, y - b) - r) * SIZE / 2 for a, b, r in drops))
