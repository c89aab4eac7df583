#include "client/profile/badges/SpriteBadge.h"

#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/RoundHead.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

SpriteBadgeBase::SpriteBadgeBase(Bditem badge) : bditem(std::move(badge)) {
    setName("badge" + std::to_string(bditem.itemid));
    setScale(bditem.scale);
    setRotation(bditem.rotation);
}

// --- badges ---

SpriteBadgeRegular::SpriteBadgeRegular(Bditem badge) : SpriteBadgeBase(std::move(badge)) {
    constexpr int kSize = 100;
    if (bditem.fBadgeUrlIsInvalid) {
        DrawUtils::fillRect(graphics(), -kSize / 2, -kSize / 2, kSize, kSize, Colors::Magenta, 0.5);
    }
}

bool SpriteBadgeRegular::setLoader(LoaderBadge& loader) {
    constexpr double kIconScale = 0.4, kIconDown = 30;
    const Ref<SADLoader>& picture = loader.loader();
    if (loader.kload == LoaderBadge::KloadFx) {
        addFx(picture);
    } else if (loader.kload == LoaderBadge::KloadBadge) {
        art_ = addChildAt(picture, 0);
        SpriteHelper::centerUsingImageBounds(*picture, 0, 0);
    } else {
        picture->setScale(kIconScale);
        picture->setAlpha(0.8);
        icon_ = picture;
    }
    if (art_ && icon_ && !icon_->parent()) {
        addChild(icon_);
        SpriteHelper::centerUsingImageBounds(*icon_, 0, int(kIconDown));
    }
    return bool(art_);
}

void SpriteBadgeRegular::addFx(const Ref<SADLoader>& picture) {
    constexpr double kUp = 58;
    picture->setPosition(0, -kUp);
    picture->setAlpha(0.75);
    picture->setTouchable(false);
    listen("rollOver", this, [this, picture] { addChild(picture); });
    listen("rollOut", this, [picture] { picture->removeFromParent(); });
}

// --- the card ---

// Longer words than there is room for are smaller.
static void write(Container& card, const char* part, const std::string& words, double onPhones) {
    if (auto* field = SpriteHelper::getByName<TextField>(&card, part); field && TextHelper::isOnPhone()) {
        const double width = field->width(), height = field->height();
        field->setScale(onPhones);
        field->setWidth(width);
        field->setY(field->y() - (onPhones - 1) * height / 2);
    }
    SpriteHelper::setTextByName(&card, part, words);
}

bool SpriteBadgeLicense::setLoader(LoaderBadge& loader) {
    constexpr int kPictureX = -92, kPictureY = -24, kPictureWidth = 62, kPictureHeight = 80;
    auto card = addChild(make<Sprite>());
    card->addChild(loader.loader());
    SpriteHelper::fixupFontsFromNative(card.get());
    write(*card, "cardTitle", LS("profile.badges.card").toString(), 1.45);
    write(*card, "characterName", player_->getName(), 1.35);
    if (const std::string url = RoundHead::urlOf(*player_); !url.empty()) {
        card->addChild(make<SpriteLoader>(kPictureWidth, kPictureHeight, url))->setPosition(kPictureX, kPictureY);
    }
    setMouseChildren(false);
    return true;
}

}  // namespace zantalia
