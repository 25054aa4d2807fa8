"""What a place sounds like when nobody does anything: air, birds, ropes, old wood, a lamp that hums."""
import numpy as np

from instruments import accordion
from kit import RATE, bar, contacts, curve, effect, fall, flutter, high, hiss, hump, knock, lay, low, ring, room, rub, samples, sheet, span, steady
from tune import midi
from voices import PEOPLE, SYLLABLES, syllable
from workshop import level, motor, thud


@effect(-21, loop=True)
def air_yard(d, k):
    """Wind over kilometres of flat ground: gusts that travel from one ear to the other, and dry reeds now and then."""
    seconds = 24.0
    gust = flutter(seconds, 0.12, d, 0.55)
    sides = []
    for late in (0, 0.9):
        swell = np.exp(np.roll(gust, samples(late)) + flutter(seconds, 0.6, d, 0.16))
        low_air = hiss(seconds, lambda f: hump(f, 190, 1.1) + 0.30 * hump(f, 620, 0.9), d) * swell
        bright = hiss(seconds, lambda f: hump(f, 1500, 1.0), d) * swell ** 2
        reeds = hiss(seconds, lambda f: hump(f, 4300, 0.7), d) * np.clip(swell - 1.15, 0, 1) * (1 + flutter(seconds, 9, d, 0.35))
        sides.append(low_air + 0.22 * bright + 0.16 * reeds)
    return np.stack(sides, axis=1)


@effect(-17, loop=True)
def rain(d, k):
    """Rain on a dry lake bed: a soft roar, and single fat drops that hit tin, wood and hats."""
    seconds = 16.0
    sides = []
    for late in (0, 0.6):
        swell = np.exp(np.roll(flutter(seconds, 0.25, d, 0.16), samples(late)))
        roar = hiss(seconds, lambda f: hump(f, 2600, 1.5) + 0.5 * hump(f, 700, 1.0) + 0.35 * hump(f, 7000, 0.8), d) * swell
        drops = np.zeros(len(roar))
        for _ in range(420):
            hertz, at = d.uniform(900, 4200), int(d.uniform(0, len(roar)))
            t = span(d.uniform(0.012, 0.03))
            tick = np.sin(2 * np.pi * hertz * (1 + 6 * t) * t) * np.exp(-t * d.uniform(180, 420)) * d.uniform(0.15, 1) ** 2
            where = (at + np.arange(len(t))) % len(roar)
            drops[where] += tick
        sides.append(roar + 1.4 * np.std(roar) * 4 * drops)
    return np.stack(sides, axis=1)


@effect(-14, variations=2)
def thunder(d, k):
    """Far behind the dam: a door that is larger than the sky, and what rolls out of it."""
    seconds = 7.0
    t = span(seconds)
    rolls = [(0.0, 1.0, 0.9)] + [(d.uniform(0.5, 3.8), d.uniform(0.25, 0.75), d.uniform(0.8, 1.7)) for _ in range(5 + k)]
    force = sum(loud * np.clip((t - at) / 0.12, 0, 1) * np.exp(-np.clip(t - at, 0, None) / fades) for at, loud, fades in rolls)
    low_air = hiss(seconds, lambda f: hump(f, 62, 1.1) + 0.35 * hump(f, 170, 1.2), d)
    crack = hiss(seconds, lambda f: hump(f, 480, 1.3), d) * np.exp(-t / 0.35)
    return (low_air / np.std(low_air) * force + 0.25 * crack / np.std(crack)) * np.clip((seconds - t) / 1.5, 0, 1) * np.clip(t / 0.05, 0, 1)


@effect(-15, variations=5)
def gull(d, k):
    """The gulls stayed when the lake left. Each call climbs, breaks and falls; the last ones get shorter."""
    calls, at, layers = (3, 1, 5, 2, 4)[k], 0.0, []
    voice = d.uniform(0.92, 1.08)
    for i in range(calls):
        seconds = d.uniform(0.24, 0.42) * (1.35 if calls == 1 else 1 - 0.09 * i)
        t = span(seconds) / seconds
        hertz = voice * (820 + 760 * np.sin(np.pi * np.minimum(1, t * 1.35) ** 0.7) - 190 * t) * (1 + 0.012 * np.sin(2 * np.pi * 31 * t * seconds))
        turn = 2 * np.pi * np.cumsum(hertz) / RATE
        throat = 0.35 + 0.65 * np.sin(np.pi * t) ** 0.6
        call = sum(np.sin(h * turn + 0.4 * h) * g * throat ** (0.5 * h) for h, g in ((1, 0.55), (2, 1), (3, 0.75), (4, 0.38), (5, 0.2), (6, 0.1)))
        call = call * np.sin(np.pi * t ** 0.8) ** 0.8 * (1 + 0.25 * hiss(seconds, lambda f: hump(f, 90, 0.8), d)[:len(t)])
        layers.append((at, d.uniform(0.75, 1), level(call)))
        at += seconds + d.uniform(0.05, 0.16)
    return room(low(lay(*layers), 4200, 1), seconds=1.6, wet=0.3, size=(90, 60, 25))


@effect(-16, variations=3)
def mast(d, k):
    """A loose rope beats against the hollow mast of a boat that goes nowhere."""
    times, at = [], 0.0
    for _ in range(4 + k):
        times.append((at, 0.35, d.uniform(0.35, 1)))
        at += d.uniform(0.16, 0.5)
    tube = ring(contacts(times, at + 1.0), bar(410 * d.uniform(0.95, 1.05), 0.9, d, 6, 2.0) + [(182, 0.3, 0.5)])
    return room(low(tube, 5200, 1), seconds=1.2, wet=0.2, size=(60, 60, 20))


@effect(-17, variations=4)
def timber(d, k):
    """Old beams give way by a hair when the sun moves on."""
    seconds = (0.7, 0.35, 1.0, 0.5)[k]
    slip = rub(seconds, lambda t: 34 + 70 * np.sin(np.pi * t / seconds) ** 2, 0.5, d) * curve([(0, 0.2), (0.4 * seconds, 1), (seconds, 0)], seconds)
    beam = [(f * d.normal(1, 0.04), t60, g) for f, t60, g in ((210, 0.09, 0.7), (390, 0.08, 1), (660, 0.06, 0.9), (1130, 0.04, 0.6), (1900, 0.03, 0.3))]
    knocks = [(0, 1, level(ring(slip, beam)))] + ([(seconds * 0.8, 0.5, level(thud(d, 140, 0.07, 3, 0.3)))] if k % 2 else [])
    return room(lay(*knocks), seconds=1.1, wet=0.35)


@effect(-26, loop=True)
def lamp(d, k):
    """The choke of a fluorescent tube, and the tube that answers it."""
    seconds = 4.0
    t = span(seconds)
    hum = sum(np.sin(2 * np.pi * 100 * h * t + h) * g for h, g in ((1, 1), (2, 0.5), (3, 0.6), (4, 0.2), (5, 0.32), (7, 0.18), (9, 0.1), (13, 0.05)))
    return hum * (1 + flutter(seconds, 1.5, d, 0.05)) + 0.12 * hiss(seconds, lambda f: hump(f, 5200, 0.6), d)


@effect(-22, loop=True)
def fridge(d, k):
    """An old refrigerator that has seen every lunch since the lake left."""
    seconds = 6.0
    drive = steady(lambda x: ring(x, sheet(95, 1400, 16, 0.08, d, -0.6)), motor(seconds, 24.5, 2, d, 8, rough=0.12))
    rattle = contacts([(i / 4, 0.8, d.uniform(0.1, 1)) for i in range(24)], seconds, loop=True)
    shelf = steady(lambda x: ring(x, [(640, 0.03, 1), (1720, 0.02, 0.6), (2900, 0.015, 0.3)]), rattle)
    return drive / np.std(drive) + 0.35 * shelf / np.abs(shelf).max() + 0.1 * hiss(seconds, lambda f: hump(f, 480, 0.8), d)


# ---------------------------------------------------------------- the railway, and a machine for weather

def blast(hertz, seconds):
    """One pipe of a horn: air opens it, and it sags a little when the air is let off."""
    t = span(seconds)
    breath = curve([(0, 0), (0.07, 1), (seconds - 0.25, 0.9), (seconds, 0)], seconds)
    phase = 2 * np.pi * np.cumsum(hertz * (0.96 + 0.04 * breath)) / RATE
    return breath * sum(np.sin(h * phase) * np.exp(-h * hertz / (600 + 1500 * breath)) for h in range(1, 14))


@effect(-4)
def train_whistle(d, k):
    """Two pipes, high and low, short and long, and the hill that answers."""
    both = lambda seconds: blast(311, seconds) + 0.8 * blast(392, seconds)
    call = lay((0, 1, both(0.55)), (0.75, 1, both(1.5)))
    return lay((0, 1, call), (0.62, 0.12, low(call, 900)), seconds=3.2)


@effect(-8, loop=True)
def train_wheels(d, k):
    """Four axles over a joint, as often as rails are long, and steel that rolls on steel."""
    seconds, hits = 4.0, []
    for joint in range(4):
        hits += [(joint + at, 1.5, force) for at, force in ((0.05, 1), (0.17, 0.85), (0.45, 0.9), (0.57, 0.75))]
    joints = steady(lambda x: ring(x, [(74, 0.16, 1), (163, 0.1, 0.8), (410, 0.06, 0.5), (1130, 0.05, 0.3), (2350, 0.04, 0.15)]), contacts(hits, seconds, loop=True))
    roll = hiss(seconds, lambda f: hump(f, 210, 1.0) + 0.25 * hump(f, 1300, 0.8), d) * (1 + flutter(seconds, 4, d, 0.15))
    return joints / np.abs(joints).max() + 0.12 * roll / np.std(roll)


@effect(-7, variations=2)
def crossing_bell(d, k):
    """A small bronze bell under a tin roof."""
    force = knock(0.35, 1, 1.1)
    return level(ring(force, [(880 * r * d.normal(1, 0.002), 1.3 / r ** 0.7, g) for r, g in ((0.5, 0.3), (1, 1), (1.19, 0.6), (1.5, 0.35), (2.01, 0.7), (2.74, 0.4), (3.76, 0.25))]))


@effect(-5)
def harbor_bell(d, k):
    """Two double strokes of a ship's bell: it has been waiting on a shelf for a port."""
    force = contacts([(0, 0.4, 1), (0.42, 0.4, 0.85), (1.5, 0.4, 1), (1.92, 0.4, 0.85)], 6)
    return level(ring(force, [(587 * r * d.normal(1, 0.001), 3.4 / r ** 0.8, g) for r, g in ((0.5, 0.45), (1, 1), (1.19, 0.7), (1.5, 0.4), (2, 0.8), (2.7, 0.4), (3.9, 0.2))]))


@effect(-6)
def weather_machine(d, k):
    """It breathes in, and in, and then it hiccups: three times, the last one to its own surprise."""
    def hiccup(hertz, seconds):
        t = span(seconds)
        phase = 2 * np.pi * np.cumsum(hertz * (1 + 1.1 * (t / seconds) ** 2)) / RATE
        return np.sin(phase + 0.6 * np.sin(2 * phase)) * np.minimum(1, t / 0.012) * np.exp(-t / (0.4 * seconds)) * np.minimum(1, (seconds - t) / 0.01)
    inhale = hiss(1.5, lambda f: hump(f, 900, 0.8), d) * curve([(0, 0), (1.3, 1), (1.5, 0)], 1.5)
    shell = lambda x: x + 0.5 * level(ring(x, sheet(130, 2200, 14, 0.2, d, -0.4)))
    gulps = [(at, gain, shell(level(hiccup(hertz, length)))) for at, gain, hertz, length in ((1.5, 0.8, 190, 0.2), (2.25, 0.9, 215, 0.2), (3.5, 1, 300, 0.34))]
    sigh = hiss(1.2, lambda f: hump(f, 500, 0.9), d) * curve([(0, 0), (0.1, 1), (1.2, 0)], 1.2)
    return lay((0, 0.35, level(inhale)), *gulps, (3.95, 0.3, level(sigh)), seconds=5.3)


# ---------------------------------------------------------------- streets

@effect(-12, loop=True)
def street_talk(d, k):
    """People at shop doors, too far off to be understood: each says a few words, then listens."""
    seconds, layers = 37.0, []
    for who in list(PEOPLE)[:8]:
        made, at = [level(syllable(who, s)) for s in range(len(SYLLABLES))], d.uniform(0, 3)
        near = d.uniform(0.35, 1)
        while at < seconds:
            for _ in range(d.integers(4, 13)):
                layers.append((at % seconds, near * d.uniform(0.5, 1), made[d.integers(len(made))]))
                at += d.uniform(0.12, 0.24) / PEOPLE[who]["pace"]
            at += d.uniform(1.2, 4.5)
    return room(steady(lambda x: low(x, 1500, 1), lay(*layers, seconds=seconds, loop=True)), seconds=1.1, wet=0.45, size=(40, 12, 9), loop=True)


@effect(-14, variations=4)
def sparrow(d, k):
    """Two or three of them in a gutter, all of them right."""
    layers, at = [], 0.0
    for _ in range((4, 7, 3, 9)[k]):
        length, hertz = d.uniform(0.05, 0.11), d.uniform(3300, 4700)
        t = span(length) / length
        turn = 2 * np.pi * np.cumsum(hertz * (1 + 0.22 * np.sin(np.pi * t * d.uniform(0.8, 1.6)) - 0.1 * t)) / RATE
        layers.append((at, d.uniform(0.4, 1), np.sin(np.pi * t) ** 0.7 * (np.sin(turn) + 0.2 * np.sin(2 * turn))))
        at += length + d.uniform(0.04, 0.3)
    return room(lay(*layers), seconds=0.8, wet=0.25, size=(30, 12, 9))


@effect(-9, variations=2, game=["applause"])
def applause(d, k):
    """A dozen people at a finish line: each claps in a beat of his own, and somebody whistles."""
    seconds = 4.6
    crowd = np.zeros(samples(seconds))
    for _ in range(13):
        hollow, pace, loud = d.uniform(750, 1900), d.uniform(0.19, 0.27), d.uniform(0.4, 1)
        at, ends = d.uniform(0, 0.7), seconds - d.uniform(0.2, 1.5)
        while at < ends:
            clap = hiss(0.09, lambda f, h=hollow * d.uniform(0.93, 1.07): hump(f, h, 0.55) + 0.25 * hump(f, 4200, 1.2), d) * fall(0.09, d.uniform(0.03, 0.055))
            where = samples(at)
            clap = level(clap)[:len(crowd) - where] * loud * d.uniform(0.7, 1) * (1 - 0.55 * (at / seconds) ** 2)
            crowd[where:where + len(clap)] += clap
            at += pace * d.normal(1, 0.07)
    t = span(0.62)
    hertz = (2050, 1850)[k] + 850 * np.sin(np.pi * (t / 0.62) ** 1.6) ** 2
    whistle = np.sin(2 * np.pi * np.cumsum(hertz) / RATE) * np.sin(np.pi * t / 0.62) ** 0.5
    where = samples((0.9, 1.5)[k])
    crowd[where:where + len(t)] += 0.35 * whistle
    return room(crowd, wet=0.14, size=(40, 30, 15))


@effect(-8, game=["lastLap"])
def lap_bell(d, k):
    """A ship's bell that has no ship: rung for the last lap."""
    strokes, layers = (0, 0.23, 0.52, 0.75, 1.04, 1.27), []
    for i, at in enumerate(strokes):
        t = span(1.9)
        tone = sum(np.sin(2 * np.pi * 880 * r * t + i) * g * np.exp(-t / s) for r, g, s in ((0.5, 0.25, 0.9), (1, 1, 0.75), (1.19, 0.5, 0.5), (1.5, 0.35, 0.4), (2.0, 0.6, 0.35), (2.74, 0.35, 0.2), (3.76, 0.2, 0.12)))
        layers.append((at, 1 if i % 2 else 0.8, level(tone * np.minimum(1, t / 0.001))))
    return room(lay(*layers), seconds=1.2, wet=0.2, size=(40, 30, 12))


@effect(-17, loop=True)
def crickets(d, k):
    """Evening in dry grass: each of them keeps his own time, and now and then one listens."""
    seconds, layers = 14.0, []
    for _ in range(9):
        hertz, pace, near, at = d.uniform(3900, 5200), d.uniform(0.42, 0.7), d.uniform(0.2, 1) ** 2, d.uniform(0, 1)
        while at < seconds:
            if d.random() > 0.12:
                for pulse in range(3):
                    t = span(0.022)
                    layers.append(((at + 0.034 * pulse) % seconds, near * (0.7, 0.9, 1)[pulse], np.sin(2 * np.pi * hertz * t) * np.sin(np.pi * t / 0.022) ** 2))
            at += pace * d.normal(1, 0.03)
    return lay(*layers, seconds=seconds, loop=True)


@effect(-14, variations=3)
def lark(d, k):
    """It climbs over the airfield and has a great deal to say."""
    layers, at = [], 0.0
    while at < (3.2, 4.6, 2.4)[k]:
        hertz, length, times = d.uniform(2600, 5400), d.uniform(0.03, 0.09), d.integers(2, 7)
        for _ in range(times):
            t = span(length)
            slide = hertz * (1 + d.choice((-1, 1)) * 0.18 * t / length)
            layers.append((at, d.uniform(0.4, 1), np.sin(2 * np.pi * np.cumsum(slide) / RATE) * np.sin(np.pi * t / length) ** 0.8))
            at += length * 1.25
        at += d.uniform(0.02, 0.12)
    return room(lay(*layers), seconds=0.8, wet=0.12, size=(60, 60, 30))


@effect(-14, variations=3)
def pigeon(d, k):
    """On a ledge above the street, five notes that never lead anywhere."""
    layers, at = [], 0.0
    for length, hertz, loud in ((0.22, 410, 0.6), (0.48, 470, 1), (0.3, 430, 0.8), (0.2, 400, 0.5), (0.34, 420, 0.7))[:(5, 3, 5)[k]]:
        t = span(length)
        tone = np.sin(2 * np.pi * hertz * d.normal(1, 0.02) * t + 0.9 * np.sin(2 * np.pi * 27 * t)) * np.sin(np.pi * t / length) ** 0.7
        layers.append((at, loud, tone + 0.12 * np.sin(4 * np.pi * hertz * t) * np.sin(np.pi * t / length)))
        at += length + d.uniform(0.05, 0.1)
    return room(lay(*layers), seconds=1.0, wet=0.3, size=(14, 30, 12))


@effect(-16, variations=4)
def far_hammer(d, k):
    """Somebody in the boatyard still repairs a boat."""
    layers, at = [], 0.0
    for _ in range((3, 5, 4, 2)[k]):
        layers.append((at, d.uniform(0.7, 1), level(ring(knock(1.2, 1, 0.5), [(340 * r, 0.13 / r, g) for r, g in ((1, 1), (1.62, 0.7), (2.4, 0.5), (4.1, 0.25))]))))
        at += d.normal(0.46, 0.03)
    return room(low(lay(*layers), 2600, 1), seconds=1.5, wet=0.45, size=(70, 50, 20))


@effect(-16, loop=True)
def flags(d, k):
    """Cloth in a light wind: it fills, thinks, and snaps."""
    seconds = 19.0
    wind = np.clip(0.55 + flutter(seconds, 0.5, d, 0.3), 0, 1.3)
    cloth = hiss(seconds, lambda f: hump(f, 420, 1.1) + 0.3 * hump(f, 1700, 0.9), d) * wind * (0.35 + 0.65 * np.clip(flutter(seconds, 9, d), 0, 2))
    snaps = [(at, wind[int(at * RATE)] * d.uniform(0.3, 1), level(hiss(0.09, lambda f: hump(f, 900, 1.0), d) * fall(0.09, 0.07))) for at in d.uniform(0, seconds, 48)]
    return lay((0, 0.18, cloth), *snaps, seconds=seconds, loop=True)


@effect(-18, loop=True)
def ribs(d, k):
    """Wind through the ribs of a ferry that dried out: low notes, none of them for long."""
    seconds = 16.0
    notes = [hiss(seconds, lambda f, c=c: hump(f, c, 0.03), d) * np.clip(flutter(seconds, 0.25, d, 0.7), 0, 2) for c in (98, 131, 147, 196, 262)]
    return sum(notes) + 0.5 * hiss(seconds, lambda f: hump(f, 500, 1.2), d) * (0.6 + flutter(seconds, 0.3, d, 0.2))


WALTZ = (  # the tune, and the root of each bar
    ("a4:2 d5:1 f5:2 e5:1 d5:1.5 bb4:.5 g4:1 bb4:3 c#5:2 e5:1 g5:1.5 f5:.5 e5:1 f5:1 e5:1 d5:1 c#5:2 a4:1 a4:2 d5:1 f5:2 a5:1 g5:1.5 f5:.5 d5:1 e5:2 c5:1 f5:1 a5:1 c6:1 bb5:1.5 a5:.5 f5:1 e5:1 g5:1 c#5:1 d5:3",
     "d3 d3 g3 g3 a3 a3 d3 a3 d3 d3 g3 c3 f3 bb3 a3 d3"),
    ("c5:1 f5:1 a5:1 g5:2 f5:1 e5:1.5 f5:.5 g5:1 bb5:3 a5:1 g5:1 e5:1 g5:2 e5:1 d5:1 e5:1 c5:1 f5:3 d5:1 f5:1 bb5:1 a5:2 f5:1 g5:1 f5:1 e5:1 f5:2 d5:1 e5:1 b4:1 e5:1 c#5:2 a4:1 d5:2 e5:1 c#5:3",
     "f3 f3 c3 c3 c3 c3 f3 f3 bb3 f3 g3 d3 e3 a3 d3 a3"))


@effect(-15, loop=True)
def window_radio(d, k):
    """From a kitchen on the first floor, through a small loudspeaker and a curtain: a waltz that everybody here knows, and somebody who says what comes next."""
    beat, layers, start = 0.4, [], 0.0
    for (tune, roots), octave in ((WALTZ[0], 0), (WALTZ[1], 0), (WALTZ[0], -12)):
        at = start
        for one in tune.split():
            name, beats = one.split(":")
            layers.append((at, 1, accordion(midi(name) + octave, float(beats) * beat * 0.92, 0.7).mean(axis=1)))
            at += float(beats) * beat
        for i, root in enumerate(roots.split()):
            for offbeat in (1, 2):
                layers.append((start + (3 * i + offbeat) * beat, 0.45, accordion(midi(root) + 12, 0.3 * beat, 0.5).mean(axis=1)))
        start = at + 0.8
    announcer, at = [level(syllable("npc_pell", s)) for s in range(len(SYLLABLES))], start + 0.9
    for words in (5, 9, 4, 11, 7):
        for _ in range(words):
            layers.append((at, 1.6, announcer[d.integers(len(announcer))]))
            at += d.uniform(0.13, 0.2)
        at += 0.4
    x = lay(*layers, seconds=at + 1.2, loop=True)
    return steady(lambda y: high(low(np.tanh(2 * y / np.abs(y).max()), 2300, 2), 420, 2), x)
