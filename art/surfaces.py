"""What roads, walls and boulders look like from the driver's seat, each with its relief.

    blender -b -P surfaces.py -- folder

Writes road_<surface>.jpg, boulder.jpg and their .relief.jpg; walls only get a relief, their pictures lie in the models.
Files in content/materials lay all that over the models' own materials.
"""
import os
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
from artkit import cloud  # noqa: E402
from land_kit import drawn  # noqa: E402
from land_map import smooth  # noqa: E402
from land_terrain import save_jpeg  # noqa: E402

TAR = np.array((0.105, 0.105, 0.115))
PAINT = np.array((0.90, 0.88, 0.82))
ROWS_IN_ONE = 4


def relief(high, metres):
    """Directions of a surface from its heights in metres; the picture covers so much across and along."""
    h, w = high.shape
    x = (np.roll(high, -1, 1) - np.roll(high, 1, 1)) / (2 * metres[0] / w)
    y = (np.roll(high, -1, 0) - np.roll(high, 1, 0)) / (2 * metres[1] / h)
    n = np.dstack([-x, -y, np.ones_like(high)])
    return n / np.linalg.norm(n, axis=2, keepdims=True) * 0.5 + 0.5


class Street:
    """A piece of asphalt on which people have worked: colours and heights, that begin anew at the far end."""

    def __init__(self, pixels, metres, tone, seed):
        (w, h), (self.wide, self.long) = pixels, metres
        self.metres = metres
        n = max(w, h)
        self.fine, self.mid, self.big = (cloud(n, p, seed + k)[:h, :w] for k, p in enumerate((0.15, 1.1, 1.8)))
        self.wander = cloud(n, 1.55, seed + 3)[:h, :w]
        y, x = np.mgrid[0:h, 0:w]
        self.x, self.y = (x + 0.5) / w * self.wide - self.wide / 2, (y + 0.5) / h * self.long
        a = tone * (1 + 0.90 * (self.fine - 0.5) + 0.30 * (self.mid - 0.5) + 0.20 * (self.big - 0.5))
        self.a = a[..., None] * np.array((1.0, 1.0, 1.03))
        self.high = 0.006 * (self.fine - 0.5) + 0.010 * (self.mid - 0.5)

    def mix(self, share, colour, high=0.0):
        self.a = self.a * (1 - share[..., None]) + colour * share[..., None]
        self.high = self.high + high * share

    def tracks(self, lanes, half=0.76):
        """Where tyres run it is smooth and dark, between them oil drips."""
        for lane in lanes:
            for track in (-half, half):
                k = np.exp(-((self.x - lane - track + 0.25 * (self.wander - 0.5)) / 0.25)**2)
                self.a *= (1 - 0.24 * k)[..., None]
                self.high -= 0.004 * k
            self.a *= (1 - 0.20 * np.exp(-((self.x - lane) / 0.22)**2) * (0.3 + 1.2 * self.mid))[..., None]

    def cracks(self, share=0.5):
        """Open ones, and those that somebody has filled with tar."""
        line = np.abs(self.wander - 0.5)
        self.mix(np.clip(1 - line / 0.004, 0, 1) * smooth(self.big, share - 0.02, share + 0.02) * 0.75, TAR * 0.6, -0.010)
        line = np.abs(np.roll(self.wander, self.wander.shape[0] // 3, 0)[:, ::-1] - 0.47)
        self.mix(np.clip((0.0085 - line) / 0.003, 0, 1) * smooth(self.mid + self.big, 0.86, 0.92) * 0.9, TAR, 0.004)

    def patch(self, x0, y0, wide, long, tone, tar=0.85):
        """Dug up and filled again, with a seam of tar round it."""
        rim = np.maximum(np.abs(self.x - x0 - wide / 2) - wide / 2, np.abs(self.y - y0 - long / 2) - long / 2) + 0.03 * (self.mid - 0.5)
        inside = np.clip(-rim / 0.02, 0, 1)
        self.a *= (1 + 0.6 * (tone - 1) * inside)[..., None]
        self.high += 0.004 * inside
        self.mix(np.exp(-(rim / 0.036)**2) * tar, TAR, 0.003)

    def seam(self, y0, side):
        """Where one day's work on one lane ended. A straight line from edge to edge would look like the end of the picture."""
        off = np.abs(self.y - y0 + 1.1 * (self.wander - 0.5) + 0.06 * (self.mid - 0.5))
        worn = smooth(self.mid + 0.5 * self.big, 0.62, 0.80) * smooth(side * self.x, 0.05, 0.12)
        self.mix(np.exp(-(off / 0.030)**2) * 0.8 * worn, TAR, 0.004)

    def cover(self, x0, y0, r=0.34):
        far = np.hypot(self.x - x0, self.y - y0)
        bumps = ((np.sin((self.x - x0) * 50) > 0) ^ (np.sin((self.y - y0) * 50) > 0)) * 1.0
        inside = np.clip((r - far) / 0.015, 0, 1)
        self.mix(np.exp(-((far - r - 0.05) / 0.06)**2) * 0.55, TAR)
        self.mix(inside, (0.23 + 0.10 * bumps)[..., None] * np.array((1.04, 0.98, 0.92)), 0.0)
        self.high = self.high * (1 - inside) + inside * 0.004 * bumps - 0.012 * np.exp(-((far - r) / 0.014)**2)

    def line(self, where, strength=0.9):
        worn = np.clip((0.72 - self.mid - 0.35 * (self.fine - 0.5)) / 0.12, 0, 1)
        self.mix(where * worn * strength, PAINT * (0.93 + 0.14 * self.fine[..., None]), 0.002)

    def save(self, folder, name, quality=82, rows_in_one=ROWS_IN_ONE):
        # Who drives sees rows squeezed together. Without a card the driver then takes a smaller picture, and tracks and lines would run
        # into mud from side to side: so there are fewer rows to begin with.
        save_jpeg(folder / f"road_{name}.jpg", self.a.reshape(-1, rows_in_one, *self.a.shape[1:]).mean(1), quality)
        save_jpeg(folder / f"road_{name}.relief.jpg", relief(self.high, self.metres), 80)


def lane(folder):
    """A street of the town from kerb to kerb, as world_ground.py lays it."""
    s = Street((1024, 2048), (14.0, 25.0), 0.375, 94)
    s.tracks((-2.6, 2.6))
    s.cracks()
    # From above one sees a whole street of them: what stands out comes again every 25 m.
    for x0, y0, wide, long, tone in ((-4.6, 3.0, 2.2, 3.4, 0.91), (1.0, 13.5, 1.1, 7.5, 0.94), (2.7, 5.2, 1.5, 1.5, 0.90), (-2.2, 17.4, 1.8, 2.3, 1.06), (-5.9, 10.2, 0.9, 5.6, 0.94)):
        s.patch(x0, y0, wide, long, tone, tar=0.4)
    s.seam(1.1, -1)
    s.seam(11.6, 1)
    s.line((np.abs(s.x) < 0.085) & (s.y % (25 / 3) < 3.4))
    for x0, y0 in ((-1.7, 9.4), (3.1, 21.6), (0.9, 6.1)):
        s.cover(x0, y0)
    s.save(folder, "lane")


def country(folder):
    """Shore Road and Field Road from edge to edge, with sand blown in from both sides; see land_terrain.py."""
    s = Street((576, 2048), (7.8, 24.0), 0.385, 124)
    s.a *= np.array((1.03, 1.0, 0.955))
    s.tracks((-1.85, 1.85), 0.75)
    s.cracks(0.47)
    for x0, y0, wide, long, tone in ((0.6, 8.2, 2.3, 2.7, 0.74), (-3.0, 15.8, 1.5, 4.2, 0.82), (-1.2, 2.2, 0.8, 1.3, 0.70)):
        s.patch(x0, y0, wide, long, tone)
    s.seam(6.3, -1)
    s.seam(20.6, 1)
    s.line((np.abs(np.abs(s.x) - 3.22) < 0.075) | (np.abs(s.x) < 0.075) & (s.y % 8 < 3.2))
    sand = np.array((0.760, 0.640, 0.480)) * (0.90 + 0.22 * s.fine[..., None])
    drift = np.clip((np.abs(s.x) - 3.46 + 1.0 * (s.mid - 0.5) + 0.3 * (s.fine - 0.5)) / 0.10, 0, 1)
    s.mix(np.maximum(drift, smooth(np.abs(s.x), 3.55, 3.68)), sand, 0.010)
    s.mix(0.16 * smooth(s.big + 0.7 * s.mid, 1.02, 1.16), sand)
    s.save(folder, "country")


def slipway(folder):
    """Cast slabs that boats went down on and cars go up on, as wide as the road; see land_terrain.py. Pale and cool beside the sand, or it would look like mud."""
    n, metres, across = 1024, 7.0, 3
    s = Street((n, n), (metres, metres), 0.75, 171)
    slab = np.floor((s.x + metres / 2) / metres * across).astype(int).clip(0, across - 1), np.floor(s.y / metres * across).astype(int).clip(0, across - 1)
    own = np.random.default_rng(12).uniform(-1, 1, (across, across))[slab]
    s.a = (0.75 * (1 + 0.055 * own + 0.16 * (s.fine - 0.5) + 0.10 * (s.mid - 0.5)))[..., None] * np.array((1.0, 0.985, 0.945))
    s.tracks((0,), 0.80)
    s.a = 0.55 * s.a + 0.45 * 0.75 * (1 + 0.055 * own)[..., None] * np.array((1.0, 0.985, 0.945))
    side = metres / across
    off = np.minimum(np.abs((s.x + metres / 2 + side / 2) % side - side / 2), np.abs((s.y + side / 2) % side - side / 2))
    edge = metres / 2 - np.abs(s.x)
    joint = np.exp(-((off + 0.010 * (s.fine - 0.5)) / 0.018)**2) * (edge > 0.1)
    s.mix(0.22 * np.exp(-(off / 0.09)**2), np.array((0.42, 0.39, 0.33)))
    s.mix(0.85 * joint, np.array((0.27, 0.25, 0.21)), -0.012)
    # Weeds live where nobody drives and rain stays.
    green = np.clip(1 - off / (0.015 + 0.10 * smooth(s.mid, 0.50, 0.75)), 0, 1) * smooth(s.big + 0.3 * (s.fine - 0.5), 0.50, 0.58) * (s.fine > 0.40)
    s.mix(0.85 * green, np.array((0.42, 0.45, 0.20)) * (0.7 + 0.6 * s.fine[..., None]), 0.006)
    line = np.abs(cloud(n, 1.9, 175) - 0.5)
    s.mix(np.clip(1 - line / 0.0025, 0, 1) * smooth(s.big, 0.50, 0.54) * 0.6, np.array((0.36, 0.34, 0.31)), -0.004)
    sand = np.array((0.790, 0.675, 0.520)) * (0.92 + 0.18 * s.fine[..., None])
    s.mix(np.maximum(np.clip((0.20 + 0.55 * (s.mid - 0.45) + 0.12 * (s.fine - 0.5) - edge) / 0.06, 0, 1), smooth(0.09 - edge, 0, 0.05)), sand, 0.008)
    s.save(folder, "slipway", rows_in_one=2)


def stones(folder, name, metres, rows, cols, seed, tone, tint, round_, gap, shift=0.5, rough=0.03, moss=0.0, pixels=1024):
    """Stones in rows, worn round; what lies between them is lower and darker."""
    n = pixels
    y, x = np.mgrid[0:n, 0:n] / n
    fine, mid, big = cloud(n, 0.35, seed), cloud(n, 1.2, seed + 1), cloud(n, 1.9, seed + 2)
    v = y * rows + rough * 0.5 * (big - 0.5) * rows
    r = np.floor(v)
    u = x * cols + shift * (r % 2) + rough * (mid - 0.5) * cols
    rng = np.random.default_rng(seed)
    which = r.astype(int) % rows, np.floor(u).astype(int) % cols
    own, lift = rng.uniform(-1, 1, (rows, cols))[which], rng.uniform(0, 1, (rows, cols))[which]
    du, dv = np.minimum(u % 1, 1 - u % 1) / cols, np.minimum(v % 1, 1 - v % 1) / rows
    # Corners are round: near them both distances count.
    soft = round_ / metres
    edge = soft - np.hypot(np.maximum(soft - du, 0), np.maximum(soft - dv, 0)) + 0.04 * soft * (fine - 0.5)
    body = smooth(edge, gap * 0.5 / metres, gap * 0.5 / metres + soft * 0.45)
    dome = np.sqrt(np.clip(edge / soft, 0, 1))
    high = (0.30 * round_ * dome + 0.004 * lift) * body + 0.0022 * (fine - 0.5) + 0.004 * (mid - 0.5)
    a = tone * (1 + 0.17 * own + 0.30 * (fine - 0.5) + 0.26 * (mid - 0.5) + 0.20 * (big - 0.5)) * (0.86 + 0.14 * dome)
    a = a[..., None] * np.array(tint) * (1 + 0.05 * own[..., None] * np.array((1, 0, -1.2)))
    joint = tone * 0.50 * (1 + 0.5 * (fine - 0.5))[..., None] * np.array((1.0, 0.95, 0.85))
    if moss:
        green = smooth(big + 0.5 * (mid - 0.5), 0.52, 0.68)[..., None] * moss
        joint = joint * (1 - green) + green * np.array((0.30, 0.34, 0.16))
    a = joint * (1 - body[..., None]) + a * body[..., None]
    save_jpeg(folder / f"road_{name}.jpg", a, 80)
    save_jpeg(folder / f"road_{name}.relief.jpg", relief(high, (metres, metres)), 78)


def boulder(folder):
    """Stone in layers, with cracks, and lichen where the weather comes from."""
    n = 512
    fine, mid, big, layers = cloud(n, 0.5, 301), cloud(n, 1.2, 302), cloud(n, 1.8, 303), cloud(n, 1.3, 304, 0.22)
    crack = np.abs(cloud(n, 1.5, 305) - 0.5)
    split = np.clip(1 - crack / 0.008, 0, 1) * smooth(big, 0.42, 0.5)
    high = 0.05 * (mid - 0.5) + 0.012 * (fine - 0.5) + 0.07 * (layers - 0.5) - 0.04 * split
    a = 0.74 * (1 + 0.30 * (fine - 0.5) + 0.50 * (layers - 0.5) + 0.30 * (mid - 0.5))
    a = a[..., None] * (np.array((1.0, 0.93, 0.83)) * (1 - big[..., None]) + np.array((0.93, 0.94, 0.95)) * big[..., None])
    a *= 1 - 0.6 * split[..., None]
    lichen = smooth(cloud(n, 1.0, 306) + 0.25 * (fine - 0.5), 0.62, 0.68)[..., None]
    a = a * (1 - 0.55 * lichen) + 0.55 * lichen * np.array((0.62, 0.58, 0.33))
    save_jpeg(folder / "boulder.jpg", a, 80)
    save_jpeg(folder / "boulder.relief.jpg", relief(high, (2.4, 2.4)), 78)


def walls(folder):
    """What is dark on a wall lies deep: joints, gaps, and where plaster has come off."""
    for kind, (metres, deep) in {"plaster": (4.0, 0.10), "bricks": (0.9, 0.012), "boards": (1.6, 0.018), "up": (1.6, 0.016), "shingle": (1.6, 0.020), "stone": (2.4, 0.07)}.items():
        high = drawn(kind).mean(2) * deep
        # The largest steps would be cliffs.
        save_jpeg(folder / f"wall_{kind}.relief.jpg", relief((high + np.roll(high, 1, 0) + np.roll(high, 1, 1)) / 3, (metres, metres))[::-1], 78)


def main():
    folder = Path(sys.argv[sys.argv.index("--") + 1] if "--" in sys.argv else ".")
    lane(folder)
    country(folder)
    slipway(folder)
    stones(folder, "setts", 2.0, 14, 12, 205, 0.54, (1.0, 0.99, 0.97), 0.040, 0.008, pixels=512)
    stones(folder, "cobbles", 3.0, 20, 18, 206, 0.64, (1.0, 0.97, 0.92), 0.05, 0.007, 0.5, 0.02, 0.55)
    stones(folder, "slabs", 2.4, 5, 4, 207, 0.68, (1.0, 0.965, 0.91), 0.018, 0.008, 0.5, 0.0)
    boulder(folder)
    walls(folder)
    for f in sorted(f for word in ("road", "boulder", "wall") for f in folder.glob(f"{word}*.jpg")):
        print(f.name, os.path.getsize(f) // 1024, "KB")


if __name__ == "__main__":
    main()
