#include "client/rooms/addons/SideshowSelect.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/diag/Output.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clip.h"
#include "runtime/Meant.h"
#include "runtime/StateButton.h"
#include "runtime/TextField.h"

namespace zantalia {

static constexpr int kCategories = 5;

void SideshowSelect::onStart() {
    if (sign_) return;
    sign_ = addChild(ArtLibrary::create("Goto_Dif_Theater"));
    setMeant(*sign_, runtime::Meant::Away);  // the room brings it along as one walks there
    const bool fInside = world().getRoomXML()["name"].find("SideShow") != std::string::npos;
    setText(sign_.get(), "text1", Klocalefont::BOLD, 16, LS(fInside ? "sideshow.gotodif" : "sideshow.entera"));
    setText(sign_.get(), "text2", Klocalefont::BOLD, 30, LS("sideshow.theater"));
    for (int number = 1; number <= kCategories; ++number) prepareButton(number);
    if (!fInside) return;
    animate(false);
    listen("rollOver", this, [this] { animate(true); });
    listen("rollOut", this, [this] { animate(false); });
}

void SideshowSelect::setText(DisplayObject* art, const std::string& name, const char* font, double size,
                             const FString& text) {
    auto* field = SpriteHelper::getByName<runtime::TextField>(art, name);
    if (!field) return;
    runtime::TextFormat format = field->defaultTextFormat();
    format.font = font;
    format.size = TextHelper::legible(size);
    field->setDefaultTextFormat(format);
    field->setTouchable(false);
    field->setText(text.toString());
}

void SideshowSelect::prepareButton(int number) {
    auto* button = SpriteHelper::getByName<runtime::StateButton>(sign_.get(), "Button" + std::to_string(number));
    if (!button) return;
    for (const Ref<DisplayObject>& look : {button->upState(), button->overState(), button->downState()}) {
        setText(look.get(), "buttonText", Klocalefont::NORMAL, 15, LS("sideshow.category" + std::to_string(number)));
    }
    button->listen("click", this, [this, number] { choose(number); });
}

void SideshowSelect::choose(int number) {
    const std::string category = world().getString("sideshow.select" + std::to_string(number));
    Output::trace("To the theatre of " + category);
    RoomDetails details;
    details.add({Tag::kTagCategory, Types::STRING, category});
    world().gotoPlace("sideshow", &details);
}

void SideshowSelect::animate(bool fMoves) {
    SpriteHelper::visitAllChildren(sign_.get(), [fMoves](DisplayObject* part) {
        auto* clip = dynamic_cast<runtime::Clip*>(part);
        if (clip && clip->totalFrames() > 1) fMoves ? clip->play() : clip->stop();
    });
}

static const Components::Entry<SideshowSelect> kSideshowSelectModule("sideshow_select");

}  // namespace zantalia
