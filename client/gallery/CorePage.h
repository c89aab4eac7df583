#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/core/tweening/NumberTweened.h"
#include "client/core/tweening/TweenHelper.h"
#include "runtime/Network.h"
#include "runtime/Sprite.h"

namespace zantalia {

// Core services to look at: an amount that counts, a panel that slides, texts that change their language.
class CorePage : public runtime::Sprite {
public:
    CorePage();

private:
    Ref<LocaleTextField> addText(double x, double y, double size, std::uint32_t color, const FString& text);
    void addButton(double x, const char* key, void (CorePage::*onClick)());
    void onEarn();
    void onSlide();
    void onLanguage();
    void onAmount(double value);

    Ref<runtime::Server> content_;  // the string bundles, served inside the program
    Ref<LocaleTextField> amount_;
    Ref<NumberTweened> coins_;
    Ref<runtime::Sprite> panel_;
    Ref<TweenHelper> slide_;
    bool fOut_ = false;
    bool fPortuguese_ = false;
};

}  // namespace zantalia
