#include "client/profile/ProfileButton.h"

#include "client/assets/ArtLibrary.h"
#include "client/profile/ProfileSettings.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteStage2d.h"
#include "client/ui/ToolTip.h"
#include "client/ui/TouchButtonHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kIconCenter = 16, kLabelLeft = 32;

ProfileButton::ProfileButton(const char* icon, const FString& label, Function onClick, double iconScale)
    : tab_(addChild(ArtLibrary::create("MC_prof_btn_actiontab"))),
      icon_(addChild(ArtLibrary::create(icon))),
      label_(addChild(TextHelper::buildDialogText(label, TextHelper::setFormat(13, "FFF_LT65Bold", Colors::Cream)))) {
    setButtonMode(true);
    setMouseChildren(false);
    icon_->setScale(iconScale * 0.8);
    SpriteHelper::centerUsingImageBounds(*icon_, kIconCenter, ProfileSettings::kIconButtonHeight / 2);
    zoom_ = make<TweenerZoom>(icon_, Ref<DisplayObject>(this), 1.3);
    tab_->setHeight(ProfileSettings::kIconButtonHeight);
    TouchButtonHelper::addClickAndHighlight(this, std::move(onClick));
    listen("rollOver", this, &ProfileButton::showTip);
    layout();
}

void ProfileButton::layout() {
    constexpr int middle = ProfileSettings::kIconButtonHeight / 2;
    label_->setPosition(kLabelLeft, middle - label_->height() / 2);
    tab_->setWidth(width());
}

double ProfileButton::width() const {
    return ProfileSettings::kIconButtonWidth + (label_->visible() ? label_->width() + 8 : 0);
}
double ProfileButton::height() const {
    return ProfileSettings::kIconButtonHeight;
}

void ProfileButton::setText(const FString& label) {
    label_->setText(label);
    layout();
}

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
