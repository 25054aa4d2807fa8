"""Builds more of what people stick onto their cars: toys, flashing lights and door speakers.

    blender -b -P props_trinkets.py -- trinkets.glb

Everything stands as in props_extras.py. What moves is a piece of its own: heads that nod, rotors that turn.
"""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from props_extras import *  # noqa: E402,F403
import artkit  # noqa: E402

artkit.MATERIALS.update({
    "lens_green": ((0.01, 0.42, 0.10), 0, 0.1, 1, 0.03),
    "lens_violet": ((0.25, 0.03, 0.50), 0, 0.1, 1, 0.03),
    "lens_pink": ((0.75, 0.06, 0.28), 0, 0.1, 1, 0.03),
    "lens_flame": ((0.95, 0.48, 0.06), 0, 0.4, 1, 0.6),
    "skin_toy": ((0.72, 0.42, 0.28), 0, 0.6, 1, 0),
    "fur_sand": ((0.52, 0.33, 0.13), 0, 1, 1, 0),
    "wool_mustard": ((0.68, 0.36, 0.03), 0, 1, 1, 0),
    "wool_coral": ((0.68, 0.13, 0.06), 0, 1, 1, 0),
    "bone": ((0.76, 0.70, 0.56), 0, 0.5, 1, 0),
    "leaf": ((0.07, 0.22, 0.04), 0, 0.6, 1, 0),
    "fir": ((0.02, 0.16, 0.09), 0, 0.75, 1, 0),
    "peel_orange": ((0.84, 0.25, 0.01), 0, 0.45, 1, 0),
    "peel_lemon": ((0.88, 0.62, 0.03), 0, 0.42, 1, 0),
    "peel_lime": ((0.22, 0.42, 0.03), 0, 0.42, 1, 0),
    "flesh_orange": ((0.92, 0.42, 0.05), 0, 0.3, 1, 0),
    "flesh_lime": ((0.52, 0.66, 0.16), 0, 0.3, 1, 0),
    "pith": ((0.88, 0.82, 0.62), 0, 0.7, 1, 0),
    "petal": ((0.66, 0.035, 0.015), 0, 0.65, 1, 0),
    "teak": ((0.30, 0.145, 0.055), 0, 0.45, 1, 0),
    "butter": ((0.90, 0.70, 0.24), 0, 0.35, 1, 0),
    "bottle": ((0.34, 0.50, 0.42), 0, 0.05, 0.25, 0),
    "enamel_blue": ((0.02, 0.10, 0.24), 0.1, 0.14, 1, 0),
    "enamel_red": ((0.52, 0.03, 0.015), 0.1, 0.14, 1, 0),
    "silk": ((0.03, 0.15, 0.21), 0, 0.35, 1, 0),
    "sun_glass": ((0.03, 0.045, 0.03), 0.3, 0.05, 1, 0),
    "gold": ((0.83, 0.56, 0.18), 1, 0.2, 1, 0),
    "facets": ((0.86, 0.88, 0.92), 1, 0.06, 1, 0),
    "led_green": ((0.05, 0.75, 0.40), 0, 0.3, 1, 2.2),
    "led_amber": ((0.95, 0.52, 0.05), 0, 0.3, 1, 2.2),
    "led_red": ((0.95, 0.08, 0.05), 0, 0.3, 1, 2.2),
    "cone_cream": ((0.66, 0.57, 0.38), 0, 0.75, 1, 0),
    "cone_red": ((0.42, 0.02, 0.015), 0, 0.5, 1, 0),
    "icing": ((0.90, 0.80, 0.74), 0, 0.4, 1, 0),
    "sponge": ((0.62, 0.36, 0.14), 0, 0.9, 1, 0),
})


def words(text, high, mat, at=(0, 0, 0), bold=0.03):
    """Flat letters that look along -y, their middle at this place."""
    one = letters(text)
    # Four prints a little apart make it bold; each lies a hair before the last, or they would shade each other.
    v = np.array([(x + bold * dx, -0.004 * k, z + bold / 2 * dz) for k, (dx, dz) in enumerate(((-1, -1), (1, -1), (-1, 1), (1, 1))) for t in one for x, z in t])
    g = Geo(v, [(i, i + 1, i + 2) for i in range(0, len(v), 3)], mat).weld()
    return g.move(-(g.v[:, 0].max() + g.v[:, 0].min()) / 2, 0, -0.5).scale(high, high, high).move(*at)


def spring(r, high, at, mat="metal"):
    return coil(r, high, 5, 0.0011, at, mat, 5)


def rounded(w, h, r):
    return fillet([(-w / 2, -h / 2), (w / 2, -h / 2), (w / 2, h / 2), (-w / 2, h / 2)], r, 4)


# ---------------------------------------------------------------- toys that hang from the mirror

def mittens():
    """Knitted for the day the lake freezes."""
    def one(drop, turn, x):
        hand = ball(0.015, (0, 0, -0.030), 16, "wool_mustard", (1, 0.55, 1.25)) + ball(0.0062, (0.0145, 0, -0.026), 10, "wool_mustard", (0.9, 0.8, 1.5))
        hand += lathe([(0.0115, -0.016), (0.0125, -0.013), (0.0118, -0.010), (0.0125, -0.007), (0.0118, -0.004), (0.0105, -0.002)], 14, "z", (0, 0, 0), "wool_coral").bend(lambda v: v * (1, 0.62, 1))
        for z in (-0.024, -0.031, -0.038):
            hand += both(box((0.0085, 0.0012, 0.0015), (0.0055, -0.0088, z), 0, "paper").turn("y", 0))
        return hand.turn("z", turn).move(x, 0, -drop) + tube([(0, 0, -0.002), (x * 0.4, 0, -drop * 0.5), (x, 0, -drop)], 0.0012, 5, 3, "wool_coral")
    build("toy gloves", one(0.055, 15, -0.016) + one(0.080, -24, 0.018), kind="toy")


def key_cap():
    levels = ((0.0185, 0), (0.0180, 0.004), (0.0140, 0.015), (0.0128, 0.0165))
    g = loft([np.column_stack([np.array(fillet([(-w, -w), (w, -w), (w, w), (-w, w)], 0.003, 3)), np.full(16, z)]) for w, z in levels], "enamel_cream").turn("x", 90)
    g += words("K", 0.013, "enamel_blue", (0, -0.0168, 0))
    build("toy key cap", g.turn("x", -12).turn("z", 18).move(0, 0, -0.092) + string(0.075, "brass"), kind="toy")


def butter_knife():
    blade = fillet([(-0.0055, 0), (0.0055, 0), (0.0070, 0.030), (0.0035, 0.043), (-0.0055, 0.040)], 0.002, 3)
    g = prism([(x, -z) for x, z in blade], 0.0016, "y", (0, 0, -0.026), 0.0005, "chrome")
    g += prism(rounded(0.0105, 0.030, 0.004), 0.0070, "y", (0, 0, -0.012), 0.0022, "teak") + lathe([(0.0018, -0.0040), (0.0018, 0.0040)], 8, "y", (0, 0, -0.007), "brass") + lathe([(0.0018, -0.0040), (0.0018, 0.0040)], 8, "y", (0, 0, -0.017), "brass")
    g += ball(0.0062, (0.001, -0.0025, -0.058), 12, "butter", (1.1, 0.55, 1.2)) + ball(0.0036, (0.003, -0.003, -0.067), 10, "butter", (0.8, 0.5, 1.4))
    build("toy knife", g.turn("z", 20).move(0, 0, -0.052) + string(0.054), kind="toy")


def small_plate():
    g = prism(rounded(0.070, 0.020, 0.003), 0.0016, "y", (0, 0, 0), 0.0005, "plate") + words("LK 1", 0.0115, "plate_letter", (0, -0.0010, 0))
    g += both(prism(rounded(0.0035, 0.0035, 0.001), 0.0004, "y", (0.030, -0.0009, 0.0055), 0, "metal_dark"))
    chain = sum((ball(0.0014, (s * (0.0305 - 0.0300 * t), 0, 0.0055 + 0.060 * t), 6, "metal") for s in (-1, 1) for t in np.linspace(0, 1, 15)), Geo())
    build("toy plate", (g + chain).turn("y", 5).move(0, 0, -0.066), kind="toy")


def skull():
    """Somebody's best customer, with a tie."""
    g = ball(0.0175, (0, 0.002, 0.004), 20, "bone", (0.95, 1.08, 0.98)) + ball(0.0115, (0, -0.005, -0.011), 14, "bone", (0.95, 0.85, 0.72))
    g += both(ball(0.0054, (0.0068, -0.0138, 0.001), 12, "plate_black", (1, 0.5, 1.1))) + prism([(-0.0022, -0.0075), (0.0022, -0.0075), (0, -0.0030)], 0.003, "y", (0, -0.0152, 0), 0, "plate_black")
    for x in (-0.0058, -0.0029, 0, 0.0029, 0.0058):
        g += box((0.0024, 0.0030, 0.0042), (x, -0.0138 + abs(x) * 0.25, -0.0132), 0.0005, "paper")
    g += both(prism([(0, 0), (0.011, 0.0052), (0.011, -0.0052)], 0.0036, "y", (0, -0.0125, -0.0215), 0.0008, "plush_red")) + ball(0.0027, (0, -0.0140, -0.0215), 8, "plush_red")
    build("toy skull", g.turn("z", 14).move(0, 0, -0.092) + string(0.070, "brass"), kind="toy")


def fir():
    """It smells of forest. The forest is worried."""
    half = [(0.004, -0.034), (0.004, -0.026), (0.024, -0.026), (0.0125, -0.011), (0.0195, -0.011), (0.0095, 0.004), (0.0148, 0.004), (0.0065, 0.018), (0.0100, 0.018), (0, 0.034)]
    outline = half + [(-x, z) for x, z in half[-2::-1]]
    g = prism(outline, 0.0022, "y", (0, 0, 0), 0.0006, "fir")
    small = [(x * 0.80, z * 0.84 - 0.0015) for x, z in outline[1:-1]]
    g += prism(small, 0.0006, "y", (0, -0.0013, 0), 0, "leaf") + words("NEW LAKE", 0.0042, "enamel_cream", (0, -0.0018, -0.0200), 0.02)
    build("toy fir", g.turn("z", 16).move(0, 0, -0.098) + string(0.064, "paper"), kind="toy")


def slice_of(r, peel, flesh, parts=9):
    g = lathe([(0.93 * r, -0.0035), (r, -0.002), (r, 0.002), (0.93 * r, 0.0035)], 30, "y", (0, 0, 0), peel) + lathe([(0.92 * r, -0.0037), (0.92 * r, 0.0037)], 30, "y", (0, 0, 0), "pith")
    for k in range(parts):
        a = np.linspace(-math.pi / parts + 0.09, math.pi / parts - 0.09, 5)
        outline = [(0.10 * r, 0)] + [(0.84 * r * math.cos(t), 0.84 * r * math.sin(t)) for t in a]
        g += prism(fillet(outline, 0.0009, 2), 0.0086, "y", (0, 0, 0), 0.0008, flesh).turn("y", 360 * k / parts)
    return g


def orange():
    build("toy orange", slice_of(0.027, "peel_orange", "flesh_orange").turn("z", 22).move(0, 0, -0.094) + string(0.068), kind="toy")


def lemon():
    g = lathe([(0.0022, -0.0245), (0.0050, -0.0205), (0.0125, -0.0150), (0.0175, -0.0050), (0.0178, 0.0050), (0.0130, 0.0145), (0.0055, 0.0205), (0.0030, 0.0235)], 22, "z", (0, 0, 0), "peel_lemon")
    leaf = loft([np.array([(w * math.cos(t), 0.0008 * math.sin(t), 0) for t in np.linspace(0, 2 * math.pi, 9)[:-1]]) + (0, 0.14 * z, z) for w, z in ((0.0003, 0), (0.0055, 0.006), (0.0068, 0.012), (0.0040, 0.019), (0.0003, 0.024))], "leaf")
    g += leaf.turn("y", 68).move(0.001, 0, 0.0225) + leaf.turn("y", -52).turn("z", 30).move(-0.001, 0, 0.0225)
    build("toy lemon", g.move(0, 0, -0.092) + string(0.070, "leaf"), kind="toy")


def lime():
    """Half of one. The other half is in Hollin's tea."""
    g = slice_of(0.026, "peel_lime", "flesh_lime", 8) + lathe([(0.0258, 0), (0.0238, 0.010), (0.0165, 0.019), (0.0060, 0.0240), (0.0020, 0.0262)], 30, "y", (0, 0, 0), "peel_lime")
    build("toy lime", g.turn("x", 8).turn("z", 30).move(0, 0, -0.094) + string(0.069, "leaf"), kind="toy")


def helicopter():
    """The harbor's air rescue. Nobody has ever needed it more."""
    g = ball(0.016, (0, -0.010, 0), 18, "enamel_red", (0.82, 1.25, 0.92)) + ball(0.0135, (0, -0.0185, 0.0015), 16, "sun_glass", (0.86, 1.0, 0.80))
    g += lathe([(0.0055, -0.002), (0.0018, 0.042)], 10, "y", (0, 0.006, 0.003), "enamel_red").turn("z", 180, (0, 0.006, 0)).turn("z", 180, (0, 0.006, 0))
    g += prism([(0.041, 0.001), (0.052, 0.014), (0.046, 0.014), (0.037, 0.004)], 0.0016, "x", (0, 0, 0), 0.0003, "enamel_cream") + rod(0.0016, 0.010, "z", (0, -0.006, 0.017), 8, 0, "metal")
    g += both(tube([(0.011, -0.026, -0.019), (0.011, -0.018, -0.0215), (0.011, 0.004, -0.0215), (0.011, 0.009, -0.0200)], 0.0010, 5, 3, "metal") + rod(0.0008, 0.012, "z", (0.009, -0.014, -0.0160), 5, 0, "metal") + rod(0.0008, 0.012, "z", (0.009, -0.001, -0.0160), 5, 0, "metal"))
    g += lathe([(0.0165, -0.001), (0.0165, 0.001)], 20, "y", (0, 0, 0), "enamel_cream").scale(0.02, 1, 0.02)
    o = build("toy helicopter", g.turn("z", 24).move(0, 0, -0.096) + string(0.074), kind="toy")
    blades = sum((box((0.082, 0.0048, 0.0010), (0, 0, 0), 0.0003, "metal_dark").turn("z", a) for a in (0, 90)), Geo()) + rod(0.0030, 0.0030, "z", (0, 0, 0), 10, 0.0005, "brass")
    at = np.array((0.0, -0.006, 0.0215)) @ rotation("z", 24).T + (0, 0, -0.096)
    build("toy helicopter rotor", blades.move(*at), tuple(at), o)


def gas_bottle():
    g = lathe([(0.0105, -0.032), (0.0130, -0.029), (0.0130, 0.008), (0.0095, 0.0165), (0.0050, 0.0195), (0.0045, 0.0220)], 22, "z", (0, 0, 0), "enamel_blue")
    g += lathe([(0.01315, -0.010), (0.01315, -0.0015)], 22, "z", (0, 0, 0), "enamel_cream", ring=False) + rod(0.0034, 0.0080, "z", (0, 0, 0.0255), 10, 0.0006, "brass") + lathe([(0.0058, 0.0285), (0.0066, 0.0300), (0.0058, 0.0315)], 8, "z", (0, 0, 0), "enamel_red")
    g += rod(0.0018, 0.0100, "x", (0.006, 0, 0.0245), 8, 0.0004, "brass") + words("NO", 0.0055, "enamel_blue", (0, -0.01325, -0.0058), 0.03)
    build("toy gas bottle", g.turn("z", -16).move(0, 0, -0.096) + string(0.064), kind="toy")


def kimono():
    """Forgotten at the lido, shrunk since."""
    robe = [(-0.0075, 0.020), (-0.030, 0.020), (-0.031, -0.004), (-0.0125, -0.003), (-0.0140, -0.032), (0.0140, -0.032), (0.0125, -0.003), (0.031, -0.004), (0.030, 0.020), (0.0075, 0.020), (0, 0.006)]
    g = prism(robe, 0.0050, "y", (0, 0, 0), 0.0014, "silk") + box((0.0270, 0.0064, 0.0058), (0, 0, -0.0045), 0.0010, "wool_coral") + box((0.0085, 0.0080, 0.0075), (0, 0.0005, -0.0045), 0.0012, "gold")
    g += box((0.0030, 0.0008, 0.0290), (0.0042, -0.0028, 0.0075), 0, "enamel_cream").turn("y", 20, (0.0042, 0, 0.0075)) + box((0.0030, 0.0008, 0.0290), (-0.0042, -0.0026, 0.0075), 0, "enamel_cream").turn("y", -20, (-0.0042, 0, 0.0075))
    for x, z in ((-0.022, 0.010), (0.023, 0.006), (-0.006, -0.018), (0.007, -0.026), (0.0045, -0.014), (-0.0085, -0.028), (0.019, 0.014)):
        g += lathe([(0.0024, -0.0028), (0.0024, -0.0030)], 7, "y", (x, 0, z), "wool_mustard").turn("z", 0)
        g += prism([(0.0024 * math.cos(t), 0.0024 * math.sin(t)) for t in np.arange(7) * math.tau / 7], 0.0006, "y", (x, -0.0027, z), 0, "petal")
    g += rod(0.0012, 0.070, "x", (0, 0, 0.0185), 8, 0.0003, "teak") + both(ball(0.0021, (0.035, 0, 0.0185), 8, "brass"))
    g += both(tube([(0.030, 0, 0.0190), (0.014, 0, 0.030), (0, 0, 0.042)], 0.0007, 5, 2, "paper"))
    build("toy kimono", g.turn("z", 10).move(0, 0, -0.092) + string(0.050, "paper"), kind="toy")


def diving_mask():
    """One never knows."""
    frame = fillet([(-0.027, 0.012), (0.027, 0.012), (0.024, -0.010), (0.0065, -0.012), (0, -0.004), (-0.0065, -0.012), (-0.024, -0.010)], 0.005, 3)
    g = prism(frame, 0.0100, "y", (0, 0, 0), 0.0020, "enamel_blue")
    g += prism([(x * 0.86, z * 0.80 + 0.0008) for x, z in frame], 0.0030, "y", (0, -0.0042, 0), 0.0004, "glass")
    g += prism([(x * 0.84, z * 0.78 + 0.0008) for x, z in frame], 0.0010, "y", (0, -0.0047, 0), 0, "facets") + ball(0.0060, (0, -0.003, -0.0072), 10, "enamel_blue", (1, 1, 0.9))
    g += tube([(0.026, 0.004, 0.004), (0.024, 0.020, 0.005), (0, 0.027, 0.006), (-0.024, 0.020, 0.005), (-0.026, 0.004, 0.004)], 0.0018, 6, 4, "rubber")
    g += tube([(0.010, -0.002, -0.020), (0.020, 0, -0.022), (0.031, 0.002, -0.014), (0.032, 0.003, 0.006), (0.031, 0.003, 0.030)], 0.0032, 8, 5, "wool_coral") + rod(0.0036, 0.0060, "z", (0.031, 0.003, 0.031), 10, 0.0006, "enamel_cream")
    g += tube([(-0.020, 0.012, 0.006), (-0.008, 0.006, 0.022), (0, 0, 0.036)], 0.0008, 5, 3, "paper") + tube([(0.020, 0.012, 0.006), (0.008, 0.006, 0.022), (0, 0, 0.036)], 0.0008, 5, 3, "paper")
    build("toy mask", g.turn("z", 14).move(0, 0, -0.096) + string(0.060, "paper"), kind="toy")


def spectacles(mat, glass, lens, wide, tear=0.0):
    """Frame, arms and glasses in front of the origin."""
    g = Geo()
    for s in (-1, 1):
        a = np.linspace(0, math.tau, 23)[:-1]
        rim = [(s * wide + lens * math.cos(t) * (1 + tear * 0.12 * math.sin(t)) + s * tear * 0.0018 * (1 - math.sin(t)), 0, lens * math.sin(t) * (0.92 + 0.08 * tear)) for t in a]
        g += sweep([(0.0011 * math.cos(t), 0.0011 * math.sin(t)) for t in np.arange(6) * math.tau / 6], rim, mat, closed=True, up=(0, 1, 0))
        g += prism([(x, z) for x, _, z in rim], 0.0009, "y", (0, 0, 0), 0, glass)
        g += tube([(s * (wide + lens), 0, 0.004), (s * (wide + lens + 0.0022), 0.004, 0.004), (s * (wide + lens), 0.034, 0.003), (s * (wide + lens - 0.001), 0.044, -0.006)], 0.0010, 5, 4, mat)
    return g + tube([(-wide + lens * 0.92, 0, 0.003), (0, -0.001, 0.0050), (wide - lens * 0.92, 0, 0.003)], 0.0010, 5, 3, mat)


def reading_glasses():
    """Everybody in town has lost a pair. This is it."""
    g = spectacles("teak", "lens_clear", 0.0120, 0.0150).turn("x", 8)
    g += both(tube([(0.0262, 0.040, -0.002), (0.020, 0.024, 0.024), (0.004, 0.004, 0.050), (0, 0, 0.056)], 0.0006, 5, 4, "brass"))
    build("toy glasses", g.turn("z", 12).move(0, -0.006, -0.096) + string(0.042, "brass"), kind="toy")


# ---------------------------------------------------------------- toys that stand on the dashboard

def clown():
    """Out of his box, and proud of it."""
    g = box((0.042, 0.042, 0.036), (0, 0, 0.018), 0.003, "enamel_blue")
    for turn in (0, 90, 180, 270):
        g += prism([(r * math.cos(t), r * math.sin(t)) for t, r in zip(np.arange(10) * math.tau / 10 + math.pi / 2, [0.0105, 0.0046] * 5)], 0.0014, "y", (0, -0.0213, 0.018), 0, "duck").turn("z", turn)
    g += box((0.043, 0.0026, 0.043), (0, 0.0222, 0.056), 0.0008, "enamel_red").turn("x", -12, (0, 0.0222, 0.036)) + spring(0.0085, 0.024, (0, 0, 0.034))
    o = build("toy clown", g, kind="toy")
    face = ball(0.0155, (0, 0, 0.072), 20, "paper") + ball(0.0042, (0, -0.0165, 0.0705), 12, "enamel_red") + both(ball(0.0075, (0.0165, 0.002, 0.0755), 12, "wool_coral") + ball(0.0060, (0.0145, 0.002, 0.0845), 10, "wool_coral"))
    face += both(ball(0.0020, (0.0055, -0.0143, 0.0765), 8, "plate_black") + ball(0.0032, (0.0098, -0.0118, 0.0680), 8, "lens_pink", (1, 0.3, 1)))
    face += tube([(-0.0062, -0.0140, 0.0655), (0, -0.0150, 0.0630), (0.0062, -0.0140, 0.0655)], 0.0010, 5, 4, "enamel_red")
    face += lathe([(0.0105, 0.085), (0.0006, 0.112)], 16, "z", (0, 0, 0), "duck") + ball(0.0036, (0, 0, 0.1125), 10, "enamel_red") + lathe([(0.0085, 0.055), (0.0175, 0.0585), (0.0085, 0.0620)], 14, "z", (0, 0, 0), "enamel_cream")
    build("toy clown head", face, (0, 0, 0.036), o)


def nodding_dog():
    """He agrees."""
    fur = "fur_sand"
    g = ball(0.017, (0, 0.008, 0.020), 18, fur, (0.92, 1.55, 0.92)) + both(rod(0.0062, 0.020, "z", (0.0105, -0.012, 0.010), 12, 0.002, fur) + ball(0.0088, (0.0135, 0.024, 0.0095), 12, fur, (0.8, 1.3, 1)) + ball(0.0066, (0.0105, -0.0155, 0.0040), 10, "fur_light", (1, 1.3, 0.6)) + ball(0.0064, (0.0145, 0.010, 0.0040), 10, "fur_light", (1, 1.5, 0.6)))
    g += lathe([(0.0045, 0), (0.0030, 0.016), (0.0010, 0.022)], 10, "z", (0, 0, 0), fur).turn("x", -48).move(0, 0.032, 0.024) + lathe([(0.0118, -0.002), (0.0122, 0), (0.0118, 0.002)], 16, "z", (0, -0.0125, 0.0345), "enamel_red")
    o = build("toy dog", g, kind="toy")
    head = ball(0.0150, (0, -0.016, 0.049), 20, fur, (1, 1.02, 0.95)) + ball(0.0090, (0, -0.0300, 0.0445), 14, "fur_light", (0.95, 1.15, 0.80)) + ball(0.0036, (0, -0.0396, 0.0478), 10, "plate_black", (1.3, 0.9, 0.9))
    head += both(ball(0.0080, (0.0142, -0.0120, 0.0455), 12, "fur_brown", (0.42, 0.85, 1.45)) + ball(0.0021, (0.0062, -0.0292, 0.0535), 8, "plate_black")) + ball(0.0040, (0, -0.0365, 0.0385), 8, "lens_pink", (0.9, 0.8, 0.5))
    build("toy dog head", head, (0, -0.010, 0.040), o)


def smiley():
    base = lathe([(0.016, 0), (0.017, 0.002), (0.012, 0.006), (0.005, 0.008)], 20, mat="plate_black") + spring(0.0050, 0.022, (0, 0, 0.007))
    o = build("toy smiley", base, kind="toy")
    face = ball(0.0200, (0, 0, 0.048), 24, "duck") + both(ball(0.0030, (0.0070, -0.0180, 0.0530), 10, "plate_black", (0.8, 0.5, 1.5)))
    face += tube([(0.0120 * math.sin(t), -0.0206 + 0.0076 * abs(math.sin(t)) ** 2, 0.0470 - 0.0085 * math.cos(t)) for t in np.linspace(-1.05, 1.05, 7)], 0.0013, 6, 3, "plate_black")
    build("toy smiley head", face, (0, 0, 0.026), o)


def racer():
    """Number four. He has never told anybody why."""
    suit = ball(0.0135, (0, 0, 0.016), 16, "enamel_red", (1, 0.75, 1.15)) + both(ball(0.0058, (0.0140, -0.003, 0.017), 10, "enamel_red", (0.8, 0.9, 1.6)) + ball(0.0042, (0.0150, -0.007, 0.0085), 8, "plate_black") + rod(0.0055, 0.010, "z", (0.0058, -0.001, 0.0050), 10, 0.0012, "enamel_red"))
    suit += lathe([(0.021, -0.0005), (0.021, 0.0020), (0.018, 0.0030)], 22, mat="plate_black") + lathe([(0.0060, -0.0004), (0.0060, 0.0006)], 14, "y", (0, -0.0102, 0.0180), "paper") + words("4", 0.0075, "plate_letter", (0, -0.0112, 0.0180), 0.04)
    o = build("toy racer", suit, kind="toy")
    head = ball(0.0170, (0, 0, 0.0475), 22, "enamel_cream") + ball(0.0172, (0, -0.0014, 0.0478), 24, "sun_glass", (0.985, 1.0, 0.36))
    head += torus(0.0169, 0.0013, "x", (0, 0.0004, 0.0478), 26, "enamel_blue") + both(rod(0.0030, 0.0030, "x", (0.0168, -0.002, 0.0475), 10, 0.0006, "enamel_red"))
    build("toy racer head", head, (0, 0, 0.030), o)


def small_car():
    """It thinks it is the other one's child."""
    side = fillet([(-0.036, 0.007), (0.036, 0.007), (0.037, 0.019), (0.031, 0.0225), (0.020, 0.037), (-0.010, 0.0375), (-0.0195, 0.0240), (-0.034, 0.0205)], 0.0035, 3)
    g = prism(side, 0.034, "x", (0, 0, 0), 0.0028, "enamel_green")
    glass = fillet([(0.0265, 0.0235), (0.0180, 0.0345), (-0.0085, 0.0350), (-0.0165, 0.0245)], 0.0015, 2)
    g += prism(glass, 0.0346, "x", (0, 0, 0), 0, "sun_glass") + box((0.026, 0.0010, 0.0095), (0, -0.01525, 0.0300), 0, "sun_glass").turn("x", -36, (0, -0.01525, 0.0300)) + box((0.0350, 0.0020, 0.0125), (0, 0.0045, 0.0295), 0, "enamel_green")
    for y in (-0.022, 0.022):
        g += both(rod(0.0085, 0.0075, "x", (0.0150, y, 0.0085), 18, 0.0015, "tyre") + rod(0.0048, 0.0010, "x", (0.0190, y, 0.0085), 12, 0.0002, "enamel_cream"))
    g += both(ball(0.0038, (0.0105, -0.0350, 0.0150), 12, "lens_white", (1, 0.5, 1)) + ball(0.0024, (0.0125, 0.0365, 0.0150), 8, "lens_red", (1, 0.5, 1))) + box((0.031, 0.0030, 0.0030), (0, -0.0372, 0.0085), 0.0008, "chrome") + box((0.031, 0.0030, 0.0030), (0, 0.0377, 0.0085), 0.0008, "chrome")
    g += box((0.024, 0.030, 0.0014), (0, 0.004, 0.0395), 0.0004, "teak") + rod(0.0050, 0.018, "x", (0, 0.002, 0.0452), 12, 0.001, "wool_coral") + box((0.013, 0.010, 0.008), (0.002, 0.0135, 0.0442), 0.001, "cardboard")
    build("toy car", g, kind="toy")


def ship_in_bottle():
    """The only one in town with water under her."""
    g = lathe([(0.0, -0.034), (0.0165, -0.033), (0.0185, -0.030), (0.0185, 0.008), (0.0130, 0.018), (0.0065, 0.023), (0.0062, 0.035), (0.0075, 0.036), (0.0075, 0.039)], 24, "x", (0, 0, 0.0235), "bottle")
    g += rod(0.0058, 0.010, "x", (0.0405, 0, 0.0235), 12, 0.001, "cardboard")
    a = np.linspace(math.pi + 0.30, math.tau - 0.30, 9)
    sea = [(0.0172 * math.cos(t), 0.0235 + 0.0172 * math.sin(t)) for t in a]
    g += prism(sea, 0.044, "x", (-0.009, 0, 0), 0, "enamel_blue")
    hull = [(-0.017, 0.0225), (0.015, 0.0225), (0.010, 0.0172), (-0.014, 0.0172)]
    g += prism(hull, 0.0068, "y", (-0.008, 0, 0), 0.0010, "enamel_red") + sum((rod(0.0005, h, "z", (x, 0, 0.0220 + h / 2), 5, 0, "teak") for x, h in ((-0.016, 0.013), (-0.008, 0.0165), (0.000, 0.012))), Geo())
    for x, z, w, h in ((-0.016, 0.0290, 0.0062, 0.0075), (-0.008, 0.0275, 0.0070, 0.0065), (-0.008, 0.0345, 0.0052, 0.0050), (0.0, 0.0285, 0.0055, 0.0070)):
        g += box((w, 0.0008, h), (x, -0.0008, z), 0.0002, "paper")
    g += sum((prism([(-0.013, 0), (0.013, 0), (0.010, 0.0080), (0, 0.0045), (-0.010, 0.0080)], 0.0050, "x", (x, 0, 0), 0.0008, "teak") for x in (-0.022, 0.004)), Geo()) + box((0.034, 0.0045, 0.0028), (-0.009, 0, 0.0018), 0.0006, "teak")
    build("toy bottle", g.turn("z", 12), kind="toy")


def aviators():
    g = spectacles("gold", "sun_glass", 0.0150, 0.0180, 1.0).turn("x", 14).move(0, -0.016, 0.0165) + tube([(-0.012, -0.017, 0.0265), (0.012, -0.017, 0.0265)], 0.0009, 5, 1, "gold", smooth=False)
    build("toy aviators", g.turn("z", 10), kind="toy")


def town_sign():
    """As at the edge of town, where the road asks whether you are sure."""
    g = prism(rounded(0.078, 0.022, 0.0035), 0.0022, "y", (0, 0, 0.034), 0.0006, "enamel_green") + prism(rounded(0.074, 0.018, 0.0025), 0.0006, "y", (0, -0.0012, 0.034), 0, "enamel_cream") + prism(rounded(0.0725, 0.0165, 0.0020), 0.0006, "y", (0, -0.0015, 0.034), 0, "enamel_green")
    g += words("KESTRUM", 0.0096, "enamel_cream", (0, -0.0020, 0.034), 0.03) + both(rod(0.0016, 0.045, "z", (0.026, 0.0022, 0.0225), 8, 0.0003, "metal")) + box((0.074, 0.022, 0.0035), (0, 0.002, 0.0018), 0.0010, "teak")
    for x, h in ((-0.033, 0.012), (-0.030, 0.016), (-0.034, 0.009), (0.032, 0.014), (0.0345, 0.010)):
        g += tube([(x, -0.005, 0.003), (x + 0.0004, -0.0055, 0.003 + 0.6 * h), (x + 0.002, -0.006, 0.003 + h)], 0.0006, 4, 2, "leaf")
    build("toy kestrum panel", g, kind="toy")


def level_box():
    """Shows how loud it is, for those who are not sure."""
    g = box((0.074, 0.022, 0.036), (0, 0, 0.020), 0.003, "plate_black") + box((0.070, 0.0010, 0.031), (0, -0.0112, 0.020), 0, "dial") + both(rod(0.0034, 0.0030, "z", (0.028, 0, 0.0012), 10, 0.0006, "rubber"))
    for k, high in enumerate((3, 5, 7, 6, 8, 5, 6, 4, 3, 2)):
        for i in range(high):
            g += box((0.0048, 0.0008, 0.0022), (-0.0288 + 0.0064 * k, -0.0120, 0.0075 + 0.0033 * i), 0, "led_green" if i < 5 else "led_amber" if i < 7 else "led_red")
    build("toy equalizer", g.turn("x", -8), kind="toy")


def poppy():
    """From the dry bottom of the lake, where nobody had planted any."""
    g = lathe([(0.0120, 0), (0.0125, 0.001), (0.0115, 0.023), (0.0122, 0.024)], 18, mat="enamel_cream") + torus(0.0123, 0.0008, "z", (0, 0, 0.024), 18, "enamel_blue") + lathe([(0.0108, 0.0215), (0.0, 0.0235)], 14, mat="fur_brown")
    o = build("toy poppy", g, kind="toy")
    stem = tube([(0, 0, 0.022), (0.002, 0, 0.042), (-0.001, -0.002, 0.064)], 0.0010, 6, 5, "leaf") + tube([(0, 0, 0.022), (-0.006, 0.002, 0.038), (-0.0095, 0.002, 0.049)], 0.0008, 5, 4, "leaf") + ball(0.0036, (-0.0100, 0.002, 0.0520), 10, "leaf", (0.85, 0.85, 1.3))
    flower = Geo()
    for k in range(5):
        petal = ball(0.0125, (0, 0.0115, 0.0025), 12, "petal", (1.0, 0.95, 0.17)).turn("x", 26).turn("z", 72 * k)
        flower += petal.move(0, 0, 0.0008 * (k % 2))
    flower += ball(0.0044, (0, 0, 0.0048), 12, "plate_black", (1, 1, 0.8)) + sum((ball(0.0009, (0.0062 * math.cos(t), 0.0062 * math.sin(t), 0.0066), 5, "plate_black") for t in np.arange(9) * math.tau / 9), Geo())
    build("toy poppy flower", stem + flower.turn("x", 52).move(-0.001, -0.003, 0.064), (0, 0, 0.023), o)


# ---------------------------------------------------------------- flashing lights: drawn on a table, mounted on a roof

def light(number, body, right, left=None):
    o = build(f"strobe {number}", outwards(body), kind="strobe")
    build(f"strobe {number} lens r", outwards(right), parent=o)
    if left is not None:
        build(f"strobe {number} lens l", outwards(left), parent=o)


def dome(r, high, mat, at=(0, 0, 0), seg=24, ribs=2):
    g = lathe([(r, 0), (1.02 * r, 0.30 * high), (0.92 * r, 0.70 * high), (0.60 * r, 0.94 * high), (0, high)], seg, mat=mat)
    for k in range(ribs):
        g += torus(r * (1.02, 0.98, 0.90)[k], 0.0013, "z", (0, 0, high * (0.22, 0.45, 0.66)[k]), seg, mat)
    return g.move(*at)


def lights():
    foot = lambda r, h, mat="plastic_black": lathe([(0.95 * r, 0), (r, 0.2 * h), (r, 0.7 * h), (0.92 * r, h)], 26, mat=mat)
    # Two for the harbor works, on one rail.
    rail = box((0.36, 0.07, 0.018), (0, 0, 0.014), 0.004, "metal_dark") + both(foot(0.048, 0.024).move(0.13, 0, 0.020))
    light(4, rail, dome(0.042, 0.07, "lens_amber", (-0.13, 0, 0.044)), dome(0.042, 0.07, "lens_amber", (0.13, 0, 0.044)))
    # The ferry's own.
    light(5, foot(0.072, 0.02, "metal"), dome(0.066, 0.055, "lens_blue", (0, 0, 0.02), 28, 3))
    # For a nurse who drives at night.
    cross = box((0.012, 0.036, 0.002), (0, 0, 0.0352), 0, "paper") + box((0.036, 0.012, 0.002), (0, 0, 0.0352), 0, "paper")
    light(6, foot(0.066, 0.014, "plastic_white") + cross, lathe([(0.060, 0.014), (0.061, 0.026), (0.052, 0.034), (0, 0.035)], 28, mat="lens_green"))
    # A lighthouse for the roof.
    tower = foot(0.050, 0.016, "metal_cast")
    for k, mat in enumerate(("enamel_cream", "enamel_red", "enamel_cream", "enamel_red")):
        tower += lathe([(0.034 - 0.003 * k, 0.016 + 0.024 * k), (0.031 - 0.003 * k, 0.040 + 0.024 * k)], 20, mat=mat)
    tower += lathe([(0.029, 0.112), (0.029, 0.116)], 20, mat="metal_dark") + lathe([(0.024, 0.146), (0.003, 0.162)], 20, mat="enamel_red") + ball(0.004, (0, 0, 0.164), 8, "brass") + sum((rod(0.0012, 0.032, "z", (0.0195 * math.cos(a), 0.0195 * math.sin(a), 0.131), 5, 0, "metal_dark") for a in np.arange(6) * math.tau / 6), Geo())
    light(7, tower, lathe([(0.0165, 0.116), (0.0180, 0.131), (0.0165, 0.146)], 18, mat="lens_white"))
    # Port and starboard, so that one knows which way she sails.
    board = prism([(-0.16, 0), (0.16, 0), (0.13, 0.045), (-0.13, 0.045)], 0.016, "y", (0, 0.014, 0), 0.002, "teak") + box((0.34, 0.06, 0.010), (0, 0, 0.005), 0.003, "teak") + both(box((0.050, 0.046, 0.005), (0.115, -0.004, 0.052), 0.001, "brass") + box((0.050, 0.046, 0.005), (0.115, -0.004, 0.0125), 0.001, "brass"))
    lamp = lambda s, mat: rod(0.020, 0.034, "z", (s * 0.115, -0.006, 0.0325), 18, 0.002, mat)
    light(8, board, lamp(-1, "lens_green"), lamp(1, "lens_red"))
    # Flat bars, a short and a long one.
    for number, long, count, a, b in ((9, 0.50, 4, "lens_amber", "lens_amber"), (10, 0.98, 7, "lens_white", "lens_blue")):
        body = box((long, 0.060, 0.016), (0, 0, 0.020), 0.005, "plate_black") + both(box((0.040, 0.070, 0.014), (0.36 * long, 0, 0.007), 0.003, "metal_dark") + box((0.008, 0.066, 0.024), (long / 2, 0, 0.032), 0.003, "chrome"))
        block = lambda s, mat: sum((box((0.86 * (long / 2 - 0.02) / count, 0.060, 0.022), (s * (0.014 + (k + 0.5) * (long / 2 - 0.02) / count), 0, 0.0375), 0.005, mat) for k in range(count)), Geo())
        light(number, body, block(-1, a), block(1, b))
    # The driving instructor's roof sign.
    shell = fillet([(-0.035, 0.012), (0.035, 0.012), (0.018, 0.085), (-0.018, 0.085)], 0.006, 3)
    sign = box((0.20, 0.085, 0.012), (0, 0, 0.006), 0.003, "plate_black") + words("L", 0.054, "enamel_red", (0, 0, 0), 0.05).turn("x", -13).move(0, -0.0285, 0.050) + words("L", 0.054, "enamel_red", (0, 0, 0), 0.05).turn("x", -13).turn("z", 180).move(0, 0.0285, 0.050)
    light(11, sign, prism(shell, 0.18, "x", (0, 0, 0), 0.006, "lens_white"))
    # Off grandfather's bicycle.
    torpedo = lathe([(0.030, -0.022), (0.033, -0.018), (0.031, 0.004), (0.020, 0.030), (0.004, 0.046)], 24, "y", (0, 0, 0.052), "chrome") + box((0.012, 0.030, 0.022), (0, 0.004, 0.012), 0.003, "metal") + foot(0.028, 0.006, "metal") + prism([(0.020, 0), (-0.012, 0), (-0.016, 0.007)], 0.004, "x", (0, 0.004, 0.083), 0.001, "chrome")
    light(12, torpedo, ball(0.0285, (0, -0.0215, 0.052), 22, "lens_flame", (1, 0.35, 1)))
    # Stop, go, stop, go.
    case = box((0.052, 0.040, 0.118), (0, 0, 0.073), 0.006, "enamel_green") + foot(0.034, 0.014, "metal_dark") + sum((lathe([(0.021, 0), (0.021, 0.018), (0.0195, 0.018), (0.0195, 0)], 16, mat="plate_black", ring=True).turn("x", 90).move(0, -0.019, z) for z in (0.048, 0.098)), Geo())
    eye = lambda z, mat: ball(0.0175, (0, -0.0200, z), 18, mat, (1, 0.42, 1))
    light(13, case, eye(0.098, "lens_red"), eye(0.048, "lens_green"))
    # Caught one summer evening; they seem to like it.
    jar = lathe([(0.034, 0), (0.037, 0.003), (0.037, 0.064), (0.030, 0.074), (0.030, 0.078)], 24, mat="bottle") + lathe([(0.033, 0.078), (0.033, 0.092), (0.030, 0.094)], 24, mat="brass") + torus(0.0375, 0.0012, "z", (0, 0, 0.010), 24, "bottle") + tube([(0.020, 0.006, 0.002), (0.012, 0.002, 0.036), (-0.012, -0.006, 0.062)], 0.0014, 5, 4, "leaf")
    d = np.random.default_rng(4)
    flies = lambda: sum((ball(0.0042, (0.023 * math.cos(a), 0.023 * math.sin(a), z), 8, "lens_flame") for a, z in zip(d.uniform(0, 6.3, 6), d.uniform(0.012, 0.064, 6))), Geo())
    light(14, jar, flies(), flies())
    # The town hall dance of 1979.
    r, tiles = 0.046, {"facets": Geo(), "lens_pink": Geo(), "lens_blue": Geo()}
    for i in range(8):
        low = -0.45 + i * (math.pi / 2 + 0.42) / 8
        count = max(4, int(22 * math.cos(low + 0.1)))
        for k in range(count):
            s = 0.86 * math.pi * r * math.cos(low + 0.1) / count
            mat = ("facets", "facets", "lens_pink", "facets", "facets", "lens_blue")[(k + 2 * i) % 6]
            tiles[mat] += box((2 * s, 0.0020, 0.0095), (0, -r, 0), 0, mat).turn("x", -math.degrees(low + 0.12)).turn("z", 360 * k / count + 7 * i)
    ball_base = ball(0.0445, (0, 0, 0), 20, "metal_dark")
    light(15, (ball_base + tiles["facets"]).move(0, 0, 0.052) + foot(0.046, 0.022, "chrome"), tiles["lens_pink"].move(0, 0, 0.052), tiles["lens_blue"].move(0, 0, 0.052))
    # From the crossing where the train has right of way, whenever it comes.
    post = box((0.19, 0.014, 0.016), (0, 0, 0.058), 0.003, "enamel_cream") + rod(0.008, 0.060, "z", (0, 0, 0.030), 12, 0.001, "enamel_cream") + foot(0.034, 0.010, "metal_dark") + both(rod(0.041, 0.004, "y", (0.070, -0.004, 0.058), 26, 0.001, "plate_black"))
    post += sum((box((0.110, 0.004, 0.014), (0, 0.0, 0), 0.001, "enamel_cream").turn("y", a).move(0, -0.006, 0.108) + box((0.034, 0.0046, 0.0142), (0, 0, 0), 0, "enamel_red").turn("y", a).move(0, -0.0062, 0.108) for a in (32, -32)), Geo())
    disc_ = lambda s: ball(0.0215, (s * 0.070, -0.0080, 0.058), 20, "lens_red", (1, 0.45, 1))
    light(16, post, disc_(-1), disc_(1))
    # For storms. It has been waiting.
    lantern = lathe([(0.034, 0), (0.036, 0.004), (0.030, 0.020), (0.018, 0.026)], 22, mat="enamel_red") + lathe([(0.020, 0.074), (0.024, 0.080), (0.016, 0.092), (0.010, 0.100)], 20, mat="enamel_red") + both(tube([(0.032, 0, 0.012), (0.037, 0, 0.040), (0.034, 0, 0.072), (0.019, 0, 0.084)], 0.0030, 7, 4, "enamel_red"))
    lantern += tube([(-0.034, 0, 0.070), (-0.030, 0, 0.108), (0, 0, 0.124), (0.030, 0, 0.108), (0.034, 0, 0.070)], 0.0012, 5, 5, "metal") + sum((torus(0.0235, 0.0008, "z", (0, 0, z), 18, "metal") for z in (0.040, 0.058)), Geo())
    light(17, lantern, lathe([(0.016, 0.026), (0.0225, 0.042), (0.0220, 0.056), (0.0175, 0.074)], 20, mat="lens_flame"))
    # The old sort, which one hears before one sees it.
    light(18, foot(0.078, 0.026, "chrome") + lathe([(0.058, 0.026), (0.058, 0.032)], 26, mat="chrome"), lathe([(0.056, 0.032), (0.057, 0.068), (0.050, 0.094), (0.030, 0.108), (0, 0.112)], 28, mat="lens_red"))
    # A buoy that came ashore and stayed.
    buoy = lathe([(0.040, 0), (0.052, 0.010), (0.052, 0.030), (0.030, 0.040)], 26, mat="enamel_green") + lathe([(0.0524, 0.016), (0.0524, 0.024)], 26, mat="enamel_cream") + sum((tube([(0.028 * math.cos(a), 0.028 * math.sin(a), 0.038), (0.010 * math.cos(a), 0.010 * math.sin(a), 0.092)], 0.0026, 6, 1, "enamel_green", smooth=False) for a in np.arange(4) * math.tau / 4 + 0.8), Geo()) + lathe([(0.015, 0.090), (0.015, 0.095)], 16, mat="metal_dark")
    light(19, buoy, dome(0.0125, 0.026, "lens_green", (0, 0, 0.095), 16, 1))
    # Somebody's birthday. Rosa does not ask whose.
    cake = lathe([(0.062, 0), (0.062, 0.003)], 30, mat="paper") + lathe([(0.050, 0.003), (0.050, 0.030)], 30, mat="sponge") + lathe([(0.0508, 0.014), (0.0508, 0.019)], 30, mat="icing") + lathe([(0.0515, 0.028), (0.0530, 0.033), (0.0480, 0.038)], 30, mat="icing")
    cake += sum((ball(0.0056, (0.0505 * math.cos(a), 0.0505 * math.sin(a), 0.027 - 0.004 * (k % 3)), 8, "icing", (0.8, 0.8, 1.3)) for k, a in enumerate(np.arange(14) * math.tau / 14)), Geo()) + sum((ball(0.0048, (0.017 * math.cos(a), 0.017 * math.sin(a), 0.0400), 10, "petal") for a in np.arange(5) * math.tau / 5), Geo())
    flames = [Geo(), Geo()]
    for k, a in enumerate(np.arange(8) * math.tau / 8):
        x, y = 0.036 * math.cos(a), 0.036 * math.sin(a)
        cake += rod(0.0026, 0.026, "z", (x, y, 0.050), 8, 0.0004, ("enamel_blue", "duck", "wool_coral")[k % 3])
        flames[k % 2] += lathe([(0.0008, 0.0635), (0.0042, 0.0700), (0.0028, 0.0765), (0, 0.0830)], 10, mat="lens_flame").move(x, y, 0)
    light(20, cake, flames[0], flames[1])


# ---------------------------------------------------------------- door speakers

def cone(r, mat, rim, cap=None, basket=True):
    """Driver with its surround; the frame belongs to whoever holds it."""
    g = lathe([(r, 0.005), (0.93 * r, 0.0105), (0.84 * r, 0.005)], 30, mat=rim, ring=True) + lathe([(0.84 * r, 0.0062), (0.30 * r, -0.010), (0.30 * r, -0.011), (0.84 * r, 0.0050)], 30, mat=mat, ring=True) + ball(0.31 * r, (0, 0, -0.006), 16, cap or mat, (1, 1, 0.55))
    if basket:  # closed from behind only: in front is the cone
        g += lathe([(0.55 * r, -0.035), (0.55 * r, -0.012), (0.9 * r, 0.002), (0.88 * r, 0.002), (0.50 * r, -0.013)], 20, mat="metal_dark", ring=True) + lathe([(0.55 * r, -0.035), (0.55 * r, -0.034)], 20, mat="metal_dark")
    return g


def frame(outline, mat, hole, high=0.009):
    """A flat frame round holes; `hole` is a list of (x, y, r)."""
    g = prism(outline, high, "z", (0, 0, high / 2), 0.002, mat)
    return g + sum((lathe([(r * 1.03, high - 0.001), (r * 1.03, high + 0.0012), (r * 0.98, high + 0.0012)], 28, mat=mat).move(x, y, 0) for x, y, r in hole), Geo())


def horn_cap(r, mat="chrome"):
    return lathe([(0.26 * r, 0.004), (0.26 * r, 0.013), (0.18 * r, 0.019), (0, 0.022)], 18, mat=mat)


def door_speakers():
    ringed = lambda r, mat, inner=0.90: lathe([(r, 0), (r, 0.006), (0.96 * r, 0.010), (inner * r, 0.009), (inner * r, 0.001)], 36, mat=mat, ring=True)
    bolts = lambda r, n, mat="brass", z=0.0098: sum((lathe([(0.0034, 0), (0.0028, 0.0022), (0, 0.003)], 8, mat=mat).move(r * math.cos(a), r * math.sin(a), z) for a in np.arange(n) * math.tau / n + 0.4), Geo())
    round_ = lambda r: np.array([(r * math.cos(a), r * math.sin(a)) for a in np.arange(36) * math.tau / 36])
    oval = round_(1) * (0.092, 0.066)
    make = lambda n, g: build(f"mus_dynamic_din_{n}", outwards(g), kind="speaker")
    r = 0.074
    make(1, ringed(r, "metal") + cone(0.88 * r, "cone_cream", "rubber") + bolts(0.95 * r, 4, "metal_dark"))
    make(2, ringed(r, "metal_dark") + cone(0.88 * r, "copper", "rubber", "copper") + bolts(0.95 * r, 6, "copper"))
    flat = lambda g, x=0, y=0: g.bend(lambda v: v * (1, 1, 0.35)).move(x, y, 0.0128)  # on a closed plate
    make(3, frame(oval, "metal_dark", []) + flat(cone(0.060, "enamel_blue", "rubber", "chrome", basket=False)).bend(lambda v: v * (1.36, 1, 1)) + both(horn_cap(0.050).move(0.040, 0, 0.008)) + box((0.128, 0.010, 0.004), (0, 0, 0.0165), 0.001, "chrome"))
    make(4, ringed(r, "plastic_white") + cone(0.88 * r, "cone_red", "plastic_white", "plastic_white") + bolts(0.95 * r, 4, "metal"))
    make(5, ringed(r, "chrome") + cone(0.88 * r, "carbon", "rubber", "chrome") + sum((box((0.070, 0.004, 0.003), (0.035, 0, 0.012), 0.0006, "chrome").turn("z", a) for a in (90, 210, 330)), Geo()) + lathe([(0.012, 0.0105), (0.012, 0.0145), (0.008, 0.016)], 18, mat="chrome"))
    planks_ = ringed(r * 1.06, "teak", 0.84) + torus(0.90 * r, 0.0018, "z", (0, 0, 0.0098), 36, "brass")
    make(6, planks_ + cone(0.84 * r, "cone_cream", "teak", "brass") + bolts(0.97 * r, 8))
    # A porthole: it can be heard at sea.
    make(7, lathe([(1.08 * r, 0), (1.08 * r, 0.008), (1.00 * r, 0.014), (0.80 * r, 0.012), (0.80 * r, 0.001)], 36, mat="brass", ring=True) + cone(0.80 * r, "cone", "rubber") + bolts(0.94 * r, 6, "brass", 0.0122)
         + sum((rod(0.0020, 1.62 * math.sqrt(1 - k * k) * r, "x", (0, 0.80 * k * r, 0.0128), 8, 0.0004, "brass") for k in (-0.55, 0, 0.55)), Geo()))
    make(8, frame(fillet([(-0.078, -0.062), (0.078, -0.062), (0.078, 0.062), (-0.078, 0.062)], 0.014, 4), "carbon", [(-0.024, 0, 0.047), (0.048, 0.030, 0.019), (0.048, -0.024, 0.024)]) + flat(cone(0.046, "cone_yellow", "rubber", "plate_black", basket=False), -0.024, 0)
         + flat(cone(0.023, "cone_yellow", "rubber", "plate_black", basket=False), 0.048, -0.024) + lathe([(0.017, 0.009), (0.010, 0.013), (0, 0.015)], 18, mat="gold").move(0.048, 0.030, 0))
    # A small brass horn with opinions of its own.
    make(9, ringed(r, "teak", 0.90) + lathe([(0.90 * r, 0.003), (0.90 * r, 0.006), (0, 0.006)], 30, mat="enamel_green") + lathe([(0.010, 0.006), (0.013, 0.016), (0.024, 0.028), (0.048, 0.036), (0.050, 0.037), (0.046, 0.035), (0.020, 0.026), (0.008, 0.014)], 26, mat="brass", ring=True))
    waffle = sum((box((2 * r * math.sqrt(max(0.02, 1 - (k / 4.6) ** 2)) * 0.88, 0.0022, 0.0022), (0, 0.88 * r * k / 4.6, 0.0125), 0, "gold").turn("z", a) for k in range(-4, 5) for a in (45, -45)), Geo())
    make(10, ringed(1.04 * r, "gold") + cone(0.88 * r, "cone", "rubber", "gold") + waffle)


def main():
    out = sys.argv[sys.argv.index("--") + 1] if "--" in sys.argv else "trinkets.glb"
    clean_scene()
    for make in (mittens, key_cap, butter_knife, small_plate, skull, fir, orange, lemon, lime, helicopter, gas_bottle, kimono, diving_mask, reading_glasses,
                 clown, nodding_dog, smiley, racer, small_car, ship_in_bottle, aviators, town_sign, level_box, poppy, lights, door_speakers):
        make()
    finish(out, 10, reach=0.06)


if __name__ == "__main__":
    main()
