"""Draws the pictures for the minimap and the full map from the places' own plans: Old Harbor, The Pan, the yard and the test ground.

    python3 map_pictures.py ../content [yard the_pan]

Writes content/ui/maps/*.png, all square, and content/config/maps.later, which tells how much of the world each of them shows.
"""
import json
import re
import sys
from pathlib import Path

import numpy as np

sys.path.insert(0, str(Path(__file__).resolve().parent))
import drive_pad  # noqa: E402
import land_map  # noqa: E402
import pan_plan as pan  # noqa: E402
import world_plan as town  # noqa: E402
from land_map import smooth  # noqa: E402
from land_terrain import write_png  # noqa: E402

DENSITY = 0.95  # pixels for a metre
PALETTE = json.loads(re.sub(r"//.*", "", (Path(__file__).parent.parent / "content/palette.jsonc").read_text()))["Palette"]
PLACES = {  # picture: (field of the asset, east and north of its middle, metres from there to its edge)
    "old_harbor": ("mapConfigCity", 450, 380, 540), "the_pan": ("mapConfigRaceTrack", 775, 400, 800), "test_ground": ("mapConfigArena", 24, 300, 330), "yard": ("mapConfigDesert", 700, 500, 1150)
}


def colour(name):
    return np.array([int(PALETTE[name][i:i + 2], 16) for i in (1, 3, 5)]) / 255


def mixed(a, b, share):
    return colour(a) * (1 - share) + colour(b) * share


LAND, HIGH, BED = mixed("enamelRaised", "enamelButton", 0.45), mixed("enamelButton", "line", 0.35), mixed("enamelRaised", "tapeShade", 0.30)
# Dry meadows round a bed of pale sand: in the colors of a sea chart the lake would be an island.
MEADOW, HILL, SHORE, SAND = mixed("enamel", "tapeShade", 0.34), mixed("enamelButton", "tapeShade", 0.52), mixed("enamelButton", "tapeShade", 0.62), mixed("enamelButton", "tapeShade", 0.76)
ROAD, TRACK, HOUSE, PATH, LINE = mixed("enamelButton", "chalk", 0.62), mixed("enamelButton", "chalk", 0.42), colour("enamel"), mixed("enamelButton", "chalk", 0.30), colour("enamelEdge")


class Map:
    """A picture of a square piece of the world, its lowest row in the south."""

    def __init__(self, e, n, half):
        self.pixels = max(1536, 64 * round(2 * half * DENSITY / 64))
        self.size = 2 * half / self.pixels
        k = (np.arange(self.pixels) + 0.5) * self.size - half
        self.e, self.n = np.meshgrid(e + k, n + k)
        self.land = LAND
        self.a = np.zeros((self.pixels, self.pixels, 3)) + LAND

    def fill(self, distance, tone, cover=1.0):
        """Colours all that lies below 0, with soft edges."""
        k = np.clip(0.5 - np.asarray(distance) / self.size, 0, 1)[..., None] * cover
        self.a = self.a * (1 - k) + tone * k

    def fade(self, reach=95):
        """Into plain land at the edge, where a wide screen shows more than the picture."""
        edge = self.pixels * self.size / 2 - np.maximum(np.abs(self.e - self.e.mean()), np.abs(self.n - self.n.mean()))
        k = smooth(edge, 0, reach)[..., None]
        self.a = self.land * (1 - k) + self.a * k

    def heights(self, high, step, tone=HIGH, most=0.75):
        """Land gets lighter the higher it lies, in steps as on a sea chart."""
        k = np.clip(np.floor(high / step) / 6, 0, 1)[..., None] * most
        self.a = self.a * (1 - k) + tone * k

    def box(self, e, n, wide, deep, turn, tone):
        """A rectangle, turned to the right from north."""
        r = np.hypot(wide, deep) / 2 + 3
        rows = np.flatnonzero(np.abs(self.n[:, 0] - n) < r)
        columns = np.flatnonzero(np.abs(self.e[0] - e) < r)
        if not len(rows) or not len(columns):
            return
        part = np.s_[rows[0]:rows[-1] + 1, columns[0]:columns[-1] + 1]
        a = np.radians(turn)
        x, y = self.e[part] - e, self.n[part] - n
        u, v = x * np.cos(a) - y * np.sin(a), x * np.sin(a) + y * np.cos(a)
        k = np.clip(0.5 - np.maximum(np.abs(u) - wide / 2, np.abs(v) - deep / 2) / self.size, 0, 1)[..., None]
        self.a[part] = self.a[part] * (1 - k) + tone * k

    def way(self, line, wide, tone, cover=1.0):
        """Along points (east, north)."""
        best = np.full(self.e.shape, 1e9)
        reach = wide / 2 + 4
        for a, b in zip(line[:-1], line[1:]):
            rows = np.flatnonzero((self.n[:, 0] > min(a[1], b[1]) - reach) & (self.n[:, 0] < max(a[1], b[1]) + reach))
            columns = np.flatnonzero((self.e[0] > min(a[0], b[0]) - reach) & (self.e[0] < max(a[0], b[0]) + reach))
            if not len(rows) or not len(columns):
                continue
            part = np.s_[rows[0]:rows[-1] + 1, columns[0]:columns[-1] + 1]
            d = np.subtract(b, a)
            x, y = self.e[part] - a[0], self.n[part] - a[1]
            t = np.clip((x * d[0] + y * d[1]) / max(d @ d, 1e-9), 0, 1)
            best[part] = np.minimum(best[part], np.hypot(x - t * d[0], y - t * d[1]))
        self.fill(best - wide / 2 - 1.2, LINE, 0.55 * cover)
        self.fill(best - wide / 2, tone, cover)


def standing(content, *files):
    """What content puts up: (template, east, north, turn)."""
    for file in files:
        for use, e, n, rest in re.findall(r'"use": "([^"]+)", "position": \[([-\d.]+), [-\d.]+, ([-\d.]+)\]([^\n]*)', (content / "world" / f"{file}.jsonc").read_text()):
            turn = re.search(r'"angles": \[[-\d.]+, ([-\d.]+)', rest)
            yield use, float(e), float(n), float(turn[1]) if turn else 0.0


def coarse(m, function, step=8):
    """Something soft, asked for at few points only."""
    e, n = m.e[::step, ::step], m.n[::step, ::step]
    a = function(e, n)
    y = np.clip((np.arange(m.pixels)) / step, 0, len(a) - 1.001)
    i = y.astype(int)
    t = y - i
    a = a[i] * (1 - t[:, None]) + a[i + 1] * t[:, None]
    return a[:, i] * (1 - t) + a[:, i + 1] * t


def old_harbor(m, content):
    m.land = MEADOW
    m.a[:] = MEADOW
    m.heights(coarse(m, lambda e, n: town.town_height(e, n) + 40 * smooth(np.maximum(np.maximum(20 - e, e - 868), n - 800), 10, 420)), 9, HILL)
    m.fill(m.n - town.SEA_WALL, SAND)
    inside = town.inside(m.e, m.n, town.BASIN)
    m.fill(np.where(inside, -9, 9), SAND)
    near = np.repeat(np.repeat(town.kerb(m.e[::4, ::4], m.n[::4, ::4]), 4, 0), 4, 1)
    off = np.where(np.abs(near) < 9, 0, near)
    off[np.abs(near) < 9] = town.kerb(m.e[np.abs(near) < 9], m.n[np.abs(near) < 9])
    for use, e, n, turn in standing(content, *[f"harbor/{f}" for f in ("quay", "harbor", "lane", "market", "ropewalk", "town_street", "hill_road", "gardens")]):
        if use.startswith("world/houses/"):
            size = re.search(r'"size": \[([\d.]+), [\d.]+, ([\d.]+)\]', (content / f"{use}.jsonc").read_text())
            w, d = float(size[1]), float(size[2])
            a = np.radians(turn)
            m.box(e - np.sin(a) * d / 2, n - np.cos(a) * d / 2, w, d, turn, HOUSE)
    m.fill(off - 1.2, LINE, 0.55)
    m.fill(off, ROAD)


def the_pan(m, content):
    m.land = MEADOW
    m.a[:] = MEADOW
    out = np.maximum(np.maximum(40 - m.e, m.e - pan.WIDE + 40), np.maximum(20 - m.n, m.n - pan.DEEP - 20))
    m.heights(coarse(m, lambda e, n: np.maximum(np.maximum(0 - e, e - pan.WIDE), np.maximum(-n, n - pan.DEEP)) / 6 + 8 * pan.noise(e, n, 500, 71)), 9, HILL)
    m.fill(out - 55 - 30 * coarse(m, lambda e, n: pan.noise(e, n, 330, 152, 1.7)), SAND)
    m.box((pan.PIT[0] + pan.PIT[1]) / 2, (pan.PIT[2] + pan.PIT[3]) / 2, pan.PIT[1] - pan.PIT[0], pan.PIT[3] - pan.PIT[2], 0, PATH)
    n, e0, e1 = pan.STRIP
    m.box((e0 + e1) / 2, n, e1 - e0, 2 * pan.HALVES["strip"], 0, mixed("enamelButton", "chalk", 0.55))
    for name in ("oval", "full"):
        off = np.abs(pan.from_line(name, m.e, m.n)[0]) - pan.HALVES[name]
        m.fill(off - 2.5, LINE, 0.6)
        m.fill(off, colour("chalk") * 0.8 + MEADOW * 0.2)
    sizes = {"stand": (6, 9), "hut": (6.6, 7.2), "control": (6, 5), "land_ferry": (9, 34), "land_cutter": (5, 15), "land_sloop": (4, 11), "land_wreck": (5, 14)}
    for use, e, n, turn in standing(content, "pan/stand", "pan/pits", "pan/strip", "pan/boats"):
        name = use.split("/")[-1]
        if name in sizes:
            w, d = sizes[name]
            a = np.radians(turn) if not name.startswith("land") else None
            m.box(e - (np.sin(a) * d / 2 if a is not None else 0), n - (np.cos(a) * d / 2 if a is not None else 0), w, d, turn, HOUSE)


def yard(m, content):
    ground = land_map.Ground()
    high = coarse(m, lambda e, n: np.where((n > 0) & (e > 0), ground.at(e, n), land_map.wild_ground(e, n)), 4)
    m.a[:] = MEADOW
    m.land = MEADOW * 0.6 + HILL * 0.4  # all round are hills
    m.heights(np.where(high > 2, high, 0), 5, HILL, most=0.4)
    m.fill(np.where(high < -0.4, high * 4 + 1.6, 9), SHORE)
    m.fill(np.where(high < -5.4, (high + 5.4) * 4, 9), SAND)
    e0, e1, n, _ = land_map.RAIL
    m.way([(e0, n), (e1, n)], 2.2, PATH)
    for surface, tone in (("dirt", TRACK), ("concrete", ROAD), ("asphalt", ROAD)):
        for name, (kind, wide, _, _) in land_map.ROADS.items():
            if kind == surface:
                m.way(land_map.course(name)[0][::2 if len(land_map.course(name)[0]) > 8 else 1], wide + (1.5 if kind != "dirt" else 0), tone)
    for name, w, d in (("boathouse", 14, 22), ("bakery", 13, 9), ("pump", 16, 9), ("lighthouse", 7, 7), ("lido", 28, 16), ("chapel", 9, 16), ("hill", 6, 6), ("airfield", 26, 20)):
        e, n, *_, turn = land_map.PLACES[name]
        m.box(e, n, w, d, turn, HOUSE)


def test_ground(m, content):
    m.a[:] = BED
    tones = {"asphalt": ROAD, "concrete": mixed("enamelButton", "chalk", 0.5), "dirt": mixed("enamelButton", "oil", 0.45), "grass": mixed("enamelButton", "good", 0.35), "sand": mixed("enamelButton", "tape", 0.7), "snow": colour("chalk")}
    for (x0, x1, z0, z1), surface in drive_pad.flat()[1]:
        m.box((x0 + x1) / 2, (z0 + z1) / 2, x1 - x0 + 2.4, z1 - z0 + 2.4, 0, LINE * 0.55 + BED * 0.45)
    for (x0, x1, z0, z1), surface in drive_pad.flat()[1]:
        m.box((x0 + x1) / 2, (z0 + z1) / 2, x1 - x0, z1 - z0, 0, tones[surface])
    m.box(132, 304, 12, 84, 0, HOUSE)


def main():
    content = Path(sys.argv[1])
    folder = content / "ui" / "maps"
    folder.mkdir(parents=True, exist_ok=True)
    fields = []
    for name, (field, e, n, half) in PLACES.items():
        if len(sys.argv) < 3 or name in sys.argv[2:]:
            m = Map(e, n, half)
            globals()[name](m, content)
            m.fade()
            write_png(folder / f"{name}.png", (np.clip(m.a, 0, 1) * 255 + 0.5).astype(np.uint8))
        fields.append(f'    "{field}": {{ "worldSize": [{half}, {half}], "worldOffset": [{e}, 0, {n}], "worldScale": 1, "sprite": "ui/maps/{name}" }}')
        print(name, round((folder / f"{name}.png").stat().st_size / 1000), "KB")
    (content / "config" / "maps.later").write_text("// Written by art/map_pictures.py: what the maps show. All pictures are square, as wide as two times their size.\n{\n  \"MapDataDB\": {\n" + ",\n".join(fields) + "\n  }\n}\n")


if __name__ == "__main__":
    main()
