"""What all Brumbels share: the short round nose with its big eyes, white wheels, black lips round the arches."""
from car_body import *  # noqa: F403

NOSE_TOP, LAMP_LOW, LAMP_HIGH = 0.7575, 0.532, 0.752

car_surface.MAKER = "BRUMBEL"
MATERIALS["plastic_white"] = ((0.80, 0.78, 0.70), 0, 0.35, 1, 0)

deck = curve([-2.1, -1.9, -0.85, 0.2, 1.3, 2.1], [0.812, 0.843, 0.900, 0.904, 0.905, 0.898])
sill = curve([-2.1, -1.7, -1, 1, 1.7, 2.1], [0.28, 0.24, 0.20, 0.20, 0.24, 0.30])
section = curve([0, 0.20, 0.50, 0.70, 0.86, 1], [0.93, 0.975, 1, 0.998, 0.982, 0.950])
HOOD_EDGE = [(0.70, -0.955), (0.36, -1.025), (0, -1.045), (-0.36, -1.025), (-0.70, -0.955)]
HOOD = common(polygon([(-0.70, -2.4), (0.70, -2.4), *HOOD_EDGE], (0, 0, 0, 0.3, 0.3, 0.3, 0), "top"),
              beyond("z", NOSE_TOP + 0.0025))
HOOD_HOLES = [
    polygon([(x * s, y) for x, y in hole], 0.05, "top") for s in (1, -1)
    for hole in (((0.06, -1.80), (0.46, -1.76), (0.52, -1.48), (0.06, -1.44)), ((0.06, -1.36), (0.52, -1.40),
                                                                               (0.55, -1.14), (0.06, -1.18)))
]
SLAM = ((0.61, -1.872), (0.32, -1.932), (0, -1.950), (-0.32, -1.932), (-0.61, -1.872))
NOSE = common(below("y", -1.88), below("z", NOSE_TOP))
FENDER = common(
    polygon([(-1.88, 0.1), (-0.72, 0.1), (-0.72, 1), (-2.3, 1), (-2.3, NOSE_TOP), (-1.88, NOSE_TOP)]),
    mirrored(beyond("x", 0.3)))
SCREEN = common(polygon([(-0.680, 0.935), (0.680, 0.935), (0.600, 1.362), (-0.600, 1.362)], 0.06, "front"),
                below("y", 0.2))


def arch_outline(y):
    """Round wheel opening."""
    corners = [(-0.372, 0), (-0.370, 0.42), (-0.245, 0.655), (0.245, 0.655), (0.370, 0.42), (0.372, 0)]
    return arch_curve(y, corners, (0, 0.17, 0.20, 0.20, 0.17, 0))


def lower_skin(tail, bow=0.05):
    """Lower body that ends at `tail`."""
    arches = wheel_openings(arch_outline)
    width = curve([-2.1, -1.7, -0.8, 0.6, tail - 0.45, tail], [0.905, 0.975, 1, 1, 0.990, 0.955])

    def shape(p):
        x, y, t = p[:, 0], p[:, 1], p[:, 2] / 0.70
        s = np.abs(x) / 0.83
        nose, back = np.clip((-1.5 - y) / 0.6, 0, 1), np.clip((y - tail + 0.5) / 0.5, 0, 1)
        top = np.clip(t, 0, 1)**8
        crown = np.clip((0.52 - np.abs(x)) / 0.16, 0, 1)  # the bonnet is one soft cushion
        z = sill(y) + t * (deck(y) - sill(y)) + top * 0.020 * (1 - s**2)
        z += top * 0.016 * crown * crown * (3 - 2 * crown) * np.clip((-0.95 - y) / 0.2, 0, 1)
        q = np.stack([
            x * width(y) * section(t), y + nose * (0.135 * s**2 + 0.045 * t) - back * (bow * s**2 + 0.025 * t), z
        ], 1)
        flare = np.exp(-((np.maximum(arches(q), 0) / 0.055)**2)) * np.clip((0.82 - z) / 0.14, 0, 1)
        q[:, 0] += np.sign(x) * flare * 0.022 * (s > 0.9)
        return q

    arch_lines = lines_at_arches()
    arch_lines = [y for y in arch_lines if y < tail - 0.12]
    return round_box_skin(lines(-0.83, 0.83, 0.12, 0.07, 3, (-0.52, -0.44, -0.36, 0.36, 0.44, 0.52)),
                          lines(-2.1, tail, 0.12, 0.11, 4, arch_lines), lines(0, 0.70, 0.070, 0.06, 3),
                          (0.07, 0.11, 0.055), "z").bend(shape)


def cabin_skin(lower, back, lean, bow=0.03):
    """Upright cabin whose rear stands at `back` and leans forward by `lean` up to the roof."""
    rest, middle, half = resting_height(lower), (back - 0.45) / 2, (back + 0.45) / 2

    def shape(p):
        s, n, h = p[:, 0] / 0.70, p[:, 1] / 2.4, p[:, 2] / 0.50
        front, rear = -0.90 + 0.57 * h, back - lean * h
        y = front + n * (rear - front) + (1 - s**2) * (bow * n**3 - 0.085 * (1 - n)**3)
        x = s * (0.768 - 0.118 * h - 0.07 * (h - 0.5)**2)
        base = rest(s * 0.750, y) - 0.003
        roof = 1.397 + 0.020 * (1 - ((y - middle) / half)**2) + 0.018 * (1 - s**2)
        return np.stack([x, y, base + h * (roof - base)], 1)

    return round_box_skin(lines(-0.70, 0.70, 0.14, 0.080, 3), lines(0, 2.4, 0.15, 0.12, 4),
                          lines(0, 0.50, 0.10, 0.055, 3), (0.080, 0.12, 0.055), "z").bend(shape)


def arch_trim(b, y):
    """Black lip round the left wheel opening, which takes the scratches."""
    line = []
    for a, h in b.arch_outline(y):
        way = unit((a - y, h - 0.30)) * 0.014
        if h > 0.27:
            line.append(b.lower.at("side", a + way[0], h + way[1])[0] - (0.002, 0, 0))
    profile = [(-0.022, -0.012), (0.022, -0.012), (0.022, 0.006), (0.012, 0.014), (-0.012, 0.014), (-0.022, 0.006)]
    return sweep(profile, line, "plastic_black", up=(1, 0, 0))


def front_line(b, z, x0, x1, n=13, push=0.0):
    """Points along the curved front of the car at height z."""
    return np.array([b.lower.at("front", x, z)[0] + (0, push, 0) for x in np.linspace(x0, x1, n if fine() else 5)])


def build_front(b, base, bars=4, name=""):
    """Black band with the grille between the eyes; it carries the maker's badge or, in large letters, a name."""
    grille = common(polygon([(-0.352, LAMP_LOW), (0.352, LAMP_LOW), (0.352, LAMP_HIGH), (-0.352, LAMP_HIGH)], 0.012,
                            "front"), NOSE)
    part("front panel", nose_panel(b, LAMP_LOW - 0.0015), (0, -2.0, 0.6), base)
    g = panel(b.lower.shift(-0.045), grille, 0.01, 0.001, "plastic_black", "plastic_black", False, 1)
    for z in np.linspace(LAMP_LOW + 0.024, LAMP_HIGH - 0.024, bars):
        g += sweep([(-0.016, -0.006), (0.014, -0.0075), (0.014, 0.0075), (-0.016, 0.006)],
                   front_line(b, z, -0.350, 0.350, push=0.014), "plastic_black")
    g += seal(b.lower, grille, 0.012, 0.005, "plastic_black")
    z = (LAMP_LOW + LAMP_HIGH) / 2
    badge = b.lower.at("front", 0, z)[0] + (0, -0.006, 0)
    if name:
        g += letters(name, 0.062).turn("x", 90).move(*badge).move(y=0.008)
    else:
        g += prism(oval(0.040, 0.022, 0.9, 12), 0.014, "y", badge, 0, "plastic_black") + emblem(0.110).turn("x", 90).move(*badge).move(y=-0.006)
    o = part("grille", g, (0, -2.05, 0.64))
    bolts(o, [(x, -2.1, 0.745) for x in (-0.30, 0.30)], (0, 0, 1), 8)


def build_eyes(b, r=0.092, at=0.535):
    """Big round head lamps, with the turn signals round the corner."""
    z = (LAMP_LOW + LAMP_HIGH) / 2
    place = common(polygon([(0.360, LAMP_LOW), (0.700, LAMP_LOW), (0.700, LAMP_HIGH), (0.360, LAMP_HIGH)], 0.012,
                           "front"), NOSE)
    corner = common(beyond("x", 0.708), beyond("z", LAMP_LOW), below("z", LAMP_HIGH), NOSE)
    head = panel(b.lower.shift(-0.020), without(grow(place, 0.004), circle((at, z), r * 0.95, "front")), 0.006, 0.001,
                 "plastic_black", "plastic_black", False, 2)
    spot = b.lower.at("front", at, z)[0] + (0, 0.006, 0)
    head += round_lamp(r, spot) + seal(b.lower, place, 0.012, 0.005, "plastic_black")
    head += box((0.32, 0.040, 0.12), (0.530, -1.905, z), 0.01, "plastic_black")
    turn_ = panel(b.lower, grow(corner, -0.002), 0.03, 0.003, "lens_orange", "plastic_black", True, 1)
    for side in SIDES:
        o = part(f"light f{side}", sided(side, head), sided(side, (0.53, -1.98, z)), kind="light")
        bolts(o, sided(side, [(x, -1.93, 0.765) for x in (0.42, 0.66)]), (0, 0, 1), 8)
        for beam in ("low beam", "high beam"):
            lamp(o, beam, sided(side, spot), beam, (0, -1, 0))
        t = part(f"indicator f{side}", sided(side, turn_), sided(side, (0.77, -1.96, z)), o)
        lamp(t, "lamp", sided(side, (0.78, -1.97, z)), "turn", sided(side, (0.6, -0.8, 0)))


def build_tail_lamps(b, region, bands, ribs=()):
    """Upright rear lamps of the left side and their mirror image; `bands` are (lens, light, from, to) in height."""
    left, back = common(region, LEFT), Geo()
    for lens, _, lo, hi in bands:
        back += panel(b.lower, grow(common(left, beyond("z", lo), below("z", hi)), -0.0018), 0.03, 0.003, lens,
                      "plastic_black", False)
    back += seal(b.lower, left, 0.012, 0.006)
    back += lamp_pan(b, left)
    x, low, high = 0.665, bands[0][2], bands[-1][3]
    y = b.lower.at("back", x, (low + high) / 2)[0][1]
    back += lamp_housing((0.16, 0.04, high - low - 0.04), (x, y - 0.05, (low + high) / 2))
    for z in ribs:
        back += rib(b, z, 0.595, 0.760)
    for side in SIDES:
        o = part(f"lights back {side}", sided(side, back), sided(side, (x, y, (low + high) / 2)), kind="light")
        bolts(o, sided(side, [(x, y - 0.07, z) for z in (low + 0.04, high - 0.04)]), (0, -1, 0), 8)
        for _, light, lo, hi in bands:
            lamp(o, light, sided(side, (x, y + 0.01, (lo + hi) / 2)), light, (0, 1, 0))


def build_bumpers(b, tail, mat="plastic_black", over=True):
    """Thick rubber bumpers, the front one with two small horns."""
    thick = [(0, -0.085), (0.032, -0.085), (0.050, -0.070), (0.056, -0.02), (0.056, 0.045), (0.046, 0.072),
             (0.030, 0.082), (0, 0.085), (-0.02, 0.07), (-0.02, -0.07)]
    lip = [(-0.01, -0.02), (0.035, -0.02), (0.03, 0.012), (-0.01, 0.012)]
    start = REAR_AXLE + 0.43
    for name, s, end, begin in (("bumper front", -1, 2.085, 1.715), ("bumper back", 1, tail - 0.025, start)):
        half = [(0.812, begin * s), (0.812, (end - 0.085) * s), (0.5, (end - 0.018) * s)]
        plan = fillet(half + [(0, end * s)] + [(-x, y) for x, y in half[::-1]], (0, 0.13, 0.3, 0.3, 0.3, 0.13, 0),
                      7 if fine() else 3)
        path = np.column_stack([plan, np.full(len(plan), 0.43)])
        g = sweep([(a * s, c) for a, c in thick], path, mat)
        view, low = "front" if s < 0 else "back", np.linspace(0.765, -0.765, 17 if fine() else 7)
        g += sweep([(a * s, c) for a, c in lip], [b.lower.at(view, x, 0.318)[0] - (0, 0, 0.02) for x in low],
                   "plastic_black")
        if fine() and s < 0:
            g += both(box((0.050, 0.030, 0.150), (0.345, -end - 0.055, 0.440), 0.012, "rubber"))
        elif fine():
            g += both(box((0.110, 0.014, 0.026), (0.52, end + 0.045, 0.445), 0.005, "lens_red"))
        o = part(name, g, (0, end * s, 0.43))
        bolts(o, [(x, (end - 0.10) * s, 0.43) for x in (-0.5, -0.35, 0.35, 0.5)], (0, -s, 0), 13)
        if s < 0:
            plate(o, "front", (0, -end - 0.0625, 0.430))


def build_gate(b, name, bright="chrome"):
    """Tail gate with its window, hung from the roof."""
    r = grow(b.trunk, -GAP)
    g = panel(b.lower, common(r, outside(b.hole)), 0.014, refine=2) + panel(b.cabin, without(r, b.rear_screen), 0.020, refine=2)
    low = common(r, outside(b.hole), below("z", 0.86))
    g += panel(b.lower.shift(-0.016), grow(low, -0.035), 0.012, 0.004, "vinyl", "vinyl", True, 0)
    y = b.lower.at("back", 0, 0.80)[0][1]
    g += box((0.30, 0.026, 0.030), (0, y + 0.006, 0.822), 0.008, "plastic_black")  # grip with the plate's lamp
    g += rod(0.011, 0.014, "y", (0, y + 0.006, 0.782), 16, 0.002, "chrome")
    for text, x in (("BRUMBEL", 0.345), (name, -0.375)):
        at = b.lower.at("back", x, 0.822)[0]
        slope = np.degrees(np.arctan2(b.lower.at("back", x + 0.03, 0.822)[0][1] - b.lower.at("back", x - 0.03, 0.822)[0][1],
                                      0.06))
        g += letters(text, 0.026, bright).turn("x", 90).turn("z", 180 + slope).move(at[0], at[1] + 0.003, 0.822)
    g += badge_on(b.lower, "back", 0, 0.872, 0.072, bright)
    y, z = b.trunk_hinge
    o = part("trunk", g, (0, y, z), hinge=(1.0, 0.0, 0.0), open=76.0)
    bolts(o, [(x * s, y, z - 0.036) for s in (1, -1) for x in (0.38, 0.46)], (0, -1, 0), 10)
    build_screen(b, "rear window", b.rear_screen, o)
    at = b.lower.at("back", 0, 0.690)[0]
    plate(o, "back", at + (0, 0.006, 0), lean=-2, back=True)
    foot = b.cabin.at("back", 0, 0.975)[0] + (0, 0.008, 0)
    blade = [b.cabin.at("back", x, 1.000 + 0.02 * x)[0] + (0, 0.014, 0) for x in (-0.02, 0.20, 0.42)]
    g = sweep(rectangle(0.006, 0.016), blade, "rubber", up=(0, 1, 1))
    g += tube([foot, blade[1] + (0, 0.010, 0)], 0.005, 6, 2, "plastic_black", False)
    g += rod(0.016, 0.030, "y", foot, 14, 0.004, "plastic_black")
    part("rear wiper", g, foot, o)
    return o


def rim():
    """White steel wheel with eight round holes and a small bright cap."""
    face = [(0.186, -0.060), (0.174, -0.058), (0.160, -0.064), (0.124, -0.078), (0.090, -0.068), (0.064, -0.060)]
    disc = lathe([(0, -0.056), *face[::-1], *[(r, y + 0.010) for r, y in face], (0, -0.046)], sides_of_wheel(36), "y",
                 mat="plastic_white")
    hole = prism(oval(0.021, 0.021, 1, 12), 0.10, "y", (0, -0.06, 0.132), 0, "metal_dark")
    g = rim_well("plastic_white") + pierce(disc, face, join(*[hole.turn("y", 45 * i) for i in range(8)]))
    g += lathe([(0.034, -0.058), (0.033, -0.076), (0.026, -0.083), (0, -0.086)], sides_of_wheel(20, 40), "y", mat="chrome")
    return g + sheet_quad("badge car", 0.030, 0.015).turn("x", 90).move(0, -0.0865, 0)
