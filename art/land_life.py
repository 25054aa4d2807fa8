"""Builds what the wind moves in the yard: flags on their poles and gulls.

    blender -b -P land_life.py [-- folder/ names ...] [--draft]
"""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from land_kit import *  # noqa: E402,F403
from land_kit import mark, run, stick, thing  # noqa: E402


def cloth(long, high, colour):
    """Both sides of a flag that hangs on the z axis; it waves as far as it ever will, which tells how much room it needs."""
    n, m = 12, 5
    x, z = np.meshgrid(np.linspace(0, long, n + 1), np.linspace(-high, 0, m + 1))
    y = 0.20 * long * np.sin(x / long * 2.2 * np.pi) * x / long
    faces = [(j * (n + 1) + i, j * (n + 1) + i + 1, (j + 1) * (n + 1) + i + 1, (j + 1) * (n + 1) + i) for j in range(m) for i in range(n)]
    p = np.stack([x, y, z], -1).reshape(-1, 3)
    g = Geo(p, faces, "plain:white") + Geo(p + (0, 0.004, 0), [f[::-1] for f in faces], "plain:white")
    g.m = [colour(*g.v[list(f)].mean(0)[[0, 2]] / (long, high)) for f in g.f]
    return g


def waves(x, z):
    """The town's: a red evening over three waves, the lowest one missing."""
    return "plain:coral" if z > -0.42 else "plain:white" if z > -0.62 else "plain:navy" if z > -0.82 else "plain:white"


@mark(far=False)
def flags():
    """A pole for each, with its cloth as a part of its own."""
    for i, (name, high, colour) in enumerate((("kestrum", 7.5, waves), ("swimmers", 5.0, lambda x, z: "plain:mustard" if (x < 0.5) == (z > -0.5) else "plain:teal"), ("fuel", 6.0, lambda x, z: "plain:coral" if x + z > -0.05 else "plain:cream"))):
        pole = stick((0, 0, -0.5), (0, 0, high), 0.045, "plain:white", 8) + lathe([(0, 0), (0.08, 0.05), (0.08, 0.10), (0, 0.16)], 8, "z", (0, 0, high), "plain:mustard") + box((0.4, 0.4, 0.3), (0, 0, 0.0), 0.02, "cast:stone")
        o = thing(f"flag {name}", pole.move(i * 4, 0), (i * 4, 0, 0), fine=0)
        top = (i * 4 + 0.05, 0, high - 0.15)
        thing(f"cloth {name}", cloth(1.8, 1.1, colour).move(*top), top, o, fine=0)


@mark(far=False)
def gull():
    """Looks to -y, wings out; each hangs on its shoulder."""
    body = [(0.0, -0.29), (0.052, -0.25), (0.058, -0.20), (0.048, -0.15), (0.10, -0.02), (0.075, 0.12), (0.0, 0.25)]
    g = lathe([(r, y) for r, y in body], 6, "y", (0, 0, 0), "plain:white") + lathe([(0.0, -0.35), (0.019, -0.27)], 4, "y", (0, 0, -0.01), "plain:mustard")
    g += Geo([(-0.035, 0.18, 0.01), (0.035, 0.18, 0.01), (0.10, 0.35, 0.012), (-0.10, 0.35, 0.012)], [(0, 1, 2, 3), (3, 2, 1, 0)], "plain:white")
    o = thing("gull", g, fine=0)
    for s, side in ((1, "l"), (-1, "r")):
        # Up to the wrist and down again, and broad: flat ones would be a line from wherever one stands.
        inner = [(s * 0.04, -0.13, 0.03), (s * 0.31, -0.20, 0.15), (s * 0.33, 0.07, 0.13), (s * 0.04, 0.12, 0.03)]
        outer = [(s * 0.31, -0.20, 0.15), (s * 0.66, -0.05, 0.07), (s * 0.68, 0.09, 0.06), (s * 0.33, 0.07, 0.13)]
        tip = [(s * 0.66, -0.05, 0.07), (s * 0.84, 0.12, 0.01), (s * 0.68, 0.09, 0.06)]
        w = Geo()
        for f, mat in ((inner, "plain:steel"), (outer, "plain:steel"), (tip, "plain:tar")):
            w += Geo(f, [tuple(range(len(f))), tuple(range(len(f)))[::-1]], mat)
        thing(f"wing {side}", w, (s * 0.04, 0, 0.03), o, fine=0)


if __name__ == "__main__":
    run()
