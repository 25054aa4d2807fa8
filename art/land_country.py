"""Places what one passes on the way over the land: rows of flowers and trees, ruins, boats, landing stages.

    python3 land_country.py ../content

Writes content/world/country.jsonc and country_plants.jsonc. The fields themselves stand in land_map.py.
"""
import json
import sys
from pathlib import Path

import numpy as np
from land_map import FIELDS, Ground

ROW, PIECE = 3.4, 6.0  # metres
SOLID = '"layer": "ground", "SolidParts": { "isAsItLooks": true }'
HULL = '"layer": "ground", "SolidParts": { "isAsItLooks": true, "isConvex": true }'
# Solid far above its stones: a steered wheel would find a lower top and climb it.
WALL = '"layer": "ground", "HullCollider": [[-10.4, 0, 0], [-9.6, 0, -0.3], [9.6, 0, -0.3], [10.4, 0, 0], [9.6, 0, 0.3], [-9.6, 0, 0.3], [-10.4, 1.3, 0], [-9.6, 1.3, -0.3], [9.6, 1.3, -0.3], [10.4, 1.3, 0], [9.6, 1.3, 0.3], [-9.6, 1.3, 0.3]]'
PUMP = '"layer": "ground", "BoxCollider": { "center": [0, 4, 0], "size": [2.5, 8, 2.5] }'

# Name, model, what it is to a car, metres until it is seen: east, north, degrees to the right, roll.
THINGS = {
    "ruin": ("models/land_ruin", SOLID, 420, [(352, 322, 24, 0), (920, 292, -50, 0), (1118, 300, 80, 0)]),
    "wind pump": ("models/land_wind_pump", PUMP, 420, [(492, 338, 30, 0), (770, 418, 200, 0), (226, 336, 120, 0)]),
    "field wall": ("models/land_field_wall", WALL, 260, [(282, 402, -20, 0), (302, 409, -20, 0), (566, 351, 9, 0), (586, 348, 9, 0), (712, 291, 8, 0), (732, 288, 8, 0), (985, 346, -14, 0), (1004, 351, -14, 0), (360, 240, 30, 0)]),
    "jetty": ("models/land_jetty", SOLID, 300, [(436, 574, 12, 0), (868, 588, -8, 0), (318, 690, 76, 0), (1150, 598, 30, 0), (800, 888, 176, 0), (420, 888, 190, 0)]),
    "sloop": ("models/land_sloop", HULL, 300, [(408, 782, 130, 7), (668, 318, 70, -5), (1104, 668, 215, 6), (880, 770, 330, -7)]),
    "rowboat": ("world/things/rowboat", "", 200, [(444, 580, 40, -8), (861, 594, 250, -7), (1143, 606, 100, -8), (793, 880, 20, -6), (541, 283, 60, -8)]),
    "stakes": ("models/land_stakes", "", 200, [(762, 700, 30, 0), (752, 706, 30, 0), (742, 712, 30, 0), (1010, 690, -40, 0), (1001, 682, -40, 0)]),
}
# Rows of poplars: from, to.
AVENUES = [((372, 360), (478, 336), 7), ((646, 436), (752, 424), 7), ((936, 276), (1030, 300), 6), ((206, 300), (204, 376), 5), ((500, 284), (600, 268), 6), ((1120, 250), (1170, 262), 4)]


def main():
    content, g = Path(sys.argv[1]), Ground()
    lines = []
    for name, (model, solid, seen, places) in THINGS.items():
        for k, (e, n, turn, roll) in enumerate(places):
            h = float(g.at(e, n))
            extras = f", {solid}" if solid else ""
            lines.append(f'  "+{name} {k + 1}": {{ "use": "{model}", "position": [{e}, {h - 0.05:.2f}, {n}], "angles": [0, {turn % 360}, {roll}]{extras}, "NearOnly": {seen} }}')
    head = "// Written by art/land_country.py: what one passes on the way over the land.\n{\n"
    flowers = '  "+plants": { "Planting": { "map": "world/country_plants", "model": "models/land_plants" } }'
    (content / "world/country.jsonc").write_text(head + ",\n".join([*lines, flowers]) + "\n}\n")

    rng, plants = np.random.default_rng(4), {}

    def plant(kind, e, n, turn, size, sinks=0.0):
        plants.setdefault(kind, []).append([round(float(e), 1), round(float(g.at(e, n)) - sinks, 2), round(float(n), 1), round(float(turn)) % 360, round(float(size), 2)])

    for kind, e, n, w, d, turn in FIELDS:
        c, s = np.cos(np.radians(turn)), np.sin(np.radians(turn))
        if kind == "lavender":
            for k in range(int(-d / ROW) + 1, int(d / ROW)):
                for u in np.arange(-w + PIECE / 2 + 1, w - PIECE / 2, PIECE):
                    if rng.random() > 0.06:
                        plant(f"lavender {rng.integers(2)}", e + u * c + k * ROW * s, n - u * s + k * ROW * c, turn, rng.uniform(0.92, 1.08))
        elif kind == "poppies":
            for _ in range(int(w * d / 16)):
                u, v = rng.uniform(-w, w), rng.uniform(-d, d)
                plant(f"poppies {rng.integers(2)}", e + u * c + v * s, n - u * s + v * c, rng.uniform(0, 360), rng.uniform(0.85, 1.2))
    for (e0, n0), (e1, n1), count in AVENUES:
        for t in np.linspace(0, 1, count):
            plant(f"poplar {rng.integers(2)}", e0 + (e1 - e0) * t + rng.uniform(-1, 1), n0 + (n1 - n0) * t + rng.uniform(-1, 1), rng.uniform(-20, 20), rng.uniform(0.8, 1.05), 0.1)
    data = {"PlantMap": {"ranges": {"lavender": [48, 48], "poppies": [32, 32], "poplar": [40, 480]}, "plants": plants}}
    text = json.dumps(data, separators=(", ", ": ")).replace('"plants": {', '\n    "plants": {\n').replace("]], ", "]],\n").replace('{"PlantMap": {"', '{\n  "PlantMap": {\n    "')
    (content / "world/country_plants.jsonc").write_text("// Written by art/land_country.py.\n" + text + "\n")
    print({k: len(v) for k, v in plants.items()})


if __name__ == "__main__":
    main()
