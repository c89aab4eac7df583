"""Draws the interface pieces. A button is a clip with the labels up, over, down, disabled; data-slice is its nine-slice grid."""
from art.shared.pen import *
from art.shared.icons import ico

STATES = ("up", "over", "down", "disabled")


def skin(a, w, h, c, state, r):
    """A lacquered key: a body with a lip below it. Down, it sinks onto its lip."""
    lip = 3 if h < 34 else 4
    if state == "disabled":
        a.rect(0, 0, w, h, "#8D7FB0", r=r, opacity=.55)
        a.rect(1.5, 1.5, w - 3, h - 3, "#B3A7CE", r=r - 1.5, opacity=.5)
        return
    lower = mix(tone(c, -.4), DUSK, .25)
    c = tone(c, .22) if state == "over" else mix(tone(c, -.06), DUSK, .14) if state == "down" else c
    a.rect(0, 0, w, h, lower, r=r)
    y = 2 if state == "down" else 0
    a.rect(0, y, w, h - lip - y + (1.5 if state == "down" else 0), a.lin((0, mix(c, "#FFFFFF", .2)), (.5, c), (1, c)), r=r)
    if state != "down":
        a.rect(r * .6, 1.6, w - r * 1.2, 1.8, "#FFFFFF", r=.9, opacity=.5)
    if state == "over":
        a.rect(1, 1, w - 2, h - lip - 2, "none", r=r - 1, stroke="#FFF8E6", stroke_width=1.6, opacity=.85)


def states(a, draw, names=STATES, **kw):
    a.open(data_frames=len(names), **kw)
    for k, s in enumerate(names):
        a.open(data_frame=k + 1, data_label=s, **({"display": "none"} if k else {}))
        draw(s)
        a.close()
    a.close()


def text_buttons():
    for name, c in (("primary", CORAL), ("secondary", "#6C52AE")):
        a = Art(0, 0, 140, 44)
        states(a, lambda s: skin(a, 140, 44, c, s, 12), id=name, data_slice="14 14 112 14")
        a.save(f"ui/button-{name}.svg")


def round_button(a, s, c, glyph, size=17, k=.62):
    """(0, 0) is the middle."""
    if s == "disabled":
        a.circ(0, 0, size, "#8D7FB0", opacity=.55)
    else:
        a.circ(0, 0, size, mix(tone(c, -.4), DUSK, .25))
        c = tone(c, .22) if s == "over" else mix(tone(c, -.06), DUSK, .14) if s == "down" else c
        a.circ(0, -.6 if s == "down" else -1.5, size - (1 if s == "down" else 1.5), a.lin((0, mix(c, "#FFFFFF", .2)), (.6, c)))
        if s == "over":
            a.circ(0, -1.5, size - 2.4, "none", stroke="#FFF8E6", stroke_width=1.6, opacity=.85)
    a.raw(f'<g transform="translate(0 {-.4 if s == "down" else -1.5}) scale({k})"{" opacity=" + chr(34) + ".5" + chr(34) if s == "disabled" else ""}>{ico(glyph)}</g>')


def round_buttons():
    for name, c, glyph in (("close", ROSE, "close"), ("send", CORAL, "send")):
        a = Art(0, 0, 34, 34)
        states(a, lambda s: round_button(a, s, c, glyph, k=.56), id=name, transform="translate(17 17)")
        a.save(f"ui/button-{name}.svg")


def paper_window(a, w, h, bar=36):
    """The dialogs' paper under its title bar."""
    a.path(f"M6 20H{w - 6}V{h - 14}Q{w - 6} {h} {w - 20} {h}H20Q6 {h} 6 {h - 14}Z", "#D9BFA6")
    a.path(f"M6 20H{w - 6}V{h - 17}Q{w - 6} {h - 3} {w - 20} {h - 3}H20Q6 {h - 3} 6 {h - 17}Z", "#FFF8EA")
    a.path(f"M6 {bar}H{w - 6}V{bar + 8}H6Z", a.lin((0, "#8A6A7C", .34), (1, "#8A6A7C", 0)))
    # The title bar is an awning that reaches 6 over each side; its ends fold back.
    a.path(f"M0 {bar - 1}L6 {bar + 6}V{bar - 1}ZM{w} {bar - 1}L{w - 6} {bar + 6}V{bar - 1}Z", INK)
    a.path(f"M0 {bar}V12Q0 0 12 0H{w - 12}Q{w} 0 {w} 12V{bar}Z", a.lin((0, "#6A4EAE"), (1, PLUM7)))
    a.rect(9, 1.6, w - 18, 1.8, "#FFFFFF", r=.9, opacity=.35)
    a.rect(0, bar - 3, w, 3, GOLD)


def dialog():
    w, h = 332, 220
    a = Art(0, 0, w, h)
    a.open(id="Dialog_BackgroundInner", data_slice="24 52 284 144")
    paper_window(a, w, h)
    a.close()
    a.save("ui/dialog.svg")

    a = Art(0, 0, 160, 120)
    a.open(id="panel", data_slice="16 16 128 88")
    a.rect(0, 0, 160, 120, INK, r=14, opacity=.55)
    a.rect(1, 1, 158, 117, PLUM8, r=13, fill_opacity=.94)
    a.rect(2, 2, 156, 115, "none", r=12, stroke=PLUM5, stroke_width=1.5, opacity=.7)
    a.close()
    a.save("ui/panel.svg")


def scroll_bar():
    a = Art(0, 0, 18, 200)
    a.open(id="gutter", data_slice="6 10 6 180")
    a.rect(3, 0, 12, 200, PLUM6, r=6, opacity=.3)
    a.close()
    states(a, lambda s: a.rect(3, 0, 12, 70, {"up": PLUM5, "over": "#9C84D6", "down": CORAL, "disabled": "#B3A7CE"}[s], r=6), id="thumb", transform="translate(0 30)", data_slice="6 10 6 50")
    a.save("ui/scroll-bar.svg")


def small_buttons():
    a = Art(0, 0, 23, 23)
    states(a, lambda s: (a.circ(11.5, 11.3, 8, {"up": PLUM6, "over": PLUM5, "down": PLUM8, "disabled": "#B3A7CE"}[s]),
                         a.raw(f'<g transform="translate(11.5 11.3) scale(.36)">{ico("text")}</g>')), id="T_Btn")
    a.save("ui/button-font.svg")
    a = Art(0, 0, 36, 36)
    states(a, lambda s: (a.rect(0, 0, 36, 36, {"up": PLUM6, "over": PLUM5, "down": INK, "disabled": PLUM6}[s], r=9, opacity=.45 if s == "disabled" else .9),
                         a.rect(1, 1, 34, 34, "none", r=8, stroke=LILAC if s == "over" else PLUM5, stroke_width=1.4, opacity=.8)), id="tile", data_slice="10 10 16 16")
    a.save("ui/button-tile.svg")


def player_card():
    a = Art(0, 0, 232, 146)
    a.open(id="player_card", data_slice="20 62 192 66")
    a.rect(0, 2, 232, 144, INK, r=14, opacity=.4)
    a.rect(0, 0, 232, 143, PLUM8, r=14, fill_opacity=.96)
    a.path("M0 48V14Q0 0 14 0H218Q232 0 232 14V48Z", a.lin((0, "#7A5AC2"), (1, PLUM6)))
    a.rect(0, 47, 232, 2.5, GOLD)
    a.rect(1, 1, 230, 141, "none", r=13, stroke=PLUM5, stroke_width=1.4, opacity=.8)
    a.close()
    a.save("ui/player-card.svg")


def draw():
    for part in (text_buttons, round_buttons, dialog, scroll_bar, small_buttons, player_card):
        part()
