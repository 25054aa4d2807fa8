"""Builds the boards of the test ground, which tell what is where: drive_signs.glb and its picture. Needs numpy and Pillow.

    python3 drive_signs.py ../content/models

An unturned board is read by who drives north.
"""
import sys
from pathlib import Path

from PIL import Image, ImageDraw, ImageFont

from drive_pad import Mesh, write

FONT = str(Path(__file__).resolve().parent.parent / "content" / "ui" / "fonts" / "fira-sans-extra-condensed-700.ttf")
ENAMEL, CHALK, YELLOW, INK = (16, 37, 38), (251, 245, 230), (255, 194, 51), (27, 26, 20)

# Words on boards of 3 metres, figures on small ones.
STATIONS = ("ASPHALT", "CONCRETE", "DIRT", "GRASS", "SAND", "SNOW", "SLALOM", "RAMPS, KERBS", "SKID PAN", "SLOPE 20°", "◀ SLALOM, RAMPS", "SURFACES, SLOPE ▶")
FIGURES = ("7°", "12°", "5 cm", "8 cm", "12 cm", "15 cm", "100 m", "200 m", "300 m", "400 m", "500 m", "1000 m", "1500 m", "2000 m")
CELL, ACROSS = (336, 84), 3  # pixels; figures share a cell by two
SIZE = (1008, 588)


def places():
    """Each text with its rectangle in the picture."""
    for i, word in enumerate(STATIONS):
        x, y = i % ACROSS * CELL[0], i // ACROSS * CELL[1]
        yield word, (x, y, x + CELL[0], y + CELL[1])
    for i, word in enumerate(FIGURES):
        x, y = i % 6 * CELL[0] // 2, (4 + i // 6) * CELL[1]
        yield word, (x, y, x + CELL[0] // 2, y + CELL[1])


def paint():
    sheet = Image.new("RGB", SIZE, ENAMEL)
    pen = ImageDraw.Draw(sheet)
    for word, (x0, y0, x1, y1) in places():
        back, ink = (YELLOW, INK) if word in FIGURES else (ENAMEL, CHALK)
        pen.rectangle((x0, y0, x1 - 1, y1 - 1), back)
        pen.rectangle((x0 + 4, y0 + 4, x1 - 5, y1 - 5), None, ink, 2)
        arrow = "◀" if "◀" in word else "▶" if "▶" in word else ""
        text = word.replace(arrow, "").strip() if arrow else word
        size = 60
        while pen.textlength(text, ImageFont.truetype(FONT, size)) > x1 - x0 - (84 if arrow else 28):
            size -= 1
        shift = {"◀": 26, "▶": -26, "": 0}[arrow]
        pen.text(((x0 + x1) / 2 + shift, (y0 + y1) / 2), text, ink, ImageFont.truetype(FONT, size), "mm")
        if arrow:
            tip, way = (x0 + 20, 1) if arrow == "◀" else (x1 - 20, -1)
            middle = (y0 + y1) / 2
            pen.polygon([(tip, middle), (tip + way * 30, middle - 20), (tip + way * 30, middle + 20)], YELLOW)
    return sheet.quantize(24)


def board(place, width, height, above):
    mesh = Mesh()
    low, high = above, above + height
    for x in (-width * 0.36, width * 0.36):
        mesh.box("pad planks", x - 0.05, x + 0.05, 0, high - 0.05, 0.03, 0.12)
        mesh.box("pad planks", x - 0.06, x + 0.06, 0, 0.06, -0.35, 0.35)
    mesh.box("pad planks", -width / 2 - 0.03, width / 2 + 0.03, low - 0.03, high + 0.03, -0.02, 0.03)
    x0, y0, x1, y1 = place
    u0, u1, v0, v1 = x0 / SIZE[0], x1 / SIZE[0], y0 / SIZE[1], y1 / SIZE[1]
    mesh.quad("pad signs", [(-width / 2, low, -0.03), (-width / 2, high, -0.03), (width / 2, high, -0.03), (width / 2, low, -0.03)], (0, 0, -1))
    mesh.parts["pad signs"][2][-4:] = [(u0, v1), (u0, v0), (u1, v0), (u1, v1)]
    return mesh


if __name__ == "__main__":
    folder = Path(sys.argv[1])
    paint().save(folder / "drive_signs.png", optimize=True)
    sizes = {True: (3.0, 0.75, 1.25), False: (1.1, 0.55, 0.5)}
    names = {"◀ SLALOM, RAMPS": "to the left", "SURFACES, SLOPE ▶": "to the right", "RAMPS, KERBS": "ramps", "SLOPE 20°": "slope"}
    write(folder / "drive_signs.glb", [(names.get(word, word.lower()), board(place, *sizes[word in STATIONS]), None) for word, place in places()], [])
