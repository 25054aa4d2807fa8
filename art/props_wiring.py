"""What the player holds from near: the weight for the rim of a wheel, and all that an amplifier is wired with.

    blender -b -P props_wiring.py -- wiring.glb

The panel looks to -y, with the amplifier on the left and the loudspeaker on the right; sockets and plugs look the same way.
"""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from props_kit import *  # noqa: E402,F403

ASIDE = 0.205  # where the game sets its sockets


def wheel_weight():
    """Lies on the edge of a rim: its origin is where the clip bites."""
    rim = 0.19
    turns = np.radians(np.linspace(-7, 7, 8))
    ring = lambda r: [(r * math.sin(a), r * math.cos(a) - rim) for a in turns]
    g = prism(ring(rim + 0.007) + ring(rim - 0.020)[::-1], 0.012, "x", (0.008, 0, 0), 0.002, "weight")
    g += box((0.016, 0.022, 0.005), (0.002, 0, 0.008), 0.001, "metal") + box((0.003, 0.022, 0.020), (0.0155, 0, 0), 0.001, "metal")
    part("wheel weight", g)


def panel():
    g = box((0.60, 0.020, 0.39), (0, 0.012, 0), 0.006, "carpet")
    for x, z, w, h in ((0, 0.192, 0.612, 0.014), (0, -0.192, 0.612, 0.014), (0.299, 0, 0.014, 0.398), (-0.299, 0, 0.014, 0.398)):
        g += box((w, 0.034, h), (x, 0.008, z), 0.003, "metal_dark")
    for x, z in ((0.284, 0.177), (-0.284, 0.177), (0.284, -0.177), (-0.284, -0.177)):
        g += rod(0.006, 0.006, "y", (x, -0.002, z), 12, 0.002, "chrome")
    # The amplifier, with its cooling fins outside.
    g += box((0.062, 0.026, 0.348), (-ASIDE, -0.006, 0), 0.003, "alloy")
    for i in range(5):
        g += box((0.0035, 0.034, 0.348), (-ASIDE - 0.036 - 0.0085 * i, -0.010, 0), 0.001, "alloy")
    g += box((0.048, 0.028, 0.332), (-ASIDE, -0.007, 0), 0.002, "plastic_black")
    # The loudspeaker's plate.
    g += box((0.078, 0.020, 0.348), (ASIDE, -0.003, 0), 0.006, "chrome") + box((0.070, 0.028, 0.340), (ASIDE, -0.007, 0), 0.005, "plastic_black")
    # The loudspeaker itself, round its cone.
    g += lathe([(0.128, 0), (0.128, 0.006), (0.122, 0.011), (0.112, 0.011), (0.108, 0.004), (0.108, 0)], 48, "y", (0, 0, 0), "alloy").turn("z", 180)
    for a in np.arange(8) * math.tau / 8 + 0.39:
        g += rod(0.004, 0.004, "y", (0.118 * math.cos(a), -0.012, 0.118 * math.sin(a)), 10, 0.001, "metal_dark")
    root = part("wiring panel", g)
    cone = lathe([(0.108, 0.001), (0.104, 0.008), (0.097, 0.011), (0.090, 0.007), (0.087, 0.002)], 48, "y", (0, 0, 0), "rubber")
    cone += lathe([(0.087, 0.002), (0.060, -0.006), (0.036, -0.009)], 48, "y", (0, 0, 0), "cone")
    cone += lathe([(0.037, -0.009), (0.034, 0.000), (0.022, 0.007), (0.001, 0.010)], 32, "y", (0, 0, 0), "chrome")
    part("wiring cone", cone.turn("z", 180), (0, 0, 0), root)


def ends():
    """Their colours are the game's."""
    g = torus(0.0145, 0.0034, "y", (0, -0.003, 0), 28, "wire_color") + lathe([(0.012, 0.001), (0.012, 0.005), (0.0062, 0.005), (0.0056, 0.0005)], 24, "y", (0, 0, 0), "rubber").turn("z", 180)
    g += rod(0.0058, 0.001, "y", (0, -0.001, 0), 16, 0, "rubber")
    part("wiring socket", g)
    # Its tip is in the socket, the wire leaves it behind.
    g = rod(0.0046, 0.020, "y", (0, 0.002, 0), 14, 0.001, "brass")
    g += lathe([(0.0001, 0.006), (0.0100, 0.006), (0.0112, 0.009), (0.0112, 0.030), (0.0092, 0.036), (0.0070, 0.048), (0.0001, 0.048)], 24, "y", (0, 0, 0), "wire_color").turn("z", 180)
    for y in (0.014, 0.019, 0.024):
        g += torus(0.0112, 0.0009, "y", (0, -y, 0), 24, "plastic_black")
    part("wiring plug", g)
    a = np.linspace(0, math.tau, 11)[:-1]
    ring = lambda y: [(0.0046 * math.cos(t), y, 0.0046 * math.sin(t)) for t in a]
    n = len(a)
    g = Geo(ring(0) + ring(-1), [(i, (i + 1) % n, n + (i + 1) % n, n + i) for i in range(n)], "wire_color")
    part("wiring cable", g)


def main():
    out = sys.argv[sys.argv.index("--") + 1] if "--" in sys.argv else "wiring.glb"
    clean_scene()
    artkit.MATERIALS.update({
        "weight": ((0.86, 0.42, 0.03), 0.1, 0.35, 1, 0),
        "carpet": ((0.030, 0.031, 0.034), 0, 0.95, 1, 0),
        "cone": ((0.040, 0.042, 0.046), 0, 0.55, 1, 0),
        "wire_color": ((0.8, 0.8, 0.8), 0, 0.35, 1, 0),
    })
    for make in (wheel_weight, panel, ends):
        make()
    export(out)


if __name__ == "__main__":
    main()
