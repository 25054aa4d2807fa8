"""What lies in the shop windows of Old Harbor, a picture for each firm: town_goods_<firm>.jpg.

    blender -b -P world_goods.py -- folder
"""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from props_kit import Sheet  # noqa: E402

WIDE, TALL = 500, 448
UPPER, LOWER = (168 / TALL, 1), (0, 280 / TALL)  # from below: of five shelves a window shows three, so that no two beside each other are alike
PAPER, DARK, GOLD, WOOD = (0.95, 0.92, 0.84), (0.16, 0.15, 0.15), (0.80, 0.62, 0.30), (0.42, 0.28, 0.18)
COLOURS = ((0.85, 0.35, 0.28), (0.93, 0.86, 0.70), (0.30, 0.55, 0.55), (0.90, 0.68, 0.30), (0.35, 0.42, 0.55), (0.80, 0.78, 0.74))


# Each stands on its shelf at (x, y) and says how much room it takes.
def clock(s, x, y, c, rng):
    r, t = rng.uniform(17, 32), rng.uniform(0, 6)
    s.disc(x + r, y - r, r, tuple(np.array(c) * 0.6)).disc(x + r, y - r, r * 0.8, PAPER)
    for long, turn in ((0.62, t), (0.42, t * 5 + 1)):
        a = np.array((math.sin(turn), -math.cos(turn)))
        b, m = np.array((-a[1], a[0])) * 1.6, np.array((x + r, y - r))
        s.shape([m - b, m + b, m + b + a * r * long, m - b + a * r * long], DARK)
    return 2 * r


def umbrella(s, x, y, c, rng):
    if rng.random() < 0.4:  # open, on its side
        r = rng.uniform(30, 38)
        s.shape([(x + r - r * math.cos(t), y - 14 - r * math.sin(t)) for t in np.linspace(0, math.pi, 16)], c)
        for k in range(1, 4):
            s.shape([(x + r * k / 2 - 1, y - 14), (x + r * k / 2 + 1, y - 14), (x + r, y - 14 - r)], tuple(np.array(c) * 0.7))
        s.rect(x + r - 1.5, y - 16, 3, 14, DARK).rect(x + r - 1.5, y - 4, 9, 3, DARK)
        return 2 * r
    h = rng.uniform(58, 72)
    s.shape([(x + 2, y - h), (x + 15, y - h), (x + 9, y - 4), (x + 7, y - 4)], c).rect(x + 7, y - h - 9, 3, 10, WOOD).rect(x + 7, y - h - 11, 10, 3, WOOD)
    return 15


def can(s, x, y, c, rng):
    w, h = rng.uniform(24, 40), rng.uniform(36, 66)
    s.rect(x, y - h, w, h, c, 3).rect(x, y - h * 0.68, w, h * 0.36, PAPER).rect(x + w * 0.25, y - h - 7, w * 0.4, 7, DARK)
    s.shape([(x + w / 2, y - h * 0.64), (x + w / 2 + 5, y - h * 0.42), (x + w / 2 - 5, y - h * 0.42)], c).disc(x + w / 2, y - h * 0.42, 5, c)
    return w


def bread(s, x, y, c, rng):
    r = rng.uniform(17, 25)
    if rng.random() < 0.5:
        s.disc(x + r * 1.3, y - r * 0.62, r * 1.3, (0.76, 0.50, 0.24), ry=r * 0.62)
        for k in (-1, 0, 1):
            s.shape([(x + r * 1.3 + k * r * 0.7 - 4, y - r * 0.4), (x + r * 1.3 + k * r * 0.7, y - r * 0.4), (x + r * 1.3 + k * r * 0.7 + 5, y - r * 1.05), (x + r * 1.3 + k * r * 0.7 + 1, y - r * 1.05)], (0.94, 0.80, 0.55))
        return 2.6 * r
    s.rect(x, y - r * 1.4, 2 * r, r * 1.4, (0.95, 0.88, 0.76), 4).rect(x, y - r * 1.4, 2 * r, r * 0.45, c, 3).disc(x + r, y - r * 1.5, 4, (0.75, 0.15, 0.15)).rect(x - 3, y - 3, 2 * r + 6, 3, (0.8, 0.8, 0.8))
    return 2 * r + 3


def paper(s, x, y, c, rng):
    w, h = 48, 66
    s.rect(x, y - h, w, h, PAPER).rect(x + 4, y - h + 4, w - 8, 9, DARK).rect(x + 4, y - h + 17, w / 2 - 5, 20, tuple(np.array(c) * 0.75))
    for k in range(8):
        s.rect(x + (w / 2 + 2 if k < 4 else 4), y - h + 17 + k * 5.4, w / 2 - 6 if k < 4 else w - 8, 2, (0.45, 0.44, 0.42))
    return w


def policy(s, x, y, c, rng):
    """What was insured, and the letter that says why not."""
    if rng.random() < 0.5:
        s.rect(x, y - 60, 46, 58, GOLD).rect(x + 4, y - 56, 38, 50, PAPER).disc(x + 33, y - 15, 6, (0.72, 0.18, 0.16))
        for k in range(5):
            s.rect(x + 8, y - 50 + k * 6, 30 if k else 18, 2.4 if k else 3.4, DARK)
        return 46
    s.rect(x + 4, y - 26, 44, 26, c).shape([(x, y - 26), (x + 26, y - 50), (x + 52, y - 26)], (0.60, 0.28, 0.22)).rect(x + 21, y - 17, 10, 17, WOOD).rect(x + 9, y - 20, 8, 8, DARK).rect(x + 35, y - 20, 8, 8, DARK)
    return 52


def wreath(s, x, y, c, rng):
    if rng.random() < 0.35:
        s.rect(x + 4, y - 52, 12, 46, PAPER).shape([(x + 10, y - 68), (x + 14, y - 57), (x + 10, y - 52), (x + 6, y - 57)], (1, 0.80, 0.40)).rect(x, y - 7, 20, 7, GOLD)
        return 20
    r = 31
    s.disc(x + r, y - r, r, (0.24, 0.36, 0.24)).disc(x + r, y - r, r * 0.5, (0.19, 0.16, 0.18))
    for k in range(9):
        a = k * 0.698
        s.disc(x + r + r * 0.75 * math.cos(a), y - r + r * 0.75 * math.sin(a), 5, PAPER if k % 2 else tuple(np.array(c) * 0.9))
    return 2 * r


def book(s, x, y, c, rng):
    w, h = rng.uniform(9, 17), rng.uniform(44, 68)
    s.rect(x, y - h, w, h, tuple(np.array(c) * rng.uniform(0.55, 1))).rect(x, y - h * 0.84, w, 3, GOLD).rect(x, y - h * 0.2, w, 2, GOLD)
    return w - (7 if rng.random() < 0.85 else 0)


def hat(s, x, y, c, rng):
    s.rect(x + 22, y - 24, 5, 24, WOOD).disc(x + 24, y - 24, 25, tuple(np.array(c) * 0.85), ry=6).rect(x + 11, y - 50, 26, 25, c, 7).rect(x + 11, y - 34, 26, 6, DARK)
    return 49


def lantern(s, x, y, c, rng):
    s.disc(x + 15, y - 56, 9, DARK).disc(x + 15, y - 56, 7, (0.2, 0.26, 0.27)).shape([(x + 4, y - 44), (x + 15, y - 56), (x + 26, y - 44)], c).rect(x + 5, y - 44, 20, 34, (1, 0.84, 0.48)).disc(x + 15, y - 24, 6, (1, 0.97, 0.84))
    s.rect(x + 5, y - 44, 2.5, 34, DARK).rect(x + 22.5, y - 44, 2.5, 34, DARK).rect(x + 1, y - 10, 28, 10, c)
    return 30


def jar(s, x, y, c, rng):
    w, h = 27, rng.uniform(36, 46)
    s.rect(x, y - h, w, h, tuple(np.array(((0.62, 0.14, 0.16), (0.85, 0.46, 0.12), (0.36, 0.16, 0.30), (0.74, 0.62, 0.20))[rng.integers(4)])), 5).rect(x + 3, y - h * 0.7, w - 6, h * 0.38, PAPER).disc(x + w / 2, y - h, w / 2 + 3, c, ry=6)
    return w


def small_car(s, x, y, c, rng):
    s.shape([(x, y - 9), (x + 2, y - 24), (x + 26, y - 27), (x + 38, y - 42), (x + 72, y - 42), (x + 84, y - 26), (x + 102, y - 23), (x + 104, y - 9)], c)
    s.shape([(x + 31, y - 27), (x + 40, y - 39), (x + 54, y - 39), (x + 54, y - 27)], DARK).shape([(x + 58, y - 27), (x + 58, y - 39), (x + 70, y - 39), (x + 79, y - 27)], DARK)
    for at in (22, 82):
        s.disc(x + at, y - 9, 10, DARK).disc(x + at, y - 9, 5, (0.75, 0.75, 0.74))
    return 104


GOODS = {  # the wall behind, what stands before it
    "tock": ((0.42, 0.30, 0.20), clock), "bellamy": ((0.24, 0.32, 0.33), umbrella), "brack": ((0.40, 0.24, 0.17), can), "timm": ((0.47, 0.38, 0.25), bread), "gazette": ((0.34, 0.36, 0.36), paper),
    "haddock": ((0.26, 0.31, 0.38), policy), "moll": ((0.19, 0.16, 0.18), wreath), "books": ((0.30, 0.22, 0.17), book), "hats": ((0.52, 0.44, 0.40), hat), "lanterns": ((0.20, 0.26, 0.27), lantern), "jam": ((0.50, 0.46, 0.34), jar),
    "motors": ((0.46, 0.48, 0.46), small_car)
}


def window(name):
    back, thing = GOODS[name]
    rng = np.random.default_rng(sum(map(ord, name)))
    s = Sheet(WIDE, TALL, back)
    for k in range(7):
        s.rect(0, k * 64, WIDE, 64, tuple(np.array(back) * (1.15 - 0.07 * k)))
    s.disc(130, 6, 90, (1, 0.85, 0.55), 0.25).disc(370, 6, 90, (1, 0.85, 0.55), 0.25)
    last = None
    for row, y in enumerate((104, 188, 270, 354, 438)):
        s.rect(0, y, WIDE, 9, (0.30, 0.20, 0.13)).rect(0, y, WIDE, 2, (0.62, 0.47, 0.33))
        x = 14.0 + 6 * row
        while x < WIDE - (110 if thing == small_car else 62):
            last = rng.choice([k for k in range(len(COLOURS)) if k != last])
            x += thing(s, x, y, tuple(np.array(COLOURS[last]) * rng.uniform(0.85, 1.05)), rng) + 9
    return s


def main():
    from land_terrain import save_jpeg

    folder = Path(sys.argv[sys.argv.index("--") + 1])
    for name in GOODS:
        save_jpeg(folder / f"town_goods_{name}.jpg", window(name).pixels(), 86)


if __name__ == "__main__":
    main()
