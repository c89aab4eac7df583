#!/usr/bin/env python3
"""Draws the avatar kit: every part of every item, in six views, from one compact description.

A body, a sleeve, a head of hair is a *loft*: rows (height, half width, front, back) of oval
slices. Each view is the outline of that solid seen from its angle, so six views always agree,
and cloth is the body's loft grown by a little. Details (collars, pockets, hairlines, eyes) are
points on the loft's surface: an angle round the body (0 front, 90 the figure's left) and a height.

    python3 make.py            writes items/, skeleton.json, colours.json
"""
import json
import math
import pathlib
import re
import shutil

OUT = pathlib.Path(__file__).resolve().parents[3] / "content/i/avatars"
SIZE = .94                            # from the measures below to room units, where a grown person is 170 high
VIEWS = [("left", 270), ("left34", 325), ("front", 0), ("right34", 35), ("right", 90), ("back", 180)]


# ---------------------------------------------------------------- colours
class Tone:
    """A colour with its shade, line and light."""

    def __init__(self, base, shade=None, line=None, light=None):
        self.base = base
        self.shade = shade or mix(base, (.84, .77, .87))
        self.line = line or mix(base, (.56, .47, .62))
        self.light = light or mix(base, (.72, .72, .72), 71)


def mix(colour, mul, add=0):
    rgb = [int(colour[i:i + 2], 16) for i in (1, 3, 5)]
    add = add if isinstance(add, tuple) else (add,) * 3
    return "#%02X%02X%02X" % tuple(max(0, min(255, round(c * m + a))) for c, m, a in zip(rgb, mul, add))


# Key colours: the program replaces these exact fills. tone = wearer's colour * multiplier + offset.
TONES = {
    "skin": {"base": ((1, 1, 1), 0), "shade": ((.91, .79, .77), 0), "line": ((.62, .43, .43), 0),
             "blush": ((.98, .74, .72), (5, 0, 6)), "lip": ((.80, .50, .52), (24, 0, 8)), "light": ((.8, .8, .8), 51)},
    "hair": {"base": ((1, 1, 1), 0), "shade": ((.76, .70, .76), 0), "line": ((.50, .42, .52), 0),
             "light": ((.80, .78, .76), (46, 40, 38))},
    "eye": {"base": ((1, 1, 1), 0), "shade": ((.50, .48, .58), 0), "light": ((.72, .76, .76), (66, 62, 58))},
    "brow": {"base": ((1, 1, 1), 0)},
}
KEY_BASE = {"skin": "#EFB790", "hair": "#7B4A32", "eye": "#3F8FA8", "brow": "#5E3827"}
KEYS = {ch: {t: mix(KEY_BASE[ch], *f) for t, f in tones.items()} for ch, tones in TONES.items()}
SKIN = Tone(*(KEYS["skin"][t] for t in ("base", "shade", "line", "light")))
HAIR = Tone(*(KEYS["hair"][t] for t in ("base", "shade", "line", "light")))
BLUSH, LIP = KEYS["skin"]["blush"], KEYS["skin"]["lip"]
EYE, BROW = KEYS["eye"]["base"], KEYS["brow"]["base"]
INK, WHITE = "#33222F", "#FFFDF8"


# ---------------------------------------------------------------- paths
def num(v):
    text = "%.1f" % v
    return "0" if text == "-0.0" else text[:-2] if text.endswith(".0") else text


def smooth(points, closed=True):
    """A curve through the points; a third element marks a corner."""
    points = [(p[0] * SIZE, p[1] * SIZE, *p[2:]) for p in points]
    pts = [points[0]]
    for p in points[1:]:
        if math.dist(p[:2], pts[-1][:2]) > .12:
            pts.append(p)
    if closed and len(pts) > 1 and math.dist(pts[0][:2], pts[-1][:2]) <= .12:
        pts.pop()
    i = 1
    while i < len(pts) - 1:                    # points that a nearly straight run does not need
        (ax, ay), (bx, by), (cx, cy) = (p[:2] for p in pts[i - 1:i + 2])
        span = math.hypot(cx - ax, cy - ay)
        if len(pts[i]) == 2 and len(pts) > 4 and span > .1 and abs((cx - ax) * (ay - by) - (ax - bx) * (cy - ay)) / span < .13 and (bx - ax) * (cx - bx) + (by - ay) * (cy - by) > 0:
            del pts[i]
        i += 1
    n = len(pts)
    if n < 2:
        return ""

    def tangent(i, side):
        if len(pts[i]) > 2 or (not closed and i in (0, n - 1)):
            return 0, 0
        a, b, c = pts[i - 1], pts[i], pts[(i + 1) % n]
        da, dc = math.dist(a[:2], b[:2]), math.dist(b[:2], c[:2])
        k = (dc if side else da) / (da + dc) / 3
        # a curve that turns sharply is held closer
        return (c[0] - a[0]) * k, (c[1] - a[1]) * k

    at = [round(v, 1) for v in pts[0][:2]]
    out, last = ["M" + join(at)], ""
    for i in range(n if closed else n - 1):
        j = (i + 1) % n
        p, q = pts[i], pts[j]
        t, u = tangent(i, 1), tangent(j, 0)
        if t == (0, 0) and u == (0, 0):
            if closed and j == 0:
                break
            way, spots = "l", [q[:2]]
        else:
            if t == (0, 0):
                t = ((q[0] - u[0] - p[0]) / 3, (q[1] - u[1] - p[1]) / 3)
            if u == (0, 0):
                u = ((q[0] - p[0] - t[0]) / 3, (q[1] - p[1] - t[1]) / 3)
            way, spots = "c", [(p[0] + t[0], p[1] + t[1]), (q[0] - u[0], q[1] - u[1]), q[:2]]
        steps = [round(v - at[k % 2], 1) for k, v in enumerate(v for s in spots for v in s)]
        text = join(steps)
        out.append((way if way != last else "" if text[0] == "-" else " ") + text)
        last, at = way, [round(at[0] + steps[-2], 1), round(at[1] + steps[-1], 1)]
    return "".join(out) + ("z" if closed else "")


def join(values):
    """Numbers as short as SVG reads them."""
    text = " ".join(num(v).replace("0.", ".", 1) if abs(v) < 1 else num(v) for v in values)
    return text.replace(" -", "-")


def path(points, fill="none", stroke=None, width=1.0, closed=True, opacity=None):
    d = smooth(points, closed) if points else ""
    if not d:
        return ""
    line = ' stroke="%s"' % stroke + (' stroke-width="%s"' % num(width) if width != 1 else "") if stroke else ""      # ends and joins: see write_item
    return '<path d="%s" fill="%s"%s%s/>' % (d, fill, line, ' opacity="%s"' % opacity if opacity else "")


def line(points, stroke, width=1.0, opacity=None):
    return path(points, "none", stroke, width, False, opacity)


def corner(p):
    return p[0], p[1], 1


def ellipse(x, y, rx, ry, turn=0, n=8):
    t = math.radians(turn)
    return [(x + rx * math.cos(a) * math.cos(t) - ry * math.sin(a) * math.sin(t),
             y + rx * math.cos(a) * math.sin(t) + ry * math.sin(a) * math.cos(t))
            for a in (i * 2 * math.pi / n for i in range(n))]


def hull(circles, n=20):
    """The outline round circles (x, y, r)."""
    pts = sorted({(round(x + r * math.cos(i * 2 * math.pi / n), 2), round(y + r * math.sin(i * 2 * math.pi / n), 2))
                  for x, y, r in circles for i in range(n)})

    def half(seq):
        out = []
        for p in seq:
            while len(out) > 1 and (out[-1][0] - out[-2][0]) * (p[1] - out[-2][1]) - (out[-1][1] - out[-2][1]) * (p[0] - out[-2][0]) <= 0:
                out.pop()
            out.append(p)
        return out[:-1]
    return half(pts) + half(pts[::-1])


def turn3(point, deg):
    """(across, forward, height) seen from a view: (x, y, nearness)."""
    a, f, z = point
    t = math.radians(deg)
    return a * math.cos(t) + f * math.sin(t), -z, f * math.cos(t) - a * math.sin(t)


# ---------------------------------------------------------------- lofts
class Loft:
    """Rows (height, half width, front, back), from the lowest up; heights count from the marker."""

    def __init__(self, rows):
        self.rows = sorted((r if len(r) == 4 else (r[0], r[1], r[1], r[1])) for r in rows)

    def at(self, z):
        rows = self.rows
        if z <= rows[0][0]:
            return rows[0][1:]
        for lo, hi in zip(rows, rows[1:]):
            if z <= hi[0]:
                k = (z - lo[0]) / (hi[0] - lo[0])
                return tuple(p + (q - p) * k for p, q in zip(lo[1:], hi[1:]))
        return rows[-1][1:]

    def cut(self, lo, hi, shift=0):
        """The part between two heights, counted from a marker at height `shift`."""
        rows = [(lo, *self.at(lo))] + [r for r in self.rows if lo + .4 < r[0] < hi - .4] + [(hi, *self.at(hi))]
        return Loft([(z - shift, w, f, b) for z, w, f, b in rows])

    def grow(self, d, front=None):
        return Loft([(z, w + d, f + (d if front is None else front), b + d) for z, w, f, b in self.rows])

    def extent(self, z, deg):
        w, f, b = self.at(z)
        t = math.radians(deg)
        half = math.hypot(w * math.cos(t), (f + b) / 2 * math.sin(t))
        mid = (f - b) / 2 * math.sin(t)
        return mid - half, mid + half

    def side(self, deg, which, k=1.0):
        """Points of an edge, from the top down; which 0 left, 1 right; k < 1 lies inside."""
        out = []
        for z, *_ in reversed(self.rows):
            e = self.extent(z, deg)
            mid, half = sum(e) / 2, (e[1] - e[0]) / 2
            out.append((mid + (half * k if which else -half * k), -z))
        return out

    def on(self, phi, z, deg):
        """A point of the surface: (x, y, visible)."""
        w, f, b = self.at(z)
        w, d = max(w, .1), max((f + b) / 2, .1)
        t = math.radians(deg)
        centre = -math.degrees(math.atan2(math.sin(t) / w, math.cos(t) / d))
        rel = (phi - centre + 180) % 360 - 180
        seen = abs(rel) <= 90
        p = math.radians(centre + max(-90, min(90, rel)))
        return w * math.sin(p) * math.cos(t) + ((f - b) / 2 + d * math.cos(p)) * math.sin(t), -z, seen


def body(loft, tone, deg, top="round", low="round", lines=True, shade=.45, width=1.0, sag=1.2, cap="", bend=False):
    """The solid itself. An end is round (inside a joint), flat (a hem), soft (the same without a line) or open (a plain cut).

    cap: "l", "r" or "lr", the sides on which the line goes on round the upper end.
    lines: the spans (down from the marker) in which the sides have a line, or True for all.
    bend: the line goes on round the lower end, so that a bent elbow or knee stays closed."""
    rows = [(*loft.extent(z, deg), -z) for z, *_ in reversed(loft.rows)]

    def dome(row, way):
        mid, h = (row[0] + row[1]) / 2, (row[1] - row[0]) / 2 - .8
        return [(mid - h * k, mid + h * k, row[2] + way * h * d) for k, d in ((1, .08), (.92, .4), (.7, .72), (.36, .93))]
    full = (dome(rows[0], -1)[::-1] if top == "round" else []) + rows + (dome(rows[-1], 1) if low == "round" else [])

    def edge(k):
        if isinstance(k, tuple):               # a shade that tapers from the top down
            n = len(full) - 1
            return [((l + r) / 2 + (r - l) / 2 * (k[0] + (k[1] - k[0]) * i / n), y) for i, (l, r, y) in enumerate(full)]
        return [((l + r) / 2 + (r - l) / 2 * k, y) for l, r, y in full]

    def ends(pts):
        return [corner(pts[0]) if top != "round" else pts[0]] + pts[1:-1] + [corner(pts[-1]) if low != "round" else pts[-1]]
    left, right, core = edge(-1), edge(1), edge(shade or 0)
    hem = [((left[-1][0] + right[-1][0]) / 2, right[-1][1] + sag)] if low in ("flat", "soft") else []
    svg = path(ends(right) + hem + ends(left)[::-1], tone.base)
    if shade:
        x, y = right[-1]
        svg += path([corner(right[0])] + right[1:-1] + [corner(right[-1])] + ([(x * .75 + core[-1][0] * .25, y + sag * .5)] if hem else [])
                    + [(core[-1][0], core[-1][1] + (sag * .75 if hem else 0), 1)] + core[-2:0:-1] + [corner(core[0])], tone.shade)
    if lines:
        for name, k in (("l", -1), ("r", 1)):
            pts = [((l + r) / 2 + (r - l) / 2 * k, y) for l, r, y in rows]
            if name in cap:
                pts = [((l + r) / 2 + ((r - l) / 2 + .3) * k, y) for l, r, y in dome(rows[0], -1)[::-1]] + pts[1:]
            if bend:
                pts += [((l + r) / 2 + ((r - l) / 2 + .3) * k, y) for l, r, y in dome(rows[-1], 1)[:3]]
            for lo, hi in ([(-999, 999)] if lines is True else lines):
                svg += line([p for p in pts if lo <= p[1] <= hi], tone.line, width)
        if low == "flat":
            svg += line([left[-1], hem[0], right[-1]], tone.line, width)
    return svg


def patch(loft, deg, points, fill, stroke=None, width=.9):
    """A shape on the surface, from (angle, height[, corner]) points; nothing when it is turned away."""
    spots = [(loft.on(p[0], p[1], deg), p) for p in points]
    if not any(s[2] for s, _ in spots):
        return ""
    return path([(s[0], s[1]) + tuple(p[2:]) for s, p in spots], fill, stroke, width)


def seam(loft, deg, points, stroke, width=.9, opacity=None):
    """A line on the surface; only its visible run is drawn."""
    runs, run = [], []
    for phi, z in points:
        x, y, seen = loft.on(phi, z, deg)
        if seen:
            run.append((x, y))
        elif run:
            runs.append(run)
            run = []
    runs.append(run)
    return "".join(line(r, stroke, width, opacity) for r in runs if len(r) > 1)


def band(loft, deg, lo, hi, fill, sag=1.2, stroke=None):
    """A ring round the solid (waistband, cuff, stripe)."""
    (a, b), (c, d) = loft.extent(hi, deg), loft.extent(lo, deg)
    pts = [(a, -hi, 1), ((a + b) / 2, -hi + sag), (b, -hi, 1), (d, -lo, 1), ((c + d) / 2, -lo + sag), (c, -lo, 1)]
    return path(pts, fill, stroke, .9)


def wrap(loft, deg, a, b, tone, edges=(True, True), hem=0.0, shade=True):
    """The surface between two angles a(height) and b(height): an open jacket's front, a bib, a stripe."""
    a = a if callable(a) else (lambda z, v=a: v)
    b = b if callable(b) else (lambda z, v=b: v)
    t = math.radians(deg)
    lefts, rights, real = [], [], []
    for z, w, f, bk in reversed(loft.rows):
        w, d = max(w, .1), max((f + bk) / 2, .1)
        c = -math.degrees(math.atan2(math.sin(t) / w, math.cos(t) / d))
        lo, hi = max(((max(a(z) + s, c - 90), min(b(z) + s, c + 90)) for s in (-360, 0, 360)), key=lambda q: q[1] - q[0])
        if hi - lo < 3:
            if lefts:
                break
            continue

        def x(p):
            p = math.radians(p)
            return w * math.sin(p) * math.cos(t) + ((f - bk) / 2 + d * math.cos(p)) * math.sin(t)
        lefts.append((x(lo), -z))
        rights.append((x(hi), -z))
        real.append((lo > c - 89, hi < c + 89, x(max(lo, min(hi, c + 27)))))
    if len(lefts) < 2:
        return ""
    low = [((lefts[-1][0] + rights[-1][0]) / 2, lefts[-1][1] + hem)] if hem else []
    svg = path([corner(rights[0])] + rights[1:-1] + [corner(rights[-1])] + low + [corner(lefts[-1])] + lefts[-2:0:-1] + [corner(lefts[0])], tone.base)
    if shade:
        core = [(r[2], p[1]) for r, p in zip(real, lefts)]
        if max(q[0] - p[0] for p, q in zip(core, rights)) > .8:
            svg += path([corner(rights[0])] + rights[1:-1] + [corner(rights[-1])] + [corner(core[-1])] + core[-2:0:-1] + [corner(core[0])], tone.shade)
    if edges[0] or not real[len(real) // 2][0]:
        svg += line(lefts, tone.line)
    if edges[1] or not real[len(real) // 2][1]:
        svg += line(rights, tone.line)
    if hem:
        svg += line([lefts[-1], low[0], rights[-1]], tone.line)
    return svg


# ---------------------------------------------------------------- bodies
# Rows: height over the ground, half width, front, back. Joints: (across, forward, height).
BODIES = {
    "f": dict(
        torso=[(69.5, 9, 6.5, 7.5), (75.3, 13.6, 7.8, 10.2), (81.1, 14.7, 8.2, 10.8), (86.4, 13.8, 7.8, 9.6), (91.8, 11.4, 7, 7.4), (97.1, 10.2, 6.6, 6.4),
               (102.5, 10.9, 7.6, 6.6), (107.8, 12.5, 10, 7.4), (112.1, 13.6, 10.6, 7.8), (117.5, 14.3, 8.6, 7.8), (121.2, 14.1, 6.8, 7), (123.9, 11.9, 5.6, 6.2), (125.6, 9.4, 5, 5.6), (127.1, 6.6, 4.8, 5.2)],
        upper_arm=[(0, 4.7), (-11, 4.5), (-24, 3.9)], lower_arm=[(0, 3.9), (-7.5, 4), (-22, 3)],
        upper_leg=[(0, 8.4), (-9, 8.3), (-23, 7), (-35.5, 5.7)], lower_leg=[(0, 5.7), (-10, 5.8, 5, 6.3), (-23, 4.5), (-36, 3.7)],
        neck=[(-4, 5.6), (1, 4.7), (8, 4.6)], collar=125.4, waist=95, hem=81.6,
        pelvis=84.5, torso_lower=91, torso_upper=102.5, neck_at=126, head=133, shoulder=(13.9, 117.7), elbow=93.7, wrist=71.7,
        hip=(7, 80), knee=44.5, ankle=8.5, hand=.92, foot=.92),
    "m": dict(
        torso=[(72.6, 9.5, 6.8, 7), (78.4, 13.4, 8, 9.6), (84.1, 14, 8.4, 10), (89.4, 13.6, 8.2, 9), (94.8, 13.3, 8, 7.8), (101.2, 14, 8.4, 7.8),
               (107.6, 15.8, 9.6, 8.4), (115.1, 17.6, 10.4, 9), (121.5, 18.4, 9.4, 9), (125.8, 18, 7.8, 8.2), (128.8, 15.2, 6.6, 7.4), (130.9, 11.6, 6, 6.8), (132.8, 8, 5.6, 6.2)],
        upper_arm=[(0, 5.9), (-10, 5.8), (-26, 4.8)], lower_arm=[(0, 4.8), (-7.5, 5.1), (-24, 3.7)],
        upper_leg=[(0, 8.7), (-10, 8.6), (-24, 7.5), (-37, 6.5)], lower_leg=[(0, 6.5), (-10, 6.5, 5.6, 7), (-23, 5.3), (-36.5, 4.4)],
        neck=[(-5, 7.6), (1, 6.3), (8, 6)], collar=130.1, waist=97, hem=85,
        pelvis=87.5, torso_lower=95, torso_upper=106.5, neck_at=131, head=138, shoulder=(17.5, 121.4), elbow=95.4, wrist=71.4,
        hip=(7.3, 83), knee=46, ankle=9.5, hand=1.04, foot=1.1),
}
CUTS = {"f": dict(pelvis=(69.5, 93), torso_lower=(84.3, 107), torso_upper=(98.2, 127)),
        "m": dict(pelvis=(72.6, 97), torso_lower=(87.3, 111), torso_upper=(102.3, 132.8))}
TRUNK = ("pelvis", "torso_lower", "torso_upper")
LIMB = dict(arm_upper="upper_arm", arm_lower="lower_arm", leg_upper="upper_leg", leg_lower="lower_leg")


def markers(b):
    d = BODIES[b]
    sx, sz = d["shoulder"]
    hx, hz = d["hip"]
    rest = {"base": (0, 0, 0), "pelvis": (0, 0, d["pelvis"]), "torso_lower": (0, 0, d["torso_lower"]),
            "torso_upper": (0, 0, d["torso_upper"]), "neck": (0, .5, d["neck_at"]), "head": (0, 0, d["head"])}
    for side, s in (("left", 1), ("right", -1)):
        rest.update({"arm_upper_" + side: (s * sx, .4, sz), "arm_lower_" + side: (s * sx, .4, d["elbow"]), "hand_" + side: (s * sx, .4, d["wrist"]),
                     "leg_upper_" + side: (s * hx, .4, hz), "leg_lower_" + side: (s * hx, .4, d["knee"]), "shoe_lower_" + side: (s * hx, .4, d["ankle"])})
    rest["skirt"] = (0, .4, d["hip"][1] + 1)
    return {k + "_marker": [round(v * SIZE, 1) for v in p] for k, p in rest.items()}


def trunk(b, part, lo=None, hi=None, grow=0.0):
    """A trunk part's loft, heights from its marker; lo and hi in heights over the ground."""
    d, (a, z) = BODIES[b], CUTS[b][part]
    return Loft(d["torso"]).cut(lo or a, hi or z, d[part]).grow(grow)


def limb(b, part, grow=0.0, to=None):
    """A limb's loft, grown; `to` cuts it at a share of its length."""
    loft = Loft(BODIES[b][LIMB[part]])
    if to:
        loft = loft.cut(loft.rows[0][0] * to, 0)
    return loft.grow(grow)


# ---------------------------------------------------------------- skin
def skin_trunk(b, part):
    def draw(deg):
        loft = trunk(b, part)
        svg = body(loft, SKIN, deg, "open", "soft" if part == "pelvis" else "open", lines=dict(pelvis=[(-99, 5)], torso_upper=[(-12, 99), (-99, -17.5)]).get(part, True), sag=3, shade=(.45, .95) if part == "pelvis" else .45)
        if part == "torso_upper":
            z = BODIES[b]["neck_at"] - BODIES[b][part]
            svg += seam(loft, deg, [(-40, z - 5.6), (-20, z - 6.6), (-7, z - 6)], SKIN.line, .8, .5)
            svg += seam(loft, deg, [(40, z - 5.6), (20, z - 6.6), (7, z - 6)], SKIN.line, .8, .5)
            if b == "m":
                svg += seam(loft, deg, [(-52, 5), (-34, 2.8), (-8, 4.4)], SKIN.line, .8, .45) + seam(loft, deg, [(52, 5), (34, 2.8), (8, 4.4)], SKIN.line, .8, .45)
        if part == "torso_lower":
            z = BODIES[b]["waist"] + 3 - BODIES[b][part]
            svg += seam(loft, deg, [(-2, z - 4.6), (0, z - 5.4), (2, z - 4.6)], SKIN.line, 1, .7)
        return svg
    return draw


def skin_limb(b, part):
    return lambda deg: body(limb(b, part), SKIN, deg, bend=part == "leg_upper")


def outer(deg, side):
    """Where the line of a shoulder goes on: round all of it behind the trunk, else on the far edge from the trunk."""
    s = 1 if side == "left" else -1
    near = -s * math.sin(math.radians(deg))
    if near < .1:
        return "lr"
    return "" if near > .9 else "r" if s * math.cos(math.radians(deg)) > 0 else "l"


def skin_shoulder(b):
    return lambda side: lambda deg: body(limb(b, "arm_upper"), SKIN, deg, cap=outer(deg, side), bend=deg != 180)


def neck(b):
    def draw(deg):
        loft = Loft(BODIES[b]["neck"])
        svg = body(loft, SKIN, deg, "open", "round", shade=None)
        if deg != 180:
            lo = 2.6
            (a, c), (d, e) = loft.extent(8, deg), loft.extent(lo, deg)
            svg += path([(a, -8, 1), (c, -8, 1), (e, -lo + 1.6, 1), ((d + e) / 2 + 1, -lo + 2.6), (d, -lo - 1, 1)], SKIN.shade)
        return svg + line(loft.side(deg, 0), SKIN.line) + line(loft.side(deg, 1), SKIN.line)
    return draw


def hand(b, side):
    """Thumb forward, the back of the hand turned out by half: broad in every view."""
    k, s = BODIES[b]["hand"], 1 if side == "left" else -1

    def blob(deg, *balls, yaw=38):
        out = []
        for x, f, z, r in balls:     # x towards the body, f forward
            px, py, _ = turn3((-x * s * k, f * k, z * k), deg - s * yaw)
            out.append((px, py, r * k))
        return hull(out, 10)

    def draw(deg):
        rest = ([(0, 0, 0, 3.3), (0, -1, -5, 4), (0, 1.6, -5, 3.8)],
                [(0, 2.3, -9, 2.4), (0, -2.6, -8.6, 2.2), (0, 0, -11.4, 2.6), (0, 1.6, -6, 3), (0, -1.6, -6, 3)],
                [(.4, 3, -3.6, 2), (1.4, 5.6, -7.4, 1.7)])
        open_ = ([(0, 0, 0, 3.1), (0, -2, -5.4, 3.3), (0, 2, -5.4, 3.3)], [(0, 3.2, -7, 1.7), (0, 5, -13, 1.5)], [(0, 1, -7, 1.7), (0, 1.7, -14.8, 1.5)],
                 [(0, -1.2, -7, 1.7), (0, -1.7, -14.6, 1.5)], [(0, -3.4, -6, 1.6), (0, -4.9, -12, 1.4)], [(0, 3, -3.4, 2), (0, 8.2, -7.4, 1.6)])

        def shape(balls, yaw=38):
            shapes = [blob(deg, *b3, yaw=yaw) for b3 in balls]
            svg = "".join(path(p, SKIN.line, SKIN.line, 1.6) for p in shapes) + "".join(path(p, SKIN.base) for p in shapes)
            return svg
        lines = ""
        for f in (-.9, 1.1):
            p = [turn3((-.2 * s, f * k, z * k), deg - s * 38) for z in (-8.6, -11.6)]
            lines += line([q[:2] for q in p], SKIN.line, .7, .7)
        cover = path(hull([(0, -2.4, 2.7 * k), (0, .6, 2.9 * k)], 10), SKIN.base)
        return states(rest=shape(rest) + lines + cover, open=shape(open_, 72) + cover)
    return draw


def foot(b, side, shoe=None):
    """A bare foot, or a shoe: `shoe` gives tone, sole colour and height over the ankle."""
    d, s = BODIES[b], 1 if side == "left" else -1
    k, low = d["foot"], d["ankle"]
    tone = shoe["tone"] if shoe else SKIN

    def draw(deg):
        view = deg + s * (16 if deg in (0, 180, 35, 325) else 4)

        def blob(*balls):
            return hull([(*turn3((x * s * k, f * k, z * k - low), view)[:2], r * k) for x, f, z, r in balls], 12)
        grow = .7 if shoe else 0
        lift = shoe.get("heel", 0) if shoe else 0
        toe = shoe.get("toe", 1) if shoe else 1
        heel = [(0, -2.4, 4.6 + lift, 4.3 + grow), (0, 0, 9, 4 + grow)]
        front = [(0, -1.6, 4.4 + lift, 4.2 + grow), (0, 2.4, 7.4 + lift * .6, 3.6 + grow), (.4, 7.6, 4 + lift * .2, 3.7 + grow), (.5, 9 + 1.6 * toe, 3 + grow, 2.9 + grow)]
        shapes = [blob(*heel), blob(*front)]
        if shoe and shoe.get("shaft"):
            top = shoe["shaft"]
            shapes.append(blob((0, 0, 8, 4.4 + grow), (0, 0, 8 + top, 4.5 + grow)))
        svg = "".join(path(p, tone.line, tone.line, 1.8) for p in shapes) + "".join(path(p, tone.base) for p in shapes)
        xs = [p[0] for p in shapes[1]] + [p[0] for p in shapes[0]]
        x0, x1 = min(xs), max(xs)
        if not shoe:
            cover = hull([(0, 0, 3.9 * k), (0, -low * .3, 3.6 * k)], 12)
            return svg + path(cover, SKIN.base)
        if shoe.get("cap") and deg != 180:
            cap = blob((.4, 8.6, 3.4, 3.2), (.5, 9.4 + 1.6 * toe, 3, 2.9))
            svg += path(cap, shoe["cap"])
        if shoe.get("open"):           # a pump or slipper shows the instep
            inset = blob((0, -.6, 9.4, 3.6), (0, 1.6, 9, 3.3), (.2, 4.2, 7.6, 2.6)) if deg != 180 else blob((0, 0, 10.5, 3.4))
            svg += path(inset, SKIN.base)
        if shoe.get("lace") and deg != 180:
            for f, z in ((3.6, 8.7), (5.6, 7.4), (7.4, 6.4)):
                a, c = turn3((-1.9 * k, f * k, z * k - low), view), turn3((1.9 * k, f * k, z * k - low), view)
                if math.dist(a[:2], c[:2]) > 1:
                    svg += line([a[:2], c[:2]], shoe["lace"], 1)
        if shoe.get("duck") and deg != 180:
            bill = blob((-2.2, 10.6, 3.6, 1.5), (2.2, 10.6, 3.6, 1.5), (-1.6, 14.4, 3.2, 1.2), (1.6, 14.4, 3.2, 1.2))
            svg += path(bill, CORAL, Tone(CORAL).line, .9)
            for x in (-2.4, 2.4):
                px, py, near = turn3((x * k, 8.2 * k, 7.4 * k - low), view)
                if near > 0 or x * math.sin(math.radians(view)) < 0:
                    svg += path(ellipse(px, py, 1.5, 1.7), SNOW, tone.line, .7) + path(ellipse(px + .3, py + .2, .75, .9), INK)
        # the sole stands on the ground
        thick = shoe.get("thick", 2.2)
        if lift:
            hx = [turn3((x * k, f * k, 0), view)[0] for x in (-2.2, 2.2) for f in (-5, -1.5)]
            svg += path([(min(hx), low - lift - 2.6, 1), (max(hx), low - lift - 2, 1), (max(hx) - .4, low, 1), (min(hx) + .4, low, 1)], shoe["sole"])
            tx = [turn3((x * k, f * k, 0), view)[0] for x in (-3.4, 3.4) for f in (5, 12.4)]
            svg += path([(min(tx), low - 1.5, 1), (max(tx), low - 1.8), (max(tx) - .6, low, 1), (min(tx) + .4, low, 1)], shoe["sole"])
        else:
            svg += path([(x0 - .3, low - thick), (x0 + .5, low - thick - .3), (x1 - .5, low - thick - .3), (x1 + .4, low - thick), (x1 + .2, low - .5),
                         (x1 - .8, low), (x0 + .8, low), (x0 - .2, low - .5)], shoe["sole"], mix(shoe["sole"], (.62, .55, .68)), .7)
        return svg
    return draw


def states(**frames):
    """A clip inside a view: its first state shows; the program (or an animation) asks for others."""
    out = ['<g data-name="state" data-frames="%d">' % len(frames)]
    for i, (label, svg) in enumerate(frames.items(), 1):
        out.append('<g data-frame="%d" data-label="%s"%s>%s</g>' % (i, label, ' display="none"' if i > 1 else "", svg))
    return "".join(out) + "</g>"


# ---------------------------------------------------------------- heads and faces
# Heights from the head marker (the top of the neck).
SKULL = {
    "f": [(-2.6, 2.4, 12.6, -6), (-1.2, 7, 15, 0), (2.6, 12.8, 16.4, 7), (8, 17.7, 16.8, 13), (14, 20.3, 17.2, 17), (20, 20.8, 16.9, 19.2), (27, 20.7, 17.6, 20.6),
          (34, 18.8, 16.6, 20), (40, 14.4, 12.6, 16.2), (43.6, 8.4, 7.4, 10), (45, 2, 1.6, 3)],
    "m": [(-3, 5, 13, -6), (-1.2, 10, 15.6, 0), (3, 15, 17, 7), (8, 18.6, 17.3, 13), (14, 20.3, 17.5, 17), (20, 20.7, 17, 19.2), (27, 20.6, 18, 20.6),
          (34, 18.8, 16.8, 20), (40, 14.6, 12.8, 16.2), (43.6, 8.6, 7.6, 10), (45, 2, 1.6, 3)],
}
# faces turn a little less than the head, so that the far eye keeps its place
FACE_TURN = {0: 0, 35: 25, 325: -25, 90: 64, 270: -64}


def ear(deg, s):
    x, y, near = turn3((20.4 * s, -3, 15.6), deg)
    wide = abs(math.sin(math.radians(deg))) * 1.3 + 2.9
    svg = path(ellipse(x, y, wide, 5.2, 8 * s if deg in (0, 180) else 8 * math.sin(math.radians(deg))), SKIN.base, SKIN.line, 1)
    if deg != 180:
        o = math.copysign(1, math.sin(math.radians(deg))) if deg else -s
        svg += line([(x - o * wide * .4, y - 2.6), (x + o * wide * .3 - o * 1, y - 1.6), (x - o * wide * .1, y + 1.6)], SKIN.line, .9, .8)
    return near, svg


def head(b):
    def draw(deg):
        loft = Loft(SKULL[b])
        ears = [ear(deg, s) for s in (1, -1)]
        behind = "".join(svg for near, svg in ears if near < 4)
        ahead = "".join(svg for near, svg in ears if near >= 4)
        right, left = loft.side(deg, 1), loft.side(deg, 0)
        outline = right + left[::-1]
        svg = behind + path(outline, SKIN.base, SKIN.line, 1)
        # a crescent from the temple round the cheek to the chin
        n = len(right)
        rim = [(p[0] - .5, p[1]) for p in right[3:]] + [(left[-1][0] * .6 + right[-1][0] * .4, right[-1][1] - .4)]
        inner = [loft.side(deg, 1, k)[i] for i, k in zip(range(n - 1, 3, -1), (.1, .42, .62, .72, .79, .84, .9, .96))]
        svg += path([corner(rim[0])] + rim[1:-1] + [corner(rim[-1])] + [(p[0], p[1] - 1.6) for p in inner], SKIN.shade)
        if deg != 180:
            t = FACE_TURN[deg]
            for s in (1, -1):
                svg += blush(loft, t, s)
        return svg + ahead
    return draw


def on_face(loft, turn, x0, z0, points, k=1.0):
    """Puts points drawn flat round (x0, z0) onto the face; y counts down."""
    out = []
    for p in points:
        x = x0 + p[0] * k
        q = loft.on(math.degrees(math.asin(max(-1, min(1, x / 20.6)))), z0 - p[1] * k, turn)
        out.append((q[0], q[1]) + tuple(p[2:]))
    return out


def seen_at(loft, turn, x0, z0):
    if abs(turn) > 60:                         # in profile only the near side
        return x0 * turn < 0
    return loft.on(math.degrees(math.asin(x0 / 20.6)), z0, turn)[2]


def blush(loft, turn, s):
    if not seen_at(loft, turn, 13 * s, 9.5):
        return ""
    return path(on_face(loft, turn, 13 * s, 9.8, ellipse(0, 0, 3.6, 2.1)), BLUSH, opacity=".75")


def eyes(b, kind):
    """kind: size, lift of the outer corner, lash length, iris size, lid (0 open to 1 sleepy)."""
    size, lift, lash, iris, lid = kind

    def one(loft, turn, s, state):
        x0, z0 = 8.9 * s, 18.4

        def put(points):
            return on_face(loft, turn, x0, z0, [(p[0] * s,) + tuple(p[1:]) for p in points], size)
        if state == "shut":
            svg = path(put([(-4.4, .8), (-1.6, 2.6), (1.8, 2.6), (4.8, .4 - lift * .4), (1.8, 4), (-1.6, 3.9)]), INK)
            return svg + (line(put([(4.2, 1), (6.2, 2.2)]), INK, 1.2) if lash else "")
        if state == "happy":
            return line(put([(-4.4, 2.2), (-2.4, -1), (.4, -2), (3, -1), (4.8, 2.2)]), INK, 2) + (line(put([(4.2, .6), (6, -.2)]), INK, 1.2) if lash else "")
        top = -5 + lid * 3
        white = [(-4.3, 1.2), (-3.2, top * .62), (-.2, top), (3, top * .78 - lift * .4), (4.6, -.6 - lift), (3.4, 3.2), (.2, 4.7), (-3, 3.6)]
        svg = path(put(white), WHITE, SKIN.line, .7)
        cy = .3 + lid * .7
        r = 3.3 * iris
        svg += path(put(ellipse(-.1, cy, r, r * 1.22 - lid)), EYE)
        svg += path(put([(-r * .98, cy + .1), (-.1, cy + .9), (r * .8, cy + .1), (r * .6, cy - r), (-.1, cy - r * 1.12), (-r * .7, cy - r)]), KEYS["eye"]["shade"])
        svg += path(put(ellipse(-.1, cy + r * .74, r * .5, r * .26)), KEYS["eye"]["light"])
        svg += path(put(ellipse(-.1, cy - .1, r * .5, r * .66)), INK)
        # the light falls from the same side into both eyes
        svg += path(put([(p[0] * s, p[1]) for p in ellipse(-1.25, cy - 1.75, 1.2, 1.3)]), WHITE)
        svg += path(put([(p[0] * s, p[1]) for p in ellipse(1.2, cy + 1.5, .6, .6)]), WHITE)
        w = 1.5 if lash else 1.15
        lid_line = [(-4.8, 1.4, 1), (-3.5, top * .66 - .2), (-.2, top - w * .5), (3.2, top * .8 - lift * .4 - w * .5), (5 + lash * .5, -1 - lift - lash * .35, 1)]
        under = [(4.3, -.4 - lift), (2.8, top * .7 - lift * .4 + w * .55), (-.2, top + w * .75), (-3, top * .58 + .4)]
        svg += path(put(lid_line + under), INK)
        if lash > 1:
            svg += path(put([(2.8, top * .74 - lift * .4, 1), (5.4, -3.3 - lift), (7.4, -4.4 - lift, 1), (6, -1.6 - lift), (4.2, -.2 - lift, 1)]), INK)
        svg += line(put([(-2.8, top * .8 - 1.7), (.2, top - 2), (3, top * .9 - 1.6 - lift * .4)]), SKIN.line, .7, .7)
        return svg

    def draw(deg):
        if deg == 180:
            return ""
        loft, turn = Loft(SKULL[b]), FACE_TURN[deg]
        sides = [s for s in (1, -1) if seen_at(loft, turn, 8.9 * s, 18)]

        def named(s, state):
            """Each eye is a named group whose (0, 0) is its middle, so that it can be scaled and moved."""
            x, y = (v * SIZE for v in on_face(loft, turn, 8.9 * s, 18.4, [(0, 0)])[0])
            return '<g data-name="%s" transform="translate(%.1f %.1f)"><g transform="translate(%.1f %.1f)">%s</g></g>' % (
                "left" if s > 0 else "right", x, y, -x, -y, one(loft, turn, s, state))
        return states(**{st: "".join(named(s, st) for s in sides) for st in ("open", "shut", "happy")})
    return draw


def brows(b, kind):
    """kind: thickness, arch, tilt (inner end down)."""
    thick, arch, tilt = kind

    def draw(deg):
        if deg == 180:
            return ""
        loft, turn = Loft(SKULL[b]), FACE_TURN[deg]

        def pair(dy, extra):
            svg = ""
            for s in (1, -1):
                if seen_at(loft, turn, 9 * s, 26):
                    t = tilt + extra
                    pts = [(-4.8, .5 * thick + t, 1), (-4.5, -.6 * thick + t, 1), (.9, -arch - thick * .55), (5.4, 1.5 - t * .6, 1), (.9, -arch + thick * .6)]
                    svg += path(on_face(loft, turn, 9.1 * s, 27 + dy, [(p[0] * s,) + p[1:] for p in pts]), BROW)
            return svg
        return states(rest=pair(0, 0), up=pair(2.6, -.5), frown=pair(-1.2, 1.6), sad=pair(.8, -1.6))
    return draw


def nose(b, kind):
    """kind: size, tip (up positive)."""
    size, tip = kind

    def draw(deg):
        if deg == 180:
            return ""
        loft, z = Loft(SKULL[b]), 12
        if deg == 0:
            pts = [(-1.9 * size, -z + .2), (-.9, -z + 1.3), (.5, -z + 1.4), (1.8 * size, -z + .1)]
            return line(pts, SKIN.line, 1.2, .9) + path(ellipse(.2, -z - 1.4, 1.5 * size, .9), SKIN.light, opacity=".7")
        s = 1 if deg < 180 else -1
        if deg in (35, 325):
            x = loft.on(0, z, FACE_TURN[35])[0]
            pts = [(x - .2, -z - 4.6), (x + 1.4 * size, -z - 1.4), (x + 2.4 * size, -z + .4 - tip), (x + 1.2, -z + 1.5), (x - 1.2, -z + 1)]
            return line([(p[0] * s, p[1]) for p in pts], SKIN.line, 1.1, .9)
        x = loft.extent(z, 90)[1]
        pts = [(x - 2.6, -z - 6.4, 1), (x + .1, -z - 5.4), (x + 1.6 * size, -z - 2.6), (x + 3.4 * size, -z - .2 - tip), (x + 2.4 * size, -z + 1.5), (x - .1, -z + 1.9), (x - 2.6, -z + 2.6, 1)]
        return (path([(p[0] * s,) + p[1:] for p in pts], SKIN.base)
                + line([(p[0] * s, p[1]) for p in pts[1:-1]], SKIN.line, 1))
    return draw


def mouth(b, kind):
    """kind: width, smile, lips (0 none to 1 full), skew (a lopsided smile)."""
    wide, smile, lips, skew = kind
    dark, tongue = "#7A2740", "#F0808A"

    def draw(deg):
        if deg == 180:
            return ""
        loft, turn = Loft(SKULL[b]), FACE_TURN[deg]

        def put(points):
            if deg in (90, 270):               # the near half, ending at the profile
                s = 1 if deg == 90 else -1
                return [((loft.extent(5.4 - p[1], 90)[1] + min(p[0] * s, .3) * 1.25) * s, p[1] - 5.4, *p[2:]) for p in points]
            return on_face(loft, turn, 0, 5.4, points)
        w = 4.6 * wide
        curve = [(-w, -smile - skew), (-w * .55, smile * .3), (w * .03, smile * .75), (w * .58, smile * .26), (w, -smile + skew)]
        svg = ""
        if lips:
            svg += path(put([(-w * .74, .2), (-w * .3, -1.5 * lips), (0, -.8 * lips), (w * .3, -1.5 * lips), (w * .74, .2), (w * .4, smile * .8 + 1.9 * lips), (-w * .4, smile * .8 + 1.9 * lips)]), LIP)
        line_colour = "#7A3340" if lips else SKIN.line
        rest = svg + line(put(curve), line_colour, 1.5) + "".join(
            line(put([((w - .5) * s, -smile + skew * s - .9), ((w + .5) * s, -smile + skew * s + .1)]), line_colour, 1.1) for s in (1, -1) if skew * s >= 0 and not lips)

        def hole(top, low, half, teeth=True, lip=LIP):
            shape = [(-half, -top * .5, 1), (-half * .4, -top), (half * .4, -top), (half, -top * .5, 1), (half * .84, low * .45), (half * .42, low * .93), (-half * .42, low * .93), (-half * .84, low * .45)]
            out = path(put(shape), dark, lip if lips else SKIN.line, 1.5 if lips else 1)
            if teeth:
                out += path(put([(-half * .86, -top * .52, 1), (-half * .4, -top * .9), (half * .4, -top * .9), (half * .86, -top * .52, 1), (half * .5, -top * .5 + 1.7), (-half * .5, -top * .5 + 1.7)]), WHITE)
            return out + path(put(ellipse(0, low * .72, half * .48, low * .24)), tongue)
        return states(rest=rest, talk=hole(.8, 2.6, w * .62), wide=hole(1.6, 4.2, w * .66, False), laugh=hole(1.8, 5.4, w * 1.2))
    return draw


# ---------------------------------------------------------------- hair and hats
def ring_points(ring, lo, hi):
    """The lower edge of a shell between two angles; ring: (angle, height[, corner]) for 0..180, mirrored, or -180..180."""
    pts = sorted(ring if ring[0][0] < 0 else [(-p[0],) + tuple(p[1:]) for p in ring if p[0] > 0] + list(ring))
    if pts[0][0] > -180:
        pts.insert(0, (-180,) + tuple(pts[-1][1:]))
    if pts[-1][0] < 180:
        pts.append((180,) + tuple(pts[0][1:]))
    long = [(p[0] + turn,) + tuple(p[1:]) for turn in (-360, 0, 360) for p in pts[(1 if turn > -360 else 0):]]

    def at(phi):
        for a, b in zip(long, long[1:]):
            if a[0] <= phi <= b[0]:
                return a[1] + (b[1] - a[1]) * (phi - a[0]) / max(b[0] - a[0], .01)
    return [(lo, at(lo))] + [p for p in long if lo + 1 < p[0] < hi - 1] + [(hi, at(hi))]


def middle(loft, deg, z=20):
    w, f, b = loft.at(z)
    t = math.radians(deg)
    return -math.degrees(math.atan2(math.sin(t) / w, math.cos(t) / ((f + b) / 2)))


def shell(loft, ring, deg, lo=-90, hi=90, far=False):
    """Outline of the surface above the ring, between two angles from the middle of the view."""
    c = middle(loft, deg) + (180 if far else 0)
    edge = ring_points(ring, c + lo, c + hi)

    def xy(phi, z):
        if not far:
            return loft.on(phi, z, deg)[:2]
        w, f, b = loft.at(z)
        p, t = math.radians(phi), math.radians(deg)
        return w * math.sin(p) * math.cos(t) + ((f - b) / 2 + (f + b) / 2 * math.cos(p)) * math.sin(t), -z
    low = [xy(p[0], p[1]) + tuple(p[2:]) for p in edge]

    def rise(phi, start):
        return [xy(phi, z) for z, *_ in loft.rows if z > start + 1.5]
    up, down = rise(c + hi, edge[-1][1]), rise(c + lo, edge[0][1])
    return [corner(low[0])] + low[1:-1] + [corner(low[-1])] + up + down[::-1]


def scalp(b, side=1.6, top=2.4, below=()):
    """The skull grown for hair; `below` adds rows under the ears for long hair."""
    rows = []
    for z, w, f, bk in SKULL[b]:
        k = max(0, min(1, (z - 26) / 18))
        rows.append((z + top * k, w + side, f + side * .8, bk + side))
    if below:
        rows = [r for r in rows if r[0] > 19] + list(below)
    return Loft(rows)


def balls(deg, spots, tone, near=None, marks=True):
    """A cloud of curls: (angle, height, distance from the middle, radius)."""
    put = []
    for phi, z, far, r in spots:
        p = math.radians(phi)
        x, y, n = turn3((far * math.sin(p), far * math.cos(p) - 1.5, z), deg)
        if near is None or (n > -3) == near:
            put.append((n, x, y, r))
    put.sort()
    circle = '<circle cx="%s" cy="%s" r="%s" fill="%s"/>'
    rim = "".join(circle % (num(x * SIZE), num(y * SIZE), num(r * SIZE + .9), tone.line) for _, x, y, r in put)
    svg = "".join(circle % (num(x * SIZE), num(y * SIZE), num(r * SIZE), tone.base) for _, x, y, r in put)
    if marks:
        for i, (_, x, y, r) in enumerate(put):
            k = (-1) ** i
            if i % 3 == 1:
                svg += line([(x - r * .5 * k, y + r * .1), (x - r * .2 * k, y - r * .5), (x + r * .35 * k, y - r * .35), (x + r * .4 * k, y + r * .2)], tone.shade, 1.3)
            elif x < 4:
                svg += line([(x - r * .5, y - r * .2), (x - r * .1, y - r * .6)], tone.light, 1.3)
    return rim, svg


def tube(deg, points, tone, marks=0):
    """A tail of hair through (across, forward, height, radius) points."""
    c = [(*turn3(p[:3], deg)[:2], p[3]) for p in points]
    parts = [hull([a, b], 12) for a, b in zip(c, c[1:])]
    svg = "".join(path(p, tone.line, tone.line, 1.8) for p in parts) + "".join(path(p, tone.base) for p in parts)
    for k in range(marks):
        o = (k - (marks - 1) / 2) * .9 / max(marks, 1)
        svg += line([(x + r * o, y) for x, y, r in c], tone.shade, 1)
    return svg


def bun(deg, a, f, z, r, band=None):
    x, y, _ = turn3((a, f, z), deg)
    svg = path(ellipse(x, y, r, r * .92), HAIR.base, HAIR.line, 1)
    svg += path([(x + r * .3, y - r * .82, 1), (x + r * .9, y - r * .3), (x + r * .86, y + r * .4), (x + r * .2, y + r * .88, 1), (x + r * .5, y + r * .2)], HAIR.shade)
    svg += line([(x - r * .7, y + r * .3), (x - r * .2, y - r * .5), (x + r * .5, y - r * .3), (x + r * .35, y + r * .35), (x - r * .1, y + r * .3)], HAIR.shade, 1.2)
    svg += line([(x - r * .66, y - r * .2), (x - r * .3, y - r * .66)], HAIR.light, 1.3)
    if band:
        svg += path([(x - r * .62, y + r * .72), (x, y + r * .98), (x + r * .62, y + r * .72), (x + r * .56, y + r * 1.04), (x, y + r * 1.3), (x - r * .56, y + r * 1.04)], band, mix(band, (.6, .5, .6)), .7)
    return svg


def hair(b, kind, layer):
    """layer: 'top' over the face, or 'back' behind the body. kind is a dict:

    side, top: how far the hair stands off; below: rows under the ears; ring: its lower edge all round;
    part, strands: where the drawn strands begin and end; shine, shine_at: the gloss; fuzz: cropped close;
    tufts: locks that stand out; curls: balls; tails: ((nearness from which it is in front), points, marks, band); bun."""
    loft = scalp(b, kind.get("side", 1.6), kind.get("top", 2.4), kind.get("below", ()))
    ring = kind["ring"]

    def near_tail(deg, t):
        n = sum(turn3(p[:3], deg)[2] for p in t[1]) / len(t[1])
        return n > t[0]

    def draw(deg):
        tails = kind.get("tails", ())
        svg = ""
        if layer == "back":
            for t in tails:
                if not near_tail(deg, t):
                    svg += tube(deg, t[1], HAIR, t[2] if len(t) > 2 else 0)
            if kind.get("curls"):
                svg += "".join(balls(deg, kind["curls"], HAIR, False))
            if deg != 180 and not kind.get("fuzz"):
                svg += path(shell(loft, ring, deg, far=True), HAIR.shade, HAIR.line, 1)
            return svg
        c = middle(loft, deg)
        if kind.get("fuzz"):
            svg += path(shell(loft, ring, deg), HAIR.base, opacity=".82")
            return svg + path(shell(loft, ring, deg, 35, 90), HAIR.shade, opacity=".6")
        if deg != 180:                         # the fringe's shadow on the face
            skull = Loft(SKULL[b])
            drop = [(p[0], max(p[1] - 2.4, 21), *p[2:]) for p in ring_points(ring, -54, 54)]
            svg += path([corner(skull.on(drop[0][0], drop[0][1], deg))] + [(*skull.on(p[0], p[1], deg)[:2], *p[2:]) for p in drop[1:-1]]
                        + [corner(skull.on(drop[-1][0], drop[-1][1], deg)), corner(skull.on(54, 38, deg)), corner(skull.on(-54, 38, deg))], SKIN.line, opacity=".26")
        tufts = [[(*turn3(p[:3], deg)[:2], p[3]) for p in t] for t in kind.get("tufts", ())]
        hulls = [smooth(hull([p, q], 12)) for t in tufts for p, q in zip(t, t[1:])]
        if hulls:                              # locks that stand out of the shell share its outline
            svg += '<path d="%s" fill="%s" stroke="%s" stroke-width="2"/>' % ("".join(hulls), HAIR.line, HAIR.line)
        svg += path(shell(loft, ring, deg), HAIR.base, HAIR.line, 1)
        svg += path(shell(loft, ring, deg, 48, 90), HAIR.shade)
        if hulls:
            svg += '<path d="%s" fill="%s"/>' % ("".join(hulls), HAIR.base)
            for t in tufts:
                svg += line([(x + r * .5, y + r * .2) for x, y, r in t[:-1]] + [t[-1][:2]], HAIR.shade, 1.3)
                svg += line([(x - r * .35, y - r * .3) for x, y, r in t[:-1]], HAIR.light, 1.1) if len(t) > 2 else ""
        part = kind.get("part", 0)
        for phi in kind.get("strands", (-150, -115, -80, -50, -25, 25, 50, 80, 115, 150, 180)):
            rel = (phi - c + 180) % 360 - 180
            if abs(rel) < 84 and abs(phi - part) > 30:
                low = ring_points(ring, phi, phi + .1)[0][1]
                run = []
                for k in (.42, .56, .7, .82, .92, 1):
                    p = (part + (phi - part) * k, 43 + kind.get("top", 2.4) * .6 + (low + 3 - 43) * (1 - math.cos(k * math.pi / 2)))
                    if p[1] < ring_points(ring, p[0], p[0] + .1)[0][1] + 2:
                        break
                    run.append(p)
                svg += seam(loft, deg, run, HAIR.shade, 1.1)
        if kind.get("shine", True):
            z = kind.get("shine_at", 36.5)
            gloss = [(c - 58, z - 2), (c - 38, z + 1.4), (c - 14, z + 2.6), (c - 10, z + .6), (c - 36, z - .9)]
            if all(ring_points(ring, p[0], p[0] + .1)[0][1] < p[1] - 1 for p in gloss):
                svg += patch(loft, deg, gloss, HAIR.light)
                svg += patch(loft, deg, [(c - 5, z + 2.7), (c + 5, z + 2.4), (c + 5, z + .6), (c - 5, z + .7)], HAIR.light)
        if kind.get("curls"):
            rim, curls = balls(deg, kind["curls"], HAIR, True)
            svg += rim + path(shell(loft, ring, deg), HAIR.base) + curls
        if kind.get("bun"):
            svg = bun(deg, *kind["bun"]) + svg if deg != 180 and kind["bun"][1] < -3 else svg + bun(deg, *kind["bun"])
        for t in tails:
            if near_tail(deg, t):
                svg += tube(deg, t[1], HAIR, t[2] if len(t) > 2 else 0)
                if len(t) > 3:
                    x, y, _ = turn3(t[1][0][:3], deg)
                    svg += path(ellipse(x, y, t[1][0][3] * 1.05, 1.9), t[3], mix(t[3], (.6, .5, .6)), .7)
        return svg
    return draw


def beard(b):
    """A head with its beard: it is worn in place of the head."""
    def draw(deg):
        svg = head(b)(deg)
        if deg == 180:
            return svg
        loft = Loft([(z - (1.6 if z < 2 else 0), *(v + 1.3 for v in r)) for z, *r in SKULL[b]])
        upper = [(-88, 19, 1), (-74, 12), (-52, 7.4), (-30, 7.6), (-15, 9.6), (0, 8.8, 1), (15, 9.6), (30, 7.6), (52, 7.4), (74, 12), (88, 19, 1)]
        c = middle(loft, deg, 8)
        top = [p for p in upper if abs((p[0] - c + 180) % 360 - 180) < 89]
        rim = [(loft.extent(z, deg)[1], -z) for z, *_ in reversed(loft.rows) if z < top[-1][1] - 1] if top[-1][0] > c + 40 or deg == 90 else []
        rim2 = [(loft.extent(z, deg)[0], -z) for z, *_ in loft.rows if z < top[0][1] - 1] if top[0][0] < c - 40 or deg == 270 else []
        edge = [(*loft.on(p[0], p[1], deg)[:2], *p[2:]) for p in top]
        jaw = [(-74, -2), (-96, 2), (-106, 7), (-98, 14)]
        if deg == 90:                          # the jaw runs from the ear to the chin
            rim2 = [loft.on(p, z, deg)[:2] for p, z in jaw]
        if deg == 270:
            rim = [loft.on(-p, z, deg)[:2] for p, z in jaw[::-1]]
        svg += path([corner(edge[0])] + edge[1:-1] + [corner(edge[-1])] + rim + rim2, HAIR.base, HAIR.line, 1)
        turn = FACE_TURN[deg]
        if deg in (90, 270):
            s = 1 if deg == 90 else -1
            x = loft.extent(5, 90)[1]
            return svg + path([(s * (x + .8), -6.9, 1), (s * (x - 5), -6.4), (s * (x - 5.6), -4.6), (s * (x - 3), -3.2), (s * (x + .8), -3, 1)], SKIN.base)
        return svg + path(on_face(Loft(SKULL[b]), turn, 0, 5, ellipse(0, 0, 6.4, 2.7)), SKIN.base)
    return draw


def moustache(b):
    def draw(deg):
        if deg == 180:
            return ""
        loft, turn = Loft(SKULL[b]).grow(.6), FACE_TURN[deg]
        half = [(0, -1.6, 1), (3, -2.2), (6, -.4), (8.6, -1.8, 1), (7.4, 1.8), (3.6, 1.6), (0, .4, 1)]
        if deg in (90, 270):
            s = 1 if deg == 90 else -1
            x = loft.extent(8, 90)[1]
            return path([(s * (x + .6 - p[0]), p[1] - 8.4, *p[2:]) for p in half], HAIR.base, HAIR.line, .9)
        return "".join(path(on_face(loft, turn, 0, 8.4, [(p[0] * s, *p[1:]) for p in half]), HAIR.base, HAIR.line, .9) for s in (1, -1))
    return draw


def cloud(rows, seed=1):
    """Curls round the head: rows of (height, distance, radius, from angle, to angle, count)."""
    out = []
    for z, far, r, a, e, n in rows:
        for i in range(n):
            k = (i + .5 * (seed % 2)) / max(n - 1, 1)
            wob = math.sin(i * 2.4 + z + seed)
            out.append((a + (e - a) * min(k, 1), z + wob * 1.2, far + wob * .8, r + wob * .6))
    return out


HAIRS = {
    "f": {
        "wave": dict(side=2.4, top=3.4, part=-22, below=[(-38, 14, 2, 14), (-33, 20.6, 4, 18), (-27, 19, 4, 17), (-20, 22.6, 6, 19.6), (-13, 20.4, 7, 18.6), (-5, 23.6, 10, 21), (4, 22.2, 13, 20.6), (14, 23.6, 16, 22)],
                     ring=[(-180, -35), (-150, -33), (-120, -36), (-94, -32), (-83, -30, 1), (-77, -8), (-75, 6), (-68, 20), (-48, 29.5), (-24, 37, 1), (-4, 31.5), (24, 26.5), (50, 21.5), (66, 13), (76, -4), (83, -30, 1), (94, -32), (120, -36), (150, -33), (180, -35)],
                     strands=(-150, -122, -95, -76, 8, 34, 58, 76, 95, 122, 150, 180), shine_at=38),
        "bob": dict(side=3, top=3, below=[(-3, 19.5, 10, 16), (3, 23.2, 14, 19.5), (9, 24.2, 16, 21.5)],
                    ring=[(0, 27), (10, 26.4), (22, 26.8, 1), (24, 27.6), (36, 26), (56, 26.4, 1), (71, 15), (76, -1, 1), (87, -2.6), (110, -1), (150, .6), (180, 1)]),
        "bun": dict(side=1, top=1.2, ring=[(0, 35.5), (20, 34), (42, 29), (66, 23), (74, 13, 1), (81, 14, 1), (84, 20.5), (94, 22.8), (106, 20), (112, 11), (132, 6), (180, 4)],
                    bun=(0, -5, 52.5, 9.4, "#FF6F61"), shine_at=39, strands=(-140, -100, -66, -36, 0, 36, 66, 100, 140, 180)),
        "pony": dict(side=1.4, top=1.8, part=-14, ring=[(-180, 4), (-132, 6), (-112, 11), (-106, 20), (-94, 22.8), (-84, 20.5), (-81, 12, 1), (-74, 3, 1), (-66, 20), (-42, 30), (-16, 36.5, 1), (0, 32), (22, 28), (44, 23), (62, 17), (74, 3, 1), (81, 12, 1), (84, 20.5), (94, 22.8), (106, 20), (112, 11), (132, 6), (180, 4)],
                     tails=[(0, [(0, -19, 38, 4), (0, -26, 38, 5.6), (0, -30, 27, 7), (0, -29, 12, 6.2), (0, -26, -3, 4.2), (0, -23, -11, 1)], 3, "#FF6F61")], shine_at=38.5),
        "curls": dict(side=2, top=3, ring=[(0, 33), (22, 32), (44, 28), (66, 20), (80, 8), (100, 0), (180, -4)], strands=(), shine=False,
                      curls=cloud([(46, 7, 8, 0, 300, 6), (39, 17, 7.4, 0, 330, 11), (28, 21.5, 7, 74, 286, 9), (16, 23, 7.2, 89, 271, 8), (4, 22, 7, 94, 266, 7), (-6, 17, 6.4, 96, 264, 6)])),
        "pixie": dict(side=1.8, top=3.4, part=30, ring=[(-180, -1), (-130, 2), (-104, 7), (-90, 16), (-81, 9, 1), (-74, 16), (-67, 17, 1), (-58, 24), (-38, 22, 1), (-28, 25), (-14, 24, 1), (-4, 29), (14, 31), (30, 36, 1), (44, 31), (62, 24), (74, 11, 1), (82, 18), (94, 12), (120, 3), (180, -1)]),
    },
    "m": {
        "crop": dict(side=1.2, top=3, ring=[(0, 34.5), (12, 36), (24, 34, 1), (42, 32), (54, 29, 1), (69, 21), (74, 13, 1), (81, 14, 1), (84, 20.5), (94, 22.8), (106, 20), (112, 11), (132, 6), (180, 4)],
                     tufts=[[(-13, 9, 41, 4.6), (-9, 15, 46.5, 3.4), (-2, 18, 48.5, .7)], [(-5, 8, 43, 6), (0, 14, 48.6, 4.4), (8, 18, 51, .8)], [(6, 8, 42.5, 6), (10.5, 13, 47, 3.8), (17, 14, 48, .7)], [(0, -2, 43, 6), (4, 4, 48, 3)]], shine_at=35),
        "sweep": dict(side=1.4, top=3.6, part=30, ring=[(-180, 4), (-132, 6), (-112, 11), (-106, 20), (-94, 22.8), (-84, 20.5), (-81, 14, 1), (-74, 13, 1), (-69, 21), (-56, 27), (-44, 28, 1), (-20, 31), (8, 35), (28, 39, 1), (44, 35), (60, 30), (69, 21), (74, 13, 1), (81, 14, 1), (84, 20.5), (94, 22.8), (106, 20), (112, 11), (132, 6), (180, 4)],
                      tufts=[[(8, 11, 43, 5), (-2, 15, 45, 6), (-12, 14, 42, 5), (-18.5, 9, 36.4, .8)], [(8, 4, 44, 6), (-4, 7, 47, 6), (-14, 7, 44, 4), (-20.4, 4, 38, .8)]], shine_at=39.5),
        "fade": dict(side=.5, top=1.4, ring=[(0, 35), (30, 34.5), (50, 32), (70, 27, 1), (74, 13, 1), (81, 14, 1), (84, 20.5), (94, 22.8), (106, 20), (112, 11), (132, 6), (180, 4)], strands=(), shine=False,
                     curls=cloud([(46, 7, 6.4, 0, 300, 6), (41, 15.4, 5.6, 0, 330, 12), (36, 18.4, 4.4, -58, 58, 7)])),
        "buzz": dict(side=.5, top=.5, fuzz=True, ring=[(0, 35), (28, 35), (46, 32), (54, 27, 1), (69, 25), (74, 13, 1), (81, 14, 1), (84, 20.5), (94, 22.8), (106, 20), (112, 11), (132, 6), (180, 4)]),
        "shag": dict(side=2.8, top=4, ring=[(-180, -6, 1), (-160, -2), (-140, -5, 1), (-124, 0), (-106, -3, 1), (-92, 5), (-80, 2, 1), (-72, 13), (-60, 19, 1), (-46, 29), (-34, 23.5, 1), (-14, 32), (6, 24.5, 1), (18, 31), (40, 22, 1), (54, 27), (64, 13, 1), (72, 12), (80, 2, 1), (92, 5), (106, -3, 1), (124, 0), (140, -5, 1), (160, -2), (180, -6, 1)]),
        "knot": dict(side=.9, top=1.4, ring=[(0, 36), (24, 35), (46, 31), (67, 24), (74, 13, 1), (81, 14, 1), (84, 20.5), (94, 22.8), (106, 20), (112, 11), (132, 6), (180, 4)],
                     bun=(0, -10, 51, 6.6, "#2F8A8E"), shine_at=39),
    },
}


# ---------------------------------------------------------------- clothes
CORAL, PINK, SUN, CREAM, TEAL, SEA, PLUM, NIGHT, LEAF, DENIM, DEEP, BRICK, LILAC, SKY, SAND, BROWN, SNOW = (
    "#FF6F61", "#FF8FA0", "#FFC24B", "#FFF1D6", "#2F8A8E", "#57B8A8", "#6A4299", "#33294D", "#3C8F68", "#5478B8", "#384A82", "#C2503F",
    "#B7A0E8", "#8FCBEE", "#E5C69E", "#8C5637", "#FBF6EC")


def collar_z(b, part="torso_upper"):
    return BODIES[b]["collar"] - BODIES[b][part]


def drape(loft):
    """Cloth hangs straight from the hips."""
    rows = loft.rows
    waist = min(rows, key=lambda r: r[1] if r[0] > rows[0][0] + 8 else 99)
    hip = max((r for r in rows if r[0] <= waist[0]), key=lambda r: r[1])
    return Loft([(r[0], *hip[1:]) if r[0] < hip[0] else r for r in rows])


def top(b, colour, sleeve=.62, neck=(40, 4), hem=None, grow=.9, layer=42, rib=None, chest=None, belly=None, cuff=None, wide=0, arms=None):
    """A top. sleeve: 0 none, up to 1 short, 2 long; neck: half angle and depth; chest and belly draw on the trunk."""
    tone, rib = Tone(colour), rib or mix(colour, (.84, .77, .87))

    def upper(deg):
        loft = trunk(b, "torso_upper", hi=BODIES[b]["collar"], grow=grow)
        svg = body(loft, tone, deg, "open", "open")
        if chest:
            svg += chest(b, loft, deg)
        z = loft.rows[-1][0]
        if neck:
            half, deep = neck
            if deg in (90, 270):
                s = -1 if deg == 90 else 1
                dip = [(0, z - deep * .8), (s * 30, z - deep * .55), (s * 70, z - .6), (s * 120, z + .2)]
                svg += patch(loft.grow(.3), deg, [(0, z + 1, 1), (*dip[0], 1), *dip[1:-1], (*dip[-1], 1)], SKIN.base)
                svg += seam(loft, deg, dip, rib, 2) + seam(loft, deg, [(p, q - 1) for p, q in dip], tone.line, .7, .7)
            elif deg != 180:
                edge = [(-half - 22, z + .2), (-half, z - deep * .42), (-half * .5, z - deep * .86), (0, z - deep), (half * .5, z - deep * .86), (half, z - deep * .42), (half + 22, z + .2)]
                svg += patch(loft, deg, [(*edge[0], 1)] + edge[1:-1] + [(*edge[-1], 1)], SKIN.base)
                svg += seam(loft, deg, edge, rib, 2.2) + seam(loft, deg, [(p, q - 1.1) for p, q in edge], tone.line, .7, .7)
            if deg == 180:
                a, c = loft.extent(z, deg)
                svg += line([(a + .6, -z + .2), ((a + c) / 2, -z + 1), (c - .6, -z + .2)], rib, 2)
        return svg

    def lower(deg):
        loft = drape(trunk(b, "torso_lower", lo=hem or BODIES[b]["hem"], grow=grow + wide))
        svg = body(loft, tone, deg, "open", "flat", sag=1.6)
        if belly:
            svg += belly(b, loft, deg)
        z = loft.rows[0][0]
        return svg + line([(loft.extent(z + 2, deg)[0] + .5, -z - 2), (sum(loft.extent(z, deg)) / 2, -z - .5), (loft.extent(z + 2, deg)[1] - .5, -z - 2)], tone.line, .7, .6)
    parts = [part("torso_upper", layer, upper), part("torso_lower", layer - 1, lower)]
    if sleeve:
        def arm(side):
            def draw(deg):
                loft = limb(b, "arm_upper", grow, min(sleeve, 1))
                if sleeve <= 1:
                    loft = Loft([(z, w + (.9 if z < -4 else 0), f + (.9 if z < -4 else 0), k + (.9 if z < -4 else 0)) for z, w, f, k in loft.rows])
                svg = body(loft, tone, deg, "round", "flat" if sleeve <= 1 else "round", cap=outer(deg, side), bend=sleeve > 1 and deg != 180)
                if arms:
                    svg += arms(b, loft, deg)
                if sleeve <= 1 and cuff:
                    z = loft.rows[0][0]
                    svg += band(loft, deg, z, z + 2.4, cuff, 1.2, tone.line)
                return svg
            return draw
        parts += pair("arm_upper", layer, arm)
    if sleeve > 1:
        def fore(deg):
            loft = limb(b, "arm_lower", grow, .97)
            svg = body(loft, tone, deg, "round", "flat") + (arms(b, loft, deg, True) if arms else "")
            z = loft.rows[0][0]
            return svg + band(loft.grow(.3), deg, z - .4, z + 3, cuff or rib, 1.2, tone.line)
        parts += both("arm_lower", layer, fore)
    return parts


def buttons(loft, deg, colour, zs, phi=0, r=.9):
    svg = ""
    for z in zs:
        x, y, seen = loft.on(phi, z, deg)
        if seen:
            svg += path(ellipse(x, y, r, r), colour)
    return svg


def star(loft, deg, z, r, colour, phi=0, n=5, inner=.5):
    pts = []
    for i in range(n * 2):
        a, k = math.pi * i / n, r * (1 if i % 2 == 0 else inner)
        pts.append((phi + math.degrees(math.sin(a) * k / 14), z + math.cos(a) * k, 1))
    return patch(loft, deg, pts, colour)


def stripes(colour, step=4, thick=1.7):
    def draw(b, loft, deg):
        z0, z1 = loft.rows[0][0], loft.rows[-1][0]
        base = BODIES[b]["torso_upper"] if abs(z1 - collar_z(b)) < 3 else BODIES[b]["torso_lower"]
        svg, z = "", math.ceil((z0 + base + (.2 if base > 100 else 2)) / step) * step - base
        while z < z1 - 6:
            svg += band(loft.grow(-.5), deg, z, z + thick, colour, 1)
            z += step
        return svg
    return draw


def hoops(colour, step=4, thick=1.7):
    """Stripes round a sleeve."""
    def draw(b, loft, deg, fore=False):
        d = BODIES[b]
        start = (3 - round(d["shoulder"][1] - d["elbow"])) % step - step if fore else -1
        return "".join(band(loft.grow(-.5 if z > 0 else -.9), deg, -z - thick, -z, colour, .8) for z in range(start, int(-loft.rows[0][0]) - 2, step))
    return draw


def trousers(b, colour, to=.93, grow=.9, flare=0, layer=30, waist=None, stripe=None, cuff=None, seams=True, pocket=True):
    """Trousers; `to` is how far down the shin they go, below 0 how far down the thigh (shorts)."""
    tone = Tone(colour)
    w = waist or BODIES[b]["waist"]

    def hips(deg):
        loft = trunk(b, "pelvis", hi=w, grow=grow)
        svg = body(loft, tone, deg, "open", "soft", lines=[(-99, 5)], sag=3.4, shade=(.45, .95))
        z = loft.rows[-1][0]
        if seams and deg != 180:
            svg += seam(loft, deg, [(0, z - 2.6), (1, z - 9), (0, -11)], tone.line, .9, .8)
        if pocket:
            for s in (1, -1):
                svg += seam(loft, deg, [(38 * s, z - 2.6), (46 * s, z - 6), (66 * s, z - 8)], tone.line, .9, .8)
                if seams:
                    svg += seam(loft, deg, [(s * 158, z - 6.5), (s * 126, z - 6.5), (s * 128, z - 12), (s * 142, z - 13.6), (s * 157, z - 12), (s * 158, z - 6.5)], tone.line, .8, .7)
        svg += band(loft.grow(.2), deg, z - 2.6, z, tone.shade if seams else stripe or tone.shade, 1, tone.line)
        if seams:
            svg += buttons(loft.grow(.3), deg, SUN, [z - 1.6], 0, .8)
        return svg

    def thigh(deg):
        loft = limb(b, "leg_upper", grow, -to if to < 0 else None)
        if to < 0:
            loft = Loft([(z, w2 + flare * min(1, -z / 12), f + flare * min(1, -z / 12), k + flare * min(1, -z / 12)) for z, w2, f, k in loft.rows])
        svg = body(loft, tone, deg, "round", "flat" if to < 0 else "round", sag=1.6, bend=to > 0)
        z = loft.rows[0][0]
        if to < 0 and cuff:
            svg += band(loft, deg, z, z + 2.8, cuff, 1.4, tone.line)
        return svg + side_stripe(loft, deg, z)

    def side_stripe(loft, deg, z):
        if not stripe or deg in (0, 180):
            return ""
        return seam(loft, deg, [(-90 if deg < 180 else 90, q) for q in (2, z * .3, z * .7, z + .8)], stripe, 2)

    def shin(deg):
        loft = limb(b, "leg_lower", grow, to)
        low = loft.rows[0][0]
        loft = Loft([(z, *(v + flare * max(0, z / low) ** 1.3 for v in r)) for z, *r in loft.rows])
        svg = body(loft, tone, deg, "round", "flat", sag=1.6)
        svg += side_stripe(loft, deg, low)
        if cuff:
            svg += band(loft.grow(.3), deg, low - .3, low + 3.4, cuff, 1.5, tone.line)
        return svg
    parts = [part("pelvis", layer, hips)] + both("leg_upper", layer, thigh)
    return parts + (both("leg_lower", 38 if flare > 2 else layer + 1, shin) if to > 0 else [])


def skirt(b, colour, long=21, flare=5, layer=30, pleats=0, trim=None, waist=True, dots=None):
    """A yoke on the hips and a bell that follows the skirt marker, so that it sways and lies on the lap."""
    tone = Tone(colour)

    def yoke(deg):
        loft = trunk(b, "pelvis", lo=BODIES[b]["hip"][1] - 3, hi=BODIES[b]["waist"] + (1 if waist else 6), grow=.9)
        svg = body(loft, tone, deg, "open", "soft", lines=[(-99, 1)], sag=2)
        z = loft.rows[-1][0]
        return svg + (band(loft.grow(.2), deg, z - 3, z, trim or tone.shade, 1, tone.line) if waist else "")

    def bell(deg):
        w = {"f": 15.5, "m": 14.9}[b]
        rows = [(9.5, w * .84, 3.4, 5), (6.6, w * .95, 7.4, 9), (2, w, 9.2, 11)]      # round on top, so that it can lie on the lap
        for k in (.35, .7, 1):
            rows.append((-long * k, w + flare * k + 1, 9.6 + (flare + 3) * k, 11 + (flare + 2) * k))
        loft = Loft(rows)
        svg = body(loft, tone, deg, "open", "flat", sag=3, lines=[(-2, 99)])
        c = middle(loft, deg, -8)
        n = pleats or 0
        for i in range(n):
            phi = c - 66 + 132 * i / max(n - 1, 1)
            svg += seam(loft, deg, [(phi, -long * .12), (phi, -long * .6), (phi, -long + .5)], tone.line, .9, .75)
        if dots:
            for i, z in enumerate((-4, -10, -16, -22)):
                if z > -long + 3:
                    for j in range(-2, 3):
                        phi = c + j * 32 + (16 if i % 2 else 0)
                        x, y, seen = loft.on(phi, z, deg)
                        if seen and abs(phi - c) < 72:
                            svg += path(ellipse(x, y + 1.6 * (1 - abs(phi - c) / 72), 1.3, 1.5), dots)
        if trim:
            svg += band(loft, deg, -long, -long + 2.4, trim, 3, tone.line)
        return svg
    return [part("pelvis", layer, yoke), part("pelvis", layer + 1, bell, "skirt", animation="skirt_marker")]


def jacket(b, colour, opening=24, hem=None, collar=None, layer=62, grow=2, cuff=None, badge=None, lapel=None, rib=None, pockets=True):
    """An open jacket over a top."""
    tone = Tone(colour)
    hem = BODIES[b]["hip"][1] - (hem or 0)

    def front(z0, z1):
        return lambda z: opening * (1 - .25 * (z - z0) / max(z1 - z0, 1))

    def both_fronts(loft, deg, hem_sag=0.0):
        if deg == 180:
            return body(loft, tone, deg, "open", "flat" if hem_sag else "open", sag=hem_sag)
        o = front(loft.rows[0][0], loft.rows[-1][0])
        return (wrap(loft, deg, o, 183, tone, (True, False), hem_sag) + wrap(loft, deg, -180, lambda z: -o(z), tone, (False, True), hem_sag))

    def upper(deg):
        loft = trunk(b, "torso_upper", hi=BODIES[b]["collar"] + .5, grow=grow)
        svg = both_fronts(loft, deg)
        z = loft.rows[-1][0]
        for s in (1, -1):
            if lapel:
                svg += patch(loft.grow(.4), deg, [(s * 58, z + .6, 1), (s * 34, z - 1, 1), (s * (opening - 8), z - 13, 1), (s * (opening + 3), z - 11, 1), (s * 46, z - 7.4, 1), (s * 40, z - 6, 1), (s * 60, z - 4, 1)], lapel, tone.line)
            elif collar:
                svg += patch(loft.grow(.6), deg, [(s * 100, z + 1, 1), (s * 34, z + .6, 1), (s * (opening - 4), z - 5, 1), (s * 56, z - 5.4, 1), (s * 100, z - 3, 1)], collar, tone.line)
            if pockets and not lapel:
                svg += seam(loft, deg, [(s * 34, 6.4), (s * 62, 6.4)], tone.line, 1.2)
        if deg == 180:
            a, c = loft.extent(z, deg)
            svg += path([(a - .4, -z - 1.2, 1), ((a + c) / 2, -z - 2), (c + .4, -z - 1.2, 1), (c + 1.2, -z + 3, 1), ((a + c) / 2, -z + 4.6), (a - 1.2, -z + 3, 1)], collar or lapel or rib or tone.shade, tone.line)
        if deg in (90, 270):
            svg += band(loft.grow(.4), deg, z - 3.2, z + 1.6, collar or lapel or rib or tone.shade, .6, tone.line)
        return svg + (badge(b, loft, deg) if badge else "")

    def lower(deg):
        loft = drape(trunk(b, "torso_lower", lo=hem, grow=grow + .3))
        svg = both_fronts(loft, deg, 1.6)
        z = loft.rows[0][0]
        if rib:
            ribbed = loft.cut(z - .4, z + 3.8).grow(.3)
            o = opening - 1
            svg += body(ribbed, Tone(rib), deg, "open", "flat", sag=1.6) if deg == 180 else wrap(ribbed, deg, o, 180, Tone(rib), (True, False), 1.6) + wrap(ribbed, deg, -180, -o, Tone(rib), (False, True), 1.6)
        elif pockets:
            for s in (1, -1):
                svg += seam(loft, deg, [(s * 36, z + 8), (s * 64, z + 9)], tone.line, 1.4)
        return svg

    def arm(side):
        return lambda deg: body(limb(b, "arm_upper", grow - .2), tone, deg, "round", "round", cap=outer(deg, side), bend=deg != 180)

    def fore(deg):
        loft = limb(b, "arm_lower", grow - .2, .96)
        z = loft.rows[0][0]
        return body(loft, tone, deg, "round", "flat") + band(loft.grow(.3), deg, z - .3, z + 3.2, cuff or rib or tone.shade, 1.2, tone.line)
    return [part("torso_upper", layer, upper), part("torso_lower", layer - 1, lower)] + pair("arm_upper", layer, arm) + both("arm_lower", layer, fore)


def socks(b, colour, long=.5, trim=None):
    tone = Tone(colour)

    def shin(deg):
        loft = Loft(BODIES[b]["lower_leg"])
        loft = loft.cut(loft.rows[0][0], loft.rows[0][0] * (1 - long)).grow(.6)
        z = loft.rows[-1][0]
        return body(loft, tone, deg, "open", "round") + band(loft.grow(.3), deg, z - 2.6, z, trim or tone.shade, 1, tone.line)
    return both("leg_lower", 20, shin)


def shoes(b, colour, sole=SNOW, layer=26, shin=None, **more):
    spec = dict(tone=Tone(colour), sole=sole, **more)
    parts = pair("shoe_lower", layer, lambda s: foot(b, s, spec), foreshorten="false")
    if shin:
        def draw(deg):
            loft = Loft(BODIES[b]["lower_leg"])
            loft = loft.cut(loft.rows[0][0], loft.rows[0][0] * (1 - shin)).grow(1.8)
            z = loft.rows[-1][0]
            return body(loft, spec["tone"], deg, "open", "round") + band(loft.grow(.3), deg, z - 2.4, z, spec["tone"].shade, 1, spec["tone"].line)
        parts += both("leg_lower", 34, draw, "shaft")
    return parts


# hats cut the hair above their brim; what stands out to the sides is left round
def cut_hair(z):
    side = [(60, -90, 1), (60, 34, 1), (42, 25), (37, 10), (31, 2), (24, -.3), (16, 0, 1)]
    return part("head", 155, lambda deg: path([(s * x, y - z, *c) for s, row in ((1, side), (-1, side[::-1])) for x, y, *c in row], "#000000"), "cut", type="erase", minlayer=149)


def cap(b, colour, peak, logo=None):
    tone = Tone(colour)

    def draw(deg):
        loft = scalp(b, 2.8, 4.2)
        ring = [(0, 31), (40, 30), (90, 28), (180, 26.5)]
        svg = path(shell(loft, ring, deg), tone.base, tone.line, 1) + path(shell(loft, ring, deg, 44, 90), tone.shade)
        for phi in (-130, -55, 0, 55, 130):
            svg += seam(loft, deg, [(phi, 46), (phi, 41), (phi, 35), (phi, ring_points(ring, phi, phi + .1)[0][1])], tone.line, .8, .6)
        if logo and deg != 180:
            svg += star(loft, deg, 38.5, 4, logo)
        x, y, _ = turn3((0, -1, 48.6), deg)
        svg += path(ellipse(x, y, 2, 1.2), tone.base, tone.line, .9)
        if deg != 180:
            rim = [(-17, 11, 31), (-16, 21, 28.4), (-9, 28, 27), (0, 30, 26.6), (9, 28, 27), (16, 21, 28.4), (17, 11, 31), (9, 18.4, 32.6), (0, 20.4, 33), (-9, 18.4, 32.6)]
            pts = [turn3(p, deg)[:2] for p in rim]
            if deg in (90, 270):
                s = 1 if deg == 90 else -1
                pts = [(s * 9, -31.4), (s * 19, -32.8), (s * 30, -28.4), (s * 31, -26.8), (s * 22, -27.6), (s * 11, -28)]
            svg += path(pts, Tone(peak).base, Tone(peak).line, 1)
        return svg
    return [part("head", 160, draw, "hat"), cut_hair(32)]


def beanie(b, colour, fold, bobble=None):
    tone, low = Tone(colour), Tone(fold)

    def draw(deg):
        loft = scalp(b, 2.8, 6)
        svg = ""
        if bobble:
            svg += path([p for p in ellipse(0, -54, 6.4, 6, n=10)], Tone(bobble).base, Tone(bobble).line, 1)
            svg += line([(-3, -56), (-1, -58)], SNOW, 1.2) + line([(2, -52), (4, -54)], Tone(bobble).shade, 1.2)
        svg += path(shell(loft, [(0, 33), (180, 31)], deg), tone.base, tone.line, 1) + path(shell(loft, [(0, 33), (180, 31)], deg, 44, 90), tone.shade)
        c = middle(loft, deg)
        for k in (-60, -36, -12, 12, 36, 60):
            svg += seam(loft, deg, [(c + k * .4, 49), (c + k * .8, 44), (c + k, 37)], tone.shade, 1.2)
        rim = loft.cut(28.6, 36.6).grow(1)
        svg += body(rim, low, deg, "open", "flat", sag=1.6)
        svg += line([(rim.extent(36.6, deg)[0], -36.6), (sum(rim.extent(36.6, deg)) / 2, -35.4), (rim.extent(36.6, deg)[1], -36.6)], low.line, 1)
        for k in range(-75, 76, 15):
            svg += seam(rim, deg, [(c + k, 35), (c + k, 30)], low.shade, 1.1)
        return svg
    return [part("head", 160, draw, "hat"), cut_hair(33)]


def sunhat(b, colour, ribbon):
    tone = Tone(colour)

    def draw(deg):
        loft = scalp(b, 2.6, 5)
        x = 2.5 * math.sin(math.radians(deg))
        svg = path(ellipse(x, -31.5, 38, 7.4, n=12), tone.base, tone.line, 1)
        svg += path([(x - 33, -28.6), (x - 12, -25.2), (x + 12, -25.2), (x + 33, -28.6), (x + 12, -27.4), (x - 12, -27.4)], tone.shade)
        ring = [(0, 31), (180, 31)]
        svg += path(shell(loft, ring, deg), tone.base, tone.line, 1) + path(shell(loft, ring, deg, 44, 90), tone.shade)
        svg += body(loft.cut(30.4, 36).grow(.5), Tone(ribbon), deg, "open", "flat", sag=2)
        for k in (33, 28):
            svg += line([(x - k, -33.4), (x - k * .9, -30.4), (x - k * .6, -28)], tone.shade, .9)
        return svg
    return [part("head", 160, draw, "hat"), cut_hair(32)]


def paper_crown(colour, gem):
    tone = Tone(colour)

    def draw(deg):
        loft = Loft([(37, 19.6, 18, 20.4), (50, 22, 20, 22.6)])
        c = middle(loft, deg)
        far, near = [], []
        for n, i in enumerate(range(-90, 91, 18)):
            z = 45 if n % 2 else 55
            p, t = math.radians(c + i), math.radians(deg)
            near.append((22 * math.sin(p) * math.cos(t) + 21 * math.cos(p) * math.sin(t), -z, 1))
            far.append((near[-1][0], -(100 - z), 1))
        a, e = loft.extent(37, deg)
        low = [(e, -37, 1), ((a + e) / 2, -34.6), (a, -37, 1)]
        svg = path(far + low, tone.shade, tone.line, 1) + path(near + low, tone.base, tone.line, 1)
        for k, g in ((-50, gem[0]), (0, gem[1]), (50, gem[0])):
            x, y, _ = loft.on(c + k, 41, deg)
            svg += path(ellipse(x, y + 1, 1.9, 2.2, n=6), g)
        return svg
    return [part("head", 160, draw, "hat")]


def glasses(b, frame, lens=None, shape="round"):
    def draw(deg):
        if deg == 180:
            return ""
        loft, turn = Loft(SKULL[b]).grow(1), FACE_TURN[deg]
        svg = ""
        for s in (1, -1):
            ear = loft.on(92 * s, 19.5, deg)
            if not seen_at(loft, turn, 9 * s, 18):
                continue
            form = ellipse(0, 0, 7.4, 7.2) if shape == "round" else [(-7, -4.6), (0, -5.4), (8, -6.2), (7.4, 1.6), (3, 5.6), (-3.4, 5.4), (-6.8, 1.4)]
            rim = on_face(loft, turn, 9.2 * s, 18, [(p[0] * s, p[1]) for p in form])
            if lens:
                svg += path(rim, lens, opacity=".88") + line(on_face(loft, turn, 9.2 * s, 18, [(-3.4, -.4), (-.4, -3.6)]), SNOW, 1.4, ".7")
            else:
                svg += path(rim, SNOW, opacity=".18")
            svg += path(rim, "none", frame, 1.7)
            edge = max(rim, key=lambda p: abs(p[0] - ear[0]) * -1)
            if ear[2] and deg != 0:
                svg += line([edge[:2], (ear[0], ear[1])], frame, 1.7)
        bridge = [(-2.4, -.6), (0, -1.8), (2.4, -.6)]
        if deg in (90, 270):
            s = 1 if deg == 90 else -1
            x = loft.extent(18, 90)[1] * s
            return svg + line([(x - 2.4 * s, -18.4), (x - .2 * s, -18.8)], frame, 1.6)
        return svg + line(on_face(loft, turn, 0, 18, bridge), frame, 1.7)
    return [part("head", 120, draw, "glasses")]


def scarf(b, colour, stripe):
    tone = Tone(colour)
    r = 8.4 if b == "f" else 10.4

    def draw(deg):
        rows = [(-5, r + 2.6, r + 1.6, r + .4), (-2.4, r + 4, r + 3, r + 1.6), (1.4, r + 3, r + 2, r + 1), (4, r + .6, r, r - .4)]
        loft = Loft(rows)
        svg = ""
        if deg != 180:                        # the loose end, in front
            x0, y0, _ = turn3((5, r + 1, -2), deg)
            w = 4.2 * max(.62, abs(math.cos(math.radians(deg))))
            lean = 2 if deg == 0 else 0
            tail = [(x0 - w, y0, 1), (x0 + w, y0, 1), (x0 + w + lean, y0 + 20, 1), (x0 - w + lean, y0 + 21, 1)]
            svg += path(tail, tone.base, tone.line, 1)
            for q in (11, 15):
                svg += line([(x0 - w + lean * q / 20 + .6, y0 + q), (x0 + w + lean * q / 20 - .6, y0 + q - .4)], stripe, 2)
            for i in range(4):
                xx = x0 - w + lean + (i + .5) * w / 2
                svg += line([(xx, y0 + 21), (xx, y0 + 23.6)], tone.line, 1.2)
        svg += body(loft, tone, deg, "round", "round", sag=2)
        a, c = loft.extent(-1, deg)
        svg += line([(a + 1, -1.4), ((a + c) / 2, 2.6), (c - 1, -.4)], tone.line, 1, .7)
        return svg + line([(a + 2.4, 1.6), ((a + c) / 2 - 1, 4.8)], tone.shade, 1.2)
    return [part("neck", 90, draw, "scarf")]


def satchel(b, colour, strap):
    tone = Tone(colour)

    def belt(which):
        def draw(deg):
            loft = trunk(b, which, grow=3)
            up, lo = BODIES[b]["torso_upper"], BODIES[b]["torso_lower"]
            z1, z0 = BODIES[b]["collar"] - .4, BODIES[b]["hip"][1] + 6
            base = up if which == "torso_upper" else lo
            span = [loft.rows[0][0] + base, loft.rows[-1][0] + base]
            svg = ""
            for back in (False, True):
                pts = []
                for i in range(13):
                    z = z1 + (z0 - z1) * i / 12
                    if span[0] - 1.5 <= z <= span[1]:
                        k = i / 12
                        phi = 58 - 142 * k if not back else 122 + 154 * k
                        pts.append(((phi + 180) % 360 - 180, z - base))
                svg += seam(loft, deg, pts, mix(strap, (.6, .5, .62)), 3.2) + seam(loft, deg, pts, strap, 2)
            return svg
        return draw

    def bag(deg):
        x, y, near = turn3((-(17 if b == "f" else 17.5), 1, 1), deg)
        if near < -9:
            return ""
        w = 4 + 6.5 * abs(math.sin(math.radians(deg)))
        svg = path([(x - w, y - 6, 1), (x + w, y - 6, 1), (x + w + .6, y + 5), (x + w - 1.6, y + 8), (x - w + 1.6, y + 8), (x - w - .6, y + 5)], tone.base, tone.line, 1)
        svg += path([(x - w, y - 6, 1), (x + w, y - 6, 1), (x + w - .4, y + 1), (x, y + 3), (x - w + .4, y + 1)], tone.shade, tone.line, .9)
        return svg + path(ellipse(x, y + 2.6, 1.3, 1.3), SUN, tone.line, .6)
    return [part("torso_upper", 80, belt("torso_upper"), "strap_upper"), part("torso_lower", 79, belt("torso_lower"), "strap_lower"), part("pelvis", 92, bag, "bag")]


def heart(b, loft, deg):
    k = 1 / 14
    shape = [(0, 2.2, 1), (2.6, 4.2), (4.8, 2.4), (3.6, -1), (0, -4.4, 1), (-3.6, -1), (-4.8, 2.4), (-2.6, 4.2)]
    return patch(loft, deg, [(math.degrees(p[0] * k), p[1] + 4, *p[2:]) for p in shape], CORAL)


def dungarees(b, colour):
    tone = Tone(colour)

    def bib(deg):
        loft = trunk(b, "torso_upper", hi=BODIES[b]["collar"] - 1.5, grow=1.8)
        low = trunk(b, "torso_upper", hi=BODIES[b]["shoulder"][1] - 4.4, grow=1.8)
        svg = ""
        z1, z0 = loft.rows[-1][0], low.rows[-1][0]
        for s in (1, -1):
            for pts in ([(s * 30, z0 - 1), (s * 36, z0 + 4), (s * 48, z1 - 2), (s * 62, z1)], [(s * 168, low.rows[0][0]), (s * 150, z0), (s * 130, z1 - 3), (s * 112, z1)]):
                svg += seam(loft, deg, pts, tone.line, 4.4) + seam(loft, deg, pts, tone.base, 3)
        svg += wrap(low, deg, -46, 46, tone)
        if deg != 180:
            svg += patch(low, deg, [(-20, z0 - 4, 1), (20, z0 - 4, 1), (19, z0 - 9.6), (0, z0 - 11), (-19, z0 - 9.6)], tone.shade, tone.line, .8)
        return svg + buttons(loft, deg, SUN, [z0 - 1.4], 31, 1.3) + buttons(loft, deg, SUN, [z0 - 1.4], -31, 1.3)

    def belly(deg):
        return body(trunk(b, "torso_lower", grow=1.6), tone, deg, "open", "open")
    legs = trousers(b, colour, .84, 1.4, .8, 46, cuff=mix(colour, (.7, .7, .7), 70), waist=BODIES[b]["waist"] - 2)
    return [part("torso_upper", 48, bib, "bib"), part("torso_lower", 47, belly, "front")] + legs


def bare(b, chest):
    """Plain underwear: it only has to cover."""
    tone = Tone(SNOW if chest else LILAC if b == "f" else SKY)
    if chest:
        return top(b, SNOW, 0, (50, 7), BODIES[b]["waist"] - 9, .5, 16)

    def hips(deg):
        loft = trunk(b, "pelvis", hi=BODIES[b]["waist"] - 5, grow=.4)
        z = loft.rows[-1][0]
        return body(loft, tone, deg, "open", "soft", lines=[(-99, 5)], sag=3.2, shade=(.45, .95)) + band(loft.grow(.2), deg, z - 2.4, z, tone.shade, 1)
    parts = [part("pelvis", 16, hips, "under")]
    return parts + both("leg_upper", 16, lambda deg: body(limb(b, "leg_upper", .5, .3 if b == "f" else .48), tone, deg, "round", "flat"), "under_leg")


def hoodie(b, colour, string=SNOW):
    def chest(b, loft, deg):
        z = loft.rows[-1][0]
        tone = Tone(colour)
        svg = "".join(seam(loft.grow(1), deg, [(s * 15, z - 5), (s * 14, z - 9), (s * 16, z - 13)], string, 1.4) for s in (1, -1))
        # the hood lies round the neck and hangs behind
        k = 1 if b == "f" else 1.22
        hood = Loft([(z - 5.4, 9.4 * k, 6.4 * k, 10 * k), (z - 2, 11.4 * k, 8 * k, 12.4 * k), (z + 1.6, 10.6 * k, 7 * k, 12 * k), (z + 4, 7.6 * k, 4.4 * k, 9.4 * k)])
        if deg == 180:
            return body(Loft([(z - 15, 3, 3, 3), (z - 12, 8.4 * k, 8, 8)] + hood.rows[1:]), tone, deg, "round", "soft", sag=2)
        hood_svg = body(hood, tone, deg, "round", "round", shade=.7)
        gap = [(-34, z + 5, 1), (-20, z), (0, z - 5.4, 1), (20, z), (34, z + 5, 1)]
        return hood_svg + svg + patch(hood, deg, gap, SKIN.base) + seam(hood, deg, [p[:2] for p in gap], tone.line, 1)

    def pouch(b, loft, deg):
        z = loft.rows[0][0]
        tone = Tone(colour)
        return patch(loft, deg, [(-34, z + 12, 1), (34, z + 12, 1), (52, z + 4), (50, z + 3, 1), (-50, z + 3, 1), (-52, z + 4)], tone.base, tone.line)
    return top(b, colour, 2, None, grow=1.5, chest=chest, belly=pouch, layer=44, wide=.4)


def shirt_front(b, loft, deg, colour=SNOW):
    z = loft.rows[-1][0]
    line_c = Tone(colour).line
    svg = seam(loft, deg, [(0, z - 5), (0, 0), (0, loft.rows[0][0])], line_c, .9) + buttons(loft, deg, line_c, [z - 8, z - 14, z - 20], 3)
    for s in (1, -1):
        svg += patch(loft.grow(.6), deg, [(s * 84, z + 1.4, 1), (s * 30, z + 1.2, 1), (s * 4, z - 5, 1), (s * 34, z - 8, 1), (s * 62, z - 3, 1)], colour, line_c)
    return svg


def placket(b, loft, deg, colour=SNOW):
    return seam(loft, deg, [(0, loft.rows[-1][0]), (0, 0), (0, loft.rows[0][0] + .4)], Tone(colour).line, .9) + buttons(loft, deg, Tone(colour).line, [8, 2, -4], 3)


def dress(b, colour, sleeve, neck, long, flare, trim=None, dots=None, pleats=0):
    parts = top(b, colour, sleeve, neck, hem=BODIES[b]["hip"][1] + 5, layer=46, rib=trim)
    return parts + skirt(b, colour, long, flare, 47, pleats, trim, False, dots)


def wardrobe():
    """(url, location, title, {body: parts})"""
    both_b = lambda make: {"f": make("f"), "m": make("m")}
    return [
        ("under_top_001", "top", "Vest", both_b(lambda b: bare(b, True))),
        ("under_001", "bott", "Shorts", both_b(lambda b: bare(b, False))),
        ("under_skindeep_top_001", "top", "Band", {"f": top("f", LILAC, 0, (40, 9), BODIES["f"]["waist"] + 2, .4, 16)}),
        ("under_skindeep_001", "bott", "Briefs", both_b(lambda b: bare(b, False)[:1])),
        ("tee_001", "top", "Star tee", both_b(lambda b: top(b, CORAL, .6, chest=lambda b, l, d: star(l, d, 4, 5.6, SUN), cuff=mix(CORAL, (.84, .77, .87))))),
        ("tee_002", "top", "Heart tee", both_b(lambda b: top(b, SNOW, .6, chest=heart, rib=CORAL, cuff=CORAL))),
        ("stripes_001", "top", "Harbour stripes", both_b(lambda b: top(b, CREAM, 2, (46, 3.4), chest=stripes(DEEP), belly=stripes(DEEP), rib=DEEP, arms=hoops(DEEP)))),
        ("hoodie_001", "top", "Cloud hoodie", both_b(lambda b: hoodie(b, SEA))),
        ("tank_001", "top", "Tank top", both_b(lambda b: top(b, SUN, 0, (52, 8), rib=SNOW))),
        ("shirt_001", "top", "Rolled shirt", both_b(lambda b: top(b, SKY, .76, (24, 6), chest=lambda b, l, d: shirt_front(b, l, d, "#8FCBEE"), belly=lambda b, l, d: placket(b, l, d, SKY), cuff=SNOW))),
        ("knit_001", "top", "Roll-neck jumper", both_b(lambda b: knit(b, "#8D6BC4"))),
        ("jeans_001", "bott", "Jeans", both_b(lambda b: trousers(b, DENIM, .93, cuff="#A9C2E8"))),
        ("joggers_001", "bott", "Track trousers", both_b(lambda b: trousers(b, NIGHT, .93, 1.3, stripe=CORAL, cuff="#4A3D6B", seams=False))),
        ("shorts_001", "bott", "Boat shorts", both_b(lambda b: trousers(b, SAND, -.74, 1, .9, cuff="#F3DDBD"))),
        ("flares_001", "bott", "Wide trousers", both_b(lambda b: trousers(b, BRICK, .97, .9, 4))),
        ("skirt_001", "bott", "Pleated skirt", both_b(lambda b: skirt(b, LEAF, 22, 4.4, pleats=7, trim="#F3DDBD"))),
        ("dress_001", "full", "Sun dress", both_b(lambda b: dress(b, PINK, 0, (56, 9), 27, 6.4, SNOW, SNOW))),
        ("dress_002", "full", "Evening dress", both_b(lambda b: dress(b, PLUM, .5, (48, 7), 32, 4.4, SUN, None, 4))),
        ("dungarees_001", "full", "Dungarees", both_b(lambda b: top(b, SUN, .6, layer=42) + dungarees(b, DENIM))),
        ("bomber_001", "coat", "Bomber jacket", both_b(lambda b: jacket(b, LEAF, 22, rib=SUN, collar=SUN))),
        ("blazer_001", "coat", "Blazer", both_b(lambda b: jacket(b, NIGHT, 20, 8, lapel="#4A3D6B"))),
        ("raincoat_001", "coat", "Yellow raincoat", both_b(lambda b: jacket(b, SUN, 12, 18, collar="#FFD67E", grow=2.6))),
        ("trainers_001", "shoe", "Trainers", both_b(lambda b: shoes(b, SNOW, CORAL, lace=CORAL, cap="#F3DDBD"))),
        ("hightops_001", "shoe", "High-tops", both_b(lambda b: shoes(b, CORAL, SNOW, lace=SNOW, cap=SNOW, shaft=4))),
        ("boots_001", "shoe", "Boots", both_b(lambda b: shoes(b, BROWN, NIGHT, shin=.5, thick=2.6))),
        ("pumps_001", "shoe", "Heels", both_b(lambda b: shoes(b, PLUM, PLUM, heel=2.4, open=True, toe=1.4))),
        ("loafers_001", "shoe", "Loafers", both_b(lambda b: shoes(b, "#5B3A33", NIGHT, open=True))),
        ("slippers_001", "shoe", "Duck slippers", both_b(lambda b: shoes(b, "#FFD24A", "#F2A93B", duck=True, thick=1.8))),
        ("socks_001", "sock", "Striped socks", both_b(lambda b: socks(b, SNOW, .5, CORAL))),
        ("cap_001", "hats", "Cap", both_b(lambda b: cap(b, TEAL, SUN, SUN))),
        ("beanie_001", "hats", "Bobble hat", both_b(lambda b: beanie(b, CORAL, CREAM, CREAM))),
        ("sunhat_001", "hats", "Straw hat", both_b(lambda b: sunhat(b, "#F2D08C", CORAL))),
        ("crown_001", "hats", "Paper crown", both_b(lambda b: paper_crown(SUN, (CORAL, TEAL)))),
        ("glasses_001", "mask", "Round glasses", both_b(lambda b: glasses(b, NIGHT))),
        ("shades_001", "mask", "Sunglasses", both_b(lambda b: glasses(b, CORAL, "#33294D", "cat"))),
        ("scarf_001", "scar", "Scarf", both_b(lambda b: scarf(b, BRICK, SUN))),
        ("satchel_001", "bags", "Satchel", both_b(lambda b: satchel(b, BROWN, "#B97A4C"))),
    ]


def knit(b, colour):
    tone = Tone(colour)

    def chest(b, loft, deg):
        z = loft.rows[-1][0]
        r = 7 if b == "f" else 9
        roll = Loft([(z - 1.6, r + .6, r - .4, r), (z + 1.4, r - .6, r - 1.4, r - 1), (z + 4.4, r - 1.2, r - 2, r - 1.6)])
        svg = body(roll, tone, deg, "open", "round", sag=2) + line([(roll.extent(z + 4.4, deg)[0], -z - 4.4), (0 if deg in (0, 180) else sum(roll.extent(z + 4.4, deg)) / 2, -z - 3.2), (roll.extent(z + 4.4, deg)[1], -z - 4.4)], tone.line, 1)
        return cables(b, loft, deg) + svg

    def cables(b, loft, deg):
        svg = ""
        for phi in (-34, 0, 34, 180, 146, -146):
            zs = [loft.rows[-1][0] - 5 - i * 2 for i in range(int((loft.rows[-1][0] - 5 - loft.rows[0][0]) / 2))]
            svg += seam(loft, deg, [(phi + (3.4 if i % 2 else -3.4), z) for i, z in enumerate(zs)], tone.shade, 1.3)
        return svg
    return top(b, colour, 2, None, grow=1.4, chest=chest, belly=cables, layer=44, wide=.3)


def write_clothes(index):
    for url, location, title, parts in wardrobe():
        write_item(index, "clothes/" + url, location, title, parts)


# ---------------------------------------------------------------- skeleton and animations
PARENTS = {"pelvis": "base", "torso_lower": "pelvis", "torso_upper": "torso_lower", "neck": "torso_upper", "head": "neck", "skirt": "pelvis"}
for _s in ("left", "right"):
    PARENTS.update({"arm_upper_" + _s: "torso_upper", "arm_lower_" + _s: "arm_upper_" + _s, "hand_" + _s: "arm_lower_" + _s,
                    "leg_upper_" + _s: "pelvis", "leg_lower_" + _s: "leg_upper_" + _s, "shoe_lower_" + _s: "leg_lower_" + _s})

# A pose: marker: (pitch, roll, yaw). "arm_upper" stands for both sides, the roll and yaw mirrored on the right.
STAND = {"arm_upper": (-5, 9, 0), "arm_lower": (20, -5, 0), "hand": (-4, -3, 0), "leg_upper": (0, 3, 0), "leg_lower": (0, -1, 0), "shoe_lower": (0, -2, 0)}
# At ease: the weight on the right leg, the left knee loose, the shoulders against the hips.
EASE = dict(pelvis=(0, -3, 0), torso_lower=(0, 4, 0), torso_upper=(0, 1, 0), head=(0, -3, 0), skirt=(0, 2, 0),
            leg_upper_right=(-1, 2, 0), leg_lower_right=(0, 1, 0), shoe_lower_right=(1, 0, 0),
            leg_upper_left=(7, 10, 0), leg_lower_left=(-13, -5, 0), shoe_lower_left=(6, -2, 0),
            arm_upper_left=(-3, 12, 0), arm_lower_left=(26, -10, 0), arm_upper_right=(-6, -9, 0), arm_lower_right=(16, 4, 0))


def pose(move=(0, 0, 0), face=None, **turns):
    out, turns = {}, {**STAND, **turns}
    # both sides first, so that a limb that is named on one side only keeps its rest on the other
    for name, t in sorted(turns.items(), key=lambda q: q[0].endswith(("left", "right"))):
        if name in ("arm_upper", "arm_lower", "hand", "leg_upper", "leg_lower", "shoe_lower"):
            out[name + "_left"], out[name + "_right"] = t, (t[0], -t[1], -t[2])
        else:
            out[name] = t
    return dict(move=move, face=face or {}, turn=out)


def walk_keys():
    """Eight poses; the second half is the first with the sides changed."""
    # phase: front leg thigh, knee, foot; back leg thigh, knee, foot; height; arm swing
    half = [(25, -4, 9, -22, -12, -14, -3.6, 24), (17.3, -14, -2, -12, -40, -16, -1, 15),
            (0, -6, 4, 12, -58, -6, .2, 0), (-13, -4, 10, 27, -32, 6, -.7, -13)]
    keys = []
    for i in range(8):
        ft, fk, ff, bt, bk, bf, h, arm = half[i % 4]
        a, b = ("left", "right") if i < 4 else ("right", "left")
        sway = math.cos(i * math.pi / 4)
        keys.append(pose((0, 0, h), torso_lower=(-2, 0, 4 * sway), torso_upper=(-1, 0, 4 * sway), head=(2, 0, -7 * sway), neck=(1, 0, 0),
                         skirt=(3 * math.sin(i * math.pi / 2), 0, 0), pelvis=(0, 2 * math.sin(i * math.pi / 4), 0),
                         **{"leg_upper_" + a: (ft, 0, 0), "leg_lower_" + a: (fk, 0, 0), "shoe_lower_" + a: (ff, 0, 0),
                            "leg_upper_" + b: (bt, 0, 0), "leg_lower_" + b: (bk, 0, 0), "shoe_lower_" + b: (bf, 0, 0),
                            "arm_upper_" + a: (-arm, 7 if a == "left" else -7, 0), "arm_lower_" + a: (14 - arm * .2, 0, 0),
                            "arm_upper_" + b: (arm, 7 if b == "left" else -7, 0), "arm_lower_" + b: (18 + arm * .5, 0, 0)}))
    return keys


def animations():
    a = {}

    def add(name, loop, ease, keys):
        a[name] = dict(length=keys[-1][0], loop=loop, ease=ease, keys=[dict(at=t, **k) for t, k in keys])
    ease = lambda face=None, **turns: pose((-2, 0, 0), face, **{**EASE, **turns})
    rest = ease()
    breathe = ease(torso_upper=(1.4, 1, 0), head=(-1.5, -2, 0), arm_upper_left=(-3, 13.5, 0), arm_upper_right=(-6, -10.5, 0))
    blink = {"eyes": "shut"}
    add("static", True, "ease", [(0, rest), (1000, rest)])
    add("idle_breathe", True, "ease", [(0, rest), (1300, breathe), (2600, rest), (2640, {**rest, "face": blink}), (2760, rest), (3900, breathe), (5200, rest)])
    keys = walk_keys()
    add("walk_001", True, "linear", [(i * 110, k) for i, k in enumerate(keys + keys[:1])])
    sit = dict(leg_upper=(72, 7, 0), leg_lower=(-72, -5, 0), shoe_lower=(0, -2, 0), skirt=(62, 0, 0), arm_upper=(12, 11, 0), arm_lower=(46, -16, 0), hand=(-8, 0, 0), torso_lower=(-2, 0, 0))
    add("sit", True, "ease", [(0, pose((0, 0, -24.8), **sit)), (1600, pose((0, 0, -24.8), **{**sit, "torso_upper": (1.2, 0, 0), "head": (-1, 3, 0)})), (3200, pose((0, 0, -24.8), **sit))])
    up = dict(arm_upper_right=(6, -82, 0), torso_upper=(0, 2, 0), head=(0, 5, 0))
    smile = {"mouth": "laugh", "brows": "up", "hand_right": "open"}
    add("wave", False, "ease", [(0, rest), (260, ease(smile, **up, arm_lower_right=(0, -116, 0))), (480, ease(smile, **up, arm_lower_right=(0, -70, 0))),
                                (700, ease(smile, **up, arm_lower_right=(0, -118, 0))), (920, ease(smile, **up, arm_lower_right=(0, -70, 0))),
                                (1140, ease({**smile, "eyes": "happy"}, **up, arm_lower_right=(0, -116, 0))), (1500, rest)])

    def flip(k):
        """The mirrored pose."""
        swap = lambda n: n.replace("left", "#").replace("right", "left").replace("#", "right")
        return dict(move=(-k["move"][0], k["move"][1], k["move"][2]), face={swap(n): v for n, v in k["face"].items()},
                    turn={swap(n): (t[0], -t[1], -t[2]) for n, t in k["turn"].items()})
    groove = pose((4, 0, -1.6), {"mouth": "laugh", "brows": "up"}, pelvis=(0, -7, 8), torso_lower=(0, 6, 0), torso_upper=(0, 6, -8), head=(0, -10, 6), skirt=(0, 8, 0),
                  arm_upper_left=(0, 78, 0), arm_lower_left=(0, 88, 0), arm_upper_right=(-4, -40, 0), arm_lower_right=(10, 62, 0),
                  leg_upper_left=(13, 10, 0), leg_lower_left=(-24, -7, 0), shoe_lower_left=(11, 0, 0), leg_upper_right=(18, 2, 0), leg_lower_right=(-38, 0, 0), shoe_lower_right=(8, 0, 0))
    rise = pose((0, 0, .1), {"mouth": "laugh"}, arm_upper=(0, 52, 0), arm_lower=(10, 16, 0), leg_upper=(2, 7, 0), leg_lower=(-4, -5, 0))
    add("dance_001", True, "ease", [(0, groove), (280, rise), (560, flip(groove)), (840, rise), (1120, groove)])
    disco = pose((-2, 0, -.7), {"mouth": "laugh"}, pelvis=(0, 7, 0), torso_lower=(0, -6, 0), torso_upper=(0, -5, 6), head=(0, 7, 10), skirt=(0, -8, 0),
                 arm_upper_right=(0, -146, 0), arm_lower_right=(0, -26, 0), arm_upper_left=(-4, 40, 0), arm_lower_left=(10, -96, 0),
                 leg_upper_left=(4, 17, 0), leg_lower_left=(-6, -8, 0), leg_upper_right=(14, -6, 0), leg_lower_right=(-26, 2, 0), shoe_lower_right=(10, 0, 0))
    low = pose((1, 0, -3), {"mouth": "laugh"}, pelvis=(0, -4, 0), torso_upper=(-4, 6, -10), head=(0, -4, 0), skirt=(0, 6, 0),
               arm_upper_right=(30, 18, 0), arm_lower_right=(40, 38, 0), arm_upper_left=(-4, 40, 0), arm_lower_left=(10, -96, 0),
               leg_upper_left=(18, 15, 0), leg_lower_left=(-34, -10, 0), shoe_lower_left=(14, 0, 0), leg_upper_right=(16, -8, 0), leg_lower_right=(-30, 4, 0), shoe_lower_right=(12, 0, 0))
    add("dance_002", True, "ease", [(0, disco), (280, low), (560, disco), (840, low), (1120, flip(disco)), (1400, flip(low)), (1680, flip(disco)), (1960, flip(low)), (2240, disco)])
    joy = {"mouth": "laugh", "eyes": "happy", "brows": "up", "hand_left": "open", "hand_right": "open"}
    crouch = pose((0, 0, -11.6), {"brows": "up"}, leg_upper=(38, 4, 0), leg_lower=(-66, -2, 0), shoe_lower=(26, 0, 0), torso_lower=(-12, 0, 0), head=(8, 0, 0), arm_upper=(-30, 16, 0), arm_lower=(30, 0, 0), skirt=(20, 0, 0))
    jump = pose((0, 0, 17), joy, leg_upper=(12, 13, 0), leg_lower=(-42, -4, 0), shoe_lower=(-24, 0, 0), torso_upper=(4, 0, 0), head=(6, 0, 0), arm_upper=(0, 146, 0), arm_lower=(0, 14, 0), skirt=(-4, 0, 0))
    land = pose((0, 0, -4.4), joy, leg_upper=(22, 6, 0), leg_lower=(-40, -3, 0), shoe_lower=(17, 0, 0), arm_upper=(0, 134, 0), arm_lower=(0, 26, 0))
    add("cheer", False, "ease", [(0, rest), (180, crouch), (420, jump), (640, land), (800, crouch), (1040, jump), (1260, land), (1700, rest)])
    hat = dict(arm_upper_right=(10, -74, 0), arm_lower_right=(0, -142, 0))
    bent = ease({"eyes": "shut", "brows": "up"}, **hat, torso_lower=(-24, 4, 0), torso_upper=(-12, 1, 0), head=(-10, -3, 0), arm_upper_left=(-34, 12, 0))
    add("bow", False, "ease", [(0, rest), (320, ease({"mouth": "laugh"}, **hat)), (720, bent), (1150, bent), (1600, rest)])
    tell = dict(arm_upper_right=(22, -14, 0), arm_lower_right=(72, -16, 0))
    add("talk", True, "ease", [(0, ease({"mouth": "talk"})), (160, ease({"mouth": "wide"}, head=(-2, 2, 0), **tell)), (330, ease({"mouth": "rest"}, head=(0, 3, 3), **tell)),
                               (480, ease({"mouth": "talk", "brows": "up"}, head=(2, 0, 0), arm_upper_right=(26, -24, 0), arm_lower_right=(64, -34, 0), hand_right=(0, -16, 0))),
                               (650, ease({"mouth": "wide", "brows": "up"}, head=(-1, -3, -3), **tell)), (820, ease({"mouth": "talk"}, **tell)), (1000, ease({"mouth": "rest"}, head=(0, -1, 0))),
                               (1200, ease({"mouth": "talk"}))])
    return a


def write_data():
    def short(v):
        return json.dumps(v, separators=(", ", ": "))
    out = ['{', ' "markers": {']
    rows = []
    for name in markers("f"):
        n = name[:-7]
        rows.append('  "%s": {"parent": %s, "female": %s, "male": %s}' % (
            name, short(PARENTS[n] + "_marker" if n in PARENTS else None), short(markers("f")[name]), short(markers("m")[name])))
    out += [",\n".join(rows), ' },', ' "animations": {']
    anims = []
    for name, an in animations().items():
        keys = []
        for k in an["keys"]:
            turn = {n + "_marker": [round(v, 1) for v in t] for n, t in k["turn"].items() if any(t)}
            keys.append('    {"at": %d, "move": %s, "face": %s, "turn": %s}' % (k["at"], short([round(v * SIZE, 1) for v in k["move"]]), short(k["face"]), short(turn)))
        anims.append('  "%s": {"length": %d, "loop": %s, "ease": "%s", "keys": [\n%s\n  ]}' % (name, an["length"], short(an["loop"]), an["ease"], ",\n".join(keys)))
    out += [",\n".join(anims), ' }', '}\n']
    (OUT / "skeleton.json").write_text("\n".join(out))
    table = {KEYS[ch][t]: dict(channel=ch, multiply=f[0], add=f[1] if isinstance(f[1], tuple) else (f[1],) * 3) for ch, tones in TONES.items() for t, f in tones.items()}
    presets = dict(skin=["#FFE0C7", "#F6C6A0", "#EFB790", "#DDA073", "#C68657", "#A5673F", "#87532F", "#6E422C", "#5A3626", "#F3CDB4"],
                   hair=["#2B2027", "#4A2F2A", "#7B4A32", "#A9683C", "#D79A4E", "#F0CB7A", "#C4502E", "#8E8A95", "#E8789A", "#5B57B8", "#2F9C97", "#EDE6DC"],
                   eye=["#3F8FA8", "#5C8A4A", "#8A5A34", "#4F3A30", "#6C63B5", "#5F7C8C"])
    (OUT / "colours.json").write_text('{\n "keys": {\n%s\n },\n "presets": {\n%s\n }\n}\n' % (
        ",\n".join('  "%s": %s' % (k, short(v)) for k, v in table.items()), ",\n".join('  "%s": %s' % (k, short(v)) for k, v in presets.items())))


# ---------------------------------------------------------------- items and files
def part(marker, layer, draw, source=None, **more):
    return dict(marker=marker, layer=layer, draw=draw, source=source or marker, more=more)


def both(marker, layer, draw, source=None, **more):
    """One drawing on the left and the right limb."""
    return [part(marker + "_" + side, layer, draw, source or marker, **more) for side in ("left", "right")]


def pair(marker, layer, draw, source=None, **more):
    """Two drawings: draw(side)."""
    return [part(marker + "_" + side, layer, draw(side), (source or marker) + "_" + side, **more) for side in ("left", "right")]


def box(svg_views):
    """A frame round the points that paths and circles start from, with room; only browsers use it."""
    xs, ys = [0], [0]
    for svg in svg_views:
        for at in re.findall(r'd="M(-?[\d.]+)[ ]?(-?[\d.]+)|cx="(-?[\d.]+)" cy="(-?[\d.]+)"', svg):
            xs.append(float(at[0] or at[2]))
            ys.append(float(at[1] or at[3]))
    x0, y0 = math.floor(min(xs)) - 14, math.floor(min(ys)) - 14
    return "%d %d %d %d" % (x0, y0, math.ceil(max(xs)) + 14 - x0, math.ceil(max(ys)) + 14 - y0)


def pack(svg):
    """The same drawing in tenths, without decimal points: a quarter smaller. Clips stay as they are."""
    if not svg or "data-frames" in svg:
        return svg
    tenths = lambda m: str(round(float(m[0]) * 10))
    svg = re.sub(r'(?<= )(d|stroke-width|cx|cy|r)="([^"]*)"', lambda m: '%s="%s"' % (m[1], re.sub(r"-?(\d+\.?\d*|\.\d+)", tenths, m[2])), svg)
    return '<g transform="scale(.1)" stroke-width="10">%s</g>' % svg


def write_item(index, url, location, title, parts, attrs=""):
    """parts: a list, or {"f": list, "m": list} for an item that fits both bodies."""
    folder = OUT / url
    folder.mkdir(parents=True)
    xml = ["<item%s>" % attrs]
    groups = parts if isinstance(parts, dict) else {"": parts}
    for b, plist in groups.items():
        pad = "  "
        if b:
            xml.append("  <%s>" % {"f": "female", "m": "male"}[b])
            pad = "    "
        done = set()
        for p in plist:
            source = (b + "_" if b else "") + p["source"]
            if source not in done:
                done.add(source)
                views = [p["draw"](deg) for _, deg in VIEWS]
                frames = "\n".join('<g data-frame="%d" data-label="%s"%s>%s</g>' % (i, name, ' display="none"' if i > 1 else "", pack(svg))
                                   for i, ((name, _), svg) in enumerate(zip(VIEWS, views), 1))
                (folder / (source + ".svg")).write_text(
                    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="%s">\n<g id="part" data-frames="6" stroke-linecap="round" stroke-linejoin="round">\n%s\n</g>\n</svg>\n' % (box(views), frames))
            more = "".join(' %s="%s"' % kv for kv in p["more"].items())
            xml.append('%s<part category="%s_marker" layer="%d"%s><view source="%s"/></part>' % (pad, p["marker"], p["layer"], more, source))
        if b:
            xml.append("  </%s>" % {"f": "female", "m": "male"}[b])
    xml.append("</item>\n")
    (folder / "item.xml").write_text("\n".join(xml))
    index.append(dict(url=url, location=location, title=title, bodies="".join(sorted(groups)) or ("f" if url.startswith("female") else "m" if url.startswith("male") else "fm")))


def write_bodies(index):
    for b, word in (("f", "female"), ("m", "male")):
        parts = [part(t, l, skin_trunk(b, t)) for t, l in zip(TRUNK, (10, 11, 12))]
        parts.append(part("neck", 9, neck(b)))
        for t, l in (("arm_lower", 10), ("leg_upper", 10), ("leg_lower", 11)):
            parts += both(t, l, skin_limb(b, t))
        parts += pair("arm_upper", 10, skin_shoulder(b))
        parts += pair("hand", 12, lambda s: hand(b, s), foreshorten="false") + pair("shoe_lower", 9, lambda s: foot(b, s), "foot", foreshorten="false")
        write_item(index, word + "/body_001", "body", "Body", parts)
        write_item(index, "%s/%shead_001" % (word, word[0]), "head", "Face shape", [part("head", 100, head(b))])
        for i, k in enumerate(EYES[b], 1):
            write_item(index, "%s/%seye_%03d" % (word, word[0], i), "eyes", k[0], [part("head", 110, eyes(b, k[1]))])
        for i, k in enumerate(BROWS[b], 1):
            write_item(index, "%s/%seyebrow_%03d" % (word, word[0], i), "brow", k[0], [part("head", 112, brows(b, k[1]))])
        for i, k in enumerate(NOSES[b], 1):
            write_item(index, "%s/nose_%03d" % (word, i), "nose", k[0], [part("head", 111, nose(b, k[1]))])
        for i, k in enumerate(MOUTHS[b], 1):
            write_item(index, "%s/mouth_%03d" % (word, i), "mout", k[0], [part("head", 109, mouth(b, k[1]))])
        if b == "m":
            write_item(index, "male/beard_001", "bear", "Full beard", [part("head", 100, beard(b))])
            write_item(index, "male/moustache_001", "mous", "Moustache", [part("head", 113, moustache(b))])
        for name, k in HAIRS[b].items():
            write_item(index, "%s/hair_%s" % (word, name), "hair", name.capitalize(),
                       [part("head", 150, hair(b, k, "top"), "top"), part("head", -20, hair(b, k, "back"), "back")])


EYES = {"f": [("Bright", (1.14, 1, 1.4, 1.05, 0)), ("Cat", (1.08, 2, 1.7, 1, .25)), ("Round", (1.2, .2, 1, 1.1, 0)), ("Dreamy", (1.12, .6, 1.4, 1.05, .7))],
        "m": [("Open", (1.02, .3, 0, 1, .15)), ("Sharp", (1, 1.2, 0, .96, .4)), ("Round", (1.1, 0, 0, 1.06, 0)), ("Sleepy", (1.04, -.3, 0, 1, .9))]}
BROWS = {"f": [("Soft", (.9, 1.2, -.2)), ("Arched", (.8, 2.1, 0)), ("Bold", (1.4, 1, 0))],
         "m": [("Straight", (1.4, .7, -.2)), ("Raised", (1.2, 1.4, -.4)), ("Bushy", (2, 1, -.1))]}
NOSES = {"f": [("Button", (.9, .4)), ("Fine", (.7, .1))], "m": [("Straight", (1.15, 0)), ("Broad", (1.5, -.2))]}
MOUTHS = {"f": [("Smile", (1.05, 1.2, .8, 0)), ("Full", (.95, .8, 1.15, 0)), ("Grin", (1.15, 1.6, 0, .5))],
          "m": [("Smile", (1.05, 1.5, 0, 0)), ("Smirk", (1.05, 1, 0, .9)), ("Easy", (.9, .8, 0, -.2))]}


def write_marks():
    """Lamps over the heads of inhabitants who have something to say; they hang from the head like a hat."""
    signs = {"quest": ("#FFC857", '<path d="M-2.300-33H2.300L1.500-20H-1.500Z"/><circle cy="-15.500" r="2.300"/>'),
             "help": ("#7CE0D3", '<path d="M-5-28Q-4.500-33 0-33T5-28Q5-25 2-23T0-19" fill="none" stroke="#1C1338" stroke-width="3.200"/><circle cy="-14.500" r="2.200"/>')}
    for name, (colour, sign) in signs.items():
        folder = OUT / "npc_marker" / name
        folder.mkdir(parents=True, exist_ok=True)
        (folder / "item.xml").write_text('<item>\n  <part category="head_marker" layer="300" foreshorten="false"><view source="lamp">front</view></part>\n</item>\n')
        (folder / "lamp.svg").write_text('<svg xmlns="http://www.w3.org/2000/svg" viewBox="-12 -24 24 26">\n<g id="part" data-frames="1" stroke-linecap="round" stroke-linejoin="round"><g data-frame="1"><g transform="scale(.55)">'
            '<path d="M-8-38H8Q17-31 17-23T8-8H-8Q-17-15-17-23T-8-38Z" fill="%s" stroke="#FFF4DF" stroke-width="1.500"/><path d="M-8-42H8V-37H-8ZM-8-9H8V-4.500H4L0 0L-4-4.500H-8Z" fill="#1C1338"/><g fill="#1C1338">%s</g></g></g></g></svg>\n' % (colour, sign))


def write_underwear():
    """The descriptions of what lies under everything, in one list for each body."""
    folder = OUT / "attire/underwear"
    folder.mkdir(parents=True, exist_ok=True)
    for body in ("female", "male"):
        out = []
        for url in (body + "/body_001", "clothes/under_top_001", "clothes/under_001"):
            text = (OUT / url / "item.xml").read_text().strip()
            out.append(text.replace("<item>", '<item url="i/avatars/%s">' % url, 1))
        (folder / (body + "1.xml")).write_text("<items>\n" + "\n".join(out) + "\n</items>\n")


def main():
    for old in ("clothes", "female", "male"):
        shutil.rmtree(OUT / old, ignore_errors=True)
    index = []
    write_bodies(index)
    write_clothes(index)
    write_marks()
    write_underwear()
    (OUT / "index.json").write_text("[\n" + ",\n".join(json.dumps(i) for i in index) + "\n]\n")
    write_data()
    size = sum(f.stat().st_size for f in OUT.rglob("*") if f.is_file())
    print("%d items, %.2f MB" % (len(index), size / 1e6))


if __name__ == "__main__":
    main()
