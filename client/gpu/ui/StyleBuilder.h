#pragma once
#include "runtime/Ref.h"

namespace zantalia {

// Base of what makes styles: begins with a copy of one, changes its fields, and gives a new one that stays as it is.
template <class Self, class Style>
class StyleBuilder {
public:
    explicit StyleBuilder(const Style& style) : style_(style) {}
    runtime::Ref<const Style> finish() const { return runtime::make<Style>(style_); }

protected:
    template <class Field, class T>
    Self& set(Field& field, const T& value) {
        field = value;
        return static_cast<Self&>(*this);
    }

    Style style_;
};

}  // namespace zantalia
