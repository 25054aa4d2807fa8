"""Builds the Brumbel Turnip, a pickup with a bed of planks: it carries everything, and mentions it.

    blender -b -P car_pickup.py -- car_pickup.glb [--draft] [--low]
"""
import sys
from pathlib import Path

import bpy
import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
import car_platform  # noqa: E402
car_platform.SPEAKERS, car_platform.AMPLIFIER = (0, 0.950, 0.628), (0, 1.230, 0.628)
car_platform.NITRO = (0.500, 1.060, 0.710)
from car_brumbel import *  # noqa: E402,F403

car_surface.PLATE = "LK 1133"
MATERIALS["paint_color"] = ((0.255, 0.100, 0.185), 0.0, 0.16, 1, 0)
MATERIALS["paint_inner"] = ((0.180, 0.070, 0.130), 0.0, 0.45, 1, 0)

TAIL, BED_START, BED_END, FLOOR_HIGH = 2.10, 0.775, 2.035, 0.615
BODY = lower_skin(TAIL)
CABIN = cabin_skin(BODY, 0.690, 0.075, 0.015)

# --------------------------------------------------------------------------
# Regions

DOOR = polygon([(-0.72, 0.27), (0.395, 0.27), (0.420, 0.70), (0.400, 0.93), (0.400, 1.385), (-0.235, 1.385),
                (-0.630, 0.985), (-0.72, 0.89)], (0.05, 0.06, 0.2, 0.2, 0.05, 0.07, 0.05, 0.04))
WINDOW = polygon([(-0.610, 0.932), (0.355, 0.932), (0.355, 1.345), (-0.205, 1.345)], (0.03, 0.03, 0.05, 0.05))
BED = common(polygon([(-0.660, BED_START), (0.660, BED_START), (0.660, BED_END), (-0.660, BED_END)], 0.012, "top"),
             beyond("z", 0.78))
GATE = common(polygon([(-0.560, 0.575), (0.560, 0.575), (0.560, 1.0), (-0.560, 1.0)], (0.025, 0.025, 0, 0), "front"),
              beyond("y", BED_END - 0.002))
BAND = common(polygon([(-0.490, 0.640), (0.490, 0.640), (0.490, 0.790), (-0.490, 0.790)], 0.012, "front"),
              beyond("y", BED_END - 0.002))
GLASS = common(polygon([(-0.560, 0.985), (0.560, 0.985), (0.515, 1.325), (-0.515, 1.325)], 0.05, "front"),
               beyond("y", 0.35))
TAIL_LAMP = common(
    mirrored(polygon([(0.580, 0.590), (0.9, 0.590), (0.9, 0.840), (0.580, 0.840)], 0.012, "front")),
    beyond("y", TAIL - 0.16))


def room(b):
    """Wall behind the seats and the bed: planks between steel strips, with room for the wheels."""
    p, middle, length = "paint_inner", (BED_START + BED_END) / 2, BED_END - BED_START
    g = box((1.38, 0.024, 0.56), (0, 0.655, 0.64), 0, "lining")
    g += box((0.27, 0.010, 0.112), (0, 0.637, 0.402), 0, "underbody")  # where the tunnel meets it
    g += box((1.30, 0.10, 0.02), (0, 0.700, 0.895), 0, p)
    g += box((1.34, 0.020, 0.66), (0, BED_START - 0.008, 0.585), 0.004, p)
    g += box((1.14, 0.30, 0.02), (0, 0.75, 0.255), 0, "underbody")
    g += both(box((0.016, length, 0.285), (0.668, middle, 0.748), 0.004, p).paint("underbody", lambda c: c[0] > 0.674 or c[2] < 0.608))
    for x in np.linspace(-0.525, 0.525, 8):
        g += box((0.136, length - 0.02, 0.014), (x, middle, FLOOR_HIGH + 0.002), 0.003, "wood")
    for x in np.linspace(-0.450, 0.450, 7):
        g += box((0.022, length - 0.02, 0.006), (x, middle, FLOOR_HIGH + 0.011), 0, "metal")
    hump = [(a, h + 0.024) for a, h in b.arch_outline(REAR_AXLE) if h > 0.5]
    hump = [(hump[0][0] - 0.02, 0.60), *hump, (hump[-1][0] + 0.02, 0.60)]
    g += both(prism(hump, 0.115, "x", (0.612, 0, 0), 0.006, p).paint("underbody", lambda c: c[2] < 0.606 or c[0] > 0.668))
    g += box((1.14, length, 0.014), (0, middle, FLOOR_HIGH - 0.010), 0, p)
    for start, end in ((BED_START, hump[0][0]), (hump[-1][0], BED_END)):  # beside the wheels it would lie in them
        g += both(box((0.095, end - start, 0.014), (0.6175, (start + end) / 2, FLOOR_HIGH - 0.010), 0, p))
    for y in (0.95, 1.40, 1.86) if fine() else ():  # eyes for ropes
        g += both(torus(0.020, 0.004, "x", (0.654, y, 0.815), 14, "metal") +
                  box((0.006, 0.030, 0.020), (0.658, y, 0.838), 0.002, "metal"))
    return g


CAR = Body(lower=BODY,
           cabin=CABIN,
           deck=deck,
           arch_outline=arch_outline,
           doors={"f": (DOOR, WINDOW, -0.70, 0.290)},
           screen=SCREEN,
           rear_screen=GLASS,
           hood=HOOD,
           hood_edge=HOOD_EDGE,
           nose=NOSE,
           fender=FENDER,
           trunk=GATE,
           trunk_hinge=(TAIL - 0.045, 0.580),
           tail=TAIL_LAMP,
           belt=0.919,
           pillar=0.435,
           flap=(1.780, 0.800),
           trim=(0.455, 0.515),
           roof=1.385,
           bay_end=-1.88,
           slam=SLAM,
           bed=BED,
           room=room,
           load=FLOOR_HIGH + 0.009,
           bench=0)

# --------------------------------------------------------------------------


def rack():
    """Hoop behind the cab, for ladders, with a lamp that looks into the bed."""
    hoop = [(0.635, 0.825, 0.90), (0.625, 0.820, 1.20), (0.560, 0.815, 1.425), (0.400, 0.812, 1.465),
            (-0.400, 0.812, 1.465), (-0.560, 0.815, 1.425), (-0.625, 0.820, 1.20), (-0.635, 0.825, 0.90)]
    g = tube(hoop, 0.019, 12, 5, "plastic_black")
    for z in (1.03, 1.17, 1.31):
        g += tube([(0.628, 0.820, z), (-0.628, 0.820, z)], 0.008, 8, 1, "plastic_black", False)
    g += both(box((0.090, 0.080, 0.010), (0.640, 0.825, 0.912), 0.003, "plastic_black"))
    return g + box((0.12, 0.035, 0.045), (0, 0.842, 1.425), 0.008, "plastic_black") + box(
        (0.10, 0.006, 0.030), (0, 0.861, 1.425), 0, "lens_white")


def build_gate():
    """Tail gate, which folds down onto its chains."""
    r = grow(GATE, -GAP)
    g = panel(BODY, r, 0.040, refine=2)
    y = BODY.at("back", 0, 0.72)[0][1]
    # On a dark band, so that the name is read on every paint.
    g += panel(BODY, BAND, 0.004).paint("plastic_black").move(0, 0.003, 0)
    g += letters("TURNIP", 0.105, "plastic_white").turn("x", 90).turn("z", 180).move(0, y + 0.0045, 0.715)
    g += badge_on(BODY, "back", 0, 0.838, 0.072)
    for x in (0.42, -0.42):
        g += box((0.085, 0.016, 0.030), (x, BODY.at("back", x, 0.84)[0][1] + 0.004, 0.842), 0.005, "plastic_black")
    o = part("trunk", g, (0, *CAR.trunk_hinge), hinge=(1.0, 0.0, 0.0), open=-86.0)
    bolts(o, [(x * s, 2.04, 0.610) for s in (1, -1) for x in (0.36, 0.46)], (0, -1, 0), 10)
    wing = [(-0.030, -0.004), (-0.020, 0.010), (0.020, 0.020), (0.050, 0.030), (0.052, 0.022), (0.010, -0.006)]
    x = np.linspace(-0.52, 0.52, 9 if fine() else 5)
    top = BODY.at("top", 0, TAIL - 0.05)[0][2]
    path = np.array([(a, TAIL - 0.045, top + 0.006 - 0.012 * (a / 0.52)**2) for a in x])
    s = part("spoiler", spare_paint(sweep([(-a, c) for a, c in wing], path, "paint_color")), (0, TAIL - 0.045, top), o)
    bolts(s, [(x, TAIL - 0.055, top + 0.02) for x in (-0.40, 0.40)], (0, 0, 1), 8)


def main():
    clean_scene()
    base = build_shell(CAR, both(arch_trim(CAR, REAR_AXLE)) + rack())
    side_lamp = box((0.014, 0.050, 0.026), BODY.at("side", -0.83, 0.69)[0] + (0.002, 0, 0), 0.005, "lens_orange")
    build_fenders(CAR, side_lamp + arch_trim(CAR, FRONT_AXLE))
    build_doors(CAR)
    build_cowl(CAR, base)
    # Without the maker's badge, which looks like a leaf that fell on so much bare paint.
    build_hood(CAR, HOOD_HOLES)
    build_gate()
    build_fuel_flap(CAR)
    build_front(CAR, base, 7, "TURNIP")
    build_eyes(CAR, 0.080)
    build_tail_lamps(CAR, TAIL_LAMP, (("lens_white", "reverse", 0.590, 0.640), ("lens_red", "tail", 0.640, 0.710),
                                      ("lens_red", "brake", 0.710, 0.780), ("lens_orange", "turn", 0.780, 0.840)))
    build_bumpers(CAR, TAIL)
    plate(next(o for o in bpy.data.objects if o.name == "bumper back"), "back", (0, TAIL + 0.032, 0.430), back=True)
    marker("strobe", CABIN.at("top", 0, 0.20)[0], base, kind="socket", accepts="strobe")
    marker("trunk room", (0, 1.45, 0.80), base, size=(1.10, 1.15, 0.34))
    finish(CAR, "car_pickup", base, rim())


if __name__ == "__main__":
    main()
