"""Writes notes down and plays them. Every tune is computed on a circle: echoes of the last bar ring into the first."""
import functools
import re

import numpy as np
from scipy import fft

import instruments
from kit import RATE, db, dice, hiss, hump, loudness, soft, span

LETTERS = dict(c=0, d=2, e=4, f=5, g=7, a=9, b=11)
CHORDS = {"": (0, 4, 7), "m": (0, 3, 7), "add9": (0, 2, 4, 7), "maj7": (0, 4, 7, 11), "maj9": (4, 7, 11, 2), "69": (4, 7, 9, 2), "m7": (0, 3, 7, 10),
          "m9": (3, 7, 10, 2), "m7b5": (0, 3, 6, 10), "7": (0, 4, 7, 10), "7b9": (4, 7, 10, 1), "13": (4, 9, 10, 2), "sus": (0, 5, 7, 10), "13sus": (5, 9, 10, 2)}


def midi(name):
    letter, sign, octave = re.fullmatch(r"([a-g])([#b]?)(-?\d)", name).groups()
    return 12 * (int(octave) + 1) + LETTERS[letter] + {"#": 1, "b": -1, "": 0}[sign]


def chord(name):
    """Root and bass as pitch classes, and the notes above."""
    letter, sign, kind, under = re.fullmatch(r"([A-G])([#b]?)([^/]*)(?:/([A-G][#b]?))?", name).groups()
    root = midi(letter.lower() + sign + "0") % 12
    return root, midi(under.lower() + "0") % 12 if under else root, [(root + i) % 12 for i in CHORDS[kind]]


def changes(text, meter=4):
    """'Fmaj9 | Em7b5 A7b9' as (beat, beats, chord); the chords of a bar share it."""
    out = []
    for i, one in enumerate(text.split("|")):
        names = one.split()
        out += [(meter * i + meter * j / len(names), meter / len(names), chord(n)) for j, n in enumerate(names)]
    return out


class Tune:
    def __init__(self, name, bpm, bars, swing=0.5, unit=1.0, loose=0.006, meter=4):
        self.name, self.bars, self.swing, self.unit, self.loose, self.meter = name, bars, swing, unit, loose, meter
        self.n = fft.next_fast_len(int(round(bars * meter * 60 / bpm * RATE)), real=True)
        self.beat = self.n / (meter * bars)
        self.notes, self.hand, self.d = {}, None, dice(name)

    # ------------------------------------------------ writing notes

    def add(self, channel, beat, beats, note, loud):
        self.notes.setdefault(channel, []).append((beat, beats, note, loud))

    def line(self, channel, bar, text, loud=0.75, shift=0, legato=0.95):
        """'c5:1.5 r:.5 e5+g5:2 | ...'; every bar must add up."""
        for i, one in enumerate(text.split("|")):
            at = 0.0
            for token in one.split():
                names, beats = token.split(":")
                accent = 1.0 + (0.07 if at % 2 == 0 else 0) + 0.05 * np.sin((self.meter * i + at) / 16 * np.pi)
                if names != "r":
                    for n in names.split("+"):
                        self.add(channel, self.meter * (bar + i) + at, float(beats) * legato, midi(n) + shift, loud * accent)
                at += float(beats)
            assert abs(at - self.meter) < 1e-6, f"{self.name}: bar '{one.strip()}' has {at} beats"

    def voicing(self, classes, lowest=53, highest=74):
        """The inversion that moves the hands least."""
        choices = [[]]
        for c in classes:
            choices = [v + [n] for v in choices for n in range(lowest, highest + 1) if n % 12 == c]
        def effort(v):
            v = sorted(v)
            tight = sum(6 for a, b in zip(v, v[1:]) if b - a < 2 or (b < 59 and b - a < 3)) + 0.3 * max(0, v[-1] - v[0] - 14)
            if not self.hand:
                return tight + abs(np.mean(v) - 63)
            near = sum(min(abs(n - h) for h in self.hand) for n in v) + abs(v[-1] - self.hand[-1])
            return near + tight + 0.25 * abs(np.mean(v) - 63)
        self.hand = sorted(min(choices, key=effort))
        return self.hand

    def comp(self, channel, bar, text, rhythm, loud=0.6, lowest=53, highest=74):
        """Chords in one of several rhythms, (beat, beats, loudness) each; they alternate."""
        for i, (at, beats, (_, _, classes)) in enumerate(changes(text, self.meter)):
            hand = self.voicing(classes, lowest, highest)
            hits = rhythm[(bar + i) % len(rhythm)]
            for start, length, accent in hits:
                if start < beats - 0.01:
                    for j, n in enumerate(hand):
                        self.add(channel, self.meter * bar + at + start + 0.006 * j, min(length, beats - start), n, loud * accent * (1 + 0.05 * j))

    def low(self, channel, bar, text, style, loud=0.8, lowest=31):
        """Bass: 'two' beats in a bar, 'walk', 'bossa', 'drive' in eighths, or 'long'."""
        row = changes(text)
        for i, (at, beats, (root, under, classes)) in enumerate(row):
            r = lowest + (under - lowest) % 12
            ahead = lowest + (row[(i + 1) % len(row)][2][1] - lowest) % 12
            above = 6 if (root + 6) % 12 in classes and (root + 7) % 12 not in classes else 7
            fifth = r + above if r + above <= lowest + 14 else r + above - 12
            lead_in = ahead + (1 if r > ahead else -1)
            third = next((r + c for c in (3, 4) if (root + c) % 12 in classes), r + 7) if under == root else r
            if style == "two":
                steps = [(0, 1.4, r, 1), (1.5, 0.4, r, 0.6), (2, 1.3, fifth, 0.85), (3.5, 0.45, lead_in, 0.7)] if beats == 4 else [(0, 1.4, r, 1), (1.5, 0.45, lead_in, 0.7)]
            elif style == "walk":
                steps = [(0, 0.95, r, 1), (1, 0.95, third, 0.85), (2, 0.95, fifth, 0.9), (3, 0.9, lead_in, 0.85)] if beats == 4 else [(0, 0.95, r, 1), (1, 0.9, lead_in, 0.85)]
            elif style == "bossa":
                steps = [(0, 1.35, r, 1), (1.5, 0.45, fifth, 0.7), (2, 1.35, fifth, 0.9), (3.5, 0.45, ahead if i % 2 else r, 0.7)]
                steps = steps[:4 if beats == 4 else 2]
            elif style == "drive":
                steps = [(k / 2, 0.42, r + (12 if k in (3, 6) else 0), 1 if k % 2 == 0 else 0.72) for k in range(int(2 * beats))]
                steps[-1] = (steps[-1][0], 0.42, lead_in if beats == 4 else r, 0.75)
            else:
                steps = [(0, beats * 0.96, r, 0.9)]
            for start, length, note, accent in steps:
                self.add(channel, 4 * bar + at + start, length, note, loud * accent)

    def drum(self, channel, bar, bars, pattern, loud=1.0, fill=None, kind=0, length=0.25):
        """Four steps a beat, 1 to 9 for loudness; the last bar can be a fill. Patterns after '|' take turns."""
        rows = pattern.split("|")
        for i in range(bars):
            steps = fill if fill and i == bars - 1 else rows[i % len(rows)]
            for k, c in enumerate(steps.strip()):
                if c != "-":
                    note = kind if not callable(kind) else kind(k, i)
                    self.add(channel, self.meter * (bar + i) + k / 4, length, note, loud * int(c) / 9)

    # ------------------------------------------------ playing them

    def when(self, beat):
        """Swing: the second half of each unit comes late."""
        whole, part = divmod(beat / self.unit, 1)
        part = part * 2 * self.swing if part < 0.5 else self.swing + (part - 0.5) * 2 * (1 - self.swing)
        return (whole + part) * self.unit * self.beat

    def play(self, channel, instrument, pan=0.0, tight=False, late=0.0):
        out, d = np.zeros((self.n, 2), np.float32), dice(f"{self.name} {channel}")
        sound = functools.lru_cache(None)(getattr(instruments, instrument))
        for beat, beats, note, loud in sorted(self.notes[channel]):
            if isinstance(note, float) or instrument in ("brush", "swish", "snare", "clap", "shaker"):
                note = int(d.integers(5))                                # no stroke is like the last one
            loud = float(np.clip(loud * d.normal(1, 0.03 if tight else 0.06), 0.05, 1))
            step = max(0.125, round(loud * 8) / 8)
            x = sound(note, round(max(0.06, beats * self.beat / RATE), 2), step) * (loud / step)
            at = int(self.when(beat) + RATE * (late + d.normal(0, self.loose * (0.25 if tight else 1))))
            x = x[:, None] * np.sqrt([(1 - pan) / 2, (1 + pan) / 2]) * 1.414 if x.ndim == 1 else x
            where = (at + np.arange(len(x))) % self.n
            if len(x) < self.n:
                out[where] += x
        return out

    def spectrum(self, x, gain):
        """Equaliser without phase shift, on the circle."""
        hertz = fft.rfftfreq(self.n, 1 / RATE)[:, None]
        return fft.irfft(fft.rfft(x, axis=0) * gain(np.maximum(hertz, 1)).astype(np.float32), self.n, axis=0)

    def echo(self, x, beats, keep=0.45, times=6):
        out, delay = np.zeros_like(x), int(beats * self.beat)
        for i in range(1, times + 1):
            out += keep ** i * np.roll(x if i % 2 else x[:, ::-1], i * delay, axis=0)
        return self.spectrum(out, lambda f: f / (f + 250) / (1 + (f / 3800) ** 2))

    def hall(self, x, seconds):
        d, t = dice("hall"), span(seconds * 1.2)
        answer = np.zeros((self.n, 2), np.float32)
        for side in (0, 1):
            tail = sum(hiss(len(t) / RATE, lambda f, c=c: hump(f, c, 0.6), d)[:len(t)] * 10 ** (-3 * t / (seconds * life)) * g
                       for c, life, g in ((220, 1.0, 0.7), (650, 1.0, 1.0), (1900, 0.8, 0.9), (5200, 0.5, 0.55)))
            first = np.zeros(len(t))
            for _ in range(14):
                first[int(d.uniform(0.008, 0.07) * RATE)] += d.choice((-1, 1)) * d.uniform(3, 9)
            answer[:len(t), side] = tail * np.minimum(1, t / 0.02) + first
        answer /= np.sqrt((answer ** 2).sum(axis=0))
        return fft.irfft(fft.rfft(x, axis=0) * fft.rfft(answer, axis=0), self.n, axis=0)

    def chorus(self, x, depth=0.0022, hertz=0.6):
        """Two slowly bending copies, one on each side."""
        turns = max(1, round(hertz * self.n / RATE))
        out, i = x * 0.75, np.arange(self.n)
        for side in (0, 1):
            delay = RATE * (0.011 + depth * np.sin(2 * np.pi * (turns * i / self.n + side / 2)))
            at = (i - delay) % self.n
            whole = at.astype(int)
            mono = x.mean(axis=1)
            out[:, side] += 0.6 * (mono[whole] * (1 - at % 1) + mono[(whole + 1) % self.n] * (at % 1))
        return out

    def duck(self, x, channel, depth, seconds=0.16):
        gain = np.zeros(self.n)
        t = span(seconds * 5)
        dip = np.exp(-t / seconds) * np.minimum(1, t / 0.006)
        for beat, _, _, loud in self.notes[channel]:
            where = (int(self.when(beat)) + np.arange(len(t))) % self.n
            gain[where] = np.maximum(gain[where], dip * min(1, loud * 1.1))
        return x * (1 - depth * gain)[:, None]

    def mix(self, channels, hall=1.6, target=-13.5, shape=None):
        """
        channels: name -> dict(play, loud, room, echo, pan, chorus, duck ...); loud is what the ear gets, in decibels.
        Whoever is a guest comes and goes in the game: two more channels, which together with the others sound as one.
        """
        layers = [self.layer({name: c for name, c in channels.items() if name in self.notes and c.get("guest", False) == guest}, hall) for guest in (False, True)]
        # Mastering: bass in the middle, a little air, a slow hand on the volume, rounded peaks. All layers get what their sum asks for.
        shape = shape or (lambda f: f ** 2 / (f ** 2 + 28 ** 2) * (1 + 0.20 * hump(f, 11000, 1.0) + 0.40 * hump(f, 3000, 1.0) - 0.12 * hump(f, 320, 0.7)))
        layers = [self.spectrum(self.narrow(x), shape) for x in layers if x.any()]
        total = sum(layers)
        power = self.spectrum((total ** 2).mean(axis=1, keepdims=True), lambda f: np.exp(-0.5 * (f / 2.5) ** 2))
        level = np.sqrt(np.maximum(power, 1e-9))
        gain = np.minimum(1, np.median(level) * 1.1 / level) ** 0.4 * np.ones_like(total)
        for _ in range(2):
            gain *= db(target - loudness(total * gain, 3.0))
            loud = np.where(np.abs(total * gain) > 1e-6, total * gain, 1)
            gain *= soft(loud, 0.87) / loud
        return np.concatenate([x * gain for x in layers], axis=1)

    def layer(self, channels, hall):
        total, room, echoes = (np.zeros((self.n, 2), np.float32) for _ in range(3))
        for name, c in channels.items():
            x = self.play(name, c["play"], c.get("pan", 0), c.get("tight", False), c.get("late", 0))
            if c.get("chorus"):
                x = self.chorus(x)
            if c.get("sway"):
                turns = round(c["sway"] * self.n / RATE)
                lfo = 0.35 * np.sin(2 * np.pi * turns * np.arange(self.n) / self.n)
                x = x * np.stack([1 + lfo, 1 - lfo], axis=1)
            if "cut" in c:
                x = self.spectrum(x, lambda f: f ** 2 / (f ** 2 + c["cut"] ** 2))
            if "duck" in c:
                x = self.duck(x, *c["duck"])
            x = x * db(c["loud"] - loudness(x, 3.0))
            total += x
            if c.get("room"):
                room += c["room"] * x
            if c.get("echo"):
                echoes += c["echo"] * x
        if echoes.any():
            echoes = self.echo(echoes, 0.75)
            total += echoes
            room += 0.4 * echoes
        return total + self.spectrum(self.hall(room, hall), lambda f: f ** 2 / (f ** 2 + 180 ** 2)) if room.any() else total

    def narrow(self, x):
        side = self.spectrum((x[:, :1] - x[:, 1:]) / 2, lambda f: f ** 2 / (f ** 2 + 140 ** 2))
        middle = x.mean(axis=1, keepdims=True)
        return np.concatenate([middle + side, middle - side], axis=1)
