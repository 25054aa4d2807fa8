"""Builds what is printed on: sheets for number plates in four shapes with two more alphabets, and a record in its sleeve.

    blender -b -P props_plates.py -- plates.glb ../content/vinyls/fonts

Each sheet's front has places for a whole picture; art/print/plates.py draws those. A capital is one high.
"""
import math
import sys
from pathlib import Path

import bpy
import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from props_kit import *  # noqa: E402,F403
import artkit  # noqa: E402

artkit.MATERIALS.update({"plate_letter": ((0.018, 0.02, 0.03), 0, 0.4, 1, 0), "plate_wood": ((0.27, 0.135, 0.055), 0, 0.5, 1, 0),
                          "paper_old": ((0.62, 0.53, 0.38), 0, 0.8, 1, 0), "vinyl_black": ((0.012, 0.012, 0.013), 0, 0.18, 1, 0), "label": ((0.62, 0.13, 0.06), 0, 0.5, 1, 0)})
ALPHABETS = {"wood": "poster.ttf", "race": "racer.ttf"}


def corners(w, h, r):
    return fillet([(-w / 2, -h / 2), (w / 2, -h / 2), (w / 2, h / 2), (-w / 2, h / 2)], r, 4)


def sheet(name, outline, back="plate", thick=0.0025, bolts=((0.19, 0.037),)):
    p = np.array(outline, float)
    g = prism(p, thick, "y", (0, -thick / 2, 0), 0.0008, back)
    front = p * (1 - 0.0008 / np.abs(p).max(0))
    if sum(a[0] * b[1] - b[0] * a[1] for a, b in zip(front, np.roll(front, -1, 0))) < 0:
        front = front[::-1]
    g += Geo([(x, -thick - 0.0001, z) for x, z in front], [tuple(range(len(front)))], "print/all")
    for x, z in bolts:
        g += both(lathe([(0.0052, 0), (0.0045, 0.0022), (0.002, 0.003)], 10, "y", (0, 0, 0), "metal").turn("z", 180).move(x, -thick, z))
    build(name, g, kind="plate")


def record():
    """Half out of its sleeve, as somebody left it."""
    w = 0.155
    g = box((2 * w, 2 * w, 0.0040), (0, 0, 0.0020), 0.0010, "paper_old") + Geo([(-w, -w, 0.0042), (w, -w, 0.0042), (w, w, 0.0042), (-w, w, 0.0042)], [(0, 1, 2, 3)], "print/all")
    disc_ = lathe([(0.150, -0.0008), (0.150, 0.0008)], 48, "z", (0, 0, 0), "vinyl_black")
    for r in (0.066, 0.088, 0.106, 0.126, 0.143):
        disc_ += lathe([(r + 0.0011, 0.0009), (r, 0.0013), (r - 0.0011, 0.0009), (r, 0.0006)], 40, "z", (0, 0, 0), "vinyl_black", ring=True)
    disc_ += lathe([(0.050, 0.0009), (0.050, 0.0012)], 28, "z", (0, 0, 0), "label") + lathe([(0.004, 0.0013), (0.004, 0.0016)], 8, "z", (0, 0, 0), "vinyl_black")
    build("record", g + disc_.move(0.075, 0.012, 0.0020), kind="record")


def alphabet(name, file):
    font = bpy.data.fonts.load(str(file))
    for sign in "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-":
        curve = bpy.data.curves.new("sign", "FONT")
        curve.body, curve.font, curve.resolution_u = sign, font, 2
        o = bpy.data.objects.new("sign", curve)
        bpy.context.scene.collection.objects.link(o)
        m = o.evaluated_get(bpy.context.evaluated_depsgraph_get()).to_mesh()
        m.calc_loop_triangles()
        v = np.array([(p.co[0], 0, p.co[1]) for p in m.vertices])
        f = [tuple(t.vertices) for t in m.loop_triangles]
        bpy.data.objects.remove(o)
        if sign == "A":
            high = v[:, 2].max()
        v /= high
        v[:, 0] -= (v[:, 0].min() + v[:, 0].max()) / 2
        build(f"{name} {sign}", Geo(v, f, "plate_letter").weld())


def main():
    out, fonts = sys.argv[sys.argv.index("--") + 1:][:2]
    clean_scene()
    prints = Prints("print", 128)
    prints.add("all", Sheet(128, 128, (0.9, 0.9, 0.86)))
    prints.finish()
    sheet("long", corners(0.44, 0.1125, 0.010))
    sheet("tall", corners(0.33, 0.125, 0.012), bolts=((0.135, 0.052), (0.135, -0.052)))
    a = np.arange(44) * math.tau / 44
    sheet("oval", np.column_stack([0.21 * np.sign(np.cos(a)) * np.abs(np.cos(a)) ** 0.72, 0.058 * np.sign(np.sin(a)) * np.abs(np.sin(a)) ** 0.72]), bolts=((0.186, 0),))
    sheet("board", [(-0.22, 0), (-0.205, -0.048), (0.205, -0.048), (0.22, 0), (0.205, 0.048), (-0.205, 0.048)], "plate_wood", 0.007, ((0.196, 0),))
    record()
    for name, file in ALPHABETS.items():
        alphabet(name, Path(fonts) / file)
    finish(out, 12, samples=0)


if __name__ == "__main__":
    main()
