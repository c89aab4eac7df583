#!/usr/bin/python3
"""Takes the system's fonts apart for the page: tools/web/letters.py FILES SHAPES

What it takes to lay out a text is small, and ships with the program: in FILES the fonts lie without the shapes of their
letters, each where the system has it. Those are in SHAPES, packed, in parts that come when they are first needed:
FONT.NUMBER. A font's table "Part" has a byte for each of its glyphs, the number of its part; they keep their order
there (runtime/FontFace.cpp).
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

# Chinese, Japanese and Korean. Bold letters are laid out as the others, but for some widths.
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


def parts_of(letters, count):
    """For each glyph the number of its part: small ones of what is often needed together, large ones of the rest."""
    uses = {c: sum(map(int, re.findall(r'\((\d+)\)', value))) for c, value in unihan('Readings', 'kHanyuPinlu')}
    often = sorted(uses, key=uses.get, reverse=True)
    taught = [c for c, _ in unihan('OtherMappings', 'kJoyoKanji')]
    syllables = [c for c in range(0xAC00, 0xD7A4) if len(chr(c).encode('euc_kr')) == 2]
    signs = [*range(0x3000, 0x3100), *range(0xFF00, 0xFF70)]  # with kana
    groups = [[letters[face].get(c, 0) for c in characters] for face, characters in [
        (CHINESE, signs), (JAPANESE, signs), (CHINESE, often), (JAPANESE, often + taught), (KOREAN, syllables)]]

    parts = {0: 0}
    number = -1
    for glyphs, size in zip([*groups, range(count)], [500, 500, 100, 100, 150, 600]):
        wanted = [glyph for glyph in dict.fromkeys(glyphs) if glyph not in parts]
        for i, glyph in enumerate(wanted):
            number += i % size == 0
            parts[glyph] = number
    return [parts[glyph] for glyph in range(count)]


def opened(font, **options):
    """With numbers for names of glyphs."""
    face = TTFont(font, lazy=False, recalcTimestamp=False, **options)
    face.setGlyphOrder([str(i) for i in range(face['maxp'].numGlyphs)])
    return face


def add_table(face, tag, data):
    face[tag] = DefaultTable(tag)
    face[tag].data = bytes(data)


def keep_widths(face, of):
    """Only shapes need to know where they begin."""
    face['hmtx'].metrics = {glyph: (width, 0) for glyph, (width, _) in of['hmtx'].metrics.items()}


def lay_out(font, to):
    """Writes what lays out a text, and returns for each glyph the number of its part."""
    faces = []
    for number in sorted(set(FACES)) if font == REGULAR else [0]:
        cut(font, to, OUTLINES, f'--face-index={number}', '--gids=*', '--unicodes=*', '--retain-gids',
            '--layout-features-=locl,valt,vert,vkrn,vpal,vrt2')
        faces.append(opened(to))
    parts = [0] * faces[0]['maxp'].numGlyphs
    if font == REGULAR:
        parts = parts_of([{c: int(glyph) for c, glyph in face.getBestCmap().items()} for face in faces], len(parts))
    elif font == EMOJI:
        parts = [i // 20 for i in range(len(parts))]

    variants = 14  # the format of a table for signs that follow a letter
    for face in faces:
        tables = {one.format: one for one in face['cmap'].tables}
        best = max(one for one in tables if one != variants)
        face['cmap'].tables = [tables[one] for one in (best, variants) if one in tables]
        keep_widths(face, face)
        add_table(face, 'Part', parts)
        if font == EMOJI:
            add_table(face, 'CBDT', [0, 3, 0, 0])  # tells that they are pictures
    if font != REGULAR:
        faces[0].save(to)
        return parts
    collection = TTCollection()
    collection.fonts = [faces[i] for i in FACES]
    collection.save(to)
    bold = opened(BOLD, fontNumber=0)
    for face in faces:
        keep_widths(face, bold)
    collection.save(to.with_name(BOLD.name))
    return parts


def draw(font, parts, shapes):
    """Writes what the letters look like."""
    whole = shapes / font.name
    cut(font, whole, LAYOUT, '--gids=*', '--retain-gids')
    last = max(parts)
    for number in range(last + 1):
        part = shapes / f'{font.name}.{number}'
        glyphs = [i for i, one in enumerate(parts) if one == number or i == 0]
        cut(whole, part, [], '--gids=' + ','.join(map(str, glyphs)) if last else '--gids=*')
        assert TTFont(part, lazy=True)['maxp'].numGlyphs == len(glyphs), f'{part} has others than it should'
        part.write_bytes(gzip.compress(part.read_bytes()))
    whole.unlink()


def take_apart(font, files, shapes):
    to = files / font.relative_to('/')
    to.parent.mkdir(parents=True, exist_ok=True)
    parts = lay_out(font, to)
    for weight in [REGULAR, BOLD] if font == REGULAR else [font]:
        draw(weight, parts, shapes)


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
