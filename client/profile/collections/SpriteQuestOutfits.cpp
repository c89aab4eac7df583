#include "client/profile/collections/SpriteQuestOutfits.h"

#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/model/Player.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfilePages.h"
#include "client/profile/ProfileSettings.h"
#include "client/profile/collections/StageRow.h"
#include "client/shopping/DialogBuyItemsBase.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static const ProfilePages::Entry kCollectionsPage("rezuri", [](Profile& profile) -> Ref<IProfileContent> {
    return make<SpriteQuestOutfits>(profile);
});

static constexpr int kAbove = -23;  // the strip over the page
static constexpr int kWidth = ProfileSettings::kContentWidth;

SpriteQuestOutfits::SpriteQuestOutfits(Profile& profile)
    : SpriteProfileContent("shell.profile.rezuri"),
      profile_(profile),
      player_(profile.playerProfilee),
      fMine_(profile.isMe(player_->getUserID())),
      handler_(make<MessageHandlerQuestOutfit>()) {
    handler_->listen(EventReceivedCollections::RECEIVED_COLLECTIONS, this, &SpriteQuestOutfits::onCollections);
    handler_->listen(EventReceivedCollectionContents::RECEIVED_CONTENTS, this, &SpriteQuestOutfits::onContents);
    if (!fMine_) {
        start();
        return;
    }
    handler_->listen(EventCollectionChanged::COLLECTION_CHANGED, this, &SpriteQuestOutfits::onChanged);
    showSplashScreen();
}

// Meanwhile he may have parted with something on another page.
void SpriteQuestOutfits::visit(const Ref<Npath>&, const Npath*) {
    if (!stages_.empty()) handler_->requestCollections(player_->getUserID());
}

// --- what it is about ---

static Ref<Sprite> makeSplash(const Btncontrol::Function& onStart) {
    constexpr int kLeft = 28, kWords = 215;
    auto splash = make<Sprite>();
    splash->addChild(ArtLibrary::create("Collections_Splash"));
    splash->addChild(ArtLibrary::create("Half_odile"))->setPosition(600, 425);
    double y = 24;
    const auto add = [&](const char* key, double size, const char* font, std::uint32_t color, double gap) {
        auto text =
            splash->addChild(TextHelper::buildWrappedText(TextHelper::setFormat(size, font, color), LS(key), kWords));
        text->setPosition(kLeft, y);
        y += text->height() + gap;
    };
    add("profile.rezuri.splash.title", 22, Klocalefont::BOLD, Colors::Cream, 6);
    DrawUtils::fillRect(splash->addChild(make<Sprite>())->graphics(), kLeft + 2, y, kWords - 4, 1, Colors::Gold);
    y += 12;
    add("profile.rezuri.splash.bullet1", 15, Klocalefont::NORMAL, Colors::Cream, 0);
    add("profile.rezuri.splash.bullet1.subtext", 13, Klocalefont::NORMAL, Colors::Lilac, 12);
    add("profile.rezuri.splash.bullet2", 15, Klocalefont::NORMAL, Colors::Cream, 12);
    add("profile.rezuri.splash.bullet3", 15, Klocalefont::NORMAL, Colors::Cream, 20);
    auto button = splash->addChild(
        make<SpriteButtonText>(Kbutton::BigOrange(), LS("profile.rezuri.button_start"), onStart, 180, 44));
    button->setPosition(kLeft + (kWords - button->width()) / 2, 360);
    auto words = TextHelper::buildCenteredLabel(
        TextHelper::setFormat(13.5, Klocalefont::NORMAL, Colors::Ink), LS("profile.rezuri.splash.melvin"), 150);
    auto bubble = splash->addChild(make<Sprite>());
    DrawUtils::fillRoundRect(bubble->graphics(), 0, 0, 170, words->height() + 16, Colors::Paper, 12);
    bubble->addChild(words)->setPosition(10, 8);
    bubble->setPosition(510, 24);
    return splash;
}

void SpriteQuestOutfits::showSplashScreen() {
    constexpr double kScale = 0.96, kFade = 750;
    if (help_) std::exchange(help_, nullptr)->removeFromParent();
    if (list_) std::exchange(list_, nullptr)->removeFromParent();
    if (earnings_) std::exchange(earnings_, nullptr)->removeFromParent();  // nobody has asked for them yet
    stages_.clear();
    if (!splash_) {
        splash_ = makeSplash(Btncontrol::Function(this, &SpriteQuestOutfits::start));
        splash_->setScale(kScale);
        splash_->setPosition((kWidth - 700 * kScale) / 2, (ProfileSettings::contentHeight() - 430 * kScale) / 2);
    }
    addChild(splash_);
    make<TweenHelper>(splash_, "alpha", 0, 1, kFade)->start();
}

void SpriteQuestOutfits::start() {
    if (splash_) splash_->removeFromParent();
    buildList();
    if (!fMine_) return;
    help_ = addChild(
        make<SpriteButton>(Kbutton::Question(), Btncontrol::Function(this, &SpriteQuestOutfits::showSplashScreen)));
    help_->setName("helpCollections");
    const int right = TextHelper::isOnPhone() ? 48 : 4;  // not below the key that closes all
    help_->setPosition(kWidth - help_->width() - right, kAbove - 1);
    if (!discount_) slideInDiscount();
}

void SpriteQuestOutfits::slideInDiscount() {
    constexpr double kDuration = 2000, kDelay = 1000;
    constexpr int kLeft = 140;
    discount_ = addChild(make<Sprite>());
    auto text = discount_->addChild(TextHelper::buildDialogText(
        LS("profile.rezuri.title_discount", int(std::lround(100 * kCollectionDiscount))),
        TextHelper::setFormat(13.5, Klocalefont::NORMAL, Colors::GoldLight)));
    discount_->setPosition(kLeft, kAbove + 2);
    discount_->setScrollRect(Rect{0, 0, text->width(), text->height()});
    make<TweenHelper>(text, "x", -text->width(), 0, kDuration)->start(kDelay);
}

// --- the list ---

void SpriteQuestOutfits::buildList() {
    constexpr int kBetween = 5;
    const auto ask = fMine_ ? StageRow::Function(this, &SpriteQuestOutfits::ask) : nullptr;
    const auto makeRow = [ask](const Stg& stage, const LazyimgDob& cell) {
        return make<StageRow>(stage, cell.dxWidth() - 6, ask);
    };
    using Stages = RecordList<Stg>;
    if (list_) list_->removeFromParent();
    list_ = addChild(make<Stages>(
        kWidth - 12, ProfileSettings::contentHeight() - kBetween,
        Stages::Rows{.height = StageRow::kHeight + kBetween, .make = makeRow},
        Stages::Options{
            .fSupportSelection = false, .alphaBackground = 0, .styScrollbar = StyScrollBar::Profile3ScrollBar()}));
    list_->setPosition(8, kBetween);
    handler_->requestCollections(player_->getUserID());
}

void SpriteQuestOutfits::onCollections(EventReceivedCollections& event) {
    if (!list_ || event.userid != player_->getUserID()) return;
    stages_ = event.rgstg;
    showStages();
}

void SpriteQuestOutfits::showStages() {
    list_->show(stages_);
    showEarnings();
}

void SpriteQuestOutfits::showEarnings() {
    if (earnings_) earnings_->removeFromParent();
    int coins = 0;
    for (const Stg& stage : stages_) {
        for (const Coll& coll : stage.rgcoll) coins += coll.fComplete() * coll.ccoinPerDay;
    }
    earnings_ = addChild(StageRow::coinsPerDay(LS("profile.rezuri.message_earning", coins), 15));
    earnings_->setPosition((help_ ? help_->x() - 12 : kWidth - 8) - earnings_->width(), kAbove);
}

// --- shopping ---

void SpriteQuestOutfits::ask(const Coll& coll) {
    if (std::exchange(fAsked_, true)) return;
    handler_->requestCollectionContents(player_->getUserID(), coll);
}

void SpriteQuestOutfits::onContents(EventReceivedCollectionContents& event) {
    const bool fOthers = event.userid && event.userid != player_->getUserID();  // mostly the answer names nobody
    if (fOthers || !std::exchange(fAsked_, false) || event.rgitemidMissing.empty()) return;
    make<DialogQuickShop>(*player_, event.rgitemidMissing, false,
                          Purchase{.kshoppingmethod = KshoppingMethod::Collections, .pctDiscount = kCollectionDiscount})
        ->showFor(*this);
}

Coll* SpriteQuestOutfits::find(Long idColl, Stg** stage) {
    for (Stg& one : stages_) {
        const auto coll = std::ranges::find(one.rgcoll, idColl, &Coll::idColl);
        if (coll == one.rgcoll.end()) continue;
        *stage = &one;
        return &*coll;
    }
    return nullptr;
}

void SpriteQuestOutfits::onChanged(EventCollectionChanged& event) {
    if (!list_) return;
    profile_.updateInventory();
    for (const CollectionChange& change : event.rgchange) {
        Stg* stage = nullptr;
        Coll* coll = find(change.idColl, &stage);
        if (!coll) return buildList();
        coll->citemOwned = change.citemOwned;
        if (change.fCompleted) coll->klock = Klock::Completed;
        if (change.itemidAward) stage->fPlayerHasAward = true;
    }
    showStages();
}

}  // namespace zantalia
