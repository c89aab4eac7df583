#pragma once
#include "client/gpu/ui/StyleBuilder.h"
#include "client/gpu/ui/StyleButton.h"

namespace zantalia {

class BuilderStyleScrollbar;

// The look of scroll bars. One that only stands or only lies needs only its own two button styles.
class StyleScrollbar : public Shared {
public:
    Ref<const StyleButton> styleGutterVert, styleThumbVert;
    Ref<const StyleButton> styleGutterHorz, styleThumbHorz;
    bool fAutoHide = false;             // the bar goes when everything is in view
    double dtickTouchFadeDelay = 1000;  // on phones and tablets the thumb stays so long after the last move

    static BuilderStyleScrollbar build();
    BuilderStyleScrollbar clone() const;

private:
    StyleScrollbar() = default;
};

class BuilderStyleScrollbar : public StyleBuilder<BuilderStyleScrollbar, StyleScrollbar> {
public:
    using StyleBuilder::StyleBuilder;

    using Button = Ref<const StyleButton>;
    BuilderStyleScrollbar& styleGutterVert(const Button& style) { return set(style_.styleGutterVert, style); }
    BuilderStyleScrollbar& styleThumbVert(const Button& style) { return set(style_.styleThumbVert, style); }
    BuilderStyleScrollbar& styleGutterHorz(const Button& style) { return set(style_.styleGutterHorz, style); }
    BuilderStyleScrollbar& styleThumbHorz(const Button& style) { return set(style_.styleThumbHorz, style); }
    BuilderStyleScrollbar& fAutoHide(bool fAutoHide) { return set(style_.fAutoHide, fAutoHide); }
    BuilderStyleScrollbar& dtickTouchFadeDelay(double dtick) { return set(style_.dtickTouchFadeDelay, dtick); }
};

inline BuilderStyleScrollbar StyleScrollbar::build() { return BuilderStyleScrollbar(StyleScrollbar()); }

inline BuilderStyleScrollbar StyleScrollbar::clone() const { return BuilderStyleScrollbar(*this); }

}  // namespace zantalia
