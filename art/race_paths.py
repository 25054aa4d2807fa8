"""Writes the races' lines with the room beside them, their grids and their finishes.

    python3 race_paths.py ../content [--only full,back]
"""
import math
import sys
from pathlib import Path

import numpy as np
import race_lines
import race_signs

ROW, BESIDE = 8.0, 1.2  # between two cars behind each other, and from the line to both columns
AIM = 60.0  # metres behind the start line that the player's car looks at where the grid lies in a bend: whoever only steps on the gas stays on the road
ALONG = 12.0  # metres over which one sees where a road leads
DRAG_LANES = (-2.5, 2.5, -7.5, 7.5)
QUAY_LANES = (-1.6, 1.6, -4.8, 4.8)


def numbers(v, digits=2):
    return "[" + ", ".join(f"{round(float(a), digits) + 0:g}" for a in v) + "]"


def in_harbor(path):
    return path.name in race_lines.town.race_lines()


def write_line(path, folder):
    """Closed lines repeat their first point."""
    rows = []
    climbs = (path.height(*(path.points + path.ways).T) - path.height(*(path.points - path.ways).T)) / 2
    left, right = rooms(path)
    for i, ((e, n), (x, y), h, climb) in enumerate(zip(path.points, path.ways, path.heights, climbs)):
        f = np.array((x, climb, y)) / math.hypot(1, climb)
        rows.append(f'      {{ "position": {numbers((e, h, n))}, "forward": {numbers(f, 4)}, "right": {numbers((y, 0, -x), 4)}, "percent": {path.s[i] / path.length:.5f}, "leftRoom": {left[i]:.1f}, "rightRoom": {right[i]:.1f} }}')
    head = f"// Written by art/race_paths.py. {'A round' if path.closed else 'A way'} {'through Old Harbor' if in_harbor(path) else 'through the yard' if path.name == 'moll' else 'on The Pan'}, as fast drivers take it.\n"
    (folder / f"path_{path.name}.jsonc").write_text(head + '{\n  "RaceSplineData": {\n    "totalLength": ' + f"{path.length:.1f}" + ',\n    "points": [\n' + ",\n".join(rows) + "\n    ]\n  }\n}\n")


def grid(path):
    """Where the player and three rivals begin: (place, turn). Side by side for a drag race, else in two columns behind the line."""
    p, way = path.points[0], path.ways[0]
    right = np.array((way[1], -way[0]))
    turn = math.degrees(math.atan2(*way))
    if path.name in ("quay", "quarter", "half"):
        return [(p - way * 3.2 + right * x, turn) for x in (QUAY_LANES if path.name == "quay" else DRAG_LANES)]
    out = []
    goal = np.array([np.interp(AIM, path.s, c) for c in path.points.T])
    # The player begins last, but not where nobody who leads can be passed.
    order = (1, 3, 2, 0) if path.name == "market" else (3, 2, 1, 0)
    for k in order:
        back, aside = 6 + ROW * k, BESIDE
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
        q = q + np.array((w[1], -w[0])) * (aside if k % 2 else -aside)
        if path.closed:  # the line swings from one side of the road to the other; a car stands along the road, and keeps to it with nobody at its wheel
            w = road_way(path)
            goal = q + w
        out.append((q, math.degrees(math.atan2(*(goal - q if w @ way < 0.999 and k == order[0] else w)))))
    return out


def road_way(path):
    """Where the road itself leads behind the start line, by its middle."""
    left, right = rooms(path)
    middle = path.points + np.stack([path.ways[:, 1], -path.ways[:, 0]], 1) * ((right - left) / 2)[:, None]
    here, there = (np.array([np.interp(s, path.s, c) for c in middle.T]) for s in (0, ALONG))
    return (there - here) / np.linalg.norm(there - here)


def place(name, at, turn, height, rest=""):
    return f'    "+{name}": {{ {rest}"position": {numbers((at[0], height, at[1]))}, "angles": [0, {turn % 360:.1f}, 0] }}'


def write_scene(path, folder):
    z = lambda q: float(np.ravel(path.height(np.array([q[0]]), np.array([q[1]])))[0])  # noqa: E731
    drag = path.name in ("quay", "quarter", "half")
    cars = grid(path)
    if path.name == "moll":  # a narrow road, and a favor: whoever drives for Agnes starts first
        cars = [cars[3], cars[1], cars[0], cars[2]]
    flight = "drag" if drag else "pan" if path.name in ("full", "back", "short") else "yard" if path.name == "moll" else "harbor"
    lines = [place("place player" if k == 0 else f"place {k}", *car, z(car[0])) for k, car in enumerate(cars)]
    if flight == "yard":  # a start that one sees in open country
        (at, turn), ahead = cars[0], 18
        at = at + ahead * np.array((math.sin(math.radians(turn)), math.cos(math.radians(turn))))
        lines.insert(0, place("gate", at, turn, z(at), '"use": "races/gate", '))
    end, way = path.points[-1], road_way(path) if path.closed else path.ways[-1]
    left, right = (room[-1] for room in rooms(path))
    end = end + np.array((way[1], -way[0])) * (right - left) / 2  # a gate stands over the whole road
    gate = ', "finishGate": "races/gate"' if flight in ("harbor", "yard") else ""  # The Pan has its own
    beside = {"long": ("corner", "quay_corner"), "hill": ("corner", "quay_corner"), "harbor": ("edge", "basin"), "short": ("edge", "between_ships")}.get(path.name)
    corner = f',\n  "+{beside[0]}": {{ "use": "races/{beside[1]}" }}' if beside else ""
    signs = "" if drag else race_signs.content(path)
    (folder / f"path_{path.name}.jsonc").write_text(f"""// Written by art/race_paths.py. Who starts where on path_{path.name}, and where it ends.
{{
  "+race": {{
    "RaceView": {{
      "playerSpawnPoint": "place player", "rivalPlaces": ["place 1", "place 2", "place 3"], "stats": ["races/rival_1", "races/rival_2", "races/rival_3"],
      "cameraAnimationStart": "races/start_{flight}", "cameraAnimationFinish": "races/finish"
    }},
""" + ",\n".join(lines) + f"""
  }},
  "+path": {{
    "RacePathView": {{ "finishPoint": "finish"{gate} }},
{place("finish", end, math.degrees(math.atan2(*way)), z(end))}
  }}{corner}{signs}
}}
""")


def rooms(path):
    """Metres from each point to the edges of the road, to the left and to the right."""
    right = np.stack([path.ways[:, 1], -path.ways[:, 0]], 1)
    if in_harbor(path):
        return path.room(path.points, right)
    if path.name == "moll":
        left, right = path.room(path.points, right)
        aside = np.interp(path.s, path.far, path.aside)
        return left + aside, right - aside
    name = {"full": "full", "back": "full", "short": "round"}.get(path.name, "strip")
    aside, _ = race_lines.pan.from_line(name, *path.points.T)
    half = race_lines.pan.HALVES["oval" if name == "round" else name] + 1.0  # kerbs are there to be used
    if path.name == "back":
        aside = -aside
    return half + aside, half - aside


def main():
    content = Path(sys.argv[1])
    only = sys.argv[sys.argv.index("--only") + 1].split(",") if "--only" in sys.argv else None
    for name, path in race_lines.paths(only).items():
        write_line(path, content / "races")
        write_scene(path, content / "scenes")
        print(f"path_{name}: {path.length:.0f} m, {len(path.points)} points")


if __name__ == "__main__":
    main()
