"""What one passes at speed on the yard's roads: posts, fences, walls of stones, nets, bales, reeds, and lamps where people live.

    blender -b -P land_roadside.py -- ../content/world

Writes roadside.jsonc, roadside_plants.jsonc and yard_lamps.jsonc. Comes after land_scenes.py and keeps clear of all that stands there.
"""
import json
import math
import re
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
import land_map  # noqa: E402
from land_map import PLACES, ROADS, lake_distance, noise  # noqa: E402

BREAKS = {"rail fence": "world/things/rail_fence", "barrels": "world/things/barrels"}  # brings its own body
LOOSE = {"reflector": 5, "crab pots": 16, "bale": 90, "fish boxes": 22, "barrels": 45, "crates": 38, "tub": 34, "flowers": 55, "bench": 42}
GIVES_WAY = LOOSE | {"rail fence": 24, "drying nets": 40}  # fly like them, but keep out of the corners that cars cut
CORNER = 14  # metres round each place where roads meet: cars cut it
CUTS = 2.4  # metres from where the race to the lighthouse goes through a corner: posts stay away from there, too
FLARE = ', "LensFlare": { "color": "#ffcf8e", "brightness": 0.45, "radius": 0.14, "distance": 12 }'  # not where no lamp is to be seen
WEAKER = {(620.0, 428.2): 30, (360.0, 494.6): 6, (900.0, 494.0): 6, (700.0, 750.0): 6}  # lamps at a wall, or nobody could read the name of the house, and see the faces before it
FAR = {"reflector": 190, "rail fence": 260, "dry_wall": 300, "bale": 420, "drying nets": 260, "lamp": 420}


class Roadside:
    def __init__(self, world):
        self.g = land_map.Ground()
        self.rng = np.random.default_rng(41)
        self.taken = [self.places(f.read_text()) for f in sorted(world.glob("*.jsonc")) if "roadside" not in f.name and f.name not in ("way_back.jsonc", "yard_lamps.jsonc")]
        self.taken = np.vstack([p for p in self.taken if len(p)])
        self.parked = np.array(re.findall(r'town_cars/\w+", "position": \[([-\d.]+), [-\d.]+, ([-\d.]+)\]', "".join(f.read_text() for f in sorted(world.glob("*.jsonc")))), float)
        roads = {name: line[:, :2] for name, line in self.g.roads.items()}
        self.corners = np.vstack([p for name, line in roads.items() for p in line if any(np.hypot(*(other - p).T).min() < 2 for n, other in roads.items() if n != name)])
        self.lines, self.count, self.plants, self.lamps = [], {}, {}, []

    @staticmethod
    def places(text):
        rows = re.findall(r'"position": \[([-\d.]+), [-\d.]+, ([-\d.]+)\]', text) + re.findall(r"\[([-\d.]+), [-\d.]+, ([-\d.]+), [-\d.]+, [-\d.]+\]", text)
        return np.array(rows, float).reshape(-1, 2)

    def free(self, p, room):
        """Away from other things, from the other roads, and from where people have their yards."""
        if np.hypot(*(self.taken - p).T).min() < room or np.hypot(*(self.parked - p).T).min() < 3.6:
            return False
        for e, n, w, d, *_ in PLACES.values():
            if w and abs(p[0] - e) < w + 3 and abs(p[1] - n) < d + 3:
                return False
        return all(np.hypot(*(line[:, :2] - p).T).min() > ROADS[name][1] / 2 + 0.6 for name, line in self.g.roads.items())

    def put(self, what, p, turn=0.0, room=2.5, tilt=0.0, sink=0.0, aside=0.0, roll=0.0, must=False):
        word = what.split("/")[-1].replace("land_", "").replace("street_", "")
        if not must and (not self.free(p, room) or word not in LOOSE and np.hypot(*(self.corners - p).T).min() < CORNER):
            return False
        k = self.count[word] = self.count.get(word, 0) + 1
        at = p + aside
        # What lies along the ground does so with both its ends, or each of a row of walls would be a step.
        ends = np.array((math.sin(math.radians(turn - 90)), math.cos(math.radians(turn - 90)))) * (2 if roll else 0)
        z = float(self.g.at(*(at + ends)) + self.g.at(*(at - ends))) / 2 - sink
        template = what if what.startswith("world/") else BREAKS.get(word, f"models/{what}")
        text = f'  "+{word} {k}": {{ "use": "{template}", "position": [{at[0]:.2f}, {z:.2f}, {at[1]:.2f}], "angles": [{f"{tilt:.1f}" if tilt else 0}, {turn % 360:.0f}, {f"{roll:.1f}" if roll else 0}]'
        text += f', "Body": {{ "mass": {GIVES_WAY[word]} }}, "SolidParts": {{}}, "Quorv_Prop": {{}}' if word in GIVES_WAY and word not in BREAKS else "" if word in BREAKS or template == what else ', "layer": "ground", "SolidParts": {}'
        self.lines.append(text + f', "NearOnly": {FAR.get(word, 200)} }}')
        self.taken = np.vstack([self.taken, p])
        return True

    def along(self, road, step, first=0.0):
        """Places on a road's middle: where, the way ahead, the way to the right, half its width."""
        p = self.g.roads[road][:, :2]
        far = np.concatenate([[0], np.cumsum(np.hypot(*np.diff(p, axis=0).T))])
        for s in np.arange(first, far[-1] - 1, step):
            a, b = (np.array([np.interp(t, far, p[:, i]) for i in (0, 1)]) for t in (s, min(s + 1, far[-1])))
            d = (b - a) / max(np.hypot(*(b - a)), 1e-6)
            yield s, a, d, np.array((d[1], -d[0])), ROADS[road][1] / 2

    def grow(self, kind, p, size, room=1.2):
        if self.free(p, room):
            self.plants.setdefault(kind, []).append([round(float(p[0]), 1), round(float(self.g.at(*p)) - 0.03, 2), round(float(p[1]), 1), int(self.rng.uniform(0, 360)), round(float(size), 2)])


def slope(r, p, d):
    """Of the ground along a way, in degrees, nose up below 0."""
    return -math.degrees(math.atan2(float(r.g.at(*(p + d * 2))) - float(r.g.at(*(p - d * 2))), 4))


def posts_and_fences(r):
    rng = r.rng
    for road in ("shore_loop", "airfield_road"):
        for s, p, d, right, half in r.along(road, 17.0, 8):
            for side in (-1, 1):
                r.put("town_life/reflector", p + right * side * (half + 0.95), math.degrees(math.atan2(*d)), 1.2)
    # Runs of fence and wall take turns, now on one side, now on the other.
    for side, shift, off in ((1, 0, 4.6), (-1, 170, 5.2)):
        for s, p, d, right, half in r.along("shore_loop", 1.0, 2):
            k = (s + shift) % 410
            turn = math.degrees(math.atan2(*d)) + 90
            if k < 150 and round(s) % 6 == 0:
                q = p + right * side * (half + off)
                r.put("town_life/rail fence", q, turn, 2.2, 0.0, 0.05 + abs(math.tan(math.radians(slope(r, q, d)))) * 1.5)
            elif 230 < k < 300 and round(s) % 4 == 0:
                q = p + right * side * (half + off)
                # Five stand closer together and leave a gap: people get through, cars do not.
                r.put("world/things/dry_wall", q, turn, 1.9, 0.0, 0.06, d * 0.35 * (2 - k // 4 % 5))


def edges(r):
    """The way up to the lighthouse runs along a dam, and nobody shall learn that by falling. Comes last: all else stays where it was."""
    for s, p, d, right, half in r.along("lighthouse_road", 4.0, 16):
        for side in (-1, 1):
            q = p + right * side * (half + 0.95)
            if float(r.g.at(*p)) - float(r.g.at(*(p + right * side * (half + 6)))) > 0.8:
                r.put("world/things/dry_wall", q, math.degrees(math.atan2(*d)) + 90, 0.9, 0.0, 0.1, 0.0, slope(r, q, d))
            elif round(s) % 16 == 0:
                r.put("town_life/reflector", q, math.degrees(math.atan2(*d)), 1.2)
    # Round the top, where it begins to fall; whoever comes up the road drives in.
    e, n, *_, top, _ = PLACES["lighthouse"]
    rim = []
    for a in np.radians(np.arange(0, 361)):
        d = np.array((math.sin(a), math.cos(a)))
        rim.append(next(np.array((e, n)) + d * far for far in np.arange(8, 40, 0.1) if float(r.g.at(*(np.array((e, n)) + d * far))) < top - 0.25))
    rim = np.array(rim)
    round_it = np.concatenate([[0], np.cumsum(np.hypot(*np.diff(rim, axis=0).T))])
    for s in np.arange(0, round_it[-1] - 2, 4.0):
        a, b = (np.array([np.interp(t, round_it, rim[:, i]) for i in (0, 1)]) for t in (s, s + 4.0))
        q, d = (a + b) / 2, b - a
        if np.hypot(*(r.g.roads["lighthouse_road"][:, :2] - q).T).min() > 5.5:
            r.put("world/things/dry_wall", q, math.degrees(math.atan2(*d)) + 90, sink=0.1, roll=slope(r, q, d / np.hypot(*d)), must=True)


def shore(r):
    """Where the boats lie, their things lie beside the road."""
    small = ("town_life/crab pots", "town_things/fish boxes", "world/things/rowboat", "town_things/barrels", "town_life/crab pots", "town_things/crates")
    things = ("town_life/drying nets", *small, *small)  # large as they are, one remembers nets from the last time
    k = 0
    for s, p, d, right, half in r.along("shore_loop", 13.0, 4):
        if p[1] < 470 or not 330 < p[0] < 1090:
            continue
        away = right if right[1] > 0 else -right
        q = p + away * (half + 3.4 + 2.2 * r.rng.random())
        if r.put(things[k % len(things)], q, math.degrees(math.atan2(*d)) + 90 + r.rng.uniform(-14, 14), 4.2 if k % len(things) == 0 else 2.6):
            k += 1
    for s, p, d, right, half in r.along("pier_road", 21.0, 60):
        for side in (-1, 1):
            r.put(("town_life/crab pots", "town_things/fish boxes", "town_things/barrels")[k % 3], p + right * side * (half - 0.1 + 1.3), r.rng.uniform(0, 360), 2.0)
            k += 1


def fields(r):
    for s, p, d, right, half in r.along("shore_loop", 31.0, 12):
        if p[1] > 470:
            continue
        for side in (-1, 1):
            if r.rng.random() < 0.62:
                q = p + right * side * r.rng.uniform(12, 34) + d * r.rng.uniform(-9, 9)
                r.put("town_life/bale", q, r.rng.uniform(0, 360), 5)


def hay(r):
    """On the fields beside the road that everybody drives first, or they would be empty. Comes last, like `edges`."""
    for s, p, d, right, half in r.along("shore_loop", 17.0, 5):
        if p[1] > 470 and 350 < p[0] < 860:
            away = right if right[1] < 0 else -right
            for far in (10, 21, 38):
                if r.rng.random() < 0.5:
                    r.put("town_life/bale", p + away * (half + far + r.rng.uniform(-3, 4)) + d * r.rng.uniform(-6, 6), r.rng.uniform(0, 360), 4.5)


def green(r):
    """Thickest where the road ends, thinner further out."""
    rng = r.rng
    for road, step in (("shore_loop", 2.3), ("airfield_road", 6.0), ("pier_road", 9.0)):
        for s, p, d, right, half in r.along(road, step):
            for side in (-1, 1):
                lush = float(noise(*(p + right * side * 9), 130, 77, 1.4)) + 0.35
                if rng.random() > 0.25 + 0.9 * lush:
                    continue
                q = p + right * side * (half + 1.9 + 6.5 * rng.random()**1.6) + d * rng.uniform(-1.5, 1.5)
                wet = lake_distance(*q) > -15
                kind = ("reeds 0", "reeds 1", "reeds 0", "shrub 0")[rng.integers(4)] if wet else ("shrub 0", "shrub 1", "shrub 2", "stone 0", "stone 1")[rng.integers(5)]
                r.grow(kind, q, rng.uniform(0.7, 1.35))


def lamps(r):
    """Before the boathouse, the bakery and the pump, and on the way to the pier."""
    for s, p, d, right, half in r.along("shore_loop", 36.0, 20):
        if p[1] < 470 or not any(a < p[0] < b for a, b in ((300, 440), (540, 760), (850, 960))):
            continue
        away = -right if right[1] > 0 else right
        q = p + away * (half + 1.5)
        if r.put("world/things/street_lamp", q, math.degrees(math.atan2(*-away)), 1.6):
            z = float(r.g.at(*q))
            q = q - away * 1.45
            r.lamps.append((q[0], z + 5.45, q[1]))
    r.lamps += [(620.0, 9.6, 428.2), (360.0, 5.2, 494.6), (900.0, 5.6, 494.0), (700.0, 4.6, 750.0)]


def main():
    world = Path(sys.argv[sys.argv.index("--") + 1])
    r = Roadside(world)
    for fill in (lamps, shore, posts_and_fences, fields, green, edges, hay):
        fill(r)
    race = r.places((world.parent / "races/path_moll.jsonc").read_text())
    r.lines = [line for line in r.lines if "/reflector" not in line or np.hypot(*(race - r.places(line)[0]).T).min() > CUTS]
    head = "// Written by art/land_roadside.py.\n{\n"
    r.lines.append('  "+plants": { "Planting": { "map": "world/roadside_plants", "model": "models/land_plants" } }')
    (world / "roadside.jsonc").write_text(head + ",\n".join(r.lines) + "\n}\n")
    bulbs = [f'  "+lamp {k}": {{ "position": [{e:.1f}, {z:.1f}, {n:.1f}], "Lamp": {{ "color": "#ffdab0", "brightness": {WEAKER.get((e, n), 66)}, "range": 24 }}{"" if z < 6 and (e, n) in WEAKER else FLARE} }}' for k, (e, z, n) in enumerate(r.lamps)]
    (world / "yard_lamps.jsonc").write_text("// Written by art/land_roadside.py: the light of the lamps beside the roads.\n{\n  \"LampsOfTheRoad\": {},\n" + ",\n".join(bulbs) + "\n}\n")
    kinds = []
    for kind, places in sorted(r.plants.items()):
        rows = [", ".join(json.dumps(p) for p in places[i:i + 10]) for i in range(0, len(places), 10)]
        kinds.append(f'      "{kind}": [\n        ' + ",\n        ".join(rows) + "\n      ]")
    ranges = {"shrub": [26, 170], "reeds": [34, 170], "stone": [40, 160]}
    (world / "roadside_plants.jsonc").write_text(head + '  "PlantMap": {\n    "ranges": ' + json.dumps(ranges) + ',\n    "plants": {\n' + ",\n".join(kinds) + "\n    }\n  }\n}\n")
    print(r.count, {k: len(v) for k, v in r.plants.items()}, "lamps", len(r.lamps))


if __name__ == "__main__":
    main()
