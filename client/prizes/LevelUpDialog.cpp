#include "client/prizes/LevelUpDialog.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/core/text/StringUtils.h"
#include "client/model/Pcache.h"
#include "client/prizes/PrizeDispenser.h"
#include "client/shell/ShellSettings.h"
#include "client/shell/social/SocialHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/Palette.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/prizePicture.h"
#include "runtime/Clip.h"

namespace zantalia {

using namespace runtime;

static constexpr int kHighestLevel = ShellSettings::kMaxLevelCap;
static constexpr std::size_t kMostPanels = 5;

void addBurst(Sprite& dialog, Point middle, double scale) {
    auto burst = dialog.addChild(ArtLibrary::create<Clip>("levelAward_burst"));
    burst->setScale(scale);
    burst->setPosition(middle.x - kMiddleOfBurst.x * scale, middle.y - kMiddleOfBurst.y * scale);
    burst->setTouchable(false);
    burst->setFrameScript(burst->totalFrames(), {burst, [clip = burst.get()] { clip->stop(); }});
    burst->gotoAndPlay(1);
}

LevelUpDialog::LevelUpDialog() {
    addChild(ArtLibrary::create("prize_choose_BG"));
    addBurst(*this);
}

// --- a card ---

static Ref<LocaleTextField> addWords(Sprite& panel, const FString& text, double size, double y) {
    constexpr double kMargin = 10;
    const double width = ArtLibrary::size("levelAward_itemBackground").x - 2 * kMargin;
    auto words =
        TextHelper::buildCenteredLabel({.font = Klocalefont::BOLD, .size = size, .color = Colors::Ink}, text, width);
    words->setPosition(kMargin, y);
    return panel.addChild(words);
}

static Ref<Sprite> makePanel(const Ref<DisplayObject>& picture, const FString& title, const FString& description) {
    constexpr double kPictureY = 90, kTitleY = 160;
    auto panel = make<Sprite>();
    panel->setTouchable(false);
    panel->addChild(ArtLibrary::create("levelAward_itemBackground"));
    const Point size = ArtLibrary::size("levelAward_itemBackground");
    panel->addChild(picture);
    const Rect drawn = picture->bounds(panel.get());
    picture->setPosition(picture->x() + size.x / 2 - drawn.center().x, picture->y() + kPictureY - drawn.center().y);
    Ref<LocaleTextField> name = addWords(*panel, title, 20, kTitleY);
    if (name->numLines() > 2) {
        name->removeFromParent();
        name = addWords(*panel, title, 16, kTitleY);
    }
    if (description.toString().empty()) return panel;
    auto words = addWords(*panel, description, 13, 0);
    const double top = kTitleY + name->height();
    words->setTextColor(Palette::here(Colors::VioletDeep));
    words->setY((top + size.y - words->height()) / 2 - 5);
    return panel;
}

static Ref<Sprite> panelOf(const LevelItem& opened) {
    constexpr int kPicture = 100;
    const double larger = opened.isPlace() ? 1.25 : 1;
    return makePanel(opened.getImage(int(kPicture * larger), int(kPicture * larger)), opened.getName(),
                     LS(opened.getDescriptionKey()));
}

static Ref<Sprite> panelOf(const Item& item) {
    constexpr int kPicture = 100;
    return makePanel(prizePicture(item.getInventoryImageURL(), kPicture), item.getName(), item.getDescription());
}

static Ref<Sprite> coinPanel(int coins) {
    auto coin = ArtLibrary::create("Coin_Big");
    coin->setScale(2.4);
    return makePanel(coin, LS("prize.coins", StringUtils::formatInteger(coins)), FString());
}

// --- the dialog ---

std::vector<const LevelItem*> LevelUpDialog::opened(int level, const Player& player) const {
    std::vector<const LevelItem*> all = LevelItem::getItemsForLevel(level);
    std::erase_if(all, [&](const LevelItem* one) {
        return !one->getFeature().isLocked(everLocked_) || one->getFeature().isLocked(player.lockedFeatures);
    });
    return all;
}

void LevelUpDialog::show(int, int, const Player& player, int coins, const Item::List& items, Long everLocked) {
    const int level = int(player.level);
    everLocked_ = everLocked;
    std::vector<Ref<Sprite>> panels;
    for (const LevelItem* one : opened(level, player)) panels.push_back(panelOf(*one));
    std::vector<int> shown;
    for (const auto& item : items) {
        if (panels.size() >= kMostPanels) break;
        if (std::ranges::find(shown, item->getItemID()) != shown.end()) continue;
        shown.push_back(item->getItemID());
        panels.push_back(panelOf(*item));
    }
    const bool fNew = !panels.empty();
    if (panels.size() < 3 && coins > 0) panels.push_back(coinPanel(coins));
    addTitle(level, panels.empty());
    if (fNew) {
        auto caption = TextHelper::buildCenteredLabel(
            {.font = Klocalefont::NORMAL, .size = TextHelper::legible(14), .color = Colors::Cream},
            LS("prizewheel.unlocked"), PrizeDispenser::kFrameWidth);
        caption->setY(90);
        addChild(caption);
    }
    layoutPanels(panels);

    addButtons(player);
}

// Every fifth level is worth a story.
void LevelUpDialog::addButtons(const Player& player) {
    const int level = int(player.level);
    const bool fShares = level <= int(player.getLevelCap()) && level % 5 == 0 && SocialHelper::isConnected();
    auto button = make<SpriteButtonText>(
        fShares ? Kbutton::BigBlue() : Kbutton::BigOrange(),
        LS(fShares ? "share.facebook.nothanks" : "dialog.button_continue"),
        Btncontrol::Function(this, &LevelUpDialog::hide));
    button->setName("levelContinue");
    Layr::List row = {button};
    if (fShares) {
        auto share = make<SpriteButtonText>(
            Kbutton::BigOrange(), LS("share.facebook.short"), Btncontrol::Function(this, &LevelUpDialog::share));
        share->setName("shareLevel");
        row = {share, 12, button};
    }
    Layr::listH(Layr::Center, PrizeDispenser::kFrameWidth / 2, row, this);
    Layr::alignY(Layr::Top, PrizeDispenser::kFrameHeight - 55, row);
}

// What the last levels have opened: things to do first, then places.
void LevelUpDialog::share() {
    constexpr int kLevels = 5;
    constexpr std::size_t kMostLines = 10;
    Player& me = *Pcache::playerMe();
    const int level = int(me.level);
    std::vector<std::string> things, places;
    for (int one = level; one > level - kLevels; --one) {
        for (const LevelItem* item : opened(one, me)) {
            if (item->isPlace()) {
                places.push_back(LS("share.facebook.level.accessto", item->getName()).toString());
            } else {
                things.push_back(item->getName());
            }
        }
    }
    things.insert(things.end(), places.begin(), places.end());
    things.resize(std::min(things.size(), kMostLines));
    std::string description = things.empty() ? "" : LS("share.facebook.awesome", kLevels).toString();
    for (const std::string& thing : things) description += " \u2022 " + thing;
    hide();
    SocialHelper::publishTouch(
        {.trackingTag = "levelUp",
         .title = LS("share.facebook.leveltitle", me.getLongName(), level).toString(),
         .description = description,
         .linkArgs = SocialHelper::linkToProfile(me.getUserID()),
         .imgUrl = me.getImageUrl()});
}

void LevelUpDialog::addTitle(int level, bool fAlone) {
    constexpr double kLarger = 1.2;
    auto title = TextHelper::buildCenteredLabel(
        {.font = Klocalefont::BOLD, .size = 32, .color = Colors::Gold},
        level > kHighestLevel ? LS("prizewheel.levelbonus", kHighestLevel) : LS("prizewheel.levelup", level),
        PrizeDispenser::kFrameWidth / kLarger);
    title->setScale(kLarger);
    title->setY(fAlone ? 180 : 36);
    addChild(title);
}

void LevelUpDialog::layoutPanels(const std::vector<Ref<Sprite>>& panels) {
    constexpr double kGap = 6, kMiddle = 270, kMargin = 10;
    const Point size = ArtLibrary::size("levelAward_itemBackground");
    const double row = double(panels.size()) * (size.x + kGap),
                 scale = std::min(1.0, (PrizeDispenser::kFrameWidth - kMargin) / row);
    double x = (PrizeDispenser::kFrameWidth - (row - kGap) * scale) / 2;
    for (const auto& panel : panels) {
        panel->setScale(scale);
        panel->setPosition(x, kMiddle - size.y * scale / 2);
        addChild(panel);
        x += (size.x + kGap) * scale;
    }
}

}  // namespace zantalia
