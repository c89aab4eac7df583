/*
 * Describes a dropdown in one shared object, filled either step by step through the builder or at
 * once by the constructor with five arguments. The builder works on its own copy and finish()
 * makes another, so a clone leaves its source as it was.
 */
#pragma once
#include "client/gpu/ui/StyleBuilder.h"
#include "client/gpu/ui/StyleButton.h"

namespace zantalia {

class BuilderStyleDropdown;

// The look of a dropdown: its button, and the list that the button opens.
class StyleDropdown : public Shared {
public:
    Ref<const StyleButton> styleButton;
    std::uint32_t colorListBackground = 0xFFFFFF;
    std::string txnameListBackground;  // none: a plain colour
    Ref<const StyleButton> styleValue;
    bool fDropUp = false;

    StyleDropdown() = default;
    // Inside the parentheses a name means the argument, not the field. The arguments are taken by
    // value and moved on, so the body must not read them.
    StyleDropdown(Ref<const StyleButton> styleButton, std::uint32_t colorListBackground,
                  std::string txnameListBackground, Ref<const StyleButton> styleValue, bool fDropUp)
        : styleButton(std::move(styleButton)),
          colorListBackground(colorListBackground),
          txnameListBackground(std::move(txnameListBackground)),
          styleValue(std::move(styleValue)),
          fDropUp(fDropUp) {}

    static BuilderStyleDropdown build();
    BuilderStyleDropdown clone() const;
};

class BuilderStyleDropdown : public StyleBuilder<BuilderStyleDropdown, StyleDropdown> {
public:
    using StyleBuilder::StyleBuilder;

    using Button = Ref<const StyleButton>;
    BuilderStyleDropdown& styleButton(const Button& style) { return set(style_.styleButton, style); }
    BuilderStyleDropdown& colorListBackground(std::uint32_t color) { return set(style_.colorListBackground, color); }
    BuilderStyleDropdown& txnameListBackground(const std::string& txname) {
        return set(style_.txnameListBackground, txname);
    }
    BuilderStyleDropdown& styleValue(const Button& style) { return set(style_.styleValue, style); }
    BuilderStyleDropdown& fDropUp(bool fDropUp) { return set(style_.fDropUp, fDropUp); }
};

// Stands below the builder because returning one by value needs its full definition; inline lets
// several .cpp files include this header.
inline BuilderStyleDropdown StyleDropdown::build() { return BuilderStyleDropdown(StyleDropdown()); }

inline BuilderStyleDropdown StyleDropdown::clone() const { return BuilderStyleDropdown(*this); }

}  // namespace zantalia
