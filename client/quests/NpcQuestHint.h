#pragma once
#include "runtime/Callback.h"
#include "runtime/Sprite.h"

namespace zantalia {

class Quest;
using runtime::Ref;

// The pointer of a quest hint: the quest's icon, and a question mark when nobody says where to go.
class NpcQuestHint : public runtime::Sprite {
public:
    using Function = runtime::Callback<void()>;

    NpcQuestHint();
    // True when it now shows another quest.
    bool update(Quest& quest, const Function& onComplete);
    void addQuestionMark();
    void removeQuestionMark();
    bool isLoaded() const { return fLoaded_; }
    void playAnimation();
    void stopAnimation(const Function& callback = nullptr);

private:
    Ref<Quest> quest_;
    Ref<runtime::DisplayObject> questionMark_;
    bool fLoaded_ = false;
};

}  // namespace zantalia
