"""Describes the sounds to the game: one small file in content/sounds for each row of index.json, and one for each engine.

  assets.py          all that are missing
  assets.py --all    all; takes back what was changed in them by hand
"""
import json
import sys

from kit import HERE, SOUNDS

# How far they carry, in metres: within the first as loud as they get, beyond the other silent.
REACH = {
    "gull": (40, 260), "street_talk": (8, 70), "sparrow": (6, 50), "lark": (12, 90), "pigeon": (5, 40), "far_hammer": (15, 110), "flags": (4, 45), "window_radio": (3, 32), "mast": (10, 90), "timber": (2, 16), "lamp": (0.4, 4), "fridge": (0.5, 6),
    "step_": (1.8, 14), "bolt": (0.8, 18), "wrench": (0.8, 18), "cap_": (0.6, 12), "pour": (0.6, 10), "kettle": (0.5, 9),
    "lift_": (3, 35), "hoist": (2, 30), "chain": (1.5, 25), "rollup_door": (3, 40), "fuel_pump": (1.5, 20),
    "skid_": (8, 120), "roll_": (6, 40), "brake_squeal": (8, 90), "crash_": (10, 150), "pole_fall": (10, 130), "pipe_burst": (10, 110), "crates_fall": (6, 70), "board_hit": (8, 90), "buoy": (8, 70), "gate_bell": (12, 120), "glass_break": (8, 80), "horn": (12, 220), "siren": (15, 300),
    # The driver hears these from the camera behind his car too.
    "tyre_": (8, 60), "kerb": (8, 60), "blow_off": (8, 80), "exhaust_flame": (8, 100), "turbo": (8, 70), "nitro": (8, 100), "reverse": (8, 60), "wind": (8, 30),
    "gear": (8, 40), "blinker": (4, 15), "speed_warning": (8, 25),
}
USUAL = (1.5, 25)


def reach(name):
    return next((REACH[word] for word in REACH if name.startswith(word)), USUAL)


def clip(file):
    return "sounds/" + file.removesuffix(".ogg")


def effect(row):
    values = {"clip": clip(row["file"])}
    if len(row["variations"]) > 1:
        values["variations"] = [clip(file) for file in row["variations"][1:]]
    near, far = reach(row["id"])
    if row["id"].startswith("step_"):
        low, high = row["volume"] * 0.75, row["volume"] * 1.05
        return "RandomVolumePitchSound", values | {"volumeLimits": [round(low, 3), round(high, 3)], "pitchLimits": [0.94, 1.06], "near": near, "far": far}
    values |= {"volume": row["volume"], "near": near, "far": far}
    if row["loop"]:
        return "LoopSound", values | {"loop": True}
    return ("RandomVolumePitchSound", values | {"volumeLimits": [0.85, 1], "pitchLimits": [0.95, 1.05]}) if len(row["variations"]) > 1 else ("SoundID", values)


def engine(row):
    def of(entry):
        return {first + "".join(w.title() for w in rest): clip(entry[key]) for key in entry if "side" in key for first, *rest in [key.split("_")]}
    loops = [{"rpm": loop["rpm"], "cycles": loop["cycles"]} | of(loop) for loop in row["loops"]]
    return "EngineLoops", {"idle": row["idle"], "limit": row["limit"]} | of(row) | {"loops": loops}


def text(name, values):
    lines = []
    for key, value in values.items():
        many = isinstance(value, list) and value and isinstance(value[0], dict)
        lines.append(f'    "{key}": ' + ("[\n" + ",\n".join("      " + json.dumps(one) for one in value) + "\n    ]" if many else json.dumps(value)))
    return f'{{\n  "{name}": {{\n' + ",\n".join(lines) + "\n  }\n}\n"


def main(everything):
    index = json.loads((HERE / "index.json").read_text())
    made = [(f"{row['id']}.jsonc", effect(row)) for row in index["effects"]]
    made += [(f"{row['id']}.jsonc", ("SoundID", {"clip": clip(row["file"]), "volume": row["volume"]})) for row in index["music"]]
    made += [(f"engines/{row['id']}.jsonc", engine(row)) for row in json.loads((HERE / "engines.json").read_text())]
    for file, asset in made:
        path = SOUNDS / file
        if everything or not path.exists():
            path.write_text(text(*asset))


if __name__ == "__main__":
    main("--all" in sys.argv)
