"""The way of packed salt by which the short race leaves the oval and goes through between ships.

    blender -b -P pan_round.py -- folder

Writes pan_round.glb, in the same place as the ground.
"""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from artkit import clean_scene, export, material, triangle_count  # noqa: E402
from land_map import smooth  # noqa: E402
from land_terrain import in_pieces, strip_faces, to_space, upwards  # noqa: E402
import pan_ground as ground  # noqa: E402
import pan_plan as plan  # noqa: E402
from world_round import as_built  # noqa: E402

HALF, EVERY, LIFT, LINE = plan.HALVES["oval"], 2, 0.05, 0.35  # metres: half the way, from row to row, how far it lies above the ground, and how wide the paint at its edges is
ACROSS = np.array((-HALF - 0.5, -HALF, -5.5, -3, 0, 3, 5.5, HALF, HALF + 0.5))


def lay(name, line, s, x, z, mat, uv, **notes):
    """Rows side by side along the way, at these distances from its middle."""
    p, d = line.at(s)
    right = np.stack([d[:, 1], -d[:, 0]], 1)
    e, n = (np.stack([p[:, i] + right[:, i] * far for far in x]) for i in (0, 1))
    v = to_space(e, n, z(e, n)).reshape(-1, 3)
    tris = upwards(v, strip_faces(len(s), len(x)))
    for _ in in_pieces(name, tris.min(1) % len(s) * EVERY // 150, v, tris, np.tile((0.0, 0, 1), (len(v), 1)), uv, material(mat), **notes):
        pass


def main():
    import bpy

    folder = Path(sys.argv[sys.argv.index("--") + 1] if "--" in sys.argv else ".")
    clean_scene()
    ground.surfaces()
    sheet = ground.Sheet3((plan.WEST, plan.SOUTH), 185.0, ground.SURFACE)
    ground.lay_salt(sheet)
    floor, line = as_built(sheet, -1.0), plan.LINES["round"]
    east = plan.OVAL[0] + plan.OVAL[2]
    s = np.arange(line.near(east, 250), line.near(east, 515), EVERY)

    def height(e, n):
        """It begins and ends below the asphalt's edge."""
        off = np.abs(plan.from_line("oval", e, n)[0]) - plan.HALVES["oval"] - ground.KERB
        return floor(e, n) + LIFT * smooth(off, 0.2, 1.5) - 0.12 * (1 - smooth(off, -0.3, 0.2))

    rows = np.tile(s, len(ACROSS)), np.repeat(ACROSS, len(s))

    def sloping(e, n):
        z = height(e, n)
        z[[0, -1]] -= LIFT + 0.06
        return z

    lay("way", line, s, ACROSS, sloping, "pan_packed", np.stack([rows[1] / ground.RUBBER[0] + 0.5, rows[0] / ground.RUBBER[1]], 1), kind="solid mesh", surface="packed_salt")
    for side in (-1, 1):
        x = side * (HALF - 0.3) + np.array((-LINE / 2, LINE / 2))
        lay(f"edge {side}", line, s, x, lambda e, n: height(e, n) + 0.03, "pan_navy", np.stack([np.repeat(x, len(s)), np.tile(s, 2)], 1) / 2, kind="paint")
    export(folder / "pan_round.glb", export_image_format="JPEG")
    print("triangles", triangle_count(bpy.context.scene.objects), [o.name for o in bpy.context.scene.objects])


if __name__ == "__main__":
    main()
