"""What lies on the market stalls of Old Harbor: carrots, apples, cabbages, and ice for the fish that is expected."""
import math

import numpy as np

import land_kit as kit
from land_kit import Geo, box, join, loft, stick, unit
from leaves import corners

WIDE, DEEP, HIGH = 0.56, 0.80, 0.11  # a tray, in metres
FLOOR = 0.045


def turned(profile, seg, mat):
    """A round thing of few faces, shaded as if it had many. Its profile of (radius, height) runs upwards."""
    p = np.array(profile, float)
    along = np.gradient(p, axis=0)
    v, n, rows = [], [], []
    for (r, z), (dr, dz) in zip(p, along):
        at = 2 * math.pi * np.arange(seg if r else 1) / seg
        rows.append([len(v) + k % len(at) for k in range(seg + 1)])
        v += [(r * math.cos(a), r * math.sin(a), z) for a in at]
        n += [unit(np.array((dz * math.cos(a), dz * math.sin(a), -dr))) if r else np.array((0, 0, 1.0 if dr < 0 else -1.0)) for a in at]
    faces = [tuple(dict.fromkeys((a[k], a[k + 1], b[k + 1], b[k]))) for a, b in zip(rows, rows[1:]) for k in range(seg)]
    return Geo(v, faces, mat, [np.array([n[i] for i in f]) for f in faces])


def laid(columns, rows, rng, loose=0.1):
    """Places side by side, each row in the gaps of the one before; the heap is highest in its middle."""
    for j in range(rows):
        for i in range(columns - j % 2):
            x, y = (i + 0.5 + 0.5 * (j % 2)) / columns * 2 - 1, (j + 0.5) / rows * 2 - 1
            dx, dy = rng.uniform(-loose, loose, 2) / (columns, rows)
            yield (x + dx) * (WIDE / 2 - 0.02), (y + dy) * (DEEP / 2 - 0.02), (1 - x * x) * (1 - y * y)


def apples(rng):
    g = Geo()
    for x, y, up in laid(6, 10, rng):
        r = rng.uniform(0.041, 0.046)
        a = turned([(r * 0.86, -0.45 * r), (r, 0.15 * r), (r * 0.66, 0.80 * r), (0, 0.60 * r)], 7, ("plain:red", "plain:red", "plain:apple")[int(rng.integers(3))])
        a += stick((0, 0, 0.55 * r), (0.006, 0, 1.25 * r), 0.003, "plain:plank", 3)
        g += a.turn("x", rng.normal(0, 16)).turn("y", rng.normal(0, 16)).turn("z", rng.uniform(0, 360)).move(x, y, FLOOR + 0.028 + 0.05 * up)
    return g


def carrots(rng):
    """In bunches, their green uphill."""
    g = Geo()
    for row in (2, 1, 0):
        for column in (-1, 1):
            bunch = Geo()
            for k in range(8):
                r, side, upper = rng.uniform(0.016, 0.021), k - 2 if k < 5 else k - 6, k > 4
                c = turned([(0, 0), (r * 0.62, 0.06), (r, 0.17), (0, 0.188)], 6, "plain:carrot").turn("x", -90)
                bunch += c.turn("z", -side * 4 + rng.normal(0, 2)).move(0.046 * side, rng.uniform(-0.012, 0.012), 0.030 * upper)
            for k in range(4):  # their leaves, of a picture of grass
                half, high = 0.085, 0.020 + 0.014 * k
                q = Geo([(-half * 0.5, 0.175, high), (half * 0.5, 0.175, high), (half, 0.33, high + 0.028), (-half, 0.33, high + 0.028)], [(0, 1, 2, 3)], "leaves", [np.tile((0, 0, 1.0), (4, 1))])
                q.uv = {0: corners("green", 4)}
                bunch += q.turn("z", (-16, 12, -5, 18)[k], (0, 0.17, 0))
            g += bunch.turn("z", rng.normal(0, 4)).move(column * 0.132, -0.385 + 0.215 * row, FLOOR + 0.026 + 0.016 * (2 - row))
    return g


def cabbage(rng):
    r = rng.uniform(0.086, 0.096)
    g = turned([(r * 0.85, -0.4 * r), (r, 0.1 * r), (r * 0.78, 0.66 * r), (r * 0.3, 0.95 * r), (0, 0.98 * r)], 9, "plain:lettuce")
    for k in range(5):  # its outer leaves stand off
        a, wide = 2 * math.pi * k / 5 + rng.uniform(-0.2, 0.2), 0.80
        v, n = [], []
        for up, out in ((-0.35, 0.98), (0.25, 1.09), (0.70, 1.20)):
            for s in (-1, 0, 1):
                b, level = a + s * wide * (1 - 0.28 * (up > 0.5)), up - 0.14 * abs(s) * (up > 0.5)
                way = np.array((math.cos(b) * math.sqrt(1 - level**2), math.sin(b) * math.sqrt(1 - level**2), level))
                v.append(way * r * (out - 0.06 * abs(s)))
                n.append(unit(way + (0, 0, 0.35)))
        f = [(i, i + 1, i + 4, i + 3) for i in (0, 1, 3, 4)]
        g += Geo(v, f, "plain:cabbage", [np.array([n[i] for i in q]) for q in f])
        g += Geo(np.array(v) * 0.995, [q[::-1] for q in f], "plain:lettuce", [np.array([n[i] for i in q[::-1]]) for q in f])
    return g


def cabbages(rng):
    return join(*[cabbage(rng).turn("x", rng.normal(0, 14)).turn("z", rng.uniform(0, 360)).move(x * 0.95, y * 0.96, FLOOR + 0.045 + 0.03 * up) for x, y, up in laid(3, 5, rng)])


def ice(rng):
    """Lemon and parsley are there already."""
    nx, ny = 11, 16
    x, y = np.meshgrid(np.linspace(-1, 1, nx), np.linspace(-1, 1, ny))
    inside = (np.abs(x) < 1) & (np.abs(y) < 1)
    z = FLOOR + 0.03 + 0.035 * (1 - x * x) * (1 - y * y) + inside * rng.uniform(-0.022, 0.022, x.shape)
    v = np.stack([x * (WIDE / 2 - 0.012) + inside * rng.uniform(-0.018, 0.018, x.shape), y * (DEEP / 2 - 0.012) + inside * rng.uniform(-0.018, 0.018, x.shape), z], 2).reshape(-1, 3)
    f = [t for j in range(ny - 1) for i in range(nx - 1) for a in (j * nx + i,) for t in ((a, a + 1, a + nx + 1), (a, a + nx + 1, a + nx))]
    g = Geo(v, f, "plain:ice", [np.tile(unit(np.cross(v[b] - v[a], v[c] - v[a])), (3, 1)) for a, b, c in f])
    for x, y, turn in ((-0.14, 0.20, 30), (-0.06, 0.25, 100), (0.15, -0.22, 200)):
        r = 0.031
        g += turned([(0, -1.45 * r), (0.3 * r, -1.2 * r), (0.92 * r, -0.5 * r), (0.92 * r, 0.5 * r), (0.3 * r, 1.2 * r), (0, 1.45 * r)], 8, "plain:lemon").turn("x", 90).turn("z", turn).move(x, y, FLOOR + 0.085)
    for x, y, turn, size in ((0.15, 0.25, 20, 0.07), (0.12, 0.21, 75, 0.06), (-0.17, -0.25, 130, 0.07)):
        q = Geo([(-size, -size, 0), (size, -size, 0.02), (size, size, 0.035), (-size, size, 0.01)], [(0, 1, 2, 3)], "leaves", [np.tile((0, 0, 1.0), (4, 1))])
        q.uv = {0: corners("lime", 4)}
        g += q.turn("z", turn).move(x, y, FLOOR + 0.075)
    return g + card().turn("x", -20).turn("z", 6).move(0, 0.02, FLOOR + 0.05)


def card():
    """Whom the tray is for, in no language."""
    body = [(0.050 * math.cos(a) - 0.012, -0.004, 0.075 + 0.022 * math.sin(a)) for a in np.linspace(0, 2 * math.pi, 11)[:-1]]
    tail = [(0.030, -0.004, 0.075), (0.062, -0.004, 0.052), (0.062, -0.004, 0.098)]
    eye = [(-0.040 + x, -0.005, 0.080 + z) for x, z in ((-0.004, 0), (0, -0.004), (0.004, 0), (0, 0.004))]
    return box((0.17, 0.006, 0.10), (0, 0, 0.075), 0, "plain:cream") + stick((0, 0.004, -0.03), (0, 0.004, 0.03), 0.004, "plain:wood", 3) + Geo(body, [range(10)], "plain:navy") + Geo(tail, [(0, 1, 2)], "plain:navy") + Geo(eye, [(0, 1, 2, 3)], "plain:cream")


def heap(mat):
    """All that one sees of it from the other end of the quay."""
    w, d = WIDE / 2 - 0.02, DEEP / 2 - 0.02
    return loft([[(-w * s, -d * s, z), (w * s, -d * s, z), (w * s, d * s, z), (-w * s, d * s, z)] for s, z in ((1, HIGH - 0.03), (0.55, HIGH + 0.03))], mat)


def tray(wares):
    """Boards with a gap between them, nailed to posts in the corners."""
    if kit.LOW:
        return box((WIDE, DEEP, HIGH), (0, 0, HIGH / 2), 0, "plain:drift") + heap(wares)
    g, thick = box((WIDE - 0.02, DEEP - 0.02, 0.012), (0, 0, FLOOR), 0, "plain:plank"), 0.012
    for z, tall in ((0.026, 0.048), (0.083, 0.050)):
        for s in (-1, 1):
            g += box((WIDE, thick, tall), (0, s * (DEEP - thick) / 2, z), 0, "plain:drift") + box((thick, DEEP - 2 * thick, tall), (s * (WIDE - thick) / 2, 0, z), 0, "plain:drift")
    g += join(*[box((0.022, 0.022, HIGH - 0.004), (x * (WIDE / 2 - 0.022), y * (DEEP / 2 - 0.022), HIGH / 2), 0, "plain:wood") for x in (-1, 1) for y in (-1, 1)])
    return g + wares


def display():
    """Four trays side by side, raised at the back so that one sees into them from the street."""
    rng = np.random.default_rng(9)
    g = Geo()
    for k, (make, colour) in enumerate(((carrots, "carrot"), (apples, "red"), (cabbages, "lettuce"), (ice, "ice"))):
        g += tray(f"plain:{colour}" if kit.LOW else make(rng)).turn("x", 8, (0, -DEEP / 2, 0)).move(-0.93 + 0.62 * k, -0.05, 0.89)
    return g + box((2.44, 0.03, 0.11), (0, 0.33, 0.94), 0, "plain:wood")
