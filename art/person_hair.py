"""Hair made of locks, and the hats on it. All at life size."""
import numpy as np
from artkit import MATERIALS
from person_kit import *  # noqa: F403
from shapes import curve, lathe, rotation, unit

MATERIALS.update({"hair": ((0.045, 0.022, 0.012), 0, 0.50, 1, 0)})

LOCKS = 4  # side by side on the picture of hair
SCALP = 0.125, 0.985  # a plain dark place on it
MIDDLE = np.array((0, 0.020, 1.652))

_chance = np.random.default_rng(7)


def begin():
    """Whoever is made gets the same hair, alone or with others."""
    global _chance
    _chance = np.random.default_rng(7)


def lock(points, width, thick, out, shape=(0.6, 1.0, 0.9, 0.1), sections=6, closed=False, mat="hair", flat=False):
    """A lock along some points; `out` leads away from the head, `shape` is how its width goes from root to tip."""
    points, out = np.asarray(points, float), np.broadcast_to(np.asarray(out, float), np.shape(points))
    at, s = np.linspace(0, 1, len(points)), np.linspace(0, 1, sections)
    p = np.stack([curve(at, points[:, i])(s) for i in range(3)], 1)
    n = unit(np.stack([np.interp(s, at, out[:, i]) for i in range(3)], 1))
    way = unit(np.gradient(p, axis=0))
    side = unit(np.cross(n, way))
    n = np.cross(way, side)
    size = np.interp(s, np.linspace(0, 1, len(shape)), shape)
    profile = [(-1, 0.5, -40), (1, 0.5, 40)] if flat else [(-1, -0.35, -68), (-0.45, 0.75, -24), (0.45, 0.75, 24), (1, -0.35, 68)]
    if closed:
        profile += [(0, -0.9, 180)]
    k = len(profile)
    v = np.concatenate([p + side * (x * width * size)[:, None] + n * (h * thick * size**0.7)[:, None] for x, h, _ in profile])
    normal = np.concatenate([side * np.sin(np.radians(a)) + n * np.cos(np.radians(a)) for _, _, a in profile])
    t = []
    for a in range(k if closed else k - 1):
        b = (a + 1) % k
        for i in range(sections - 1):
            q = [a * sections + i, b * sections + i, b * sections + i + 1, a * sections + i + 1]
            t += [(q[0], q[1], q[2]), (q[0], q[2], q[3])]
    g = Form(v, t, mat, unit(normal))
    face = np.cross(v[g.t[:, 1]] - v[g.t[:, 0]], v[g.t[:, 2]] - v[g.t[:, 0]])
    turned = (face * g.n[g.t].mean(1)).sum(1) < 0
    g.t[turned] = g.t[turned][:, ::-1]
    column = _chance.integers(LOCKS)
    across = np.array((0.04, 0.32, 0.68, 0.96, 0.5))[:k]
    g.uv = np.column_stack([np.repeat((column + across) / LOCKS, sections), np.tile(0.02 + 0.90 * s, k)])
    g.tint = np.repeat(np.array((0.80, 1, 1, 0.80, 0.5))[:k], sections)[:, None] * np.tile(np.interp(s, (0, 0.25, 1), (0.82, 1, 1)), k)[:, None] * np.ones(3)
    return g


# --------------------------------------------------------------------------
# Where hair grows


def skull_field(f, by):
    w = f["width"]
    return union(0.03, ball((0, 0.014, 1.664), (0.0800 * w + by, 0.097 + by, 0.094 + by)),
                 ball((0, 0.030, 1.605), (0.0690 * w + by, 0.070 + by, 0.070 + by)))


def hairline(front=1.706, temple=1.655, nape=1.545):
    """Below this a head is bare."""
    at = curve([-0.12, -0.066, -0.046, -0.030, -0.016, 0.030, 0.055, 0.12],
               [front, front - 0.006, temple + 0.018, temple - 0.03, 1.612, 1.615, nape + 0.02, nape])
    return lambda p: (at(p[:, 1]) - p[:, 2]) * 0.75


def combed(f, keys, width, thick=0.008, sections=6, shape=(0.7, 1.0, 0.9, 0.12), closed=False):
    """A lock over the head; each key is a direction from its middle (left, back, up) and how high it lies there."""
    keys = np.array(keys, float)
    s, at = np.linspace(0, 1, max(4, sections - 1)), np.linspace(0, 1, len(keys))
    d = unit(np.stack([curve(at, unit(keys[:, :3])[:, i])(s) for i in range(3)], 1))
    lift = curve(at, keys[:, 3])(s)
    skull, r = skull_field(f, 0.004), np.full(len(s), 0.16)
    for _ in range(14):
        r = r - 0.8 * skull(MIDDLE + d * r[:, None])
    p = MIDDLE + d * r[:, None]
    return lock(p + d * lift[:, None], width, thick, unit(slope(skull, p)), shape, sections, closed)


def scalp(f, top, by=0.0045, count=220, mat="hair"):
    g = solid(common_to(0.003, skull_field(f, by), top), (-0.13, -0.13, 1.39), (0.13, 0.15, 1.80), 0.0055, count, mat, True)
    g.uv[:] = SCALP
    g.tint *= 0.8
    return g


def sculpted(f, thick, edge, from_, waves, deep=0.0024, count=900, low=1.40):
    """Hair as one mass, carved along strands that lead away from a line: its middle and the way it goes."""
    skull, (at, way) = skull_field(f, 0.0), (np.array(q, float) for q in from_)
    parting = np.linalg.norm(way)

    def strands(p):  # the angle at which they leave, the same where they wave, and how far along them a point lies
        side = q = p - at
        if parting:
            along = q @ unit(way)
            side = q - np.clip(along, -parting, parting)[:, None] * unit(way)
        turn, far = np.arctan2(side[:, 0], side[:, 1] + 1e-9), np.linalg.norm(side, axis=1)
        if parting:  # side by side along it, and fanned out behind
            turn = np.sign(q[:, 0]) * (1.5 + np.clip(along, -0.2, parting) * 11) + np.where(along > parting, turn - np.sign(q[:, 0]) * 1.57, 0)
        return turn, turn + 0.10 * np.sin(far * 38), far

    def carved(p):
        _, bent, far = strands(p)
        wave = np.abs(np.sin(waves * bent / 2)) * 0.75 + np.abs(np.sin(waves * 1.7 * bent / 2 + 1)) * 0.25
        return skull(p) - thick(p) + deep * (1 - 1.6 * wave) * np.clip(far / 0.03, 0, 1)

    def tips(p):  # each strand ends by itself
        return edge(p) + 0.0075 * np.abs(np.sin(waves * strands(p)[1] / 4)) - 0.004

    g = largest(solid(common_to(0.005, carved, tips), (-0.15, -0.15, low), (0.15, 0.17, 1.84), 0.0030, count, "hair", False, 0.0009))
    turn, bent, far = strands(g.v)
    # The picture shows four locks side by side; they must not run backwards through a triangle.
    u = waves * turn / 2 / np.pi / LOCKS
    g.uv = np.column_stack([np.abs((u * 0.5) % 2 - 1), np.clip(0.04 + far * 4.2, 0.02, 0.96)])
    g.tint = np.tile((0.70 + 0.34 * np.abs(np.sin(waves * bent / 2))**0.6).clip(0, 1)[:, None], 3)
    return g


def both(*locks):
    return [x for g in locks for x in (g, g.mirror())]


def hair(style, f):
    """Forms of a whole head of hair."""
    spread = np.linspace(-1, 1, 7)
    out, c = [], lambda *keys, w=0.0165, **more: combed(f, keys, w, **more)
    if style in ("short", "side"):
        top = lambda p: np.clip((p[:, 2] - 1.640) / 0.07, 0, 1)
        front = lambda p: np.clip((-0.02 - p[:, 1]) / 0.07, 0, 1)
        nape = lambda p: 0.0045 * np.clip((1.635 - p[:, 2]) / 0.06, 0, 1)
        if style == "short":
            thick = lambda p: 0.0085 - nape(p) + 0.010 * top(p) + 0.012 * front(p) * top(p)
            out.append(sculpted(f, thick, hairline(1.708, 1.664, 1.550), ((0.012, 0.062, 1.745), (0, 0, 0)), 26, 0.0030))
        else:
            parting = lambda p: 0.0075 * np.exp(-((p[:, 0] + 0.040) / 0.0045)**2) * (p[:, 1] < 0.05) * top(p)
            thick = lambda p: 0.0085 - nape(p) + 0.0085 * top(p) + 0.011 * front(p) * top(p) * np.clip((p[:, 0] + 0.03) / 0.05, 0, 1) - parting(p)
            out.append(sculpted(f, thick, hairline(1.704, 1.664, 1.550), ((-0.040, 0.0, 1.745), (0, 0.055, 0)), 26, 0.0022))
        return out
    if style == "quiff":
        out.append(scalp(f, hairline()))
        for t in (0.0, 0.33, 0.66, 1.0):  # sides, combed down and back
            y = -0.62 + 1.30 * t
            out += both(c((0.72, y - 0.10, 0.92, 0.004), (1, y, 0.42, 0.006), (1, y + 0.16, -0.02 - 0.42 * max(0, t - 0.4), 0.003), w=0.0185))
        for x in (-0.62, -0.2, 0.2, 0.62):
            out.append(c((x * 0.7, 0.75, 0.9, 0.005), (x, 1, 0.25, 0.007), (x * 0.85, 1, -0.62, 0.002), w=0.0200))
    if style == "quiff":
        for i, x in enumerate(np.linspace(-1, 1, 6)):
            out.append(c((0.60 * x, -0.97, 0.50, 0.001), (0.60 * x + 0.05, -0.86, 0.85, 0.032 - 0.010 * abs(x)), (0.52 * x + 0.16, -0.36, 1, 0.040 - 0.012 * abs(x) + 0.006 * (i % 2)), (0.34 * x + 0.16, 0.30, 1, 0.014), w=0.0190, thick=0.013, closed=True, sections=7))
        for x in (-0.5, 0, 0.5):
            out.append(c((0.6 * x, -0.1, 1, 0.010), (0.6 * x, 0.45, 0.95, 0.010), (0.7 * x, 0.95, 0.5, 0.006), w=0.0210))
    if style == "crown":  # bald on top
        bare = common_to(0.006, hairline(1.70, 1.662, 1.548), half((0, -0.45, 1), (0, 0.03, 1.680)), half((0, -1, 0), (0, -0.034, 0)))
        out.append(scalp(f, bare, count=160))
        for t in (0.0, 0.30, 0.60, 0.9):
            y = -0.34 + 1.1 * t
            out += both(c((1, y, 0.42 - 0.1 * t, 0.002), (1, y + 0.16, 0.14, 0.009), (1, y + 0.34, -0.22 - 0.30 * t, 0.006), w=0.0175))
        for x in (-0.5, 0, 0.5):
            out.append(c((x, 1, 0.26, 0.002), (x, 1, -0.1, 0.010), (x * 0.9, 1, -0.62, 0.004), w=0.0190))
    if style == "buzz":
        g = scalp(f, hairline(1.708, 1.668, 1.555), 0.0038, 420)
        g.tint[:] = 1
        g.uv = np.column_stack([0.5 + g.v[:, 0] * 4.5, 0.5 + g.v[:, 1] * 3])
        out.append(g)
    if style in ("bob", "long"):
        end = 1.520 if style == "bob" else 1.418
        line = curve([-0.15, -0.070, -0.052, -0.040, -0.030, 0.030, 0.060, 0.17], [1.716, 1.708, 1.672, 1.600, end, end - 0.004, end + 0.004, end + 0.006])
        edge = lambda p: (line(p[:, 1]) + 0.004 * np.sin(9 * np.arctan2(p[:, 0], p[:, 1])) - p[:, 2]) * 0.75
        w = f["width"]
        puff = union(0.03, skull_field(f, 0.017), ball((0, 0.016, 1.585), (0.0930 * w, 0.094, 0.098)), pair(ball((0.066 * w, 0.000, 1.555), (0.036, 0.046, 0.046))))
        if style == "long":  # down to the shoulders, and none before the neck
            puff = union(0.03, puff, pair(limb((0.074, 0.006, 1.545), (0.080, -0.008, 1.430), 0.034, 0.024)), limb((0, 0.072, 1.56), (0, 0.082, 1.430), 0.062, 0.052, ((0, 1, 0), 0.55)))
            puff = minus(0.010, puff, limb((0, -0.012, 1.36), (0, -0.022, 1.52), 0.056))
        skull = skull_field(f, 0.0)
        out.append(sculpted(f, lambda p: skull(p) - puff(p), edge, ((0.006, -0.010, 1.770), (0, 0.050, 0)), 24, 0.0030, 1000 if style == "bob" else 1200, 1.38))
        for x in (0.20, 0.46):  # a fringe swept to one side
            out.append(c((0.08, -0.25, 1, 0.010), (x * 0.6, -0.80, 0.80, 0.014), (x + 0.10, -0.98, 0.42, 0.010), (x + 0.36, -0.86, 0.16, 0.008), w=0.0165))
            out.append(c((0.02, -0.25, 1, 0.010), (-x * 0.7, -0.80, 0.78, 0.013), (-x - 0.16, -0.95, 0.38, 0.010), (-x - 0.34, -0.82, 0.16, 0.008), w=0.0165))
    if style in ("bun", "plaits"):
        out.append(scalp(f, hairline()))
        knot = (0, 0.55, 1) if style == "bun" else (0, 1, 0.48)
        for x, y, z in ((0, -0.92, 0.52), (0.36, -0.86, 0.48), (0.68, -0.66, 0.34), (0.92, -0.38, 0.10), (1, 0.10, -0.12), (0.80, 0.62, -0.40), (0.34, 0.90, -0.60)):
            mid = np.array((x, y, z)) * 0.5 + np.array(knot) * 0.5 + (0.30 * x, 0, 0.15)
            g = c((x, y, z, 0.001), (*mid, 0.007), (knot[0] + 0.12 * x, knot[1], knot[2], 0.006), w=0.0205 if x else 0.0175, shape=(0.75, 1, 0.75, 0.4))
            out += [g] if x == 0 else [g, g.mirror()]
        if style == "bun":
            at = MIDDLE + unit(np.array(knot, float)) * 0.128
            for a in range(0, 360, 60):
                turn = rotation("x", -28) @ rotation("z", a)
                out.append(lock([at + turn @ q for q in np.array(((0.034, -0.004, -0.014), (0.031, 0.020, 0.006), (0.012, 0.026, 0.022), (-0.006, 0.010, 0.030)))], 0.0165, 0.012, [turn @ q for q in np.array(((1, 0, -0.2), (1, 0.6, 0.4), (0.3, 0.6, 1), (0, 0, 1.0)))], (0.7, 1, 0.9, 0.3), 5, True))
        else:  # from behind the ears to the front of the shoulders
            line = np.array(((0.082, 0.030, 1.600), (0.104, 0.012, 1.555), (0.106, -0.010, 1.505), (0.098, -0.040, 1.455), (0.090, -0.066, 1.405), (0.086, -0.078, 1.365)))
            s = np.linspace(0, 1, 7)
            at = np.stack([np.interp(s, np.linspace(0, 1, 6), line[:, i]) for i in range(3)], 1)
            for p, q in zip(at, at[1:]):  # one over the other
                way = q - p
                for m in (1, -1):
                    aside = unit(np.cross(way, (1, -0.6, 0))) * 0.0125 * m
                    out += both(lock([p + aside * 1.2 - way * 0.30, p + aside + way * 0.35, q - aside * 0.5 + way * 0.15], 0.0150, 0.0130, unit(np.array((1, -0.5, 0.1))), (0.6, 1, 0.45), 4, True))
            end = at[-1]
            out += both(lock([end, end + (0, -0.003, -0.020), end + (-0.002, -0.002, -0.045)], 0.0130, 0.0110, (1, -0.5, 0), (0.5, 1, 0.2), 4, True))
    if style == "curls":
        i = np.arange(110) + 0.5
        t, z = np.pi * (1 + 5**0.5) * i, 1 - 2 * i / 110
        d = np.column_stack([np.cos(t) * np.sqrt(1 - z * z), np.sin(t) * np.sqrt(1 - z * z), z])
        at = MIDDLE + d * (0.098 * f["width"], 0.108, 0.112) + _chance.normal(0, 0.0022, d.shape)
        at = at[hairline(1.700, 1.672, 1.556)(at) < 0]
        size = _chance.uniform(0.0165, 0.0225, len(at))
        curls = union(0.0035, skull_field(f, 0.0175), *[ball(p, r) for p, r in zip(at, size)])
        g = largest(solid(common_to(0.004, curls, hairline(1.692, 1.664, 1.545)), (-0.15, -0.15, 1.50), (0.15, 0.17, 1.82), 0.0034, 1300, "hair", False, 0.0009))
        q = g.v[:, None] - at
        own = np.linalg.norm(q, axis=2).argmin(1)
        q = q[np.arange(len(own)), own] / size[own][:, None]
        # Each curl winds round its own middle.
        g.uv = np.column_stack([np.clip(0.5 + 0.22 * q[:, 0] + 0.1 * q[:, 1], 0.02, 0.98), np.clip(0.46 - 0.22 * q[:, 2], 0.02, 0.98)])
        rises = (q * unit(at[own] - MIDDLE)).sum(1)
        g.tint = np.tile(np.clip(0.62 + 0.42 * rises, 0.45, 1)[:, None], 3)
        out.append(g)
    return out


# --------------------------------------------------------------------------
# Hats: (field, material) pairs, and how far down each covers the hair


def hat_form(kind, f):
    head = skull_field(f, 0.0185)
    if kind == "cap":
        dome = common_to(0.004, union(0.02, head, ball((0, -0.02, 1.735), (0.080, 0.088, 0.048))), half((0, -0.10, -1), (0, 0, 1.694)))
        seams = [ring((0, 0.012, 1.70), (np.cos(a), np.sin(a), 0), 0.103, 0.0022) for a in np.radians((0, 60, 120))]
        dome = minus(0.004, dome, *seams)
        peak = minus(0.003, ball((0, -0.112, 1.700), (0.080, 0.098, 0.019), rotation("x", 5)), ball((0, -0.104, 1.682), (0.075, 0.096, 0.021), rotation("x", 5)))  # thinner, its edge has holes
        peak = common_to(0.003, peak, half((0, 1, 0), (0, -0.055, 0)))
        return [(dome, "hat"), (peak, "hat_dark"), (ball((0, 0.010, 1.787), (0.009, 0.009, 0.006)), "hat_dark")]
    if kind == "beanie":
        dome = common_to(0.006, union(0.04, fatter(head, 0.004), ball((0, 0.045, 1.748), (0.076, 0.078, 0.058))), half((0, -0.12, -1), (0, 0, 1.690)))
        dome = minus(0.01, dome, ring((0, 0.015, 1.712), (0, 0.12, 1), 0.120, 0.012))
        rim = common_to(0.010, fatter(head, 0.009), half((0, -0.12, -1), (0, 0, 1.672)), half((0, 0.12, 1), (0, 0, 1.714)))
        return [(dome, "hat"), (rim, "hat_dark")]
    if kind == "flat":
        top = common_to(0.012, ball((0, -0.008, 1.714), (0.106, 0.134, 0.054), rotation("x", 9)), half((0, -0.14, -1), (0, 0, 1.686)))
        peak = common_to(0.003, ball((0, -0.107, 1.692), (0.070, 0.060, 0.009), rotation("x", 14)), half((0, 1, 0), (0, -0.06, 0)))
        return [(top, "hat"), (peak, "hat_dark")]
    if kind == "straw":
        crown = common_to(0.012, union(0.0, fatter(head, 0.001), limb((0, 0.012, 1.69), (0, 0.012, 1.755), 0.094, 0.082, ((1, 0, 0), 0.9))),
                          half((0, 0.08, -1), (0, 0, 1.690)), half((0, -0.08, 1), (0, 0, 1.799)))
        band = common_to(0.002, fatter(crown, 0.003), half((0, 0.08, -1), (0, 0, 1.690)), half((0, -0.08, 1), (0, 0, 1.730)))
        return [(crown, "hat"), (band, "hat_dark")]
    if kind == "captain":
        disc = common_to(0.008, ball((0, 0.004, 1.746), (0.126, 0.140, 0.033), rotation("x", 11)), half((0, -0.18, -1), (0, 0, 1.724)))
        rim = common_to(0.006, fatter(head, 0.004), half((0, -0.14, -1), (0, 0, 1.686)), half((0, 0.16, 1), (0, 0, 1.740)))
        peak = common_to(0.003, minus(0.003, ball((0, -0.100, 1.696), (0.078, 0.076, 0.021), rotation("x", 10)), ball((0, -0.096, 1.676), (0.084, 0.086, 0.022), rotation("x", 6))), half((0, 1, 0), (0, -0.060, 0)))
        return [(disc, "hat"), (rim, "hat_dark"), (peak, "hat_peak"), (ball((0, -0.110, 1.724), (0.015, 0.010, 0.012)), "buckle")]
    if kind == "tall":
        crown = common_to(0.010, union(0.0, fatter(head, 0.001), limb((0, 0.010, 1.69), (0, 0.016, 1.905), 0.094, 0.104, ((1, 0, 0), 0.90))), half((0, 0.06, -1), (0, 0, 1.696)), half((0, -0.10, 1), (0, 0, 1.862)))
        band = common_to(0.002, fatter(crown, 0.003), half((0, 0.06, -1), (0, 0, 1.690)), half((0, -0.06, 1), (0, 0, 1.735)))
        return [(crown, "hat"), (band, "hat_dark")]
    if kind == "baker":  # a soft puff on a band
        puff = ball((0, 0.016, 1.778), (0.122, 0.126, 0.056), rotation("x", -6))
        pleats = lambda p: 0.0045 * np.sin(13 * np.arctan2(p[:, 0], p[:, 1] - 0.016)) * np.clip(1.800 - p[:, 2], 0, 0.03) / 0.03
        rim = common_to(0.005, fatter(head, 0.005), half((0, -0.12, -1), (0, 0, 1.690)), half((0, 0.12, 1), (0, 0, 1.738)))
        return [(lambda p: puff(p) + pleats(p), "hat"), (rim, "hat_dark")]
    if kind == "headscarf":  # tied below the chin
        cloth = union(0.03, fatter(head, 0.004), ball((0, 0.024, 1.625), (0.100, 0.092, 0.120)))
        cloth = common_to(0.008, cloth, half((0, -1, 0.10), (0, -0.036, 1.62)), half((0, 0, -1), (0, 0, 1.505)))
        # Folds run from the knot round the head, and behind hangs the corner with its seam.
        corner = limb((0, 0.100, 1.560), (0, 0.112, 1.440), 0.052, 0.010, ((0, 1, 0), 0.35))
        folded = union(0.02, cloth, corner)
        cloth = lambda p: folded(p) + 0.0042 * np.sin(20 * np.arctan2(p[:, 2] - 1.47, p[:, 1] + 0.06))
        seam = lambda p: 0.8 * (np.abs(p[:, 2] - 1.530 - 0.80 * np.abs(p[:, 0])) - 0.0105)
        seam = common_to(0.001, fatter(cloth, 0.0022), seam, half((0, -1, 0), (0, 0.045, 0)))
        knot = union(0.008, pair(limb((0.070, -0.020, 1.545), (0.010, -0.066, 1.476), 0.016, 0.010)), ball((0, -0.072, 1.470), (0.015, 0.012, 0.013)), pair(ball((0.018, -0.076, 1.448), (0.012, 0.007, 0.022), rotation("y", -22))))
        return [(cloth, "hat"), (seam, "hat_dark"), (knot, "hat_dark")]
    if kind == "mayor":  # a bowler
        crown = common_to(0.010, union(0.03, fatter(head, 0.001), ball((0, 0.012, 1.735), (0.088, 0.102, 0.078))), half((0, 0.06, -1), (0, 0, 1.696)))
        band = common_to(0.002, fatter(crown, 0.003), half((0, 0.06, -1), (0, 0, 1.690)), half((0, -0.06, 1), (0, 0, 1.722)))
        return [(crown, "hat"), (band, "hat_dark")]
    if kind == "paper":  # of those who sell ice cream
        away = lambda p: (p[:, 1] - 0.010)**2
        boat = lambda p: 0.8 * np.maximum(np.maximum(np.abs(p[:, 0]) - 0.083 + 3.9 * away(p), 1.716 - 0.5 * away(p) - p[:, 2]), p[:, 2] - 1.786 + 0.45 * np.abs(p[:, 0]) - 1.1 * away(p))
        band = common_to(0.001, lambda p: boat(p) - 0.002, between_(1.722, 1.736))
        return [(boat, "hat"), (band, "hat_dark")]
    if kind == "nurse":
        cap = common_to(0.006, ball((0, 0.012, 1.757), (0.062, 0.040, 0.038)), half((0, -0.3, -1), (0, 0, 1.744)))
        return [(cap, "hat"), (ball((0, -0.026, 1.770), (0.010, 0.004, 0.010)), "hat_dark")]
    if kind == "band":
        return [(common_to(0.005, skull_field(f, 0.024), half(BAND, (0, -0.08, 1.733)), half(-BAND, (0, -0.08, 1.699))), "hat")]
    raise KeyError(kind)


def between_(lo, hi):
    return common_to(0, half((0, 0, 1), (0, 0, hi)), half((0, 0, -1), (0, 0, lo)))


BAND = unit(np.array((0, 0.42, 1)))
BRIMS = dict(straw=1.0, tall=0.86, mayor=0.74)


def brim(kind):
    w = BRIMS[kind]
    g = lathe([(0.075, 0.004), (0.125 * w, 0.001), (0.172 * w, 0.000), (0.175 * w, 0.003), (0.172 * w, 0.006), (0.125 * w, 0.007), (0.075, 0.010)], 26, mat="hat", ring=True)
    return hard(g.bend(lambda p: p * (1, 1.04, 1) + np.column_stack([0 * p[:, 0], 0 * p[:, 0] + 0.012, 1.702 + 0.08 * p[:, 1] + 2.2 * p[:, 0]**2 - 1.2 * p[:, 1]**2])))
