"""Builds the Halvorn Bailiff, a fast saloon in a dark suit: it arrives before the letter.

    blender -b -P car_bailiff.py -- car_bailiff.glb [--draft] [--low]
"""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
import car_platform  # noqa: E402
car_platform.TRACK, car_platform.ARCHES = {"f": 0.748, "r": 0.752}, {"f": 0.805, "r": 0.810}
car_platform.RIM, car_platform.TYRE, car_platform.BRAKES = 0.218, 0.215, 1.22
car_platform.PIPES, car_platform.PIPE, car_platform.EYES = 2, 1.25, 1.110
from car_fast import *  # noqa: E402,F403

car_surface.PLATE, car_surface.ENGINE, car_surface.TYRES = "LK 0012", "2500 S", "215/50 R16"
car_surface.DIALS["speed"] = (280, 40)
MATERIALS["paint_color"] = ((0.034, 0.040, 0.050), 0.0, 0.16, 1, 0)
MATERIALS["paint_inner"] = ((0.028, 0.033, 0.041), 0.0, 0.45, 1, 0)
MATERIALS["caliper"] = ((0.10, 0.10, 0.105), 0.6, 0.40, 1, 0)
MATERIALS["exhaust"] = ((0.20, 0.20, 0.21), 0.6, 0.55, 1, 0)
MATERIALS["accent"] = ((0.62, 0.50, 0.36), 0, 0.80, 1, 0)
MATERIALS["trim"] = ((0.115, 0.042, 0.018), 0, 0.18, 1, 0)  # polished wood
MATERIALS["fabric"] = ((0.46, 0.26, 0.16), 0, 0.75, 1, 0)
MATERIALS["fabric_light"] = ((0.150, 0.062, 0.028), 0, 0.70, 1, 0)
MATERIALS["vinyl"] = ((0.170, 0.070, 0.030), 0, 0.48, 1, 0)
MATERIALS["dash"] = ((0.024, 0.022, 0.021), 0, 0.60, 1, 0)
MATERIALS["carpet"] = ((0.034, 0.030, 0.028), 0, 1, 1, 0)
MATERIALS["lining"] = ((0.300, 0.280, 0.250), 0, 0.95, 1, 0)

# --------------------------------------------------------------------------
# Surfaces: a wedge with square shoulders and a high boot

deck = curve([-2.1, -1.9, -1.5, -0.85, 0.2, 1.3, 1.65, 2.1], [0.738, 0.775, 0.826, 0.882, 0.896, 0.912, 0.926, 0.962])
sill = curve([-2.1, -1.7, -1, 1, 1.7, 2.1], [0.225, 0.205, 0.195, 0.195, 0.215, 0.295])
width = curve([-2.1, -1.6, -0.6, 0.7, 1.6, 2.1], [0.965, 0.995, 1, 1, 0.995, 0.960])
section = curve([0, 0.15, 0.45, 0.715, 0.750, 1], [0.950, 0.988, 1.002, 1.002, 0.988, 0.950])
lean_front = curve([0, 0.15, 0.50, 0.585, 0.635, 1], [0.030, -0.026, -0.040, -0.038, 0.006, 0.040])
lean_back = curve([0, 0.15, 0.45, 0.540, 0.590, 1], [0.045, -0.016, -0.030, -0.028, 0.006, 0.006])


def arch_outline(y):
    """Wheel opening, a little squared."""
    corners = [(-0.370, 0), (-0.367, 0.41), (-0.245, 0.652), (0.235, 0.652), (0.367, 0.41), (0.370, 0)]
    return arch_curve(y, corners, (0, 0.13, 0.16, 0.16, 0.13, 0))


ARCHES = wheel_openings(arch_outline)


def body_shape(p):
    """Straight box to lower body; the ends reach out over the bumpers' edge."""
    x, y, t, s, nose, tail, top = parts_of_box(p)
    ridge = np.clip((0.40 - 0.14 * nose - np.abs(x)) / 0.05, 0, 1)  # the raised middle of the bonnet runs into the grille
    z = sill(y) + t * (deck(y) - sill(y)) + top * 0.020 * (1 - s**2)
    z += top * 0.014 * ridge * ridge * (3 - 2 * ridge) * (y < -0.8)
    q = np.stack([x * width(y) * section(t), y + nose * (0.115 * s**2 + lean_front(t)) + tail * (0.040 - 0.070 * s**2 - lean_back(t)), z], 1)
    flare = np.exp(-((np.maximum(ARCHES(q), 0) / 0.075)**2)) * np.clip((0.80 - z) / 0.12, 0, 1)
    q[:, 0] += np.sign(x) * flare * 0.034 * np.clip((s - 0.80) / 0.15, 0, 1)
    return q


# Screens that lean far, under a long low roof.
cabin_shape = greenhouse(lambda x, y: REST(x, y), (-0.90, 0.72), (1.640, -0.56), (0.05, 0.090), (0.772, 0.145, 0.08), 0.752, (1.332, 0.42, 0.72, 0.018))


ARCH_LINES = lines_at_arches()
BODY = round_box_skin(lines(-0.83, 0.83, 0.12, 0.06, 3, (-0.40, -0.35, -0.26, -0.21, 0.21, 0.26, 0.35, 0.40)),
                      lines(-2.1, 2.1, 0.12, 0.10, 4, ARCH_LINES), lines(0, 0.70, 0.070, 0.05, 3, (0.3780, 0.4130, 0.4445, 0.5005, 0.5250)),
                      (0.06, 0.10, 0.05), "z").bend(body_shape)
REST = resting_height(BODY)
CABIN = round_box_skin(lines(-0.70, 0.70, 0.14, 0.075, 3), lines(0, 2.4, 0.15, 0.11, 4), lines(0, 0.50, 0.10, 0.05, 3),
                       (0.075, 0.11, 0.05), "z").bend(cabin_shape)

# --------------------------------------------------------------------------
# Regions

LAMP_LOW, LAMP_HIGH, TAIL_LOW, TAIL_HIGH = 0.560, 0.690, 0.672, 0.838
DOOR_F = polygon([(-0.72, 0.27), (0.30, 0.27), (0.30, 1.318), (-0.105, 1.318), (-0.605, 0.975), (-0.72, 0.90)], (0.05, 0.03, 0.03, 0.05, 0.05, 0.04))
DOOR_R = polygon([(0.30, 0.27), (0.815, 0.27), (0.84, 0.44), (0.985, 0.70), (1.095, 0.88), (1.10, 0.93), (0.905, 1.318), (0.30, 1.318)],
                 (0.03, 0.05, 0.08, 0.10, 0.05, 0.03, 0.05, 0.03))
WINDOW_F = polygon([(-0.565, 0.932), (0.255, 0.932), (0.255, 1.282), (-0.080, 1.282)], (0.03, 0.03, 0.03, 0.04))
WINDOW_R = polygon([(0.345, 0.932), (1.035, 0.932), (0.862, 1.282), (0.345, 1.282)], 0.03)
QUARTER = polygon([(1.148, 0.946), (1.365, 0.946), (1.072, 1.235), (1.004, 1.235)], (0.02, 0.03, 0.04, 0.02))
HOOD_EDGE = [(0.70, -0.955), (0.36, -1.025), (0, -1.045), (-0.36, -1.025), (-0.70, -0.955)]
HOOD_HOLES = [
    polygon([(x * s, y) for x, y in hole], 0.05, "top") for s in (1, -1)
    for hole in (((0.06, -1.80), (0.48, -1.76), (0.52, -1.50), (0.06, -1.46)), ((0.06, -1.38), (0.52, -1.42), (0.55, -1.14), (0.06, -1.18)))
]
NOSE = common(below("y", -1.88), below("z", LAMP_HIGH), beyond("z", LAMP_LOW - 0.003))
FRONT = common(below("y", -1.60), below("z", LAMP_LOW - 0.003), outside(ARCHES))
BACK = common(beyond("y", 1.60), below("z", TAIL_LOW - 0.003), outside(ARCHES))
TAIL = common(mirrored(polygon([(0.345, TAIL_LOW), (0.9, TAIL_LOW), (0.9, TAIL_HIGH), (0.345, TAIL_HIGH)], 0.012, "front")), beyond("y", 1.93))
MOUTH = common(polygon([(-0.46, 0.268), (0.46, 0.268), (0.43, 0.375), (-0.43, 0.375)], 0.016, "front"), below("y", -1.6))
FOG = common(mirrored(polygon([(0.545, 0.300), (0.735, 0.300), (0.735, 0.375), (0.545, 0.375)], 0.016, "front")), below("y", -1.6))
VALANCE = polygon([(-1.2, 0), (1.2, 0), (1.2, 0.352), (0.64, 0.362), (0.58, 0.425), (-0.58, 0.425), (-0.64, 0.362), (-1.2, 0.352)], 0.02, "front")
PLATE = common(polygon([(-0.262, 0.500), (0.262, 0.500), (0.262, 0.640), (-0.262, 0.640)], 0.016, "front"), beyond("y", 1.6))

CAR = Body(lower=BODY,
           cabin=CABIN,
           deck=deck,
           arch_outline=arch_outline,
           doors={"f": (DOOR_F, WINDOW_F, -0.70, 0.20), "r": (DOOR_R, WINDOW_R, 0.32, 0.96)},
           quarter=QUARTER,
           screen=common(polygon([(-0.675, 0.935), (0.675, 0.935), (0.570, 1.300), (-0.570, 1.300)], 0.05, "front"), below("y", 0.2)),
           rear_screen=common(polygon([(-0.645, 0.985), (0.645, 0.985), (0.555, 1.285), (-0.555, 1.285)], 0.05, "front"), beyond("y", 0.8)),
           hood=common(polygon([(-0.70, -2.4), (0.70, -2.4), *HOOD_EDGE], (0, 0, 0, 0.3, 0.3, 0.3, 0), "top"), beyond("z", LAMP_HIGH + 0.0025)),
           hood_edge=HOOD_EDGE,
           nose=either(NOSE, FRONT),
           fender=without(common(polygon([(-1.88, 0.1), (-0.72, 0.1), (-0.72, 1), (-2.3, 1), (-2.3, LAMP_HIGH), (-1.88, LAMP_HIGH)]), mirrored(beyond("x", 0.3))), FRONT),
           trunk=either(common(polygon([(-0.665, 1.715), (0.665, 1.715), (0.665, 2.4), (-0.665, 2.4)], 0.02, "top"), beyond("z", TAIL_HIGH)),
                        common(polygon([(-0.345, TAIL_LOW), (0.345, TAIL_LOW), (0.345, 0.90), (-0.345, 0.90)], 0.015, "front"), beyond("y", 1.9))),
           trunk_hinge=(1.715, 0.932),
           arms=True,
           tail=either(TAIL, BACK),
           belt=0.919,
           frames="gloss_black",
           flap=(1.585, 0.800),
           trim=(),
           roof=1.330,
           bay_end=-1.86,
           slam=((0.61, -1.895), (-0.61, -1.895)),
           mirror=drop_mirror,
           interior=build_sport_cabin,
           mounts=())

# --------------------------------------------------------------------------
# What makes this model


def build_grille():
    """A tall frame that stands a little before the car, like somebody at the door."""
    place = common(polygon([(-0.212, LAMP_LOW), (0.212, LAMP_LOW), (0.212, LAMP_HIGH), (-0.212, LAMP_HIGH)], 0.010, "front"), NOSE)
    g = panel(BODY.shift(-0.040), grow(place, 0.004), 0.01, 0.001, "plastic_black", "plastic_black", False, 1)
    low, high = BODY.at("front", 0, LAMP_LOW + 0.012)[0], BODY.at("front", 0, LAMP_HIGH - 0.012)[0]
    lean = math.degrees(math.atan2(high[1] - low[1], high[2] - low[2]))
    middle = (low + high) / 2 - (0, 0.010, 0)
    outer = fillet([(-0.208, -0.070), (0.208, -0.070), (0.200, 0.072), (-0.200, 0.072)], 0.016, 3)
    inner = fillet([(-0.194, -0.057), (0.194, -0.057), (0.187, 0.057), (-0.187, 0.057)], 0.010, 3)
    rows = [[(a, y, c) for a, c in ring] for ring, y in ((outer, 0.050), (outer, -0.004), (outer * 0.985, -0.012), (inner * 1.02, -0.012), (inner, -0.006), (inner, 0.040))]
    frame = loft(rows, "chrome", caps=False)
    if float(np.dot(np.cross(frame.v[frame.f[0][1]] - frame.v[frame.f[0][0]], frame.v[frame.f[0][2]] - frame.v[frame.f[0][0]]), frame.v[frame.f[0][0]])) < 0:
        frame.f = [f[::-1] for f in frame.f]
    for x in np.linspace(-0.172, 0.172, 13 if fine() else 7):
        frame += box((0.0075, 0.022, 0.114), (x, 0.006, 0), 0.002, "chrome" if abs(x) < 0.002 else "satin")
    frame += box((0.034, 0.012, 0.034), (0, -0.008, 0.050), 0, "chrome") + emblem(0.052).turn("x", 90).move(0, -0.0155, 0.054)
    o = part("grille", g + frame.turn("x", -lean).move(*middle), (0, -2.08, 0.625))
    bolts(o, [(x, -2.05, 0.70) for x in (-0.18, 0.18)], (0, 0, 1), 8)


def build_lamps():
    z = (LAMP_LOW + LAMP_HIGH) / 2
    place = common(polygon([(0.222, LAMP_LOW), (0.712, LAMP_LOW), (0.712, LAMP_HIGH), (0.222, LAMP_HIGH)], 0.010, "front"), NOSE)
    head, spots = bowl(CAR, grow(place, -0.0015), 0.056), []
    for x, w in ((0.345, 0.195), (0.575, 0.225)):
        g, at = square_lamp(CAR, x, z, w, 0.100)
        head += g
        spots.append(at)
    head += panel(BODY, grow(place, -0.0015), 0.050, 0.002, "lens_clear", "plastic_black", False, 1) + seal(BODY, place, 0.008, 0.003, "gloss_black")
    corner = panel(BODY, grow(common(NOSE, beyond("x", 0.718)), -0.002), 0.03, 0.003, "lens_orange", "plastic_black", True, 1)

    tail, back = common(TAIL, LEFT), Geo()
    back += bowl(CAR, grow(tail, -0.0015), 0.022)
    inner = BODY.shift(-0.010)
    for mat, z0, z1, x0, x1 in (("lens_red", 0.762, 0.831, 0.352, 0.9), ("lens_red", 0.680, 0.755, 0.352, 0.520), ("lens_white", 0.680, 0.755, 0.526, 0.612),
                                ("lens_orange", 0.680, 0.755, 0.618, 0.9)):
        back += panel(inner, common(tail, beyond("z", z0), below("z", z1), beyond("x", x0), below("x", x1)), 0.010, 0.002, mat, "plastic_black", False, 1)
    back += panel(BODY, grow(tail, -0.0015), 0.020, 0.002, "cover", "plastic_black", False, 1) + seal(BODY, tail, 0.008, 0.004, "gloss_black")
    back += lamp_housing((0.30, 0.04, 0.12), (0.540, 2.010, 0.755))

    hang_lamps(head, corner, back, spots, (0.78, -1.97, z), ((0.48, -1.98, z), (0.77, -1.96, z), (0.6, 2.04, 0.755)),
               ([(x, -1.94, 0.72) for x in (0.30, 0.66)], [(x, 1.99, 0.755) for x in (0.42, 0.66)]),
               [(light, (x, 2.08, h)) for light, x, h in (("tail", 0.60, 0.80), ("brake", 0.44, 0.72), ("reverse", 0.57, 0.72), ("turn", 0.70, 0.72))])


def bright_line(view, z):
    """Thin strip along a bumper, from wheel to wheel."""
    across, s = front_line(CAR, z, 0.70, -0.70, 17, 0, view), -1 if view == "front" else 1
    side = np.array([BODY.at("side", y * s, z)[0] for y in np.linspace(1.69, abs(across[0][1]) - 0.008, 9 if fine() else 4)])
    return sweep(rectangle(0.009, 0.011), np.vstack([side, across, (side * (-1, 1, 1))[::-1]]), "chrome")


def build_bumpers():
    g = pocket(CAR, MOUTH, 0.040) + pocket(CAR, FOG, 0.036) + flange(CAR, "front", LAMP_LOW)
    g += perforated(front_line(CAR, 0.262, -0.45, 0.45, 12, 0.030), 0.118)
    for x in (0.640, -0.640):
        lamp_, _ = square_lamp(CAR, x, 0.3375, 0.165, 0.060)
        g += lamp_
    g += panel(BODY.shift(-0.006), grow(FOG, -0.004), 0.010, 0.002, "lens_clear", "plastic_black", False, 2)
    lip = front_line(CAR, 0.234, -0.72, 0.72, 17, -0.004)
    g += sweep([(-0.030, -0.006), (0.022, -0.010), (0.028, -0.004), (0.010, 0.010), (-0.030, 0.010)], lip[::-1], "plastic_black")
    g += bright_line("front", 0.528)
    o = build_bumper(CAR, "bumper front", FRONT, below("z", 0.262), (MOUTH, FOG), g)
    plate_on(o, CAR, "front", 0.452)
    g = pocket(CAR, PLATE, 0.024, "gloss_black") + flange(CAR, "back", TAIL_LOW) + bright_line("back", 0.585).paint("unseen", lambda c: abs(c[0]) < 0.275)
    keep = [i for i, m in enumerate(g.m) if m != "unseen"]
    g.f, g.m, g.n, g.uv = [g.f[i] for i in keep], [g.m[i] for i in keep], [g.n[i] for i in keep], {}
    for x in (0.30, 0.10, -0.10, -0.30):
        at = BODY.at("back", x, 0.385)[0]
        g += box((0.010, 0.050, 0.062), at, 0.003, "plastic_black")
    o = build_bumper(CAR, "bumper back", BACK, VALANCE, (PLATE,), g)
    plate_on(o, CAR, "back", 0.570, -0.010)


def build_lids():
    build_hood(CAR, HOOD_HOLES, flange(CAR, "front", LAMP_HIGH))
    band = common(polygon([(-0.335, TAIL_LOW + 0.010), (0.335, TAIL_LOW + 0.010), (0.335, TAIL_HIGH - 0.006), (-0.335, TAIL_HIGH - 0.006)], 0.006, "front"), beyond("y", 1.9))
    g = panel(BODY.shift(0.004), band, 0.008, 0.002, "gloss_black", "plastic_black", False, 1)
    y = BODY.at("back", 0, 0.755)[0][1] + 0.0055
    g += letters("HALVORN", 0.034, "lettering").turn("x", 90).turn("z", 180).move(0, y, 0.775)
    g += letters("BAILIFF", 0.022, "lettering").turn("x", 90).turn("z", 180).move(0, y, 0.718)
    o = build_trunk(CAR, g + badge_on(BODY, "back", 0, TAIL_HIGH + 0.034, 0.050))
    x = np.linspace(-0.635, 0.635, 17 if fine() else 9)
    wing = [(-0.070, -0.004), (-0.055, 0.010), (0.0, 0.020), (0.050, 0.036), (0.056, 0.030), (0.040, -0.004)]
    path = np.array([(a, 2.050 - 0.065 * (a / 0.635)**2, 0.0) for a in x])
    path[:, 2] = [float(BODY.at("top", a, b)[0][2]) + 0.002 - 0.030 * abs(a / 0.635)**10 for a, b, _ in path]
    s = part("spoiler", spare_paint(sweep([(-a, b) for a, b in wing], path, "paint_color")), (0, 2.05, 0.98), o)
    bolts(s, [(x, 2.03, 0.97) for x in (-0.46, 0.46)], (0, 0, -1), 8)


def rim():
    """Sixteen crossed pairs of thin spokes round a hexagon."""
    g = rim_well() + lathe([(0, -0.062), (0.068, -0.060), (0.074, -0.048), (0, -0.042)][::-1], sides_of_wheel(30, 60), "y", mat="alloy")
    for way in (1, -1):
        g += spokes(14 if fine() else 8, [(0, -0.060, 0.058), (0.020 * way, -0.078, 0.125), (0.046 * way, -0.092, 0.208)], 0.0125, 0.014)
    g += lathe([(0.228, -0.100), (0.225, -0.106), (0.212, -0.100), (0.204, -0.086), (0.208, -0.084)], sides_of_wheel(36), "y", mat="chrome", ring=True)
    g += lathe([(0.034, -0.058), (0.032, -0.078), (0.027, -0.082), (0, -0.083)], 6, "y", mat="chrome")
    return g + sheet_quad("badge car", 0.032, 0.016).turn("x", 90).move(0, -0.0835, 0)


def main():
    clean_scene()
    base = build_shell(CAR, crash_beams(CAR) + side_blades(CAR, -0.910, 0.885)
                       + pillar_trim(CAR, [(-0.640, 0.960), (-0.130, 1.300), (0.060, 1.306), (0.880, 1.306)]))
    build_fenders(CAR)
    build_doors(CAR)
    build_cowl(CAR, base, "plastic_black")
    build_lids()
    build_fuel_flap(CAR)
    build_grille()
    build_lamps()
    build_bumpers()
    marker("strobe", CABIN.at("top", 0, 0.30)[0], base, kind="socket", accepts="strobe")
    finish(CAR, "car_bailiff", base, rim(), (0.420, 2.125, 0.262))


if __name__ == "__main__":
    main()
