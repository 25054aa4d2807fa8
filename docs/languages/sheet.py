#!/usr/bin/env python3
"""Texts as a sheet for translators who do not write JSON, and back again.

python3 docs/languages/sheet.py write German german.tsv            all texts: id, English, German, with tabs between
python3 docs/languages/sheet.py write German german.tsv --missing  only what still stands there in English
python3 docs/languages/sheet.py read German german.tsv             takes the third column over
"""
import json
import re
import sys
import unicodedata
from pathlib import Path

TEXTS = Path(__file__).parents[2] / "content/localizations"
ENTRY = re.compile(r'("([\w .:-]+)":\s*)("(?:[^"\\]|\\.)*")')
PLACE = re.compile(r"<\w+>")


def files(language):
    return sorted(TEXTS.glob(f"*/{language}/*.jsonc"))


def texts(file):
    return {name: json.loads(text) for _, name, text in ENTRY.findall(file.read_text())} if file.exists() else {}


def quoted(text):
    """What cannot be seen is written as a number."""
    return "".join(f"\\u{ord(sign):04x}" if unicodedata.category(sign) in ("Cf", "Zs") and sign != " " else sign for sign in json.dumps(text, ensure_ascii=False))


def beside(file, language):
    return file.parents[1] / language / file.name


def write(language, sheet, missing):
    rows = []
    for file in files("English"):
        known = texts(beside(file, language))
        rows += [(name, text, known.get(name, "")) for name, text in texts(file).items() if not missing or name not in known]
    Path(sheet).write_text("".join("\t".join(quoted(cell)[1:-1] for cell in row) + "\n" for row in rows))
    print(f"{len(rows)} texts")


def read(language, sheet):
    new = {}
    for row in Path(sheet).read_text(encoding="utf-8-sig").splitlines():
        name, english, text = (row.split("\t") + ["", ""])[:3]
        if not text.strip():
            continue
        if sorted(PLACE.findall(english)) != sorted(PLACE.findall(text)):
            print(f"{name}: left as it was, '{text}' lacks or adds one of {PLACE.findall(english)}")
            continue
        new[name] = json.loads(f'"{text}"')
    changed = 0
    for file in files("English"):
        target, names = beside(file, language), texts(file)
        old = target.read_text() if target.exists() else '{\n  "LocalizationPreset": {\n  }\n}\n'
        now = ENTRY.sub(lambda entry: entry[1] + quoted(new[entry[2]]) if entry[2] in names and new.get(entry[2], json.loads(entry[3])) != json.loads(entry[3]) else entry[0], old)
        for name in [name for name in names if name in new and name not in texts(target)]:
            body, end = re.fullmatch(r"(.*?)(\s*\}\s*\}\s*)", now, re.S).groups()
            now = f'{body}{"" if body.endswith("{") else ","}\n    "{name}": {quoted(new[name])}{end}'
        if now != old:
            target.parent.mkdir(parents=True, exist_ok=True)
            target.write_text(now)
            changed += 1
    print(f"{changed} files changed")


match sys.argv[1:]:
    case ["write", language, sheet, *rest]: write(language, sheet, "--missing" in rest)
    case ["read", language, sheet]: read(language, sheet)
    case _: sys.exit(__doc__)
