"""People murmur: each has a few syllables of their own, and the game strings them together while the lips move.

  voices.py                         the syllables of everybody, content/sounds/voices/NAME_3.ogg
  voices.py --say OUT               lines of two people as .wav, put together the way the game does it

A syllable is a throat and a mouth: harmonics of the vocal folds through the resonances of tongue and lips, which are on
their way from a consonant to a vowel. Words are never understood, so every language sounds right.
"""
import json
import multiprocessing
import pathlib
import sys

import numpy as np
from scipy.io import wavfile

from kit import RATE, SOUNDS, curve, db, dice, high, hiss, hump, lay, loudness, low, samples, soft, span, write

# pitch: hertz; tract: 1 is a grown man's, shorter ones sound brighter; pace: 1 is an unhurried talker; breath, creak: 0 to 1;
# swing: semitones by which words stand out; fall: semitones that a sentence sinks.
PEOPLE = {
    "assistant": dict(pitch=108, tract=1.00, pace=0.95, breath=0.10, creak=0.10, swing=1.6, fall=3.0),  # counts
    "npc_ilka": dict(pitch=218, tract=1.17, pace=1.35, breath=0.28, creak=0.00, swing=3.2, fall=5.0),   # one breath
    "npc_hollin": dict(pitch=92, tract=0.95, pace=0.80, breath=0.12, creak=0.45, swing=1.0, fall=5.0),  # gloomy
    "npc_brack": dict(pitch=176, tract=1.08, pace=0.85, breath=0.22, creak=0.10, swing=2.4, fall=4.0),  # pours slowly
    "npc_pell": dict(pitch=98, tract=0.93, pace=0.85, breath=0.16, creak=0.55, swing=2.0, fall=2.5),    # waits
    "npc_timm": dict(pitch=200, tract=1.12, pace=1.05, breath=0.20, creak=0.00, swing=3.0, fall=2.0),   # warm
    "npc_lunt": dict(pitch=188, tract=1.10, pace=1.20, breath=0.14, creak=0.30, swing=4.0, fall=3.0),   # has an idea
    "npc_moll": dict(pitch=165, tract=1.04, pace=0.82, breath=0.18, creak=0.05, swing=1.2, fall=2.0),   # calm
    "rival_tibor": dict(pitch=118, tract=1.02, pace=0.85, breath=0.08, creak=0.05, swing=1.2, fall=3.0), # by the book
    "rival_greta": dict(pitch=205, tract=1.13, pace=1.15, breath=0.16, creak=0.00, swing=2.6, fall=4.0), # it melts
    "rival_jo": dict(pitch=182, tract=1.09, pace=1.10, breath=0.10, creak=0.25, swing=3.4, fall=5.0),    # cross
    "rival_bo": dict(pitch=102, tract=0.97, pace=0.90, breath=0.20, creak=0.10, swing=1.8, fall=2.0),    # makes peace
    "rival_pelle": dict(pitch=128, tract=1.04, pace=1.30, breath=0.24, creak=0.35, swing=3.6, fall=1.5), # awake since Tuesday
    "rival_ode": dict(pitch=150, tract=1.01, pace=0.78, breath=0.22, creak=0.50, swing=1.6, fall=4.0),   # was here first
}

# Resonances in hertz of a man's mouth; murmured, so none of them is wide open.
VOWELS = dict(a=(650, 1180, 2450), e=(460, 1680, 2420), i=(330, 1950, 2600), o=(430, 860, 2350), u=(340, 780, 2250), y=(470, 1330, 2350))
# Where the mouth comes from, how long it takes, and how much is heard of it while it is closed.
CONSONANTS = dict(m=(240, 1000, 2150, 0.070, 0.50), n=(240, 1500, 2400, 0.060, 0.48), b=(220, 760, 2150, 0.035, 0.14),
                  d=(230, 1650, 2550, 0.032, 0.12), g=(230, 1350, 2000, 0.038, 0.12), l=(330, 1150, 2600, 0.050, 0.55),
                  w=(300, 640, 2150, 0.065, 0.50), h=(500, 1300, 2450, 0.045, 0.05))
SYLLABLES = ("ma", "ni", "do", "le", "bu", "wa", "na", "di", "mo", "hy", "gu", "by", "lo", "me")


def mouth(hertz, resonances, widths=(80, 95, 150, 240)):
    """What throat and lips do to each tone: one resonance after the other; those above the last one lift the treble."""
    out = 1 + (hertz / 2100) ** 2
    for f, w in zip(resonances, widths):
        out = out * (f * f + 0j) / (f * f - hertz * hertz + 1j * hertz * w)
    return out


def radio(x):
    """Rivals call across four engines: no chest, all consonants."""
    x = high(x, 450, 1)
    return low(np.tanh(1.6 * (x + 2.6 * high(x, 1200, 1)) / np.abs(x).max()), 3600, 2)


def syllable(name, k):
    """One of its syllables, spoken at its usual pitch with a small fall."""
    who, (onset, vowel) = PEOPLE[name], SYLLABLES[k]
    d = dice(f"voice {name} {k}")
    seconds = 0.05 + 0.17 / who["pace"] ** 0.7
    t = span(seconds)
    *locus, opens, closed = CONSONANTS[onset]
    size = who["tract"] * d.normal(1, 0.012)

    way = np.clip((t - 0.4 * opens) / opens, 0, 1)
    way = way * way * (3 - 2 * way)
    resonances = [size * (a + (b - a) * way) for a, b in zip(locus, VOWELS[vowel])] + [3500 * size * np.ones(len(t))]
    loud = (closed + (1 - closed) * way) * curve([(0, 0), (0.018, 1), (seconds - 0.085, 0.86), (seconds, 0)], seconds)

    pitch = who["pitch"] * curve([(0, 0.985), (0.05, 1.02), (seconds, 0.95)], seconds) * (1 + d.normal(0, 0.004))
    turn = 2 * np.pi * np.cumsum(pitch) / RATE
    creak = who["creak"] * (0.25 + 0.75 * t / seconds)                # every second pulse is weaker: an old gate
    voice = np.zeros(len(t))
    for h in np.arange(1, int(4300 / who["pitch"]) + 1):
        tone = mouth(h * pitch, resonances)
        voice += np.abs(tone) / h ** 0.95 * np.cos(h * turn + np.angle(tone))
        if creak.any() and h < 14:
            half = h - 0.5
            tone = mouth(half * pitch, resonances)
            voice += 0.45 * creak * np.abs(tone) / half ** 0.95 * np.cos(half * turn + np.angle(tone))
    air = hiss(seconds, lambda f: hump(f, 1500 * size, 0.7) + 0.5 * hump(f, 2900 * size, 0.5), d)[:len(t)] * (0.6 + 0.4 * np.cos(turn))
    air *= who["breath"] * (1 + 3.5 * (1 - way) * (onset == "h"))
    x = voice / np.std(voice) * loud + 0.35 * air * np.maximum(loud, 0.3 * (onset == "h") * np.minimum(1, t / 0.02))
    x = low(x, 3300, 2)                                               # nobody hisses
    if name.startswith("rival_"):
        x = radio(x)
    return soft(x * db(-20 - loudness(x)), 0.7)


# ---------------------------------------------------------------- what the game does with them

OPEN, LETTERS_A_SECOND = set("aàáâãäåeiyéèêíouwqóôöúü"), 13


def plan(name, text):
    """A line as (second, syllable, pitch, loudness), and how long it takes; as Lips and Murmur do it."""
    who, at, out, silent = PEOPLE[name], 0.0, [], 0.0
    for i, letter in enumerate(text.lower()):
        if letter in OPEN and (i == 0 or text[i - 1].lower() not in OPEN) and at >= silent:
            word = i
            while word and text[word - 1].isalnum():
                word -= 1
            total = 0
            for c in text[word:i + 1].lower():
                total = (total * 31 + ord(c)) % 2 ** 32
            heavy = i - word < 2 and text[word:word + 4].isalnum() and len(text) >= word + 4
            begins = max(text.rfind(mark, 0, i) for mark in ".!?") + 1
            ends = min([e for e in (text.find(mark, i) for mark in ".!?") if e >= 0], default=len(text))
            share = (i - begins) / max(1, ends - begins)
            tone = who["fall"] * (0.5 - share) + who["swing"] * (heavy + (total % 5 - 2) * 0.15)
            if text[ends:ends + 1] == "?" and share > 0.6:
                tone += 9 * (share - 0.6) / 0.4
            out.append((at, total % len(SYLLABLES), 2 ** (tone / 12), (1 if heavy else 0.75) * (1 - 0.25 * share)))
            silent = at + 0.11
        at += 1 / (LETTERS_A_SECOND * who["pace"]) + (0.35 if letter in ".!?…" else 0.15 if letter in ",;:" else 0)
    return out, at


def say(name, text):
    """Plays a plan as the game's mixer would: one clip after the other, each with its pitch and volume."""
    made = [syllable(name, k) for k in range(len(SYLLABLES))]
    steps, seconds = plan(name, text)
    layers = []
    for i, (at, k, pitch, loud) in enumerate(steps):
        x = made[k]
        x = np.interp(np.arange(0, len(x) - 1, pitch), np.arange(len(x)), x)
        if i + 1 < len(steps):                                       # the next one takes its place
            left = samples(steps[i + 1][0] - at) + 512
            x = x[:left] * np.clip((left - np.arange(len(x[:left]))) / 512, 0, 1)
        layers.append((at, loud, x))
    return lay(*layers, seconds=seconds + 0.1)


PROOF = (("assistant", "Five parts. Then tea."), ("assistant", "I can do five. I have a feeling for five."),
         ("npc_ilka", "Louder, I can still hear the post office."), ("npc_ilka", "Is this for me? My knees say no, your bass says yes."))


def make(job):
    name, k = job
    write(SOUNDS / f"voices/{name}_{k + 1}.ogg", syllable(name, k), 2)


def main(words):
    if words[:1] == ["--say"]:
        out = pathlib.Path(words[1])
        out.mkdir(parents=True, exist_ok=True)
        for i, (name, text) in enumerate(PROOF):
            x = say(name, text)
            wavfile.write(out / f"{name}_{i % 2 + 1}.wav", RATE, (32767 * soft(x)).astype(np.int16))
        return
    with multiprocessing.Pool(4) as pool:
        pool.map(make, [(name, k) for name in PEOPLE for k in range(len(SYLLABLES))])
    for name, who in PEOPLE.items():
        clips = [f"sounds/voices/{name}_{k + 1}" for k in range(len(SYLLABLES))]
        values = dict(syllables=clips, pace=who["pace"], swing=who["swing"], fall=who["fall"], volume=0.6)
        (SOUNDS / f"voices/{name}.jsonc").write_text(json.dumps({"MurmurVoice": values}, indent=2) + "\n")


if __name__ == "__main__":
    main(sys.argv[1:])
