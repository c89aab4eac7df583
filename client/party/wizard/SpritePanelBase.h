#pragma once
#include "client/core/localization/LString.h"
#include "client/party/PartyRecord.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Callback;
using runtime::Ref;

// A step of the way to one's own party. It checks what was chosen, and adds its share to the wish.
class SpritePanelBase : public runtime::Sprite {
public:
    enum class Ends { WithNext, WithPublish };
    using Validated = Callback<void(bool fGood)>;

    SpritePanelBase(int width, int height, FString title, FString subtitle, bool fBackButton, Ends ends);

    const FString& stTitle() const { return stTitle_; }        // of the dialog
    const FString& stSubtitle() const { return stSubtitle_; }  // below it
    bool fBackButton() const { return fBackButton_; }
    bool fPublishButton() const { return ends_ == Ends::WithPublish; }
    // Whether there is a way on yet.
    bool fShowContinueButton() const { return fShowContinueButton_; }
    void setFShowContinueButton(bool fShow);
    Callback<void()> onShowContinueChanged;

    // May answer later. Tells the player what is wrong.
    virtual void validate(Validated function) { function(true); }
    virtual void updateEventMessage(PartyWish&) {}

    // On the dialog, which is paper in one world and dark in the other.
    static std::uint32_t colorText();
    static std::uint32_t colorHint();

protected:
    void validateCleanText(const std::string& text, const Validated& function);
    static void showError(const FString& message);
    Ref<runtime::DisplayObject> addGuests();  // a picture, where there is room below the questions

    const int dxWidth, dyHeight;

private:
    FString stTitle_, stSubtitle_;
    bool fBackButton_, fShowContinueButton_ = true;
    Ends ends_;
};

}  // namespace zantalia
