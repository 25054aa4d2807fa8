"""What stands in the streets of Old Harbor: lamps, cranes, benches, fish boxes, signs and trees.

    blender -b -P world_things.py -- folder [--draft]

Writes town_things.glb, town_signs.glb and town_trees.glb, with a .low.glb beside the first. Each thing looks to -y.
"""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from land_kit import *  # noqa: E402,F403
from land_kit import COLOURS, Prints, Sheet, board_sign, on_post, picture, railing, rope, shade, stick, thing  # noqa: E402
import land_kit as kit  # noqa: E402
from leaves import barked, coloured, leafy, twigs  # noqa: E402
from world_wares import display  # noqa: E402

IRON = "plain:iron"

# Boards over the shops and the words on them; a slash parts two lines.
FIRMS = {
    "tock": ("TOCK & SON, CLOCKS", (0.20, 0.33, 0.38), (0.95, 0.88, 0.70)), "bellamy": ("BELLAMY UMBRELLAS", (0.91, 0.86, 0.74), (0.42, 0.20, 0.18)), "brack": ("BRACK & DAUGHTER, FLUIDS", (0.30, 0.42, 0.30), (0.96, 0.92, 0.80)),
    "timm": ("TIMM'S BAKERY", (0.62, 0.28, 0.22), (0.97, 0.90, 0.74)), "gazette": ("KESTRUM GAZETTE", (0.90, 0.87, 0.78), (0.18, 0.19, 0.21)), "haddock": ("HADDOCK INSURANCE", (0.24, 0.29, 0.36), (0.93, 0.92, 0.88)),
    "moll": ("MOLL FUNERALS", (0.13, 0.13, 0.14), (0.88, 0.82, 0.66)), "books": ("BOOKS, MOSTLY DRY", (0.44, 0.26, 0.20), (0.95, 0.88, 0.72)), "hats": ("HATS FOR ANY WIND", (0.86, 0.80, 0.70), (0.28, 0.26, 0.34)),
    "lanterns": ("LANTERNS, LIT DAILY", (0.17, 0.27, 0.28), (0.97, 0.82, 0.50)), "jam": ("JAM FROM LAST YEAR", (0.55, 0.20, 0.24), (0.96, 0.90, 0.78)), "lido": ("KESTRUM LIDO, TICKETS", (0.45, 0.66, 0.66), (0.97, 0.95, 0.88)), "ferry": ("KESTRUM FERRY", (0.93, 0.91, 0.84), (0.20, 0.37, 0.48)), "pump": ("THE OTHER PUMP, CLOSED", (0.80, 0.62, 0.32), (0.20, 0.20, 0.20))
}
# Others in the same trade: a street has room for several bakers, but not for several called Timm.
NAMES = {
    "tock": ("SLOW HANDS, REPAIRS", "HALF PAST, WATCHES", "THE OTHER CLOCK"), "bellamy": ("DRY HEADS", "HANDLES & SPOKES", "PARASOLS, FOR NOW"), "brack": ("OILS OF CHARACTER", "LAMP OIL, CLEAR", "THE FULL CAN"),
    "timm": ("MORNING ROLLS", "CRUST & CRUMB", "HARBOR BREAD"), "gazette": ("PAPER & INK", "PRINTS, WHILE WET", "YESTERDAY'S NEWS"), "haddock": ("CAREFUL & CO.", "POLICIES, DRY", "ROOFS & RISKS"),
    "moll": ("WREATHS & RIBBONS", "STONES, CUT QUIETLY", "LILIES ONLY"), "books": ("SECOND CHAPTERS", "MAPS & CHARTS", "THE READING ROOM"), "hats": ("CAPS & RIBBONS", "THE WIDE BRIM", "FELT & STRAW"),
    "lanterns": ("WICKS & GLASS", "EVENING LAMPS", "SHIP LIGHTS"), "jam": ("PLUMS & QUINCES", "HONEY, SLOW", "PICKLES & CO.")
}


def board_of(firm, turn):
    """Of the shops in one trade each has another name, until there are no more."""
    k = turn % (len(NAMES[firm]) + 1)
    return f"firm {firm} {k + 1}" if k else f"firm {firm}"


BOARDS = {  # name: words, width, height, back, ink, height above ground
    "deep": ("DEEP WATER", 1.1, 0.42, (0.93, 0.90, 0.82), (0.70, 0.24, 0.19), 1.5), "tide": ("NO PARKING/AT HIGH TIDE", 1.0, 0.62, (0.93, 0.90, 0.82), (0.20, 0.36, 0.44), 2.0), "later": ("FERRY/NEXT DEPARTURE: LATER", 1.6, 0.66, (0.30, 0.45, 0.50), (0.96, 0.93, 0.84), 1.9),
    "fish": ("FRESH FISH/ASK AGAIN", 0.9, 0.62, (0.93, 0.86, 0.70), (0.28, 0.33, 0.36), 1.1), "slip": ("SLIPWAY/BOATS FIRST", 1.1, 0.6, (0.90, 0.74, 0.42), (0.22, 0.22, 0.22), 1.6), "steps": ("CHAPEL STEPS/THIRTY, AND A BENCH", 1.5, 0.58, (0.93, 0.90, 0.82), (0.30, 0.36, 0.28), 1.7),
    "slow": ("PLEASE DRIVE/AS IF WE KNEW YOU", 1.4, 0.66, (0.45, 0.60, 0.53), (0.95, 0.92, 0.83), 1.9), "lost": ("LOST: ONE LAKE/REWARD", 0.5, 0.7, (0.95, 0.91, 0.80), (0.36, 0.42, 0.44), 1.5)
}
WALLS = {  # large boards on bare walls: words, the smaller words below, back, ink
    "lido": ("KESTRUM LIDO", "All sun. No water. Half price.", (0.52, 0.70, 0.70), (0.97, 0.94, 0.85)), "ferry": ("KESTRUM FERRY", "Next departure: when there is water.", (0.93, 0.88, 0.76), (0.24, 0.38, 0.47)),
    "bellamy": ("BELLAMY UMBRELLAS", "Like new. All of them.", (0.72, 0.36, 0.29), (0.97, 0.91, 0.78)), "haddock": ("HADDOCK INSURANCE", "It was probably you.", (0.27, 0.33, 0.40), (0.93, 0.90, 0.82))
}
STREETS = {"quay": "THE QUAY", "ropewalk": "ROPEWALK", "market": "MARKET STREET", "lane": "CUSTOM HOUSE LANE", "town": "TOWN STREET", "hill": "HILL ROAD"}


def lamp():
    """Gas lamps once, electric since; one arm, so that lorries pass."""
    thick = 1.6 if kit.LOW else 1  # or from afar it would be thinner than a pixel, and its lamp would hang in the air
    g = lathe([(0.17, 0), (0.17, 0.12), (0.12, 0.20), (0.12, 0.75), (0.075 * thick, 0.86), (0.055 * thick, 5.4), (0.075 * thick, 5.46), (0.05, 5.52)], 6 if kit.LOW else 10, "z", (0, 0, 0), IRON)
    arm = [(0, 0, 5.35), (0, -0.30, 5.85), (0, -0.95, 6.02), (0, -1.45, 5.86)]
    g += tube(arm, 0.032 * thick, 5, 2 if kit.LOW else 4, IRON)
    g += lathe([(0.03, 0.22), (0.07, 0.16), (0.34, 0.0), (0.33, -0.015), (0.05, 0.10)], 8 if kit.LOW else 14, "z", (0, -1.45, 5.66), IRON)
    g += lathe([(0.0, -0.15), (0.10, -0.11), (0.13, -0.02), (0.09, 0.06)], 6 if kit.LOW else 10, "z", (0, -1.45, 5.68), "lamp_glass")
    if not kit.LOW:
        g += torus(0.20, 0.014, "x", (0, -0.30, 5.52), 12, IRON)
    return g, [((-0.13, -0.13, 0), (0.13, 0.13, 5.3))]


def bollard():
    g = lathe([(0.24, 0), (0.24, 0.08), (0.16, 0.16), (0.145, 0.42), (0.22, 0.50), (0.24, 0.58), (0.18, 0.66), (0.0, 0.69)], 7 if kit.LOW else 12, "z", (0, 0, 0), IRON)
    return g, [((-0.2, -0.2, 0), (0.2, 0.2, 0.65))]


def post():
    g = lathe([(0.09, 0), (0.085, 0.72), (0.11, 0.76), (0.11, 0.82), (0.06, 0.92), (0.0, 0.94)], 6 if kit.LOW else 9, "z", (0, 0, 0), "plain:navy")
    return g, [((-0.1, -0.1, 0), (0.1, 0.1, 0.9))]


def bench():
    g = join(*[box((1.8, 0.085, 0.04), (0, -0.17 + k * 0.11, 0.46), 0, "plain:wood") for k in range(4)] + [box((1.8, 0.04, 0.10), (0, 0.21 + k * 0.03, 0.62 + k * 0.14), 0, "plain:wood") for k in range(2)])
    g += both(box((0.06, 0.44, 0.05), (0.72, 0, 0.42), 0, IRON)) + both(box((0.06, 0.05, 0.46), (0.72, -0.18, 0.23), 0, IRON)) + both(box((0.06, 0.05, 0.86), (0.72, 0.21, 0.43), 0, IRON))
    return g, [((-0.9, -0.2, 0), (0.9, 0.28, 0.85))]


def bin_():
    g = lathe([(0.20, 0.08), (0.25, 0.12), (0.27, 0.80), (0.29, 0.84), (0.24, 0.84), (0.22, 0.70)], 7 if kit.LOW else 12, "z", (0, 0, 0), "plain:navy")
    return g + lathe([(0.24, 0.70), (0.0, 0.70)][::-1], 7, "z", (0, 0, 0), "plain:black"), [((-0.25, -0.25, 0), (0.25, 0.25, 0.84))]


def letter_box():
    g = box((0.48, 0.36, 0.66), (0, 0, 1.10), 0.04, "plain:mustard") + box((0.10, 0.10, 0.80), (0, 0, 0.40), 0, IRON) + box((0.32, 0.02, 0.035), (0, -0.185, 1.28), 0, "plain:black") + lathe([(0.26, 0), (0.0, 0.10)], 4, "z", (0, 0, 1.43), "plain:mustard").turn("z", 45)
    return g, [((-0.24, -0.18, 0), (0.24, 0.18, 1.45))]


def hydrant():
    g = lathe([(0.15, 0), (0.15, 0.06), (0.10, 0.08), (0.10, 0.52), (0.125, 0.54), (0.125, 0.58), (0.10, 0.62), (0.05, 0.70), (0.0, 0.76)], 7 if kit.LOW else 12, "z", (0, 0, 0), "plain:red")
    return g + both(rod(0.055, 0.10, "x", (0.13, 0, 0.42), 6, 0, "plain:red")), [((-0.15, -0.15, 0), (0.15, 0.15, 0.75))]


def trough(seed):
    """Hewn from one stone, full to the rim and over it."""
    from land_plants import clump

    kit.artkit.TEXTURED["boulder"] = 2.4
    shape = [(0.60, 0.19, 0.0), (0.63, 0.22, 0.36), (0.67, 0.26, 0.37), (0.67, 0.26, 0.46), (0.60, 0.20, 0.46), (0.60, 0.20, 0.41)]
    g = loft([[(-x, -y, z), (x, -y, z), (x, y, z), (-x, y, z)] for x, y, z in (shape[:4] if kit.LOW else shape)], "boulder")
    g = Geo(g.v, [f for f in g.f if max(g.v[i][2] for i in f) > 0], "boulder")
    rng = np.random.default_rng(seed)
    for k, x in enumerate((-0.38, 0.0, 0.38)):
        at, size = (x, rng.uniform(-0.03, 0.03), 0.45), (0.29, 0.25, rng.uniform(0.17, 0.27))
        g += leafy(clump(at, size, seed * 10 + k, "tree", 2 if kit.LOW else 3, 6 if kit.LOW else 9, 0.16, 0.05, 0.5), "flowers")
        g += twigs(at, np.array(size) * 1.08, 2 if kit.LOW else 9, seed * 10 + k, ["flowers"], 0.62 if kit.LOW else 0.50, 0.6, 0.0)
    return g


def planter():
    return trough(4), [((-0.65, -0.25, 0), (0.65, 0.25, 0.6))]


def table():
    g = rod(0.35, 0.035, "z", (0, 0, 0.73), 8 if kit.LOW else 16, 0, "plain:white") + rod(0.025, 0.72, "z", (0, 0, 0.36), 5, 0, IRON) + rod(0.02, 2.4, "z", (0, 0, 1.2), 5, 0, "plain:white")
    for a in (0, 130, 235):
        c = box((0.38, 0.38, 0.035), (0, 0, 0.45), 0, "plain:teal") + box((0.38, 0.03, 0.30), (0, 0.20, 0.74), 0, "plain:teal")
        if not kit.LOW:
            c += join(*[box((0.03, 0.03, 0.88 if y > 0 else 0.45), (x, y, 0.44 if y > 0 else 0.225), 0, IRON) for x in (-0.17, 0.17) for y in (-0.17, 0.19)])
        g += c.turn("z", -90).move(0.72, 0).turn("z", a + 20)
    for i in range(8):
        a, b = 2 * math.pi * i / 8, 2 * math.pi * (i + 1) / 8
        rim = np.array([(1.3 * math.cos(a), 1.3 * math.sin(a), 2.08), (1.3 * math.cos(b), 1.3 * math.sin(b), 2.08), (0, 0, 2.52)])
        m = "plain:coral" if i % 2 else "plain:cream"
        g += Geo(rim, [(0, 1, 2)], m) + Geo(rim - (0, 0, 0.012), [(2, 1, 0)], m)
    return g, [((-0.35, -0.35, 0), (0.35, 0.35, 0.75))]


def slats(w, d, h, mat):
    """A box of boards with gaps, open above."""
    if kit.LOW:
        return box((w, d, h), (0, 0, h / 2), 0, mat)
    g = box((w - 0.03, d - 0.03, 0.03), (0, 0, 0.03), 0, mat)
    for k in range(3):
        z = h * (k + 0.5) / 3
        g += join(*[box((w, 0.02, h / 3 - 0.03), (0, s * d / 2, z), 0, mat) for s in (-1, 1)] + [box((0.02, d, h / 3 - 0.03), (s * w / 2, 0, z), 0, mat) for s in (-1, 1)])
    return g


def fish_boxes():
    rng = np.random.default_rng(3)
    g = Geo()
    for k, (x, y, z) in enumerate(((0, 0, 0), (0.86, 0.05, 0), (0.02, 0.02, 0.3), (0.84, 0.0, 0.3), (0.05, -0.02, 0.6), (0.4, 0.62, 0), (0.42, 0.60, 0.3))):
        g += slats(0.8, 0.5, 0.28, ("plain:drift", "plain:teal", "plain:wood")[k % 3]).turn("z", rng.uniform(-6, 6)).move(x, y, z)
    return g, [((-0.4, -0.27, 0), (1.27, 0.85, 0.85))]


def barrels():
    b = lathe([(0.22, 0), (0.28, 0.22), (0.30, 0.42), (0.28, 0.62), (0.22, 0.84), (0.20, 0.84), (0.20, 0.80)], 8 if kit.LOW else 12, "z", (0, 0, 0), "up:wood")
    if not kit.LOW:
        b += join(*[lathe([(r, z), (r, z + 0.05)], 12, "z", (0, 0, 0), IRON) for r, z in ((0.262, 0.12), (0.305, 0.33), (0.305, 0.47), (0.262, 0.67))])
    return b + b.turn("z", 30).move(0.64, 0.1) + b.turn("z", 70).move(0.3, 0.58) + b.turn("y", 90).move(1.1, 0.75, 0.30), [((-0.3, -0.3, 0), (0.95, 0.9, 0.85))]


def crates():
    g = slats(1.1, 1.1, 1.0, "plain:wood") + slats(0.9, 0.8, 0.8, "plain:drift").turn("z", 12).move(1.15, 0.1) + slats(0.8, 0.8, 0.7, "plain:plank").turn("z", -8).move(0.05, 0.05, 1.0)
    return g, [((-0.55, -0.55, 0), (0.55, 0.55, 1.7)), ((0.6, -0.4, 0), (1.65, 0.6, 0.8))]


def nets():
    """A heap of nets with floats, and a coil of rope."""
    rng = np.random.default_rng(7)
    g = lathe([(0.95, 0), (0.85, 0.22), (0.45, 0.42), (0.0, 0.48)], 9, "z", (0, 0, 0), "plain:rope").bend(lambda v: v * (1 + 0.10 * np.sin(5 * v[:, :1] + 3 * v[:, 1:2])))
    for k in range(4 if kit.LOW else 12):
        a, r = rng.uniform(0, 6.28), rng.uniform(0.3, 0.85)
        g += lathe([(0.0, -0.09), (0.08, -0.04), (0.08, 0.04), (0.0, 0.09)], 6, "x", (r * math.cos(a), r * math.sin(a), 0.50 - 0.42 * r), ("plain:coral", "plain:mustard")[k % 2])
    if not kit.LOW:
        g += join(*[torus(0.36 - 0.02 * k, 0.035, "z", (1.5, 0.2, 0.04 + 0.06 * k), 14, "plain:drift") for k in range(4)])
    return g, [((-0.8, -0.8, 0), (0.8, 0.8, 0.35))]


def anchor():
    g = stick((0, 0, 0.1), (0, 0.5, 2.3), 0.075, IRON, 6) + stick((-0.75, 0.45, 2.0), (0.75, 0.45, 2.0), 0.06, "plain:plank", 6) + torus(0.16, 0.035, "x", (0, 0.53, 2.45), 10, IRON)
    arc = [(0.95 * math.sin(t), 0.0, 0.95 - 0.95 * math.cos(t) + 0.06) for t in np.linspace(-1.15, 1.15, 5 if kit.LOW else 9)]
    g += tube(arc, 0.075, 6, mat=IRON, smooth=False) + both(box((0.30, 0.05, 0.34), (0.88, 0, 0.62), 0, IRON).turn("y", -25, (0.88, 0, 0.62)))
    return g + box((1.6, 1.0, 0.22), (0, 0.1, -0.02), 0.03, "plain:stone"), [((-0.9, -0.4, 0), (0.9, 0.6, 2.2))]


def stall():
    """Market stall."""
    g = box((2.6, 1.1, 0.06), (0, 0, 0.86), 0, "plain:wood") + box((2.5, 1.0, 0.5), (0, 0, 0.58), 0, "up:drift") + join(*[box((0.06, 0.06, 2.3 + 0.3 * (y > 0)), (x, y, 1.15 + 0.15 * (y > 0)), 0, "plain:white") for x in (-1.25, 1.25) for y in (-0.6, 0.6)])
    n = 5 if kit.LOW else 9
    for i in range(n):
        x0, x1 = -1.45 + 2.9 * i / n, -1.45 + 2.9 * (i + 1) / n
        q = np.array([(x0, -0.95, 2.12), (x1, -0.95, 2.12), (x1, 0.75, 2.62), (x0, 0.75, 2.62)])
        m = ("plain:teal", "plain:cream")[i % 2]
        g += Geo(q, [(0, 1, 2, 3)], m) + Geo(q - (0, 0, 0.012), [(3, 2, 1, 0)], m)
        f = np.array([(x0, -0.95, 1.90), (x1, -0.95, 1.90), (x1, -0.95, 2.12), (x0, -0.95, 2.12)])
        g += Geo(f, [(0, 1, 2, 3)], m) + Geo(f + (0, 0.01, 0), [(3, 2, 1, 0)], m)
    # Only the counter is solid: one talks to the seller over it.
    return g + display(), [((-1.3, -0.6, 0), (1.3, 0.6, 1.05))]


def flagpole():
    thick = 1.7 if kit.LOW else 1
    g = lathe([(0.20, 0), (0.20, 0.25), (0.07 * thick, 0.3), (0.04 * thick, 9.0), (0.08 * thick, 9.05), (0.0, 9.15)], 6 if kit.LOW else 9, "z", (0, 0, 0), "plain:white")
    t = np.linspace(0, 1, 4 if kit.LOW else 8)
    v = np.concatenate([[(0.05 + 2.3 * x, 0.20 * math.sin(6 * x), 8.8 - z - 0.22 * x * x) for x in t] for z in (0, 0.5, 1.0, 1.5)])
    k = len(t)
    for row, m in enumerate(("plain:teal", "plain:cream", "plain:coral")):
        f = [(row * k + i + k, row * k + i + k + 1, row * k + i + 1, row * k + i) for i in range(k - 1)]
        g += Geo(v, f, m) + Geo(v + (0, 0.012, 0), [q[::-1] for q in f], m)
    return g, [((-0.12, -0.12, 0), (0.12, 0.12, 6))]


def fence():
    g = join(*[box((0.10, 0.025, 0.88 + 0.06 * (k % 2)), (-1.40 + k * (0.4 if kit.LOW else 0.2), 0, 0.48), 0, "plain:white") for k in range(8 if kit.LOW else 15)]) + join(*[box((3.0, 0.04, 0.08), (0, 0.03, z), 0, "plain:white") for z in (0.30, 0.74)])
    return g + box((0.11, 0.11, 1.6), (-1.5, 0.04, 0.3), 0, "plain:white"), [((-1.5, -0.05, 0), (1.5, 0.08, 0.95))]


def hedge():
    """Clipped every spring, whoever may have moved away."""
    rng = np.random.default_rng(5)
    n, m = (4, 2) if kit.LOW else (10, 4)
    x, z = np.linspace(-1.53, 1.53, n + 1), np.linspace(-0.1, 1.0, m + 1)
    g = Geo()
    rough = rng.uniform(-0.05, 0.05, (n + 1, m + 1, 2))
    for s in (-1, 1):
        v = np.array([(x[i], s * (0.30 - 0.04 * z[j]) + rough[i, j, 0], z[j] + rough[i, j, 1] * (j > 0)) for i in range(n + 1) for j in range(m + 1)])
        f = [(i * (m + 1) + j, (i + 1) * (m + 1) + j, (i + 1) * (m + 1) + j + 1, i * (m + 1) + j + 1) for i in range(n) for j in range(m)]
        g += Geo(v, f if s < 0 else [q[::-1] for q in f], "hedge")
    top = np.array([(x[i], s * 0.26 + rough[i, m, 0], z[m] + rough[i, m, 1]) for i in range(n + 1) for s in (-1, 1)])
    g += Geo(top, [(2 * i, 2 * i + 2, 2 * i + 3, 2 * i + 1) for i in range(n)], "hedge")
    for s in (-1, 1):
        q = [(s * 1.53, -0.3, -0.1), (s * 1.53, 0.3, -0.1), (s * 1.53, 0.26, 1.0), (s * 1.53, -0.26, 1.0)]
        g += Geo(q if s > 0 else q[::-1], [(0, 1, 2, 3)], "hedge")
    # It grows behind stone, so that nobody takes it for something that gives way.
    g += box((3.0, 0.78, 0.42), (0, 0, 0.11), 0, "plain:stone") + box((3.0, 0.86, 0.07), (0, 0, 0.355), 0 if kit.LOW else 0.01, "plain:white")
    return g, [((-1.5, -0.4, 0), (1.5, 0.4, 0.95))]


def vault():
    """A cellar in the harbor wall, rented by the year."""
    a = np.linspace(0, math.pi, 5 if kit.LOW else 9)
    arch = lambda r: [(r, 0.0), *[(r * math.cos(t), 1.9 + r * math.sin(t)) for t in a], (-r, 0.0)]  # noqa: E731
    inner, outer = np.array(arch(1.25)), np.array(arch(1.62))
    g = Geo(np.column_stack([inner[:, 0], np.full(len(inner), -0.03), inner[:, 1]]), [tuple(range(len(inner)))[::-1]], "up:teal")
    for p, q, r, s in zip(inner, inner[1:], outer[1:], outer):
        g += Geo([(p[0], -0.12, p[1]), (s[0], -0.12, s[1]), (r[0], -0.12, r[1]), (q[0], -0.12, q[1])], [(3, 2, 1, 0)], "plain:stone")
        g += Geo([(p[0], -0.12, p[1]), (q[0], -0.12, q[1]), (q[0], -0.02, q[1]), (p[0], -0.02, p[1])], [(3, 2, 1, 0)], "plain:stone")
    g.f = [f if np.cross(g.v[f[1]] - g.v[f[0]], g.v[f[2]] - g.v[f[0]])[1] < 1e-9 else f[::-1] for f in g.f]
    if not kit.LOW:
        g += join(*[box((2.3, 0.05, 0.10), (0, -0.05, z), 0, IRON) for z in (0.5, 1.7)]) + box((0.03, 0.05, 3.0), (0, -0.05, 1.5), 0, IRON)
    return g, []


def front_page(w, h, turn):
    """What is printed on it, as one sees it from the counter: a headline, a picture of no lake, and the rest."""
    side, ink = (-1, 1)[turn % 2], -0.002
    g = picture("plain:tar", 0.84 * w, 0.10 * h, (0, ink, 0.39 * h)) + picture(("plain:sand", "plain:slate", "plain:sky")[turn % 3], 0.46 * w, 0.30 * h, (side * 0.19 * w, ink, 0.13 * h))
    for k in range(10):  # the first ones run beside the picture
        g += picture("plain:slate", (0.32 if k < 5 else 0.84) * w, 0.022 * h, (-side * 0.26 * w if k < 5 else 0, ink, (0.26 - 0.066 * k - 0.02 * (k > 4)) * h))
    return g


def kiosk():
    """The Gazette, if it happened. Open in front, with room for who sells it."""
    n = 8
    g = lathe([(1.25, 0), (1.25, 0.9), (1.18, 0.95), (1.10, 0.95), (1.10, 0.0)], n, "z", (0, 0, 0), "plain:green").turn("z", 22.5)
    g += lathe([(0.0, 2.30), (1.10, 2.30), (1.22, 2.30), (1.55, 2.42), (1.5, 2.55), (0.7, 3.0), (0.16, 3.3), (0.0, 3.7)], n, "z", (0, 0, 0), "plain:green").turn("z", 22.5)
    for k in range(n):
        if k not in (0, 1, 7):  # where one looks in
            g += box((0.92, 0.05, 1.38), (0, -1.07, 1.63), 0, "plain:green").turn("z", 45 * k)
    for a in (-22.5, 22.5):
        g += box((0.06, 0.06, 1.38), (0, -1.15, 1.63), 0, "plain:green").turn("z", a)
    g += box((1.5, 0.46, 0.05), (0, -1.24, 0.97), 0, "plain:wood")
    paper = ("plain:cream", "plain:white", "plain:pink", "plain:cream", "plain:mustard", "plain:white", "plain:teal")
    for k in range(0 if kit.LOW else 4):  # today's, and those of the days before
        pile = join(*[box((0.28, 0.36, 0.022), (0, 0, 0.012 + 0.025 * i), 0, paper[k]).turn("z", (2, -3, 1, 4, -1)[(i + k) % 5]) for i in range((4, 2, 6, 1)[k])])
        g += (pile + front_page(0.28, 0.36, k).turn("x", -90).turn("z", (2, -3, 1, 4, -1)[((4, 2, 6, 1)[k] - 1 + k) % 5]).move(0, 0, pile.v[:, 2].max())).move(-0.54 + 0.36 * k, -1.25, 0.995)
    for k in range(0 if kit.LOW else 15):  # what nobody has asked for yet hangs behind the counter
        sheet = box((0.25, 0.02, 0.33), (0, 0, 0), 0, paper[k % 7]) + front_page(0.25, 0.33, k).turn("z", 180).move(0, 0.010)
        g += sheet.move(-0.29 + 0.29 * (k % 3), -1.03, 2.05 - 0.42 * (k // 3 % 2)).turn("z", (180, 135, 225, 90, 270)[k // 3])
    walls = [((-1.15, -1.15, 0), (1.15, 1.15, 1.0)), ((-0.5, 0.98, 1.0), (0.5, 1.15, 2.9)), ((-1.15, -0.3, 1.0), (-0.98, 0.98, 2.9)), ((0.98, -0.3, 1.0), (1.15, 0.98, 2.9))]
    return g, walls


def ladder():
    """Down the quay wall, for those who still expect to swim."""
    g = both(stick((0.22, -0.05, -6.4), (0.22, -0.05, 0.9), 0.025, IRON, 4)) + join(*[stick((-0.22, -0.05, z), (0.22, -0.05, z), 0.016, IRON, 3 if kit.LOW else 4) for z in np.arange(-6.2, 0.1, 0.6 if kit.LOW else 0.34)])
    return g, []


def wayside(name):
    words, w, h, _, _, z = BOARDS[name]
    return on_post("signs/" + name, w, h, z), [((-0.06, -0.06, 0), (0.06, 0.06, z + h / 2))]


def street_name(name):
    g = rod(0.035, 2.9, "z", (0, 0, 1.45), 6, 0, IRON) + box((1.42, 0.03, 0.34), (0.72, 0, 2.7), 0, "plain:white")
    return g + picture(f"signs/street {name}", 1.38, 0.30, (0.72, -0.018, 2.7), "-y") + picture(f"signs/street {name}", 1.38, 0.30, (0.72, 0.018, 2.7), "y"), [((-0.05, -0.05, 0), (0.05, 0.05, 2.9))]


def firm(board):
    return box((4.7, 0.07, 0.56), (0, 0, 0), 0, "plain:wood") + picture(f"signs/{board}", 4.6, 0.48, (0, -0.037, 0)), []


def closed():
    """On a shop's door, by two strings."""
    return join(*[stick((s * 0.14, 0, 0.11), (0, 0, 0.24), 0.004, IRON, 3) for s in (-1, 1)]) + box((0.42, 0.016, 0.25), (0, 0, 0), 0, "plain:cream") + picture("notices/closed", 0.41, 0.245, (0, -0.010, 0)), []


def hoarding(name):
    w, h = 6.4, 3.4
    g = box((w + 0.2, 0.10, h + 0.2), (0, 0.03, 0), 0, "plain:plank") + picture(f"signs/wall {name}", w, h, (0, -0.03, 0))
    return g + join(*[stick((x, 0, h / 2), (x, -0.85, h / 2 + 0.35), 0.045, IRON, 3) + box((0.34, 0.16, 0.10), (x, -0.9, h / 2 + 0.35), 0, IRON) for x in (-2.1, 0, 2.1)]), []


def hanging(name):
    """A board on a bracket; it is read from along the street."""
    g = stick((0, 0.02, 0.44), (0, -1.05, 0.44), 0.03, IRON, 4) + stick((0, 0.02, 0.80), (0, -0.95, 0.46), 0.022, IRON, 3) + box((0.05, 0.84, 0.62), (0, -0.60, 0), 0, "plain:wood")
    return g + picture(f"signs/badge {name}", 0.78, 0.56, (0.027, -0.60, 0), "x") + picture(f"signs/badge {name}", 0.78, 0.56, (-0.027, -0.60, 0), "-x"), []


def badge(s, name, ink):
    """What the firm deals in, as a shape."""
    w, h = s.size
    x, y = w / 2, h / 2
    if name == "tock":
        s.disc(x, y, 44, ink).disc(x, y, 37, (0.95, 0.92, 0.84)).rect(x - 2, y - 28, 4, 30, ink).rect(x, y - 2, 22, 4, ink)
    elif name == "bellamy":
        s.shape([(x + 46 * math.cos(t), y + 6 - 40 * math.sin(t)) for t in np.linspace(0, math.pi, 20)], ink).rect(x - 2, y - 38, 4, 78, ink).rect(x, y + 36, 12, 4, ink)
    elif name == "brack":
        s.shape([(x, y - 46), (x + 28, y + 8), (x + 20, y + 32), (x, y + 42), (x - 20, y + 32), (x - 28, y + 8)], ink)
    elif name == "timm":
        s.disc(x, y, 46, ink, ry=26).rect(x - 26, y - 16, 5, 30, (0.95, 0.85, 0.65)).rect(x - 3, y - 18, 5, 34, (0.95, 0.85, 0.65)).rect(x + 20, y - 16, 5, 30, (0.95, 0.85, 0.65))
    elif name == "gazette":
        s.rect(x - 36, y - 42, 72, 84, ink).rect(x - 30, y - 34, 60, 12, (0.95, 0.93, 0.88))
        for k in range(6):
            s.rect(x - 30, y - 16 + k * 9, 60, 3, (0.95, 0.93, 0.88))
    elif name == "haddock":
        s.disc(x - 8, y, 38, ink, ry=20).shape([(x + 22, y), (x + 50, y - 22), (x + 50, y + 22)], ink).disc(x - 30, y - 5, 4, (0.95, 0.93, 0.88))
    elif name == "moll":
        s.rect(x - 5, y - 42, 10, 84, ink).rect(x - 26, y - 20, 52, 10, ink)
    elif name == "books":
        s.shape([(x - 50, y - 30), (x - 3, y - 20), (x - 3, y + 36), (x - 50, y + 26)], ink).shape([(x + 50, y - 30), (x + 3, y - 20), (x + 3, y + 36), (x + 50, y + 26)], ink)
    elif name == "hats":
        s.disc(x, y + 22, 54, ink, ry=12).rect(x - 28, y - 34, 56, 54, ink, 14)
    elif name == "lanterns":
        s.shape([(x - 24, y - 20), (x, y - 44), (x + 24, y - 20)], ink).rect(x - 20, y - 16, 40, 42, ink).disc(x, y + 5, 12, (1, 0.97, 0.84)).rect(x - 24, y + 30, 48, 10, ink)
    elif name == "jam":
        s.rect(x - 28, y - 26, 56, 66, ink, 10).rect(x - 32, y - 42, 64, 13, ink, 4).rect(x - 20, y - 8, 40, 26, (0.95, 0.93, 0.88))
    else:
        s.shape([(x - 46, y + 6), (x + 46, y + 6), (x + 30, y + 30), (x - 32, y + 30)], ink).rect(x - 2, y - 44, 4, 50, ink).shape([(x + 4, y - 40), (x + 34, y), (x + 4, y)], ink)


def badge_sheet(name, back, ink):
    s = Sheet(156, 112, back)
    badge(s, name, ink)
    return s


def prints():
    p = Prints("signs", 2048)
    for name, (words, w, h, back, ink, _) in BOARDS.items():
        board_sign(name, words, (w, h), back, ink, len(name), high=min(34, h * 200 * 0.26))
    for name, (words, back, ink) in FIRMS.items():
        for k, other in enumerate((words, *NAMES.get(name, ()))):
            ground, letters = (ink, back) if k % 2 else (back, ink)
            s = Sheet(680, 71, ground).rect(6, 6, 668, 59, letters, 6).rect(9, 9, 662, 53, ground, 5)
            p.add(board_of(name, k) if k else f"firm {name}", s.words(other, 340, 49, 30, letters, 0.04, "centre", 622).worn(len(other) + k, 0.22, (0.86, 0.80, 0.68)))
        s = Sheet(156, 112, back).rect(4, 4, 148, 104, ink, 8).rect(7, 7, 142, 98, back, 7)
        badge(s, name, ink)
        p.add(f"badge {name}", s.worn(len(words) + 1, 0.2, (0.86, 0.80, 0.68)))
    for name, (words, small, back, ink) in WALLS.items():
        s = Sheet(640, 340, back).rect(14, 14, 612, 312, ink, 10).rect(19, 19, 602, 302, back, 8)
        big = badge_sheet(name, back, ink)
        s.a[60 * s.FINE:172 * s.FINE, 242 * s.FINE:398 * s.FINE] = big.a
        p.add(f"wall {name}", s.words(words, 320, 226, 44, ink, 0.05, "centre", 560).words(small, 320, 278, 24, ink, 0.01, "centre", 540).worn(len(words), 0.42, tuple(np.array(back) * 0.5 + 0.38)))
    for name, words in STREETS.items():
        s = Sheet(276, 60, (0.16, 0.28, 0.36)).rect(4, 4, 268, 52, (0.93, 0.90, 0.82), 5).rect(7, 7, 262, 46, (0.16, 0.28, 0.36), 4)
        p.add(f"street {name}", s.words(words, 138, 41, 22, (0.93, 0.90, 0.82), 0.03, "centre", 240).worn(len(words), 0.12))
    s = Sheet(200, 120, (0.93, 0.90, 0.82)).rect(6, 6, 188, 108, (0.70, 0.24, 0.19), 8).rect(10, 10, 180, 100, (0.93, 0.90, 0.82), 6)
    notices = Prints("notices", 512)
    notices.add("closed", s.words("CLOSED", 100, 62, 40, (0.70, 0.24, 0.19), 0.04, "centre", 170).words("PLEASE KNOCK", 100, 92, 18, (0.28, 0.33, 0.36), 0.03, "centre", 170).worn(6, 0.12))
    notices.finish()
    p.finish()


# --------------------------------------------------------------------------
# Trees


def crown(at, r, seed, sorts, far):
    """Leaves round a dark heart, lit as one round whole."""
    from land_plants import clump

    size = np.array((r, r, r * 0.86))
    g = leafy(clump(at, size * (0.90 if far else 0.70), seed, "tree", 2 if far else 4, 6 if far else 9, 0.20, 0.12), sorts[0])
    rng = np.random.default_rng(seed)
    for k in range(0 if far else 5):  # boughs that stand out
        a = 1.26 * k + rng.uniform(-0.3, 0.3)
        p = np.array(at) + size * (0.60 * math.cos(a), 0.60 * math.sin(a), 0.42 if k % 2 else -0.36)
        g += leafy(clump(p, size * rng.uniform(0.40, 0.52), seed * 20 + k, "tree", 2, 6, 0.20), sorts[0]) + twigs(p, size * 0.46, 13, seed * 20 + k, sorts, 0.55, 0.15, -0.6)
    g += twigs(at, size, 14 if far else 84, seed, sorts, 0.52 if far else 0.31)
    centre = np.array(at) - (0, 0, r * 0.4)
    g.n = [unit(0.75 * unit(g.v[list(f)] - centre) + 0.25 * unit(n)) for f, n in zip(g.f, g.n)]
    return g


def tree(seed, tall, r, sorts, far):
    g = tube([(0, 0, -0.3), (0.05, 0.04, tall * 0.3), (-0.05, 0.06, tall * 0.62)], (0.30 if far else 0.20) * tall / 8, 4 if far else 8, 1 if far else 3, "tree")
    g.n = [None] * len(g.f)
    g = barked(g, tall * 0.62)
    if not far:
        g += coloured(join(*[stick((0, 0.04, tall * 0.38), (r * 0.6 * math.cos(a), r * 0.6 * math.sin(a), tall * 0.66), 0.06, "tree", 4) for a in (0.4, 2.5, 4.6)]), "wood")
    return g + crown((0, 0, tall - r * 0.92), r, seed, sorts, far)


TREES = {"lime 0": (71, 8.2, 2.7, ("lime", "lime2", "lime")), "lime 1": (72, 6.6, 2.2, ("lime2", "lime")), "maple 0": (73, 9.6, 3.3, ("maple", "lime")), "maple 1": (74, 7.4, 2.6, ("gold", "gold"))}


def write_trees(folder):
    clean_scene()
    for k, (name, how) in enumerate(TREES.items()):
        for far in (False, True):
            kit.LOW = far
            g = tree(*how, far)
            o = part(name + " far" * far, g.move(k * 9.0, 9.0 * far), (k * 9.0, 9.0 * far, 0), kind="plant", sway=0.14)
            tall = max(p[2] for p in o.bound_box)
            data = o.data.color_attributes.new("Light", "FLOAT_COLOR", "POINT").data
            z = np.array([p.co[2] for p in o.data.vertices]) / tall
            light = np.clip(0.50 + 0.55 * z, 0, 1)
            data.foreach_set("color", np.column_stack([light, light, light, np.ones(len(z))]).ravel())
            o.data.color_attributes.active_color_index = o.data.color_attributes.render_color_index = 0
            print(f"  {o.name}: {triangle_count([o])} triangles")
    kit.LOW = False
    export(folder / "town_trees.glb", export_image_format="JPEG")


THINGS = {
    "lamp": lamp, "bollard": bollard, "post": post, "bench": bench, "bin": bin_, "letter box": letter_box, "hydrant": hydrant, "planter": planter, "table": table, "fish boxes": fish_boxes, "barrels": barrels, "crates": crates, "nets": nets, "anchor": anchor, "ladder": ladder,
    "stall": stall, "vault": vault, "flagpole": flagpole, "fence": fence, "hedge": hedge, "kiosk": kiosk
}
SIGNS = {**{f"sign {n}": lambda n=n: wayside(n) for n in BOARDS}, **{f"street {n}": lambda n=n: street_name(n) for n in STREETS}, **{f"firm {n}": lambda n=n: firm(f"firm {n}") for n in FIRMS}, **{board_of(n, k): lambda n=n, k=k: firm(board_of(n, k)) for n in NAMES for k in (1, 2, 3)}, **{f"hanging {n}": lambda n=n: hanging(n) for n in FIRMS},
         **{f"wall {n}": lambda n=n: hoarding(n) for n in WALLS}, "closed": closed}


def write(folder, file, builders, low, draft):
    begin_things(low)
    if file == "town_signs":
        prints()
    elif file == "town_things":
        leaves, shade_ = cloud(256, 0.75, 21), cloud(256, 1.4, 22)
        textured("hedge", np.clip(0.30 + 1.15 * (leaves - 0.42) + 0.2 * (shade_ - 0.5), 0.08, 1)[..., None] * np.array((0.56, 0.66, 0.34)), 0.95, 1.5)
    made = set_out(builders, lambda name: 0 if file == "town_signs" else 2.2, (9.0, 4.0))
    if not draft and file != "town_signs":
        shade(made, 0.9, 10 if low else 24)
    write_things(folder, file)


def main():
    args = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else []
    folder, draft = Path(next((a for a in args if not a.startswith("--")), ".")), "--draft" in args
    write_trees(folder)
    if "--trees" in args:
        return
    write(folder, "town_things", THINGS, True, draft)
    write(folder, "town_things", THINGS, False, draft)
    write(folder, "town_signs", SIGNS, False, draft)


if __name__ == "__main__":
    main()
