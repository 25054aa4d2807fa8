"""Tunes for the car's own loudspeakers, and the one for the rain."""
import re

from kit import hump
from tune import Tune, changes


def boot_shaker():
    """98 and slow: one long low note at a time, with air between them so that the car can breathe."""
    t = Tune("boot_shaker", 98, 60, loose=0.003)
    a, b = "Gm | Gm | Eb | D7 | Gm | Gm | Cm | D7", "Eb | F | Gm | Gm | Eb | F | Bb | D7"
    deep = ("g1:.9 r:.6 g1:.4 r:.6 g1:.9 r:.6 | g1:.9 r:.6 bb1:.4 r:.1 c2:.9 r:1.1 | eb2:.9 r:.6 eb2:.4 r:.6 d2:.9 r:.6 | d2:.9 r:.6 d2:.4 r:.1 f#1:.9 r:1.1 |"
            "g1:.9 r:.6 g1:.4 r:.6 g1:.9 r:.6 | g1:.9 r:.6 bb1:.4 r:.1 f1:.9 r:1.1 | c2:.9 r:.6 c2:.4 r:.6 eb2:.9 r:.6 | d2:.9 r:.6 d2:.4 r:.1 f#1:.4 r:.1 a1:.4 r:1.1")
    wave = ("eb2:1.3 r:.7 eb2:.9 r:1.1 | f1:1.3 r:.7 f1:.9 r:1.1 | g1:1.3 r:.7 g1:.4 r:.1 g1:.9 r:.6 | g1:1.3 r:.7 bb1:.4 r:.1 c2:.4 r:1.1 |"
            "eb2:1.3 r:.7 eb2:.9 r:1.1 | f1:1.3 r:.7 f1:.9 r:1.1 | bb1:1.3 r:.7 a1:.4 r:.1 bb1:.9 r:.6 | d2:1.3 r:.7 f#1:.4 r:.1 d2:.4 r:1.1")
    bells = ("g5:.5 d5:.5 bb4:.5 d5:.5 a5:1 g5:1 | f5:.5 d5:.5 bb4:.5 d5:.5 c5:1 r:1 | g5:.5 eb5:.5 bb4:.5 eb5:.5 bb5:1 g5:1 | f#5:.5 d5:.5 a4:.5 c5:.5 d5:2 |"
             "g5:.5 d5:.5 bb4:.5 d5:.5 a5:1 g5:1 | f5:.5 d5:.5 bb4:.5 d5:.5 g5:1 r:1 | eb5:.5 g5:.5 c6:.5 bb5:.5 g5:1 eb5:1 | d5:.5 f#5:.5 a5:.5 c6:.5 a5:2")
    call = ("r:.5 g4:.5 bb4:1 eb5:1.5 d5:.5 | c5:1.5 a4:.5 c5:2 | bb4:1.5 a4:.5 g4:2 | r:2 d5:.5 c5:.5 bb4:1 | r:.5 g4:.5 bb4:1 eb5:1.5 f5:.5 | f5:1.5 c5:.5 a4:2 |"
            "d5:1.5 bb4:.5 f5:2 | f#5:1.5 eb5:.5 d5:2")
    for bar, part, bars in ((0, "intro", 4), (4, "a", 8), (12, "a2", 8), (20, "b", 8), (28, "drop", 4), (32, "a2", 8), (40, "b", 8), (48, "a2", 8), (56, "intro", 4)):
        chords, low = (b, wave) if part == "b" else (a, deep)
        cut = lambda text: "|".join(text.split("|")[:bars])
        if part == "intro" and not bar:
            t.line("sub", bar, "g1:1.3 r:2.7 | g1:1.3 r:2.7 | eb2:1.3 r:2.7 | d2:1.3 r:2.7", 0.9, legato=1)
        else:
            t.line("sub", bar, cut(low), 0.95, legato=1)
            t.line("kick", bar, cut(re.sub(r"[a-g][#b]?\d", "c1", low)), 0.9)
        if part != "b":
            t.line("bells", bar, cut(bells), 0.7 if part != "drop" else 0.5)
        else:
            t.line("horn", bar, call, 0.75)
            t.line("bells", bar, call, 0.5, shift=12)
        t.comp("pad", bar, cut(chords), [[(0, 4, 1)]], 0.55, 55, 74)
        if part in ("a2", "b"):
            t.comp("stab", bar, cut(chords), [[(1.5, 0.2, 0.9), (3.5, 0.2, 0.7)], [(1.5, 0.2, 0.9)]], 0.65, 58, 75)
        if part not in ("intro", "drop"):
            t.drum("clap", bar, bars, "--------9-------", fill="--------9--5--77")
            t.drum("snare", bar, bars, "--------8-------", 0.7)
            t.drum("hat", bar, bars, "7-4-7-4-7-4-7-4-|7-4-7-447-4-7444", fill="7-4-7-4-77777777")
            t.drum("open", bar, bars, "----------------|------------7---", kind=2)
            t.add("crash", 4 * bar, 1, 0, 0.6)
        if part == "drop":
            t.drum("clap", bar, bars, "--------9-------")
            t.add("rise", 4 * (bar + 2), 8, 0, 0.8)
    return t.mix(dict(
        sub=dict(play="sub", loud=-14.5, tight=True),
        kick=dict(play="deep_kick", loud=-20, tight=True),
        bells=dict(play="kalimba", loud=-22, pan=0.15, room=0.3, echo=0.3),
        horn=dict(play="brass", loud=-21, room=0.3, echo=0.15),
        pad=dict(play="pad", loud=-28, room=0.35, cut=260, duck=("kick", 0.5)),
        stab=dict(play="pluck", loud=-26, room=0.2, cut=220, echo=0.15),
        clap=dict(play="clap", loud=-22, room=0.2),
        snare=dict(play="snare", loud=-25, tight=True, room=0.1),
        hat=dict(play="hat", loud=-31, pan=0.15, tight=True),
        open=dict(play="hat", loud=-33, pan=-0.2),
        crash=dict(play="crash", loud=-31, room=0.2),
        rise=dict(play="rise", loud=-27, room=0.2)), hall=1.5, target=-12,
        shape=lambda f: f ** 2 / (f ** 2 + 24 ** 2) * (1 + 0.25 * hump(f, 55, 0.6) + 0.15 * hump(f, 11000, 1.0)))


def slow_counter():
    """A waltz for a pump that counts very slowly: an accordion above, and on every first beat the whole forecourt."""
    t = Tune("slow_counter", 126, 80, loose=0.004, meter=3)
    a = "Dm | Dm | Gm | Gm | A7 | A7 | Dm | A7 | Dm | Dm | Gm | C7 | F | Bb | A7 | Dm"
    b = "F | F | C7 | C7 | Gm | A7 | Dm | Dm | Bb | Bb | F | F | Gm | Dm | A7 | A7"
    deep = ("d2:1.7 r:1.3 | d2:1.1 r:.9 a1:.8 r:.2 | g1:1.7 r:1.3 | g1:1.1 r:.9 g1:.8 r:.2 | a1:1.7 r:1.3 | a1:1.1 r:.4 e2:.4 r:.1 a1:.8 r:.2 | d2:1.7 r:1.3 | a1:1.1 r:.9 c#2:.8 r:.2 |"
            "d2:1.7 r:1.3 | d2:1.1 r:.9 a1:.8 r:.2 | g1:1.7 r:1.3 | c2:1.1 r:.9 c2:.8 r:.2 | f1:1.7 r:1.3 | bb1:1.1 r:.9 bb1:.8 r:.2 | a1:1.7 r:1.3 | d2:1.1 r:.4 a1:.4 r:.1 d2:.8 r:.2")
    wave = ("f1:2.4 r:.6 | f1:1.1 r:.9 a1:.8 r:.2 | c2:2.4 r:.6 | c2:1.1 r:.9 g1:.8 r:.2 | g1:2.4 r:.6 | a1:2.4 r:.6 | d2:2.4 r:.6 | d2:1.1 r:.9 c2:.8 r:.2 |"
            "bb1:2.4 r:.6 | bb1:1.1 r:.9 g1:.8 r:.2 | f1:2.4 r:.6 | f1:1.1 r:.9 f1:.8 r:.2 | g1:2.4 r:.6 | d2:2.4 r:.6 | a1:2.4 r:.6 | a1:.8 r:.2 a1:.8 r:.2 c#2:.8 r:.2")
    song = ("a4:2 d5:1 | f5:2 e5:1 | d5:1.5 bb4:.5 g4:1 | bb4:3 | c#5:2 e5:1 | g5:1.5 f5:.5 e5:1 | f5:1 e5:1 d5:1 | c#5:2 a4:1 |"
            "a4:2 d5:1 | f5:2 a5:1 | g5:1.5 f5:.5 d5:1 | e5:2 c5:1 | f5:1 a5:1 c6:1 | bb5:1.5 a5:.5 f5:1 | e5:1 g5:1 c#5:1 | d5:3")
    far = ("c5:1 f5:1 a5:1 | c6:2 a5:1 | bb5:1 g5:1 e5:1 | c5:3 | d5:1 g5:1 bb5:1 | a5:1.5 g5:.5 e5:1 | f5:2 d5:1 | a4:3 |"
           "d5:1 f5:1 bb5:1 | d6:2 bb5:1 | a5:1 f5:1 c5:1 | a4:3 | bb4:1 d5:1 g5:1 | f5:2 d5:1 | e5:1 c#5:1 a4:1 | e5:2 g5:1")
    cut = lambda text, bars: "|".join(text.split("|")[:bars])
    for bar, part, bars in ((0, "intro", 8), (8, "a", 16), (24, "a2", 16), (40, "b", 16), (56, "drop", 8), (64, "a2", 16)):
        chords, low, tune = (b, wave, far) if part == "b" else (a, deep, song)
        t.line("sub", bar, cut(low, bars), 0.95 if part != "intro" else 0.8, legato=1)
        t.line("kick", bar, cut(re.sub(r"[a-g][#b]?\d", "c1", low), bars), 0.9)
        t.comp("reeds", bar, cut(chords, bars), [[(1, 0.45, 0.9), (2, 0.45, 0.75)]], 0.6, 55, 74)
        if part != "intro":
            t.line("squeeze", bar, cut(tune, bars), 0.8 if part != "drop" else 0.55)
            t.drum("clap", bar, bars, "--------9---" if part != "b" else "----7---9---", fill="--------9-77")
            t.add("crash", 3 * bar, 1, 0, 0.6)
        if part in ("a2", "b"):
            t.line("bells", bar, tune, 0.55, shift=12)
            t.drum("hat", bar, bars, "7-4-7-4-7-4-|7-4-7-447444", fill="7-4-77777777")
            t.drum("open", bar, bars, "------------|------------|------------|----------7-", kind=2)
        if part == "b":
            t.line("horn", bar, tune, 0.7, shift=-12)
        t.drum("counter", bar, bars, "4--4--4--4--" if part in ("intro", "drop") else "3--3--3--3--")
    t.add("rise", 3 * 60, 12, 0, 0.8)
    return t.mix(dict(
        sub=dict(play="sub", loud=-14.5, tight=True),
        kick=dict(play="deep_kick", loud=-19.5, tight=True),
        squeeze=dict(play="accordion", loud=-19.5, pan=-0.1, room=0.25, echo=0.1),
        reeds=dict(play="accordion", loud=-25, pan=0.25, room=0.2, cut=220, duck=("kick", 0.4)),
        bells=dict(play="kalimba", loud=-25, pan=0.3, room=0.3, echo=0.25),
        horn=dict(play="brass", loud=-22.5, pan=0.1, room=0.3),
        clap=dict(play="clap", loud=-22.5, room=0.2),
        hat=dict(play="hat", loud=-31.5, pan=0.15, tight=True),
        open=dict(play="hat", loud=-33, pan=-0.2),
        counter=dict(play="rim", loud=-33, pan=-0.35, room=0.15, tight=True),
        crash=dict(play="crash", loud=-32, room=0.2),
        rise=dict(play="rise", loud=-27, room=0.2)), hall=1.5, target=-12,
        shape=lambda f: f ** 2 / (f ** 2 + 24 ** 2) * (1 + 0.25 * hump(f, 55, 0.6) + 0.15 * hump(f, 11000, 1.0)))


def high_tide():
    """As long as the rain: single drops, then the call of "Low Tide" as a waltz, and after a minute and a half the whole town plays it."""
    t = Tune("high_tide", 72, 100, loose=0.008, meter=3)
    a = "Fadd9 | Fadd9 | Dm9 | Dm9 | Bbmaj7 | Bbmaj7 | Gm9 | C13sus | Am7 | Dm9 | Gm9 | C7 | Bbmaj7 | Bbm | Fadd9 | C13sus"
    b = "Bbmaj7 | C7 | Am7 | Dm9 | Gm9 | C7 | Fadd9 | F7 | Bbmaj7 | Bbm | Am7 | D7 | Gm9 | C13sus | Fadd9 | C13sus"
    up = "Gm9 | Am7 | Bbmaj7 | C13sus | Gm9 | Am7 | Bbmaj7 | Bbm | C13sus | C7"
    last = "Fadd9 | Dm9 | Bbmaj7 | C13sus | Fadd9 | Dm9 | Bbmaj7 | Bbm | Fadd9 | Dm9 | Bbmaj7 | Bbm | Fadd9 | Fadd9 | Bbmaj7 | Fadd9 | Fadd9 | Fadd9"
    call = ("c5:1 f5:1 a5:1 | g5:2 f5:1 | a4:1 d5:1 f5:1 | e5:3 | d5:1 f5:1 a5:1 | c6:2 a5:1 | bb5:1 a5:1 g5:1 | g5:2 r:1 |"
            "c5:1 e5:1 a5:1 | a5:1.5 g5:.5 f5:1 | d5:1 g5:1 bb5:1 | a5:1.5 g5:.5 e5:1 | d5:1 f5:1 a5:1 | db5:1 f5:1 bb5:1 | a5:3 | g5:2 r:1")
    answer = ("d5:1 f5:1 bb5:1 | c6:2 bb5:1 | a5:1 g5:1 e5:1 | f5:2 r:1 | bb4:1 d5:1 g5:1 | bb5:2 g5:1 | a5:3 | r:1 a5:1 c6:1 |"
              "d6:2 c6:1 | bb5:1 f5:1 db5:1 | c5:1 e5:1 a5:1 | a5:1 f#5:1 d5:1 | g5:1.5 a5:.5 bb5:1 | a5:1 g5:1 d5:1 | f5:3 | r:3")
    rise = "d5:3 | e5:3 | f5:3 | g5:2 r:1 | g5:1.5 a5:.5 bb5:1 | c6:2 a5:1 | bb5:1 a5:1 f5:1 | db5:1 f5:1 bb5:1 | d6:3 | c6:2 r:1"
    parting = "c5:1 f5:1 a5:1 | g5:3 | r:3 | r:3 | a4:1 d5:1 f5:1 | e5:3 | r:3 | r:3 | c5:1 f5:1 a5:1 | g5:3 | r:3 | db5:1 f5:1 bb5:1 | a5:3 | r:3 | r:3 | f5:3 | r:3 | r:3"

    def drops(bar, chords, each, loud):
        """Where they fall nobody knows; that they fit the chord is luck."""
        for at, beats, (_, _, classes) in changes(chords, 3):
            for _ in range(t.d.poisson(each)):
                note = int(t.d.choice([n for n in range(65, 92) if n % 12 in classes]))
                t.add("drops", 3 * bar + at + t.d.integers(0, 6) * beats / 6, 1.5, note, loud * t.d.uniform(0.5, 1))

    def deep(bar, chords, loud):
        for at, beats, (_, under, _) in changes(chords, 3):
            t.add("bass", 3 * bar + at, beats * 0.9, 33 + (under - 33) % 12, loud)

    waltz = [[(0, 2.8, 0.8)], [(1, 0.9, 0.8), (2, 0.9, 0.65)]]
    first = "Fadd9 | Fadd9 | Bbmaj7 | Bbmaj7 | Fadd9 | Dm9 | Gm9 | C13sus"
    for bar, chords, wet in ((0, first, 1.6), (8, a, 2.2), (24, up, 3), (34, a, 2), (50, b, 2), (66, a, 2.5), (82, last, 2.2)):
        drops(bar, chords, wet, 0.8)
        t.comp("pad", bar, chords, [[(0, 3, 1)]], 0.55, 55, 76)
        if bar > 0:
            t.comp("keys", bar, chords, waltz, 0.55)
            deep(bar, chords, 0.75)
    for bar, melody, voices in ((8, call, ("vibes", )), (24, rise, ("vibes", "squeeze")), (34, call, ("squeeze", "guitar", "bells")), (50, answer, ("squeeze", "bells")), (66, call, ("guitar", )), (82, parting, ("vibes", ))):
        for voice in voices:
            t.line(voice, bar, melody, 0.75, shift=12 if voice == "bells" else 0)
    # The whole town, at last.
    t.line("horn", 34, call, 0.75, shift=-12)
    t.line("horn", 50, answer, 0.6, shift=-12)
    for bar, bars, loud in ((24, 10, 0.6), (34, 16, 1), (50, 16, 0.9), (66, 16, 0.5)):
        t.drum("kick", bar, bars, "7-----------", loud)
        t.drum("brush", bar, bars, "----6---5---|----6---5-3-", loud)
        t.drum("ride", bar, bars, "6---4---4---", 0.7 * loud)
    for bar in (34, 50):
        t.add("crash", 3 * bar, 1, 0, 0.7)
    t.add("rise", 3 * 30, 12, 0, 0.7)
    return t.mix(dict(
        drops=dict(play="kalimba", loud=-24, pan=0.2, room=0.5, echo=0.35),
        pad=dict(play="pad", loud=-27, room=0.4, cut=160),
        keys=dict(play="epiano", loud=-24, pan=-0.15, room=0.25, chorus=True, sway=1.2),
        vibes=dict(play="vibes", loud=-21, pan=0.2, room=0.45, echo=0.12, chorus=True),
        squeeze=dict(play="accordion", loud=-21, pan=-0.12, room=0.35),
        guitar=dict(play="guitar", loud=-22, pan=-0.3, room=0.3),
        bells=dict(play="kalimba", loud=-25.5, pan=0.3, room=0.4, echo=0.25),
        horn=dict(play="brass", loud=-22.5, pan=0.1, room=0.4),
        bass=dict(play="upright", loud=-21.5, room=0.05),
        kick=dict(play="soft_kick", loud=-27, room=0.05, tight=True),
        brush=dict(play="brush", loud=-30, pan=-0.1, room=0.25),
        ride=dict(play="ride", loud=-34, pan=0.35, room=0.2),
        crash=dict(play="crash", loud=-31, room=0.3),
        rise=dict(play="rise", loud=-31, room=0.3)), hall=2.2, target=-16)
