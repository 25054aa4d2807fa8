"""The ground of The Pan: courses with their painted kerbs, loose sand beside them, salt as far as one can go, and the hills beyond.

    blender -b -P pan_ground.py -- folder

Writes pan_ground.glb, pan_ground.tint.jpg, pan_ground.weights.png and land_detail.salt.jpg. What is seen is what wheels and feet meet.
"""
import math
import os
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from artkit import *  # noqa: E402,F403
import pan_plan as plan  # noqa: E402
from land_detail import Ground, grain  # noqa: E402
from land_kit import drawn  # noqa: E402
from land_map import noise, smooth  # noqa: E402
from land_terrain import cracks, save_jpeg, write_png  # noqa: E402
from pan_plan import EAST, HALVES, LINES, NORTH, SOUTH, WEST, height  # noqa: E402
from world_ground import UP, Sheet3, far_land, slope, triangles  # noqa: E402

SURFACE = {"road": "asphalt", "kerb": "concrete", "strip": "salt", "salt": "salt", "sand": "sand", "planks": "wood"}
KERB = 1.1  # across
RUBBER = (22.0, 44.0)  # what the picture of the asphalt covers, across and along


def kerbed(name):
    """Where a course has kerbs: for each metre whether on its left and on its right. Inside of bends, and outside where one leaves them, whichever way one comes."""
    line = LINES[name]
    d = np.roll(line.p, -1, 0) - np.roll(line.p, 1, 0)
    turn = np.unwrap(np.arctan2(d[:, 1], d[:, 0]))
    bend = np.convolve(np.pad((np.roll(turn, -6) - np.roll(turn, 6) + math.pi) % (2 * math.pi) - math.pi, 8, "wrap"), np.ones(17) / 17, "valid") / 12
    out = []
    for side in (1, -1):  # a bend to the left has its inner side on the left
        inner, outer = side * bend > 0.0065, side * bend < -0.0065
        away = np.zeros(len(bend), bool)
        for k in range(4, 42):
            away |= np.roll(outer, k) | np.roll(outer, -k)
        middle = outer.copy()
        for k in range(1, 10):
            middle &= np.roll(outer, k) & np.roll(outer, -k)
        inner = inner | np.roll(inner, 6) | np.roll(inner, -6)
        out.append(inner | (away & ~middle & ~inner))
    return out


def groove(name):
    """How far beside the middle most cars drive, where their rubber stays."""
    import race_lines

    line = LINES[name]
    course = race_lines.Course(line, True, race_lines.even_room(HALVES[name]))
    _, a = race_lines.best_line(course, 2.4)
    return np.interp(line.s, np.append(course.s, line.length), np.append(a, a[0]))


def lay_course(sheet, name, columns):
    line, half = LINES[name], HALVES[name]
    black = groove(name)
    left, right = kerbed(name)
    d = np.roll(line.p, -1, 0) - np.roll(line.p, 1, 0)
    turn = np.abs((np.roll(np.arctan2(d[:, 1], d[:, 0]), -8) - np.roll(np.arctan2(d[:, 1], d[:, 0]), 8) + math.pi) % (2 * math.pi) - math.pi)
    at, s = [], 0.0
    while s < line.length - 3:  # fewer rows where it is straight
        at.append(s)
        s += 4.0 if turn[int(s)] > 0.08 else 9.0
    at = np.array(at + [line.length])
    p, ways = line.at(at)
    side = np.stack([ways[:, 1], -ways[:, 0]], 1)
    off = np.interp(at % line.length, line.s, black)

    def point(i, x):
        q = p[i] + side[i] * x
        return np.array((*q, 0.0))

    xs = np.linspace(-half, half, columns)
    grid = np.array([[point(i, x) for x in xs] for i in range(len(at))])
    grid[..., 2] = height(grid[..., 0], grid[..., 1], np.full(grid.shape[:2], -1.0))
    nn = slope(grid[..., 0], grid[..., 1], lambda e, n: height(e, n, np.full(np.shape(e), -1.0)))
    for i in range(len(at) - 1):
        for k in range(columns - 1):
            q = [grid[i, k], grid[i, k + 1], grid[i + 1, k + 1], grid[i + 1, k]]
            uv = np.array([((xs[k] - off[i]) / RUBBER[0] + 0.5, at[i] / RUBBER[1]), ((xs[k + 1] - off[i]) / RUBBER[0] + 0.5, at[i] / RUBBER[1]), ((xs[k + 1] - off[i + 1]) / RUBBER[0] + 0.5, at[i + 1] / RUBBER[1]),
                           ((xs[k] - off[i + 1]) / RUBBER[0] + 0.5, at[i + 1] / RUBBER[1])])
            sheet.add("road", q, "pan_asphalt", uv, np.array([nn[i, k], nn[i, k + 1], nn[i + 1, k + 1], nn[i + 1, k]]))
        for x0, x1 in ((-half + 0.22, -half + 0.36), (half - 0.36, half - 0.22)):
            q = [point(i, x0), point(i, x1), point(i + 1, x1), point(i + 1, x0)]
            lift(q, 0.012)
            sheet.add("paint", q, "pan_paint", np.array([(0, at[i]), (0.14, at[i]), (0.14, at[i + 1]), (0, at[i + 1])]) / 2, np.tile(UP, (4, 1)))
    for way, kerbs in ((-1, left), (1, right)):
        lay_kerb(sheet, line, half, way, kerbs)


def lift(points, by, off=-1.0):
    for q, z in zip(points, height(*np.array(points)[:, :2].T, np.full(len(points), off))):
        q[2] = z + by


def lay_kerb(sheet, line, half, way, kerbs):
    """Painted ribs that one hears and feels, or the broken edge of the asphalt."""
    long = 1.6
    cells = np.arange(round(line.length / long)) * line.length / round(line.length / long)
    step = cells[1]
    row = {}

    def places(s):
        key = round(s % line.length, 3)
        if key not in row:
            p, d = (a[0] for a in line.at(s))
            out = np.array((d[1], -d[0])) * way
            q = np.array([(*(p + out * (half + x)), 0.0) for x in (0, 0.28, KERB)])
            q[:, 2] = height(q[:, 0], q[:, 1], np.full(3, -1.0))
            row[key] = q
        return row[key]

    on = np.array([kerbs[int(s)] for s in cells])
    i = 0
    while i < len(cells):
        s = cells[i]
        if on[i]:
            a, b = places(s), places(s + step)
            low, high = np.array((0, 0.016, 0.026)), np.array((0, 0.040, 0.066))  # each rib is a little ramp; from the other side a little step
            before = on[i - 1]
            for k in range(2):
                q = [a[k] + (0, 0, low[k]), a[k + 1] + (0, 0, low[k + 1]), b[k + 1] + (0, 0, high[k + 1]), b[k] + (0, 0, high[k])]
                v = np.array(((0, 0.28, KERB)[k], (0, 0.28, KERB)[k + 1])) / KERB
                red = i % 2 * 0.5
                uv = np.array([(v[0], red + 0.01), (v[1], red + 0.01), (v[1], red + 0.49), (v[0], red + 0.49)])
                put(sheet, "kerb", q, "pan_kerb", uv, way)
                if before:  # the step between two ribs
                    q = [a[k] + (0, 0, high[k]), a[k + 1] + (0, 0, high[k + 1]), a[k + 1] + (0, 0, low[k + 1]), a[k] + (0, 0, low[k])]
                    put(sheet, "kerb", q, "pan_kerb", uv[[0, 1, 1, 0]], way)
            q = [a[2] + (0, 0, low[2]), a[2] - (0, 0, 0.06), b[2] - (0, 0, 0.06), b[2] + (0, 0, high[2])]
            put(sheet, "kerb", q, "pan_kerb", np.array([(0.97, 0.1), (1, 0.1), (1, 0.4), (0.97, 0.4)]) + (0, i % 2 * 0.5), way)
            i += 1
            continue
        j = i + 1
        while j < len(cells) and not on[j] and j - i < 5:
            j += 1
        a, b = places(s), places(cells[j] if j < len(cells) else line.length)
        q = [a[0].copy(), a[2] - (0, 0, 0.015), b[2] - (0, 0, 0.015), b[0].copy()]
        put(sheet, "road", q, "pan_edge", np.array([(0, s), (1, s), (1, s + (j - i) * step), (0, s + (j - i) * step)]) / (1, 4.4), way)
        i = j


def put(sheet, kind, q, mat, uv, way):
    """On the left side of a course the same faces run the other way round."""
    q = np.array(q)
    if way < 0:
        q, uv = q[::-1], uv[::-1]
    n = np.cross(q[1] - q[0], q[2] - q[0])
    if np.linalg.norm(n) < 1e-9:
        n = np.cross(q[2] - q[0], q[3] - q[0])
    n = n / max(np.linalg.norm(n), 1e-9)
    sheet.add(kind, q, mat, uv, np.tile(n * (-1, -1, 1), (4, 1)))


def lay_strip(sheet):
    """A mile of packed salt, rolled and watered by people who have no other water."""
    n, e0, e1 = plan.STRIP
    half = HALVES["strip"]
    es, ns = np.linspace(e0, e1, 87), np.linspace(n - half, n + half, 5)
    g = np.array([[(e, y, 0.0) for y in ns] for e in es])
    g[..., 2] = height(g[..., 0], g[..., 1], np.full(g.shape[:2], -1.0))
    for i in range(len(es) - 1):
        for k in range(4):
            q = [g[i, k], g[i + 1, k], g[i + 1, k + 1], g[i, k + 1]]
            uv = np.array([((a[1] - n) / RUBBER[0] + 0.5, (a[0] - e0) / RUBBER[1]) for a in q])
            sheet.add("strip", q, "pan_packed", uv, np.tile(UP, (4, 1)))
    for y in (-10.0, -5.0, 0.0, 5.0, 10.0):
        for e in np.arange(e0 + 10, e1 - 10, 15.0):
            box_mark(sheet, e, n + y, 15.0, 0.16 if abs(y) < 9 else 0.3, "pan_navy")
    for e in (plan.STRIP_START, plan.STRIP_START + 402.0, plan.STRIP_START + 805.0):
        box_mark(sheet, e - 0.25, n, 0.5, 2 * half - 1, "pan_navy")


def box_mark(sheet, e, n, long, wide, mat, lift_by=0.014):
    """What is painted lies a hair above the ground; from west to east."""
    q = [np.array((e, n - wide / 2, 0.0)), np.array((e + long, n - wide / 2, 0.0)), np.array((e + long, n + wide / 2, 0.0)), np.array((e, n + wide / 2, 0.0))]
    lift(q, lift_by)
    sheet.add("paint", q, mat, np.array(q)[:, :2] / 2, np.tile(UP, (4, 1)))


def lay_marks(sheet):
    """Start lines, and the boxes of the grids."""
    n = float(LINES["full"].at(0)[0][0][1])
    for row in range(3):
        for k in range(18):
            if (row + k) % 2:
                box_mark(sheet, plan.START - 1 + 0.7 * row, n - 5.95 + 0.7 * k, 0.7, 0.7, "pan_paint")
    for way, columns in ((-1, (142.55, 139.5)), (1, (141.45, 144.35))):  # rounds are driven both ways; where the cars stand, race_paths.py tells
        for k in range(4):
            e, y = plan.START + way * (3.0 + 4.5 * k), columns[k % 2]
            box_mark(sheet, e - 0.07, y, 0.14, 2.3, "pan_paint")
            for side in (-1.15, 1.15):
                box_mark(sheet, min(e, e + way * 1.2), y + side, 1.2, 0.12, "pan_paint")
    e, y, r, _ = plan.OVAL
    for k in range(20):
        if k % 2:
            box_mark(sheet, e - r - 6.65 + 0.7 * k, y, 0.7, 0.7, "pan_paint")
        else:
            box_mark(sheet, e - r - 6.65 + 0.7 * k, y + 0.7, 0.7, 0.7, "pan_paint")


def loop(name, off, step):
    line = LINES[name]
    s = np.arange(round(line.length / step)) * line.length / round(line.length / step)
    p, d = line.at(s)
    return p + np.stack([d[:, 1], -d[:, 0]], 1) * off


def lay_salt(sheet):
    """All the rest: sand that lies loose where cars throw it, then the crust."""
    edge = {name: half + KERB for name, half in HALVES.items()}
    n, e0, e1 = plan.STRIP

    def box_loop(a, b, c, d, step):
        out = []
        for p, q in zip(((a, c), (b, c), (b, d), (a, d)), ((b, c), (b, d), (a, d), (a, c))):
            k = max(1, round(math.dist(p, q) / step))
            out += [np.array(p) + (np.array(q) - p) * t for t in np.arange(k) / k]
        return np.array(out)

    loops = [loop(name, side * edge[name], 4.8) for name in ("full", "oval") for side in (-1, 1)]
    loops += [box_loop(e0, e1, n - HALVES["strip"], n + HALVES["strip"], 15.0), box_loop(*plan.PIT, 12.0), box_loop(WEST, EAST, SOUTH, NORTH, 40.0)]
    rows = [loop(name, side * (edge[name] + far), step) for name in ("full", "oval") for side in (-1, 1) for far, step in ((5.0, 8.0), (11.0, 11.0))]
    rng = np.random.default_rng(5)
    grid = np.stack(np.meshgrid(np.arange(WEST + 8, EAST, 17.0), np.arange(SOUTH + 8, NORTH, 17.0)), -1).reshape(-1, 2)
    grid = grid + rng.uniform(-5, 5, grid.shape)
    off = plan.edge(*grid.T)
    far = np.maximum(np.maximum(30 - grid[:, 0], grid[:, 0] - plan.WIDE + 30), np.maximum(20 - grid[:, 1], grid[:, 1] - plan.DEEP)) > 0
    grid = grid[(off > 15) & ~(far & (rng.random(len(grid)) < 0.45)) & ~(~far & (off > 60) & (rng.random(len(grid)) < 0.35))]
    rows = np.vstack(rows)
    ok = plan.edge(*rows.T) > KERB + 2.5
    inside = (rows[:, 0] > plan.PIT[0] - 2) & (rows[:, 0] < plan.PIT[1] + 2) & (rows[:, 1] > plan.PIT[2] - 2) & (rows[:, 1] < plan.PIT[3] + 1)
    v, f = triangles(loops, np.vstack([grid, rows[ok & ~inside]]))
    mid = v[f].mean(1)
    out = plan.edge(*mid.T)
    pit = (mid[:, 0] > plan.PIT[0]) & (mid[:, 0] < plan.PIT[1]) & (mid[:, 1] > plan.PIT[2]) & (mid[:, 1] < plan.PIT[3])
    strip = (np.abs(mid[:, 1] - n) < HALVES["strip"]) & (mid[:, 0] > e0) & (mid[:, 0] < e1)
    aside = np.min([np.abs(plan.from_line(name, *mid.T)[0]) - edge[name] for name in ("full", "oval")], 0)
    z = height(*v.T)
    # At the courses' own edge the ground is as even as they are.
    near = plan.edge(*v.T)
    z = np.where(near < KERB + 0.2, height(*v.T, np.full(len(v), -1.0)) - 0.03, z)
    nn = slope(*v.T, height)
    size = np.array((EAST - WEST, NORTH - SOUTH))
    for t, far_, in_pit, on_strip, beside in zip(f, out, pit, strip, aside):
        if beside < 0 or on_strip:
            continue
        if in_pit:
            sheet.add("planks", np.column_stack([v[t], z[t] + 0.03]), "pan_planks", v[t] / 2.4, np.tile(UP, (3, 1)))
        else:
            sheet.add("sand" if far_ < plan.VERGE + 3 else "salt", np.column_stack([v[t], z[t]]), "pan ground", (v[t] - (WEST, SOUTH)) / size, nn[t])


# --------------------------------------------------------------------------
# Pictures


def surfaces():
    w, h = 512, 1024
    f, m, b = (cloud(1024, p, s) for p, s in ((0.5, 194), (1.2, 195), (1.9, 196)))
    f, m, b = f[:, :w], m[:, :w], b[:, :w]
    yy, xx = np.mgrid[0:h, 0:w]
    xx, yy = (xx + 0.5) / w * RUBBER[0] - RUBBER[0] / 2, (yy + 0.5) / h * RUBBER[1]
    streak = np.repeat(cloud(1024, 0.9, 197)[:1, :w], h, 0)
    a = 0.40 + 0.10 * (f - 0.5) + 0.08 * (m - 0.5) + 0.06 * (b - 0.5)
    dust = smooth(np.abs(xx), 3.2, 8.5) * (0.6 + 0.8 * m)  # blown in from the sides, swept away where cars drive
    rubber = 0.8 * np.exp(-(xx / 1.5)**2) * (0.5 + 0.9 * (streak - 0.2)) + 0.45 * np.exp(-((xx - 0.8) / 0.3)**2) + 0.45 * np.exp(-((xx + 0.8) / 0.3)**2)
    a = a * (1 - 0.30 * np.clip(rubber, 0, 1.2))
    crack = np.abs(cloud(1024, 1.5, 198)[:, :w] - 0.5)
    a -= 0.16 * np.clip(1 - crack / 0.004, 0, 1) * (b > 0.52)
    warm = np.array((1.0, 0.975, 0.935))
    a = a[..., None] * warm
    for x0, y0, ww, ll, tone in ((-5.2, 6.0, 2.8, 7.5, 0.84), (2.2, 27.0, 2.2, 5.2, 0.87), (-1.6, 36.0, 4.4, 1.5, 0.88)):  # mended before a race nobody came to
        rim = np.maximum(np.abs(xx - x0 - ww / 2) - ww / 2, np.abs(yy - y0 - ll / 2) - ll / 2)
        a = np.where((rim < 0)[..., None], a * tone, a)
        a *= 1 - 0.30 * np.exp(-(rim / 0.07)**2)[..., None]
    seam = np.minimum(yy % 22, 22 - yy % 22)
    a *= 1 - 0.25 * np.exp(-(seam / 0.06)**2)[..., None]
    salt = np.array((0.90, 0.885, 0.85))
    k = np.clip(0.34 * dust, 0, 0.6)[..., None]
    textured("pan_asphalt", a * (1 - k) + salt * k, 0.88, 1.0)

    n = 256
    y, x = np.mgrid[0:n, 0:n] / n
    fine, mid = cloud(n, 0.5, 181), cloud(n, 1.3, 182)
    k = smooth(x + 0.35 * (mid - 0.5) + 0.12 * (fine - 0.5), 0.25, 0.75)[..., None]
    textured("pan_edge", (0.47 + 0.14 * (fine - 0.5))[..., None] * warm * (1 - k) + (0.84 + 0.10 * (fine - 0.5))[..., None] * np.array((1, 0.965, 0.90)) * k, 0.95, 1.0)

    worn = smooth(0.6 * mid + 0.4 * fine, 0.52, 0.72)[..., None] * 0.75
    paint = np.where((y < 0.5)[..., None], np.array((0.80, 0.235, 0.165)), np.array((0.955, 0.935, 0.885)))
    paint = paint * (0.90 + 0.20 * (mid - 0.5))[..., None]
    tyre = np.exp(-((x - 0.35) / 0.16)**2)[..., None] * 0.30 * (0.4 + mid[..., None])
    a = paint * (1 - worn) + (0.66 + 0.12 * (fine - 0.5))[..., None] * warm * worn
    textured("pan_kerb", a * (1 - tyre), 0.7, 1.0)

    keep = np.clip((0.76 - mid - 0.3 * (fine - 0.5)) / 0.16, 0.15, 1)[..., None]
    textured("pan_paint", np.array((0.95, 0.935, 0.89)) * keep + 0.5 * warm * (1 - keep), 0.8, 2.0)
    textured("pan_navy", np.array((0.21, 0.33, 0.43)) * keep + np.array((0.86, 0.85, 0.82)) * (1 - keep), 0.8, 2.0)

    # Packed salt: grey where wheels went, sparkling white between them.
    a = 0.83 + 0.06 * (f - 0.5) + 0.10 * (m - 0.5) + 0.06 * (b - 0.5)
    for lane in (-7.5, -2.5, 2.5, 7.5):
        for track in (-0.75, 0.75):
            a -= 0.10 * np.exp(-((xx - lane - track - 0.25 * (b - 0.5)) / 0.30)**2) * (0.5 + m)
        a -= 0.05 * np.exp(-((xx - lane) / 1.5)**2)
    a -= 0.10 * np.clip(1 - crack / 0.005, 0, 1)
    textured("pan_packed", a[..., None] * np.array((0.99, 0.985, 0.965)), 0.75, 1.0)
    textured("pan_planks", drawn("boards") * np.array((0.72, 0.655, 0.565)), 0.85, 2.4)


def salt_detail():
    """Four metres of crust: plates with white rims that the wind has not broken yet."""
    g = Ground((1.0, 0.995, 0.985), 12)
    n = g.high.shape[0]
    y, x = np.mgrid[0:n, 0:n] / n
    u, v = x + 0.05 * grain(1.5, 164), y + 0.05 * grain(1.5, 165)
    count, rng = 4, np.random.default_rng(18)
    seeds = (np.stack(np.meshgrid(np.arange(count), np.arange(count)), -1).reshape(-1, 2) + rng.uniform(0.15, 0.85, (count * count, 2))) / count
    near, next_ = np.full((n, n), 9.0), np.full((n, n), 9.0)
    for s in seeds:
        r = np.hypot((u - s[0] + 0.5) % 1 - 0.5, (v - s[1] + 0.5) % 1 - 0.5)
        next_, near = np.minimum(next_, np.maximum(near, r)), np.minimum(near, r)
    gap = (next_ - near) * 2.0  # metres from the seam
    ridge = np.exp(-(gap / 0.030)**2) * (0.55 + 0.9 * (grain(1.2, 161) + 0.5))
    g.high += 0.034 * ridge + 0.012 * grain(1.4, 162) + 0.004 * grain(0.6, 163)
    g.colour *= (1 + 0.07 * ridge - 0.16 * np.exp(-((gap - 0.075) / 0.03)**2) + 0.14 * grain(1.4, 166) + 0.07 * grain(0.5, 167))[..., None]
    g.strew(1500, 0.003, 0.012, [np.array(c) for c in ((1.10, 1.10, 1.08), (0.93, 0.92, 0.90), (0.85, 0.82, 0.78))], 0.5)
    return g.picture(1.0)


def map_pictures(folder):
    """Colours and sorts of ground for the whole map, a pixel for two metres."""
    w, h = int(EAST - WEST) // 2, int(NORTH - SOUTH) // 2
    e, n = np.meshgrid((np.arange(w) + 0.5) * 2 + WEST, (np.arange(h) + 0.5) * 2 + SOUTH)
    off = plan.edge(e, n)
    near, far, fine = noise(e, n, 60, 151, 1.2), noise(e, n, 330, 152, 1.7), noise(e, n, 21, 153, 1.0)
    out = np.maximum(np.maximum(40 - e, e - plan.WIDE + 40), np.maximum(20 - n, n - plan.DEEP - 20))
    shore = smooth(out + 40 * far, 30, 130)
    sand = np.clip(smooth(13 - off + 5 * near, 0, 8) * 0.95 + 0.45 * smooth(near + 0.7 * far, 0.22, 0.5), 0, 1) * (1 - shore)
    stands = smooth(12 - np.maximum(np.maximum(250 - e, e - 800), np.maximum(70 - n, n - 139)), 0, 14)
    sand = np.maximum(sand, 0.9 * stands)

    def colour(*c):
        return np.array(c, float)

    a = np.zeros((h, w, 3)) + colour(0.955, 0.950, 0.935)
    plates = cracks(e + 6 * near, n + 6 * fine, 24.0)  # seams so large that one sees them from the stand
    a *= 1 - 0.12 * plates[..., None] * colour(0.8, 1.0, 1.2)
    damp = smooth(far + 0.5 * near, 0.12, 0.40)  # where the last of it went
    a = a * (1 - 0.55 * damp[..., None]) + colour(0.800, 0.815, 0.822) * 0.55 * damp[..., None]
    a = a * (1 - sand[..., None]) + colour(0.895, 0.850, 0.765) * sand[..., None]
    rng = np.random.default_rng(9)
    for _ in range(26):  # tracks of those who could not wait for a race
        p, turn = rng.uniform((60, 60), (1490, 720)), rng.uniform(0, 6.28)
        for _ in range(120):
            turn += rng.normal(0, 0.07)
            p = p + 4 * np.array((math.cos(turn), math.sin(turn)))
            i, j = int((p[1] - SOUTH) / 2), int((p[0] - WEST) / 2)
            if 0 < i < h - 1 and 0 < j < w - 1:
                a[i, j] *= 0.955
                a[i, j - 1] *= 0.98
    mix = np.clip(0.5 + 0.8 * far + 0.6 * near, 0, 1)[..., None]
    land = colour(0.800, 0.715, 0.535) * (1 - mix) + colour(0.600, 0.600, 0.425) * mix
    a = a * (1 - shore[..., None]) + land * shore[..., None]
    a *= 1 + 0.02 * fine[..., None] + 0.02 * near[..., None]
    weights = np.dstack([np.zeros((h, w)), sand, shore, np.zeros((h, w))])
    write_png(folder / "pan_ground.weights.png", (np.clip(weights, 0, 1) * 255 + 0.5).astype(np.uint8))
    save_jpeg(folder / "pan_ground.tint.jpg", a, 86)


def horizon():
    """The old shore with its hills, so that the world goes on: those of the yard in the west, of the harbor in the north."""
    out = np.array((14, 40, 80, 130, 190, 265, 360, 480, 640, 850, 1130, 1500, 1950))

    def lines(a, b, count):
        return np.concatenate([a - out[::-1], np.linspace(a, b, count), b + out])

    le, ln = lines(WEST, EAST, 27), lines(SOUTH, NORTH, 17)
    e, n = np.meshgrid(le, ln)
    far = np.maximum(np.maximum(WEST - e, e - EAST), np.maximum(SOUTH - n, n - NORTH))
    ridge = np.maximum(1 - np.abs(noise(e, n, 1700, 136, 1.8)) * 2.4, 0)
    side = np.clip(0.5 + 0.5 * noise(e, n, 2600, 139), 0, 1)
    h = height(e, n) + smooth(far, 30, 420) * 14 + smooth(far, 200, 1500) * (40 + 130 * ridge * (0.4 + side) + 55 * noise(e, n, 1500, 137)) + 4 * noise(e, n, 240, 138) * smooth(far, 10, 120)
    # Eastwards the bed runs on, farther than one can see.
    open_ = smooth(e - EAST, -100, 500) * (1 - smooth(np.abs(n - 430), 250, 800))
    h = h * (1 - 0.93 * open_)
    h = np.where(far <= 0, height(e, n) - 0.6, h)
    g, pe, pn = far_land("pan_far", le, ln, h, (WEST, EAST, SOUTH, NORTH))
    a1, a2, a3 = noise(pe, pn, 700, 141, 1.5), noise(pe, pn, 260, 142, 1.2), noise(pe, pn, 1700, 143)
    mix = np.clip(0.5 + 0.8 * a1 + 0.6 * a2, 0, 1)[..., None]
    c = np.array((0.800, 0.715, 0.535)) * (1 - mix) + np.array((0.585, 0.590, 0.415)) * mix
    wood = smooth(a1 + 0.5 * a2 + 0.3 * a3, 0.02, 0.14)[..., None]
    c = c * (1 - wood) + np.array((0.375, 0.43, 0.32)) * wood
    bed = (smooth(pe - EAST, -60, 260) * (1 - smooth(np.abs(pn - 430) + 60 * a2, 260, 560)))[..., None]
    c = c * (1 - bed) + np.array((0.955, 0.950, 0.935)) * (1 + 0.04 * a2[..., None]) * bed
    textured("pan_far", c, 1.0, 1.0)
    o = part("horizon", g, kind="horizon")
    print("horizon triangles", triangle_count([o]))


def main():
    folder = Path(sys.argv[sys.argv.index("--") + 1] if "--" in sys.argv else ".")
    clean_scene()
    map_pictures(folder)
    save_jpeg(folder / "land_detail.salt.jpg", salt_detail(), 76)
    surfaces()
    sheet = Sheet3((WEST, SOUTH), 185.0, SURFACE)
    lay_course(sheet, "full", 4)
    lay_course(sheet, "oval", 6)
    lay_strip(sheet)
    lay_marks(sheet)
    lay_salt(sheet)
    sheet.build()
    horizon()
    export(folder / "pan_ground.glb", export_image_format="JPEG")
    for f in sorted([*folder.glob("pan_ground*"), *folder.glob("land_detail.salt*")]):
        print(f.name, round(os.path.getsize(f) / 1e6, 2), "MB")


if __name__ == "__main__":
    main()
