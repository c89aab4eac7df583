#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/core/tweening/ValueTween.h"
#include "client/model/Jackpot.h"
#include "runtime/Clip.h"

namespace zantalia {

class SpriteButtonText;

// How much is in the jackpot that the player can win. Whoever is no resident also reads what residents play for.
class JackpotCurrent : public runtime::Sprite {
public:
    explicit JackpotCurrent(runtime::Callback<void()> onUpsell);

    void update();
    void setResidentMode(bool fResident);
    void setCurrentJackpot(int amount, const char* icon);
    void setResidentJackpot(int amount);
    void flashJackpot();

private:
    void showAlpha(double alpha);

    runtime::Callback<void()> onUpsell_;
    Ref<runtime::Sprite> icon_, residentLine_;
    Ref<LocaleTextField> amount_, gems_;
    Ref<ValueTween> flash_;
    bool fResident_ = false;
};

// Who won a jackpot last.
class JackpotWinner : public runtime::Sprite {
public:
    JackpotWinner();

    void update();

private:
    Ref<runtime::Sprite> picture_;
    Ref<LocaleTextField> winner_;
    std::string shown_;
};

// What the prize centre begins with: wheel, bubbler and jackpot, each with a button.
class SelectDialog : public runtime::Sprite {
public:
    static constexpr char kWheel[] = "wheel", kBubbler[] = "bubbler", kJackpot[] = "jackpot";
    static constexpr const char* kPrizeMechanisms[] = {kWheel, kBubbler, kJackpot};
    using Go = runtime::Callback<void(const std::string& choice)>;

    SelectDialog(Go onGo, runtime::Callback<void()> onUpsell);

    void playJackpotAnimation();
    void update();
    void setResidentMode(bool fResident) { current_->setResidentMode(fResident); }
    void enableJackpotTry(bool fEnable);
    void close() { removeFromParent(); }

private:
    void setTexts();
    void stopMachine(bool fAll);

    Go onGo_;
    Ref<runtime::Container> art_;
    runtime::Clip* machine_;  // in the art
    Ref<SpriteButtonText> jackpot_;
    Ref<JackpotCurrent> current_;
    Ref<JackpotWinner> winner_;
};

}  // namespace zantalia
