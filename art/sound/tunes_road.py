"""Tunes for the road. In the last lap more hands join in."""
from tune import Tune, changes


def long_straight():
    """122 and the horizon: a hook that climbs step by step with the chords and lands at home."""
    t = Tune("long_straight", 122, 72, loose=0.003)
    verse = "Em | C | Gadd9 | D/F# | Em | C | Gadd9 | D"
    chorus, chorus2 = "Cmaj7 | D | Em7 | G | Cadd9 | D | Bm7 | Em", "Cmaj7 | D | Em7 | G | Am7 | Bm7 | Cmaj7 | D"
    fields = "Cmaj9 | Cmaj9 | Am9 | Am9 | Em7 | Em7 | Dsus | D"
    story = ("e4:1.5 g4:.5 b4:1 a4:.5 g4:.5 | g4:1.5 e4:.5 g4:2 | b4:1.5 a4:.5 g4:1 d4:1 | f#4:1.5 a4:.5 f#4:1 r:1 |"
             "e4:1.5 g4:.5 b4:1 d5:.5 b4:.5 | e5:1.5 d5:.5 b4:1 g4:1 | a4:.5 b4:.5 d5:1.5 b4:.5 a4:1 | a4:3 r:1")
    reply = ("r:2 b5:.5 a5:.5 g5:1 | r:4 | r:2 d5:.5 e5:.5 g5:1 | r:4 | r:2 b5:.5 d6:.5 b5:1 | r:4 | r:2 g5:.5 a5:.5 b5:1 | r:1 f#5:.5 g5:.5 a5:2")
    hook = ("g5:1.5 f#5:.5 e5:1 g5:1 | a5:1.5 g5:.5 f#5:1 d5:1 | b5:2.5 a5:.5 g5:1 | d5:1 g5:1 b5:1 a5:1 |"
            "g5:1.5 f#5:.5 e5:1 c5:1 | d5:1.5 e5:.5 f#5:1 a5:1 | f#5:1.5 d5:.5 b4:2 | e5:3 r:1")
    hook2 = ("g5:1.5 f#5:.5 e5:1 g5:1 | a5:1.5 g5:.5 f#5:1 d5:1 | b5:1.5 d6:.5 b5:1 g5:1 | d5:1 g5:1 b5:1 a5:1 |"
             "e5:1.5 g5:.5 a5:1 c6:1 | b5:1.5 a5:.5 f#5:1 d5:1 | e5:1 g5:1 b5:1.5 a5:.5 | a5:3 r:1")
    thought = "g4:2 b4:2 | d5:3 r:1 | c5:2 b4:1 a4:1 | e4:3 r:1 | g4:2 b4:2 | d5:1.5 e5:.5 b4:2 | a4:2 g4:1 a4:1 | f#4:4"
    plan = [(0, verse, "intro", None), (8, verse, "verse", story), (16, verse, "verse2", story), (24, chorus, "chorus", hook), (32, chorus2, "chorus2", hook2),
            (40, fields, "fields", thought), (48, verse, "verse2", story), (56, chorus, "chorus", hook), (64, chorus2, "chorus2", hook2)]
    order = (0, 3, 5, 2, 4, 1, 5, 3, 0, 4, 2, 5, 1, 3, 4, 2)
    for bar, chords, part, melody in plan:
        strong = part.startswith("chorus")
        for at, beats, (_, _, classes) in changes(chords):
            hand = t.voicing(classes[:4], 57, 74)
            steps = sorted(hand + [n + 12 for n in hand])
            for k in range(int(4 * beats)):
                open_ = {"intro": 0.3 + 0.5 * (at + k / 4) / 32, "fields": 0.25 + 0.4 * (at + k / 4) / 32}.get(part, 0.55)
                if part != "fields" or k % 2 == 0:
                    t.add("arp", 4 * bar + at + k / 4, 0.24, steps[order[k % 16] % len(steps)], open_ * (1.15 if k % 4 == 0 else 0.85))
        t.comp("pad", bar, chords, [[(0, 4, 1)]], 0.75 if strong else 0.5, 54, 74)
        t.low("bass", bar, chords, "long" if part == "fields" else "drive", 0.8 if part != "intro" else 0.45)
        if part.startswith("verse"):
            t.line("story", bar, melody, 0.75)
            if part == "verse2":
                t.line("reply", bar, reply, 0.6)
            t.drum("kick", bar, 8, "9-----5-9-5-----|9-----5-9-----5-", fill="9-----5-9-5-9-5-")
            t.drum("snare", bar, 8, "----9-------9---|----9--2----9--2", 0.85, fill="----9-------9-99")
            t.drum("hat", bar, 8, "7-4-7-4-7-4-7-4-" if part == "verse" else "7342734273427342")
        if strong:
            t.line("lead", bar, melody, 0.8)
            t.line("story", bar, melody, 0.5, shift=-12)
            if part == "chorus2":
                t.line("reply", bar, melody, 0.45, shift=-12)
            t.drum("kick", bar, 8, "9---9---9---9---", fill="9---9---9-9-9-9-")
            t.drum("snare", bar, 8, "----9-------9---", fill="----9---5-7-9999")
            t.drum("clap", bar, 8, "----9-------9---")
            t.drum("hat", bar, 8, "5-3-5-3-5-3-5-3-")
            t.drum("open", bar, 8, "--8---8---8---8-", kind=2)
            t.add("crash", 4 * bar, 1, 0, 0.8)
        if part == "intro":
            t.drum("kick", bar + 4, 4, "9---9---9---9---", 0.7)
            t.drum("hat", bar + 2, 6, "--5---5---5---5-")
        if part == "fields":
            t.line("thought", bar, melody, 0.6)
            t.drum("hat", bar + 4, 4, "5---5---5---5---")
            t.drum("tom", bar + 7, 1, "9--7--9--7--9-77", 0.8, kind=lambda k, i: 50 - k // 3)
            t.add("crash", 4 * bar, 1, 0, 0.6)
        if part in ("intro", "verse2", "fields"):
            t.add("rise", 4 * (bar + 6), 8, 0, 0.9)
        t.drum("rolling", bar, 8, "8353835383538353")
        t.drum("floor", bar, 8, "7--7--7-5--5--7-|7--7--7-5-7-5-77", 0.8, kind=lambda k, i: 48 - k // 4)
        t.drum("hands", bar, 8, "--7---7---7---7-")
    return t.mix(dict(
        arp=dict(play="pluck", loud=-24, room=0.2, echo=0.3, cut=200, duck=("kick", 0.45)),
        pad=dict(play="pad", loud=-24.5, room=0.3, cut=160, duck=("kick", 0.6)),
        bass=dict(play="synth_bass", loud=-20, duck=("kick", 0.7, 0.09), tight=True),
        lead=dict(play="lead", loud=-17.5, room=0.25, echo=0.22),
        story=dict(play="guitar", loud=-20.5, pan=-0.2, room=0.25, echo=0.25, chorus=True),
        reply=dict(play="brass", loud=-23, pan=0.15, room=0.3, echo=0.15),
        thought=dict(play="epiano", loud=-20, room=0.4, echo=0.3, chorus=True),
        kick=dict(play="hard_kick", loud=-20, tight=True),
        snare=dict(play="snare", loud=-22, tight=True, room=0.14),
        clap=dict(play="clap", loud=-26, room=0.2),
        hat=dict(play="hat", loud=-32, pan=0.2, tight=True),
        open=dict(play="hat", loud=-31, pan=-0.15),
        crash=dict(play="crash", loud=-29, room=0.2),
        tom=dict(play="tom", loud=-22, room=0.2),
        rise=dict(play="rise", loud=-27, room=0.3),
        rolling=dict(play="shaker", loud=-30, pan=-0.35, tight=True, guest=True),
        floor=dict(play="tom", loud=-21.5, room=0.15, tight=True, guest=True),
        hands=dict(play="clap", loud=-25, pan=0.3, room=0.2, guest=True)), hall=1.9, target=-13)


def corner_by_corner():
    """Funk at 116: the bass tells the story, the horns comment."""
    t = Tune("corner_by_corner", 116, 68, swing=0.56, unit=0.5, loose=0.004)
    a, b = "Am9 | D13 | Am9 | D13 | Am9 | D13 | Fmaj9 | E7b9", "Fmaj9 | G13 | Em7 | Am9 | Dm9 | G13 | Cmaj9 | E7b9"
    am, dm = "a1:.75 a2:.25 r:.5 g1:.5 a1:.5 r:.25 c2:.25 d2:.5 e2:.5", "d2:.75 d3:.25 r:.5 c2:.5 d2:.5 r:.25 a1:.25 c2:.5 g#1:.5"
    riff = f"{am} | {dm} | {am} | {dm} | {am} | {dm} | f1:.75 f2:.25 r:.5 f1:.5 g1:.5 r:.25 a1:.25 c2:.5 f1:.5 | e1:.75 e2:.25 r:.5 e1:.5 g#1:.5 r:.25 b1:.25 d2:.5 g#1:.5"
    roll = ("f1:.75 f1:.25 c2:.5 f2:.5 r:.5 e2:.5 c2:.5 f#1:.5 | g1:.75 g1:.25 d2:.5 g2:.5 r:.5 f2:.5 d2:.5 f1:.5 | e1:.75 e1:.25 b1:.5 e2:.5 r:.5 d2:.5 b1:.5 g#1:.5 |"
            "a1:.75 a1:.25 e2:.5 a2:.5 r:.5 g2:.5 e2:.5 d#2:.5 | d2:.75 d2:.25 a1:.5 d2:.5 r:.5 c2:.5 a1:.5 f#1:.5 | g1:.75 g1:.25 d2:.5 g2:.5 r:.5 f2:.5 d2:.5 b1:.5 |"
            "c2:.75 c2:.25 g1:.5 c2:.5 r:.5 b1:.5 g1:.5 f1:.5 | e1:.75 e1:.25 b1:.5 e2:.5 g#1:.5 b1:.5 d2:.5 g#1:.5")
    one, two = "r:.5 e5:.25 g5:.25 a5:.75 g5:.25 e5:.5 d5:.5 c5:.5 a4:.5", "r:.5 c5:.25 d5:.25 f#5:1 e5:.5 d5:1.5"
    horns = (f"{one} | {two} | r:.5 e5:.25 g5:.25 a5:.75 c6:.25 a5:.5 g5:.5 e5:.5 g5:.5 | f#5:1 e5:.5 c5:.5 d5:1 r:1 | {one} | {two} |"
             "a5:.75 g5:.25 e5:.5 c5:.5 e5:1 g5:1 | g#5:1.5 f5:.5 e5:1 r:1")
    wide = ("c6:1.5 a5:.5 g5:1 a5:1 | b5:1.5 g5:.5 e5:2 | g5:1.5 e5:.5 d5:1 b4:1 | c5:.5 e5:.5 a5:2 r:1 | f5:1.5 e5:.5 d5:1 f5:1 | e5:1.5 d5:.5 b4:2 |"
            "d5:.5 e5:.5 g5:1 e5:1 d5:1 | b4:.5 d5:.5 f5:1 g#5:2")
    under = ("a5:1.5 f5:.5 e5:1 e5:1 | g5:1.5 e5:.5 b4:2 | e5:1.5 b4:.5 b4:1 g4:1 | a4:.5 c5:.5 e5:2 r:1 | d5:1.5 c5:.5 a4:1 d5:1 | b4:1.5 b4:.5 g4:2 |"
             "b4:.5 b4:.5 e5:1 b4:1 g4:1 | g#4:.5 b4:.5 d5:1 d5:2")
    keys = ("r:1 c5:.5 e5:.5 g5:.25 a5:.25 g5:.5 e5:1 | r:.5 f#5:.5 e5:.5 c5:.5 d5:1 r:1 | r:1 e5:.25 g5:.25 b5:.5 a5:1 g5:1 | f#5:.5 a5:.5 c6:.5 a5:.5 f#5:1 e5:1 |"
            "e5:.25 d5:.25 c5:.5 a4:1 r:.5 c5:.5 e5:1 | d5:.5 f#5:.5 a5:.5 b5:.5 c6:1 b5:1 | a5:.5 g5:.5 e5:.5 c5:.5 a4:1 c5:1 | b4:.5 d5:.5 f5:.5 g#5:.5 b5:2")
    stabs = [[(0.75, 0.2, 1), (2.5, 0.3, 0.8)], [(0, 0.25, 0.7), (1.75, 0.2, 1), (3.25, 0.2, 0.7)]]
    scratch = [[(k / 4, 0.13, int(c) / 10) for k, c in enumerate(row) if c != "-"] for row in ("9-48-49-48-9-484", "-49-84-94-849-48")]
    for bar, chords, part in ((0, "Am9 | D13 | Am9 | D13", "intro"), (4, a, "horns"), (12, a, "horns2"), (20, b, "wide"),
                              (28, a, "horns"), (36, a, "break"), (44, b, "wide"), (52, a, "horns2"), (60, b, "wide")):
        bars = chords.count("|") + 1
        t.line("bass", bar, " | ".join((roll if part == "wide" else riff).split("|")[:bars]), 0.82, legato=0.85)
        t.comp("clav", bar, chords, scratch, 0.6 if part != "wide" else 0.4, 55, 72)
        if part != "break":
            t.comp("keys", bar, chords, [[(0, 3.6, 0.9)]] if part == "wide" else stabs, 0.62)
        if part.startswith("horns"):
            t.line("horn", bar, horns, 0.78, legato=0.8)
            if part == "horns2":
                t.line("horn2", bar, horns, 0.6, shift=-12, legato=0.8)
        if part == "wide":
            t.line("horn", bar, wide, 0.75)
            t.line("horn2", bar, under, 0.62)
        if part == "break":
            t.line("solo", bar, keys, 0.8, legato=0.85)
        t.drum("kick", bar, bars, "9--5--7---9--5--|9--5--7---9-----" if part != "wide" else "9-----7-9--5----|9-----7-9-7-----")
        t.drum("snare", bar, bars, "----9--2-2--9--2|----9--2-2--9-2-", 0.9, fill="----9--2-7-79-79" if bars == 8 else "----9--2-2--9999")
        t.drum("hat", bar, bars, "7453745374537453")
        t.drum("open", bar, bars, "--------------7-|----------------", kind=2)
        if bars == 8:
            t.add("crash", 4 * bar, 1, 0, 0.7)
        if part == "break":
            t.drum("clap", bar, bars, "----7-------7---")
            t.drum("shaker", bar, bars, "7354735473547354")
        t.drum("congas", bar, bars, "7--57-5-7--5757-|7--57-5-7-575777", 0.85, kind=lambda k, i: (62, 57)[k % 4 == 0])
        t.drum("cowbell", bar, bars, "8---8---8---8---|8---8---8--58---")
    return t.mix(dict(
        bass=dict(play="slap", loud=-18.5, tight=True),
        clav=dict(play="clav", loud=-26.5, pan=0.45, room=0.12),
        keys=dict(play="epiano", loud=-23, pan=-0.3, room=0.2, chorus=True, sway=2.0),
        horn=dict(play="brass", loud=-18.5, pan=-0.1, room=0.28, echo=0.08),
        horn2=dict(play="brass", loud=-23, pan=0.25, room=0.28),
        solo=dict(play="epiano", loud=-19, room=0.25, echo=0.12, chorus=True),
        kick=dict(play="hard_kick", loud=-21, tight=True),
        snare=dict(play="snare", loud=-20.5, tight=True, room=0.12),
        hat=dict(play="hat", loud=-30, pan=0.25, tight=True),
        open=dict(play="hat", loud=-34, pan=0.25),
        crash=dict(play="crash", loud=-30, room=0.2),
        clap=dict(play="clap", loud=-26, room=0.2),
        shaker=dict(play="shaker", loud=-34, pan=-0.4),
        congas=dict(play="tom", loud=-22, pan=-0.3, room=0.15, tight=True, guest=True),
        cowbell=dict(play="rim", loud=-25, pan=0.35, room=0.15, tight=True, guest=True)), hall=1.2, target=-13)


def shore_road():
    """112 with the windows down: a guitar that turns round each corner the same way and sees something else behind it."""
    t = Tune("shore_road", 112, 64, loose=0.005)
    verse, chorus, cape = "D | Cadd9 | G | D | D | Cadd9 | G | A", "G | A | D | Bm | G | A | D | D", "Em7 | Em7 | G | G | Em7 | Em7 | A | A"
    turn = ("d5:.5 f#5:.5 a5:1 f#5:.5 e5:.5 d5:1 | e5:1.5 d5:.5 c5:2 | b4:.5 d5:.5 g5:1 d5:.5 b4:.5 g4:1 | a4:3 r:1 | d5:.5 f#5:.5 a5:1 f#5:.5 a5:.5 d6:1 |"
            "c6:1.5 g5:.5 e5:2 | d5:.5 g5:.5 b5:1 a5:.5 g5:.5 d5:1 | e5:3 r:1")
    sail = ("b5:1.5 a5:.5 g5:1 d5:1 | c#5:1 e5:1 a5:2 | f#5:1.5 g5:.5 a5:1 d6:1 | d6:1 b5:1 f#5:2 | g5:1.5 a5:.5 b5:1 g5:1 | a5:1 g5:.5 e5:.5 c#5:2 | d5:1 f#5:1 a5:1 f#5:1 | d5:3 r:1")
    view = "g4:2 b4:1 d5:1 | e5:3 r:1 | d5:2 b4:1 g4:1 | d5:3 r:1 | e5:2 g5:1 b5:1 | d5:3 r:1 | c#5:2 e5:1 a5:1 | a5:3 r:1"
    strum = [[(0, 0.9, 1), (1.5, 0.45, 0.7), (2, 0.45, 0.85), (2.5, 0.45, 0.6), (3.5, 0.45, 0.75)], [(0, 0.9, 1), (1, 0.45, 0.6), (1.5, 0.9, 0.8), (2.5, 0.45, 0.7), (3, 0.9, 0.75)]]
    for bar, chords, part, melody in ((0, verse, "first", turn), (8, verse, "verse", turn), (16, chorus, "chorus", sail), (24, verse, "verse", turn), (32, chorus, "chorus", sail),
                                      (40, cape, "cape", view), (48, chorus, "chorus", sail), (56, chorus, "chorus", sail)):
        t.comp("strum", bar, chords, strum, 0.55 if part != "cape" else 0.35, 50, 69)
        t.low("bass", bar, chords, "long" if part == "cape" else "two" if part == "first" else "drive", 0.75)
        if part in ("first", "verse"):
            t.line("story", bar, melody, 0.78)
        if part == "chorus":
            t.line("lead", bar, melody, 0.75)
            t.line("story", bar, melody, 0.45, shift=-12)
            t.comp("pad", bar, chords, [[(0, 4, 1)]], 0.6, 57, 76)
            t.drum("clap", bar, 8, "----8-------8---")
            t.add("crash", 4 * bar, 1, 0, 0.7)
            t.line("high", bar, melody, 0.5, shift=12)
        if part == "cape":
            t.line("view", bar, melody, 0.65)
            t.comp("pad", bar, chords, [[(0, 4, 1)]], 0.7, 57, 76)
            t.add("rise", 4 * (bar + 6), 8, 0, 0.8)
        if part != "cape":
            t.drum("kick", bar, 8, "9-----5-9-------|9-----5-9-5-----", fill="9-----5-9-5-9---")
            t.drum("snare", bar, 8, "----8-------8---|----8-------8--2", 0.85, fill="----8-------8-88")
        t.drum("hat", bar, 8, "6-4-6-4-6-4-6-4-" if part != "chorus" else "6-4-6-4-6-4-6-47")
        t.drum("shaker", bar, 8, "7354735473547354")
        t.drum("toms", bar, 8, "7--5--7-7--5-7--|7--5--7-7-75-77-", 0.8, kind=lambda k, i: 52 - k // 3)
        t.drum("hands", bar, 8, "--6---6---6---6-|--6---6---6--66-")
    return t.mix(dict(
        strum=dict(play="guitar", loud=-23, pan=0.35, room=0.2, cut=140),
        bass=dict(play="synth_bass", loud=-20.5, duck=("kick", 0.4, 0.08), tight=True),
        story=dict(play="guitar", loud=-19, pan=-0.2, room=0.28, echo=0.15, chorus=True),
        lead=dict(play="brass", loud=-18.5, pan=0.05, room=0.3, echo=0.1),
        view=dict(play="epiano", loud=-19.5, room=0.4, echo=0.2, chorus=True),
        pad=dict(play="pad", loud=-27, room=0.35, cut=180),
        kick=dict(play="hard_kick", loud=-21, tight=True),
        snare=dict(play="snare", loud=-22, tight=True, room=0.15),
        clap=dict(play="clap", loud=-27, room=0.2),
        hat=dict(play="hat", loud=-32, pan=0.2, tight=True),
        crash=dict(play="crash", loud=-30, room=0.2),
        rise=dict(play="rise", loud=-29, room=0.3),
        shaker=dict(play="shaker", loud=-31, pan=-0.4, guest=True),
        toms=dict(play="tom", loud=-22, room=0.15, tight=True, guest=True),
        hands=dict(play="clap", loud=-25, pan=0.3, room=0.2, guest=True),
        high=dict(play="pluck", loud=-23, pan=-0.15, room=0.3, echo=0.2, guest=True)), hall=1.6, target=-13)


def wet_brakes():
    """136 in minor: late for something, and the bend comes early."""
    t = Tune("wet_brakes", 136, 72, loose=0.003)
    verse, chorus = "Cm | Cm | Ab | Ab | Fm | Fm | G7 | G7", "Ab | Bb | Cm | Eb | Ab | Bb | G7 | G7"
    late = ("g4:.5 c5:.5 eb5:1 d5:.5 c5:.5 g4:1 | r:2 c5:.5 d5:.5 eb5:1 | c5:1.5 ab4:.5 eb5:2 | r:2 c5:.5 eb5:.5 ab5:1 | f5:.5 c5:.5 ab4:1 c5:.5 f5:.5 ab5:1 | g5:.5 f5:.5 c5:3 |"
            "b4:.5 d5:.5 g5:1 f5:.5 d5:.5 b4:1 | g4:1 b4:1 d5:1 f5:1")
    early = ("c6:1.5 bb5:.5 ab5:1 eb5:1 | d5:1 f5:1 bb5:2 | g5:1.5 eb5:.5 c5:1 g5:1 | bb5:1.5 g5:.5 eb5:2 | c5:1 eb5:1 ab5:1 c6:1 | d6:1.5 bb5:.5 f5:2 | b5:1.5 d6:.5 g5:2 | f5:1 d5:1 b4:2")
    order = (0, 2, 4, 2, 5, 2, 4, 3, 0, 2, 4, 2, 5, 4, 3, 2)
    for bar, chords, part, melody in ((0, verse, "first", None), (8, verse, "verse", late), (16, chorus, "chorus", early), (24, verse, "verse", late), (32, chorus, "chorus", early),
                                      (40, verse, "calm", late), (48, chorus, "chorus", early), (56, verse, "verse", late), (64, chorus, "chorus", early)):
        for at, beats, (_, _, classes) in changes(chords):
            hand = t.voicing(classes, 55, 72)
            steps = sorted(hand + [n + 12 for n in hand])
            for k in range(int(4 * beats)):
                t.add("arp", 4 * bar + at + k / 4, 0.2, steps[order[k % 16] % len(steps)], (0.35 if part in ("first", "calm") else 0.55) * (1.2 if k % 4 == 0 else 0.85))
        t.low("bass", bar, chords, "drive" if part != "calm" else "long", 0.8)
        if part in ("verse", "calm"):
            t.line("story", bar, melody, 0.75 if part == "verse" else 0.55)
        if part == "chorus":
            t.line("lead", bar, melody, 0.8)
            t.line("low lead", bar, melody, 0.5, shift=-12)
            t.comp("pad", bar, chords, [[(0, 4, 1)]], 0.7, 55, 75)
            t.add("crash", 4 * bar, 1, 0, 0.8)
            t.drum("open", bar, 8, "--7---7---7---7-", kind=2)
        if part != "calm":
            t.drum("kick", bar, 8, "9---9---9---9---" if part != "verse" else "9-----9---9-----|9-----9---9---5-", fill="9---9---9-9-9-99")
            t.drum("snare", bar, 8, "----9-------9---", 0.6 if part == "first" else 0.9, fill="----9---5-7-9999")
        else:
            t.drum("rim", bar, 8, "6--6--6---6--6--")
            t.add("rise", 4 * (bar + 4), 16, 0, 0.9)
        t.drum("hat", bar, 8, "6-3-6-3-6-3-6-3-")
        t.drum("rolling", bar, 8, "8383838383838383", 0.8)
        t.drum("toms", bar, 8, "7-5-7--57-5-7--5|7-5-7--57-5-7777", 0.85, kind=lambda k, i: 50 - k // 2)
        t.line("siren", bar, " | ".join(f"{n}:2 {m}:2" for n, m in (("g5", "eb5"), ("g5", "eb5"), ("ab5", "eb5"), ("ab5", "c5"), ("ab5", "f5"), ("ab5", "c5"), ("g5", "d5"), ("g5", "b4"))) if chords == verse else early, 0.5, shift=0 if chords == verse else 12)
    return t.mix(dict(
        arp=dict(play="pluck", loud=-24, room=0.18, echo=0.25, cut=220, duck=("kick", 0.4)),
        bass=dict(play="synth_bass", loud=-19.5, duck=("kick", 0.6, 0.08), tight=True),
        pad=dict(play="pad", loud=-26, room=0.3, cut=180, duck=("kick", 0.5)),
        story=dict(play="clav", loud=-20, pan=-0.2, room=0.22, echo=0.18),
        lead=dict(play="lead", loud=-17.5, room=0.25, echo=0.18),
        **{"low lead": dict(play="brass", loud=-22, pan=0.2, room=0.28)},
        kick=dict(play="hard_kick", loud=-20, tight=True),
        snare=dict(play="snare", loud=-21.5, tight=True, room=0.12),
        rim=dict(play="rim", loud=-29, pan=0.2, room=0.3),
        hat=dict(play="hat", loud=-32, pan=0.2, tight=True),
        open=dict(play="hat", loud=-32, pan=-0.15),
        crash=dict(play="crash", loud=-29, room=0.2),
        rise=dict(play="rise", loud=-27, room=0.3),
        rolling=dict(play="shaker", loud=-30, pan=-0.35, tight=True, guest=True),
        toms=dict(play="tom", loud=-21.5, room=0.15, tight=True, guest=True),
        siren=dict(play="brass", loud=-24, pan=0.3, room=0.35, echo=0.15, guest=True)), hall=1.5, target=-13)


def harbor_parade():
    """148, always between the beats: the ferry is not coming, and the band plays all the same."""
    t = Tune("harbor_parade", 148, 76, loose=0.005)
    a, b = "F | F | Bb | C7 | F | Dm | Gm C7 | F", "Bb | Bb | F | F | Gm | C7 | F | F7"
    band = ("c5:.5 f5:.5 a5:1 a5:.5 g5:.5 f5:1 | a5:1.5 g5:.5 f5:1 c5:1 | d5:.5 f5:.5 bb5:1 a5:.5 g5:.5 f5:1 | e5:1.5 f5:.5 g5:2 | c5:.5 f5:.5 a5:1 c6:.5 a5:.5 f5:1 | f5:1.5 e5:.5 d5:2 |"
            "bb4:.5 d5:.5 g5:1 e5:.5 g5:.5 bb5:1 | a5:1 f5:1 r:2")
    pier = "d5:1 f5:1 bb5:1.5 a5:.5 | f5:2 d5:2 | c5:1 f5:1 a5:1.5 g5:.5 | f5:2 c5:2 | bb4:1 d5:1 g5:1.5 f5:.5 | e5:2 bb5:2 | a5:1 c6:1 f5:1 a5:1 | eb5:3 r:1"
    drunk = ("f5:.5 e5:.5 f5:.5 a5:.5 c6:1 a5:1 | g5:.5 a5:.5 g5:.5 f5:.5 c5:2 | bb5:.5 a5:.5 bb5:.5 f5:.5 d5:1 f5:1 | g5:.5 e5:.5 c5:.5 e5:.5 bb5:2 |"
             "a5:.5 g5:.5 f5:.5 c5:.5 a4:1 c5:1 | d5:.5 f5:.5 a5:.5 f5:.5 d5:2 | g5:.5 bb5:.5 d6:1 c6:.5 bb5:.5 e5:1 | f5:2 r:2")
    between = [[(k + 0.5, 0.2, 1 if k % 2 else 0.8) for k in range(4)]]
    for bar, bars, chords, part, melody in ((0, 4, a, "first", None), (4, 8, a, "band", band), (12, 8, a, "band", band), (20, 8, b, "pier", pier), (28, 8, a, "band", band), (36, 8, a, "drunk", drunk),
                                            (44, 8, b, "pier", pier), (52, 8, a, "drunk", drunk), (60, 8, a, "band", band), (68, 8, a, "band", band)):
        chords = "|".join(chords.split("|")[:bars])
        t.comp("reeds", bar, chords, between, 0.65, 57, 74)
        t.comp("scratch", bar, chords, between, 0.55, 60, 77)
        t.low("bass", bar, chords, "walk", 0.8)
        if part == "band":
            t.line("horn", bar, melody, 0.78, legato=0.8)
            if bar not in (4, 28):
                t.line("horn2", bar, melody, 0.6, shift=-12, legato=0.8)
        if part == "pier":
            t.line("squeeze", bar, melody, 0.75)
        if part == "drunk":
            t.line("flute", bar, melody, 0.7, legato=0.8)
        t.drum("kick", bar, bars, "----8-------8---" if part != "pier" else "8-------8-------", fill="----8---8-8-8-8-")
        t.drum("snare", bar, bars, "----7-------7---|----7-------7-2-", 0.85, fill="--5-7-5-7-7-7777")
        t.drum("hat", bar, bars, "3-7-3-7-3-7-3-7-")
        if bars == 8:
            t.add("crash", 4 * bar, 1, 0, 0.6)
        t.drum("march", bar, bars, "7-447-447-447474|7-447-4474747777", 0.8)
        t.drum("bells", bar, bars, "7---5---7---5---", kind=lambda k, i: 89 if k % 8 == 0 else 84, length=0.5)
    return t.mix(dict(
        reeds=dict(play="accordion", loud=-25, pan=0.3, room=0.15, cut=250),
        scratch=dict(play="guitar", loud=-25, pan=-0.35, room=0.12, cut=300),
        bass=dict(play="upright", loud=-19.5, room=0.04, tight=True),
        horn=dict(play="brass", loud=-18, pan=-0.1, room=0.28, echo=0.06),
        horn2=dict(play="brass", loud=-22, pan=0.2, room=0.28),
        squeeze=dict(play="accordion", loud=-19, pan=0.05, room=0.28),
        flute=dict(play="flute", loud=-19.5, pan=0.1, room=0.3),
        kick=dict(play="hard_kick", loud=-22, tight=True),
        snare=dict(play="snare", loud=-22, tight=True, room=0.12),
        hat=dict(play="hat", loud=-31, pan=0.25, tight=True),
        crash=dict(play="crash", loud=-31, room=0.2),
        march=dict(play="snare", loud=-24, pan=-0.25, room=0.2, tight=True, guest=True),
        bells=dict(play="kalimba", loud=-25, pan=0.3, room=0.3, guest=True)), hall=1.3, target=-13)
