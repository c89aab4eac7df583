#include "client/shellui/MiniProfileItem.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kworld.h"
#include "client/core/localization/Klocalefont.h"
#include "client/model/Player.h"
#include "client/shell/ShellSettings.h"
#include "client/ui/Colors.h"
#include "client/ui/Palette.h"
#include "client/ui/RoundHead.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/SpriteTextBubble.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"

namespace zantalia {

using namespace runtime;

static constexpr double kHeadRadius = 24.5, kCompactRadius = 16;

MiniProfileItem::MiniProfileItem(const Ref<DisplayObject>& icon, const FString& label, Handler handler,
                                 const FString& tip)
    : button_(addChild(make<TileButton>(
          icon,
          Btncontrol::Function(this,
                               [this](MouseEvent& event) {
                                   event.stopPropagation();
                                   handler_();
                               }),
          kTile))),
      label_(make<LocaleTextField>()),
      handler_(std::move(handler)),
      tip_(tip == FString::Empty ? label : tip) {
    setMouseEnabled(false);
    label_->setDefaultTextFormat({.font = Klocalefont::BOLD, .size = 11.5, .color = Colors::Cream});
    label_->listen("click", this, [this](Event& event) {
        event.stopPropagation();
        handler_();
    });
    label_->setAutoSize(TextField::AutoSize::Left);
    setLabel(label);
    addChild(label_);
    ToolTip::addTooltipToObject(button_.get(), tip_, ToolTip::kAlignBotCenter);
}

// As wide as its key and a little more; longer words become smaller as long as they can be read.
void MiniProfileItem::setLabel(const FString& label) {
    constexpr double kSmallest = 9.5, kMost = kPitch + 12;
    label_->setDefaultTextFormat({.size = 11.5});
    label_->setText(label);
    for (double size = 11; label_->width() > kPitch + 4 && size >= kSmallest; size -= 0.5) {
        label_->setDefaultTextFormat({.size = size});
        label_->setTextFormat({.size = size});
    }
    TextHelper::clipText(*label_, int(kMost));
    label_->setPosition((kTile - label_->width()) / 2, kTile + 2);
}

void MiniProfileItem::keepOff(const MiniProfileItem& left) {
    constexpr double kGutters = 4;
    const double begin = left.x() + left.label_->x() + left.label_->width() - kGutters - x();
    TextHelper::shrinkToWidth(*label_, kTile - 2 * begin);  // it stands in the middle
    label_->setX((kTile - label_->width()) / 2);
}

void MiniProfileItem::showLabel() {
    label_->setTextFormat({.size = label_->defaultTextFormat().size});  // another may have stood on its left
    label_->setX((kTile - label_->width()) / 2);
    label_->setVisible(true);
    button_->setScale(1);
}

void MiniProfileItem::hideLabel() {
    label_->setVisible(false);
    button_->setScale(36 / kTile);
}

void MiniProfileItem::enable(bool fOn) {
    setAlpha(fOn ? 1 : 0.5);
    setMouseChildren(fOn);
}

// --- who it is ---

MiniProfileItemPlayer::MiniProfileItemPlayer(const Ref<Player>& player, MiniProfileItem::Handler handler)
    : handler_(std::move(handler)),
      head_(addChild(make<RoundHead>(kHeadRadius))),
      level_(addChild(TextHelper::buildDialogText(
          {}, TextFormat{.font = Klocalefont::BOLD, .size = 12, .color = Palette::here(Colors::LilacLight)}))),
      location_(addChild(TextHelper::buildDialogText(
          {}, TextFormat{.font = Klocalefont::BOLD, .size = 12, .color = Palette::here(Colors::LilacLight)}))) {
    head_->setRing(Colors::Gold);
    location_->listen("click", this, [this](Event& event) {
        if (!go_) return;
        event.stopPropagation();
        go_();
    });
    setButtonMode(true);
    listen("click", this, [this](Event& event) {
        event.stopPropagation();
        handler_();
    });
    update(player);
}

void MiniProfileItemPlayer::update(const Ref<Player>& player) {
    if (name_) name_->removeFromParent();
    name_ = addChild(make<SpritePlayerName>(
        int(player->nameIconId), player->getName(), player->isPlatinum,
        TextFormat{.font = Klocalefont::BLACK, .size = 18, .color = Colors::Cream}));
    FString level = LS("shell.miniprofile.level", std::min(int(player->level), ShellSettings::kMaxLevelCap));
    if (const std::string floor = player->getFloor(); !floor.empty()) level = FS(level.toString() + ", " + floor);
    const std::string crew = player->crewID ? player->getCrewName() : "";  // the name goes a little later
    if (!crew.empty()) level = FS(level.toString() + ", " + crew);
    if (Kworld::current().hasPlayerTitles() && player->hasTitle()) {
        level = FS(player->getTitle() + ", " + level.toString());
    }
    level_->setText(level);
    level_->setMouseEnabled(false);
    head_->show(RoundHead::urlOf(*player), player);
    head_->setOnline(player->isOnline ? std::optional(true) : std::nullopt);
    layout();
}

double MiniProfileItemPlayer::nameWidth() const {
    return std::max({name_->width(), level_->width(), location_->text().empty() ? 0 : location_->width()});
}

void MiniProfileItemPlayer::enable(bool fOn) {
    setAlpha(fOn ? 1 : 0.5);
    setMouseEnabled(fOn);
    setMouseChildren(fOn);
}

void MiniProfileItemPlayer::setLocation(const FString& place, MiniProfileItem::Handler onGo) {
    go_ = std::move(onGo);
    location_->setText(place);
    location_->setTextFormat({.color = go_ ? Colors::Teal : Palette::here(Colors::LilacLight), .underline = bool(go_)});
    location_->setMouseEnabled(bool(go_));
    layout();
}

void MiniProfileItemPlayer::setCompact(bool fCompact) {
    fCompact_ = fCompact;
    layout();
}

// The head stands over the edge of the card's upper part, the words beside it.
void MiniProfileItemPlayer::layout() {
    head_->setScale(fCompact_ ? kCompactRadius / kHeadRadius : 1);
    head_->setPosition(fCompact_ ? 26 : 38, fCompact_ ? 28 : 44);
    const bool fLocated = !location_->text().empty();
    const double left = fCompact_ ? 50 : 74;
    const double y = fCompact_ ? 8 : 6;
    name_->setPosition(left, y);
    level_->setPosition(left - 0.5, y + name_->height() - 4);
    // There is room for one line below the name.
    location_->setPosition(left - 0.5, y + name_->height() - 4);
    level_->setVisible(!fLocated);
}

// --- his crew ---

MiniProfileItemCrew::MiniProfileItemCrew(Handler handler)
    : MiniProfileItem(ArtLibrary::create("crew_icon"), LS("shell.menu.mycrew"), std::move(handler),
                      LS("shell.miniprofile.view_profile_crew")) {}

void MiniProfileItemCrew::update(const Player& crew) {
    constexpr int kLogo = 32;
    setLabel(FS(crew.getName()));
    const std::string logo = crew.getCrewLogoUrl();
    if (std::exchange(logo_, logo) == logo) return;
    if (logo.ends_with('/')) return button_->setIcon(ArtLibrary::create("crew_icon"));  // it has none
    button_->setIcon(make<SpriteLoader>(kLogo, kLogo, logo + "/small.png"));
}

}  // namespace zantalia
