"""Builds what one crashes into on the test ground: drive_walls.glb. Needs numpy only.

    python3 drive_walls.py drive_walls.glb
"""
import sys

from drive_pad import Mesh, write


def wall():
    mesh = Mesh()
    mesh.prism("pad concrete", [(-0.45, 0), (-0.45, 0.12), (-0.22, 0.35), (-0.12, 1.15), (0.12, 1.15), (0.22, 0.35), (0.45, 0.12), (0.45, 0)], -5, 5, "x")
    for x in range(-5, 5, 2):
        mesh.box("pad paint" if x % 4 == 1 else "pad kerb", x, x + 2, 1.15, 1.2, -0.1, 0.1)
    return mesh


def post():
    mesh = Mesh()
    mesh.box("pad kerb", -0.11, 0.11, 0, 2.6, -0.11, 0.11)
    return mesh


if __name__ == "__main__":
    write(sys.argv[1], [(name, mesh, {"kind": "solid mesh", "surface": "concrete"}) for name, mesh in (("wall", wall()), ("post", post()))], [])
