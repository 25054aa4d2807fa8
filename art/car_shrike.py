"""Builds the Quillon Shrike, a wide fastback with a glass hatch: very quiet, then not.

    blender -b -P car_shrike.py -- car_shrike.glb [--draft] [--low]
"""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
import car_platform  # noqa: E402
car_platform.TRACK, car_platform.ARCHES = {"f": 0.760, "r": 0.788}, {"f": 0.850, "r": 0.875}
car_platform.RIM, car_platform.TYRE, car_platform.BRAKES, car_platform.CALIPERS = 0.226, 0.225, 1.26, "caliper"
car_platform.EYES, car_platform.DASHBOARD, car_platform.PIPES = 1.048, 0.022, 2
car_platform.PIPE = 1.45
car_platform.SPEAKERS, car_platform.AMPLIFIER, car_platform.NITRO = (-0.04, 1.400, 0.612), (-0.04, 1.690, 0.612), (0.480, 1.560, 0.692)
car_platform.SILENCER = (1.640, 0.300)
from car_fast import *  # noqa: E402,F403

car_surface.MAKER, car_surface.PLATE, car_surface.ENGINE, car_surface.TYRES = "QUILLON", "LK 3737", "2200 T", "225/45 R17"
car_surface.DIALS["speed"], car_surface.SIGN = (320, 40), (0.85, 0.10, 0.07)
MATERIALS["paint_color"] = ((0.165, 0.190, 0.215), 0.0, 0.16, 1, 0)
MATERIALS["paint_inner"] = ((0.115, 0.132, 0.150), 0.0, 0.45, 1, 0)
MATERIALS["chrome"] = ((0.085, 0.087, 0.092), 1, 0.16, 1, 0)
MATERIALS["alloy"] = ((0.20, 0.205, 0.215), 1, 0.26, 1, 0)
MATERIALS["exhaust"] = ((0.20, 0.20, 0.21), 0.6, 0.55, 1, 0)
MATERIALS["valve_cover"] = ((0.36, 0.012, 0.010), 0.1, 0.45, 1, 0)
MATERIALS["fabric"] = ((0.20, 0.20, 0.215), 0, 0.95, 1, 0)
MATERIALS["fabric_light"] = ((0.115, 0.012, 0.011), 0, 0.90, 1, 0)
MATERIALS["vinyl"] = ((0.026, 0.026, 0.028), 0, 0.48, 1, 0)
MATERIALS["dash"] = ((0.022, 0.022, 0.024), 0, 0.62, 1, 0)
MATERIALS["carpet"] = ((0.030, 0.030, 0.033), 0, 1, 1, 0)
MATERIALS["lining"] = ((0.050, 0.050, 0.054), 0, 0.95, 1, 0)

# --------------------------------------------------------------------------
# Surfaces: a long nose that dives, a waist, and broad hips under a glass back

deck = curve([-2.1, -1.9, -1.5, -0.85, 0.2, 1.3, 1.82, 2.1], [0.662, 0.742, 0.822, 0.874, 0.880, 0.892, 0.894, 0.930])
sill = curve([-2.1, -1.7, -1, 1, 1.7, 2.1], [0.215, 0.205, 0.195, 0.195, 0.225, 0.322])
width = curve([-2.1, -1.6, -0.6, 0.5, 1.4, 2.1], [0.955, 0.985, 0.985, 0.985, 0.990, 0.960])
section = curve([0, 0.13, 0.30, 0.60, 0.705, 0.742, 1], [0.935, 0.982, 0.990, 1, 1.001, 0.984, 0.930])  # with an edge at 0.72
lean_front = curve([0, 0.22, 0.46, 0.62, 0.80, 1], [0.040, 0, -0.022, -0.010, 0.030, 0.095])


def arch_outline(y):
    """Round wheel opening."""
    corners = [(-0.374, 0), (-0.372, 0.42), (-0.250, 0.655), (0.250, 0.655), (0.372, 0.42), (0.374, 0)]
    return arch_curve(y, corners, (0, 0.19, 0.21, 0.21, 0.19, 0))


ARCHES = wheel_openings(arch_outline)


def body_shape(p):
    """Straight box to lower body: its sides swell round the wheels and the tail ends in a lip."""
    x, y, t, s, nose, tail, top = parts_of_box(p)
    dome = np.clip((0.42 - np.abs(x)) / 0.10, 0, 1)
    fade = np.clip((-0.95 - y) / 0.15, 0, 1) * np.clip((y + 2.02) / 0.6, 0, 1)
    z = sill(y) + t * (deck(y) - sill(y)) + top * 0.020 * (1 - s**2)
    z += top * 0.016 * dome * dome * (3 - 2 * dome) * fade * fade * (3 - 2 * fade)
    tip = 0.055 * (1 - s**2) * np.exp(-((t - 0.48) / 0.26)**2)
    q = np.stack([x * width(y) * section(t), y + nose * (0.155 * s**2 + lean_front(t) - tip) - tail * (0.085 * s**2 + 0.110 * (1 - t)**1.3), z], 1)
    hips = 0.078 * np.exp(-((y - FRONT_AXLE) / 0.44)**2) + 0.108 * np.exp(-((y - REAR_AXLE - 0.02) / 0.47)**2)
    low = np.clip((0.91 - z) / 0.25, 0, 1)
    q[:, 0] += np.sign(x) * hips * (0.30 + 0.70 * low * low * (3 - 2 * low)) * np.clip((s - 0.45) / 0.55, 0, 1)**1.6
    return q


def cabin_shape(p):
    """Straight box to greenhouse: a low dome that runs down to the tail and narrows on its way."""
    s, n, h = p[:, 0] / 0.70, p[:, 1] / 2.4, p[:, 2] / 0.50
    front, rear = -0.90 + 0.80 * h, 1.94 - 1.16 * h
    y = front + n * (rear - front) + (1 - s**2) * (0.04 * n**3 - 0.095 * (1 - n)**3)
    back = np.clip((y - 0.55) / 1.4, 0, 1)
    x = s * (0.768 - 0.160 * h - 0.09 * (h - 0.5)**2) * (1 - 0.13 * back * back * (3 - 2 * back))
    base = REST(s * 0.7455, y) - 0.003
    roof = 1.192 + 0.024 * (1 - np.clip((y - 0.20) / 0.62, -1, 1)**2) + 0.016 * (1 - s**2)
    z = base + h * (roof - base) + 0.135 * h * (1 - h) * np.clip((y - 0.60) / 0.6, 0, 1)
    return np.stack([x, y, z], 1)


ARCH_LINES = lines_at_arches()
BODY = round_box_skin(lines(-0.83, 0.83, 0.12, 0.07, 3, (-0.42, -0.37, -0.32, 0.32, 0.37, 0.42)),
                      lines(-2.1, 2.1, 0.12, 0.11, 4, ARCH_LINES), lines(0, 0.70, 0.070, 0.07, 3, (0.4935, 0.5195)), (0.07, 0.11, 0.06),
                      "z").bend(body_shape)
REST = resting_height(BODY)
CABIN = round_box_skin(lines(-0.70, 0.70, 0.14, 0.085, 3), lines(0, 2.4, 0.15, 0.12, 4), lines(0, 0.50, 0.08, 0.06, 3),
                       (0.085, 0.12, 0.06), "z").bend(cabin_shape)

# --------------------------------------------------------------------------
# Regions

LAMP_LOW, LAMP_HIGH, TAIL_LOW, TAIL_HIGH = 0.540, 0.6225, 0.705, 0.798
DOOR = polygon([(-0.72, 0.27), (0.56, 0.27), (0.585, 0.70), (0.56, 0.92), (0.56, 1.168), (-0.055, 1.168),
                (-0.585, 0.955), (-0.72, 0.88)], (0.05, 0.06, 0.2, 0.2, 0.03, 0.06, 0.05, 0.04))
WINDOW = polygon([(-0.535, 0.912), (0.515, 0.912), (0.515, 1.136), (-0.035, 1.136)], (0.03, 0.03, 0.03, 0.05))
QUARTER = polygon([(0.615, 0.912), (1.330, 0.912), (0.830, 1.136), (0.615, 1.136)], (0.03, 0.02, 0.08, 0.03))
HOOD_EDGE = [(0.70, -0.955), (0.36, -1.025), (0, -1.045), (-0.36, -1.025), (-0.70, -0.955)]
NOSE = common(below("y", -1.86), below("z", LAMP_HIGH), beyond("z", LAMP_LOW - 0.003))
FRONT = common(below("y", -1.60), below("z", LAMP_LOW - 0.003), outside(ARCHES))
BACK = common(beyond("y", 1.60), below("z", TAIL_LOW - 0.003), outside(ARCHES))
GLASS = common(polygon([(-0.455, 0.900), (0.455, 0.900), (0.520, 1.735), (-0.520, 1.735)], 0.06, "top"), beyond("z", 0.86))
HATCH = common(
    polygon([(-0.520, 0.835), (0.520, 0.835), (0.585, 1.70), (0.610, 2.4), (-0.610, 2.4), (-0.585, 1.70)], (0.05, 0.05, 0.3, 0, 0, 0.3), "top"),
    beyond("z", TAIL_HIGH + 0.003))
TAIL = common(beyond("y", 1.90), beyond("z", TAIL_LOW), below("z", TAIL_HIGH))
MOUTH = common(polygon([(-0.50, 0.268), (0.50, 0.268), (0.435, 0.400), (-0.435, 0.400)], 0.022, "front"), below("y", -1.6))
DUCT = common(mirrored(polygon([(0.575, 0.300), (0.765, 0.325), (0.750, 0.440), (0.560, 0.415)], 0.022, "front")), below("y", -1.6))
DIFFUSER = polygon([(-1.2, 0), (1.2, 0), (1.2, 0.372), (0.56, 0.388), (0.46, 0.480), (-0.46, 0.480), (-0.56, 0.388), (-1.2, 0.372)], 0.02, "front")
PLATE = common(polygon([(-0.270, 0.520), (0.270, 0.520), (0.250, 0.655), (-0.250, 0.655)], 0.016, "front"), beyond("y", 1.6))


def room(b):
    """Flat floor under the glass, with trimmed walls."""
    g = box((1.14, 0.86, 0.020), (0, 1.555, 0.598), 0, "carpet")
    g += box((1.14, 0.02, 0.36), (0, 1.13, 0.425), 0, "paint_inner") + box((1.14, 0.26, 0.02), (0, 1.00, 0.345), 0, "paint_inner")
    g += box((1.36, 0.022, 0.26), (0, 1.960, 0.700), 0, "carpet")
    side = [(0.64, 0.29), (0.64, 0.885), (1.94, 0.885), (1.96, 0.60), (0.90, 0.60), (0.90, 0.29)]
    g += both(prism(side, 0.060, "x", (0.675, 0, 0), 0.006, "vinyl"))
    return g + both(prism([(0.74, 0.68), (0.74, 0.85), (1.86, 0.85), (1.88, 0.68)], 0.008, "x", (0.643, 0, 0), 0.002, "carpet"))


CAR = Body(lower=BODY,
           cabin=CABIN,
           deck=deck,
           arch_outline=arch_outline,
           doors={"f": (DOOR, WINDOW, -0.70, 0.45)},
           quarter=QUARTER,
           screen=common(polygon([(-0.668, 0.915), (0.668, 0.915), (0.552, 1.166), (-0.552, 1.166)], 0.05, "front"), below("y", 0.2)),
           rear_screen=GLASS,
           hood=common(polygon([(-0.70, -2.4), (0.70, -2.4), *HOOD_EDGE], (0, 0, 0, 0.3, 0.3, 0.3, 0), "top"), beyond("z", LAMP_HIGH + 0.0025)),
           hood_edge=HOOD_EDGE,
           nose=either(NOSE, FRONT),
           fender=without(common(polygon([(-1.86, 0.1), (-0.72, 0.1), (-0.72, 1), (-2.3, 1), (-2.3, LAMP_HIGH), (-1.86, LAMP_HIGH)]), mirrored(beyond("x", 0.3))), FRONT),
           trunk=HATCH,
           trunk_hinge=(0.850, 1.178),
           tail=either(TAIL, BACK),
           belt=0.899,
           frames="gloss_black",
           pillar=0.585,
           flap=(1.512, 0.756),
           trim=(),
           room=room,
           load=0.608,
           lid_glass=True,
           roof=1.200,
           bay_end=-1.78,
           bench=0.98,
           mirror_height=0.968,
           mirror=drop_mirror,
           interior=build_sport_cabin,
           mounts=())

# --------------------------------------------------------------------------
# What makes this model


def build_front():
    """One dark visor from side to side: the lamps are only seen when they shine."""
    middle = common(polygon([(-0.262, 0), (0.262, 0), (0.262, 1), (-0.262, 1)], 0, "front"), NOSE)
    g = panel(BODY, grow(middle, -0.0015), 0.020, 0.002, "gloss_black", "plastic_black", False, 1)
    g += badge_on(BODY, "front", 0, 0.582, 0.125, "satin")
    o = part("grille", g, (0, -2.03, 0.582))
    bolts(o, [(x, -2.02, 0.60) for x in (-0.20, 0.20)], (0, 0, 1), 8)


def build_lamps():
    head = common(NOSE, beyond("x", 0.262))
    lamp_ = common(head, below("x", 0.700))
    g = bowl(CAR, grow(lamp_, -0.0015), 0.052)
    spots = [BODY.at("front", x, 0.582)[0] + (0, 0.026, 0) for x in (0.395, 0.530)]
    for at in spots:
        g += projector(0.036, at)
    g += panel(BODY, grow(lamp_, -0.0015), 0.050, 0.002, "cover", "plastic_black", False, 1)
    corner = panel(BODY.shift(-0.012), grow(common(NOSE, beyond("x", 0.706)), -0.002), 0.02, 0.003, "lens_orange", "plastic_black", True, 1)
    corner += panel(BODY, grow(common(NOSE, beyond("x", 0.706)), -0.0015), 0.012, 0.002, "cover", "plastic_black", False, 1)

    tail, back = common(TAIL, beyond("x", 0.004)), Geo()
    back += bowl(CAR, grow(tail, -0.0015), 0.024)
    inner = BODY.shift(-0.012)
    for mat, z0, z1, x0, x1 in (("lens_red", 0.757, 0.791, 0.012, 0.9), ("lens_red", 0.712, 0.750, 0.500, 0.9), ("lens_orange", 0.712, 0.750, 0.330, 0.494),
                                ("lens_white", 0.712, 0.750, 0.210, 0.324)):
        back += panel(inner, common(tail, beyond("z", z0), below("z", z1), beyond("x", x0), below("x", x1)), 0.010, 0.002, mat, "plastic_black", False, 1)
    back += panel(BODY, grow(tail, -0.0015), 0.020, 0.002, "cover", "plastic_black", False, 1)
    back += lamp_housing((0.44, 0.04, 0.06), (0.400, 1.960, 0.752))

    hang_lamps(g, corner, back, spots, (0.77, -1.94, 0.582), ((0.48, -1.95, 0.582), (0.75, -1.93, 0.582), (0.45, 1.98, 0.752)),
               ([(x, BODY.at("front", x, 0.60)[0][1] + 0.080, 0.65) for x in (0.34, 0.62)], [(x, 1.94, 0.752) for x in (0.24, 0.56)]),
               [(light, (x, 2.03, z)) for light, x, z in (("reverse", 0.27, 0.73), ("tail", 0.35, 0.774), ("brake", 0.60, 0.774), ("turn", 0.41, 0.73))])


def build_bumpers():
    g = pocket(CAR, MOUTH, 0.040) + pocket(CAR, DUCT, 0.040) + flange(CAR, "front", LAMP_LOW)
    g += perforated(front_line(CAR, 0.270, -0.47, 0.47, 13, 0.028), 0.130)
    for x in (0.665, -0.665):  # fog lamps in the ducts
        at = BODY.at("front", x, 0.372)[0] + (0, 0.022, 0)
        g += round_lamp(0.036, at)
    lip = front_line(CAR, 0.232, -0.70, 0.70, 17, -0.004)
    g += sweep([(-0.030, -0.006), (0.026, -0.010), (0.034, -0.004), (0.010, 0.008), (-0.030, 0.008)], lip[::-1], "plastic_black")
    o = build_bumper(CAR, "bumper front", FRONT, below("z", 0.262), (MOUTH, DUCT), g)
    plate_on(o, CAR, "front", 0.470)

    g = pocket(CAR, PLATE, 0.026, "gloss_black") + flange(CAR, "back", TAIL_LOW)
    g += both(panel(BODY.shift(0.002), common(polygon([(0.520, 0.520), (0.700, 0.520), (0.700, 0.545), (0.520, 0.545)], 0.006, "front"), beyond("y", 1.8)),
                    0.004, 0.001, "lens_red", "plastic_black", False, 3))
    for x in (-0.40, -0.24, 0.24, 0.40):  # fins, where the air comes out from below
        y, high = BODY.at("back", x, 0.345)[0][1], BODY.at("back", x, 0.455)[0][1]
        g += prism([(y - 0.10, 0.320), (y + 0.014, 0.325), (high + 0.012, 0.452), (high - 0.05, 0.460)], 0.010, "x", (x, 0, 0), 0.002, "plastic_black")
    o = build_bumper(CAR, "bumper back", BACK, DIFFUSER, (PLATE,), g)
    plate_on(o, CAR, "back", 0.590, -0.010)


def build_lids():
    slots = Geo()
    for s in (1, -1):
        for i in range(3):
            at = BODY.at("top", 0.235 * s, -1.36 + i * 0.055)[0]
            slots += box((0.20, 0.030, 0.008), at, 0.003, "gloss_black").turn("x", 8, at).turn("z", -8 * s, at)
    build_hood(CAR, [
        polygon([(0.06 * s, -1.80), (0.46 * s, -1.76), (0.52 * s, -1.48), (0.06 * s, -1.44)], 0.05, "top") for s in (1, -1)
    ] + [polygon([(0.06 * s, -1.36), (0.52 * s, -1.40), (0.55 * s, -1.14), (0.06 * s, -1.18)], 0.05, "top") for s in (1, -1)], slots + flange(CAR, "front", LAMP_HIGH))

    r = grow(HATCH, -GAP)
    g = panel(BODY, common(r, outside(CAR.hole)), 0.014, refine=2) + flange(CAR, "back", TAIL_HIGH)
    g += panel(CABIN, without(r, GLASS), 0.020, mat="gloss_black", inner="plastic_black", refine=2)
    for word, x in (("QUILLON", 0.40), ("SHRIKE", -0.40)):
        at, n = BODY.at("back", x, 0.846)
        g += letters(word, 0.025, "lettering").turn("x", 90 - math.degrees(math.asin(n[2]))).turn("z", 180 - math.degrees(math.atan2(n[0], n[1]))).move(*at)
    g += badge_on(BODY, "back", 0, 0.848, 0.095, "lettering")
    o = part("trunk", g, (0, *CAR.trunk_hinge), hinge=(1.0, 0.0, 0.0), open=58.0)
    bolts(o, [(x * s, 0.872, 1.150) for s in (1, -1) for x in (0.30, 0.38)], (0, 0, -1), 10)
    build_screen(CAR, "rear window", GLASS, o)
    x = np.linspace(-0.64, 0.64, 17 if fine() else 9)
    wing = [(-0.085, -0.006), (-0.060, 0.010), (0.0, 0.016), (0.070, 0.026), (0.078, 0.020), (0.0, -0.004)]
    path = np.column_stack([x, 1.985 - 0.05 * (x / 0.64)**2, 1.035 - 0.100 * (np.abs(x) / 0.64)**7])
    g = sweep([(-a, b) for a, b in wing], path, "paint_color")
    g += both(prism(fillet([(1.900, 0.905), (2.015, 0.915), (2.010, 1.030), (1.940, 1.030)], 0.008, 2), 0.016, "x", (0.42, 0, 0), 0.004, "gloss_black"))
    s = part("spoiler", spare_paint(g), (0, 1.965, 0.93), o)
    bolts(s, [(x, 1.960, 0.93) for x in (-0.42, 0.42)], (0, 0, -1), 8)


def gills():
    """Three slashes behind the front wheel."""
    g = Geo()
    for y in (-0.885, -0.845, -0.805):
        line = [BODY.at("side", y + 0.055 * (z - 0.5) / 0.1, z)[0] for z in (0.50, 0.55, 0.60, 0.65)]
        g += sweep([(-0.008, -0.003), (0.008, -0.003), (0.006, 0.002), (-0.006, 0.002)], line, "gloss_black", up=(1, 0, 0))
    return g


def rim():
    """Five pairs of slim spokes that run out to the edge of a deep rim."""
    g = rim_well() + lathe([(0, -0.064), (0.070, -0.062), (0.072, -0.050), (0, -0.044)][::-1], sides_of_wheel(30, 60), "y", mat="alloy")
    for way in (1, -1):
        g += spokes(5, [(0.016 * way, -0.064, 0.050), (0.026 * way, -0.078, 0.110), (0.037 * way, -0.090, 0.165), (0.046 * way, -0.100, 0.222)], 0.031, 0.020)
    g += lathe([(0.236, -0.108), (0.233, -0.112), (0.222, -0.106), (0.216, -0.092), (0.220, -0.090)], sides_of_wheel(36), "y", mat="metal", ring=True)
    g += lathe([(0.030, -0.060), (0.029, -0.076), (0.025, -0.080), (0, -0.081)], sides_of_wheel(24, 40), "y", mat="gloss_black")
    return g + sheet_quad("badge car", 0.034, 0.017).turn("x", 90).move(0, -0.0815, 0)


def main():
    clean_scene()
    base = build_shell(CAR, crash_beams(CAR) + side_blades(CAR, -0.905, 0.880)
                       + pillar_trim(CAR, [(-0.610, 0.935), (-0.075, 1.150), (0.060, 1.160), (0.520, 1.160)]))
    build_fenders(CAR, gills())
    build_doors(CAR)
    build_cowl(CAR, base, "plastic_black")
    build_lids()
    build_fuel_flap(CAR)
    build_front()
    build_lamps()
    build_bumpers()
    marker("strobe", CABIN.at("top", 0, 0.30)[0], base, kind="socket", accepts="strobe")
    marker("trunk room", (0, 1.52, 0.74), base, size=(1.0, 0.68, 0.24))
    finish(CAR, "car_shrike", base, rim(), (0.0616, 2.070, 0.300))


if __name__ == "__main__":
    main()
