#pragma once
#include <string>

#include "client/gpu/ui/Kalign.h"
#include "client/gpu/ui/StyleBuilder.h"

namespace runtime {
struct TextFormat;
}

namespace zantalia {

class BuilderStyleText;
class Ktypeface;

// How a text uses the box that it is given.
struct Ktextfit {
    bool fWordWrap, fShrink;

    static const Ktextfit None;      // as it is, also over the edges
    static const Ktextfit WordWrap;  // in lines
    static const Ktextfit Shrink;    // smaller, if it has to
    bool operator==(const Ktextfit&) const = default;
};

inline constexpr Ktextfit Ktextfit::None{false, false};
inline constexpr Ktextfit Ktextfit::WordWrap{true, false};
inline constexpr Ktextfit Ktextfit::Shrink{false, true};

// Turns a number into the text that shows it.
struct Numformat {
    std::string (*format)(double value);
};

struct Knumformat {
    static const Numformat Integer;  // "12,345"
};

// The look of a text. Sizes are in the space of the GPU side, 2160 units high. Styles never change and are shared; a
// new one begins as a copy: `KstyleText::BodyLarge()->clone().color(0xFF0000).centerX().finish()`.
class StyleText : public runtime::Shared {
public:
    Ktypeface* ktypeface = nullptr;
    double size = 60;
    std::uint32_t color = 0x000000;
    double alpha = 1;
    double leading = 0;  // between lines
    Kalign kalignX = Kalign::Left, kalignY = Kalign::Top;
    Ktextfit ktextfit = Ktextfit::None;
    const Numformat* numformat = nullptr;
    bool fShowAsPassword = false;
    bool fAllCaps = false;

    static BuilderStyleText build();
    BuilderStyleText clone() const;
    bool compare(const StyleText& other) const;
    // For a text that is drawn with so many pixels to a unit.
    runtime::TextFormat buildNativeTextformat(double pctScale) const;

private:
    StyleText();
};

class BuilderStyleText : public StyleBuilder<BuilderStyleText, StyleText> {
public:
    using StyleBuilder::StyleBuilder;

    BuilderStyleText& ktypeface(Ktypeface& ktypeface) { return set(style_.ktypeface, &ktypeface); }
    BuilderStyleText& size(double size) { return set(style_.size, size); }
    BuilderStyleText& color(std::uint32_t color) { return set(style_.color, color); }
    BuilderStyleText& alpha(double alpha) { return set(style_.alpha, alpha); }
    BuilderStyleText& leading(double leading) { return set(style_.leading, leading); }
    BuilderStyleText& kalignX(const Kalign& kalign) { return set(style_.kalignX, kalign); }
    BuilderStyleText& kalignY(const Kalign& kalign) { return set(style_.kalignY, kalign); }
    BuilderStyleText& centerX() { return kalignX(Kalign::Center); }
    BuilderStyleText& centerY() { return kalignY(Kalign::Center); }
    BuilderStyleText& centerXY() { return centerX().centerY(); }
    BuilderStyleText& ktextfit(const Ktextfit& ktextfit) { return set(style_.ktextfit, ktextfit); }
    BuilderStyleText& numformat(const Numformat& numformat) { return set(style_.numformat, &numformat); }
    BuilderStyleText& fShowAsPassword(bool fShow) { return set(style_.fShowAsPassword, fShow); }
    BuilderStyleText& fAllCaps(bool fAllCaps) { return set(style_.fAllCaps, fAllCaps); }
};

// The texts of the GPU side's screens.
struct KstyleText {
    using Style = const Ref<const StyleText>&;
    static Style H1(), H2(), B1(), B2(), B3(), T1(), T2(), T3(), N1(), S1(), S2();

    static Style DialogHeader(), DialogSubheader(), StandardButton(), InteractiveText(), SmallButton();
    static Style BodyLarge(), BodyMedium(), BodySmall(), TextLinkLarge();
    static Style MenuListItem(), ListItem(), DropDownItem();
    static Style TextEntryUp(), TextEntryOver(), TextEntryInput();
    static Style TabLabelUp(), TabLabelOver(), TabLabelSelected();
    static Style ComboboxLabelUp(), ComboboxLabelOver(), ComboboxListItem();
    static Style CalloutLarge(), CalloutMedium(), BigMoney();
};

}  // namespace zantalia
