"""Parked cars for streets: the town's own makes seen from outside, with a fraction of their triangles.

    blender -b -P world_cars.py -- folder          # where the car_*.low.glb lie

What nobody can see from the street is left out, also of what lies behind the panes. The colour of `paint_color` is given where a car stands.
"""
import math
import os
import re
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from artkit import *  # noqa: E402,F403
import artkit  # noqa: E402
from car_body import draw_afar  # noqa: E402
from car_surface import Canvas  # noqa: E402

np.bool = bool  # Blender 3.4's .glb import still asks newer numpy versions for the old name

CARS = {"clerk": "car_saloon", "parson": "car_estate", "pip": "car_hatch", "turnip": "car_pickup", "magpie": "car_coupe"}
PLATES = {"clerk": "OH 2714", "parson": "OH 805", "pip": "KE 1396", "turnip": "OH 5023", "magpie": "LP 447"}
PLATE = (256, 64)  # pixels
WHEELS = {}  # how far before and behind the middle they stand, as the models tell
OUTSIDE = re.compile(r"(base|cowl|windshield|rear window|quarter window .|fender ..|door ..( glass)?|mirror .|hood|trunk|fuel cap|grille|bumper \w+|indicator ..|light ..|lights back .|tyre ..|wheel ..|plate \w+|tail gate|tailgate|bed.*|roof.*)$")
INSIDE = re.compile(r"(front panel|rear mirror|door .. card|carpet)$")
REAR_SEATS = {"clerk": 0.0, "parson": 0.0, "pip": -0.16, "magpie": 0.0}  # how much further back than usual
FINE = {"front panel": 0.25, "lights": 0.5, "light": 0.6, "indicator": 0.4, "mirror": 0.5, "wheel": 0.5}  # small round things bear some thinning; panels would gape
LOOKS = {  # everything wears one of these
    "paint": ("paint_color", (0.42, 0.30, 0.20), 0.0, 0.30), "glass": ("car_pane", (0.05, 0.065, 0.065), 0.0, 0.04, 0.42), "chrome": ("car_chrome", (0.60, 0.61, 0.62), 1.0, 0.22), "black": ("car_black", (0.022, 0.022, 0.023), 0.0, 0.7), "inside": ("car_inside", (0.14, 0.105, 0.075), 0.0, 0.95), "inner": ("car_inner", (0.065, 0.058, 0.05), 0.0, 0.9),
    "white": ("car_lamp", (0.80, 0.83, 0.85), 0.75, 0.16), "red": ("car_red", (0.42, 0.015, 0.012), 0.0, 0.15), "orange": ("car_orange", (0.75, 0.20, 0.015), 0.0, 0.15), "plate": ("car_plate", (0.80, 0.80, 0.75), 0.0, 0.4)
}
OF = {
    "paint_color": "paint", "paint_inner": "inner", "sheet": "paint", "glass": "glass", "mirror": "chrome", "chrome": "chrome", "metal": "chrome", "alloy": "chrome", "reflector": "white", "lens_clear": "white", "lens_white": "white", "bulb": "white", "lens_red": "red",
    "lens_orange": "orange", "plate": "plate", "plastic_white": "chrome", "fabric": "inside", "fabric_light": "inside", "carpet": "inside", "lining": "inside"
}


def plates(numbers=tuple(PLATES.values())):
    """Everybody's number plate, one above the other."""
    w, h = PLATE
    dark, light = (0.06, 0.06, 0.07), (0.88, 0.88, 0.84)
    return np.vstack([Canvas(w, h, light).box(2, 2, w - 4, h - 4, dark, 7).box(5, 5, w - 10, h - 10, light, 5).text(text, w / 2, h / 2 + 1, 34, dark, 0.1).p for text in numbers])[::-1]


def on_plate(name, places):
    """Where corners of a plate lie in that picture; one reads it from outside the car."""
    x, z = places[:, 0], places[:, 2]
    across, up = (x - x.min()) / np.ptp(x), (z - z.min()) / np.ptp(z)
    row = len(PLATES) - 1 - list(PLATES).index(name)
    return np.stack([across if places[0, 1] < 0 else 1 - across, (row + up) / len(PLATES)], 1)


def looks():
    made = {}
    for name in (*TRIM, "car_rim"):
        artkit.MATERIALS[f"plain:{name}"] = (tuple(((c + 0.055) / 1.055)**2.4 for c in TONES[name]), 0.0, 0.35, 1, 0)
    for key, (name, colour, metal, rough, *clear) in LOOKS.items():
        artkit.MATERIALS[name] = (colour, metal, rough, *(clear or [1]), 0)
        made[key] = material(name)
    made["plate"] = textured("car_plate", plates(), 0.4)
    del artkit.TEXTURED["car_plate"]
    made["paint"].node_tree.nodes["Principled BSDF"].inputs["Clearcoat"].default_value = 1.0
    return made


SKINS = {}  # the picture of each car's paint, with its dust and the lines between its panels
SKIN = 512  # pixels


def skin_of(objects, ours):
    import bpy

    picture = next(i for i in bpy.data.images if i.name.split(".")[0] == "paint")
    theirs = next(m for o in objects if o.type == "MESH" for m in o.data.materials if m.name.startswith("paint_color."))
    ours.name, theirs.name = "ours", "paint_color"
    lines = draw_afar([o for o in objects if o.type == "MESH" and "paint_color" in o.data.materials], SKIN)
    theirs.name, ours.name = "paint_color.001", "paint_color"
    skin_ = np.minimum(np.array(picture.pixels).reshape(SKIN, SKIN, 4)[..., :3], lines)
    bpy.data.images.remove(picture)
    return skin_


def dressed(objects):
    """All paint shares one picture, so that a street of cars does, too."""
    sheet = np.ones((3 * SKIN, 2 * SKIN, 3))
    for i, o in enumerate(objects):
        x, y = i % 2, i // 2
        sheet[y * SKIN:(y + 1) * SKIN, x * SKIN:(x + 1) * SKIN] = SKINS[o.name]
        data = o.data
        uv = data.uv_layers[0].data
        painted = data.materials.find("paint_color")
        for p in data.polygons:
            if p.material_index == painted:
                for k in p.loop_indices:
                    uv[k].uv = ((uv[k].uv[0] + x) / 2, (uv[k].uv[1] + y) / 3)
    textured("paint_color", sheet, LOOKS["paint"][3])


def seen(o, tree, panes):
    """Which faces somebody on the street can see, or could without the strips; `tree` is open where the panes are."""
    from mathutils import Vector

    cabin = Vector((0, 0.2, 0.8))
    ways = [Vector((math.cos(a) * math.cos(h), math.sin(a) * math.cos(h), math.sin(h))) for h in (0.04, 0.35, 0.8) for a in np.arange(14) * 2 * math.pi / 14] + [Vector((0, 0, 1))]
    out, is_inside = [], INSIDE.match(o.name.split(" ", 1)[1].split(".0")[0])
    for p in o.data.polygons:
        # What looks outwards is covered by the next panel; through slots it would see the panes and fill the seams.
        open_ = tree if is_inside or p.normal.dot(p.center - cabin) < 0 else panes
        lift = p.normal * (0.045 if p.material_index == 0 and 0.3 < p.center.z < 0.85 else 0.004)
        # A small thing before the middle of a large panel hides no more than itself.
        places = [p.center + lift] + ([(p.center + o.data.vertices[i].co * 3) / 4 + lift for i in p.vertices] if p.area > 0.0015 else [])
        is_sill = 0.22 < p.center.z < 0.34 and abs(p.center.x) > 0.7
        out.append(o.data.materials[p.material_index] is not None and (is_sill or any(p.normal.dot(w) > 0.06 and open_.ray_cast(at, w, 6.0)[0] is None for at in places for w in ways)))
    return out


def tree_of(pieces, but=None):
    from mathutils.bvhtree import BVHTree

    v, f = [], []
    for o, _ in pieces:
        k = len(v)
        v += [x.co for x in o.data.vertices]
        f += [[i + k for i in p.vertices] for p in o.data.polygons if but is None or getattr(o.data.materials[p.material_index], "name", None) != but]
    return BVHTree.FromPolygons(v, f)


def withdraw(data, index, bumpers):
    """
    What lies closely below something else gets a finger's breadth further in: from some metres away both are simpler, and wheel arches
    would look out through the fenders, paint through the bumpers.
    """
    outside = {i for p, k in zip(data.polygons, index) if k not in ("black", "inner", "inside") or p.normal.x * p.center.x > 0.5 * abs(p.center.x) for i in p.vertices}
    for i, v in enumerate(data.vertices):
        if i not in outside and abs(v.co.x) > 0.62 and v.co.z < 0.82:
            v.co.x -= math.copysign(0.04, v.co.x)
        for lo, hi in bumpers:
            end = lo[1] if lo[1] < 0 else hi[1]
            if v.co.z < hi[2] - 0.015 and v.co.y / end > 1 - 0.22 / abs(end):
                v.co.y -= math.copysign(0.05, end)
                v.co.x *= 0.96


def car(name, file, made):
    import bpy
    from mathutils import Vector

    before = set(bpy.data.objects)
    bpy.ops.import_scene.gltf(filepath=str(file))
    new = [o for o in bpy.data.objects if o not in before]
    SKINS[name] = skin_of(new, made["paint"])
    WHEELS[name] = sorted({round(o.matrix_world.translation[1], 2) for o in new if re.match(r"wheel [fr]l$", o.name)})
    keep = [o for o in new if o.type == "MESH" and (OUTSIDE.match(o.name.split(".0")[0]) or INSIDE.match(o.name.split(".0")[0]))]
    bumpers = [np.array([o.matrix_world @ Vector(corner) for corner in (o.bound_box[0], o.bound_box[6])]) for o in keep if o.name.startswith("bumper")]
    pieces = []
    for o in keep:
        data = o.data.copy()
        data.transform(o.matrix_world)
        share = next((s for word, s in FINE.items() if o.name.startswith(word)), 1)
        names = [OF.get(re.sub(r"\.\d+$", "", m.name), "black") for m in data.materials]
        if o.name.startswith("plate"):
            names = ["plate" if k == "paint" else k for k in names]
        index = [names[p.material_index] for p in data.polygons]
        if o.name.startswith("bumper"):  # as narrow, but with nothing below
            index = ["black" if k == "chrome" else k for k in index]
        if re.match("(door|fender|base|bed)", o.name):  # thin strips along the sides would fray; there is paint below them
            index = ["strip" if k == "chrome" and 0.36 < p.center.z < 0.80 and abs(p.center.x) > 0.6 else k for k, p in zip(index, data.polygons)]
        if name == "turnip" and re.match("(door|base)", o.name):  # its rubber strip is as thin
            index = ["strip" if k == "black" and 0.36 < p.center.z < 0.62 and abs(p.center.x) > 0.78 else k for k, p in zip(index, data.polygons)]
        if name == "turnip" and o.name.startswith("trunk"):  # thinned, the sheet would cut through the band on it, and that through the name
            for look, out in (("black", 0.006), ("chrome", 0.010)):
                for i in {i for p, k in zip(data.polygons, index) if k == look for i in p.vertices}:
                    data.vertices[i].co.y += out
        if not re.match("(bumper|plate|light|indicator|tyre|wheel)", o.name):
            withdraw(data, index, bumpers)
        while data.uv_layers:
            data.uv_layers.remove(data.uv_layers[0])
        data.materials.clear()
        for m in made.values():
            data.materials.append(m)
        data.materials.append(None)
        data.polygons.foreach_set("material_index", [[*made, "strip"].index(k) for k in index])
        one = bpy.data.objects.new(f"{name} {o.name}", data)
        bpy.context.scene.collection.objects.link(one)
        pieces.append((one, share))
    panes, tree = tree_of(pieces), tree_of(pieces, but="car_pane")
    import bmesh
    for o, share in pieces:
        visible = seen(o, tree, panes)
        b = bmesh.new()
        b.from_mesh(o.data)
        b.faces.ensure_lookup_table()
        bmesh.ops.delete(b, geom=[f for f, s in zip(b.faces, visible) if not s], context="FACES")
        bmesh.ops.remove_doubles(b, verts=b.verts, dist=0.002)
        b.to_mesh(o.data)
        b.free()
    for o in new:
        bpy.data.objects.remove(o)
    return pieces


def lens(o):
    """The panes of a headlight as even shapes, in place of its own: thinned out, those and what is in them would be torn."""
    import bmesh

    b = bmesh.new()
    b.from_mesh(o.data)
    glass = {f for f in b.faces if o.data.materials[f.material_index].name == "car_lamp"}
    g, left = Geo(), set(glass)
    groups = []
    while left:
        group, todo = [], [left.pop()]
        while todo:
            face = todo.pop()
            group.append(face)
            for edge in face.edges:
                near = [x for x in edge.link_faces if x in left]
                left.difference_update(near)
                todo += near
        groups.append(np.array([v.co for face in group for v in face.verts]))
    ways = [np.array((math.cos(a), math.sin(a))) for a in np.arange(16) * 2 * math.pi / 16]
    shown = []
    for p in sorted(groups, key=lambda p: -np.prod(np.ptp(p[:, [0, 2]], 0))):
        lo, hi = p[:, [0, 2]].min(0), p[:, [0, 2]].max(0)
        if np.prod(hi - lo) < 0.0012 or any((lo > a - 0.01).all() and (hi < c + 0.01).all() for a, c in shown):
            continue
        shown.append((lo, hi))
        rim = np.array([p[(p[:, [0, 2]] @ way).argmax()] for way in ways])
        middle = np.array((*rim.mean(0)[:1], rim[:, 1].min() - 0.012, rim.mean(0)[2]))
        inner = middle + (rim - middle) * (0.62, 0.35, 0.62)
        ring = [(k, (k + 1) % 16, 16 + (k + 1) % 16, 16 + k) for k in range(16)]
        g += Geo(np.vstack([rim - (0, 0.006, 0), inner]), ring, "car_lamp") + Geo(np.vstack([inner, middle]), [(k, (k + 1) % 16, 16) for k in range(16)], "car_lamp")
    bmesh.ops.delete(b, geom=list(glass), context="FACES")
    b.to_mesh(o.data)
    b.free()
    return g


def wheels(name):
    """Even ones for the same reason: half of a car's triangles went into bolts and treads."""
    tyre = [(0.205, 0.062), (0.222, 0.084), (0.270, 0.088), (0.296, 0.066), (0.300, -0.07), (0.26, -0.09)]
    rim = [(0.0, 0.050), (0.050, 0.046), (0.058, 0.030), (0.150, 0.020), (0.182, 0.052), (0.207, 0.064), (0.207, -0.08)]
    g = lathe(tyre, 22, "x", (0, 0, 0), "car_black", True) + lathe(rim, 22, "x", (0, 0, 0), "car_chrome")
    holes = {"magpie": 5, "turnip": 8, "pip": 6}.get(name, 10)
    for k in range(holes):
        a, half = 2 * math.pi * k / holes, min(0.18 / holes, 0.026)
        corners = [(r, a + half * wider / r) for r, wider in ((0.092, -1), (0.142, -1.4), (0.142, 1.4), (0.092, 1))]
        g += Geo([(0.034, r * math.cos(t), r * math.sin(t)) for r, t in corners], [(0, 1, 2, 3)], "car_black")
    return join(*[both(g.move(0.712, y, 0.30)) for y in WHEELS[name]])


def simplified(pieces):
    """One mesh of all pieces, each with its share of triangles. The game thins them further by their distance."""
    import bpy

    v, f, m, uv, light, lenses = [], [], [], {}, [], Geo()
    for o, share in pieces:
        if not len(o.data.polygons) or re.search(r" (tyre|wheel) ..", o.name):
            continue
        if re.search(r" light ..", o.name):
            lenses += lens(o)
        if share < 1:
            d = o.modifiers.new("simple", "DECIMATE")
            d.ratio, d.use_collapse_triangulate = share, True
        now = bpy.context.evaluated_depsgraph_get()
        data = o.evaluated_get(now).to_mesh()
        k = len(v)
        v += [tuple(x.co) for x in data.vertices]
        light.append(light_of(data))
        m += [o.data.materials[p.material_index].name for p in data.polygons]
        printed = [i for i, p in enumerate(data.polygons) if m[len(f) + i] == "car_plate"]
        if printed:
            corners = [np.array([data.vertices[i].co for i in data.polygons[p].vertices]) for p in printed]
            places = on_plate(o.name.split()[0], np.vstack(corners))
            uv |= {len(f) + p: part_ for p, part_ in zip(printed, np.split(places, np.cumsum([len(c) for c in corners])[:-1]))}
        f += [[i + k for i in p.vertices] for p in data.polygons]
        o.modifiers.clear()
    g = Geo(v, f)
    g.m, g.uv = m, uv
    more = lenses + wheels(pieces[0][0].name.split()[0])
    return g + more, np.concatenate([*light, towards_ground(more.v[:, 2])])


def light_of(data):
    """How open each corner is. Towards the ground it gets darker."""
    light = np.ones(len(data.vertices))
    if data.color_attributes:
        baked = data.color_attributes[0]
        value = np.array([x.color[0] for x in baked.data])
        if baked.domain == "CORNER":
            corner = np.array([l.vertex_index for l in data.loops])
            value = np.bincount(corner, value, len(light)) / np.maximum(np.bincount(corner, minlength=len(light)), 1)
        light = value
    return light * towards_ground(np.array([x.co[2] for x in data.vertices]))


def towards_ground(height):
    return np.clip(0.62 + 0.55 * height, 0, 1)


def lit(o, light):
    data = o.data.color_attributes.new("Light", "FLOAT_COLOR", "POINT").data
    data.foreach_set("color", np.column_stack([light, light, light, np.ones(len(light))]).ravel())
    o.data.color_attributes.active_color_index = o.data.color_attributes.render_color_index = 0


# The paint tints them, so that panes are dark enough for any.
TONES = {"paint_color": 1.0, "car_pane": (0.17, 0.22, 0.27), "car_chrome": (0.38, 0.38, 0.38), "car_black": (0.09, 0.09, 0.09), "car_inner": (0.22, 0.21, 0.20), "car_inside": (0.30, 0.26, 0.22), "car_lamp": (0.88, 0.90, 0.90), "car_red": (0.62, 0.08, 0.07), "car_orange": (0.88, 0.45, 0.10), "car_plate": (0.90, 0.90, 0.86), "car_rim": (0.33, 0.34, 0.36)}
PIXEL = 0.0125
ROUND = (384, 288)  # pixels of the picture that goes round a car, along it and from sill to sill
SEAM = 0.60  # of the light that falls on panels
FINE_UNTIL = 12.0  # metres; nearer than that one sees through the panes, at any quality
LAYERS = 0.0125  # metres; nothing simpler may stray further, or lamps and panes fall into the body


class Outside:
    """A car as rays meet it."""

    def __init__(self, pieces):
        from mathutils.bvhtree import BVHTree

        v, f, self.m = [], [], []
        for o, _ in pieces:
            k = len(v)
            v += [x.co for x in o.data.vertices]
            f += [[i + k for i in p.vertices] for p in o.data.polygons]
            self.m += [o.data.materials[p.material_index].name for p in o.data.polygons]
        self.tree, p = BVHTree.FromPolygons(v, f), np.array(v)
        self.lo, self.hi = p.min(0), p.max(0)

    def meet(self, at, way):
        from mathutils import Vector

        hit, normal, face, _ = self.tree.ray_cast(Vector(at) - Vector(way) * 4, Vector(way), 8)
        return (None, None, None) if hit is None else (hit, normal, self.m[face])

    def is_behind_pane(self, corners):
        """Looked at from outside, anywhere on a face."""
        from mathutils import Vector

        middle = corners.mean(0)
        out = np.cross(corners[2] - corners[0], corners[3] - corners[1])
        out /= np.linalg.norm(out)
        for at in (middle, *(0.1 * middle + 0.9 * corners)):
            for way in (Vector(out), Vector(-out)):
                face = self.tree.ray_cast(Vector(at) + way * 0.3, -way, 0.3)[2]
                if face is not None and self.m[face] == "car_pane":
                    return True
        return False

    def picture(self, across, up, way):
        """What is seen along a way, a pixel for every centimetre or so; paint is white, for any colour."""
        (a0, a1), (b0, b1) = ((self.lo[i], self.hi[i]) for i in (across, up))
        w, h = int((a1 - a0) / PIXEL), int((b1 - b0) / PIXEL)
        out = np.full((h, w, 3), np.nan)
        for j in range(h):
            for i in range(w):
                at = [0.0, 0.0, 0.0]
                at[across], at[up] = a0 + (i + 0.5) * PIXEL, b0 + (j + 0.5) * PIXEL
                hit, normal, mat = self.meet(at, way)
                if hit is not None:
                    tone = np.array(TONES[mat]) * np.ones(3)
                    out[j, i] = tone * (0.74 + 0.26 * min(1, abs(sum(a * b for a, b in zip(normal, way))) * 1.15))
        for _ in range(20):  # colours run on over the edge
            empty = np.isnan(out[..., 0])
            for shift, axis in ((1, 0), (-1, 0), (1, 1), (-1, 1)):
                near = np.roll(out, shift, axis)
                out = np.where((np.isnan(out[..., 0]) & ~np.isnan(near[..., 0]))[..., None], near, out)
            if not empty.any():
                break
        return np.nan_to_num(out, nan=0.09)


VIEWS = {"front": (0, 2, (0, 1, 0), (392, 0)), "back": (0, 2, (0, -1, 0), (392, 132))}


def skin(car_, rows):
    """A simple surface round the whole car, as corners in rows from its front to its back."""
    def side(y, z):
        hit, *_ = car_.meet((0, y, z), (-1, 0, 0))
        return hit[0] if hit is not None else 0.5

    def top(y, x):
        # Some looks fall to the ground between two doors.
        hits = [car_.meet((x, y + beside, 0), (0, 0, -1))[0] for beside in (-0.10, -0.05, 0, 0.05, 0.10)]
        return sorted(hit[2] if hit is not None else 0.5 for hit in hits)[2]

    grid = []
    for y in rows:
        roof = top(y, 0.66)
        edge = min(0.94, roof)
        half = [(side(y, 0.50), 0.20), (side(y, 0.50), 0.50), (side(y, min(0.74, roof - 0.04)), min(0.74, roof - 0.04)), (max(side(y, edge - 0.015), 0.60), edge), (0.56, top(y, 0.56)), (0.0, top(y, 0))]
        grid.append([(x, y, z) for x, z in half] + [(-x, y, z) for x, z in half[-2::-1]])
    return np.array(grid)


def shares(grid, axis):
    """How far along an axis the rows of a grid lie, from 0 to 1."""
    steps = np.linalg.norm(np.diff(grid, axis=axis), axis=2).mean(1 - axis)
    return np.concatenate([[0], np.cumsum(steps)]) / steps.sum()


def unrolled(car_, grid):
    """The real car as its simple skin meets it, each point seen from straight before it: no view ends at an edge."""
    from mathutils import Vector

    along, across = np.gradient(grid, axis=0), np.gradient(grid, axis=1)
    out = np.cross(across, along)
    out /= np.linalg.norm(out, axis=2, keepdims=True)
    out *= np.sign((out * (grid - grid.mean((0, 1)))).sum())
    w, h = ROUND
    rows, columns = (np.interp((np.arange(n) + 0.5) / n, shares(grid, axis), np.arange(grid.shape[axis])) for axis, n in ((0, w), (1, h)))
    picture = np.full((h, w, 3), TONES["car_black"][0])
    for x, a in enumerate(rows):
        i, s = min(int(a), len(grid) - 2), a - min(int(a), len(grid) - 2)
        places, ways = (g[i] * (1 - s) + g[i + 1] * s for g in (grid, out))
        for y, b in enumerate(columns):
            j = min(int(b), grid.shape[1] - 2)
            at, way = (Vector(g[j] * (1 - b + j) + g[j + 1] * (b - j)) for g in (places, ways))
            way.normalize()
            hit, normal, face, _ = car_.tree.ray_cast(at + way * 0.12, -way, 0.4)
            if hit is not None:
                picture[y, x] = np.array(TONES[car_.m[face]]) * np.ones(3) * (0.74 + 0.26 * min(1, abs(normal.dot(way)) * 1.15))
    return picture


def lining(name, pieces):
    """Darkness a hand's breadth behind the panels: no daylight shines through the gaps between them."""
    car_ = Outside(pieces)
    grid = skin(car_, np.linspace(car_.lo[1] + 0.22, car_.hi[1] - 0.22, 25))
    x, z = grid[..., 0], grid[..., 2]
    z[:, [0, -1]] = 0.38  # not below the bumpers
    # Where the outside bends inwards, the lowest of the neighbours counts.
    for part_, sign in ((x, np.sign(x)), (z, 1)):
        size = abs(part_)
        size[1:-1] = np.minimum(size[1:-1], np.minimum(size[:-2], size[2:]))
        part_[:] = sign * np.maximum(size - 0.05, 0)
    for y in WHEELS[name]:  # these stand before it
        near = (abs(grid[..., 1] - y) < 0.42) & (z < 0.75)
        x[near] = x[near].clip(-0.58, 0.58)
    n, k = grid.shape[:2]
    faces = [(i * k + j, (i + 1) * k + j, (i + 1) * k + j + 1, i * k + j + 1) for i in range(n - 1) for j in range(k - 1)]
    v = grid.reshape(-1, 3)
    g = Geo(v, [f for f in faces if not car_.is_behind_pane(v[list(f)])], "car_inner")
    for i, f in enumerate(g.f):
        g.n[i] = np.full((4, 3), (0, 0, -1.0))  # no sun gets there
        middle = g.v[list(f)].mean(0)
        if min(abs(middle[1] - y) for y in WHEELS[name]) < 0.45 and middle[2] < 0.75:
            g.m[i] = "car_black"
    return g + Geo(v, [tuple(range(k)), tuple(range((n - 1) * k, n * k))[::-1]], "car_black")


def cabin(name):
    """Seats, dashboard and steering wheel as one sees them through the panes: thinned out, the real ones fall to pieces."""
    seat = [(-0.17, 0.31), (-0.19, 0.45), (-0.12, 0.51), (0.22, 0.475), (0.345, 0.93), (0.39, 0.96), (0.445, 0.93), (0.33, 0.31)]
    head = [(0.395, 1.01), (0.395, 1.15), (0.455, 1.16), (0.465, 1.01)]
    g = both(prism(seat, 0.50, "x", (0.355, 0, 0), 0.035, "car_inside") + prism(head, 0.26, "x", (0.355, 0, 0), 0.02, "car_inside"))
    if name in REAR_SEATS:
        bench = [(0.63, 0.30), (0.61, 0.44), (0.68, 0.49), (1.0, 0.45), (1.13, 0.86), (1.18, 0.90), (1.23, 0.87), (1.12, 0.30)]
        g += prism(bench, 1.14, "x", (0, REAR_SEATS[name], 0), 0.035, "car_inside")
    g += prism([(-0.90, 0.89), (-0.62, 0.92), (-0.49, 0.89), (-0.44, 0.80), (-0.53, 0.62), (-0.90, 0.55)], 1.42, "x", (0, 0, 0), 0, "car_inner")
    g += prism([(-0.68, 0.90), (-0.50, 0.965), (-0.46, 0.95), (-0.48, 0.86)], 0.40, "x", (0.35, 0, 0), 0, "car_inner")
    wheel = lathe([(0.170, -0.013), (0.197, 0), (0.170, 0.013)], 14, "z", (0, 0, 0), "car_black", True) + box((0.36, 0.05, 0.012), (0, 0, -0.01), 0, "car_black") + box((0.10, 0.11, 0.03), (0, -0.01, 0), 0, "car_black")
    g += wheel.turn("x", -59).move(0.35, -0.28, 0.825)
    return g


def shade_within(v):
    """Little light gets down to the floor."""
    return np.clip(0.10 + 0.95 * (v[:, 2] - 0.30) / 0.65, 0.2, 1)


# What no paint colours, also from afar.
TRIM = ("car_pane", "car_lamp", "car_red", "car_orange", "car_plate")
CORNERS = 8


def trim(pieces, wrap):
    """Panes, lamps and plates as a few triangles each, laid onto the simple skin: its picture takes the colour of the paint."""
    from mathutils import Vector
    from mathutils.bvhtree import BVHTree

    tree = BVHTree.FromPolygons(wrap.v.tolist(), wrap.f)
    g = Geo()
    for o, _ in pieces:
        for look in TRIM:
            faces = [p for p in o.data.polygons if o.data.materials[p.material_index].name == look]
            normal = sum((p.normal * p.area for p in faces), Vector())
            if normal.length < 0.006:
                continue
            normal.normalize()
            places = np.array([o.data.vertices[i].co for p in faces for i in p.vertices])
            side = normal.cross((0, 0, 1) if abs(normal.z) < 0.9 else (1, 0, 0)).normalized()
            up = side.cross(normal)
            middle = (places.min(0) + places.max(0)) / 2
            ways = [math.cos(a) * np.array(side) + math.sin(a) * np.array(up) for a in (np.arange(CORNERS) + 0.5) * 2 * math.pi / CORNERS]
            corners = [middle, *(places[(places @ way).argmax()] for way in ways)]
            laid = []
            for corner in corners:
                hit = tree.ray_cast(Vector(corner) + normal * 0.4, -normal, 0.8)[0]
                laid.append((hit or Vector(corner)) + normal * 0.03)
            g += Geo(laid, [(0, 1 + (k + 1) % CORNERS, 1 + k) for k in range(CORNERS)], f"plain:{look}")
    return g


def wrapped(name, pieces):
    """The car from afar: a simple skin with pictures of the real one on it."""
    car_ = Outside(pieces)
    sheet = np.full((288, 560, 3), 0.09)
    for across, up, way, (x, y) in VIEWS.values():
        p = car_.picture(across, up, way)
        sheet[y:y + p.shape[0], x:x + p.shape[1]] = p
    grid = skin(car_, np.linspace(car_.lo[1] + 0.015, car_.hi[1] - 0.015, 19))
    sheet[:ROUND[1], :ROUND[0]] = unrolled(car_, grid)
    look = f"car_far_{name}"
    textured(look, sheet, 0.35).node_tree.nodes["Principled BSDF"].inputs["Clearcoat"].default_value = 1.0  # as near, it mirrors the sky
    del artkit.TEXTURED[look]

    n, k = grid.shape[:2]
    faces = [(i * k + j, (i + 1) * k + j, (i + 1) * k + j + 1, i * k + j + 1) for i in range(n - 1) for j in range(k - 1)]
    g = Geo(grid.reshape(-1, 3), faces + [tuple(range(k)), tuple(range((n - 1) * k, n * k))[::-1]], look)
    size = np.array((sheet.shape[1], sheet.shape[0]))
    round_ = np.stack(np.meshgrid(shares(grid, 0) * (ROUND[0] - 1) + 0.5, shares(grid, 1) * (ROUND[1] - 1) + 0.5, indexing="ij"), 2).reshape(-1, 2) / size
    for i, f in enumerate(g.f):
        p = g.v[list(f)]
        nn = np.cross(p[1] - p[0], p[2] - p[0]) if i < len(faces) else (0, 1, 0)
        if abs(nn[1]) < 0.8 * math.hypot(nn[0], nn[2]):
            g.uv[i] = round_[list(f)]
        else:  # nose and tail are seen from straight before them
            across, up, _, at = VIEWS["front" if p[:, 1].mean() < 0 else "back"]
            g.uv[i] = ((p[:, [across, up]] - car_.lo[[across, up]]) / PIXEL + at) / size
    g += trim(pieces, g)
    for y in WHEELS[name]:  # before the skin, which knows no wheel arches
        out = np.abs(grid[np.abs(grid[:, 0, 1] - y) < 0.5, :2, 0]).max() + 0.015
        g += both(lathe([(0.30, -0.18), (0.30, 0.0)], 12, "x", (out, y, 0.30), "car_black"))
        g += both(Geo([(out + 0.008, y + 0.20 * math.cos(a), 0.30 + 0.20 * math.sin(a)) for a in np.arange(12) * math.pi / 6], [tuple(range(12))], "plain:car_rim"))
    return g


def main():
    import bpy

    folder = Path(sys.argv[sys.argv.index("--") + 1] if "--" in sys.argv else ".")
    clean_scene()
    made = looks()
    artkit.SMOOTH = 48
    low = []
    for name, file in CARS.items():
        pieces = car(name, folder / f"{file}.low.glb", made)
        simple = wrapped(name, pieces)
        g, light = simplified(pieces)
        behind, within = lining(name, pieces), cabin(name)
        o = part(name, g + behind + within, kind="car")
        lit(o, np.concatenate([light, np.full(len(behind.v), SEAM), shade_within(within.v)]))
        box_ = np.array(o.bound_box)
        solid(o, box_.min(0) * (0.98, 0.98, 1) + (0, 0, 0.12), box_.max(0) * (0.98, 0.98, 0.78))
        low.append((name, simple))
        for p, _ in pieces:
            bpy.data.objects.remove(p)
        print(f"  {name}: {triangle_count([o])} triangles", np.round(np.ptp(box_, 0), 2))
    meshes = [o for o in bpy.context.scene.objects if o.type == "MESH"]
    dressed(meshes)
    bpy.context.scene["layers"] = LAYERS
    export(folder / "town_cars.glb", export_image_format="JPEG")
    for o in list(bpy.context.scene.objects):
        bpy.data.objects.remove(o)
    for name, simple in low:
        print(f"  {name} from afar: {triangle_count([part(name, simple, kind='car')])}", WHEELS[name])
    bpy.context.scene["from"] = FINE_UNTIL
    export(folder / "town_cars.low.glb", export_image_format="JPEG")
    for f in ("town_cars.glb", "town_cars.low.glb"):
        print(f, round(os.path.getsize(folder / f) / 1e6, 2), "MB", len(meshes))


def solid(owner, lo, hi):
    size = np.array(hi) - lo
    marker(f"{owner.name}.solid", (np.array(lo) + hi) / 2, owner, kind="solid", size=[float(size[0]), float(size[2]), float(size[1])])


if __name__ == "__main__":
    main()
