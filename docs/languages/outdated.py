#!/usr/bin/env python3
"""Lists texts whose English was changed after somebody had translated them: python3 docs/languages/outdated.py"""
import re
import subprocess
from pathlib import Path

# Up to here somebody has compared all languages. Whoever does it again writes down the newest commit: most changes only polish the English, and nothing has to change elsewhere.
COMPARED = "be5240ef1"

ROOT = Path(__file__).parents[2]
TEXTS = "content/localizations"
ENTRY = re.compile(r'"([\w .:-]+)":\s*"((?:[^"\\]|\\.)*)"')
COMMENT = re.compile(r"^\s*//.*", re.M)


def git(*words):
    return subprocess.run(["git", "-C", ROOT, *words], capture_output=True, text=True, check=True).stdout


def read(blob, known={}):
    if blob not in known:
        known[blob] = dict(ENTRY.findall(COMMENT.sub("", git("cat-file", "blob", blob))))
    return known[blob]


def texts_at(commit):
    found = {}
    for line in git("ls-tree", "-r", commit, TEXTS).splitlines():
        about, path = line.split("\t")
        parts = path.split("/")
        if path.endswith(".jsonc") and len(parts) > 4:
            found.setdefault(parts[3], {}).update(read(about.split()[2]))
    return found


now, changed, before = {}, {}, {}
for step, commit in enumerate([COMPARED, *git("log", "--first-parent", "--reverse", "--format=%h", f"{COMPARED}..", "--", TEXTS).split()]):
    for language, texts in texts_at(commit).items():
        old = now.get(language, {})
        for name, text in texts.items():
            if old.get(name) != text:
                changed[language, name] = step
                if language == "English" and name in old:
                    before[name] = old[name]
        now[language] = texts

for name, old in before.items():
    behind = [language for language in now if name in now[language] and changed[language, name] < changed["English", name]]
    if behind and name in now["English"]:
        print(f"{name}: {old!r} became {now['English'][name]!r}\n    not yet in {', '.join(behind)}")
