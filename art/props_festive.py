"""Builds the workshop's festive tree, in a tub, and what hangs on it: small buoys, tin stars, a lighthouse for the top, and a bulb of its lights.

    blender -b -P props_festive.py -- festive.glb

Everything stands on its own origin: what hangs, below it; the top, above.
"""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from props_extras import *  # noqa: E402,F403
import artkit  # noqa: E402

artkit.MATERIALS.update({
    "needles": ((0.018, 0.085, 0.040), 0, 0.85, 1, 0),
    "needles_light": ((0.045, 0.150, 0.065), 0, 0.85, 1, 0),
    "bark": ((0.12, 0.07, 0.04), 0, 0.9, 1, 0),
    "tub": ((0.10, 0.22, 0.24), 0.2, 0.45, 1, 0),
    "buoy_red": ((0.62, 0.035, 0.020), 0, 0.3, 1, 0),
    "buoy_yellow": ((0.86, 0.48, 0.03), 0, 0.3, 1, 0),
    "buoy_white": ((0.80, 0.78, 0.70), 0, 0.35, 1, 0),
    "tin": ((0.72, 0.70, 0.66), 1, 0.28, 1, 0),
    "light_warm": ((1.0, 0.72, 0.30), 0, 0.4, 1, 3.0),
})

HIGH, LAYERS, TWIGS = 1.95, 9, 17


def branches(level, rng):
    """A skirt of needles, longer twigs between short ones, hanging a little."""
    share = level / (LAYERS - 1)
    low, r = 0.42 + share * (HIGH - 0.62), 0.56 * (1 - share) ** 0.85 + 0.07
    turn = rng.uniform(0, math.tau)
    points, faces = [(0, 0, low + 0.30)], []
    for k in range(2 * TWIGS):
        a = turn + math.tau * k / (2 * TWIGS)
        out = r * (rng.uniform(0.92, 1.06) if k % 2 == 0 else rng.uniform(0.60, 0.70))
        points.append((out * math.cos(a), out * math.sin(a), low - (0.05 if k % 2 == 0 else -0.02) + rng.uniform(-0.02, 0.02)))
    points.append((0, 0, low + 0.08))
    last = len(points) - 1
    for k in range(2 * TWIGS):
        a, b = 1 + k, 1 + (k + 1) % (2 * TWIGS)
        faces += [(0, a, b), (last, b, a)]
    return Geo(np.array(points, float), faces, "needles" if level % 2 else "needles_light")


def tree():
    rng = np.random.default_rng(7)
    g = lathe([(0.17, 0), (0.20, 0.26), (0.215, 0.27), (0.215, 0.30), (0.19, 0.30), (0.19, 0.27), (0, 0.27)], 28, mat="tub")
    g += lathe([(0.045, 0.2), (0.035, 1.0), (0.008, HIGH - 0.06), (0, HIGH - 0.06)], 10, mat="bark")
    for level in range(LAYERS):
        g += branches(level, rng)
    part("festive tree", g)


def buoy(name, mat, x):
    r = 0.042
    half = [(r * math.sin(a), -0.012 - r * 1.1 * (1 - math.cos(a))) for a in np.linspace(0.25, math.pi, 13)]
    g = lathe(half[:5], 20, mat="buoy_white") + lathe(half[4:9], 20, mat=mat) + lathe(half[8:], 20, mat="buoy_white") + torus(0.009, 0.002, "x", (0, 0, -0.006), 14, "tin")
    part(name, g.move(x, 0, 0), (x, 0, 0))


def star(name, x):
    outline = [((0.055 if k % 2 == 0 else 0.024) * math.sin(math.tau * k / 10), (0.055 if k % 2 == 0 else 0.024) * math.cos(math.tau * k / 10)) for k in range(10)]
    v = [(a, 0, b) for a, b in outline] + [(0, -0.012, 0), (0, 0.012, 0)]
    f = [(k, (k + 1) % 10, 10) for k in range(10)] + [((k + 1) % 10, k, 11) for k in range(10)]
    part(name, (Geo(np.array(v, float), f, "tin") + torus(0.008, 0.0018, "x", (0, 0, 0.060), 12, "tin")).move(x, 0, -0.066), (x, 0, 0))


def top(x):
    g = lathe([(0.040, 0), (0.034, 0.045), (0, 0.045)], 20, mat="buoy_white") + lathe([(0.034, 0.045), (0.029, 0.090), (0, 0.09)], 20, mat="buoy_red") + lathe([(0.029, 0.09), (0.025, 0.130), (0, 0.13)], 20, mat="buoy_white")
    g += lathe([(0.034, 0.130), (0.034, 0.136), (0, 0.136)], 20, mat="tin") + lathe([(0.018, 0.136), (0.018, 0.166), (0, 0.166)], 16, mat="light_warm") + lathe([(0.026, 0.166), (0, 0.192)], 16, mat="buoy_red")
    part("festive top", g.move(x, 0, 0), (x, 0, 0))


def main():
    out = sys.argv[sys.argv.index("--") + 1] if "--" in sys.argv else "festive.glb"
    clean_scene()
    tree()
    buoy("festive ball red", "buoy_red", 1.2)
    buoy("festive ball yellow", "buoy_yellow", 1.4)
    star("festive star", 1.6)
    top(1.8)
    part("festive bulb", lathe([(0.011 * math.sin(a), -0.013 * math.cos(a)) for a in np.linspace(0, math.pi, 9)], 12, mat="light_warm").move(2.0, 0, 0), (2.0, 0, 0))
    artkit.export(out)


if __name__ == "__main__":
    main()
