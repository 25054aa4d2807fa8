"""Builds the light bar of a patrol car: drive_siren.glb. Needs numpy only.

    python3 drive_siren.py drive_siren.glb
"""
import sys

from drive_pad import Mesh, write

BEVEL = 0.02


def bar(mesh, material, x0, x1, y0, y1, depth):
    """With slanted upper edges, so that the sky shines on them."""
    outline = [(-depth, y0), (-depth, y1 - BEVEL), (-depth + BEVEL, y1), (depth - BEVEL, y1), (depth, y1 - BEVEL), (depth, y0)]
    mesh.prism(material, outline, x0, x1, "x")


def housing():
    mesh = Mesh()
    bar(mesh, "siren black", -0.56, 0.56, 0.03, 0.07, 0.15)
    bar(mesh, "siren red", -0.55, -0.13, 0.07, 0.17, 0.13)
    bar(mesh, "siren blue", 0.13, 0.55, 0.07, 0.17, 0.13)
    bar(mesh, "siren black", -0.13, 0.13, 0.07, 0.155, 0.12)  # the horn behind its grille
    for y in (0.085, 0.105, 0.125):
        mesh.box("siren grille", -0.1, 0.1, y, y + 0.008, 0.12, 0.126)
    for x in (-0.42, 0.38):
        mesh.box("siren black", x, x + 0.04, -0.03, 0.03, -0.05, 0.05)
    return mesh


if __name__ == "__main__":
    write(sys.argv[1], [("siren", housing(), None)], [])
