#pragma once
#include "client/assets/Qloadmgr.h"
#include "client/profile/SpriteProfileContent.h"
#include "client/profile/badges/Bditem.h"

namespace zantalia {

class EventTableItemChange;
class Player;
class Profile;
class ProfileMessageHandler;
class SpriteBadgeBase;
class SpriteTabletop;

// A player's badges as he has laid them. He may move them; when he goes, the server hears where they lie.
class SpriteShowcase : public runtime::Sprite {
public:
    SpriteShowcase(Ref<Player> player, ProfileMessageHandler& handler, bool fMine, int width, int height);
    void fill();

private:
    void onReceived(EventReceivedBadges& event);
    void addBadge(const Bditem& badge);
    void onPart(SpriteBadgeBase& badge, QloaderAsset& loader);
    void place(SpriteBadgeBase& badge);
    void onAllArt();
    void onChange(EventTableItemChange& event);
    void leave();
    void save();
    void say(const FString& words);

    const Ref<Player> player_;
    const Ref<ProfileMessageHandler> handler_;
    const bool fMine_;
    const int width_, height_;
    Ref<SpriteTabletop> tabletop_;
    Ref<runtime::DisplayObject> label_;
    Ref<Qloadmgr> art_, icons_;
};

// The page: a showcase that is made anew whenever somebody comes to see it.
class SpriteBadges : public SpriteProfileContent {
public:
    explicit SpriteBadges(Profile& profile);
    bool fResizeable() const override { return false; }

private:
    void showHelp();
    Ref<SpriteShowcase> showcase_;
};

}  // namespace zantalia
