#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;
class PrizeMessageHandler;

// One way to spend prize tokens. It draws into the frame that the prize centre gives it. After each prize it raises
// "levelup", and now and then "upsell": the prize centre decides what is shown then.
class IPrizeMechanism : public runtime::EventDispatcher {
public:
    static constexpr int kUpsellEvery = 5;  // spins or bubbles
    static constexpr char LEVELUP[] = "levelup", UPSELL[] = "upsell", TURNING[] = "turning";

    // Builds its screen and asks the server for what is in it.
    virtual bool initialize(const Ref<runtime::Sprite>& parent) = 0;
    // From then on the mechanism hears what the prize centre's own handler hears, after that one.
    virtual void attachMessageHandler(PrizeMessageHandler& handler) = 0;
    // Empties its frame and ends its work.
    virtual void destroy() = 0;
    // False while the choice covers it.
    virtual void setVisible(bool fVisible) = 0;
    virtual void enableSound(bool fOn) = 0;
    virtual void setTokenCount(int tokens) = 0;
    virtual void onUpsellShown(runtime::DisplayObject& dialog) = 0;
    // A token is spent, and only the server's answer tells for what.
    virtual bool awaitsPrize() const { return false; }
    // Until the prize shows nobody goes back to the choice. Raises "turning" when that begins and ends.
    virtual bool isTurning() const { return false; }
    // False while it waits for an answer that doesn't come once the connection is lost.
    virtual bool isReady() const { return true; }
};

}  // namespace zantalia
