#pragma once
#include "client/core/helpers/Kenum.h"
#include "client/core/localization/LString.h"

namespace zantalia {

// Why the server gives no prize.
class PrizeWheelError : public Kenum {
public:
    static const PrizeWheelError kUnknown, kClothingFull, kFurnitureFull, kBothFull;
    static const PrizeWheelError& fromValue(int value);

    constexpr PrizeWheelError(int value, const char* title, const char* text)
        : Kenum(value), title_(title), text_(text) {}
    int value() const { return int(number()); }
    FString title() const { return LS(title_); }
    FString text() const { return LS(text_); }

private:
    const char *title_, *text_;
};

}  // namespace zantalia
