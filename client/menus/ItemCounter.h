#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/ui/Colors.h"
#include "runtime/Sprite.h"

namespace zantalia {

// A small round badge with a number.
class ItemCounter : public runtime::Sprite {
public:
    static constexpr double kRadius = 10;
    static constexpr std::uint32_t kDefaultColor = Colors::Rose;

    ItemCounter();
    using runtime::Sprite::get;
    using runtime::Sprite::set;
    void set(int value);
    int get() const;
    void setColor(std::uint32_t color);

private:
    Ref<LocaleTextField> number_;
};

}  // namespace zantalia
