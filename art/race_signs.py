"""Boards with arrows at crossings and sharp bends, for whoever races there for the first time: they close the streets that the
race does not take, and stand straight ahead of each turn. Needs numpy only.
"""
import math
import pathlib
import re
from functools import lru_cache

import numpy as np
import pan_plan as pan
import world_plan as town

LARGE, USUAL = 1.35, 1.0  # so large that they are seen above the car one drives, where there is room
LONG, DEEP, TWO = 4.9, 0.3, 2.7  # of a usual board, and from the middle of two to each
BEFORE, BEHIND = 48.0, 26.0  # metres along the way from which a crossing is looked at, and where the way leads
TAKEN, AT = 8.0, 16.0  # metres from a street or a crossing within which a race follows it
SHARP, TURNS, INTO = 60.0, 45.0, 35.0  # metres of radius and degrees of a bend that one has to be told of, and from its middle to both ends
WIDE, SOFTEST = 120.0, 200.0  # metres of radius of a bend that a fast car has to be told of too, and where it begins
OPEN = 175.0, 35.0  # the same of a bend on the Pan, where no street shows how it goes on
APART = 60.0  # metres between a bend and the crossing whose arrow is enough for both
FROM_LINE = 7.0  # nobody who is pushed aside runs into a board
BESIDE_WAY = 20.0, 9.0  # metres from the middle of the way through the basin: on the quay, where one comes fast, and elsewhere
LEVEL = 0.6  # metres; no board hangs over an edge
MASS, CLOTH_MASS = 100, 38  # whoever runs into a board tears it out and drives on; a heavy one would hang on his corner
CLOTHS, CLOTH = ("haddock", "gazette"), 1.1  # close a street where the way goes straight on: an arrow there would send drivers away from it


class Harbor:
    """Old Harbor, where nobody drives during a race."""
    folder, is_busy, is_open = "content/world/harbor", False, False
    has_boards = staticmethod(lambda p: False)

    @staticmethod
    def off_road(p):
        return town.kerb(*p.T)

    @staticmethod
    def ground(p):
        return town.town_height(*p.T) - np.where(town.kerb(*p.T) < 0, town.STEP, 0)

    @staticmethod
    def crossings():
        """Where a street ends at another: its middle, and each arm as points a metre apart that lead away."""
        for name, end, other in (("market", 0, "ring"), ("market", -1, "ring"), ("lane", 0, "ring"), ("lane", -1, "market")):
            yield crossing(town.MIDDLES[name], end, town.MIDDLES[other])


class Basin(Harbor):
    """The round that leaves the streets: what it does not take of the quay belongs to the boards."""
    ground = staticmethod(lambda p: town.round_height(*p.T))

    @staticmethod
    def off_road(p):
        way = town.race_lines()["harbor"][2].p
        return np.linalg.norm(way[None] - np.atleast_2d(p)[:, None], axis=2).min(1) - np.where(town.kerb(*np.atleast_2d(p).T) < 3, *BESIDE_WAY)


class Yard:
    """The roads round the boathouse. Others drive on the shore road, so nothing closes it."""
    folder, is_busy, is_open = "content/world", True, False
    has_boards = staticmethod(lambda p: False)

    def __init__(self):
        import land_map as land  # it takes a while
        self.land = land
        self.shore = town.Line(land.course("shore_loop")[0], True)
        self.ground = lambda p, at=land.Ground().at: at(*p.T)  # noqa: E731

    def off_road(self, p):
        return np.linalg.norm(self.shore.p[None] - np.atleast_2d(p)[:, None], axis=2).min(1) - self.land.ROADS["shore_loop"][1] / 2

    def crossings(self):
        for name in ("chapel_lane", "lighthouse_road"):
            own = town.Line(self.land.course(name)[0])
            for end in (0, -1):
                if self.off_road(own.p[end])[0] < 12:
                    yield crossing(own, end, self.shore)


class Pan:
    """No streets, and boards in its bends already."""
    folder, is_busy, is_open = "content/world/pan", False, True
    has_boards = staticmethod(lambda p: True)

    @staticmethod
    def ground(p):
        return pan.height(*p.T)

    @staticmethod
    def crossings():
        return ()


class BetweenShips(Pan):
    """Where the short race leaves the asphalt nobody has put up boards."""

    @staticmethod
    def has_boards(p):
        return abs(p[1] - pan.OVAL[1]) > pan.OVAL[3] - 20

    @staticmethod
    def off_road(p):
        return np.abs(pan.from_line("round", *np.atleast_2d(p).T)[0]) - pan.HALVES["oval"] - 6


def crossing(own, end, over):
    at = over.near(*own.p[end])
    stem = own.p if end == 0 else own.p[::-1]
    return over.at(at)[0][0], [over.at(at + np.arange(60.0))[0], over.at(at - np.arange(60.0))[0], stem[:60]]


@lru_cache
def place_of(name):
    return Yard() if name == "moll" else BetweenShips() if name == "short" else Pan() if name in ("full", "back") else Basin() if name == "harbor" else Harbor()


@lru_cache
def things(folder):
    """What stands there already."""
    text = "".join(f.read_text() for f in sorted((pathlib.Path(__file__).parent.parent / folder).glob("*.jsonc")))
    return np.array([(float(e), float(n)) for e, n in re.findall(r'"position": \[([-\d.]+), [-\d.]+, ([-\d.]+)\]', text)])


def footprint(at, look, scale):
    side = np.array((look[1], -look[0]))
    return np.array([at + side * LONG * scale * x + look * DEEP * y for x in np.linspace(-0.5, 0.5, 7) for y in (-1, 1)])


def is_free(place, at, look, scale):
    to = things(place.folder) - at
    return not np.any((np.abs(to @ (look[1], -look[0])) < LONG * scale / 2 + 0.5) & (np.abs(to @ look) < 1.0))


def stands_clear(path, at, look, scale):
    far = np.linalg.norm(footprint(at, look, scale)[:, None] - path.fine[None], axis=2)
    return far.min() > FROM_LINE


def unit(v):
    return v / np.linalg.norm(v)


def bends(path):
    """Each bend: the middle of a sharp one and the beginning of a wide one, what one looks at before it, the way one comes there, and "left" or "right"."""
    at = lambda s: np.array([np.interp(s % path.length if path.closed else s, path.far, c) for c in path.fine.T])  # noqa: E731
    way = lambda s: unit(at(s + 1) - at(s - 1))  # noqa: E731

    def turn(a, b):
        return math.degrees(math.atan2(a[1] * b[0] - a[0] * b[1], a @ b))

    last = None
    widest, least = OPEN if place_of(path.name).is_open else (WIDE, TURNS)
    for s, radius, _ in path.corners():
        into = INTO if radius < SHARP else 2 * INTO
        if radius > widest or not abs(turn(way(s - into), way(s + into))) > least:
            continue
        comes, side = way(s - INTO), "right" if turn(way(s - into), way(s + into)) > 0 else "left"
        if radius >= SHARP:
            while abs(turn(way(s - 10), way(s))) > math.degrees(10 / SOFTEST):
                s -= 2
        if last is None or abs(s - last) > INTO:
            yield at(s), at(s - INTO) + comes * INTO, comes, side
        last = s


def boards(path):
    """(Place, turn, scale, "left", "right" or "ahead") of each board along a race, and (place, "left", "right" or "ahead") of each turn."""
    signs, ways, place = [], [], place_of(path.name)

    def stand_ahead(middle, comes, put):
        """Behind the far kerb is what one looks at."""
        side = np.array((comes[1], -comes[0]))
        for scale, x in ((scale, x) for scale in (LARGE, USUAL) for x in sorted(np.arange(-7.0, 7.5, 0.5), key=abs)):
            row = [middle + side * (x + TWO * scale * k) for k in (-1, 1)]
            for i, at in enumerate(row):
                while place.off_road(at)[0] < 0.9:
                    at = at + comes * 0.2
                row[i] = at
            if all(stands_clear(path, at, -comes, scale) and is_free(place, at, -comes, scale) and np.ptp(place.ground(footprint(at, -comes, scale))) < LEVEL for at in row):
                for at in row:
                    put(at, -comes, scale)
                return
        print(f"no room behind the turn at {np.round(middle)}")

    for middle, arms in place.crossings():
        taken = [np.linalg.norm(path.fine - arm[40], axis=1).min() < TAKEN for arm in arms]
        far = np.linalg.norm(path.fine - middle, axis=1)
        if far.min() > AT or sum(taken) < 2:
            continue
        s = path.far[int(np.argmin(far))]
        eye, here, on = (np.array([np.interp((s + k) % path.length if path.closed else s + k, path.far, c) for c in path.fine.T]) for k in (-BEFORE, 0, BEHIND))
        comes, goes = unit(here - eye), unit(on - here)
        turn = math.degrees(math.asin(np.clip(comes[1] * goes[0] - comes[0] * goes[1], -1, 1)))
        way = "ahead" if abs(turn) < 30 else "right" if turn > 0 else "left"
        ways.append((here, way))

        def put(at, look, scale):
            signs.append((at, look, scale, way))  # noqa: B023

        for arm, is_taken in zip(arms, taken):
            if is_taken or place.is_busy:
                continue
            for k in range(8, 40):
                back = unit(arm[k] - arm[k + 1])
                look = unit(back + unit(eye - arm[k]))
                across = np.array((back[1], -back[0]))
                apart = TWO * LARGE * max(look @ back, 0.75)
                both = [arm[k] + across * apart * x for x in (-1, 1)]
                if all(stands_clear(path, at, look, LARGE) and is_free(place, at, look, LARGE) for at in both):
                    for at in both:
                        put(at, look, LARGE)
                    break
            else:
                print(f"no room to close a street at {np.round(middle)}")
        ahead = next((arm for arm, is_taken in zip(arms, taken) if not is_taken and unit(arm[20] - arm[0]) @ comes > 0.8), None)
        if abs(turn) < 30 or ahead is not None and not place.is_busy:
            continue
        if ahead is not None:  # it goes on, for others: the boards stand beside it
            side = np.array((comes[1], -comes[0]))
            middle = ahead[14] - side * math.copysign(LONG * LARGE + 3, turn)
        stand_ahead(middle, comes, put)
    for here, ahead, comes, way in bends(path):
        if all(np.linalg.norm(here - at) > APART for at, _ in ways):
            ways.append((here, way))
            if not place.has_boards(here):
                stand_ahead(ahead, comes, lambda at, look, scale: signs.append((at, look, scale, way)))  # noqa: B023
    return signs, ways


def content(path):
    """The same as a part of the path's scene."""
    signs, ways = boards(path)
    ground = lambda p: float(np.max(place_of(path.name).ground(p)))  # noqa: E731
    lines = []
    for k, (at, way) in enumerate(ways):
        lines.append(f'    "+turn {k + 1}": {{ "position": [{at[0]:.2f}, {ground(at[None]):.2f}, {at[1]:.2f}], "RaceTurn": "{way}" }}')
    for k, (at, look, scale, way) in enumerate(signs):
        turn = math.degrees(math.atan2(*look)) % 360
        thing, scale, mass, sound = (f"banner {CLOTHS[k % 2]}", CLOTH, CLOTH_MASS, "") if way == "ahead" else (f"bend {way}", scale, MASS, ' "sound": "sounds/board_hit" ')
        lines.append(f'    "+board {k + 1}": {{ "use": "models/pan_things/{thing}", "position": [{at[0]:.2f}, {ground(footprint(at, look, scale)) + 0.02:.2f}, {at[1]:.2f}], "angles": [0, {turn:.1f}, 0], "scale": {scale}, "Body": {{ "mass": {mass} }}, "SolidParts": {{}}, "Quorv_Prop": {{{sound}}}, "NearOnly": 300 }}')
    return ',\n  "+turns": {\n' + ",\n".join(lines) + "\n  }"


if __name__ == "__main__":
    import race_lines
    for name, path in race_lines.paths(["harbor", "long", "market", "hill", "full", "back", "short", "moll"]).items():
        signs, ways = boards(path)
        print(name, [(w, np.round(p).tolist()) for p, w in ways])
        for at, look, _, way in signs:
            print("   ", np.round(at, 1).tolist(), round(math.degrees(math.atan2(*look)) % 360), way, f"{np.linalg.norm(path.fine - at, axis=1).min():.1f} m from the line, {place_of(name).off_road(at)[0]:.1f} m off the road")
