"""Writes the races' lines, and what stands along them: grids, finishes and the zones in which computer cars brake.

    python3 race_paths.py ../content [--only full,back] [--rooms folder]

What cars need to follow a line was found by letting them drive it; `race_driven.json` holds for each point how far beside the line
they have to aim, and how fast they may pass it.
"""
import json
import math
import sys
from pathlib import Path

import numpy as np
import race_lines
from race_lines import BESIDE, FASTEST

RIVALS = ("Tibor Klee", "Greta Zand", "Pelle Ost")
ROW = 9.0  # between two cars behind each other
STREET_GRIDS = {"hill": (6.5, 0.9)}  # rows and columns where the usual ones end in a heap in the first corner
DRAG_LANES = (-2.5, 2.5, -7.5, 7.5)
QUAY_LANES = (-1.6, 1.6, -4.8, 4.8)
SAFE = 0.97  # of the speed that just went well


def numbers(v, digits=2):
    return "[" + ", ".join(f"{round(float(a), digits) + 0:g}" for a in v) + "]"


def in_harbor(path):
    return path.name in race_lines.town.race_lines()


def driven(path, name):
    """What the cars found out about this line, if it still is the one they drove."""
    known = json.loads((Path(__file__).parent / "race_driven.json").read_text()).get(path.name)
    if not known:
        return None
    if len(known["aim"]) != len(path.points):
        raise SystemExit(f"path_{path.name} has changed since cars drove it: {len(path.points)} points, not {len(known['aim'])}; train them again, see sketch/README.md")
    return np.array(known[name], float)


def write_line(path, folder):
    """Closed lines repeat their first point."""
    rows = []
    climbs = (path.height(*(path.points + path.ways).T) - path.height(*(path.points - path.ways).T)) / 2
    left, right = rooms(path)
    for i, ((e, n), (x, y), h, climb) in enumerate(zip(path.points, path.ways, path.heights, climbs)):
        f = np.array((x, climb, y)) / math.hypot(1, climb)
        rows.append(f'      {{ "position": {numbers((e, h, n))}, "forward": {numbers(f, 4)}, "right": {numbers((y, 0, -x), 4)}, "percent": {path.s[i] / path.length:.5f}, "leftRoom": {left[i]:.1f}, "rightRoom": {right[i]:.1f} }}')
    head = f"// Written by art/race_paths.py. {'A round' if path.closed else 'A way'} {'through Old Harbor' if in_harbor(path) else 'on The Pan'}, as fast drivers take it.\n"
    (folder / f"path_{path.name}.jsonc").write_text(head + '{\n  "RaceSplineData": {\n    "totalLength": ' + f"{path.length:.1f}" + ',\n    "points": [\n' + ",\n".join(rows) + "\n    ]\n  }\n}\n")


def aimed(path):
    """Moves the points to where computer cars must aim, so that they drive where the line was."""
    aim = driven(path, "aim")
    if aim is None:
        return
    right = np.stack([path.ways[:, 1], -path.ways[:, 0]], 1)
    path.points = path.points + right * aim[:, None]
    d = np.roll(path.points, -1, 0) - np.roll(path.points, 1, 0)
    if path.closed:
        path.points[-1] = path.points[0]
        d[0] = d[-1] = path.points[1] - path.points[-2]
    else:
        d[0], d[-1] = path.points[1] - path.points[0], path.points[-1] - path.points[-2]
    path.ways = d / np.linalg.norm(d, axis=1, keepdims=True)
    path.heights = path.height(*path.points.T)


def zones(path):
    """Boxes along the line with the speed that holds in them: (middle, turn, width, length, km/h)."""
    speeds = driven(path, "speeds")
    if speeds is None:
        return []
    speeds = speeds * SAFE
    reached = np.interp(path.s, path.far, path.speed("S")[0])
    wide = 20.0 if in_harbor(path) else 24.0
    out, i, n = [], 1, len(speeds)
    while i < n:
        if speeds[i] > min(reached[i] * 1.25, FASTEST["S"] * 0.9):
            i += 1
            continue
        j = i
        while j + 1 < n and path.s[j + 1] - path.s[i - 1] < 34 and np.ptp(speeds[i:j + 2]) < 0.11 * speeds[i:j + 2].min() and path.ways[i - 1] @ path.ways[j + 1] > 0.93:
            j += 1
        a, b = path.points[i - 1], path.points[j]
        way = (b - a) / np.linalg.norm(b - a)
        middle = (a + b) / 2 - way * 2.1  # the speeds were taken where a car's nose is
        out.append((middle, math.degrees(math.atan2(*way)), wide, float(np.linalg.norm(b - a)) + 0.6, int(round(speeds[i:j + 1].min()))))
        i = j + 1
    return out


def grid(path):
    """Where the player and three rivals begin: (place, turn). Side by side for a drag race, else in two columns behind the line."""
    p, way = path.points[0], path.ways[0]
    right = np.array((way[1], -way[0]))
    turn = math.degrees(math.atan2(*way))
    if path.name in ("quay", "quarter", "half"):
        return [(p - way * 3.2 + right * x, turn) for x in (QUAY_LANES if path.name == "quay" else DRAG_LANES)]
    out = []
    for k in (3, 2, 1, 0):  # the player begins last, the best rival first: then nobody drives into anybody before the first bend
        back, aside = 5.5 + ROW * (k // 2) + ROW / 2 * (k % 2), BESIDE
        if in_harbor(path):  # in a street there is no room to drive side by side
            row, aside = STREET_GRIDS.get(path.name, (8.0, 0.5))
            back = 5.5 + row * k
        if path.closed:  # the columns follow the line backwards
            s = path.length - back
            q = np.array([np.interp(s, path.s, c) for c in path.points.T])
            i = int(np.searchsorted(path.s, s))
            w = path.ways[i - 1]
        else:
            q, w = p - way * back, way
            if path.name == "market":  # before the quay comes a bend
                ring = race_lines.town.RING
                q, w = (a[0] for a in ring.at(ring.near(*p) - back))
        r = np.array((w[1], -w[0]))
        out.append((q + r * (aside if k % 2 else -aside), math.degrees(math.atan2(*w))))
    return out


def place(name, at, turn, height, rest=""):
    return f'    "+{name}": {{ {rest}"position": {numbers((at[0], height, at[1]))}, "angles": [0, {turn % 360:.1f}, 0] }}'


def write_scene(path, folder):
    """With the names of classes that are still to come; until then the ending keeps it out of the content."""
    z = lambda q: float(np.ravel(path.height(np.array([q[0]]), np.array([q[1]])))[0])  # noqa: E731
    drag = path.name in ("quay", "quarter", "half")
    cars = grid(path)
    flight = "drag" if drag else "harbor" if in_harbor(path) else "pan"
    lines = [place("place player", *cars[0], z(cars[0][0]))]
    lines += [place(name, *car, z(car[0]) + 0.05, '"use": "races/rival", ') for name, car in zip(RIVALS, cars[1:])]
    names = ", ".join(f'"{name}"' for name in RIVALS)
    end, way = path.points[-1], path.ways[-1]
    text = f"""// Written by art/race_paths.py. Who starts where on path_{path.name}, where it ends, and where computer cars brake.
{{
  "+race": {{
    "RaceView": {{
      "playerSpawnPoint": "place player", "aiCars": [{names}], "stats": ["races/rival_1", "races/rival_2", "races/rival_3"],
      "cameraAnimationStart": "races/start_{flight}", "cameraAnimationFinish": "races/finish"
    }},
""" + ",\n".join(lines) + f"""
  }},
  "+path": {{
    "RacePathView": {{ "finishPoint": "finish" }},
{place("finish", end, math.degrees(math.atan2(*way)), z(end))}"""
    boxes = zones(path)
    if boxes:
        listed = ", ".join(f'"zone {k + 1}"' for k in range(len(boxes)))
        rows = [f'      "+zone {k + 1}": {{ "position": {numbers((q[0], z(q) + 2, q[1]), 1)}, "angles": [0, {turn % 360:.1f}, 0], "BoxCollider": {{ "size": {numbers((wide, 8, long), 1)}, "isTrigger": true }}, "Quorv_AIBrakeZone": {speed} }}'
                for k, (q, turn, wide, long, speed) in enumerate(boxes)]
        text += ',\n    "+brake zones": {\n      "Quorv_AIBrakeZonesContainer": { "brakeZones": [' + listed + "] },\n" + ",\n".join(rows) + "\n    }"
    (folder / f"path_{path.name}.later").write_text(text + "\n  }\n}\n")
    return len(boxes)


def rooms(path):
    """Metres from each point to the edges of the road, to the left and to the right."""
    right = np.stack([path.ways[:, 1], -path.ways[:, 0]], 1)
    if in_harbor(path):
        return race_lines.kerb_room(path.points, right)
    name = {"full": "full", "back": "full", "short": "oval"}.get(path.name, "strip")
    aside, _ = race_lines.pan.from_line(name, *path.points.T)
    half = race_lines.pan.HALVES[name] + 1.0  # kerbs are there to be used
    if path.name == "back":
        aside = -aside
    return half + aside, half - aside


def write_rooms(path, folder):
    """For those who teach cars the line."""
    folder.mkdir(parents=True, exist_ok=True)
    left, right = rooms(path)
    speeds = np.interp(path.s, path.far, path.speed("D")[0])
    keen = {who: [round(float(v), 1) for v in np.interp(path.s, path.far, path.speed(who)[0])] for who in race_lines.GRIP}
    (folder / f"{path.name}.json").write_text(json.dumps({"left": [round(float(a), 2) for a in left], "right": [round(float(a), 2) for a in right], "speeds": [round(float(v)) for v in speeds], "keen": keen}))


def main():
    content = Path(sys.argv[1])
    only = sys.argv[sys.argv.index("--only") + 1].split(",") if "--only" in sys.argv else None
    raw = "--rooms" in sys.argv
    for name, path in race_lines.paths(only).items():
        if raw:
            write_rooms(path, Path(sys.argv[sys.argv.index("--rooms") + 1]))
        else:
            aimed(path)
        write_line(path, content / "races")
        count = write_scene(path, content / "scenes") if not raw else 0
        print(f"path_{name}: {path.length:.0f} m, {len(path.points)} points, {count} brake zones")


if __name__ == "__main__":
    main()
