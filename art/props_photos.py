"""Photographs what people stick onto their cars, for the shop and for pickers: one clear picture each.

    blender -t 2 -b -P props_photos.py -- ../content/models ../content/ui/accessories              all; some minutes
    blender -t 2 -b -P props_photos.py -- ../content/models ../content/ui/accessories "toy (dog|fir)" --samples 8
    blender -t 2 -b -P props_photos.py -- FOLDER ../content/ui/accessories ".*" --files parts     parts of the kit shop, from a newly built kits.glb there

Needs pngquant and ImageMagick (Debian: pngquant, imagemagick).
"""
import argparse
import math
import re
import subprocess
import sys
from pathlib import Path

import bpy
import numpy
from mathutils import Vector

numpy.bool = bool  # Blender 3.4's .glb import still asks newer numpy versions for the old name

# What lies in which file, the folder of its picture, and from where it is seen: turns about z and x, in degrees.
SOURCES = {
    "extras": r"toy .*|strobe \d+|mus_.*", "trinkets": r"toy .*|strobe \d+|mus_.*", "kits": r"mus_[a-z0-9_]+", "car_saloon": r"mus_(main|amp|controls)",
}
# What the kit shop sells, by the part that stands for it.
PARTS = {
    "street spoiler": "street_spoiler", "pro spoiler": "pro_spoiler", "street wheel": "street_wheels", "pro wheel": "pro_wheels", "street bumper front": "street_bumpers",
    "street steering wheel": "street_steering_wheel", "street seat": "street_seats", "advanced exhaust": "advanced_exhaust", "advanced intake": "advanced_intake",
    "advanced turbo": "advanced_turbo", "advanced caliper fl": "advanced_calipers", "nitro 1": "nos_1", "nitro 2": "nos_2", "nitro 3": "nos_3",
}
# From where they are seen, when not from the left in front.
WAYS = {"wheel": (1, -0.45, 0.16), "spoiler": (-0.55, 1, 0.5), "steering wheel": (-0.35, 1, 0.35), "caliper fl": (1, -0.5, 0.2), "exhaust": (-1, 0.75, 0.4)}
DEFAULTS = {"mus_main": "mus_main_wood", "mus_amp": "mus_amp_350"}
STRING = 0.050  # of a hanging toy: the picture shows what hangs on it


def target(name):
    if name in PARTS:
        return Path("kits") / f"kit_{PARTS[name]}"
    if name.startswith("mus_"):
        return Path("speakers" if name.startswith("mus_dynamic") else "music") / DEFAULTS.get(name, name)
    kind, *rest = name.split(" ")
    words = "".join(word.capitalize() for word in rest)
    return Path("toys") / words if kind == "toy" else Path("strobes") / f"Strobe{words}"


def lamps(size):
    """A warm one from the left, a cool one from behind, and the room."""
    scene = bpy.context.scene
    world = scene.world = bpy.data.worlds.new("room")
    world.use_nodes = True
    world.node_tree.nodes["Background"].inputs[0].default_value = (0.55, 0.66, 0.72, 1)
    world.node_tree.nodes["Background"].inputs[1].default_value = 0.55
    made = []
    for at, wide, power, colour in (((-2.0, -2.4, 3.0), 1.6, 62, (1, 0.90, 0.76)), ((2.6, 1.6, 1.6), 1.2, 110, (0.62, 0.82, 1)), ((2.4, -3.0, 0.6), 2.4, 26, (1, 0.95, 0.9)), ((-1.4, 2.6, 2.4), 1.0, 80, (1, 0.85, 0.65))):
        lamp = bpy.data.lights.new("softbox", "AREA")
        o = bpy.data.objects.new("softbox", lamp)
        scene.collection.objects.link(o)
        made.append((o, Vector(at), wide, power))
        lamp.color = colour

    def around(middle, reach):
        for o, at, wide, power in made:
            o.location = middle + at * reach
            o.data.size, o.data.energy = wide * reach, power * reach * reach
            o.rotation_euler = (middle - o.location).to_track_quat("-Z", "Y").to_euler()

    return around


def main():
    a = argparse.ArgumentParser()
    a.add_argument("models")
    a.add_argument("out")
    a.add_argument("only", nargs="?", default=".*")
    a.add_argument("--samples", type=int, default=56)
    a.add_argument("--size", type=int, default=192)
    a.add_argument("--files", default=",".join(SOURCES))
    a = a.parse_args(sys.argv[sys.argv.index("--") + 1:])
    bpy.ops.wm.read_factory_settings(use_empty=True)
    s = bpy.context.scene
    s.render.engine, s.render.film_transparent = "CYCLES", True
    s.cycles.samples, s.cycles.use_denoising, s.cycles.use_adaptive_sampling = a.samples, False, True
    s.cycles.max_bounces, s.cycles.sample_clamp_indirect, s.cycles.caustics_reflective, s.cycles.pixel_filter_type = 5, 2, False, "BLACKMAN_HARRIS"
    s.render.resolution_x = s.render.resolution_y = a.size
    s.render.image_settings.color_mode = "RGBA"
    s.view_settings.view_transform, s.view_settings.look, s.view_settings.exposure = "Filmic", "Medium High Contrast", 0.6
    camera = s.camera = bpy.data.objects.new("camera", bpy.data.cameras.new("camera"))
    s.collection.objects.link(camera)
    camera.data.clip_start, camera.data.lens = 0.001, 85
    around = lamps(1)
    for file in a.files.split(","):
        before = set(bpy.data.objects)
        is_shop = file == "parts"
        bpy.ops.import_scene.gltf(filepath=str(Path(a.models) / ("kits.glb" if is_shop else f"{file}.glb")))
        new = [o for o in bpy.data.objects if o not in before]
        things = [o for o in new if (o.name in PARTS if is_shop else re.fullmatch(SOURCES[file], o.name)) and re.fullmatch(a.only, o.name) and not (o.parent and o.parent.name.split(" ")[0] in ("toy", "strobe"))]
        for o in new:
            o.hide_render = True
        for o in things:
            photograph(o, camera, around, Path(a.out) / target(o.name))
        for o in new:
            bpy.data.objects.remove(o)


def photograph(o, camera, around, file):
    tree = [o, *[c for c in o.children_recursive if ".screw" not in c.name]]
    for c in tree:
        c.hide_render = False
    o.parent, o.location, o.rotation_mode = None, (0, 0, 0), "XYZ"
    speaker, lamp = o.name.startswith("mus_dynamic"), o.name.startswith("strobe")
    o.rotation_euler = (math.radians(-90) if lamp else 0, 0, 0)
    bpy.context.view_layer.update()
    points = [c.matrix_world @ v.co for c in tree if c.type == "MESH" for v in c.data.vertices]
    if o.name.startswith("toy ") and max(p.z for p in points) < 0.006:
        points = [p for p in points if p.z < -STRING]
    low, high = (Vector(f(p[i] for p in points) for i in range(3)) for f in (min, max))
    middle, reach = (low + high) / 2, (high - low).length / 2
    # Radios and what belongs to them look backwards, to those who hear them.
    way = Vector((-0.42, -1, 0.16) if speaker else (0.5, 1, 0.42) if o.name.startswith("mus_") else (-0.62, -1, 0.42)).normalized()
    size = high - low
    if lamp and size.x > 3.5 * size.y:  # long ones reach away from the camera
        way = Vector((-1.25, -0.62, 0.62)).normalized()
    if o.name in PARTS:
        way = Vector(next((WAYS[end] for end in sorted(WAYS, key=len, reverse=True) if o.name.endswith(end)), way)).normalized()
    around(middle, reach / 0.5)
    camera.rotation_euler = (-way).to_track_quat("-Z", "Y").to_euler()
    turn = camera.rotation_euler.to_matrix().transposed()
    seen = [turn @ (p - middle) for p in points]
    # As near as it fits, with the middle of what is seen in the middle.
    x, y = ((min(p[i] for p in seen) + max(p[i] for p in seen)) / 2 for i in (0, 1))
    half = max(max(abs(p[0] - x), abs(p[1] - y)) for p in seen) * 1.07
    camera.location = middle + camera.rotation_euler.to_matrix() @ Vector((x, y, 0)) + way * (half * 2 * camera.data.lens / 36 + reach * 0.35)
    file.parent.mkdir(parents=True, exist_ok=True)
    raw = file.with_suffix(".raw.png")
    bpy.context.scene.render.filepath = str(raw.resolve())
    bpy.ops.render.render(write_still=True)
    if o.name in PARTS:
        subprocess.run(["convert", str(raw), "-trim", "+repage", str(raw)], check=True)
    subprocess.run(["pngquant", "--force", "--speed", "1", "--strip", "--output", str(file.with_suffix(".png")), "96", str(raw)], check=True)
    raw.unlink()
    print(file, flush=True)
    for c in tree:
        c.hide_render = True


if __name__ == "__main__":
    main()
