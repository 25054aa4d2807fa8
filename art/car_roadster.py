"""Builds the Quillon Jackdaw: the Magpie without a roof. Weather happens to it.

    blender -b -P car_roadster.py -- car_roadster.glb [--draft] [--low]
"""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
import car_coupe as magpie  # noqa: E402
from car_body import *  # noqa: E402,F403

car_surface.PLATE = "LK 2828"
MATERIALS["paint_color"] = ((0.155, 0.212, 0.262), 0.0, 0.16, 1, 0)
MATERIALS["paint_inner"] = ((0.105, 0.145, 0.180), 0.0, 0.45, 1, 0)
MATERIALS["fabric"] = ((1.0, 0.62, 0.40), 0, 0.60, 1, 0)
MATERIALS["fabric_light"] = ((0.30, 0.135, 0.060), 0, 0.60, 1, 0)
MATERIALS["vinyl"] = ((0.215, 0.095, 0.042), 0, 0.50, 1, 0)
MATERIALS["carpet"] = ((0.075, 0.050, 0.036), 0, 1, 1, 0)

BODY, CABIN, COCKPIT_END = magpie.BODY, magpie.CABIN, 0.640

# --------------------------------------------------------------------------
# Regions

DOOR = polygon([(-0.72, 0.27), (0.56, 0.27), (0.585, 0.70), (0.56, 0.925), (-0.640, 0.925), (-0.72, 0.89)],
               (0.05, 0.06, 0.2, 0.02, 0.02, 0.04))
GLASS_TOP = 0.985 if fine() else 1.060  # rolled down; the coarse surface has no line in so narrow a strip
WINDOW = polygon([(-0.500, 0.927), (0.515, 0.927), (0.515, GLASS_TOP), (-0.400, GLASS_TOP)], (0.004, 0.004, 0.02, 0.03))
# The frame of the windshield ends just behind the glass and bows as that does, so that the driver has the sky above.
BEHIND_GLASS = 0.045 if fine() else 0.085  # the coarse surface has no line in so narrow a strip
HEADER = [(x, y + BEHIND_GLASS) for x, y in ((0.62, -0.195), (0.56, -0.209), (0.40, -0.256), (0.20, -0.293))]
FRAME = common(polygon([(-1.30, 0.80), (-0.72, 0.80), (-0.72, 0.89), (-0.655, 0.935), (-0.190, 1.178), (-0.140, 1.220), (-0.100, 1.45), (-1.30, 1.45)]),
               polygon([(0.80, -1.40), (0.80, HEADER[0][1]), *HEADER, (0, BEHIND_GLASS - 0.304), *[(-x, y) for x, y in HEADER[::-1]], (-0.80, HEADER[0][1]), (-0.80, -1.40)], 0, "top"))

# Where the folded top lies.
COVER = polygon([(-0.690, 0.662), (0.690, 0.662), (0.690, 0.960), (0.560, 1.065), (0, 1.100), (-0.560, 1.065), (-0.690, 0.960)],
                (0.02, 0.02, 0.10, 0.20, 0.5, 0.20, 0.10), "top")


def room(b):
    """Wall behind the seats with the folded top, and the boot."""
    g = boot(b) + box((1.42, 0.024, 0.66), (0, COCKPIT_END + 0.020, 0.56), 0, "carpet")
    return g + box((1.14, 0.44, 0.02), (0, 0.84, 0.25), 0, "underbody")


def interior(base, *sizes):
    """Without sun visors, which have no ceiling to lie at; the mirror hangs from the frame."""
    import bpy

    build_cabin(base, *sizes)
    if fine():
        bpy.data.objects.remove(bpy.data.objects["sun visors"])
    mirror = bpy.data.objects["rear mirror"].location
    mirror.y, mirror.z = mirror.y - 0.125, mirror.z - 0.035


CAR = Body(lower=BODY,
           cabin=CABIN,
           deck=magpie.deck,
           arch_outline=magpie.arch_outline,
           doors={"f": (DOOR, WINDOW, -0.70, 0.45)},
           screen=magpie.CAR.screen,
           rear_screen=None,
           hood=magpie.CAR.hood,
           hood_edge=magpie.HOOD_EDGE,
           nose=magpie.NOSE,
           fender=magpie.CAR.fender,
           trunk=magpie.CAR.trunk,
           trunk_hinge=magpie.CAR.trunk_hinge,
           arms=True,
           tail=magpie.CAR.tail,
           belt=magpie.CAR.belt,
           pillar=magpie.CAR.pillar,
           flap=magpie.CAR.flap,
           trim=(),
           roof=magpie.CAR.roof,
           bay_end=magpie.CAR.bay_end,
           frame=FRAME,
           interior=interior,
           room=room,
           bench=0)
CAR.hole = common(CAR.footprint, beyond("z", 0.80), below("y", COCKPIT_END))

# --------------------------------------------------------------------------


def behind_the_seats():
    """Two bright hoops, and the folded top below its cover."""
    g = Geo()
    for x in (0.355, -0.355):
        hoop = [(x - 0.165, 0.700, 0.88), (x - 0.160, 0.690, 1.040), (x - 0.100, 0.685, 1.125), (x + 0.100, 0.685, 1.125),
                (x + 0.160, 0.690, 1.040), (x + 0.165, 0.700, 0.88)]
        g += tube(hoop, 0.017, 12, 5, "chrome")
    above = common(COVER, beyond("z", 0.80))
    folds = BODY.bend(lambda p: p + np.outer(np.clip(-COVER(p) / 0.10, 0, 1)**0.5 * 0.042 + 0.004, (0, 0, 1)))
    g += panel(folds, above, 0.016, 0.004, "carpet", "carpet", False)
    return g + seal(BODY, above, 0.014, 0.008, "chrome")


def edge():
    """Rubber round the hole where a roof would be, but not across the doorways: there it belongs to the doors."""
    g = seal(BODY, CAR.hole, 0.018, 0.010)
    middle = [g.v[list(f)].mean(0) for f in g.f]
    return Geo(g.v, [f for f, c in zip(g.f, middle) if abs(c[0]) < 0.5 or not -0.637 < c[1] < 0.557], "rubber")


def main():
    clean_scene()
    base = build_shell(CAR, behind_the_seats() + edge())
    side_lamp = box((0.012, 0.060, 0.020), BODY.at("side", -0.83, 0.62)[0] + (0.003, 0, 0), 0.004, "lens_orange")
    build_fenders(CAR, side_lamp)
    build_doors(CAR)
    build_cowl(CAR, base)
    magpie.build_lids("QUILLON JACKDAW")
    build_fuel_flap(CAR)
    magpie.build_front(base)
    magpie.build_lamps()
    magpie.build_bumpers()
    marker("strobe", BODY.at("top", 0, 1.38)[0], base, kind="socket", accepts="strobe")
    finish(CAR, "car_roadster", base, magpie.rim(), (0.40, 2.17, 0.250))


if __name__ == "__main__":
    main()
