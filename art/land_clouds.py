"""Heaps of cloud with flat bases over the whole sky, lit by the sun: light and cover for each direction. Needs numpy only."""
from concurrent.futures import ThreadPoolExecutor

import numpy as np

from land_map import smooth

BASE, TALL = 1.15, 2.1  # kilometres: where clouds begin, and how high the highest grow
STEPS, TO_SUN = 44, (0.06, 0.14, 0.30, 0.60)


def noise(n, power, seed):
    """Tileable noise in space, mostly from 0 to 1."""
    f = np.fft.fftn(np.random.default_rng(seed).standard_normal((n, n, n)).astype(np.float32))
    k = np.fft.fftfreq(n) * n
    r = np.sqrt(k[:, None, None]**2 + k[None, :, None]**2 + k[None, None, :]**2)
    r[0, 0, 0] = 1
    a = np.fft.ifftn(f / r**power).real
    return (0.5 + (a - a.mean()) / a.std() / 5).astype(np.float32)


def sample(tile, *at):
    """Value between the points of a tile that repeats, for places from 0 to 1."""
    n, total = len(tile), 0.0
    at = [a * n for a in at]
    low = [np.floor(a).astype(np.int32) for a in at]
    part = [(a - i).astype(np.float32) for a, i in zip(at, low)]
    for corner in range(2**len(at)):
        up = [corner >> d & 1 for d in range(len(at))]
        share = 1.0
        for p, u in zip(part, up):
            share = share * (p if u else 1 - p)
        total = total + share * tile[tuple((i + u) % n for i, u in zip(low, up))]
    return total


class Weather:
    def __init__(self, cover, seed):
        from artkit import cloud

        self.cover, self.where, self.heaps = cover, cloud(256, 2.4, seed), cloud(256, 2.1, seed + 1)
        self.rough, self.fine = noise(96, 2.2, seed + 2), noise(96, 1.9, seed + 3)

    def thickness(self, x, y, z):
        """How dense the cloud is at places in kilometres."""
        heap = 0.55 * sample(self.where, x / 22, y / 22) + 0.45 * sample(self.heaps, x / 11, y / 11)
        heap = heap - 0.16 * np.exp(-(x * x + y * y) / 16)  # a lid right overhead would only take the light away
        grows = np.clip((heap - self.cover) / 0.16, 0, 1)
        high = (z - BASE) / (0.20 + (TALL - 0.20) * grows)
        out, some = np.zeros(x.shape, np.float32), np.flatnonzero((grows > 0) & (high > 0) & (high < 1))
        x, y, z, grows, high = (a[some] for a in (x, y, z, grows, high))
        edge = 0.62 * sample(self.rough, x / 2.6, y / 2.6, z / 2.6) + 0.38 * sample(self.fine, x / 0.8, y / 0.8, z / 0.8)
        body = grows**0.5 * np.sqrt(1 - high) * smooth(high, -0.02, 0.07)
        out[some] = np.clip((body - 1.05 * edge + 0.08) * 3.2, 0, 1)
        return out


def clouds(x, y, z, sun, cover=0.56, seed=21):
    """For directions (z up): how much the cloud hides, how bright the sun makes it, and how far away it is."""
    weather, way = Weather(cover, seed), np.stack([a.ravel() for a in (x, y, z)]).astype(np.float32)
    out = np.zeros((3, way.shape[1]), np.float32)
    parts = np.array_split(np.flatnonzero(way[2] > 0.015), 256)
    with ThreadPoolExecutor(4) as workers:
        for part, seen in zip(parts, workers.map(lambda k: march(weather, way[:, parts[k]], np.array(sun, np.float32), k), range(len(parts)))):
            out[:, part] = seen
    return softened(out.reshape(3, *x.shape))


def softened(seen):
    """Without the grain that steps leave which begin anywhere: each point takes part of its neighbours'."""
    hidden, rest = seen[0], seen[1:] * seen[0]
    for axis in (0, 1):
        hidden = (np.roll(hidden, 1, axis) + 1.5 * hidden + np.roll(hidden, -1, axis)) / 3.5
        rest = (np.roll(rest, 1, axis + 1) + 1.5 * rest + np.roll(rest, -1, axis + 1)) / 3.5
    return np.stack([hidden, *rest / np.maximum(hidden, 1e-3)])


def march(weather, way, sun, seed):
    """Steps through the layer of clouds, from the eye outwards."""
    near, step = BASE / way[2], TALL / way[2] / STEPS
    through, glow, far = np.ones_like(near), np.zeros_like(near), np.zeros_like(near)
    start = np.random.default_rng(seed).random(near.size).astype(np.float32)  # so that the steps leave no lines
    for k in range(STEPS):
        live = np.flatnonzero(through > 0.02)
        at = way[:, live] * (near[live] + (k + start[live]) * step[live])
        d = weather.thickness(*at)
        inside = np.flatnonzero(d > 0.01)
        if not inside.size:
            continue
        live, d, at = live[inside], d[inside], at[:, inside]
        shade, last = np.zeros_like(d), 0.0
        for reach in TO_SUN:
            shade += weather.thickness(*(at + sun[:, None] * reach)) * (reach - last)
            last = reach
        lit = 0.86 * (0.72 * np.exp(-9 * shade) + 0.28 * np.exp(-2.2 * shade)) + 0.14 * np.clip((at[2] - BASE) / TALL, 0, 1)
        takes = through[live] * (1 - np.exp(-d * np.minimum(step[live], 0.25) * 13))
        glow[live] += takes * lit
        far[live] += takes * (near[live] + k * step[live])
        through[live] -= takes
    hidden = 1 - through
    return hidden, glow / np.maximum(hidden, 1e-3), far / np.maximum(hidden, 1e-3)
