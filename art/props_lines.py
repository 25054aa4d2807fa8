"""Straight pieces that the game stretches into cables and streams: python3 props_lines.py ../content/models/lines.glb"""
import json
import math
import struct
import sys

SIDES = 8
CABLE, STREAM = 0.006, 1.0  # radius in meters; a stream is scaled to its width

# name, along which axis it is one unit long, radius, colour, roughness, opacity
PIECES = [
    ("cable red", "z", CABLE, (0.42, 0.03, 0.03), 0.5, 1),
    ("cable black", "z", CABLE, (0.012, 0.012, 0.014), 0.5, 1),
    ("stream fuel", "-y", STREAM, (0.75, 0.42, 0.10), 0.05, 0.75),
    ("stream oil", "-y", STREAM, (0.30, 0.14, 0.02), 0.08, 0.95),
    ("stream old oil", "-y", STREAM, (0.012, 0.009, 0.006), 0.1, 1),
    ("stream antifreeze", "-y", STREAM, (0.05, 0.55, 0.16), 0.05, 0.8),
    ("stream washer", "-y", STREAM, (0.08, 0.25, 0.75), 0.05, 0.75),
]


def tube(axis, radius):
    points, normals, triangles = [], [], []
    for end in (0, 1):
        for i in range(SIDES):
            a = math.tau * i / SIDES
            c, s = math.cos(a), math.sin(a)
            points.append((c * radius, s * radius, end) if axis == "z" else (c * radius, -end, s * radius))
            normals.append((c, s, 0) if axis == "z" else (c, 0, s))
    for i in range(SIDES):
        a, b = i, (i + 1) % SIDES
        triangles += [a, b, b + SIDES, a, b + SIDES, a + SIDES]
    return points, normals, triangles


def write(path):
    data, views, accessors, meshes, nodes, materials = bytearray(), [], [], [], [], []

    def add(raw, kind, count, component, extra=None):
        views.append({"buffer": 0, "byteOffset": len(data), "byteLength": len(raw)})
        data.extend(raw + b"\0" * (-len(raw) % 4))
        accessors.append({"bufferView": len(views) - 1, "componentType": component, "count": count, "type": kind, **(extra or {})})
        return len(accessors) - 1

    for name, axis, radius, color, roughness, opacity in PIECES:
        points, normals, triangles = tube(axis, radius)
        box = {"min": [min(p[i] for p in points) for i in range(3)], "max": [max(p[i] for p in points) for i in range(3)]}
        position = add(b"".join(struct.pack("<3f", *p) for p in points), "VEC3", len(points), 5126, box)
        normal = add(b"".join(struct.pack("<3f", *n) for n in normals), "VEC3", len(normals), 5126)
        index = add(struct.pack(f"<{len(triangles)}H", *triangles), "SCALAR", len(triangles), 5123)
        material = {
            "name": name.replace(" ", "_"),
            "doubleSided": True,
            "pbrMetallicRoughness": {"baseColorFactor": [*color, opacity], "metallicFactor": 0, "roughnessFactor": roughness},
        }
        if opacity < 1:
            material["alphaMode"] = "BLEND"
        materials.append(material)
        meshes.append({"name": name, "primitives": [{"attributes": {"POSITION": position, "NORMAL": normal}, "indices": index, "material": len(materials) - 1}]})
        nodes.append({"name": name, "mesh": len(meshes) - 1})

    text = json.dumps({
        "asset": {"version": "2.0"}, "scene": 0, "scenes": [{"nodes": list(range(len(nodes)))}], "nodes": nodes, "meshes": meshes,
        "materials": materials, "accessors": accessors, "bufferViews": views, "buffers": [{"byteLength": len(data)}],
    }, separators=(",", ":")).encode()
    text += b" " * (-len(text) % 4)
    with open(path, "wb") as file:
        file.write(struct.pack("<4sII", b"glTF", 2, 28 + len(text) + len(data)))
        file.write(struct.pack("<I4s", len(text), b"JSON") + text)
        file.write(struct.pack("<I4s", len(data), b"BIN\0") + data)


write(sys.argv[1])
