#include "client/prizes/SelectDialog.h"

#include <algorithm>
#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/assets/ImageLoadHelper.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/model/PrizeMessages.h"
#include "client/prizes/PrizeDispenser.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

// Larger on phones, as far as there is room: at least 9 pixels there.
static double sizeHere(double size) {
    constexpr double kLeast = 15.4;
    return std::min(TextHelper::legible(size), std::max(1.14 * size, kLeast));
}

static TextFormat bold(double size, std::uint32_t color = Colors::Cream) {
    return {.font = Klocalefont::BOLD, .size = sizeHere(size), .color = color};
}

// --- the jackpot of today ---

static constexpr double kAmountWidth = 97, kIcon = 25, kFlash = 4000;

JackpotCurrent::JackpotCurrent(Callback<void()> onUpsell)
    : onUpsell_(std::move(onUpsell)), icon_(make<Sprite>()), amount_(make<LocaleTextField>()) {
    TextFormat format = bold(30, Colors::Gold);
    format.align = TextAlign::Right;
    amount_->setDefaultTextFormat(format);
    amount_->setSize(kAmountWidth, 40);
    amount_->setTouchable(false);
    amount_->setY(-6);  // in the middle of its plate
    addChild(amount_);
    addChild(icon_);
}

void JackpotCurrent::update() {
    const auto& [last, resident, tourist] = Jackpots::known();
    if (!tourist || !resident) return;
    if (fResident_) {
        setCurrentJackpot(resident->waiting, "Gem");
        if (residentLine_) residentLine_->removeFromParent();
    } else {
        setCurrentJackpot(tourist->waiting, "Coin_Big");
        setResidentJackpot(resident->waiting);
    }
}

void JackpotCurrent::setResidentMode(bool fResident) {
    if (std::exchange(fResident_, fResident) != fResident) update();
}

void JackpotCurrent::setCurrentJackpot(int amount, const char* icon) {
    amount_->setText(FS(StringUtils::formatInteger(amount)));
    icon_->removeChildren();
    auto picture = icon_->addChild(ArtLibrary::create(icon));
    SpriteHelper::scaleToFit(*picture, kIcon, kIcon);
    SpriteHelper::centerUsingImageBounds(*picture, int(kIcon / 2), 0);
    icon_->setPosition(kAmountWidth + 2, 15);
}

void JackpotCurrent::setResidentJackpot(int amount) {
    if (!residentLine_) {
        residentLine_ = make<Sprite>();
        auto words = make<LocaleTextField>();
        words->setDefaultTextFormat(bold(11));
        words->setAutoSize(TextField::AutoSize::Left);
        words->setHtmlText(LS("prizewheel.jackpot.resident"));
        words->setButtonMode(true);
        words->listen("link", this, [this] { onUpsell_(); });
        residentLine_->addChild(words);
        // Above the button, and on phones so far that a finger means one of them.
        residentLine_->setY((TextHelper::isOnPhone() ? 122 : 131) - words->height());
        auto gem = residentLine_->addChild(ArtLibrary::create("Gem"));
        gem->setScale(0.3);
        SpriteHelper::centerUsingImageBounds(
            *gem, int(words->width() + gem->width() / 2 + 1), int(words->height() / 2));
        gems_ = TextHelper::buildDialogText(FS(""), bold(11));
        gems_->setName("gems");
        gems_->setX(words->width() + gem->width() + 2);
        residentLine_->addChild(gems_);
    }
    gems_->setText(FS("x " + StringUtils::formatInteger(amount)));
    residentLine_->setX(66 - residentLine_->width() / 2);  // in the middle of its column
    addChild(residentLine_);
}

void JackpotCurrent::showAlpha(double alpha) {
    icon_->setAlpha(alpha);
    amount_->setAlpha(alpha);
}

void JackpotCurrent::flashJackpot() {
    flash_ = make<ValueTween>(
        ValueTween::Function(this, [this](double value) { showAlpha(0.4 + 0.6 * std::abs(1 - std::fmod(value, 2))); }),
        ValueTween::Function(this, [this](double) { showAlpha(1); }), 0, 10, kFlash);
}

// --- the latest winner ---

static constexpr double kPlateWidth = 160, kPlateHeight = 58, kPicture = 36;

JackpotWinner::JackpotWinner() : picture_(make<Sprite>()), winner_(make<LocaleTextField>()) {
    setTouchable(false);
    DrawUtils::fillRoundRect(graphics(), 0, 0, kPlateWidth, kPlateHeight, Colors::Black, 8, 0.2);
    addChild(
        TextHelper::buildCenteredLabel(bold(13, Colors::White), LS("prizewheel.jackpot.latestwinner"), kPlateWidth));
    picture_->setPosition(4, 20);
    const bool fPhone = TextHelper::isOnPhone();  // his words need the room of his face there
    if (!fPhone) addChild(picture_);
    TextFormat format = bold(11);
    if (fPhone) format.align = TextAlign::Center;
    winner_->setDefaultTextFormat(format);
    winner_->setMultiline(true);
    winner_->setWordWrap(true);
    winner_->setSize(fPhone ? kPlateWidth : 120, fPhone ? 42 : 36);
    winner_->setPosition(fPhone ? 0 : 42, fPhone ? 17 : 20);
    addChild(winner_);
    update();
}

void JackpotWinner::update() {
    const std::optional<Jackpot>& last = Jackpots::known().last;
    if (!last) return;
    const std::string &name = last->winnerName, url = last->getWinnerThumbnailURL();
    if (std::exchange(shown_, name) != name) {
        picture_->removeChildren();
        if (!url.empty()) picture_->addChild(make<SpriteLoader>(int(kPicture), int(kPicture), url));
    }
    winner_->setText(
        FS(name + "\n" +
           LS(last->isGems() ? "prize.gems" : "prize.coins", StringUtils::formatInteger(last->won)).toString()));
}

// --- the screen ---

static constexpr double kButtonsLeft = 33, kButtonsApart = 204, kButtonsTop = 356, kMachinePlays = 2000;
static constexpr int kButtonWidth = 150;

SelectDialog::SelectDialog(Go onGo, Callback<void()> onUpsell)
    : onGo_(std::move(onGo)),
      art_(ArtLibrary::create<Container>("Choose_Mechanism_Dialog")),
      machine_(SpriteHelper::getByName<Clip>(art_.get(), "jackpotMachine")),
      current_(make<JackpotCurrent>(std::move(onUpsell))),
      winner_(make<JackpotWinner>()) {
    const Point size = ArtLibrary::size("Choose_Mechanism_Dialog");
    art_->setPosition((PrizeDispenser::kFrameWidth - size.x) / 2, (PrizeDispenser::kFrameHeight - size.y) / 2);
    addChild(art_);
    setTexts();
    double x = art_->x() + kButtonsLeft;
    for (const char* choice : kPrizeMechanisms) {
        auto go = [this, choice] { onGo_(choice); };
        auto button = make<SpriteButtonText>(
            Kbutton::Standard(), LS("prizewheel.go"), Btncontrol::Function(this, go), kButtonWidth);
        button->setName(choice);
        button->setPosition(x, art_->y() + kButtonsTop);
        x += kButtonsApart;
        jackpot_ = addChild(button);
    }
    stopMachine(true);
    winner_->setPosition(436, 398);
    addChild(winner_);
    current_->setPosition(450, 222);
    addChild(current_);
    enableJackpotTry(true);
    listen("removedFromStage", this, [this](Event& event) {
        if (event.target() == this) stopMachine(true);
    });
}

void SelectDialog::setTexts() {
    const std::pair<const char*, FString> texts[] = {
        {"choose", LS("prizewheel.select")},
        {"wheel_description", LS("prizewheel.wheel.description", PrizeDispenser::tokens(kTokensForSpin))},
        {"bubbler_description", LS("prizewheel.bubbler.description")},
        {"use1vesk", LS("prizewheel.jackpot.use1vesk", PrizeDispenser::tokens(Jackpot::kTokensForTry))},
        {"jackpot_subtitle", LS("prizewheel.jackpot.description")}};
    for (const auto& [name, words] : texts) {
        auto text = LocaleTextField::replaceTextField(SpriteHelper::getByName<TextField>(art_.get(), name), words);
        const double more = TextHelper::isOnPhone() ? 8 : 0;  // its larger letters take the whole column
        text->setX(text->x() - more);
        text->setWidth(text->width() + 2 * more);
        text->setTextFormat({.size = sizeHere(text->textFormat().size.value_or(0))});
    }
    if (LString::locale() == "en") return;  // the titles are drawn
    const std::pair<const char*, const char*> titles[] = {
        {"title_PrizeWheel", "prizewheel.prizewheel"},
        {"title_TheBubbler", "prizewheel.bubbler"},
        {"title_Jackpot", "prizewheel.jackpot"}};
    for (const auto& [name, key] : titles) {
        DisplayObject* drawn = SpriteHelper::getByName(art_.get(), name);
        if (!drawn) continue;
        const Rect place = drawn->bounds(art_.get());
        auto title = TextHelper::buildDialogText(LS(key), bold(24, Colors::White));
        TextHelper::scaleToSize(*title, 160);
        title->setPosition(place.center().x - title->width() / 2, place.center().y - title->height() / 2);
        art_->addChild(title);
        drawn->removeFromParent();
    }
}

void SelectDialog::stopMachine(bool fAll) {
    if (!fAll) return machine_->gotoAndStop(1);
    SpriteHelper::visitAllChildren(machine_, [](DisplayObject* part) {
        if (auto* clip = dynamic_cast<Clip*>(part)) clip->gotoAndStop(1);
    });
}

void SelectDialog::playJackpotAnimation() {
    SpriteHelper::visitAllChildren(machine_, [](DisplayObject* part) {
        if (auto* clip = dynamic_cast<Clip*>(part)) clip->play();
    });
    Delayer::call(kMachinePlays, {this, [this] { stopMachine(false); }});
    jackpot_->setTouchable(false);
    current_->flashJackpot();
}

void SelectDialog::update() {
    winner_->update();
    current_->update();
}

void SelectDialog::enableJackpotTry(bool fEnable) {
    jackpot_->setTouchable(fEnable);
    jackpot_->setAlpha(fEnable ? 1 : 0.6);
    jackpot_->setLabel(LS(fEnable ? "prizewheel.jackpot.button1" : "prizewheel.jackpot.button2"));
}

}  // namespace zantalia
