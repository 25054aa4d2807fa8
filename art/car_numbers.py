"""Numbers for cars that are not the player's, each a picture of its own: content/vehicle/numbers.

    blender -b -P car_numbers.py -- ../content/vehicle/numbers

They are laid over the same piece of the sheet on which every car's plate is printed, and repeat there; so each begins where that piece does.
Those of parked cars are whole sheets for all their models: world_town.py hands them out.
"""
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from car_surface import PLACES, number_plate  # noqa: E402

RIVALS = {"tibor": "LK 5051", "greta": "LK 0202", "jo": "LK 0112", "bo": "LK 0111", "pelle": "LK 0359", "agnes": "LK 1901", "ilka": "LK 4141", "hedda": "LK 2718", "ode": "LK 0002"}
CUSTOMERS = {  # who races has another car for that
    "ilka": "LK 4040", "rosa": "LK 1100", "hollin": "LK 0065", "tibor": "LK 5050", "greta": "LK 0222", "pell": "LK 1212", "pelle": "LK 2359",
    "hedda": "LK 3142", "jo": "LK 0110", "agnes": "LK 1900", "ottoline": "LK 1040", "ode": "LK 0001",
}
TOWN = ("LK 1386", "LK 2741", "LK 3305", "LK 4918", "LK 5627", "LK 6172", "LK 7450", "LK 8893")
PARKED = 15  # sheets


def parked(k):
    """A number for each model of parked cars, in the order of their sheet."""
    return [f"{('OH', 'OH', 'KE', 'OH', 'LP')[(k + i) % 5]} {1009 + (k * 5 + i) * 2917 % 8990}" for i in range(5)]


def broad(picture, to=512):
    """The same with more columns. Without a graphics card, a width that is no power of two would need another shader, made while one drives."""
    wide = picture.shape[1]
    at = (np.arange(to) + 0.5) * wide / to - 0.5
    left, share = np.floor(at).astype(int), (at % 1)[None, :, None]
    return picture[:, left % wide] * (1 - share) + picture[:, (left + 1) % wide] * share


def main():
    from land_terrain import save_jpeg
    from world_cars import plates

    folder = Path(sys.argv[sys.argv.index("--") + 1])
    folder.mkdir(parents=True, exist_ok=True)
    left, top, wide, tall = PLACES["plate"]
    for name, number in ({f"race_{name}": number for name, number in RIVALS.items()} | CUSTOMERS | {f"town_{k + 1}": number for k, number in enumerate(TOWN)}).items():
        save_jpeg(folder / f"{name}.jpg", broad(np.roll(number_plate(number).p, (top % tall, left % wide), (0, 1))[::-1]), 88)
    for k in range(PARKED):
        save_jpeg(folder / f"parked_{k + 1}.jpg", plates(parked(k)), 88)


if __name__ == "__main__":
    main()
