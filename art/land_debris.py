"""What is left of things that cars run over, and what is there to play with: pieces of lamps and hydrants, the mat that pushes,
the nitro buoy, gates, a big ball, a trampoline, piles of snow.

    blender -b -P land_debris.py [-- folder/ names ...] [--draft]
"""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from land_kit import *  # noqa: E402,F403
from land_kit import mark, rope, run, stick, thing  # noqa: E402
import artkit  # noqa: E402

IRON = "plain:iron"
artkit.MATERIALS["booster_glow"] = ((0.95, 0.62, 0.16), 0, 0.4, 1, 0.5)


@mark(far=False)
def debris():
    """Pieces lie where they are in the whole thing, so that nobody sees them change places."""
    thing("lamp foot", lathe([(0.17, 0), (0.17, 0.12), (0.12, 0.20), (0.12, 0.62), (0.04, 0.70), (0.09, 0.76), (0.0, 0.70)], 10, "z", (0, 0, 0), IRON), (0, 0, 0.35), fine=0)
    thing("lamp post", lathe([(0.0, 0.72), (0.09, 0.78), (0.075, 0.86), (0.062, 3.6), (0.0, 3.64)], 10, "z", (0, 0, 0), IRON), (0, 0, 2.2), fine=0)
    top = lathe([(0.0, 3.62), (0.062, 3.66), (0.055, 5.4), (0.075, 5.46), (0.05, 5.52)], 10, "z", (0, 0, 0), IRON)
    top += tube([(0, 0, 5.35), (0, -0.30, 5.85), (0, -0.95, 6.02), (0, -1.45, 5.86)], 0.032, 5, 4, IRON) + torus(0.20, 0.014, "x", (0, -0.30, 5.52), 12, IRON)
    thing("lamp arm", top, (0, -0.3, 4.9), fine=0)
    hat = lathe([(0.03, 0.22), (0.07, 0.16), (0.34, 0.0), (0.33, -0.015), (0.05, 0.10)], 14, "z", (0, -1.45, 5.66), IRON)
    thing("lamp head", hat + lathe([(0.0, -0.15), (0.10, -0.11), (0.13, -0.02), (0.09, 0.06)], 10, "z", (0, -1.45, 5.68), "lamp_glass"), (0, -1.45, 5.7), fine=0)

    red = "plain:red"
    thing("hydrant foot", lathe([(0.15, 0), (0.15, 0.06), (0.10, 0.08), (0.10, 0.15), (0.06, 0.17), (0.0, 0.10)], 12, "z", (0, 0, 0), red) + rod(0.05, 0.02, "z", (0, 0, 0.13), 10, 0, "plain:black"), (0, 0, 0.08), fine=0)
    thing("hydrant body", lathe([(0.0, 0.14), (0.10, 0.15), (0.10, 0.52), (0.0, 0.53)], 12, "z", (0, 0, 0), red) + both(rod(0.055, 0.10, "x", (0.13, 0, 0.42), 8, 0, red) + rod(0.036, 0.02, "x", (0.185, 0, 0.42), 6, 0, "plain:iron")), (0, 0, 0.34), fine=0)
    thing("hydrant cap", lathe([(0.0, 0.52), (0.125, 0.54), (0.125, 0.58), (0.10, 0.62), (0.05, 0.70), (0.0, 0.76)], 12, "z", (0, 0, 0), red), (0, 0, 0.62), fine=0)


def broken(length, thick, wide, mat, seed):
    """A board that ends where it broke, in splinters."""
    rng = np.random.default_rng(seed)
    g = box((length, wide, thick), (0, 0, 0), 0.004, mat)
    for k in range(4):
        y = (k - 1.5) * wide / 4
        p = np.array([(length / 2, y - wide / 8, -thick / 2), (length / 2, y + wide / 8, -thick / 2), (length / 2, y + wide / 8, thick / 2), (length / 2, y - wide / 8, thick / 2), (length / 2 + rng.uniform(0.06, 0.22), y, rng.uniform(-thick, thick) / 3)])
        g += Geo(p, [(0, 1, 4), (1, 2, 4), (2, 3, 4), (3, 0, 4)], "plain:plank")
    return g


@mark(far=False)
def fences():
    """What flies off where a car went through one."""
    thing("rail piece", broken(1.25, 0.085, 0.085, "plain:drift", 1), fine=0)
    thing("rail post", stick((0, 0, -0.45), (0.03, 0.02, 0.55), 0.065, "plain:drift"), fine=0)
    thing("picket", box((0.10, 0.025, 0.88), (0, 0, 0), 0, "plain:white"), fine=0)
    thing("picket rail", broken(1.2, 0.04, 0.08, "plain:white", 2), fine=0)


@mark(far=False)
def barrels():
    """One by one, since they roll."""
    b = lathe([(0.0, 0.02), (0.22, 0), (0.28, 0.22), (0.30, 0.42), (0.28, 0.62), (0.22, 0.84), (0.20, 0.84), (0.20, 0.80), (0.0, 0.80)], 12, "z", (0, 0, -0.42), "up:wood")
    b += join(*[lathe([(r, z - 0.42), (r, z - 0.37)], 12, "z", (0, 0, 0), IRON) for r, z in ((0.262, 0.12), (0.305, 0.33), (0.305, 0.47), (0.262, 0.67))])
    thing("barrel", b, fine=0)
    for name in ("coral", "teal"):
        thing(f"drum {name}", oil_drum(f"plain:{name}").move(0, 0, -0.44), fine=0)


def oil_drum(mat):
    """Of steel, with two hoops, and a lid that lies below its rim."""
    side = [(0.0, 0.01), (0.285, 0), (0.295, 0.012), (0.295, 0.03), (0.285, 0.04)]
    for z in (0.30, 0.58):
        side += [(0.285, z - 0.022), (0.299, z - 0.008), (0.299, z + 0.008), (0.285, z + 0.022)]
    g = lathe(side + [(0.285, 0.84), (0.296, 0.85), (0.296, 0.875), (0.288, 0.88), (0.276, 0.875), (0.274, 0.85), (0.0, 0.85)], 24, "z", (0, 0, 0), mat)
    return g + rod(0.038, 0.022, "z", (0.17, 0.06, 0.861), 12, 0.004, "plain:steel") + rod(0.022, 0.018, "z", (-0.19, -0.05, 0.859), 10, 0.003, "plain:steel")


@mark(far=False)
def booster():
    """A ferry's loading ramp that learned to throw: planks with arrows, rollers before and behind."""
    g = join(*[box((0.52, 4.2, 0.045), (-1.3 + k * 0.52, 0, 0.03), 0.006, "up:drift") for k in range(6)]) + both(box((0.09, 4.3, 0.075), (1.62, 0, 0.037), 0.01, "plain:coral"))
    g += join(*[rod(0.045, 3.2, "x", (0, y, 0.03), 10, 0, "plain:steel") for y in (-2.12, 2.12)])
    base = thing("booster", g, fine=0)
    a = Geo()
    for k in range(3):
        y = 1.25 - k * 1.25  # its front looks to -y
        p = np.array([(-1.0, y + 0.45, 0.058), (0, y - 0.45, 0.058), (1.0, y + 0.45, 0.058), (1.0, y + 0.05, 0.058), (0, y - 0.85, 0.058), (-1.0, y + 0.05, 0.058)])
        a += Geo(p, [(0, 1, 4, 5)[::-1], (1, 2, 3, 4)[::-1]], "booster_glow")
    thing("booster arrows", a, (0, 0, 0), base, fine=0)


@mark(far=False)
def nitro():
    """A mooring buoy with a bottle on it, as Ottoline would never serve it."""
    g = lathe([(0.0, 0.0), (0.42, 0.02), (0.50, 0.12), (0.50, 0.24), (0.40, 0.34), (0.0, 0.38)], 18, "z", (0, 0, 0), "plain:coral") + torus(0.50, 0.03, "z", (0, 0, 0.18), 20, "plain:white")
    base = thing("nitro buoy", g, fine=0)
    b = lathe([(0.0, -0.36), (0.13, -0.35), (0.16, -0.30), (0.16, 0.16), (0.13, 0.25), (0.05, 0.31), (0.045, 0.36), (0.0, 0.37)], 18, "z", (0, 0, 1.15), "plain:sky")
    b += lathe([(0.164, -0.12), (0.164, 0.06)], 18, "z", (0, 0, 1.15), "plain:white") + rod(0.06, 0.05, "z", (0, 0, 1.54), 10, 0.004, "brass") + rod(0.012, 0.16, "x", (0.05, 0, 1.57), 6, 0, "brass") + torus(0.055, 0.012, "x", (0.14, 0, 1.57), 12, "plain:red")
    thing("nitro bottle", b, (0, 0, 1.15), base, fine=0)


@mark(far=False)
def regatta():
    """Games on dry water: gates of buoys, a ring to jump through, a beach ball for cars, a goal of fishing net, a trampoline."""
    g = Geo()
    for s in (-1, 1):
        x = s * 3.6
        g += lathe([(0.0, 0.0), (0.55, 0.04), (0.62, 0.30), (0.42, 0.78), (0.14, 1.15), (0.07, 1.2)], 16, "z", (x, 0, 0), "plain:coral" if s < 0 else "plain:teal") + lathe([(0.612, 0.34), (0.545, 0.50)], 16, "z", (x, 0, 0), "plain:white") + stick((x, 0, 1.1), (x, 0, 4.3), 0.045, "plain:white", 8)
        g += rod(0.09, 0.10, "z", (x, 0, 4.32), 10, 0.01, "plain:mustard")
    g += rope((-3.6, 0, 4.15), (3.6, 0, 4.15), 0.55, 0.014)
    for k in range(13):
        t = (k + 0.7) / 13.4
        x, z = -3.6 + 7.2 * t, 4.15 - 0.55 * 4 * t * (1 - t)
        m = ("plain:coral", "plain:cream", "plain:teal", "plain:mustard")[k % 4]
        tri = np.array([(x - 0.2, 0, z), (x + 0.2, 0, z), (x, 0.03, z - 0.42)])
        g += Geo(tri, [(0, 1, 2)], m) + Geo(tri + (0, 0.004, 0), [(2, 1, 0)], m)
    thing("gate", g, fine=0)

    hoop = join(*[torus_part(2.6, 0.24, k, 12, "plain:coral" if k % 2 else "plain:white") for k in range(12)]).move(0, 0, 3.15) + both(stick((2.1, 0, 1.6), (2.9, 0.5, -0.4), 0.09, "plain:plank", 6) + stick((2.1, 0, 1.6), (2.9, -0.5, -0.4), 0.09, "plain:plank", 6))
    thing("ring", hoop, fine=0)

    a = np.linspace(-math.pi / 2, math.pi / 2, 13)
    ball = Geo()
    for k in range(8):
        m = ("plain:coral", "plain:cream", "plain:teal", "plain:cream")[k % 4]
        for i in range(12):
            for j in range(3):
                u0, u1 = (k + j / 3) * math.pi / 4, (k + (j + 1) / 3) * math.pi / 4
                p = np.array([(math.cos(t) * math.cos(u), math.cos(t) * math.sin(u), math.sin(t)) for t, u in ((a[i], u0), (a[i], u1), (a[i + 1], u1), (a[i + 1], u0))])
                ball += Geo(p, [(0, 1, 2, 3) if 0 < i < 11 else (1, 2, 3) if i == 0 else (0, 1, 2)], m)
    thing("beach ball", ball, fine=0)

    goal = both(stick((3.5, 0, -0.2), (3.5, 0, 3.2), 0.09, "plain:white", 8) + stick((3.5, 0, 3.1), (3.5, 1.9, 0), 0.05, "plain:white", 6)) + stick((-3.55, 0, 3.15), (3.55, 0, 3.15), 0.09, "plain:white", 8) + stick((-3.5, 1.9, 0.05), (3.5, 1.9, 0.05), 0.05, "plain:white", 6)
    for k in range(15):
        x = -3.5 + k * 0.5
        goal += stick((x, 0.02, 3.1), (x, 1.9, 0.05), 0.010, "plain:rope", 3)
    for k in range(1, 9):
        t = k / 9
        goal += stick((-3.5, 1.9 * t, 3.1 - 3.05 * t), (3.5, 1.9 * t, 3.1 - 3.05 * t), 0.010, "plain:rope", 3)
    thing("goal", goal, fine=0)

    board = both(stick((1.25, 0.06, -0.4), (1.25, 0.06, 3.1), 0.055, "plain:plank", 7)) + join(*[box((2.9, 0.04, 0.36), (0.02 * (k % 2), 0, 1.15 + 0.375 * k), 0.004, "boards:white" if k < 5 else "boards:coral") for k in range(6)])
    thing("board", board, fine=0)


def torus_part(big, small, k, of, mat):
    g = Geo()
    for i in range(3):
        u0, u1 = (2 * math.pi * (k + (i + e) / 3) / of for e in (0, 1))
        for j in range(8):
            v0, v1 = 2 * math.pi * j / 8, 2 * math.pi * (j + 1) / 8
            p = np.array([((big + small * math.cos(v)) * math.cos(u), small * math.sin(v), (big + small * math.cos(v)) * math.sin(u)) for u, v in ((u0, v0), (u0, v1), (u1, v1), (u1, v0))])
            g += Geo(p, [(0, 1, 2, 3)], mat)
    return g


@mark(far=False)
def trampoline():
    """What the lido's springboard became. Its mat is an awning of the Hotel Waterfront."""
    g = torus(1.55, 0.05, "z", (0, 0, 0.62), 28, "plain:white")
    for k in range(6):
        t = k * math.pi / 3
        g += stick((1.55 * math.cos(t), 1.55 * math.sin(t), 0.62), (1.68 * math.cos(t), 1.68 * math.sin(t), 0), 0.035, "plain:white", 6)
    base = thing("trampoline", g, fine=0)
    m = Geo()
    for k in range(28):
        a0, a1 = 2 * math.pi * k / 28, 2 * math.pi * (k + 1) / 28
        c = "plain:coral" if k % 4 < 2 else "plain:cream"
        p = np.array([(0, 0, 0.60), (1.42 * math.cos(a0), 1.42 * math.sin(a0), 0.62), (1.42 * math.cos(a1), 1.42 * math.sin(a1), 0.62)])
        m += Geo(p, [(0, 1, 2)], c) + Geo(p - (0, 0, 0.006), [(2, 1, 0)], c)
        m += stick((1.42 * math.cos(a0), 1.42 * math.sin(a0), 0.62), (1.54 * math.cos(a0), 1.54 * math.sin(a0), 0.62), 0.010, "plain:steel", 3)
    thing("trampoline mat", m, (0, 0, 0.61), base, fine=0)


def soft(g):
    """Round all over, however few corners it has."""
    places, same = np.unique(g.v.round(4), axis=0, return_inverse=True)
    out = np.zeros_like(places)
    for f in g.f:
        p = g.v[list(f)]
        n = np.cross(p[2] - p[0], p[-1] - p[1]) if len(f) > 3 else np.cross(p[1] - p[0], p[2] - p[0])
        np.add.at(out, same.ravel()[list(f)], n)
    out /= np.maximum(np.linalg.norm(out, axis=1, keepdims=True), 1e-9)
    for i, f in enumerate(g.f):
        g.n[i] = out[same.ravel()[list(f)]]
    return g


@mark(far=False)
def snow():
    """Balls that somebody has laid ready before a heap, his shovel still in it; and lumps of what was a ball."""
    rng = np.random.default_rng(8)
    g = lathe([(1.06, -0.12), (1.00, 0), (0.90, 0.08), (0.72, 0.20), (0.50, 0.33), (0.26, 0.42), (0.0, 0.45)], 18, "z", (0, 0, -0.02), "plain:snow")

    def uneven(v):  # as it falls from a shovel
        a, r = np.arctan2(v[:, 1], v[:, 0]), np.hypot(v[:, 0], v[:, 1])
        wide = 1 + 0.10 * np.sin(3 * a + 1) + 0.06 * np.sin(7 * a + 4 * r)
        high = 1 + np.where(r > 0.3, 0.22 * np.sin(5 * a + 9 * r) + 0.12 * np.cos(8 * a), 0)
        return np.stack([v[:, 0] * wide, v[:, 1] * wide, np.where(v[:, 2] > 0.01, v[:, 2] * high, v[:, 2])], 1)

    g = soft(g.bend(uneven))
    for k in range(7):
        t, r = rng.uniform(0, 2 * math.pi), rng.uniform(1.0, 1.3)
        s = rng.uniform(0.04, 0.09)
        g += lathe([(s, 0), (s * 0.8, s * 0.6), (0, s * 0.9)], 6, "z", (r * math.cos(t), r * math.sin(t), -0.01), "plain:snow")
    r = 0.095
    ball = [(r * math.sin(t), -r * math.cos(t)) for t in np.linspace(0, math.pi, 6)]
    ball[0], ball[-1] = (0.0, -r), (0.0, r)
    for row, count in enumerate((4, 3, 2)):
        for k in range(count):
            g += soft(lathe(ball, 9, "z", (0, 0, 0), "plain:snow")).move((k - (count - 1) / 2) * 2 * r + rng.uniform(-0.008, 0.008), -0.98 + row * 0.055, r + row * 1.72 * r)
    grip, foot = np.array((0.72, 0.44, 1.22)), np.array((0.36, 0.20, 0.34))
    g += stick(tuple(foot), tuple(grip), 0.018, "plain:wood", 7) + stick((0.65, 0.53, 1.22), (0.79, 0.35, 1.22), 0.018, "plain:wood", 6)
    g += box((0.25, 0.012, 0.34), (0, 0, -0.10), 0, "plain:steel").turn("x", -24).turn("z", 120).move(*foot)
    thing("snow pile", g, fine=0)
    chunk = lathe([(0.0, -0.36), (0.30, -0.30), (0.46, -0.05), (0.42, 0.20), (0.22, 0.30), (0.0, 0.22)], 11, "z", (0, 0, 0), "plain:snow")
    thing("snow chunk", chunk.bend(lambda v: v * (1 + 0.16 * np.sin(v[:, :1] * 7 + 2) * np.cos(v[:, 1:2] * 8))), fine=0)
    for k in range(4):
        s = 0.045 + 0.008 * k
        lump = lathe([(0.0, -s * 0.7), (s, -s * 0.3), (s * 0.9, s * 0.4), (0.0, s * 0.7)], 7, "z", (0, 0, 0), "plain:snow").bend(lambda v: v * (1 + 0.25 * np.sin(v[:, :1] * 60 + k)))
        thing(f"snow lump {k + 1}", lump, fine=0)


if __name__ == "__main__":
    run()
