/*
 * Makes and compares text styles, turns them into the runtime's text format, and defines the
 * presets. These come in two layers: a base fixes typeface and size, and a named preset clones a
 * base and sets colour and opacity.
 */
#include "client/gpu/ui/StyleText.h"

#include <tuple>

#include "client/core/text/HelperNumber.h"
#include "client/gpu/ui/Ktypeface.h"
#include "runtime/TextFormat.h"

namespace zantalia {

// Styles keep the address of a Numformat, not a copy, so it has to outlive them, as this static
// does.
const Numformat Knumformat::Integer{[](double value) { return HelperNumber::format(value); }};

// buildNativeTextformat() follows this pointer without a check, so a style has to begin with a
// real typeface.
StyleText::StyleText() : ktypeface(&Ktypeface::AllerRegular) {}

BuilderStyleText StyleText::build() { return BuilderStyleText(StyleText()); }

BuilderStyleText StyleText::clone() const { return BuilderStyleText(*this); }

// Compares by value, so B1 and B2, both AllerBold at 60, count as equal. A new field has to join
// the tie, or styles that differ only in it pass as the same. Typeface and number format compare
// by address.
bool StyleText::compare(const StyleText& other) const {
    const auto all = [](const StyleText& s) {
        return std::tie(s.ktypeface, s.size, s.color, s.alpha, s.leading, s.kalignX, s.kalignY, s.ktextfit, s.numformat,
                        s.fShowAsPassword, s.fAllCaps);
    };
    return this == &other || all(*this) == all(other);
}

// A size of 60 at a scale of 0.5 asks for 30. Opacity, vertical alignment, fit, number format,
// password and capitals are not carried over, so the caller has to see to them.
runtime::TextFormat StyleText::buildNativeTextformat(double pctScale) const {
    runtime::TextFormat format{
        .font = ktypeface->nameNativeFont(), .size = size * pctScale, .color = color, .leading = leading};
    if (kalignX == Kalign::Center) format.align = runtime::TextAlign::Center;
    if (kalignX == Kalign::Right) format.align = runtime::TextAlign::Right;
    return format;
}

// --- presets ---

using Style = KstyleText::Style;

// The static is built once, on the first call, and the returned reference stays good while the
// program runs.
#define BASE(name, face, points)                                                                       \
    Style KstyleText::name() {                                                                         \
        static const auto style = StyleText::build().ktypeface(Ktypeface::face).size(points).finish(); \
        return style;                                                                                  \
    }
// A base stays black, the default of StyleText: DialogHeader is H1 at 120 in white.
BASE(H1, CurseCasual, 120)
BASE(H2, CurseCasual, 80)
BASE(B1, AllerBold, 60)
BASE(B2, AllerBold, 60)
BASE(B3, AllerBold, 50)
BASE(T1, AllerRegular, 60)
BASE(T2, AllerRegular, 50)
BASE(T3, AllerRegular, 40)
BASE(N1, AllerBold, 120)
BASE(S1, Verveine, 80)
BASE(S2, Verveine, 60)
#undef BASE

#define NAMED(name, base, rgb, opacity)                                               \
    Style KstyleText::name() {                                                        \
        static const auto style = base()->clone().color(rgb).alpha(opacity).finish(); \
        return style;                                                                 \
    }
NAMED(DialogHeader, H1, 0xFFFFFF, 1)
NAMED(DialogSubheader, H2, 0x1E1E99, 1)
NAMED(StandardButton, B1, 0xFFFFFF, 1)
NAMED(InteractiveText, B2, 0xFFFFFF, 1)
NAMED(SmallButton, B3, 0xFFFFFF, 1)
NAMED(BodyLarge, T1, 0x231F20, 1)
NAMED(BodyMedium, T2, 0x231F20, 1)
NAMED(BodySmall, T3, 0x231F20, 1)
NAMED(TextLinkLarge, T1, 0x9529CC, 1)
NAMED(MenuListItem, B2, 0x1E1E99, 1)
NAMED(ListItem, B2, 0x9529CC, 1)
NAMED(DropDownItem, B2, 0x000000, 1)
NAMED(TextEntryUp, T1, 0x231F20, 0.6)
NAMED(TextEntryOver, T1, 0x9529CC, 1)
NAMED(TextEntryInput, T1, 0x2B2828, 1)
NAMED(TabLabelUp, B2, 0xFFFFFF, 1)
NAMED(TabLabelOver, B2, 0x9529CC, 1)
NAMED(TabLabelSelected, B2, 0xFFFFFF, 1)
NAMED(ComboboxLabelUp, T2, 0x231F20, 1)
NAMED(ComboboxLabelOver, T2, 0x231F20, 1)
NAMED(ComboboxListItem, T2, 0xFFFFFF, 1)
NAMED(CalloutLarge, S1, 0x000000, 1)
NAMED(CalloutMedium, S2, 0x000000, 1)
NAMED(BigMoney, N1, 0xC75228, 1)
#undef NAMED

}  // namespace zantalia
