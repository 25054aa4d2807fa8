"""The houses of Old Harbor, each made once and set down many times: town_houses.glb, and town_marks.glb for those that stand alone.

    blender -b -P world_houses.py -- folder [--low] [--draft]

A house looks to -y; its doorstep is at the origin, its base goes down far enough for any slope. Colours of `wall`, `roof`
and `door` are given where it stands. `panes` remembers the windows, so that lamps can be lit behind them at night.
"""
import math
import os
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from land_kit import *  # noqa: E402,F403
from land_kit import COLOURS, MEAN, Prints, Sheet, gable, lettering, plank_door, railing, saddle_roof, shade, stick, thing, wall  # noqa: E402
import land_kit as kit  # noqa: E402
from leaves import twigs  # noqa: E402
from world_goods import LOWER, UPPER, window  # noqa: E402

# Kinds of surface whose colour each house brings along.
SLOTS = {"wall": "plaster", "clad": "boards", "masonry": "bricks", "roof": "shingle", "door": "up", "cloth": "up"}
FOOT = 2.8  # how far the base goes down
W = "plain:white"

HOUSES = {  # width, depth
    "narrow gable": (6.0, 11.0), "step gable": (7.4, 11.0), "tall house": (7.8, 10.5), "dormer house": (8.6, 10.0), "shop gable": (7.0, 11.0), "shop wide": (10.6, 11.0), "shop low": (8.4, 10.0),
    "warehouse": (13.0, 17.0), "ropery": (24.0, 9.0), "cottage": (9.0, 7.6), "villa": (11.5, 9.0), "brick house": (9.6, 8.6), "flats": (16.5, 11.5)
}
MARKS = {"town hall": (28.0, 14.0), "custom house": (21.0, 13.0), "hotel": (25.0, 12.0), "motors": (22.0, 15.0), "ferry office": (9.0, 6.5)}
OTHERS = ("crane", "crane jib", "steps", "gate", "churchyard")  # not houses, and as large

FAR = False  # only what shows near the horizon

panes = {}
eaves = {}  # how high the walls are, all round
_panes = []
smokes = {}  # above which places of a house smoke may rise
_smokes = []


def pane_at(x, z, w, h, bars, face="-y"):
    """Just before the wall, where it shows from near and far."""
    _panes.append((x, -0.07, z, w, h, face, bars))


def bare(geo):
    """Without faces that have no area."""
    keep = [i for i, f in enumerate(geo.f) if np.linalg.norm(np.cross(geo.v[f[1]] - geo.v[f[0]], geo.v[f[-1]] - geo.v[f[0]])) > 1e-6]
    g = Geo()
    g.v, g.f, g.m, g.n = geo.v, [geo.f[i] for i in keep], [geo.m[i] for i in keep], [geo.n[i] for i in keep]
    return g


def quad(x0, x1, z0, z1, y, mat):
    return Geo([(x0, y, z0), (x1, y, z0), (x1, y, z1), (x0, y, z1)], [(0, 1, 2, 3)], mat)


class Front:
    """An outer wall with all that is in it. It stands on its middle and looks to -y."""

    def __init__(self, width, height, mat="wall", low=0.0):
        self.w, self.h, self.mat, self.low, self.holes, self.parts = width, height, mat, low, [], []

    def hole(self, x, z, w, h):
        a = (x - w / 2, z, x + w / 2, z + h)
        self.holes.append((a[0] + self.w / 2, a[1], a[2] + self.w / 2, a[3]))
        return a

    def window(self, x, z, w=1.0, h=1.5, bars=(2, 3), shutters=False, frame=W, lit=True, flowers=False, plain=False):
        """A plain one has its bars painted on: for backs and sides, as for all from afar."""
        look = f"panes/{bars[0]}x{bars[1]}"
        if FAR:
            return self.put(quad(x - w / 2, x + w / 2, z, z + h, -0.04, look))
        a, b, c, d = self.hole(x, z, w, h)
        if lit:
            pane_at(x, z + h / 2, w - 0.1, h - 0.1, bars)
        if kit.LOW:
            self.parts.append(quad(a, c, b, d, 0, look))
        elif plain:
            self.parts += [quad(a, c, b, d, 0.14, look), box((w + 0.2, 0.14, 0.06), (x, -0.03, b - 0.026), 0, "plain:stone")]
        else:
            self.parts.append(quad(a, c, b, d, 0.15, "window"))
            for s in (a + 0.03, c - 0.03):
                self.parts.append(box((0.06, 0.06, h), (s, 0.12, b + h / 2), 0, frame))
            for s in (b + 0.03, d - 0.03):
                self.parts.append(box((w, 0.06, 0.06), (x, 0.12, s), 0, frame))
            for k in range(1, bars[0]):
                self.parts.append(box((0.045, 0.05, h), (a + w * k / bars[0], 0.125, b + h / 2), 0, frame))
            for k in range(1, bars[1]):
                self.parts.append(box((w, 0.045, 0.04), (x, 0.128, b + h * k / bars[1]), 0, frame))
            # Both reach over the edge of the hole: in one plane they would flicker.
            self.parts.append(box((w + 0.26, 0.20, 0.07), (x, -0.06, b - 0.031), 0, "plain:stone"))
            self.parts.append(box((w + 0.20, 0.08, 0.13), (x, -0.02, d + 0.061), 0, "plain:stone"))
            if flowers:
                self.parts.append(box((w, 0.20, 0.18), (x, -0.16, b + 0.06), 0, "door"))
                for k in range(2):
                    self.parts.append(twigs((a + w * (k + 0.5) / 2, -0.18, b + 0.16), (w * 0.28, 0.13, 0.15), 5, int(x * 10 + z * 100 + k) % 9999, ["flowers", "flowers", "ivy"], 0.95, 0.6, 0.1))
        if shutters:
            for s in (-1, 1):
                at = x + s * (w / 2 + w * 0.25 + 0.03)
                self.parts.append(quad(at - w * 0.25, at + w * 0.25, b, d, -0.045, "door") if kit.LOW else box((w * 0.5, 0.05, h), (at, -0.035, b + h / 2), 0, "door"))
                if not kit.LOW:
                    for z in (0.28, 0.72):
                        self.parts.append(box((w * 0.5, 0.03, 0.07), (at, -0.07, b + h * z), 0, "door"))
        return self

    def door(self, x, w=1.05, h=2.15, steps=True, light=True, z=0.0):
        if FAR:
            return self.put(quad(x - w / 2, x + w / 2, z, z + h, -0.04, "door"))
        top = h + (0.45 if light else 0)
        a, b, c, d = self.hole(x, z, w, top)
        if kit.LOW:
            self.parts += [quad(a, c, b, b + h, 0, "door")] + ([quad(a, c, b + h, d, 0, "window")] if light else [])
        else:
            self.parts.append(plank_door(w, h, "door", W, 1, 0.16).move(x, 0.02, z))
            if light:
                self.parts += [quad(a, c, b + h - 0.025, d, 0.15, "window"), box((0.05, 0.05, top - h), (x, 0.12, b + (h + top) / 2), 0, W)]
            for s in (a - 0.09, c + 0.09):
                self.parts.append(box((0.18, 0.10, top), (s, -0.04, b + top / 2), 0, "plain:stone"))
            self.parts.append(box((w + 0.5, 0.16, 0.16), (x, -0.06, d + 0.08), 0, "plain:stone"))
            self.parts += [box((0.14, 0.14, 0.22), (c + 0.40, -0.17, d - 0.28), 0, "plain:iron"), box((0.09, 0.09, 0.14), (c + 0.40, -0.17, d - 0.29), 0, "lamp_glass").move(0, -0.035, 0)]
        if steps:
            for k in range(1 if kit.LOW else 3):
                self.parts.append(box((w + 0.5, 0.36 * (k + 1), 0.17 if not kit.LOW else 1.0), (x, -0.18 * (k + 1), -0.085 - 0.17 * k if not kit.LOW else -0.5), 0, "plain:stone"))
            if not kit.LOW:
                self.parts.append(box((w + 0.5, 1.08, 1.2), (x, -0.54, -1.11), 0, "plain:stone"))
        return self

    def shop(self, x, w, z=0.35, h=2.35, shelves="upper"):
        """A window deep enough to see what is sold; a pane of glass lies before it."""
        if FAR:
            return self.put(quad(x - w / 2, x + w / 2, z, z + h, -0.04, "window"))
        a, b, c, d = self.hole(x, z, w, h)
        pane_at(x, z + h / 2, w - 0.1, h - 0.1, None)
        if kit.LOW:
            self.parts.append(quad(a, c, b, d, 0, f"goods/{shelves}"))
            return self
        self.parts += [quad(a, c, b, d, 0.75, f"goods/{shelves}"), quad(a, c, b, d, 0.06, "shop_glass")]
        for p, q in (((a, 0.16), (a, 0.75)), ((c, 0.75), (c, 0.16))):
            self.parts.append(Geo([(p[0], p[1], b), (q[0], q[1], b), (q[0], q[1], d), (p[0], p[1], d)], [(0, 1, 2, 3)], "plain:plank"))
        self.parts += [Geo([(a, 0.16, b), (c, 0.16, b), (c, 0.75, b), (a, 0.75, b)], [(0, 1, 2, 3)], "plain:wood"), Geo([(a, 0.16, d), (c, 0.16, d), (c, 0.75, d), (a, 0.75, d)], [(3, 2, 1, 0)], "plain:cream")]
        for s in np.linspace(a, c, max(2, round(w / 1.6) + 1)):
            self.parts.append(box((0.08, 0.12, h), (s, 0.05, b + h / 2), 0, "door"))
        self.parts += [box((w, 0.12, 0.08), (x, 0.05, s), 0, "door") for s in (b + 0.04, d - 0.04, d - 0.55)]
        return self

    def put(self, *geos):
        self.parts += geos
        return self

    def build(self):
        if FAR:
            return join(quad(-self.w / 2, self.w / 2, self.low - FOOT, self.h, 0, self.mat), *self.parts)
        g = wall(self.w, self.h, self.holes, self.mat, 0 if kit.LOW else 0.16, W, self.low)
        return join((bare(g) if kit.LOW else g).move(-self.w / 2), *self.parts)


def awning(x, w, z=2.95, out=1.25):
    """Striped cloth over a shop window."""
    if FAR:
        return Geo([(x - w / 2, -0.1, z), (x + w / 2, -0.1, z), (x + w / 2, -out, z - 0.6), (x - w / 2, -out, z - 0.6)], [(0, 3, 2, 1)], "cloth")
    n = max(2, round(w / (1.2 if kit.LOW else 0.42)) // 2 * 2 + 1)
    g = []
    for i in range(n):
        x0, x1 = x - w / 2 + w * i / n, x - w / 2 + w * (i + 1) / n
        m = "cloth" if i % 2 == 0 else W
        q = [(x0, -0.14, z), (x1, -0.14, z), (x1, -out, z - 0.5), (x0, -out, z - 0.5)]
        f = [(x0, -out, z - 0.5), (x1, -out, z - 0.5), (x1, -out - 0.01, z - 0.68 - 0.05 * (i % 2)), (x0, -out - 0.01, z - 0.68 - 0.05 * (i % 2))]
        for p in (q, f):
            g += [Geo(p, [(0, 3, 2, 1)], m), Geo(np.array(p) - (0, 0, 0.012), [(0, 1, 2, 3)], m)]
    return join(*g) + (Geo() if kit.LOW else join(*[stick((s, -0.1, z - 0.55), (s, -out, z - 0.5), 0.015, "plain:iron") for s in (x - w / 2, x + w / 2)]))


def fascia(w, z=3.05):
    """The board over a shop on which its name is hung."""
    if FAR:
        return quad(-w / 2, w / 2, z - 0.3, z + 0.4, -0.05, "door")
    return box((w, 0.16, 0.62), (0, -0.08, z + 0.02), 0, "door") + box((w + 0.12, 0.26, 0.10), (0, -0.11, z + 0.38), 0, W) + (Geo() if kit.LOW else box((w + 0.06, 0.20, 0.07), (0, -0.09, z - 0.32), 0, W))


def chimney(x, y, z, h=1.5, pots=2):
    _smokes.append((x, y, z + h + 0.4))
    if FAR:
        return box((0.42 + 0.30 * pots, 0.58, h + 1.2), (x, y, z + h / 2 - 0.6), 0, "roof")
    g = box((0.42 + 0.30 * pots, 0.58, h + 1.2), (x, y, z + h / 2 - 0.6), 0, "bricks:brick") + box((0.55 + 0.30 * pots, 0.70, 0.12), (x, y, z + h), 0, "plain:stone")
    return g if kit.LOW else g + join(*[lathe([(0.10, 0), (0.12, 0.32), (0.10, 0.36), (0.08, 0.36)], 8, "z", (x + 0.30 * (k - (pots - 1) / 2), y, z + h + 0.05), "plain:rust") for k in range(pots)])


def dormer(x, y, z, mat="wall", w=1.25):
    """A small house on the roof; the slope hides its back."""
    if FAR:
        return box((w, 1.6, 1.7), (x, y + 0.8, z + 0.85), 0, mat) + quad(x - w / 2 + 0.2, x + w / 2 - 0.2, z + 0.32, z + 1.32, y - 0.05, "window")
    f = Front(w, 1.45, mat).window(0, 0.32, w - 0.42, 1.0, (2, 2))
    for k, p in enumerate(_panes[-1:]):
        _panes[-1] = (p[0] + x, p[1] + y, p[2] + z, *p[3:])
    g = f.build() + gable(w, 0.42, mat).move(0, 0, 1.45)
    for s in (-1, 1):
        q = [(s * w / 2, 0, 0), (s * w / 2, 2.2, 0), (s * w / 2, 2.2, 1.45), (s * w / 2, 0, 1.45)]
        g += Geo(q if s > 0 else q[::-1], [(0, 1, 2, 3)], mat)
    return (g + saddle_roof(w, 2.2, 0.42, 0.14, 0.14, 0.07, "roof", W).move(0, 1.1, 1.45)).move(x, y, z)


def base(w, d, mat="stone:stone"):
    """What a house stands on where the street climbs."""
    if FAR:
        return Geo()
    return box((w + 0.08, d + 0.08, FOOT + 0.36), (0, d / 2, 0.18 - FOOT / 2), 0, mat)


def rest(w, d, h, mat, floors, windows=True, sides=False, first=0.9, storey=3.0, shares=(-0.22, 0.24), size=(0.95, 1.3)):
    """Back and sides of a house; the last two tell where the windows of its sides are."""
    if FAR:
        back = [quad(x - 0.45, x + 0.45, first + k * storey, first + k * storey + 1.3, -0.04, "window") for k in range(floors) for x in (-w * 0.27, w * 0.27)]
        return join(quad(-w / 2, w / 2, -FOOT, h, 0, mat), *back).turn("z", 180).move(0, d) + join(*[quad(-d / 2, d / 2, -FOOT, h, 0, mat).turn("z", 90 * s).move(s * w / 2, d / 2) for s in (-1, 1)])
    b = Front(w, h, mat)
    if windows:
        for f in range(floors):
            for x in np.linspace(-w / 2 + 1.5, w / 2 - 1.5, max(2, round(w / 3.6))):
                b.window(x, first + f * storey, 0.95, 1.3, (2, 2), plain=True)
        _panes[-floors * max(2, round(w / 3.6)):] = [(-x, d - y, z, a, c, "y", bars) for x, y, z, a, c, _, bars in _panes[-floors * max(2, round(w / 3.6)):]]
    g = b.build().turn("z", 180).move(0, d)
    for s in (-1, 1):
        f = Front(d, h, mat)
        if sides:
            for k in range(floors):
                for x in shares:
                    f.window(x * d, first + k * storey, *size, (2, 3 if size[1] > 1.5 else 2), lit=False, plain=True)
        g += f.build().turn("z", 90 * s).move(s * w / 2, d / 2)
    return g


def roof(w, d, rise, over, ends):
    """Two slopes; from near by with a thickness."""
    if not FAR:
        return saddle_roof(w, d, rise, over, ends, 0.10, "roof", W)
    a, b, low = w / 2 + over, d / 2 + ends, -over * rise / (w / 2)
    return Geo([(-a, -b, low), (0, -b, rise), (0, b, rise), (-a, b, low), (a, -b, low), (a, b, low)], [(0, 1, 2, 3), (1, 4, 5, 2)], "roof")


def gable_house(w, d, h, rise, mat="wall", over=0.12):
    """Roof whose gable looks at the street, with both gable walls."""
    g = roof(w, d, rise, over, 0.12).move(0, d / 2, h) + gable(w, rise, mat).move(0, 0, h)
    return g + gable(w, rise, mat).turn("z", 180).move(0, d, h)


def eaves_house(w, d, h, rise, mat="wall", over=0.32, ends=0.06):
    """Roof whose eaves look at the street."""
    g = roof(d, w, rise, over, ends).turn("z", 90).move(0, d / 2, h)
    g += gable(d, rise, mat).turn("z", 90).move(w / 2, d / 2, h) + gable(d, rise, mat).turn("z", -90).move(-w / 2, d / 2, h)
    if not kit.LOW:
        g += box((w, 0.13, 0.11), (0, -over - 0.04, h - over * rise / (d / 2) + 0.02), 0, "plain:steel") + tube([(w / 2 - 0.2, -over, h - 0.2), (w / 2 - 0.2, -0.10, h - 0.6), (w / 2 - 0.2, -0.09, 0.2)], 0.045, 6, mat="plain:steel", smooth=False)
    return g


def roof_window(x, y, z, slope):
    return Geo() if kit.LOW else (box((0.9, 1.1, 0.10), (0, 0, 0.05), 0, "plain:iron") + box((0.76, 0.96, 0.03), (0, 0, 0.11), 0, "window")).turn("x", slope).move(x, y, z)


def columns(w, count, edge=1.25):
    return np.linspace(-w / 2 + edge, w / 2 - edge, count)


def grille(points, h, gap=0.17, mat="plain:iron"):
    """Railing of flat bars, which cost next to nothing."""
    g = []
    for a, b in zip(np.array(points, float), np.array(points[1:], float)):
        d = b - a
        n = max(2, round(np.linalg.norm(d) / gap))
        u = d / np.linalg.norm(d) * (0.028 if kit.LOW else 0.011)
        for k in range(n + 1):
            p = a + d * k / n
            q = [p - u, p + u, p + u + (0, 0, h), p - u + (0, 0, h)]
            g += [Geo(q, [(0, 1, 2, 3), (3, 2, 1, 0)], mat)]
        g.append(stick(a + (0, 0, h), b + (0, 0, h), 0.028, mat))
    return join(*g)


def balcony(x, z, w=2.2, out=0.95):
    if FAR:
        return Geo()
    g = box((w, out, 0.14), (x, -out / 2, z - 0.07), 0, "plain:stone")
    p = [(x - w / 2 + 0.04, 0, z), (x - w / 2 + 0.04, -out + 0.04, z), (x + w / 2 - 0.04, -out + 0.04, z), (x + w / 2 - 0.04, 0, z)]
    g += grille(p, 0.95, 0.55 if kit.LOW else 0.17)
    return g + join(*[box((0.10, out * 0.8, 0.16), (x + s * w * 0.36, -out * 0.4, z - 0.20), 0, "plain:stone") for s in (-1, 1)])


# --------------------------------------------------------------------------
# Houses that stand in rows


def narrow_gable():
    w, d = HOUSES["narrow gable"]
    f = Front(w, 9.3).door(-1.6).window(1.2, 0.75, 1.5, 1.6, (3, 2), flowers=True)
    for z in (3.6, 6.6):
        for x in columns(w, 3, 1.15):
            f.window(x, z, 0.95, 1.75 - 0.1 * (z > 6), shutters=False)
    g = f.build() + base(w, d) + rest(w, d, 9.3, "wall", 3) + gable_house(w, d, 9.3, 3.5)
    hatch = Front(1.2, 1.7).hole and box((1.1, 0.06, 1.5), (0, -0.02, 10.35), 0, "door")
    g += hatch + box((0.16, 1.3, 0.20), (0, -0.45, 12.15), 0, "plain:plank")
    if not kit.LOW:
        g += box((6.06, 0.10, 0.16), (0, -0.03, 3.15), 0, W) + rod(0.09, 0.07, "x", (0, -0.95, 11.96), 8, 0, "plain:iron") + stick((0, -0.95, 11.9), (0, -0.95, 10.4), 0.012, "plain:rope", 3)
    return g + chimney(1.7, 7.0, 11.3, 1.9)


def step_gable():
    w, d = HOUSES["step gable"]
    f = Front(w, 9.2, "masonry").door(0, 1.15, 2.2)
    for x in (-2.3, 2.3):
        f.window(x, 0.8, 1.15, 1.75, (2, 3))
    for z in (3.65, 6.55):
        for x in columns(w, 3, 1.3):
            f.window(x, z, 1.05, 1.75, (2, 3), flowers=z < 4 and abs(x) < 1)
    g = f.build() + base(w, d) + rest(w, d, 9.2, "masonry", 3) + gable_house(w, d, 9.2, 3.9, "masonry", 0.0)
    for k in range(5):  # steps before the roof
        a = w + 0.1 - k * 1.42
        g += box((a, 0.42, 1.02), (0, 0.17, 9.2 + 0.51 + k * 0.94), 0, "masonry")
        for s in () if FAR else (-1, 1):
            g += box((0.80, 0.54, 0.10), (s * (a / 2 - 0.34), 0.17, 9.2 + 1.06 + k * 0.94), 0, "plain:stone")
    g += quad(-0.45, 0.45, 10.1, 11.4, -0.05, "window")
    if not kit.LOW:
        g += join(*[box((0.08, 0.10, 1.4), (s, -0.07, 10.75), 0, W) for s in (-0.45, 0, 0.45)]) + join(*[box((0.06, 0.05, 0.6), (s, -0.03, z), 0, "plain:iron") for s in (-1.15, 1.15) for z in (6.0, 9.0)])
    return g + chimney(-2.2, 6.5, 11.4, 1.8)


def tall_house():
    w, d = HOUSES["tall house"]
    f = Front(w, 9.6).door(2.2)
    for x in (-2.4, -0.5):
        f.window(x, 0.85, 1.05, 1.6, shutters=False, flowers=True)
    for k, x in enumerate(columns(w, 3, 1.5)):
        if k == 1:
            f.window(x, 3.45, 1.2, 2.25, (2, 4))
        else:
            f.window(x, 3.85, 1.0, 1.7, shutters=True)
        f.window(x, 6.95, 1.0, 1.6, shutters=k != 1)
    g = f.build() + base(w, d) + rest(w, d, 9.6, "wall", 3) + eaves_house(w, d, 9.6, 3.6) + balcony(0, 3.42)
    g += dormer(-1.9, 0.95, 10.1) + dormer(1.9, 0.95, 10.1) + chimney(2.6, 6.2, 12.3, 1.7, 3)
    return g + (Geo() if kit.LOW else box((w, 0.14, 0.18), (0, -0.04, 3.0), 0, W))


def dormer_house():
    w, d = HOUSES["dormer house"]
    f = Front(w, 6.3).door(-0.2, 1.1)
    for x in (-3.1, 2.0, 3.35):
        f.window(x, 0.85, 1.0, 1.55, shutters=x < 0, flowers=x < 0)
    for x in columns(w, 4, 1.25):
        f.window(x, 3.8, 1.0, 1.55)
    g = f.build() + base(w, d) + rest(w, d, 6.3, "wall", 2) + eaves_house(w, d, 6.3, 4.0)
    g += dormer(0, 0.75, 6.75, w=1.9) + chimney(-3.2, 5.6, 9.7, 1.5) + roof_window(2.7, 1.9, 7.8, 38.7)
    return g


def shop_gable():
    w, d = HOUSES["shop gable"]
    f = Front(w, 9.4).shop(-0.85, w - 2.5).door(w / 2 - 0.95, 1.0, 2.2)
    for x in columns(w, 3, 1.35):
        f.window(x, 3.95, 1.0, 1.7, shutters=False)
        f.window(x, 6.95, 1.0, 1.5)
    g = f.build() + base(w, d) + fascia(w - 0.15) + awning(-0.85, w - 2.4) + rest(w, d, 9.4, "wall", 3) + gable_house(w, d, 9.4, 3.7)
    g += quad(-0.4, 0.4, 10.2, 11.2, -0.03, "window")
    if not kit.LOW:
        g += join(*[box((0.07, 0.08, 1.1), (s, -0.05, 10.7), 0, W) for s in (-0.4, 0, 0.4)]) + box((1.0, 0.16, 0.07), (0, -0.06, 10.15), 0, "plain:stone")
    return g + chimney(2.0, 7.2, 11.6, 1.7)


def shop_wide():
    w, d = HOUSES["shop wide"]
    f = Front(w, 9.5).shop(-3.05, 3.7, shelves="upper turned").shop(2.75, 4.2, shelves="lower").door(-0.25, 1.15, 2.25)
    for k, x in enumerate(columns(w, 5, 1.3)):
        f.window(x, 3.55 if k == 2 else 3.95, 1.05, 2.2 if k == 2 else 1.75, (2, 4 if k == 2 else 3), shutters=k in (0, 4))
        f.window(x, 7.0, 1.0, 1.5, flowers=k in (1, 3))
    g = f.build() + base(w, d) + fascia(w - 0.15) + awning(2.75, 4.2) + rest(w, d, 9.5, "wall", 3) + eaves_house(w, d, 9.5, 3.7) + balcony(0, 3.52, 2.4)
    for x in (-3.3, 0, 3.3):
        g += dormer(x, 0.95, 10.0)
    return g + chimney(-4.3, 6.4, 12.3, 1.6, 3) + chimney(4.3, 6.4, 12.3, 1.6)


def shop_low():
    w, d = HOUSES["shop low"]
    f = Front(w, 6.5, "clad").shop(-1.0, w - 2.9, shelves="lower turned").door(w / 2 - 1.05, 1.05, 2.2)
    for x in columns(w, 3, 1.6):
        f.window(x, 4.1, 1.15, 1.5, (2, 2), shutters=True)
    g = f.build() + base(w, d) + fascia(w - 0.15) + awning(-1.0, w - 2.8) + rest(w, d, 6.5, "clad", 2) + eaves_house(w, d, 6.5, 3.6, "clad")
    return g + dormer(0, 0.8, 6.95, "clad", 1.6) + chimney(3.0, 6.0, 9.3, 1.5)


def warehouse():
    w, d = HOUSES["warehouse"]
    f = Front(w, 12.4, "masonry")
    for k in range(4):
        z = 0.1 + k * 3.1
        f.hole(0, z, 2.0, 2.5)
        f.put(box((2.0, 0.08, 2.5), (0, 0 if FAR else 0.04 if kit.LOW else 0.14, z + 1.25), 0, "door"))
        for x in (-4.7, -2.9, 2.9, 4.7):
            f.window(x, z + 0.9, 1.0, 1.25, (2, 2), frame="plain:iron")
    g = f.build() + base(w, d) + rest(w, d, 12.4, "masonry", 4, True, True, 1.0, 3.1) + gable_house(w, d, 12.4, 4.4, "masonry", 0.2)
    g += box((0.9, 2.2, 0.9), (0, -0.6, 15.3), 0, "up:drift") + saddle_roof(1.3, 2.6, 0.5, 0.1, 0.1, 0.06, "roof", W).move(0, -0.5, 15.75)
    if not kit.LOW:
        g += stick((0, -1.4, 14.8), (0, -1.4, 2.6), 0.02, "plain:rope", 3) + rod(0.16, 0.12, "x", (0, -1.4, 14.75), 10, 0, "plain:iron") + box((0.10, 0.10, 0.34), (0, -1.4, 2.5), 0, "plain:iron")
        g += join(*[box((w + 0.04, 0.10, 0.14), (0, -0.04, 0.1 + k * 3.1 - 0.12), 0, "plain:stone") for k in range(1, 4)]) + join(*[box((0.08, 0.05, 0.7), (s, -0.03, z), 0, "plain:iron") for s in (-1.6, 1.6, -5.9, 5.9) for z in (5.9, 9.0)])
    return g


def rope_door(wide):
    """Ropes are longer than any room: they leave through the end of the house. Above it one lifts the hemp in."""
    g = Geo()
    for x, z, w, h in ((-0.62, 0.05, 1.20, 2.75), (0.62, 0.05, 1.20, 2.75), (0, 4.05, 1.05, 1.35)):
        g += quad(x - w / 2, x + w / 2, z, z + h, -0.07, "door") if kit.LOW else box((w, 0.10, h), (x, -0.03, z + h / 2), 0, "door")
        if not kit.LOW:
            g += join(*[box((w - 0.1, 0.03, 0.14), (x, -0.09, z + h * k), 0, "door") for k in (0.16, 0.84)])
    frames = [((2.80, 0.14, 0.16), (0, -0.06, 2.88)), ((1.35, 0.14, 0.12), (0, -0.06, 5.46)), ((1.35, 0.20, 0.08), (0, -0.08, 4.01))]
    frames += [((0.16, 0.14, 2.8), (x, -0.06, 1.4)) for x in (-1.32, 1.32)] + [((0.18, 0.12, 4.2), (x, -0.04, 2.1)) for x in (-wide / 2 + 0.07, wide / 2 - 0.07)]
    g += join(*[box(size, at, 0, W) for size, at in frames[:1 if kit.LOW else None]])
    return g if kit.LOW else g + box((0.14, 1.3, 0.16), (0, -0.55, 5.72), 0, "plain:plank") + stick((0, -1.05, 5.70), (0, -1.05, 4.6), 0.018, "plain:rope", 3)


def ropery():
    w, d = HOUSES["ropery"]
    f = Front(w, 4.2, "clad").door(-9.8, 1.2, 2.2, light=False)
    f.hole(0, 0.05, 3.2, 3.0)
    f.put(box((3.2, 0.08, 3.0), (0, 0 if FAR else 0.03 if kit.LOW else 0.12, 1.55), 0, "door"))
    for x in (-7.6, -5.6, -3.6, 3.6, 5.6, 7.6, 9.6):
        f.window(x, 1.25, 1.2, 1.35, (3, 2))
    g = f.build() + base(w, d) + rest(w, d, 4.2, "clad", 1, True, True) + eaves_house(w, d, 4.2, 2.6, "clad")
    if not FAR:
        for s in (-1, 1):
            g += rope_door(d).turn("z", 90 * s).move(s * w / 2, d / 2)
    for x in (-8, 0, 8):
        g += box((1.5, 1.1, 0.7), (x, d / 2, 6.9), 0, "up:drift") + saddle_roof(1.1, 1.5, 0.35, 0.15, 0.15, 0.05, "roof", W).turn("z", 90).move(x, d / 2, 7.25)
    return g


def cottage():
    w, d = HOUSES["cottage"]
    f = Front(w, 3.5, "clad").door(0, 1.05, 2.1, light=False)
    for x in (-2.9, 2.9):
        f.window(x, 0.9, 1.45, 1.4, (3, 2), shutters=True, flowers=True)
    g = f.build() + base(w, d) + rest(w, d, 3.5, "clad", 1, True, True) + eaves_house(w, d, 3.5, 3.5, "clad", 0.45, 0.35)
    g += dormer(-2.3, 0.75, 3.95, "clad", 1.5) + dormer(2.3, 0.75, 3.95, "clad", 1.5) + chimney(3.2, 4.4, 6.3, 1.5)
    g += box((2.6, 1.5, 0.10), (0, -0.75, 2.72), 0, "roof").turn("x", 8, (0, 0, 2.75))
    return g + join(*[box((0.12, 0.12, 3.6), (s, -1.35, 0.85), 0, W) for s in (-1.15, 1.15)]) + box((2.7, 1.6, FOOT), (0, -0.8, -FOOT / 2), 0, "stone:stone")


def villa():
    w, d = HOUSES["villa"]
    f = Front(w, 6.6).door(0.2, 1.15, 2.2)
    for x in (3.0, 4.5):
        f.window(x, 0.75, 1.0, 1.8, (2, 3), shutters=False)
    for x in (0.2, 3.0, 4.5):
        f.window(x, 3.95, 1.0, 1.6, shutters=x < 1, flowers=x < 1)
    g = f.build() + base(w, d) + rest(w, d, 6.6, "wall", 2, True, True) + eaves_house(w, d, 6.6, 3.6, over=0.5, ends=0.4)
    b = Front(2.6, 6.9).window(0, 0.75, 1.7, 1.85, (3, 3)).window(0, 3.95, 1.7, 1.65, (3, 3))  # bay window under a roof of its own
    for i in () if FAR else (-1, -2):
        p = _panes[i]
        _panes[i] = (p[0] - 3.4, p[1] - 1.15, *p[2:])
    bay = b.build() + gable(2.6, 1.5, "wall").move(0, 0, 6.9) + saddle_roof(2.6, 5.0, 1.5, 0.22, 0.2, 0.08, "roof", W).move(0, 2.5, 6.9)
    for s in (-1, 1):
        bay += Front(1.16, 6.9).build().turn("z", 90 * s).move(s * 1.3, 0.58)
    g += bay.move(-3.4, -1.15) + box((2.68, 1.2, FOOT + 0.3), (-3.4, -0.56, 0.15 - FOOT / 2), 0, "stone:stone")
    g += chimney(4.0, 5.0, 9.6, 1.6, 3) + dormer(2.6, 0.7, 7.15)
    if not kit.LOW:
        g += join(*[box((0.30, 0.06, 0.42), (s, -0.02, z), 0, "plain:stone") for s in (-w / 2 + 0.15, w / 2 - 0.15) for z in np.arange(0.5, 6.6, 0.84)])
    return g


def brick_house():
    w, d = HOUSES["brick house"]
    f = Front(w, 6.2, "masonry").door(-3.2, 1.05)
    for x in (-0.9, 1.2, 3.3):
        f.window(x, 0.85, 1.1, 1.5, (2, 2), flowers=x == 1.2)
    for x in columns(w, 4, 1.5):
        f.window(x, 3.8, 1.1, 1.5, (2, 2), shutters=False)
    g = f.build() + base(w, d) + rest(w, d, 6.2, "masonry", 2, True, True) + eaves_house(w, d, 6.2, 3.9, "masonry", 0.4, 0.2)
    return g + chimney(-3.8, 5.2, 9.6, 1.5) + chimney(3.8, 5.2, 9.6, 1.5) + roof_window(0, 1.8, 7.85, 42)


def flats():
    w, d = HOUSES["flats"]
    f = Front(w, 12.9).door(0, 1.6, 2.3)
    cols = columns(w, 6, 1.5)
    for k in range(4):
        z = 0.8 + k * 3.05
        for i, x in enumerate(cols):
            if k == 0 and i in (2, 3):
                continue
            f.window(x, z - (0.6 if k and i in (1, 4) else 0), 1.1, 2.1 if k and i in (1, 4) else 1.55, (2, 3), shutters=i in (0, 5))
    g = f.build() + base(w, d) + rest(w, d, 12.9, "wall", 4, True, True, 0.8, 3.05) + eaves_house(w, d, 12.9, 3.0, over=0.5, ends=0.3)
    for k in (1, 2, 3):
        for i in (1, 4):
            g += balcony(cols[i], 0.2 + k * 3.05 - 0.03, 2.3, 1.1)
    return g + chimney(-5.0, 6.0, 15.0, 1.6, 3) + chimney(5.0, 6.0, 15.0, 1.6, 3) + (Geo() if kit.LOW else box((w, 0.16, 0.22), (0, -0.05, 3.05), 0, W))


# --------------------------------------------------------------------------
# Houses that there is one of


def clock(r, at, face="-y"):
    """A face that has shown ten past four since the lake left. It stands out of its rim so far that neither looks through the other from below."""
    g = lathe([(r, 0), (r, 0.05)], 24, "y", (0, 0, 0), "plain:iron").turn("z", 180) + lathe([(r * 0.88, 0.05), (r * 0.88, 0.17)], 24, "y", (0, 0, 0), "plain:cream").turn("z", 180)
    for k in range(12):
        a = math.radians(30 * k)
        g += box((0.07, 0.05, 0.18 * r), (0, 0, 0), 0, "plain:black").turn("y", 30 * k).move(r * 0.74 * math.sin(a), -0.18, r * 0.74 * math.cos(a))
    for turn, long, wide in ((60, 0.62, 0.08), (125, 0.42, 0.11)):
        g += box((wide * r, 0.05, long * r), (0, -0.20, long * r / 2), 0, "plain:black").turn("y", turn)
    return {"-y": g, "y": g.turn("z", 180), "x": g.turn("z", 90), "-x": g.turn("z", -90)}[face].move(*at)


def cornice(w, d, z, out=0.35):
    return box((w + 2 * out, d + 2 * out, 0.22), (0, d / 2, z + 0.11), 0, "plain:stone") + box((w + out, d + out, 0.18), (0, d / 2, z - 0.09), 0, "plain:stone")


def pillars(xs, h, y=-0.10, z=0.0, r=0.0):
    if r:
        return join(*[lathe([(r * 1.25, 0), (r * 1.25, 0.22), (r, 0.30), (r * 0.86, h - 0.34), (r * 1.2, h - 0.16), (r * 1.2, h)], 8 if kit.LOW else 14, "z", (x, y, z), "plain:stone") for x in xs])
    return join(*[box((0.5, 0.16, h), (x, y, z + h / 2), 0, "plain:stone") for x in xs])


def hip_roof(w, d, z, rise, over=0.4, mat="roof"):
    a, b = w / 2 + over, d / 2 + over
    ridge = max(a - b, 0.01)
    v = [(-a, -b, 0), (a, -b, 0), (a, b, 0), (-a, b, 0), (-ridge, 0, rise), (ridge, 0, rise)]
    g = Geo(v, [(0, 1, 5, 4), (1, 2, 5), (2, 3, 4, 5), (3, 0, 4)], mat) + Geo(v[:4], [(3, 2, 1, 0)], W)  # seen from below, too
    return g.move(0, d / 2, z)


def flag(at, h=5.0, mat="plain:coral"):
    g = rod(0.05, h, "z", (at[0], at[1], at[2] + h / 2), 6, 0, W)
    t = np.linspace(0, 1, 6)
    v = np.concatenate([[(at[0] + 1.9 * x, at[1] + 0.16 * math.sin(6 * x), at[2] + h - 0.15 - z - 0.12 * x) for x in t] for z in (0, 1.15)])
    f = [(i, i + 6, i + 7, i + 1) for i in range(5)]
    return g + Geo(v, f, mat) + Geo(v + (0, 0.01, 0), [q[::-1] for q in f], mat)


def town_hall():
    w, d = MARKS["town hall"]
    f = Front(w, 9.4)
    for x in (-2.6, 0, 2.6):
        f.door(x, 1.6, 2.7, steps=False)
    for x in (-11.6, -9.0, -6.4, 6.4, 9.0, 11.6):
        f.window(x, 1.0, 1.3, 2.3, (2, 4))
    for x in (-11.6, -9.0, -6.4, -2.6, 0, 2.6, 6.4, 9.0, 11.6):
        f.window(x, 5.3, 1.3, 2.5, (2, 4))
    g = f.build() + base(w, d) + rest(w, d, 9.4, "wall", 2, True, True, 1.2, 4.2) + cornice(w, d, 9.4) + hip_roof(w, d, 9.6, 4.0) + pillars((-13.7, -12.9 + 5.1, 12.9 - 5.1, 13.7), 9.3)
    g += pillars((-4.6, -1.55, 1.55, 4.6), 4.6, -2.6, 0, 0.34) + box((10.6, 3.6, 0.5), (0, -1.5, 4.85), 0, "plain:stone") + (railing([(-5.1, -0.1, 5.1), (-5.1, -3.1, 5.1), (5.1, -3.1, 5.1), (5.1, -0.1, 5.1)], 0.95, 0.55, "plain:stone", 0.06, 1) if not kit.LOW else box((10.4, 0.12, 0.95), (0, -3.1, 5.55), 0, "plain:stone"))
    for k in range(5):
        g += box((11.2 + 0.6 * k, 3.6 + 0.34 * k, 0.17 if k < 4 else 1.5), (0, -1.75 - 0.17 * k, -0.085 - 0.17 * k if k < 4 else -1.4), 0, "plain:stone")
    t = 3.6  # tower with the clock
    g += box((t, t, 7.2), (0, 3.0, 13.0), 0, "wall") + box((t + 0.6, t + 0.6, 0.3), (0, 3.0, 16.7), 0, "plain:stone") + join(*[clock(1.15, (x, y, 14.9), face) for x, y, face in ((0, 3.0 - t / 2 - 0.02, "-y"), (t / 2 + 0.02, 3.0, "x"), (-t / 2 - 0.02, 3.0, "-x"), (0, 3.0 + t / 2 + 0.02, "y"))])
    g += pillars((-1.3, 1.3), 2.4, 1.7, 16.8, 0.14) + pillars((-1.3, 1.3), 2.4, 4.3, 16.8, 0.14) + box((3.3, 3.3, 0.22), (0, 3.0, 19.3), 0, "plain:stone") + lathe([(1.6, 0), (1.5, 0.9), (0.9, 1.9), (0.25, 2.5), (0.06, 4.2), (0.0, 4.3)], 8 if kit.LOW else 16, "z", (0, 3.0, 19.4), "copper_old")
    g += lathe([(0.0, 0.9), (0.16, 0.86), (0.30, 0.5), (0.38, 0.1), (0.46, 0.0), (0.36, 0.0)], 12, "z", (0, 3.0, 17.4), "brass")
    g += lettering("TOWN HALL", 0.42, 0.06, "plain:iron").move(0, -3.32, 4.87)
    return g + flag((-8, 1.0, 9.8), 5.5) + flag((8, 1.0, 9.8), 5.5, "plain:teal")


def custom_house():
    w, d = MARKS["custom house"]
    f = Front(w, 8.6, "stone:stone").door(0, 1.7, 2.6)
    for x in (-8.4, -5.6, -2.9, 2.9, 5.6, 8.4):
        f.window(x, 0.95, 1.25, 1.95, (2, 3), frame="plain:navy")
    for x in (-8.4, -5.6, -2.9, 0, 2.9, 5.6, 8.4):
        f.window(x, 5.0, 1.25, 2.1, (2, 3), frame="plain:navy")
    g = f.build() + base(w, d) + rest(w, d, 8.6, "stone:stone", 2, True, True, 0.95, 4.05, (-0.36, -0.12, 0.12, 0.36), (1.25, 2.0)) + cornice(w, d, 8.6) + hip_roof(w, d, 8.8, 3.8)
    g += pillars((-10.2, -4.25, -1.45, 1.45, 4.25, 10.2), 8.5) + gable(9.2, 2.4, "wall").move(0, -0.3, 8.85) + saddle_roof(9.2, 5, 2.4, 0.3, 0.15, 0.14, "roof", "plain:stone").move(0, 2.2, 8.8)
    g += lettering("CUSTOMS", 0.55, 0.06, "plain:iron").move(0, -0.36, 9.25) + lettering("NOTHING", 0.32, 0.05, "plain:iron").move(0, -0.2, 4.68) + lettering("TO DECLARE", 0.32, 0.05, "plain:iron").move(0, -0.2, 4.22)
    for s in (-1, 1):  # who comes along the quay sees its side first
        side = pillars((-6.2, -3.12, 3.12, 6.2), 8.5) + box((d, 0.16, 0.24), (0, -0.04, 4.15), 0, "plain:stone")
        g += side.turn("z", 90 * s).move(s * w / 2, d / 2)
    return g + chimney(-7, 8, 11.5, 1.6, 3) + chimney(7, 8, 11.5, 1.6, 3) + flag((0, 2.0, 11.3), 5.0, "plain:navy")


def hotel():
    w, d = MARKS["hotel"]
    f = Front(w, 12.6).door(0, 1.9, 2.5)
    cols = columns(w, 9, 1.5)
    for k in range(4):
        for i, x in enumerate(cols):
            if k or i != 4:
                f.window(x, 0.55 + 3.1 * k, 1.15, 2.05, (2, 3), shutters=k > 0 and i % 2 == 0)
    g = f.build() + base(w, d) + rest(w, d, 12.6, "wall", 4, True, True, 0.8, 3.1) + cornice(w, d, 12.6) + hip_roof(w, d, 12.8, 3.4)
    for k in (1, 2, 3):
        g += balcony(0, 0.5 + 3.1 * k, w - 5.6 if k < 3 else 3.0, 1.3)
    g += pillars(np.linspace(-9.4, 9.4, 7), 3.3, -1.15, 0, 0.12) + box((w - 5.2, 3.4, 0.16), (0, -1.2, -0.05), 0, "plain:stone") + box((w - 5.2, 3.4, 1.4), (0, -1.2, -0.8), 0, "stone:stone")
    g += lettering("HOTEL WATERFRONT", 1.25, 0.14, "plain:coral", 0.03).move(0, 0.2, 14.9) + join(*[box((0.09, 0.09, 1.7), (x, 0.35, 13.7), 0, "plain:iron") for x in np.linspace(-7, 7, 8)]) + box((15, 0.08, 0.08), (0, 0.35, 14.2), 0, "plain:iron")
    return g + chimney(-9, 8, 15.0, 1.6, 3) + chimney(9, 8, 15.0, 1.6, 3)


def motors():
    w, d = MARKS["motors"]
    f = Front(w, 6.4).shop(-5.6, 8.4, 0.2, 3.0).shop(3.0, 6.6, 0.2, 3.0, "lower")
    f.hole(9.0, 0.02, 3.2, 3.1)
    f.put(box((3.2, 0.08, 3.1), (9.0, 0.04 if kit.LOW else 0.13, 1.57), 0, "door"))
    g = f.build() + base(w, d) + rest(w, d, 6.4, "wall", 1, True, True, 2.2) + box((w + 0.3, d + 0.3, 0.5), (0, d / 2, 6.55), 0, W) + box((w - 0.4, d - 0.4, 0.06), (0, d / 2, 6.80), 0, "cast:slate")
    g += box((w, 0.30, 1.1), (0, -0.14, 4.6), 0, "door") + lettering("HALVORN MOTORS", 0.62, 0.08, W, 0.03).move(0, -0.34, 4.6) + box((w * 0.8, 1.8, 0.16), (-1.5, -0.9, 3.62), 0, W)
    g += box((0.5, 3.2, 7.6), (-w / 2 + 0.6, 1.0, 7.0), 0, "door") + lettering("A CAR.", 0.5, 0.06, W).turn("z", -90).move(-w / 2 + 0.33, 1.0, 9.6)
    return g


def ferry_office():
    """Tickets are still sold; the timetable is a matter of faith."""
    w, d = MARKS["ferry office"]
    f = Front(w, 3.4, "clad").door(3.2, 1.0, 2.1).window(-0.2, 1.0, 2.0, 1.2, (4, 1)).window(-3.0, 0.95, 1.1, 1.35, (2, 2), shutters=True)
    g = f.build() + base(w, d) + rest(w, d, 3.4, "clad", 1, True, True) + hip_roof(w, d, 3.4, 2.3, 0.9)
    g += box((2.3, 0.5, 0.08), (-0.2, -0.28, 1.0), 0, "plain:plank") + lathe([(0.9, 0), (0.9, 1.3), (1.05, 1.35), (0.0, 2.3)], 6 if kit.LOW else 10, "z", (0, d / 2, 5.1), "clad") + rod(0.05, 2.6, "z", (0, d / 2, 8.3), 5, 0, W)
    return g + flag((0, d / 2, 8.2), 2.6, "plain:navy") + chimney(3.0, 4.6, 4.9, 1.0, 1)


def lattice(a, b, wide, tall, bays, r=0.05):
    """Four bars with a zigzag between them, narrower towards the end."""
    a, b = np.array(a, float), np.array(b, float)
    t = unit(b - a)
    side = unit(np.cross(t, (0, 0, 1)))
    up = np.cross(side, t)
    rim = lambda s, k: a + (b - a) * s + side * (wide * (1 - 0.7 * s) / 2 * k[0]) + up * (tall * (1 - 0.6 * s) / 2 * k[1])  # noqa: E731
    ks = ((-1, -1), (1, -1), (1, 1), (-1, 1))
    g = [stick(rim(0, k), rim(1, k), r * (2 if kit.LOW else 1), "plain:teal") for k in ks]
    for i in range(0 if kit.LOW else bays):
        for k, m in zip(ks, ks[1:] + ks[:1]):
            g.append(stick(rim(i / bays, k if i % 2 else m), rim((i + 1) / bays, m if i % 2 else k), r * 0.55, "plain:teal", 3))
    return join(*g)


def crane():
    """Portal on rails, high enough for a train that never came. The jib is a thing of its own."""
    g = Geo()
    for x in (-3.4, 3.4):
        for y in (-3.0, 3.0):
            g += stick((x, y, 0.7), (x * 0.52, y * 0.52, 8.2), 0.20, "plain:teal") + box((0.5, 1.5, 0.45), (x, y, 0.62), 0, "plain:navy")
            if not kit.LOW:
                g += both(rod(0.24, 0.14, "x", (0, 0, 0), 10, 0, "plain:iron")).move(x, y - 0.45, 0.24) + rod(0.24, 0.14, "x", (x, y + 0.45, 0.24), 10, 0, "plain:iron")
        g += stick((x, -3, 0.9), (x, 3, 0.9), 0.12, "plain:teal") + stick((x * 0.86, -2.6, 2.6), (x * 0.66, 1.95, 6.2), 0.07, "plain:teal") + stick((x * 0.86, 2.6, 2.6), (x * 0.66, -1.95, 6.2), 0.07, "plain:teal")
    return g + box((4.6, 4.2, 0.30), (0, 0, 8.3), 0, "plain:navy") + rod(1.3, 0.5, "z", (0, 0, 8.7), 8 if kit.LOW else 16, 0, "plain:iron")


def crane_jib():
    f = Front(2.4, 2.3, "up:cream").window(0, 0.7, 1.7, 1.2, (3, 1), lit=False)
    g = f.build().move(0, -1.6, 0.15) + box((2.4, 3.4, 2.3), (0, 0.12, 1.30), 0, "up:cream") + hip_roof(2.5, 3.5, 2.45, 0.6, 0.15, "plain:slate").move(0, -1.7) + box((2.2, 1.6, 1.5), (0, 2.6, 1.0), 0, "plain:iron")
    tip = np.array((0, -13.5, 11.0))
    g += lattice((0, -1.4, 1.6), tip, 1.7, 1.3, 12, 0.06) + stick((0, 0.8, 2.4), (0, 0.3, 6.6), 0.10, "plain:teal") + stick((0, 0.3, 6.6), tip, 0.025, "plain:iron", 3) + stick((0, 0.3, 6.6), (0, 3.0, 1.7), 0.03, "plain:iron", 3)
    g += stick(tip, tip - (0, 0, 9.0), 0.025, "plain:iron", 3) + box((0.34, 0.34, 0.5), tip - (0, 0, 9.1), 0, "plain:mustard")
    return g + (Geo() if kit.LOW else torus(0.20, 0.05, "x", tip - (0, 0, 9.55), 10, "plain:iron"))


def steps():
    """Thirty steps up to the chapel, between walls on which one may sit."""
    g = Geo()
    n, rise, run = 30, 5.0 / 30, 0.36
    for k in range(0, n, 3 if kit.LOW else 1):
        s = 3 if kit.LOW else 1
        g += box((8.0, run * s + 0.02, rise * s + 0.9), (0, run * (k + s / 2), rise * (k + s) - (rise * s + 0.9) / 2), 0, "plain:stone")
        g += quad(-4, 4, rise * (k + s) - 0.055 * s, rise * (k + s) - 0.012 * s, run * k - 0.014, "plain:slate")  # without the shade below their edges they would look like a slide
    for s in (-1, 1):
        g += prism([(-0.3, -0.9), (n * run + 0.2, 3.9), (n * run + 0.2, 5.9), (-0.3, 0.9)], 0.5, "x", (s * 4.2, 0, 0), 0, "stone:stone")
        g += prism([(-0.4, 0.9), (n * run + 0.3, 5.9), (n * run + 0.3, 6.02), (-0.4, 1.02)], 0.66, "x", (s * 4.2, 0, 0), 0, "plain:stone")
    return g


def churchyard():
    """Grass for those who lie at the chapel, and slabs left free for those who come to see them."""
    g = Geo()
    for x0, x1, y0, y1 in ((-12.3, -1.9, -10.8, -7.4), (1.9, 12.3, -10.8, -7.4), (-12.3, 12.3, -7.4, 10.8)):
        g += box((x1 - x0, y1 - y0, 0.10), ((x0 + x1) / 2, (y0 + y1) / 2, -0.005), 0, "plaster:moss")
    return g


def gate():
    """The lock gates, shut in good order when there was nothing left to keep out."""
    g = Geo()
    for s in (-1, 1):
        leaf = box((5.4, 0.45, 5.6), (2.7, 0, 2.8), 0, "up:drift")
        if not kit.LOW:
            leaf += join(*[box((5.4, 0.16, 0.26), (2.7, -0.28, z), 0, "plain:plank") for z in np.arange(0.5, 5.6, 0.85)]) + join(*[box((0.10, 0.62, 5.2), (x, 0, 2.7), 0, "plain:iron") for x in (0.5, 2.7, 4.9)])
        g += (leaf.turn("z", -14) if s < 0 else leaf.turn("z", -14).mirror()).move(-s * 0 + (-5.3 if s < 0 else 5.3), 0)
    return g + box((11.6, 1.0, 0.25), (0, 0.4, 5.75), 0, "plain:plank") + both(box((1.3, 2.2, 6.6), (6.1, 0.3, 3.0), 0, "stone:stone"))


# --------------------------------------------------------------------------


def windows():
    """Windows as they look from afar."""
    p = Prints("panes", 512, 0.35)
    for cols, rows in ((2, 2), (2, 3), (2, 4), (3, 1), (3, 2), (3, 3), (4, 1)):
        w, h = 40 * cols + 20, 40 * rows + 20
        s = Sheet(w, h, (0.93, 0.91, 0.85))
        for i in range(cols):
            for j in range(rows):
                t = (j + 0.5) / rows  # the sky above, the street below
                s.rect(8 + i * (w - 14) / cols, 8 + j * (h - 14) / rows, (w - 14) / cols - 5, (h - 14) / rows - 5, tuple(np.array((0.34, 0.42, 0.46)) * (1 - t) + np.array((0.13, 0.16, 0.18)) * t))
        for side in (0, 1):  # curtains
            s.shape([(8 + side * (w - 16), 8), (w * (0.30 + 0.40 * side), 8), (w * (0.16 + 0.68 * side), h - 8), (8 + side * (w - 16), h - 8)], (0.85, 0.82, 0.74), 0.28)
        p.add(f"{cols}x{rows}", s)
    p.finish()


def goods():
    """What lies in the shop windows has a picture of its own at each house; this is only the first of them."""
    p = Prints("goods")
    for name, (from_, to) in (("upper", UPPER), ("lower", LOWER)):
        p.places |= {name: np.array((0, from_, 1, to)), f"{name} turned": np.array((1, from_, 0, to))}
    textured("goods", window("tock").pixels(), 0.5)
    del artkit.TEXTURED["goods"]


def slots():
    """Materials for all that has another colour on each house."""
    for name, picture in SLOTS.items():
        base_ = f"surface {picture}"
        kit.paint(f"{picture}:white")
        tinted(name, base_, (1, 1, 1))
        assert base_ in __import__("bpy").data.materials
    artkit.MATERIALS["shop_glass"] = ((0.10, 0.13, 0.13), 0, 0.04, 0.12, 0)


BUILDERS = {
    "narrow gable": narrow_gable, "step gable": step_gable, "tall house": tall_house, "dormer house": dormer_house, "shop gable": shop_gable, "shop wide": shop_wide, "shop low": shop_low, "warehouse": warehouse,
    "ropery": ropery, "cottage": cottage, "villa": villa, "brick house": brick_house, "flats": flats, "town hall": town_hall, "custom house": custom_house, "hotel": hotel, "motors": motors, "ferry office": ferry_office,
    "crane": crane, "crane jib": crane_jib, "steps": steps, "gate": gate, "churchyard": churchyard
}


def shape(name):
    """The house, with its panes noted."""
    _panes.clear()
    _smokes.clear()
    g = BUILDERS[name]()
    panes[name], smokes[name] = list(_panes), list(_smokes)
    if name in HOUSES or name in MARKS:  # below the roof all is solid
        w, d = {**HOUSES, **MARKS}[name]
        back = g.v[(np.abs(g.v[:, 1] - d) < 0.01) & (np.abs(np.abs(g.v[:, 0]) - w / 2) < 0.01)]
        eaves[name] = round(float(back[:, 2].max()), 2)
    return g


def write(folder, file, names, low, draft=False, far=False):
    """The near version, the simple one or the one near the horizon."""
    global FAR
    import bpy

    FAR, kit.LOW, shapes.DETAIL = far, low, 0.5 if low else 1.0
    clean_scene()
    Prints.all.clear()
    artkit.TEXTURED.clear()
    goods()
    windows()
    slots()
    made = []
    for k, name in enumerate(names):
        o = thing(name, shape(name), fine=3.0, kind="house")
        w, d = {**HOUSES, **MARKS}.get(name, (0, 0))
        top = max(p[2] for p in o.bound_box)
        if name == "crane" and not low:
            for k, (x, y) in enumerate(((-3.4, -3), (3.4, -3), (-3.4, 3), (3.4, 3))):
                solid(o, (x - 0.35, y - 0.8, 0), (x + 0.35, y + 0.8, 2.4), f"crane.solid {k}" if k else None)
        if w and not low:
            solid(o, (-w / 2, 0, -FOOT), (w / 2, d, top * 0.8))
            if name == "town hall":
                solid(o, (-5.6, -3.5, -FOOT), (5.6, 0, 0), f"{name}.solid 1")
            if name == "hotel":
                solid(o, (-9.9, -2.9, -FOOT), (9.9, 0, 0.03), f"{name}.solid 1")
        o.location = (60.0 * len(made), 0, 0)
        made.append(o)
        print(f"  {name}: {triangle_count([o])} triangles, {len(o.data.materials)} materials")
    if not draft:
        shade(made, 2.4, 10 if low else 20)
    bpy.context.scene["radius"] = 4.5  # they turn simple a little earlier than their size asks for, since there are so many
    path = Path(folder) / f"{file}{'.far' if far else '.low' if low else ''}.glb"
    export(path, export_image_format="JPEG")
    if low:
        slim(path, pictures=False)
    print(path.name, round(os.path.getsize(path) / 1e6, 2), "MB", flush=True)
    FAR, kit.LOW, shapes.DETAIL = False, False, 1.0


def main():
    args = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
    folder = next((a for a in args if not a.startswith("--")), ".")
    for file, names in (("town_houses", HOUSES), ("town_marks", (*MARKS, *OTHERS))):
        for low in (False, True):
            write(folder, file, names, low, "--draft" in args)
    write(folder, "town_houses", HOUSES, True, True, True)


if __name__ == "__main__":
    main()
