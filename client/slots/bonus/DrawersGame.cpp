#include "client/slots/bonus/DrawersGame.h"

#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/StringUtils.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/slots/bonus/DrawerDeck.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kFewestPicks = 10, kNumbers = 6;
static constexpr double kWheelX = 347.5, kWheelY = 190, kDrawerX = 97.45, kDrawerY = 63.35;

static TextFormat drawerText(double size) {
    return TextHelper::setFormat(size, "FFF_LT65Bold", Colors::White);
}

DrawersGame::DrawersGame() : chance_(std::random_device{}()) {
    addChild(ArtLibrary::create("JJ_Bonus_Headboard"));
    wheel_ = addChild(make<Sprite>());
    wheel_->addChild(ArtLibrary::create("JJ_Bonus_Wheel"));
    for (int ray = 0; ray < 18; ++ray) {
        auto holder = wheel_->addChild(make<Sprite>());
        auto label = TextHelper::buildDialogText(FS(std::to_string(kFewestPicks + ray % kNumbers)),
                                                 TextHelper::setFormat(20, "FFF_LT65Bold", Colors::Black), {}, 0.6);
        holder->addChild(label)->setPosition(-label->width() / 2, -126);
        holder->setRotation(10 + 20 * ray);
    }
    wheel_->setPosition(kWheelX, kWheelY);
    addChild(ArtLibrary::create("JJ_Bonus_Cabinet"))->setY(190);
    pointer_ = addChild(ArtLibrary::create("JJ_Bonus_Pointer"));
    pointer_->setPosition(kWheelX - 15, 22);
    cabinet_ = addChild(make<Sprite>());
    help_ = addChild(TextHelper::buildDialogText(FS(""), drawerText(18)));
    panel_ = addChild(TextHelper::buildDialogText(FS(""), drawerText(26)));
    spin_ = addChild(make<SpriteButtonText>(Kbutton::Positive(), LS("slotmachine.spin"),
                                            Btncontrol::Function(this, &DrawersGame::spinWheel), 200, 48));
    spin_->setName("spinWheel");
    spin_->setPosition((kWidth - 200) / 2, 320);
    const std::string sounds = "i/qv/world/slotmachine/vodedudo/sounds/";
    sndSpin_ = Ksound::mk(sounds + "vodedudospin.mp3");
    sndDing_ = Ksound::mk(sounds + "vodedudoding.mp3");
    sndMatch_ = Ksound::mk(sounds + "vodedudomatch.mp3");
    sndOpen_ = Ksound::mk(sounds + "vodedudoopen.mp3");
}

void DrawersGame::say(const FString& text) {
    help_->setText(text);
    help_->setPosition((kWidth - help_->width()) / 2, wheel_->visible() ? 270 : 160);
}

void DrawersGame::update(const Prize& prize) {
    BonusGame::update(prize);
    wheel_->setRotation(20 * int(chance_() % 18) + 10);
    wheel_->setVisible(true);
    pointer_->setVisible(true);
    panel_->setVisible(false);
    cabinet_->removeChildren();
    drawers_.clear();
    addChild(spin_);
    spin_->setFEnabled(true);
    say(LS("slotmachine.jj.howtoplay.1"));
}

// It stops where the number of drawers can bring the prize.
void DrawersGame::spinWheel() {
    spin_->setFEnabled(false);
    sndSpin_->play(this);
    const int sum = int(std::lround(prize().winnings / prize().betPerLine));
    int stop = 0;
    for (int tries = 0; tries < 200; ++tries) {
        stop = int(chance_() % 18);
        picks_ = kFewestPicks + kNumbers - 1 - stop % kNumbers;
        deck_ = DrawerDeck::deal(picks_, sum, chance_);
        if (!deck_.empty()) break;
    }
    if (deck_.empty()) return animateOut();
    const double from = wheel_->rotation();
    make<TweenHelper>(wheel_, "rotation", from - 7200, 20 * stop + 10, 4000, Easing::cubicOut)
        ->start(0, false, {this, &DrawersGame::showDrawers});
}

void DrawersGame::showDrawers() {
    sndSpin_->stopAll();
    sndDing_->play(this);
    picked_ = 0;
    running_ = 0;
    spin_->removeFromParent();
    wheel_->setVisible(false);
    pointer_->setVisible(false);
    for (int i = 0; i < DrawerDeck::kDrawers; ++i) {
        Drawer drawer{cabinet_->addChild(make<Sprite>()), ArtLibrary::create<Clip>("JJ_Bonus_Drawer"),
                      TextHelper::buildDialogText(FS(""), drawerText(20))};
        drawer.front->gotoAndStop(1);
        drawer.holder->addChild(drawer.front);
        drawer.holder->addChild(drawer.label);
        drawer.holder->setName("drawer" + std::to_string(i));
        drawer.holder->setButtonMode(true);
        drawer.holder->setMouseChildren(false);
        drawer.holder->setPosition(106.35 + (4 - i % 5) * kDrawerX, 190 + (4 - i / 5) * kDrawerY);
        drawer.holder->addEventListener("click", {this, [this, i] { pick(std::size_t(i)); }});
        make<TweenHelper>(drawer.holder, "alpha", 0, 1, 300)->start((25 - i) * 30);
        drawers_.push_back(drawer);
    }
    say(LS("slotmachine.jj.howtoplay.2"));
    panel_->setVisible(true);
    showPanel();
}

void DrawersGame::showPanel() {
    std::string text = StringUtils::formatInteger(running_);
    if (prize().multiplier > 1) text += "  x" + std::to_string(int(prize().multiplier));
    panel_->setText(LS("slotmachine.drawers.panel", text, picks_ - picked_));
    panel_->setPosition((kWidth - panel_->width()) / 2, 100);
}

void DrawersGame::pick(std::size_t index) {
    Drawer& drawer = drawers_[index];
    if (drawer.fOpen || picked_ == picks_) return;
    open(drawer, true);
    showPanel();
    if (picked_ < picks_) return;
    Delayer::call(2500, {this, [this] {
                             for (Drawer& other : drawers_) {
                                 if (!other.fOpen) open(other, false);
                             }
                             Delayer::call(3500, {this, [this] { animateOut(); }});
                         }});
}

void DrawersGame::open(Drawer& drawer, bool fPicked) {
    drawer.fOpen = true;
    drawer.holder->setButtonMode(false);
    const int kind = deck_[std::size_t(picked_++)];
    ClipHelper::play(drawer.front.get(), 1, drawer.front->totalFrames(), 1,
                     {drawer.front, [front = drawer.front.get()] { front->stop(); }});
    sndOpen_->play(this);
    if (kind == 0) return;
    drawer.label->setText(FS(StringUtils::formatInteger(DrawerDeck::kPays[kind] * prize().betPerLine)));
    drawer.label->setPosition((93 - drawer.label->width()) / 2, (60 - drawer.label->height()) / 2);
    make<TweenHelper>(drawer.label, "alpha", 0, fPicked ? 1 : 0.5, 500)->start();
    if (!fPicked) return;
    for (Drawer& other : drawers_) {
        if (&other == &drawer || other.kind != kind) continue;
        running_ += DrawerDeck::kPays[kind] * prize().betPerLine;
        match(other);
        match(drawer);
        other.kind = 0;
        return sndMatch_->play(this), void();
    }
    drawer.kind = kind;
}

void DrawersGame::match(Drawer& drawer) {
    drawer.label->setTextColor(Colors::Gold);
}

}  // namespace zantalia
