"""What the fast cars share: bumpers in one skin with the body, wide wheels, lamps behind glass, and a driver's place."""
import math

import numpy as np
from car_body import *  # noqa: F403
from car_cabin import (DRIVER, LEAN, build_dials, build_extras, build_front_seats, build_rear_seat, build_trim, to_driver,
                       vent)

MATERIALS.update({
    "gloss_black": ((0.006, 0.006, 0.007), 0, 0.10, 1, 0),
    "cover": ((0.02, 0.02, 0.022), 0, 0.03, 0.22, 0),  # smoked pane over a lamp
    "caliper": ((0.55, 0.02, 0.015), 0.1, 0.30, 1, 0),
    "accent": ((0.55, 0.02, 0.015), 0, 0.80, 1, 0),  # seams and marks inside
    "seat_shell": ((0.012, 0.012, 0.013), 0, 0.35, 1, 0),
    "trim": ((0.30, 0.31, 0.33), 1, 0.38, 1, 0),  # strips on dashboard and console
    "lettering": ((0.80, 0.80, 0.80), 0.5, 0.30, 1, 0),
    "satin": ((0.36, 0.37, 0.39), 1, 0.34, 1, 0),
})

# --------------------------------------------------------------------------
# Outside


def front_line(b, z, x0, x1, n=13, push=0.0, view="front"):
    """Points along the curved front (or back) of the car at height z."""
    return np.array([b.lower.at(view, x, z)[0] + (0, push, 0) for x in np.linspace(x0, x1, n if fine() else 5)])


def pocket(b, region, depth, mat="plastic_black"):
    """Floor of an opening in a bumper; the bumper's own rim makes the walls."""
    return panel(b.lower.shift(-depth), grow(region, 0.008), 0.004, 0.001, mat, mat, False, 1)


def bowl(b, region, depth, mat="gloss_black"):
    """Housing of a lamp, sunk into the body below its pane: a floor and the walls round it."""
    s = b.lower.cut(region, 2)
    k, edges = len(s.v), s.rim()[0]
    g = Geo(np.vstack([s.v - s.n * 0.003, s.v - s.n * depth]), [tuple(k + i for i in f) for f in s.f] + [(i, j, k + j, k + i) for i, j in edges], mat)
    return g


def plate_on(o, b, name, z, out=0.006):
    """Number plate that leans with the bumper and touches it nowhere but in the middle."""
    view, s = ("front", -1) if name == "front" else ("back", 1)
    heights = (z - 0.050, z, z + 0.050)
    y = [b.lower.at(view, 0.0, h)[0][1] * s for h in heights]
    lean = math.degrees(math.atan2(y[0] - y[2], 0.100))
    bulge = max(0.0, y[1] - (y[0] + y[2]) / 2)
    plate(o, name, (0, ((y[0] + y[2]) / 2 + bulge + out) * s, z), lean=lean * -1, back=name == "back")


def perforated(line, height):
    """Plate full of holes along a line of points that is seen from the front."""
    flat = sheet_quad("grid", 1, 1).uv[0]
    g = Geo(mat="sheet")
    g.v = np.vstack([line, np.asarray(line) + (0, 0, height)])
    n = len(line)
    for i in range(n - 1):
        g.f.append((i, i + 1, n + i + 1, n + i))
        g.m.append("sheet")
        g.n.append(None)
        g.uv[i] = flat
    return g


def build_bumper(b, name, region, black, holes=(), extra=None, depth=0.045):
    """Bumper cut from the body's own skin, with openings; what lies in the region `black` is not painted."""
    s = -1 if name == "bumper front" else 1
    r = grow(without(region, *holes), -GAP)
    g = panel(b.lower, common(r, outside(grow(black, 0.0015))), depth, refine=2)
    g += panel(b.lower, common(r, grow(black, -0.0015)), depth, 0.003, "plastic_black", "plastic_black", refine=2)
    if extra is not None:
        g += extra
    y = b.lower.at("front" if s < 0 else "back", 0, 0.46)[0][1]
    o = part(name, g, (0, y, 0.43))
    bolts(o, [(x, y - 0.10 * s, 0.46) for x in (-0.5, -0.35, 0.35, 0.5)], (0, -s, 0), 13)
    return o


def crash_beams(b):
    """What is seen where the bumpers are missing."""
    g = Geo()
    for view, push in (("front", 0.085), ("back", -0.085)):
        line = front_line(b, 0.46, -0.60, 0.60, 9, push, view)
        g += sweep(rectangle(0.050, 0.090), line, "metal_dark")
    return g


def side_blades(b, start, end):
    """Black edge below the doors, drawn out a little from wheel to wheel."""
    y = np.linspace(start, end, 9 if fine() else 4)
    line = [b.lower.at("side", a, 0.236)[0] for a in y]
    line = [p + (0.012 * math.sin(math.pi * (p[1] - start) / (end - start))**0.4 if 0 < i < len(line) - 1 else 0, 0, 0) for i, p in enumerate(line)]
    return both(sweep([(-0.020, -0.030), (0.014, -0.034), (0.020, -0.026), (0.006, 0.010), (-0.020, 0.016)], line[::-1], "plastic_black"))


def flange(b, view, z):
    """Black edge that a bumper or lid holds behind its gap, so that nobody looks into the car."""
    end = below("y", -1.7) if view == "front" else beyond("y", 1.7)
    return panel(b.lower.shift(-0.017), common(beyond("z", z - 0.010), below("z", z + 0.010), end, mirrored(below("x", 0.69))), 0.002, 0.0005,
                 "plastic_black", "plastic_black", True, 3)


def pillar_trim(b, edge):
    """Covers the gap round the front door from inside, along an edge seen from the side."""
    path = [b.cabin.at("side", y, z)[0] - (0.046, 0, 0) for a, c in zip(edge, edge[1:]) for y, z in np.linspace(a, c, 6)[:-1]]
    return both(sweep(rectangle(0.008, 0.052), path, "lining", up=(0, 0.5, 1)))


def projector(r, at, way=-1):
    """Deep round lamp with a bright ring, without a pane of its own."""
    g = lathe([(r, -0.004), (r * 1.11, -0.004), (r * 1.11, 0.030), (r, 0.030)], 24, "y", mat="satin", ring=True)
    g += lathe([(r, 0), (r * 0.92, 0.012), (r * 0.66, 0.026), (r * 0.18, 0.034), (r * 0.18, 0.037), (r * 1.04, 0.004)], 24, "y", mat="reflector", ring=True)
    g += lathe([(r * 0.30, 0.036), (r * 0.33, 0.014), (r * 0.22, 0.004), (0, 0.001)], 12, "y", mat="bulb")
    return (g if way < 0 else g.scale(y=-1)).move(*at)


def drop_mirror(m):
    """Mirror like a drop, on a thin arm."""
    rows = [(0, -0.060), (0.022, -0.055), (0.040, -0.038), (0.050, -0.010), (0.052, 0.022), (0.046, 0.024)]
    g = lathe(rows, 40 if fine() else 20, "y", mat="gloss_black").scale(x=1.50).move(*m)
    g += lathe([(0.045, 0.0248), (0, 0.0250)][::-1], 40 if fine() else 20, "y", mat="mirror").scale(x=1.50).move(*m)
    arm = [m - (0.020, 0.0, 0.040), m - (0.070, 0.004, 0.052), m - (0.112, 0.010, 0.060)]
    return g + sweep([(-0.026, -0.006), (0.020, -0.006), (0.026, 0.004), (-0.020, 0.007)], arm, "gloss_black")


def ring_lamp(r, at, mat="lens_red", way=1):
    """Round tail lamp: a lens with a raised ring, set in a dark bowl. `way` is 1 at the back of the car."""
    g = lathe([(r * 0.99, -0.004), (r, 0.006), (r * 0.90, 0.010), (r * 0.70, 0.006), (r * 0.62, 0.008), (r * 0.30, 0.014), (0, 0.015)],
              24, "y", mat=mat)
    g += lathe([(r * 1.14, -0.010), (r * 1.14, 0.008), (r * 1.06, 0.012), (r * 1.01, 0.006), (r * 1.01, -0.010)], 24, "y", mat="gloss_black", ring=True)
    return (g if way > 0 else g.scale(y=-1)).move(*at)


# --------------------------------------------------------------------------
# Inside


def build_sport_cabin(base, rear_width, roof):
    build_trim(base, roof)
    build_front_seats(bucket_seat())
    if rear_width:
        build_rear_seat(rear_width)
    dash = build_sport_dashboard()
    build_sport_steering(dash)
    build_extras(dash)


def solid(sections, mat):
    """Loft that looks outwards whichever way its sections run."""
    g = loft(sections, mat)
    p = [g.v[list(f)] for f in g.f]
    volume = sum(float(np.dot(q[0], np.cross(q[i], q[i + 1]))) for q in p for i in range(1, len(q) - 1))
    if volume < 0:
        g.f = [f[::-1] for f in g.f]
    return g


def bucket_seat():
    """Seat that holds in corners: high sides, and the head rest in one piece with the back."""
    n, rows = (15, 25) if fine() else (7, 6)
    u = np.linspace(-1, 1, n)
    side = np.abs(u)**3.2

    def upholster(g, middle, hidden):
        """Cloth in the middle, leather on the sides, a hard shell where nobody sits."""
        c = np.array([g.v[list(f)].mean(0) for f in g.f])
        g.m = ["seat_shell" if hidden(p) else "fabric" if middle(p) else "vinyl" for p in c]
        return g

    pan = []
    for y in np.linspace(-0.27, 0.23, rows):
        edge = 1 - np.clip((abs(y + 0.02) - 0.18) / 0.07, 0, 1)**2 * 0.55  # rounded at both ends
        seam = 0.006 * abs(math.cos(y * math.pi / 0.085))**8 * fine()
        top = 0.155 + 0.095 * edge - seam * (1 - side) + 0.055 * side * edge - 0.060 * (y + 0.02)
        pan.append(np.vstack([np.column_stack([0.262 * u, 0 * u + y, top]),
                              np.column_stack([0.235 * u[::-1], 0 * u + y, 0 * u + 0.100])]))
    g = upholster(solid(pan, "vinyl"), lambda p: abs(p[0]) < 0.165 and p[2] > 0.17, lambda p: p[2] < 0.115)

    wide = curve([0, 0.25, 0.52, 0.68, 0.78, 1], [0.235, 0.255, 0.268, 0.215, 0.150, 0.120])
    hold = curve([0, 0.30, 0.58, 0.74, 1], [0.085, 0.105, 0.080, 0.022, 0.012])
    thick = curve([0, 0.6, 0.9, 1], [0.085, 0.070, 0.060, 0.030])
    middle = lambda t: 0.205 + 0.205 * t - 0.030 * np.clip((t - 0.72) / 0.28, 0, 1)  # noqa: E731
    high = lambda p: (p[2] - 0.175) / 0.665  # noqa: E731
    back = []
    for t in np.linspace(0, 1, rows):
        seam = 0.006 * abs(math.cos(t * math.pi * 7))**8 * (t < 0.7) * fine()
        front = middle(t) - hold(t) * side + seam * (1 - side)
        z = 0.175 + 0.665 * t
        back.append(np.vstack([np.column_stack([wide(t) * u, front, 0 * u + z]),
                               np.column_stack([wide(t) * u[::-1], middle(t) + thick(t) * (1 - 0.45 * side[::-1]), 0 * u + z])]))
    g += upholster(solid(back, "vinyl"), lambda p: abs(p[0]) < 0.62 * wide(high(p)) and p[1] < middle(high(p)) + 0.02,
                   lambda p: p[1] > middle(high(p)) + 0.4 * thick(high(p)))
    for x in (0.062, -0.062):  # where a harness would run through
        g += box((0.070, 0.020, 0.030), (x, 0.372, 0.655), 0.006, "accent") + box((0.054, 0.022, 0.016), (x, 0.371, 0.655), 0, "plastic_black")
    if fine():
        t = np.linspace(0.05, 0.66, 9)
        for s in (1, -1):  # piping between cloth and leather
            line = [(0.63 * wide(a) * s, 0.205 + 0.205 * a - hold(a) * 0.63**3.2 - 0.002, 0.175 + 0.665 * a) for a in t]
            g += sweep(rectangle(0.006, 0.006), line, "accent", up=(0, 1, 0))
            g += sweep(rectangle(0.006, 0.006), [(0.166 * s, y, 0.155 + 0.095 + 0.014 - 0.060 * (y + 0.02)) for y in np.linspace(-0.19, 0.15, 4)], "accent")
    g += both(box((0.034, 0.48, 0.040), (0.17, -0.01, 0.075), 0.006, "metal_dark"))
    return g


def round_vent(r):
    """Air nozzle in the ground plane."""
    g = lathe([(r, -0.004), (r * 1.02, 0.010), (r * 0.90, 0.013), (r * 0.82, 0.004), (r * 0.82, -0.004)], 22, mat="satin", ring=True)
    g += lathe([(r * 0.84, -0.002), (0, -0.001)][::-1], 18, mat="rubber")
    for y in np.linspace(-0.5, 0.5, 4 if fine() else 0):
        g += box((2 * r * math.sqrt(0.62 - y * y), 0.0030, 0.008), (0, y * r, 0.003), 0, "plastic_grey")
    return g


def build_sport_dashboard():
    """Low pad from door to door, an arched hood over three deep dials, and a console that looks at the driver."""
    down, x = car_platform.DASHBOARD, DRIVER
    pad_ = [(-0.82, 0.70), (-0.82, 0.866), (-0.70, 0.895), (-0.56, 0.898), (-0.500, 0.872), (-0.496, 0.842), (-0.520, 0.822), (-0.60, 0.80)]
    g = prism(fillet(pad_, (0, 0.02, 0.06, 0.06, 0.02, 0.016, 0.02, 0), 3), 1.40, "x", bevel=0.012, mat="dash")
    g += box((1.424, 0.20, 0.008), (0, -0.825, 0.862), 0, "dash")  # reaches up to the windscreen and into its corners
    g += box((1.26, 0.006, 0.026), (0, -0.880, 0.873), 0, "dash") + box((0.70, 0.006, 0.022), (0, -0.880, 0.886), 0, "dash")
    lower = [(-0.82, 0.62), (-0.82, 0.83), (-0.552, 0.83), (-0.545, 0.74), (-0.60, 0.64), (-0.66, 0.62)]
    g += prism(fillet(lower, (0, 0, 0, 0.04, 0.04, 0.02), 3), 1.392, "x", bevel=0.004, mat="vinyl")
    g += box((0.56, 0.008, 0.020), (-0.415, -0.5465, 0.796), 0.003, "trim")  # a bright strip before the passenger
    g += letters(car_surface.MAKER, 0.011, "plastic_black").turn("z", 180).turn("x", -90).move(-0.415, -0.5425, 0.796)
    g += box((0.36, 0.008, 0.080), (-0.43, -0.556, 0.715), 0.006, "vinyl").turn("x", -12, (-0.43, -0.556, 0.715))
    g += box((0.050, 0.010, 0.012), (-0.43, -0.553, 0.742), 0.003, "trim")

    arc = np.linspace(0, math.pi, 15 if fine() else 7)

    def arch(w, h):
        return [(x + w * math.cos(a), 0.800 + h * math.sin(a)**0.75) for a in arc]

    g += prism(arch(0.222, 0.150) + arch(0.208, 0.138)[::-1], 0.190, "y", (0, -0.528, 0), 0.004, "dash")
    g += prism([(x - 0.215, 0.790), (x + 0.215, 0.790), *arch(0.212, 0.142)], 0.016, "y", (0, -0.600, 0), 0, "dash")
    g += box((0.420, 0.070, 0.020), (x, -0.470, 0.790), 0.008, "dash")
    face = np.array((x, -0.492, 0.858))
    g += to_driver(box((0.400, 0.128, 0.006), (0, 0, -0.004), 0, "plastic_black"), LEAN).move(*face)
    g += to_driver(sheet_quad("warning lights", 0.108, 0.0135, "dial"), LEAN).move(*face).move(z=-0.0590, y=0.0225)

    stack = [(-0.66, 0.50), (-0.66, 0.870), (-0.54, 0.872), (-0.484, 0.846), (-0.405, 0.560), (-0.400, 0.500)]
    g += prism(fillet(stack, (0, 0, 0.02, 0.02, 0.03, 0), 3), 0.262, "x", bevel=0.014, mat="dash")
    g += both(prism(fillet([(a + 0.006, z) for a, z in stack], (0, 0, 0.02, 0.02, 0.03, 0), 3), 0.008, "x", (0.131, 0, 0), 0.002, "trim"))
    slope = math.degrees(math.atan2(0.079, 0.286))

    def on_stack(piece, dx, z, out=0.0015):
        return to_driver(piece, slope).move(dx, -0.484 + (0.846 - z) * 0.2762 + out, z)

    for dx in (-0.058, 0.058):
        g += on_stack(round_vent(0.037), dx, 0.796, 0.003)
    for name, z, h in (("quartz", 0.716, 0.057), ("heater", 0.648, 0.057), ("switches", 0.594, 0.0285)):
        g += on_stack(sheet_quad(name, 0.190, h, "dial"), 0, z, 0.007)
        g += on_stack(box((0.202, h + 0.009, 0.010), (0, 0, 0), 0.003, "plastic_black"), 0, z)
    for dx in (-0.079, 0.079):
        g += on_stack(rod(0.0115, 0.018, "z", (0, 0, 0.006), 16, 0.002, "satin"), dx, 0.721, 0.006)
    for dx in (-0.640, 0.640):
        g += to_driver(round_vent(0.040), -4).move(dx, -0.492, 0.850)
    for s in (1, -1):  # ends against the doors
        g += box((0.012, 0.20, 0.60), (0.712 * s, -0.79, 0.54), 0.004, "vinyl")
    o = part("dashboard", g.move(z=-down), (0, -0.70, 0.80 - down))
    bolts(o, [(bx, -0.45, bz - down) for bx, bz in ((-0.66, 0.77), (-0.19, 0.69), (0.19, 0.69), (0.66, 0.77))], (0, 1, 0), 8)
    build_dials(o, face - (0, 0, down), (("revs", 0, 0.004, 0.0570), ("speed", 0.118, 0, 0.0510), ("fuel", -0.106, 0.027, 0.0255),
                                         ("temperature", -0.106, -0.028, 0.0255)))
    return o


def build_sport_steering(dash):
    """Thick rim, flat at the bottom, and three drilled spokes."""
    tilt, c = 64, np.array((DRIVER, -0.275, 0.826 - car_platform.DASHBOARD))

    def place(g):
        return g.turn("x", -tilt).move(*c)

    g = rod(0.030, 0.24, "z", (0, 0, -0.15), 16, mat="plastic_black")
    g += box((0.080, 0.085, 0.13), (0, 0, -0.145), 0.018, "plastic_black")
    for s in (1, -1):
        g += tube([(0.03 * s, 0, -0.085), (0.09 * s, 0.004, -0.080), (0.155 * s, 0.012, -0.070)], 0.0055, 8, 3, "plastic_black")
        g += rod(0.0095, 0.030, "x", (0.160 * s, 0.012, -0.069), 10, 0.003, "satin")
    part("steering column", place(g), c, dash)
    key = place(rod(0.011, 0.012, "x", (-0.044, -0.02, -0.150), 14, 0.002, "satin") + box((0.030, 0.003, 0.022), (-0.068, -0.02, -0.150), 0.001, "plastic_black"))
    part("ignition key", key, key.v.mean(0), dash, kind="ignition", axis=(1.0, 0.0, 0.0))

    a = 2 * math.pi * np.arange(44 if fine() else 18) / (44 if fine() else 18)
    ring = np.column_stack([0.178 * np.cos(a), np.minimum(0.178 * np.sin(a), 0.146 + 0.012 * np.sin(a)), 0 * a])
    b = 2 * math.pi * np.arange(9 if fine() else 5) / (9 if fine() else 5)
    g = sweep(np.column_stack([0.0160 * np.cos(b), 0.0145 * np.sin(b)]), ring, "vinyl", closed=True)
    top = np.radians((267, 270, 273))
    g += sweep(np.column_stack([0.0166 * np.cos(b), 0.0151 * np.sin(b)]), np.column_stack([0.178 * np.cos(top), 0.178 * np.sin(top), 0 * top]), "accent")
    for t, end in ((0, 0.172), (180, 0.172), (90, 0.146)):
        d = np.array((math.cos(math.radians(t)), math.sin(math.radians(t))))
        g += sweep([(-0.021, -0.0025), (0.021, -0.0025), (0.017, 0.0025), (-0.017, 0.0025)],
                   [(*d * 0.040, -0.020), (*d * 0.110, -0.012), (*d * end, 0)], "satin")
        for k in (0.072, 0.098, 0.124) if fine() else ():
            g += rod(0.0085, 0.010, "z", (*d * k, -0.0155 + (k - 0.07) * 0.12), 12, 0, "rubber")
    g += lathe([(0.054, -0.030), (0.056, -0.012), (0.050, 0.000), (0.030, 0.006), (0, 0.007)], 28, mat="vinyl")
    g += lathe([(0.0255, 0.005), (0.0250, 0.0095), (0.0235, 0.0100), (0.0235, 0.006)], 24, mat="satin", ring=True)
    g += rod(0.0235, 0.004, "z", (0, 0, 0.0065), 22, 0, "plastic_black")
    normal = np.array((0.0, math.sin(math.radians(tilt)), math.cos(math.radians(tilt))))
    o = part("steering wheel", place(g), c, axis=tuple(normal))
    bolts(o, [c], tuple(normal), 17)
    for side, s in (("l", 1), ("r", -1)):
        marker(f"hand {side}", place(Geo([(0.178 * s, 0.030, 0.0)], [])).v[0], o, tuple(normal), kind="hand")
