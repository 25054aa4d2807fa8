"""Builds what the kit shop sells: wheels, wings, seats and all else that makes a car faster, or look it.

    blender -b -P car_kits.py -- kits.glb

Every car stands on one platform, so one part of each kind fits all of them. A part has the origin of the one
whose place it takes; `short` and `roof` are for cars whose tail is shorter or whose wing sits on the roof.
"""
import json
import math
import struct
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
import artkit  # noqa: E402
import car_surface  # noqa: E402
from car_body import hull_points  # noqa: E402
from car_cabin import *  # noqa: E402,F403
from car_engine import CYLINDERS, MIDDLE  # noqa: E402

artkit.MATERIALS.update({
    "graphite": ((0.045, 0.047, 0.052), 0.85, 0.30, 1, 0),
    "bronze": ((0.46, 0.25, 0.085), 0.95, 0.28, 1, 0),
    "machined": ((0.74, 0.75, 0.77), 1, 0.16, 1, 0),
    "anodized_red": ((0.52, 0.012, 0.016), 0.75, 0.26, 1, 0),
    "anodized_blue": ((0.012, 0.075, 0.42), 0.75, 0.26, 1, 0),
    "titanium": ((0.26, 0.22, 0.42), 0.95, 0.22, 1, 0),
    "carbon": ((0.030, 0.032, 0.036), 0.25, 0.14, 1, 0),
    "suede": ((0.022, 0.022, 0.025), 0, 1, 1, 0),
    "cloth_red": ((0.19, 0.010, 0.012), 0, 0.95, 1, 0),
    "cloth_dark": ((0.030, 0.031, 0.035), 0, 0.95, 1, 0),
    "silicone": ((0.012, 0.055, 0.36), 0, 0.4, 1, 0),
    "filter_red": ((0.40, 0.016, 0.014), 0, 0.8, 1, 0),
    "caliper_yellow": ((0.56, 0.28, 0.008), 0, 0.22, 1, 0),
    "cone_yellow": ((0.42, 0.26, 0.01), 0, 0.7, 1, 0),
    "tube_glow": ((0.05, 0.55, 0.62), 0, 0.2, 1, 2.5),
    "tape": ((0.85, 0.62, 0.02), 0, 0.6, 1, 0),
})
car_surface.RELIEF.update({"carbon": ("weave", 0.045), "cloth_red": ("weave", 0.10), "cloth_dark": ("weave", 0.10), "suede": ("pile", 0.05), "silicone": ("grain", 0.05)})
artkit.TEXTURED.update({"carbon": 0.045, "cloth_red": 0.10, "cloth_dark": 0.10, "suede": 0.05, "silicone": 0.05})

ROW, ROOM = 9, 3.0
made = []


def kit(name, geo, screws=(), axis=(0, 0, 1), size=10):
    """A part round its own origin. All stand apart, so that none throws a shade on another."""
    at = np.array((len(made) % ROW * ROOM, len(made) // ROW * ROOM, 0.0))
    o = part(name, geo.move(*at), at)
    if len(screws):
        bolts(o, [at + p for p in screws], axis, size)
    made.append(o)
    return o


def beside(owner, name, geo, **extras):
    """Something on a part that moves or shows on its own."""
    at = np.array(owner.location)
    return part(name, geo.move(*at), at, owner, **extras)


# --------------------------------------------------------------------------
# Wheels

OUTER, BEAD = 0.3156, 0.236  # larger rims below thinner tyres


def wider(g):
    """Draws everything between hub and tyre outwards."""
    def out(v):
        r = np.hypot(v[:, 0], v[:, 2])
        to = np.where(r > 0.205, OUTER - (OUTER - r) * (OUTER - BEAD) / (OUTER - 0.205), r * BEAD / 0.205)
        return v * np.stack([to / np.maximum(r, 1e-6), np.ones(len(v)), to / np.maximum(r, 1e-6)], 1)
    return g.bend(out)


def spoke(r0, r1, w0, w1, mat, lean=0.0, depth=0.020, dish=0.012, face=None):
    """One arm from the hub up to the lip; `lean` moves its outer end aside, `dish` sinks its middle, `face` is what its front is cut to."""
    t = np.linspace(0, 1, 9)

    def arm(share, front, back, mat):
        rings = []
        for k in t:
            half, r, y = share * (w0 + (w1 - w0) * k) / 2, r0 + (r1 - r0) * k, -0.062 - 0.021 * k**1.5 + dish * math.sin(math.pi * k)
            rings.append([(lean * k**0.8 + a * half, y + b, r) for a, b in ((-0.8, front), (0.8, front), (1, back), (-1, back))])
        return loft(rings, mat)

    g = arm(1, 0, depth, mat)
    return g + arm(0.84, -0.0012, 0.004, face) if face else g


def hub_cap(mat):
    g = lathe([(0.066, -0.046), (0.068, -0.062), (0.062, -0.070), (0.034, -0.066), (0.031, -0.078), (0.026, -0.082), (0, -0.082)][::-1], sides_of_wheel(28, 40), "y", mat=mat)
    return g + sheet_quad("badge car", 0.032, 0.016).turn("x", 90).move(0, -0.0828, 0)


def wheel(name, rim, stripe):
    g = (wider(rim_well("machined")) + rim).turn("z", 90)
    nuts = [(0.06, BOLT_CIRCLE * math.cos(a), BOLT_CIRCLE * math.sin(a)) for a in np.arange(5) * math.pi * 0.4 + math.pi / 2]
    o = kit(name, g, nuts, (1, 0, 0), 17)
    beside(o, f"{name} tyre", wider(tyre()).turn("z", 90))
    ring = lathe([(0.2365, -0.0925), (0.2385, -0.0985), (0.2290, -0.0975), (0.2275, -0.0915)], sides_of_wheel(48), "y", mat=stripe, ring=True)
    cap = lathe([(0.030, -0.080), (0.026, -0.0905), (0.012, -0.0925), (0, -0.0925)][::-1], 24, "y", mat=stripe)
    beside(o, f"{name} pro", (ring + cap).turn("z", 90), kind="pro")


def build_wheels_kit():
    fan = join(*[spoke(0.056, 0.229, 0.018, 0.013, "graphite", s * 0.021, face="machined").turn("y", 36 * i) for i in range(10) for s in (-1, 1)])
    lip = lathe([(0.222, -0.078), (0.224, -0.090), (0.214, -0.088), (0.210, -0.074)], sides_of_wheel(48), "y", mat="machined", ring=True)
    wheel("street wheel", fan + lip + hub_cap("graphite"), "anodized_red")
    arms = join(*[spoke(0.054, 0.229, 0.030, 0.025, "bronze", s * 0.040, 0.026, 0.016).turn("y", 72 * i) for i in range(5) for s in (-1, 1)])
    for i in range(20):
        a = 2 * math.pi * i / 20
        arms += rod(0.0042, 0.006, "y", (0.2205 * math.sin(a), -0.0930, 0.2205 * math.cos(a)), 6, 0.001, "machined")
    lip = lathe([(0.2225, -0.0850), (0.2262, -0.0915), (0.2160, -0.0925), (0.2130, -0.0830)], sides_of_wheel(48), "y", mat="bronze", ring=True)
    wheel("pro wheel", arms + lip + hub_cap("bronze"), "anodized_blue")


# --------------------------------------------------------------------------
# Wings


def blade(half, chord, thick, mat, bow=0.0, drop=0.0, tilt=0.0):
    """A wing across the car, its leading edge to -y."""
    t = np.linspace(0, 1, 9)
    top = [(-chord / 2 + chord * k, thick * (1.5 * math.sqrt(k) - 1.6 * k + 0.1 * k * k) + 0.0012) for k in t]
    low = [(y, -thick * 0.42 * math.sin(math.pi * (y / chord + 0.5)) - 0.0008) for y, _ in top[::-1]]
    c, s = math.cos(math.radians(tilt)), math.sin(math.radians(tilt))
    profile = [(-(y * c - z * s), y * s + z * c) for y, z in top + low]
    x = np.linspace(-half, half, 17)
    return sweep(profile, [(a, -bow * (a / half)**2, -drop * (a / half)**4) for a in x], mat)


def end_plate(x, low, high, front, back, mat):
    return prism(fillet([(front, low), (back, low), (back, high), (front + 0.03, high)], 0.012, 3), 0.006, "x", (x, 0, 0), 0.0015, mat)


def pylon(x, height, mat):
    """A broad stand that grows out of the lid and narrows up to the wing."""
    rings = [[(x + a * 0.5 * wide, y + b * 0.5 * deep, z) for a, b in ((-1, -0.7), (-0.8, -1), (0.8, -1), (1, -0.7), (1, 0.7), (0.8, 1), (-0.8, 1), (-1, 0.7))]
             for wide, deep, y, z in ((0.150, 0.150, 0.002, 0.0), (0.118, 0.132, 0.014, 0.022), (0.100, 0.122, 0.034, height * 0.6), (0.104, 0.130, 0.050, height))]
    return loft(rings, mat)


FEET = [(x, -0.034, 0.01) for x in (-0.46, 0.46)]
ROOF_FEET = [(x, -0.034, 0.01) for x in (-0.40, 0.40)]


def build_spoilers():
    # High enough to be seen over the lid from where the player stands, with ends that hang down.
    g = blade(0.665, 0.215, 0.030, "paint_color", 0.030, 0.060, 10).move(0, 0.050, 0.110)
    g += blade(0.640, 0.030, 0.010, "plastic_black", 0.030, 0.055, 28).move(0, 0.156, 0.136)
    g += both(pylon(0.46, 0.106, "paint_color"))
    g += box((0.34, 0.010, 0.012), (0, 0.150, 0.1185), 0.003, "lens_red")
    kit("street spoiler", spare_paint(g), FEET, size=8)
    g = blade(0.66, 0.24, 0.024, "carbon", 0, 0, 9).move(0, 0.060, 0.265) + blade(0.655, 0.085, 0.010, "carbon", 0, 0, 24).move(0, 0.205, 0.312)
    g += both(end_plate(0.663, 0.190, 0.345, -0.075, 0.245, "carbon") + end_plate(0.6665, 0.212, 0.228, -0.050, 0.225, "anodized_red"))
    swan = prism(fillet([(-0.040, 0.004), (0.045, 0.004), (0.030, 0.140), (-0.010, 0.292), (0.062, 0.300), (0.058, 0.318), (-0.034, 0.312), (-0.020, 0.130)], 0.006, 2), 0.008, "x", (0.46, 0, 0), 0.002, "machined")
    g += both(swan + box((0.060, 0.115, 0.006), (0.46, 0, 0.002), 0.002, "metal_dark"))
    kit("pro spoiler", g, FEET, size=8)

    g = blade(0.55, 0.270, 0.020, "paint_color", 0.030, 0.020, 3).move(0, 0.100, 0.066)
    g += blade(0.53, 0.030, 0.010, "plastic_black", 0.030, 0.018, 24).move(0, 0.232, 0.084)
    g += both(prism(fillet([(-0.050, -0.004), (0.060, -0.010), (0.090, 0.062), (-0.020, 0.060)], 0.006, 2), 0.014, "x", (0.40, 0, 0), 0.003, "paint_color"))
    g += box((0.28, 0.010, 0.012), (0, 0.238, 0.062), 0.003, "lens_red")
    kit("street spoiler roof", spare_paint(g), ROOF_FEET, size=8)
    g = blade(0.55, 0.245, 0.018, "carbon", 0.020, 0.006, -2).move(0, 0.085, 0.046) + blade(0.545, 0.150, 0.013, "carbon", 0, 0, 9).move(0, 0.135, 0.125)
    g += both(end_plate(0.552, 0.022, 0.160, 0.000, 0.225, "carbon") + end_plate(0.5555, 0.100, 0.112, 0.020, 0.210, "anodized_red"))
    g += both(prism(fillet([(-0.050, -0.004), (0.060, -0.010), (0.080, 0.042), (-0.030, 0.042)], 0.006, 2), 0.010, "x", (0.40, 0, 0), 0.003, "machined"))
    kit("pro spoiler roof", g, ROOF_FEET, size=8)


# --------------------------------------------------------------------------
# Bumpers


def bumper(name, s, side, reach):
    """Painted down to a black lip; `s` is -1 in front, `side` how far it runs back along the car."""
    skin = [(-0.03, -0.150), (0.016, -0.156), (0.038, -0.120), (0.046, -0.040), (0.046, 0.030), (0.036, 0.066), (0.018, 0.084), (-0.03, 0.088)]
    lip = [(-0.05, -0.006), (reach, -0.010), (reach + 0.004, -0.002), (0.010, 0.010), (-0.05, 0.010)]
    groove = [(0.041, -0.006), (0.049, -0.006), (0.049, 0.006), (0.041, 0.006)]
    half = [(0.810, -side * s), (0.812, -0.080 * s), (0.5, -0.018 * s)]
    plan = fillet(half + [(0, 0)] + [(-x, y) for x, y in half[::-1]], (0, 0.11, 0.3, 0.35, 0.3, 0.11, 0), 7)
    path = np.column_stack([plan, np.zeros(len(plan))])
    g = painted_strip([(a * s, b) for a, b in skin], path, int(s > 0))
    g += sweep([(a * s, b) for a, b in groove], path + (0, 0, 0.052), "plastic_black")
    g += sweep([(a * s, b) for a, b in lip], path * (0.985, 1, 1) - (0, 0, 0.158), "carbon")
    face = 0.047 * s
    if s < 0:
        mouth = fillet([(-0.34, -0.142), (0.34, -0.142), (0.30, -0.072), (-0.30, -0.072)], 0.014, 3)
        g += prism(mouth, 0.010, "y", (0, face * 0.86, 0), 0.002, "plastic_black")
        for x in np.linspace(-0.30, 0.30, 19):
            g += box((0.003, 0.006, 0.058), (x, face * 0.86 - 0.006, -0.108), 0, "metal_dark")
        for x in (-0.50, 0.50):
            at = np.array((x, face + 0.014, -0.100))
            g += lathe([(0.042, -0.010), (0.050, -0.006), (0.050, 0.020), (0.042, 0.020)], 24, "y", at, "plastic_black", True)
            g += lathe([(0, -0.012), (0.030, -0.009), (0.043, -0.002), (0.043, 0.006)], 20, "y", at, "lens_clear")
            g += lathe([(0.042, 0), (0.030, 0.012), (0.010, 0.018), (0, 0.018)], 20, "y", at, "reflector")
        hook = torus(0.022, 0.006, "x", (0, 0, 0), 20, "anodized_red") + box((0.012, 0.040, 0.014), (0, 0.038, 0), 0.003, "anodized_red")
        g += hook.move(0.235, face - 0.030, -0.150)
    else:
        for x in np.linspace(-0.34, 0.34, 7):
            g += prism([(-0.10, -0.185), (0.030, -0.200), (0.052, -0.160), (-0.10, -0.130)], 0.006, "x", (x, 0, 0), 0.001, "carbon")
        g += both(box((0.120, 0.012, 0.020), (0.52, face + 0.001, -0.010), 0.004, "lens_red"))
    kit(name, g, [(x, -0.10 * s, 0) for x in (-0.5, -0.35, 0.35, 0.5)], (0, -s, 0), 13)


def lower_edge(car, name, s):
    """How a bumper of that car runs round its end, seen from above: from its right side to its left one."""
    here = Path(__file__).resolve().parent
    file = next(f for f in (here / car, here / "../content/models" / car) if f.exists())
    data = file.read_bytes()
    size = struct.unpack("<I", data[12:16])[0]
    tree = json.loads(data[20:20 + size])
    bodies = [(file.parent / b["uri"]).read_bytes() if "uri" in b else data[28 + size:] for b in tree["buffers"]]
    points = []
    for piece in tree["meshes"][next(n for n in tree["nodes"] if n["name"] == name)["mesh"]]["primitives"]:
        a = tree["accessors"][piece["attributes"]["POSITION"]]
        view = tree["bufferViews"][a["bufferView"]]
        start, step = view.get("byteOffset", 0) + a.get("byteOffset", 0), view.get("byteStride", 12)
        points += [struct.unpack_from("<3f", bodies[view["buffer"]], start + i * step) for i in range(a["count"])]
    p = np.array(points)
    # Its outermost points, by direction from the middle of the car; in the middle it may end higher than at the sides.
    middle = 0.9
    x, y, out = p[:, 0], p[:, 1], -s * p[:, 2] + middle
    angle, reach = np.arctan2(x, out), np.hypot(x, out)
    low = y < y.min() + 0.05
    path = []
    for a in np.linspace(angle[low].max(), angle[low].min(), 41):
        near = np.abs(angle - a) < 0.06
        skin = near & (reach > reach[near].max() - 0.10)
        rim = skin & (y < y[skin].min() + 0.04)
        r = reach[rim].max()
        path.append((r * np.sin(a), s * (r * np.cos(a) - middle), y[skin].min()))
    path = np.pad(np.array(path), ((2, 2), (0, 0)), "edge")
    return np.column_stack([np.convolve(path[:, i], np.ones(5) / 5, "valid") for i in range(3)])


def lips(car):
    """What turns the bumpers of a fast car, which are cut from its skin, into better ones."""
    front = lower_edge(f"car_{car}.glb", "bumper front", -1)
    lip = [(0.07, -0.004), (-0.055, -0.012), (-0.060, -0.004), (-0.012, 0.012), (0.07, 0.012)]
    g = sweep(lip, front, "carbon") + sweep([(-0.056, -0.0135), (-0.063, -0.0135), (-0.063, -0.0025), (-0.056, -0.0025)], front[8:-8], "anodized_red")
    for side, k in ((1, 6), (-1, -7)):
        at, way = front[k], unit(front[k + 1] - front[k])
        for high, long in ((0.085, 0.17), (0.150, 0.13)):
            blade_ = prism(fillet([(-long / 2, -0.004), (long / 2, -0.004), (long / 2 - 0.03, 0.052), (-long / 2 + 0.01, 0.010)], 0.006, 2), 0.005, "z", (0, 0, 0), 0.001, "carbon")
            turn = math.degrees(math.atan2(way[1], way[0]))
            g += blade_.scale(y=-1).turn("x", 12).turn("z", turn).move(*(at + (0, 0, high)))
    g += (torus(0.022, 0.006, "x", (0, 0, 0), 20, "anodized_red") + box((0.012, 0.050, 0.014), (0, 0.040, 0), 0.003, "anodized_red")).move(0.26, front[20][1] - 0.018, front[20][2] + 0.030)
    kit(f"{car} lip front", g)

    back = lower_edge(f"car_{car}.glb", "bumper back", 1)
    blade_ = [(-0.07, 0.010), (0.004, 0.012), (0.030, 0.002), (0.028, -0.005), (-0.07, -0.004)]
    g = sweep(blade_, back[3:-3], "carbon")
    end = back[20][1]
    for x in np.linspace(-0.36, 0.36, 7):
        g += prism([(end - 0.24, back[20][2] - 0.012), (end + 0.006, back[20][2] - 0.046), (end + 0.026, back[20][2] - 0.004), (end - 0.24, back[20][2] + 0.004)], 0.006, "x", (x, 0, 0), 0.001, "carbon")
    g += box((0.060, 0.012, 0.022), (0, end + 0.016, back[20][2] + 0.018), 0.005, "lens_red")
    kit(f"{car} lip back", g)


# --------------------------------------------------------------------------
# Inside


def build_cabin_kit():
    tilt = 62  # of the steering column
    g = torus(0.178, 0.0145, mat="suede", seg=44)
    flat = fillet([(-0.170, -0.022), (0.170, -0.022), (0.170, 0.022), (0.030, 0.034), (-0.030, 0.034), (-0.170, 0.022)], 0.010, 3)
    arm = prism(flat, 0.0045, "z", (0, 0, -0.010), 0.001, "machined") + prism(fillet([(-0.020, -0.172), (0.020, -0.172), (0.030, 0), (-0.030, 0)], 0.006, 2), 0.0045, "z", (0, 0, -0.010), 0.001, "machined")
    holes = [(s * x, 0, r) for s in (-1, 1) for x, r in ((0.070, 0.014), (0.104, 0.011), (0.134, 0.008))] + [(0, -y, r) for y, r in ((0.070, 0.014), (0.104, 0.011), (0.134, 0.008))]
    g += carve(arm, join(*[rod(r, 0.04, "z", (x, y, -0.010), 18, 0, "metal_dark") for x, y, r in holes]))
    g += lathe([(0.040, -0.020), (0.044, -0.008), (0.040, 0.004), (0.030, 0.006)], 28, mat="plastic_black")
    g += lathe([(0.028, 0.004), (0.028, 0.010), (0.022, 0.013), (0, 0.014)], 28, mat="anodized_red")
    for a in np.arange(6) * math.pi / 3:
        g += rod(0.0035, 0.004, "z", (0.036 * math.cos(a), 0.036 * math.sin(a), 0.006), 6, 0, "metal")
    mark = [(0.178 * math.sin(a), 0.178 * math.cos(a), 0) for a in np.radians(np.linspace(-5, 5, 5))]
    g += tube(mark, 0.0151, 12, smooth=False, mat="tape")
    normal = (0.0, math.sin(math.radians(tilt)), math.cos(math.radians(tilt)))
    kit("street steering wheel", g.turn("z", 180).turn("x", -tilt), [(0, 0, 0)], normal, 17)

    s = no_bottom(cushion((0.44, 0.48, 0.11), (0, 0.00, 0.175), 0.035, 0.008, 0, "suede", "cloth_red", 0.12), 0.12).turn("x", -6)
    s += both(cushion((0.075, 0.50, 0.145), (0.222, 0.0, 0.215), 0.030, 0.004, 0, "suede", "suede", 0.14).turn("x", -6))
    back = cushion((0.40, 0.66, 0.085), (0, 0, 0), 0.036, 0.006, 0, "suede", "cloth_red", 0.12).turn("x", 90)
    back += both(cushion((0.080, 0.44, 0.150), (0, 0, 0), 0.032, 0.004, 0, "suede", "suede", 0.14).turn("x", 90).turn("z", 12).move(0.212, -0.035, -0.080))
    back += both(cushion((0.070, 0.16, 0.120), (0, 0, 0), 0.030, 0.003, 0, "suede", "suede", 0.14).turn("x", 90).turn("z", 16).move(0.186, -0.026, 0.250))
    back += both(box((0.062, 0.012, 0.026), (0.070, -0.046, 0.190), 0.005, "machined") + box((0.046, 0.014, 0.014), (0.070, -0.047, 0.190), 0.002, "plastic_black"))
    shell = fillet([(-0.250, -0.34), (0.250, -0.34), (0.256, 0.06), (0.215, 0.215), (0.175, 0.340), (-0.175, 0.340), (-0.215, 0.215), (-0.256, 0.06)], 0.05, 4)
    back += prism(shell, 0.018, "y", (0, 0.050, 0), 0.006, "carbon")
    s += back.turn("x", -13).move(0, 0.265, 0.56)
    s += both(box((0.030, 0.46, 0.040), (0.17, 0, 0.070), 0.006, "metal_dark") + box((0.016, 0.42, 0.075), (0.232, 0.010, 0.115), 0.004, "carbon"))
    s += box((0.40, 0.40, 0.030), (0, 0.02, 0.105), 0.008, "carbon")
    kit("street seat", s, [(x, y, 0.03) for x in (-0.17, 0.17) for y in (-0.21, 0.21)], size=13)


# --------------------------------------------------------------------------
# What makes it faster


def build_exhaust_kit(name, axle, middle, length, end):
    """Wide pipes to two tips, from the flange before the rear axle on."""
    y0 = axle - 0.35 + 0.012
    at = lambda x, y, z: (x - 0.24, y - y0, z - 0.20)
    g = tube([at(0.24, y0 - 0.007, 0.20), at(0.27, axle - 0.17, 0.40), at(0.30, axle + 0.13, 0.40), at(0.36, middle - length / 2 - 0.04, 0.27)], 0.027, 16, mat="machined")
    drum = [(0.030, -length / 2 - 0.045), (0.078, -length / 2 - 0.004), (0.082, -length / 2 + 0.004), (0.080, -length / 2 + 0.016), (0.080, length / 2 - 0.016), (0.082, length / 2 - 0.004), (0.078, length / 2 + 0.004), (0.030, length / 2 + 0.045)]
    g += lathe(drum, 32, "y", at(0.36, middle, 0.265), "machined").paint("titanium", lambda p: abs(p[1] - at(0, middle, 0)[1]) > length / 2 - 0.015)
    for dx in (-0.050, 0.050):
        tip = at(0.37 + dx, end, 0.274)
        g += tube([at(0.36, middle + length / 2 + 0.02, 0.262), at(0.36 + dx * 0.8, end - 0.14, 0.276), (tip[0], tip[1] - 0.05, tip[2])], 0.021, 14, mat="machined")
        g += lathe([(0.030, -0.110), (0.036, -0.105), (0.041, 0.012), (0.037, 0.014), (0.033, -0.09)], 26, "y", tip, "titanium", True)
        g += lathe([(0.0405, 0.004), (0.0425, 0.010), (0.0395, 0.0165), (0.0365, 0.013)], 26, "y", tip, "machined", True)
        g += rod(0.033, 0.002, "y", (tip[0], tip[1] - 0.075, tip[2]), 16, 0, "rubber")
    # They hang from the floor behind the bumper, where one sees them from.
    g += box((0.150, 0.022, 0.012), at(0.37, end - 0.085, 0.314), 0.004, "machined")
    for dx in (-0.050, 0.050):
        g += box((0.026, 0.016, 0.10), at(0.37 + dx, end - 0.085, 0.366), 0.004, "rubber")
    g += prism(fillet([(-0.050, -0.033), (0.050, -0.033), (0.050, 0.033), (-0.050, 0.033)], 0.012, 2), 0.010, "y", (0, 0, 0), 0.002, "machined")
    o = kit(name, g, [(d, 0.003, 0) for d in (-0.035, 0.035)], (0, 1, 0), 13)
    marker("exhaust tip", np.array(o.location) + at(0.42, end + 0.015, 0.274), o, (0, 1, 0))


def build_engine_kit():
    g = lathe([(0.044, -0.024), (0.060, -0.020), (0.062, 0.026), (0.050, 0.040), (0, 0.041)], 28, mat="machined")
    g += tube([(-0.040, -0.010, 0.008), (-0.095, -0.045, 0.008), (-0.125, -0.105, 0.004), (-0.132, -0.140, 0.000)], 0.033, 18, 5, "machined")
    cone = lathe([(0.040, 0), (0.058, 0.010), (0.047, 0.135), (0.040, 0.142)], 40, "y", mat="filter_red")
    cone += join(*[box((0.004, 0.124, 0.010), (0, 0.072, 0.0515), 0, "filter_red").turn("x", 5, (0, 0.072, 0.05)).turn("y", a) for a in range(0, 360, 10)])
    cone += lathe([(0.043, 0.138), (0.046, 0.146), (0.030, 0.154), (0, 0.155)], 28, "y", mat="machined")
    cone += lathe([(0.036, -0.012), (0.044, -0.012), (0.044, 0.004), (0.036, 0.004)], 28, "y", mat="metal", ring=True)
    g += cone.turn("z", 180).turn("z", -4).move(-0.132, -0.142, 0.000)
    kit("advanced intake", g, [(0, 0, 0.03)], size=13)

    ports, x0 = CYLINDERS - MIDDLE, 0.002
    g, joint = Geo(), np.array((0.098, 0.050, -0.030))
    for y in ports:
        mid = y + (joint[1] - y) * 0.55
        g += tube([(x0, y, 0), (0.045, y, 0.006), (0.088, mid, 0.012), joint], 0.0190, 12, 5, "titanium")
        g += prism(fillet([(-0.036, -0.024), (0.036, -0.024), (0.036, 0.024), (-0.036, 0.024)], 0.008, 2), 0.009, "x", (0, y, 0), 0.002, "machined")
    center = np.array((0.132, 0.048, -0.072))
    hot, cold = center + (0, 0.034, 0), center - (0, 0.040, 0)
    g += torus(0.036, 0.024, "y", hot, 26, "metal_rust") + rod(0.030, 0.044, "y", hot, 20, 0.004, "metal_rust")
    g += torus(0.040, 0.021, "y", cold, 28, "machined") + lathe([(0.030, 0.036), (0.036, -0.018), (0.041, -0.030), (0.036, -0.030), (0.027, 0.02)][::-1], 28, "y", cold, "machined", True)
    g += rod(0.024, 0.060, "y", center, 18, 0.004, "metal_cast") + rod(0.012, 0.020, "y", cold - (0, 0.010, 0), 12, 0.004, "metal_dark")
    g += lathe([(0.014, 0), (0.030, 0.008), (0.030, 0.030), (0.020, 0.040), (0, 0.041)], 22, "z", center + (0.030, 0.040, 0.040), "anodized_red")
    g += tube([hot + (-0.020, 0.030, -0.010), (0.095, 0.098, -0.170), (0.078, 0.100, -0.260), (0.076, 0.100, -0.318)], 0.027, 14, mat="titanium")
    g += prism([(-0.045, -0.03), (0.045, -0.03), (0.045, 0.03), (-0.045, 0.03)], 0.010, "z", (0.076, 0.100, -0.318), 0.003, "machined")
    ends = ((ports[0], -0.028), (ports[1], 0.028), (ports[2], -0.028), (ports[3], 0.028))
    turbo = kit("advanced turbo", g, [(0.004, y + d, -0.015) for y, d in ends], (1, 0, 0), 12)

    # To the carburettor, over the valve cover: the only way below the lowest hood. A hand reaches past it, so it is no part of the hull.
    to = [np.array(p) - (0.124, MIDDLE, 0.64) for p in ((0.100, -1.465, 0.789), (0.050, -1.482, 0.800), (-0.050, -1.484, 0.801), (-0.095, -1.490, 0.794))]
    up = [np.array(p) - (0.124, MIDDLE, 0.64) for p in ((0.296, -1.342, 0.575), (0.300, -1.350, 0.640), (0.262, -1.385, 0.706), (0.180, -1.425, 0.752))] + to[:1]
    down = to[-1:] + [np.array(p) - (0.124, MIDDLE, 0.64) for p in ((-0.135, -1.506, 0.755), (-0.170, -1.500, 0.712), (-0.222, -1.474, 0.692), (-0.245, -1.435, 0.688), (-0.245, -1.394, 0.686))]
    g = tube(to, 0.0200, 16, 5, "machined") + tube(up, 0.0230, 16, 6, "silicone") + tube(down, 0.0230, 16, 6, "silicone")
    for p, q in ((up[0], up[1]), (up[-1], up[-2]), (down[0], down[1]), (down[-1], down[-2])):
        way = unit(q - p)
        g += tube([p + way * 0.008, p + way * 0.018], 0.0245, 16, smooth=False, mat="metal")
    beside(turbo, "charge pipe", g, kind="pipe")


def build_calipers():
    def arc(a0, a1, r):
        return [(0, r * math.cos(a), r * math.sin(a)) for a in np.radians(np.linspace(a0, a1, 13))]

    for row, way in (("f", 1), ("r", -1)):
        g = sweep([(-0.044, -0.030), (0.034, -0.030), (0.042, -0.020), (0.042, 0.012), (0.030, 0.022), (-0.044, 0.022)], arc(-22, 50, 0.128), "caliper_yellow", up=(1, 0, 0))
        for a in (-10, 14, 38):
            p = np.array(arc(a, a, 0.124)[0])
            g += rod(0.0165, 0.010, "x", p + (0.044, 0, 0), 18, 0.003, "caliper_yellow") + rod(0.0165, 0.016, "x", p - (0.050, 0, 0), 18, 0.003, "caliper_yellow")
        g += tube([(0.000, 0.155, -0.045), (0.000, 0.150, 0.104)], 0.004, 8, smooth=False, mat="copper")
        g += box((0.050, 0.052, 0.016), (0, 0.100, 0.030), 0.003, "metal_dark")
        for side in SIDES:
            one = sided(side, g.scale(y=way).move(0, -0.11 * way, -0.03))
            kit(f"advanced caliper {row}{side}", one, sided(side, [np.array((-0.045, 0.020 * way, z - 0.03)) for z in (-0.018, 0.078)]), sided(side, (-1, 0, 0)), 14)


def bottle(r, low, high, mat, valve="copper"):
    g = lathe([(0.020, low), (r * 0.8, low + 0.010), (r, low + 0.035), (r, high - 0.085), (r * 0.88, high - 0.055), (0.030, high - 0.030), (0.022, high - 0.020), (0.022, high)], 30, "y", mat=mat)
    g += rod(0.016, 0.045, "y", (0, high + 0.020, 0), 14, 0.003, valve) + rod(0.026, 0.010, "z", (0, high + 0.020, 0.030), 16, 0.003, "anodized_red")
    return g + rod(0.006, 0.035, "z", (0, high + 0.020, 0.018), 8, 0.001, "metal")


def straps(r, x=0.0, z=0.0):
    return join(*[lathe([(r + 0.001, -0.012), (r + 0.004, -0.012), (r + 0.004, 0.012), (r + 0.001, 0.012)], 28, "y", (x, y, z), "machined", True) + box((r * 1.9, 0.024, 0.020), (x, y, -0.074), 0.004, "metal_dark") for y in (-0.13, 0.07)])


def build_nitro():
    where = [(0.050, y, -0.064) for y in (-0.13, 0.07)]
    line = tube([(0, 0.255, 0), (-0.04, 0.275, 0.01), (-0.10, 0.20, -0.06), (-0.12, 0.02, -0.075)], 0.006, 6, 5, "metal")
    label = curved_label("nitro", 0.0685, 0.20, 100).turn("z", -90).turn("y", 20)
    kit("nitro 1", bottle(0.068, -0.215, 0.215, "plastic_blue") + straps(0.068) + line + label, where)
    two = both(bottle(0.046, -0.215, 0.205, "anodized_red").move(0.049, 0, -0.018))
    two += join(*[lathe([(0.047, -0.010), (0.050, -0.010), (0.050, 0.010), (0.047, 0.010)], 24, "y", (x, y, -0.018), "machined", True) for x in (-0.049, 0.049) for y in (-0.13, 0.07)])
    two += join(*[box((0.185, 0.026, 0.020), (0, y, -0.072), 0.004, "metal_dark") for y in (-0.13, 0.07)]) + tube([(-0.049, 0.240, -0.018), (0, 0.262, 0.006), (0.049, 0.240, -0.018)], 0.007, 8, 4, "machined")
    kit("nitro 2", two, where)
    three = bottle(0.072, -0.245, 0.205, "carbon", "machined") + straps(0.072) + line
    three += lathe([(0.073, -0.070), (0.0765, -0.066), (0.0765, 0.020), (0.073, 0.024)], 32, "y", (0, 0, 0), "anodized_blue", True)
    gauge = rod(0.024, 0.014, "z", (0, 0, 0), 24, 0.003, "machined") + sheet_disc("dial temperature", 0.0215).move(z=0.0075)
    three += gauge.turn("x", 24).move(-0.036, 0.222, 0.030)
    kit("nitro 3", three, where)


# --------------------------------------------------------------------------
# Music


def cone_speaker(r, mat, ring="machined"):
    g = lathe([(r, 0), (r, 0.026), (0.88 * r, 0.032), (0.77 * r, 0.026), (0.74 * r, 0.022), (0.30 * r, 0.004), (0.27 * r, 0.010), (0.15 * r, 0.017), (0, 0.019)], 30, "y", mat="rubber")
    g = g.paint(mat, lambda p: np.hypot(p[0], p[2]) < 0.72 * r).paint(ring, lambda p: np.hypot(p[0], p[2]) < 0.27 * r)
    return g + lathe([(0.93 * r, 0.026), (1.02 * r, 0.026), (1.0 * r, 0.033), (0.95 * r, 0.033)], 30, "y", mat=ring, ring=True)


def speaker_box(name, front, mat, glow=None):
    """Fits between the lid's arms: 74 cm wide, its front to the tail of the car."""
    g = prism(fillet([(-0.125, 0), (0.125, 0), (0.100, 0.30), (-0.100, 0.30)], 0.012, 2), 0.74, "x", bevel=0.008, mat=mat)
    for x, z, r, cone in front:
        g += cone_speaker(r, cone).turn("x", 4.8).move(x, 0.1115 - 0.0833 * z, z)
    if glow:
        frame = fillet([(-0.352, 0.018), (0.352, 0.018), (0.352, 0.282), (-0.352, 0.282)], 0.03, 4)
        g += sweep([(-0.004, -0.003), (0.004, -0.003), (0.003, 0.004), (-0.003, 0.004)], [(x, 0.127 - 0.0833 * z, z) for x, z in frame], glow, closed=True, up=(0, 1, 0.083))
    kit(name, g, [(x, 0.12, 0.03) for x in (-0.33, 0.33)], (0, 1, 0))


def build_music():
    speaker_box("mus_main_street", [(s * 0.185, 0.150, 0.132, "cone_yellow") for s in (-1, 1)], "graphite")
    speaker_box("mus_main_glow", [(0, 0.150, 0.138, "metal_dark"), (-0.235, 0.150, 0.070, "metal_dark"), (0.235, 0.150, 0.070, "metal_dark")], "cloth_dark", "tube_glow")
    speaker_box("mus_main_wall", [(x, 0.150, 0.088, "anodized_red") for x in (-0.276, -0.092, 0.092, 0.276)], "carbon", "machined")
    for name, body, fin, long in (("mus_amp_900", "anodized_blue", "machined", 0.30), ("mus_amp_2000", "machined", "graphite", 0.34)):
        g = box((long, 0.155, 0.042), (0, 0, 0.024), 0.006, body)
        for x in np.linspace(-long / 2 + 0.012, long / 2 - 0.012, 17):
            g += box((0.005, 0.150, 0.016), (x, 0, 0.048), 0, fin)
        g += box((0.150, 0.056, 0.010), (0, 0, 0.0535), 0.003, "plastic_black") + sheet_quad("sound panel", 0.136, 0.046).turn("z", 180).move(0, 0, 0.0592)
        g += both(rod(0.008, 0.014, "y", (0.05, 0.080, 0.024), 10, 0.002, "copper"))
        kit(name, g, [(x, 0, 0.05) for x in (-long / 2 + 0.006, long / 2 - 0.006)], size=8)


def main():
    out = next((a for a in sys.argv[sys.argv.index("--") + 1:] if a.endswith(".glb")), "kits.glb")
    import bpy

    clean_scene()
    build_wheels_kit()
    build_spoilers()
    bumper("street bumper front", -1, 0.375, 0.085)
    bumper("street bumper back", 1, 0.345, 0.060)
    bumper("street bumper back short", 1, 0.150, 0.060)
    for car in ("bailiff", "nettle", "shrike"):
        lips(car)
    build_cabin_kit()
    build_exhaust_kit("advanced exhaust", 1.27, 1.80, 0.36, 2.17)
    build_exhaust_kit("advanced exhaust short", 1.05, 1.43, 0.24, 1.735)
    build_engine_kit()
    build_calipers()
    build_nitro()
    build_music()

    meshes = [o for o in bpy.data.objects if o.type == "MESH" and o.get("kind") != "screw"]
    bake_vertex_light(meshes, 24, "AO")
    hulls = {}
    for o in made:
        family = [o, *[c for c in o.children if c.type == "MESH" and "kind" not in c]]
        points = [np.array([x.co for x in c.data.vertices]) + (np.array(c.location) if c is not o else 0) for c in family]
        size = np.ptp(np.vstack(points), 0)
        pieces = hull_points(np.vstack(points), np.zeros((0, 2), int), ("xyz"[int(size.argmax())], 1))
        hulls[o.name] = [[round(float(c), 3) for x, y, z in p for c in (x, z, -y)] for p in pieces]
        print(f"  {o.name}: {triangle_count([o, *o.children])} triangles")
    bpy.context.scene["apart"] = True
    export(out)
    car_surface.dress(out, None, hulls)
    print(out, round(Path(out).stat().st_size / 1e6, 2), "MB")
    export_simple(Path(out).with_suffix(".low.glb"))


if __name__ == "__main__":
    main()
