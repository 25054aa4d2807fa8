"""Faces: heads from many shapes, with lids that close, a mouth that opens and brows that act. All at life size."""
import numpy as np
from artkit import MATERIALS
from person_hair import hairline, lock
from person_kit import *  # noqa: F403
from shapes import lathe, rotation, tube, unit

MATERIALS.update({
    "skin": ((0.55, 0.29, 0.19), 0, 0.60, 1, 0),
    "mouth": ((0.085, 0.014, 0.014), 0, 0.55, 1, 0),
    "tongue": ((0.42, 0.085, 0.080), 0, 0.45, 1, 0),
    "teeth": ((0.72, 0.68, 0.58), 0, 0.30, 1, 0),
    "eye_white": ((0.72, 0.69, 0.63), 0, 0.22, 1, 0),
    "eye_dark": ((0.006, 0.005, 0.005), 0, 0.10, 1, 0),
    "iris": ((0.10, 0.045, 0.02), 0, 0.14, 1, 0),
    "lash": ((0.030, 0.016, 0.012), 0, 0.6, 1, 0),
    "glasses": ((0.03, 0.022, 0.02), 0, 0.35, 1, 0),
})

FACE = dict(width=1.0,    # of the skull
            jaw=1.0,      # its corners
            chin=1.0,
            long=0.0,     # metres that the chin hangs lower
            tall=0.0,     # draws out all below the eyes
            full=0.0,     # round or hollow cheeks
            cheeks=1.0,
            nose=1.0,
            hook=0.0,     # a bump on its back, in metres
            tip=0.0,      # metres that its tip hangs; negative turns it up
            lips=1.0,
            smile=0.5,
            ears=1.0,
            brow=1.0,     # how thick
            tilt=0.0,     # of the brows: stern above 0, worried below
            bags=0.0,     # below the eyes
            neck=1.0,
            stubble=0.0,
            lash=0.0,     # long ones
            beard=1.0)    # how long, if there is one

PLAIN = (0.96, 0.5)  # on the picture of skin


def mouth_line(f):
    """Height of the mouth at x, and its half width."""
    w = 0.0255 + 0.003 * f["smile"]
    return (lambda x: MOUTH[2] + 0.0070 * f["smile"] * (x / w)**2), w


def socket(f):
    """Where the skin is open over the eyeball and its upper lid."""
    up, low = np.radians(54), np.radians(-LIDS_MEET)

    def wedge(p):
        q = p - EYE
        r = np.maximum(np.linalg.norm(q, axis=1), 1e-6)
        aside = np.arcsin(np.clip(q[:, 0] / r, -1, 1)) / np.radians(54)
        rise = np.arctan2(q[:, 2], -q[:, 1])
        fade = np.clip(1 - np.abs(aside)**2.6, -0.5, 1)
        edge = np.maximum(rise - up * fade, -rise - low * fade) * EYE_R
        return np.max([edge, EYE_R - 0.002 - r, r - EYE_R - 0.012], 0)

    return wedge


def head_field(f):
    w, j = f["width"], f["jaw"]
    skull = ball((0, 0.014, 1.664), (0.0800 * w, 0.097, 0.094))
    face = ball((0, -0.014, 1.596), (0.0680 * w, 0.068, 0.082))
    jaw = pair(limb((0.032 * j, 0.002, 1.542), (0.012 * j, -0.046, 1.516 - f["long"]), 0.034, 0.025))
    chin = ball((0, -0.062, 1.508 - f["long"]), (0.022 * f["chin"], 0.018 * f["chin"]**0.5, 0.017))
    muzzle = ball((0, -0.050, 1.546), (0.035, 0.0305, 0.031))
    cheek = pair(ball((0.037 * w, -0.049, 1.581), 0.0310 * f["cheeks"]))
    ridge = pair(limb((0.012, -0.075, 1.6530), (0.046, -0.058, 1.6515), 0.0125, 0.0115))
    base = union(0.03, skull, face, jaw, chin, cheek, muzzle)
    base = union(0.018, base, ridge)
    base = minus(0.014, base, pair(ball(EYE + (0, -0.026, 0.001), (0.020, 0.011, 0.014))))
    base = union(0.009, base, pair(ball(EYE, EYE_R + 0.0036)))
    if f["bags"]:
        base = union(0.006, base, pair(ball(EYE + (0.001, -0.0120, -0.0150), (0.0120, 0.006, 0.0050 * f["bags"]))))
    line, half_width = mouth_line(f)
    x = np.linspace(-half_width, half_width, 7)
    skin = settle(base, np.column_stack([x, np.full(7, -0.10), line(x)]), 6)  # the mouth follows the face
    bow = 1 - (x / half_width)**2
    thick = 0.0058 * f["lips"] * (0.45 + 0.55 * bow)
    base = union(0.006, base, chain(skin + np.column_stack([0 * x, 0.0020 + 0 * x, -0.0052 * bow]), thick * 1.15))
    base = union(0.004, base, chain(skin + np.column_stack([0 * x, 0.0022 + 0 * x, 0.0048 * bow]), thick * 0.85))
    n, drop = 1.10 * f["nose"], f["tip"]
    end = np.array((0, -0.090 - 0.0080 * n, 1.585 - drop))
    nose = union(0.008, limb((0, -0.074, 1.642), end, 0.0085, 0.0125 * n),
                 ball(end + (0, -0.002, 0.000), (0.0125 * n, 0.0120 * n, 0.0112 * n)),
                 pair(ball((0.0118 * n, -0.0865, 1.5815 - 0.4 * drop), (0.0088 * n, 0.0115, 0.0080 * n**0.5))))
    if f["hook"]:
        nose = union(0.010, nose, ball((0, -0.086 - f["hook"], 1.616), (0.0085, 0.009, 0.0150)))
    nose = minus(0.0035, nose, pair(ball((0.0068 * n, -0.0905, 1.5725 - 0.6 * drop), (0.0036 * n, 0.0062, 0.0042))))
    base = union(0.011, base, nose)
    e = f["ears"]
    tilt = rotation("z", 18) @ rotation("x", 10)
    ear = ball((0.0800 * w, 0.016, 1.606), (0.0080, 0.0175 * e, 0.0270 * e), tilt)
    dish = ball((0.0885 * w, 0.013, 1.608), (0.0075, 0.0105 * e, 0.0180 * e), tilt)
    base = union(0.006, base, pair(minus(0.004, ear, dish)))
    return minus(0.0016, base, pair(socket(f)))


def with_neck(f):
    return union(0.014, head_field(f), limb((0, 0.028, 1.385), (0, 0.010, 1.53), 0.0500 * f["neck"], 0.0410 * f["neck"]))


def on_face(f, p):
    """Places on the picture of skin, where all mouths are the same."""
    line, w = mouth_line(f)
    near = np.exp(-((p[:, 2] - MOUTH[2]) / 0.022)**2) * (p[:, 1] < -0.03)
    x = np.abs(p[:, 0])
    x = x * (1 - near * (1 - 0.0270 / w))
    z = p[:, 2] - near * (line(np.clip(p[:, 0], -w, w)) - MOUTH[2])
    thick = np.clip(f["lips"], 0.7, 1.6)
    z = MOUTH[2] + (z - MOUTH[2]) * (1 - near * (1 - 1 / thick))
    uv = np.column_stack([x / 0.1, 1 - (z - 1.46) / 0.30])
    uv[(p[:, 1] > -0.012) | (uv[:, 0] > 0.86) | (uv[:, 1] > 0.99)] = PLAIN
    return uv


def face_weights(f, body):
    """Jaw and lips, lids and brows; the neck below the skull, the head elsewhere."""
    line, w = mouth_line(f)

    def weights(p):  # without a body only what is on the head
        x, front = np.abs(p[:, 0]), np.clip((-0.020 - p[:, 1]) / 0.04, 0, 1)
        rise = p[:, 2] - line(np.clip(p[:, 0], -w, w))
        soft = 2e-5 + 0.022 * np.clip((x - 0.86 * w) / (0.7 * w), 0, 1)
        below = np.clip(0.5 - rise / soft, 0, 1)
        jaw = below * (1 - np.clip((x - 0.026) / 0.036, 0, 1))**0.8 * front * (1 - np.clip((1.498 - f["long"] - p[:, 2]) / 0.03, 0, 1) * (body is not None))
        neck = np.clip((1.535 - p[:, 2]) / 0.055, 0, 1) * np.clip((0.078 - np.hypot(p[:, 0], p[:, 1] - 0.02)) / 0.015, 0, 1)
        neck = neck * (body is not None)
        out = body(big_head(p)) * neck[:, None] if body else np.zeros((len(p), len(JOINTS)))
        share = {"head": (1 - neck) * (1 - jaw), "jaw": (1 - neck) * jaw}

        def pull(joint, k, of):
            k = k * front
            for j in of:
                out[:, JOINTS.index(joint)] += share[j] * k
                share[j] = share[j] * (1 - k)

        for s, m in (("l", 1), ("r", -1)):
            side = p[:, 0] * m
            pull(f"mouth {s}", 0.85 * np.exp(-(((side - w) / 0.0120)**2 + ((p[:, 2] - line(w)) / 0.0110)**2)), ("head", "jaw"))
            pull(f"brow {s}", 0.75 * np.exp(-((side - 0.031) / 0.021)**2 - ((p[:, 2] - 1.657) / 0.0110)**2), ("head", ))
        pull("upper lip", 0.9 * np.exp(-(p[:, 0] / 0.016)**2 - ((rise - 0.003) / 0.0090)**2) * (1 - below), ("head", ))
        pull("lower lip", 0.9 * np.exp(-(p[:, 0] / 0.016)**2 - ((rise + 0.003) / 0.0090)**2) * below, ("jaw", ))
        pull("lower lids", 0.8 * np.exp(-((x - EYE[0]) / 0.016)**2 - ((p[:, 2] - EYE[2] + 0.0100) / 0.0070)**2) * (p[:, 2] < EYE[2]), ("head", ))
        for j, k in share.items():
            out[:, JOINTS.index(j)] += k
        return out

    return weights


def blush(p):
    """Warmer cheeks, nose, lips and ears."""
    c = np.ones((len(p), 3))
    for at, r, k in (((0.045, -0.075, 1.578), 0.026, 0.9), ((0, -0.115, 1.583), 0.017, 1.0), ((0.092, 0.01, 1.61), 0.03, 0.8)):
        d = np.linalg.norm(np.column_stack([np.abs(p[:, 0]), p[:, 1], p[:, 2]]) - at, axis=1)
        c -= (k * np.exp(-(d / r)**2))[:, None] * (0.0, 0.20, 0.20)
    lips = np.exp(-(p[:, 0] / 0.024)**4 - ((p[:, 2] - MOUTH[2]) / 0.0095)**4) * (p[:, 1] < -0.06)
    c -= lips[:, None] * (0.10, 0.24, 0.20)
    return c


def head_form(f, body, count=3000):
    """The head with its mouth cut open, and what is inside."""
    g = solid(with_neck(f), (-0.115, -0.14, 1.375), (0.115, 0.13, 1.775), 0.0021, count, "skin", True, 0.0009)
    g = g.drop(half((0, 0, 1), (0, 0, 1.385)))
    line, w = mouth_line(f)
    g.paint(half((1, 0, 0), (0, 0, 0)))  # both halves share a picture
    g.paint(lambda p: np.where(p[:, 1] > -0.035, 1.0, np.maximum(p[:, 2] - line(np.clip(p[:, 0], -w, w)), np.abs(p[:, 0]) - w - 0.004)), "below")
    lower = g.m == "below"
    g.m[:] = "skin"
    g.uv = on_face(f, g.v)
    g.shade(blush)
    if f["stubble"]:
        g.shade(lambda p: 1 - f["stubble"] * np.clip(-beard_region(f)(p) / 0.012, 0, 1)[:, None] * (0.42, 0.36, 0.30))

    edges = {}
    for i, t in enumerate(g.t.tolist()):
        for a, b in zip(t, t[1:] + t[:1]):
            edges.setdefault((min(a, b), max(a, b)), []).append(i)
    slit = {k for e, two in edges.items() if len(two) == 2 and lower[two[0]] != lower[two[1]] for k in e}
    slit = [i for i in slit if abs(g.v[i, 2] - line(g.v[i, 0])) < 0.0022 and abs(g.v[i, 0]) <= w * 1.02]
    slit.sort(key=lambda i: g.v[i, 0])
    inner = slit[1:-1]
    new = {i: len(g.v) + k for k, i in enumerate(inner)}
    for name in ("v", "n", "tint", "uv"):
        setattr(g, name, np.vstack([getattr(g, name), getattr(g, name)[inner]]))
    g.t[lower] = np.vectorize(lambda i: new.get(i, i))(g.t[lower])
    copies = [new[i] for i in inner]
    at = g.v.copy()
    at[inner, 2] += 1e-4
    at[copies, 2] -= 1e-4
    g.w = face_weights(f, body)(at)
    return [g] + mouth(f, g, slit, [slit[0]] + copies + [slit[-1]])


def mouth(f, g, upper, lower):
    """A dark bag behind the lips, with teeth and a tongue."""
    _, w = mouth_line(f)
    p = g.v[upper]
    taper = np.sqrt(np.clip(1 - (p[:, 0] / w)**2, 0, 1))
    taper[[0, -1]] = 0  # or one would look out of the head through its corners
    rows = []
    for ids, side in ((upper, 1), (lower, -1)):
        for back, rise in ((0, 0), (0.0035, 0.0006), (0.012, 0.0070), (0.032, 0.0090)):
            v = p * (1 - back * 5, 1, 1) + np.column_stack([0 * taper, back * (0.3 + 0.7 * taper), side * rise * taper])
            rows.append((v, g.w[ids], np.tile((0, -0.5, -side), (len(p), 1))))
    forms, k = [], len(p)
    for a, b, mat in ((0, 1, "skin"), (1, 2, "mouth"), (2, 3, "mouth"), (3, 7, "mouth"), (7, 6, "mouth"), (6, 5, "mouth"), (5, 4, "skin")):
        v = np.vstack([rows[a][0], rows[b][0]])
        n = np.vstack([rows[a][2], rows[b][2]]) if (a, b) != (3, 7) else np.tile((0, -1, 0), (2 * k, 1))
        t = np.array([x for i in range(k - 1) for x in ((i, i + 1, k + i + 1), (i, k + i + 1, k + i))])
        m = Form(v, t, mat, unit(np.asarray(n, float)))
        face = np.cross(v[t[:, 1]] - v[t[:, 0]], v[t[:, 2]] - v[t[:, 0]])
        turned = (face * m.n[t].mean(1)).sum(1) < 0
        m.t[turned] = m.t[turned][:, ::-1]
        m.w = np.vstack([rows[a][1], rows[b][1]])
        if mat == "skin":
            m.uv = np.tile((0.05, 1 - (MOUTH[2] + 0.003 - 1.46) / 0.30), (2 * k, 1))
            m.tint *= 0.75
        forms.append(m)

    line, _ = mouth_line(f)
    x = np.linspace(-0.605, 0.605, 7) * w
    y = np.interp(x, p[:, 0], p[:, 1])
    top = np.column_stack([x * 0.96, y + 0.0095, line(x) + 0.0060])
    low = np.column_stack([x, y + 0.0082, line(x) + 0.0036])
    t = [q for i in range(6) for q in ((i, i + 7, i + 8), (i, i + 8, i + 1))]
    teeth = Form(np.vstack([top, low]), t, "teeth", np.tile((0, -1, 0.15), (14, 1)))
    teeth.tint *= np.repeat((0.55, 0.95), 7)[:, None]
    tongue = lathe([(0.001, 0.0036), (0.008, 0.0028), (0.0135, 0.0)], 6, "z", mat="tongue")
    tongue = hard(tongue.apply(np.diag((1, 1.2, 1)), (0, p[:, 1].min() + 0.020, MOUTH[2] - 0.0075)))
    # They come down with the jaw, most in the middle, where the upper lip hangs lowest: closed lips never are quite closed.
    follows = np.concatenate([np.zeros(7), 0.36 + 0.34 * (1 - (x / x[-1])**2)])
    teeth.bound("head")
    teeth.w[:, JOINTS.index("head")], teeth.w[:, JOINTS.index("jaw")] = 1 - follows, follows
    return forms + [teeth, tongue.bound("jaw")]


def region_open(f):
    """The same without a lower end."""
    whole = beard_region(f)
    return lambda p: np.where(p[:, 2] < 1.50, np.maximum(p[:, 1] + 0.010, -1), whole(p))


def beard_region(f):
    """Where a beard grows: below the cheeks, with a gap for the lips."""
    line, _ = mouth_line(f)

    def region(p):
        x = np.abs(p[:, 0])
        top = np.interp(x, (0, 0.020, 0.034, 0.048, 0.066, 0.085), (1.5265, 1.5275, 1.542, 1.553, 1.580, 1.606))
        gap = 0.0105 - np.hypot(p[:, 0] * 0.34, p[:, 2] - line(0) + 0.001)
        low = 1.480 + 0.25 * np.clip(p[:, 1] + 0.05, 0, 1) - p[:, 2]
        return np.max([p[:, 2] - top, gap, low, p[:, 1] + 0.010], 0)

    return region


def eyes(f, far=False):
    """Eyeballs with a small iris, and the upper lids over them."""
    angles = (0, 14, 32, 66) if far else (0, 14, 31, 34, 50, 74)
    ball_ = lathe([(EYE_R * np.sin(t), -EYE_R * np.cos(t)) for t in np.radians(angles)[::-1]], 7 if far else 13, "y", mat="eye_white")

    def kind(c):
        t = np.degrees(np.arccos(np.clip(-unit(c)[1], -1, 1)))
        return "eye_dark" if t < 13.5 else "iris" if t < 31.5 else "eye_white"

    ball_.m = [kind(ball_.v[list(q)].mean(0)) for q in ball_.f]
    ball_.n = [unit(ball_.v[list(q)]) for q in ball_.f]
    eye = hard(ball_.apply(rotation("x", 2), EYE))
    spark = EYE + np.array((0.0036, -EYE_R * 0.965, 0.0022))
    if not far:
        eye.paint(lambda q: np.linalg.norm(q - spark, axis=1) - 0.0021, "eye_white", ["iris", "eye_dark"])
    q = (eye.v - EYE) / EYE_R
    middle = np.degrees(np.arccos(np.clip(-q[:, 1], -1, 1)))
    shadow = 1 - 0.55 * np.clip((q[:, 2] - 0.02) / 0.35, 0, 1)  # of the lid
    red = np.clip((middle - 36) / 40, 0, 1)[:, None] * (0.10, 0.32, 0.34)
    eye.tint = np.clip(shadow[:, None] * (1 - red), 0, 1)
    eye.tint[(middle > 28) & (middle < 32)] *= 0.50
    sparkle = np.unique(eye.t[(eye.m == "eye_white") & (middle[eye.t].max(1) < 30)])
    eye.tint[sparkle] = 1
    eye.bound("eye l")

    # The lid: a dark edge, then skin that goes on far below the brow.
    r = EYE_R + 0.0019
    rows = [(EYE_R + 0.0003, 0.0), (r + 0.0008 + 0.0016 * f["lash"], -1.5 - 2.5 * f["lash"]), (r + 0.0002, 5.5)] + \
        [(r, a) for a in (14, 28, 46, 66)]
    if far:
        rows = [rows[1], rows[2], rows[4], rows[6]]
    cols = np.radians(np.linspace(-66, 66, 5 if far else 10))
    n = len(cols)
    v = np.array([(np.sin(c) * d, -np.cos(c) * np.cos(a) * d, np.cos(c) * np.sin(a) * d) for d, a in
                  ((d, np.radians(LIDS_OPEN + a)) for d, a in rows) for c in cols])
    t = np.array([x for i in range(len(rows) - 1) for j in range(n - 1) for a in [i * n + j]
                  for x in ((a, a + 1, a + n + 1), (a, a + n + 1, a + n))])
    lid = Form(EYE + v, t, ["lash"] * ((2 if far else 4) * (n - 1)) + ["skin"] * (len(t) - (2 if far else 4) * (n - 1)), unit(v)).bound("lids")
    lid.uv[:] = PLAIN
    lid.tint = np.tile((0.90, 0.80, 0.79), (len(v), 1)) * np.repeat(np.linspace(1.1, 0.6, len(rows)).clip(0, 1), n)[:, None]
    return [eye, mirrored(eye, "eye r"), lid, lid.mirror()]


def mirrored(form, joint):
    return form.mirror().bound(joint)


def brows(f, face, far=False):
    """Short thick strokes, combed outwards."""
    t, thick = f["tilt"] * 0.0055, 1.30 * f["brow"]
    x = EYE[0] + np.array((-0.0195, -0.0085, 0.004, 0.0150, 0.0245))
    z = 1.6520 + np.array((-t - 0.0020, -0.3 * t + 0.0022, 0.0040, 0.0028 + 0.3 * t, -0.0035 + 0.6 * t))
    p = settle(face, np.column_stack([x, np.full(5, -0.10), z]), 8)
    n = unit(slope(face, p))
    if far:  # a plain stroke, a little broader and clear of the plain skin
        out = [lock(p + n * 0.0030, 0.0058 * thick, 0.0020, n, (0.75, 1.0, 1.0, 0.8, 0.25), 4, flat=True)]
    else:
        out = [lock(p + n * 0.0010, 0.0050 * thick, 0.0034 * thick, n, (0.75, 1.0, 1.0, 0.8, 0.15), 7)]
    if f["brow"] > 1.15 and not far:  # bushy ones do not lie flat
        for k, up in ((0, 0.0015), (1, 0.0022), (2, 0.0015)):
            out.append(lock(np.array([p[k], p[k] + (p[k + 1] - p[k]) * 0.6 + (0, -0.003, up), p[k + 1] + (0.001, -0.004, up * 1.8)]) + n[k] * 0.001,
                            0.0036 * thick, 0.0026 * thick, n[[k, k, k + 1]], (0.8, 1, 0.1), 4))
    g = merged([x.bound("brow l") for x in out])
    return [g, g.mirror()]


def beard(f, face, kind, far=False):
    """Moustache or beard in locks."""
    out = []
    if kind == "moustache":
        for lift, drop, width in ((0.0075, 0.0015, 0.0095),) if far else ((0.0045, 0.0, 0.0085), (0.0065, 0.0035, 0.0065)):
            line = np.array([(0.0015, -0.12, 1.5610 - drop), (0.014, -0.11, 1.5595 - drop), (0.0275, -0.10, 1.5505 - drop), (0.0390, -0.09, 1.5370 - drop)])
            p = settle(face, line, 8)
            n = unit(slope(face, p))
            out.append(lock(p + n * lift * np.array((0.8, 1, 0.9, 0.6))[:, None], width, 0.0060, n, (0.85, 1, 0.8, 0.25 if far else 0.12), 4 if far else 6, not far, flat=far))
        g = merged([x.bound("upper lip") for x in out])
        g.w[:, JOINTS.index("head")], g.w[:, JOINTS.index("upper lip")] = 0.5, 0.5
        return [g, g.mirror()]
    # One mass with grooves, which the picture of hair makes finer.
    region, long = beard_region(f), f["beard"]
    mass = union(0.020, lambda p: face(p) - 0.0090 + 0.05 * np.clip(np.abs(p[:, 0]) - 0.030, 0, 0.05), ball((0, -0.060, 1.505 - 0.030 * long), (0.047, 0.030, 0.030 + 0.022 * long)))
    ends = lambda p: 1.478 - 0.055 * long + 0.30 * np.clip(p[:, 1] + 0.05, 0, 1) + 0.006 * np.cos(p[:, 0] * 260) + 0.25 * np.abs(p[:, 0]) - p[:, 2]
    comb = lambda p: 0.0016 * np.sin(p[:, 0] * 620 + 5 * np.sin(p[:, 2] * 60))
    fade = lambda p: 0.008 * np.clip(1 + region(p) / 0.012, 0, 1)**2
    grows = common_to(0.003, lambda p: mass(p) + comb(p) + fade(p), lambda p: np.maximum(region_open(f)(p), ends(p)))
    g = solid(grows, (-0.10, -0.14, 1.38), (0.10, 0.03, 1.64), 0.0027, 640, "hair", True).drop(fatter(face, 0.0012))
    g.uv = np.column_stack([0.5 + g.v[:, 0] * 4.6, np.clip((1.60 - g.v[:, 2]) * 5, 0.02, 0.98)])
    g.w = face_weights(f, None)(g.v)
    return [g]


def far_glasses(f, round_=True):
    """Flat, and with broader rims: thinner than a pixel they would be dots."""
    def ribbon(points, wide, out):
        p, way = np.array(points), np.array(wide)
        v, n = np.vstack([p - way, p + way]), len(p)
        t = np.array([x for i in range(n - 1) for x in ((i, i + 1, i + 1 + n), (i, i + 1 + n, i + n))])
        if np.cross(v[t[0, 1]] - v[t[0, 0]], v[t[0, 2]] - v[t[0, 0]]) @ out < 0:
            t = t[:, ::-1]
        return Form(v, t, "glasses", np.tile(np.array(out, float), (len(v), 1)))

    at, a = EYE + (0.0015, -0.0315, -0.001), np.radians(np.arange(9) * 45 + 22.5)
    rim = np.column_stack([np.cos(a), 0 * a, np.sin(a)]) * (0.0250, 0, 0.0250) if round_ else np.column_stack([1.18 * np.cos(a), 0 * a, 0.76 * np.sin(a) + 0.10 * np.cos(a)]) * 0.0245
    ring = ribbon(at + rim, unit(rim) * 0.0025, (0, -1, 0))
    leg = ribbon([at + (0.0255, 0.001, 0.006), (0.088 * f["width"], 0.012, 1.630)], (0, 0, 0.0020), (1, 0, 0))
    bridge = ribbon([at * (-1, 1, 1) + (0.0245, 0, 0.005), at + (-0.0245, 0, 0.005)], (0, 0, 0.0024), (0, -1, 0))
    return [x.bound("head") for x in (ring, ring.mirror(), leg, leg.mirror(), bridge)]


def glasses(f, round_=True):
    r, at = 0.0245, EYE + (0.0015, -0.0300, -0.001)
    a = np.linspace(0, 2 * np.pi, 13)
    x, z = np.cos(a), np.sin(a)
    if not round_:  # wide and low, a little up at the outside
        x, z = 1.12 * np.sign(x) * np.abs(x)**0.6, 0.70 * np.sign(z) * np.abs(z)**0.7 + 0.10 * x
    g = tube(at + np.column_stack([r * x, 0 * a, r * z]), 0.0020, 4, mat="glasses", smooth=False)
    g += tube([at + (r * 0.98, 0.001, 0.006), (0.078 * f["width"], -0.045, 1.628), (0.088 * f["width"], 0.012, 1.630)], 0.0018, 4, 3, "glasses")
    g = g + g.mirror()
    return g + tube([at * (-1, 1, 1) + (r, 0, 0.004), (0, at[1] - 0.003, at[2] + 0.007), at + (-r, 0, 0.004)], 0.0018, 4, 3, "glasses")


def expressive(p):
    """Larger eyes and a wider mouth, nearer to the nose, than life has them: they are read from three metres."""
    side = np.where(p[:, 0] < 0, -1.0, 1.0)[:, None] * (1, 0, 0) + (0, 1, 1)
    q = p * side
    off = q - EYE
    r = np.maximum(np.linalg.norm(off, axis=1), 1e-6)
    # Nothing may cross the bridge of the nose.
    fixed = EYE[0] + 0.024 * np.clip(off[:, 0] / r + 1, 0, 1)
    inner, larger = 0.0215, 1.50
    k = np.where(r < inner, larger, np.where(r < fixed, np.interp((r - inner) / (fixed - inner), (0, 1), (0, 1)) * (fixed - inner * larger) / r + inner * larger / r, 1))
    q = EYE + off * k[:, None]
    front = np.clip((-0.030 - q[:, 1]) / 0.03, 0, 1)
    near = front * np.exp(-((q[:, 2] - MOUTH[2]) / 0.019)**2)
    return (q * np.column_stack([1 + 0.17 * near, np.ones(len(q)), np.ones(len(q))]) + near[:, None] * (0, 0, 0.0042)) * side


def moulded(p, f):
    """Long or short, narrow or round faces: everything below the eyes is drawn out."""
    p = expressive(p)
    t = np.clip((EYE[2] - 0.018 - p[:, 2]) / 0.10, 0, 1)
    t = t * t * (3 - 2 * t)
    cheek = np.exp(-((p[:, 2] - 1.552) / 0.034)**2)
    return p * np.column_stack([1 + 0.11 * f["full"] * cheek, 1 + 0.03 * f["full"] * cheek, np.ones(len(p))]) - t[:, None] * (0, 0, 0.0075 * f["tall"] - 0.0110)
