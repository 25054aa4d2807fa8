"""Builds the first of the forty pieces of a tunnel below a lake, and the plates by which cars were to board a ferry.

    blender -b -P land_tunnel.py [-- folder/ names ...] [--draft]
"""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from land_kit import *  # noqa: E402,F403
from land_kit import lettering, mark, quad, run, thing  # noqa: E402

INSIDE, THICK, HALF = 5.0, 0.34, 27.0  # metres: radius, wall, half of its length
FLOOR = 1.1  # above the ground
AXIS = FLOOR + INSIDE
SIDES, RINGS = 72, 9
TURNS_FROM = 22.0  # where the road begins to wind round, from the middle

LANE, DECK = 3.3, 6.4  # half as wide as what leads in; as wide as a plate


def at(degrees, y, r):
    """A place on the wall: 0 is the floor, 90 the right wall of who drives in."""
    a = math.radians(degrees)
    return r * math.sin(-a), y, AXIS - r * math.cos(a)


def ring(r, y0, y1, mat, sides=SIDES, inward=False):
    g = Geo()
    for k in range(sides):
        a, b = 360 * k / sides, 360 * (k + 1) / sides
        p = [at(a, y0, r), at(b, y0, r), at(b, y1, r), at(a, y1, r)]
        g += Geo(p, [(3, 2, 1, 0) if inward else (0, 1, 2, 3)], mat)
    return g


def winding(y):
    """By how many degrees the road has turned round there; whoever drives in comes from +y."""
    t = np.clip((TURNS_FROM - y) / (2 * TURNS_FROM), 0, 1)
    e = 0.3
    s = t * t / (2 * e * (1 - e)) if t < e else (t - e / 2) / (1 - e) if t < 1 - e else 1 - (1 - t)**2 / (2 * e * (1 - e))
    return 360 * s


def stripe(aside, wide, mat, over, dashes=False):
    """Paint along the winding road, so many metres beside its middle."""
    g, steps, slices = Geo(), 180, max(1, round(wide / 0.35))
    y = np.linspace(HALF, -HALF, steps + 1)
    rows = []
    for one in y:
        # Across the way it goes, not across the tunnel.
        slope = math.radians(winding(one - 0.05) - winding(one + 0.05)) / 0.1 * INSIDE
        n = math.hypot(1, slope)
        rows.append([at(winding(one) + math.degrees(off / n / INSIDE), one + off * slope / n, INSIDE - over) for off in np.linspace(aside - wide / 2, aside + wide / 2, slices + 1)])
    for k in range(steps):
        if dashes and k % 10 >= 5:
            continue
        for i in range(slices):
            g += Geo([rows[k][i], rows[k][i + 1], rows[k + 1][i + 1], rows[k + 1][i]], [(0, 1, 2, 3)], mat)
    return g


def ramp(y0, y1, low, high, round0=0.0, round1=0.0, mat="up:drift", steps=8):
    """A way up whose deck becomes as round as the tunnel."""
    x = np.linspace(-LANE, LANE, 13)
    bent = INSIDE - np.sqrt(INSIDE**2 - x**2)
    g, rows = Geo(), []
    for t in np.linspace(0, 1, steps + 1):
        s = t * t * (3 - 2 * t)
        rows.append([(a, y0 + (y1 - y0) * t, low + (high - low) * t + b * (round0 + (round1 - round0) * s)) for a, b in zip(x, bent)])
    turned = y1 < y0
    for r, q in zip(rows, rows[1:]):
        for k in range(len(x) - 1):
            f = [r[k], r[k + 1], q[k + 1], q[k]]
            g += Geo(f[::-1] if turned else f, [(0, 1, 2, 3)], mat)
        for k in (0, -1):
            f = [(r[k][0], r[k][1], -0.8), (q[k][0], q[k][1], -0.8), q[k], r[k]]
            g += Geo(f if (k == 0) == turned else f[::-1], [(0, 1, 2, 3)], "plain:plank")
    return g


@mark(far=False)
def tunnel():
    """It lies where the lake was deepest, on the beams it came on. The road inside goes round, since nobody had said which side is down."""
    g = ring(INSIDE, -HALF, HALF, "cast:cream", inward=True)
    for y0, y1 in ((HALF, HALF), (-HALF, -HALF)):
        for k in range(SIDES):
            a, b = 360 * k / SIDES, 360 * (k + 1) / SIDES
            p = [at(a, y0, INSIDE), at(b, y0, INSIDE), at(b, y0, INSIDE + THICK), at(a, y0, INSIDE + THICK)]
            g += Geo(p, [(0, 1, 2, 3) if y0 > 0 else (3, 2, 1, 0)], "plain:coral")
    g += ring(INSIDE + THICK, -HALF, HALF, "cast:drift", 36)
    thing("tunnel", g, fine=6)

    seams = Geo()
    for k in range(RINGS + 1):
        y = -HALF + 2 * HALF * k / RINGS
        seams += ring(INSIDE + THICK + 0.07, y - 0.14, y + 0.14, "plain:rust", 36)
        for e, inward in ((-0.14, False), (0.14, True)):
            for i in range(36):
                a, b = 10 * i, 10 * (i + 1)
                p = [at(a, y + e, INSIDE + THICK), at(b, y + e, INSIDE + THICK), at(b, y + e, INSIDE + THICK + 0.07), at(a, y + e, INSIDE + THICK + 0.07)]
                seams += Geo(p, [(0, 1, 2, 3) if inward else (3, 2, 1, 0)], "plain:rust")
        if 0 < k < RINGS:
            seams += ring(INSIDE - 0.004, y - 0.05, y + 0.05, "plain:iron", inward=True)
    for s in (-1, 1):
        seams += lettering("LAKE TUNNEL  1 OF 40", 1.5, 0.03, "plain:navy", 0.0).turn("z", 90 * s).move(s * (INSIDE + THICK + 0.05), 0, AXIS - 0.75)
        seams += lettering("PLEASE KEEP DRY", 0.55, 0.03, "plain:navy", 0.0).turn("z", 90 * s).move(s * (INSIDE + THICK - 0.12), 0, AXIS - 2.1)
    road = stripe(0, 3.5, "plain:tar", 0.010) + join(*[stripe(e, 0.14, "plain:white", 0.016) for e in (-1.6, 1.6)]) + stripe(0, 0.16, "plain:mustard", 0.016, dashes=True)
    thing("tunnel paint", seams + road, fine=0)

    beams = Geo()
    for y in np.linspace(-HALF + 2, HALF - 2, 8):
        low = AXIS - INSIDE - THICK
        beams += box((7.4, 0.5, 0.5), (0, y, low - 0.22), 0.02, "plain:plank") + both(prism([(1.7, low), (4.1, low), (4.1, low + 1.62), (3.35, low + 0.98), (2.5, low + 0.5)], 0.42, "y", (0, y, 0), 0, "plain:plank"))
        beams += both(box((0.5, 0.5, 1.2), (2.9, y, low - 0.9), 0.02, "plain:plank"))
    # Nobody wedges his car in below it.
    for z, wide in ((0.28, 0.34), (0.78, 0.30), (1.25, 0.26)):
        beams += both(box((0.12, 2 * HALF + 0.6, wide), (4.17, 0, z), 0.01, "plain:plank"))
    thing("tunnel beams", beams, fine=0)

    ways = ramp(57.2, 48, -0.35, FLOOR) + ramp(33, HALF, FLOOR, FLOOR, 0, 1) + ramp(-33, -HALF, FLOOR, FLOOR, 0, 1) + ramp(-42.2, -33, -0.35, FLOOR)
    # Whoever falls between the plates drives on and up again, or off to one side.
    dip = [(48, FLOOR - 0.01), (43, 0.5), (38, 0.5), (33, FLOOR - 0.01)]
    for (a, high), (b, low) in zip(dip, dip[1:]):
        ways += both(quad((0, a, high), (0, b, low), (2.5, b, low), (2.5, a, high), "boards:drift") + quad((2.5, a, high), (2.5, b, low), (6.2, b, -0.45), (6.2, a, -0.45), "boards:drift"))
    # Nobody gets his nose below the next deck.
    for y in (48, 33):
        wall = quad((-LANE, y, -0.8), (LANE, y, -0.8), (LANE, y, FLOOR), (-LANE, y, FLOOR), "plain:plank")
        ways += wall if y == 48 else wall.turn("z", 180, (0, y, 0))
    thing("ways in", ways, fine=0)

    frame = Geo()
    for y in (33.1, 38, 43, 47.9):
        frame += both(box((0.16, 0.16, 1.6), (LANE - 0.25, y, FLOOR - 0.93), 0.01, "plain:navy")) + box((DECK, 0.14, 0.14), (0, y, FLOOR - 0.2), 0.01, "plain:navy")
    thing("frame", frame, fine=0)


@mark(far=False)
def ferry_plate():
    """One of the ferry's own. They were made to take turns."""
    g = box((DECK, 4.86, 0.12), (0, 0, -0.06), 0.01, "plain:steel")
    g += join(*[box((DECK - 0.5, 0.10, 0.02), (0, y, 0.008), 0, "plain:mustard") for y in np.linspace(-2.1, 2.1, 9)])
    thing("ferry plate", g, fine=0)


if __name__ == "__main__":
    run()
