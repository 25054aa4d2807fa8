"""Makes the vinyls, eight of each kind, and their catalogue.

    python3 vinyls.py                 all; some minutes
    python3 vinyls.py heron rope      those whose name contains a word
    python3 vinyls.py --sheet out.png only looks at them

Those of one colour are white: the player's colour multiplies them. The finest of them are black on white, so that the ink stays.
"""
import math
import multiprocessing
import sys

import numpy as np
import motifs
from ink import *  # noqa: F403

VINYLS = {}


def vinyl(category):
    def register(make):
        VINYLS[make.__name__] = (category, make)
        return make
    return register


# ---------------------------------------------------------------- simple: stripes, arrows, dots, checks

simple = vinyl("BWSimple")


@simple
def stripes():
    slant = lambda y, h, a, b: poly((a + 0.35 * (100 - y), y), (b + 0.35 * (100 - y), y), (b + 0.35 * (100 - y - h), y + h), (a + 0.35 * (100 - y - h), y + h))
    return cut_out(fill(slant(33, 20, -16, 76)) + fill(slant(56, 7, -18, 74)) + fill(slant(66, 2.6, -19, 73)))


@simple
def stripes_swept():
    return cut_out("".join(fill(brush((1, 92 - 11 * k, 1.2), (24, 88 - 11.5 * k, 9 - 1.3 * k), (58, 72 - 12 * k, 7.5 - k), (99 - 3 * k, 24 - 5 * k, 0.3))) for k in range(5)))


@simple
def arrow():
    bars = "".join(fill(poly((x, 32), (x + w, 32), (x + w + 12, 50), (x + w, 68), (x, 68), (x + 12, 50))) for x, w in ((1, 2.5), (8.5, 4.5), (18, 8), (31.5, 14)))
    return cut_out(bars + fill(poly((51, 32), (58, 32), (58, 14), (99, 50), (58, 86), (58, 68), (51, 68), (63, 50))))


@simple
def chevrons():
    return cut_out("".join(fill(poly((x, 8), (x + w, 8), (x + w + 26, 50), (x + w, 92), (x, 92), (x + 26, 50))) for x, w in ((0, 17), (22, 13), (40, 9.5), (54.5, 6.5), (66, 4), (74, 1.8))))


@simple
def dots():
    out = ""
    for row in range(17):
        for k in range(17):
            x, y = 3 + 6 * k + (3 if row % 2 else 0), 3 + 5.9 * row
            r = 3.7 * (1 - (x / 100) ** 0.9) + 0.5 * math.sin(y / 9) * (x / 100)
            if r > 0.35:
                out += disc(x, y, r)
    return cut_out(fill(out))


@simple
def dots_round():
    """As seeds stand in a sunflower."""
    return cut_out(fill("".join(disc(50 + 4.05 * math.sqrt(k) * math.cos(k * 2.39996), 50 + 4.05 * math.sqrt(k) * math.sin(k * 2.39996), 0.7 + 2.1 * (k / 135) ** 0.8) for k in range(3, 135))))


@simple
def checks():
    out = ""
    for row in range(8):
        for k in range(10):
            if (row + k) % 2 == 0:
                s = 10.2 * (1 - 0.88 * (k / 10) ** 1.7)
                out += box(5 + 10 * k - s / 2 + 0.3, 15 + 10 * row - s / 2, s, s)
    return cut_out(fill(out))


@simple
def checks_band():
    out = fill(box(0, 27, 100, 3.2)) + fill(box(0, 70, 100, 3.2))
    return cut_out(out + fill("".join(box(12.5 * k, 33 + 11.4 * row, 12.5, 11.4) for k in range(8) for row in range(3) if (k + row) % 2 == 0)))


# ---------------------------------------------------------------- ornament: waves, nets, rope

ornament = vinyl("BWOrnament")


def cord(points, width, twists=2.2, edge=0.9, over=None):
    """A rope along a closed or open line; where it crosses itself, what is higher in `over` lies on top."""
    p = np.array(points, float)
    way = np.gradient(p, axis=0)
    way /= np.linalg.norm(way, axis=1)[:, None]
    far = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(p, axis=0), axis=1))])
    count = max(2, int(far[-1] / twists))
    at = np.interp(np.linspace(0, far[-1], count + 1), far, np.arange(len(p)))
    pieces = []
    for i, (a, b) in enumerate(zip(at, at[1:])):
        low, high = max(0, int(a) - 1), min(len(p) - 1, int(math.ceil(b)) + 1)
        part = p[low:high + 1]
        svg = stroke(d_of(part, False), width + 2 * edge, "#000", 'style="stroke-linecap:butt"') + stroke(d_of(part, False), width, "#fff", 'style="stroke-linecap:butt"')
        pieces.append((over[int(a)] if over is not None else 0, i, svg, a))
    marks = {i: (lambda q, w: stroke(curve(q - 0.52 * width * np.array([-w[1], w[0]]) - 0.28 * width * w, q, q + 0.52 * width * np.array([-w[1], w[0]]) + 0.28 * width * w), 0.17 * width, "#000"))(p[int(a)], way[int(a)])
             for _, i, _, a in pieces}
    pieces.sort(key=lambda one: (round(one[0], 1), one[1]))
    return "".join(svg + marks[i] for _, i, svg, _ in pieces)


@ornament
def waves():
    """Scales of water, to lay side by side."""
    out = ""
    for row in range(-1, 11):
        for k in range(-1, 6):
            x, y = 20 * k + (10 if row % 2 else 0), 10 * row + 10
            out += "".join(fill(disc(x, y, r), c) for r, c in ((10.6, "#000"), (9.8, "#fff"), (7.7, "#000"), (6.3, "#fff"), (4.4, "#000"), (3.1, "#fff")))
    return cut_out(out)


@ornament
def wave_crest():
    """A big one, with claws."""
    out = fill(blob((0, 92), (2, 70), (12, 48), (28, 28), (48, 16), (66, 15), (80, 23), (87, 36), (84, 48), (77, 53), (78, 44), (72, 36), (62, 33), (52, 39), (47, 52), (50, 66), (60, 78), (78, 86), (99, 88), (99, 95), (50, 97), (2, 97)))
    for x, y, a in ((84, 47, 100), (77, 51, 130), (87, 37, 60), (80, 24, 20), (70, 35, 150), (61, 33, 190), (66, 15, -20), (50, 16, -30)):
        c, s = math.cos(math.radians(a)), math.sin(math.radians(a))
        out += fill(brush((x - 3 * c, y - 3 * s, 6), (x + 4 * c, y + 4 * s, 4.6), (x + 9 * c - 3 * s, y + 9 * s + 3 * c, 2.4), (x + 9 * c - 7 * s, y + 9 * s + 7 * c, 0.4)))
    for k in range(6):
        out += stroke(curve((5 + 5 * k, 95 - k), (8 + 5.5 * k, 72 - 3 * k), (22 + 5 * k, 48 - 2.5 * k), (42 + 3.5 * k, 29 - 0.5 * k), (62 + 2 * k, 22.5 + 0.8 * k)), 1.5 - 0.1 * k, "#000")
    out += "".join(stroke(curve((54 + 3 * k, 93 - 3.4 * k), (68 + 2 * k, 93.5 - 2.4 * k), (98, 93.4 - 1.6 * k)), 0.9, "#000") for k in range(3))
    return cut_out(out + "".join(fill(disc(x, y, r)) for x, y, r in ((93, 22, 1.8), (88, 14, 1.1), (96, 34, 1.2), (77, 9, 1.4), (66, 7, 0.9), (94, 46, 0.8), (60, 47, 1.2), (66, 44, 0.8))))


@ornament
def wave_border():
    out = fill(box(0, 28, 100, 2.6)) + fill(box(0, 70, 100, 2.6))
    for k in range(-1, 5):
        x = 25 * k
        a = np.linspace(0, 2.15 * math.pi, 40)
        r = 10.5 - 1.45 * a
        curl = [(x + 17 + q * math.sin(t), 46.5 - q * math.cos(t), 5.0 - 0.45 * t) for t, q in zip(a, r)]
        out += fill(brush((x - 8, 66.5, 0.4), (x + 1, 64.5, 4), (x + 6.4, 56, 6.2), (x + 9.5, 42, 5.8), *curl[5::5]))
    return cut_out(out)


@ornament
def net():
    """Hung up to dry, corks and all."""
    out, sag = "", lambda x: 10 + 7 * math.sin(math.pi * x / 100)
    for k in range(-11, 23):
        for way in (1, -1):
            line = [(x, sag(x) + 1.02 * s * 84 * (0.94 + 0.06 * math.sin(x / 9))) for s in np.linspace(0, 1, 24) for x in (9 * k + way * 58 * s,) if 0 <= x <= 100]
            if len(line) > 1:
                out += stroke(curve(*line), 1.15)
    out = f'<g clip-path="url(#low)">{out}</g>'
    out += fill(brush(*[(x, sag(x), 3.2) for x in np.linspace(0, 100, 9)]))
    out += "".join(outlined(disc(x, sag(x), 5.2, 3.8), "#fff", 1.1, "#000") + stroke(curve((x - 2, sag(x) - 3), (x - 2, sag(x) + 3)), 0.8, "#000") for x in np.linspace(8, 92, 7))
    edge = [(x, 86 + 6 * math.sin(x / 8.5)) for x in np.linspace(0, 100, 40)]
    low = d_of([(0, 0), (100, 0)] + edge[::-1])
    return cut_out(out, 512, f'<clipPath id="low"><path d="{low}"/></clipPath>')


@ornament
def net_cast():
    """Thrown: it opens for a moment like a flower."""
    spokes = 24
    out = "".join(stroke(d_of([(50, 50), (50 + 46 * math.sin(a), 50 - 46 * math.cos(a))], False), 0.9) for a in np.arange(spokes) * 2 * math.pi / spokes)
    for r in (8, 13, 19, 26, 34, 43):
        a = np.linspace(0, 2 * math.pi, spokes * 8 + 1)
        q = r * (1 + 0.075 * np.abs(np.sin(a * spokes / 2)))
        out += stroke(d_of(np.column_stack([50 + q * np.sin(a), 50 - q * np.cos(a)])), 0.9 + 0.022 * r)
    out += "".join(outlined(disc(50 + 46.4 * math.sin(a), 50 - 46.4 * math.cos(a), 2.3), "#fff", 0.7, "#000") for a in np.arange(spokes) * 2 * math.pi / spokes)
    return cut_out(out + outlined(disc(50, 50, 4.5), "#fff", 1, "#000") + fill(disc(50, 50, 1.6), "#000"))


def turk(loops, leads, r, inner, steps=900):
    """A knot woven round a ring, as sailors make them in the evening."""
    t = np.linspace(0, 2 * math.pi * leads, steps)
    q = (r + inner) / 2 + (r - inner) / 2 * np.cos(t * loops / leads)
    return np.column_stack([50 + q * np.sin(t), 50 - q * np.cos(t)]), np.sin(t * loops / leads)


@ornament
def rope_knot():
    line, over = turk(5, 3, 43, 13)
    return cut_out(cord(line, 6.4, 4.0, 1.1, over))


@ornament
def rope_ring():
    """To frame a number, or a face."""
    a = np.linspace(0, 2 * math.pi, 900)
    strands = [(np.column_stack([50 + (43 + 2.6 * np.cos(20 * a + p)) * np.sin(a), 50 - (43 + 2.6 * np.cos(20 * a + p)) * np.cos(a)]), np.sin(20 * a + p)) for p in (0, math.pi)]
    pieces = []
    for line, over in strands:
        for i in range(0, 896, 8):
            part = d_of(line[max(0, i - 1):i + 10], False)
            pieces.append((over[i + 4], stroke(part, 7.4, "#000", 'style="stroke-linecap:butt"') + stroke(part, 5.4, "#fff", 'style="stroke-linecap:butt"')))
    return cut_out("".join(svg for _, svg in sorted(pieces, key=lambda one: round(one[0], 2))))


@ornament
def compass():
    out = stroke(disc(50, 50, 30), 1.3) + stroke(disc(50, 50, 33.4), 0.7)
    out += "".join(fill(wedge(50, 50, 33.2, 30.2, a, a + 5.6)) for a in np.arange(0, 360, 11.25))
    for r, turn, wide in ((36, 45, 7), (47, 0, 8.5)):
        for k in range(4):
            a = math.radians(90 * k + turn)
            tip, side = (50 + r * math.sin(a), 50 - r * math.cos(a)), [(50 + wide * math.sin(a + s), 50 - wide * math.cos(a + s)) for s in (-math.pi / 4, math.pi / 4)]
            out += outlined(poly(tip, side[0], (50, 50), side[1]), "#fff", 1.2, "#000") + fill(poly(tip, (50, 50), side[1]), "#000") + stroke(poly(tip, (50, 50), side[1]), 0.9)
    return cut_out(out + outlined(disc(50, 50, 3.6), "#fff", 1, "#000"))


# ---------------------------------------------------------------- illustrations: the town's animals and things

def illustration(name, draws):
    def make():
        return Block(512, seed=len(name), pitch=2.9).motif(draws(), bright=0.98, on_paper=True).stencil()
    make.__name__ = name
    vinyl("BWIllustrations")(make)


for name, draws in motifs.ALL.items():
    illustration(name, draws)


# ---------------------------------------------------------------- woodcuts: the same, where they live

def woodcut(make):
    def cut():
        b = Block(512, seed=len(make.__name__) + 3, pitch=2.1)
        b.paper(box(1.5, 1.5, 97, 97, 1.5))
        make(b)
        b.at().frame = ""
        b.cut(box(1.5, 1.5, 97, 97) + "M5 5v90h90v-90Z")
        b.solid(box(3.4, 3.4, 93.2, 93.2) + "M6 6v88h88v-88Z")
        return b.print()
    cut.__name__ = make.__name__
    return vinyl("BWPremium")(cut)


ALL = box(5, 5, 90, 90)


def water(b, top, tone=0.45, seed=0):
    b.cut(box(5, top, 90, 95 - top))
    b.hatch(box(5, top, 90, 95 - top), lambda x, y: np.clip(tone + 0.25 * np.sin(x / 7 + y * 1.7 + seed) + 0.5 * (top - y) / 60 + 0.15, 0.1, 0.96), 0, 0.5, 2.3, 17)


def reeds(b, places, foot=97):
    for x, high, lean in places:
        blade = brush((x, foot, 1.5), (x + 0.3 * lean, foot - 0.5 * high, 1.3), (x + lean, foot - high, 0.3))
        b.cut(blade, 1.1).solid(blade)
        if high > 34:
            head = brush((x + 0.62 * lean, foot - 0.80 * high, 3), (x + 0.82 * lean, foot - 0.92 * high, 3))
            b.cut(head, 1.2).solid(head)


def rays(b, x, y, count, inner=0, turn=0.0):
    b.solid("".join(wedge(x, y, 130, inner, 360 * k / count + turn, 360 * (k + 0.5) / count + turn) for k in range(count)))


@woodcut
def heron_at_dawn(b):
    b.hatch(ALL, lambda x, y: 0.25 + 0.62 * y / 70, 0, 0.4)
    b.cut(disc(37, 42, 23)).solid(ring(37, 42, 23.6, 22.6))
    water(b, 76)
    b.at(5, 0, 0.86).motif(motifs.heron()).at()
    reeds(b, ((9, 44, 4), (14, 30, -3), (18, 22, 5), (80, 52, -6), (85, 38, 4), (90, 58, -3), (75, 24, 5)))


@woodcut
def pike_below(b):
    b.hatch(ALL, lambda x, y: 0.46 - 0.5 * y / 100 + 0.06 * np.sin(x / 8), 0, 1.0, 2.3, 30)
    for x, y, r in ((15, 22, 2.6), (20, 15, 1.8), (13, 12, 1.2), (24, 25, 1.2)):
        b.cut(disc(x, y, r + 0.6)).solid(ring(x, y, r, r - 0.7))
    for x in (70, 79, 88, 14):
        weed = brush((x, 98, 5), (x - 5, 82, 4.4), (x + 3, 68, 3.4), (x - 2, 56 + x / 12, 0.5))
        b.cut(weed, 1.6).solid(weed).cut(curve((x, 96), (x - 5, 82), (x + 3, 68)), 0.6)
    b.at(0, 3, 0.92, -10).cut("".join(d for kind, d, *_ in motifs.pike() if kind in ("form", "fin")), 3.4).motif(motifs.pike(), bright=0.97, pitch=2.4).at()
    b.cut(curve((30, 5), (30, 15), (30, 24)), 2).solid(curve((30, 5), (30, 24)), 0.7).cut(curve((30, 24), (30, 31), (25, 33), (23, 28)), 2.6).solid(curve((30, 24), (30, 31), (25, 33), (23, 28)), 1.1)


@woodcut
def boat_on_dry_land(b):
    b.solid(ALL)
    d = np.random.default_rng(5)
    for x, y, r in zip(d.uniform(8, 92, 60), d.uniform(8, 52, 60), d.uniform(0.25, 0.75, 60)):
        b.cut(disc(x, y, r)) if r < 0.62 else b.cut(star(x, y, 1.9, 0.5, 4))
    b.cut(disc(73, 24, 11)).solid(disc(78, 21, 9.6))
    b.cut(blob((3, 60), (20, 56), (45, 58), (70, 55), (98, 59), (98, 98), (3, 98)))
    points = np.column_stack([d.uniform(0, 100, 90), 57 + 45 * d.uniform(0, 1, 90) ** 1.3])
    y, x = b.y, b.x
    near = np.sort(np.stack([np.hypot(x - px, (y - py) * 2.4 * (70 / (20 + py))) for px, py in points]), axis=0)[:2]
    ground = b.mask(blob((3, 62), (20, 58), (45, 60), (70, 57), (98, 61), (98, 98), (3, 98)))
    b.lay(np.clip((1.3 - (near[1] - near[0])) * 2, 0, 1) * ground, 1.0)
    b.at(-2, 12, 0.84, -9).motif(motifs.rowboat()).at()


@woodcut
def anchor_at_rest(b):
    rays(b, 50, 46, 20)
    b.cut(disc(50, 46, 37)).solid(ring(50, 46, 36, 34.6))
    water(b, 74, 0.4)
    b.at(0, -1, 0.80).motif(motifs.anchor()).at()


@woodcut
def swan_by_night(b):
    b.hatch(ALL, lambda x, y: 0.06 + 0.5 * (y / 100) ** 2, 0, 0.4)
    b.cut(disc(68, 30, 17))
    for k in range(7):
        b.cut(brush((68 - 15 + k * 1.5, 78 + 2.6 * k, 0.2), (68, 78.4 + 2.6 * k, 1.5), (68 + 14 - k * 1.7, 78 + 2.6 * k, 0.2)))
    water(b, 72, 0.30, 2)
    for k in range(8):
        b.cut(brush((50 + 2 * k, 75 + 2.5 * k, 0.2), (68 - (k % 2) * 4, 75.4 + 2.5 * k, 1.7), (86 - 2 * k, 75 + 2.5 * k, 0.2)))
    b.at(-2, 5, 0.82).motif(motifs.swan(), bright=0.86).at()
    reeds(b, ((8, 50, 3), (13, 36, -4), (90, 42, -3), (86, 26, 4)))


@woodcut
def diver_at_work(b):
    b.hatch(ALL, lambda x, y: 0.50 - 0.5 * y / 100, 0, 0.9, 2.2, 26)
    for x, y, r in ((22, 30, 4), (15, 18, 2.6), (27, 15, 2), (19, 9, 1.5), (12, 40, 1.7)):
        b.cut(disc(x, y, r + 0.6)).solid(ring(x, y, r, r - 0.8)).solid(curve((x - 0.5 * r, y - 0.1 * r), (x - 0.3 * r, y - 0.5 * r)), 0.5)
    for x, y, s in ((84, 20, 0.13), (76, 12, 0.10), (88, 33, 0.09)):
        b.at(x - 50, y - 50, s, 0, True).cut(blob((6, 50), (30, 30), (64, 44), (96, 26), (90, 50), (96, 74), (64, 56), (30, 70))).at()
    b.at(0, 9, 0.84).cut("".join(d for kind, d, *_ in motifs.diver() if kind == "form"), 3.4).motif(motifs.diver(), bright=0.92, pitch=2.4).at()


@woodcut
def gull_with_opinion(b):
    rays(b, 22, 29, 26, turn=4)
    b.cut(disc(22, 29, 17))
    b.hatch(box(5, 66, 90, 30), 0.4, 0, 0.5, 2.3)
    light = poly((76, 66), (78.5, 30), (86.5, 30), (89, 66))
    b.cut(light, 1.6).solid(light, 0.9).cut(light).solid(poly((77, 54), (77.8, 43), (87.2, 43), (88, 54))).cut(box(77, 22, 11, 8), 1.4).solid(box(77, 22, 11, 8), 0.9).solid(poly((75, 22), (82.5, 14), (90, 22)))
    b.solid(box(80.5, 24, 4, 5))
    water(b, 66, 0.45)
    b.at(-3, 8, 0.82).motif(motifs.gull(), bright=0.78).at()


@woodcut
def tea_at_last(b):
    """What rises from it remembers the lake."""
    b.solid(ALL)
    for k in range(5):
        wide, y = 34 + 9 * k, 52 - 9.5 * k
        crest = [(x, y + (2.6 + 0.5 * k) * math.sin((x - 50) / (3.4 + 0.4 * k) + 1.3 * k), 4.4 * max(0.04, 1 - ((x - 50) / wide) ** 2)) for x in np.linspace(50 - wide, 50 + wide, 26)]
        b.cut(brush(*crest)).solid(curve(*[(x, y + 0.4) for x, y, _ in crest[4:-4]]), 0.55)
    b.cut(box(5, 86, 90, 9)).solid(box(5, 87.4, 90, 1.0)).hatch(box(5, 89.4, 90, 6), 0.5, 3, 0.6, 2.2)
    for x in range(30, 78, 8):
        flame = blob((x - 3.2, 86.6), (x - 2.6, 83), (x, 78.5), (x + 2.8, 83), (x + 3.2, 86.6))
        b.cut(flame).solid(blob((x - 1.3, 86.6), (x, 82.5), (x + 1.3, 86.6)))
    b.at(1, 0.5, 0.72).cut("".join(d for kind, d, *_ in motifs.kettle(False) if kind == "form"), 3.6).motif(motifs.kettle(False), bright=0.93, pitch=2.5).at()


# ---------------------------------------------------------------- race: numbers, flags, skid marks

race = vinyl("Race")


def used(pixels, seed, amount=0.5):
    """Stones have hit it, and somebody leaned against it."""
    d, n = np.random.default_rng(seed), pixels.shape[0]
    rough = ndimage.gaussian_filter(d.standard_normal((n, n)), 1.1) + 0.9 * ndimage.zoom(ndimage.gaussian_filter(d.standard_normal((32, 32)), 1.2), n / 32, order=1)
    pixels = pixels.copy()
    pixels[..., 3] *= np.clip((rough.std() * (3.1 - amount) - rough) * 6, 0, 1)
    return pixels


@race
def number_8():
    back = outlined(disc(50, 50, 44), PAPER, 2.4, NAVY) + stroke(disc(50, 50, 39.6), 1.3, CORAL)
    return used(draw(back + fill(words("8", 50, 79, 57, "racer"), NAVY)), 3)


@race
def number_24():
    back = outlined(poly((12, 10), (97, 10), (88, 90), (3, 90)), MUSTARD, 2.4, INK) + fill(poly((86.5, 13), (93.6, 13), (85.3, 87), (78.2, 87)), INK)
    return used(draw(back + fill(words("24", 44, 74, 47, "racer", slant=0.10, fit=66), INK)), 4)


@race
def number_37():
    shield = blob((50, 3), (68, 9), (90, 9), (91, 40), (84, 66), (68, 86), (50, 97), (32, 86), (16, 66), (9, 40), (10, 9), (32, 9))
    band = f'<g clip-path="url(#s)">{fill(box(0, 0, 100, 30), RED)}{fill(box(0, 30, 100, 2.4), PAPER)}</g>'
    return used(draw(outlined(shield, TEAL, 3, PAPER) + band + stroke(shield, 1.2, INK) + fill(words("KESTRUM", 50, 25, 9.4, "head", space=0.8), PAPER) + fill(words("37", 50, 76, 36, "quay"), PAPER), defs=f'<clipPath id="s"><path d="{shield}"/></clipPath>'), 5)


@race
def flag_finish():
    cloth, n = "", 8
    at = lambda u, v: (12 + 84 * u + 2 * v, 10 + 56 * v + 7 * math.sin(1.9 * math.pi * u + 0.3) + 5 * u)
    quad = lambda a, b, c, e: d_of([at(u, c) for u in np.linspace(a, b, 5)] + [at(u, e) for u in np.linspace(b, a, 5)])
    cloth += outlined(quad(0, 1, 0, 1) if False else d_of([at(u, 0) for u in np.linspace(0, 1, 30)] + [at(u, 1) for u in np.linspace(1, 0, 30)]), PAPER, 1.4, INK)
    cloth += "".join(fill(quad(i / n, (i + 1) / n, j / 6, (j + 1) / 6), INK) for i in range(n) for j in range(6) if (i + j) % 2 == 0)
    cloth += "".join(fill(quad(a, a + 0.16, 0, 1), INK, 'opacity="0.28"') for a in (0.16, 0.82)) + fill(quad(0.44, 0.62, 0, 1), "#fff", 'opacity="0.18"')
    return draw(outlined(brush((10, 6, 3.4), (7.5, 52, 3.6), (5, 97, 3.4)), RUST, 0.9, INK) + cloth + outlined(disc(10.2, 5.2, 3.2), MUSTARD, 0.9, INK))


@race
def flags_harbor():
    """What the harbor master hoists when somebody wins."""
    rope = lambda x: 16 + 30 * math.sin(math.pi * x / 100) * 0.55
    pieces = stroke(curve(*[(x, rope(x)) for x in np.linspace(0, 100, 12)]), 1.3, INK)
    designs = ((RED, PAPER, "cross"), (NAVY, PAPER, "half"), (MUSTARD, NAVY, "disc"), (PAPER, RED, "saltire"), (TEAL, PAPER, "bars"), (CORAL, MUSTARD, "quarters"))[:5]
    for k, (a, b, kind) in enumerate(designs):
        x, y = 2.5 + 19.4 * k, rope(2.5 + 19.4 * k + 8)
        sheet = box(0, 0, 14, 40 if kind != "disc" else 40)
        inside = {"cross": fill(box(5, 0, 4, 40), b) + fill(box(0, 13, 14, 4), b), "half": fill(box(0, 20, 14, 20), b), "disc": fill(disc(7, 17, 4.6), b), "saltire": stroke("M0 0L14 34M14 0L0 34", 3, b),
                  "bars": "".join(fill(box(0, 8 * i, 14, 4), b) for i in range(5)), "quarters": fill(box(0, 0, 7, 17), b) + fill(box(7, 17, 7, 23), b)}[kind]
        cut = poly((0, 0), (14, 0), (14, 40), (7, 33), (0, 40))
        pieces += f'<g transform="translate({x:.2f} {y:.2f}) rotate({(-6, 4, -3, 5, -4, 6)[k]} 7 0) scale(1.12 1.3)">{stroke(cut, 2, INK)}<g clip-path="url(#f)">{fill(sheet, a)}{inside}{fill(box(9.5, 0, 4.5, 40), INK, chr(111) + "pacity=" + chr(34) + "0.16" + chr(34))}</g></g>'
    return draw(moved(pieces, 0, 8), defs=f'<clipPath id="f"><path d="{poly((0, 0), (14, 0), (14, 40), (7, 33), (0, 40))}"/></clipPath>')


def rubber(lines, seed, size=512):
    """Tyre marks: grooves along them, dark where the car leaned."""
    n, d = size, np.random.default_rng(seed)
    y, x = np.mgrid[0:n, 0:n] * (100 / n)
    alpha = np.zeros((n, n), np.float32)
    for line, wide in lines:
        p = spline(line, steps=40)
        from scipy.spatial import cKDTree
        far, which = cKDTree(p[:, :2]).query(np.column_stack([x.ravel(), y.ravel()]), distance_upper_bound=wide)
        which = np.minimum(which, len(p) - 1)
        a = p[np.minimum(which + 1, len(p) - 1), :2] - p[np.maximum(which - 1, 0), :2]
        side = ((x.ravel() - p[which, 0]) * a[:, 1] - (y.ravel() - p[which, 1]) * a[:, 0]) / (np.linalg.norm(a, axis=1) + 1e-9)
        far = np.where(np.isfinite(far), far, 99)
        w = wide / 2
        tread = np.clip((np.abs(np.abs(side) / w * 2.4 % 1 - 0.5) - 0.13) * 9, 0, 1)
        press = p[which, 2]
        body = np.clip((w - far) * 3, 0, 1) * tread * press
        alpha = np.maximum(alpha, body.reshape(n, n))
    grain = ndimage.gaussian_filter(d.standard_normal((n, n)), (0.8, 0.8))
    grain /= grain.std()
    alpha = np.clip(alpha * (0.92 + 0.22 * grain) - 0.10 * (grain > 1.3), 0, 0.94)
    # Salt and sand fly to both sides, so that the mark is seen on a black car too.
    near = ndimage.gaussian_filter(alpha, 9)
    dust = np.clip((near * 2.0 + 0.26 * grain * (near > 0.02) - 0.34) * 3, 0, 0.92) * (1 - alpha)
    both = np.clip(alpha + dust, 1e-4, 1)
    colour = (alpha[..., None] * 0.055 + dust[..., None] * np.array((0.90, 0.85, 0.74))) / both[..., None]
    return np.dstack([colour, alpha + dust])


@race
def skid_marks():
    path = [(1, 88, 0.15), (16, 84, 0.8), (34, 70, 1), (44, 50, 1), (56, 32, 1), (76, 22, 0.9), (99, 20, 0.1)]
    return rubber([(path, 9), ([(x + 7, y - 24 + 0.04 * x, min(1, p * 0.95)) for x, y, p in path[:-1]] + [(99, 2, 0.1)], 9)], 6)


@race
def skid_round():
    turn = lambda r, a, b, p: [(50 + r * math.sin(t) * 1.0, 50 - r * math.cos(t), p * (0.25 if i in (0, 23) else 1)) for i, t in enumerate(np.linspace(a, b, 24))]
    return rubber([(turn(41, 0.2, 6.7, 1), 8), (turn(27, 0.9, 7.0, 0.85), 8), ([(83, 76, 0.2), (90, 86, 0.8), (99, 93, 0.1)], 8)], 7)


@race
def salt_cup():
    laurel = ""
    for side in (1, -1):
        for k in range(9):
            a = math.radians(168 - 15.5 * k) * side
            x, y = 50 + 41 * math.sin(a), 50 - 41 * math.cos(a)
            for t in (0.55, -0.55):
                b = a + side * (t - 1.45)
                laurel += fill(brush((x, y, 0.8), (x + 5 * math.sin(b), y - 5 * math.cos(b), 4.4), (x + 10 * math.sin(b), y - 10 * math.cos(b), 0.3)), MUSTARD)
    out = laurel + outlined(disc(50, 50, 32), NAVY, 2, MUSTARD) + stroke(disc(50, 50, 29.3), 0.7, MUSTARD)
    out += fill(words_round("THE PAN", 50, 50, 21.4, 6.4, "poster", 0, 0.6), PAPER) + fill(words_round("FLYING MILE", 50, 50, 21.4, 4.6, "poster", 180, 0.5, True), PAPER)
    car = poly((26, 55), (29, 50.5), (43, 49), (49, 43.5), (57, 43.5), (61, 49), (71, 51), (75, 55.5), (75, 57), (26, 57))
    out += fill(car, CORAL) + fill(poly((50, 45.4), (56.4, 45.4), (58.6, 49), (46.6, 49)), NAVY) + "".join(outlined(disc(x, 57, 4), INK, 0.6, PAPER) + fill(disc(x, 57, 1.6), PAPER) for x in (36, 66))
    return draw(out + "".join(stroke(d_of([(a, y), (b, y)], False), 0.9, PAPER) for a, b, y in ((21, 31, 62.5), (40, 56, 63.4), (62, 78, 62.5))))


# ---------------------------------------------------------------- logos: the firms of the town

logo = vinyl("Logo")


@logo
def halvorn():
    h = poly((39, 32), (46.5, 32), (46.5, 46.4), (53.5, 46.4), (53.5, 32), (61, 32), (61, 68), (53.5, 68), (53.5, 53.6), (46.5, 53.6), (46.5, 68), (39, 68))
    seal = star(50, 50, 47, 43.6, 30)
    return draw(outlined(seal, NAVY, 1.2, PAPER) + stroke(disc(50, 50, 40), 0.9, SAND) + stroke(disc(50, 50, 25), 0.9, SAND) + fill(h, PAPER) + fill(words_round("HALVORN MOTORS", 50, 50, 28.8, 7.2, "head", 0, 0.9), PAPER)
                + fill(words_round("A CAR. YOU KNOW WHAT FOR.", 50, 50, 29.6, 4.4, "head", 180, 0.4, True), SAND))


@logo
def brumbel():
    leaf = lambda turn: f'<g transform="rotate({turn} 50 66)">{outlined(blob((50, 66), (39, 46), (40, 25), (50, 8), (60, 25), (61, 46)), GREEN, 1.5, PAPER)}{fill(blob((50, 61), (43, 45), (44, 28), (50, 15), (56, 28), (57, 45)), "#6FA04C")}{stroke("M50 60V20M50 50l-5 -6M50 50l5 -6M50 40l-5 -6M50 40l5 -6M50 31l-3.5 -5M50 31l3.5 -5", 1, GREEN)}</g>'
    return draw(outlined(brush((50, 60, 3), (50, 68, 3), (49, 76, 3.4)), GREEN, 1.5, PAPER) + leaf(-46) + leaf(46) + outlined(words("Brumbel", 50, 93, 15.5, "signwriter", fit=92), GREEN, 1.9, PAPER))


@logo
def quillon():
    feather = lambda k: poly((50, 30 + 7 * k), (56, 29 + 6.6 * k), (97 - 9 * k, 17 + 6 * k), (90 - 9 * k, 27 + 5.6 * k), (52, 38.4 + 6.6 * k))
    half = "".join(outlined(feather(k), c, 1.0, INK) for k, c in ((3, "#7C8B93"), (2, "#9FB0B6"), (1, "#C8D4D6"), (0, "#EDF1EE")))
    body = outlined(poly((50, 14), (55.4, 40), (50, 68), (44.6, 40)), RED, 1.5, INK) + fill(poly((50, 18), (50, 62), (46.4, 40)), CORAL)
    return draw(half + moved(half, flip=True) + body + outlined(words("QUILLON", 50, 88, 13, "racer", space=1.6, slant=0.18, fit=92), "#EDF1EE", 1.5, INK))


@logo
def last_pump():
    back = outlined(poly((50, 5), (97, 88), (3, 88)), CORAL, 3.6, CORAL) + stroke(poly((50, 10), (92, 85.5), (8, 85.5)), 1.6, PAPER)
    drop = blob((50, 24), (57, 38), (62, 48), (58, 58), (50, 61), (42, 58), (38, 48), (43, 38))
    return draw(back + fill(drop, PAPER) + stroke(curve((44, 50), (46, 55), (50, 57)), 1.5, CORAL) + fill(words("LAST PUMP", 50, 77, 9.4, "quay", fit=64), PAPER))


@logo
def brack():
    drops = "".join(fill(blob((x, y - 7 * s), (x + 3.4 * s, y - 1 * s), (x + 3.8 * s, y + 3 * s), (x, y + 5.6 * s), (x - 3.8 * s, y + 3 * s), (x - 3.4 * s, y - 1 * s)), c) for x, y, s, c in ((39, 27, 1.05, "#DDA066"), (50, 25, 1.4, "#62D9C8"), (61, 27, 1.05, "#84B9FF")))
    return draw(outlined(disc(50, 50, 46, 36), GREEN, 2, MUSTARD) + stroke(disc(50, 50, 42.4, 32.4), 0.8, MUSTARD) + drops + fill(words("Brack", 50, 56, 17.5, "signwriter"), PAPER) + fill(words("& DAUGHTER", 50, 66, 6.4, "head", space=1.1), MUSTARD)
                + fill(words("FLUIDS", 50, 75.5, 5, "head", space=1.8), MINT))


@logo
def timm():
    loaf = outlined(blob((19, 49), (22, 36), (35, 29), (50, 27.5), (65, 29), (78, 36), (81, 49), (76, 56), (50, 57.5), (24, 56)), "#D98A3E", 1.4, INK) + fill(blob((23, 46), (27, 37), (38, 32), (50, 31), (62, 32), (72, 37), (66, 39), (50, 36), (34, 39)), "#F0B566")
    loaf += "".join(outlined(brush((x - 4, 34.5, 1), (x, 41, 3.4), (x + 3, 49, 1)), PAPER, 0.7, INK) for x in (35, 50, 65))
    steam = "".join(stroke(curve((x, 24), (x - 2.4, 20.5), (x + 2, 16), (x, 12)), 1.7, CORAL) for x in (40, 50, 60))
    scallops = "".join(disc(50 + 41 * math.sin(a), 50 - 41 * math.cos(a), 6.2) for a in np.arange(20) * math.pi / 10)
    return draw(fill(scallops, CORAL) + fill(disc(50, 50, 41.5), CORAL) + fill(disc(50, 50, 38.6), PAPER) + steam + loaf + fill(words("Timm's", 50, 73.5, 12, "signwriter"), CORAL) + fill(words("BAKERY", 50, 81.6, 4.8, "head", space=1.4), INK))


@logo
def haddock():
    fish = blob((6, 44), (18, 29), (38, 22), (58, 26), (74, 38), (84, 36), (96, 20), (93, 42), (97, 64), (84, 52), (74, 50), (58, 61), (38, 65), (18, 58))
    stamp = fill(words("HADDOCK", 47.5, 48.4, 12, "head", space=0.5, fit=45), PAPER)
    return draw(outlined(fish, NAVY, 2.2, PAPER) + stroke(fish, 0.8, SKY) + fill(disc(17.5, 39.5, 2.4), PAPER) + fill(disc(17.9, 39.8, 1.1), INK) + stamp + outlined(words("INSURANCE", 50, 79, 8, "head", space=1.6), NAVY, 1.5, PAPER)
                + outlined(words("It was probably you.", 50, 90, 6.6, "signwriter"), CORAL, 1.2, PAPER))


@logo
def ferry():
    frame = box(4, 4, 92, 92, 9)
    sea = "".join(fill(brush(*[(x, 66 + 7 * k + 1.7 * math.sin(x / 5.1 + 2 * k), 3.2) for x in np.linspace(2, 98, 22)]), (PAPER, SKY, PAPER)[k]) for k in range(3))
    ship = fill(poly((14, 50), (87, 50), (78, 66), (24, 66)), PAPER) + fill(box(27, 39, 46, 9), PAPER) + fill("".join(box(30 + 7 * k, 41.4, 4, 4), ) if False else "".join(box(30 + 7 * k, 41.4, 4, 4) for k in range(6)), NAVY) + fill(box(42, 24, 12, 14), CORAL) + fill(box(42, 28, 12, 3.4), PAPER)
    ship += fill(brush((49, 21, 3), (55, 16, 6), (66, 15, 5), (76, 19, 0.5)), SKY) + fill(poly((18, 54), (83, 54), (81.6, 56.6), (20, 56.6)), CORAL)
    return draw(outlined(frame, NAVY, 1.8, PAPER) + f'<g clip-path="url(#c)">{ship}{sea}</g>' + fill(words("KESTRUM FERRY", 50, 92, 6.8, "head", space=0.9, fit=76), PAPER), defs=f'<clipPath id="c"><path d="{box(6, 6, 88, 88, 8)}"/></clipPath>')


# ---------------------------------------------------------------- premium: the lake in colour

def postcard(caption, ink=INK):
    """A stamp's edge, three or four plates of colour, and the key block over them."""
    def register(make):
        def cut():
            holes = "".join(disc(3 + 94 / 14 * k, y, 1.75) for k in range(15) for y in (3, 97)) + "".join(disc(x, 3 + 94 / 14 * k, 1.75) for k in range(15) for x in (3, 97))
            b = Block(512, seed=len(caption), pitch=2.3)
            plates = make(b)
            b.at().frame = ""
            b.cut(box(0, 0, 100, 100) + "M8 8v73h84v-73Z").solid(box(7.5, 7.5, 85, 74) + "M8.5 8.5v72h83v-72Z")
            b.solid(words(caption, 50, 91, 5.6, "poster", fit=82))
            b.sheet *= 0
            pixels = b.print(f'<clipPath id="p"><path d="{box(8, 8, 84, 73)}"/></clipPath>{fill(box(3, 3, 94, 94), PAPER)}<g clip-path="url(#p)">{plates}</g>', ink)
            pixels[..., 3] *= 1 - draw(fill(holes), 512)[..., 3]
            return pixels
        cut.__name__ = make.__name__
        return vinyl("Premium")(cut)
    return register


def bands(top, bottom, colours, wobble=0.8, seed=0):
    """A sky printed in steps, each by hand."""
    n, out = len(colours), fill(box(0, top - 2, 100, bottom - top + 4), colours[0])
    for k in range(1, n):
        y = top + (bottom - top) * k / n
        out += fill(d_of([(0, bottom + 2)] + [(x, y + wobble * math.sin(x / 11 + 1.7 * k + seed)) for x in np.linspace(0, 100, 24)] + [(100, bottom + 2)]), colours[k])
    return out


def glints(x, y, wide, rows, colour, seed=1, gap=2.3):
    d = np.random.default_rng(seed)
    return "".join(fill(brush((x - w, y + gap * k, 0.2), (x + s, y + gap * k + 0.3, 1.35), (x + w, y + gap * k, 0.2)), colour) for k in range(rows) for w, s in ((wide * d.uniform(0.35, 1), d.uniform(-2, 2)),))


@postcard("REGATTA DAY")
def lake_regatta(b):
    sails = ""
    for x, y, s, c in ((72, 43, 0.42, PAPER), (24, 44, 0.38, MUSTARD), (47, 50, 1.0, CORAL)):
        at = lambda px, py: (x + s * px, y + s * py)
        hull, main, jib = poly(at(-20, 8), at(22, 6), at(15, 15), at(-14, 15)), blob(at(-1, -38), at(-15, -12), at(-17, 5), at(-1, 5)), blob(at(2, -32), at(13, -10), at(19, 3), at(2, 4))
        sails += fill(hull, NAVY) + fill(main, c) + fill(jib, PAPER if c != PAPER else CORAL)
        b.form(main, 70, pitch=2.0 if s > 0.5 else 1.6, edge=0.5, bright=0.95).form(jib, 70, pitch=2.0 if s > 0.5 else 1.6, edge=0.5, bright=0.95)
        b.solid(d_of([at(0, -40), at(0, 8)], False), 0.9 * max(s, 0.6)).solid(hull, 0.6)
    b.hatch(box(8, 60, 84, 22), lambda x, y: 0.80 + 0.2 * np.sin(x / 5 + y * 1.3), 0, 0.6, 2.4, 15)
    hills = fill(blob((0, 46), (14, 37), (30, 41), (48, 35), (66, 40), (84, 34), (104, 42), (104, 60), (0, 60)), "#6E9C93")
    return bands(8, 44, ("#4E9DB5", "#7DB9C4", "#B4D6CC", "#F0E2B6")) + hills + fill(box(0, 46, 100, 40), "#2C7C86") + glints(50, 64, 36, 7, "#8FD0C8", 3) + sails


@postcard("THE LIGHT AT KESTRUM", NAVY)
def lake_lighthouse(b):
    tower, lamp = poly((57, 66), (61, 30), (73, 30), (77, 66)), box(61.5, 21, 11, 9)
    beam = fill(poly((61, 25), (61, 27), (2, 44), (2, 12)), "#F9DF8B", 'opacity="0.85"') + fill(poly((73, 25), (73, 27), (100, 34), (100, 16)), "#F9DF8B", 'opacity="0.85"')
    rock = blob((40, 82), (46, 68), (56, 63), (80, 63), (90, 72), (98, 84))
    b.form(tower, 0, deep=8, edge=0.6, bright=0.92).solid(poly((56, 30), (78, 30), (76, 32.4), (58, 32.4))).solid(poly((59, 21), (67, 13), (75, 21))).solid(lamp, 0.8).form(rock, 40, bright=0.55, edge=0.6)
    b.solid(disc(67, 12.4, 1.3)).solid(box(65, 46, 3.4, 5, 1)).solid(box(65.2, 58, 4.4, 8, 1)).hatch(box(8, 64, 34, 18), 0.72, 0, 0.5, 2.4)
    stripes = fill(poly((60.1, 38), (73.9, 38), (74.9, 47), (59.1, 47)), RED) + fill(poly((58.1, 56), (75.9, 56), (77, 66), (57, 66)), RED)
    return bands(8, 62, ("#1D3557", "#2F4E75", "#5C6E8E", "#B07F86", "#EFA46C", "#F7C77D")) + beam + fill(box(0, 62, 100, 22), "#2B4A66") + glints(22, 66, 16, 6, "#F7C77D", 5) + fill(rock, "#6B6A68") + fill(tower, PAPER) + stripes + fill(lamp, "#FFE9A0")


@postcard("KESTRUM LIDO")
def lake_lido(b):
    slide = brush((78, 18, 7), (70, 30, 7), (76, 42, 7), (62, 52, 7), (50, 60, 7))
    b.form(slide, 20, bright=0.9, edge=0.6)
    tower = [box(74, 20, 2, 42), box(84, 20, 2, 42)] + [box(74, 26 + 7 * k, 12, 1.1) for k in range(5)]
    for d in tower:
        b.solid(d)
    umbrella = ""
    for x, y, c in ((20, 50, CORAL), (36, 54, MUSTARD)):
        top = d_of([(x + 11 * math.cos(t), y - 9 * math.sin(t)) for t in np.linspace(0, math.pi, 16)])
        umbrella += fill(top, c) + "".join(fill(poly((x, y - 9), (x + a, y), (x + a + 4.4, y)), PAPER) for a in (-11, -2.2, 6.6))
        b.solid(top, 0.9).solid(d_of([(x, y), (x - 1, y + 14)], False), 1.0)
    swimmer = brush((30, 73, 2), (37, 70.5, 4.4), (46, 71.5, 2))
    b.cut(swimmer, 1).solid(swimmer, 0.7).cut(swimmer).solid(disc(49, 69.6, 2.5), 0.7).hatch(box(8, 66, 84, 16), lambda x, y: 0.82 + 0.16 * np.sin(x / 4 + y), 0, 0.8, 2.6, 12)
    return bands(8, 46, ("#F4C95D", "#F7D77F", "#FAE5A8")) + fill(disc(24, 22, 8), "#FFF3CF") + fill(box(0, 44, 100, 24), "#E9C391") + fill(blob((0, 68), (20, 64), (50, 66), (80, 63), (104, 66), (104, 90), (0, 90)), "#37A3A5") + glints(48, 70, 38, 5, "#BFEBDC", 6) + umbrella + fill(slide, SKY) + fill(swimmer, "#E8A37C") + fill(disc(49, 69.6, 2.5), RED)


@postcard("BY FERRY, SUNDAYS", NAVY)
def lake_ferry(b):
    hull, house, funnel = poly((14, 52), (88, 49), (80, 65), (24, 66)), poly((28, 40), (72, 39), (73, 49.6), (27, 51.4)), poly((46, 24), (57, 23.5), (58, 39.5), (45, 40))
    smoke = brush((51, 22, 6), (57, 15, 11), (71, 13, 13), (88, 17, 9), (99, 15, 3))
    b.form(smoke, 0, bright=0.95, edge=0.5).form(hull, 2, bright=0.72, edge=0.6).form(house, 0, bright=1.0, edge=0.6, bulge=0.1).form(funnel, 90, bright=0.85, edge=0.6)
    for k in range(7):
        b.solid(box(31 + 6 * k, 43, 3.3, 3.6))
    b.hatch(box(8, 65, 84, 17), lambda x, y: 0.70 + 0.25 * np.sin(x / 6 + y * 1.2), 0, 0.8, 2.4, 16)
    return bands(8, 58, ("#E98C5B", "#F0A76A", "#F5C285", "#F8DCA8")) + fill(disc(26, 40, 12), "#FBF0D0") + fill(blob((0, 56), (18, 50), (40, 54), (70, 50), (104, 55), (104, 70), (0, 70)), "#8C6A74") + fill(box(0, 59, 100, 30), "#2F6F80") + glints(26, 67, 14, 6, "#FBD9A0", 9) + fill(smoke, "#F6E4CC") + fill(hull, NAVY) + fill(poly((16, 55), (86.5, 52.4), (85.2, 55), (17.6, 57.6)), PAPER) + fill(house, PAPER) + fill(funnel, RED) + fill(box(45, 28, 13, 4), PAPER)


@postcard("EVENING MAIL")
def lake_mail_boat(b):
    d = np.random.default_rng(8)
    stars = "".join(fill(disc(x, y, r), "#F7EBC4") for x, y, r in zip(d.uniform(9, 91, 34), d.uniform(9, 40, 34), d.uniform(0.25, 0.6, 34)))
    hull, house = poly((30, 56), (70, 55), (64, 65), (36, 65)), poly((40, 46), (56, 46), (57, 55.4), (39, 55.6))
    b.form(hull, 0, edge=0.5, bright=0.7).form(house, 90, edge=0.5, bright=0.9, bulge=0.1).solid(d_of([(60, 55), (60, 36)], False), 0.9).solid(box(45, 48.6, 6, 3.4))
    b.hatch(box(8, 62, 84, 20), lambda x, y: 0.5 + 0.3 * np.sin(x / 5 + y), 0, 0.6, 2.3, 15)
    moon = fill(disc(66, 24, 10), "#F9EDC2") + fill(disc(62.6, 21.6, 2), "#E4D3A0") + fill(disc(69, 27, 2.6), "#E4D3A0") + fill(disc(69.4, 19.6, 1.3), "#E4D3A0")
    hills = fill(blob((0, 56), (16, 44), (32, 50), (50, 42), (72, 50), (90, 42), (104, 48), (104, 66), (0, 66)), "#1A2E4C")
    windows = "".join(fill(box(x, y, 1.1, 1.5), "#FFCB5C") for x, y in ((12, 51), (15, 52), (19, 52.4), (27, 53), (80, 51.6), (84, 50), (87, 51), (76, 53)))
    return bands(8, 58, ("#14223F", "#1C3157", "#2B4670", "#47618A")) + stars + moon + hills + windows + fill(box(0, 58, 100, 28), "#16304C") + glints(66, 61, 11, 8, "#F9EDC2", 4) + fill(hull, RED) + fill(house, PAPER) + fill(box(45, 48.6, 6, 3.4), "#FFCB5C") + glints(48, 67, 6, 4, "#FFCB5C", 5) + fill(disc(60, 35, 1.8), "#FFE08A")


@postcard("CHAPEL, WITH WATER")
def lake_chapel(b):
    wall, spire, roof = box(54, 40, 20, 20), poly((40, 28), (47, 9), (54, 28)), poly((52, 40), (57, 30), (73, 30), (78, 40))
    tower = box(41, 28, 12, 32)
    b.form(tower, 90, bright=0.95, edge=0.6, bulge=0.1).form(wall, 0, bright=0.95, edge=0.6, bulge=0.1).form(roof, 30, bright=0.55, edge=0.6, bulge=0.1).form(spire, 0, bright=0.6, edge=0.6, bulge=0.2)
    b.solid(d_of([(47, 9.4), (47, 6)], False), 0.8).solid(box(45, 33, 4, 5, 2)).solid(box(44.4, 51, 5, 9, 2.4))
    for x in (58, 64, 70):
        b.solid(box(x - 1, 46, 3, 7, 1.4))
    for x, h in ((14, 30), (21, 36), (28, 27), (84, 33), (90, 26)):
        tree = brush((x, 62, 5), (x, 62 - 0.5 * h, 9), (x, 62 - h, 0.6))
        b.form(tree, 80, bright=0.45, edge=0.5)
    b.hatch(box(8, 63, 84, 19), lambda x, y: 0.78 + 0.2 * np.sin(x / 5 + y * 1.4), 0, 0.7, 2.4, 14)
    trees = "".join(fill(brush((x, 62, 5), (x, 62 - 0.5 * h, 9), (x, 62 - h, 0.6)), "#3E7A58") for x, h in ((14, 30), (21, 36), (28, 27), (84, 33), (90, 26)))
    mirror = fill(poly((42, 64), (53, 64), (52, 72), (43, 72)), "#E7DDBE", 'opacity="0.75"') + fill(poly((43, 73), (51, 73), (47, 81)), "#C9694C", 'opacity="0.8"') + fill(box(54, 64, 20, 6), "#E7DDBE", 'opacity="0.7"')
    return bands(8, 60, ("#8CC3C4", "#AED5CB", "#D3E4CD", "#F3E7C9")) + trees + fill(blob((0, 62), (30, 58), (70, 58), (104, 61), (104, 68), (0, 68)), "#86A65A") + fill(box(0, 63, 100, 24), "#4E9A9C") + mirror + glints(50, 66, 36, 6, "#CFE9DA", 2) + fill(tower, PAPER) + fill(wall, PAPER) + fill(roof, "#C9694C") + fill(spire, "#C9694C")


@postcard("SWANS: CAUTION")
def lake_swan(b):
    b.at(-3, -5, 0.70).motif(motifs.swan(), bright=0.95, pitch=2.3).at()
    b.hatch(box(8, 60, 84, 22), lambda x, y: 0.74 + 0.24 * np.sin(x / 5 + y * 1.1), 0, 0.7, 2.4, 15)
    body = "".join(fill(d, PAPER) for kind, d, *_ in motifs.swan() if kind == "form")
    reed = "".join(fill(brush((x, 84, 1.6), (x + 0.4 * s, 60, 1.4), (x + s, 84 - h, 0.3)), "#2F5B46") for x, h, s in ((12, 46, 3), (17, 34, -3), (82, 50, -4), (87, 62, 3), (91, 40, -3))) + "".join(fill(brush((x, y, 3.2), (x + 0.4, y - 8, 3.2)), RUST) for x, y in ((13.6, 46), (84, 42), (79.6, 44)))
    beak = fill(poly((26, 13), (12.5, 19.5), (14, 21.5), (26, 18.4)), "#E9792F")
    return bands(8, 60, ("#E7937F", "#EEAC8B", "#F4C79D", "#F8E0B8")) + fill(disc(66, 30, 13), "#FDF3D6") + fill(box(0, 56, 100, 30), "#5B8FA0") + glints(66, 62, 15, 7, "#FBDDB4", 3) + moved(body + beak, -3, -5, 0.70) + fill(box(0, 61, 100, 3.4), "#5B8FA0", 'opacity="0.55"') + reed


@postcard("GREETINGS FROM THE LAKE")
def lake_greetings(b):
    """As it was, in the letters of its own name."""
    big = words("LAKE", 50, 62, 38, "quay", fit=80)
    b.hatch(big, lambda x, y: np.where(y > 48, 0.72 + 0.22 * np.sin(x / 4 + y), 1.0), 0, 0.7, 2.2, 13).solid(big, 1.1)
    for x, s in ((30, 0.9), (58, 1.1), (76, 0.8)):
        b.solid(poly((x, 46), (x, 46 - 12 * s), (x + 7 * s, 46)))
    b.solid(words("come in, the water is", 50, 74.5, 7.4, "signwriter", fit=74))
    inside = bands(24, 48, ("#3F9FB8", "#7CC0C6", "#C6E2CB")) + fill(disc(40, 33, 6), "#FFE7A0") + fill(blob((0, 48), (20, 41), (40, 46), (60, 40), (80, 45), (104, 40), (104, 54), (0, 54)), "#5E9A6B") + fill(box(0, 47, 100, 20), "#1F7D89") + glints(40, 49, 24, 5, "#FFE7A0", 3)
    sun = "".join(fill(wedge(50, 44, 90, 0, 10 * k, 10 * k + 5), "#F6CE7C") for k in range(36))
    letters = f'<g clip-path="url(#g)">{inside}</g>'
    return fill(box(0, 0, 100, 90), MUSTARD) + sun + moved(fill(big, NAVY), 1.6, 1.6) + stroke(big, 2.8, PAPER) + letters + fill(box(0, 0, 0, 0)) + f'<clipPath id="g"><path d="{big}"/></clipPath>'


# ---------------------------------------------------------------- equalizer: what glass shows while music plays

equalizer = vinyl("Equalizer")
GLOW = '<filter id="glow" x="-20%" y="-20%" width="140%" height="140%"><feGaussianBlur stdDeviation="2.4"/></filter><linearGradient id="up" gradientUnits="userSpaceOnUse" x1="0" y1="90" x2="0" y2="10"><stop offset="0" stop-color="#2BE3D0"/><stop offset="0.55" stop-color="#54C7FF"/><stop offset="1" stop-color="#FF5FA2"/></linearGradient><radialGradient id="out" gradientUnits="userSpaceOnUse" cx="50" cy="50" r="48"><stop offset="0.2" stop-color="#FFD45C"/><stop offset="0.6" stop-color="#FF7A5C"/><stop offset="1" stop-color="#C35CFF"/></radialGradient>'


def neon(svg):
    """Tubes behind glass: a bright core in its own haze."""
    return draw(f'<g filter="url(#glow)" opacity="0.8">{svg}</g>{svg}', 384, GLOW)


LEVELS = (0.34, 0.55, 0.80, 0.96, 0.72, 0.60, 0.85, 0.66, 0.44, 0.58, 0.36, 0.22)


@equalizer
def bars():
    return neon(fill("".join(box(5 + 7.6 * k, 88 - 5.6 * i, 6, 4, 1) for k, v in enumerate(LEVELS) for i in range(int(v * 14))), "url(#up)"))


@equalizer
def bars_mirrored():
    return neon(fill("".join(box(4 + 5.4 * k, 50 - 42 * v, 3.4, 84 * v, 1.6) for k, v in enumerate(0.10 + 0.88 * abs(math.sin(0.55 * k + 0.4)) * math.exp(-((k - 8) / 6.5) ** 2) for k in range(17))), "url(#up)"))


@equalizer
def bars_round():
    return neon(fill("".join(wedge(50, 50, 21 + 26 * (0.25 + 0.75 * abs(math.sin(k * 0.61) * math.cos(k * 0.23 + 0.5))), 19, 7.5 * k + 1.2, 7.5 * k + 6.2) for k in range(48)), "url(#out)") + stroke(disc(50, 50, 15), 1.4, "#FFD45C"))


@equalizer
def ripples():
    return neon("".join(stroke(disc(50, 50, r, 0.98 * r), w, "url(#out)") for r, w in ((4, 3.4), (11, 3), (19, 2.6), (27.5, 2.1), (36.5, 1.6), (45.5, 1.0))))


@equalizer
def ripples_crossing():
    rings = lambda x, y, c: "".join(stroke(disc(x, y, r), 1.9 - 0.035 * r, c, f'opacity="{1 - r / 46:.2f}"') for r in range(4, 42, 5))
    return neon(rings(32, 42, "#54C7FF") + rings(68, 58, "#FF5FA2"))


@equalizer
def rain():
    d, out = np.random.default_rng(12), ""
    for k in range(46):
        x, y, long = d.uniform(8, 98), d.uniform(3, 74), d.uniform(5, 15)
        out += fill(brush((x, y, 0.2), (x - 0.25 * long, y + long, 1.7)), "url(#up)")
    return neon(out + "".join(stroke(disc(x, y, r, 0.32 * r), 1.1, "#2BE3D0") for x, y, r in ((18, 90, 8), (44, 92, 11), (74, 89, 9), (60, 84, 5), (30, 84, 4))))


@equalizer
def tide():
    wave = lambda k: curve(*[(x, 50 + (30 - 4.6 * k) * math.exp(-((x - 50) / 30) ** 2) * math.sin(x / (5.4 + 0.5 * k) + 0.8 * k)) for x in np.linspace(3, 97, 90)])
    return neon("".join(stroke(wave(k), 2.6 - 0.42 * k, ("#2BE3D0", "#54C7FF", "#8E8BFF", "#C35CFF", "#FF5FA2")[k]) for k in range(5)))


@equalizer
def lighthouse_beat():
    beams = "".join(fill(poly((50, 30), (50 + s * 46, y), (50 + s * 46, y + h)), "#FFD45C", f'opacity="{o}"') for s in (1, -1) for y, h, o in ((6, 7, 0.5), (20, 9, 0.95), (38, 7, 0.6)))
    tower = fill(poly((42, 92), (45, 38), (55, 38), (58, 92)), "url(#up)") + fill(box(45, 25, 10, 10, 1.5), "#FFE9A0") + fill(poly((42.5, 23.6), (50, 15), (57.5, 23.6)), "#FF5FA2")
    return neon(beams + tower + "".join(fill(box(x, 92 - h, 4, h, 1), "url(#up)") for x, h in ((8, 14), (14, 26), (20, 18), (26, 34), (32, 22), (64, 28), (70, 40), (76, 20), (82, 30), (88, 12))))


# ---------------------------------------------------------------- files

COLOURS = {"BWSimple": 12, "BWOrnament": 12, "BWIllustrations": 12, "BWPremium": 12, "Race": 40, "Logo": 40, "Premium": 56, "Equalizer": 96}


def path_of(name):
    return f"vinyls/{VINYLS[name][0].lower()}/{name}"


def make(name):
    category, draws = VINYLS[name]
    save(draws(), CONTENT / f"{path_of(name)}.png", COLOURS[category])
    print(name, flush=True)


def catalogue():
    out = ["// What can be stuck onto a car. A vinyl is called by its picture; art/print/vinyls.py draws them and writes this list.", "{", '  "VinylsDB": {', '    "vinylsData": {']
    rows = [f'      "{path_of(name)}": {{ "category": "{category}" }}' for name, (category, _) in VINYLS.items()]
    (CONTENT / "vinyls" / "catalogue.jsonc").write_text("\n".join(out) + "\n" + ",\n".join(rows) + "\n    }\n  }\n}\n")


def main(args):
    if args[:1] == ["--sheet"]:
        tints = {"BWSimple": (245, 178, 66), "BWOrnament": (150, 214, 196), "BWIllustrations": (248, 243, 228), "BWPremium": (240, 196, 120)}
        montage([CONTENT / f"{path_of(n)}.png" for n in VINYLS], args[1], 8, 200, tint=lambda f: tints.get(next(c for c in COLOURS if c.lower() == f.parent.name)))
        return
    names = [n for n in VINYLS if not args or any(a in n for a in args)]
    with multiprocessing.Pool(2) as pool:
        pool.map(make, names, chunksize=1)
    catalogue()


if __name__ == "__main__":
    main(sys.argv[1:])
