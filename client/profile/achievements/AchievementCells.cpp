#include "client/profile/achievements/AchievementCells.h"

#include "client/assets/ArtLibrary.h"
#include "client/model/Kcurrency.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/profile/achievements/AchievementGames.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteMoney.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"

namespace zantalia {

using namespace runtime;

static constexpr double kDimmed = 0.7;

static void dim(DisplayObject& object, double brightness) {
    object.setColorTransform({.red = brightness, .green = brightness, .blue = brightness});
}

void fillWithTheme(Graphics& g, const CasinoGame* game, const Rect& box, double alpha, int radius, bool fReversed) {
    const AchievementGames::Theme theme = AchievementGames::getGradientCasinoGameValues(game);
    const auto argb = [alpha](std::uint32_t rgb) { return std::uint32_t(std::lround(255 * alpha)) << 24 | rgb; };
    Paint paint;
    paint.kind = Paint::Linear;
    paint.matrix = Matrix{box.width, 0, 0, box.height, box.x, box.y};
    paint.stops = {
        {0, argb(fReversed ? theme.color2 : theme.color1)}, {1, argb(fReversed ? theme.color1 : theme.color2)}};
    g.beginFill(paint);
    g.drawRoundRect(box.x, box.y, box.width, box.height, 2 * radius, 2 * radius);
    g.endFill();
}

static Ref<LocaleTextField> label(const FString& text, double size, std::uint32_t color, bool fBold = false) {
    return TextHelper::buildDialogText(
        text, TextHelper::setFormat(size, fBold ? Klocalefont::BOLD : Klocalefont::NORMAL, color));
}

// --- a game ---

static Ref<DisplayObject> makeGame(CasinoGame& game, const Callback<void(CasinoGame&)>& onClick, bool fSelected,
                                   const std::string& count) {
    constexpr int kWidth = LazyimgCasinoGameItem::kWidth, kHeight = LazyimgCasinoGameItem::kHeight - 6, kRadius = 6,
                  kJoin = 12;
    auto cell = make<Sprite>();
    cell->setName(game.name());
    auto base = cell->addChild(make<Sprite>());
    const auto drawBase = [base = base.get(), &game, fSelected](double alpha) {
        base->graphics().clear();
        fillWithTheme(base->graphics(), &game,
                      {0, 0, double(kWidth + (fSelected ? kJoin + kRadius : 0)), double(kHeight)}, alpha, kRadius);
    };
    drawBase(fSelected ? 1 : kDimmed);
    auto logo = cell->addChild(game.makeIconGameLogo(190, 76, true));
    logo->setPosition(16, (kHeight - 76) / 2);
    auto counter =
        cell->addChild(label(FS(count), 14, AchievementGames::getGradientCasinoGameValues(&game).textcolor, true));
    counter->setPosition(kWidth - counter->width() - 8, 4);
    cell->setMouseChildren(false);
    if (fSelected) return cell;
    dim(*cell, kDimmed);
    cell->setButtonMode(true);
    cell->listen("rollOver", cell, [drawBase] { drawBase(1); });
    cell->listen("rollOut", cell, [drawBase] { drawBase(kDimmed); });
    cell->listen("click", cell, [onClick, &game] { onClick(game); });
    return cell;
}

LazyimgCasinoGameItem::LazyimgCasinoGameItem(CasinoGame& game, const Callback<void(CasinoGame&)>& onClick,
                                             bool fSelected, int cquestTotal, int cquestAchieved)
    : LazyimgDob(
          game.name(), kWidth, kHeight,
          [&game, onClick, fSelected, count = std::to_string(cquestAchieved) + "/" + std::to_string(cquestTotal)](
              LazyimgDob&) { return makeGame(game, onClick, fSelected, count); }) {}

// --- an achievement ---

static constexpr int kBandHeight = 60, kSide = 8, kIcon = 58, kTextLeft = 78;

static Ref<DisplayObject> makeIcon(const AchievementEntry& entry) {
    auto icon = make<Sprite>();
    const auto centre = [&](const Ref<DisplayObject>& picture, double scale) {
        icon->addChild(picture)->setScale(scale);
        SpriteHelper::centerUsingImageBounds(*picture, 0, 0);
    };
    if (entry.fLocked) {
        centre(ArtLibrary::create("Icon_Lock"), 1.3);
    } else if (entry.fNewest) {
        centre(ArtLibrary::create("UC_Challenges"), 1.3);
    } else {
        auto picture = icon->addChild(entry.game->makeIconAchievement(kIcon, kIcon));
        picture->setScale(0.86);
        picture->setPosition(-kIcon * 0.43, -kIcon * 0.43);
    }
    return icon;
}

static Ref<DisplayObject> makeTitleButton(Sprite& cell, const AchievementEntry& entry, const char* currentLabel,
                                          const LazyimgAchievement::Function& onClick) {
    const bool fCurrent = Pcache::playerMe() && Pcache::playerMe()->getTitle() == entry.title;
    auto button = make<SpriteButtonText>(
        Kbutton::Standard(), LS(fCurrent ? currentLabel : "profile.achieve.btn_title"),
        Btncontrol::Function(&cell, [onClick, entry] { onClick(entry); }), 100, 24);
    if (fCurrent) {
        button->setMouseEnabled(false);
        button->setMouseChildren(false);
        dim(*button, 0.6);
    }
    return button;
}

static Ref<DisplayObject> makeReward(double coins, std::uint32_t color) {
    auto reward = make<Sprite>();
    auto word = reward->addChild(label(LS("profile.achieve.reward"), 12, color));
    auto money = reward->addChild(make<SpriteMoney>(coins, Kcurrency::Coin, 14, color, true));
    money->setPosition(0, word->height() - 2);
    word->setX((money->width() - word->width()) / 2);
    return reward;
}

// What it is for, in as many lines as it needs beside the button.
static Ref<LocaleTextField> makeAbout(const AchievementEntry& entry, std::uint32_t color, int width) {
    constexpr int kButton = 100;
    auto about = TextHelper::buildWrappedText(
        TextHelper::setFormat(13, Klocalefont::NORMAL, color), FS(entry.about),
        width - kTextLeft - kButton - 3 * kSide);
    about->setPosition(kTextLeft, 34);
    return about;
}

static double bandHeight(const AchievementEntry& entry, int width) {
    const Ref<LocaleTextField> about = makeAbout(entry, 0, width);
    return std::max<double>(kBandHeight, entry.about.empty() ? 0 : about->y() + about->height());
}

static Ref<DisplayObject> makeAchievement(const AchievementEntry& entry, std::uint32_t color, const char* currentLabel,
                                          const LazyimgAchievement::Function& onUseTitle, int width) {
    auto cell = make<Sprite>();
    auto band = cell->addChild(make<Sprite>());
    const double height = bandHeight(entry, width);
    DrawUtils::fillRoundRect(band->graphics(), kSide, 2, width - 2 * kSide, height, 0, 8, 0.2);
    band->addChild(makeIcon(entry))->setPosition(kSide + 34, 2 + height / 2);
    auto title = band->addChild(label(FS(entry.title), 20, color, true));
    title->setPosition(kTextLeft, entry.about.empty() ? 16 : 5);
    double right = title->x() + title->width() + 6;
    if (entry.fAchieved) {
        auto mark = band->addChild(ArtLibrary::create("Yellow_Checkmark"));
        mark->setScale(1.7);
        mark->setPosition(right, title->y() + 1);
        right += mark->width() + 6;
    }
    if (entry.fAchieved && entry.fNewest) {
        band->addChild(label(LS("profile.achieve.newest"), 12, 0xDDDDDD, true))->setPosition(right, title->y() + 6);
    }
    if (!entry.about.empty()) band->addChild(makeAbout(entry, color, width));
    if (!entry.fAchieved) dim(*band, kDimmed);
    if (!entry.toUnlock.empty()) {
        ToolTip::addTooltipToObject(
            band.get(), LS("profile.achieve.to_unlock", entry.toUnlock), ToolTip::kAlignMouse, nullptr, 150);
    }
    Ref<DisplayObject> end;
    if (entry.fAchieved) {
        end = makeTitleButton(*cell, entry, currentLabel, onUseTitle);
    } else if (entry.coins) {
        end = makeReward(*entry.coins, color);
    }
    if (end) cell->addChild(end)->setPosition(width - end->width() - 2 * kSide, 2 + (height - end->height()) / 2);
    return cell;
}

LazyimgAchievement::LazyimgAchievement(const AchievementEntry& entry, std::uint32_t color,
                                       const char* currentTitleLabel, const Function& onUseTitle, int width)
    : LazyimgDob(entry.title, width, kHeight + int(bandHeight(entry, width)) - kBandHeight, [=](LazyimgDob&) {
          return makeAchievement(entry, color, currentTitleLabel, onUseTitle, width);
      }) {}

}  // namespace zantalia
