#pragma once
#include "runtime/HttpRequest.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;
class SpriteCombobox;

// Until when a card is good: a month and a year to choose.
class CardExpiry : public runtime::Sprite {
public:
    CardExpiry();
    int month() const;
    int year() const;
    runtime::FormVariables variables() const;  // for the web server

    // Asks when the card that pays a membership ends now. Calls back once the web server knows.
    static void askForNew(int orderID, const runtime::Callback<void()>& updated);

private:
    Ref<SpriteCombobox> month_, year_;
};

}  // namespace zantalia
