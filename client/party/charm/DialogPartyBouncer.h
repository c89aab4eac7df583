#pragma once
#include "client/core/localization/LString.h"
#include "client/party/PartyRequests.h"
#include "client/ui/SpriteModal.h"
#include "runtime/Callback.h"

namespace zantalia {

class SpriteButton;

// The bouncer at the door of a charm party, and what he says.
class SpriteBouncer : public SpriteModal {
protected:
    static constexpr int kWidth = 653, kHeight = 342, kTextX = 290, kButtonY = 232;
    // Everything anew, with these words.
    void say(const FString& text);
};

// The bouncer names what the party costs: charms, for gems or for party passes.
class DialogPartyBouncer : public SpriteBouncer {
public:
    DialogPartyBouncer(const SretvalPartyBouncer& offer, const runtime::Callback<void()>& onYes,
                       const runtime::Callback<void()>& onNo);

private:
    void onEscape() override { refuse_(); }

    runtime::Callback<void()> refuse_;
    Ref<SpriteButton> no_;
};

// The bouncer and the guide explain charm parties, and the player gets his first charms. Whoever opens it holds it:
// between its steps it is closed.
class DialogPartyBouncerTutorial : public SpriteBouncer {
public:
    DialogPartyBouncerTutorial();

private:
    void onEscape() override { onOkay(); }
    void onOkay();
    void next();
    void showGuide();
    void complete();
    void showCharms();

    int step_ = 0;
    double answered_ = 0;
};

}  // namespace zantalia
