"""Old Harbor as a plan: its streets, the height of the ground at any point, and the lines that races follow. Needs numpy only.

Metres east and north of the town's south-west corner, height above the quay.
"""
import math

import numpy as np
from land_map import noise, smooth

WIDE, DEEP = 900, 800
SOUTH, NORTH, WEST, EAST = -200, 900, -100, 1000  # how far the ground goes on
PAVE, KERB, GUTTER, STEP = 2.6, 0.17, 0.45, 0.11  # pavement, kerb stone and gutter across; how high the kerb stands
SEA_WALL = 46.0  # north of it is town, south of it the lake that left
TERRACE = 304.0  # where the wall behind the harbor stands
BED = -6.4

BASIN = [(128, 92), (446, 92), (446, 238), (432, 252), (318, 252), (318, 168), (302, 168), (302, 252), (142, 252), (128, 238)]
RAMP = (150, 250, 252, 260)  # east from and to, north from and to: the way down, for boats and for the bold
CHURCHYARD = (574, 628, 763, 806, 45.0)
STEPS = 601.0  # east of the middle of the steps that lead up to it
HALL_SQUARE = (22, 84, 500, 540)
LOOKOUTS = [(285, 321, 304, 334), (160, 187, 304, 334)]  # gaps in Market Street with a view of the harbor
PAVED = [(84, 500, 304, 340), (500, 796, 60, 92)]  # behind the shops with that view, and round the great houses at the quay
SLIP = (104, 113, -30, 46)  # the way down to the lake bed

SIDES = {  # from, to, how far the street swings out and how often
    "quay": ((80, 60), (800, 60), 0, 1), "town": ((800, 60), (800, 740), 9, 1.5), "hill": ((800, 740), (80, 740), 12, 2), "ropewalk": ((80, 740), (80, 60), 5, 1),
    "market": ((800, 340), (80, 340), 6, 1.5), "lane": ((500, 60), (500, 340), 3, 0.5)
}


def swung(name):
    a, b, wave, times = SIDES[name]
    a, b = np.array(a, float), np.array(b, float)
    long = np.linalg.norm(b - a)
    t = np.linspace(0, 1, round(long) + 1)
    left = np.array((-(b - a)[1], (b - a)[0])) / long
    return a + (b - a) * t[:, None] + left * (wave * np.sin(math.pi * t) * np.sin(2 * math.pi * times * t))[:, None]


def softened(p, spread, closed=False):
    """The same line with its corners spread over some metres; points lie a metre apart."""
    p = Line(p, closed).p
    if closed:
        k = np.fft.fftfreq(len(p))
        return np.fft.ifft(np.fft.fft(p, axis=0) * np.exp(-2 * (math.pi * k * spread)**2)[:, None], axis=0).real
    n = int(spread * 4)
    way = np.arange(1, n + 1)[:, None]
    long = np.vstack([p[0] - (p[1] - p[0]) * way[::-1], p, p[-1] + (p[-1] - p[-2]) * way])
    core = np.exp(-0.5 * (np.arange(-n, n + 1) / spread)**2)
    return np.stack([np.convolve(c, core / core.sum(), "valid") for c in long.T], 1)


class Line:
    """Points a metre apart. A closed one does not repeat its first point."""

    def __init__(self, points, closed=False):
        p = np.array(points, float)
        q = np.vstack([p, p[:1]]) if closed else p
        far = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(q, axis=0), axis=1))])
        self.closed, self.length = closed, float(far[-1])
        n = max(2, round(far[-1]))
        s = np.linspace(0, far[-1], n + 1)
        p = np.stack([np.interp(s, far, q[:, i]) for i in (0, 1)], 1)
        self.s, self.p = (s[:-1], p[:-1]) if closed else (s, p)

    def at(self, s):
        """Points and directions at distances along the line."""
        s = np.atleast_1d(np.asarray(s, float))

        def place(s):
            if self.closed:
                return np.stack([np.interp(s % self.length, np.append(self.s, self.length), np.append(c, c[0])) for c in self.p.T], -1)
            return np.stack([np.interp(s, self.s, c) for c in self.p.T], -1)

        d = place(s + 1) - place(s - 1)
        return place(s), d / np.linalg.norm(d, axis=-1, keepdims=True)

    def near(self, e, n):
        """Distance along the line of its point closest to a place."""
        return float(self.s[np.argmin(np.hypot(*(self.p - (e, n)).T))])

    def piece(self, a, b):
        """Points from one distance to another; on a closed line past its start if need be."""
        if self.closed and b < a:
            b += self.length
        return self.at(np.linspace(a, b, max(2, round(b - a) + 1)))[0]


def outer_ring():
    """Wide bends, but for the one before the start of the quay, which has to be straight from there on."""
    p = np.vstack([swung(n)[:-1] for n in ("quay", "town", "hill", "ropewalk")])
    wide, tight = softened(p, 25, True), softened(p, 16, True)
    share = smooth(np.hypot(*(wide - SIDES["quay"][0]).T), 70, 170)[:, None]
    return Line(tight + (wide - tight) * share, True)


RING = outer_ring()


def across(name, ends):
    """A street that ends at others, so far before their middle."""
    p = swung(name)
    far = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(p, axis=0), axis=1))])
    return Line(p[(far >= ends[0]) & (far <= far[-1] - ends[1])])


STREETS = {"ring": RING, "market": across("market", (9, 9)), "lane": across("lane", (10, 8))}
MIDDLES = {"ring": RING, "market": Line(swung("market")), "lane": Line(swung("lane"))}


def half_width(name, n):
    """Of the asphalt: room for four cars side by side, and on the quay for a lorry beside them."""
    return 6.0 + smooth(92 - n, 0, 24) if name == "ring" else np.full(np.shape(n), 5.2 if name == "market" else 5.0)


def from_street(line, name, e, n):
    """Metres from the edge of one street, below 0 on it."""
    p = line.p[::3] if line.closed else np.vstack([line.p[:-1:3], line.p[-1:]])
    a, b = (p, np.roll(p, -1, 0)) if line.closed else (p[:-1], p[1:])
    d = b - a
    square = (d * d).sum(1)
    best = np.full(len(e), 1e9)
    for i in range(0, len(e), 4000):
        x, y = e[i:i + 4000, None] - a[:, 0], n[i:i + 4000, None] - a[:, 1]
        t = np.clip((x * d[:, 0] + y * d[:, 1]) / square, 0, 1)
        best[i:i + 4000] = np.sqrt(((x - t * d[:, 0])**2 + (y - t * d[:, 1])**2).min(1))
    return best - half_width(name, n)


def kerb(e, n):
    """Metres from the nearest kerb, below 0 on the asphalt. Where streets meet the corners are round."""
    e, n = np.atleast_1d(np.asarray(e, float)), np.atleast_1d(np.asarray(n, float))
    shape, e, n = e.shape, e.ravel(), n.ravel()
    soft = 11.0
    best = None
    for name, line in STREETS.items():
        f = from_street(line, name, e, n)
        best = f if best is None else np.minimum(best, f) - np.maximum(soft - np.abs(best - f), 0)**2 / (4 * soft)
    return best.reshape(shape)


def _climb(pins, spread=20):
    n = np.arange(-400.0, 1300.0)
    h = np.interp(n, *np.array(pins, float).T)
    core = np.exp(-0.5 * (np.arange(-3 * spread, 3 * spread + 1) / spread)**2)
    return n, np.convolve(np.pad(h, 3 * spread, "edge"), core / core.sum(), "valid")


# The ropewalk rests before the town hall, Town Street climbs without a break.
CLIMBS = _climb([(115, 0), (296, 8), (384, 8), (499, 21), (541, 21), (704, 40)]), _climb([(115, 0), (296, 8), (384, 8), (704, 40)])


def town_height(e, n):
    """The ground on which streets and houses stand."""
    west, east = (np.interp(n, *c) for c in CLIMBS)
    return west + (east - west) * smooth(np.asarray(e, float), 180, 620)


def land_height(e, n):
    """The same with the hills round the town, where no street goes."""
    e, n = np.asarray(e, float), np.asarray(n, float)
    out = np.maximum(np.maximum(20 - e, e - 868), np.maximum(n - 800, 0))
    h = town_height(e, n) + smooth(out, 10, 420) * (34 + 46 * noise(e, n, 900, 31)) * smooth(n, 60, 240)
    return h + 0.9 * noise(e, n, 130, 32, 1.5) * smooth(out, 0, 40)


def bed_height(e, n):
    return BED - 1.2 * smooth(SEA_WALL - np.asarray(n, float), 20, 260) + 0.35 * noise(e, n, 90, 33, 1.6)


def inside(e, n, polygon):
    """Which points lie in a polygon."""
    a = np.asarray(polygon, float)
    hit = np.zeros(np.shape(e), bool)
    for (ax, ay), (bx, by) in zip(a, np.roll(a, -1, 0)):
        if ay != by:
            hit ^= ((ay <= n) != (by <= n)) & (e < ax + (n - ay) / (by - ay) * (bx - ax))
    return hit


def within(e, n, box):
    return (e > box[0]) & (e < box[1]) & (n > box[2]) & (n < box[3])


def regions(e, n):
    """What lies at points off the streets, by the name of its height."""
    out = np.full(np.shape(e), "land", object)
    out[(e > 80) & (e < 500) & (n > 60) & (n < TERRACE)] = "harbor"
    out[inside(e, n, BASIN)] = "basin"
    out[within(e, n, RAMP)] = "ramp"
    out[within(e, n, CHURCHYARD)] = "churchyard"
    out[within(e, n, HALL_SQUARE)] = "square"
    for box in PAVED:
        out[within(e, n, box)] = "paved"
    out[n < SEA_WALL] = "lake"
    out[within(e, n, SLIP)] = "slip"
    return out


HEIGHTS = {
    "land": land_height, "paved": lambda e, n: town_height(e, n), "harbor": lambda e, n: 0 * e, "basin": lambda e, n: BED + 0.30 * noise(e, n, 60, 34, 1.5), "lake": bed_height, "churchyard": lambda e, n: CHURCHYARD[4] + 0 * e,
    "ramp": lambda e, n: BED * np.clip((e - RAMP[0]) / 84.0, 0, 1), "slip": lambda e, n: (BED - 0.5) * np.clip((SEA_WALL - n) / (SEA_WALL - SLIP[2]), 0, 1), "square": lambda e, n: town_height(e, n) * 0 + float(town_height(71, 520)) + 0.02
}


def height(e, n):
    """Of the ground off the streets."""
    e, n = np.atleast_1d(np.asarray(e, float)), np.atleast_1d(np.asarray(n, float))
    what, out = regions(e, n), np.zeros(e.shape)
    for name, fn in HEIGHTS.items():
        m = what == name
        out[m] = fn(e[m], n[m])
    return out


# --------------------------------------------------------------------------
# The round through the basin

ROUND = [(436, 59.5, 26), (436, 215, 36), (255, 92.4, 34), (255, 256, 26), (118.5, 256, 25), (118.5, 60, 31)]  # its corners with their radius: down a slipway, round the pier, up the boats' ramp and along the roperies
SLIPWAY = 436.0, 6.3, 97.0, 141.0, 0.2  # east of its middle, half its width, north from and to, and its top above the coping


def rounded(corners):
    """A closed line from corner to corner, each with its own radius."""
    out = []
    p = np.array(corners, float)
    for (e, n, r), before, after in zip(p, np.roll(p, 1, 0), np.roll(p, -1, 0)):
        comes, goes = (d / np.linalg.norm(d) for d in ((e, n) - before[:2], after[:2] - (e, n)))
        turn = math.atan2(comes[0] * goes[1] - comes[1] * goes[0], comes @ goes)
        a = turn * np.linspace(0, 1, max(3, round(abs(turn) * r)))[:, None]
        left = np.array((-comes[1], comes[0])) * math.copysign(r, turn)
        out.append((e, n) - comes * r * math.tan(abs(turn) / 2) + left * (1 - np.cos(a)) + comes * r * np.sin(np.abs(a)))
    return Line(softened(np.vstack(out), 4, True), True)


def slipway_height(n):
    """Its top and its foot are round, so that wheels keep to the ground."""
    _, _, top, foot, high = SLIPWAY
    at = np.arange(top - 60, foot + 60, 0.5)
    h = np.interp(at, (top, foot), (high, BED))
    core = np.exp(-0.5 * (np.arange(-24, 25) / 8)**2)
    return np.interp(n, at[24:-24], np.convolve(h, core / core.sum(), "valid"))


def on_slipway(e, n):
    middle, half, top, foot, _ = SLIPWAY
    return within(e, n, (middle - half - 0.6, middle + half + 0.6, top - 9, foot + 10))


def round_height(e, n):
    """Of what one drives on there."""
    e, n = np.atleast_1d(np.asarray(e, float)), np.atleast_1d(np.asarray(n, float))
    h = np.where(kerb(e, n) < 0, town_height(e, n) - STEP, height(e, n))
    return np.where(on_slipway(e, n), np.maximum(slipway_height(n), np.where(n < BASIN[0][1], h, BED - 1)), h)


# --------------------------------------------------------------------------
# Race lines


def race_lines():
    """Name: (length that the town's map names, closed, points a metre apart)."""
    ring, market, lane = MIDDLES["ring"], MIDDLES["market"], MIDDLES["lane"]
    at = ring.near
    cross = lane.near(500, 60), lane.near(500, 340)
    through = rounded(ROUND)
    quay_w, quay_e, rope, town = at(140, 60), at(500, 60), at(80, 340), at(800, 340)
    m_lane, m_end = market.near(500, 340), market.length

    def back_from(points, length):
        """The last so many metres of a line."""
        line = Line(softened(points, 9))
        return line.piece(max(0, line.length - length), line.length)

    to_hall = np.vstack([ring.piece(at(80, 200), town), market.piece(0, m_end), ring.piece(at(80, 520), rope)[::-1]])
    up_hill = np.vstack([ring.piece(at(800, 200), town), market.piece(0, m_lane), lane.piece(*cross)[::-1], ring.piece(at(600, 740), quay_e)[::-1]])
    return {
        "harbor": (1000, True, Line(np.roll(through.p, -round(through.near(172, 60)), 0), True)),
        "long": (2800, True, Line(np.roll(ring.p, -round(quay_w), 0), True)),
        # A little shorter, so that nobody stands on the grid with a corner before his nose.
        "market": (1900, False, Line(back_from(to_hall, 1848))),
        "hill": (2200, False, Line(back_from(up_hill, 2141))),
        "quay": (402, False, Line([(120, 60), (522, 60)]))
    }


if __name__ == "__main__":
    for name, (wanted, closed, line) in race_lines().items():
        f = kerb(*line.p.T)
        print(f"path_{name}: {line.length:.0f} m of {wanted} ({100 * line.length / wanted - 100:+.1f} %), from {np.round(line.p[0])} to {np.round(line.p[-1])}, at least {-f.max():.1f} m from the kerb")
