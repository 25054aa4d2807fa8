"""What the ground of the yard looks like from a person's height: four metres of each surface, lit by the low sun. Needs numpy only."""
import numpy as np

from artkit import cloud
from land_map import smooth

N, METRES = 1024, 4.0
SUN = np.array((-0.85, -0.52))  # whence the light falls, in columns and rows; the first row lies in the north
CLIMB = 0.55  # how steeply: less so than the real sun, or all would be shadow


def wrapped(a, dx, dy):
    return np.roll(a, (round(dy), round(dx)), (0, 1))


def lit(high, strength=1.0):
    """Light on a relief in metres: bright sides, dark sides, and the shadows of what stands out."""
    step = METRES / N
    towards = (high - wrapped(high, -SUN[0] * 1.6, -SUN[1] * 1.6)) / (1.6 * step)  # falls towards the sun
    light = np.clip(1 + 0.34 * strength * towards, 0.55, 1.45)
    shadow = np.zeros_like(high)
    for k in range(1, 13):
        above = wrapped(high, -SUN[0] * k, -SUN[1] * k) - high - CLIMB * k * step
        shadow = np.maximum(shadow, smooth(above, 0, 0.002))
    return light * (1 - 0.38 * strength * shadow)


class Ground:
    """A relief and its colours, on which things can be strewn; what leaves on one side comes in on the other."""

    def __init__(self, colour, seed):
        self.rng = np.random.default_rng(seed)
        self.high = np.zeros((N, N))
        self.colour = np.zeros((N, N, 3)) + colour

    def strew(self, count, small, large, colours, flat=0.55, where=None):
        """Stones: radii in metres, mostly small ones."""
        step = METRES / N
        for _ in range(count):
            r = small * (large / small)**(self.rng.random()**2.2) / step
            x, y = self.rng.uniform(0, N, 2)
            if where is not None and where[int(y), int(x)] < self.rng.random():
                continue
            turn, long = self.rng.uniform(0, np.pi), self.rng.uniform(0.6, 1.0)
            k = int(r + 2)
            rows, columns = np.mgrid[-k:k + 1, -k:k + 1]
            u, v = columns - (x % 1) + 0.5, rows - (y % 1) + 0.5
            a, b = (u * np.cos(turn) + v * np.sin(turn)) / r, (v * np.cos(turn) - u * np.sin(turn)) / (r * long)
            # Broken stones have flat sides.
            out = np.maximum(np.hypot(a, b), 0.86 * np.abs(a + 0.45 * b) + 0.12)
            inside = out < 1
            i, j = (int(y) + rows) % N, (int(x) + columns) % N
            i, j, out = i[inside], j[inside], out[inside]
            self.high[i, j] += r * step * flat * np.sqrt(1 - out**2)
            self.colour[i, j] = colours[self.rng.integers(len(colours))] * np.array(self.rng.uniform(0.8, 1.2))

    def grow(self, count, length, colours, where, rise=0.012):
        """Blades that lie over one another, in tufts."""
        step = METRES / N
        t = np.linspace(0, 1, 26)
        for k in range(count):
            x, y = self.rng.uniform(0, N, 2)
            if where[int(y), int(x)] < self.rng.random():
                continue
            colour = colours[self.rng.integers(len(colours))]
            for _ in range(self.rng.integers(5, 12)):
                turn, bend, long = self.rng.uniform(0, 2 * np.pi), self.rng.normal(0, 0.7), self.rng.uniform(0.4, 1) * length / step
                px, py = x + long * t * np.cos(turn + bend * t), y + long * t * np.sin(turn + bend * t)
                i, j = py.astype(int) % N, px.astype(int) % N
                self.high[i, j] = np.maximum(self.high[i, j], rise * np.sin(np.pi * np.clip(t * 0.8 + 0.15, 0, 1)) + 0.0006 * (k % 7))
                self.colour[i, j] = colour * (0.72 + 0.45 * t[:, None]) * self.rng.uniform(0.85, 1.15)

    def picture(self, strength=1.0):
        a = self.colour * lit(self.high, strength)[..., None]
        return a * 0.5 / a.mean((0, 1))


def grain(power, seed, stretch=1.0):
    return cloud(N, power, seed, stretch) - 0.5


def clay():
    """Plates of some 40 cm with curled rims; where dust has drifted, the cracks are full."""
    y, x = np.mgrid[0:N, 0:N] / N
    u, v = x + 0.05 * grain(1.5, 64), y + 0.05 * grain(1.5, 65)
    count, rng = 9, np.random.default_rng(8)
    seeds = (np.stack(np.meshgrid(np.arange(count), np.arange(count)), -1).reshape(-1, 2) + rng.uniform(0.1, 0.9, (count * count, 2))) / count
    tone, near, next_, who = rng.uniform(-1, 1, len(seeds)), np.full((N, N), 9.0), np.full((N, N), 9.0), np.zeros((N, N), int)
    for k, s in enumerate(seeds):
        r = np.hypot((u - s[0] + 0.5) % 1 - 0.5, (v - s[1] + 0.5) % 1 - 0.5)
        who, next_, near = np.where(r < near, k, who), np.minimum(next_, np.maximum(near, r)), np.minimum(near, r)
    gap = (next_ - near) * METRES / 2  # metres from the crack
    dust = smooth(grain(1.8, 63), 0.02, 0.16)
    open_ = (1 - smooth(gap, 0.004, 0.011 + 0.010 * (grain(1.1, 62) + 0.5))) * (1 - 0.85 * dust)
    g = Ground((1.0, 0.97, 0.93), 3)
    g.high += 0.006 * np.exp(-((gap - 0.026) / 0.020)**2) * (1 - dust) - 0.014 * open_ + 0.010 * grain(1.5, 61) + 0.0035 * grain(0.6, 60)
    g.strew(260, 0.004, 0.016, [np.array(c) for c in ((0.80, 0.74, 0.68), (1.1, 1.07, 1.0), (0.62, 0.58, 0.55))])
    g.colour *= (1 + 0.07 * tone[who] * (1 - dust) + 0.16 * grain(0.9, 66))[..., None]
    g.colour *= 1 - 0.55 * open_[..., None] * np.array((0.9, 1.0, 1.1))
    return g.picture(0.8)


STONES = [np.array(c) for c in ((0.95, 0.90, 0.84), (0.78, 0.75, 0.73), (0.86, 0.72, 0.60), (1.20, 1.16, 1.10), (0.70, 0.67, 0.66))]


def dirt():
    """Trodden earth with grit and stones."""
    g = Ground((1.0, 0.94, 0.88), 4)
    g.high += 0.030 * grain(1.7, 71) + 0.006 * grain(0.9, 72)
    g.colour *= (1 + 0.35 * grain(1.3, 73) + 0.18 * grain(0.4, 74))[..., None]
    where = 0.35 + 0.65 * smooth(grain(1.5, 75), -0.05, 0.15)
    g.strew(9000, 0.003, 0.010, STONES, where=where)
    g.strew(900, 0.008, 0.034, STONES, 0.6, where)
    return g.picture()


def grass():
    """Dry steppe: tufts with bare earth between them."""
    g = Ground((0.98, 0.90, 0.76), 5)
    g.high += 0.020 * grain(1.6, 81) + 0.004 * grain(0.8, 82)
    g.colour *= (1 + 0.30 * grain(1.1, 83) + 0.14 * grain(0.4, 84))[..., None]
    g.strew(900, 0.003, 0.014, STONES)
    where = 0.30 + 0.70 * smooth(grain(1.5, 85), -0.10, 0.10)
    g.grow(7500, 0.13, [np.array(c) for c in ((1.22, 1.13, 0.92), (1.08, 1.00, 0.80), (0.92, 0.90, 0.70), (0.98, 0.87, 0.70), (0.80, 0.80, 0.62))], where, 0.006)
    return g.picture(0.55)


def asphalt():
    g = Ground((1.0, 0.99, 0.98), 6)
    g.high += 0.003 * grain(0.5, 92)
    g.strew(26000, 0.005, 0.015, [np.array((k, k * 0.99, k * 0.97)) for k in (0.62, 0.80, 0.95, 1.15, 1.5)], 0.40)
    g.colour *= (1 + 0.20 * grain(1.4, 91) + 0.20 * grain(0.4, 93))[..., None]
    return g.picture(0.7)


def concrete():
    g = Ground((1.0, 0.985, 0.96), 7)
    g.high += 0.0035 * grain(0.7, 95) + 0.004 * grain(1.5, 96)
    g.colour *= (1 + 0.14 * grain(1.4, 97) + 0.08 * grain(0.5, 98) - 0.30 * np.clip(1 - np.abs(grain(1.7, 99)) / 0.004, 0, 1))[..., None]
    # Cast in slabs of two metres, as the roads of it are, or a whole square would look like sand.
    y, x = np.mgrid[0:N, 0:N] / N * 2
    joint = np.minimum(np.abs((x + 0.5) % 1 - 0.5), np.abs((y + 0.5) % 1 - 0.5)) * 2
    g.high -= 0.012 * np.clip(1 - joint / 0.014, 0, 1)
    g.colour *= (1 - 0.45 * np.clip(1 - joint / 0.016, 0, 1))[..., None]
    g.colour *= np.array(((0.95, 1.04), (1.06, 0.97)))[(y % 2).astype(int), (x % 2).astype(int)][..., None]
    g.strew(500, 0.002, 0.006, STONES)
    return g.picture(0.6)


SURFACES = {"asphalt": asphalt, "dirt": dirt, "grass": grass, "concrete": concrete, "sand": clay}
