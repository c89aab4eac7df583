#include "client/party/wizard/SpritePartyTextbox.h"

#include <algorithm>

#include "client/core/helpers/SpriteStage2d.h"
#include "client/party/wizard/SpritePanelBase.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

SpritePartyTextbox::SpritePartyTextbox(const FString& label, int width, int cchMax, int height)
    : label_(addChild(TextHelper::buildDialogText(
          label, TextHelper::setFormat(14, Klocalefont::BOLD, SpritePanelBase::colorText())))) {
    constexpr int kLine = 26, kBoxTop = 22;
    const bool fSeveral = height > 0;
    field_ = addChild(DialogBase2::buildTextEntry(width, fSeveral ? height : kLine, fSeveral, fSeveral, std::nullopt,
                                                  TextHelper::setFormat(15, Klocalefont::NORMAL, Colors::Ink)));
    field_->setMaxChars(cchMax);
    field_->setY(kBoxTop);
    label_->setY(std::min(0.0, kBoxTop - label_->height()));  // on phones it is larger
    label_->listen("click", this, [this] { SpriteStage2d::setFocus(field_.get()); });
}

}  // namespace zantalia
