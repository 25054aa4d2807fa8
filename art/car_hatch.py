"""Builds the Brumbel Pip, a small hatchback that thinks it is a large dog.

    blender -b -P car_hatch.py -- car_hatch.glb [--draft] [--low]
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
from car_brumbel import *  # noqa: E402,F403

car_surface.PLATE = "LK 2280"
MATERIALS["paint_color"] = ((0.105, 0.290, 0.380), 0.0, 0.16, 1, 0)
MATERIALS["paint_inner"] = ((0.075, 0.200, 0.265), 0.0, 0.45, 1, 0)
MATERIALS["fabric"] = ((0.52, 0.72, 0.80), 0, 0.95, 1, 0)
MATERIALS["fabric_light"] = ((0.23, 0.31, 0.34), 0, 0.95, 1, 0)
MATERIALS["vinyl"] = ((0.060, 0.066, 0.072), 0, 0.55, 1, 0)
MATERIALS["dash"] = ((0.046, 0.050, 0.056), 0, 0.62, 1, 0)
MATERIALS["carpet"] = ((0.060, 0.072, 0.080), 0, 1, 1, 0)

TAIL = 1.66
BODY = lower_skin(TAIL)
CABIN = cabin_skin(BODY, 1.555, 0.25)

# --------------------------------------------------------------------------
# Regions

DOOR = polygon([(-0.72, 0.27), (0.52, 0.27), (0.545, 0.70), (0.525, 0.93), (0.525, 1.385), (-0.235, 1.385),
                (-0.630, 0.985), (-0.72, 0.89)], (0.05, 0.06, 0.2, 0.2, 0.05, 0.07, 0.05, 0.04))
WINDOW = polygon([(-0.610, 0.932), (0.480, 0.932), (0.480, 1.345), (-0.205, 1.345)], (0.03, 0.03, 0.05, 0.05))
QUARTER = polygon([(0.585, 0.932), (1.300, 0.932), (1.130, 1.345), (0.585, 1.345)], (0.03, 0.06, 0.07, 0.05))
GATE = common(
    polygon([(-0.535, 0.590), (0.535, 0.590), (0.535, 0.868), (0.640, 0.925), (0.560, 1.372), (-0.560, 1.372),
             (-0.640, 0.925), (-0.535, 0.868)], (0.03, 0.03, 0.02, 0.03, 0.05, 0.05, 0.03, 0.02), "front"),
    beyond("y", 1.10))
GLASS = common(
    polygon([(-0.575, 0.985), (0.575, 0.985), (0.510, 1.312), (-0.510, 1.312)], 0.06, "front"), beyond("y", 1.10))
TAIL_LAMP = common(
    mirrored(polygon([(0.555, 0.590), (0.9, 0.590), (0.9, 0.850), (0.555, 0.850)], 0.012, "front")),
    beyond("y", TAIL - 0.15))


def room(b):
    """Low boot behind the folding seat, with trimmed sides."""
    g = box((1.14, 0.70, 0.020), (0, 1.255, 0.598), 0, "carpet")
    g += box((1.14, 0.02, 0.36), (0, 0.915, 0.425), 0, "paint_inner")
    g += box((1.14, 0.26, 0.02), (0, 0.790, 0.345), 0, "paint_inner")
    side = [(0.60, 0.29), (0.60, 0.912), (1.50, 0.912), (1.55, 0.62), (1.42, 0.665), (0.685, 0.665), (0.685, 0.29)]
    g += both(prism(side, 0.045, "x", (0.722, 0, 0), 0.006, "vinyl"))
    g += both(prism([(0.66, 0.70), (0.66, 0.88), (1.44, 0.88), (1.47, 0.70)], 0.008, "x", (0.698, 0, 0), 0.002,
                    "fabric_light"))
    return g


CAR = Body(lower=BODY,
           cabin=CABIN,
           deck=deck,
           arch_outline=arch_outline,
           doors={"f": (DOOR, WINDOW, -0.70, 0.415)},
           quarter=QUARTER,
           screen=SCREEN,
           rear_screen=GLASS,
           hood=HOOD,
           hood_edge=HOOD_EDGE,
           nose=NOSE,
           fender=FENDER,
           trunk=GATE,
           trunk_hinge=(1.285, 1.378),
           tail=TAIL_LAMP,
           belt=0.919,
           pillar=0.560,
           flap=(1.385, 0.800),
           trim=(0.455, 0.515),
           roof=1.385,
           room=room,
           load=0.608,
           lid_glass=True,
           bay_end=-1.88,
           slam=SLAM,
           bench=0.98)

# --------------------------------------------------------------------------


def build_spoiler(gate):
    x = np.linspace(-0.53, 0.53, 13 if fine() else 7)
    wing = [(-0.045, -0.006), (-0.030, 0.010), (0.020, 0.014), (0.085, 0.004), (0.088, -0.002), (0.0, -0.012)]
    path = np.array([(a, 1.335 - 0.03 * (a / 0.53)**2, 1.402 - 0.020 * (a / 0.53)**4) for a in x])
    g = spare_paint(sweep([(-a, c) for a, c in wing], path, "paint_color"))
    s = part("spoiler", g, (0, 1.33, 1.39), gate)
    bolts(s, [(x, 1.345, 1.40) for x in (-0.40, 0.40)], (0, 0, -1), 8)


def main():
    clean_scene()
    base = build_shell(CAR, both(arch_trim(CAR, REAR_AXLE)))
    side_lamp = box((0.014, 0.050, 0.026), BODY.at("side", -0.83, 0.69)[0] + (0.002, 0, 0), 0.005, "lens_orange")
    build_fenders(CAR, side_lamp + arch_trim(CAR, FRONT_AXLE))
    build_doors(CAR)
    build_cowl(CAR, base)
    build_hood(CAR, HOOD_HOLES)
    build_spoiler(build_gate(CAR, "PIP"))
    build_fuel_flap(CAR)
    build_front(CAR, base)
    build_eyes(CAR)
    build_tail_lamps(CAR, TAIL_LAMP, (("lens_white", "reverse", 0.590, 0.645), ("lens_red", "tail", 0.645, 0.715),
                                      ("lens_red", "brake", 0.715, 0.785), ("lens_orange", "turn", 0.785, 0.850)))
    build_bumpers(CAR, TAIL)
    marker("strobe", CABIN.at("top", 0, 0.30)[0], base, kind="socket", accepts="strobe")
    marker("trunk room", (0, 1.28, 0.76), base, size=(0.95, 0.50, 0.30))
    finish(CAR, "car_hatch", base, rim(), (0.40, 1.735, 0.245))


if __name__ == "__main__":
    main()
