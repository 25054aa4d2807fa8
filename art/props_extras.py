"""Builds what people stick onto their cars: plates with their letters, flashing lights, toys, door speakers.

    blender -b -P props_extras.py -- extras.glb

What sits on a surface looks out of it along -y. Hanging toys hang below their origin, the others stand on it.
"""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from props_kit import *  # noqa: E402,F403
import artkit  # noqa: E402

artkit.MATERIALS.update({
    "plate_black": ((0.012, 0.012, 0.013), 0, 0.35, 1, 0),
    "plate_letter": ((0.018, 0.02, 0.03), 0, 0.4, 1, 0),
    "plate_letter_light": ((0.82, 0.80, 0.70), 0, 0.4, 1, 0),
    "lens_blue": ((0.01, 0.05, 0.45), 0, 0.1, 1, 0.03),
    "lens_amber": ((0.85, 0.30, 0.01), 0, 0.1, 1, 0.03),
    "fur_brown": ((0.20, 0.095, 0.04), 0, 1, 1, 0),
    "fur_light": ((0.50, 0.33, 0.18), 0, 1, 1, 0),
    "plush_red": ((0.52, 0.02, 0.03), 0, 1, 1, 0),
    "duck": ((0.90, 0.58, 0.02), 0, 0.3, 1, 0),
    "beak": ((0.80, 0.17, 0.01), 0, 0.35, 1, 0),
    "enamel_green": ((0.015, 0.10, 0.065), 0.1, 0.12, 1, 0),
    "enamel_cream": ((0.80, 0.72, 0.52), 0.0, 0.15, 1, 0),
    "cardboard": ((0.42, 0.27, 0.14), 0, 0.9, 1, 0),
    "paper": ((0.84, 0.82, 0.76), 0, 0.75, 1, 0),
    "cone": ((0.022, 0.022, 0.024), 0, 0.7, 1, 0),
    "cone_yellow": ((0.70, 0.46, 0.02), 0, 0.55, 1, 0),
    "tube_glow": ((0.05, 0.55, 0.62), 0, 0.2, 1, 2.5),
    "carbon": ((0.02, 0.021, 0.023), 0.3, 0.22, 1, 0),
})
PLATE = (0.44, 0.1125)


def ball(r, at, seg=16, mat="metal", squash=(1, 1, 1)):
    a = np.linspace(-math.pi / 2, math.pi / 2, max(5, seg // 2 + 1))
    g = lathe([(max(0.0, r * math.cos(t)), r * math.sin(t)) for t in a], seg, "z", (0, 0, 0), mat)
    return g.bend(lambda v: v * np.array(squash)).move(*at)


def string(length, mat="plastic_black"):
    return rod(0.0009, length, "z", (0, 0, -length / 2), 5, 0, mat) + torus(0.0035, 0.0008, "x", (0, 0, -0.002), 10, mat)


def outwards(geo):
    """Drawn standing on a table; mounted, it stands on a wall."""
    return geo.turn("x", 90)


def letter_mesh(sign, mat):
    """Pressed out of the sheet by a millimetre; a capital is one high, so that each plate can choose its size."""
    tris = letters(sign)
    # Some prints a little apart make it as bold as a plate's letters are: one reads them from the car behind.
    tris = np.concatenate([tris + shift for shift in ((-0.045, -0.024), (0.045, -0.024), (-0.045, 0.024), (0.045, 0.024), (0, 0))])
    v = np.array([(x, 0, z) for t in tris for x, z in t])
    f = [(3 * i, 3 * i + 1, 3 * i + 2) for i in range(len(tris))]
    g = Geo(v, f, mat).weld()
    width = np.ptp(g.v[:, 0])
    return g.move(-width / 2 - g.v[:, 0].min(), 0, 0), width


def plates():
    w, h = PLATE
    for name, sheet, mat in (("plate light", "plate", "plate_letter"), ("plate dark", "plate_black", "plate_letter_light")):
        g = prism(fillet([(-w / 2, -h / 2), (w / 2, -h / 2), (w / 2, h / 2), (-w / 2, h / 2)], 0.010, 4), 0.0025, "y", (0, -0.00125, 0), 0.0008, sheet)
        rim = fillet([(-w / 2 + 0.007, -h / 2 + 0.007), (w / 2 - 0.007, -h / 2 + 0.007), (w / 2 - 0.007, h / 2 - 0.007), (-w / 2 + 0.007, h / 2 - 0.007)], 0.007, 4)
        g += sweep([(-0.0012, 0), (0.0012, 0), (0.0008, 0.0009), (-0.0008, 0.0009)], [(x, -0.0024, z) for x, z in rim], mat, closed=True, up=(0, -1, 0))
        for x in (-0.19, 0.19):
            g += lathe([(0.0052, 0), (0.0045, 0.0022), (0.002, 0.003)], 12, "y", (0, 0, 0), "metal").turn("z", 180).move(x, -0.0025, 0.037)
        build(name, g, kind="plate")
    for sign in "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-":
        g, width = letter_mesh(sign, "plate_letter")
        build(f"letter {sign}", g, width=float(width))


def beacon():
    base = lathe([(0.062, 0), (0.066, 0.006), (0.066, 0.018), (0.060, 0.026)], 28, mat="plastic_black")
    base += rod(0.010, 0.05, "z", (0, 0, 0.045), 10, 0.001, "metal")
    o = build("strobe 1", outwards(base), kind="strobe")
    hood = lathe([(0.056, 0.026), (0.057, 0.070), (0.050, 0.098), (0.030, 0.112), (0.0, 0.115)], 28, mat="lens_amber")
    for z in (0.04, 0.055, 0.07, 0.085):
        hood += torus(0.0565 if z < 0.075 else 0.0545, 0.0014, "z", (0, 0, z), 28, "lens_amber")
    build("strobe 1 lens r", outwards(hood), parent=o)


def light_bar():
    length, r = 0.92, 0.048
    foot = both(box((0.09, 0.15, 0.030), (0.33, 0, 0.015), 0.006, "plastic_black"))
    tray = box((length, 0.19, 0.016), (0, 0, 0.038), 0.006, "metal_dark")
    middle = box((0.13, 0.180, 0.072), (0, 0, 0.080), 0.014, "plastic_white")
    grille = sum((box((0.10, 0.004, 0.004), (0, s * 0.091, z), 0, "plastic_black") for s in (-1, 1) for z in (0.062, 0.072, 0.082, 0.092)), Geo())
    o = build("strobe 2", outwards(foot + tray + middle + grille), kind="strobe")
    for side, mat, s in (("l", "lens_blue", 1), ("r", "lens_red", -1)):
        outline = fillet([(-0.088, 0.046), (0.088, 0.046), (0.084, 0.098), (0.058, 0.114), (-0.058, 0.114), (-0.084, 0.098)], 0.012, 3)
        dome = prism(outline, 0.385, "x", (s * 0.261, 0, 0), 0.012, mat)
        for x in np.linspace(0.10, 0.42, 9):
            dome += prism([(y * 1.006, 0.08 + (z - 0.08) * 1.02) for y, z in outline], 0.004, "x", (s * x, 0, 0), 0, mat)
        build(f"strobe 2 lens {side}", outwards(dome), parent=o)


def flasher():
    body = prism(fillet([(-0.07, -0.022), (0.07, -0.022), (0.07, 0.022), (-0.07, 0.022)], 0.018, 4), 0.020, "z", (0, 0, 0.010), 0.004, "plastic_black")
    o = build("strobe 3", outwards(body), kind="strobe")
    for side, s in (("l", 1), ("r", -1)):
        lens = Geo()
        for x in (0.014, 0.034, 0.054):
            lens += lathe([(0.0085, 0), (0.0075, 0.004), (0.004, 0.0065), (0, 0.007)], 14, mat="lens_clear").move(s * x, 0, 0.0195)
            lens += lathe([(0.003, 0), (0.003, 0.002)], 8, mat="lens_white").move(s * x, 0, 0.0205)
        build(f"strobe 3 lens {side}", outwards(lens), parent=o)


def dice():
    cube = fillet([(-0.021, -0.021), (0.021, -0.021), (0.021, 0.021), (-0.021, 0.021)], 0.006, 3)
    def die(drop, turn, x):
        g = prism(cube, 0.042, "z", (0, 0, 0), 0.006, "plush_red")
        dots = {"-y": [(0, 0)], "y": [(-1, -1), (0, 0), (1, 1)], "x": [(-1, -1), (1, 1)], "-x": [(-1, -1), (1, 1), (-1, 1), (1, -1)]}
        for face, places in dots.items():
            for u, v in places:
                p = {"-y": (u, -1, v), "y": (u, 1, v), "x": (1, u, v), "-x": (-1, u, v)}[face]
                q = np.array(p, float) * 0.0105
                axis = 1 if "y" in face else 0
                q[axis] = np.sign(p[axis]) * 0.0205
                g += ball(0.0042, q, 10, "paper", (0.35 if axis == 0 else 1, 0.35 if axis else 1, 1))
        return g.turn("x", 12).turn("z", turn).move(x, 0, -drop - 0.022) + tube([(0, 0, -0.002), (x * 0.4, 0, -drop * 0.5), (x, 0, -drop)], 0.0009, 5, 3, "paper")
    build("toy dice", die(0.075, 24, -0.018) + die(0.105, -31, 0.024), kind="toy")


def heart():
    t = np.linspace(0, 2 * math.pi, 41)[:-1]
    x, z = 16 * np.sin(t) ** 3, 13 * np.cos(t) - 5 * np.cos(2 * t) - 2 * np.cos(3 * t) - np.cos(4 * t)
    outline = np.stack([x, z], 1)[::-1] * 0.0017
    rings = ((0.45, 0.0105), (0.75, 0.0088), (0.93, 0.0052), (1, 0), (0.93, -0.0052), (0.75, -0.0088), (0.45, -0.0105))
    g = loft([np.column_stack([outline[:, 0] * s, np.full(len(outline), y), outline[:, 1] * s]) for s, y in rings], "lens_red").move(0, 0, -0.088)
    build("toy heart", g + string(0.070, "brass"), kind="toy")


def airplane():
    g = lathe([(0.002, -0.050), (0.0075, -0.020), (0.009, 0.018), (0.007, 0.034), (0.003, 0.040)], 14, "y", (0, 0, 0), "cardboard").turn("z", 180)
    wing = fillet([(-0.060, -0.010), (0.060, -0.010), (0.060, 0.010), (-0.060, 0.010)], 0.009, 4)
    g += prism(wing, 0.0022, "z", (0, -0.012, 0.010), 0.0008, "steel_red") + prism(wing, 0.0022, "z", (0, -0.012, -0.008), 0.0008, "steel_red")
    for x in (-0.042, 0.042):
        for y in (-0.018, -0.006):
            g += rod(0.0008, 0.018, "z", (x, y, 0.001), 5, 0, "cardboard")
    g += box((0.036, 0.013, 0.0018), (0, 0.043, 0.001), 0, "steel_red") + box((0.0018, 0.013, 0.016), (0, 0.045, 0.008), 0, "steel_red")
    g += box((0.052, 0.0015, 0.005), (0, -0.0425, 0), 0.0004, "paper").turn("y", 35) + ball(0.003, (0, -0.043, 0), 8, "brass")
    g += both(rod(0.006, 0.003, "x", (0.011, -0.022, -0.020), 12, 0.0005, "rubber")) + rod(0.0008, 0.024, "x", (0, -0.022, -0.020), 5, 0, "metal")
    build("toy airplane", g.turn("x", -8).turn("z", 20).move(0, 0.006, -0.085) + string(0.074), kind="toy")


def small_wheel():
    g = lathe([(0.017, -0.009), (0.028, -0.010), (0.031, -0.006), (0.031, 0.006), (0.028, 0.010), (0.017, 0.009)], 30, "y", (0, 0, 0), "tyre", ring=True)
    g += lathe([(0.0175, -0.0085), (0.0175, 0.0085), (0.0160, 0.0085), (0.0160, -0.0085)], 30, "y", (0, 0, 0), "alloy", ring=True)
    for k in range(5):
        g += box((0.0042, 0.005, 0.0135), (0, -0.004, 0.0095), 0.001, "alloy").turn("y", 72 * k)
    g += lathe([(0.0045, -0.004), (0.0045, 0.004)], 12, "y", (0, -0.004, 0), "alloy")
    build("toy wheel", g.turn("z", 25).move(0, 0, -0.092) + string(0.062), kind="toy")


def small_wrench():
    shaft = fillet([(-0.0035, -0.028), (0.0035, -0.028), (0.0035, 0.028), (-0.0035, 0.028)], 0.001, 2)
    g = prism(shaft, 0.0035, "y", (0, 0, 0), 0.0008, "chrome")
    g += lathe([(0.0048, -0.002), (0.0085, -0.002), (0.0085, 0.002), (0.0048, 0.002)], 18, "y", (0, 0, 0.034), "chrome", ring=True)
    jaw = [(-0.010, -0.006), (0.010, -0.006), (0.0105, 0.010), (0.0045, 0.010), (0.0045, 0.001), (-0.0045, 0.001), (-0.0045, 0.010), (-0.0105, 0.010)]
    g += prism(jaw, 0.004, "y", (0, 0, 0), 0.0006, "chrome").turn("y", 195).move(0.001, 0, -0.033)
    build("toy wrench", g.turn("z", 18).move(0, 0, -0.094) + string(0.054, "brass"), kind="toy")


def emblem():
    """The town's badge: a boat above a lake that is a straight line."""
    g = lathe([(0.026, -0.0022), (0.028, -0.0012), (0.028, 0.0012), (0.026, 0.0022)], 36, "y", (0, 0, 0), "brass")
    g += lathe([(0.0248, 0.0022), (0.0248, 0.0029)], 36, "y", (0, 0, 0), "enamel_green").turn("z", 180)
    hull = [(-0.015, -0.004), (0.015, -0.004), (0.011, -0.010), (-0.011, -0.010)]
    sail = [(-0.001, -0.0025), (-0.001, 0.016), (-0.011, -0.0025)]
    jib = [(0.001, -0.0025), (0.001, 0.012), (0.009, -0.0025)]
    for outline in (hull, sail, jib, [(-0.018, -0.0145), (0.018, -0.0145), (0.018, -0.0130), (-0.018, -0.0130)]):
        g += prism(outline, 0.0012, "y", (0, -0.0033, 0), 0.0002, "enamel_cream")
    build("toy kestrum", g.turn("z", 14).move(0, 0, -0.094) + string(0.066, "brass"), kind="toy")


def bear():
    fur, light = "fur_brown", "fur_light"
    g = ball(0.024, (0, 0, 0.026), 20, fur, (1, 0.9, 1.05)) + ball(0.017, (0, -0.009, 0.025), 16, light, (0.95, 0.85, 1.1))
    g += ball(0.020, (0, -0.002, 0.063), 20, fur, (1.05, 0.95, 0.95)) + ball(0.0095, (0, -0.018, 0.058), 14, light, (1, 0.9, 0.8))
    g += both(ball(0.0078, (0.016, 0, 0.079), 12, fur, (1, 0.6, 1)) + ball(0.0048, (0.016, -0.0035, 0.079), 10, light, (1, 0.5, 1)))
    g += both(ball(0.0095, (0.025, -0.010, 0.037), 12, fur, (0.85, 1.3, 0.85)) + ball(0.0105, (0.017, -0.024, 0.010), 14, fur, (0.95, 1.35, 0.95)))
    g += both(ball(0.0062, (0.017, -0.0375, 0.010), 10, light, (1, 0.3, 1)) + ball(0.0022, (0.0075, -0.0205, 0.067), 8, "plastic_black"))
    g += ball(0.0034, (0, -0.0265, 0.0605), 10, "plastic_black", (1.2, 0.7, 0.8))
    g += both(prism([(0, 0), (0.012, 0.006), (0.012, -0.006)], 0.004, "y", (0, -0.020, 0.044), 0.001, "plush_red")) + ball(0.003, (0, -0.022, 0.044), 8, "plush_red")
    build("toy bear", g, kind="toy")


def duck():
    g = ball(0.026, (0, 0.004, 0.019), 22, "duck", (0.88, 1.15, 0.74)) + ball(0.0165, (0, -0.014, 0.048), 20, "duck")
    g += lathe([(0.011, -0.012), (0.007, 0.004), (0.001, 0.012)], 12, "y", (0, 0, 0), "duck").turn("x", 32).move(0, 0.034, 0.028)
    g += both(ball(0.015, (0.0185, 0.006, 0.022), 14, "duck", (0.35, 1.1, 0.7)))
    g += ball(0.0085, (0, -0.031, 0.044), 14, "beak", (1.0, 0.95, 0.32)) + ball(0.0062, (0, -0.029, 0.041), 12, "beak", (1, 0.9, 0.3))
    g += both(ball(0.0028, (0.0085, -0.0265, 0.053), 10, "plastic_black"))
    build("toy duck", g, kind="toy")


def piston():
    g = lathe([(0.026, 0.040), (0.026, 0.0435), (0.0248, 0.0435), (0.0248, 0.046), (0.026, 0.046), (0.026, 0.0495), (0.0248, 0.0495), (0.0248, 0.052), (0.026, 0.052),
               (0.026, 0.060), (0.0235, 0.062), (0.010, 0.0605), (0, 0.0605)], 30, mat="alloy")
    g += lathe([(0.026, 0.022), (0.026, 0.040), (0.022, 0.040), (0.022, 0.022)], 30, mat="alloy", ring=True)
    g += rod(0.006, 0.046, "x", (0, 0, 0.034), 14, 0.001, "chrome")
    g += prism([(-0.0065, 0.030), (-0.0045, 0.006), (0.0045, 0.006), (0.0065, 0.030)], 0.010, "x", (0, 0, 0), 0.0012, "metal_cast")
    g += lathe([(0.0085, -0.006), (0.0150, -0.006), (0.0150, 0.006), (0.0085, 0.006)], 20, "x", (0, 0, 0.0095), "metal_cast", ring=True)
    g += lathe([(0.030, 0), (0.031, 0.002), (0.029, 0.004), (0.012, 0.0045)], 28, mat="plastic_black")
    build("toy piston", g, kind="toy")


def coffee():
    g = lathe([(0.0255, 0), (0.0260, 0.001), (0.0345, 0.085)], 32, mat="paper")
    g += lathe([(0.0288, 0.026), (0.0330, 0.066), (0.0338, 0.066), (0.0296, 0.026)], 32, mat="cardboard", ring=True)
    g += lathe([(0.0365, 0.083), (0.0370, 0.088), (0.0345, 0.091), (0.0335, 0.096), (0.0310, 0.0975), (0.0295, 0.094), (0, 0.094)], 32, mat="plastic_black")
    g += box((0.011, 0.005, 0.0015), (0, -0.021, 0.0945), 0.0005, "metal_dark")
    build("toy coffee", g, kind="toy")


def speaker(name, r, cone, ring_mat, extra=None):
    """For a door: the frame lies on the card, the magnet behind it."""
    g = lathe([(r, 0), (r, 0.006), (0.94 * r, 0.010), (0.86 * r, 0.009), (0.86 * r, 0.002)], 36, mat=ring_mat)
    g += lathe([(0.86 * r, 0.006), (0.80 * r, 0.011), (0.72 * r, 0.006)], 36, mat="rubber")
    g += lathe([(0.72 * r, 0.0065), (0.30 * r, -0.010)], 36, mat=cone)
    g += ball(0.30 * r, (0, 0, -0.006), 20, cone, (1, 1, 0.55))
    g += lathe([(0.5 * r, -0.035), (0.5 * r, -0.012), (0.8 * r, -0.002)], 24, mat="metal_dark")
    if extra:
        g += extra(r)
    build(name, outwards(g), kind="speaker")


def speakers():
    grille = lambda r: sum((torus(k * r, 0.0011, "z", (0, 0, 0.0125), 30, "plastic_black") for k in (0.25, 0.45, 0.65, 0.85)), Geo()) + sum(
        (box((1.8 * r, 0.003, 0.0018), (0, 0, 0.0125), 0, "plastic_black").turn("z", a) for a in (0, 60, 120)), Geo())
    tweeter = lambda r: lathe([(0.26 * r, 0.004), (0.26 * r, 0.014), (0.20 * r, 0.017), (0, 0.015)], 20, mat="chrome")
    glow = lambda r: torus(1.02 * r, 0.0032, "z", (0, 0, 0.005), 40, "tube_glow") + tweeter(r)
    speaker("mus_dynamic_common", 0.066, "cone", "plastic_black", grille)
    speaker("mus_dynamic_street", 0.078, "cone_yellow", "metal_dark", tweeter)
    speaker("mus_dynamic_glow", 0.078, "cone", "plastic_black", glow)


def main():
    out = sys.argv[sys.argv.index("--") + 1] if "--" in sys.argv else "extras.glb"
    clean_scene()
    for make in (plates, beacon, light_bar, flasher, dice, heart, airplane, small_wheel, small_wrench, emblem, bear, duck, piston, coffee, speakers):
        make()
    finish(out, 8, reach=0.06)


if __name__ == "__main__":
    main()
