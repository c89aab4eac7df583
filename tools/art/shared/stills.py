"""How a drawing looks at a frame, tweens and all, ready to stand inside another one."""
import math
import re
import subprocess
import xml.etree.ElementTree as ET

SVG = "{http://www.w3.org/2000/svg}"


def matrix(text):
    m = (1, 0, 0, 1, 0, 0)
    for name, body in re.findall(r"(\w+)\(([^)]*)\)", text or ""):
        v = [float(q) for q in re.split(r"[ ,]+", body.strip())]
        if name == "translate":
            t = (1, 0, 0, 1, v[0], v[1] if len(v) > 1 else 0)
        elif name == "scale":
            t = (v[0], 0, 0, v[-1], 0, 0)
        elif name == "rotate":
            c, s = math.cos(math.radians(v[0])), math.sin(math.radians(v[0]))
            t = (c, s, -s, c, 0, 0)
        else:
            t = tuple(v)
        m = (m[0] * t[0] + m[2] * t[1], m[1] * t[0] + m[3] * t[1], m[0] * t[2] + m[2] * t[3], m[1] * t[2] + m[3] * t[3], m[0] * t[4] + m[2] * t[5] + m[4], m[1] * t[4] + m[3] * t[5] + m[5])
    return m


def parts(m):
    turn, across = math.atan2(m[1], m[0]), math.hypot(m[0], m[1])
    return turn, across, (m[0] * m[2] + m[1] * m[3]) / across if across else 0, (m[0] * m[3] - m[1] * m[2]) / across if across else m[3]


def between(p, q, t):
    a, b = parts(p), parts(q)
    turn = a[0] + math.remainder(b[0] - a[0], math.tau) * t
    x, k, y = (u + (v - u) * t for u, v in zip(a[1:], b[1:]))
    c, s = math.cos(turn), math.sin(turn)
    return c * x, s * x, c * k - s * y, s * k + c * y, p[4] + (q[4] - p[4]) * t, p[5] + (q[5] - p[5]) * t


def freeze(node, frame):
    """The tree as it looks at a frame, tweens and all."""
    for child in node:
        freeze(child, frame)
    if not node.get("data-frames"):
        return
    keys = keys_of(node)
    if isinstance(frame, str):
        frame = next((int(k.get("data-frame")) for k in keys if k.get("data-label") == frame), 1)
    now = (frame - 1) % int(node.get("data-frames")) + 1
    i = max(j for j, k in enumerate(keys) if int(k.get("data-frame")) <= now)
    key = keys[i]
    if key.get("data-tween") and i + 1 < len(keys):
        f0, f1 = int(key.get("data-frame")), int(keys[i + 1].get("data-frame"))
        t = (now - f0) / (f1 - f0)
        t = t * t * (3 - 2 * t) if key.get("data-tween") == "ease" else t
        later = {c.get("data-name") or c.get("id"): c for c in keys[i + 1]}
        for c in key:
            to = later.get(c.get("data-name") or c.get("id"))
            if to is not None and (c.get("data-name") or c.get("id")):
                c.set("transform", "matrix(" + " ".join(f"{v:.4f}" for v in between(matrix(c.get("transform")), matrix(to.get("transform")), t)) + ")")
                o = [float(e.get("opacity", 1)) for e in (c, to)]
                c.set("opacity", f"{o[0] + (o[1] - o[0]) * t:.3f}")
    for k in keys:
        if k is not key:
            node.remove(k)
    key.attrib.pop("display", None)


def own_ids(svg, prefix):
    return re.sub(r'(\bid="|url\(#|href="#)', rf"\g<1>{prefix}", svg)


def keys_of(node):
    return [k for k in node if k.get("data-frame")]


def frames_of(text, symbol=""):
    """The key frames of a file or symbol."""
    root = ET.fromstring(text)
    node = root.find(f".//*[@id='{symbol}']") if symbol else next((n for n in root.iter() if n.get("data-frames")), root)
    return [k.get("data-frame") for k in keys_of(node)] or ["1"]


def still(text, frame=1, prefix="", symbol=""):
    """x, y, w, h and the drawing at a frame, or with the key frames of a label."""
    ET.register_namespace("", SVG[1:-1])
    root = ET.fromstring(text)
    freeze(root, frame)
    inner = own_ids(ET.tostring(root, "unicode"), prefix)
    inner = re.sub(r"^<svg[^>]*>|</svg>\s*$", "", inner.strip())
    if not symbol:
        return *(float(v) for v in root.get("viewBox").split()), inner
    svg = "".join(re.findall(r"(?s)<defs>.*?</defs>", inner)) + f'<use href="#{prefix}{symbol}"/>'
    return *seen(svg), svg


def seen(svg, far=1600, step=5):
    """The box of what a drawing shows, to `step` pixels."""
    svg = f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{-far} {-far} {2 * far} {2 * far}">{svg}</svg>'
    png = subprocess.run(["rsvg-convert", "--unlimited", "-w", str(2 * far // step)], input=svg.encode(), stdout=subprocess.PIPE, check=True).stdout
    box = subprocess.run(["convert", "png:-", "-format", "%@", "info:"], input=png, stdout=subprocess.PIPE, check=True).stdout.decode()
    w, h, x, y = (int(v) * step for v in re.split(r"[x+]", box))
    return x - far, y - far, w, h
