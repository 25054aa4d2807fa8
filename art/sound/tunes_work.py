"""Calm tunes for workshop and garage. The melody is a guest: it rests while nothing happens, and comes back when something is done."""
from tune import Tune, changes


def sunday_garage():
    """Swing at 84: a rising call that steps down through the changes, and an answer that falls by thirds."""
    t = Tune("sunday_garage", 84, 56, swing=0.62)
    a = "F69 | Em7b5 A7b9 | Dm9 | Cm9 F13 | Bbmaj9 | Bbm9 Eb13 | Am7 D7b9 | Gm9 C13"
    b = "Bbmaj9 | Am7 | Gm9 | Fmaj9 | Em7b5 | A7b9 | Dm9 G13 | Gm9 C13"
    call = ("r:.5 c5:.5 f5:1 a5:1.5 g5:.5 | e5:1 g5:.5 e5:.5 c#5:1.5 a4:.5 | r:.5 a4:.5 d5:1 f5:1.5 e5:.5 | eb5:1 d5:.5 c5:.5 a4:2 |"
            "r:.5 bb4:.5 d5:1 f5:1.5 g5:.5 | ab5:1 f5:.5 db5:.5 c5:2 |")
    first = call + "r:.5 e5:.5 g5:1 f#5:1 eb5:1 | d5:1 bb4:.5 a4:.5 g4:1 r:1"
    second = call + "r:.5 e5:.5 g5:.5 a5:.5 c6:1 bb5:1 | a5:1 g5:.5 f5:.5 e5:2"
    answer = ("d5:1.5 f5:.5 a5:2 | g5:1.5 e5:.5 c5:2 | bb4:1.5 d5:.5 f5:2 | e5:1.5 c5:.5 a4:2 | g4:.5 bb4:.5 d5:.5 e5:.5 g5:1 bb5:1 |"
              "a5:1.5 g5:.5 c#5:1 e5:1 | f5:1.5 e5:.5 b4:1 d5:1 | d5:1 bb4:.5 g4:.5 a4:1.5 r:.5")
    solo = ("r:1 c5:.5 d5:.5 f5:.5 g5:.5 a5:.5 c6:.5 | bb5:1 g5:.5 e5:.5 c#5:.5 e5:.5 g5:.5 bb5:.5 | a5:1.5 f5:.5 e5:.5 d5:.5 r:1 |"
            "r:.5 eb5:.5 g5:.5 bb5:.5 a5:1 d5:1 | f5:.5 d5:.5 c5:.5 d5:.5 f5:1.5 r:.5 | db5:.5 f5:.5 ab5:.5 c6:.5 bb5:.5 g5:.5 c5:1 |"
            "e5:.5 g5:.5 c6:1 a5:.5 f#5:.5 eb5:.5 c5:.5 | bb4:.5 d5:.5 f5:.5 a5:.5 g5:.5 e5:.5 d5:.5 c5:.5")
    gentle = [[(0, 1.9, 1), (2.5, 1.3, 0.8)], [(0, 0.45, 0.8), (1.5, 2.3, 1)], [(0, 3.7, 0.95)], [(0.5, 1.4, 0.85), (2.5, 1.4, 1)]]
    sections = [(0, "Fmaj9 | Dm9 | Gm9 | C13sus", None, None, "two"), (4, a, first, "vibes", "two"), (12, a, second, "vibes", "two"),
                (20, b, answer, "guitar", "two"), (28, a, first, "both", "two"), (36, a, solo, "solo", "walk"), (44, b, answer, "both", "two"),
                (52, "Fmaj9 | Dm9 | Gm9 | C13sus", "a5:3 r:1 | f5:1.5 e5:.5 d5:2 | r:.5 d5:.5 f5:1 a5:1.5 g5:.5 | g5:4", "vibes", "two")]
    for bar, chords, melody, voice, walk in sections:
        bars = chords.count("|") + 1
        t.comp("keys", bar, chords, gentle, 0.5 if voice else 0.56)
        t.low("bass", bar, chords, walk, 0.75)
        if voice in ("vibes", "both"):
            t.line("vibes", bar, melody, 0.72)
            t.line("shade", bar, melody, 0.55)
        if voice in ("guitar", "both"):
            t.line("guitar", bar, melody, 0.75 if voice == "guitar" else 0.5, shift=0 if voice == "guitar" else -12)
        if voice == "solo":
            t.line("solo", bar, melody, 0.72, legato=0.85)
        if bar:
            t.drum("ride", bar, bars, "7---6-5-7---6-5-|7---6-5-7---6---", 0.75 if walk == "walk" else 0.55)
        t.drum("swish", bar, bars, "6---8---6---8---", length=0.95)
        t.drum("brush", bar, bars, "----7-------7---|----7-------7-2-", fill="----7--3--5-7-5-" if bars > 4 else None)
        t.drum("kick", bar, bars, "6-------4-------|6-------4-----3-")
        t.drum("foot", bar, bars, "----6-------6---")
        if bar in (20, 44):
            t.comp("pad", bar, chords, [[(0, 4, 1)]], 0.5, 57, 76)
    return t.mix(dict(
        keys=dict(play="epiano", loud=-23, pan=-0.15, room=0.22, chorus=True, sway=1.4),
        solo=dict(play="epiano", loud=-19.3, pan=0.1, room=0.3, chorus=True, guest=True),
        vibes=dict(play="vibes", loud=-20.8, pan=0.22, room=0.4, echo=0.08, chorus=True, guest=True),
        shade=dict(play="epiano", loud=-23.5, pan=0.12, room=0.3, guest=True),
        guitar=dict(play="guitar", loud=-19.5, pan=-0.25, room=0.3, guest=True),
        bass=dict(play="upright", loud=-22, room=0.05, late=0.004),
        pad=dict(play="pad", loud=-31, room=0.4, cut=200),
        ride=dict(play="ride", loud=-33, pan=0.35, room=0.2),
        swish=dict(play="swish", loud=-33, pan=-0.2, room=0.15),
        brush=dict(play="brush", loud=-29, pan=-0.1, room=0.25, late=0.005),
        kick=dict(play="soft_kick", loud=-28, room=0.05, tight=True),
        foot=dict(play="foot", loud=-38, pan=0.2, room=0.2)), target=-16)


def tea_at_four():
    """A bossa at 92: two repeated notes and a step, again and again from a new place."""
    t = Tune("tea_at_four", 92, 60, swing=0.53, unit=0.5)
    a = "Cmaj9 | Bm7 | Am9 | Gmaj9 | Cmaj9 | B7b9 | Em9 | Dm9 G13"
    b = "Am9 | D13 | Gmaj9 | Cmaj9 | F#m7b5 | B7b9 | Em9 | Dm9 G13"
    c = "Em9 | Cmaj9 | Gmaj9 | D13sus | Em9 | Cmaj9 | Am9 | B7b9"
    tune = ("r:.5 b4:.5 b4:.5 d5:1 e5:1 d5:.5 | r:.5 a4:.5 a4:.5 b4:1 d5:1 b4:.5 | r:.5 g4:.5 g4:.5 a4:1 b4:1 c5:.5 | b4:1.5 f#4:.5 d4:2 |"
            "r:.5 b4:.5 b4:.5 d5:1 e5:1 g5:.5 | f#5:1.5 d#5:.5 c5:1 a4:1 | g4:.5 b4:.5 f#5:2 e5:1 |")
    turn, rest = "d5:.5 e5:.5 f5:1 e5:1 b4:1", "a4:1 c5:1 b4:2"
    long = ("e5:2 c5:1 b4:1 | a4:1 f#5:2 e5:1 | d5:2 b4:1 a4:1 | g4:1 e5:2 d5:1 | c5:1.5 a4:.5 e5:2 | d#5:1.5 c5:.5 a4:2 |"
            "g4:1 b4:1 f#5:1 g5:1 | f5:1 e5:1 d5:1 b4:1")
    still = "r:4 | r:2 g5:1 e5:1 | d5:3 r:1 | r:2 e5:1 d5:1 | b4:4 | r:2 g4:1 b4:1 | c5:2 e5:2 | d#5:3 r:1"
    off = [[(0, 0.8, 0.8), (1.5, 0.9, 1), (3, 0.9, 0.85)], [(0.5, 0.9, 0.9), (2, 0.8, 0.8), (3.5, 0.5, 1)]]
    arpeggio = (0, 2, 1, 3, 2, 1, 3, 2)
    for bar, chords, melody, voice in ((0, "Em9 | Cmaj9 | Gmaj9 | D13sus", None, None), (4, a, tune + turn, "guitar"), (12, a, tune + rest, "guitar"), (20, b, long, "flute"),
                                       (28, a, tune + turn, "both"), (36, c, still, "vibes"), (44, b, long, "flute"), (52, a, tune + rest, "both")):
        bars, quiet = chords.count("|") + 1, chords == c or bar == 0
        if quiet:
            for at, beats, (_, _, classes) in changes(chords):
                hand = t.voicing(classes, 52, 72)
                for k in range(int(2 * beats)):
                    t.add("strings", 4 * bar + at + k / 2, 1.4, hand[arpeggio[k % 8] % len(hand)], 0.55 + 0.15 * (k % 4 == 0))
            t.comp("pad", bar, chords, [[(0, 4, 1)]], 0.5, 57, 76)
        else:
            t.comp("keys", bar, chords, off, 0.5)
        t.low("bass", bar, chords, "long" if quiet else "bossa", 0.72)
        if voice in ("guitar", "both"):
            t.line("guitar", bar, melody, 0.78)
        if voice in ("flute", "both"):
            t.line("flute", bar, melody, 0.62 if voice == "flute" else 0.45, shift=0 if voice == "flute" else 12)
        if voice == "flute":
            t.line("vibes", bar, melody, 0.4, shift=-12)
        if voice == "vibes":
            t.line("vibes", bar, melody, 0.7)
        t.drum("shaker", bar, bars, "7354735473547354" if not quiet else "5---5---5---5---")
        if not quiet:
            t.drum("rim", bar, bars, "7--6--7---6--6--|--6--6--7--6--6-")
            t.drum("kick", bar, bars, "7-----5-7-----5-")
            t.drum("brush", bar, bars, "----4-----3-4---", fill="----4--3--5-6-65")
        elif bar:
            t.drum("swish", bar, bars, "7-------7-------", length=1.9)
    return t.mix(dict(
        keys=dict(play="epiano", loud=-23.5, pan=0.2, room=0.25, chorus=True, sway=1.1),
        strings=dict(play="guitar", loud=-22.5, pan=0.25, room=0.35, echo=0.1, chorus=True),
        guitar=dict(play="guitar", loud=-19.3, pan=-0.2, room=0.3, guest=True),
        flute=dict(play="flute", loud=-20.5, pan=0.15, room=0.45, echo=0.1, guest=True),
        vibes=dict(play="vibes", loud=-24, pan=0.3, room=0.4, guest=True),
        bass=dict(play="upright", loud=-22, room=0.04),
        pad=dict(play="pad", loud=-28, room=0.4, cut=180),
        shaker=dict(play="shaker", loud=-34, pan=-0.35, room=0.12),
        rim=dict(play="rim", loud=-31, pan=0.3, room=0.3),
        kick=dict(play="soft_kick", loud=-27, tight=True),
        brush=dict(play="brush", loud=-32, room=0.25),
        swish=dict(play="swish", loud=-34, room=0.2)), target=-16)


def kettle_on():
    """A waltz at 138 for whoever waits for water to boil: three notes up, and the fourth takes its time."""
    t = Tune("kettle_on", 138, 96, swing=0.6, meter=3)
    a = "Gmaj7 | Gmaj7 | Em9 | Em9 | Am9 | D13 | Bm7 | E7b9 | Am9 | D13 | Gmaj7 | Em9 | Cmaj7 | D13 | G69 | D13"
    b = "Cmaj7 | Cmaj7 | Bm7 | Bm7 | Am9 | D13 | Gmaj7 | G7 | Cmaj7 | Cm | Bm7 | E7b9 | Am9 | Am9 | D13sus | D13"
    ends = "G69 | G69 | Em9 | Em9 | Am9 | Am9 | D13sus | D13"
    song = ("d5:1 g5:1 b5:1 | a5:2 g5:1 | g5:1 e5:1 b4:1 | d5:3 | c5:1 e5:1 g5:1 | f#5:2 e5:1 | d5:1 f#5:1 a5:1 | g#5:2 r:1 |"
            "a5:1 g5:1 e5:1 | f#5:2 d5:1 | b4:1 d5:1 g5:1 | f#5:2 e5:1 | e5:1 g5:1 b5:1 | a5:1 f#5:1 e5:1 | d5:3 | r:3")
    far = ("g5:2 e5:1 | b5:3 | a5:2 f#5:1 | d5:3 | e5:1 g5:1 b5:1 | b5:1 a5:1 f#5:1 | g5:2 d5:1 | f5:3 |"
           "e5:1 g5:1 b5:1 | eb5:2 g5:1 | f#5:1 d5:1 b4:1 | g#4:1 b4:1 d5:1 | c5:2 e5:1 | g5:2 a5:1 | g5:1.5 e5:.5 c5:1 | f#5:3")
    steam = ("b5:1 a5:.5 g5:.5 d5:1 | e5:.5 g5:.5 b5:1.5 r:.5 | g5:.5 f#5:.5 e5:1 b4:1 | r:1 d5:.5 e5:.5 g5:1 | c6:1 b5:.5 g5:.5 e5:1 | f#5:.5 a5:.5 b5:1 a5:1 |"
             "a5:.5 f#5:.5 d5:1 b4:1 | d5:.5 f5:.5 g#5:1 b5:1 | c6:1.5 g5:.5 e5:1 | f#5:.5 e5:.5 d5:1 b4:1 | d5:.5 g5:.5 b5:1 d6:1 | b5:1.5 g5:.5 f#5:1 |"
             "e5:.5 g5:.5 c6:1 b5:1 | a5:.5 f#5:.5 d5:1 c5:1 | b4:1 d5:2 | r:3")
    waltz = [[(0, 2.8, 0.7)], [(1, 0.8, 0.8), (2, 0.8, 0.6)]]
    for bar, chords, melody, voices in ((0, ends, None, ()), (8, a, song, ("vibes",)), (24, a, song, ("vibes", "guitar")), (40, b, far, ("flute",)), (56, a, steam, ("solo",)),
                                        (72, a, song, ("flute", "guitar")), (88, ends, None, ())):
        bars = chords.count("|") + 1
        t.comp("keys", bar, chords, waltz, 0.55)
        for at, beats, (_, under, classes) in changes(chords, 3):
            low = 31 + (under - 31) % 12
            t.add("bass", 3 * bar + at, 1.8, low, 0.78)
            t.add("bass", 3 * bar + at + 2, 0.9, low + (6 if (under + 6) % 12 in classes else 7), 0.55)
        for voice in voices:
            t.line(voice, bar, melody, 0.72 if voice == voices[0] else 0.5, shift=-12 if voice == "guitar" else 0)
        if voices:
            t.drum("ride", bar, bars, "7---5--45---|7---5---5---", 0.6)
            t.drum("brush", bar, bars, "----6---4---|----6---4--2", fill="----6--45-65" if melody != steam else None)
        t.drum("swish", bar, bars, "6-----------", length=1.8)
        t.drum("kick", bar, bars, "6-----------|6-------3---")
    return t.mix(dict(
        keys=dict(play="epiano", loud=-23, pan=-0.2, room=0.25, chorus=True, sway=1.2),
        vibes=dict(play="vibes", loud=-20.5, pan=0.2, room=0.4, echo=0.08, chorus=True, guest=True),
        guitar=dict(play="guitar", loud=-22, pan=-0.3, room=0.3, guest=True),
        flute=dict(play="flute", loud=-20.5, pan=0.1, room=0.45, echo=0.08, guest=True),
        solo=dict(play="epiano", loud=-19.5, pan=0.15, room=0.3, chorus=True, guest=True),
        bass=dict(play="upright", loud=-21.5, room=0.05, late=0.004),
        ride=dict(play="ride", loud=-33, pan=0.35, room=0.2),
        brush=dict(play="brush", loud=-30, pan=-0.1, room=0.25, late=0.004),
        swish=dict(play="swish", loud=-33, pan=-0.2, room=0.15),
        kick=dict(play="soft_kick", loud=-28, tight=True)), target=-16)


def spare_parts():
    """Twelve bars at 96, and whatever was left over: a damped keyboard, a guitar, and a flute that looks for its case."""
    t = Tune("spare_parts", 96, 64, swing=0.64)
    blues = "Bb13 | Eb13 | Bb13 | Fm9 Bb7 | Eb13 | Em7b5 | Bb13 | Dm7 G7b9 | Cm9 | F13 | Dm7 G7 | Cm9 F13"
    aside, ends = "Ebmaj9 | Ebmaj9 | Dm7 | G7 | Cm9 | Cm9 | F13sus | F13", "Bb13 | Eb13 | Cm9 | F13"
    riff = ("r:.5 f5:.5 g5:.5 bb5:.5 r:.5 ab5:1 f5:.5 | r:.5 db5:.5 eb5:.5 g5:.5 r:.5 f5:1 db5:.5 | r:.5 f5:.5 g5:.5 bb5:.5 d6:1 bb5:1 | ab5:1.5 f5:.5 d5:2 |"
            "r:.5 bb4:.5 db5:.5 eb5:.5 r:.5 g5:1 eb5:.5 | e5:1.5 d5:.5 bb4:2 | r:.5 f5:.5 g5:.5 bb5:.5 r:.5 g5:1 f5:.5 | f5:1 d5:1 b4:1 ab4:1 |"
            "c5:1 eb5:1 g5:1.5 bb5:.5 | a5:1.5 g5:.5 eb5:1 d5:1 | d5:1 f5:1 b4:1 f5:1 | eb5:1 g4:1 a4:2")
    search = ("f5:.5 ab5:.5 bb5:1 d6:.5 bb5:.5 g5:1 | r:1 g5:.5 f5:.5 db5:.5 eb5:.5 db5:1 | bb4:.5 d5:.5 f5:.5 g5:.5 ab5:1.5 f5:.5 | eb5:.5 c5:.5 ab4:1 d5:.5 f5:.5 ab5:1 |"
              "g5:.5 bb5:.5 db6:1 c6:.5 bb5:.5 g5:1 | bb5:.5 g5:.5 e5:.5 d5:.5 e5:2 | f5:.5 d5:.5 bb4:.5 d5:.5 f5:1 g5:1 | a5:.5 f5:.5 d5:1 b4:.5 d5:.5 ab5:1 |"
              "g5:.5 eb5:.5 c5:.5 eb5:.5 bb5:1 g5:1 | a5:.5 g5:.5 eb5:.5 c5:.5 d5:1 f5:1 | a5:.5 f5:.5 d5:1 f5:.5 d5:.5 b4:1 | bb4:.5 d5:.5 eb5:1 g5:.5 eb5:.5 a4:1")
    found = "g5:2 bb5:1 g5:1 | d5:3 r:1 | f5:2 a5:1 f5:1 | b4:3 r:1 | eb5:2 g5:1 bb5:1 | d5:3 r:1 | c5:1 eb5:1 g5:1 bb5:1 | a5:3 r:1"
    damped = [[(0.5, 0.15, 0.7), (1.5, 0.2, 1), (3.5, 0.2, 0.8)], [(1, 0.15, 0.8), (1.5, 0.2, 1), (2.5, 0.15, 0.6)]]
    for bar, chords, melody, voices in ((0, ends, None, ()), (4, blues, riff, ("guitar",)), (16, blues, riff, ("guitar", "flute")), (28, blues, search, ("solo",)),
                                        (40, aside, found, ("flute",)), (48, blues, riff, ("flute", "guitar")), (60, ends, None, ())):
        bars = chords.count("|") + 1
        t.comp("clav", bar, chords, damped, 0.6, 55, 72)
        t.low("bass", bar, chords, "walk" if melody in (riff, search) and bar > 4 else "two", 0.75)
        if melody == found or not melody:
            t.comp("organ", bar, chords, [[(0, 3.9, 0.8)]], 0.45, 55, 74)
        for voice in voices:
            t.line(voice, bar, melody, 0.74 if voice == voices[0] else 0.5, legato=0.85, shift=-12 if voice == "guitar" and bar == 48 else 0)
        t.drum("foot", bar, bars, "----6-------6---")
        t.drum("kick", bar, bars, "7-----3-5-------|7-----3-5---3---")
        t.drum("brush", bar, bars, "--2-7--2--2-7---|--2-7--2--2-7-3-", fill="--2-7--3--5-7-57" if bars > 4 else None)
        if voices:
            t.drum("ride", bar, bars, "7---6--47---6--4", 0.5)
    return t.mix(dict(
        clav=dict(play="clav", loud=-25, pan=0.3, room=0.18),
        organ=dict(play="accordion", loud=-29, pan=-0.25, room=0.3, cut=200),
        guitar=dict(play="guitar", loud=-19.5, pan=-0.2, room=0.28, guest=True),
        flute=dict(play="flute", loud=-21, pan=0.15, room=0.4, echo=0.08, guest=True),
        solo=dict(play="epiano", loud=-19.3, pan=0.05, room=0.28, chorus=True, guest=True),
        bass=dict(play="upright", loud=-21, room=0.05, late=0.004),
        ride=dict(play="ride", loud=-34, pan=0.35, room=0.2),
        brush=dict(play="brush", loud=-28, pan=-0.1, room=0.25, late=0.004),
        kick=dict(play="soft_kick", loud=-27, tight=True),
        foot=dict(play="foot", loud=-37, pan=0.2, room=0.2)), target=-16)


def lamp_by_the_door():
    """Evening at 69: a few notes at a time, and each of them is allowed to end."""
    t = Tune("lamp_by_the_door", 69, 40, swing=0.52)
    a, b, ends = "Dadd9 | Bm9 | Gmaj9 | A13sus | Dadd9 | F#m7 | Gmaj9 | Gm", "Em9 | A13 | F#m7 | Bm9 | Em9 | A13 | Dadd9 | Dadd9", "Dadd9 | Gmaj9 | Dadd9 | A13sus"
    light = ("r:1 f#5:1 a5:2 | r:1 d5:1 f#5:1 a5:1 | b5:1.5 a5:.5 f#5:2 | e5:3 r:1 | r:1 f#5:1 a5:1 d6:1 | c#6:1.5 a5:.5 e5:2 | d5:1 f#5:1 b5:2 | bb5:2 g5:1 d5:1")
    road = "g5:1.5 f#5:.5 d5:2 | c#5:1 e5:1 g5:1 f#5:1 | e5:1.5 c#5:.5 a4:2 | d5:3 c#5:1 | b4:1 d5:1 g5:2 | f#5:1.5 e5:.5 c#5:2 | d5:4 | r:4"
    for bar, chords, melody, voices in ((0, ends, None, ()), (4, a, light, ("vibes",)), (12, b, road, ("guitar",)), (20, a, light, ("vibes", "flute")), (28, b, road, ("flute", "guitar")), (36, ends, None, ())):
        for at, beats, (_, _, classes) in changes(chords):
            hand = t.voicing(classes, 54, 74)
            for k in range(int(2 * beats)):
                t.add("bells", 4 * bar + at + k / 2, 1.6, hand[(0, 2, 1, 3, 2, 3, 1, 2)[k % 8] % len(hand)], 0.4 + 0.2 * (k % 4 == 0))
        t.comp("keys", bar, chords, [[(0, 3.8, 0.9)], [(0, 2.4, 0.8), (2.5, 1.4, 0.6)]], 0.5)
        t.comp("pad", bar, chords, [[(0, 4, 1)]], 0.5, 57, 76)
        t.low("bass", bar, chords, "long", 0.65)
        for voice in voices:
            t.line(voice, bar, melody, 0.7 if voice == voices[0] else 0.42, shift=-12 if voice == "guitar" and len(voices) > 1 else 0)
        if bar:
            t.drum("swish", bar, chords.count("|") + 1, "6-------5-------", length=1.9)
            t.drum("rim", bar, chords.count("|") + 1, "--------5-------|--------5-----2-", 0.7)
    return t.mix(dict(
        keys=dict(play="epiano", loud=-22, pan=-0.15, room=0.35, chorus=True, sway=0.9),
        bells=dict(play="kalimba", loud=-26.5, pan=0.3, room=0.45, echo=0.25),
        pad=dict(play="pad", loud=-28, room=0.45, cut=170),
        vibes=dict(play="vibes", loud=-20.5, pan=0.15, room=0.45, echo=0.15, chorus=True, guest=True),
        guitar=dict(play="guitar", loud=-20, pan=-0.25, room=0.4, echo=0.1, guest=True),
        flute=dict(play="flute", loud=-21.5, pan=0.05, room=0.5, echo=0.12, guest=True),
        bass=dict(play="upright", loud=-21.5, room=0.08),
        swish=dict(play="swish", loud=-34, pan=-0.2, room=0.2),
        rim=dict(play="rim", loud=-35, pan=0.25, room=0.4)), hall=2.3, target=-16.5)
