"""Who sits in the pews of The Pan when a race is on: one bay's people as one thing, in three kinds, so that no two bays beside
each other are alike.

    blender -b -P pan_crowd.py -- folder [--draft]

Writes pan_crowd.glb with a .low.glb. They look to -y, as the stand in pan_things.py does.
"""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from land_kit import *  # noqa: E402,F403
from land_kit import COLOURS, Prints, Sheet, begin_things, shade, thing, write_things  # noqa: E402,F401
import land_kit as kit  # noqa: E402
from pan_things import ROWS  # noqa: E402

CLOTHES = {n: COLOURS[n] for n in ("teal", "sky", "navy", "green", "coral", "red", "pink", "mustard", "cream", "white", "slate")}
TROUSERS = {n: COLOURS[n] for n in ("tar", "plank", "slate", "drift")}
SKINS = {f"skin {i}": c for i, c in enumerate(((0.93, 0.74, 0.60), (0.84, 0.62, 0.47), (0.62, 0.43, 0.31), (0.44, 0.30, 0.22)))}
HAIR = {"black": (0.14, 0.12, 0.11), "brown": (0.36, 0.24, 0.16), "fair": (0.78, 0.62, 0.38), "grey": (0.68, 0.66, 0.63), "straw": COLOURS["straw"]}


def tube(rings, mat, shut=True, sides=5):
    """Through ellipses of (height, half width, half depth, how far ahead); open below, where nobody looks."""
    a = 2 * np.pi * (np.arange(sides) + 0.5) / sides
    v = np.concatenate([np.stack([w * np.cos(a), d * np.sin(a) - ahead, np.full(sides, z)], 1) for z, w, d, ahead in rings])
    n = len(rings)
    faces = [(i * sides + j, i * sides + (j + 1) % sides, (i + 1) * sides + (j + 1) % sides, (i + 1) * sides + j) for i in range(n - 1) for j in range(sides)]
    return Geo(v, faces + ([tuple(range((n - 1) * sides, n * sides))] if shut else []), mat)


def limb(a, b, thick, mat):
    """Three-sided, without ends."""
    a, b = np.array(a, float), np.array(b, float)
    way = (b - a) / np.linalg.norm(b - a)
    side = np.cross(way, (0.3, 0.2, 0.9) if abs(way[2]) < 0.9 else (0, 1, 0))
    side /= np.linalg.norm(side)
    up = np.cross(way, side)
    ring = [thick * (math.cos(t) * side + math.sin(t) * up) for t in (0, 2.094, 4.189)]
    return Geo([a + r for r in ring] + [b + 0.8 * r for r in ring], [(0, 1, 4, 3), (1, 2, 5, 4), (2, 0, 3, 5)], mat)


def wedge(lower, upper, half, lower_half, depth, lean, mat):
    """Two sides that meet in front: all that one sees of somebody from the road."""
    v = [(-lower_half, 0, lower), (0, -depth, lower), (lower_half, 0, lower), (-half, -lean, upper), (0, -depth - lean, upper), (half, -lean, upper)]
    return Geo(v, [(0, 1, 4, 3), (1, 2, 5, 4)], mat)


def person(rng):
    """Sits on a pew whose seat is 47 cm high."""
    def one(of):
        return f"crowd/{list(of)[rng.integers(len(of))]}"

    shirt, trousers, skin, hair = one(CLOTHES), one(TROUSERS), one(SKINS), one(HAIR)
    size, lean, mood, hat = rng.uniform(0.92, 1.06), rng.uniform(-0.02, 0.14), rng.random(), rng.random() < 0.35
    top = lean + 0.03
    cap = "crowd/straw" if hat and mood < 0.6 else shirt if hat else hair
    if kit.LOW:
        g = wedge(0.48, 1.0, 0.15, 0.21, 0.14, lean, shirt) + wedge(1.0, 1.28, 0.12, 0.09, 0.09, 0, cap if hat else skin).move(0, -top, 0)
        return g.apply(np.eye(3) * size, (0, 0, 0.46 * (1 - size)))
    g = tube([(0.48, 0.18, 0.12, 0), (0.93, 0.22, 0.11, lean), (1.03, 0.07, 0.06, lean)], shirt, False)
    g += tube([(1.00, 0.05, 0.05, top), (1.10, 0.095, 0.10, top), (1.19, 0.095, 0.105, top)], skin, False)
    g += tube([(1.19, 0.17, 0.18, top), (1.28, 0.07, 0.08, top)] if hat else [(1.19, 0.10, 0.11, top), (1.28, 0.06, 0.07, top)], cap)
    g += Geo([(-0.19, -0.48, 0.56), (0.19, -0.48, 0.56), (0.19, -0.05, 0.60), (-0.19, -0.05, 0.60), (-0.17, -0.46, 0.05), (0.17, -0.46, 0.05)], [(0, 1, 2, 3), (4, 5, 1, 0)], trousers)
    if mood < 0.22:  # cheers
        g += join(*[limb((s * 0.19, -lean, 0.90), (s * 0.25, -lean - 0.12, 1.42), 0.055, shirt) for s in (-1, 1)])
    return g.apply(np.eye(3) * size, (0, 0, 0.46 * (1 - size)))


def bay(seed):
    """The same ones sit there from near and from far."""
    def build():
        g, rng = Geo(), np.random.default_rng(seed)
        for k in range(ROWS):
            for x in (-2.25, -1.65, -1.05, -0.5, 0.5, 1.05, 1.65, 2.25):
                own = np.random.default_rng(rng.integers(1 << 30))
                if rng.random() < 0.48:
                    g += person(own).move(x + own.uniform(-0.06, 0.06), 0.9 + 1.12 * k - 0.02, 0.7 + 0.52 * k)
        return g
    return build


def write(folder, low, draft):
    begin_things(low)
    colours = {**CLOTHES, **TROUSERS, **SKINS, **HAIR}
    p = Prints("crowd", 128, 0.8)
    for name, c in colours.items():
        p.add(name, Sheet(16, 16, c))
    p.finish()
    made = []
    for k, seed in enumerate((11, 12, 13)):
        o = thing(f"crowd {k + 1}", bay(seed)(), fine=0, kind="thing")
        # A single place on the picture, or colours would run into each other from afar.
        uv = o.data.uv_layers[0].data
        for face in o.data.polygons:
            middle = np.mean([uv[i].uv for i in face.loop_indices], 0)
            for i in face.loop_indices:
                uv[i].uv = middle
        o.location = (30.0 * k, 0, 0)
        made.append(o)
        print(o.name, triangle_count([o]))
    if not draft:
        shade(made, 0.5, 8 if low else 20)
    write_things(folder, "pan_crowd")


if __name__ == "__main__":
    write_both(write)
