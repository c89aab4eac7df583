#include "client/party/wizard/SpritePanelBase.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kworld.h"
#include "client/ui/CleanText.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/ask.h"

namespace zantalia {

using runtime::make;

SpritePanelBase::SpritePanelBase(int width, int height, FString title, FString subtitle, bool fBackButton, Ends ends)
    : dxWidth(width),
      dyHeight(height),
      stTitle_(std::move(title)),
      stSubtitle_(std::move(subtitle)),
      fBackButton_(fBackButton),
      ends_(ends) {}

std::uint32_t SpritePanelBase::colorText() { return Kworld::current().fDazmora() ? Colors::Cream : Colors::Ink; }

std::uint32_t SpritePanelBase::colorHint() {
    return Kworld::current().fDazmora() ? Colors::LilacLight : Colors::VioletDeep;
}

void SpritePanelBase::setFShowContinueButton(bool fShow) {
    if (std::exchange(fShowContinueButton_, fShow) != fShow) onShowContinueChanged();
}

void SpritePanelBase::validateCleanText(const std::string& text, const Validated& function) {
    CleanText::clean(text, {this, [function](ParamsCleanText* params) {
                                if (params && params->fDoesNotPassWhiteList) {
                                    make<DialogBadWords>(FString::Empty, params->taggedWhiteList)->showModal();
                                }
                                function(params && !params->fDoesNotPassWhiteList);
                            }});
}

void SpritePanelBase::showError(const FString& message) { inform(LS("event_dialog.create.error.title"), message); }

Ref<runtime::DisplayObject> SpritePanelBase::addGuests() {
    auto guests = addChildAt(ArtLibrary::create("Party_Guests"), 0);
    guests->setPosition((dxWidth - guests->width()) / 2, dyHeight - guests->height() - 8);
    return guests;
}

}  // namespace zantalia
