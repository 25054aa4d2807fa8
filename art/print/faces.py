"""Makes the typefaces for the player's own words on his car from the packages of their makers, with only the letters he can type.

    npm install $(python3 faces.py)
    python3 faces.py node_modules

All are under the Open Font License, which lies beside them. Few typefaces know more than one or two alphabets, so relatives with
the same character lend theirs. Nobody draws small squares for Korean and Hindi: "pixels" makes them from plain letters.
"""
import pathlib
import shutil
import subprocess
import sys
import tempfile

from fontTools.merge import Merger
from fontTools.ttLib import TTFont

from pixels import into_pixels

FONTS = pathlib.Path(__file__).resolve().parent.parent.parent / "content" / "vinyls" / "fonts"
# Whoever changes a typeface may not keep its name, and leaving letters out is a change.
NAMES = {
    "rye": ("poster", "Wood type of an old poster"), "bungee": ("quay", "Tall letters on a quay wall"), "russo-one": ("racer", "The family of a racing number"),
    "lobster": ("signwriter", "The sign painter's brush"), "pirata-one": ("papers", "Broken letters of a ship's papers"), "press-start-2p": ("screen", "The screen in the harbor office"),
}
LETTERS = "U+0020-007E,U+00A1-00FF,U+0100-017F,U+0218-021B,U+2013,U+2014,U+2018-201E,U+2026,U+20AC"


CYRILLIC, HANGUL = "U+0400-045F,U+0490-0491", "U+3131-3163," + ",".join(f"U+{ord(sign):X}" for sign in (
    bytes((row, cell)).decode("euc-kr") for row in range(0xB0, 0xC9) for cell in range(0xA1, 0xFF)))  # the 2,350 in use
DEVANAGARI, ARABIC = "U+0900-097F,U+200C-200D,U+25CC", "U+0600-06FF,U+200C-200F"
VIETNAMESE = "U+0020-007E,U+00A1-00FF,U+0102-0103,U+0110-0111,U+0128-0129,U+0168-0169,U+01A0-01A1,U+01AF-01B0,U+0300-0323,U+1EA0-1EF9"
LATIN = ("latin", "latin-ext", "vietnamese")

# Who lends an alphabet: package, weight, its parts, which letters.
LENT = {
    "signwriter": {
        "vietnamese": ("lobster", 400, LATIN, VIETNAMESE), "korean": ("nanum-brush-script", 400, ("korean",), HANGUL),
        "devanagari": ("kalam", 700, ("devanagari",), DEVANAGARI), "arabic": ("noto-nastaliq-urdu", 700, ("arabic",), ARABIC),
    },
    "quay": {
        "vietnamese": ("bungee", 400, LATIN, VIETNAMESE), "cyrillic": ("rubik-mono-one", 400, ("cyrillic",), CYRILLIC), "korean": ("black-han-sans", 400, ("korean",), HANGUL),
        "devanagari": ("teko", 700, ("devanagari",), DEVANAGARI), "arabic": ("noto-kufi-arabic", 900, ("arabic",), ARABIC),
    },
    "poster": {
        "vietnamese": ("alfa-slab-one", 400, LATIN, VIETNAMESE), "cyrillic": ("playfair-display", 900, ("cyrillic",), CYRILLIC), "korean": ("nanum-myeongjo", 800, ("korean",), HANGUL),
        "devanagari": ("martel", 900, ("devanagari",), DEVANAGARI), "arabic": ("lalezar", 400, ("arabic",), ARABIC),
    },
    "racer": {
        "vietnamese": ("saira", 800, LATIN, VIETNAMESE), "korean": ("gugi", 400, ("korean",), HANGUL),
        "devanagari": ("rajdhani", 700, ("devanagari",), DEVANAGARI), "arabic": ("changa", 800, ("arabic",), ARABIC),
    },
    "screen": {
        "vietnamese": ("handjet", 800, LATIN, VIETNAMESE), "korean": ("noto-sans-kr", 500, ("korean",), HANGUL),
        "devanagari": ("noto-sans-devanagari", 600, ("devanagari",), DEVANAGARI), "arabic": ("handjet", 800, ("arabic",), ARABIC),
    },
    "papers": {
        "vietnamese": ("grenze-gotisch", 900, LATIN, VIETNAMESE), "cyrillic": ("ruslan-display", 400, ("cyrillic",), CYRILLIC), "korean": ("gowun-batang", 700, ("korean",), HANGUL),
        "devanagari": ("inknut-antiqua", 900, ("devanagari",), DEVANAGARI), "arabic": ("aref-ruqaa", 700, ("arabic",), ARABIC),
    },
}
SQUARES = {"screen-korean": 15, "screen-devanagari": 18}  # in the height of a letter
SMALL = {"signwriter-korean": 1.4, "papers-arabic": 1.25, "poster-arabic": 1.2, "screen-arabic": 1.5, "screen-vietnamese": 1.3}  # beside their relatives


def rename(file, name):
    font = TTFont(file)
    font["head"].unitsPerEm = round(font["head"].unitsPerEm / SMALL.get(file.stem, 1))
    for record in font["name"].names:
        if record.nameID in (1, 3, 4, 6, 16):
            record.string = name.replace(" ", "") if record.nameID == 6 else name
    font.save(file)


def subset(source, letters, file, features):
    subprocess.run([sys.executable, "-m", "fontTools.subset", source, f"--unicodes={letters}", f"--output-file={file}", f"--layout-features={features}", "--no-hinting", "--desubroutinize", "--notdef-outline"], check=True)


def lend(packages, name, script, lender, weight, parts, letters):
    file = FONTS / f"{name}-{script}.ttf"
    with tempfile.TemporaryDirectory() as folder:
        pieces = []
        for part in parts:
            source = packages / lender / "files" / f"{lender}-{part}-{weight}-normal.woff"
            if source.exists():
                pieces.append(f"{folder}/{part}.ttf")
                # Pieces of one alphabet have no common rules that could be joined.
                subset(source, letters, pieces[-1], "" if len(parts) > 1 else "*")
        if len(pieces) > 1:
            Merger().merge(pieces).save(file)
        else:
            shutil.copy(pieces[0], file)
    if squares := SQUARES.get(file.stem):
        into_pixels(file, squares)
    rename(file, f"Kestrum {name.capitalize()} {script.capitalize()}")
    return file.stem


def main(packages):
    FONTS.mkdir(parents=True, exist_ok=True)
    packages = pathlib.Path(packages) / "@fontsource"
    for source_name, (name, what) in NAMES.items():
        package = packages / source_name
        files = []
        for script, letters in (("latin", LETTERS), ("latin-ext", LETTERS), ("cyrillic", CYRILLIC)):
            source = package / "files" / f"{source_name}-{script}-400-normal.woff"
            if not source.exists():
                continue
            file = FONTS / (f"{name}.ttf" if script == "latin" else f"{name}-{script}.ttf")
            subset(source, letters, file, "kern,liga")
            rename(file, f"Kestrum {name.capitalize()}")
            files.append(file.stem)
        shutil.copy(package / "LICENSE", FONTS / f"{name}.license.txt")
        files += [lend(packages, name, script, *lent) for script, lent in LENT[name].items()]
        # What a face lacks is written in the letters of the game's titles.
        rows = [f"vinyls/fonts/{f}" for f in files] + [f"ui/fonts/{f}" for f in ("fira-sans-extra-condensed-700", "fira-sans-extra-condensed-700-cyrillic", "noto-sans-korean-bold")]
        (FONTS / f"{name}.jsonc").write_text(f"// {what}.\n" + '{\n  "Font": {\n    "keepsWords": true,\n    "files": [\n      ' + ",\n      ".join(f'"{r}"' for r in rows) + "\n    ]\n  }\n}\n")

    lenders = sorted({lent[0] for all_lent in LENT.values() for lent in all_lent.values()} - NAMES.keys())
    texts = [(packages / lender / "LICENSE").read_text(errors="replace") for lender in lenders]
    owners = [text[: text.index("This Font Software is licensed")].strip() for text in texts]
    rest = texts[0][texts[0].index("This Font Software is licensed"):]
    (FONTS / "lent.license.txt").write_text("".join(f"{lender}: {owner}\n\n" for lender, owner in zip(lenders, owners)) + rest)


if __name__ == "__main__":
    if len(sys.argv) > 1:
        main(sys.argv[1])
    else:
        print(*sorted({f"@fontsource/{lent[0]}" for all_lent in LENT.values() for lent in all_lent.values()} | {f"@fontsource/{name}" for name in NAMES}))
