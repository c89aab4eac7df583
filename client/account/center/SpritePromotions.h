#pragma once
#include "client/account/center/SMessengerAccountCenter.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

// Ways to bring others into the world: a link of one's own, a picture for one's web page, and one's portrait. Beside
// them stands the player's account with the network. It begins empty, until the server has told his details.
class SpritePromotions : public runtime::Sprite {
public:
    explicit SpritePromotions(const Ref<SMessengerAccountCenter>& messenger);

private:
    void onDetails(ParamsReceivedCharacterDetails* details);
};

// A button, words below it, and what opens when it is pressed.
class SpriteReferralCode : public runtime::Sprite {
public:
    explicit SpriteReferralCode(const Player& player);
};
class SpriteAssociatesWidget : public runtime::Sprite {
public:
    explicit SpriteAssociatesWidget(Player& player);
    static std::string snippet(const std::string& link, const std::string& picture);
};

// Nothing until the picture is there.
class SpriteProfilePic : public runtime::Sprite {
public:
    explicit SpriteProfilePic(Player& player);

private:
    void build(const std::string& url);
    Ref<runtime::DisplayObject> picture_;
};

}  // namespace zantalia
