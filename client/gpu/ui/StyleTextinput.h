/*
 * Holds the settings of a text input in a const shared object, filled in through a chain of
 * setters. A style starts from build() with the defaults or from clone() with the values of an
 * existing one, the setters change the builder's style_, and finish() checks the combination
 * before it hands the style over.
 */
#pragma once
#include "client/gpu/ui/StyleBuilder.h"
#include "client/gpu/ui/StyleButton.h"
#include "client/gpu/ui/StyleText.h"

namespace zantalia {

class BuilderStyleTextinput;

// The look of a text input, and what its field lets people do.
class StyleTextinput : public Shared {
public:
    Ref<const StyleButton> styleButton;  // the box
    Ref<const StyleText> styleText;
    Ref<const StyleText> styleTextPrompt;  // none: as the text
    bool fShowPromptWhenFocused = false;
    // Needs a text style aligned to the top, and word wrap in turn needs this; finish() asserts
    // both.
    bool fMultiline = false;
    bool fReadonly = false;

    // Reads through styleButton, so that must be set first.
    double widthDefault() const { return styleButton->widthDefault; }
    double heightDefault() const { return styleButton->heightDefault; }
    static BuilderStyleTextinput build();
    BuilderStyleTextinput clone() const;

private:
    StyleTextinput() = default;
};

class BuilderStyleTextinput : public StyleBuilder<BuilderStyleTextinput, StyleTextinput> {
public:
    using StyleBuilder::StyleBuilder;

    BuilderStyleTextinput& styleButton(const Ref<const StyleButton>& style) { return set(style_.styleButton, style); }
    BuilderStyleTextinput& styleText(const Ref<const StyleText>& style) { return set(style_.styleText, style); }
    BuilderStyleTextinput& styleTextPrompt(const Ref<const StyleText>& style) {
        return set(style_.styleTextPrompt, style);
    }
    BuilderStyleTextinput& fShowPromptWhenFocused(bool fShow) { return set(style_.fShowPromptWhenFocused, fShow); }
    BuilderStyleTextinput& fMultiline(bool fMultiline) { return set(style_.fMultiline, fMultiline); }
    BuilderStyleTextinput& fReadonly(bool fReadonly) { return set(style_.fReadonly, fReadonly); }
    Ref<const StyleTextinput> finish() const;
};

// Stands below the builder because a type must be complete before a function can return it by
// value.
inline BuilderStyleTextinput StyleTextinput::build() { return BuilderStyleTextinput(StyleTextinput()); }

inline BuilderStyleTextinput StyleTextinput::clone() const { return BuilderStyleTextinput(*this); }

}  // namespace zantalia
