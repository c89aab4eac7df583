"""Signs beside the names of residents and of the club, and the little that the account centre needs."""
import re

from art.shared.scenes import *

L = Lib("account.svg", 900, "#4A3780", CREAM)
M1, M2 = "#8B63D9", "#5B3FA6"
BLUE, SEA = "#2F7FC0", "#1D8A94"

# One shape, two colours, no thin lines: often only 14 high.
SIGNS = (
    f"{CORAL_D} M-12.500 -.500L0 -11.500L12.500 -.500L10 2.500V11.500H-10V2.500Z|{GOLD_L} b(-4,1,8,7.500,1.500)",  # house
    f"{M1} M3 -12A12 12 0 1 0 12 4.500A10 10 0 0 1 3 -12Z|{GOLD} t(7.500,-5,4.500)",  # moon
    f"#E89A1C t(0,1,13.500)|{GOLD_L} t(0,.800,6.500)",  # star
    f"{M2} M-10 -5L0 -13L10 -5ZM-5 8H5V12.500H-5Z|{GOLD} M-8.500 -5H8.500L5.500 8.500H-5.500Z",  # lamp
    f"{BLUE} M-2.600 -5H2.600V6Q7 5 8 1L5 1.500L10 -4L13 3L11 2.500Q8 12 0 12.500Q-8 12 -11 2.500L-13 3L-10 -4L-5 1.500L-8 1Q-7 5 -2.600 6Z|{GOLD_D} o(0,-8,4.500)",  # anchor
    f"#3A2466 M-12 -13L-4 -8.500H4L12 -13L12.500 1Q11 11.500 0 11.500T-12.500 1Z|{GOLD} e(-5,.500,2.800,3.600) e(5,.500,2.800,3.600)",  # cat
    f"#B06BC9 M0 -3Q-13 -14 -13.500 -3Q-13 4 -3 4Q-12 6 -8 11.500Q-3 12.500 0 6Q3 12.500 8 11.500Q12 6 3 4Q13 4 13.500 -3Q13 -14 0 -3Z|#4E2A78 e(0,2,2.800,8)",  # moth
    f"{SEA} M-12 -6H7.500V-4H10Q13.500 -4 13.500 0T9 5H6.500Q4 9.500 -2.500 9.500Q-12 9.500 -12 -1Z|{GOLD_D} M-13 9H9V12.500H-13Z",  # teacup
    f"#7B3A86 M-11 0H11V10Q11 12.500 8.500 12.500H-8.500Q-11 12.500 -11 10ZM-3.600 -9a3.600 3.600 0 1 0 7.200 0a3.600 3.600 0 1 0 -7.200 0|#F08AA8 M-12 1Q-12 -6 0 -6T12 1Q10 6 7.500 2Q4 6.500 0 2Q-4 6.500 -7.500 2Q-10 6 -12 1Z",  # plum cake
    f"{BLUE} M-13 -1L13 -11.500L5 11.500L-1.500 4.500Z|#A8DBFA M-1.500 4.500L13 -11.500L-5 2.300L-4 11Z",  # paper plane
    f"{ROSE} M-13 1Q-12 -11.500 0 -11.500T13 1Q8.500 -2.500 4.300 1Q0 -2.500 -4.300 1Q-8.500 -2.500 -13 1Z|{M2} M-1.700 0H1.700V8Q1.700 12.500 6.500 11V7.500H9.500Q9.500 14 4 14Q-1.700 14 -1.700 8Z",  # umbrella
    f"{M1} M-5.500 -10L11 -13V7H7V-6.500L-1.500 -5V9H-5.500Z|{CORAL_D} o(-6.500,8,5) o(6,6,5)",  # music
    f"{LEAF_D} M-11 12Q-15 -9 11.500 -12Q14 12 -7 10.500L-9 13Z|{LEAF_L} M-8.500 9.500L5.500 -6L-4 8.500Z",  # leaf
    f"#E8788C M-4 12L-5 8Q-14 2 -12 -5Q-9 -12 0 -12T12 -5Q14 2 5 8L4 12Z|#FFD3C4 M-2 6L-7.500 -5L-4.500 -7.500ZM2 6L7.500 -5L4.500 -7.500ZM-1.600 5L-1.800 -9H1.800L1.600 5Z",  # shell
    f"{GOLD_D} M-13 -4.500a7 7 0 1 1 13.400 2.600L13 7.500L10 12L6.500 9.500L8 7L4.500 4.700L2.500 7.500L-1 5L1 2.200L-2.200 0A7 7 0 0 1 -13 -4.500Z|{GOLD_L} o(-6.200,-4.500,3)",  # key
    f"{ROSE} h(0,.500,12)|{ROSE_L} e(-5.500,-4,3.200,2.600)",  # heart
    f"#E89A1C M-13 -7.500L-6.500 -1.500L0 -12L6.500 -1.500L13 -7.500L10.500 10.500H-10.500Z|{ROSE} o(0,4.500,3.500)",  # crown
    f"{M1} M-13 -12L6 -4L10 -1L0 10L-3 5Z|{GOLD} t(4.500,4,9)",  # comet
    f"#6E8FD0 M-13.500 1Q-7 -3.500 0 1.500Q4.500 3 4.500 -.500Q0 -4 .800 -8.500Q1.500 -13.500 6 -13.500Q10.500 -13 9.500 -8.500Q7.500 -5 10 -1.500Q13.500 4.500 9.500 9Q6.500 12 -1.500 12Q-11 11.500 -13.500 1Z|{CORAL_D} M8.500 -12.500L14 -8L8 -7.500Z",  # swan
    f"{ROSE} M-5 -4H5L7.500 12.500H-7.500ZM-6 -9L0 -13.500L6 -9Z|{GOLD} M-5 -9H5V-4H-5ZM-6.200 2H6.200L6.800 6.500H-6.800Z",  # lighthouse
    f"{SEA} M-7.500 -11H7.500L13.500 -3.500L0 12.500L-13.500 -3.500Z|{GEM_L} M-6 -8.500H6L3.500 -3.500H-3.500Z",  # gem
    f"#E0662A M-12 -12.500L-4.500 -7H4.500L12 -12.500L13 0L0 12.500L-13 0Z|#FFF1DC M-12 1Q-5 0 -2 7L0 12.500ZM12 1Q5 0 2 7L0 12.500Z",  # fox
    f"{LEAF_D} M-1.800 4H1.800V13H-1.800ZM1 11Q2 5.500 10.500 6Q8.500 12 1 11.500Z|{ROSE} M-8.500 -7Q-8 -13 0 -13T8.500 -7Q9 5 0 5T-8.500 -7Z",  # rose
    f"{M2} o(0,0,13)|{GOLD_L} M-1.900 -8H1.900V-.800L6.500 2L4.500 5.200L-1.900 1.300Z",  # clock
)


def sign(text):
    def draw(a):
        # The rim: everything once more below, in cream, a little larger.
        a.rect(-16, -16, 32, 32, "#FFFFFF", fill_opacity=0)
        a.open(transform="scale(.94)")
        a.raw(re.sub(r'fill="#\w+"', f'fill="{CREAM}" stroke="{CREAM}" stroke-width="4.4" stroke-linejoin="round"', ico(text)))
        a.raw(ico(text))
        a.close()
    return draw


for i, text in enumerate(SIGNS):
    L.symbol(f"NameIcon_{i + 1}", (-16, -16, 32, 32), sign(text), keep=True)


def tile(a):
    a.rect(0, 0, 38, 38, PLUM5, r=9)
    a.rect(1.2, 1.2, 35.6, 35.6, PLUM7, r=8)


L.symbol("MC_vicon_bg", (0, 0, 38, 38), tile)
L.symbol("MC_vicon_selected", (0, 0, 42, 42), lambda a: a.rect(1.5, 1.5, 39, 39, "none", r=9.5, stroke=GOLD, stroke_width=3))


def box(a):
    a.rect(0, 0, 315, 32, "#B9A5DC", r=9)
    a.rect(1.5, 1.5, 312, 29, "#FFFDF7", r=7.5)


L.symbol("GrayTextBox", (0, 0, 315, 32), box, data_slice="12 12 291 8")


def street(a):
    """Over the account's pages. The title stands at its left, the membership above the roofs."""
    a.open(clip_path=a.clip("M0 92V16Q0 0 16 0H734Q750 0 750 16V92Z"))
    a.rect(0, 0, 750, 92, a.lin((0, "#2B1F5C"), (.6, "#5A3384"), (1, "#A34C86")))
    stars(a, 200, 6, 380, 44, 34)
    a.open(transform="translate(486 92) scale(.6)")
    x = 0
    while x < 440:
        w, h = round(a.r.uniform(40, 58)), round(a.r.uniform(22, 34))
        house(a, x, 0, w, h, a.r.choice(("#553277", "#6B3A82", PLUM7)), PLUM9, windows=((w / 2 - 5.5, h - 1),), lit_=a.r.random() < .75)
        x += w + a.r.choice((4, 4, 20))
    a.close()
    a.rect(0, 89.5, 750, 2.5, GOLD)
    a.close()


L.symbol("MC_account_street", (0, 0, 750, 92), street)
L.save()
