"""Writes the middle of the roads that the town's cars drive on, with the room to both edges.

    python3 traffic_roads.py ../content
"""
import math
import sys
from pathlib import Path

import land_map as land
import numpy as np
import race_lines
import world_plan as town

EVERY = 8.0  # metres between two points


def numbers(v, digits=2):
    return "[" + ", ".join(f"{round(float(a), digits) + 0:g}" for a in v) + "]"


def write(path, line, height, rooms, about):
    """Closed lines repeat their first point."""
    n = round(line.length / EVERY)
    s = np.arange(n) * line.length / n
    p, d = line.at(s)
    right = np.stack([d[:, 1], -d[:, 0]], 1)
    left_room, right_room = rooms(p, right)
    rows = []
    for i in [*range(n), 0]:
        (e, north), (x, y) = p[i], d[i]
        climb = (height(e + x, north + y) - height(e - x, north - y)) / 2
        forward = np.array((x, climb, y)) / math.hypot(1, climb)
        rows.append(f'      {{ "position": {numbers((e, height(e, north), north))}, "forward": {numbers(forward, 4)}, "right": {numbers((y, 0, -x), 4)}, "percent": {len(rows) / n:.5f}, "leftRoom": {left_room[i]:.1f}, "rightRoom": {right_room[i]:.1f} }}')
    path.write_text(f'// Written by art/traffic_roads.py. {about}\n{{\n  "RaceSplineData": {{\n    "totalLength": {line.length:.1f},\n    "points": [\n' + ",\n".join(rows) + "\n    ]\n  }\n}\n")
    print(f"{path.name}: {line.length:.0f} m")


def main():
    folder = Path(sys.argv[1]) / "driving" / "traffic"
    folder.mkdir(parents=True, exist_ok=True)
    ground, half = land.Ground(), land.ROADS["shore_loop"][1] / 2
    write(folder / "yard_road.jsonc", town.Line(land.course("shore_loop")[0][:-1], True), lambda e, n: float(np.ravel(ground.at(np.array([e]), np.array([n])))[0]) + 0.085,
          lambda p, right: (np.full(len(p), half),) * 2, "Shore Road, and back along Field Road.")
    write(folder / "harbor_road.jsonc", town.RING, lambda e, n: float(np.ravel(town.town_height(np.array([e]), np.array([n])))[0]) - town.STEP, race_lines.kerb_room, "The four outer streets of Old Harbor.")


if __name__ == "__main__":
    main()
