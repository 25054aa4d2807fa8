"""What is drawn on the maps by hand, as it were: trees, boats, roofs and a small picture of each place. Needs python3-pil."""
import numpy as np
from PIL import Image, ImageDraw

FINER = 2  # edges are smooth because all is drawn so much larger
INK, CHALK, TAPE, SHADE = (13, 30, 31), (240, 233, 214), (226, 208, 158), (176, 164, 120)
RED, TEAL, SUN, WATER, WOOD = (178, 78, 58), (70, 122, 118), (236, 186, 74), (110, 158, 166), (128, 96, 66)
LEAF, LEAF_LIT, PINE, PINE_LIT = (56, 74, 50), (108, 122, 72), (44, 66, 54), (78, 104, 74)


class Drawing:
    """Draws on a map; places are east and north in metres. Each figure is seen from the front, its foot at its place."""

    def __init__(self, m):
        self.m, self.scale = m, FINER / m.size
        self.west, self.north = m.e[0, 0] - m.size / 2, m.n[-1, 0] + m.size / 2
        whole = Image.fromarray((np.clip(m.a[::-1], 0, 1) * 255 + 0.5).astype(np.uint8))
        self.picture = whole.resize((m.pixels * FINER, m.pixels * FINER), Image.NEAREST)
        self.pen = ImageDraw.Draw(self.picture, "RGBA")

    def finish(self):
        small = self.picture.resize((self.m.pixels, self.m.pixels), Image.BOX)
        self.m.a = np.asarray(small)[::-1].astype(float) / 255

    def at(self, e, n):
        return (e - self.west) * self.scale, (self.north - n) * self.scale

    def shape(self, e, n, points, tone, line=INK, wide=1.8, turn=0.0, cover=255):
        a = np.radians(turn)
        p = [self.at(e + x * np.cos(a) + y * np.sin(a), n - x * np.sin(a) + y * np.cos(a)) for x, y in points]
        if tone is not None:
            self.pen.polygon(p, (*tone, cover))
        if line is not None:
            self.pen.line([*p, p[0], p[1]], (*line, cover), max(1, round(wide * self.scale)), "curve")

    def stroke(self, e, n, points, tone=INK, wide=1.8, cover=255):
        self.pen.line([self.at(e + x, n + y) for x, y in points], (*tone, cover), max(1, round(wide * self.scale)), "curve")

    def disc(self, e, n, r, tone, line=None, wide=1.5, cover=255, flat=1.0):
        (x0, y0), (x1, y1) = self.at(e - r, n + r * flat), self.at(e + r, n - r * flat)
        self.pen.ellipse((x0, y0, x1, y1), (*tone, cover) if tone else None, (*line, cover) if line else None, max(1, round(wide * self.scale)))

    # ----------------------------------------------------------------------
    # Many of them

    def poplar(self, e, n, size=1.0):
        k = 1.25 * size
        self.disc(e + 3 * k, n - 1 * k, 5 * k, INK, cover=70, flat=0.45)
        self.shape(e, n, [(0, 21 * k), (3.6 * k, 12 * k), (4.2 * k, 5 * k), (0, 0), (-4.2 * k, 5 * k), (-3.6 * k, 12 * k)], LEAF, INK, 0.9)
        self.shape(e, n, [(-0.4 * k, 18 * k), (-0.4 * k, 3 * k), (-3 * k, 5 * k), (-2.6 * k, 12 * k)], LEAF_LIT, None)

    def pine(self, e, n, size=1.0, dark=PINE, lit=PINE_LIT):
        k = 1.25 * size
        self.disc(e + 4 * k, n, 7 * k, INK, cover=70, flat=0.45)
        self.stroke(e, n, [(0, 0), (0, 7 * k)], WOOD, 1.8 * k)
        self.disc(e, n + 10 * k, 7 * k, dark, INK, 0.9, flat=0.72)
        self.disc(e - 1.8 * k, n + 12 * k, 3.6 * k, lit, flat=0.6)

    def crown(self, e, n, r):
        """A tree from above, between roofs."""
        self.disc(e + r * 0.45, n - r * 0.45, r, INK, cover=80)
        self.disc(e, n, r, LEAF, INK, 0.7)
        self.disc(e - r * 0.25, n + r * 0.3, r * 0.5, LEAF_LIT)

    def boat(self, e, n, long, wide, turn, tone=CHALK):
        """From above; on a bed without water it lies as it fell."""
        hull = [(0, 0.5), (0.36, 0.24), (0.46, -0.12), (0.36, -0.5), (-0.36, -0.5), (-0.46, -0.12), (-0.36, 0.24)]
        self.shape(e + 2, n - 2, [(x * wide, y * long) for x, y in hull], INK, None, turn=turn, cover=80)
        self.shape(e, n, [(x * wide, y * long) for x, y in hull], tone, INK, 1.1, turn)
        self.shape(e, n, [(x * wide * 0.24, y * long * 0.15 - long * 0.16) for x, y in ((-1, -1), (1, -1), (1, 1), (-1, 1))], WOOD, INK, 0.7, turn)

    def roof(self, e, n, wide, deep, turn, tone):
        """From above, with a ridge along its longer side; the sun stands in the north-west, as on all maps."""
        w, d = wide / 2, deep / 2
        self.shape(e + 2.2, n - 2.2, [(-w, -d), (w, -d), (w, d), (-w, d)], INK, None, turn=turn, cover=90)
        along = w >= d
        sides = ([(-w, 0), (w, 0), (w, d), (-w, d)], [(-w, -d), (w, -d), (w, 0), (-w, 0)]) if along else ([(-w, -d), (0, -d), (0, d), (-w, d)], [(0, -d), (w, -d), (w, d), (0, d)])
        a = np.radians(turn)
        for side in sides:
            x, y = np.mean(side, 0)
            lit = (-(x * np.cos(a) + y * np.sin(a)) + (-x * np.sin(a) + y * np.cos(a))) / max(np.hypot(x, y), 1e-6)
            self.shape(e, n, side, tuple(int(np.clip(c * (1 + 0.17 * lit), 0, 255)) for c in tone), None, turn=turn)
        self.shape(e, n, [(-w, -d), (w, -d), (w, d), (-w, d)], None, INK, 0.8, turn)

    # ----------------------------------------------------------------------
    # Places

    def lighthouse(self, e, n):
        for a in np.radians((24, 52, 128, 156)):
            self.stroke(e, n + 60, [(14 * np.cos(a), 14 * np.sin(a) * 0.5), (34 * np.cos(a), 34 * np.sin(a) * 0.5)], SUN, 3)
        wide = lambda y: 11 - 5 * y / 52
        for i in range(4):
            y0, y1 = i * 13, i * 13 + 13
            self.shape(e, n, [(-wide(y0), y0), (wide(y0), y0), (wide(y1), y1), (-wide(y1), y1)], (CHALK, RED)[i % 2], INK, 1.6)
        self.shape(e, n, [(-8, 52), (8, 52), (8, 55), (-8, 55)], INK)
        self.shape(e, n, [(-5, 55), (5, 55), (5, 64), (-5, 64)], SUN)
        self.shape(e, n, [(-7, 64), (7, 64), (0, 72)], RED)

    def chapel(self, e, n):
        self.shape(e, n, [(-6, 0), (34, 0), (34, 20), (-6, 20)], CHALK)
        self.shape(e, n, [(-6, 20), (37, 20), (32, 34), (-6, 34)], TEAL)
        for x in (6, 17, 28):
            self.shape(e, n, [(x - 2, 6), (x + 2, 6), (x + 2, 14), (x - 2, 14)], INK, None)
        self.shape(e, n, [(-22, 0), (-5, 0), (-5, 40), (-22, 40)], CHALK)
        self.shape(e, n, [(-24, 40), (-3, 40), (-13.5, 62)], TEAL)
        self.stroke(e, n, [(-13.5, 62), (-13.5, 71)], INK, 2)
        self.stroke(e, n, [(-17, 67.5), (-10, 67.5)], INK, 2)
        self.shape(e, n, [(-16, 0), (-11, 0), (-11, 11), (-16, 11)], WOOD, None)

    def bakery(self, e, n):
        self.shape(e, n, [(-42, 12), (44, 12), (34, 0), (-34, 0)], TEAL)
        self.shape(e, n, [(-27, 12), (29, 12), (29, 32), (-27, 32)], (196, 140, 118))
        self.shape(e, n, [(-31, 32), (33, 32), (27, 44), (-25, 44)], TEAL)
        for i in range(6):
            self.shape(e, n, [(-24 + 6 * i, 31), (-18 + 6 * i, 31), (-17 + 6 * i, 23), (-25 + 6 * i, 23)], (RED, CHALK)[i % 2], INK, 0.8)
        self.shape(e, n, [(17, 12), (25, 12), (25, 27), (17, 27)], INK, None)
        self.disc(e + 2, n + 48, 17, (204, 150, 80), INK, 1.6, flat=0.42)
        for x in (-7, 0, 7):
            self.stroke(e, n, [(x + 1, 51.5), (x + 4, 45.5)], WOOD, 1.6)

    def pump(self, e, n):
        for x in (-28, 28):
            self.stroke(e, n, [(x, 0), (x, 34)], INK, 3.4)
        self.shape(e, n, [(-38, 34), (38, 34), (38, 43), (-38, 43)], RED)
        self.stroke(e, n, [(-35, 38.5), (35, 38.5)], CHALK, 2)
        for x in (-12, 8):
            self.shape(e, n, [(x, 0), (x + 11, 0), (x + 11, 22), (x, 22)], TAPE)
            self.shape(e, n, [(x + 2, 12), (x + 9, 12), (x + 9, 18), (x + 2, 18)], INK, None)

    def lido(self, e, n):
        self.disc(e, n + 5, 33, WATER, INK, 1.8, flat=0.34)
        for x, y in ((-16, 7), (2, 3), (10, 9)):
            self.stroke(e, n, [(x - 6, y), (x - 3, y + 1.8), (x, y), (x + 3, y + 1.8), (x + 6, y)], CHALK, 1.4)
        self.stroke(e, n, [(-16, 10), (-16, 42)], INK, 2)
        for i in range(6):
            x0, x1 = -24 + 8 * i, -16 + 8 * i
            top = (-16 + 0, 55)
            self.shape(e - 0, n, [(x0 - 16 + 8, 40), (x1 - 16 + 8, 40), top], (RED, CHALK)[i % 2], INK, 0.9)

    def sluice(self, e, n):
        self.shape(e, n, [(-34, 0), (34, 0), (34, 16), (-34, 16)], (150, 150, 138))
        for x in (-28, -6, 16):
            self.shape(e, n, [(x, 0), (x + 12, 0), (x + 12, 34), (x, 34)], CHALK)
            self.shape(e, n, [(x - 2, 34), (x + 14, 34), (x + 6, 43)], TEAL)
        for x in (-11, 11):
            self.shape(e, n, [(x - 4, 0), (x + 4, 0), (x + 4, 13), (x - 4, 13)], WOOD, INK, 1)

    def weather_machine(self, e, n):
        self.shape(e, n, [(-13, 0), (13, 0), (9, 15), (-9, 15)], CHALK)
        self.stroke(e, n, [(0, 15), (0, 40)], INK, 2.4)
        self.disc(e, n + 42, 8, TEAL, INK, 1.6)
        self.shape(e, n, [(14, 60), (24, 60), (19, 50), (26, 50), (10, 30), (15, 44), (9, 44)], SUN, INK, 1.2)
        for x, y, r in ((-26, 52, 9), (-14, 58, 12), (0, 54, 9)):
            self.disc(e + x, n + y + 6, r, CHALK, INK, 1.4, flat=0.7)
        self.shape(e, n, [(-30, 53), (4, 53), (4, 60), (-30, 60)], CHALK, None)

    def plane(self, e, n, turn=38):
        for at in ([(-4, -30), (4, -30), (5, 20), (0, 32), (-5, 20)], [(-38, 2), (38, 2), (36, 13), (-36, 13)], [(-14, -30), (14, -30), (12, -22), (-12, -22)]):
            self.shape(e + 3, n - 3, at, INK, None, turn=turn, cover=80)
        self.shape(e, n, [(-14, -30), (14, -30), (12, -22), (-12, -22)], RED, INK, 1.4, turn)
        self.shape(e, n, [(-38, 2), (38, 2), (36, 13), (-36, 13)], RED, INK, 1.6, turn)
        self.shape(e, n, [(-4, -30), (4, -30), (5, 20), (0, 32), (-5, 20)], CHALK, INK, 1.6, turn)

    def sailing_boat(self, e, n, sail=CHALK, other=RED):
        self.shape(e, n, [(-22, 10), (24, 10), (16, 0), (-15, 0)], WOOD)
        self.stroke(e, n, [(0, 10), (0, 50)], INK, 2)
        self.shape(e, n, [(3, 14), (23, 14), (3, 47)], sail)
        self.shape(e, n, [(-3, 14), (-17, 14), (-3, 41)], other)

    def tunnel(self, e, n):
        a = np.radians(np.linspace(0, 180, 13))
        self.shape(e, n, [(-21, 0), (21, 0), *[(21 * np.cos(x), 10 + 21 * np.sin(x)) for x in a]], (150, 150, 138))
        self.shape(e, n, [(-12, 0), (12, 0), *[(12 * np.cos(x), 9 + 12 * np.sin(x)) for x in a]], INK, None)

    def town(self, e, n, mirrored=False):
        s = -1 if mirrored else 1
        for i, (x, w, h, wall) in enumerate(((-34, 19, 24, TAPE), (-14, 17, 31, (196, 140, 118)), (4, 20, 22, CHALK), (25, 15, 28, (150, 176, 166)))):
            self.shape(e, n, [(s * x, 0), (s * (x + w), 0), (s * (x + w), h), (s * x, h)], wall)
            self.shape(e, n, [(s * (x - 2), h), (s * (x + w + 2), h), (s * (x + w / 2), h + 13)], (RED, TEAL)[i % 2])
            for y in (6, 15):
                self.shape(e, n, [(s * (x + w / 2 - 3), y), (s * (x + w / 2 + 3), y), (s * (x + w / 2 + 3), y + 5), (s * (x + w / 2 - 3), y + 5)], INK, None)

    def rose(self, e, n, r, tone=TAPE):
        """Says where north is."""
        self.disc(e, n, r * 0.74, None, tone, r * 0.025, 150)
        self.disc(e, n, r * 0.66, None, tone, r * 0.012, 150)
        for turn, long in ((45, 0.55), (135, 0.55), (225, 0.55), (315, 0.55), (90, 0.8), (180, 0.8), (270, 0.8), (0, 1.0)):
            self.shape(e, n, [(0, r * long), (r * 0.12, r * 0.12), (0, 0)], SHADE, INK, r * 0.012, turn)
            self.shape(e, n, [(0, r * long), (-r * 0.12, r * 0.12), (0, 0)], tone, INK, r * 0.012, turn)
        self.stroke(e, n + r * 1.08, [(-r * 0.09, 0), (-r * 0.09, r * 0.25), (r * 0.09, 0), (r * 0.09, r * 0.25)], tone, r * 0.045)

    def frame(self):
        """As round a printed sheet."""
        side = self.m.pixels * self.m.size
        for off, wide in ((9, 3.2), (15, 1.2)):
            self.stroke(self.west, self.north, [(off, -off), (side - off, -off), (side - off, off - side), (off, off - side), (off, -off)], TAPE, wide, 190)
