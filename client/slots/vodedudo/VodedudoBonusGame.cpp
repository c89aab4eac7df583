#include "client/slots/vodedudo/VodedudoBonusGame.h"

#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/Delayer.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/diag/Output.h"
#include "client/slots/BigMoney.h"
#include "client/slots/vodedudo/DrawerDeck.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "runtime/Chance.h"

namespace zantalia {

using namespace runtime;

static constexpr Point kWheelAt{347.5, 190};
static constexpr double kDrawerX = 97.45, kDrawerY = 63.35, kPanelY = 84;

static Ref<LocaleTextField> white(const std::string& text, double size) {
    return TextHelper::buildDialogText(FS(text), TextHelper::setFormat(size, Klocalefont::BOLD, Colors::White));
}

// Coins, or what else is played for, and an amount.
static Ref<Sprite> amountWithIcon(double amount, double height) {
    auto row = make<Sprite>();
    const Ref<DisplayObject> icon = makeWinIcon(height);
    const auto text = white(StringUtils::formatInteger(amount), height * 0.9);
    Layr::listH(Layr::Left, 0, {icon, 3, text}, row.get());
    Layr::alignY(Layr::Center, int(height / 2), {icon, text});
    return row;
}

static Ref<Ksound> soundOf(const std::string& file) {
    return Ksound::mk("i/qv/world/slotmachine/vodedudo/sounds/" + file + ".mp3");
}

// --- the wheel ---

BonusWheel::BonusWheel() {
    addChild(ArtLibrary::create("JJ_Bonus_Wheel"));
    for (int ray = 0; ray < kSegments; ++ray) {
        auto holder = addChild(make<Sprite>());
        auto label = TextHelper::buildDialogText(
            FS(std::to_string(10 + ray % 6)), TextHelper::setFormat(20, Klocalefont::BOLD, Colors::Black), {}, 0.6);
        holder->addChild(label)->setPosition(-label->width() / 2, -126);
        holder->setRotation(angleOf(ray));
    }
}

// --- a drawer ---

BonusDrawer::BonusDrawer() : art_(ArtLibrary::create<Clip>("JJ_Bonus_Drawer")) {
    art_->gotoAndStop(1);
    addChild(art_);
    setButtonMode(true);
    setMouseChildren(false);
    SpriteHelper::addGlowEventListeners(this);
}

void BonusDrawer::fadeIn(double delay) {
    art_->setAlpha(0);
    make<TweenHelper>(Ref<DisplayObject>(art_), "alpha", 0, 1, 300)->start(delay);
}

void BonusDrawer::open(int prize, int betPerLine, bool fPlaySound, const Callback<void()>& onOpen) {
    if (std::exchange(fOpen_, true)) return;
    prize_ = prize;
    setButtonMode(false);
    setFilters({});
    setTouchable(false);
    art_->setAlpha(1);
    ClipHelper::play(art_.get(), 1, art_->totalFrames(), 1, {art_, [art = art_.get()] { art->stop(); }});
    soundOf("vodedudoopen")->play(this);
    if (prize == kPrizeNone) return;
    static constexpr const char* kSounds[] = {"", "vodedudo125kopen", "vodedudo250kopen", "vodedudo500kopen"};
    if (fPlaySound) soundOf(kSounds[prize])->play(this);
    picture_ = amountWithIcon(double(DrawerDeck::kPays[prize]) * betPerLine, 20);
    SpriteHelper::shrinkToFit(*picture_, 73, 40);
    picture_->setPosition((93 - picture_->width()) / 2, (60 - picture_->height()) / 2);
    addChild(picture_);
    make<TweenHelper>(picture_, "alpha", 0, fPlaySound ? 1 : 0.6, 1000, Easing::cubicIn)->start(0, false, onOpen);
}

void BonusDrawer::payTo(Point at) {
    prize_ = kPrizeNone;
    const Ref<DisplayObject> flying = std::exchange(picture_, nullptr);
    const Point from{x() + flying->x(), y() + flying->y()};
    parent()->addChild(flying);
    make<TweenHelper>(flying, "x", from.x, at.x, 500)->start();
    make<TweenHelper>(flying, "y", from.y, at.y, 500)->start();
    make<TweenHelper>(flying, "alpha", 1, 0, 500, Easing::cubicIn)->start(0, true);
}

// --- the game ---

VodedudoBonusGame::VodedudoBonusGame() {
    addChild(ArtLibrary::create("JJ_Bonus_Headboard"));
    wheel_ = addChild(make<BonusWheel>());
    wheel_->setPosition(kWheelAt.x, kWheelAt.y);
    addChild(ArtLibrary::create("JJ_Bonus_Cabinet"))->setY(190);
    pointer_ = addChild(ArtLibrary::create("JJ_Bonus_Pointer"));
    pointer_->setPosition(kWheelAt.x - 15, 22);
    cabinet_ = addChild(make<Sprite>());
    help_ = addChild(white("", 16));
    panel_ = addChild(make<Sprite>());
    panel_->setTouchable(false);
    spin_ = make<SpriteButtonText>(Kbutton::Positive(), LS("slotmachine.spin"),
                                   Btncontrol::Function(this, &VodedudoBonusGame::spinWheel), 200, 48);
    spin_->setName("spinWheel");
    spin_->setPosition((kWidth - 200) / 2, 330);
    sndSpin_ = soundOf("vodedudospin");
    sndDing_ = soundOf("vodedudoding");
    sndMatch_ = soundOf("vodedudomatch");
}

void VodedudoBonusGame::say(const FString& text, double y) {
    help_->setText(text);
    help_->setPosition((kWidth - help_->width()) / 2, y);
}

void VodedudoBonusGame::update(const Prize& prize) {
    BonusGame::update(prize);
    wheel_->setRotation(BonusWheel::angleOf(Chance::below(BonusWheel::kSegments)));
    wheel_->setVisible(true);
    pointer_->setVisible(true);
    panel_->removeChildren();
    cabinet_->removeChildren();
    drawers_.clear();
    addChild(spin_);
    spin_->setFEnabled(true);
    say(LS("slotmachine.jj.howtoplay.1"), 290);
}

// It stops where the number of drawers can bring the prize. What a charm adds comes at the end.
void VodedudoBonusGame::spinWheel() {
    constexpr int kLeast = DrawerDeck::kPays[1], kTries = 200;
    spin_->setFEnabled(false);
    sndSpin_->play(this);
    int sum = int(std::lround(prize().winnings / prize().betPerLine)) / kLeast * kLeast, stop = 0, tries = 0;
    for (deck_.clear(); deck_.empty() && sum >= 0; ++tries) {
        if (tries == kTries) {
            sum -= kLeast;
            tries = 0;
        }
        stop = Chance::below(BonusWheel::kSegments);
        picks_ = BonusWheel::picksAt(stop);
        deck_ = DrawerDeck::deal(picks_, sum, Chance::series());
    }
    if (deck_.empty()) return animateOut();
    Output::info("Bonus: " + std::to_string(sum * prize().betPerLine) + " Coins " +
                 std::to_string(int(prize().multiplier)) + "x multiplier");
    make<TweenHelper>(wheel_, "rotation", wheel_->rotation() - 7200, BonusWheel::angleOf(stop), 5000, Easing::cubicOut)
        ->start(0, false, {this, &VodedudoBonusGame::showDrawers});
}

void VodedudoBonusGame::showDrawers() {
    sndSpin_->stopAll();
    sndDing_->play(this);
    picked_ = 0;
    running_ = 0;
    spin_->removeFromParent();
    wheel_->setVisible(false);
    pointer_->setVisible(false);
    for (int i = 0; i < DrawerDeck::kDrawers; ++i) {
        auto drawer = cabinet_->addChild(make<BonusDrawer>());
        drawer->setName("drawer" + std::to_string(i));
        drawer->setPosition(106.35 + (4 - i % 5) * kDrawerX, 198.2 + (4 - i / 5) * kDrawerY);
        drawer->listen("click", this, [this, i] { pick(std::size_t(i)); });
        drawer->fadeIn((DrawerDeck::kDrawers - i) * 50);
        drawers_.push_back(drawer);
    }
    say(LS("slotmachine.jj.howtoplay.2"), 164);
    showPanel();
}

// What was won so far, what it will be multiplied by, and how many drawers are left.
void VodedudoBonusGame::showPanel() {
    panel_->removeChildren();
    Layr::List row = {amountWithIcon(running_, 26)};
    if (prize().multiplier > 1) {
        auto times = ArtLibrary::create("QV_Icon_Multiplier");
        row.insert(row.end(), {24, white(std::to_string(int(prize().multiplier)) + "x", 24), 2, times});
    }
    row.insert(row.end(), {24, white(LS("slotmachine.drawers.left", picks_ - picked_).toString(), 24)});
    Layr::listH(Layr::Center, int(kWidth / 2), row, panel_.get());
    for (const Ref<DisplayObject>& thing : panel_->children()) {
        thing->setY(thing->y() + kPanelY + 13 - thing->bounds(panel_.get()).center().y);
    }
}

void VodedudoBonusGame::pick(std::size_t index) {
    if (drawers_[index]->isOpen() || picked_ == picks_) return;
    drawers_[index]->open(
        deck_[std::size_t(picked_++)], prize().betPerLine, true, {this, [this, index] { pair(index); }});
    showPanel();
    if (picked_ == picks_) Delayer::call(3000, {this, &VodedudoBonusGame::openTheRest});
}

void VodedudoBonusGame::pair(std::size_t index) {
    const Ref<BonusDrawer>& drawer = drawers_[index];
    const int prize = drawer->prize();
    for (const Ref<BonusDrawer>& other : drawers_) {
        if (other == drawer || prize == BonusDrawer::kPrizeNone || other->prize() != prize) continue;
        running_ += double(DrawerDeck::kPays[prize]) * this->prize().betPerLine;
        sndMatch_->play(this);
        other->payTo({kWidth / 2 - 60, kPanelY});
        drawer->payTo({kWidth / 2 - 60, kPanelY});
        Delayer::call(500, {this, &VodedudoBonusGame::showPanel});
        return;
    }
}

void VodedudoBonusGame::openTheRest() {
    std::size_t next = std::size_t(picks_);
    for (const Ref<BonusDrawer>& drawer : drawers_) {
        if (!drawer->isOpen()) drawer->open(deck_[next++], prize().betPerLine, false);
    }
    running_ = prize().winnings;
    showPanel();
    Delayer::call(5000, {this, [this] { animateOut(); }});
}

}  // namespace zantalia
