"""Prints the number plates: districts in two looks each, sights with a slogan, and those of clubs and offices.

    python3 plates.py                 all, with their files and pictures for the shop
    python3 plates.py KZ CU           those whose name begins so

Everything is drawn in millimetres of the plate. The letters are meshes on top, so that the player can change and paint them.
"""
import json
import math
import sys

import numpy as np
import motifs
from ink import *  # noqa: F403

SHAPES = {"long": (440, 112.5), "tall": (330, 125), "oval": (420, 116), "board": (440, 96)}
FACES_OF = {"": "head", "wood": "poster", "race": "racer"}


# ---------------------------------------------------------------- signs: one colour, in a box of 100

def flat(pieces, ink, ground):
    out = ""
    for kind, d, *more in pieces:
        if kind in ("form", "fin", "plume"):
            out += outlined(d, ink, 1.1, ground)
        elif kind == "line":
            out += stroke(d, more[0] + 0.8, ink)
        else:
            out += stroke(d, more[0] + 0.5, ground) if more else fill(d, ink if kind == "light" else ground)
    return out


def sign(name, ink, ground):
    if name in motifs.ALL:
        return flat(motifs.ALL[name](), ink, ground)
    wave = lambda y: fill(brush(*[(x, y + 3 * math.sin(x / 6.4), 5.5) for x in np.linspace(4, 96, 20)]), ink)
    shapes = {
        "drop": lambda: fill(blob((50, 6), (64, 34), (76, 56), (70, 82), (50, 93), (30, 82), (24, 56), (36, 34)), ink) + stroke(curve((36, 62), (40, 76), (52, 81)), 5, ground),
        "light": lambda: fill(poly((36, 94), (42, 36), (58, 36), (64, 94)), ink) + fill(box(38, 58, 24, 9), ground) + fill(box(36, 78, 28, 8), ground) + fill(box(42, 20, 16, 13), ink) + fill(poly((38, 17), (50, 5), (62, 17)), ink)
        + "".join(fill(poly((50 + s * 13, 26), (50 + s * 46, y), (50 + s * 46, y + 9)), ink) for s in (1, -1) for y in (8, 28)),
        "umbrella": lambda: fill(d_of([(50 + 44 * math.cos(t), 48 - 36 * math.sin(t)) for t in np.linspace(0, math.pi, 22)]), ink) + "".join(fill(disc(x, 49, 7.4, 5), ground) for x in (13.5, 31.7, 50, 68.3, 86.5)) + stroke("M50 44V84a7 7 0 0 0 14 0", 4.4, ink),
        "sluice": lambda: "".join(fill(wedge(50, 36, 32, 8, 60 * k + 4, 60 * k + 34), ink) for k in range(6)) + fill(ring(50, 36, 32, 25), ink) + fill(disc(50, 36, 7), ink) + wave(80) + wave(93),
        "chapel": lambda: fill(poly((20, 94), (20, 40), (34, 8), (48, 40), (48, 52), (66, 38), (88, 56), (88, 94)), ink) + fill(box(30, 74, 9, 20, 4), ground) + "".join(fill(box(x, 64, 7, 14, 3), ground) for x in (56, 70)),
        "cloud": lambda: fill("".join(disc(x, y, r) for x, y, r in ((28, 46, 17), (46, 34, 22), (68, 42, 18), (50, 50, 16))) + box(28, 44, 42, 19, 8), ink) + fill(poly((50, 56), (34, 80), (47, 79), (40, 98), (64, 71), (51, 72), (58, 56)), ink) + stroke(poly((50, 56), (34, 80), (47, 79), (40, 98), (64, 71), (51, 72), (58, 56)), 1.5, ground),
        "plane": lambda: fill(brush((50, 6, 5), (50, 24, 12), (50, 60, 10), (50, 94, 3)), ink) + fill(poly((44, 34), (4, 58), (4, 66), (44, 56)), ink) + fill(poly((56, 34), (96, 58), (96, 66), (56, 56)), ink) + fill(poly((50, 78), (30, 90), (30, 95), (70, 95), (70, 90)), ink),
        "crossing": lambda: "".join(f'<g transform="rotate({a} 50 38)">{fill(box(4, 31, 92, 14, 2), ink)}{fill(box(26, 34.5, 14, 7), ground)}{fill(box(60, 34.5, 14, 7), ground)}</g>' for a in (32, -32)) + fill(box(46, 58, 8, 38), ink),
        "checks": lambda: fill("".join(box(8 + 14 * i, 22 + 14 * j, 14, 14) for i in range(6) for j in range(4) if (i + j) % 2 == 0), ink) + stroke(box(8, 22, 84, 56), 3.4, ink),
        "clock": lambda: stroke(disc(50, 50, 40), 7, ink) + stroke("M50 24V50L68 60", 7, ink) + "".join(fill(disc(50 + 31 * math.sin(a), 50 - 31 * math.cos(a), 2.6), ink) for a in np.arange(12) * math.pi / 6),
        "hill": lambda: fill(poly((2, 92), (34, 36), (48, 60), (62, 24), (98, 92)), ink) + fill(poly((62, 24), (53, 46), (60, 43), (66, 49), (73, 45)), ground),
        "ferry": lambda: fill(poly((4, 58), (96, 58), (84, 80), (18, 80)), ink) + fill(box(24, 42, 52, 13), ink) + fill(box(42, 20, 15, 20), ink) + "".join(fill(box(29 + 9 * k, 45.6, 5, 5), ground) for k in range(5)) + wave(92),
        "loaf": lambda: fill(blob((8, 62), (12, 38), (32, 27), (68, 27), (88, 38), (92, 62), (84, 74), (16, 74)), ink) + "".join(stroke(curve((x - 5, 38), (x, 48), (x + 4, 60)), 5, ground) for x in (31, 50, 69)),
        "letter": lambda: fill(box(8, 24, 84, 56, 4), ink) + stroke("M10 28L50 58L90 28", 5, ground),
        "heart": lambda: fill(blob((50, 88), (24, 66), (8, 44), (12, 22), (30, 14), (50, 30), (70, 14), (88, 22), (92, 44), (76, 66)), ink),
        "cone": lambda: fill(poly((34, 46), (66, 46), (50, 96)), ink) + fill(disc(38, 36, 15), ink) + fill(disc(62, 36, 15), ink) + fill(disc(50, 22, 15), ink) + stroke("M38 50L54 78M62 50L46 78", 2.6, ground),
        "moon": lambda: fill(disc(50, 50, 38), ink) + fill(disc(66, 40, 32), ground) + fill(star(74, 44, 10, 4, 5), ink),
        "crown": lambda: fill(poly((10, 80), (6, 30), (30, 52), (50, 16), (70, 52), (94, 30), (90, 80)), ink) + fill(box(10, 84, 80, 8), ink),
        "paper": lambda: fill(box(16, 8, 68, 84, 3), ink) + fill(box(24, 17, 52, 13), ground) + "".join(fill(box(24, 38 + 11 * k, 52 if k % 2 else 44, 4.6), ground) for k in range(5)),
    }
    return shapes[name]()


def put(svg, x, y, size):
    return f'<g transform="translate({x - size / 2:.1f} {y - size / 2:.1f}) scale({size / 100:.3f})">{svg}</g>'


# ---------------------------------------------------------------- grounds

def rim(shape, ink, width=2.6, inset=5.0):
    w, h = SHAPES[shape]
    if shape in ("oval", "board"):
        return stroke(outline(shape, inset), width, ink)
    return stroke(box(inset, inset, w - 2 * inset, h - 2 * inset, 7), width, ink)


def outline(shape, inset=0.0):
    w, h = SHAPES[shape]
    if shape == "oval":
        a = np.arange(60) * math.tau / 60
        bend = lambda v: np.sign(v) * np.abs(v) ** 0.72
        return d_of(np.column_stack([w / 2 + (w / 2 - inset) * bend(np.cos(a)), h / 2 + (h / 2 - inset) * bend(np.sin(a))]))
    if shape == "board":
        k = 15 - inset * 0.2
        return poly((inset * 1.3, h / 2), (k + inset, inset), (w - k - inset, inset), (w - inset * 1.3, h / 2), (w - k - inset, h - inset), (k + inset, h - inset))
    return box(inset, inset, w - 2 * inset, h - 2 * inset, 10 if shape == "long" else 12)


def district(name, code, number, mark, colour, light, dark=False):
    """By day the colour stands at the border; at night it covers the whole sheet."""
    ground, ink = (colour, light) if dark else (light, INK)
    w, h = SHAPES["long"]
    if dark:
        svg = fill(box(0, 0, w, h), ground) + put(sign(mark, light, ground), 43, 50, 58) + fill(words(name, 43, 97, 10, "head", fit=66), light) + fill(box(78, 14, 2.4, h - 28), light) + rim("long", light)
    else:
        svg = fill(box(0, 0, w, h), ground) + fill(box(0, 0, 76, h), colour) + put(sign(mark, light, colour), 40, 46, 54) + fill(words(name, 40, 94, 10, "head", fit=62), light) + fill(box(76, 0, 3, h), MUSTARD if colour != MUSTARD else INK) + rim("long", INK, 2.2, 3.6)
    return dict(shape="long", svg=svg, design=f"{code} {number}", letters=light if dark else "#181A20", height=0.060, pitch=0.046, middle=(0.036, 0))


def sight(slogan, title, design, mark, sky, far, near, letters, size=54):
    """A view behind the letters, pale enough to read them."""
    w, h = SHAPES["tall"]
    n, svg = len(sky), ""
    for k, c in enumerate(sky):
        y = 74 * k / n
        svg += fill(d_of([(0, h)] + [(x, y + (2.2 * math.sin(x / 38 + 1.9 * k) if k else -2)) for x in np.linspace(0, w, 24)] + [(w, h)]), c)
    svg += fill(d_of([(0, h)] + [(x, 70 + 7 * math.sin(x / 31 + len(slogan)) + 4 * math.sin(x / 13)) for x in np.linspace(0, w, 40)] + [(w, h)]), far)
    svg += fill(d_of([(0, h)] + [(x, 90 + 3 * math.sin(x / 44 + 2)) for x in np.linspace(0, w, 30)] + [(w, h)]), near)
    svg += f'<g opacity="0.92">{put(sign(mark, near, sky[-1]), 42, 62, size)}</g>'
    svg += fill(words(title, w / 2 + 6, 23, 11.5, "poster", space=1.2, fit=200), letters) + fill(words(slogan, w / 2, 114.5, 8.6, "head", space=0.9, fit=236), sky[0]) + rim("tall", letters, 2.2, 4)
    return dict(shape="tall", svg=svg, design=design, letters=letters, height=0.046, pitch=0.0345, middle=(0.032, 0.001))


def special(shape, ground, ink, design, marks=(), says="", face="", letters=None, high=0.052, pitch=0.042, middle=(0, 0), more="", script="head"):
    w, h = SHAPES[shape]
    svg = fill(box(0, 0, w, h), ground) + more + "".join(put(sign(m, c or ink, ground), x, y, s) for m, x, y, s, c in marks)
    if says:
        svg += fill(words(says, w / 2 + 1000 * middle[0], h - 11, 9.6, script, space=0.8 if script == "head" else 0, fit=0.62 * w), ink)
    return dict(shape=shape, svg=svg + rim(shape, ink), design=design, letters=letters or ink, height=high, pitch=pitch, middle=(middle[0], middle[1] + (0.008 if says else 0)), face=face)


PLATES = {}
DISTRICTS = [  # value, name, code, sign, colour
    ("KZ", "OLD HARBOR", "OH", "anchor", NAVY), ("UA", "SHORE ROAD", "SR", "rowboat", TEAL), ("RU", "RAILWAY", "RW", "crossing", "#7A2A22"), ("BR", "LAST PUMP", "LP", "drop", "#C24A30"),
    ("TM", "LIGHTHOUSE", "LH", "light", "#2C4A78"), ("AM", "LIDO", "LD", "umbrella", "#2B8C92"), ("KG", "SLUICE", "SL", "sluice", "#4B5A62"), ("TJ", "CHAPEL", "CH", "chapel", "#3B3A4E"),
    ("IND", "HEDDA'S HILL", "HH", "cloud", "#55427A"), ("GE", "AIRFIELD", "AF", "plane", "#3F6E8C"), ("BY", "HILL ROAD", "HR", "hill", GREEN), ("TR", "THE PAN", "PN", "checks", "#202428"),
    ("UAE", "TOWN STREET", "TS", "clock", "#8A5A1E"), ("AZ", "BAKERY", "BK", "loaf", "#A3552B"),
]
for i, (value, name, code, mark, colour) in enumerate(DISTRICTS):
    for k, end in enumerate(("", "2")):
        PLATES[value + end] = district(name, code, f"{(417 + 1373 * (2 * i + k)) % 9000 + 1000}", mark, colour, ("#F4EDDA", "#F7EFD8")[k], bool(k))

DAY, DUSK = ("#F6F1E2", "#DCEBE4", "#B9DAD6"), ("#FBEFD6", "#F8D9B0", "#F0B690")
SIGHTS = [  # value, slogan, design, sign
    ("Arizona", "THE LAKE WAS HERE", "SKY 214", "rowboat"), ("Arkansas", "CAUTION: SWANS", "HSS 107", "swan"), ("California", "ALL SUN. NO WATER.", "SUN 530", "umbrella"), ("Colorado", "HIGH TIDE IS CANCELLED", "LOW 042", "gull"),
    ("Idaho", "PARTLY CLOUDY, ALLEGEDLY", "FOG 318", "cloud"), ("Illinois", "TRAINS MAY COME", "RWY 615", "crossing"), ("Kansas", "FLAT ON PURPOSE", "PAN 001", "checks"), ("Maine", "STILL LOOKING FOR SHIPS", "SEA 909", "light"),
    ("Maryland", "PLEASE QUEUE FOR THE FERRY", "Q 00088", "ferry"), ("Michigan", "MISSING ONE LAKE", "LAK 000", "anchor"), ("Minnesota", "10,000 PUDDLES, SOON", "ONE 010", "drop"), ("Mississippi", "FRESH FISH: ASK AGAIN", "PKE 476", "pike"),
    ("NewMexico", "THIRTY STEPS AND A BENCH", "STP 030", "chapel"), ("Oregon", "HERON COUNTRY", "HRN 221", "heron"), ("SouthDakota", "NO DIVING", "AIR 733", "diver"), ("Wisconsin", "TEA IS AT FOUR", "TEA 004", "kettle"),
]
for i, (value, slogan, design, mark) in enumerate(SIGHTS):
    far, near, ink = (("#8FBFB8", "#2D6E70", "#17324A"), ("#A9C48C", "#3E6B4A", "#1F3A2C"), ("#D8C39A", "#8A6B42", "#4A2D1C"), ("#9DB6CE", "#35527A", "#1B2C4A"))[i % 4]
    PLATES["ST" + value] = sight(slogan, "KESTRUM", design, mark, DAY, far, near, ink)
    PLATES["ST" + value + "2"] = sight(slogan, "KESTRUM", design, mark, DUSK, *(("#D98C74", "#7A3C48", "#4A1F33"), ("#C98A5C", "#6B4030", "#3E2018"), ("#B57F93", "#4E3A63", "#2E2140"), ("#E0A05C", "#9A4A2E", "#5A2317"))[i % 4])

side = lambda name, x, s=66, c=None, y=56: ((name, x, y, s, c), (name, 440 - x, y, s, c))
stripes = lambda a, *rest: "".join(fill(box(0, y, 440, hh), a) for y, hh in rest)
PLATES |= {
    "CUAmsterdam": special("oval", "#FBF6EC", "#B23A4A", "I DO 24", (("heart", 50, 58, 42, None), ("heart", 370, 58, 42, None)), "just married", "wood", "#7A1F30", 0.046, 0.038, script="signwriter"),
    "CUAstana": special("long", "#121315", "#C9C2B2", "NO HURRY", says="MOLL FUNERALS", high=0.046, pitch=0.043),
    "CUBrasilia": special("long", "#14352A", "#E2B95B", "MAYOR 1", side("crown", 46, 46), "TOWN HALL", "wood", high=0.046, pitch=0.040),
    "CUCopenhagen": special("board", NAVY, PAPER, "PORT 01", (("anchor", 60, 48, 62, MUSTARD), ("anchor", 380, 48, 62, MUSTARD)), face="wood", high=0.044, pitch=0.036),
    "CUDubai": special("long", "#FFFFFF", "#C62828", "L 00003", says="MIRROR, SIGNAL, KLEE", high=0.050, pitch=0.040, more=fill(box(0, 0, 60, 113), "#C62828") + fill(box(380, 0, 60, 113), "#C62828")),
    "CUHongKong": special("oval", "#F9D9DC", "#7A3E2B", "2 SCOOPS", (("cone", 44, 58, 48, "#D9647A"), ("cone", 376, 58, 48, "#D9647A")), face="race", high=0.042, pitch=0.034),
    "CUJakarta": special("long", MUSTARD, "#1D2B44", "POST 08", side("letter", 48, 52), "FORTY LETTERS, ONE ROAD", high=0.046, pitch=0.040),
    "CUKairo": special("long", "#1B2233", "#BFD6F2", "AWAKE 3", side("moon", 48, 52, "#F3D98A"), "SINCE TUESDAY", "race", high=0.044, pitch=0.040),
    "CUKyoto": special("oval", "#1F6E70", PAPER, "NO DIVE", (("diver", 54, 57, 58, None), ("diver", 366, 57, 58, None)), face="wood", high=0.042, pitch=0.034),
    "CULondon": special("board", "#F2E6C8", "#8A3B22", "OARS 4", (("rowboat", 66, 48, 80, None), ("rowboat", 374, 48, 80, None)), face="wood", high=0.044, pitch=0.037),
    "CULosAngeles": special("long", "#E9F2F0", "#24505A", "HONK 12", side("swan", 50, 72), "SOCIETY OF SWANS", "race", high=0.044, pitch=0.038),
    "CUMilan": special("long", "#A9231C", "#F7EFD8", "QUICK 1", side("checks", 46, 56), face="race", high=0.060, pitch=0.040, more=stripes("#F7EFD8", (10, 4), (98, 4))),
    "CUMoscow": special("long", "#2A2E33", "#F1B33C", "NOT ME", side("pike", 56, 84), "HADDOCK INSURANCE", high=0.048, pitch=0.044),
    "CUNewYork": special("long", "#F4F1E8", "#1A1B1E", "PRESS 7", side("paper", 44, 58), "KESTRUM GAZETTE", "wood", high=0.044, pitch=0.038),
    "CUParis": special("long", "#1E3F73", "#F5F1E4", "K 1928", face="wood", high=0.066, pitch=0.056, more=fill(box(12, 12, 416, 88, 6), "#24508F")),
    "CUSeoul": special("long", "#141414", "#E9E2CC", "LK 5102", face="wood", high=0.062, pitch=0.050),
    "CUSingapore": special("board", "#7A4A22", "#F3DDAA", "ROSA", (("gull", 66, 46, 64, None), ("heart", 374, 48, 40, "#E4674A")), face="wood", high=0.050, pitch=0.054),
    "CUSydney": special("oval", "#4A3B73", "#F2E3A4", "ALMOST", (("cloud", 52, 56, 56, None), ("cloud", 368, 56, 56, None)), face="race", high=0.042, pitch=0.038),
    "CUTelAviv": special("long", "#DDE3E4", "#20262B", "FLATOUT", side("checks", 44, 52), "THE PAN", "race", high=0.046, pitch=0.040, more=fill(box(0, 0, 440, 12), CORAL) + fill(box(0, 100, 440, 13), CORAL)),
    "CUZurich": special("oval", "#F1E4C2", "#3C6B4E", "TEA 4 2", (("kettle", 54, 56, 58, None), ("kettle", 366, 56, 58, None)), face="wood", high=0.042, pitch=0.034),
}


# ---------------------------------------------------------------- files

def number(p):
    """The letters as the game sets them, for the pictures in the shop."""
    w, h = SHAPES[p["shape"]]
    face_, high, out = FACES_OF[p.get("face", "")], 1000 * p["height"], ""
    at = w / 2 + 1000 * p["middle"][0] - 500 * p["pitch"] * (len(p["design"]) - 1)
    for k, c in enumerate(p["design"]):
        if c != " ":
            out += words(c, at + 1000 * p["pitch"] * k, h / 2 - 1000 * p["middle"][1] + high / 2, high, face_, fit=900 * p["pitch"])
    return fill(out, p["letters"])


def template(name, p):
    view = {"design": p["design"], "height": p["height"], "pitch": p["pitch"], "letters": p["letters"]}
    if p.get("face"):
        view["alphabet"] = f"models/plates/{p['face']} "
    if any(p["middle"]):
        view["middle"] = [round(v, 4) for v in p["middle"]]
    view["front"] = 0.0078 if p["shape"] == "board" else 0.0032
    # Enamel is never as white as paper on a screen: in the sun it would drown the letters.
    sheet = {"use": f"models/plates/{p['shape']}", "MeshView": {"changes": {"print": {"color": "#dadada", "colorMap": f"accessories/plates/prints/{name}"}}}}
    return f'{{\n  "use": "accessories/plate", "NumberPlateView": {json.dumps(view)},\n  "+sheet": {json.dumps(sheet)}\n}}\n'


def make(name):
    p = PLATES[name]
    w, h = SHAPES[p["shape"]]
    folder = CONTENT / "accessories" / "plates"
    save(draw(p["svg"], 384 if w > 400 else 320, wide=w, high=h), folder / "prints" / f"{name}.png", 24)
    (folder / f"{name}.jsonc").write_text(template(name, p))
    return icon(name, p["shape"], p["svg"] + number(p))


def icon(name, shape, svg):
    """Lying in its cell, with an edge that catches the light."""
    w, h = SHAPES[shape]
    edge = outline(shape, 1)
    body = f'<clipPath id="e"><path d="{edge}"/></clipPath><g clip-path="url(#e)">{svg}</g>' + stroke(edge, 2, "#000", 'opacity="0.35"') + "".join(fill(disc(x, y, 4.6), "#6C7074") + fill(disc(x - 1, y - 1, 2.6), "#C4C8CA")
                                                                                                       for x in (30, w - 30) for y in ((h / 2 - 37,) if shape == "long" else (10, h - 10) if shape == "tall" else ()))
    shade = f'<g transform="translate(0 7)">{fill(edge, "#000", chr(111) + "pacity=" + chr(34) + "0.4" + chr(34))}</g>'
    save(draw(f'<g transform="translate(10 {(460 * 0.36 - h) / 2 - 2:.1f}) scale(1)">{shade}{body}</g>' if w > 400 else f'<g transform="translate({(460 - 1.12 * w) / 2:.1f} 8) scale(1.12)">{shade}{body}</g>', 224, wide=460, high=460 * 0.36), CONTENT / "ui" / "accessories" / "plates" / f"{name}.png", 40)


def standard():
    """The two that every car in town begins with are made of plain sheets."""
    w, h = SHAPES["long"]
    for name, ground, ink in (("EU", "#EDEDE4", "#181A20"), ("EU2", "#141415", "#D8D2BD")):
        p = dict(shape="long", svg=fill(box(0, 0, w, h), ground) + stroke(box(7, 7, w - 14, h - 14, 7), 2.4, ink), design="LK 0417", letters=ink, height=0.062, pitch=0.051, middle=(0, 0))
        icon(name, "long", p["svg"] + number(p))


def main(starts):
    for name in PLATES:
        if not starts or name.startswith(tuple(starts)):
            make(name)
    standard()
    print(len(PLATES) + 2, "plates")


if __name__ == "__main__":
    main(sys.argv[1:])
