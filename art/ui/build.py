#!/usr/bin/env python3
"""Makes all pictures of the interface and checks its icons.

  python3 art/ui/build.py     needs rsvg-convert (Debian: librsvg2-bin)

Icons, plates, edges and rings are drawn by the game itself from the .svg files in content/ui, for the exact size on the
screen and into one shared texture; an atlas of our own would only blur them. Pictures are for what has more than one colour.
"""
import pathlib, subprocess, sys

HERE = pathlib.Path(__file__).resolve().parent
UI = HERE.parent.parent / "content" / "ui"

def draw(folder, width):
    for drawing in sorted((HERE / folder).glob("*.svg")):
        picture = UI / folder / f"{drawing.stem}.png"
        picture.parent.mkdir(exist_ok=True)
        subprocess.run(["rsvg-convert", "--width", str(width), "--output", picture, drawing], check=True)

draw("sprites", width=112)  # the tape, twice as fine as the canvas
sys.exit(subprocess.run([sys.executable, HERE / "icons.py"]).returncode)
