#pragma once
#include <optional>

#include "client/boot/Component.h"
#include "client/core/audio/Ksound.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/time/Delayer.h"
#include "client/model/Item.h"
#include "client/model/Jackpot.h"
#include "client/prizes/IPrizeMechanism.h"
#include "client/shell/ShellModules.h"
#include "runtime/Timer.h"

namespace zantalia {

class InfoMessageHandler;
class LevelUpDialog;
class SelectDialog;
class SpriteButton;
class Startup;
class UpsellDialog2;

// The prize centre: prize tokens turn a wheel, burst a bubble or try for the jackpot. It also tells what a new level
// has brought, after the next prize. Raises "close".
class PrizeDispenser : public runtime::Sprite, public IComponent, public PrizeWheelModule {
public:
    static constexpr int kWidth = 650, kHeight = 525, kBorderLeft = 10, kBorderTop = 40, kBorderBot = 10;
    static constexpr int kFrameWidth = kWidth - 2 * kBorderLeft, kFrameHeight = kHeight - kBorderTop - kBorderBot;

    static FString tokens(int count);  // in words

    PrizeDispenser();
    ~PrizeDispenser() override;

    bool initComponent() override;
    void updatePlayerInfo(int tokens) override;
    void enableSound(bool fEnable) override;

    // --- what the server tells ---
    void levelUp(int level, int coins, const Item::List& items);
    void updateJackpot();
    void jackpotResults(const JackpotTried& result);

    // "wheel" or "bubbler"
    void selectPrizeMechanism(const std::string& type);
    void showUpsell();
    void hideUpsell();
    void hideLevelUpDialog();
    void onShowLevelUp();
    void onShowUpsell();
    void onClickBack();
    // Over the choice, which is darkened.
    void showDialog(const Ref<runtime::DisplayObject>& dialog);
    void closeDialog(runtime::DisplayObject& dialog);

private:
    void onAcceptedConnection(InfoMessageHandler&);
    void onReturn();
    void onConnectionLost(const std::string& type);
    void buildFrame();
    void fitLetters();
    void select();
    void onGo(const std::string& choice);
    void showMechanism(const std::string& type);
    void dropMechanism();
    void updateChoice();
    void onClose();

    void tryForJackpot();
    void setRunning(bool fRunning);
    void onJackpotTimer();
    void tellJackpot();
    void showJackpotResult();
    void giveUpJackpot();
    void play(const char* sound);

    bool soundEnabled_ = true;
    int numTokens_ = 0;
    double letters_ = 0;
    std::string language_;
    Long everLocked_;  // features that the player once lacked
    Ref<UpsellDialog2> upsell_;
    Ref<LevelUpDialog> levelUp_;  // waits for the next prize
    Ref<SelectDialog> select_;
    Ref<PrizeMessageHandler> msgHandler_;
    Ref<Startup> startup_;
    Ref<IPrizeMechanism> prizeMechanism_;
    std::string prizeMechanismType_;
    Ref<runtime::Sprite> background_, innerFrame_, dialogBackground_, dialogContainer_;
    Ref<LocaleTextField> title_;
    Ref<SpriteButton> backButton_;
    Ref<runtime::DisplayObject> dialog_;
    Ref<runtime::Timer> jackpotTimer_, patience_;
    Ref<Cancellable> nextTry_;
    std::optional<Jackpot> jackpotResult_;
    bool connected_ = false;
};

}  // namespace zantalia
