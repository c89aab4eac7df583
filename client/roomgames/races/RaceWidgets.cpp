#include "client/roomgames/races/RaceWidgets.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/assets/SADLoader.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/text/StringUtils.h"
#include "client/roomgames/races/RaceMessages.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using runtime::make;

static std::uint32_t colorOf(const Item& flag) {
    const auto found = std::ranges::find(RaceMessages::FlagItemIDs, flag.getItemID());
    if (found == RaceMessages::FlagItemIDs.end()) return Colors::White;
    return RaceMessages::FlagColors[std::size_t(found - RaceMessages::FlagItemIDs.begin())];
}

// There is no room for more words on phones.
static Ref<Kbutton> lookOfPane() {
    if (TextHelper::isOnPhone()) return make<Kbutton>("Race_Button_Phone", "Race_Button_Phone", "Race_Button_Phone");
    return make<Kbutton>("Race_Button_Default", "Race_Button_Over", "Race_Button_Over");
}

RaceFlagPane::RaceFlagPane(const Ref<Item>& item, Ref<runtime::DisplayObject> picture, int width, int height)
    : SpriteButton(lookOfPane(), nullptr, width, TextHelper::isOnPhone() ? -1 : height) {
    setName(std::to_string(item->getItemID()));
    if (!picture) {
        const auto loader = make<SADLoader>();
        loader->load(item->getInventoryImageURL());
        picture = loader;
    }
    picture->setPosition(width - 60, 6);
    addChild(picture);

    std::string title = item->getName();
    if (const std::size_t space = title.find(' '); space != title.npos) title[space] = '\n';
    const auto name = TextHelper::buildWrappedText(
        {.font = Klocalefont::BOLD, .size = 15.5, .color = colorOf(*item)}, FS(title), width - 70);
    name->setPosition(10, 6);
    addChild(name);
    if (!TextHelper::isOnPhone()) {
        const auto about = TextHelper::buildCenteredLabel(
            {.font = Klocalefont::NORMAL, .size = 13, .color = Colors::White},
            LS("races." + std::to_string(item->getItemID())), width - 10);
        constexpr int kPriceEnds = 68;
        TextHelper::shrinkToHeightByChangingFont(*about, height - kPriceEnds - 4, 1);
        about->setPosition(5, height - about->textHeight() - 8);
        addChild(about);
    }
    const auto price = TextHelper::addDialogText(
        *this, FS(std::to_string(item->getBuyPriceCoins())), 10, 45,
        {.font = Klocalefont::BOLD, .size = 18, .color = Colors::White});
    const Ref<runtime::DisplayObject> coin = ArtLibrary::create("Coin_Med");
    coin->setScale(20 / coin->height());
    coin->setPosition(18 + price->textWidth(), 47);
    addChild(coin);
    setMouseChildren(false);
}

Ref<runtime::DisplayObject> makeRaceLogo(double width) {
    const Ref<runtime::DisplayObject> logo = ArtLibrary::create("Race_Logo");
    if (width > 0) logo->setScale(width / logo->width());
    return logo;
}

RaceClock::RaceClock() {
    constexpr double kUnderFace = 64;
    setPosition(-150, 135);
    setTouchable(false);
    const auto title = TextHelper::addDialogText(
        *this, LS("races.time"), kUnderFace, 0,
        {.font = Klocalefont::NORMAL, .size = TextHelper::legible(13), .color = Colors::White});
    title->setY(std::min(0.0, 20 - title->height()));
    time_ = TextHelper::addDialogText(
        *this, FS("0:00"), kUnderFace, 20, {.font = Klocalefont::BOLD, .size = 28, .color = Colors::White});
    clock_ = addChild(make<ClockTimer>(ClockTimer::kPlainClock));
    clock_->listen("update", this, &RaceClock::showTime);
    clock_->listen("timer", this, &RaceClock::onTimer);
}

void RaceClock::start(double milliseconds) {
    constexpr double kUpdateEvery = 50;
    if (!clock_->isRunning()) clock_->start(milliseconds, kUpdateEvery);
    showTime();
}

void RaceClock::stop() { clock_->stop(); }

void RaceClock::showTime() {
    const auto seconds = std::lround(clock_->getTimeLeft() / 1000);
    time_->setText("0:" + StringUtils::padLeft(seconds, 2));
}

void RaceClock::onTimer() {
    clock_->stop();
    time_->setText("0:00");
    dispatchEvent(runtime::Event("timer"));
}

}  // namespace zantalia
