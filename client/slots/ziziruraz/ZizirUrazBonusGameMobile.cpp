#include "client/slots/ziziruraz/ZizirUrazBonusGameMobile.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/Delayer.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/slots/BigMoney.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "runtime/Chance.h"

namespace zantalia {

using namespace runtime;

static constexpr double kPlatesAt = 232, kPickedAt = 180;

static void tween(const Ref<Sprite>& sprite, const char* property, double from, double to, double dtick = 1000) {
    make<TweenHelper>(sprite, property, from, to, dtick)->start();
}

// --- a plate ---

SushiPlate::SushiPlate(const std::string& color)
    : plate_(ArtLibrary::create<Clip>("ZizirUraz_Bonus_Plate_" + color)), label_(make<Sprite>()) {
    addChild(plate_);
    addChild(label_);
    setButtonMode(true);
    setMouseChildren(false);
}

double SushiPlate::plateWidth() { return ArtLibrary::size("ZizirUraz_Bonus_Plate_Grey").x; }

void SushiPlate::setLabel(double amount) {
    label_->removeChildren();
    auto text = TextHelper::buildDialogText(
        FS(StringUtils::formatInteger(amount)), TextHelper::setFormat(22, Klocalefont::BOLD, Colors::White));
    text->setFilters({Filter::dropShadow(4, 45, 0, 0.75)});
    const Ref<DisplayObject> icon = makeWinIcon(26);
    Layr::listH(Layr::Left, 0, {icon, 3, text}, label_.get());
    Layr::alignY(Layr::Center, 15, {icon, text});
    label_->setX((plateWidth() - label_->width()) / 2);
    label_->setVisible(false);
}

void SushiPlate::animateWinnings(double endsAt) {
    setState(StateRegular);
    label_->setVisible(true);
    tween(label_, "y", 40, endsAt);
    tween(label_, "alpha", 0, 1);
}

// --- the game ---

ZizirUrazBonusGameMobile::ZizirUrazBonusGameMobile() {
    buildScene();
    for (const char* color : {"Blue", "Green", "LightBlue", "Orange", "Red", "Yellow"}) {
        const std::size_t index = plates_.size();
        auto plate = addChild(make<SushiPlate>(color));
        plate->setName("plate" + std::to_string(index + 1));
        plate->listen("click", this, [this, index] { pick(index); });
        plates_.push_back(plate);
    }
    help_ = addChild(TextHelper::buildCenteredLabel(
        TextHelper::setFormat(34, Klocalefont::BOLD, Colors::White), LS("slotmachine.plates.help"), 400));
    help_->setPosition((kWidth - 400) / 2, 440 - help_->height() / 2);
    const std::string sounds = "i/qv/world/slotmachine/ziziruraz/sounds/";
    select_ = Ksound::mk(sounds + "selectsushi.mp3");
    music_ = Ksound::mk(sounds + "sushibonusgameloop.mp3", 0.5);
}

// Where things stand, hidden boxes of the drawing say.
void ZizirUrazBonusGameMobile::buildScene() {
    auto scene = addChild(ArtLibrary::create("ZizirUraz_Bonus_Background"));
    const auto add = [&](const char* art, const char* where) {
        auto thing = addChild(ArtLibrary::create(art));
        if (const DisplayObject* box = SpriteHelper::getByName(scene.get(), where)) {
            const Rect at = box->bounds(this);
            thing->setPosition(at.x, at.y);
        }
        return thing;
    };
    add("ZizirUraz_Bonus_Sumo", "sumo");
    riceBomb_ = as<Clip>(add("ZizirUraz_Bonus_RiceBomb", "riceBomb"));
    add("ZizirUraz_Bonus_Wasabee", "wasabee");
    add("ZizirUraz_Bonus_ChopTop", "chopTop");
    addChild(ArtLibrary::create("ZizirUraz_Bonus_Belt"));
}

void ZizirUrazBonusGameMobile::update(const Prize& prize) {
    BonusGame::update(prize);
    setAlpha(1);
    fPicked_ = false;
    help_->setVisible(true);
    for (std::size_t i = 0; i < decoys_.size(); ++i) std::swap(decoys_[i], decoys_[std::size_t(Chance::below(6))]);
    for (std::size_t i = 0; i < plates_.size(); ++i) {
        SushiPlate& plate = *plates_[i];
        plate.setScale(1);
        plate.setAlpha(1);
        plate.setPosition(3 + double(i) * kWidth / 6, kPlatesAt);
        plate.setState(SushiPlate::StateOnBeltWithLid);
        plate.setLabel(decoys_[i] * prize.betPerLine * prize.multiplier);
    }
}

void ZizirUrazBonusGameMobile::animateIn() {
    BonusGame::animateIn();
    static constexpr const char* kMoods[] = {"lip", "sad", "snot", "rage", "sweat", "scratch"};
    riceBomb_->gotoAndPlay(Chance::oneOf(kMoods));
    music_->playWithLoop(this, 1000);
}

void ZizirUrazBonusGameMobile::pick(std::size_t index) {
    if (std::exchange(fPicked_, true)) return;
    help_->setVisible(false);
    plates_[index]->setLabel(prize().winnings * prize().multiplier);
    select_->play(this);
    for (const Ref<SushiPlate>& plate : plates_) {
        if (plate != plates_[index]) plate->animateWinnings();
    }
    Delayer::call(3000, {this, [this, index] { finale(index); }});
}

void ZizirUrazBonusGameMobile::finale(std::size_t index) {
    const Ref<SushiPlate> picked = plates_[index];
    for (const Ref<SushiPlate>& plate : plates_) {
        if (plate != picked) tween(plate, "alpha", 1, 0);
    }
    tween(picked, "scaleX", 1, 2);
    tween(picked, "scaleY", 1, 2);
    tween(picked, "x", picked->x(), (kWidth - 2 * SushiPlate::plateWidth()) / 2);
    tween(picked, "y", kPlatesAt, kPickedAt);
    constexpr double kBelowShelf = 24;
    Delayer::call(2000, {picked, [picked = picked.get()] { picked->animateWinnings(kBelowShelf); }});
    Delayer::call(5000, {this, [this] {
                             make<TweenHelper>(Ref<DisplayObject>(this), "alpha", 1, 0, 250)
                                 ->start(0, false, {this, [this] { animateOut(); }});
                         }});
}

void ZizirUrazBonusGameMobile::animateOut() {
    music_->stopAll();
    BonusGame::animateOut();
}

}  // namespace zantalia
