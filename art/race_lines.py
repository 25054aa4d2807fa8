"""Racing lines: the way through a course that keeps the most speed, how fast each class of car takes its bends, and where
computer cars have to brake. Needs numpy only; run alone it prints what it found.
"""
import math
import pathlib
import re
from functools import lru_cache

import numpy as np
import pan_plan as pan
import world_plan as town
from land_map import smooth
from world_plan import Line

STEP = 4.0  # between the points that are moved to find a line
CAR = 0.95  # from the middle of a car to its side, with its mirror
BESIDE = 1.5  # so far beside the line the two columns of a starting grid drive on
POINTS = 8.0  # between the points of a race's line
CLOSEST, CLOSER = 4.0, 0.12  # at least, and as a share of a bend's radius

# Metres of radius and the km/h that cars of a class hold there on asphalt, as they were driven.
GRIP = {
    "D": ((15, 38), (25, 49), (40, 62), (60, 69), (90, 76), (130, 87)), "C": ((15, 40), (25, 51), (40, 64), (60, 72), (90, 82), (130, 93)), "B": ((15, 43), (25, 54), (40, 68), (60, 80), (90, 89), (130, 101)),
    "A": ((15, 45), (25, 56), (40, 72), (60, 85), (90, 92), (130, 106)), "S": ((15, 46), (25, 58), (40, 74), (60, 91), (90, 108), (130, 125))
}
FASTEST = {"D": 155, "C": 175, "B": 200, "A": 225, "S": 260}  # km/h
TO_HUNDRED = {"D": 14.5, "C": 12.0, "B": 9.5, "A": 7.2, "S": 5.2}  # seconds
BRAKES = 7.4  # m/s², a little less than the worst brakes can do


class Course:
    """A middle line with the room on both sides of it, every four metres."""

    def __init__(self, line, closed, room):
        self.closed = closed
        n = round(line.length / STEP)
        self.s = np.arange(n if closed else n + 1) * line.length / n
        self.p, d = line.at(self.s)
        self.right = np.stack([d[:, 1], -d[:, 0]], 1)
        self.left_room, self.right_room = room(self.p, self.right)


@lru_cache
def parked():
    """Where cars stand at the kerbs of Old Harbor."""
    text = "".join(f.read_text() for f in sorted((pathlib.Path(__file__).parent.parent / "content/world/harbor").glob("*.jsonc")))
    return np.array([(float(e), float(n)) for e, n in re.findall(r'"models/town_cars/\w+", "position": \[([-\d.]+), [-\d.]+, ([-\d.]+)\]', text)])


def kerb_room(p, right):
    """How far one can go to either side before a kerb or a parked car comes, in Old Harbor."""
    out = []
    for side in (-1, 1):
        far = np.full(len(p), 11.0)
        open_ = np.ones(len(p), bool)
        for k in np.arange(1.0, 11.0, 0.25):
            off = town.kerb(*(p + right * side * k).T)
            far = np.where(open_ & (off > 0), k - off, far)
            open_ &= off <= 0
        to = parked()[None] - p[:, None]
        aside, along = (to * right[:, None] * side).sum(2), np.abs(to[..., 0] * right[:, None, 1] - to[..., 1] * right[:, None, 0])
        near = np.where((aside > 0) & (along < 11), aside - 1.1, 99).min(1)
        out.append(np.clip(np.minimum(far, near), 2, 11))
    return out


def round_room(p, right):
    """On the round through the basin: as wide as the way of slabs, but for the boats' ramp."""
    e, n = p.T
    half = town.SLIPWAY[1] - 0.4 - 2.5 * smooth(e, 119, 131) * (1 - smooth(e, 242, 258)) * smooth(n, 234, 247)
    middle = town.race_lines()["harbor"][2].p
    aside = ((p - middle[np.linalg.norm(p[:, None] - middle[None], axis=2).argmin(1)]) * right).sum(1)
    return half + aside, half - aside


def even_room(half):
    return lambda p, right: (np.full(len(p), half), np.full(len(p), half))


def bends(p, closed):
    """One over the radius at each point; right is positive."""
    a, c = (np.roll(p, 1, 0), np.roll(p, -1, 0)) if closed else (np.vstack([2 * p[0] - p[1], p[:-1]]), np.vstack([p[1:], 2 * p[-1] - p[-2]]))
    u, v = p - a, c - p
    cross = u[:, 1] * v[:, 0] - u[:, 0] * v[:, 1]
    return 2 * cross / np.maximum(np.hypot(*u.T) * np.hypot(*v.T) * np.hypot(*(c - a).T), 1e-9)


def softly(a, spread, closed):
    k = np.arange(-3 * spread, 3 * spread + 1)
    core = np.exp(-0.5 * (k / spread)**2)
    return np.convolve(np.pad(a, 3 * spread, "wrap" if closed else "edge"), core / core.sum(), "valid")


def speeds(p, closed, who="D"):
    """In km/h at each point: what bends allow, what brakes and engine make of it."""
    radius, grip = np.array(GRIP[who]).T
    bend = np.abs(softly(bends(p, closed), 2, closed))
    r = 1 / np.maximum(bend, 1e-5)
    most = np.interp(r, radius, grip)
    most = np.where(r > radius[-1], grip[-1] * np.sqrt(r / radius[-1]), most)
    v = np.minimum(most, FASTEST[who]) / 3.6
    far = np.linalg.norm(np.roll(p, -1, 0) - p, axis=1)
    top, pull = FASTEST[who] / 3.6, 27.8 / TO_HUNDRED[who] * 1.45
    n = len(p)
    for _ in range(2 if closed else 1):
        for i in range(n - 1, -1, -1):
            if closed or i < n - 1:
                v[i] = min(v[i], math.sqrt(v[(i + 1) % n]**2 + 2 * BRAKES * far[i]))
        for i in range(n):
            if closed or i < n - 1:
                j = (i + 1) % n
                v[j] = min(v[j], math.sqrt(v[i]**2 + 2 * pull * max(0, 1 - (v[i] / top)**1.6) * far[i]))
    return v * 3.6, np.minimum(most, 400), far


def best_line(course, margin, rounds=4):
    """The line with the softest bends, softest where the car speeds up again: so it turns in late and leaves early."""
    n = len(course.p)
    least, most = -np.maximum(course.left_room - margin, 0.0), np.maximum(course.right_room - margin, 0.0)
    if not course.closed:  # off the grid it goes straight
        free = smooth(np.minimum(course.s, course.s[-1] - course.s), 30, 70)
        least, most = least * free, most * free
    eye = np.eye(n)
    if course.closed:
        second, first = np.roll(eye, 1, 1) - 2 * eye + np.roll(eye, -1, 1), np.roll(eye, 1, 1) - eye
    else:
        second, first = (eye[:-2] - 2 * eye[1:-1] + eye[2:]), eye[1:] - eye[:-1]
    weight, a = np.ones(len(second)), np.zeros(n)
    x, y = course.right.T
    for _ in range(rounds):
        h, g = np.zeros((n, n)), np.zeros(n)
        for c, r in ((course.p[:, 0], x), (course.p[:, 1], y)):
            m = second * r
            h += m.T @ (weight[:, None] * m)
            g += m.T @ (weight * (second @ c))
            m = first * r
            h += 2e-4 * m.T @ m
            g += 2e-4 * m.T @ (first @ c)
        h += 1e-7 * eye
        a = boxed(h, g, least, most, np.clip(a, least, most))
        p = course.p + course.right * a[:, None]
        v, _, _ = speeds(p, course.closed, "B")
        faster = softly((np.roll(v, -1) - np.roll(v, 1)), 3, course.closed)
        weight = (1 + 0.35 * np.tanh(faster / 2.5))[slice(None) if course.closed else slice(1, -1)]
    return p, a


def boxed(h, g, least, most, a):
    """The least of a square form between bounds: points that reach one stay there until they are pulled back."""
    low, high = a <= least, a >= most
    for _ in range(80):
        free = ~(low | high)
        a = np.where(low, least, np.where(high, most, a))
        if free.any():
            new = np.linalg.solve(h[np.ix_(free, free)], -(g[free] + h[np.ix_(free, ~free)] @ a[~free]))
            a[free] = new
        below, above = free & (a < least), free & (a > most)
        pull = h @ a + g
        back = (low & (pull < -1e-9)) | (high & (pull > 1e-9)) & (most > least)
        back &= most > least
        if not (below.any() or above.any() or back.any()):
            break
        low, high = (low | below) & ~back, (high | above) & ~back
    return np.clip(a, least, most)


# --------------------------------------------------------------------------
# The ten paths


def old_harbor():
    margin = CAR + BESIDE + 1.0  # for those who are pushed
    for name, (_, closed, line) in town.race_lines().items():
        if name == "harbor":
            yield name, line, closed, round_room, margin, town.round_height
        else:
            yield name, line, closed, kerb_room, margin, lambda e, n: town.town_height(e, n) - town.STEP


def the_pan():
    full, between = pan.LINES["full"], pan.LINES["round"]
    back = Line(np.roll(full.p[::-1], 1, 0), True)
    yield "full", full, True, even_room(pan.HALVES["full"]), CAR + BESIDE + 0.7, pan.height
    yield "back", back, True, even_room(pan.HALVES["full"]), CAR + BESIDE + 0.7, pan.height
    yield "short", between, True, even_room(pan.HALVES["oval"]), CAR + BESIDE + 0.8, pan.height
    for name, long in (("quarter", 402.0), ("half", 805.0)):
        yield name, Line([(pan.STRIP_START, pan.STRIP[0]), (pan.STRIP_START + long, pan.STRIP[0])]), False, even_room(pan.HALVES["strip"]), 0.0, pan.height


def the_yard():
    """From the chapel to the lighthouse, for a bet between neighbors."""
    import land_map as land  # it takes a while

    def road(name, start, end):
        line = Line(land.course(name)[0])
        return line.piece(line.near(*start), line.near(*end))

    way = np.vstack([road("chapel_lane", (216, 300), (213, 462)), [(231, 480), (992, 480)], road("lighthouse_road", (1010, 498), (1062, 677))])  # behind it, the road is straight for those who roll out
    way = Line(way).p
    far = np.append(0, np.cumsum(np.linalg.norm(np.diff(way, axis=0), axis=1)))
    soft = np.stack([softly(np.interp(np.arange(0, far[-1], 1.0), far, c), 5, False) for c in way.T], 1)
    hard = lambda p: (np.abs(p[:, 1] - 480) < 5) & (p[:, 0] > 222) & (p[:, 0] < 1000)  # noqa: E731
    room = lambda p, right: (np.where(hard(p), 3.6, 2.4),) * 2  # noqa: E731
    yield "moll", Line(soft), False, room, CAR + 0.6, land.Ground().at


class Path:
    """A race's line as places some eight metres apart, from the start to the finish; a closed one ends where it begins."""

    def __init__(self, name, line, closed, room, margin, height):
        self.name, self.closed, self.middle, self.height, self.room = name, closed, line, height, room
        course = Course(line, closed, room)
        if name in ("quay", "quarter", "half"):
            self.fine, self.aside = course.p, np.zeros(len(course.p))
        else:
            self.fine, self.aside = best_line(course, margin)
        way = np.vstack([self.fine, self.fine[:1]]) if closed else self.fine
        far = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(way, axis=0), axis=1))])
        self.length = float(far[-1])
        s = self.places(np.append(far[:-1], far[-1]) if closed else far)
        count = len(s) - 1
        self.s, self.points = s, np.stack([np.interp(s, far, c) for c in way.T], 1)
        if closed:
            self.points[-1] = self.points[0]
        d = np.roll(self.points, -1, 0) - np.roll(self.points, 1, 0)
        if closed:
            d[0] = d[-1] = self.points[1] - self.points[-2]
        else:
            d[0], d[-1] = self.points[1] - self.points[0], self.points[-1] - self.points[-2]
        self.ways = d / np.linalg.norm(d, axis=1, keepdims=True)
        self.heights = height(*self.points.T)
        self.far = far[:len(self.fine)]

    def places(self, far):
        """Closer together where it bends sharply: computer cars aim three points ahead, and on eight metres each they would cut such corners."""
        bend = np.abs(softly(bends(self.fine, self.closed), 1, self.closed))
        if self.closed:
            bend = np.append(bend, bend[0])
        gap = np.clip(CLOSER / np.maximum(bend, 1e-4), CLOSEST, POINTS)
        s = np.arange(0, far[-1], 1.0)
        gap = np.interp(s, far, gap)
        reach = np.arange(-8, 27)
        around = s[:, None] + reach
        around = around % far[-1] if self.closed else np.clip(around, 0, far[-1] - 1)
        gap = gap[np.minimum(around.astype(int), len(s) - 1)].min(1)
        gap = softly(gap, 5, self.closed)
        steps = np.concatenate([[0], np.cumsum(1 / gap)])
        count = round(steps[-1])
        return np.interp(np.arange(count + 1) * steps[-1] / count, steps, np.append(s, far[-1]))

    def speed(self, who):
        return speeds(self.fine, self.closed, who)

    def corners(self):
        """Where the slowest points are, with the speeds of all classes: (metres along, radius, {class: km/h})."""
        v, most, _ = self.speed("D")
        bend = np.abs(softly(bends(self.fine, self.closed), 2, self.closed))
        out, n = [], len(v)
        for i in range(n):
            near = [(i + k) % n if self.closed else min(max(i + k, 0), n - 1) for k in range(-7, 8)]
            if most[i] < 0.93 * FASTEST["D"] and most[i] == most[near].min() and (not out or self.far[i] - out[-1][0] > 20):
                out.append((float(self.far[i]), float(1 / bend[i]), {who: float(self.speed(who)[1][i]) for who in GRIP}))
        return out


def paths(only=None):
    yard = the_yard() if not only or "moll" in only else ()
    return {p[0]: Path(*p) for p in (*old_harbor(), *the_pan(), *yard) if not only or p[0] in only}


if __name__ == "__main__":
    for name, path in paths().items():
        times = [f"{who} {np.sum(path.speed(who)[2][:None if path.closed else -1] / np.maximum(path.speed(who)[0][:None if path.closed else -1] / 3.6, 3)):.0f} s" for who in GRIP]
        print(f"path_{name}: {path.length:.0f} m, {len(path.points)} points, {path.aside.min():.1f} to {path.aside.max():.1f} m beside the middle; {', '.join(times)}")
        print("   bends: " + ", ".join(f"{s:.0f} m R{r:.0f} {v['D']:.0f}-{v['S']:.0f}" for s, r, v in path.corners()))
