#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

// A drawer with colours. Raises "colorChanged" for the one under the pointer, "colorConfirmed" for one that was chosen,
// and "Swatch.CloseInitiated".
class Swatch : public runtime::Sprite {
public:
    static constexpr char COLOR_CHANGED[] = "colorChanged", COLOR_CONFIRMED[] = "colorConfirmed",
                          CLOSE_INITIATED[] = "Swatch.CloseInitiated";
    static constexpr std::uint32_t kFirst = 0xFF9A57;

    Swatch();
    bool isOpen() const { return visible(); }
    void openSwatch() { setVisible(true); }
    void closeSwatch();
    std::uint32_t getColor() const { return color_; }

private:
    void add(std::uint32_t color, int place);
    std::uint32_t color_ = kFirst;
};

}  // namespace zantalia
