"""Prints the covers of the six records that play in cars; each is called like its tune in content/sounds/music.

    python3 covers.py                 all
    python3 covers.py slow            those whose name contains a word
"""
import math
import sys

import numpy as np
from ink import *  # noqa: F403
from vinyls import bands, glints

COVERS = {}


def cover(title, ink=INK, by="The Dry Dock Five"):
    """Two or three plates of colour below a key block, and the year nobody remembers."""
    def register(make):
        def cut():
            b = Block(320, seed=len(title), pitch=2.6)
            plates, name = make(b)
            b.at().frame = ""
            b.sheet *= 0
            pixels = b.print(f"{plates}{name}", ink)
            worn = np.random.default_rng(len(title)).standard_normal(pixels.shape[:2])
            y, x = np.mgrid[0:320, 0:320] - 159.5
            ring_ = np.exp(-((np.hypot(x, y) - 141) / 3.2) ** 2)  # where the record has pressed through for years
            fade = np.clip(0.10 * ring_ + 0.03 * ndimage.gaussian_filter(worn, 1.4) * 4 * (0.5 + ring_), 0, 0.3)[..., None]
            pixels[..., :3] = pixels[..., :3] * (1 - fade) + fade * np.array((0.95, 0.90, 0.80))
            return pixels
        COVERS[make.__name__] = cut
        return make
    return register


SHEET = box(0, 0, 100, 100)


@cover("LOW TIDE", NAVY)
def sunday_garage(b):
    deck, keel = spline([(14, 62), (36, 69), (60, 70), (86, 62)]), spline([(86, 62), (80, 76), (62, 86), (40, 86), (24, 77), (14, 62)])
    hull, cabin = d_of(np.vstack([deck, keel])), poly((46, 70), (48, 61), (64, 60), (68, 69))
    b.at(0, 2, 1, 7).form(cabin, 0, bright=0.95, edge=0.6, bulge=0.1).form(hull, 6, bright=0.82, edge=0.7).solid(curve((17, 66), (38, 73), (60, 74), (84, 66)), 0.9)
    b.solid("M44 69L44 27", 1.6).solid("M44 29L16 63M44 29L84 63", 0.5).solid(disc(53, 65, 1.3)).solid(disc(59, 65, 1.3)).at()
    b.hatch(box(0, 80, 100, 20), lambda x, y: 0.86 - 0.25 * (y - 80) / 20, 0, 0.8, 2.8, 22)
    lines = "".join(stroke(curve(*[(x, 56 - 5.2 * k + (1 + 0.3 * k) * math.sin(x / 9 + k)) for x in np.linspace(-2, 102, 20)]), 2.2 - 0.25 * k, "#F3E7C9") for k in range(6))
    return fill(SHEET, "#EFB36B") + fill(disc(70, 40, 15), CORAL) + lines + fill(box(0, 70, 100, 30), "#D9C39A") + moved(fill(cabin, PAPER) + fill(hull, TEAL), 0, 2, 1, 7), fill(words("LOW TIDE", 50, 19, 11, "poster", space=1, fit=88), NAVY)


@cover("FERRY AT NOON", NAVY)
def tea_at_four(b):
    hull = poly((18, 66), (84, 64), (77, 76), (26, 77))
    b.form(hull, 0, bright=0.75, edge=0.6).solid(box(32, 55, 36, 9), 0.9).solid(box(46, 42, 9, 13), 0.9)
    b.hatch(box(0, 76, 100, 24), lambda x, y: 0.80 + 0.2 * np.sin(x / 6 + y), 0, 0.8, 2.8, 18)
    sun = fill(disc(50, 42, 30), MUSTARD) + "".join(fill(wedge(50, 42, 80, 33, 15 * k, 15 * k + 7), "#F6CE7C") for k in range(24))
    return fill(SHEET, "#F7E2B0") + sun + fill(box(0, 74, 100, 26), TEAL) + glints(50, 80, 34, 6, MINT, 3, 3) + fill(hull, RED) + fill(box(32, 55, 36, 9), PAPER) + fill(box(46, 42, 9, 13), CORAL), \
        fill(words("Ferry at Noon", 50, 16, 12.5, "signwriter", fit=90), NAVY)


@cover("NO LAKE TONIGHT")
def long_straight(b):
    b.solid(poly((0, 62), (100, 62), (100, 64), (0, 64)), 0.2)
    road = poly((47, 62), (53, 62), (92, 100), (8, 100))
    dashes = "".join(fill(poly((50 - w, y), (50 + w, y), (50 + 1.4 * w, y + h), (50 - 1.4 * w, y + h)), MUSTARD) for y, w, h in ((65, 0.3, 2), (69, 0.5, 3.4), (75.5, 0.9, 5.4), (85.5, 1.5, 9)))
    d = np.random.default_rng(3)
    stars = "".join(fill(disc(x, y, r), PAPER) for x, y, r in zip(d.uniform(2, 98, 46), d.uniform(26, 58, 46), d.uniform(0.2, 0.6, 46)))
    lamps = fill(disc(47, 70, 1.3), "#FFF3C4") + fill(disc(53, 70, 1.3), "#FFF3C4")
    return bands(0, 62, ("#101A33", "#1C2B52", "#3A3A6E", "#7A4A78", "#D9657A")) + stars + fill(disc(72, 40, 9), "#F9EDC2") + fill(box(0, 62, 100, 38), "#2A2436") + fill(road, "#17141F") + dashes + lamps, \
        fill(words("NO LAKE", 50, 15, 11, "quay", fit=86), "#FF8FA3") + fill(words("TONIGHT", 50, 28, 9, "quay", fit=66), "#8FD0C8")


@cover("FIVE BOLTS")
def corner_by_corner(b):
    hexagon = lambda x, y, r, t: d_of([(x + r * math.cos(a + t), y + r * math.sin(a + t)) for a in np.arange(6) * math.pi / 3])
    plates = fill(SHEET, CORAL) + "".join(fill(wedge(50, 58, 90, 0, 72 * k - 18, 72 * k + 18), "#EE8A5F") for k in range(5)) + fill(disc(50, 58, 33), PAPER) + stroke(disc(50, 58, 33), 1.4, INK) + fill(disc(50, 58, 9), TEAL)
    b.solid(ring(50, 58, 9.5, 8.4))
    for k in range(5):
        a = 2 * math.pi * k / 5 - math.pi / 2
        x, y = 50 + 20.5 * math.cos(a), 58 + 20.5 * math.sin(a)
        plates += fill(hexagon(x, y, 7.4, 0.3 * k), MUSTARD if k else RED)
        b.form(hexagon(x, y, 7.4, 0.3 * k), 30 * k, bright=0.9, edge=0.7, deep=3, gap=0.2).solid(ring(x, y, 3.8, 3.1))
    return plates, fill(words("FIVE BOLTS", 50, 17, 11.5, "racer", space=0.8, fit=90), INK)


@cover("BOATHOUSE BASS")
def boot_shaker(b):
    house, roof = poly((30, 84), (31, 56), (69, 56), (70, 84)), poly((24, 58), (50, 36), (76, 58))
    b.form(house, 90, bright=0.8, edge=0.8, bulge=0.1).form(roof, 0, bright=0.6, edge=0.8, bulge=0.2).solid(disc(50, 71, 10.5)).cut(ring(50, 71, 8.6, 6.8)).cut(disc(50, 71, 3.2))
    rings_ = "".join(stroke(disc(50, 68, r), 3.2, c) for r, c in zip(range(22, 92, 8), ("#FF5FA2", "#F2745C", MUSTARD, "#8FD0C8", "#54A7C8", "#5A62B8", "#FF5FA2", "#F2745C", MUSTARD)))
    return fill(SHEET, "#17132B") + rings_ + fill(house, "#C96A44") + fill(roof, "#4E9A9C") + fill(box(0, 84, 100, 16), "#0E0B1C"), \
        outlined(words("BOATHOUSE", 50, 17, 10, "quay", fit=90), PAPER, 2, "#17132B") + outlined(words("BASS", 50, 97, 11, "quay"), "#FF5FA2", 2, "#17132B")


@cover("LAST PUMP WALTZ", NAVY)
def slow_counter(b):
    """One, two, three, and the hose leads."""
    b.at(-12, 6, 1, -9)
    case, head = box(34, 36, 24, 46, 3), box(31, 24, 30, 16, 6)
    b.form(case, 90, bright=0.95, edge=0.8).form(head, 0, bright=0.95, edge=0.8).solid(box(36, 28, 20, 7), 0.8).solid(box(30, 82, 32, 3.5))
    b.solid(words("123", 46, 34, 4.6, "head", space=1.4)).at()
    hose = curve((46, 62), (62, 70), (72, 52), (62, 38), (74, 28), (88, 40), (82, 62), (70, 78), (80, 90))
    b.cut(hose, 4.2).solid(hose, 2.4)
    nozzle = poly((76, 86), (88, 90), (87, 94), (80, 92.6), (78.4, 97), (74.6, 96))
    b.cut(nozzle, 1).solid(nozzle)
    floor = "".join(fill(poly((x, 84), (x + 12.5, 84), (x + 12.5 + (x + 6 - 50) * 0.42, 100), (x + (x - 50) * 0.42, 100)), "#2C4E6A") for x in np.arange(-12, 112, 25))
    plates = moved(fill(case, RED) + fill(head, PAPER) + fill(box(36, 28, 20, 7), "#F6CE7C"), -12, 6, 1, -9)
    return fill(SHEET, "#8FC4B0") + fill(disc(50, 52, 36), "#F7E2B0") + fill(box(0, 84, 100, 16), "#3F6C86") + floor + plates, fill(words("Last Pump Waltz", 50, 14.5, 12, "signwriter", fit=92), NAVY)


def main(parts):
    for name, make in COVERS.items():
        if not parts or any(part in name for part in parts):
            save(make(), CONTENT / "ui" / "covers" / f"{name}.png", 48)
            print(name, flush=True)


if __name__ == "__main__":
    main(sys.argv[1:])
