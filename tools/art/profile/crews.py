"""Embroidered signs of crews: large.png, 305 x 300, and small.png, 55 x 55."""
from art.shared.symbols import *
from content import picture

# name: ground, edge, motif on a grid of 32, background sign
SIGNS = {
    "lamplighters": ("#35245F", GOLD, "G M-6.500 -5H2.500L5 10H-9Z|Y M-4.500 -3H.500L2 8H-6Z|W b(-8,-7.500,12,3.200,1.200) b(-10.500,9.500,17,3.500,1.400)|W M-5 -8Q-5 -11 -2 -11T1 -8Z|w1.800 M-4 -11.500Q-2 -15.500 0 -11.500|S M8.500 -4Q5 -11 9.500 -11.500Q13.500 -10.500 11 -4ZM9 -3.500Q16 -7 16 -2.500Q14.500 1.500 9 -3.500Z|w1.600 M8 -3L5.500 -6M10.200 -1.500L7.500 -4.500"),
    "new_1": ("#1F6E8C", "#9DF3E6", "w3.400 M0 -8.500V11M-5.500 -4H5.500M-10.500 3Q-9 11.500 0 11.500T10.500 3|w2.600 M-2.600 -11a2.600 2.600 0 1 0 5.200 0a2.600 2.600 0 1 0 -5.200 0|W M-13 5L-10.500 -.500L-7 4.500ZM13 5L10.500 -.500L7 4.500Z"),
    "new_2": ("#7D3F8C", "#FFB0D0", "W M-10 -12L-3.500 -8.500H3.500L10 -12L10.500 -1Q11 11 0 11T-10.500 -1Z|K o(-4,-1.500,1.900) o(4,-1.500,1.900)|C M-1.800 3H1.800L0 5.200Z|k1.400 M-3 7Q-1.500 8.500 0 7Q1.500 8.500 3 7"),
    "new_3": ("#C9562E", "#FFE08A", "W M3 -13L12 -4L1 8L-7 -3Z|T M3 -13L12 -4L2.500 -3ZM1 8L-7 -3L2.500 -3Z|w1.800 M1 8Q-5 8 -4 11.500T-11 13|G M-5 9L-8 7.500V11.500ZM-9 13.500L-12 11V15Z"),
    "new_4": ("#2F8058", "#C9F2B0", "W M-8 -4H7Q10 3 6 10H-7Q-11 3 -8 -4Z|w2.600 M7 -1.500Q13.500 -2.500 12 3T6.500 7|W M-8.500 4L-14 -3L-11.500 -4.500L-7 1Z|C b(-8.500,-6.500,16,3.200,1.500) o(-.500,-8.500,2)|C h(-.500,3.500,3.600)"),
    "new_5": ("#2E4FA0", "#A8D8FF", "W M-13 9Q-13 -9 2 -10Q12 -10 12 -2Q12 4 6.500 4Q2.500 4 2.500 0Q2.500 -2.500 5 -3Q-3 -5 -4 3Q-4 8 2 9Z|Z M-13 9Q-5 12 0 9T13 9V12Q6 14.500 0 12T-13 12Z"),
    "new_6": ("#8E2350", "#FFC547", "w3.600 M-11 -5.500a5.500 5.500 0 1 0 11 0a5.500 5.500 0 1 0 -11 0|w3.600 M-1.500 -1.500L10.500 10.500M7 7L10.500 3.500M3.500 3.500L6 1"),
}


def patch(ground, edge, motif, small):
    a = Art(0, 0, 305, 300, 3)
    a.open(transform="translate(152.500 148)")
    a.ell(0, 5, 146, 145, INK, opacity=.3)
    a.circ(0, 0, 143, shade(edge, .35))
    a.circ(0, 0, 125, a.lin((0, lit(ground, .22)), (1, shade(ground, .15))))
    if not small:  # satin stitch: threads that catch the light
        a.open(clip_path=a.clip("M-125 0A125 125 0 0 1 125 0A125 125 0 0 1 -125 0Z"))
        a.stroke("".join(f"M{x} -130L{x + 60} 130" for x in range(-190, 130, 5)), "#FFFFFF", 1.300, opacity=.1)
        a.stroke("".join(f"M{x + 2} -130L{x + 62} 130" for x in range(-190, 130, 5)), INK, 1, opacity=.14)
        a.close()
    a.circ(0, 0, 133, "none", stroke=edge, stroke_width=20)
    if not small:
        a.circ(0, 0, 133, "none", stroke=shade(edge, .4), stroke_width=20, stroke_dasharray="1.600 5", opacity=.55)
        a.circ(0, 0, 113, "none", stroke=edge, stroke_width=3.500, stroke_dasharray="13 8", opacity=.85)
    k = 7.600 if small else 6.300
    a.open(transform=f"translate(3 5) scale({k})", opacity=.35)
    a.raw(re.sub(r'#[0-9A-Fa-f]{6}', INK, ico(motif)))
    a.close()
    a.open(transform=f"scale({k})")
    a.raw(ico(motif))
    a.close()
    if not small:  # the same threads over the figure, the other way
        a.open(clip_path=a.clip("M-100 0A100 100 0 0 1 100 0A100 100 0 0 1 -100 0Z"))
        a.stroke("".join(f"M{x} -100L{x - 40} 100" for x in range(-100, 150, 4)), INK, .900, opacity=.09)
        a.close()
    a.close()
    return f"<defs>{''.join(a.defs)}</defs>" + "".join(a.out)


for name, (ground, edge, motif) in SIGNS.items():
    home = files.PROJECT / "content/crews" / name
    home.mkdir(parents=True, exist_ok=True)
    (home / "large.png").write_bytes(picture.png(patch(ground, edge, motif, False), (0, 0, 305, 300), (305, 300)))
    (home / "small.png").write_bytes(picture.png(patch(ground, edge, motif, True), (2.5, 0, 300, 300), (55, 55)))
