#include "client/roomgames/races/RaceStartDialog.h"

#include <numbers>

#include "client/assets/ArtLibrary.h"
#include "client/assets/SADLoader.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/roomgames/races/RaceDisplay.h"
#include "client/roomgames/races/RaceWidgets.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"
#include "runtime/Cursor.h"

namespace zantalia {

using runtime::Clock;
using runtime::make;
using runtime::MouseEvent;
using runtime::Point;
using runtime::Sprite;

// --- the mascot ---

static constexpr Point kStands{350, 62};  // beside the flag, its price, the clock and the one in the hand
static constexpr double kHiddenX = -150, kHop = 350, kSpeed = (kStands.x - kHiddenX) / kHop;

RaceInstructions::RaceInstructions(bool fFree) {
    const double size = TextHelper::legible(12), textWidth = 10 * size;
    setTouchable(false);
    mascot_ = addChild(ArtLibrary::create("Race_Mascot"));
    mascot_->setScale(-0.5, 0.5);
    bubble_ = addChild(make<Sprite>());
    bubble_->setPosition(20, 20);
    const auto text = TextHelper::buildWrappedText(
        {.font = Klocalefont::NORMAL, .size = size, .color = Colors::Ink},
        LS(fFree ? "races.placeflag.free" : "races.placeflag"), textWidth);
    runtime::Graphics& g = bubble_->graphics();
    g.beginFill(Colors::Paper);
    g.drawRoundRect(-10, -10, textWidth + 20, text->textHeight() + 25, 20, 20);
    g.endFill();
    g.beginFill(Colors::Paper);
    g.moveTo(-10, 30);
    g.lineTo(-25, 45);
    g.lineTo(-10, 45);
    g.endFill();
    bubble_->addChild(text);
    setVisible(false);
}

RaceInstructions::~RaceInstructions() {
    EnterFrameHelper::removeListener({this, &RaceInstructions::hopIn}, false);
    EnterFrameHelper::removeListener({this, &RaceInstructions::hopOut}, false);
}

static Point hop(double time, double from, double speed) {
    return {from + speed * time, kStands.y - 0.5 * time + 0.0015 * time * time};
}

void RaceInstructions::show() {
    if (fIn_) return;
    fIn_ = true;
    setVisible(true);
    bubble_->setVisible(false);
    start_ = Clock::now();
    EnterFrameHelper::addListener({this, &RaceInstructions::hopIn}, false);
}

void RaceInstructions::hopIn() {
    constexpr double kBreath = 250;
    const double time = Clock::now() - start_;
    Point at = hop(time, kHiddenX, kSpeed);
    const bool fThere = at.x >= kStands.x;
    if (fThere) at = kStands;
    setPosition(at.x, at.y);
    if (!fThere || time < kHop + kBreath) return;
    bubble_->setVisible(true);
    EnterFrameHelper::removeListener({this, &RaceInstructions::hopIn}, false);
}

void RaceInstructions::turnRound() {
    mascot_->setX(mascot_->x() + (mascot_->scaleX() < 0 ? -1 : 1) * mascot_->width());
    mascot_->setScaleX(-mascot_->scaleX());
}

void RaceInstructions::hide() {
    if (!fIn_) return;
    fIn_ = false;
    bubble_->setVisible(false);
    turnRound();
    start_ = Clock::now();
    EnterFrameHelper::removeListener({this, &RaceInstructions::hopIn}, false);
    EnterFrameHelper::addListener({this, &RaceInstructions::hopOut}, false);
}

void RaceInstructions::hopOut() {
    const Point at = hop(Clock::now() - start_, kStands.x, -kSpeed);
    setPosition(at.x, at.y);
    if (at.x >= kHiddenX) return;
    EnterFrameHelper::removeListener({this, &RaceInstructions::hopOut}, false);
    turnRound();
    removeFromParent();
}

// --- the flag ---

RaceStartDialog::RaceStartDialog(const Ref<Item>& itemFlag, Ref<RaceDisplay> display) : display_(std::move(display)) {
    setPosition(-310, 90);
    const auto pane = addChild(make<RaceFlagPane>(itemFlag));
    pane->setPosition(5, 47);
    pane->setTouchable(false);
    const auto title = TextHelper::buildWrappedText(
        {.font = Klocalefont::BOLD, .size = 26, .color = Colors::Gold}, LS("races.start"), 400);
    title->setTouchable(false);
    addChild(title);
    button_ =
        make<SpriteButtonText>(Kbutton::Clear(), LS("races.buy"), Btncontrol::Function(this, &RaceStartDialog::buy));
    button_->setName("buyFlag");
    button_->setPosition(150, 112);
    if (Plat::current().fSupportsTouchInput()) button_->setScale(1.6);
    addChild(button_);
    instructions_ = addChild(make<RaceInstructions>(itemFlag->getBuyPriceCoins() == 0));

    flag_ = make<Sprite>();
    flag_->setTouchable(false);
    const auto picture = flag_->addChild(make<SADLoader>());
    picture->setPosition(-10, -10);
    picture->load(itemFlag->getInventoryImageURL());
    flag_->listen("escape", this, [this] {
        if (isCarried()) reset();
    });
    listen("removedFromStage", this, &RaceStartDialog::reset);
}

RaceStartDialog::~RaceStartDialog() { EnterFrameHelper::removeListener({this, &RaceStartDialog::blink}, false); }

void RaceStartDialog::setEnabled(bool fEnabled) {
    button_->setVisible(fEnabled);
    setMouseChildren(fEnabled);
}

void RaceStartDialog::buy(MouseEvent& event) {
    if (screen_ || !parent()) return;
    screen_ = make<Sprite>();
    screen_->setName("placing");
    screen_->graphics().beginFill(0, 0);
    screen_->graphics().drawRect(
        -SpriteStage2d::designWidth / 2, 0, SpriteStage2d::designWidth, SpriteStage2d::designHeight);
    screen_->graphics().endFill();
    boughtAt_ = event.stagePosition();
    slot_ = -1;
    parent()->addChild(screen_);
    carryTo(boughtAt_);
    flag_->setAlpha(1);
    screen_->addChild(flag_);
    // Over the track, the flag is the pointer.
    screen_->listen("rollOver", this, [this] { runtime::Cursor::setVisible(!isCarried()); });
    screen_->listen("rollOut", this, [] { runtime::Cursor::setVisible(true); });
    screen_->listen("mouseMove", this, &RaceStartDialog::follow);
    screen_->listen("click", this, &RaceStartDialog::place);
    instructions_->show();
    button_->setVisible(false);
}

// The flag's foot is where one points.
void RaceStartDialog::carryTo(Point stage) {
    const Point foot = screen_->globalToLocal(stage);
    flag_->setPosition(foot.x + 6, foot.y - 48);
}

void RaceStartDialog::place(MouseEvent& event) {
    if (event.stagePosition() == boughtAt_) return;  // still the same tap
    follow(event);
    screen_->removeEventListener("mouseMove", {this, &RaceStartDialog::follow});
    screen_->removeEventListener("click", {this, &RaceStartDialog::place});
    runtime::Cursor::setVisible(true);
    slot_ = RaceDisplay::getFlagSlot({std::trunc(flag_->x()), std::trunc(flag_->y())});
    // Many give it to the crab itself, or lay it on its way.
    if (slot_ < 0) slot_ = display_->getSlotAtPoint(SpriteStage2d::mapCoordToGlobal(flag_.get(), {-6, 48}));
    instructions_->hide();
    if (slot_ < 0) {
        removeFlag();
        return setEnabled(true);
    }
    setEnabled(false);
    EnterFrameHelper::addListener({this, &RaceStartDialog::blink}, false);
    dispatchEvent(runtime::Event(PLACE_FLAG));
}

// The flag blinks while the server thinks.
void RaceStartDialog::blink() {
    constexpr double kPeriod = 500;
    const double turn = 2 * std::numbers::pi * std::fmod(Clock::now(), kPeriod) / kPeriod;
    flag_->setAlpha(0.5 + 0.25 * (1 + std::cos(turn)));
}

void RaceStartDialog::removeFlag() {
    EnterFrameHelper::removeListener({this, &RaceStartDialog::blink}, false);
    if (!screen_) return;
    flag_->removeFromParent();
    std::exchange(screen_, nullptr)->removeFromParent();
    runtime::Cursor::setVisible(true);
}

void RaceStartDialog::reset() {
    removeFlag();
    setEnabled(true);
    instructions_->hide();
}

}  // namespace zantalia
