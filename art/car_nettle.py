"""Builds the Brumbel Nettle, a short hatchback with blistered arches: small, green, best not touched.

    blender -b -P car_nettle.py -- car_nettle.glb [--draft] [--low]
"""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
import car_platform  # noqa: E402
car_platform.REAR_AXLE, car_platform.REAR_SEAT = 1.05, 0.70
car_platform.FUEL_TANK, car_platform.SILENCER = 1.37, (1.43, 0.24)
car_platform.SPEAKERS, car_platform.AMPLIFIER = (-0.04, 1.225, 0.612), (-0.04, 1.465, 0.612)
car_platform.NITRO = (0.500, 1.300, 0.692)
car_platform.TRACK, car_platform.ARCHES = {"f": 0.765, "r": 0.765}, {"f": 0.850, "r": 0.850}
car_platform.RIM, car_platform.TYRE, car_platform.BRAKES, car_platform.CALIPERS = 0.212, 0.210, 1.20, "caliper"
car_platform.PIPES, car_platform.PIPE, car_platform.EYES = 2, 1.35, 1.115
from car_brumbel import HOOD, HOOD_EDGE, HOOD_HOLES, SLAM, arch_outline, build_gate  # noqa: E402
from car_fast import *  # noqa: E402,F403

car_surface.PLATE, car_surface.ENGINE, car_surface.TYRES = "LK 1717", "1800 T", "205/50 R16"
car_surface.DIALS["speed"] = (280, 40)
MATERIALS["paint_color"] = ((0.050, 0.195, 0.042), 0.0, 0.16, 1, 0)
MATERIALS["paint_inner"] = ((0.035, 0.135, 0.030), 0.0, 0.45, 1, 0)
MATERIALS["sting"] = ((0.46, 0.80, 0.05), 0.0, 0.25, 1, 0)  # the thin bright line round the grille
MATERIALS["accent"] = ((0.36, 0.66, 0.05), 0, 0.80, 1, 0)
MATERIALS["trim"] = ((0.050, 0.195, 0.042), 0.0, 0.25, 1, 0)
MATERIALS["caliper"] = ((0.46, 0.80, 0.05), 0.1, 0.30, 1, 0)
MATERIALS["chrome"] = ((0.085, 0.087, 0.092), 1, 0.16, 1, 0)
MATERIALS["exhaust"] = ((0.24, 0.23, 0.22), 0.5, 0.60, 1, 0)
MATERIALS["valve_cover"] = ((0.035, 0.22, 0.030), 0.1, 0.45, 1, 0)
MATERIALS["fabric"] = ((0.36, 0.60, 0.34), 0, 0.95, 1, 0)
MATERIALS["fabric_light"] = ((0.060, 0.120, 0.050), 0, 0.95, 1, 0)
MATERIALS["vinyl"] = ((0.028, 0.030, 0.028), 0, 0.50, 1, 0)
MATERIALS["dash"] = ((0.024, 0.026, 0.025), 0, 0.62, 1, 0)
MATERIALS["carpet"] = ((0.034, 0.038, 0.034), 0, 1, 1, 0)
MATERIALS["lining"] = ((0.060, 0.062, 0.060), 0, 0.95, 1, 0)

TAIL = 1.66

# --------------------------------------------------------------------------
# Surfaces: the small body between four square blisters

deck = curve([-2.1, -1.9, -0.85, 0.2, 1.3, 2.1], [0.812, 0.843, 0.900, 0.904, 0.905, 0.898])
sill = curve([-2.1, -1.7, -1, 1, 1.5, TAIL], [0.225, 0.205, 0.195, 0.195, 0.220, 0.265])
section = curve([0, 0.16, 0.45, 0.70, 0.86, 1], [0.945, 0.985, 1, 0.998, 0.982, 0.950])
width = curve([-2.1, -1.7, -0.8, 0.6, TAIL - 0.45, TAIL], [0.915, 0.975, 1, 1, 0.990, 0.955])
lean_front = curve([0, 0.16, 0.44, 0.50, 0.56, 1], [0.030, -0.030, -0.046, -0.044, 0.004, 0.052])
lean_back = curve([0, 0.16, 0.42, 0.50, 0.56, 1], [0.040, -0.024, -0.034, -0.032, 0.002, 0.030])


def blister(y):
    """The square swelling round a wheel, which the wheel opening cuts."""
    corners = [(-0.490, 0), (-0.470, 0.45), (-0.345, 0.735), (0.345, 0.735), (0.470, 0.45), (0.490, 0)]
    return polygon([(y + a, b) for a, b in corners], (0, 0.06, 0.05, 0.05, 0.06, 0))


BLISTERS = either(*[blister(y) for y in (FRONT_AXLE, REAR_AXLE)])


def body_shape(p):
    x, y, t = p[:, 0], p[:, 1], p[:, 2] / 0.70
    s = np.abs(x) / 0.83
    nose, back = np.clip((-1.5 - y) / 0.6, 0, 1), np.clip((y - TAIL + 0.5) / 0.5, 0, 1)
    top = np.clip(t, 0, 1)**8
    crown = np.clip((0.52 - np.abs(x)) / 0.16, 0, 1)
    z = sill(y) + t * (deck(y) - sill(y)) + top * 0.020 * (1 - s**2)
    z += top * 0.016 * crown * crown * (3 - 2 * crown) * np.clip((-0.95 - y) / 0.2, 0, 1)
    q = np.stack([x * width(y) * section(t), y + nose * (0.125 * s**2 + lean_front(t)) - back * (0.050 * s**2 + lean_back(t)), z], 1)
    out = np.clip((0.022 - BLISTERS(q)) / 0.064, 0, 1)
    q[:, 0] += np.sign(x) * 0.064 * out * out * (3 - 2 * out) * np.clip((s - 0.80) / 0.15, 0, 1)
    return q


def cabin_shape(p):
    """Straight box to greenhouse: the roof falls towards the tail."""
    s, n, h = p[:, 0] / 0.70, p[:, 1] / 2.4, p[:, 2] / 0.50
    front, rear = -0.90 + 0.60 * h, 1.560 - 0.30 * h
    y = front + n * (rear - front) + (1 - s**2) * (0.03 * n**3 - 0.085 * (1 - n)**3)
    x = s * (0.768 - 0.128 * h - 0.07 * (h - 0.5)**2)
    base = REST(s * 0.750, y) - 0.003
    fall = np.clip((y - 0.10) / 1.2, 0, 1)
    roof = 1.352 + 0.018 * (1 - ((y - 0.40) / 0.95)**2) + 0.018 * (1 - s**2) - 0.048 * fall * fall
    return np.stack([x, y, base + h * (roof - base)], 1)


ARCH_LINES = [y + d for y in (FRONT_AXLE, REAR_AXLE) for d in np.linspace(-0.52, 0.52, 21 if fine() else 7)]
BODY = round_box_skin(lines(-0.83, 0.83, 0.12, 0.07, 3, (-0.52, -0.44, -0.36, 0.36, 0.44, 0.52)),
                      lines(-2.1, TAIL, 0.12, 0.11, 4, [y for y in ARCH_LINES if y < TAIL - 0.12]),
                      lines(0, 0.70, 0.060, 0.06, 3, (0.308, 0.350, 0.392, 0.455, 0.480, 0.510, 0.545)), (0.07, 0.11, 0.055), "z").bend(body_shape)
REST = resting_height(BODY)
CABIN = round_box_skin(lines(-0.70, 0.70, 0.14, 0.080, 3), lines(0, 2.4, 0.15, 0.12, 4), lines(0, 0.50, 0.10, 0.055, 3),
                       (0.080, 0.12, 0.055), "z").bend(cabin_shape)

# --------------------------------------------------------------------------
# Regions

NOSE_TOP, LAMP_LOW, LAMP_HIGH, TAIL_LOW, TAIL_HIGH = 0.7575, 0.572, 0.752, 0.600, 0.850
DOOR = polygon([(-0.72, 0.27), (0.52, 0.27), (0.545, 0.70), (0.525, 0.93), (0.525, 1.335), (-0.205, 1.335),
                (-0.620, 0.985), (-0.72, 0.89)], (0.05, 0.06, 0.2, 0.2, 0.05, 0.07, 0.05, 0.04))
WINDOW = polygon([(-0.600, 0.932), (0.480, 0.932), (0.480, 1.298), (-0.175, 1.298)], (0.03, 0.03, 0.05, 0.05))
QUARTER = polygon([(0.585, 0.932), (1.090, 0.932), (0.965, 1.270), (0.585, 1.296)], (0.03, 0.05, 0.06, 0.05))
FRONT = common(below("y", -1.62), below("z", LAMP_LOW - 0.003), outside(wheel_openings(arch_outline)))
BACK = common(beyond("y", 1.38), below("z", TAIL_LOW - 0.003), outside(wheel_openings(arch_outline)))
NOSE = common(below("y", -1.88), below("z", NOSE_TOP), beyond("z", LAMP_LOW - 0.003))
GATE = common(
    polygon([(-0.535, TAIL_LOW), (0.535, TAIL_LOW), (0.535, 0.868), (0.640, 0.925), (0.560, 1.298), (-0.560, 1.298),
             (-0.640, 0.925), (-0.535, 0.868)], (0.03, 0.03, 0.02, 0.03, 0.05, 0.05, 0.03, 0.02), "front"), beyond("y", 1.10))
GLASS = common(polygon([(-0.575, 0.985), (0.575, 0.985), (0.515, 1.245), (-0.515, 1.245)], 0.06, "front"), beyond("y", 1.10))
TAIL_LAMP = common(mirrored(polygon([(0.555, TAIL_LOW), (0.9, TAIL_LOW), (0.9, TAIL_HIGH), (0.555, TAIL_HIGH)], 0.012, "front")), beyond("y", TAIL - 0.15))
MOUTH = common(polygon([(-0.44, 0.268), (0.44, 0.268), (0.40, 0.398), (-0.40, 0.398)], 0.02, "front"), below("y", -1.6))
DUCT = common(mirrored(circle((0.625, 0.385), 0.066, "front")), below("y", -1.6))
DIFFUSER = polygon([(-1.2, 0), (1.2, 0), (1.2, 0.345), (0.42, 0.360), (0.34, 0.450), (-0.34, 0.450), (-0.42, 0.360), (-1.2, 0.345)], 0.02, "front")


def room(b):
    """Low boot behind the folding seat, with trimmed sides and a brace from wall to wall."""
    g = box((1.14, 0.70, 0.020), (0, 1.255, 0.598), 0, "carpet")
    g += box((1.14, 0.02, 0.36), (0, 0.915, 0.425), 0, "paint_inner")
    g += box((1.14, 0.26, 0.02), (0, 0.790, 0.345), 0, "paint_inner")
    side = [(0.60, 0.29), (0.60, 0.895), (1.41, 0.895), (1.50, 0.62), (1.42, 0.665), (0.685, 0.665), (0.685, 0.29)]
    g += both(prism(side, 0.045, "x", (0.722, 0, 0), 0.006, "vinyl"))
    g += both(prism([(0.66, 0.70), (0.66, 0.88), (1.38, 0.87), (1.42, 0.70)], 0.008, "x", (0.698, 0, 0), 0.002, "fabric_light"))
    return g + tube([(-0.69, 1.020, 0.875), (0.69, 1.020, 0.875)], 0.016, 12, smooth=False, mat="sting")


CAR = Body(lower=BODY,
           cabin=CABIN,
           deck=deck,
           arch_outline=arch_outline,
           doors={"f": (DOOR, WINDOW, -0.70, 0.415)},
           quarter=QUARTER,
           screen=common(polygon([(-0.680, 0.935), (0.680, 0.935), (0.595, 1.318), (-0.595, 1.318)], 0.06, "front"), below("y", 0.2)),
           rear_screen=GLASS,
           hood=HOOD,
           hood_edge=HOOD_EDGE,
           nose=either(NOSE, FRONT),
           fender=without(common(polygon([(-1.88, 0.1), (-0.72, 0.1), (-0.72, 1), (-2.3, 1), (-2.3, NOSE_TOP), (-1.88, NOSE_TOP)]), mirrored(beyond("x", 0.3))), FRONT),
           trunk=GATE,
           trunk_hinge=(1.235, 1.306),
           tail=either(TAIL_LAMP, BACK),
           belt=0.919,
           pillar=0.560,
           flap=(1.430, 0.812),
           trim=(),
           roof=1.335,
           room=room,
           load=0.608,
           lid_glass=True,
           bay_end=-1.88,
           slam=SLAM,
           bench=0.98,
           mirror=drop_mirror,
           interior=build_sport_cabin,
           mounts=())

# --------------------------------------------------------------------------
# What makes this model


def build_front():
    """Black band with four round eyes and a bright line round the grille."""
    z = (LAMP_LOW + LAMP_HIGH) / 2
    grille = common(polygon([(-0.252, LAMP_LOW), (0.252, LAMP_LOW), (0.252, LAMP_HIGH), (-0.252, LAMP_HIGH)], 0.016, "front"), NOSE)
    g = panel(BODY.shift(-0.045), grille, 0.01, 0.001, "plastic_black", "plastic_black", False, 1)
    g += perforated(front_line(CAR, LAMP_LOW + 0.004, -0.250, 0.250, 7, 0.026) + (0, 0.008, 0), LAMP_HIGH - LAMP_LOW - 0.008)
    for h in np.linspace(LAMP_LOW + 0.045, LAMP_HIGH - 0.045, 2):
        g += sweep([(-0.014, -0.004), (0.012, -0.005), (0.012, 0.005), (-0.014, 0.004)], front_line(CAR, h, -0.250, 0.250, push=0.014), "gloss_black")
    g += seal(BODY, grow(grille, -0.008), 0.009 if fine() else 0.013, 0.006, "sting")
    at = BODY.at("front", 0, z)[0] + (0, -0.002, 0)
    g += prism(oval(0.040, 0.022, 0.9, 12), 0.014, "y", at, 0, "plastic_black") + emblem(0.110, "satin").turn("x", 90).move(*at).move(y=-0.006)
    o = part("grille", g, (0, -2.05, z))
    bolts(o, [(x, -2.04, 0.745) for x in (-0.20, 0.20)], (0, 0, 1), 8)

    place = common(polygon([(0.260, LAMP_LOW), (0.705, LAMP_LOW), (0.705, LAMP_HIGH), (0.260, LAMP_HIGH)], 0.012, "front"), NOSE)
    eyes = ((0.580, 0.084), (0.385, 0.070))
    head = panel(BODY.shift(-0.018), without(grow(place, 0.004), *[circle((x, z), r * 0.96, "front") for x, r in eyes]), 0.006, 0.001,
                 "gloss_black", "plastic_black", False, 2)
    spots = [BODY.at("front", x, z)[0] + (0, 0.010, 0) for x, _ in eyes]
    for (_, r), at in zip(eyes, spots):
        head += round_lamp(r, at)
    head += box((0.42, 0.040, 0.12), (0.480, -1.915, z), 0.01, "plastic_black")
    corner = panel(BODY, grow(common(NOSE, beyond("x", 0.711)), -0.002), 0.03, 0.003, "lens_orange", "plastic_black", True, 1)
    for side in SIDES:
        o = part(f"light f{side}", sided(side, head), sided(side, (0.48, -1.98, z)), kind="light")
        bolts(o, sided(side, [(x, -1.93, 0.765) for x in (0.34, 0.62)]), (0, 0, 1), 8)
        lamp(o, "low beam", sided(side, spots[0]), "low beam", (0, -1, 0))
        lamp(o, "high beam", sided(side, spots[1]), "high beam", (0, -1, 0))
        t = part(f"indicator f{side}", sided(side, corner), sided(side, (0.77, -1.96, z)), o)
        lamp(t, "lamp", sided(side, (0.78, -1.97, z)), "turn", sided(side, (0.6, -0.8, 0)))


def build_tail_lamps():
    """A large red ring over a smaller orange and a white one, in black."""
    left = common(TAIL_LAMP, LEFT)
    g = panel(BODY.shift(-0.010), grow(left, -0.002), 0.020, 0.003, "gloss_black", "plastic_black", True, 2) + seal(BODY, left, 0.010, 0.005)
    rings = (("tail", "lens_red", 0.655, 0.768, 0.060), ("turn", "lens_orange", 0.610, 0.655, 0.036), ("reverse", "lens_white", 0.700, 0.655, 0.036))
    for _, mat, x, z, r in rings:
        g += ring_lamp(r, BODY.at("back", x, z)[0] + (0, -0.006, 0), mat)
    g += lamp_housing((0.16, 0.04, 0.20), (0.655, TAIL - 0.115, 0.725))
    for side in SIDES:
        o = part(f"lights back {side}", sided(side, g), sided(side, (0.655, TAIL - 0.03, 0.725)), kind="light")
        bolts(o, sided(side, [(0.655, TAIL - 0.135, z) for z in (0.65, 0.80)]), (0, -1, 0), 8)
        for light, _, x, z, _ in (*rings, ("brake", "", 0.655, 0.768, 0)):
            lamp(o, light, sided(side, (x, TAIL, z)), light, (0, 1, 0))


def build_bumpers():
    g = pocket(CAR, MOUTH, 0.040) + pocket(CAR, DUCT, 0.040) + flange(CAR, "front", LAMP_LOW)
    g += perforated(front_line(CAR, 0.262, -0.43, 0.43, 12, 0.030), 0.140)
    for x in (0.625, -0.625):
        g += round_lamp(0.050, BODY.at("front", x, 0.385)[0] + (0, 0.014, 0))
    lip = front_line(CAR, 0.238, -0.72, 0.72, 17, -0.006)
    g += sweep([(-0.030, -0.008), (0.030, -0.012), (0.038, -0.005), (0.010, 0.010), (-0.030, 0.010)], lip[::-1], "plastic_black")
    o = build_bumper(CAR, "bumper front", FRONT, below("z", 0.262), (MOUTH, DUCT), g)
    plate_on(o, CAR, "front", 0.468)
    g = flange(CAR, "back", TAIL_LOW)
    for x in (-0.30, -0.17, 0.17, 0.30):
        y, high = BODY.at("back", x, 0.325)[0][1], BODY.at("back", x, 0.425)[0][1]
        g += prism([(y - 0.10, 0.262), (y + 0.014, 0.275), (high + 0.012, 0.424), (high - 0.05, 0.430)], 0.010, "x", (x, 0, 0), 0.002, "plastic_black")
    g += both(panel(BODY.shift(0.002), common(polygon([(0.480, 0.470), (0.680, 0.470), (0.680, 0.495), (0.480, 0.495)], 0.006, "front"), beyond("y", 1.4)),
                    0.004, 0.001, "lens_red", "plastic_black", False, 3))
    build_bumper(CAR, "bumper back", BACK, DIFFUSER, (), g)


def build_wings(gate):
    """The deep edge over the rear window belongs to the gate; the extra wing stands on it."""
    x = np.linspace(-0.60, 0.60, 15 if fine() else 7)
    # Its foot reaches into the gate: through a thin gap, light would flicker.
    wing = [(-0.055, -0.012), (-0.035, 0.008), (0.030, 0.014), (0.165, 0.006), (0.168, -0.004), (0.060, -0.014), (0.006, -0.050)]
    path = np.array([(a, 1.275 - 0.035 * (a / 0.60)**2, 1.326 - 0.026 * np.abs(a / 0.60)**4) for a in x])
    blade = [(-0.060, -0.006), (-0.045, 0.010), (0.030, 0.016), (0.095, 0.012), (0.098, 0.004), (0.0, -0.008)]
    g = sweep([(-a, c) for a, c in blade], path + (0, 0.075, 0.070), "paint_color")
    g += both(prism([(1.290, 1.330), (1.400, 1.328), (1.410, 1.392), (1.325, 1.392)], 0.012, "x", (0.46, 0, 0), 0.003, "gloss_black"))
    s = part("spoiler", spare_paint(g), (0, 1.34, 1.36), gate)
    bolts(s, [(x, 1.345, 1.35) for x in (-0.46, 0.46)], (0, 0, -1), 8)
    return sweep([(-a, c) for a, c in wing], path, "gloss_black")


def scoop():
    """Air intake in the middle of the hood."""
    rows = []
    for y, w, h in ((-1.66, 0.200, 0.050), (-1.58, 0.200, 0.052), (-1.42, 0.190, 0.042), (-1.20, 0.150, 0.004)):
        z = float(BODY.at("top", 0, y)[0][2])
        rows.append([(-w, y, z - 0.007), (w, y, z - 0.007), (w, y, z + h * 0.55), (w - 0.025, y, z + h), (-w + 0.025, y, z + h), (-w, y, z + h * 0.55)])
    g = solid(rows, "gloss_black")
    z = float(BODY.at("top", 0, -1.66)[0][2])
    return g + box((0.350, 0.004, 0.030), (0, -1.6605, z + 0.022), 0, "rubber") + box((0.352, 0.010, 0.005), (0, -1.662, z + 0.041), 0, "sting")


def rim():
    """White wheel with eight straight spokes, for gravel and show."""
    g = rim_well("plastic_white") + lathe([(0, -0.064), (0.070, -0.062), (0.074, -0.050), (0, -0.044)][::-1], sides_of_wheel(30, 60), "y", mat="plastic_white")
    g += spokes(8, [(0, -0.064, 0.050), (0, -0.076, 0.100), (0, -0.084, 0.150), (0, -0.088, 0.192), (0, -0.076, 0.216)], 0.036, 0.020, "plastic_white")
    g += lathe([(0.031, -0.060), (0.030, -0.078), (0.025, -0.083), (0, -0.084)], sides_of_wheel(24, 40), "y", mat="sting")
    return g + sheet_quad("badge car", 0.034, 0.017).turn("x", 90).move(0, -0.0845, 0)


def main():
    clean_scene()
    base = build_shell(CAR, crash_beams(CAR) + side_blades(CAR, -0.905, 0.655)
                       + pillar_trim(CAR, [(-0.650, 0.960), (-0.225, 1.318), (0.060, 1.322), (0.480, 1.322)]))
    build_fenders(CAR)
    build_doors(CAR)
    build_cowl(CAR, base, "plastic_black")
    build_hood(CAR, HOOD_HOLES, scoop())
    gate = build_gate(CAR, "NETTLE", "lettering")
    part("roof edge", build_wings(gate), (0, 1.28, 1.32), gate)
    build_fuel_flap(CAR)
    build_front()
    build_tail_lamps()
    build_bumpers()
    marker("strobe", CABIN.at("top", 0, 0.30)[0], base, kind="socket", accepts="strobe")
    marker("trunk room", (0, 1.28, 0.76), base, size=(0.95, 0.50, 0.30))
    finish(CAR, "car_nettle", base, rim(), (0.0574, 1.715, 0.290))


if __name__ == "__main__":
    main()
