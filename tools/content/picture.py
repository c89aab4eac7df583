"""Drawings as PNG files, and how much room they take."""
import struct
import subprocess
import zlib

HEAD = '<svg xmlns="http://www.w3.org/2000/svg" width="{w}" height="{h}" viewBox="{x:.3f} {y:.3f} {dx:.3f} {dy:.3f}">{drawing}</svg>'


def png(drawing, box, size):
    """The part of the drawing inside the box (x, y, width, height) as a PNG of that size in pixels."""
    x, y, dx, dy = box
    svg = HEAD.format(x=x, y=y, dx=dx, dy=dy, w=size[0], h=size[1], drawing=drawing)
    return subprocess.run(["rsvg-convert"], input=svg.encode(), stdout=subprocess.PIPE, check=True).stdout


def alpha(data):
    """Rows of alpha bytes of a PNG with eight bits a channel."""
    width, height, _, kind = struct.unpack(">IIBB", data[16:26])
    step = {6: 4, 2: 3}[kind]
    packed, at = b"", 8
    while at < len(data):
        length, name = struct.unpack(">I4s", data[at:at + 8])
        if name == b"IDAT":
            packed += data[at + 8:at + 8 + length]
        at += length + 12
    raw, rows, before = zlib.decompress(packed), [], bytes(width * step)
    for y in range(height):
        how, line = raw[y * (width * step + 1)], bytearray(raw[y * (width * step + 1) + 1:(y + 1) * (width * step + 1)])
        for i in range(len(line)):
            a, b = line[i - step] if i >= step else 0, before[i]
            c = before[i - step] if i >= step else 0
            if how == 4:
                p = a + b - c
                a = min((abs(p - a), 0, a), (abs(p - b), 1, b), (abs(p - c), 2, c))[2]
            line[i] = (line[i] + (0, a, b, (a + b) // 2, a)[how]) & 255
        before = bytes(line)
        rows.append(before[3::4] if step == 4 else b"\xff" * width)
    return rows


def bounds(drawing, box, scale=2):
    """The box of what is visible, in the drawing's units."""
    x, y, dx, dy = box
    rows = alpha(png(drawing, box, (round(dx * scale), round(dy * scale))))
    filled = [i for i, row in enumerate(rows) if any(row)]
    columns = [i for i in range(len(rows[0])) if any(row[i] for row in rows)]
    if not filled:
        return None
    return (x + columns[0] / scale, y + filled[0] / scale, (columns[-1] - columns[0] + 1) / scale, (filled[-1] - filled[0] + 1) / scale)
