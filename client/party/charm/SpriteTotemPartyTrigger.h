#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

class SpriteButton;

// What a guest sees until the charms are handed out: how many have come, when it begins, and a way to call his friends.
class SpriteTotemPartyTrigger : public runtime::Sprite {
public:
    SpriteTotemPartyTrigger(int useridHost, int gemGuestEntryFee, bool fUsingPartyPass);
    void setCplayer(int cplayer);

private:
    void updateNotice();
    void alertFriends();

    const int useridHost_, gemFee_;
    const bool fPasses_;
    Ref<LocaleTextField> players_, notice_;
    Ref<SpriteButton> alert_;
};

}  // namespace zantalia
