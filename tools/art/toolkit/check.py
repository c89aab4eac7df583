#!/usr/bin/env python3
"""Tests this library and renders sheets to look at: check.py [FOLDER]. Needs rsvg-convert (librsvg2-bin) and fonts-lato.

Every name in index.json must lead to a symbol of its shape that starts at (0, 0); every file must keep to ../../../design/movies.md.
The sheets show each name on plum and on paper, all of them at a height of 24, and the stretched ones stretched.
"""
import json
import pathlib
import re
import struct
import subprocess
import sys
import tempfile
import xml.etree.ElementTree as ET
import zlib

HERE = pathlib.Path(__file__).resolve().parents[3] / "data/art/toolkit"
SVG = "{http://www.w3.org/2000/svg}"
ET.register_namespace("", SVG[1:-1])
ELEMENTS = set("svg g path rect circle ellipse line polyline polygon text image use symbol defs linearGradient radialGradient stop clipPath".split())
GEOMETRY = set("id d x y width height rx ry r cx cy x1 y1 x2 y2 points offset viewBox href".split())
LOOKS = set("fill stroke stroke-width stroke-linecap stroke-linejoin fill-rule opacity fill-opacity stroke-opacity transform clip-path display "
            "stop-color stop-opacity font-family font-size font-weight text-anchor pointer-events overflow".split())
DATA = set("data-name data-box data-slice data-frames data-frame data-label data-tween data-button".split())
faults = []


def fault(*words):
    faults.append(" ".join(map(str, words)))


# ---------------------------------------------------------------- files
def numbers(text):
    return [float(v) for v in text.split()]


def clip(el, where):
    """The key frames of a clip."""
    last, length = 0, int(el.get("data-frames"))
    for k, frame in enumerate(el):
        at = int(frame.get("data-frame", 0))
        if frame.tag != SVG + "g" or not last < at <= length or (k == 0 and at != 1):
            fault(where, "has a wrong key frame", at)
        if (k > 0) != (frame.get("display") == "none"):
            fault(where, "shows key frame", at, "wrongly in a browser")
        last = at
    labels = [f.get("data-label") for f in el if f.get("data-label")]
    if el.get("data-button") and labels[:3] != ["up", "over", "down"]:
        fault(where, "is a button without its states")


def read(path):
    """Symbols by name; everything in the file is tested."""
    text = path.read_text()
    for word in ("specification", "<!--", "<style", "http://", "https://"):
        if word in text.replace('xmlns="http://www.w3.org/2000/svg"', ""):
            fault(path.name, "holds", word)
    root = ET.fromstring(text)
    ids = [e.get("id") for e in root.iter() if e.get("id")]
    for i in {i for i in ids if ids.count(i) > 1}:
        fault(path.name, "has two", i)
    for e in root.iter():
        tag = e.tag.removeprefix(SVG)
        if tag not in ELEMENTS:
            fault(path.name, "uses", tag)
        for a, v in e.attrib.items():
            if a not in GEOMETRY | LOOKS | DATA:
                fault(path.name, "uses the attribute", a)
            for ref in re.findall(r"url\(#([^)]+)\)", v) + ([v[1:]] if a == "href" else []):
                if ref not in ids:
                    fault(path.name, "refers to", ref, "which is not there")
            if re.search(r"nan|inf\b|None", v) and a != "id":
                fault(path.name, "has a broken", a)
        if e.get("data-frames"):
            clip(e, f"{path.name}: {e.get('id') or e.get('data-name') or 'a clip'}")
        if e.get("data-slice"):
            x, y, w, h = numbers(e.get("data-slice"))
            if w <= 0 or h <= 0:
                fault(path.name, "has an empty middle in", e.get("data-slice"))
    return {s.get("id"): s for s in root.iter(SVG + "symbol")}, root


# ---------------------------------------------------------------- pictures
def png(svg, path, width=None):
    subprocess.run(["rsvg-convert", *(["-w", str(width)] if width else []), "-o", str(path)], input=svg.encode(), check=True)


def alpha(path):
    """The alpha bytes of a PNG as rsvg-convert writes it, row by row. Each channel is packed by itself, so the colours can be left out."""
    data, at, body = path.read_bytes(), 8, b""
    while at < len(data):
        size, kind = struct.unpack(">I4s", data[at:at + 8])
        if kind == b"IHDR":
            w, h = struct.unpack(">II", data[at + 8:at + 16])
        if kind == b"IDAT":
            body += data[at + 8:at + 8 + size]
        at += size + 12
    raw, step, above, rows = zlib.decompress(body), w * 4 + 1, bytes(w), []
    for y in range(h):
        kind, line, a, c = raw[y * step], bytearray(raw[y * step + 4:(y + 1) * step:4]), 0, 0
        for i, b in enumerate(above if kind else ()):
            if kind == 4:
                p = a + b - c
                a = min((abs(p - a), 0, a), (abs(p - b), 1, b), (abs(p - c), 2, c))[2]
            elif kind != 1:
                a = b if kind == 2 else (a + b) // 2
            a = line[i] = (line[i] + a) & 255
            c = b
        rows.append(bytes(line))
        above = line
    return rows


def drawing(root, name, state="up"):
    """A symbol as text with ids of its own; its clips show one state."""
    drawing.count += 1
    strip = lambda e: re.sub(r' xmlns(:\w+)?="[^"]*"', "", ET.tostring(e, "unicode"))  # noqa: E731
    symbol = next(s for s in root.iter(SVG + "symbol") if s.get("id") == name)
    text = "".join(strip(e) for e in symbol)
    if f'data-label="{state}"' in text:
        text = re.sub(r'(data-label="(\w+)")( display="none")?', lambda m: m[1] + ("" if m[2] == state else ' display="none"'), text)
    need, known = "", {e.get("id"): e for e in root.iter() if e.get("id")}
    todo, done = re.findall(r'(?:url\(|href=")#([^")]+)', text), set()
    while todo:
        ref = todo.pop()
        if ref not in done:
            done.add(ref)
            need += strip(known[ref])
            todo += re.findall(r'(?:url\(|href=")#([^")]+)', strip(known[ref]))
    text = (f"<defs>{need}</defs>" if need else "") + text
    return re.sub(r'(\bid="|url\(#|href="#)', rf"\g<1>s{drawing.count}", text)


drawing.count = 0


def wrap(w, h, body):
    return f'<svg xmlns="http://www.w3.org/2000/svg" width="{w}" height="{h}" viewBox="0 0 {w} {h}">{body}</svg>'


def measure(root, name):
    """Left, top, right and bottom edge of a drawing, its invisible boxes included, and how exact that is."""
    text = re.sub(r'fill-opacity="0"', "", drawing(root, name))
    k, x, y = .05, 100, 100
    with tempfile.NamedTemporaryFile(suffix=".png") as f:
        for _ in range(2):
            png(wrap(200, 200, f'<g transform="translate({x} {y}) scale({k})">{text}</g>'), f.name)
            rows = alpha(pathlib.Path(f.name))
            ys = [i for i, r in enumerate(rows) if max(r) > 24]
            if not ys:
                return None, 0
            across = [max(r[i] for r in rows) for i in range(200)]
            xs = [i for i, v in enumerate(across) if v > 24]
            box = [(xs[0] - x) / k, (ys[0] - y) / k, (xs[-1] + 1 - x) / k, (ys[-1] + 1 - y) / k]
            last, k = k, min(8, 150 / max(box[2] - box[0], box[3] - box[1]))
            x, y = 20 - box[0] * k, 20 - box[1] * k
    return box, 1.5 / last


GROUND = ("#35245F", "#FFF8EA")


def sheet(title, cells, folder, width=1500):
    """cells: (name, width, height, drawing text)."""
    body, x, y, row = "", 10, 10, 0
    for name, w, h, text in cells:
        label = name.rsplit("/", 2)[-2:] if "/" in name else [name]
        label = "/".join(label)
        cell = max(2 * w + 30, 6.2 * len(label) + 8)
        if x + cell > width - 10 and x > 10:
            x, y, row = 10, y + row + 34, 0
        for k, c in enumerate(GROUND):
            left = x + k * (w + 15)
            body += f'<rect x="{left}" y="{y}" width="{w + 15}" height="{h + 14}" fill="{c}"/><g transform="translate({left + 7} {y + 7})">{text}</g>'
        body += f'<text x="{x}" y="{y + h + 25}" font-family="Lato" font-size="11" fill="#1C1338">{label}</text>'
        x, row = x + cell + 6, max(row, h)
    height = y + row + 44
    png(wrap(width, height, f'<rect width="{width}" height="{height}" fill="#D8CFE8"/>{body}'), folder / f"{title}.png", width)
    print(folder / f"{title}.png")


def stretched(root, name, w, h, tw, th, grid=None):
    """A drawing by its nine-slice grid, w x h made tw x th, as the program does it."""
    text = drawing(root, name)
    if grid:
        sx, sy, sw, sh = grid[0], grid[1], w - grid[0] - grid[2], h - grid[1] - grid[3]
    else:
        sx, sy, sw, sh = numbers(re.search(r'data-slice="([^"]+)"', text)[1])
    a, b = (0, sx, sx + sw, w), (0, sy, sy + sh, h)
    kx = min(1, tw / (w - sw)) if w > sw else 1
    ky = min(1, th / (h - sh)) if h > sh else 1
    p, q = (0, sx * kx, tw - (w - sx - sw) * kx, tw), (0, sy * ky, th - (h - sy - sh) * ky, th)
    out = f'<defs><g id="n{drawing.count}">{text}</g></defs>'
    for i in range(3):
        for j in range(3):
            if p[i + 1] > p[i] and q[j + 1] > q[j] and a[i + 1] > a[i] and b[j + 1] > b[j]:
                out += (f'<svg x="{p[i]:g}" y="{q[j]:g}" width="{p[i + 1] - p[i]:g}" height="{q[j + 1] - q[j]:g}" preserveAspectRatio="none" '
                        f'viewBox="{a[i]:g} {b[j]:g} {a[i + 1] - a[i]:g} {b[j + 1] - b[j]:g}"><use href="#n{drawing.count}"/></svg>')
    return out


def main(folder):
    index = json.loads((HERE / "index.json").read_text())
    files = {p.name: read(p) for p in sorted(HERE.glob("*.svg"))}
    boxes, by_file, small = {}, {}, []
    for name, e in index.items():
        symbols, root = files.get(e["file"], ({}, None))
        if e["symbol"] not in symbols:
            fault(name, "leads to nothing")
            continue
        w, h = e["width"], e["height"]
        if name.startswith(("shared/", "login/")) != ("design" in e):
            fault(name, "is a texture without a design size, or the reverse")
        key = e["file"], e["symbol"]
        if key not in boxes:
            boxes[key] = measure(root, e["symbol"])
        box, blur = boxes[key]
        if box is None:
            if w or h:
                fault(name, "is empty")
            continue
        bw, bh = box[2] - box[0], box[3] - box[1]
        if not e.get("keep") and max(abs(box[0]), abs(box[1])) > blur:
            fault(name, "starts at", box[:2])
        if abs(bw * h / bh - w) > 2 * blur * max(1, w / bw) and abs(bh * w / bw - h) > 2 * blur * max(1, h / bh):
            fault(name, f"is {bw:g} x {bh:g}, not {w} x {h}")
        k = w / bw if "/" not in name else min(w / bw, (260 if "mascot" in name else 150) / max(bw, bh))
        k = min(k, 300 / bw, 260 / bh)
        text = f'<g transform="scale({k:.4f}) translate({-box[0]:g} {-box[1]:g})">{drawing(root, e["symbol"])}</g>'
        by_file.setdefault(e["file"], []).append((name, round(bw * k), round(bh * k), text))
        if bw < 3 * bh and max(bw, bh) < 900:
            k = 24 / bh
            small.append((name, round(bw * k), 24, f'<g transform="scale({k:.4f}) translate({-box[0]:g} {-box[1]:g})">{drawing(root, e["symbol"])}</g>'))
    for file, cells in by_file.items():
        sheet(file.removesuffix(".svg"), cells, folder)
    sheet("at-24", small, folder, 1300)

    cells = []
    for name, e in index.items():
        root = files[e["file"]][1]
        w, h = e["width"], e["height"]
        if 'data-slice="' in drawing(root, e["symbol"]) and not e.get("keep"):
            tw, th = (w * 1.6, max(24, h * .62)) if h < 45 else (w * 1.5, h * .7)
            dark = name in ("MC_prof_btn_selected", "ToolTip_vert", "Dialog_BackgroundInner") or "Bexmoor" in name
            tw, th = round(tw), round(th)
            text = stretched(root, e["symbol"], w, h, tw, th)
            text += f'<text x="{tw / 2}" y="{th / 2 + 4}" font-family="Lato" font-weight="700" font-size="12" text-anchor="middle" fill="{"#000000" if dark else "#FFFFFF"}">Label</text>' if th < 45 else ""
            cells.append((name, tw, th, text))
    sheet("stretched", cells, folder)
    print(len(index), "names,", len(files), "files,", len(faults), "faults")
    print(*faults, sep="\n")
    return 1 if faults else 0


if __name__ == "__main__":
    out = pathlib.Path(sys.argv[1] if len(sys.argv) > 1 else tempfile.mkdtemp(prefix="toolkit-"))
    out.mkdir(parents=True, exist_ok=True)
    sys.exit(main(out))
