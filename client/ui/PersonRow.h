#pragma once
#include "client/core/localization/LString.h"
#include "runtime/Sprite.h"

namespace zantalia {

class LazyimgDob;
using runtime::Ref;

// A row of a list: a person's head and name, perhaps a quiet line below the name, and something at the right.
//
//     return make<PersonRow>(cell, PersonRow::Options{.url = Player::getHeadImageUrl(guest.picture),
//                                                     .name = FS(guest.name), .right = prizeOf(guest)});
class PersonRow : public runtime::Sprite {
public:
    struct Options {
        std::string url = {};  // of the head; anybody's without
        FString name = {};
        FString note = {};
        std::optional<bool> fOnline = {};        // a green or grey dot, or none
        Ref<runtime::DisplayObject> right = {};  // a price, a date, or a button with a click of its own
    };
    PersonRow(int width, int height, bool fSelected, const Options& options);
    PersonRow(const LazyimgDob& cell, const Options& options);
};

}  // namespace zantalia
