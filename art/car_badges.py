"""The makers' badges, raised in metal and enamel: a seal for Halvorn, two leaves for Brumbel, spread wings for Quillon."""
import math

import numpy as np
import car_surface
from car_parts import fine
from shapes import Geo, join, steps_for

# Where the printed badge shows the colour of the maker's enamel, in pixels from its corner.
ENAMEL = {"HALVORN": (14, 14), "BRUMBEL": (44, 20), "QUILLON": (64, 24)}
H = [(-0.20, -0.24), (-0.07, -0.24), (-0.07, -0.06), (0.07, -0.06), (0.07, -0.24), (0.20, -0.24),
     (0.20, 0.24), (0.07, 0.24), (0.07, 0.07), (-0.07, 0.07), (-0.07, 0.24), (-0.20, 0.24)]
WING = [(0.05, -0.16), (0.16, -0.13), (0.19, -0.05), (0.29, -0.04), (0.31, 0.05), (0.42, 0.06), (0.60, 0.25), (0.30, 0.19), (0.05, 0.04)]


def emblem(width, metal="chrome"):
    """The badge of this car's maker; lies in the ground plane and is read from the front of the car."""
    return {"HALVORN": stamp, "BRUMBEL": leaves, "QUILLON": wings}[car_surface.MAKER](metal).scale(width, width, width)


def badge_on(skin, view, x, z, width, metal="chrome", push=0.0):
    """The same on the car's skin, seen from its `view`: front or back."""
    at, n = skin.at(view, x, z)
    across = {"front": (1, 0, 0), "back": (-1, 0, 0)}[view]
    up = np.cross(n, across)
    up /= np.linalg.norm(up)
    return emblem(width, metal).apply(np.column_stack([np.cross(up, n), up, n]), at + n * push)


def raised(outline, low, high, mat, slope=0.012):
    """Flat piece without a back, with edges that catch the light."""
    p = np.array(outline, float)
    if sum(a[0] * b[1] - b[0] * a[1] for a, b in zip(p, np.roll(p, -1, 0))) < 0:
        p = p[::-1]
    k, way = len(p), np.roll(p, -1, 0) - np.roll(p, 1, 0)
    inside = np.column_stack([-way[:, 1], way[:, 0]]) / np.linalg.norm(way, axis=1)[:, None]
    v = np.vstack([np.column_stack([p, np.full(k, low)]), np.column_stack([p + inside * slope, np.full(k, high)])])
    return Geo(v, [(i, (i + 1) % k, (i + 1) % k + k, i + k) for i in range(k)] + [tuple(range(k, 2 * k))], mat)


def enamel(g):
    """Coloured by a few pixels of the printed badge; from a single point, the file would keep no places at all."""
    x, y, *_ = car_surface.PLACES["badge car"]
    middle = np.array(ENAMEL[car_surface.MAKER]) + (x + 0.5, y + 0.5)
    for i, f in enumerate(g.f):
        at = (middle + np.sign(g.v[list(f), :2])) / car_surface.SHEET
        g.uv[i] = at * (1, -1) + (0, 1)
    return g


def ring(r, count, notch=1.0):
    return [(r * q * math.cos(a), r * q * math.sin(a)) for a, q in zip(np.arange(count) * 2 * math.pi / count, [1, notch] * count)]


def stamp(metal):
    g = raised(ring(0.5, 36 if fine() else 12, 0.93), -0.06, 0.07, metal, 0.03)
    g += enamel(raised(ring(0.375, steps_for(20, 8)), 0.069, 0.075, "sheet", 0))
    return g + raised(H, 0.074, 0.115, metal)


def leaves(metal):
    t = np.linspace(0, math.pi, 8 if fine() else 4)

    def leaf(size, low, high, mat):
        """Pointed at both ends, standing on its stalk."""
        half = [(0.125 * math.sin(a)**1.15, 0.29 * (1 - math.cos(a))) for a in t]
        p = np.array(half + [(-x, y) for x, y in half[-2:0:-1]])
        return raised((p - (0, 0.29)) * size + (0, 0.29), low, high, mat, 0.02 * (mat == metal))

    g = Geo()
    for way in (1, -1):
        one = leaf((1, 1), -0.06, 0.07, metal) + enamel(leaf((0.66, 0.74), 0.071, 0.085, "sheet"))
        g += one.turn("z", -46 * way).move(0.015 * way, -0.17)
    return g + raised([(-0.03, -0.30), (0.03, -0.30), (0.03, -0.14), (-0.03, -0.14)], -0.06, 0.07, metal)


def wings(metal):
    right = raised(WING, -0.04, 0.05, metal, 0.014)
    body = [(0, -0.26), (0.055, -0.02), (0, 0.14), (-0.055, -0.02)]
    return join(right, right.mirror(), raised([(x * 1.6, y * 1.2) for x, y in body], -0.04, 0.06, metal), enamel(raised(body, 0.061, 0.075, "sheet", 0.01))).scale(0.84, 0.84)
