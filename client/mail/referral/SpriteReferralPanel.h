#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

class SpriteFindFriends;
using runtime::Callback;
using runtime::Ref;

// A card of the page that finds friends: a title, perhaps a way back, and what a friend brings.
class SpriteReferralPanel : public runtime::Sprite {
public:
    static constexpr int kHeight = 457, kHeader = 43, padding = 10;

    SpriteReferralPanel(int dxwidth, const FString& title, SpriteFindFriends& parentFrame,
                        const Callback<void()>& onPressBack = nullptr);

    static Ref<LocaleTextField> buildTextEntry(int width, int height, bool fMultiline = false,
                                               const char* usual = nullptr, bool fPassword = false);
    // What it is good for.
    static void showFriendBenefits();

    void setTitle(const FString& title);
    virtual void onLoad();  // it shows
    virtual void onUnload() {}

protected:
    // The next thing below what is there: a text, a field with its label, a button.
    template <class T>
    Ref<T> add(const Ref<T>& dob, int gap = 8) {
        addChild(dob)->setPosition(2 * padding, bottom_);
        bottom_ += int(dob->height()) + gap;
        return dob;
    }
    void addText(const char* key);
    Ref<LocaleTextField> addField(const char* key, const char* name, const Ref<LocaleTextField>& field);
    Ref<runtime::DisplayObject> addButton(const char* key, void (SpriteFindFriends::*action)());
    Ref<runtime::DisplayObject> addButton(const char* key, const Callback<void(runtime::MouseEvent&)>& action);
    int innerWidth() const { return width_ - 4 * padding; }
    int freeHeight() const { return kHeight - bottom_ - padding; }

    SpriteFindFriends& parentFrame;

private:
    void addBanner();
    static Ref<runtime::Sprite> buildGemBanner();
    static Ref<runtime::Sprite> buildCoinBanner();

    const int width_;
    int bottom_ = kHeader + padding;
    Ref<LocaleTextField> title_;
};

}  // namespace zantalia
