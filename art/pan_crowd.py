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


def person(rng, stands):
    """On a pew whose seat is 47 cm high, or before it."""
    def one(of):
        return f"crowd/{list(of)[rng.integers(len(of))]}"

    shirt, trousers, skin, hair = one(CLOTHES), one(TROUSERS), one(SKINS), one(HAIR)
    size, lean, mood, hat, sleeves = rng.uniform(0.94, 1.06), 0 if stands else rng.uniform(0, 0.12), rng.random(), rng.random() < 0.3, rng.random() < 0.4
    hip, arm = 0.86 if stands else 0.48, shirt if sleeves else skin
    cap = ("crowd/straw", "crowd/white", "crowd/red")[rng.integers(3)] if hat else hair
    # Elbow and hand of one arm.
    cheers, claps, rests = ((0.32, 0.06, 0.66), (0.22, 0.12, 1.00)), ((0.26, 0.12, 0.28), (0.03, 0.32, 0.42)), ((0.25, 0.10, 0.22), (0.10, 0.30, 0.13))
    both = (cheers, cheers) if stands and mood < 0.6 else (cheers, rests) if stands else (claps, claps) if mood < 0.4 else (rests, rests)
    if kit.LOW:
        g = wedge(0, 0.44, 0.21, 0.15, 0.11, lean, shirt) + wedge(0.44, 0.55, 0.06, 0.21, 0.11, 0, shirt).move(0, -lean, 0)
        g += wedge(0.56, 0.80, 0.10, 0.085, 0.10, 0, skin).move(0, -lean - 0.02, 0)
        g += upright(0.60, 0.92, 0.08, 0.14, -lean + 0.01, hair) + (upright(0.78, 0.92, 0.09, 0.19, -lean - 0.14, cap) if hat else Geo())
        for side, (elbow, hand) in zip((-1, 1), both):
            if hand[2] > 0.5:
                g += upright(0.42, 1.0, 0.05, 0.05, -lean - 0.05, arm).turn("y", 9 * side).move(0.17 * side, 0, 0)
    else:
        g = tube([(0, 0.15, 0.11, 0), (0.38, 0.20, 0.12, lean), (0.50, 0.17, 0.10, lean), (0.57, 0.06, 0.06, lean)], shirt, False, 6)
        g += tube([(0.54, 0.05, 0.05, lean), (0.62, 0.08, 0.09, lean + 0.02), (0.72, 0.10, 0.105, lean + 0.02), (0.82, 0.09, 0.10, lean + 0.02)], skin, True, 6)
        g += tube([(0.60, 0.10, 0.09, lean - 0.035), (0.82, 0.115, 0.115, lean), (0.91, 0.06, 0.07, lean)], hair, True, 6)
        if hat:
            g += tube([(0.805, 0.19, 0.20, lean + 0.03), (0.82, 0.13, 0.13, lean), (0.93, 0.10, 0.10, lean)], cap, True, 6)
        for side, (elbow, hand) in zip((-1, 1), both):
            shoulder, bend, end = ((side * x, -lean - y, z) for x, y, z in ((0.19, 0, 0.46), elbow, hand))
            g += limb(shoulder, bend, 0.055, shirt) + limb(bend, end, 0.045, arm)
    g = g.move(0, 0, hip)
    if stands:
        g += upright(0, 0.88, 0.15, 0.11, -0.09, trousers)
        return g.apply(np.eye(3) * size, (0, -0.32, 0))
    g += Geo([(-0.17, -0.48, 0.56), (0.17, -0.48, 0.56), (0.17, -0.05, 0.60), (-0.17, -0.05, 0.60), (-0.15, -0.46, 0.05), (0.15, -0.46, 0.05)], [(0, 1, 2, 3), (4, 5, 1, 0)], trousers)
    return g.apply(np.eye(3) * size, (0, 0, 0.46 * (1 - size)))


def upright(lower, upper, upper_half, lower_half, y, mat):
    """A single face, seen from the road."""
    return Geo([(-lower_half, y, lower), (lower_half, y, lower), (upper_half, y, upper), (-upper_half, y, upper)], [(0, 1, 2, 3)], mat)


def bay(seed):
    """Those who sit, and those who jump up. The same ones from near and from far."""
    sit, jump, rng = Geo(), Geo(), np.random.default_rng(seed)
    for k in range(ROWS):
        for x in (-2.25, -1.65, -1.05, -0.5, 0.5, 1.05, 1.65, 2.25):
            own = np.random.default_rng(rng.integers(1 << 30))
            if rng.random() >= 0.48:
                continue
            stands = own.random() < 0.4
            one = person(own, stands).move(x + own.uniform(-0.06, 0.06), 0.9 + 1.12 * k - 0.02, 0.7 + 0.52 * k)
            sit, jump = (sit, jump + one) if stands else (sit + one, jump)
    return sit, jump


def write(folder, low, draft):
    begin_things(low)
    colours = {**CLOTHES, **TROUSERS, **SKINS, **HAIR}
    p = Prints("crowd", 128, 0.8)
    for name, c in colours.items():
        p.add(name, Sheet(16, 16, c))
    p.finish()
    made = []
    for k, seed in enumerate((11, 12, 13)):
        for what, people in zip(("sits", "jumps"), bay(seed)):
            o = thing(f"crowd {k + 1} {what}", people, fine=0, kind="thing")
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
