#pragma once
#include <string>

#include "client/quests/NpcQuestHint.h"

namespace zantalia {

class Cancellable;
class HintTween;
class ToolTip;

// The one pointer over the shell that shows what the running quest asks for next. Texts are those of QuestHint; several
// may be joined by "@", and the first that something answers counts.
class QuestHintDisplay : public runtime::Shared {
public:
    // The low bits of a state; kStateGame is a flag beside them.
    enum State { kStateEnabled = 0, kStateDisabled = 1, kStateDisabledUntilChange = 2, kStateGame = 8 };

    explicit QuestHintDisplay(runtime::Container& parent);
    ~QuestHintDisplay() override;

    // True when the pointer is where it belongs, or gone because the text is empty. "hide" keeps it away until
    // "unhide", whatever comes in between.
    bool show(std::string text);
    void hide();
    void update();
    void setState(int state);
    void disable() { setState(kStateDisabled); }
    void enable(bool fGameRoom = false) { setState(fGameRoom ? kStateGame : kStateEnabled); }
    bool isEnabled() const { return (state_ & kLowBits) == 0; }
    void enableAutoToolTip(bool fOn) { fAutoTip_ = fOn; }
    void enableToolTip(bool fOn);
    void showToolTip(bool fFollowMe = false);
    const std::string& getCurrentHint() const { return hint_; }
    void setHint(std::string text) { hint_ = std::move(text); }  // for the next update

private:
    static constexpr int kLowBits = 7;
    Quest* activeQuest() const;
    bool mustWaitForRewarder(const Quest& quest) const;
    bool place();
    bool placeAtPlaceOf(const std::string& text);
    bool showHint(const std::string& text);
    void moveFrom(runtime::Container* parentBefore, runtime::Point before, bool fHadParent);
    void popIn();
    void follow(const runtime::Ref<runtime::EventDispatcher>& target);
    void refresh();
    void showFirstTip(Quest& quest);
    void tellAtRest();

    // The pointer under the mouse.
    void onMouseMove();
    void onClick();
    bool isPointedAt() const;
    bool isCovered() const;

    runtime::Container& parent_;
    Ref<NpcQuestHint> pointer_;
    std::string hint_;
    Ref<HintTween> tween_;
    runtime::Weak<runtime::EventDispatcher> target_;
    Ref<Quest> shownQuest_;
    runtime::Point lastOnStage_;
    int state_ = kStateEnabled;
    bool fHidden_ = false, fAutoTip_ = true, fRefreshing_ = false, fTellAgain_ = false, fPointedAt_ = false;
    runtime::Weak<ToolTip> firstTip_;
    Ref<Cancellable> restTimer_, tipTimer_;
    double lastClick_ = -1e9;
    runtime::Weak<runtime::DisplayObject> watched_;  // hears the mouse
};

}  // namespace zantalia
