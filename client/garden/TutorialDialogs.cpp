#include "client/garden/TutorialDialogs.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/condo/CondoInfo.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/StringUtils.h"
#include "client/garden/CritterPicture.h"
#include "client/model/Player.h"
#include "client/ui/ButtonUtils.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"

namespace zantalia::garden {

using namespace runtime;

static constexpr double kBoxText = 160;
static constexpr double kLogoScale = 0.85, kLogoY = 8;
static constexpr double kInsetX = 370, kInsetY = 160, kInsetWidth = 365, kInsetHeight = 333, kMiddle = 555;

static Ref<LocaleTextField> wrapped(const FString& text, double width, double size, std::uint32_t color) {
    constexpr double kRoomToGrow = 1.15;
    auto field = make<LocaleTextField>(width);
    field->setDefaultTextFormat(
        TextHelper::setFormat(std::min(TextHelper::legible(size), kRoomToGrow * size), Klocalefont::NORMAL, color));
    field->setMultiline(true);
    field->setWordWrap(true);
    field->setMouseEnabled(false);
    field->setText(text);
    field->setSize(width, field->textHeight() + 5);
    return field;
}

static std::string gardenFile(const std::string& name) {
    return Interface::imagePathOffset() + "i/world/condos/garden1/" + name + ".svg";
}

static void addLogo(Container& dialog) {
    auto logo = dialog.addChild(make<CritterGardenLogo>());
    logo->setScale(kLogoScale);
    logo->setPosition(kMiddle - CritterGardenLogo::kWidth * kLogoScale / 2, kLogoY);
}

// --- the steps ---

TutorialBox::TutorialBox(const FString& text, Tutorial::Style style) : style_(style) {
    setTouchable(false);
    const bool fRight = style == Tutorial::kStyleRight;
    const auto art = addChild(ArtLibrary::create(fRight ? "Tutorial_Dialog_Side" : "Tutorial_Dialog_Bottom"));
    auto words = addChild(wrapped(text, kBoxText, 15, Colors::Ink));
    TextFormat centred;
    centred.align = TextAlign::Center;
    words->setTextFormat(centred);
    words->setPosition(fRight ? 25 : 10, (art->height() - words->height()) / 2 - (fRight ? 0 : 15));
}

void TutorialBox::placeBeside(const DisplayObject& target) {
    const Rect area = target.bounds(parent());
    const double x = style_ == Tutorial::kStyleRight ? area.right() : area.center().x - width() / 2;
    const double y = style_ == Tutorial::kStyleRight ? area.center().y - height() / 2 : area.y - height();
    setPosition(int(std::clamp(x, 0.0, SpriteStage2d::designWidth - width())), int(std::max(0.0, y)));
}

// --- the beginning ---

TutorialWelcome::TutorialWelcome(Tutorial& tutorial)
    : NpcDialogBig(FString(), Tutorial::kGuide, LS("condo.hatch.welcome")), tutorial_(&tutorial) {
    auto inset = addChild(make<Sprite>());
    DrawUtils::fillRoundRect(inset->graphics(), kInsetX, kInsetY, kInsetWidth, kInsetHeight, Colors::Violet, 12);
    addLogo(*this);
    addWords();
    auto start = addChild(make<SpriteButtonText>(
        Kbutton::Clear(), LS("condo.hatch.start"), Btncontrol::Function(this, [this] { onStart(); }), 240));
    start->setTextColor(Colors::Ink);
    start->setPosition(kMiddle - start->width() / 2, 415);
    auto link = addChild(TextHelper::buildDialogText(
        LS("condo.hatch.notagain"), TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::White)));
    link->setPosition(kMiddle - link->width() / 2, 462);
    const auto mark = [link = link.get()](bool fOver) {
        TextFormat format;
        format.bold = format.italic = format.underline = fOver;
        link->setTextFormat(format);
    };
    link->listen("rollOver", this, [mark](Event&) { mark(true); });
    link->listen("rollOut", this, [mark](Event&) { mark(false); });
    link->listen("click", this, [this](Event&) {
        if (tutorial_) tutorial_->stop(true);  // which closes it
    });
}

void TutorialWelcome::addWords() {
    constexpr double kTextX = kInsetX + 16, kBesidePicture = 85, kBetween = 10, kPictureRow = 62;
    double y = kInsetY + 8;
    for (int i = 1; i <= 4; ++i) {
        const bool fPicture = i > 1;
        auto text =
            addChild(wrapped(LS("condo.hatch.intro" + std::to_string(i)), fPicture ? 254 : 320, 15, Colors::White));
        const double height = fPicture ? kPictureRow : text->height();
        text->setPosition(kTextX + (fPicture ? kBesidePicture : 0), y + (height - text->height()) / 2);
        if (fPicture) {
            auto picture = addChild(make<GardenPicture>(gardenFile("tutorial" + std::to_string(i - 1)), 72));
            picture->setPosition(kTextX + 34, y + height / 2);
        }
        y += height + kBetween;
    }
}

void TutorialWelcome::onStart() {
    const Ref<TutorialWelcome> keep(this);
    const Player* owner = CondoInfo::getOwner();
    const int needed = tutorial_ ? tutorial_->neededCoins() : 0;
    if (!owner || owner->money.to64() < needed) {
        inform(LS("condo.hatch.tutorial.coins_title", StringUtils::formatInteger(needed)),
               LS("condo.hatch.tutorial.coins_text"));
        if (tutorial_) tutorial_->stop();
    } else {
        Tutorial::objectiveMet(Tutorial::kObjectiveClick, this);
    }
    close();
}

void TutorialWelcome::onClickClose() {
    const Ref<TutorialWelcome> keep(this);
    if (tutorial_) tutorial_->stop();
    close();
}

// --- the end ---

TutorialComplete::TutorialComplete() : NpcDialogBig(FString(), Tutorial::kGuide, LS("condo.hatch.goodluck")) {
    addLogo(*this);
    auto picture = addChild(make<GardenPicture>(gardenFile("tutorial4"), 260));
    picture->setPosition(kMiddle, 320);
}

}  // namespace zantalia::garden
