"""Sets The Pan up: which stand, hut, boat and lamp stands where, and what shines there at night.

    blender -b -P pan_place.py -- folder content

Writes the files of content/world/pan and pan_lights.glb; without Blender only the former.
"""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
import pan_plan as plan  # noqa: E402
from pan_plan import HALVES, LINES, height  # noqa: E402

HUTS = ("#5f8f93", "#c8705a", "#d9ab5c", "#e7dcc3", "#6e8fa8", "#8d9f6e", "#d8a08c", "#4f6b7c")
ROOFS = ("#a9826e", "#8b8f91", "#9d7a68", "#7f888c")
SAILS = ("#e9dcc0", "#d98d74", "#e9dcc0", "#7fa5a3")
FIRMS = ("halvorn", "haddock", "bellamy", "gazette", "hotel", "tock", "ferry", "brack", "timm", "pump")
# How many times larger than usual, and how far turned from whoever comes along.
GIANTS = (("land_buoys/buoy red", 4.6, 0), ("land_swan", 6.0, 50), ("land_regatta/beach ball", 9.0, 0), ("land_buoys/buoy green", 6.0, 0), ("land_lighthouse", 0.85, 0), ("land_sloop", 2.6, 60), ("land_regatta/beach ball", 9.0, 90), ("land_swan", 6.0, -50), ("land_buoys/buoy red", 4.6, 0))
# Metres beside the asphalt in which nothing stands that stops whoever missed a bend, where no tyres hold him.
FREE_SALT = 42
# What gives way to a car, in kilograms.
LOOSE = {"fish boxes": 22, "crates": 38, "table": 26, "stall": 70, "bench": 42, "flagpole": 60, "gauge 1": 22, "gauge 2": 22, "gauge 3": 22, "marshal": 95, "bend left": 600, "bend right": 600} | {f"banner {firm}": 38 for firm in FIRMS}


def turn_of(d):
    """Degrees to the right from north."""
    return math.degrees(math.atan2(d[0], d[1]))


class Place:
    def __init__(self):
        self.files, self.count, self.lamps, self.taken = {}, {}, [], []
        self.rng = np.random.default_rng(41)

    def put(self, file, use, e, n, turn=0.0, lift=0.0, solid=True, tilt=0.0, looks=None, far=0, z=None, scale=1.0):
        word = use.split("/")[-1].replace("land_", "")
        k = self.count[file, word] = self.count.get((file, word), 0) + 1
        z = (float(height(e, n)) if z is None else z) + lift
        text = f'  "+{word}{f" {k}" if k > 1 else ""}": {{ "use": "{"world" if use.startswith(("houses", "things")) else "models"}/{use}", "position": [{e:.2f}, {z:.2f}, {n:.2f}]'
        if turn or tilt:
            text += f', "angles": [0, {turn % 360:.1f}, {tilt:.0f}]'
        if scale != 1:
            text += f', "scale": {scale}'
        if word in LOOSE:
            sound = ' "sound": "sounds/board_hit" ' if word.startswith("bend") or word == "marshal" else ""
            text += f', "Body": {{ "mass": {LOOSE[word]} }}, "SolidParts": {{}}, "Quorv_Prop": {{{sound}}}'
            if word == "stall":
                text += ', "MeshView": { "keepsShape": true }'
        elif solid and not use.startswith("things"):
            text += ', "layer": "ground", "SolidParts": ' + ("{}" if solid != "as it looks" else '{ "isAsItLooks": true, "isConvex": true }' if word in ("sloop", "cutter") and scale == 1 else '{ "isAsItLooks": true }')
        if looks:
            text += ', "MeshView": { "changes": { ' + ", ".join(f'"{k}": {{ "color": "{c}" }}' for k, c in sorted(looks.items())) + " } }"
        if far:
            text += f', "NearOnly": {far}'
        self.files.setdefault(file, []).append(text + " }")
        self.taken.append((e, n))
        if use == "pan_things/stand":
            self.seat(e, n, z, turn)

    def seat(self, e, n, z, turn):
        """People in its pews, for the days on which there is a race."""
        k = len(self.files.setdefault("crowd", [])) + 1
        self.files["crowd"].append(f'  "+crowd {k}": {{ "use": "world/pan/crowd_{1 + (k * 5 + k // 3) % 3}", "position": [{e:.2f}, {z:.2f}, {n:.2f}], "angles": [0, {turn % 360:.1f}, 0], "NearOnly": 220 }}')

    def free(self, e, n, room):
        return all(math.hypot(e - x, n - y) > room for x, y in self.taken)


def beside(name, s, off):
    """A place so far to the right of a course's middle, and the way to the middle."""
    p, d = (a[0] for a in LINES[name].at(s))
    right = np.array((d[1], -d[0]))
    return p + right * off, -right * np.sign(off), d


def bends(name, sharper=0.0065, apart=12):
    """(first metre, last metre, 1 for one to the right) of each bend."""
    line = LINES[name]
    d = np.roll(line.p, -1, 0) - np.roll(line.p, 1, 0)
    a = np.arctan2(d[:, 1], d[:, 0])
    bend = -((np.roll(a, -5) - np.roll(a, 5) + math.pi) % (2 * math.pi) - math.pi) / 10
    way = np.where(np.abs(bend) > sharper, np.sign(bend), 0)
    out, i, n = [], 0, len(way)
    start = int(np.argmax(way == 0))
    way = np.roll(way, -start)
    while i < n:
        if way[i]:
            j = i
            while j + 1 < n and (way[j + 1] == way[i] or not way[j + 1] and (way[j + 1:j + apart] == way[i]).any()):
                j += 1
            if j - i > 8:
                out.append((i + start, j + start, int(way[i])))
            i = j
        i += 1
    return out


def is_sharp(line, a, b):
    """Whoever misses it is held by a wall of tyres; beside the others the salt is free."""
    d = line.at([a % line.length, b % line.length])[1]
    round_ = math.acos(np.clip(d[0] @ d[1], -1, 1)) or 1e-6
    return (b - a) / round_ < 90


def home_straight(t):
    """The stand, the pits and all that belongs to a start."""
    e0, e1, _, front = plan.STAND
    for k, e in enumerate(np.arange(e0 + 3, e1, 6.0)):
        t.put("stand", "pan_things/stand", e, front - 5.0, 0, 0.02, looks={"sail": SAILS[k // 2 % 4]})
    t.put("stand", "pan_things/pulpit", e1 + 5.5, front - 5.5, 0)
    t.put("stand", "pan_things/laps", e1 + 12, front - 4.5, 0)
    t.put("stand", "pan_things/control", 492, 120.5, 0)
    t.put("stand", "pan_things/gantry", plan.START, float(LINES["full"].at(0)[0][0][1]), 90)
    for e in (e0 - 5, e1 + 1.8, 512.0):
        t.put("stand", "land_flags/flag kestrum", e, front - 3.5, 148, solid=False)
    for k, e in enumerate(np.arange(e0 - 20, e1, 24.0)):
        t.put("stand", ("town_things/stall", "town_things/table", "town_things/table")[k % 3], e, 112.5 - (k % 2), 180, far=260)
    t.put("stand", "town_things/kiosk", 462, 118, 0, far=300)
    e0, e1, n0, n1 = plan.PIT
    rng = t.rng
    for k, e in enumerate(np.arange(e0 + 8, e1 - 3, 8.7)):
        t.put("pits", "pan_things/hut", e, n0 - 0.4, 0, 0.03, looks={"hut wall": HUTS[k * 3 % 8], "hut roof": ROOFS[k % 4], "hut door": HUTS[(k * 3 + 5) % 8]})
        what = ("town_things/fish boxes", "things/barrels", "town_things/nets", "town_things/crates", "town_things/bench")[k % 5]
        t.put("pits", what, e + 4.35, n0 + 0.6, rng.uniform(-15, 15), 0.03, far=170)
    for e in np.arange(e0 + 18, e1 - 14, 6.0):
        t.put("pits", "pan_things/pit wall", e, n1 + 0.25, 0)
    for k, e in enumerate((e0 + 2, e1 + 6)):
        t.put("pits", "town_things/anchor", e, n0 + 2, 0, far=300)
    for k, e in enumerate(np.arange(292, 722, 8.2)):  # what one reads from the pews
        if abs(e - plan.START) > 12:
            t.put("stand", f"pan_things/banner {FIRMS[k % 10]}", e, 160.5, 180, far=420)


def along(t):
    """Walls of tyres, boards, gauges and marshals, in each bend where they are needed."""
    for name in ("full", "oval"):
        half = HALVES[name]
        for i, (a, b, way) in enumerate(bends(name)):
            line = LINES[name]
            sharp = is_sharp(line, a, b)
            side = -way  # the outer one
            off = half + (13.5 if name == "full" else 10.5)
            if sharp:
                s, stacks = a + 4.0, 0
                while s < b + 14:
                    (e, n), look, d = beside(name, s % line.length, side * off)
                    stacks += 1  # whoever got behind them finds a gap to come back through
                    if stacks % 3 and plan.edge(e, n) > 8 and t.free(e, n, 3.4):
                        t.put("course", "pan_things/tyres", e, n, turn_of(look))
                    r = 1.0 + off * math.radians(abs(turn_between(line, s))) / 6
                    s += 5.7 / max(r, 0.6)
            for way_on in ((1, -1) if name == "full" else (1, )):  # rounds are driven both ways
                first = a if way_on > 0 else b
                for k in range(3):
                    s = first + way_on * (10 + 11 * k)
                    (e, n), _, d = beside(name, s % line.length, side * (off + 3.1))
                    if t.free(e, n, 2.9) and plan.edge(e, n) > 9:
                        (_, _), _, d0 = beside(name, (first - way_on * 25) % line.length, side)
                        bend_way = "right" if way * way_on > 0 else "left"
                        t.put("course", f"pan_things/bend {bend_way}", e, n, turn_of(-d0 * way_on), far=380)
                if sharp and name == "full":
                    for k in (1, 2, 3):
                        (e, n), _, d = beside(name, (first - way_on * 25 * k) % line.length, side * (half + 6.5))
                        if plan.edge(e, n) > 2.5 and t.free(e, n, 2.5):
                            t.put("course", f"pan_things/gauge {k}", e, n, turn_of(-d * way_on), far=260)
            (e, n), look, d = beside(name, ((a + b) / 2) % line.length, -side * (half + 11))
            if t.free(e, n, 6):
                t.put("course", "pan_things/marshal", e, n, turn_of(look), far=520)


def landmarks(t):
    """What one aims at: straight ahead of each bend of the rounds stands something large that no other bend has, then flags, boats and pews."""
    line, half = LINES["full"], HALVES["full"]
    kinds = ("flag swimmers", "flag kestrum")
    hulls = (("land_sloop", 0.25), ("land_cutter", 0.3), ("things/rowboat", 0.0))
    for (use, scale, turn), (a, b, way) in zip(GIANTS, bends("full")):
        (p, _), (d, _) = line.at([a % line.length] * 2)
        for far in range(20, 180, 2):
            e, n = p + d * far
            if plan.edge(e, n) > (16 if is_sharp(line, a, b) else FREE_SALT) + scale and t.free(e, n, 7 + scale):
                t.put("course", use, e, n, turn_of(-d) + turn, -0.1 * scale, "as it looks", scale=scale)
                t.taken += [(e + 4 * x, n + 4 * y) for x in (-1, 0, 1) for y in (-1, 0, 1)]
                break
    for i, (a, b, way) in enumerate(bends("full")):
        long, aside = b - a, 0 if is_sharp(line, a, b) else FREE_SALT - 16
        for k, s in enumerate(np.arange(a + 2, b + 22, max(11.0, (long + 20) / 7))):
            (e, n), _, _ = beside("full", s % line.length, -way * (half + 18.5))
            if plan.edge(e, n) > 10 and t.free(e, n, 2.2):
                t.put("course", f"land_flags/{kinds[i % 2]}", e, n, 148, solid=False, far=520)
        for at, off in ((0.35, 33), (0.9, 29)):
            (e, n), _, d = beside("full", (a + long * at) % line.length, -way * (half + off + aside))
            use, lift = hulls[(i + int(at > 0.5)) % 3]
            if plan.edge(e, n) > 16 and t.free(e, n, 13):
                t.put("boats", use, e, n, turn_of(d) + 62 * way, -lift, "as it looks", 5 * way, far=900)
        for k, s in enumerate(np.arange(a + long * 0.35, a + long * 0.35 + 25, 6.2)):  # whoever knows where it gets exciting
            (e, n), look, _ = beside("full", s % line.length, -way * (half + 25 + aside))
            if plan.edge(e, n) > 15 and t.free(e, n, 4.5):
                t.put("course", "pan_things/stand", e, n, turn_of(look), 0.02, looks={"sail": SAILS[(i + k) % 4]}, far=900)
        (e, n), look, _ = beside("full", (a - 34) % line.length, -way * (half + FREE_SALT))
        if plan.edge(e, n) > 30 and t.free(e, n, 5):  # a hut where one brakes
            t.put("course", "pan_things/hut", e, n, turn_of(look) + 180, 0.03, looks={"hut wall": HUTS[i * 3 % 8], "hut roof": ROOFS[i % 4], "hut door": HUTS[(i * 3 + 5) % 8]}, far=700)


def oval(t):
    """The short rounds have something to drive towards, too, and something to pass."""
    line, half = LINES["oval"], HALVES["oval"]
    for (use, scale, turn), hull, (a, b, way) in zip((("land_swan", 6.0, 50), ("land_regatta/beach ball", 9.0, 0)), ("land_cutter", "land_sloop"), bends("oval")):
        (p, _), (d, _) = line.at([a % line.length] * 2)
        e, n = next((e, n) for e, n in (p + d * far for far in range(60, 260, 2)) if plan.edge(e, n) > FREE_SALT + scale and t.free(e, n, 7 + scale))
        t.put("course", use, e, n, turn_of(-d) + turn, -0.1 * scale, "as it looks", scale=scale)
        for s in np.arange(a + 20, b, 42):
            (e, n), _, _ = beside("oval", s % line.length, -way * (half + 20))
            if t.free(e, n, 3):
                t.put("course", "land_flags/flag swimmers", e, n, 148, solid=False, far=520)
        for k, s in enumerate(np.arange(b + 20, b + 290, 24)):
            (e, n), look, _ = beside("oval", s % line.length, -way * (half + 11))
            if t.free(e, n, 4):
                t.put("course", f"pan_things/banner {FIRMS[k * 3 % 10]}", e, n, turn_of(look), far=420)
        (e, n), look, d = beside("oval", (b + 190) % line.length, way * (half + 34))
        if plan.edge(e, n) > 16 and t.free(e, n, 13):
            t.put("boats", hull, e, n, turn_of(d) + 62, -0.25, "as it looks", 5, far=900)


def turn_between(line, s):
    d = line.at([s % line.length, (s + 6) % line.length])[1]
    return math.degrees(math.asin(np.clip(d[0][0] * d[1][1] - d[0][1] * d[1][0], -1, 1)))


def ship(t):
    """The ribs stand over the long way back."""
    line = LINES["full"]
    (e, n), _, d = beside("full", line.near(147, 330), 0.001)
    t.put("boats", "pan_things/ribs", e, n, turn_of(d))


def boats(t):
    """They lie where the water left them, and races go round them."""
    for use, e, n, turn, lift, tilt in (
            ("land_ferry", 604, 212, 252, -0.45, 5), ("land_cutter", 930, 420, 130, -0.2, -7), ("land_cutter", 668, 566, 300, -0.2, 6), ("land_sloop", 536, 530, 20, -0.2, 9), ("land_sloop", 1064, 300, 80, -0.25, -8), ("land_wreck", 255, 470, 35, -0.3, 8),
            ("land_sloop", 1094, 520, 160, -0.2, 7), ("things/rowboat", 655, 402, 200, -0.05, 9), ("things/rowboat", 395, 405, 20, -0.05, -8), ("things/rowboat", 236, 232, 100, -0.05, 8), ("land_cutter", 1276.5, 407, 8, -0.2, 6), ("things/rowboat", 1256, 300, 60, -0.05, -9),
            ("land_ferry", 1275, 385, 2, -0.4, 4), ("land_ferry", 1305.5, 390, 181, -0.4, -3), ("land_cutter", 1304, 408, 4, -0.2, -6),  # a queue, with a race through its middle
            ("land_sloop", 60, 470, 100, -0.2, -6), ("land_cutter", 905, 690, 250, -0.2, 7), ("land_wreck", 1462, 560, 300, -0.3, -7), ("land_ferry", 1120, -40, 78, -0.4, -4), ("land_sloop", 400, 690, 70, -0.2, 8), ("land_sloop", 788, 196, 210, -0.2, -9)):
        if plan.edge(e, n) < (26 if "ferry" in use else 16):
            raise SystemExit(f"{use} lies in the way, {float(plan.edge(e, n)):.0f} m from a course")
        t.put("boats", use, e, n, turn, lift, "as it looks", tilt)
    rng = t.rng
    for k in range(16):  # stakes of old nets, and buoys that mark what is no longer deep
        e, n = rng.uniform(40, 1500), rng.uniform(30, 780)
        if plan.edge(e, n) > 20 and t.free(e, n, 22):
            turn = rng.uniform(0, 360)
            if abs(plan.from_line("round", e, n)[0]) > 12:
                t.put("boats", "land_stakes", e, n, turn, 0, False, far=420)
    for e, n in ((938, 212), (1040, 600), (250, 330), (700, 690), (1120, 690), (480, 330)):
        t.put("boats", "land_buoys", e, n, rng.uniform(0, 360), 0, "as it looks")


def strip(t):
    """The quarter and the half mile."""
    n = plan.STRIP[0]
    for k, e in enumerate(np.arange(plan.STRIP_START - 24, plan.STRIP_START + 840, 27.0)):
        t.put("strip", f"pan_things/banner {FIRMS[k * 3 % 10]}", e, n - 17.5, 0, far=420)
    for e in (plan.STRIP_START, plan.STRIP_START + 402, plan.STRIP_START + 805):
        for side in (-1, 1):
            t.put("strip", "land_flags/flag swimmers", e, n + side * 15.5, 148, solid=False)
    for k, (use, e) in enumerate((("pulpit", 176), ("marshal", 582 + 8), ("marshal", 985 + 8))):
        t.put("strip", f"pan_things/{use}", e, n + 19, 180)
    for e in np.arange(120, 176, 6.0):
        t.put("strip", "pan_things/stand", e + 40, n - 26, 0, 0.02, looks={"sail": SAILS[int(e) % 4]})


def lamps(t):
    """Masts with four lamps each, on the inner side of bends so that nobody meets one."""
    line = LINES["full"]
    right = np.zeros(len(line.p))
    for a, b, way in bends("full"):
        for s in range(a - 30, b + 30):
            right[s % len(right)] = way
    for s in np.arange(20, line.length - 20, 58.0):
        side = right[int(s)] or -1
        (e, n), look, _ = beside("full", s, side * (HALVES["full"] + 8.5))
        if plan.edge(e, n) > 4 and t.free(e, n, 2.4):
            t.put("lamps", "things/sail_mast", e, n, turn_of(look))
            t.lamps.append((np.array((e, n)) + look * 5.0, float(height(e, n))))
    line = LINES["oval"]
    for s in np.arange(30, line.length, 100.0):
        (e, n), look, _ = beside("oval", s, (-HALVES["oval"] - 8))
        t.put("lamps", "things/sail_mast", e, n, turn_of(look))
        t.lamps.append((np.array((e, n)) + look * 6.0, float(height(e, n))))
    for e in np.arange(plan.STRIP_START - 10, plan.STRIP_START + 900, 72.0):
        t.put("lamps", "things/sail_mast", e, plan.STRIP[0] + 17, 180)
        t.lamps.append((np.array((e, plan.STRIP[0] + 8.0)), float(height(e, plan.STRIP[0]))))
    for e in (318, 378, 438, 540, 610, 680):
        t.lamps.append((np.array((e, 131.0)), float(height(e, 131))))


def shore(t):
    """Old Harbor on its hill to the north, and the lighthouse of the yard: one sees them, one cannot get there."""
    rng = np.random.default_rng(12)
    walls, roofs = ("#ece3cd", "#e3cfa6", "#dcb08f", "#b9cbb6", "#aebfc6", "#cfcabb"), ("#a97361", "#9c6a59", "#7e8488", "#93806c")
    names = ("tall house", "step gable", "dormer house", "warehouse", "narrow gable", "villa", "cottage", "flats")
    for row in range(4):
        for k in range(15 - 2 * row):
            e, n = 430 + 26 * k + 20 * row + rng.uniform(-5, 5), 925 + 30 * row
            name = names[int(rng.integers(len(names)))]
            t.put("shore", f"town_houses/{name}", e, n, 180 + rng.uniform(-10, 10), 0, False, looks={"wall": walls[int(rng.integers(6))], "roof": roofs[int(rng.integers(4))]}, z=3.0 + 7.0 * row)
    t.put("shore", "land_lighthouse", -128, 560, 90, 0, False, z=6.0)


def way_back(folder):
    """Where a car comes back to that got stuck or lost."""
    lines = ['  "DesertWarpController": { "repairs": true }']
    for name, step in (("full", 110), ("oval", 150), ("strip", 200)):
        points, ways = LINES[name].at(np.arange(40, LINES[name].length - 20, step))
        for i, ((e, n), (de, dn)) in enumerate(zip(points, ways)):
            lines.append(f'  "+{name} {i + 1}": {{ "position": [{e:.1f}, {float(height(e, n)):.2f}, {n:.1f}], "angles": [0, {np.degrees(np.arctan2(de, dn)) % 360:.0f}, 0] }}')
    (folder / "way_back.jsonc").write_text("// Written by art/pan_place.py.\n{\n" + ",\n".join(lines) + "\n}\n")


def write(t, folder):
    folder.mkdir(parents=True, exist_ok=True)
    for name, lines in t.files.items():
        (folder / f"{name}.jsonc").write_text("// Written by art/pan_place.py.\n{\n" + ",\n".join(lines) + "\n}\n")
    bulbs = [f'  "+lamp {k}": {{ "position": [{e:.1f}, {z + 11.5:.1f}, {n:.1f}], "angles": [90, 0, 0], "Lamp.harbor": {{}} }}' for k, ((e, n), z) in enumerate(t.lamps)]
    middle = float(LINES["full"].at(0)[0][0][1])
    bulbs += [f'  "+lamp of the start {k}": {{ "position": [{plan.START - 4.5:.1f}, {float(height(plan.START, middle)) + 4.6:.1f}, {middle + off:.1f}], "Lamp": {{ "color": "#ffe2b0", "brightness": 110, "range": 22 }} }}' for k, off in enumerate((-4, 4))]
    (folder / "lights.jsonc").write_text("// Written by art/pan_place.py: the light of the masts.\n{\n  \"LampsOfTheRoad\": {},\n" + ",\n".join(bulbs) + "\n}\n")
    way_back(folder)


def shine(t, folder):
    """Light below the masts and the glow of their lamps, for all those that are too many to be lamps."""
    import artkit
    from artkit import clean_scene, export, shine_at_night, triangle_count
    from land_terrain import to_space
    import bpy

    clean_scene()
    tiles = {}
    for (e, n), z in t.lamps:
        side = np.linspace(-21, 21, 6)
        x, y = np.meshgrid(e + side, n + side)
        g = to_space(x, y, height(x, y) + 0.09)
        for j in range(5):
            for i in range(5):
                uv = np.array([(i, j), (i + 1, j), (i + 1, j + 1), (i, j + 1)]) / 5 * (0.5, 1) * 0.98 + 0.005
                tiles.setdefault((int(e // 180), int(n // 180)), []).append((np.array([g[j, i], g[j, i + 1], g[j + 1, i + 1], g[j + 1, i]]), uv))
    for lines in (t.files["lamps"], ):
        for text in lines:
            e, z, n = (float(v) for v in text.split('"position": [')[1].split("]")[0].split(","))
            bulb = to_space(e, n, z + 12.4)
            for side in ((1.9, 0, 0), (0, 1.9, 0)):
                s, up = np.array(side), np.array((0, 0, 1.3))
                uv = np.array([(0.5, 0), (1, 0), (1, 1), (0.5, 1)]) * 0.98 + 0.01
                tiles.setdefault((int(e // 180), int(n // 180)), []).append((np.array([bulb - s - up, bulb + s - up, bulb + s + up, bulb - s + up]), uv))
    px = 128
    y, x = np.mgrid[0:px, 0:px] / px
    r = np.hypot(x - 0.5, y - 0.5) * 2
    pool = (np.clip(1 - r, 0, 1)**1.5)[..., None] * np.array((1.0, 0.78, 0.50)) * 0.42
    glow = (np.clip(1 - r, 0, 1)**3)[..., None] * np.array((1.0, 0.82, 0.56))
    shine_at_night(np.hstack([pool, glow]), tiles)
    print("lamps", len(t.lamps), "triangles", triangle_count(bpy.context.scene.objects))
    export(folder / "pan_lights.glb", export_image_format="JPEG")


def main():
    args = sys.argv[sys.argv.index("--") + 1:] if "--" in sys.argv else sys.argv[1:]
    folder, content = Path(args[0]), Path(args[1])
    t = Place()
    home_straight(t)
    ship(t)
    boats(t)
    strip(t)
    along(t)
    lamps(t)
    shore(t)
    landmarks(t)
    oval(t)
    write(t, content / "world" / "pan")
    print({file: len(lines) for file, lines in t.files.items()})
    try:
        import bpy  # noqa: F401
    except ModuleNotFoundError:
        return
    shine(t, folder)


if __name__ == "__main__":
    main()
