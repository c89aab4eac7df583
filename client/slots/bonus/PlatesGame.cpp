#include "client/slots/bonus/PlatesGame.h"

#include <algorithm>
#include <random>

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/StringUtils.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kLidFrame = 4, kOpenFrame = 1, kPlateWidth = 110;

static std::minstd_rand& chanceOfPlates() {
    static std::minstd_rand source(std::random_device{}());
    return source;
}

PlatesGame::PlatesGame() {
    auto scene = addChild(ArtLibrary::create("ZizirUraz_Bonus_Background"));
    const auto place = [&](const char* name) {
        const DisplayObject* box = SpriteHelper::getByName(scene.get(), name);
        return box ? box->bounds(this) : Rect{};
    };
    const auto add = [&](const char* art, const char* where) {
        auto thing = addChild(ArtLibrary::create(art));
        thing->setPosition(place(where).x, place(where).y);
        return thing;
    };
    add("ZizirUraz_Bonus_Sumo", "sumo");
    riceBomb_ = runtime::as<Clip>(add("ZizirUraz_Bonus_RiceBomb", "riceBomb"));
    add("ZizirUraz_Bonus_Wasabee", "wasabee");
    add("ZizirUraz_Bonus_ChopTop", "chopTop");
    addChild(ArtLibrary::create("ZizirUraz_Bonus_Belt"));
    for (const char* color : {"Blue", "Green", "LightBlue", "Orange", "Red", "Yellow"}) {
        const std::size_t index = plates_.size();
        Plate plate{addChild(make<Sprite>()), ArtLibrary::create<Clip>(std::string("ZizirUraz_Bonus_Plate_") + color),
                    TextHelper::buildDialogText(FS("0"), TextHelper::setFormat(24, "FFF_LT65Bold", Colors::White))};
        plate.label->setFilters({Filter::dropShadow(4, 45, 0, 0.75)});
        plate.holder->addChild(plate.plate);
        plate.holder->addChild(plate.label);
        plate.holder->setName("plate" + std::to_string(index + 1));
        plate.holder->setButtonMode(true);
        plate.holder->setMouseChildren(false);
        plate.holder->addEventListener("click", {this, [this, index] { pick(index); }});
        plates_.push_back(plate);
    }
    auto help = TextHelper::buildDialogText(LS("slotmachine.plates.help"),
                                            TextHelper::setFormat(34, "FFF_LT65Bold", Colors::White));
    help->setMultiline(true);
    help->setWordWrap(true);
    TextFormat centred;
    centred.align = TextAlign::Center;
    help->setDefaultTextFormat(centred);
    help->setTextFormat(centred);
    help->setWidth(540);
    addChild(help)->setPosition(78, 440 - help->height() / 2);
    const std::string sounds = "i/qv/world/slotmachine/ziziruraz/sounds/";
    select_ = Ksound::mk(sounds + "selectsushi.mp3");
    music_ = Ksound::mk(sounds + "sushibonusgameloop.mp3", 0.5);
}

void PlatesGame::update(const Prize& prize) {
    BonusGame::update(prize);
    setAlpha(1);
    fPicked_ = false;
    std::ranges::shuffle(decoys_, chanceOfPlates());
    for (std::size_t i = 0; i < plates_.size(); ++i) {
        const Plate& plate = plates_[i];
        plate.holder->setScale(1);
        plate.holder->setAlpha(1);
        plate.holder->setPosition(3 + double(i) * kWidth / 6, 232);
        plate.plate->gotoAndStop(kLidFrame);
        plate.label->setVisible(false);
    }
}

void PlatesGame::animateIn() {
    BonusGame::animateIn();
    static const char* const kMoods[] = {"lip", "sad", "snot", "rage", "sweat", "scratch"};
    riceBomb_->gotoAndPlay(kMoods[chanceOfPlates()() % std::size(kMoods)]);
    music_->playWithLoop(this, 1000);
}

void PlatesGame::reveal(const Plate& plate, double amount) const {
    plate.plate->gotoAndStop(kOpenFrame);
    plate.label->setText(FS(StringUtils::formatInteger(amount)));
    plate.label->setVisible(true);
    plate.label->setX((kPlateWidth - plate.label->width()) / 2);
    make<TweenHelper>(plate.label, "y", 40, 8, 1000)->start();
    make<TweenHelper>(plate.label, "alpha", 0, 1, 1000)->start();
}

void PlatesGame::pick(std::size_t index) {
    if (std::exchange(fPicked_, true)) return;
    select_->play(this);
    for (std::size_t i = 0; i < plates_.size(); ++i) {
        if (i != index) reveal(plates_[i], decoys_[i] * prize().betPerLine * prize().multiplier);
    }
    Delayer::call(2500, {this, [this, index] {
                             for (std::size_t i = 0; i < plates_.size(); ++i) {
                                 if (i == index) continue;
                                 make<TweenHelper>(plates_[i].holder, "alpha", 1, 0, 1000)->start();
                             }
                             const Ref<Sprite>& plate = plates_[index].holder;
                             make<TweenHelper>(plate, "scaleX", 1, 2, 1000)->start();
                             make<TweenHelper>(plate, "scaleY", 1, 2, 1000)->start();
                             make<TweenHelper>(plate, "y", 232, 180, 1000)->start();
                             make<TweenHelper>(plate, "x", plate->x(), (kWidth - 2 * kPlateWidth) / 2, 1000)->start();
                         }});
    Delayer::call(4000, {this, [this, index] { reveal(plates_[index], prize().winnings * prize().multiplier); }});
    Delayer::call(7500, {this, [this] {
                             make<TweenHelper>(Ref<DisplayObject>(this), "alpha", 1, 0, 250)->start();
                             Delayer::call(260, {this, [this] { animateOut(); }});
                         }});
}

void PlatesGame::animateOut() {
    music_->stopAll();
    BonusGame::animateOut();
}

}  // namespace zantalia
