#!/usr/bin/python3
"""Takes the system's fonts apart for the page: tools/web/letters.py FILES SHAPES

What it takes to lay out a text is small, and ships with the program: in FILES the fonts lie without the shapes of their
letters, each where the system has it. Those are in SHAPES, packed, in parts that come when they are first needed:
FONT.NUMBER. A font's table "Part" has a byte for each of its glyphs, the number of its part. They keep their order there
(runtime/FontFace.cpp).
"""
import bz2
import gzip
import re
import shutil
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

from fontTools.ttLib import TTCollection, TTFont
from fontTools.ttLib.tables.DefaultTable import DefaultTable

NOTO = Path('/usr/share/fonts/truetype/noto')
EMOJI = NOTO / 'NotoColorEmoji.ttf'
THAI_WORDS = Path('/usr/share/libthai/thbrk.tri')

# Chinese, Japanese and Korean: the letters of both weights take the same room.
REGULAR, BOLD = [Path(f'/usr/share/fonts/opentype/noto/NotoSansCJK-{weight}.ttc') for weight in ('Regular', 'Bold')]
JAPANESE, KOREAN, CHINESE = range(3)
FACES = [JAPANESE, KOREAN, CHINESE, CHINESE, CHINESE]  # no language here needs the forms of Taiwan and Hong Kong
UNIHAN = '/usr/share/unicode/Unihan_%s.txt.bz2'

OUTLINES = ['CBDT', 'CBLC', 'CFF', 'glyf', 'loca']
LAYOUT = ['GDEF', 'GPOS', 'GSUB', 'OS/2', 'cmap']
UNUSED = ['BASE', 'MATH', 'VORG', 'meta', 'name', 'post', 'vhea', 'vmtx']


def cut(font, to, without, *options):
    subprocess.run(['hb-subset', f'--font-file={font}', f'--output-file={to}', '--no-hinting',
                    '--drop-tables=' + ','.join(without + UNUSED), *options], check=True)


def unihan(file, key):
    """The characters that have it, with its value."""
    for line in bz2.open(UNIHAN % file, 'rt'):
        words = line.rstrip().split('\t')
        if len(words) == 3 and words[1] == key:
            yield int(words[0][2:], 16), words[2]


def parts_of(letters):
    """For each glyph the number of its part: small ones of what is often needed together, large ones of the rest."""
    count = {c: sum(map(int, re.findall(r'\((\d+)\)', value))) for c, value in unihan('Readings', 'kHanyuPinlu')}
    often = sorted(count, key=count.get, reverse=True)
    schools = [c for c, _ in unihan('OtherMappings', 'kJoyoKanji')]
    syllables = [c for c in range(0xAC00, 0xD7A4) if len(chr(c).encode('euc_kr')) == 2]
    signs = [*range(0x3000, 0x3100), *range(0xFF00, 0xFF70)]  # with kana

    parts = {0: 0}
    number = -1
    for face, characters, size in [
            (CHINESE, signs, 500), (JAPANESE, signs, 500), (CHINESE, often, 100), (JAPANESE, often + schools, 100),
            (KOREAN, syllables, 150), (None, None, 600)]:
        wanted = [letters[face].get(c, 0) for c in characters] if characters else range(0x10000)
        wanted = [glyph for glyph in dict.fromkeys(wanted) if glyph not in parts]
        for i, glyph in enumerate(wanted):
            number += i % size == 0
            parts[glyph] = number
    return parts


def take_apart(font, files, shapes):
    to = files / font.relative_to('/')
    to.parent.mkdir(parents=True, exist_ok=True)
    faces = []
    for number in sorted(set(FACES)) if font == REGULAR else [0]:
        cut(font, to, OUTLINES, f'--face-index={number}', '--gids=*', '--unicodes=*', '--retain-gids',
            '--layout-features-=locl,valt,vert,vkrn,vpal,vrt2')
        face = TTFont(to, lazy=False, recalcTimestamp=False)
        face.setGlyphOrder([str(i) for i in range(face['maxp'].numGlyphs)])
        faces.append(face)
    count = len(faces[0].getGlyphOrder())
    parts = dict.fromkeys(range(count), 0)
    if font == REGULAR:
        parts = parts_of([{c: int(glyph) for c, glyph in face.getBestCmap().items()} for face in faces])
    if font == EMOJI:
        parts = {i: i // 20 for i in range(count)}

    for face in faces:
        characters = face['cmap']
        best = max(one.format for one in characters.tables if one.format != 14)
        characters.tables = [one for one in characters.tables if one.platformID == 0 and one.format in (best, 14)]
        widths = face['hmtx'].metrics
        widths.update({glyph: (width, 0) for glyph, (width, _) in widths.items()})
        more = {'Part': bytes(parts[i] for i in range(count))}
        if font == EMOJI:
            more['CBDT'] = bytes([0, 3, 0, 0])  # tells that they are pictures
        for tag, data in more.items():
            face[tag] = DefaultTable(tag)
            face[tag].data = data
    if font == REGULAR:
        collection = TTCollection()
        collection.fonts = [faces[i] for i in FACES]
        collection.save(to)
        shutil.copy(to, files / BOLD.relative_to('/'))
    else:
        faces[0].save(to)

    for number in range(max(parts.values()) + 1):
        glyphs = ','.join(str(i) for i in range(count) if parts[i] == number)
        for weight in [REGULAR, BOLD] if font == REGULAR else [font]:
            part = shapes / f'{weight.name}.{number}'
            cut(weight, part, LAYOUT, '--gids=' + glyphs)
            part.write_bytes(gzip.compress(part.read_bytes()))


def needed():
    """The fonts that have letters which none before them has, those without serifs first; not the largest ones, for
    the signs of a lost empire and of dances."""
    letters = set()
    for font in sorted(NOTO.glob('Noto*-Regular.ttf'), key=lambda font: (not font.name.startswith('NotoSans'), font)):
        own = set(TTFont(font, lazy=True).getBestCmap())
        if own - letters and font.stat().st_size < 2 << 20:
            yield font
            bold = font.with_name(font.name.replace('Regular', 'Bold'))
            if bold.exists():
                yield bold
        letters |= own


def main(files, shapes):
    shapes.mkdir(parents=True, exist_ok=True)
    with ThreadPoolExecutor() as pool:
        list(pool.map(lambda font: take_apart(font, files, shapes), [REGULAR, EMOJI, *needed()]))
    words = files / THAI_WORDS.relative_to('/')
    words.parent.mkdir(parents=True, exist_ok=True)
    shutil.copy(THAI_WORDS, words)
    for package in 'fonts-noto-cjk', 'fonts-noto-color-emoji', 'fonts-noto-core', 'fonts-noto-mono':
        shutil.copy(f'/usr/share/doc/{package}/copyright', shapes / f'{package}.txt')


if __name__ == '__main__':
    main(*map(Path, sys.argv[1:]))
