"""Makes the typefaces for the player's own words on his car from the packages of their makers, with only the letters he can type.

    npm install @fontsource/rye @fontsource/bungee @fontsource/russo-one @fontsource/lobster @fontsource/pirata-one @fontsource/press-start-2p
    python3 faces.py node_modules

All are under the Open Font License, which lies beside them.
"""
import pathlib
import shutil
import subprocess
import sys

from fontTools.ttLib import TTFont

FONTS = pathlib.Path(__file__).resolve().parent.parent.parent / "content" / "vinyls" / "fonts"
# Whoever changes a typeface may not keep its name, and leaving letters out is a change.
NAMES = {
    "rye": ("poster", "Wood type of an old poster"), "bungee": ("quay", "Tall letters on a quay wall"), "russo-one": ("racer", "The family of a racing number"),
    "lobster": ("signwriter", "The sign painter's brush"), "pirata-one": ("papers", "Broken letters of a ship's papers"), "press-start-2p": ("screen", "The screen in the harbor office"),
}
LETTERS = "U+0020-007E,U+00A1-00FF,U+0100-017F,U+0218-021B,U+2013,U+2014,U+2018-201E,U+2026,U+20AC"


def rename(file, name):
    font = TTFont(file)
    for record in font["name"].names:
        if record.nameID in (1, 3, 4, 6, 16):
            record.string = name.replace(" ", "") if record.nameID == 6 else name
    font.save(file)


def main(packages):
    FONTS.mkdir(parents=True, exist_ok=True)
    for source_name, (name, what) in NAMES.items():
        package = pathlib.Path(packages) / "@fontsource" / source_name
        files = []
        for script, letters in (("latin", LETTERS), ("latin-ext", LETTERS), ("cyrillic", "U+0400-045F,U+0490-0491")):
            source = package / "files" / f"{source_name}-{script}-400-normal.woff"
            if not source.exists():
                continue
            file = FONTS / (f"{name}.ttf" if script == "latin" else f"{name}-{script}.ttf")
            subprocess.run([sys.executable, "-m", "fontTools.subset", source, f"--unicodes={letters}", f"--output-file={file}", "--layout-features=kern,liga", "--no-hinting", "--desubroutinize", "--notdef-outline"], check=True)
            rename(file, f"Kestrum {name.capitalize()}")
            files.append(file.stem)
        shutil.copy(package / "LICENSE", FONTS / f"{name}.license.txt")
        # What a face lacks is written in the letters of the game's titles.
        rows = [f"vinyls/fonts/{f}" for f in files] + [f"ui/fonts/fira-sans-extra-condensed-700{end}" for end in ("", "-cyrillic")]
        (FONTS / f"{name}.jsonc").write_text(f"// {what}.\n" + '{ "Font": [' + ", ".join(f'"{r}"' for r in rows) + "] }\n")


if __name__ == "__main__":
    main(sys.argv[1])
