"""Draws all letters of a typeface anew with small squares."""
from fontTools.pens.basePen import BasePen
from fontTools.pens.ttGlyphPen import TTGlyphPen
from fontTools.ttLib import TTFont

STEPS = 4  # a curve is so many lines, and a square is looked at in so many rows and columns


class Lines(BasePen):
    def __init__(self, glyphs):
        super().__init__(glyphs)
        self.lines = []

    def _moveTo(self, point):
        self.start = point

    def _lineTo(self, point):
        self.lines.append((self._getCurrentPoint(), point))

    def _curveToOne(self, a, b, end):
        from_, before = self._getCurrentPoint(), self._getCurrentPoint()
        for step in range(1, STEPS + 1):
            t = step / STEPS
            point = tuple((1 - t) ** 3 * p + 3 * (1 - t) ** 2 * t * q + 3 * (1 - t) * t * t * r + t ** 3 * s for p, q, r, s in zip(from_, a, b, end))
            self.lines.append((before, point))
            before = point

    def _closePath(self):
        if self._getCurrentPoint() != self.start:
            self.lines.append((self._getCurrentPoint(), self.start))


def inside(lines, y):
    """From where to where a row crosses the letter."""
    crossings = sorted((a[0] + (y - a[1]) / (b[1] - a[1]) * (b[0] - a[0]), 1 if b[1] > a[1] else -1) for a, b in lines if (a[1] > y) != (b[1] > y))
    winding, spans = 0, []
    for x, way in crossings:
        if winding == 0:
            begin = x
        winding += way
        if winding == 0:
            spans.append((begin, x))
    return spans


def rows_of(lines, square):
    """Runs of squares of which the letter covers nearly half."""
    low, high = (int(f(p[1] for line in lines for p in line) // square) for f in (min, max))
    left, right = (int(f(p[0] for line in lines for p in line) // square) for f in (min, max))
    for row in range(low, high + 1):
        covered = dict.fromkeys(range(left, right + 1), 0.0)
        for step in range(STEPS):
            for begin, end in inside(lines, (row + (step + 0.5) / STEPS) * square + 0.01):
                for column in range(int(begin // square), int(end // square) + 1):
                    covered[column] = covered.get(column, 0) + (min(end, (column + 1) * square) - max(begin, column * square)) / square / STEPS
        run = None
        for column in range(left, right + 3):
            full = covered.get(column, 0) > 0.45
            if full and run is None:
                run = column
            elif not full and run is not None:
                yield row, run, column
                run = None


def into_pixels(file, squares):
    font = TTFont(file)
    glyphs, square = font.getGlyphSet(), font["head"].unitsPerEm / squares
    drawn = {}
    for name in font.getGlyphOrder():
        lines, pen = Lines(glyphs), TTGlyphPen(None)
        glyphs[name].draw(lines)
        for row, begin, end in rows_of(lines.lines, square) if lines.lines else ():
            corners = [(round(x * square), round(y * square)) for x, y in ((begin, row), (begin, row + 1), (end, row + 1), (end, row))]
            pen.moveTo(corners[0])
            for corner in corners[1:]:
                pen.lineTo(corner)
            pen.closePath()
        drawn[name] = pen.glyph()
    for name, glyph in drawn.items():
        font["glyf"][name] = glyph
        glyph.recalcBounds(font["glyf"])
        font["hmtx"][name] = (font["hmtx"][name][0], glyph.xMin)
    font.save(file)
