"""Builds the test ground on the old lake bed: drive_pad.glb. Needs numpy only.

    python3 drive_pad.py drive_pad.glb

Everything flat is one sheet without overlaps, so that nothing flickers far away. Places are in the game's space:
x to the right of the runway, z along it, in metres. What cars touch is noted as `solid` or `solid mesh` with its surface.
"""
import json
import struct
import sys

import numpy as np

SAND = "pad sand"
FIELD = (-1400, 1400, -60, 2600)  # as wide as the ring of hills around it
RUNWAY = (-8, 8, 40, 2540)
LANES = ("asphalt", "concrete", "dirt", "grass", "sand", "snow")


def cut(rect, hole):
    """What is left of a rectangle (x0, x1, z0, z1) around another one."""
    x0, x1, z0, z1 = rect
    a0, a1, b0, b1 = max(x0, hole[0]), min(x1, hole[1]), max(z0, hole[2]), min(z1, hole[3])
    if a0 >= a1 or b0 >= b1:
        return [rect]
    parts = [(x0, a0, z0, z1), (a1, x1, z0, z1), (a0, a1, z0, b0), (a0, a1, b1, z1)]
    return [p for p in parts if p[0] < p[1] and p[2] < p[3]]


class Sheet:
    def __init__(self, rect, material):
        self.pieces = [(rect, material)]

    def lay(self, rect, material):
        self.pieces = [(part, m) for r, m in self.pieces for part in cut(r, rect)] + [(rect, material)]


def flat():
    sheet = Sheet(FIELD, SAND)
    solids = []

    def area(rect, surface, material=None):
        sheet.lay(rect, material or f"pad {surface}")
        solids.append((rect, surface))

    def line(rect):
        sheet.lay(rect, "pad paint")

    area(RUNWAY, "asphalt")
    for x in (-7.6, 7.4):
        line((x, x + 0.2, RUNWAY[2], RUNWAY[3]))
    for z in range(60, 2520, 20):
        line((-0.1, 0.1, z, z + 6))
    for i in range(8):
        line((-6.6 + i * 1.7, -5.6 + i * 1.7, 52, 58))  # piano keys: the start

    area((8, 140, 60, 74), "asphalt")  # to the lanes
    for i, surface in enumerate(LANES):
        x = 30 + i * 17
        area((x, x + 13, 74, 214), surface)
    area((30, 110, 232, 312), "concrete")  # the skid pan
    for r in (0, 1):
        line((70 - 30 + r * 59.8, 70 - 29.8 + r * 59.8, 242, 302))
        line((40.2, 99.8, 242 + r * 59.8, 242.2 + r * 59.8))
    area((-70, -8, 60, 74), "asphalt")
    area((-48, -20, 74, 330), "asphalt")  # the slalom
    area((-90, -62, 74, 330), "concrete")  # ramps and kerbs
    area((-62, -48, 316, 330), "concrete")
    area((126, 138, 232, 262), "concrete")  # before the slope
    return sheet, solids


def shade(x, z):
    """Old puddles: soft spots of darker ground."""
    a = np.sin(x * 0.021 + 1.7 * np.sin(z * 0.013)) * np.sin(z * 0.017 + 1.3 * np.sin(x * 0.011))
    b = np.sin(x * 0.093 + z * 0.071) * np.sin(z * 0.083 - x * 0.037)
    return np.clip(0.9 + 0.08 * a + 0.035 * b, 0.7, 1)


class Mesh:
    def __init__(self):
        self.parts = {}

    def quad(self, material, corners, normal=None, shades=None):
        """Corners in order round it: to the left, ahead, to the right."""
        c = np.array(corners, float)
        if normal is None:
            n = np.cross(c[1] - c[0], c[2] - c[0])
            normal = n / np.linalg.norm(n)
        points, normals, uvs, colors, triangles = self.parts.setdefault(material, ([], [], [], [], []))
        first = len(points)
        flat_axis = int(np.argmax(np.abs(normal)))
        for i, p in enumerate(c):
            points.append((-p[0], p[1], p[2]))
            normals.append((-normal[0], normal[1], normal[2]))
            uvs.append([(p[2], p[1]), (p[0], p[2]), (p[0], p[1])][flat_axis])
            s = 1 if shades is None else float(shades[i])
            colors.append((s, s, s, 1))
        triangles += [first, first + 2, first + 1, first, first + 3, first + 2]  # mirrored

    def box(self, material, x0, x1, y0, y1, z0, z1):
        self.prism(material, [(x0, y0), (x0, y1), (x1, y1), (x1, y0)], z0, z1, along="z")

    def prism(self, material, outline, a0, a1, along):
        """An outline, clockwise as seen against its axis, pulled along x or z. Outline points are (across, up)."""
        def at(p, a):
            return (p[0], p[1], a) if along == "z" else (a, p[1], p[0])
        middle = np.mean([at(p, (a0 + a1) / 2) for p in outline], 0)
        sides = [[at(p, a0), at(q, a0), at(q, a1), at(p, a1)] for p, q in zip(outline, outline[1:] + outline[:1])]
        ends = [[at(p, a) for p in outline] for a in (a0, a1)]
        for face in sides + ends:
            f = np.array(face, float)
            n = np.cross(f[1] - f[0], f[2] - f[0])
            if np.dot(n, f.mean(0) - middle) < 0:
                f = f[::-1]
                n = -n
            n /= np.linalg.norm(n)
            for i in range(1, len(f) - 1, 2):
                rest = [f[0], f[i], f[i + 1], f[i + 2] if i + 2 < len(f) else f[i + 1]]
                self.quad(material, rest, n)


def ground(sheet):
    mesh = Mesh()
    for (x0, x1, z0, z1), material in sheet.pieces:
        near = material == SAND
        nx = max(1, int(np.ceil((x1 - x0) / 45))) if near else 1
        nz = max(1, int(np.ceil((z1 - z0) / 45))) if near else max(1, int(np.ceil((z1 - z0) / 60)))
        xs, zs = np.linspace(x0, x1, nx + 1), np.linspace(z0, z1, nz + 1)
        for i in range(nx):
            for k in range(nz):
                c = [(xs[i], 0, zs[k]), (xs[i], 0, zs[k + 1]), (xs[i + 1], 0, zs[k + 1]), (xs[i + 1], 0, zs[k])]
                mesh.quad(material, c, (0, 1, 0), [shade(p[0], p[2]) for p in c])
    # Seen only through the hair-thin gaps between pieces.
    x0, x1, z0, z1 = FIELD
    mesh.quad(SAND, [(x0, -0.4, z0), (x0, -0.4, z1), (x1, -0.4, z1), (x1, -0.4, z0)], (0, 1, 0), [0.85] * 4)
    return mesh


def things():
    """Name, mesh, surface: what stands on the ground."""
    rise = np.tan(np.radians(20))
    slope = Mesh()
    slope.prism("pad concrete", [(262, 0), (292, 30 * rise), (306, 30 * rise), (346, 0)], 126, 138, "x")
    yield "slope", slope, "concrete"
    for x in (126, 137.6):
        edge = Mesh()
        edge.prism("pad kerb", [(262, 0), (262, 0.25), (292, 30 * rise + 0.25), (306, 30 * rise + 0.25), (346, 0.25), (346, 0)], x, x + 0.4, "x")
        yield f"slope edge {x}", edge, "concrete"

    for x, length, degrees in ((-88, 9, 7), (-79, 9, 12)):
        ramp = Mesh()
        ramp.prism("pad planks", [(150, 0), (150 + length, length * np.tan(np.radians(degrees))), (150 + length, 0)], x, x + 5, "x")
        yield f"ramp {degrees}", ramp, "concrete"
    for i, height in enumerate((0.05, 0.08, 0.12, 0.15)):
        kerb = Mesh()
        kerb.box("pad kerb", -90, -70, 0, height, 200 + i * 12, 204 + i * 12)
        yield f"kerb {round(height * 100)}", kerb, "concrete"
    for i in range(12):
        bump = Mesh()
        z = 258 + i * 2.2
        bump.prism("pad concrete", [(z, 0), (z + 0.45, 0.07), (z + 0.9, 0.07), (z + 1.35, 0)], -90, -70, "x")
        yield f"bump {i}", bump, "concrete"


def write(path, meshes, solids):
    blob, views, accessors, materials, nodes, made = bytearray(), [], [], [], [], []

    def store(values, kind, form, target):
        data = np.array(values, form)
        while len(blob) % 4:
            blob.append(0)
        views.append({"buffer": 0, "byteOffset": len(blob), "byteLength": data.nbytes, "target": target})
        blob.extend(data.tobytes())
        accessor = {"bufferView": len(views) - 1, "componentType": {"<f4": 5126, "<u4": 5125}[form], "count": len(data), "type": kind}
        if kind == "VEC3":
            accessor |= {"min": data.min(0).tolist(), "max": data.max(0).tolist()}
        accessors.append(accessor)
        return len(accessors) - 1

    for name, mesh, extras in meshes:
        primitives = []
        for material, (points, normals, uvs, colors, triangles) in mesh.parts.items():
            if material not in materials:
                materials.append(material)
            primitives.append({
                "attributes": {"POSITION": store(points, "VEC3", "<f4", 34962), "NORMAL": store(normals, "VEC3", "<f4", 34962),
                               "TEXCOORD_0": store(uvs, "VEC2", "<f4", 34962), "COLOR_0": store(colors, "VEC4", "<f4", 34962)},
                "indices": store(triangles, "SCALAR", "<u4", 34963), "material": materials.index(material)})
        made.append({"name": name, "primitives": primitives})
        nodes.append({"name": name, "mesh": len(made) - 1} | ({"extras": extras} if extras else {}))
    for i, ((x0, x1, z0, z1), surface) in enumerate(solids):
        nodes.append({"name": f"{surface} {i}", "translation": [-(x0 + x1) / 2, -0.5, (z0 + z1) / 2],
                      "extras": {"kind": "solid", "size": [x1 - x0, 1, z1 - z0], "surface": surface}})

    tree = json.dumps({
        "asset": {"version": "2.0"}, "scene": 0, "scenes": [{"nodes": list(range(len(nodes)))}], "nodes": nodes, "meshes": made,
        "materials": [{"name": m, "pbrMetallicRoughness": {"metallicFactor": 0, "roughnessFactor": 0.9}} for m in materials],
        "accessors": accessors, "bufferViews": views, "buffers": [{"byteLength": len(blob)}]}).encode()
    tree += b" " * (-len(tree) % 4)
    blob += b"\0" * (-len(blob) % 4)
    with open(path, "wb") as f:
        f.write(struct.pack("<4sII", b"glTF", 2, 28 + len(tree) + len(blob)))
        f.write(struct.pack("<I4s", len(tree), b"JSON") + tree + struct.pack("<I4s", len(blob), b"BIN\0") + blob)


if __name__ == "__main__":
    sheet, solids = flat()
    meshes = [("ground", ground(sheet), None)] + [(n, m, {"kind": "solid mesh", "surface": s}) for n, m, s in things()]
    write(sys.argv[1], meshes, solids)
