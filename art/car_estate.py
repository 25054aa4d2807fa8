"""Builds the Halvorn Parson: the Clerk's nose and doors below a long roof. Dignified until third gear.

    blender -b -P car_estate.py -- car_estate.glb [--draft] [--low]
"""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
import car_platform  # noqa: E402

car_platform.SPEAKERS, car_platform.AMPLIFIER = (-0.05, 1.440, 0.632), (-0.05, 1.700, 0.632)
car_platform.NITRO = (0.490, 1.560, 0.714)
import car_saloon as clerk  # noqa: E402
from car_body import *  # noqa: E402,F403

car_surface.PLATE = "LK 0005"
MATERIALS["paint_color"] = ((0.012, 0.013, 0.017), 0.0, 0.16, 1, 0)
MATERIALS["paint_inner"] = ((0.012, 0.013, 0.017), 0.0, 0.45, 1, 0)
MATERIALS["fabric"] = ((0.62, 0.40, 0.38), 0, 0.95, 1, 0)
MATERIALS["fabric_light"] = ((0.17, 0.050, 0.045), 0, 0.95, 1, 0)
MATERIALS["vinyl"] = ((0.055, 0.030, 0.026), 0, 0.50, 1, 0)
MATERIALS["carpet"] = ((0.070, 0.022, 0.020), 0, 1, 1, 0)
MATERIALS["window_frame"] = ((0.56, 0.57, 0.58), 0.2, 0.34, 1, 0)  # chrome as wide as this would show the room in stripes
MATERIALS["wood"] = ((0.30, 0.145, 0.065), 0, 0.40, 1, 0)

BODY, LOAD = clerk.BODY, 0.620


# The long roof runs to the tail and hardly falls.
cabin_shape = greenhouse(clerk.REST, (-0.90, 0.66), (1.960, -0.19), (0.035, 0.085), (0.772, 0.135, 0.08), 0.752, (1.378, 0.72, 1.10, 0.018))


CABIN = round_box_skin(lines(-0.70, 0.70, 0.14, 0.075, 3), lines(0, 2.4, 0.20, 0.075, 3), lines(0, 0.50, 0.10, 0.05, 3),
                       (0.075, 0.075, 0.05), "z").bend(cabin_shape)

# --------------------------------------------------------------------------
# Regions

QUARTER = polygon([(1.180, 0.932), (1.850, 0.932), (1.760, 1.318), (1.100, 1.318)], (0.03, 0.05, 0.06, 0.03))
GATE = common(
    polygon([(-0.400, 0.585), (0.400, 0.585), (0.400, 0.848), (0.645, 0.925), (0.552, 1.350), (-0.552, 1.350),
             (-0.645, 0.925), (-0.400, 0.848)], (0.02, 0.02, 0.02, 0.03, 0.05, 0.05, 0.03, 0.02), "front"),
    beyond("y", 1.55))
GLASS = common(
    polygon([(-0.585, 0.985), (0.585, 0.985), (0.510, 1.292), (-0.510, 1.292)], 0.05, "front"), beyond("y", 1.55))


def room(b):
    """Load bay with a polished floor, chrome runners and cloth walls; whatever travels here lies well."""
    g = box((1.14, 0.02, 0.38), (0, 1.20, 0.43), 0, "paint_inner")
    g += box((1.14, 0.30, 0.02), (0, 1.05, 0.36), 0, "paint_inner")
    g += box((1.14, 0.84, 0.016), (0, 1.61, LOAD - 0.012), 0, "wood")
    arch = np.array([q for q in b.arch_outline(REAR_AXLE) if q[1] > 0.5])
    end = arch[-1][0] + 0.04
    g += both(box((0.12, 2.03 - end, 0.016), (0.63, (2.03 + end) / 2, LOAD - 0.012), 0, "wood"))
    g += both(prism([*(arch + (0, 0.018)), *(arch + (0, 0.006))[::-1]], 0.13, "x", (0.640, 0, 0), 0, "carpet"))
    for x in (-0.36, -0.12, 0.12, 0.36):
        g += box((0.026, 0.76, 0.010), (x, 1.62, LOAD + 0.001), 0, "chrome")
    side = [(1.10, 0.670), (1.10, 0.905), (1.92, 0.905), (1.96, 0.62), (1.66, 0.62), (1.62, 0.670)]
    g += both(prism(side, 0.045, "x", (0.722, 0, 0), 0.006, "vinyl"))
    return g + both(
        prism([(1.16, 0.70), (1.16, 0.88), (1.87, 0.88), (1.89, 0.70)], 0.008, "x", (0.698, 0, 0), 0.002,
              "fabric_light"))


CAR = Body(lower=BODY,
           cabin=CABIN,
           deck=clerk.deck,
           arch_outline=clerk.arch_outline,
           doors=clerk.CAR.doors,
           quarter=QUARTER,
           screen=clerk.CAR.screen,
           rear_screen=GLASS,
           hood=clerk.CAR.hood,
           hood_edge=clerk.HOOD_EDGE,
           nose=clerk.NOSE,
           fender=clerk.CAR.fender,
           trunk=GATE,
           trunk_hinge=(1.745, 1.356),
           tail=clerk.CAR.tail,
           belt=clerk.CAR.belt,
           frames="window_frame",
           room=room,
           load=LOAD,
           lid_glass=True)

# --------------------------------------------------------------------------


def rails():
    """Chrome rails along the roof, on three feet each."""
    y = np.linspace(0.02, 1.62, 7 if fine() else 4)
    line = [CABIN.at("top", 0.520, a)[0] + (0, 0, 0.040) for a in y]
    g = tube([line[0] - (0, 0.05, 0.034), *line, line[-1] + (0, 0.05, -0.034)], 0.011, 7, 1, "chrome", False)
    for i in (1, len(line) // 2, len(line) - 2):
        g += box((0.022, 0.050, 0.044), line[i] - (0, 0, 0.020), 0, "chrome")
    return both(g)


def build_gate():
    """Tail gate with its window, hung from the roof."""
    r = grow(GATE, -GAP)
    g = panel(BODY, common(r, outside(CAR.hole)), 0.014, refine=2) + panel(CABIN, without(r, GLASS), 0.020, refine=1)
    low = common(r, outside(CAR.hole), below("z", 0.84))
    g += panel(BODY.shift(-0.016), grow(low, -0.035), 0.012, 0.004, "vinyl", "vinyl", True, 0)
    g += box((0.34, 0.020, 0.022), (0, 2.085, 0.792), 0.005, "chrome")
    g += rod(0.011, 0.016, "y", (0.0, 2.083, 0.822), 16, 0.002, "chrome")
    for text, x in (("HALVORN", 0.275), ("PARSON", -0.285)):
        g += letters(text, 0.026).turn("x", 90).turn("z", 180).move(x, BODY.at("back", x, 0.815)[0][1] + 0.004, 0.815)
    g += badge_on(BODY, "back", 0, 0.866, 0.050)
    o = part("trunk", g, (0, *CAR.trunk_hinge), hinge=(1.0, 0.0, 0.0), open=78.0)
    bolts(o, [(x * s, 1.745, 1.322) for s in (1, -1) for x in (0.38, 0.46)], (0, -1, 0), 10)
    build_screen(CAR, "rear window", GLASS, o)
    plate(o, "back", (0, 2.0895, 0.700), back=True)
    x = np.linspace(-0.52, 0.52, 13 if fine() else 7)
    wing = [(-0.045, -0.006), (-0.030, 0.008), (0.020, 0.010), (0.070, 0.002), (0.072, -0.004), (0.0, -0.010)]
    path = np.array([(a, 1.790 - 0.03 * (a / 0.52)**2, 1.372 - 0.018 * (a / 0.52)**4) for a in x])
    s = part("spoiler", spare_paint(sweep([(-a, c) for a, c in wing], path, "paint_color")), (0, 1.79, 1.36), o)
    bolts(s, [(x, 1.80, 1.37) for x in (-0.40, 0.40)], (0, 0, -1), 8)


def rim():
    """Black wheel with a broad bright ring and a small cap: sober, and easy to polish."""
    face = [(0.186, -0.060), (0.172, -0.060), (0.150, -0.070), (0.120, -0.074), (0.096, -0.064), (0.064, -0.058)]
    g = rim_well() + lathe([(0, -0.054), *face[::-1], *[(r, y + 0.010) for r, y in face], (0, -0.044)], sides_of_wheel(32), "y",
                           mat="metal_dark")
    ring = [(0.206, -0.094), (0.204, -0.099), (0.190, -0.094), (0.150, -0.073), (0.150, -0.069)]
    g += lathe(ring, sides_of_wheel(28), "y", mat="chrome", ring=True)
    g += lathe([(0.034, -0.056), (0.033, -0.074), (0.028, -0.080), (0, -0.083)], sides_of_wheel(20, 40), "y", mat="chrome")
    return g + sheet_quad("badge car", 0.032, 0.016).turn("x", 90).move(0, -0.0835, 0)


def main():
    clean_scene()
    base = build_shell(CAR, rails())
    side_lamp = box((0.012, 0.055, 0.024), BODY.at("side", -0.84, 0.66)[0], 0.004, "lens_orange")
    build_fenders(CAR, side_lamp)
    build_doors(CAR)
    build_cowl(CAR, base)
    build_hood(CAR, clerk.HOOD_HOLES)
    build_gate()
    build_fuel_flap(CAR)
    clerk.build_front(base)
    clerk.build_lamps()
    clerk.build_bumpers()
    marker("strobe", CABIN.at("top", 0, 0.30)[0], base, kind="socket", accepts="strobe")
    marker("trunk room", (0, 1.62, 0.80), base, size=(1.05, 0.72, 0.34))
    finish(CAR, "car_estate", base, rim())


if __name__ == "__main__":
    main()
