"""Draws with shapes and prints them: outlines from splines, brushes and letters, and blocks cut as woodcuts are.

Every picture is made in a box of 100 by 100 with y downwards. Needs numpy, scipy, Pillow and fontTools for Python, rsvg-convert and pngquant.
"""
import functools
import io
import math
import pathlib
import subprocess

import numpy as np
from fontTools.pens.boundsPen import BoundsPen
from fontTools.pens.svgPathPen import SVGPathPen
from fontTools.pens.transformPen import TransformPen
from fontTools.ttLib import TTFont
from PIL import Image
from scipy import ndimage

ROOT = pathlib.Path(__file__).resolve().parent.parent.parent
CONTENT = ROOT / "content"
FACES = {name: CONTENT / "vinyls" / "fonts" / f"{name}.ttf" for name in ("poster", "quay", "racer", "signwriter", "papers", "screen")}
FACES["stencil"] = CONTENT / "ui/fonts/stick-no-bills-800.ttf"
FACES["head"] = CONTENT / "ui/fonts/fira-sans-extra-condensed-700.ttf"

# The inks of the town's printer.
PAPER, INK, NAVY, TEAL, MINT, CORAL, RED, MUSTARD, SAND, SKY, GREEN, RUST = (
    "#F3E7C9", "#17191C", "#17324A", "#1F6E70", "#8FC4B0", "#E4674A", "#B5281E", "#E9AE34", "#D9B98A", "#9CC7CF", "#1F4A36", "#8A3B22")


# ---------------------------------------------------------------- outlines

def d_of(points, closed=True):
    return "M" + "L".join(f"{x:.2f} {y:.2f}" for x, y in points) + ("Z" if closed else "")


def spline(points, closed=False, steps=10):
    """Through all points, whatever they hold besides their place."""
    p = np.array(points, float)
    p = np.vstack([p[-1], p, p[:2]]) if closed else np.vstack([2 * p[0] - p[1], p, 2 * p[-1] - p[-2]])
    t = np.linspace(0, 1, steps, endpoint=False)[:, None]
    out = [0.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t ** 2 + (3 * b - a - 3 * c + d) * t ** 3) for a, b, c, d in zip(p, p[1:], p[2:], p[3:])]
    return np.vstack(out + ([] if closed else [p[-2:-1]]))


def blob(*points):
    return d_of(spline(points, True))


def curve(*points):
    return d_of(spline(points), False)


def poly(*points):
    return d_of(points)


def brush(*points, steps=10):
    """A stroke through (x, y, width), round where it begins and ends wide."""
    s = spline(points, steps=steps)
    p, w = s[:, :2], np.maximum(s[:, 2:], 0.02) / 2
    way = np.gradient(p, axis=0)
    way /= np.linalg.norm(way, axis=1)[:, None] + 1e-9
    side = np.column_stack([way[:, 1], -way[:, 0]])
    a = np.linspace(-math.pi / 2, math.pi / 2, 9)[1:-1, None]
    end = p[-1] + w[-1] * (np.cos(a) * way[-1] - np.sin(a) * side[-1])
    start = p[0] + w[0] * (-np.cos(a) * way[0] + np.sin(a) * side[0])
    return d_of(np.vstack([p + side * w, end, (p - side * w)[::-1], start]))


def disc(x, y, r, ry=None):
    ry = ry or r
    return f"M{x - r:.2f} {y:.2f}A{r:.2f} {ry:.2f} 0 1 1 {x + r:.2f} {y:.2f}A{r:.2f} {ry:.2f} 0 1 1 {x - r:.2f} {y:.2f}Z"


def ring(x, y, r, inner):
    return disc(x, y, r) + f"M{x - inner:.2f} {y:.2f}A{inner:.2f} {inner:.2f} 0 1 0 {x + inner:.2f} {y:.2f}A{inner:.2f} {inner:.2f} 0 1 0 {x - inner:.2f} {y:.2f}Z"


def box(x, y, w, h, r=0.0):
    if not r:
        return f"M{x:.2f} {y:.2f}h{w:.2f}v{h:.2f}h{-w:.2f}Z"
    return (f"M{x + r:.2f} {y:.2f}h{w - 2 * r:.2f}a{r} {r} 0 0 1 {r} {r}v{h - 2 * r:.2f}a{r} {r} 0 0 1 {-r} {r}h{2 * r - w:.2f}a{r} {r} 0 0 1 {-r} {-r}v{2 * r - h:.2f}a{r} {r} 0 0 1 {r} {-r}Z")


def star(x, y, r, inner, count, turn=0.0):
    a = np.arange(2 * count) * math.pi / count + math.radians(turn) - math.pi / 2
    q = np.tile([r, inner], count)
    return d_of(np.column_stack([x + q * np.cos(a), y + q * np.sin(a)]))


def wedge(x, y, r, inner, start, end):
    """A piece of a ring, from one angle to another, clockwise from the top."""
    a = np.radians(np.linspace(start, end, max(3, int(abs(end - start) / 4) + 2)) - 90)
    out, back = np.column_stack([x + r * np.cos(a), y + r * np.sin(a)]), np.column_stack([x + inner * np.cos(a), y + inner * np.sin(a)])[::-1]
    return d_of(np.vstack([out, back]))


# ---------------------------------------------------------------- letters

@functools.lru_cache(None)
def face(name):
    font = TTFont(FACES[name])
    glyphs, letters = font.getGlyphSet(), font.getBestCmap()
    size = BoundsPen(glyphs)
    glyphs[letters[ord("H")]].draw(size)  # what the file says about its capitals is not always true
    return font, glyphs, letters, size.bounds[3]


def width_of(words, high, name="head", space=0.0):
    _, glyphs, letters, capital = face(name)
    return sum(glyphs[letters[ord(c)]].width * high / capital + space for c in words) - space


def words(text, x, y, high, name="head", anchor="middle", space=0.0, fit=None, slant=0.0):
    """A line of text whose capitals are `high`, standing on y; `fit` squeezes it into a width."""
    _, glyphs, letters, capital = face(name)
    scale, wide = high / capital, width_of(text, high, name, space)
    squeeze = min(1, fit / wide) if fit else 1
    x -= wide * squeeze * {"start": 0, "middle": 0.5, "end": 1}[anchor]
    out = []
    for c in text:
        glyph, pen = glyphs[letters[ord(c)]], SVGPathPen(glyphs, lambda v: f"{v:.2f}")
        glyph.draw(TransformPen(pen, (scale * squeeze, 0, slant * scale, -scale, x, y)))
        out.append(pen.getCommands())
        x += (glyph.width * scale + space) * squeeze
    return "".join(out)


def words_round(text, x, y, r, high, name="head", middle=0.0, space=0.0, inside=False):
    """Letters on a circle, their middle at this angle from the top; `inside` for those below, read from outside too."""
    _, glyphs, letters, capital = face(name)
    scale, way = high / capital, -1 if inside else 1
    length = width_of(text, high, name, space)
    foot, at, out = r + (high if inside else 0), -length / 2, []
    for c in text:
        glyph, pen = glyphs[letters[ord(c)]], SVGPathPen(glyphs, lambda v: f"{v:.2f}")
        wide = glyph.width * scale
        angle = math.radians(middle) + way * (at + wide / 2) / r
        turn = angle + (math.pi if inside else 0)
        px, py = x + foot * math.sin(angle), y - foot * math.cos(angle)
        co, si = math.cos(turn), math.sin(turn)
        glyph.draw(TransformPen(pen, (scale * co, scale * si, scale * si, -scale * co, px - wide / 2 * co, py - wide / 2 * si)))
        out.append(pen.getCommands())
        at += wide + space
    return "".join(out)


# ---------------------------------------------------------------- flat pictures

def fill(d, colour="#fff", more=""):
    return f'<path d="{d}" fill="{colour}" {more}/>'


def stroke(d, width, colour="#fff", more=""):
    return f'<path d="{d}" fill="none" stroke="{colour}" stroke-width="{width}" stroke-linejoin="round" stroke-linecap="round" {more}/>'


def outlined(d, colour, width, edge):
    return stroke(d, 2 * width, edge) + fill(d, colour)


def moved(svg, x=0.0, y=0.0, scale=1.0, turn=0.0, flip=False, middle=(50, 50)):
    a, b = middle
    return f'<g transform="translate({a + x:.2f} {b + y:.2f}) rotate({turn}) scale({-scale if flip else scale} {scale}) translate({-a} {-b})">{svg}</g>'


def draw(svg, size=512, defs="", wide=100, high=100):
    """As an array of red, green, blue and opacity, 0 to 1."""
    page = f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {wide} {high}" width="{size}" height="{round(size * high / wide)}"><defs>{defs}</defs>{svg}</svg>'
    png = subprocess.run(["rsvg-convert", "--unlimited"], input=page.encode(), stdout=subprocess.PIPE, check=True).stdout
    return np.asarray(Image.open(io.BytesIO(png)).convert("RGBA"), np.float32) / 255


def save(pixels, path, colours=32):
    """As few colours as one does not miss; equal pictures give equal files."""
    path = pathlib.Path(path)
    path.parent.mkdir(parents=True, exist_ok=True)
    pixels = np.where(pixels[..., 3:] > 0.004, pixels, pixels * 0 + (*pixels[pixels[..., 3] > 0.5, :3].mean(0), 0) if (pixels[..., 3] > 0.5).any() else pixels)
    raw = io.BytesIO()
    Image.fromarray((np.clip(pixels, 0, 1) * 255 + 0.5).astype(np.uint8)).save(raw, "PNG")
    small = subprocess.run(["pngquant", "--speed", "1", "--strip", str(colours), "-"], input=raw.getvalue(), stdout=subprocess.PIPE, check=True).stdout
    path.write_bytes(small)


def cut_out(svg, size=512, soft=""):
    """One colour for the player to choose: what is drawn white stays, what is black is cut away."""
    light = draw(f'<path d="M0 0h100v100h-100Z" fill="#000"/>{svg}', size, soft)[..., 0]
    return np.dstack([np.ones((*light.shape, 3), np.float32), light])


# ---------------------------------------------------------------- woodcuts

def lerp(a, b, t):
    return a + (b - a) * t


class Block:
    """A block of wood: what is cut away stays paper, what is left prints. `ink` and `sheet` are 0 to 1 at each place."""

    FINE = 2

    def __init__(self, size=512, seed=1, pitch=2.0):
        self.size, self.n, self.pitch = size, size * self.FINE, pitch
        self.ink, self.sheet = np.zeros((self.n, self.n), np.float32), np.zeros((self.n, self.n), np.float32)
        d = np.random.default_rng(seed)
        self.y, self.x = np.mgrid[0:self.n, 0:self.n].astype(np.float32) * (100 / self.n)
        small = d.standard_normal((24, 24))
        self.hand = ndimage.zoom(ndimage.gaussian_filter(small, 1.0), self.n / 24, order=1)[:self.n, :self.n]
        self.frame = ""

    def at(self, x=0.0, y=0.0, scale=1.0, turn=0.0, flip=False):
        """Where all that follows is drawn; without numbers where it always was."""
        self.frame = f'transform="translate({50 + x} {50 + y}) rotate({turn}) scale({-scale if flip else scale} {scale}) translate(-50 -50)"'
        return self

    def mask(self, d, width=None):
        """A path, several, or anything drawn as white."""
        svg = d if "<" in d else (stroke(d, width) if width else fill(d))
        return draw(f"<g {self.frame}>{svg}</g>", self.n)[..., 3]

    def paper(self, d):
        self.sheet = np.maximum(self.sheet, self.mask(d))
        return self

    def lay(self, mask, ink):
        self.ink = lerp(self.ink, ink, mask)
        return self

    def solid(self, d, width=None):
        return self.lay(self.mask(d, width), 1.0)

    def cut(self, d, width=None):
        return self.lay(self.mask(d, width), 0.0)

    def lines(self, tone, angle, bulge=0.0, pitch=None):
        """Lines as wide as the tone is dark: 1 is paper, 0 is ink."""
        pitch, a = pitch or self.pitch, math.radians(angle)
        at = (self.y * math.cos(a) - self.x * math.sin(a) + bulge + 0.22 * self.hand * pitch) / pitch
        near = np.abs(2 * (at - np.floor(at)) - 1)
        edge = 100 / self.n / pitch * 1.4
        return np.clip((1 - tone - near) / edge + 0.5, 0, 1) * (tone < 0.97) + (tone < 0.04)

    def hatch(self, d, tone, angle=0.0, wave=0.0, pitch=None, length=14.0):
        """A flat region; its tone is a number or a function of x and y."""
        tone = np.broadcast_to(np.asarray(tone(self.x, self.y) if callable(tone) else tone, np.float32), self.ink.shape)
        bulge = wave * np.sin(self.x * 2 * math.pi / length + 0.35 * self.y)
        return self.lay(self.mask(d), np.clip(self.lines(tone, angle, bulge, pitch), 0, 1))

    def form(self, d, angle=20.0, light=(-0.55, -0.75), deep=9.0, bulge=0.9, gap=0.9, edge=0.55, bright=0.62, pitch=None):
        """Something round: lines bend over it and swell in its shade. A cut keeps it apart from what lies behind."""
        m = self.mask(d)
        if gap:
            self.lay(self.mask(d, 2 * gap), 0.0)
        if edge:
            self.lay(self.mask(d, 2 * edge), 1.0)
        far = ndimage.distance_transform_edt(m > 0.5) * (100 / self.n)
        k = np.clip(far / deep, 0, 1)
        high = ndimage.gaussian_filter(np.sqrt(1 - (1 - k) ** 2) * deep, self.n / 130)
        gy, gx = np.gradient(high, 100 / self.n)
        tone = bright - 0.52 * (gx * light[0] + gy * light[1]) / np.sqrt(1 + gx ** 2 + gy ** 2)
        return self.lay(m, self.lines(np.clip(tone, 0.05, 1), angle, bulge * high, pitch))

    def motif(self, pieces, bright=0.62, pitch=None, on_paper=False):
        """A drawing piece by piece; `on_paper` also lays the paper below it."""
        for kind, d, *more in pieces:
            if on_paper and kind in ("form", "fin", "plume", "line"):
                self.sheet = np.maximum(self.sheet, self.mask(d, more[0] if kind == "line" else 0.4))
                self.sheet = np.maximum(self.sheet, self.mask(d)) if kind != "line" else self.sheet
            if kind in ("form", "fin"):
                self.form(d, *more[:1], bright=bright, pitch=pitch, bulge=0.9 if kind == "form" else 0.15, edge=0 if on_paper else 0.55)
            elif kind in ("dark", "mark"):
                self.solid(d, more[0] if more else None)
            elif kind == "plume":
                self.cut(d, 1.6) if on_paper else self.cut(d, 1.6).solid(d)
                self.cut(d) if on_paper else None
            elif kind == "line":
                self.cut(d, more[0] + (0 if on_paper else 1.6))
                self if on_paper else self.solid(d, more[0])
            else:
                self.lay(self.mask(d), 1.0 if kind == "spot" and bright > 0.8 else 0.0)
        return self

    def stencil(self):
        """White to be tinted; what would be ink lets the car's paint through."""
        alpha = self.small(self.sheet * (1 - self.ink))
        return np.dstack([np.ones((*alpha.shape, 3), np.float32), alpha])

    def small(self, a):
        return a.reshape(self.size, self.FINE, self.size, self.FINE, *a.shape[2:]).mean(axis=(1, 3))

    def print(self, colours=None, ink=INK):
        """In black on white for the player to tint, or over coloured plates."""
        dark = np.array([int(ink[i:i + 2], 16) / 255 for i in (1, 3, 5)], np.float32)
        if colours is None:
            base, dark, sheet = np.ones((self.n, self.n, 3), np.float32), dark * 0 + 0.06, self.sheet
        else:
            plates = draw(colours, self.n)
            base, sheet = plates[..., :3], np.maximum(plates[..., 3], self.sheet)
        rgb = base * (1 - self.ink[..., None]) + dark * self.ink[..., None]
        sheet = sheet[..., None]
        flat = self.small(rgb * sheet) / np.maximum(self.small(sheet), 1e-3)
        return np.dstack([flat, self.small(sheet)[..., 0]])


def montage(files, path, columns=8, cell=200, back=(38, 62, 64), tint=None):
    """A sheet to look at, as large as players see them."""
    rows = -(-len(files) // columns)
    page = Image.new("RGB", (columns * (cell + 8), rows * (cell + 8)), back)
    for i, file in enumerate(files):
        one = Image.open(file).convert("RGBA")
        one.thumbnail((cell, cell), Image.LANCZOS)
        if tint and tint(file):
            r, g, b, a = one.split()
            c = tint(file)
            one = Image.merge("RGBA", [band.point(lambda v, k=k: int(v * k / 255)) for band, k in zip((r, g, b), c)] + [a])
        page.paste(one, (i % columns * (cell + 8) + 4 + (cell - one.width) // 2, i // columns * (cell + 8) + 4 + (cell - one.height) // 2), one)
    page.save(path)
