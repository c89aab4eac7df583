#include "client/quests/NpcQuestHint.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/time/Delayer.h"
#include "client/quests/Quest.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kQuestIcon = 32;
static constexpr const char* kAnyQuest = "Quest_Hint";

NpcQuestHint::NpcQuestHint() {
    setName("questhint");
    setTouchable(false);
    setMouseChildren(false);
}

bool NpcQuestHint::update(Quest& quest, const Function& onComplete) {
    if (quest_ == &quest || !quest.hasDetails()) return false;
    quest_ = &quest;
    graphics().clear();
    removeChildren();
    const bool fOwn = ArtLibrary::has(quest.getTitleImage());
    Ref<DisplayObject> icon = ArtLibrary::create(fOwn ? quest.getTitleImage() : kAnyQuest);
    if (fOwn) SpriteHelper::scaleToFit(*icon, kQuestIcon, kQuestIcon);
    const Rect bounds = icon->bounds(icon.get());
    icon->setPosition(-bounds.center().x * icon->scaleX(), -bounds.center().y * icon->scaleY());
    addChild(icon);
    // Light art on a light room is lost without an edge.
    FilterHelper::setFiltersFor(
        this, {Filter::glow(Colors::White, 1, 5, 5, 6), Filter::dropShadow(2, 90, 0, 0.5, 5, 5)});
    stopAnimation();
    fLoaded_ = true;
    onComplete();
    return true;
}

void NpcQuestHint::addQuestionMark() {
    if (!questionMark_) {
        auto mark = TextHelper::buildDialogText(FS("?"), TextHelper::setFormat(28, Klocalefont::BOLD, Colors::Cream));
        FilterHelper::setFiltersFor(mark, {Filter::dropShadow(0)});
        mark->setPosition(-mark->width() / 2, -mark->height() / 2 + 2);
        questionMark_ = mark;
    }
    addChild(questionMark_);
}

void NpcQuestHint::removeQuestionMark() {
    if (questionMark_) questionMark_->removeFromParent();
}

void NpcQuestHint::playAnimation() { ClipHelper::playRecursive(this); }

void NpcQuestHint::stopAnimation(const Function& callback) {
    ClipHelper::stopRecursive(this, 1);
    if (callback) Delayer::nextFrame(callback);
}

}  // namespace zantalia
