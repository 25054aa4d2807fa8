"""The Pan as a plan: its courses, the height of the lake bed at any point, and what lies where. Needs numpy only.

Metres east and north of the race place's south-west corner, height above the salt; run alone it prints the courses' lengths.
"""
import math

import numpy as np
from land_map import noise, smooth
from world_plan import Line, softened

WIDE, DEEP = 1550, 800
SOUTH, NORTH, WEST, EAST = -150, 950, -150, 1700  # how far one can go

# Corners with the radius of their bends. The line runs a little inside of them.
FULL = [(147, 146, 50), (803, 146, 118), (985, 328, 96), (985, 563, 44), (759, 626, 54), (638, 446, 62), (432, 446, 58), (319, 627, 34), (145, 565, 40)]
OVAL = (1270.0, 375.0, 95.5, 150.0)  # its middle, the radius of its bends, half the length of its straights
# The short race goes round it, too, but from the eastern straight it turns in between ships: the corners with their radius.
ROUND = [(1174.5, 129.5, 95.5), (1365.5, 129.5, 95.5), (1365.5, 318, 34), (1290, 354, 32), (1290, 446, 30), (1365.5, 491, 40), (1365.5, 620.5, 95.5), (1174.5, 620.5, 95.5)]
STRIP = (740.0, 150.0, 1440.0)  # north, east from and to
HALVES = {"full": 6.75, "oval": 7.5, "strip": 11.0}
BANK = math.tan(math.radians(8))  # of the oval's bends
VERGE = 9.0  # loose sand beside the asphalt

START = 480.0  # east of the line on the long straight where rounds begin and end
STRIP_START = 180.0
PIT = (505.0, 745.0, 122.0, 134.0)  # the apron before the huts: east from and to, north from and to
STAND = (300.0, 452.0, 112.0, 136.0)


def rounded(corners, steps=16):
    """A closed line with an arc in each corner."""
    p = np.array([c[:2] for c in corners], float)
    out = []
    for i, (_, _, r) in enumerate(corners):
        a, b, c = p[i - 1], p[i], p[(i + 1) % len(p)]
        u, w = (a - b) / np.linalg.norm(a - b), (c - b) / np.linalg.norm(c - b)
        half = math.acos(np.clip(u @ w, -1, 1)) / 2
        middle = b + (u + w) / np.linalg.norm(u + w) * r / math.sin(half)
        first, last = b + u * r / math.tan(half) - middle, b + w * r / math.tan(half) - middle
        turn = math.atan2(first[0] * last[1] - first[1] * last[0], first @ last)
        for t in np.linspace(0, turn, steps + 1):
            out.append(middle + (first[0] * math.cos(t) - first[1] * math.sin(t), first[0] * math.sin(t) + first[1] * math.cos(t)))
    return np.array(out)


def full_line():
    line = Line(softened(rounded(FULL), 7, True), True)
    return Line(np.roll(line.p, -int(np.argmin(np.hypot(*(line.p - (START, 146)).T))), 0), True)


def oval_line():
    """Against the clock, from the middle of its western straight."""
    e, n, r, half = OVAL
    a = np.linspace(math.pi, 2 * math.pi, 60)
    south = np.stack([e + r * np.cos(a), n - half + r * np.sin(a)], 1)
    north = 2 * np.array((e, n)) - south
    return Line(softened(np.vstack([[(e - r, n)], south, north]), 5, True), True)


def round_line():
    line = Line(softened(rounded(ROUND, 48), 5, True), True)
    return Line(np.roll(line.p, -round(line.near(*OVAL[:2] - np.array((OVAL[2], 0)))), 0), True)


LINES = {"full": full_line(), "oval": oval_line(), "round": round_line(), "strip": Line([(STRIP[1], STRIP[0]), (STRIP[2], STRIP[0])])}


def from_line(name, e, n):
    """Metres to the right of the nearest point of a course, and how far along it that lies."""
    line = LINES[name]
    p = line.p[::4] if line.closed else line.p[[0, -1]]
    a, b = (p, np.roll(p, -1, 0)) if line.closed else (p[:-1], p[1:])
    starts = line.s[::4] if line.closed else line.s[:1]
    d = b - a
    long = np.hypot(*d.T)
    shape, e, n = np.shape(e), np.ravel(np.asarray(e, float)), np.ravel(np.asarray(n, float))
    aside, along = np.empty(len(e)), np.empty(len(e))
    for i in range(0, len(e), 8000):
        x, y = e[i:i + 8000, None] - a[:, 0], n[i:i + 8000, None] - a[:, 1]
        t = np.clip((x * d[:, 0] + y * d[:, 1]) / long**2, 0, 1)
        u, v = x - t * d[:, 0], y - t * d[:, 1]
        k = np.argmin(u * u + v * v, 1)
        rows = np.arange(len(k))
        u, v = u[rows, k], v[rows, k]
        aside[i:i + 8000] = np.hypot(u, v) * np.where(d[k, 1] * u - d[k, 0] * v < 0, -1, 1)
        along[i:i + 8000] = starts[k] + t[rows, k] * long[k]
    return aside.reshape(shape), along.reshape(shape)


def edge(e, n):
    """Metres from the nearest course, below 0 on it."""
    return np.min([np.abs(from_line(name, e, n)[0]) - half for name, half in HALVES.items()], 0)


def bank(e, n):
    """How much the oval's bends are raised on their outer side."""
    x, y, r, half = OVAL
    e, n = np.asarray(e, float), np.asarray(n, float)
    beyond = np.abs(n - y) - half
    out = np.where(beyond > 0, np.hypot(e - x, np.maximum(beyond, 0)), np.abs(e - x)) - r
    wide = HALVES["oval"]
    rise = BANK * np.clip(out + wide, 0, 2 * wide + 1.5)
    return rise * smooth(beyond, -45, 25) * (1 - smooth(out, wide + 1.5, wide + 15))


def swell(e, n):
    """The bed is not as flat as it looks: long waves that the water left, under the asphalt too."""
    return 0.42 * noise(e, n, 640, 61, 2.3) - 0.1


def height(e, n, off=None):
    """Of the ground: even on the courses and beside them, with low drifts of sand farther out and a shore all round."""
    e, n = np.asarray(e, float), np.asarray(n, float)
    off = edge(e, n) if off is None else off
    out = np.maximum(np.maximum(WEST + 190 - e, e - EAST + 190), np.maximum(SOUTH + 170 - n, n - NORTH + 150))
    drift = (0.30 * np.maximum(noise(e, n, 95, 62, 1.7), -0.2) + 0.05 * noise(e, n, 23, 63, 1.3)) * smooth(off, 10, 34)
    shore = 5.5 * smooth(out, 0, 170) * (1 + 0.5 * noise(e, n, 300, 64))
    flat = smooth(np.maximum(np.maximum(PIT[0] - 230 - e, e - PIT[1] - 40), np.maximum(108 - n, n - 150)), 0, 12)  # stands, huts and pits
    return swell(e, n) + bank(e, n) + (drift + shore) * flat


if __name__ == "__main__":
    for name, line in LINES.items():
        turn = np.unwrap(np.arctan2(*np.gradient(line.p, axis=0).T[::-1]))
        print(f"{name}: {line.length:.0f} m, sharpest bend {1 / np.abs(np.gradient(turn)).max():.0f} m")
