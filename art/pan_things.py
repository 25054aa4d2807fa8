"""What stands round the courses of The Pan: a grandstand of church pews, fishermen's huts as pits, walls of tyres, posts for
marshals, banners, masts with harbor lamps, and what is left of a ship.

    blender -b -P pan_things.py -- folder [--draft]

Writes pan_things.glb with a .low.glb, and pan_boards.glb. Each thing looks to -y.
"""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from land_kit import *  # noqa: E402,F403
from land_kit import Prints, Sheet, drawn, glazing, picture, plank_door, quad, railing, rope, saddle_roof, shade, stick, thing, wall  # noqa: E402
import land_kit as kit  # noqa: E402
from land_boards import CREAM, CORAL, FIRMS, INK, MUSTARD, NAVY, TEAL  # noqa: E402

SLOTS = {"hut wall": "up", "hut roof": "tin", "hut door": "up", "sail": "plaster"}  # their colours are given where they stand
BAY, ROWS = 6.0, 7


def pew(long, mat="plain:drift"):
    """Seat, back, a ledge for hymn books, and carved ends."""
    g = box((long, 0.42, 0.05), (0, 0, 0.44), 0, mat) + box((long, 0.05, 0.52), (0, 0.23, 0.72), 0, mat)
    if kit.LOW:
        return g
    g += box((long, 0.16, 0.03), (0, 0.33, 0.86), 0, mat)
    end = [(-0.26, 0), (-0.26, 0.50), (-0.12, 0.58), (0.10, 0.62), (0.16, 1.00), (0.24, 1.10), (0.32, 1.00), (0.34, 0)]
    return g + join(*[prism(end, 0.05, "x", (x, 0, 0), 0, "plain:white") for x in (-long / 2, long / 2)])


def stand():
    """One bay: pews on ship's timber, below a sail that was too old for a ship."""
    rng = np.random.default_rng(4)
    g, rise, deep = Geo(), 0.52, 1.12
    for k in range(ROWS):
        y, z = 0.9 + deep * k, 0.7 + rise * k
        g += quad((-BAY / 2, y - 0.6, z), (BAY / 2, y - 0.6, z), (BAY / 2, y + deep - 0.6, z), (-BAY / 2, y + deep - 0.6, z), "boards:drift")
        g += quad((-BAY / 2, y - 0.6, z - rise), (BAY / 2, y - 0.6, z - rise), (BAY / 2, y - 0.6, z), (-BAY / 2, y - 0.6, z), "boards:drift")
        if kit.LOW:
            g += pew(BAY - 0.8).move(0, y, z)
            continue
        for x in (-1.36, 1.36):
            g += pew(2.45, ("plain:drift", "plain:wood")[(k + (x > 0)) % 2]).move(x, y, z)
        for j in range(rng.integers(2, 6)):  # cushions, a coat that keeps a place, an umbrella against whatever comes
            x = rng.uniform(-2.3, 2.3)
            x += 0.5 * np.sign(x) * (abs(x) < 0.3)
            g += box((0.42, 0.36, 0.09), (x, y - 0.02, z + 0.51 + 0.006 * j), 0.02, ("plain:coral", "plain:teal", "plain:mustard", "plain:navy", "plain:cream")[rng.integers(5)])
    top, back = 0.7 + rise * (ROWS - 1), 0.9 + deep * ROWS - 0.6
    g += quad((BAY / 2, back, 0), (-BAY / 2, back, 0), (-BAY / 2, back, top + 1.1), (BAY / 2, back, top + 1.1), "boards:teal")
    g += quad((-BAY / 2, back - 0.04, top), (BAY / 2, back - 0.04, top), (BAY / 2, back - 0.04, top + 1.1), (-BAY / 2, back - 0.04, top + 1.1), "boards:teal")
    # Whoever is beside the last bay does not look below the pews.
    steps = [(0.3, 0), (back, 0)] + ([(back, top), (0.3, 0.7)] if kit.LOW else [(0.3 + deep * (k + e), 0.7 + rise * k) for k in range(ROWS - 1, -1, -1) for e in (1, 0)])
    for x, side in ((BAY / 2, steps), (-BAY / 2, steps[::-1])):
        g += Geo([(x, y, z) for y, z in side], [tuple(range(len(side)))], "boards:teal")
    x = -BAY / 2
    g += stick((x, back, 0), (x, back, top + 4.6), 0.13, "plain:white", 6) + stick((x, 0.35, 0), (x, 0.35, top + 3.3), 0.10, "plain:white", 6)
    g += stick((x, 0.35, top + 3.3), (x, back, top + 4.6), 0.08, "plain:white")
    g += railing([(-BAY / 2, 0.22, 0.18), (BAY / 2, 0.22, 0.18)], 1.0, 3.0, "plain:white", 0.03, 2)
    n, m = (2, 2) if kit.LOW else (6, 4)  # the sail sags between its spars
    u, v = np.linspace(0, 1, n + 1), np.linspace(0, 1, m + 1)
    p = np.array([(-BAY / 2 + BAY * a, 1.3 + (back - 1.0) * b, top + 3.05 + 1.62 * b - 0.42 * math.sin(math.pi * a) - 0.10 * math.sin(math.pi * b)) for a in u for b in v])
    f = [(i * (m + 1) + j, (i + 1) * (m + 1) + j, (i + 1) * (m + 1) + j + 1, i * (m + 1) + j + 1) for i in range(n) for j in range(m)]
    g += Geo(p, f, "sail") + Geo(p - (0, 0, 0.015), [q[::-1] for q in f], "sail")
    return g, [((-BAY / 2, 0.3 + deep * k, 0), (BAY / 2, 0.3 + deep * (k + 1), 0.7 + rise * k)) for k in range(0, ROWS, 2)] + [((-BAY / 2, back - 0.1, 0), (BAY / 2, back + 0.1, top + 1.1))]


def pulpit():
    """From here the races are told, and sometimes forgiven."""
    a = 2 * np.pi * (np.arange(8) + 0.5) / 8
    g = lathe([(0.30, 0), (0.34, 2.4), (0.95, 3.1), (1.05, 3.15), (1.05, 4.1), (1.12, 4.15), (1.12, 4.22), (0.98, 4.22), (0.98, 3.2), (0, 3.2)], 8, "z", (0, 0, 0), "plain:plank")
    g += stick((0, 0.95, 3.2), (0, 0.95, 6.1), 0.09, "plain:plank", 6) + lathe([(1.45, 0), (1.45, 0.12), (0.8, 0.45), (0.18, 0.75), (0.0, 1.25)], 8, "z", (0, 0, 6.0), "plain:plank") + lathe([(1.44, 0), (0, 0.05)][::-1], 8, "z", (0, 0, 5.99), "plain:wood")
    g += lathe([(0.05, 0), (0.07, 0.4), (0.32, 0.85)], 8 if kit.LOW else 14, "y", (0.25, -1.9, 4.75), "brass") + stick((0.25, -1.02, 4.2), (0.25, -1.4, 4.75), 0.02, "plain:iron")
    if not kit.LOW:
        g += join(*[stick((1.05 * math.cos(t), 1.05 * math.sin(t), 3.12), (1.08 * math.cos(t), 1.08 * math.sin(t), 4.15), 0.035, "plain:wood") for t in a])
        g += join(*[box((0.9, 0.28, 0.05), (1.6, 1.2 - 0.30 * k, 0.35 + 0.40 * k), 0, "plain:wood") for k in range(8)])
    return g, [((-0.4, -0.4, 0), (0.4, 0.4, 3.1))]


def hut():
    """A fisherman's hut. In its one room there is now a jack where the nets hung, and the nets hang outside."""
    w, d, h, rise = 6.6, 7.2, 3.0, 1.75
    door = (-1.55, 0.0, 1.55, 2.6)
    g = wall(w, h, [(door[0] + w / 2, door[1], door[2] + w / 2, door[3])], "hut wall", 0.14, "plain:white").move(-w / 2, 0, 0)
    g += wall(w, h, [], "hut wall", 0.14, "plain:white").turn("z", 180).move(w / 2, d, 0)
    side = [(2.4, 1.1, 3.5, 2.1)]
    g += (wall(d, h, side, "hut wall", 0.14, "plain:white") + glazing(side[0], (2, 2))).turn("z", 90).move(w / 2, 0, 0)
    g += (wall(d, h, side, "hut wall", 0.14, "plain:white") + glazing(side[0], (2, 2))).turn("z", -90).move(-w / 2, d, 0)
    for y, turn in ((0, 0), (d, 180)):
        g += gable_of(w, rise).turn("z", turn).move(0, y, h)
    g += saddle_roof(w, d, rise, 0.5, 0.45, 0.09, "hut roof", "plain:white").move(0, d / 2, h)
    g += quad((door[0], 5.2, 0), (door[2], 5.2, 0), (door[2], 5.2, 2.9), (door[0], 5.2, 2.9), "boards:plank")  # as deep as one sees
    g += quad((door[0], 0, 0.02), (door[2], 0, 0.02), (door[2], 5.2, 0.02), (door[0], 5.2, 0.02), "boards:drift")
    for s in (-1, 1):
        q = [(s * 1.55, 0.14, 0), (s * 1.55, 5.2, 0), (s * 1.55, 5.2, 2.9), (s * 1.55, 0.14, 2.9)]
        g += quad(*(q if s < 0 else q[::-1]), "boards:plank")
        leaf = box((1.52, 0.07, 2.55), (s * 0.76, 0, 1.30), 0, "hut door")
        if not kit.LOW:
            leaf += box((1.3, 0.03, 0.13), (s * 0.76, -0.05, 0.5), 0, "plain:white") + box((1.3, 0.03, 0.13), (s * 0.76, -0.05, 2.1), 0, "plain:white")
        g += leaf.turn("z", s * 118).move(s * 1.62, -0.05, 0)
    if not kit.LOW:
        g += box((3.3, 0.10, 0.12), (0, -0.02, 2.68), 0, "plain:white") + box((3.0, 0.5, 0.85), (0, 4.8, 0.45), 0, "plain:plank") + box((0.5, 0.4, 0.35), (-0.8, 4.75, 1.05), 0, "plain:red") + box((0.35, 0.3, 0.22), (0.5, 4.75, 0.98), 0, "plain:mustard")
        g += lathe([(0.33, 0), (0.33, 0.18), (0.20, 0.18), (0.20, 0)], 12, "z", (1.0, 1.6, 0.03), "plain:black") + lathe([(0.33, 0), (0.33, 0.18), (0.20, 0.18), (0.20, 0)], 12, "z", (1.05, 1.58, 0.21), "plain:black")
        g += rope((-2.9, -0.10, 2.75), (-1.9, -0.10, 2.75), 0.5, 0.05, "plain:rope", 5) + ring_buoy((2.55, -0.08, 1.75), "-y", 0.30)
    return g, [((-w / 2, 0, 0), (-1.6, d, h)), ((1.6, 0, 0), (w / 2, d, h)), ((-1.6, 5.1, 0), (1.6, d, h)), ((-w / 2, 0, 2.7), (w / 2, d, h + 1))]


def gable_of(w, h):
    return Geo([(-w / 2, 0, 0), (w / 2, 0, 0), (0, 0, h)], [(0, 1, 2)], "hut wall")


def tyres():
    """Whoever comes too fast is caught by other people's old tyres."""
    g, n, r = Geo(), 8, 0.33
    profile = [(0.20, 0.0), (r, 0.03), (r, 0.19), (0.23, 0.22)]
    for k in range(n):
        x = (k - (n - 1) / 2) * 0.69
        mat = ("plain:white", "plain:red")[k // 2 % 2]
        if kit.LOW:
            g += lathe([(r, 0), (r, 0.88), (0, 0.88)], 6, "z", (x, 0, 0), mat)
            continue
        for t in range(4):
            g += lathe(profile, 9, "z", (x + 0.02 * ((k * 7 + t * 5) % 3 - 1), 0.02 * ((k * 3 + t) % 3 - 1), 0.22 * t), mat)
        g += lathe([(0.21, 0), (0, -0.10)], 9, "z", (x, 0, 0.85), "plain:black")
    return g, [((-n * 0.345, -r, 0), (n * 0.345, r, 0.9))]


def marshal():
    """A lifeguard's chair from the lido. Nobody has drowned here since the lake left."""
    legs = [((-0.75, -0.7), (-0.42, -0.32)), ((0.75, -0.7), (0.42, -0.32)), ((-0.75, 0.75), (-0.42, 0.40)), ((0.75, 0.75), (0.42, 0.40))]
    g = join(*[stick((*a, 0), (*b, 2.3), 0.055, "plain:white") for a, b in legs]) + box((1.05, 0.95, 0.07), (0, 0.04, 2.3), 0, "plain:white") + box((1.0, 0.06, 0.75), (0, 0.46, 2.75), 0, "plain:coral") + box((0.9, 0.5, 0.06), (0, 0.10, 2.62), 0, "plain:coral")
    g += stick((0.62, 0.45, 2.3), (0.62, 0.45, 4.5), 0.025, "plain:white")
    for i in range(8):
        a, b = 2 * math.pi * i / 8, 2 * math.pi * (i + 1) / 8
        rim = np.array([(0.62 + 1.25 * math.cos(a), 0.45 + 1.25 * math.sin(a), 4.15), (0.62 + 1.25 * math.cos(b), 0.45 + 1.25 * math.sin(b), 4.15), (0.62, 0.45, 4.6)])
        m = "plain:mustard" if i % 2 else "plain:cream"
        g += Geo(rim, [(0, 1, 2)], m) + Geo(rim - (0, 0, 0.012), [(2, 1, 0)], m)
    if not kit.LOW:
        g += join(*[stick((-0.66 + 0.05 * k, -0.62 + 0.05 * k, 0.35 * k + 0.3), (0.66 - 0.05 * k, -0.62 + 0.05 * k, 0.35 * k + 0.3), 0.03, "plain:white") for k in range(6)])
        g += ring_buoy((0, -0.52, 1.15), "-y", 0.3)
        for k, m in enumerate(("plain:mustard", "plain:leaf", "plain:red")):  # flags, rolled up until they are needed
            g += stick((-0.9 - 0.12 * k, 0.3, 0), (-0.86 - 0.12 * k, 0.45, 1.5), 0.014, "plain:drift") + stick((-0.87 - 0.12 * k, 0.41, 1.05), (-0.86 - 0.12 * k, 0.45, 1.5), 0.045, m)
    return g, [((-0.7, -0.7, 0), (0.7, 0.7, 2.4))]


def lamp_mast():
    """A mast that carried sails, with the lamps by which ships were told apart."""
    g = stick((0, 0, -0.5), (0, 0, 14.5), 0.16, "plain:white", 7) + stick((-2.3, 0, 12.6), (2.3, 0, 12.6), 0.07, "plain:plank", 5) + stick((-1.4, 0, 13.7), (1.4, 0, 13.7), 0.05, "plain:plank", 5)
    g += lathe([(0.0, 0.2), (0.14, 0.1), (0.14, 0.0), (0.0, -0.02)], 7, "z", (0, 0, 14.6), "plain:coral")
    for x, z in ((-2.1, 12.6), (-0.75, 12.6), (0.75, 12.6), (2.1, 12.6)):
        g += lathe([(0.0, 0.26), (0.24, 0.10), (0.26, 0.0), (0.24, -0.02)], 6 if kit.LOW else 10, "z", (x, -0.22, z - 0.06), "plain:navy") + lathe([(0.20, 0.0), (0.17, -0.26), (0.0, -0.30)], 6 if kit.LOW else 10, "z", (x, -0.22, z - 0.08), "lamp_glass")
    if not kit.LOW:
        g += join(*[stick((s * 2.2, 0, 12.6), (0, 0, 14.3), 0.012, "plain:iron", 3) for s in (-1, 1)]) + join(*[stick((s * 1.9, 1.9, 0), (0, 0, 11.8), 0.014, "plain:iron", 3) for s in (-1, 1)]) + stick((0, -2.4, 0), (0, 0, 11.8), 0.014, "plain:iron", 3)
        g += join(*[stick((-0.17, -0.16, z), (0.17, -0.16, z), 0.018, "plain:iron", 3) for z in np.arange(2.2, 12, 0.45)])
    return g, [((-0.2, -0.2, 0), (0.2, 0.2, 8))]


def gantry(name="name"):
    """Two masts and a boom: below them rounds begin and end. It is seen from both sides."""
    half, high = 11.4, 8.6
    g = Geo()
    for s in (-1, 1):
        g += stick((s * half, 0, -0.5), (s * half, 0, high + 2.6), 0.20, "plain:white", 8) + lathe([(0.0, 0.3), (0.20, 0.15), (0.20, 0.0), (0.0, -0.02)], 8, "z", (s * half, 0, high + 2.6), "plain:coral") + box((1.1, 1.1, 0.7), (s * half, 0, 0.30), 0.04, "cast:stone")
        g += stick((s * half, 0, high + 2.2), (s * 4.2, 0, high + 0.2), 0.016, "plain:iron", 3)
    g += stick((-half - 0.9, 0, high), (half + 0.9, 0, high), 0.13, "plain:plank", 8) + stick((-half, 0, high - 1.75), (half, 0, high - 1.75), 0.05, "plain:plank", 5)
    for y, face in ((-0.10, "-y"), (0.10, "y")):
        g += picture(f"gate/{name}", 11.4, 1.5, (0, y, high - 0.88), face)
        for s in (-1, 1):
            g += picture("gate/checks", 3.2, 1.5, (s * 7.45, y, high - 0.88), face)
    for k in range(5):  # the lamps that tell when
        x = (k - 2) * 0.85
        for s in (-1, 1):
            g += box((0.52, 0.12, 0.62), (x, s * 0.16, high - 2.25), 0, "plain:black") + lathe([(0.19, 0.0), (0.17, s * 0.05), (0, s * 0.09)], 8, "y", (x, s * 0.22, high - 2.22), "lens_red")
    if not kit.LOW:
        g += lathe([(0.05, 0.46), (0.16, 0.42), (0.20, 0.16), (0.30, 0.0), (0.27, -0.01)], 12, "z", (5.2, 0, high - 2.45), "brass") + stick((5.2, 0, high - 2.0), (5.2, 0, high - 1.75), 0.03, "plain:iron")
        colours = ("plain:coral", "plain:cream", "plain:teal", "plain:mustard", "plain:navy")
        for k in range(30):
            x = -half + (k + 0.5) * 2 * half / 30
            z = high + 2.3 - 1.7 * (1 - (x / half)**2)
            tri = np.array([(x - 0.2, 0, z), (x + 0.2, 0, z), (x, 0, z - 0.5)])
            g += Geo(tri, [(0, 1, 2), (2, 1, 0)], colours[k % 5])
    return g, [((s * half - 0.5, -0.5, 0), (s * half + 0.5, 0.5, 6)) for s in (-1, 1)]


def control():
    """The wheelhouse of a ferry on a trestle: whoever sits up there sees everything, and does nothing about it."""
    g, w, d, z = Geo(), 4.6, 3.6, 6.2
    for x in (-1.9, 1.9):
        for y in (0.3, 3.3):
            g += stick((x * 1.35, y + (y - 1.8) * 0.35, -0.3), (x, y, z), 0.14, "plain:white", 6)
        for y in (0.3, 3.3):
            g += stick((x * 1.3, y + (y - 1.8) * 0.3, 0.8), (-x * 1.08, y + (y - 1.8) * 0.1, 5.2), 0.05, "plain:white")
    g += box((w + 1.5, d + 1.5, 0.16), (0, d / 2, z), 0, "boards:drift") + railing([(-w / 2 - 0.7, -0.7, z + 0.08), (w / 2 + 0.7, -0.7, z + 0.08), (w / 2 + 0.7, d + 0.7, z + 0.08), (-w / 2 - 0.7, d + 0.7, z + 0.08)], 1.0, 1.5, "plain:white", 0.025, 2, True)
    panes = [(0.25 + 1.1 * k, 1.05, 1.15 + 1.1 * k, 2.15) for k in range(4)]
    front = wall(w, 2.5, panes, "boards:white", 0.10, "plain:white")
    for p in panes:
        front += quad((p[0], 0.06, p[1]), (p[2], 0.06, p[1]), (p[2], 0.06, p[3]), (p[0], 0.06, p[3]), "window")
    g += front.move(-w / 2, 0, z + 0.08)
    side = [(0.4, 1.05, 1.6, 2.15), (2.0, 1.05, 3.2, 2.15)]
    flank = wall(d, 2.5, side, "boards:white", 0.10, "plain:white") + join(*[quad((p[0], 0.06, p[1]), (p[2], 0.06, p[1]), (p[2], 0.06, p[3]), (p[0], 0.06, p[3]), "window") for p in side])
    g += flank.turn("z", 90).move(w / 2, 0, z + 0.08) + flank.turn("z", -90).move(-w / 2, d, z + 0.08) + wall(w, 2.5, [], "boards:white", 0.10, "plain:white").turn("z", 180).move(w / 2, d, z + 0.08)
    g += box((w + 0.7, d + 0.7, 0.14), (0, d / 2, z + 2.65), 0.03, "plain:navy") + box((w + 0.05, 0.05, 0.28), (0, -0.03, z + 0.75), 0, "plain:coral")
    g += stick((1.2, 2.6, z + 2.7), (1.2, 2.6, z + 6.6), 0.05, "plain:white", 5) + lathe([(0.42, 0), (0.42, 1.5), (0.36, 1.6), (0.36, 1.2)], 8 if kit.LOW else 14, "z", (-1.1, 2.4, z + 2.7), "plain:coral")
    if not kit.LOW:
        g += join(*[stick((-3.6, 0.6, 0.5 + 0.42 * k), (-2.8, 0.6, 0.5 + 0.42 * k), 0.03, "plain:white", 3) for k in range(14)]) + stick((-3.6, 0.6, 0), (-3.6, 0.6, z + 1), 0.035, "plain:white") + stick((-2.8, 0.6, 0), (-2.8, 0.6, z + 1), 0.035, "plain:white")
    return g, [((-2.4, -0.2, 0), (2.4, 3.8, 5))]


def ribs():
    """A ship that was being built when the water left. The course goes through it, as nobody wanted to take it down."""
    g, solids, count, gap = Geo(), [], 19, 3.7
    for k in range(count):
        y = (k - (count - 1) / 2) * gap
        t = k / (count - 1)
        full = 1 - 0.10 * (2 * t - 1)**2
        high = 11.0 + 4.0 * (2 * t - 1)**2 + (1.2 if t > 0.8 else 0) * (t - 0.8) / 0.2
        s = np.linspace(0, 1, 5 if kit.LOW else 9)
        for side in (-1, 1):
            x = side * (11.8 + 1.9 * full * np.sin(np.minimum(s * 1.9, 1.25) * math.pi / 2) - 3.0 * np.maximum(s - 0.45, 0)**1.5 * 1.9)
            line = np.column_stack([x, np.full(len(s), y), s * high - 0.4])
            g += sweep([(-0.17, -0.15), (0.17, -0.15), (0.17, 0.15), (-0.17, 0.15)], line, ("plain:plank", "plain:iron", "plain:wood")[k % 3], up=(0, 1, 0))
            solids.append(((min(x[0], x[1]) - 0.2, y - 0.2, 0), (max(x[0], x[1]) + 0.2, y + 0.2, 3)))
        if k % 4 == 2:  # beams of a deck that never came
            x = 11.8 + 1.9 * full - 3.0 * 0.30**1.5 * 1.9
            z = 0.74 * high - 0.4
            g += sweep([(-0.14, -0.12), (0.14, -0.12), (0.14, 0.12), (-0.14, 0.12)], [(-x - 0.1, y, z), (0, y, z + 0.55), (x + 0.1, y, z)], "plain:plank", up=(0, 0, 1))
    rng = np.random.default_rng(8)
    for side in (-1, 1):  # the first planks
        for row, z in enumerate((2.4, 2.85, 3.3, 5.4, 5.85)):
            a = rng.integers(0, 5) if row > 2 else 0
            b = count - 1 - (rng.integers(0, 6) if side > 0 else 0)
            p = []
            for k in range(a, b + 1, 2 if kit.LOW else 1):
                t = k / (count - 1)
                full, high = 1 - 0.10 * (2 * t - 1)**2, 11.0 + 4.0 * (2 * t - 1)**2
                s = (z + 0.4) / high
                x = 11.8 + 1.9 * full * math.sin(min(s * 1.9, 1.25) * math.pi / 2) - 3.0 * max(s - 0.45, 0)**1.5 * 1.9
                p.append((side * (x + 0.22), (k - (count - 1) / 2) * gap, z))
            g += sweep([(-0.03, -0.20), (0.03, -0.20), (0.03, 0.20), (-0.03, 0.20)], p, ("plain:wood", "plain:drift")[row % 2], up=(0, 0, 1))
    return g, solids


def pit_wall():
    g = box((6.0, 0.32, 0.85), (0, 0, 0.42), 0.03, "cast:stone") + box((6.0, 0.44, 0.10), (0, 0, 0.90), 0.02, "plain:white")
    if not kit.LOW:
        g += join(*[stick((x, 0, 0.9), (x, 0, 1.75), 0.03, "plain:white") for x in (-2.9, -1.0, 1.0)]) + rope((-2.9, 0, 1.7), (-1.0, 0, 1.7), 0.12) + rope((-1.0, 0, 1.7), (1.0, 0, 1.7), 0.12) + rope((1.0, 0, 1.7), (3.1, 0, 1.7), 0.12)
    return g, [((-3, -0.2, 0), (3, 0.2, 0.95))]


def gauge(fathoms):
    """How deep it was here, which happens to tell how far it is to the bend."""
    def make():
        g = stick((0, 0, -0.4), (0, 0, 2.9), 0.09, "plain:white", 6) + box((0.74, 0.05, 1.02), (0, -0.11, 2.1), 0, "plain:plank")
        return g + picture(f"prints/gauge {fathoms}", 0.70, 0.98, (0, -0.14, 2.1)), [((-0.1, -0.1, 0), (0.1, 0.1, 2.5))]
    return make


def bend(way):
    """Boards that point round a bend, nailed onto old rudders."""
    def make():
        g = box((4.9, 0.06, 1.80), (0, 0, 1.75), 0, "plain:plank") + picture(f"prints/bend {way}", 4.8, 1.72, (0, -0.035, 1.75))
        return g + join(*[stick((x, 0.08, -0.4), (x, 0.08, 2.75), 0.075, "plain:white", 5) for x in (-1.9, 1.9)]), [((-2.4, -0.05, 0), (2.4, 0.12, 2.7))]
    return make


def laps():
    """The hymn board. Tonight we sing number three."""
    g = box((2.6, 0.12, 3.4), (0, 0, 3.3), 0, "plain:plank") + picture("prints/hymns", 2.4, 3.2, (0, -0.07, 3.3)) + prism([(-1.45, 0), (1.45, 0), (0, 0.75)], 0.16, "y", (0, 0, 5.0), 0, "plain:plank")
    return g + join(*[stick((x, 0.1, -0.4), (x, 0.1, 5.0), 0.09, "plain:plank", 6) for x in (-1.1, 1.1)]), [((-1.3, -0.1, 0), (1.3, 0.2, 5))]


def banner(name):
    """Cloth between two oars."""
    def make():
        w, h = 6.4, 0.92
        g = join(*[stick((x, 0.04, -0.4), (x, 0.04, 1.5), 0.035, "plain:drift", 5) for x in (-w / 2, w / 2)])
        return g + picture(f"prints/firm {name}", w, h, (0, 0, 0.82)) + picture(f"prints/firm {name}", w, h, (0, 0.03, 0.82), "y"), [((-w / 2, -0.02, 0), (w / 2, 0.06, 1.2))]
    return make


THINGS = {"stand": stand, "pulpit": pulpit, "hut": hut, "tyres": tyres, "marshal": marshal, "lamp mast": lamp_mast, "gantry": gantry, "gantry kestrum": lambda: gantry("kestrum"), "control": control, "ribs": ribs, "pit wall": pit_wall, "laps": laps, "gauge 1": gauge(1), "gauge 2": gauge(2), "gauge 3": gauge(3),
          "bend left": bend("left"), "bend right": bend("right"), **{f"banner {n}": banner(n) for n in FIRMS}}


def prints():
    p = Prints("prints", 2048)
    for name, (back, ink, draw, firm, says) in FIRMS.items():
        s = Sheet(680, 98, back).rect(4, 4, 672, 90, ink, 5).rect(7, 7, 666, 84, back, 4)
        draw(s, 52, 50, 0.78, ink)
        s.words(firm, 104, 47, 33, ink, 0.03, "left", 560).words(says, 104, 80, 20, ink, 0.015, "left", 560)
        p.add(f"firm {name}", s.worn(len(firm), 0.16, (0.80, 0.75, 0.66)))
    # It also stands in the town, where nobody needs the rest.
    gate = Prints("gate", 2048)
    for name, words, below in (("name", "THE PAN", "WATER EXPECTED. PLEASE RACE MEANWHILE."), ("kestrum", "KESTRUM", "START OR FINISH. YOU WILL KNOW.")):
        s = Sheet(1140, 150, NAVY).rect(8, 8, 1124, 134, CREAM, 6).rect(13, 13, 1114, 124, NAVY, 5)
        gate.add(name, s.words(words, 570, 96, 74, CREAM, 0.05, "centre", 700, stretch=1.5).words(below, 570, 128, 17, CREAM, 0.03, "centre", 900).worn(3, 0.14))
    s = Sheet(320, 150, CREAM)
    for i in range(9):
        for j in range(4):
            if (i + j) % 2:
                s.rect(i * 37.5, j * 37.5, 37.5, 37.5, INK)
    gate.add("checks", s.worn(5, 0.14))
    for k in (1, 2, 3):
        s = Sheet(140, 196, CREAM).rect(6, 6, 128, 184, INK, 6).rect(10, 10, 120, 176, CREAM, 4)
        for t in range(12):
            s.rect(12, 20 + t * 13.5, 26 if t % 3 == 0 else 14, 3, INK)
        p.add(f"gauge {k}", s.words(str(k), 82, 138, 104, CORAL if k == 1 else INK, 0.06, "centre", 90).worn(k, 0.16))
    for way, sign in (("left", -1), ("right", 1)):
        s = Sheet(484, 176, CREAM)
        for k in range(4):
            x = 70 + k * 115
            s.shape([(x - sign * 34, 14), (x + sign * 6, 14), (x + sign * 44, 88), (x + sign * 6, 162), (x - sign * 34, 162), (x + sign * 4, 88)], CORAL)
        p.add(f"bend {way}", s.worn(7, 0.18))
    s = Sheet(360, 480, (0.16, 0.13, 0.11)).rect(12, 12, 336, 456, (0.72, 0.55, 0.30), 4).rect(17, 17, 326, 446, (0.16, 0.13, 0.11), 3)
    s.words("LAPS", 180, 74, 38, (0.86, 0.78, 0.60), 0.03, "centre", 300)
    for k, line in enumerate(("3", "41", "207")):
        s.rect(60, 100 + k * 120, 240, 100, CREAM).words(line, 180, 100 + k * 120 + 78, 62, INK, 0.05, "centre", 220)
    p.add("hymns", s.worn(2, 0.12))
    p.finish()
    gate.finish(0.3)


def write(folder, low, draft):
    begin_things(low)
    for name, kind in SLOTS.items():
        a = drawn(kind)
        if name == "sail":
            x = np.arange(a.shape[1]) * 8 // a.shape[1]
            a = np.clip(a * np.where(x % 2, 1.02, 0.86)[None, :, None], 0, 1)
        textured(name, a, {"tin": 0.6}.get(kind, 0.85), {"sail": 6.0}.get(name, 1.6))
    prints()
    made = set_out(THINGS, lambda name: 0 if name.split()[0] in ("banner", "gauge", "bend", "laps", "tyres", "ribs", "stand") else 2.4, (30.0, 70.0))
    if not draft:
        shade(made, 1.2, 8 if low else 20)
    write_things(folder, "pan_things")


if __name__ == "__main__":
    write_both(write)
