#!/usr/bin/env python3
"""What stands over the sluice after the rain: the upper half of a rainbow, and of the fainter one round it.

  land_rainbow.py            writes content/effects/rainbow.png; needs Python only
"""
import math
import struct
import zlib
from pathlib import Path

WIDTH, HEIGHT = 1024, 512
EDGE = 54.0  # degrees from its middle to the border of the picture
BOWS = ((40.4, 42.6, 0.85), (53.0, 50.2, 0.22))  # from violet to red, and how bright
COLORS = ((0.45, 0.22, 0.80), (0.20, 0.36, 0.95), (0.12, 0.75, 0.70), (0.35, 0.85, 0.25), (0.98, 0.88, 0.22), (1.0, 0.52, 0.14), (0.92, 0.16, 0.14))


def color(share):
    at = min(max(share, 0), 1) * (len(COLORS) - 1)
    low = min(int(at), len(COLORS) - 2)
    return [a + (b - a) * (at - low) for a, b in zip(COLORS[low], COLORS[low + 1])]


def pixel(x, y):
    """Its feet dissolve in the last of the drops."""
    far = math.tan(math.radians(EDGE))
    across, up = (2 * (x + 0.5) / WIDTH - 1) * far, (1 - (y + 0.5) / HEIGHT) * far
    angle = math.degrees(math.atan(math.hypot(across, up)))
    foot = min(1, 0.35 + up / far * 2.2)
    red, green, blue, shown = 1.0, 0.96, 0.90, 0.0
    for violet, end, bright in BOWS:
        share = (angle - violet) / (end - violet)
        width = abs(end - violet)
        soft = max(0, 1 - max(0, abs(share - 0.5) - 0.36) * width / (0.36 * width + 0.3))
        if soft * bright > shown:
            (red, green, blue), shown = color(share), soft ** 1.5 * bright
    if angle < BOWS[0][0] and shown < 0.10:  # all of the sky inside is a little lighter
        red, green, blue, shown = 1.0, 0.93, 0.86, 0.10 * min(1, (BOWS[0][0] - angle) / 1.5) * (0.35 + 0.65 * (angle / 42) ** 3)
    return bytes(round(255 * value) for value in (red, green, blue, shown * foot))


def chunk(kind, data):
    return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))


def run():
    rows = b"".join(b"\0" + b"".join(pixel(x, y) for x in range(WIDTH)) for y in range(HEIGHT))
    header = struct.pack(">IIBBBBB", WIDTH, HEIGHT, 8, 6, 0, 0, 0)
    path = Path(__file__).parents[1] / "content/effects/rainbow.png"
    path.write_bytes(b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", header) + chunk(b"IDAT", zlib.compress(rows, 9)) + chunk(b"IEND", b""))


if __name__ == "__main__":
    run()
