#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

class Player;
class Profile;

// The row at the top of a profile: whose it is, and what he is to whoever looks.
class SpriteTitlebar : public runtime::Sprite {
public:
    SpriteTitlebar(Profile& profile, Btncontrol::Function back);

    void setPlayer(Player& player);
    void showBack(bool fShow);
    void updateNumberOfMembers(const Player& crew);
    static Ref<runtime::DisplayObject> createDivider();

private:
    Ref<LocaleTextField> text(const FString& text, bool fQuiet = false);
    void layout();
    void showPopularity();
    Ref<runtime::DisplayObject> pictureSwitch();

    Profile& profile_;
    bool fBack_ = false;
    Ref<Player> player_;
    Ref<SpriteButtonText> back_;
    Ref<SpriteButton> help_;
    Ref<LocaleTextField> members_;
};

}  // namespace zantalia
