/*
 * Builds a strip of picture buttons from the room's CharacterAnimations, one for each Animation
 * entry, and widens the background as it goes. A click hands the entry's name to the callback that
 * the owner passed in; no dive is started here. All buttons share one tooltip, which takes its
 * text from the entry of the button under the mouse.
 */
#include "client/roomgames/beach/DiveSelectionUI.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/Klocalefont.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using runtime::make;

MovesButton::MovesButton(const std::string& animation, const std::string& icon) {
    setName(animation);
    addChild(ArtLibrary::create("Move_BTN"));
    const auto picture = addChild(ArtLibrary::create(icon));
    picture->setPosition(4, 4);
    setMouseChildren(false);
    setButtonMode(true);
}

DiveSelectionUI::DiveSelectionUI(const runtime::Xml& room, const Chosen& onChosen) {
    constexpr double kFirst = 16, kApart = 40, kY = 28, kHeight = 70;
    const auto background = addChild(ArtLibrary::create("DanceOff_BG"));
    background->setHeight(kHeight);
    const auto caption = TextHelper::addDialogText(
        *this, LS("beach.choosedive"), 5, 4, {.font = Klocalefont::NORMAL, .size = 13, .color = Colors::White});
    caption->setTouchable(false);
    tooltip_ = make<ToolTip>(stage2d(), 100);
    double x = kFirst;
    for (const runtime::Xml& dive : room.child("CharacterAnimations").children("Animation")) {
        const std::string animation = dive["name"], title = dive["display_name"];
        const auto button = addChild(make<MovesButton>(animation, dive["icon"]));
        button->setPosition(x, kY);
        button->listen("click", this, [onChosen, animation] { onChosen(animation); });
        button->listen("rollOver", this, [this, title, button = button.get()] {
            const runtime::Point at = SpriteStage2d::mapCoordToGlobal(button, {10, -5});
            tooltip_->show(button, at.x, at.y, LS(title), ToolTip::kAlignTopCenter);
        });
        x += kApart;
        // The width follows the next free x: one button gives 16 + 40 + 4 = 60, two give 100.
        // Without entries the artwork keeps its own width.
        background->setWidth(x + 4);
    }
}

}  // namespace zantalia
