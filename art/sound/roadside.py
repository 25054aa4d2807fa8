"""What stands beside the road until a car comes, and doors as large as a wall."""
import numpy as np

from driving import crumple, shards
from kit import (bubbles, contacts, curve, effect, fall, flutter, hiss, hump, knock, lay, ring, room, rub, sheet, steady)
from workshop import level, thud


def pipe(lowest, t60, d, count=9):
    """A long tube of steel: bending waves without harmony, and a hollow that hums."""
    ratios = np.array([1, 2.76, 5.4, 8.93, 13.34, 18.64, 24.8, 31.9, 39.8])[:count]
    return [(lowest * r * d.normal(1, 0.012), t60 / r ** 0.45, (0.35 if r < 2 else r ** -0.05) * d.uniform(0.6, 1.1)) for r in ratios]


@effect(-4, variations=3)
def pole_fall(d, k):
    """The foot breaks, the tube rings, the lamp goes out in pieces, and all of it lands and rolls a little."""
    tube = pipe((88, 101, 79)[k], 1.1, d)
    lands = (0.82, 0.74, 0.9)[k]
    blow = ring(contacts([(0, 0.5, 1), (0.013, 0.4, 0.5)], 1.6), tube)
    creak = ring(rub(0.3, lambda t: 160 + 500 * t, 0.6, d), sheet(240, 2600, 14, 0.08, d, -0.2))
    bounces = [(0, 0.4, 1), (0.17, 0.35, 0.5), (0.27, 0.35, 0.35), (0.33, 0.3, 0.2), (0.38, 0.3, 0.13)]
    landing = ring(contacts(bounces, 1.3), pipe((112, 128, 101)[k], 0.7, d) + sheet(420, 5200, 14, 0.16, d, -0.3))
    return room(lay((0, 1, level(blow)), (0, 0.9, level(thud(d, 74, 0.2, 6))), (0, 0.4, crumple(d, 0.5, 18, 190, 0.18)), (0.04, 0.16, level(creak)),
                    (lands, 0.75, level(landing)), (lands, 0.5, level(thud(d, 92, 0.13, 5))), (lands + 0.01, 0.4, level(shards(d, 0.8, 70, 0.12)))), wet=0.1)


@effect(-4)
def pipe_burst(d, k):
    """Cast iron snaps off its flange, and the water main says what it has held back for years."""
    iron = ring(contacts([(0, 0.5, 1), (0.02, 0.4, 0.3)], 0.9), sheet(310, 5200, 26, 0.5, d, -0.25))
    gush = hiss(2.6, lambda f: hump(f, 950, 1.3) + 0.35 * hump(f, 4200, 0.9), d) * (1 + flutter(2.6, 12, d, 0.2))
    gush *= curve([(0, 0), (0.05, 1), (0.5, 0.75), (1.5, 0.5), (2.6, 0)], 2.6)
    air = hiss(0.5, lambda f: hump(f, 2600, 0.8), d) * fall(0.5, 0.35)
    rain = bubbles(2.2, 260, (0.8, 4), d) * curve([(0, 0), (0.6, 1), (2.2, 0)], 2.2)
    return lay((0, 1, level(iron)), (0, 0.9, level(thud(d, 84, 0.14, 5))), (0.03, 0.4, level(air)), (0.04, 0.6, level(gush)), (0.35, 0.3, level(rain)))


@effect(-7, variations=3)
def crates_fall(d, k):
    """Six crates of lemonade: light boxes that tumble, and bottles that would rather stay in them."""
    at = np.sort(d.uniform(0, 0.75, 9))
    boxes = ring(contacts([(t, d.uniform(0.8, 1.6), d.uniform(0.4, 1)) for t in at], 1.2), sheet(210, 2400, 18, 0.09, d, -0.35))
    clinks = []
    for t in d.uniform(0.02, 0.95, 26):
        f = d.uniform(1900, 3900)
        clinks.append((t, d.uniform(0.15, 1), ring(knock(0.12, 1, 0.3), [(f, 0.11, 1), (f * 1.56, 0.08, 0.6), (f * 2.44, 0.05, 0.4)])))
    return lay((0, 1, level(boxes)), (at[0], 0.5, level(thud(d, 120, 0.09, 5))), (at[4], 0.4, level(thud(d, 105, 0.09, 5))), (0, 0.42, level(lay(*clinks))))


@effect(-5, variations=3)
def board_hit(d, k):
    """A painted board on its two feet: wood that gives, the feet scrape, and it slaps down flat."""
    size = (1, 1.15, 0.9)[k]
    wood = [(f / size * d.normal(1, 0.02), t, g) for f, t, g in ((118, 0.16, 0.5), (205, 0.13, 0.8), (334, 0.1, 1), (560, 0.07, 1), (910, 0.05, 0.9), (1480, 0.035, 0.7), (2500, 0.02, 0.5))]
    scrape = ring(rub(0.35, lambda t: 1700 * (1 - t / 0.4), 0.8, d), sheet(500, 3800, 12, 0.03, d))
    return lay((0, 1, level(ring(contacts([(0, 0.6, 1), (0.03, 0.5, 0.3)], 0.6), wood))), (0, 0.5, level(thud(d, 88, 0.12, 6))), (0.05, 0.22, level(scrape)),
               (0.42 * size, 0.7, level(ring(contacts([(0, 1.1, 1), (0.05, 0.9, 0.4)], 0.5), wood))))


@effect(-8, variations=2)
def buoy(d, k):
    """Hollow, round and full of air. It does not mind."""
    skin = ring(contacts([(0, 1.4, 1), (0.16, 1.4, 0.25)], 0.6), [(f * (1, 1.09)[k], t, g) for f, t, g in ((176, 0.2, 0.8), (291, 0.16, 1), (452, 0.1, 0.9), (760, 0.06, 0.6), (1240, 0.03, 0.4))])
    return lay((0, 1, level(skin)), (0, 0.12, level(hiss(0.08, lambda f: hump(f, 1500, 1), d) * fall(0.08, 0.06))))


@effect(-9, variations=2)
def gate_bell(d, k):
    """A boat's bell for each gate: two strokes, so quick that they are one."""
    bell = [(1175 * r * d.normal(1, 0.001), 0.9 / r ** 0.8, g) for r, g in ((0.5, 0.3), (1, 1), (1.2, 0.5), (1.5, 0.25), (2.02, 0.6), (2.9, 0.35), (4.1, 0.2))]
    return level(ring(contacts([(0, 0.3, 0.7), (0.11, 0.3, 1)], 1.1), bell))


@effect(-7, loop=True)
def barn_door(d, k):
    """Two wings of planks on hinges that were greased when planes had two of those."""
    seconds = 3.0
    hinge = steady(lambda x: ring(x, [(212, 0.09, 1), (337, 0.08, 0.8), (521, 0.05, 0.6), (890, 0.04, 0.35), (1400, 0.03, 0.2)]),
                   rub(seconds, lambda t: 70 + 34 * np.sin(2 * np.pi * t / seconds) + 16 * np.sin(6 * np.pi * t / seconds), 0.4, d, True))
    planks = steady(lambda x: ring(x, sheet(95, 1500, 18, 0.12, d, -0.3)), contacts([(t, 1.4, d.uniform(0.2, 1)) for t in d.uniform(0, seconds, 9)], seconds, True))
    wind = hiss(seconds, lambda f: hump(f, 260, 0.9), d) * (1 + flutter(seconds, 2, d, 0.2))
    return np.tanh(0.5 * hinge / np.std(hinge)) * 2 + 0.7 * planks / np.std(planks) + 0.35 * wind
