"""Leaves, needles and blades as pictures to be cut out, and the shapes that carry them.

    blender -b -P leaves.py -- folder

Writes leaves.png. content/materials/leaves.jsonc lays it over the material "leaves" of all plants.
"""
import math
import os
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from shapes import Geo, join, unit  # noqa: E402

WIDE, HIGH, CELL = 1024, 1280, 256
# Where each sort lies: column, row from the top, how many cells wide and high.
CELLS = {"lime": (0, 0, 1, 1), "lime2": (1, 0, 1, 1), "maple": (2, 0, 1, 1), "gold": (3, 0, 1, 1), "poplar": (0, 1, 1, 1), "pine": (1, 1, 1, 1), "sage": (2, 1, 1, 1), "heath": (3, 1, 1, 1),
         "dry": (0, 2, 2, 1), "green": (2, 2, 2, 1), "reed": (0, 3, 2, 1), "ivy": (2, 3, 1, 1), "flowers": (3, 3, 1, 1),
         "bark": (0, 4, 1, 1), "net": (1, 4, 2, 1), "colours": (3, 4, 1, 1)}
# Single colours for what is solid below the leaves.
COLOURS = {"lime": (0.25, 0.34, 0.12), "lime2": (0.34, 0.41, 0.15), "maple": (0.17, 0.26, 0.11), "gold": (0.52, 0.34, 0.10), "poplar": (0.28, 0.37, 0.13), "pine": (0.17, 0.29, 0.16), "sage": (0.33, 0.37, 0.22), "heath": (0.34, 0.33, 0.24),
           "reed": (0.62, 0.56, 0.30), "dry": (0.80, 0.70, 0.42), "green": (0.48, 0.55, 0.26), "head": (0.42, 0.27, 0.15), "wood": (0.42, 0.31, 0.22)}

# Those of single blades, from their feet to their tips; they lie behind the single colours.
BLADES = {"straw": ((0.66, 0.53, 0.31), (0.97, 0.86, 0.55)), "meadow": ((0.46, 0.49, 0.22), (0.84, 0.84, 0.44)), "rush": ((0.44, 0.46, 0.24), (0.80, 0.74, 0.42))}


class Sheet:
    def __init__(self):
        self.rgb, self.a = np.zeros((HIGH, WIDE, 3)), np.zeros((HIGH, WIDE))

    def stamp(self, cell, x, y, turn, long, wide, colour, point=1.0, rib=0.10):
        """One leaf in pixels of its cell, from its stalk; the later ones lie on top."""
        c, r, w, h = CELLS[cell]
        k = int(long + 3)
        cx, cy = x + math.cos(turn) * long / 2, y + math.sin(turn) * long / 2
        i0, i1, j0, j1 = max(2, int(cy - k)), min(h * CELL - 2, int(cy + k)), max(2, int(cx - k)), min(w * CELL - 2, int(cx + k))
        if i0 >= i1 or j0 >= j1:
            return
        i, j = np.mgrid[i0:i1, j0:j1]
        u = ((j - x) * math.cos(turn) + (i - y) * math.sin(turn)) / long
        v = ((i - y) * math.cos(turn) - (j - x) * math.sin(turn)) / wide
        half = np.where((u > 0) & (u < 1), np.abs(np.sin(np.pi * np.clip(u, 0, 1)**(0.5 + 0.35 * point)))**0.8, -1)
        share = np.clip((half - np.abs(v) * 2) * wide / 2 + 0.5, 0, 1)
        shade = 1 + 0.16 * np.sign(v) * np.minimum(np.abs(v) * 4, 1) - rib * np.exp(-(v / 0.10)**2)
        at = np.s_[r * CELL + i0:r * CELL + i1, c * CELL + j0:c * CELL + j1]
        self.rgb[at] = self.rgb[at] * (1 - share[..., None]) + (np.array(colour) * shade[..., None]) * share[..., None]
        self.a[at] = np.maximum(self.a[at], share)

    def foliage(self, cell, colours, count, long, wide, seed, ragged=0.92):
        """A twig full of leaves, with gaps at its edge."""
        rng = np.random.default_rng(seed)
        for k in range(count):
            t = k / count
            r = CELL * 0.5 * ragged * rng.uniform(0.0, 1)**0.62
            a = rng.uniform(0, 2 * math.pi)
            x, y = CELL / 2 + r * math.cos(a) * 0.86, CELL / 2 + r * math.sin(a) * 0.86
            # Alike all over, or each picture would be seen as a ball of its own.
            light = (0.70 + 0.26 * t) * rng.uniform(0.78, 1.20)
            n = long * rng.uniform(0.7, 1.15)
            turn = a + rng.normal(0, 0.8)
            self.stamp(cell, x - math.cos(turn) * n * 0.5, y - math.sin(turn) * n * 0.5, turn, n, wide * n / long, np.array(colours[rng.integers(len(colours))]) * light)

    def blades(self, cell, colours, count, tall, wide, seed, heads=None, fan=0.0):
        """Side by side, or spread like a fan from a narrow foot; the later ones stand before the others, so they end lower."""
        rng = np.random.default_rng(seed)
        _, _, w, h = CELLS[cell]
        for k in range(count):
            t = k / count
            x, lean = rng.uniform(0.08, 0.92) * w * CELL, rng.normal(0, 0.22)
            high = tall * h * CELL * rng.uniform(0.45, 1.0) * (1 - 0.25 * t) * (1 - 0.8 * abs(x / (w * CELL) - 0.5)**2)
            colour = np.array(colours[rng.integers(len(colours))]) * (0.74 + 0.34 * t) * rng.uniform(0.88, 1.12)
            steps, at, turn = 5, np.array((x, h * CELL - 3.0)), -math.pi / 2 + lean * 0.4
            if fan:
                side = 2 * x / (w * CELL) - 1
                at = np.array(((1 + side * (1 - fan)) * w * CELL / 2, h * CELL - 4 - 40 * (1 - t) * math.sqrt(1 - side**2) - 12 * rng.random()))
                high, lean = high * (1 - 0.2 * side**2), lean * 0.5 + 0.34 * side
                turn = -math.pi / 2 + lean * 0.5
            for s in range(steps):
                size = wide * (1 - 0.8 * s / steps)
                self.stroke(cell, at, turn, high / steps, size, size * (1 - 0.8 / steps), colour * (0.70 + 0.38 * s / steps))
                at = at + high / steps * np.array((math.cos(turn), math.sin(turn)))
                turn += lean * 0.45
            if heads is not None and rng.random() < 0.45:
                self.stamp(cell, *at, turn, high * 0.16, 7, np.array(heads) * rng.uniform(0.85, 1.15), 0.3, 0)

    def stroke(self, cell, at, turn, long, wide, end, colour):
        c, r, w, h = CELLS[cell]
        a, b = at, at + long * np.array((math.cos(turn), math.sin(turn)))
        i0, i1 = max(2, int(min(a[1], b[1]) - wide - 1)), min(h * CELL - 1, int(max(a[1], b[1]) + wide + 2))
        j0, j1 = max(2, int(min(a[0], b[0]) - wide - 1)), min(w * CELL - 2, int(max(a[0], b[0]) + wide + 2))
        if i0 >= i1 or j0 >= j1:
            return
        i, j = np.mgrid[i0:i1, j0:j1]
        u = np.clip(((j - a[0]) * math.cos(turn) + (i - a[1]) * math.sin(turn)) / long, 0, 1)
        off = np.hypot(j - a[0] - u * long * math.cos(turn), i - a[1] - u * long * math.sin(turn))
        share = np.clip((wide + (end - wide) * u) / 2 - off + 0.5, 0, 1)
        s = np.s_[r * CELL + i0:r * CELL + i1, c * CELL + j0:c * CELL + j1]
        self.rgb[s] = self.rgb[s] * (1 - share[..., None]) + colour * share[..., None]
        self.a[s] = np.maximum(self.a[s], share)

    def filled(self):
        """Colours run on below what is cut out, or edges would be dark from afar."""
        rgb, a = self.rgb.copy(), self.a.copy()
        for c, r, w, h in CELLS.values():
            s = np.s_[r * CELL:(r + h) * CELL, c * CELL:(c + w) * CELL]
            mean = (self.rgb[s] * self.a[s][..., None]).sum((0, 1)) / max(self.a[s].sum(), 1)
            rgb[s] = np.where(a[s][..., None] > 0.02, rgb[s], mean)
        return rgb, a


def draw():
    s = Sheet()
    s.foliage("lime", ((0.37, 0.49, 0.20), (0.45, 0.55, 0.24), (0.31, 0.43, 0.18)), 430, 23, 15, 1)
    s.foliage("lime2", ((0.47, 0.55, 0.24), (0.54, 0.60, 0.29), (0.39, 0.50, 0.22)), 430, 22, 14, 2)
    s.foliage("maple", ((0.27, 0.40, 0.18), (0.34, 0.46, 0.21), (0.23, 0.35, 0.16)), 390, 25, 18, 3)
    s.foliage("gold", ((0.80, 0.55, 0.18), (0.86, 0.64, 0.24), (0.70, 0.42, 0.14)), 410, 23, 16, 4)
    s.foliage("poplar", ((0.44, 0.55, 0.19), (0.56, 0.63, 0.25), (0.36, 0.47, 0.18)), 300, 24, 18, 5)
    s.foliage("pine", ((0.27, 0.43, 0.23), (0.35, 0.50, 0.27), (0.23, 0.37, 0.21)), 620, 46, 4.5, 6)
    s.foliage("sage", ((0.52, 0.56, 0.36), (0.62, 0.64, 0.42), (0.42, 0.48, 0.30)), 330, 24, 8, 7)
    s.foliage("heath", ((0.48, 0.50, 0.30), (0.70, 0.44, 0.52), (0.60, 0.38, 0.50)), 420, 17, 8, 8)
    s.foliage("ivy", ((0.20, 0.34, 0.14), (0.28, 0.43, 0.17), (0.24, 0.38, 0.16)), 260, 32, 26, 9, 1.0)
    s.foliage("flowers", ((0.28, 0.44, 0.18), (0.34, 0.50, 0.20)), 210, 30, 13, 10)
    rng = np.random.default_rng(11)
    for _ in range(46):  # blossoms of five petals
        a, r = rng.uniform(0, 6.3), CELL * 0.40 * math.sqrt(rng.random())
        x, y, hue = CELL / 2 + r * math.cos(a), CELL / 2 + r * math.sin(a) * 0.9 - 8, ((0.93, 0.36, 0.30), (0.97, 0.80, 0.30), (0.96, 0.66, 0.72), (0.97, 0.94, 0.88))[rng.integers(4)]
        for p in range(5):
            s.stamp("flowers", x, y, 1.257 * p + a, 11, 9, hue, 0.3, 0.2)
    s.blades("dry", ((0.86, 0.74, 0.44), (0.78, 0.66, 0.38), (0.92, 0.82, 0.54), (0.62, 0.60, 0.32)), 210, 0.94, 5.0, 12, (0.74, 0.56, 0.32))
    s.blades("green", ((0.50, 0.58, 0.24), (0.60, 0.64, 0.30), (0.74, 0.70, 0.38), (0.42, 0.52, 0.22)), 230, 0.86, 5.0, 13)
    s.blades("reed", ((0.66, 0.62, 0.32), (0.56, 0.58, 0.28), (0.80, 0.70, 0.42)), 170, 0.86, 6.0, 14, (0.42, 0.27, 0.15), 0.48)
    s.rgb = np.clip(s.rgb, 0, 1)**0.82  # drawn as leaves are in their shade
    solid(s)
    return s.filled()


def solid(s):
    """Bark, a fishing net, and the single colours."""
    from artkit import cloud

    y, x = np.mgrid[0:CELL, 0:CELL] / CELL
    ribs = cloud(CELL, 1.0, 21, 0.16)
    at = np.s_[4 * CELL:5 * CELL, 0:CELL]
    s.rgb[at] = (0.72 + 0.9 * (ribs - 0.5) + 0.35 * (cloud(CELL, 0.6, 22, 0.4) - 0.5))[..., None] * np.array((0.47, 0.36, 0.27))
    s.a[at] = 1
    y, x = np.mgrid[0:CELL, 0:2 * CELL] / 21.3
    sag = 0.22 * np.sin(x * 0.55) + 0.2 * np.sin(y * 0.8 + x * 0.3)
    off = np.minimum(np.abs((x + y + sag) % 1 - 0.5), np.abs((x - y + sag) % 1 - 0.5)) * 21.3 / 1.414
    at = np.s_[4 * CELL:5 * CELL, CELL:3 * CELL]
    s.a[at] = np.clip(2.1 - off, 0, 1)
    s.rgb[at] = np.array((0.23, 0.45, 0.43)) * (0.8 + 0.4 * cloud(2 * CELL, 0.6, 23)[:CELL, :, None])
    for k, colour in enumerate(COLOURS.values()):
        j, i = 3 * CELL + k % 4 * 64, 4 * CELL + k // 4 * 64
        s.rgb[i:i + 64, j:j + 64], s.a[i:i + 64, j:j + 64] = np.array(colour)**0.78, 1
    for k, (foot, tip) in enumerate(BLADES.values(), len(COLOURS)):
        j, i, up = 3 * CELL + k % 4 * 64, 4 * CELL + k // 4 * 64, np.linspace(1, 0, 64)[:, None, None]
        s.rgb[i:i + 64, j:j + 64], s.a[i:i + 64, j:j + 64] = np.array(foot) * (1 - up) + np.array(tip) * up, 1


def coloured(geo, sort, mat="tree"):
    """A solid shape in one of the single colours."""
    k = list(COLOURS).index(sort)
    place = ((3 * CELL + k % 4 * 64 + 32) / WIDE, 1 - (4 * CELL + k // 4 * 64 + 32) / HIGH)
    geo.m = [mat] * len(geo.f)
    geo.uv = {i: np.tile(place, (len(f), 1)) for i, f in enumerate(geo.f)}
    return geo


def leafy(clump, sort):
    """A solid crown painted with leaves: slow machines show nothing else of it."""
    c, r, _, _ = CELLS[sort]
    clump.m = ["tree"] * len(clump.f)
    # Its middle, where no gaps are.
    clump.uv = {i: np.column_stack([(c + 0.5 + 0.66 * (uv[:, 0] - 0.5)) * CELL / WIDE, 1 - (r + 0.5 + 0.66 * (uv[:, 1] - 0.5)) * CELL / HIGH]) for i, uv in clump.uv.items()}
    return clump


def barked(geo, tall):
    """Bark once round the trunk, and as often upwards as the picture is high."""
    x0, y0 = corners("bark", 3)[0]
    x1, y1 = corners("bark", 3)[2]
    geo.m = ["tree"] * len(geo.f)
    for i, f in enumerate(geo.f):
        p = geo.v[list(f)]
        a = (np.arctan2(p[:, 1] - p[:, 1].mean() * 0, p[:, 0]) / (2 * math.pi)) % 1
        if np.ptp(a) > 0.5:
            a = np.where(a < 0.5, a + 1, a)
        geo.uv[i] = np.column_stack([x0 + (x1 - x0) * np.clip(a * 0.8, 0, 1), y0 + (y1 - y0) * np.clip(p[:, 2] / tall, 0, 1)])
    return geo


def corners(cell, inset=2.0):
    """Of a sort's picture, counter-clockwise from the lower left."""
    c, r, w, h = CELLS[cell]
    x0, x1 = (c * CELL + inset) / WIDE, ((c + w) * CELL - inset) / WIDE
    y0, y1 = 1 - ((r + h) * CELL - 1) / HIGH, 1 - (r * CELL + inset) / HIGH
    return np.array([(x0, y0), (x1, y0), (x1, y1), (x0, y1)])


def twigs(centre, size, count, seed, cells, large=0.5, lift=0.15, lower=-0.75):
    """Pictures of leaves all round a crown, each looking outwards more or less; lit as one soft whole."""
    rng = np.random.default_rng(seed)
    centre, size, out = np.array(centre, float), np.array(size, float), []
    for k in range(count):
        z = lower + (1 - lower) * (k + 0.5) / count
        a = 2.39996 * k + rng.uniform(-0.3, 0.3)
        way = np.array((math.sqrt(max(0, 1 - z * z)) * math.cos(a), math.sqrt(max(0, 1 - z * z)) * math.sin(a), z))
        at = centre + way * size * rng.uniform(0.80, 1.02)
        look = unit(way + rng.normal(0, 0.42, 3))
        side = unit(np.cross(look, rng.normal(0, 1, 3)))
        up = np.cross(look, side)
        s = large * float(np.mean(size)) * rng.uniform(0.8, 1.25)
        v = [at + (-side - up) * s, at + (side - up) * s, at + (side + up) * s, at + (-side + up) * s]
        n = unit((np.array(v) - centre) / size + (0, 0, lift))
        g = Geo(v, [(0, 1, 2, 3)], "leaves", [n])
        g.uv = {0: corners(cells[k % len(cells)], 4)}
        out.append(g)
    return join(*out)


def sheaf(cell, tall, wide, seed, count=3, bow=0.18, lean=0.0, foot=1.0):
    """Upright pictures of blades that cross one another and bow outwards; lit like the ground they grow on. The foot is a share of their width."""
    rng = np.random.default_rng(seed)
    out, uv = [], corners(cell)
    for k in range(count):
        a = math.pi * (k + rng.uniform(-0.2, 0.2)) / count
        d, off = np.array((math.cos(a), math.sin(a), 0)), np.array((-math.sin(a), math.cos(a), 0)) * wide * rng.uniform(-0.22, 0.22)
        w, h, b = wide / 2 * rng.uniform(0.85, 1.15), tall * rng.uniform(0.85, 1.1), np.array((-d[1], d[0], 0)) * bow * tall * (1 if k % 2 else -1)
        v = [off - d * w * foot - (0, 0, 0.04), off + d * w * foot - (0, 0, 0.04), off + d * w * 1.1 + b + (lean, 0, h), off - d * w * 1.1 + b + (lean, 0, h)]
        g = Geo(v, [(0, 1, 2, 3)], "leaves", [np.tile((0, 0, 1.0), (4, 1))])
        g.uv = {0: uv}
        out.append(g)
    return join(*out)


def tuft(sort, tall, wide, seed, count, thick=0.03, bent=0, spread=1.0):
    """Single blades that lean outwards, shorter towards the rim; the first ones bow. They are drawn from both sides."""
    rng = np.random.default_rng(seed)
    k = len(COLOURS) + list(BLADES).index(sort)
    left, right = ((3 * CELL + k % 4 * 64 + x) / WIDE for x in (12, 52))
    foot, tip = (1 - (4 * CELL + k // 4 * 64 + y) / HIGH for y in (60, 4))
    out = []
    for i in range(count):
        a, r = 2.39996 * i + rng.uniform(-0.5, 0.5), math.sqrt((i + 0.5) / count) * rng.uniform(0.7, 1.1)
        d, s = np.array((math.cos(a), math.sin(a), 0)), np.array((-math.sin(a), math.cos(a), 0))
        s = unit(s + d * rng.uniform(-0.8, 0.8)) * thick / 2 * rng.uniform(0.8, 1.2)
        at = d * r * wide / 2 + (0, 0, -0.06)
        high = tall * (1.08 - 0.55 * r**2) * rng.uniform(0.75, 1.15)
        top = at + d * high * spread * rng.uniform(0.15, 0.35 + 0.35 * r) + rng.normal(0, 0.06, 3) * high * (1, 1, 0) + (0, 0, high + 0.06)
        if i < bent:
            m = at + (top - at) * (0.42, 0.42, 0.66)
            over = top + d * high * 0.22 * spread - (0, 0, high * 0.10 * spread)
            g, high_ = Geo([at - s, at + s, m + s * 0.8, m - s * 0.8, over], [(0, 1, 2, 3), (3, 2, 4)], "blades", [np.tile((0, 0, 1.0), (n, 1)) for n in (4, 3)]), foot + (tip - foot) * 0.62
            g.uv = {0: np.array([(left, foot), (right, foot), (right, high_), (left, high_)]), 1: np.array([(left, high_), (right, high_), ((left + right) / 2, tip)])}
        else:
            g = Geo([at - s, at + s, top], [(0, 1, 2)], "blades", [np.tile((0, 0, 1.0), (3, 1))])
            g.uv = {0: np.array([(left, foot), (right, foot), ((left + right) / 2, tip)])}
        out.append(g)
    return join(*out)


def main():
    from land_terrain import write_png

    folder = Path(sys.argv[sys.argv.index("--") + 1] if "--" in sys.argv else ".")
    rgb, a = draw()
    # Few steps of colour make a small file.
    rgb = np.round(np.clip(rgb, 0, 1) * 31) / 31
    a = np.round(a * 7) / 7
    write_png(folder / "leaves.png", (np.dstack([rgb, a])[::-1] * 255 + 0.5).astype(np.uint8))
    print("leaves.png", os.path.getsize(folder / "leaves.png") // 1024, "KB")


if __name__ == "__main__":
    main()
