"""The pictures that all people share: folds and seams of clothes, skin, hair.

    blender -b -P person_cloth.py -- out_folder

Cloth and coat show whoever wears them from the front and from behind, one half of the body each; see `unfolded` in
person_people. They multiply the colours of the materials, so half bright parts are the plain cloth.
"""
import sys
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parent))
import numpy as np
from land_terrain import save_jpeg
from person_face import EYE, MOUTH
from person_hair import LOCKS
from person_kit import ANKLE, ARM, ELBOW, KNEE, SHOULDER, WRIST
from person_people import SHEET_HIGH, SHEET_WIDE

PLAIN = 0.82  # how bright cloth is where nothing has happened to it


class Sheet:
    """Heights in millimetres and brightness over a piece of the world, in metres."""

    def __init__(self, wide, high, lo, hi):
        x, z = np.linspace(lo[0], hi[0], wide), np.linspace(hi[1], lo[1], high)
        self.x, self.z = np.meshgrid(x, z)
        self.step = (hi[0] - lo[0]) / wide, (hi[1] - lo[1]) / high
        self.height, self.colour = np.zeros((high, wide)), np.ones((high, wide, 3))

    def distance(self, points):
        d, along = np.full(self.x.shape, 9.0), np.zeros(self.x.shape)
        total = 0
        lengths = [np.hypot(*(np.subtract(b, a))) for a, b in zip(points, points[1:])]
        for a, b, size in zip(points, points[1:], lengths):
            w = np.subtract(b, a) / max(size, 1e-9)
            t = np.clip((self.x - a[0]) * w[0] + (self.z - a[1]) * w[1], 0, size)
            e = np.hypot(self.x - a[0] - t * w[0], self.z - a[1] - t * w[1])
            near = e < d
            d, along = np.where(near, e, d), np.where(near, total + t, along)
            total += size
        return d, along, total

    def lit(self, strength):
        """Light from above and a little from the side, painted in: most players see no relief."""
        gz, gx = np.gradient(self.height)
        down = gz * 0.8 - gx * 0.45
        self.colour *= np.clip(1 + strength * down, 0.55, 1.35)[..., None]

    def fold(self, points, high, width=0.012, dark=0.17):
        """A soft ridge that fades at both ends, with a shaded valley beside it."""
        d, along, total = self.distance(points)
        ends = np.clip(np.minimum(along, total - along) / (total * 0.35 + 1e-6), 0, 1)
        ridge = np.exp(-(d / width)**2) * ends
        self.height += high * ridge
        self.colour *= (1 + dark * (ridge - 1.3 * np.exp(-((d - 1.7 * width) / width)**2) * ends))[..., None]

    def seam(self, points, stitched=True, deep=0.7):
        d, along, _ = self.distance(points)
        line = np.exp(-(d / 0.0016)**2)
        self.height -= deep * line
        self.height += 0.35 * np.exp(-((d - 0.006) / 0.004)**2)
        self.colour *= (1 - 0.42 * line)[..., None]
        if stitched:
            stitch = np.exp(-((d - 0.0062) / 0.0011)**2) * (np.sin(along * 2 * np.pi / 0.0078) > -0.25)
            self.colour *= (1 + 0.20 * stitch)[..., None]
            self.height += 0.25 * stitch

    def worn(self, points, width, light=0.14):
        d, _, _ = self.distance(points)
        self.colour *= (1 + light * np.exp(-(d / width)**2))[..., None]

    def relief(self, strength=1.0):
        """Directions of a surface with these heights."""
        gz, gx = np.gradient(self.height / 1000)
        n = np.dstack([-gx / self.step[0] * strength, gz / self.step[1] * strength, np.ones_like(gx)])
        return n / np.linalg.norm(n, axis=2, keepdims=True) * 0.5 + 0.5


def clouds(shape, cells, seed, octaves=4):
    rng = np.random.default_rng(seed)
    out, share = np.zeros(shape), 0.5
    for i in range(octaves):
        n = cells * 2**i
        g = rng.random((n + 2, n + 2))
        y, x = np.linspace(0, n, shape[0]), np.linspace(0, n, shape[1])
        yi, xi = y.astype(int), x.astype(int)
        fy, fx = (y - yi)[:, None], (x - xi)[None]
        fy, fx = fy * fy * (3 - 2 * fy), fx * fx * (3 - 2 * fx)
        a = g[np.ix_(yi, xi)] * (1 - fx) + g[np.ix_(yi, xi + 1)] * fx
        b = g[np.ix_(yi + 1, xi)] * (1 - fx) + g[np.ix_(yi + 1, xi + 1)] * fx
        out += share * (a * (1 - fy) + b * fy)
        share *= 0.5
    return out - out.mean()


def arm(along, across=0.0):
    """On the left sleeve: metres from the shoulder, and over its edge."""
    p = SHOULDER + along * ARM
    return p[0] + across * 0.7071, p[2] + across * 0.7071


def dressed_sheet(behind, coat):
    s = Sheet(512, 1024, (0, 0), (SHEET_WIDE, SHEET_HIGH))
    rng = np.random.default_rng(11 + behind * 2 + coat)
    # Sleeves: they bunch up at the elbow, hang from the shoulder and rest on the wrist.
    for at, n, high in ((0.272, 4, 1.7), (0.10, 2, 1.0), (0.43, 3, 1.2)):
        for i in range(n):
            a, lean, side = at + (i - n / 2) * 0.030 + rng.normal(0, 0.006), rng.normal(0, 0.030), rng.uniform(-0.7, 0.7)
            s.fold([arm(a - lean, -0.050 + 0.03 * max(side, 0)), arm(a + 0.006, 0.012 * side), arm(a + lean, 0.050 + 0.03 * min(side, 0))], high * rng.uniform(0.5, 1.1), 0.0080)
    s.seam([(0.150, 1.445), (0.160, 1.36), (0.142, 1.26)])
    s.seam([arm(0.470, -0.05), arm(0.470, 0.05)])
    s.worn([arm(0.272, -0.01), arm(0.285, 0.01)], 0.030, 0.16 if behind else 0.05)
    s.worn([arm(0.507, -0.05), arm(0.507, 0.05)], 0.006, 0.20)
    # The chest: pulled from the armpits, slack over the belt.
    for i in range(5):
        a = np.radians(-150 - 22 * i)
        s.fold([(0.140, 1.275), (0.140 + 0.07 * np.cos(a), 1.275 + 0.07 * np.sin(a)), (0.135 + 0.13 * np.cos(a), 1.265 + 0.12 * np.sin(a))], 1.5, 0.0080)
    for i in range(4):
        z = 1.015 + 0.034 * i + rng.normal(0, 0.008)
        s.fold([(rng.uniform(0.0, 0.06), z + rng.normal(0, 0.022)), (0.08, z - 0.006), (rng.uniform(0.12, 0.17), z + rng.normal(0, 0.022))], 1.4 * rng.uniform(0.5, 1), 0.0090)
    if behind:
        s.seam([(0, 1.372), (0.165, 1.366)])
        if coat:
            s.seam([(0, 1.36), (0.0, 0.60)])
    else:
        d = np.abs(s.x - 0.0135)
        if not coat:
            s.height += 0.8 * (s.x < 0.0135) * (s.z > 0.985)
            s.colour *= (1 - 0.22 * np.exp(-(d / 0.0013)**2) * (s.z > 0.985))[..., None]
            for z in np.arange(1.02, 1.45, 0.075):
                r = np.hypot(s.x, s.z - z) / 0.0058
                s.height += 1.3 * np.clip(1.2 - r, 0, 0.4)
                s.colour *= (1 - 0.35 * np.exp(-((r - 1.1) / 0.18)**2) + 0.12 * (r < 0.95))[..., None]
    if coat:  # long folds, pockets, a hem
        for i in range(9):
            x = 0.02 + 0.026 * i + rng.normal(0, 0.005)
            s.fold([(x * 0.9, 1.00), (x, 0.80), (x * 1.08, 0.58)], 2.4 * rng.uniform(0.6, 1.1), 0.0085, 0.13)
        s.seam([(0, 0.622), (0.30, 0.622)])
        s.worn([(0, 0.603), (0.30, 0.603)], 0.007, 0.20)
    else:
        # Trousers
        for i in range(6):
            a = np.radians(-12 - 13 * i)
            s.fold([(0.014, 0.845), (0.014 + 0.06 * np.cos(a), 0.845 + 0.05 * np.sin(a)), (0.02 + 0.12 * np.cos(a), 0.85 + 0.09 * np.sin(a))], 1.9 * rng.uniform(0.6, 1), 0.0080)
        for z, n, high in ((KNEE[2] + 0.01, 4, 1.5 if behind else 1.0), (ANKLE[2] + 0.075, 4, 1.9)):
            for i in range(n):
                t, lean, side = z + (i - n / 2) * 0.034 + rng.normal(0, 0.008), rng.normal(0, 0.030), rng.uniform(-1, 1)
                s.fold([(0.035 + 0.05 * max(side, 0), t + lean), (0.10, t - 0.006), (0.17 + 0.05 * min(side, 0), t - lean)], high * rng.uniform(0.5, 1.1), 0.0088)
        s.fold([(0.104, 0.80), (0.104, 0.55), (0.104, 0.15)], 0.7, 0.0050, 0.05)
        s.worn([(0.10, KNEE[2] + 0.03), (0.10, KNEE[2] - 0.03)], 0.045, 0.05 if behind else 0.14)
        s.worn([(0.10, 0.80), (0.10, 0.66)], 0.040, 0.07)
        s.worn([(0.03, 0.052), (0.17, 0.052)], 0.007, 0.25)
        s.seam([(0.03, 0.078), (0.17, 0.078)])
        s.seam([(0.158, 0.98), (0.160, 0.70), (0.148, 0.40), (0.150, 0.06)], False)
        if behind:
            for line in ([(0.040, 0.945), (0.118, 0.945)], [(0.040, 0.945), (0.042, 0.865), (0.079, 0.850), (0.116, 0.865), (0.118, 0.945)], [(0, 0.935), (0.14, 0.955)]):
                s.seam(line)
            s.worn([(0.045, 0.86), (0.113, 0.86)], 0.010, 0.14)
        else:
            s.seam([(0.078, 0.985), (0.112, 0.945), (0.150, 0.885)])
            s.worn([(0.080, 0.980), (0.148, 0.885)], 0.006, 0.16)
            s.seam([(0.028, 0.98), (0.028, 0.89), (0.006, 0.855)])
            s.seam([(0.0, 0.98), (0.0, 0.84)], False)
    s.lit(0.85)
    shade = lambda x, z, wide, high, k: k * np.exp(-((s.x - x) / wide)**2 - ((s.z - z) / high)**2)
    s.colour *= (1 - shade(0.150, 1.235, 0.026, 0.110, 0.30) - shade(0.0, 1.445, 0.085, 0.030, 0.18))[..., None]  # below the arms and the chin
    if not coat:
        s.colour *= (1 - shade(0.012, 0.80, 0.035, 0.13, 0.30) - shade(0.09, 0.985, 0.12, 0.010, 0.20))[..., None]  # between the legs, below the belt
    # Threads, and the years
    shape = s.x.shape
    s.height += 0.07 * np.random.default_rng(5).standard_normal(shape)
    s.height += 2.2 * clouds(shape, 7, 3 + coat, 3)
    s.colour *= (1 + 0.20 * clouds(shape, 9, 8 + coat) + 0.022 * np.random.default_rng(6).standard_normal(shape))[..., None]
    s.colour *= (1 - 0.12 * np.clip(1 - s.z / 0.16, 0, 1))[..., None] * np.array((1, 1, 1))
    return s


def woven(s, kind):
    """A pattern that goes round sleeves as it goes round the body."""
    sleeve = s.x > 0.158
    across = np.where(sleeve, (s.x - SHOULDER[0] + s.z - SHOULDER[2]) * 0.7071, s.x)
    along = np.where(sleeve, (s.x - SHOULDER[0] - s.z + SHOULDER[2]) * 0.7071, s.z)
    if kind == "check":
        stripes = [np.clip(0.5 + 2.2 * np.cos(2 * np.pi * (t + 0.012) / 0.046), 0, 1) for t in (across, along)]
        lines = [np.exp(-(((t + 0.012) % 0.046 - 0.023) / 0.0016)**2) for t in (across, along)]
        s.colour *= ((1 - 0.20 * stripes[0]) * (1 - 0.20 * stripes[1]) * (1 - 0.28 * np.maximum(*lines)))[..., None]
    else:  # knitted: ribs, with a plait beside the middle
        ribs = np.cos(2 * np.pi * across / 0.0105)
        plait = np.exp(-((np.abs(s.x - 0.062) / 0.015)**6)) * ~sleeve * (s.z > 0.98)
        turns = np.cos(2 * np.pi * (along / 0.042 + 0.22 * np.sign(s.x - 0.062)) + 3 * (s.x - 0.062) / 0.015)
        shade = 0.085 * ribs * (1 - plait) + 0.15 * turns * plait + 0.03 * np.cos(2 * np.pi * along / 0.0060)
        s.colour *= (1 + shade - 0.16 * plait * (np.abs(np.abs(s.x - 0.062) - 0.015) < 0.0016))[..., None]


def skin():
    """A face from the front, one half; its right edge is plain skin."""
    s = Sheet(512, 768, (0, 1.46), (0.1, 1.76))
    s.colour[:] = (0.93, 0.93, 0.93)
    x, z = s.x, s.z

    def tone(k, colour):
        s.colour[:] = s.colour * (1 - k[..., None]) + s.colour * np.array(colour) * k[..., None]

    # The form of a face, as a painter would lay it on: dark towards temples, jaw and neck, warm on cheeks, nose and ears
    def spot(at, wide, high):
        return np.exp(-((x - at[0]) / wide)**2 - ((z - at[1]) / high)**2)

    tone(0.40 * np.clip((x - 0.050) / 0.030, 0, 1)**1.5 * np.clip((z - 1.50) / 0.03, 0, 1), (0.80, 0.70, 0.67))
    tone(0.30 * spot((0.047, 1.580), 0.019, 0.015), (0.98, 0.72, 0.67))
    tone(0.22 * spot((0.0, 1.588), 0.012, 0.012), (0.98, 0.74, 0.69))
    tone(0.60 * spot((0.0165, 1.612), 0.0060, 0.026), (0.76, 0.60, 0.56))  # the nose's flanks, up to the brows
    tone(0.45 * spot((0.020, 1.640), 0.010, 0.008), (0.74, 0.58, 0.55))
    tone(0.55 * np.clip((1.512 - z) / 0.020, 0, 1), (0.70, 0.54, 0.50))
    tone(0.30 * spot((0.0, 1.515), 0.016, 0.008), (1.0, 0.97, 0.95))
    tone(0.35 * spot((0.0, 1.690), 0.040, 0.022), (1.0, 0.98, 0.96))
    tone(0.40 * spot((0.0, 1.5510), 0.0028, 0.0060), (0.78, 0.63, 0.60))
    # Lips: darker towards the slit, soft at the edge, with small creases; the lower one catches light
    w = 0.0270
    bow = np.clip(1 - (x / w)**2, 0, 1)
    up, low = (0.0078 - 0.0018 * np.exp(-(x / 0.0045)**2)) * bow**0.8, 0.0092 * bow**0.75
    rise = z - MOUTH[2]
    k = np.where(rise > 0, 1 - rise / np.maximum(up, 1e-5), 1 + rise / np.maximum(low, 1e-5))
    lips = np.clip(k * 3.2, 0, 1) * (x < w)
    tone(lips * (rise > 0), (0.74, 0.42, 0.41))
    tone(lips * (rise <= 0), (0.88, 0.54, 0.52))
    tone(0.55 * lips * np.exp(-((rise + 0.0042) / 0.0016)**2 - (x / 0.011)**2), (1.0, 0.80, 0.77))
    tone(np.exp(-(rise / 0.0015)**2) * (x < w * 1.05), (0.36, 0.20, 0.20))
    tone(0.65 * spot((w * 1.05, MOUTH[2] + 0.0005), 0.0032, 0.0038), (0.66, 0.46, 0.43))
    crease = np.sin(x * 2600 + 9 * np.sin(z * 900)) * lips
    s.height += 0.10 * crease
    s.height += 0.5 * np.sqrt(lips)
    # Round the eyes
    ex, ez = x - EYE[0], z - EYE[2]
    tone(0.75 * np.exp(-((ez - 0.0145) / 0.0058)**2 - (ex / 0.020)**2), (0.72, 0.55, 0.53))
    tone(0.60 * np.exp(-((ez + 0.0130) / 0.0055)**2 - (ex / 0.016)**2), (0.80, 0.66, 0.68))
    s.fold([(0.018, 1.6035), (0.030, 1.5990), (0.045, 1.6035)], -0.35, 0.0016, -0.05)
    for a in (0.0040, -0.0010, -0.0060):  # what laughing leaves
        s.fold([(0.0545, 1.6190 + a * 0.4), (0.0620, 1.6185 + a), (0.0690, 1.6180 + a * 2)], -0.40, 0.0012, -0.05)
    for a, b in ((1.676, 0.36), (1.687, 0.42), (1.697, 0.30)):
        s.fold([(0, a), (0.025, a + 0.002), (0.052, a - 0.002)], -b, 0.0018, -0.035)
    s.fold([(0.0065, 1.6500), (0.0070, 1.6600)], -0.40, 0.0016, -0.05)
    # From the nose round the mouth, below the lip, beside the nostrils
    s.fold([(0.0190, 1.5830), (0.0280, 1.5680), (0.0345, 1.5480), (0.0335, 1.5300)], -0.75, 0.0030, -0.14)
    tone(0.60 * np.exp(-((z - 1.5240) / 0.0036)**2 - (x / 0.017)**2), (0.74, 0.58, 0.56))
    tone(0.65 * np.exp(-((x - 0.0205) / 0.0030)**2 - ((z - 1.583) / 0.010)**2), (0.80, 0.66, 0.64))
    tone(0.80 * np.exp(-((x - 0.0072) / 0.0040)**2 - ((z - 1.5720) / 0.0030)**2), (0.42, 0.30, 0.30))
    # Pores and spots
    rng = np.random.default_rng(2)
    s.height += (0.055 * rng.standard_normal(x.shape) + 0.5 * clouds(x.shape, 10, 4, 4)) * np.clip((0.048 - x) / 0.020, 0, 1)
    s.colour *= 1 + 0.11 * clouds(x.shape, 6, 9, 5)[..., None] * np.array((0.6, 1.0, 1.0))
    edge = np.clip((x - 0.080) / 0.008, 0, 1)[..., None]
    s.colour[:] = s.colour * (1 - edge) + 0.93 * edge
    s.height *= 1 - edge[..., 0]
    return s


def strands():
    """Locks side by side, from root to tip."""
    s = Sheet(256, 512, (0, 0), (0.10, 0.20))
    x, z = np.linspace(0, LOCKS, 256, endpoint=False)[None], np.linspace(0, 1, 512)[:, None]
    rng = np.random.default_rng(4)
    hairs = np.zeros((512, 256))
    for i, n in enumerate((18, 34, 60, 110)):
        row = rng.standard_normal(n * LOCKS // 2)
        bend = 0.05 * np.sin(z * (3 + 2 * i) + i * 2 + np.floor(x) * 1.7)
        hairs += np.interp((x + bend) / LOCKS * len(row), np.arange(len(row)), row, period=len(row)) * (0.9, 0.8, 0.7, 0.5)[i]
    edge = np.abs((x % 1) * 2 - 1)
    s.height = 0.42 * hairs
    s.colour *= (0.78 * (1 + 0.20 * hairs) * (1 - 0.62 * edge**4) * np.interp(z, (0, 0.15, 0.34, 0.46, 0.60, 1), (0.55, 0.80, 1.02, 1.30, 1.02, 0.92)))[..., None]
    return s


def main():
    folder = Path(sys.argv[sys.argv.index("--") + 1])
    for name, coat in (("cloth", False), ("coat", True)):
        front, back = dressed_sheet(False, coat), dressed_sheet(True, coat)
        both = np.hstack([front.colour, back.colour]) * PLAIN
        save_jpeg(folder / f"person_{name}.jpg", shown(both[::-1]), 84)
        save_jpeg(folder / f"person_{name}.relief.jpg", np.hstack([front.relief(1.6), back.relief(1.6)])[::-1], 84)
    for name, coat in (("check", False), ("knit", True)):  # these share the relief of cloth and coat
        sheets = [dressed_sheet(behind, coat) for behind in (False, True)]
        for s in sheets:
            woven(s, name)
        save_jpeg(folder / f"person_{name}.jpg", shown((np.hstack([s.colour for s in sheets]) * PLAIN)[::-1]), 84)
    for name, sheet in (("skin", skin()), ("hair", strands())):
        colour, relief = sheet.colour, sheet.relief()
        if name == "skin":
            colour, relief = closed(colour), closed(relief)
        save_jpeg(folder / f"person_{name}.jpg", shown(colour[::-1]), 86)
        save_jpeg(folder / f"person_{name}.relief.jpg", relief[::-1], 88)


def closed(half, width=12):
    """From afar a picture's edges run into each other: without this a light seam goes down the middle of lips and chin."""
    return np.hstack([half[:, :-width], half[:, :width][:, ::-1]])


def shown(light):
    """Pictures keep what a screen shows, not how much light comes back."""
    light = np.clip(light, 0, 1)
    return np.where(light < 0.0031308, light * 12.92, 1.055 * light**(1 / 2.4) - 0.055)


if __name__ == "__main__":
    main()
