"""The way of slabs by which races leave the quay for the dry basin: down a slipway, across the bed, and a low wall beside the boats' ramp that leads up again.

    blender -b -P world_round.py -- folder

Writes town_round.glb, in the same place as the ground.
"""
import math
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from artkit import clean_scene, export, material, triangle_count  # noqa: E402
from land_terrain import in_pieces, raw_mesh, strip_faces, to_space, upwards  # noqa: E402
import world_ground as ground  # noqa: E402
import world_plan as plan  # noqa: E402

HALF, EVERY, LIFT = plan.SLIPWAY[1], 2.0, 0.05  # metres: half the way, from row to row, and how far it lies above the ground
STEEPEST = 0.06
ROWS = (-1.05, -1, -0.5, 0, 0.5, 1, 1.05)
COBBLES = 3.0  # metres across their picture, as on the quays
WALL = 0.6, 0.34  # how high and thick what keeps cars on the slipway is


def streets():
    lines = ground.kerb_lines()
    sheet = ground.Sheet3()
    ground.lay_kerbs(sheet, lines)
    ground.lay_asphalt(sheet, lines)
    ground.lay_blocks(sheet, lines)
    return sheet


def as_built(sheet, deepest):
    """What a ray from above meets: the ground's own triangles, not the plan they were made from."""
    from mathutils.bvhtree import BVHTree

    corners, faces = [], []
    for (kind, *_), pieces in sheet.parts.items():
        for verts, *_ in pieces if kind != "wall" else ():
            faces.append(range(len(corners), len(corners) + len(verts)))
            corners += verts.tolist()
    tree = BVHTree.FromPolygons(corners, [list(f) for f in faces])

    def height(e, n):
        at = to_space(e, n, 60.0)
        return np.array([(tree.ray_cast(p.tolist(), (0, 0, -1))[0] or (0, 0, deepest))[2] for p in at.reshape(-1, 3)]).reshape(np.shape(e))

    return height


def softly(z, spread):
    """Along the way; never below what lies there."""
    k = np.arange(-3 * spread, 3 * spread + 1)
    core = np.exp(-0.5 * (k / spread)**2)
    return np.stack([np.convolve(np.pad(row, 3 * spread, "edge"), core / core.sum(), "valid") for row in z])


def ribbon(name, line, a, b, height, half=HALF, look="town_way"):
    """From one distance along the round to another. Its ends and its sides go into the ground."""
    count = round((b - a) / EVERY)
    s = np.linspace(a, b, count + 1)
    p, d = line.at(s)
    right = np.stack([d[:, 1], -d[:, 0]], 1)
    e, n = (np.stack([p[:, i] + right[:, i] * half * side for side in ROWS]) for i in (0, 1))
    floor = height(e, n)
    floor = np.minimum(floor, floor[len(ROWS) // 2] + STEEPEST * half)  # beside the foot of the ramp stands the harbor's wall
    high = np.maximum.reduce([np.pad(floor, ((0, 0), (1, 1)), "edge")[:, k:k + count + 1] for k in range(3)])
    z = np.maximum(softly(high, 1), floor) + LIFT
    on = plan.on_slipway(e, n)
    z = np.where(on, np.maximum(plan.slipway_height(n), z), z)
    z[[0, -1]] -= np.where(on[[0, -1]], 0, 0.16)
    z[:, [0, -1]] = floor[:, [0, -1]] - 0.05
    v = to_space(e, n, z).reshape(-1, 3)
    uv = np.stack([np.repeat((np.array(ROWS) + 1.05) / 2.1, count + 1), np.tile(s / (2 * half), len(ROWS))], 1)
    # Seen from above all of it is flat but for the slipway.
    slope = np.gradient(z, s, axis=1)
    normal = np.stack([slope * d[:, 0], slope * d[:, 1], np.ones_like(z)], -1).reshape(-1, 3)
    normal /= np.linalg.norm(normal, axis=1, keepdims=True)
    tris = upwards(v, strip_faces(count + 1, len(ROWS)))
    piece = tris.min(1) % (count + 1) * EVERY // 80
    for _ in in_pieces(name, piece, v, tris, normal, uv, material("town_way"), kind="solid mesh", surface="concrete"):
        pass
    as_seen(name, np.column_stack([e.ravel(), n.ravel(), z.ravel(), normal, uv]), tris[piece == 0], look)


def as_seen(name, p, tris, look):
    """Where it meets the street it is asphalt like that, up to the gutter: what wheels meet there is hidden below it."""
    p, tris, _ = ground.parted(p, tris, plan.kerb(*p[:, :2].T) + plan.GUTTER)
    on_street = plan.kerb(*p[tris, :2].mean(1).T) < -plan.GUTTER
    sheet = ground.Sheet3(surfaces={})
    ground.pave(sheet, p[:, :6], tris[on_street])
    sheet.build()
    used, mine = np.unique(tris[~on_street], return_inverse=True)
    uv = p[used, 6:] if look == "town_way" else p[used, :2] / COBBLES
    raw_mesh(f"{name} seen", to_space(*p[used, :3].T), mine.reshape(-1, 3), p[used, 3:6], uv, material(look))


def wall(name, points, down):
    """A low wall with slabs on top along (east, north, height), with its foot so far below."""
    p = np.array(points, float)
    d = p[-1, :2] - p[0, :2]
    d /= np.linalg.norm(d)
    side = np.array((-d[1], d[0])) * WALL[1] / 2
    far = np.linalg.norm(p[:, :2] - p[0, :2], axis=1)
    for mat, part, low, high in (("town_wall", "", -np.asarray(down, float) * np.ones(len(p)), np.full(len(p), WALL[0])), ("town_kerb", " top", np.full(len(p), WALL[0]), np.full(len(p), WALL[0] + 0.1))):
        wide = 1 if mat == "town_wall" else 1.25
        rows = [(-wide, low), (-wide, high), (wide, high), (wide, low)]
        v, uv, normal, tris = [], [], [], []
        for k, ((x0, z0), (x1, z1)) in enumerate(zip(rows, rows[1:])):
            at = len(v) * len(p)
            for x, z in ((x0, z0), (x1, z1)):
                v.append(to_space(p[:, 0] + side[0] * x, p[:, 1] + side[1] * x, p[:, 2] + z))
                uv.append(np.stack([far, z if k != 1 else np.full(len(p), x * 0.2)], 1) / 3.2)
                out = np.array((side[0] * x0, side[1] * x0, 0)) if k != 1 else np.array((0, 0, 1.0))
                normal.append(np.tile(out / np.linalg.norm(out) * (-1, -1, 1), (len(p), 1)))
            tris.append(strip_faces(len(p), 2) + at)
        v, uv, normal, tris = (np.concatenate(x) for x in (v, uv, normal, tris))
        ends = []
        for i in (0, len(p) - 1):  # closed at both ends
            q = [(*(p[i, :2] + side * x), p[i, 2] + z[i]) for x, z in rows]
            ends.append((to_space(*np.array(q).T), np.tile(np.array((*d, 0)) * (1 if i == 0 else -1), (4, 1))))
        for q, out in ends:
            tris = np.vstack([tris, np.array([(0, 1, 2), (0, 2, 3)]) + len(v)])
            v, uv, normal = np.vstack([v, q]), np.vstack([uv, np.array([(0, 0), (0, 0.2), (0.1, 0.2), (0.1, 0)])]), np.vstack([normal, out])
        a, b, c = (v[tris[:, i]] for i in range(3))
        turned = np.einsum("ij,ij->i", np.cross(b - a, c - a), normal[tris[:, 0]]) < 0
        tris[turned] = tris[turned][:, ::-1]
        raw_mesh(f"{name}{part}", v, tris, normal, uv, material(mat), kind="solid mesh", surface="concrete")


def main():
    import bpy

    folder = Path(sys.argv[sys.argv.index("--") + 1] if "--" in sys.argv else ".")
    clean_scene()
    ground.surfaces_of_streets()
    height = as_built(streets(), plan.BED)
    line = plan.race_lines()["harbor"][2]
    middle, half, top, foot, _ = plan.SLIPWAY
    on_kerb = line.near(middle - 18, 66.0)
    ribbon("way", line, on_kerb, line.near(232, 256), height)
    ribbon("way back", line, line.near(123, 76), line.near(140, 61.5), height, look="town_cobbles")
    n = np.arange(top - 5, foot + 4.1, 3.0)
    for name, x in (("left", -1), ("right", 1)):
        z = plan.slipway_height(n)
        wall(f"slipway {name}", np.stack([np.full(len(n), middle + x * (half + WALL[1] / 2 - 0.05)), n, z], 1), np.maximum(z - plan.BED, 0) + 0.6)
    a, b, _, _ = plan.RAMP
    e = np.arange(a - 4.0, a + 74, 5.0)
    wall("ramp", np.stack([e, np.full(len(e), plan.RAMP[2] - 0.1), plan.HEIGHTS["ramp"](e, e)], 1), 0.5)
    export(folder / "town_round.glb")
    print("triangles", triangle_count(bpy.context.scene.objects), [o.name for o in bpy.context.scene.objects])


if __name__ == "__main__":
    main()
