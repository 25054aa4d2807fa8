"""Builds everything in the yard that is there to be read: signs to find, signposts and the firms' boards along Shore Road.

    blender -b -P land_boards.py [-- folder/ names ...] [--draft]
"""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from land_kit import *  # noqa: E402,F403
from land_kit import Prints, Sheet, board_sign, mark, on_post, picture, run, stick, thing  # noqa: E402

# Darker than on paper: in the low sun, white would leave no words.
CREAM, INK, NAVY, TEAL, CORAL, MUSTARD = (0.80, 0.74, 0.62), (0.10, 0.11, 0.12), (0.10, 0.18, 0.27), (0.20, 0.40, 0.40), (0.66, 0.24, 0.17), (0.80, 0.57, 0.22)


@mark(far=False)
def signs():
    """Signs to find, each a root of its own."""
    def swan(s, w, h, ink):
        x, y, u = w * 0.5, h * 0.44, h / 120
        s.disc(x + 4 * u, y, 24 * u, ink, ry=13 * u).shape([(x - 18 * u, y + 4 * u), (x - 27 * u, y - 24 * u), (x - 20 * u, y - 34 * u), (x - 13 * u, y - 30 * u), (x - 17 * u, y - 22 * u), (x - 8 * u, y - 4 * u)], ink)
        s.shape([(x - 24 * u, y - 30 * u), (x - 37 * u, y - 25 * u), (x - 24 * u, y - 24 * u)], (0.85, 0.45, 0.30)).shape([(x + 18 * u, y - 4 * u), (x + 36 * u, y - 16 * u), (x + 26 * u, y + 6 * u)], ink)

    def lake(s, w, h, ink):
        s.rect(w * 0.18, h * 0.14, w * 0.64, h * 0.36, (0.55, 0.72, 0.78)).shape([(w * 0.18, h * 0.36), (w * 0.40, h * 0.22), (w * 0.58, h * 0.34), (w * 0.82, h * 0.24), (w * 0.82, h * 0.50), (w * 0.18, h * 0.50)], (0.38, 0.56, 0.64))

    board_sign("swans", "CAUTION: SWANS", (0.8, 0.8), MUSTARD, INK, 3, swan, 17)
    board_sign("upper", "UPPER KESTRUM", (1.3, 0.36), CREAM, NAVY, 4, high=27)
    board_sign("bridge", "LOW/BRIDGE", (0.9, 0.66), CREAM, (0.55, 0.13, 0.09), 5, high=36)
    board_sign("lost", "LOST: ONE LAKE/REWARD", (0.5, 0.7), CREAM, (0.25, 0.30, 0.33), 6, lake, 11)
    board_sign("reading", "DRIVE SLOWLY/WE ARE READING", (1.2, 0.66), (0.22, 0.36, 0.30), (0.90, 0.86, 0.75), 7, high=24)
    board_sign("last", "LAST CHANCE", (1.3, 0.5), CORAL, (0.93, 0.88, 0.77), 8, high=36)
    Prints.all["signs"].finish()

    for i, (name, w, h, z) in enumerate((("swans", 0.8, 0.8, 1.95), ("bridge", 0.9, 0.66, 2.05), ("lost", 0.5, 0.7, 1.35), ("reading", 1.2, 0.66, 1.45), ("last", 1.3, 0.5, 1.7))):
        thing("sign " + name, on_post("signs/" + name, w, h, z).move(i * 2, 0), (i * 2, 0, 0))
    g = box((1.34, 0.05, 0.40), (0, 0, 0), 0, "plain:white") + picture("signs/upper", 1.3, 0.36, (0, -0.03, 0)) + picture("signs/upper", 1.3, 0.36, (0, 0.03, 0), "y")
    g += prism([(0.67, -0.20), (0.67, 0.20), (0.92, 0.0)], 0.05, "y", (0, 0, 0), 0, "plain:white")
    post = stick((0, 0, -0.4), (0, 0, 2.5), 0.05, "plain:plank", 6)
    thing("sign upper", (g.turn("y", 90).move(0, -0.08, 1.35) + post).move(10, 0), (10, 0, 0))


# Whither, in degrees to the right from north, from each corner where one may turn off.
WAYS = {
    "slipway": (("BAKERY", 270), ("LAST PUMP", 90), ("BOATHOUSE", 180)),
    "pier road": (("PIER", 0), ("LAST PUMP", 90), ("BOATHOUSE", 270)),
    "lanes": (("LIDO", 0), ("SLUICE", 0), ("CHAPEL", 180), ("BAKERY", 90)),
    "lighthouse road": (("LIGHTHOUSE", 0), ("LAST PUMP", 270)),
    "airfield road": (("AIRFIELD", 0), ),
    "dam": (("SLUICE LEVER", 205), ),
    "south road": (("OLD HARBOR", 180), ("BOATHOUSE", 0)),
    "lake slipway": (("BOATHOUSE", 180), ),
}


@mark(far=False)
def signposts():
    """Posts with a finger for each place. They are set down unturned, or all of them would lie."""
    w, h = 1.25, 0.24
    ways = Prints("ways", 512)
    for name in sorted({name for fingers in WAYS.values() for name, _ in fingers}):
        ways.add(name, Sheet(250, 48, CREAM).words(name, 125, 36, 25, NAVY, 0.02, "centre", 216).worn(len(name), 0.2, (0.72, 0.66, 0.55)))
    ways.finish()
    for i, (corner, fingers) in enumerate(WAYS.items()):
        g = stick((0, 0, -0.4), (0, 0, 2.85), 0.06, "plain:white", 8) + lathe([(0.09, 0), (0.10, 0.06), (0.0, 0.14)], 8, "z", (0, 0, 2.83), "plain:coral")
        for k, (name, turn) in enumerate(fingers):
            f = box((w + 0.02, 0.03, h + 0.02), (0, 0, 0), 0, "plain:white") + prism([(-w / 2, -h / 2), (-w / 2, h / 2), (-w / 2 - 0.17, 0)], 0.03, "y", (0, 0, 0), 0, "plain:coral")
            f += picture("ways/" + name, w, h, (0, -0.017, 0)) + picture("ways/" + name, w, h, (0, 0.017, 0), "y")
            g += f.move(-w / 2 + 0.12, -0.075, 2.62 - 0.30 * k).turn("z", 90 - turn)
        thing(f"signpost {corner}", g.move(i * 4, 0), (i * 4, 0, 0))


def car(s, x, y, u, ink):
    s.shape([(x - 44 * u, y), (x - 44 * u, y - 15 * u), (x - 26 * u, y - 18 * u), (x - 15 * u, y - 32 * u), (x + 14 * u, y - 32 * u), (x + 27 * u, y - 18 * u), (x + 45 * u, y - 14 * u), (x + 45 * u, y)], ink)
    for k in (-1, 1):
        s.disc(x + k * 25 * u, y, 9.5 * u, CREAM).disc(x + k * 25 * u, y, 7 * u, ink)


def fish(s, x, y, u, ink):
    s.disc(x, y, 34 * u, ink, ry=14 * u).shape([(x + 26 * u, y), (x + 50 * u, y - 16 * u), (x + 44 * u, y), (x + 50 * u, y + 16 * u)], ink).disc(x - 22 * u, y - 3 * u, 2.6 * u, NAVY)


def umbrella(s, x, y, u, ink):
    a = np.linspace(math.pi, 2 * math.pi, 25)
    s.shape([(x + 40 * u * math.cos(t), y + 34 * u * math.sin(t)) for t in a], ink).rect(x - 1.5 * u, y - 36 * u, 3 * u, 64 * u, ink)
    for k in range(4):
        s.disc(x - 30 * u + k * 20 * u, y, 10 * u, MUSTARD, ry=4 * u)
    s.rect(x - 1.5 * u, y - 4 * u, 3 * u, 32 * u, ink)


def paper(s, x, y, u, ink):
    s.rect(x - 30 * u, y - 34 * u, 60 * u, 68 * u, ink).rect(x - 27 * u, y - 31 * u, 54 * u, 62 * u, CREAM).rect(x - 23 * u, y - 27 * u, 46 * u, 9 * u, ink)
    for k in range(6):
        s.rect(x - 23 * u, y - 12 * u + k * 7 * u, 46 * u if k > 3 else 21 * u, 2.4 * u, ink)
    s.rect(x + 2 * u, y - 12 * u, 21 * u, 23 * u, (0.55, 0.60, 0.60))


def window(s, x, y, u, ink):
    s.rect(x - 28 * u, y - 34 * u, 56 * u, 68 * u, ink).rect(x - 23 * u, y - 29 * u, 46 * u, 58 * u, (0.62, 0.80, 0.84)).rect(x - 23 * u, y + 4 * u, 46 * u, 25 * u, (0.92, 0.82, 0.62))
    s.disc(x + 9 * u, y - 14 * u, 7 * u, (0.98, 0.86, 0.55)).rect(x - 2 * u, y - 29 * u, 4 * u, 58 * u, ink)


def clock(s, x, y, u, ink):
    s.disc(x, y, 34 * u, ink).disc(x, y, 29 * u, CREAM)
    for k in range(12):
        a = k * math.pi / 6
        s.disc(x + 24 * u * math.cos(a), y + 24 * u * math.sin(a), (2.6 if k % 3 == 0 else 1.5) * u, ink)
    s.shape([(x - 2 * u, y), (x + 2 * u, y), (x + 1 * u, y - 22 * u), (x - 1 * u, y - 22 * u)], ink).shape([(x, y - 2 * u), (x, y + 2 * u), (x + 15 * u, y + 7 * u), (x + 15 * u, y + 5 * u)], ink)


def boat(s, x, y, u, ink):
    s.shape([(x - 42 * u, y + 4 * u), (x + 42 * u, y + 4 * u), (x + 30 * u, y + 22 * u), (x - 34 * u, y + 22 * u)], ink).rect(x - 24 * u, y - 10 * u, 42 * u, 12 * u, ink).rect(x - 4 * u, y - 28 * u, 10 * u, 17 * u, CORAL)


def drop(s, x, y, u, ink):
    s.disc(x, y + 8 * u, 20 * u, ink).shape([(x - 18.5 * u, y + 0.5 * u), (x + 18.5 * u, y + 0.5 * u), (x, y - 34 * u)], ink)


def loaf(s, x, y, u, ink):
    s.disc(x, y, 40 * u, ink, ry=20 * u).rect(x - 38 * u, y + 2 * u, 76 * u, 17 * u, ink, 6 * u)
    for k in (-1, 0, 1):
        s.shape([(x + k * 20 * u - 4 * u, y - 12 * u), (x + k * 20 * u + 1 * u, y - 13 * u), (x + k * 20 * u + 7 * u, y + 4 * u), (x + k * 20 * u + 2 * u, y + 5 * u)], CREAM)


# Who had money for a board: its ground, its letters, the drawing, the firm, what it says.
FIRMS = {
    "halvorn": (CREAM, NAVY, car, "HALVORN MOTORS", "A car. You know what for."),
    "haddock": (NAVY, CREAM, fish, "HADDOCK INSURANCE", "It was probably you."),
    "bellamy": (MUSTARD, INK, umbrella, "BELLAMY UMBRELLAS", "Like new. All of them."),
    "gazette": (CREAM, INK, paper, "KESTRUM GAZETTE", "If it happened, we will hear of it."),
    "hotel": ((0.78, 0.52, 0.43), NAVY, window, "HOTEL WATERFRONT", "Ask for a room with a memory."),
    "tock": (TEAL, CREAM, clock, "TOCK & SON, CLOCKS", "Open when we get there."),
    "ferry": ((0.50, 0.66, 0.69), NAVY, boat, "KESTRUM FERRY", "Next departure: when there is water."),
    "brack": ((0.14, 0.28, 0.20), CREAM, drop, "BRACK & DAUGHTER, FLUIDS", "Every car drinks. Choose well."),
    "timm": (CORAL, CREAM, loaf, "TIMM'S BAKERY", "If it is warm, it is bread."),
    "pump": (CREAM, CORAL, drop, "LAST PUMP", "The next one is further."),
}


@mark(far=False)
def billboards():
    """Painted boards between two posts, to be read from a car."""
    w, h, low = 5.0, 2.0, 1.5
    firms = Prints("firms", 1024)
    for k, (name, (back, ink, draw, firm, says)) in enumerate(FIRMS.items()):
        s = Sheet(510, 204, back).rect(6, 6, 498, 192, ink, 9).rect(10, 10, 490, 184, back, 6)
        draw(s, 74, 104, 1.2, ink)
        s.words(firm, 142, 100, 50, ink, 0.025, "left", 346).words(says, 142, 152, 33, ink, 0.02, "left", 346)
        firms.add(name, s.worn(k + 2, 0.24, (0.72, 0.66, 0.55)))
    firms.finish()
    names = list(FIRMS)
    for i, name in enumerate(names):  # whoever drives the other way reads somebody else's
        g = box((w + 0.1, 0.10, h + 0.1), (0, 0, low + h / 2), 0, "up:plank")
        g += picture("firms/" + name, w, h, (0, -0.055, low + h / 2)) + picture("firms/" + names[i - 5], w, h, (0, 0.055, low + h / 2), "y")
        for x in (-w / 2 - 0.13, w / 2 + 0.13):
            g += box((0.16, 0.16, low + h + 0.75), (x, 0, (low + h) / 2 - 0.2), 0, "plain:plank")
        thing(f"billboard {name}", g.move(i * 7, 0), (i * 7, 0, 0), fine=0)


if __name__ == "__main__":
    run()
