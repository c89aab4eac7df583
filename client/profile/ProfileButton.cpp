#include "client/profile/ProfileButton.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/Klocalefont.h"
#include "client/profile/ProfileSettings.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/ToolTip.h"
#include "client/ui/TouchButtonHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kIconCenter = 16, kLabelLeft = 32;

// The button is high enough there for an icon above its word, and a row has room for more words.
static bool fUpright() { return TextHelper::isOnPhone(); }

ProfileButton::ProfileButton(const char* icon, const FString& label, Function onClick, double iconScale)
    : tab_(addChild(ArtLibrary::create("MC_prof_btn_actiontab"))),
      icon_(addChild(make<Sprite>())),
      label_(
          addChild(TextHelper::buildDialogText(label, TextHelper::setFormat(13, Klocalefont::BOLD, Colors::Cream)))) {
    setButtonMode(true);
    setMouseChildren(false);
    const Ref<DisplayObject> drawing = icon_->addChild(ArtLibrary::create(icon));
    drawing->setScale(iconScale * 0.8);
    SpriteHelper::centerUsingImageBounds(*drawing, 0, 0);
    zoom_ = make<TweenerZoom>(drawing, Ref<DisplayObject>(this), 1.3);
    tab_->setHeight(ProfileSettings::buttonHeight());
    TouchButtonHelper::addClickAndHighlight(this, std::move(onClick));
    listen("rollOver", this, &ProfileButton::showTip);
    layout();
}

void ProfileButton::layout() {
    const int height = ProfileSettings::buttonHeight(), middle = height / 2;
    const bool fBelow = fUpright() && label_->visible();
    const double centre = fBelow ? width() / 2 : kIconCenter;
    icon_->setPosition(centre, fBelow ? (height - label_->height()) / 2 + 2 : middle);
    label_->setPosition(fBelow ? centre - label_->width() / 2 : kLabelLeft,
                        fBelow ? height - label_->height() : middle - label_->height() / 2);
    tab_->setWidth(width());
}

double ProfileButton::width() const {
    constexpr int kBeside = 12;
    if (!label_->visible()) return ProfileSettings::kIconButtonWidth;
    if (fUpright()) return std::max<double>(ProfileSettings::kIconButtonWidth, label_->width()) + kBeside;
    return ProfileSettings::kIconButtonWidth + label_->width() + 8;
}
double ProfileButton::height() const { return ProfileSettings::buttonHeight(); }

// Says what the icon means where the words had no room.
void ProfileButton::showTip() {
    if (label_->visible()) return;
    if (!tip_) tip_ = make<ToolTip>(stage2d());
    const Rect at = tab_->bounds(stage2d());
    tip_->show(this, at.x + at.width / 2, at.y, FS(label_->text()), ToolTip::kAlignBotCenter);
}

void ProfileButton::hideLabel(bool fHide) {
    label_->setVisible(!fHide);
    layout();
}

}  // namespace zantalia
