"""Draws the pictures for the minimap and the full map from the places' own plans: Old Harbor, The Pan, the yard and the test ground.

    python3 map_pictures.py ../content [yard the_pan]

Writes content/ui/maps/*.png, all square, and content/config/maps.later, which tells how much of the world each of them shows.
"""
import json
import re
import sys
from pathlib import Path

import numpy as np
from PIL import Image

sys.path.insert(0, str(Path(__file__).resolve().parent))
import drive_pad  # noqa: E402
import land_map  # noqa: E402
import pan_plan as pan  # noqa: E402
import world_plan as town  # noqa: E402
from land_map import smooth  # noqa: E402
from map_drawings import RED, TAPE, TEAL, Drawing  # noqa: E402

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

    def relief(self, high, step, most=0.14, tones=5):
        """In a few tones, as in print: the sun stands in the north-west. Each line lies as much higher than the last. `high` may be coarse."""
        high = np.asarray(Image.fromarray(high.astype(np.float32)).resize((self.pixels, self.pixels), Image.BICUBIC))
        gn, ge = np.gradient(high, self.size)
        light = np.round(np.clip((ge - gn) * 1.6, -most, most) / most * tones) * most / tones
        self.a = np.clip(self.a * (1 + light)[..., None], 0, 1)
        off = np.abs((high / step + 0.5) % 1 - 0.5) * step / np.maximum(np.hypot(ge, gn), 0.012)
        self.fill(off - 0.65, LINE, 0.30)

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


def planted(content, *files):
    """What grows: (plant, east, north, size)."""
    for file in files:
        for kind, rows in re.findall(r'"([a-z ]+?) ?\d*": (\[\s*\[.*?\]\s*\])', (content / "world" / f"{file}.jsonc").read_text(), re.S):
            for e, _, n, _, size in json.loads(rows):
                yield kind, e, n, size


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
    roofs = []
    for use, e, n, turn in standing(content, *[f"harbor/{f}" for f in ("quay", "harbor", "lane", "market", "ropewalk", "town_street", "hill_road", "gardens")]):
        if use.startswith("world/houses/"):
            size = re.search(r'"size": \[([\d.]+), [\d.]+, ([\d.]+)\]', (content / f"{use}.jsonc").read_text())
            w, d = float(size[1]), float(size[2])
            a = np.radians(turn)
            roofs.append((e - np.sin(a) * d / 2, n - np.cos(a) * d / 2, w, d, turn))
    m.fill(off - 1.2, LINE, 0.55)
    m.fill(off, ROAD)
    way = town.race_lines()["harbor"][2]
    way = way.p[(way.p[:, 1] > 70) & ((way.p[:, 0] > town.RAMP[0]) | (way.p[:, 1] > 250))]
    near = town.within(m.e, m.n, (town.RAMP[0], town.SLIPWAY[0] + 12, 66, town.RAMP[3] + 2))
    off = np.full(m.e.shape, 99.0)
    off[near] = [np.hypot(*(way - p).T).min() - town.SLIPWAY[1] for p in np.stack([m.e[near], m.n[near]], 1)]
    m.fill(off, TRACK)
    d = Drawing(m)
    for use, e, n, turn in standing(content, "harbor/quay", "harbor/harbor"):
        if use.split("/")[-1] in BOATS:
            d.boat(e, n, *BOATS[use.split("/")[-1]], turn, (TAPE, RED, TEAL)[int(e) % 3])
    for kind, e, n, size in planted(content, "harbor/trees"):
        d.crown(e, n, 3.6 * size)
    for i, house in enumerate(roofs):
        d.roof(*house, TILES[(i * 7 + int(house[0]) // 60) % len(TILES)])
    d.stroke(0, 0, [*town.BASIN, town.BASIN[0]], wide=2.2)
    d.stroke(0, town.SEA_WALL, [(-120, 0), (1100, 0)], wide=2.2)
    for e, n, tone in ((300, -84, RED), (690, -96, TEAL)):
        d.sailing_boat(e, n, other=tone)
    d.rose(60, -84, 44, RED)
    d.frame()
    d.finish()


def the_pan(m, content):
    m.land = MEADOW
    m.a[:] = MEADOW
    out = np.maximum(np.maximum(40 - m.e, m.e - pan.WIDE + 40), np.maximum(20 - m.n, m.n - pan.DEEP - 20))
    m.heights(coarse(m, lambda e, n: np.maximum(np.maximum(0 - e, e - pan.WIDE), np.maximum(-n, n - pan.DEEP)) / 6 + 8 * pan.noise(e, n, 500, 71)), 9, HILL)
    m.fill(out - 55 - 30 * coarse(m, lambda e, n: pan.noise(e, n, 330, 152, 1.7)), SAND)
    m.box((pan.PIT[0] + pan.PIT[1]) / 2, (pan.PIT[2] + pan.PIT[3]) / 2, pan.PIT[1] - pan.PIT[0], pan.PIT[3] - pan.PIT[2], 0, PATH)
    n, e0, e1 = pan.STRIP
    m.box((e0 + e1) / 2, n, e1 - e0, 2 * pan.HALVES["strip"], 0, mixed("enamelButton", "chalk", 0.55))
    east = m.e > pan.OVAL[0]
    m.fill(np.where(east, np.abs(pan.from_line("round", m.e, m.n)[0]) - pan.HALVES["oval"], 99), mixed("enamelButton", "chalk", 0.55))
    for name in ("oval", "full"):
        off = np.abs(pan.from_line(name, m.e, m.n)[0]) - pan.HALVES[name]
        m.fill(off - 2.5, LINE, 0.6)
        m.fill(off, colour("chalk") * 0.8 + MEADOW * 0.2)
    sheet = Drawing(m)
    sizes = {"stand": (6, 9), "hut": (6.6, 7.2), "control": (6, 5), "land_ferry": (9, 34), "land_cutter": (5, 15), "land_sloop": (4, 11), "land_wreck": (5, 14)}
    for use, e, n, turn in standing(content, "pan/stand", "pan/pits", "pan/strip", "pan/boats"):
        name = use.split("/")[-1]
        if name in sizes:
            w, d = sizes[name]
            a = np.radians(turn) if not name.startswith("land") else None
            if a is None:
                sheet.boat(e, n, 2 * d, 2 * w, turn, (TAPE, RED, TEAL)[int(e) % 3])
            else:
                sheet.roof(e - np.sin(a) * d / 2, n - np.cos(a) * d / 2, w, d, turn, TILES[int(e) % len(TILES)])
    sheet.rose(150, -230, 90)
    sheet.frame()
    sheet.finish()


BOATS = {"land_sloop": (22, 9), "land_cutter": (30, 11), "land_ferry": (54, 17), "land_wreck": (30, 11)}  # a little larger than they are
TEAL_ROOF, TILES = (74, 112, 108), ((142, 90, 68), (154, 104, 78), (128, 94, 78), (116, 106, 92), (150, 112, 92), (96, 106, 104))


def calm(high):
    """Hills as a draughtsman sees them, without each rock."""
    for axis in 0, 1:
        high = sum(np.take(high, np.clip(np.arange(high.shape[axis]) + i, 0, high.shape[axis] - 1), axis) for i in range(-1, 2)) / 3
    return high


def clear_of_roads(m, roads, e, n, high):
    """Moves the foot of what is drawn upright down to where its top leaves the road free."""
    column = int((e - m.e[0, 0]) / m.size)
    for lower in range(0, 36, 3):
        first = int((n - lower - m.n[0, 0]) / m.size)
        if not roads[max(first, 0):first + int(high / m.size), max(column - 4, 0):column + 5].any():
            return n - lower
    return n


def yard(m, content):
    ground = land_map.Ground()
    high = coarse(m, lambda e, n: np.where((n > 0) & (e > 0), ground.at(e, n), land_map.wild_ground(e, n)), 4)
    m.a[:] = MEADOW
    m.land = MEADOW * 0.6 + HILL * 0.4  # all round are hills
    m.heights(np.where(high > 2, high, 0), 5, HILL, most=0.4)
    e, n = m.e[16::32, 16::32], m.n[16::32, 16::32]
    m.relief(calm(np.where((n > 0) & (e > 0), ground.at(e, n), land_map.wild_ground(e, n))), 6)
    m.fill(np.where(high < -0.4, high * 4 + 1.6, 9), SHORE)
    m.fill(np.where(high < -5.4, (high + 5.4) * 4, 9), SAND)
    e0, e1, n, _ = land_map.RAIL
    m.way([(e0, n), (e1, n)], 2.2, PATH)
    for surface, tone in (("dirt", TRACK), ("concrete", ROAD), ("asphalt", ROAD)):
        for name, (kind, wide, _, _) in land_map.ROADS.items():
            if kind == surface:
                m.way(land_map.course(name)[0][::2 if len(land_map.course(name)[0]) > 8 else 1], wide + (1.5 if kind != "dirt" else 0), tone)
    roads = np.abs(m.a - ROAD).max(2) < 0.03
    d = Drawing(m)
    e0, e1, n, _ = land_map.RAIL
    for e in np.arange(e0, e1, 7):
        d.stroke(e, n, [(0, -4), (0, 4)], wide=1.4, cover=150)
    plants = sorted(planted(content, "plants", "country_plants"), key=lambda plant: -plant[2])
    for kind, e, n, size in plants:
        if kind in ("lavender", "poppies"):
            d.disc(e, n, 3.2, (128, 108, 140) if kind == "lavender" else RED, cover=190, flat=0.7)
    for use, e, n, turn in standing(content, "yard", "bakery", "shore", "lido", "pier", "lighthouse", "regatta", "sluice", "country", "tunnel"):
        name = use.split("/")[-1]
        if name in BOATS:
            d.boat(e, n, BOATS[name][0], BOATS[name][1], turn, (TAPE, RED, TEAL)[int(e) % 3])
    for name, w, deep in (("boathouse", 18, 26), ("bakery", 13, 9), ("pump", 16, 9), ("chapel", 9, 16), ("airfield", 26, 20)):
        e, n, *_, turn = land_map.PLACES[name]
        d.roof(e, n, w, deep, turn, TEAL_ROOF)
    for kind, e, n, size in plants:
        if kind == "poplar":
            d.poplar(e, clear_of_roads(m, roads, e, n, 25 * size), size)
        elif kind == "pine":
            d.pine(e, clear_of_roads(m, roads, e, n, 20 * size), size)
    # Beside the pins that the game puts there, and off the roads
    d.lighthouse(1036, 890)
    d.chapel(296, 282)
    d.bakery(362, 530)
    d.pump(906, 530)
    d.lido(142, 706)
    d.sluice(84, 950)
    d.weather_machine(872, 288)
    d.plane(1100, 318)
    d.sailing_boat(812, 706)
    d.sailing_boat(600, 640, TAPE, TEAL)
    d.tunnel(508, 758)
    d.town(468, 16)
    d.town(624, 16, mirrored=True)
    d.rose(-160, 330, 80)
    d.finish()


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
            if name in ("yard", "test_ground"):
                m.fade()
            Image.fromarray((np.clip(m.a[::-1], 0, 1) * 255 + 0.5).astype(np.uint8)).save(folder / f"{name}.png", optimize=True)
        fields.append(f'    "{field}": {{ "worldSize": [{half}, {half}], "worldOffset": [{e}, 0, {n}], "worldScale": 1, "sprite": "ui/maps/{name}" }}')
        print(name, round((folder / f"{name}.png").stat().st_size / 1000), "KB")
    (content / "config" / "maps.later").write_text("// Written by art/map_pictures.py: what the maps show. All pictures are square, as wide as two times their size.\n{\n  \"MapDataDB\": {\n" + ",\n".join(fields) + "\n  }\n}\n")


if __name__ == "__main__":
    main()
