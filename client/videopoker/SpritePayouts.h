#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

// What the hands pay for the chosen bet, in letters that a phone can show.
class SpritePayouts : public runtime::Sprite {
public:
    struct Row {
        std::string name, amount;
    };
    explicit SpritePayouts(double width) : width_(width) { setTouchable(false); }
    void show(const std::vector<Row>& rows, int winner);  // -1: none has won

private:
    double width_;
};

}  // namespace zantalia
