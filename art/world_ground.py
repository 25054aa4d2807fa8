"""The ground of Old Harbor: streets with kerbs, pavements, squares, the dry basin with its walls, and the hills beyond.

    blender -b -P world_ground.py -- folder

Writes town_ground.glb, town_ground.tint.jpg and town_ground.weights.png. All of it is one sheet; wheels and feet meet what is seen.
"""
import math
import os
import sys
from collections import Counter
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from artkit import *  # noqa: E402,F403
import artkit  # noqa: E402
import world_plan as plan  # noqa: E402
from land_kit import drawn  # noqa: E402
from land_map import noise, smooth  # noqa: E402
from land_terrain import cracks, save_jpeg, to_space, write_png  # noqa: E402
from world_plan import EAST, GUTTER, KERB, MIDDLES, NORTH, PAVE, SOUTH, STEP, STREETS, WEST, kerb, town_height  # noqa: E402

TILE = 110.0
SURFACE = {"road": "asphalt", "pavement": "concrete", "paving": "concrete", "ground": "grass", "bed": "sand", "wall": "concrete"}
LANE = (14.0, 25.0)  # what the picture of a street covers, across and along
MOUTH = 1.5  # so far beyond the edge of a street those that end there have their own picture
# Where along a street its picture is moved, and how far: so it ends at another street between two lines of its middle, not within one.
MOVED = {"ring": ((0,), (0,)), "market": ((2, 25), (2.1, 0)), "lane": ((8.5, 25, 250, 277.5), (-1.5, 0, 0, 1.6))}


def kerb_lines():
    """Closed lines along every kerb, with more points where they bend: rows of (east, north)."""
    step = 2.0
    e, n = np.arange(20, 861, step), np.arange(20, 801, step)
    rough = kerb(*np.meshgrid(e[::4], n[::4]))
    near = np.repeat(np.repeat(np.abs(rough) < 14, 4, 0), 4, 1)[:len(n), :len(e)]
    gx, gy = np.meshgrid(e, n)
    f = np.where(near, 0, 99.0)
    f[near] = kerb(gx[near], gy[near])
    f = np.where(near, f, np.repeat(np.repeat(rough, 4, 0), 4, 1)[:len(n), :len(e)])
    ends = {}
    road = (f < 0).astype(int)
    for j, i in zip(*np.nonzero(np.ptp(np.stack([road[:-1, :-1], road[1:, :-1], road[:-1, 1:], road[1:, 1:]]), 0))):
        corners = [(j, i), (j, i + 1), (j + 1, i + 1), (j + 1, i)]
        cut = []
        for a, b in zip(corners, corners[1:] + corners[:1]):
            if (f[a] < 0) != (f[b] < 0):
                cut.append((min(a, b), max(a, b)))
        for a, b in zip(cut[::2], cut[1::2]):
            ends.setdefault(a, []).append(b)
            ends.setdefault(b, []).append(a)
    lines = []
    while ends:
        at = first = next(iter(ends))
        loop = [first]
        while True:
            after = [q for q in ends.pop(at) if q in ends]
            if not after:
                break
            at = after[0]
            loop.append(at)
        p = []
        for a, b in loop:
            t = f[a] / (f[a] - f[b])
            p.append((e[a[1]] + t * (e[b[1]] - e[a[1]]), n[a[0]] + t * (n[b[0]] - n[a[0]])))
        line = plan.Line(onto(np.array(p), 0.0), True)
        lines.append(sparse(onto(line.p, 0.0)))
    return lines


def ways_out(p):
    """At each point the direction away from the asphalt."""
    d = 0.05
    g = np.stack([kerb(p[:, 0] + d, p[:, 1]) - kerb(p[:, 0] - d, p[:, 1]), kerb(p[:, 0], p[:, 1] + d) - kerb(p[:, 0], p[:, 1] - d)], 1) / (2 * d)
    return g / np.maximum(np.linalg.norm(g, axis=1, keepdims=True), 1e-6)


def onto(p, level, way=None):
    """Moves points until they are so far from the kerb."""
    way = ways_out(p) if way is None else way
    for _ in range(4):
        p = p + way * (level - kerb(*p.T))[:, None]
    return p


def sparse(p, longest=5.0, off=0.012):
    """Leaves out points as long as the line stays where it is."""
    keep, i, n = [0], 0, len(p)
    while i < n:
        j = i + 1
        while j < n:
            a, b = p[i], p[(j + 1) % n]
            d = b - a
            long = np.linalg.norm(d)
            m = p[i + 1:j + 1] - a
            if long > longest or np.abs(m[:, 0] * d[1] - m[:, 1] * d[0]).max() > off * long:
                break
            j += 1
        i = j
        if i < n:
            keep.append(i)
    return p[keep]


class Sheet3:
    """Collects faces for each tile and kind of surface."""

    def __init__(self, corner=(WEST, SOUTH), tile=TILE, surfaces=SURFACE):
        self.parts, self.corner, self.tile, self.surfaces = {}, corner, tile, surfaces

    def add(self, kind, points, mat, uv, normals):
        """Points as (east, north, height), counter-clockwise for whoever sees them. Without normals they follow the faces."""
        p = np.array(points, float)
        e, n = p[:, :2].mean(0)
        key = kind, int((e - self.corner[0]) // self.tile), int((n - self.corner[1]) // self.tile)
        self.parts.setdefault(key, []).append((to_space(*p.T), mat, uv, normals))

    def build(self):
        total = 0
        for (kind, i, j), faces in sorted(self.parts.items()):
            v = np.concatenate([f[0] for f in faces])
            size = [len(f[0]) for f in faces]
            start = np.concatenate([[0], np.cumsum(size)[:-1]])
            g = Geo(v, [range(a, a + s) for a, s in zip(start, size)])
            g.m, g.n = [f[1] for f in faces], [f[3] for f in faces]
            g.uv = {k: f[2] for k, f in enumerate(faces)}
            g = welded(g)
            pivot = to_space(self.corner[0] + (i + 0.5) * self.tile, self.corner[1] + (j + 0.5) * self.tile, 0)
            notes = {"kind": "solid mesh", "surface": self.surfaces[kind]} if kind in self.surfaces else {"kind": kind}
            o = part(f"{kind} {i} {j}", g, tuple(pivot), **notes)
            total += triangle_count([o])
        print("ground triangles", total)


def welded(g):
    """Joins corners that are alike, so that the physics knows neighbours."""
    _, first, to = np.unique(np.round(g.v, 4), axis=0, return_index=True, return_inverse=True)
    g.v = g.v[first]
    g.f = [tuple(int(to[i]) for i in f) for f in g.f]
    # One face with a corner twice, and the export gives all others of the mesh wrong normals.
    for k, f in enumerate(g.f):
        keep = [i for i, corner in enumerate(f) if corner != f[i - 1]]
        if 2 < len(keep) < len(f):
            g.f[k], g.uv[k] = tuple(f[i] for i in keep), g.uv[k][keep]
            if g.n[k] is not None:
                g.n[k] = g.n[k][keep]
    return g


UP = np.array((0, 0, 1.0))


def slope(e, n, height):
    """Normals of a height, in the scripts' space."""
    d = 0.5
    return unit(np.stack([(height(e + d, n) - height(e - d, n)) / (2 * d), (height(e, n + d) - height(e, n - d)) / (2 * d), np.ones(np.shape(e))], -1))


def lay_kerbs(sheet, lines):
    """Gutter, kerb and pavement, as strips along each line."""
    for p in lines:
        way = ways_out(p)
        rows = [onto(p, level, way) for level in (-GUTTER, 0, KERB, PAVE)]
        rows = [rows[0], rows[1], rows[1], rows[2], rows[3]]
        z = [town_height(*q.T) - (STEP if k < 2 else 0) for k, q in enumerate(rows)]
        n = len(p)
        far = np.concatenate([[0], np.cumsum(np.linalg.norm(np.roll(p, -1, 0) - p, axis=1))])
        flat = [slope(*q.T, town_height) for q in rows]
        # Where the asphalt lies inside the line, the way out is to the right.
        inside_road = np.cross(p[1] - p[0], way[0]) < 0
        for i in range(n):
            k = (i + 1) % n
            for r, (kind, mat, size, across) in enumerate((("road", "town_setts", 2.0, (0, GUTTER)), ("pavement", "town_kerb", 2.0, (0, STEP)), ("pavement", "town_kerb", 2.0, (STEP, STEP + KERB)), ("pavement", "town_slabs", 2.4, (0, PAVE - KERB)))):
                a, b = rows[r], rows[r + 1]
                q = [(*a[i], z[r][i]), (*a[k], z[r][k]), (*b[k], z[r + 1][k]), (*b[i], z[r + 1][i])]
                uv = np.array([(far[i], across[0]), (far[i + 1], across[0]), (far[i + 1], across[1]), (far[i], across[1])]) / size
                nn = np.array([flat[r][i], flat[r][k], flat[r + 1][k], flat[r + 1][i]])
                if r == 1:
                    back = -np.array([*way[i], 0]) * (-1, -1, 1)
                    nn = np.tile(unit(back), (4, 1))
                if inside_road:
                    q, uv, nn = q[::-1], uv[::-1], nn[::-1]
                sheet.add(kind, q, mat, uv, nn)


def triangles(loops, extra, lines=()):
    """Triangles between points that keep to the given closed and open lines."""
    from mathutils import Vector
    from mathutils.geometry import delaunay_2d_cdt

    verts, edges = [], []
    for p, closed in [(q, True) for q in loops] + [(q, False) for q in lines]:
        start, n = len(verts), len(p)
        verts += [Vector((float(x), float(y))) for x, y in p]
        edges += [(start + i, start + (i + 1) % n) for i in range(n if closed else n - 1)]
    verts += [Vector((float(x), float(y))) for x, y in extra]
    v, _, f, *_ = delaunay_2d_cdt(verts, edges, [], 0, 1e-4)
    v, f = np.array([tuple(p) for p in v]), np.array([t for t in f])
    a, b, c = v[f[:, 0]], v[f[:, 1]], v[f[:, 2]]
    area = (b[:, 0] - a[:, 0]) * (c[:, 1] - a[:, 1]) - (b[:, 1] - a[:, 1]) * (c[:, 0] - a[:, 0])
    f[area < 0] = f[area < 0][:, ::-1]
    return v, f[np.abs(area) > 1e-5]


def on_picture(name, p):
    """Metres along and across the picture of a street, to the left of its middle."""
    line = MIDDLES[name]
    near = np.array([np.argmin(np.hypot(*(line.p - q).T)) for q in p[:, :2]], int)
    q, d = line.at(line.s[near])
    r = p[:, :2] - q
    far = line.s[near] + (r * d).sum(1)
    # Where a street widens towards another one, the rim of its picture widens too.
    return far + np.interp(far, *MOVED[name]), np.clip(d[:, 0] * r[:, 1] - d[:, 1] * r[:, 0], 0.05 - LANE[0] / 2, LANE[0] / 2 - 0.05)


def mouths(p):
    """Where streets meet, the wider one goes straight on: below 0 on the ring, and of what is left, on Market Street."""
    ring, market, lane = (plan.from_street(line, name, *p[:, :2].T) for name, line in STREETS.items())
    return ring - MOUTH, np.minimum(market - MOUTH, 50 - lane)


def parted(p, f, level, own=None, name=None):
    """Cuts triangles where a level, given at each corner, is 0. The ground stays as high as it was; neighbours get the new corners too."""
    own = np.zeros(len(f)) if own is None else own
    level = np.where(np.abs(level) < 0.15, 0, level)
    cuts, more = {}, []
    for t in f if name is None else f[own == name]:
        for a, b in zip(t.tolist(), np.roll(t, -1).tolist()):
            if (min(a, b), max(a, b)) not in cuts and level[a] * level[b] < 0 and abs(level[a] - level[b]) < LANE[1] / 2:
                cuts[min(a, b), max(a, b)] = len(p) + len(more)
                more.append(p[a] + (p[b] - p[a]) * level[a] / (level[a] - level[b]))
    faces, owners = [], []
    for t, who in zip(f.tolist(), own):
        new = [cuts.get((min(a, b), max(a, b))) for a, b in zip(t, t[1:] + t[:1])]
        k = next((i for i in range(3) if new[i] is None and new[i - 1] is not None), 0)
        (a, b, c), (_, bc, ca) = t[k:] + t[:k], new[k:] + new[:k]
        pieces = [t] if ca is None else [(a, b, ca), (b, c, ca)] if bc is None else [(a, b, bc), (a, bc, ca), (bc, c, ca)]
        faces += pieces
        owners += [who] * len(pieces)
    return np.vstack([p, *more]), np.array(faces), np.array(owners)


def lay_asphalt(sheet, lines):
    rims = [onto(p, -GUTTER, ways_out(p)) for p in lines]
    extra, ends = [], []
    for name, line in MIDDLES.items():
        for s in np.arange(0.0, line.length - 2, 5.0):
            p, d = (a[0] for a in line.at(s))
            side = np.array((-d[1], d[0]))
            if s % LANE[1] == 0:  # here the picture of the street begins anew
                ends.append(np.array([p + side * off for off in (-8.5, -3.4, 0, 3.4, 8.5)]))
            else:
                extra += [p + side * off for off in (-3.4, 0, 3.4)]
    extra = np.array(extra)
    v, f = triangles(rims, extra[kerb(*extra.T) < -1.4], [p for p in ends if kerb(*p[1:4].T).max() < -1.4 and kerb(*p[::4].T).min() > 0])
    mid = v[f].mean(1)
    f = f[kerb(*mid.T) < -GUTTER]
    pave(sheet, np.column_stack([v, town_height(*v.T) - STEP, slope(*v.T, town_height)]), f)


def pave(sheet, p, f):
    """Lays the pictures of the streets onto triangles between points of (east, north, height and normal)."""
    for k in range(2):
        p, f, _ = parted(p, f, mouths(p)[k])
    first, second = mouths(p[f].mean(1))
    own = np.where(first < 0, "ring", np.where(second < 0, "market", "lane"))
    # Each length of the picture ends straight, also where no line from kerb to kerb does it.
    for name in MIDDLES:
        p, f, own = parted(p, f, (on_picture(name, p)[0] + LANE[1] / 2) % LANE[1] - LANE[1] / 2, own, name)
    for name, line in MIDDLES.items():
        far, left = on_picture(name, p)
        for t in f[own == name]:
            s = far[t]
            if np.ptp(s) > 100:  # where the ring begins again
                s = np.where(s < 100, s + line.length, s)
            turned = -1 if s.mean() // LANE[1] % 2 else 1  # every second time it is its own mirror image
            sheet.add("road", p[t, :3], "town_lane", np.stack([turned * left[t] / LANE[0] + 0.5, s / LANE[1]], 1), p[t, 3:])


def lay_blocks(sheet, lines):
    """Everything between the streets, each region at its own height, with walls where they meet."""
    rims = [onto(p, PAVE, ways_out(p)) for p in lines]
    box = lambda b: [(b[0], b[2]), (b[1], b[2]), (b[1], b[3]), (b[0], b[3])]  # noqa: E731

    def fine(p, step=6.0):
        out = []
        for a, b in zip(np.array(p, float), np.roll(np.array(p, float), -1, 0)):
            k = max(1, round(np.linalg.norm(b - a) / step))
            out += [a + (b - a) * t for t in np.arange(k) / k]
        return np.array(out)

    def with_gate(p):
        """Corners where the steps arrive, so that no parapet bars them."""
        return [p[0], (plan.STEPS - 4.4, p[0][1]), (plan.STEPS + 4.4, p[0][1]), *p[1:]]

    loops = rims + [fine(plan.BASIN), fine(box(plan.RAMP), 7.0), fine(with_gate(box(plan.CHURCHYARD))), fine(box(plan.HALL_SQUARE)), fine(box(plan.SLIP), 9.0), *[fine(box(b)) for b in plan.PAVED], fine([(WEST, SOUTH), (EAST, SOUTH), (EAST, NORTH), (WEST, NORTH)], 20.0)]
    open_ = [np.column_stack([np.arange(WEST, EAST + 1, 10.0), np.full(int((EAST - WEST) // 10) + 1, plan.SEA_WALL)]), np.column_stack([np.linspace(80, 500, 85), np.full(85, plan.TERRACE)])]
    rng = np.random.default_rng(3)
    grid = np.stack(np.meshgrid(np.arange(WEST + 8, EAST, 13.0), np.arange(SOUTH + 8, NORTH, 13.0)), -1).reshape(-1, 2)
    grid = grid + rng.uniform(-3, 3, grid.shape)
    flat = plan.within(*grid.T, (90, 490, 70, 300)) & (rng.random(len(grid)) < 0.5)
    out = np.maximum(np.maximum(20 - grid[:, 0], grid[:, 0] - 880), np.maximum(20 - grid[:, 1], grid[:, 1] - 810)) > 0
    grid = grid[~flat & ~(out & (rng.random(len(grid)) < 0.55)) & (kerb(*grid.T) > PAVE + 2.5)]
    v, f = triangles(loops, grid, open_)
    mid = v[f].mean(1)
    what = np.where(kerb(*mid.T) < PAVE, "street", plan.regions(*mid.T))
    heights = {**plan.HEIGHTS, "street": town_height}
    z = {name: fn(*v.T) for name, fn in heights.items()}
    nn = {name: slope(*v.T, fn) for name, fn in heights.items() if name != "street"}
    looks = {"harbor": ("paving", "town_cobbles", 3.0), "square": ("paving", "town_slabs", 2.4), "churchyard": ("paving", "town_slabs", 2.4), "paved": ("paving", "town_slabs", 2.4), "ramp": ("paving", "town_cobbles", 3.0), "slip": ("paving", "town_cobbles", 3.0), "land": ("ground", "town ground", 0), "basin": ("bed", "town ground", 0), "lake": ("bed", "town ground", 0)}
    size = np.array((EAST - WEST, NORTH - SOUTH))
    for t, region in zip(f, what):
        if region == "street":
            continue
        kind, mat, metres = looks[region]
        uv = v[t] / metres if metres else (v[t] - (WEST, SOUTH)) / size
        sheet.add(kind, np.column_stack([v[t], z[region][t]]), mat, uv, nn[region][t])
    sides = {}
    for t, region in zip(f, what):
        for a, b in zip(t, np.roll(t, -1)):
            sides[int(a), int(b)] = region
    drops = []
    for (a, b), region in sides.items():
        other = sides.get((b, a))
        if other is None or other == region:
            continue
        low, high = z[region][[a, b]], z[other][[a, b]]
        if (high - low).max() < 0.015 or (high - low).mean() < 0:
            continue
        # The lower side lies to the left of a to b, and sees the wall.
        d = v[b] - v[a]
        long = np.linalg.norm(d)
        u = float(v[a] @ d / long)
        q = [(*v[b], low[1]), (*v[a], low[0]), (*v[a], max(high[0], low[0])), (*v[b], max(high[1], low[1]))]
        uv = np.array([(u + long, low[1]), (u, low[0]), (u, high[0]), (u + long, high[1])]) / 3.2
        out = np.array((-d[1], d[0], 0)) / long * (-1, -1, 1)
        sheet.add("wall", q, "town_wall", uv, np.tile(out, (4, 1)))
        drops.append((v[a], v[b], low, high, region, other))
    return drops


def lay_edges(sheet, drops):
    """Coping on the quays, and parapets where somebody could fall off a street."""

    def bar(a, b, za, zb, half, tall, mat, size, shift=0.0, lift=0.0, ends=(False, False)):
        d = (b - a) / np.linalg.norm(b - a)
        side = np.array((-d[1], d[0]))
        a, b = a - d * 0.02 + side * shift, b + d * 0.02 + side * shift
        u = np.array((0, np.linalg.norm(b - a)))
        l, r = side * half, -side * half
        za, zb = za + lift, zb + lift
        for p, q, z0, z1 in ((r, l, tall, tall), (l, l, tall, 0), (r, r, 0, tall)):
            face = [(*(a + p), za + z0), (*(b + p), zb + z0), (*(b + q), zb + z1), (*(a + q), za + z1)]
            uv = np.array([(u[0], 0), (u[1], 0), (u[1], 2 * half if p is not q else tall), (u[0], 2 * half if p is not q else tall)]) / size
            sheet.add("wall", face, mat, uv, None)
        for is_end, at, z, p, q in ((ends[0], a, za, l, r), (ends[1], b, zb, r, l)):
            if is_end:
                face = [(*(at + p), z), (*(at + q), z), (*(at + q), z + tall), (*(at + p), z + tall)]
                uv = np.array([(0, 0), (2 * half, 0), (2 * half, tall), (0, tall)]) / size
                sheet.add("wall", face, mat, uv, None)

    def is_parapet(a, b, low, high, region, other):
        return (high - low).max() > 0.7 and region != "ramp" and other != "ramp" and not (region == "basin" and other == "harbor") and not (other == "churchyard" and max(abs(a[0] - plan.STEPS), abs(b[0] - plan.STEPS)) < 4.5)

    corner = lambda p: tuple(np.round(p, 2))  # noqa: E731
    parapets = [drop for drop in drops if is_parapet(*drop)]
    meet = Counter(corner(p) for a, b, *_ in parapets for p in (a, b))
    for a, b, low, high, region, other in drops:
        if region in ("basin", "ramp") and other == "harbor":
            bar(a, b, high[0], high[1], 0.32, 0.14, "town_kerb", 2.0, -0.30)
    for a, b, _, high, *_ in parapets:
        ends = [meet[corner(p)] == 1 for p in (a, b)]
        bar(a, b, high[0], high[1], 0.19, 0.82, "town_wall", 3.2, -0.20, ends=ends)
        bar(a, b, high[0], high[1], 0.25, 0.12, "town_kerb", 2.0, -0.20, 0.82, ends)


def marks(sheet):
    """Crossings and stop lines; what is painted lies a hair above the asphalt."""

    def stripe(line, at, off, long, wide, mat="town_paint"):
        p, d = (a[0] for a in line.at(at))
        side = np.array((-d[1], d[0]))
        c = p + side * off
        q = np.array([c - d * long / 2 - side * wide / 2, c + d * long / 2 - side * wide / 2, c + d * long / 2 + side * wide / 2, c - d * long / 2 + side * wide / 2])
        z = town_height(*q.T) - STEP + 0.008
        sheet.add("paint", np.column_stack([q, z]), mat, q / 2.0, np.tile(UP, (4, 1)))

    ring, market, lane = (MIDDLES[n] for n in ("ring", "market", "lane"))
    crossings = [(ring, ring.near(80, 508), 5.6), (ring, ring.near(80, 360), 5.6), (ring, ring.near(80, 318), 5.6), (ring, ring.near(800, 318), 5.6), (ring, ring.near(800, 362), 5.6), (ring, ring.near(480, 60), 6.6),
                 (ring, ring.near(524, 60), 6.6), (ring, ring.near(600, 742), 5.6), (ring, ring.near(300, 60), 6.6), (market, market.near(478, 340), 4.8), (market, market.near(524, 340), 4.8), (market, market.near(250, 340), 4.8), (market, market.near(660, 340), 4.8), (market, 24, 4.8), (market, market.length - 24, 4.8),
                 (lane, 27, 4.6), (lane, lane.length - 23, 4.6)]
    for line, at, half in crossings:
        for off in np.arange(-half + 0.45, half, 1.05):
            stripe(line, at, off, 3.2, 0.52)
    for e in (120, 522):  # a quarter of a mile, of which the mayor knows nothing
        stripe(ring, ring.near(e, 60), 0, 0.45, 13.0)
    for row in range(3):  # where rounds begin and end
        for k in range(18):
            if (row + k) % 2:
                stripe(ring, ring.near(140, 60) + 0.7 * row, -5.95 + 0.7 * k, 0.7, 0.7)
    for e0, count, n in ((96.5, 10, 79.0), (328.5, 15, 272.0)):  # places for cars
        for k in range(count):
            x = e0 + 3.05 * k
            q = np.array([(x - 0.06, n - 2.6), (x + 0.06, n - 2.6), (x + 0.06, n + 2.6), (x - 0.06, n + 2.6)])
            sheet.add("paint", np.column_stack([q, np.full(4, 0.01)]), "town_paint", q / 2.0, np.tile(UP, (4, 1)))
    for a, b in (((132, 82.4), (442, 82.4)), ((132, 88.4), (442, 88.4)), ((307, 172), (307, 248)), ((313, 172), (313, 248))):  # what the cranes run on
        a, b = np.array(a, float), np.array(b, float)
        d = (b - a) / np.linalg.norm(b - a)
        side = np.array((-d[1], d[0])) * 0.05
        for s in np.arange(0, np.linalg.norm(b - a), 10.0):
            p, q = a + d * s, a + d * min(s + 10, np.linalg.norm(b - a))
            sheet.add("paint", np.column_stack([[p - side, q - side, q + side, p + side], np.full(4, 0.012)]), "metal_dark", np.zeros((4, 2)), np.tile(UP, (4, 1)))
    for line, at, side in ((market, 20.5, 1), (market, market.length - 20.5, -1), (lane, 23.5, 1), (lane, lane.length - 19.5, -1)):
        stripe(line, at, side * 2.5, 0.35, 4.6)


# --------------------------------------------------------------------------
# Pictures


def surfaces_of_streets():
    """Kerbs, walls and paint; what wheels and feet meet is in surfaces.py."""
    n = 512
    y, x = np.mgrid[0:n, 0:n] / n
    fine, mid, big = cloud(n, 0.45, 91), cloud(n, 1.2, 92), cloud(n, 1.9, 93)
    paint = np.clip((0.74 - mid - 0.3 * (fine - 0.5)) / 0.16, 0.1, 1)[..., None]
    textured("town_paint", np.array((0.90, 0.87, 0.79)) * paint + 0.30 * (1 - paint), 0.8, 2.0)

    def stones(rows, cols, seed, gap, shift=0.5, rough=0.03):
        r = np.floor(y * rows)
        u = x * cols + shift * (r % 2) + rough * (mid - 0.5) * cols
        tone = np.random.default_rng(seed).uniform(-0.09, 0.09, (rows, cols))[r.astype(int), (np.floor(u) % cols).astype(int)]
        edge = np.minimum(np.minimum(u % 1, 1 - u % 1) / cols, np.minimum(y * rows % 1, 1 - y * rows % 1) / rows)
        return tone, smooth(edge + 0.004 * (fine - 0.5), gap * 0.4, gap)

    tone, lit = stones(4, 2, 8, 0.005, 0.0, 0.0)
    textured("town_kerb", ((0.68 + 0.5 * tone + 0.12 * (fine - 0.5) + 0.10 * (mid - 0.5)) * (0.70 + 0.30 * lit))[..., None] * np.array((1.0, 0.955, 0.89)), 0.8, 2.0)
    a = drawn("stone")
    low = smooth(cloud(len(a), 1.3, 98, 0.2), 0.5, 0.8)[..., None]
    textured("town_wall", a * np.array((0.80, 0.735, 0.64)) * (1 - 0.22 * low), 0.85, 3.2)


def map_pictures(folder):
    """Colours and sorts of ground for the whole map."""
    w, h = int(EAST - WEST), int(NORTH - SOUTH)
    e, n = np.meshgrid(np.arange(w) + WEST + 0.5, np.arange(h) + SOUTH + 0.5)
    what = plan.regions(e, n)
    rough = kerb(*np.meshgrid(np.arange(WEST, EAST, 4.0) + 2, np.arange(SOUTH, NORTH, 4.0) + 2))
    street = np.repeat(np.repeat(rough, 4, 0), 4, 1)[:h, :w]
    near, far, fine = noise(e, n, 60, 51, 1.2), noise(e, n, 330, 52, 1.7), noise(e, n, 21, 53, 1.0)
    bed = (what == "basin") | (what == "lake")
    land = ~bed
    in_town = (e > 30) & (e < 850) & (n > 40) & (n < 790)
    yard = land * smooth(16 - street + 7 * near, 0, 6) * (1 - 0.75 * smooth(n, 690, 712))  # trodden and dusty behind the houses, gardens on the hill
    lawn = land * (1 - smooth(street + 5 * near + 2 * fine, 6, 13))  # before the doors somebody waters it
    yard *= 1 - 0.9 * lawn
    pave = land * (n < 58) + 0.0
    dirt = np.clip(0.85 * yard + 0.5 * smooth(near + far, 0.15, 0.4) * land * in_town, 0, 1) * (1 - pave)
    grass = land * (1 - dirt) * (1 - pave) * (1 - 0.4 * smooth(far + 0.5 * near, 0.25, 0.5))

    def colour(*c):
        return np.array(c, float)

    sand = colour(0.870, 0.785, 0.655)
    a = np.zeros((h, w, 3)) + sand
    k = (plan.bed_height(e, n) + 0.9 * noise(e, n, 260, 13)) / 0.5
    tide = np.exp(-((k - np.floor(k) - 0.42) / 0.12)**2) * (0.4 + 0.8 * np.clip(near + 0.5, 0, 1))
    a *= 1 - 0.22 * tide[..., None] * colour(0.75, 0.90, 1.25)
    plates = cracks(e + 2.5 * near, n + 2.5 * fine, 8.0)
    a *= 1 - 0.20 * plates[..., None]
    damp = smooth(near + 0.6 * far, 0.10, 0.35)
    a *= 1 - damp[..., None] * colour(0.15, 0.19, 0.23)
    foot = bed * smooth(12 - np.abs(n - plan.SEA_WALL), 0, 10)
    a *= 1 - 0.18 * foot[..., None]
    mix = np.clip(0.52 + 0.85 * far + 0.8 * near, 0, 1)[..., None]
    green = colour(0.760, 0.690, 0.470) * (1 - mix) + colour(0.505, 0.540, 0.345) * mix
    gardens = np.maximum(0.8 * lawn, 0.62 * smooth(np.minimum(np.minimum(e - 60, 830 - e), np.minimum(n - 60, 770 - n)) + 20 * near, 0, 30))[..., None]
    green = green * (1 - gardens) + colour(0.430, 0.520, 0.245) * gardens
    a = np.where(land[..., None], green, a)
    wood = smooth(noise(e, n, 240, 84, 1.3), 0.02, 0.12) * smooth(np.maximum(np.maximum(-e, e - 890), n - 830), 0, 50) * land
    a = a * (1 - wood[..., None]) + colour(0.36, 0.42, 0.30) * wood[..., None]
    a = a * (1 - dirt[..., None]) + colour(0.705, 0.620, 0.490) * dirt[..., None]
    a = a * (1 - pave[..., None]) + colour(0.72, 0.675, 0.60) * pave[..., None]
    a *= 1 + 0.05 * fine[..., None] + 0.06 * near[..., None]
    weights = np.dstack([np.zeros((h, w)), dirt, grass, pave])
    write_png(folder / "town_ground.weights.png", (np.clip(weights, 0, 1) * 255 + 0.5).astype(np.uint8))
    save_jpeg(folder / "town_ground.tint.jpg", a, 86)


def far_land(mat, le, ln, h, within):
    """What one sees all round a map, without that map; also where each pixel of its picture lies."""
    west, east, south, north = within
    e, n = np.meshgrid(le, ln)
    k = len(le)
    keep = [(j, i) for j in range(len(ln) - 1) for i in range(k - 1) if not (le[i] >= west and le[i + 1] <= east and ln[j] >= south and ln[j + 1] <= north)]
    faces = [(j * k + i, j * k + i + 1, (j + 1) * k + i + 1, (j + 1) * k + i) for j, i in keep]
    gn, ge = np.gradient(h, ln, le)
    nn = unit(np.dstack([ge, gn, np.ones_like(h)])).reshape(-1, 3)
    g = Geo(to_space(e.ravel(), n.ravel(), h.ravel()), faces, mat, [nn[list(f)] for f in faces])
    lo, size = np.array((le[0], ln[0])), np.array((le[-1] - le[0], ln[-1] - ln[0]))
    place = (np.column_stack([e.ravel(), n.ravel()]) - lo) / size
    g.uv = {i: place[list(f)] for i, f in enumerate(faces)}
    px = 512
    pe, pn = np.meshgrid(le[0] + (np.arange(px) + 0.5) / px * size[0], ln[0] + (np.arange(px) + 0.5) / px * size[1])
    return g, pe, pn


def horizon():
    """Hills all round and the far shore, so that the world goes on."""
    out = np.array((18, 42, 75, 118, 172, 240, 325, 430, 560, 720, 920, 1180, 1500, 1900))

    def lines(a, b):
        return np.concatenate([a - out[::-1], np.linspace(a, b, 23), b + out])

    le, ln = lines(WEST, EAST), lines(SOUTH, NORTH)
    e, n = np.meshgrid(le, ln)
    far = np.maximum(np.maximum(WEST - e, e - EAST), np.maximum(SOUTH - n, n - NORTH))
    ridge = np.maximum(1 - np.abs(noise(e, n, 1500, 36, 1.8)) * 2.6, 0)
    land = plan.land_height(e, n) + smooth(far, 60, 1500) * (60 + 120 * ridge + 60 * noise(e, n, 1700, 37))
    shore = plan.bed_height(e, n) + smooth(-n, 900, 1900) * (70 + 130 * ridge) + smooth(np.abs(e - 450), 900, 2100) * (60 + 90 * ridge)
    h = np.where(n < plan.SEA_WALL, shore, land)
    # The shore slopes down where no wall holds it.
    beach = smooth(n - plan.SEA_WALL, -10, 130) * smooth(far, 0, 40)
    h = np.where(far > 0, shore * (1 - beach) + land * beach, h)
    h = np.where(far <= 0, np.where(n < plan.SEA_WALL, plan.bed_height(e, n), plan.land_height(e, n)) - 0.3, h)
    g, pe, pn = far_land("town_far", le, ln, h, (WEST, EAST, SOUTH, NORTH))
    a1, a2, a3 = noise(pe, pn, 700, 41, 1.5), noise(pe, pn, 260, 42, 1.2), noise(pe, pn, 1700, 43)
    mix = np.clip(0.5 + 0.9 * a3 + 0.35 * a1, 0, 1)[..., None]
    c = np.array((0.735, 0.640, 0.400)) * (1 - mix) + np.array((0.500, 0.535, 0.310)) * mix
    # Woods fill the valleys and thin out upwards, without an edge.
    wood = 0.80 * smooth(0.9 * a3 + 0.5 * a1 + 0.15 * a2, -0.30, 0.42)[..., None]
    c = c * (1 - wood) + np.array((0.300, 0.385, 0.255)) * wood
    bed = smooth(plan.SEA_WALL + 30 - pn, 0, 50) * (1 - smooth(-pn, 900, 1150)) * (1 - smooth(np.abs(pe - 450), 1000, 1400))
    c = c * (1 - bed[..., None]) + np.array((0.865, 0.785, 0.660)) * (1 + 0.08 * a2[..., None]) * bed[..., None]
    textured("town_far", c, 1.0, 1.0)
    o = part("horizon", g, kind="horizon")
    print("horizon triangles", triangle_count([o]))


def main():
    folder = Path(sys.argv[sys.argv.index("--") + 1] if "--" in sys.argv else ".")
    clean_scene()
    map_pictures(folder)
    surfaces_of_streets()
    lines = kerb_lines()
    print("kerbs", [len(p) for p in lines])
    sheet = Sheet3()
    lay_kerbs(sheet, lines)
    lay_asphalt(sheet, lines)
    drops = lay_blocks(sheet, lines)
    lay_edges(sheet, drops)
    marks(sheet)
    sheet.build()
    horizon()
    export(folder / "town_ground.glb", export_image_format="JPEG")
    for f in sorted(folder.glob("town_ground*")):
        print(f.name, round(os.path.getsize(f) / 1e6, 2), "MB")


if __name__ == "__main__":
    main()
