"""Turns land_yard.json into the content files of the yard: python3 land_scenes.py

One file in content/world for each region, with all that stands there; plants have a file of their own.
"""
import json
import math
from collections import Counter
from pathlib import Path

HERE = Path(__file__).resolve().parent
WORLD = HERE.parent / "content" / "world"

# East, north and reach of each region in metres; what lies in none belongs to the nearest.
REGIONS = {
    "shore": (620, 470, 130), "pump": (900, 500, 90), "bakery": (360, 500, 90), "pier": (700, 760, 130), "lighthouse": (1040, 860, 90), "lido": (200, 720, 90),
    "sluice": (80, 920, 80), "chapel": (240, 280, 70), "hill": (860, 260, 90), "airfield": (1180, 320, 120), "railway": (540, 60, 180),
}
# Quests and seasons bring their things themselves; these are written by hand.
LEFT_OUT = ("quest", "season")
BY_HAND = ("boathouse", "boat_trailer", "plane", "train", "crossing")

# More than a model.
PLAYED = {"weather_machine": "workshop/props/weather_machine", "sluice": "world/things/sluice", "hangar": "world/things/hangar", "rowboat": "world/things/rowboat"}

# What cars and people bump into or walk on; all the rest gives way or is out of reach.
SOLID = ("bakery", "pump", "pier", "lighthouse", "lido", "sluice", "chapel", "hangar", "weather_machine", "ferry", "cutter", "sloop", "wreck", "rails", "swan", "billboards")

# What flies when a car hits it: kilograms, and the height of its middle and its size.
LOOSE = {
    "buoy small": (18, 0.5, (1.1, 1, 1)), "buoy red": (70, 1.1, (1.8, 2.2, 1.8)), "buoy green": (60, 1, (1.6, 2, 1.6)), "weir": (9, 0.9, (1.9, 1.8, 0.2)),
    "signs": (18, 1, (0.12, 1.9, 0.12)), "signposts": (24, 1.4, (0.16, 2.7, 0.16)),
    "swan": (120, 0.6, (1.7, 1.2, 3.2)),
}

# Touched as hulls: below a ship's side and between its props a car would be stuck for good, and track with all its sleepers takes much memory.
HULLS = ("sloop", "cutter", "rails")

# Where a car comes back to that got stuck, so many metres apart.
WAY_BACK = {"shore_loop": 60, "pier_road": 80, "runway": 130, "airfield_road": 80, "lido_road": 80, "lake_track": 80, "lighthouse_road": 80, "hill_track": 80, "chapel_lane": 80}
# Across the bed of the lake, out to sea and up a hill: no road to bring somebody to who is stuck elsewhere.
TRACKS = ("lake_track", "pier_road", "hill_track")


def region_of(e, n):
    return min(REGIONS, key=lambda name: math.hypot(e - REGIONS[name][0], n - REGIONS[name][1]) / REGIONS[name][2])


def number(x):
    return f"{x:.3f}".rstrip("0").rstrip(".").replace("-0", "0") if abs(x) < 0.0005 else f"{x:.3f}".rstrip("0").rstrip(".")


def line(name, thing):
    use = PLAYED.get(thing["file"]) or f"models/land_{thing['file']}" + (f"/{thing['node']}" if thing["node"] else "")
    text = f'  "+{name}": {{ "use": "{use}", "position": [{", ".join(map(number, thing["position"]))}]'
    if thing["turn"] or thing["tilt"]:
        text += f', "angles": [0, {number(thing["turn"] % 360)}, {number(thing["tilt"])}]'
    if loose := LOOSE.get(thing["node"]) or LOOSE.get(thing["file"]):
        mass, middle, size = loose
        text += f', "Body": {{ "mass": {mass} }}, "BoxCollider": {{ "center": [0, {middle}, 0], "size": [{", ".join(map(str, size))}] }}, "Quorv_Prop": {{}}'
    elif thing["file"] in SOLID:
        text += ', "layer": "ground", "SolidParts": { "isAsItLooks": true' + (', "isConvex": true }' if (thing["node"] or thing["file"]) in HULLS else " }")
    elif thing["file"] == "wires":
        text += ', "layer": "ground", "SolidParts": {}'  # only the poles: what falls from the sky would hang in the rest
    return text + " }"


def places_on(name, apart):
    """Content lines of places on the right half of a road, looking along it, and across from each the one for who drives the other way."""
    road = json.loads((HERE / "land_terrain.json").read_text())["roads"][name]
    track = ', "FieldTrack": {}' if name in TRACKS else ""
    points, aside, left = road["points"], road["width"] / 4, apart / 2
    for before, point in zip(points, points[1:]):
        left -= math.dist(before["position"], point["position"])
        if left > 0:
            continue
        left += apart
        (x, y, z), (east, _, north), (right, _, back) = point["position"], point["forward"], point["right"]
        turn = math.degrees(math.atan2(east, north))
        for called, side in ((f"{name.replace('_', ' ')} {x:.0f} {z:.0f}", 1), (f"back {x:.0f}-{z:.0f}", -1)):
            place = ", ".join(map(number, (x + side * right * aside, y, z + side * back * aside)))
            yield f'  "+{called}": {{ "position": [{place}], "angles": [0, {(turn + 90 - 90 * side) % 360:.0f}, 0]{track} }}'


# Where one drives without a road, and must not go straight ahead: round the pool to the tables.
FORECOURTS = {"lido_forecourt": [(236, 1, 694), (226, 1, 701), (214, 1, 704), (203, 1, 706)]}


def road_map(apart=12):
    """The middle of every road, for whoever asks the way."""
    for name, road in json.loads((HERE / "land_terrain.json").read_text())["roads"].items():
        points, kept = [point["position"] for point in road["points"]], []
        for point in points:
            if not kept or math.dist(kept[-1], point) >= apart or point is points[-1]:
                kept.append(point)
        yield road_line(name, kept)
    for name, points in FORECOURTS.items():
        yield road_line(name, points)


def road_line(name, points):
    return f'    {{ "name": "{name}", "points": [{", ".join(f"[{x:.0f}, {y:.0f}, {z:.0f}]" for x, y, z in points)}] }}'


def main():
    yard = json.loads((HERE / "land_yard.json").read_text())
    files = {name: [] for name in REGIONS}
    seen = Counter()
    for thing in yard["things"]:
        if thing["file"] in BY_HAND or thing["node"] in BY_HAND or any(key in thing for key in LEFT_OUT):
            continue
        word = (thing["node"] or thing["file"]).replace("_", " ")
        seen[word] += 1
        e, _, n = thing["position"]
        files["shore" if thing["file"] == "wires" else region_of(e, n)].append(line(f"{word} {seen[word]}" if seen[word] > 1 else word, thing))
    files["way_back"] = ['  "DesertWarpController": { "roads": "driving/roads" }'] + [place for road, apart in WAY_BACK.items() for place in places_on(road, apart)]
    WORLD.mkdir(exist_ok=True)
    for name, lines in files.items():
        (WORLD / f"{name}.jsonc").write_text("// Written by art/land_scenes.py.\n{\n" + ",\n".join(lines) + "\n}\n")
    (WORLD.parent / "driving" / "roads.jsonc").write_text('// Written by art/land_scenes.py.\n{\n  "RoadMap": { "roads": [\n' + ",\n".join(road_map()) + "\n  ] }\n}\n")


main()
