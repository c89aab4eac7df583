#pragma once
#include "client/assets/Qloadmgr.h"
#include "client/model/Player.h"
#include "client/profile/badges/Bditem.h"

namespace zantalia {

// A part of a badge: its plate, the picture on it, and what appears above it under the pointer.
class LoaderBadge : public QloaderAsset {
public:
    enum Kload { KloadBadge, KloadIcon, KloadFx };
    LoaderBadge(const std::string& url, Kload part) : QloaderAsset(url), kload(part) {}
    const Kload kload;
};

// A badge on the showcase, its middle at (0, 0).
class SpriteBadgeBase : public runtime::Sprite {
public:
    explicit SpriteBadgeBase(Bditem badge);
    // Takes a part that has come. True when the badge can be given its place.
    virtual bool setLoader(LoaderBadge& loader) = 0;

    Bditem bditem;
};

class SpriteBadgeRegular : public SpriteBadgeBase {
public:
    explicit SpriteBadgeRegular(Bditem badge);
    bool setLoader(LoaderBadge& loader) override;

private:
    void addFx(const Ref<SADLoader>& picture);

    Ref<runtime::DisplayObject> art_, icon_;
};

// The licence card shows whose it is.
class SpriteBadgeLicense : public SpriteBadgeBase {
public:
    SpriteBadgeLicense(Bditem badge, Ref<Player> player)
        : SpriteBadgeBase(std::move(badge)), player_(std::move(player)) {}
    bool setLoader(LoaderBadge& loader) override;

private:
    const Ref<Player> player_;
};

}  // namespace zantalia
