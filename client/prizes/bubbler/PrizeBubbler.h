#pragma once
#include "client/prizes/IPrizeMechanism.h"
#include "client/prizes/bubbler/Bubble.h"
#include "client/prizes/bubbler/BubblerMessage.h"

namespace zantalia {
class PrizeWheelError;
class SpriteCheckbox;
}  // namespace zantalia

namespace zantalia::bubbler {

class PrizeBubblerMessageHandler;
class PrizesWon;

// Bubbles with prizes in them. Each costs what stands on it; a tap bursts it, and what was inside is the player's.
class PrizeBubbler : public IPrizeMechanism {
public:
    PrizeBubbler();
    ~PrizeBubbler() override;

    // --- for the prize centre ---
    bool initialize(const Ref<runtime::Sprite>& parent) override;
    void attachMessageHandler(PrizeMessageHandler& handler) override;
    void destroy() override;
    void setVisible(bool fVisible) override;
    void enableSound(bool fOn) override { Bubble::enableSound(fOn); }
    void setTokenCount(int tokens) override;
    void onUpsellShown(runtime::DisplayObject& dialog) override;
    bool isReady() const override { return unanswered_ == 0; }

    // --- for its message handler ---
    void fill(const BubblePrizes& news);
    void opened(const BubbleOpened& news);
    void invalidBubble(const PrizeWheelError& error);
    void clearPrizes();

    void startBubbles();
    void pauseBubbles();
    void resumeBubbles();
    void addBubble(const Ref<Bubble>& bubble);
    void removeBubble(const Ref<Bubble>& bubble);

private:
    void buildUI();
    void addControls();
    void onFrameGone();
    void onFrameBack();
    void showMessage(const Ref<BubblerMessage>& message);
    void showNoTokens();
    void disableBubbles();
    void beginAnew();
    void requestBubbles();
    bool needsBubbles() const;
    void onBubbleClick(runtime::Event& event);
    void onPopped();
    void takeBack();
    void setTappable(Bubble& bubble, bool fTappable);

    const int userID_;
    int veskLeft_ = 0, popped_ = 0, unanswered_ = 0;
    Ref<runtime::Sprite> parent_;
    Ref<PrizeBubblerMessageHandler> handler_;
    std::vector<Ref<Bubble>> bubbles_;
    Ref<Bubble> lastPopped_;
    Ref<BubblerMessage> intro_;
    Ref<PrizesWon> tray_;
    Ref<SpriteCheckbox> coinsOnly_;
    Ref<BubblerPrizes> available_;
    bool fRequested_ = false, fShowUpsell_ = false, fInventoryFull_ = false, fShown_ = true;
};

}  // namespace zantalia::bubbler
