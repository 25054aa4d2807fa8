"""Builds the stops along Shore Road: the bakery and the Last Pump, like the landmarks in land_marks.py.

    blender -b -P land_stops.py [-- folder/ names ...] [--draft]
"""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from land_kit import *  # noqa: E402,F403
from land_kit import Hull, Prints, board_sign, curtained, glazing, lettering, mark, near, picture, plank_door, quad, ring_buoy, rope, run, saddle_roof, stick, thing  # noqa: E402
from land_marks import box_house, gable, windows  # noqa: E402
import land_kit as kit  # noqa: E402

artkit.MATERIALS["shop_glass"] = ((0.10, 0.13, 0.13), 0, 0.04, 0.12, 0)


def awning(width, reach, colours=("plain:coral", "plain:white"), n=9, drop=0.55):
    """Striped cloth over a counter, hung on the wall at z = 0, looking to -y."""
    g = Geo()
    n = 4 if kit.LOW else n
    for i in range(n):
        x0, x1 = -width / 2 + width * i / n, -width / 2 + width * (i + 1) / n
        for (a, b), (c, d) in (((0, 0), (-reach, -drop)), ((-reach, -drop), (-reach - 0.02, -drop - 0.20))):
            f = [(x0, a, b), (x0, c, d), (x1, c, d), (x1, a, b)]
            g += quad(*f, colours[i % 2]) + quad(*[(x, y, z - 0.015) for x, y, z in f[::-1]], colours[i % 2])
    return g


def bench(w=1.7, mat="up:drift"):
    return box((w, 0.4, 0.06), (0, 0, 0.46), 0, mat) + both(box((0.08, 0.34, 0.46), (w / 2 - 0.15, 0, 0.23), 0, "plain:wood"))


def loaf(length, r, mat="plain:mustard", cuts=5):
    """A loaf along x, cut on top, for the roof."""
    t = np.linspace(0, 1, 6 if kit.LOW else 12)
    prof = [(r * max(0.02, math.sin(math.pi * min(max(a, 0.0), 1.0)))**0.45, (a - 0.5) * length) for a in t]
    g = lathe(prof, 10 if kit.LOW else 18, "x", (0, 0, 0), mat).scale(1, 1, 0.8)
    if not kit.LOW:
        for k in range(cuts):
            x = (k - (cuts - 1) / 2) * length / (cuts + 1.2)
            g += tube([(x - 0.16, -r * 0.55, r * 0.62), (x, 0, r * 0.83), (x + 0.16, r * 0.55, r * 0.62)], 0.075, 6, 3, "plain:cream")
    return g


def bread(r, mat, cuts):
    """One for the shelf, along x."""
    t = np.linspace(0, np.pi, 7)
    g = lathe([(r * max(math.sin(a), 0)**0.7, -1.55 * r * math.cos(a)) for a in t], 10, "x", (0, 0, 0), mat)
    for k in range(cuts):
        x = r * 0.7 * (k - (cuts - 1) / 2)
        g += tube([(x - 0.14 * r, -0.52 * r, 0.80 * r), (x, 0, 0.97 * r), (x + 0.14 * r, 0.52 * r, 0.80 * r)], 0.09 * r, 2, 3, "plain:cream")
    return g.scale(1, 1, 0.86)


def sack():
    """Of flour, tied at the neck."""
    g = lathe([(0.20, 0), (0.262, 0.035), (0.285, 0.14), (0.282, 0.28), (0.255, 0.40), (0.18, 0.50), (0.085, 0.56), (0.08, 0.59), (0.125, 0.65), (0.155, 0.71), (0.13, 0.70), (0.05, 0.62)], 14, "z", (0, 0, 0), "plain:cream")

    def slump(v):
        a, z = np.arctan2(v[:, 1], v[:, 0]), v[:, 2]
        folds = 1 + 0.035 * np.cos(3 * a + 5 * z) + 0.10 * np.cos(7 * a) * smooth(z, 0.42, 0.62)
        return np.stack([v[:, 0] * folds, v[:, 1] * folds, z], 1)

    return g.bend(slump) + lathe([(0.085, 0.557), (0.105, 0.575), (0.085, 0.593)], 14, "z", (0, 0, 0), "plain:rope")


@mark()
def bakery():
    """A houseboat that ran aground beside the road and found its calling. The counter looks to the road."""
    board_sign("timm", "TIMM'S/IF IT IS WARM, IT IS BREAD", (2.4, 0.83), (0.95, 0.90, 0.78), (0.62, 0.28, 0.20), 2)
    board_sign("today", "TODAY/BREAD/TOMORROW/BREAD", (0.6, 0.9), (0.22, 0.26, 0.25), (0.93, 0.90, 0.82), 4)
    curtained(pot=(0.80, 0.30, 0.22))
    Prints.all["signs"].finish()
    hull = Hull(12.5, 5.2, 1.05, 0.35, 0.9, full=0.55, stations=14, ribs=7, borders=(3, 5))
    g = hull.shell(lambda t, s: "boards:white" if s > 0.80 else "boards:navy" if s > 0.42 else "boards:red").turn("z", 90).move(0.4, 0, -0.25)
    g += hull.deck("boards:drift", 0.04).turn("z", 90).move(0.4, 0, -0.25)
    x0, x1, y0, y1, floor, h = -4.3, 2.9, -2.0, 2.0, 0.75, 3.35
    holes = {"front": [(1.0, 1.65, 4.5, 2.95), (5.4, floor, 6.4, 2.85)], "left": [(1.2, 1.75, 2.8, 2.8)], "right": [(1.2, 1.75, 2.8, 2.8)], "back": [(1.0, 1.75, 2.4, 2.8), (4.6, 1.75, 6.0, 2.8)]}
    g += box_house(x0, x1, y0, y1, h, holes, "boards:pink", floor)
    g += windows(x0, x1, y0, y1, {"left": holes["left"], "right": holes["right"], "back": holes["back"]}, pane=None)
    for side, turn, at in (("left", 90, (x1, y0)), ("right", -90, (x0, y1)), ("back", 180, (x1, y1))):
        for hole in holes[side]:
            g += (room_afar if kit.LOW else room_behind)(hole).turn("z", turn).move(*at)
    # Over the counter one sees the walls from within
    w, d, thick = x1 - x0, y1 - y0, 0.17
    hatch = holes["front"][0]
    g += wall(w, h, (), "boards:cream", low=floor).move(x0, y1 - thick) + wall(w, h, [(w - hatch[2], hatch[1], w - hatch[0], hatch[3])], "boards:cream", low=floor).turn("z", 180).move(x1, y0 + thick)
    g += wall(d, h, (), "boards:cream", low=floor).turn("z", 90).move(x0 + thick, y0) + wall(d, h, (), "boards:cream", low=floor).turn("z", -90).move(x1 - thick, y1)
    g += quad((x0, y0, h), (x0, y1, h), (x1, y1, h), (x1, y0, h), "boards:drift")
    g += plank_door(1.0, 2.1, "up:teal").move(x0 + 5.9, y0 + 0.02, floor)
    for s, x in ((-90, x0), (90, x1)):
        g += gable(y1 - y0, 1.15, "up:pink").turn("z", s).move(x, 0, h)
    g += saddle_roof(y1 - y0, x1 - x0, 1.15, 0.5, 0.45, 0.08, "tin:teal", "plain:white").turn("z", 90).move((x0 + x1) / 2, 0, h)
    g += loaf(3.0, 0.62).turn("z", 5).move(-0.4, 0, h + 1.58)
    # The oven's chimney, taller than the house is long
    g += box((1.0, 1.0, 5.4), (-3.2, 1.2, 3.2), 0, "bricks:brick") + box((1.2, 1.2, 0.25), (-3.2, 1.2, 5.95), 0, "bricks:stone")
    g += lathe([(0.28, 0), (0.22, 0.5)], 10, "z", (-3.2, 1.2, 6.05), "plain:iron")
    cx = x0 + 2.75  # counter: shelves of bread in warm light behind it
    g += box((3.5, 0.05, 1.4), (cx, y0 + 0.9, 2.3), 0, "boards:plank") + box((3.9, 0.62, 0.08), (cx, y0 - 0.16, 1.62), 0, "up:wood")
    g += awning(4.1, 1.15).move(cx, y0 - 0.03, 3.28)
    for x in (-1.80, 1.80):  # its frame, and the glass before the loaves
        g += box((0.12, 0.13, 1.36), (cx + x, y0 - 0.01, 2.30), 0, "plain:white")
    g += box((3.72, 0.13, 0.12), (cx, y0 - 0.01, 2.98), 0, "plain:white") + box((3.48, 0.04, 0.035), (cx, y0 + 0.03, 2.10), 0, "plain:mustard")
    g += quad((cx - 1.74, y0 + 0.03, 1.66), (cx + 1.74, y0 + 0.03, 1.66), (cx + 1.74, y0 + 0.03, 2.09), (cx - 1.74, y0 + 0.03, 2.09), "shop_glass")
    g += picture("signs/timm", 3.0, 1.04, (cx, y0 - 0.10, 3.98), "-y") + box((3.1, 0.06, 1.12), (cx, y0 - 0.05, 3.98), 0, "plain:wood")
    for k in range(4):  # steps up to the door
        g += box((1.3, 0.30, 0.19), (x0 + 5.9, y0 - 0.28 - 0.30 * k, floor - 0.10 - 0.19 * k), 0, "up:drift")

    # Not among the small things: people sit here, and put down cakes.
    g += bench().turn("z", 8).move(-1.9, -4.3) + bench(1.4, "up:teal").turn("z", 78).move(-3.5, -5.2)
    table = rod(0.42, 0.05, "z", (0, 0, 0.74), 18, 0, "plain:white") + stick((0, 0, 0), (0, 0, 0.74), 0.04, "plain:iron") + rod(0.24, 0.03, "z", (0, 0, 0.02), 12, 0, "plain:iron")
    g += table.move(-1.8, -5.3)

    def small():
        g, rng = Geo(), np.random.default_rng(3)
        for z in (1.72, 2.12, 2.52):
            g += box((3.4, 0.30, 0.03), (cx, y0 + 0.74, z - 0.02), 0, "plain:wood")
            for k in range(9):
                r = rng.uniform(0.07, 0.11)
                turn = 0 if rng.random() < 0.6 else 90
                g += bread(r, ("plain:mustard", "plain:rust", "plain:straw")[k % 3], (3, 0, 2)[k % 3]).turn("z", turn).move(cx - 1.5 + k * 0.37 + rng.uniform(-0.04, 0.04), y0 + 0.70, z + r * 0.8)
        g += stick((cx + 0.4, y0 + 0.4, 3.2), (cx + 0.4, y0 + 0.4, 2.95), 0.01, "plain:iron") + lathe([(0.05, 0.1), (0.16, 0)], 12, "z", (cx + 0.4, y0 + 0.4, 2.85), "plain:teal") + lathe([(0.0, 0), (0.06, 0.05), (0.0, 0.1)], 8, "z", (cx + 0.4, y0 + 0.4, 2.80), "lamp_glass")
        for k in range(3):
            g += box((0.30, 0.22, 0.05), (cx - 1.2 + k * 0.5, y0 - 0.22, 1.69), 0, "plain:straw") + lathe([(0.0, 0), (0.08, 0.005), (0.10, 0.03), (0.098, 0.06), (0.07, 0.095), (0.03, 0.11), (0.0, 0.112)], 16, "z", (cx - 1.2 + k * 0.5, y0 - 0.22, 1.71), "plain:rust")
        # Beside the table, on which a cake stands now and then.
        g += stick((-2.4, -5.3, 0), (-2.4, -5.3, 2.5), 0.025, "plain:white") + rod(0.20, 0.08, "z", (-2.4, -5.3, 0.04), 12, 0, "plain:iron") + lathe([(1.25, 0), (0.7, 0.30), (0.0, 0.46)], 10, "z", (-2.4, -5.3, 2.12), "plain:coral")
        g += ring_buoy((x1 - 0.45, y0 - 0.07, 2.1), r=0.28)
        flour = sack()
        return g + flour.move(4.35, -2.6, 0) + flour.turn("z", 40).scale(0.9, 0.9, 0.9).move(4.85, -2.35, 0)

    g += near(small)
    if kit.LOW:  # the shelves are full from afar, too
        for z in (1.72, 2.12, 2.52):
            for k in range(9):
                x = cx - 1.5 + k * 0.37
                g += quad((x - 0.13, y0 + 0.62, z), (x + 0.13, y0 + 0.62, z), (x + 0.10, y0 + 0.64, z + 0.15), (x - 0.10, y0 + 0.64, z + 0.15), ("plain:mustard", "plain:rust", "plain:straw")[k % 3])
    board = picture("signs/today", 0.62, 0.93, (3.6, -3.55, 0.62), "-y") + picture("signs/today", 0.62, 0.93, (3.6, -3.45, 0.62), "y") + box((0.68, 0.04, 1.0), (3.6, -3.5, 0.62), 0, "plain:wood")
    g += board.turn("x", -9, (3.6, -3.55, 0))  # whoever comes from the lake reads it, too
    thing("bakery", g)


def room_behind(hole, deep=0.6):
    """What one sees through a window of `wall`: curtains, and shelves with cans before a papered wall."""
    a, b, c, d = hole
    y0, y1 = 0.13, 0.13 + deep
    g = quad((a, y1, b), (c, y1, b), (c, y1, d), (a, y1, d), "plain:mint") + quad((a, y0, b), (c, y0, b), (c, y1, b), (a, y1, b), "plain:wood") + quad((a, y1, d), (c, y1, d), (c, y0, d), (a, y0, d), "plain:cream")
    g += quad((a, y0, b), (a, y1, b), (a, y1, d), (a, y0, d), "plain:mint") + quad((c, y1, b), (c, y0, b), (c, y0, d), (c, y1, d), "plain:mint")
    for row, z in enumerate((b + 0.06, b + 0.56, b + 1.06)):
        if z + 0.35 > d:
            break
        g += box((c - a, 0.26, 0.035), ((a + c) / 2, y1 - 0.13, z), 0, "plain:wood")
        for k in range(int((c - a - 0.5) / 0.24)):
            x, mat = a + 0.36 + 0.24 * k, "plain:" + ("coral", "mustard", "teal", "cream", "navy")[(2 * k + 3 * row) % 5]
            if (k + 2 * row) % 4 == 3:
                g += box((0.17, 0.12, 0.24), (x, y1 - 0.14, z + 0.137), 0, mat) + rod(0.022, 0.04, "z", (x + 0.05, y1 - 0.14, z + 0.275), 8, 0, "plain:black")
            else:
                g += rod(0.07, 0.19, "z", (x, y1 - 0.14, z + 0.112), 12, 0.006, mat) + rod(0.071, 0.06, "z", (x, y1 - 0.14, z + 0.11), 12, 0, "plain:white")
    for x, s in ((a, 1), (c, -1)):  # gathered at the side, in folds
        t = np.linspace(0, 1, 17)
        p = [(x + s * 0.42 * u, y0 + 0.09 + 0.03 * math.cos(8 * math.pi * u)) for u in t][::s]
        g += join(*[quad((*q, b), (*r, b), (*r, d), (*q, d), "plain:cream") for q, r in zip(p, p[1:])])
    return g + quad((a, 0.10, b), (c, 0.10, b), (c, 0.10, d), (a, 0.10, d), "shop_glass")


def room_afar(hole):
    """The same from so far that only its colours are left: cans in rows between two curtains."""
    a, b, c, d = hole
    g = quad((a, 0.10, b), (c, 0.10, b), (c, 0.10, d), (a, 0.10, d), "plain:slate")
    for x in (a, c - 0.34):
        g += quad((x, 0.09, b), (x + 0.34, 0.09, b), (x + 0.34, 0.09, d), (x, 0.09, d), "plain:drift")
    for row, z in enumerate((b + 0.08, b + 0.58, b + 1.08)):
        if z + 0.3 > d:
            break
        for k, mat in enumerate(("plain:rust", "plain:mustard", "plain:teal")):
            x, w = a + 0.42 + k * (c - a - 0.84) / 3, (c - a - 0.84) / 3 - 0.14
            g += quad((x, 0.09, z), (x + w, 0.09, z), (x + w, 0.09, z + 0.26 - 0.05 * ((k + row) % 2)), (x, 0.09, z + 0.26 - 0.05 * ((k + row) % 2)), mat)
    return g


@mark()
def pump():
    """The Last Pump: one roof on two legs, one room, one lamp. It looks to the road."""
    board_sign("free", "FUEL/FREE", (1.2, 1.0), (0.95, 0.90, 0.78), (0.70, 0.28, 0.22), 2)
    board_sign("talk", "TALK/NOT OPTIONAL", (1.2, 0.6), (0.30, 0.44, 0.45), (0.95, 0.91, 0.80), 4)
    board_sign("open", "OPEN/SINCE YESTERDAY", (0.8, 0.4), (0.95, 0.90, 0.78), (0.25, 0.36, 0.45), 5)
    Prints.all["signs"].finish()
    g = box((17, 13.5, 0.5), (0, -2.6, -0.235), 0, "cast:stone")
    # A roof like a gull's wings
    for s in (-1, 1):
        p = [(0, 4.15), (s * 5.6, 5.05)]
        for (a, b), (c, d) in zip(p, p[1:]):
            q = [(a, -7.2, b), (a, -1.4, b), (c, -1.4, d), (c, -7.2, d)]
            top = [(x, y, z + 0.22) for x, y, z in q]
            if s < 0:
                q, top = q[::-1], top[::-1]
            g += quad(*q, "boards:cream") + quad(*top[::-1], "tin:coral")
            for i in range(4):
                j = (i + 1) % 4
                g += quad(q[j], q[i], top[i], top[j], "plain:coral") if i != (3 if s < 0 else 0) or a else Geo()
        g += stick((s * 0.7, -4.3, 0), (s * 2.1, -4.3, 4.45), 0.13, "plain:white", 8)
    g += prism([(-3.0, -0.6), (3.0, -0.6), (3.0, 0.6), (-3.0, 0.6)], 0.16, "z", (0, -4.3, 0.08), 0, "plain:white")  # the island for two pumps
    x0, x1, y0, y1, h = -4.0, 4.0, 0.6, 4.8, 3.2
    holes = {"front": [(0.6, 0.85, 4.6, 2.6), (5.6, 0, 6.6, 2.2)], "left": [(0.9, 1.0, 3.2, 2.4)], "right": [(0.9, 1.0, 3.2, 2.4)]}
    g += box_house(x0, x1, y0, y1, h, holes, "plaster:cream", -0.1) + windows(x0, x1, y0, y1, holes, bars=(3, 1), pane=None) + plank_door(1.0, 2.2, "up:coral").move(x0 + 6.1, y0 + 0.02)
    for side, turn, at in (("front", 0, (x0, y0)), ("left", 90, (x1, y0)), ("right", -90, (x0, y1))):
        g += (room_afar if kit.LOW else room_behind)(holes[side][0]).turn("z", turn).move(*at)
    g += box((x1 - x0 + 0.9, y1 - y0 + 0.9, 0.28), (0, (y0 + y1) / 2, h + 0.12), 0, "plain:teal") + box((x1 - x0 + 0.02, 0.03, 0.5), (0, y0 - 0.02, 0.25), 0, "plain:teal")
    # The sign, seen from both ends of the road
    sign = box((0.30, 3.0, 1.7), (0, 0, 6.4), 0, "plain:coral") + join(*[box((0.10, 0.10, 5.6), (0, y, 2.8), 0, "plain:white") for y in (-0.9, 0.9)])
    for s in (-1, 1):
        sign += lettering("LAST", 0.52, 0.05, "plain:cream", 0.0).turn("z", 90 * s).move(s * 0.18, 0, 6.62) + lettering("PUMP", 0.52, 0.05, "plain:cream", 0.0).turn("z", 90 * s).move(s * 0.18, 0, 5.82)
    sign += lathe([(0.0, 0), (0.34, 0.26), (0.38, 0.5), (0.22, 0.85), (0.0, 1.35)], 10, "z", (0, 0, 7.3), "plain:mustard")
    g += sign.move(7.2, -6.6)

    g += picture("signs/talk", 1.7, 0.85, (-1.1, y0 - 0.30, 3.85), "-y") + box((1.76, 0.05, 0.9), (-1.1, y0 - 0.26, 3.85), 0, "plain:wood")
    g += picture("signs/free", 1.3, 1.08, (0, -7.30, 4.75), "-y") + box((1.38, 0.06, 1.15), (0, -7.26, 4.75), 0, "plain:wood")
    g += picture("signs/open", 0.6, 0.3, (x0 + 6.1, y0 - 0.06, 1.55), "-y")

    def small():
        g = bench(1.9, "up:teal").move(-5.6, 0.2)
        for k in range(4):
            g += torus(0.26, 0.10, "z", (-5.3, 1.7, 0.10 + 0.19 * k), 12, "rubber")
        for x in (-2.9, 0, 2.9):
            g += lathe([(0.05, 0.16), (0.17, 0.02), (0.20, 0)], 12, "z", (x, -4.3, 3.95 + abs(x) * 0.16), "plain:teal") + lathe([(0.0, 0), (0.07, 0.05), (0.0, 0.1)], 8, "z", (x, -4.3, 3.92 + abs(x) * 0.16), "lamp_glass")
        return g + rope((-5.4, -7.1, 5.0), (7.2, -6.6, 7.3), 0.7)

    g += near(small)
    o = thing("pump", g)
    for k, x in enumerate((-1.6, 1.6)):
        spot(f"pump.place {k + 1}", (x, -4.3, 0.16), 0, o, kind="place")


if __name__ == "__main__":
    run()
