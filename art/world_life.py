"""What people leave before their doors and beside their roads: bicycles, laundry, trees in tubs, nets that dry, fences.

    blender -b -P world_life.py -- folder [--draft]

Writes town_life.glb with its .low.glb. Each thing looks to -y; what is long lies along x.
"""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from land_kit import *  # noqa: E402,F403
from land_kit import picture, stick  # noqa: E402
import artkit  # noqa: E402
import land_kit as kit  # noqa: E402
from leaves import barked, coloured, corners, leafy, twigs  # noqa: E402

IRON = "plain:iron"
artkit.MATERIALS["straw"] = (tuple(kit.linear((0.80, 0.64, 0.38))), 0.0, 0.9, 1, 0)  # deeper than the fields, or nobody sees it there


def sheet(points, mat):
    """Cloth, seen from both sides."""
    p = np.array(points, float)
    return Geo(p, [(0, 1, 2, 3)], mat) + Geo(p + (0, 0.006, 0), [(3, 2, 1, 0)], mat)


def slat(a, b, c, d, mat):
    """So thin that it needs no edges."""
    return Geo([a, b, c, d], [(0, 1, 2, 3)], mat) + Geo([a, b, c, d], [(3, 2, 1, 0)], mat)


def hoop(r, at, mat, thick=0.02):
    return lathe([(r - thick, -0.012), (r, 0), (r - thick, 0.012)], 24 if kit.LOW else 28, "y", at, mat, ring=True)


def bicycle(mat, basket=False):
    back, front, seat, head, feet = np.array((-0.52, 0, 0.33)), np.array((0.52, 0, 0.33)), np.array((-0.18, 0, 0.82)), np.array((0.36, 0, 0.80)), np.array((-0.08, 0, 0.30))
    g = hoop(0.33, back, "plain:black") + hoop(0.33, front, "plain:black")
    bars = [(seat, head, mat), (feet, head, mat), (feet, seat, mat), (back, feet, mat), (front, head, IRON)] + ([] if kit.LOW else [(back, seat, mat), (head, head + (-0.04, 0, 0.20), IRON), (seat, seat + (-0.02, 0, 0.10), IRON)])
    g += join(*[stick(a, b, 0.016, m, 3 if kit.LOW else 4) for a, b, m in bars])
    g += box((0.24, 0.12, 0.05), seat + (-0.02, 0, 0.13), 0, "plain:plank") + box((0.04, 0.52, 0.03), head + (-0.06, 0, 0.21), 0, IRON)
    if not kit.LOW:
        for wheel in (back, front):
            for a in (0.2, 1.25, 2.3):
                d = np.array((math.cos(a), 0, math.sin(a))) * 0.31
                g += stick(wheel - d, wheel + d, 0.004, "plain:steel", 3)
        for wheel in (back, front):
            g += box((0.42, 0.05, 0.015), wheel + (0, 0, 0.36), 0, mat)
    if basket:
        g += box((0.26, 0.32, 0.20), head + (0.18, 0, 0.08), 0, "plain:rope")
    return g


def bicycles():
    """Two against each other, as if they had talked."""
    g = bicycle("plain:teal", True).turn("x", 9) + bicycle("plain:coral").turn("x", -7).turn("z", 176).move(0.24, -0.38)
    return g, [((-0.85, -0.55, 0), (0.95, 0.2, 0.9))]


def one_bicycle():
    return bicycle("plain:mustard", True).turn("x", 8), [((-0.8, -0.15, 0), (0.8, 0.2, 0.9))]


def tub():
    """Bay trees, round as their owners, each in half a barrel with flowers at its foot."""
    from land_plants import clump

    seg = 9 if kit.LOW else 14
    rim = 2 * math.pi * np.arange(seg) / seg
    rings = [[(r * math.cos(a), r * math.sin(a), z) for a in rim] for r, z in ((0.25, 0), (0.33, 0.46), (0.28, 0.42))]
    g = barked(loft(rings, "tree", False), 0.8)
    for z in (0.30, ) if kit.LOW else (0.07, 0.32):
        g += loft([[(r * math.cos(a), r * math.sin(a), h) for a in rim] for r, h in ((0.258 + 0.174 * z, z), (0.264 + 0.174 * z, z + 0.035))], IRON, False)
    g += coloured(stick((0, 0, 0.4), (0, 0, 1.30), 0.025, "tree", 3 if kit.LOW else 5), "wood")
    g += leafy(clump((0, 0, 0.42), (0.27, 0.27, 0.13), 5, "tree", 2 if kit.LOW else 3, 6 if kit.LOW else 8, 0.12), "flowers")
    g += leafy(clump((0, 0, 1.56), (0.37, 0.37, 0.37), 3, "tree", 4, 12 if kit.LOW else 10, 0.06, 0.04), "maple")
    if not kit.LOW:
        g += twigs((0, 0, 1.56), (0.38, 0.38, 0.38), 30, 3, ["maple"], 0.36, 0.1, -0.9) + blossoms((0, 0, 0.44), (0.27, 0.27, 0.13), 7, 2, 0.5)
    return g, [((-0.3, -0.3, 0), (0.3, 0.3, 1.6))]


def blossoms(at, size, count, seed, large=0.5):
    return twigs(at, size, count, seed, ["flowers", "flowers", "ivy"], large, 0.6, 0.0)


def flowers():
    from world_things import trough

    return trough(6), [((-0.65, -0.25, 0), (0.65, 0.25, 0.6))]


def climber():
    """Roses up a wall, as high as the first floor; the wall is at y = 0."""
    rng = np.random.default_rng(8)
    g = coloured(stick((0, -0.06, -0.1), (0.05, -0.05, 2.9), 0.025, "tree", 3), "wood")
    for k in range(9 if kit.LOW else 24):
        z = 0.35 + 2.9 * (k + 0.5) / (9 if kit.LOW else 24)
        wide, s = 0.20 + 0.20 * math.sin(z * 1.1), (0.52 if kit.LOW else 0.34) * rng.uniform(0.8, 1.2)
        at = np.array((rng.uniform(-wide, wide), -0.10 - 0.10 * rng.random(), z))
        a, tilt = rng.uniform(0, 6.3), rng.normal(0, 0.22, 2)
        side = np.array((math.cos(a), tilt[0], math.sin(a)))
        up = np.array((-math.sin(a), tilt[1], math.cos(a)))
        q = Geo([at + (-side - up) * s, at + (side - up) * s, at + (side + up) * s, at + (-side + up) * s], [(0, 1, 2, 3)], "leaves", [np.tile(unit(np.array((0.0, -1, 0.45))), (4, 1))])
        q.uv = {0: corners("flowers" if k % 3 else "ivy", 4)}
        g += q
    return g, []


def board():
    """Today's offer; yesterday's still shows through."""
    g = Geo()
    for s in (-1, 1):
        b = box((0.62, 0.03, 0.98), (0, 0, 0.50), 0, "plain:wood") + box((0.52, 0.012, 0.80), (0, -0.022, 0.54), 0, "plain:tar")
        for w, x, z, m in ((0.34, 0, 0.84, "plain:white"), (0.24, -0.08, 0.72, "plain:mustard"), (0.38, 0, 0.62, "plain:white"), (0.30, -0.03, 0.54, "plain:white"), (0.36, 0, 0.46, "plain:white"), (0.16, 0.08, 0.32, "plain:coral")):
            b += picture(m, w, 0.028, (x, -0.032, z))
        b = b.turn("x", -13).move(0, -0.20)
        g += b if s < 0 else b.turn("z", 180)
    return g, [((-0.3, -0.22, 0), (0.3, 0.22, 0.95))]


def seats():
    """Two tables before a shop and whoever may sit there."""
    g = Geo()
    for x, turn in ((-0.95, 10), (0.95, 200)):
        g += rod(0.31, 0.03, "z", (x, 0, 0.72), 7 if kit.LOW else 12, 0, "plain:white") + rod(0.022, 0.72, "z", (x, 0, 0.36), 4, 0, IRON) + rod(0.20, 0.02, "z", (x, 0, 0.01), 6, 0, IRON)
        for k, a in enumerate((turn, turn + 165)):
            c = box((0.38, 0.38, 0.03), (0, 0, 0.45), 0, ("plain:coral", "plain:teal")[k]) + box((0.38, 0.025, 0.22), (0, 0.20, 0.78), 0, ("plain:coral", "plain:teal")[k])
            c += join(*[stick((i, y, 0), (i, y, 0.88 if y > 0 else 0.45), 0.018, IRON, 3 if kit.LOW else 4) for i in (-0.17, 0.17) for y in (-0.17, 0.19)])
            g += c.turn("z", -90).move(0.56, 0).turn("z", a).move(x, 0)
        if not kit.LOW:
            g += rod(0.035, 0.09, "z", (x + 0.08, 0.05, 0.78), 6, 0, "plain:cream") + rod(0.05, 0.10, "z", (x - 0.10, -0.06, 0.78), 6, 0, "plain:teal") + blossoms((x - 0.10, -0.06, 0.86), (0.08, 0.08, 0.08), 4, 4, 0.9)
    return g, [((-1.3, -0.3, 0), (1.3, 0.3, 0.75))]


def laundry():
    """Monday's, on Thursday."""
    g = join(*[stick((x, 0, -0.3), (x, 0, 2.25), 0.05, "plain:drift") + stick((x, -0.4, 2.15), (x, 0.4, 2.15), 0.035, "plain:drift") for x in (-3.1, 3.1)])
    rng = np.random.default_rng(12)
    for y, things in ((-0.32, ("sheet", "shirt", "towel", "shirt", "sheet")), (0.32, ("towel", "sheet", "shirt", "sock", "shirt", "sock"))):
        line = lambda x, y=y: np.array((x, y, 2.16 - 0.16 * (1 - (x / 3.1)**2)))  # noqa: E731
        g += join(*[stick(line(a), line(b), 0.008, "plain:rope", 3) for a, b in zip(np.linspace(-3.1, 3.1, 5)[:-1], np.linspace(-3.1, 3.1, 5)[1:])])
        x = -2.75
        for k, what in enumerate(things):
            w, h = {"sheet": (1.35, 1.25), "shirt": (0.52, 0.72), "towel": (0.55, 1.0), "sock": (0.13, 0.34)}[what]
            m = "plain:" + ("white", "coral", "sky", "cream", "teal", "mustard")[(k + int(y > 0)) % 6]
            a, b, sway = line(x), line(x + w), np.array((0.05, 0.16 + 0.1 * rng.random(), 0))
            n = 1 if kit.LOW else 3
            for i in range(n):  # the wind is in it
                s, t = i / n, (i + 1) / n
                p = lambda q, u: q + sway * u * u - (0, 0, h * u)  # noqa: E731
                g += sheet([p(a, t), p(b, t), p(b, s), p(a, s)], m)
            if what == "shirt":
                g += sheet([a + (-0.22, 0.02, -0.34), a + (0.02, 0.02, -0.26), a + (0.04, 0, 0), a + (-0.10, 0, -0.04)], m) + sheet([b + (-0.02, 0.02, -0.26), b + (0.22, 0.02, -0.34), b + (0.10, 0, -0.04), b + (-0.04, 0, 0)], m)
            x += w + 0.28
            if x > 2.4:
                break
    return g, [((-3.2, -0.1, 0), (-3.0, 0.1, 2.2)), ((3.0, -0.1, 0), (3.2, 0.1, 2.2))]


def net(a, b, c, d):
    q = Geo([a, b, c, d], [(0, 1, 2, 3)], "net", [np.tile(unit(np.array((0.0, -0.5, 0.8))), (4, 1))])
    q.uv = {0: corners("net", 4)}
    return q


def drying_nets():
    """Kept in order, for the day on which the water comes back."""
    g, n = Geo(), 3
    tops = [np.array((x, 0.06 * math.sin(3 * x), 2.0 + 0.06 * math.cos(2 * x))) for x in np.linspace(-3.9, 3.9, n + 1)]
    for t in tops:
        g += stick(t * (1, 1, 0) - (0, 0, 0.4), t + (0, 0, 0.14), 0.055, "plain:drift")
    for a, b in zip(tops, tops[1:]):
        g += stick(a, b, 0.035, "plain:drift")
        m = (a + b) / 2 - (0, 0, 0.10)
        for s, y in ((-1, -0.55), (1, 0.45)):
            foot = lambda p, y=y: np.array((p[0], y, 0.30))  # noqa: E731
            g += net(foot(a), foot(b), b, a)
        if not kit.LOW:
            for u in np.linspace(0.1, 0.9, 5):
                p = a + (b - a) * u
                g += lathe([(0.0, -0.09), (0.065, -0.04), (0.065, 0.04), (0.0, 0.09)], 6, "x", (p[0], p[1] - 0.07, p[2] - 0.04), ("plain:coral", "plain:mustard")[int(u * 10) % 2])
    return g, [((-4.0, -0.1, 0), (4.0, 0.1, 2.0))]


def pots():
    """For crabs. Of laths: nets would look like panes of glass a few steps away."""
    g = Geo()
    for x, y, z, turn in ((0, 0, 0, 4), (0.78, 0.05, 0, -8), (0.36, 0.02, 0.42, 2), (0.1, 0.62, 0, 20)):
        w, d, h = 0.70, 0.48, 0.40
        c = box((w, d, 0.03), (0, 0, 0.02), 0, "plain:drift")
        ribs = [np.array(((s * w / 2, -d / 2, 0.02), (s * w / 2, -d / 3, h), (s * w / 2, d / 3, h), (s * w / 2, d / 2, 0.02))) for s in (-1, 1)]
        for r in ribs:
            c += join(*[stick(a, b, 0.016, "plain:rope", 3) for a, b in zip(r, r[1:])])
        wide, places = (0.26, (0.30, 0.74)) if kit.LOW else (0.15, (0.14, 0.40, 0.66, 0.92))
        for k in range(3):  # before, above, behind
            out = unit(np.cross(ribs[1][k] - ribs[0][k], ribs[0][k + 1] - ribs[0][k])) * 0.018
            for u in places:
                a, b = ([r[k] + (r[k + 1] - r[k]) * (u + s * wide / 2) + out for r in ribs] for s in (-1, 1))
                c += slat(a[0], a[1], b[1], b[0], "plain:drift")
        for r in ribs:
            for u in places[:-1]:
                a, b = ([r[0] + (r[1] - r[0]) * (u + s * wide / 2), r[3] + (r[2] - r[3]) * (u + s * wide / 2)] for s in (-1, 1))
                c += slat(a[0], a[1], b[1], b[0], "plain:drift")
        g += c.turn("z", turn).move(x, y, z)
    return g, [((-0.38, -0.3, 0), (1.2, 0.9, 0.42)), ((0, -0.24, 0.42), (0.72, 0.28, 0.82))]


def reflector():
    """Tells where the road is when nothing else does."""
    g = lathe([(0.065, -0.3), (0.055, 0.92), (0.0, 0.97)], 5, "z", (0, 0, 0), "plain:white")
    return g + lathe([(0.064, 0.66), (0.062, 0.84)], 5, "z", (0, 0, 0), "plain:red"), [((-0.06, -0.06, 0), (0.06, 0.06, 0.95))]


def rail_fence():
    """Six metres between a road and nothing in particular."""
    rng = np.random.default_rng(14)
    g = join(*[stick((x, 0, -0.4), (x + rng.normal(0, 0.05), rng.normal(0, 0.04), 1.18 + rng.uniform(-0.08, 0.08)), 0.065, "plain:drift") for x in (-3, 0)])
    for a, b in ((-3.1, 0.1), (-0.1, 3.1)):
        for z in (0.48, 0.92):
            g += stick((a, -0.06, z + rng.normal(0, 0.03)), (b, -0.06, z + rng.normal(0, 0.05)), 0.045, "plain:drift" if rng.random() < 0.7 else "plain:plank")
    # The last one of a row ends at a post, too.
    g += stick((3, 0, -0.4), (3.02, 0.02, 1.15), 0.065, "plain:drift")
    return g, [((-3.1, -0.1, 0), (3.1, 0.08, 1.0))]


def wall_stone(low, high, left, right, side, depth, rng):
    """What one sees of a stone between its joints: a face that stands out a little, with worn edges."""
    (l0, l1), (r0, r1), inset = left, right, 0.030
    outer = [(l0, low), (r0, low), (r1, high), (l1, high)]
    inner = [(x + sx * inset * rng.uniform(0.6, 1.8), z + sz * inset * rng.uniform(0.5, 1.4)) for (x, z), sx, sz in zip(outer, (1, -1, -1, 1), (1, 1, -1, -1))]
    out = depth + rng.uniform(-0.018, 0.022) + rng.normal(0, 0.007, 4)
    v = [(x, side * (depth - 0.055), z) for x, z in outer] + [(x, side * y, z) for (x, z), y in zip(inner, out)]
    faces = [(4, 5, 6, 7)] + [(i, (i + 1) % 4, 4 + (i + 1) % 4, 4 + i) for i in range(1 if kit.LOW else 0, 4)]
    return cut_from(Geo(v, faces if side < 0 else [f[::-1] for f in faces], "boulder"), rng)


def cut_from(g, rng):
    """Each stone shows another piece of their picture."""
    at = rng.uniform(0, 1, 2)
    for i, f in enumerate(g.f):
        p = g.v[list(f)]
        flat = np.abs(np.cross(p[1] - p[0], p[2] - p[0])).argmax()
        g.uv[i] = p[:, [(1, 2), (0, 2), (0, 1)][flat]] / artkit.TEXTURED["boulder"] + at
    return g


def dry_wall():
    """Stones from the field in three courses, with others on edge above them. Its ends fit into those of the next one."""
    artkit.TEXTURED["boulder"] = 2.4
    rng, g, half = np.random.default_rng(15), Geo(), 1.825
    heights = (-0.16, 0.20, 0.39, 0.56)
    for row, (low, high) in enumerate(zip(heights, heights[1:])):
        shift, depth = (-0.14, 0.12, -0.05)[row], 0.250 - 0.026 * row
        for side in (-1, 1):
            n = (5, 6, 6)[row] if kit.LOW else (7, 9, 10)[row]
            joints = np.cumsum(rng.uniform(0.6, 1.5, n))
            joints = np.concatenate([[0], joints / joints[-1]]) * 2 * half - half + shift
            lean = np.concatenate([[0], rng.normal(0, 0.022, n - 1), [0]])
            for a, b, i, j in zip(joints, joints[1:], lean, lean[1:]):
                cut = high if kit.LOW or row == 0 or b - a > 0.40 or rng.random() < 0.5 else low + (high - low) * rng.uniform(0.4, 0.6)
                for z0, z1 in ((low, cut), (cut, high)):
                    if z1 > z0:
                        t0, t1 = ((2 * (z - low) / (high - low) - 1) for z in (z0, z1))
                        g += wall_stone(z0, z1, (a + i * t0, a + i * t1), (b + j * t0, b + j * t1), side, depth, rng)
        ends = [Geo([(x, -depth + 0.05, low), (x, depth - 0.05, low), (x, depth - 0.05, high), (x, -depth + 0.05, high)], [(0, 1, 2, 3) if x > 0 else (3, 2, 1, 0)], "boulder") for x in (shift - half, shift + half)]
        floor = Geo([(x, y, high) for x, y in ((shift - half, -depth + 0.055), (shift + half, -depth + 0.055), (shift + half, depth - 0.055), (shift - half, depth - 0.055))], [(0, 1, 2, 3)], "boulder")
        g += join(*[cut_from(e, rng) for e in (*ends, floor)])
    x = -half
    while x < half - 0.05:
        w = min(rng.uniform(0.30, 0.52) if kit.LOW else rng.uniform(0.13, 0.34), half - x)
        h, d, lean = rng.uniform(0.13, 0.23), rng.uniform(0.19, 0.235), rng.uniform(0.01, 0.05)
        outline = [(-d, -0.02), (-d * 0.94, h * 0.72), (-d * 0.45, h), (d * 0.5, h * rng.uniform(0.9, 1.04)), (d * 0.95, h * 0.68), (d, -0.02)]
        if kit.LOW:
            outline = [outline[i] for i in (0, 1, 4, 5)]
        stone = loft([[(at + lean * z / h, y, 0.56 + z * share) for y, z in outline[::-1]] for at, share in ((x + 0.006, 0.94), (x + w - 0.006, 1.0))], "boulder")
        g += cut_from(stone, rng)
        x += w
    return g, [((-1.85, -0.24, 0), (1.85, 0.24, 0.75))]


def bale():
    """Rolled up: the straw runs round it, also on its ends."""
    straw = artkit.TEXTURED["straw"] = 0.5
    profile = [(0.0, -0.6), (0.66, -0.6), (0.66, 0.6), (0.0, 0.6)] if kit.LOW else [(0.0, -0.6), (0.62, -0.6), (0.66, -0.5), (0.66, 0.5), (0.62, 0.6), (0.0, 0.6)]
    g = lathe(profile, 28 if kit.LOW else 20, "x", (0, 0, 0.62), "straw")
    for i, face in enumerate(g.f):
        x, y, z = (g.v[list(face)] - (0, 0, 0.62)).T
        across = np.hypot(y, z) if np.ptp(x) < 0.01 else x
        g.uv[i] = np.column_stack([across / straw, 0.5 + 0.25 * np.sin(np.arctan2(z, y))])  # the picture repeats only sideways
    if not kit.LOW:
        g += join(*[hoop(0.675, (0, 0, 0), "plain:drift", 0.02).turn("z", 90).move(x, 0, 0.62) for x in (-0.3, 0, 0.3)])
    return g, [((-0.6, -0.6, 0), (0.6, 0.6, 1.25))]


def fishing_rod():
    """Laid into a fork on the bank, since nothing bites. Its float hangs where the water was."""
    butt, fork, tip = (0, 0.62, 0.46), (0, 0, 0.74), (0, -2.5, 1.87)
    g = stick((0, 0, -0.35), (0, 0, 0.70), 0.017, "plain:drift") + join(*[stick((0, 0, 0.68), (x, 0, 0.80), 0.013, "plain:drift") for x in (-0.05, 0.05)])
    g += stick(butt, fork, 0.017, "plain:wood") + stick(fork, tip, 0.009, "plain:teal") + rod(0.05, 0.05, "x", (0.035, 0.30, 0.57), 12, 0, "plain:steel")
    g += stick(tip, (0, -2.62, 0.42), 0.003, "plain:white") + lathe([(0.0, 0.30), (0.035, 0.36), (0.012, 0.44)], 10, "z", (0, -2.62, 0), "plain:red")
    return g, [((-0.04, -0.04, 0), (0.04, 0.04, 0.75))]


LIFE = {"fishing rod": fishing_rod, "bicycles": bicycles, "bicycle": one_bicycle, "tub": tub, "flowers": flowers, "climber": climber, "board": board, "seats": seats, "laundry": laundry, "drying nets": drying_nets, "crab pots": pots, "reflector": reflector, "rail fence": rail_fence, "dry wall": dry_wall, "bale": bale}


def main():
    from world_things import write

    args = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
    folder, draft = Path(next((a for a in args if not a.startswith("--")), ".")), "--draft" in args
    write(folder, "town_life", LIFE, True, draft)
    write(folder, "town_life", LIFE, False, draft)


if __name__ == "__main__":
    main()
