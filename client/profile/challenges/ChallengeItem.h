#pragma once
#include "client/quests/Quest.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

// A quest in the list: what it is about; open, it shows its steps. Raises "toggle" when it is tapped, and the
// QuestEvents ACTIVATE and DELETE_.
class ChallengeItem : public runtime::Sprite {
public:
    static constexpr char TOGGLE[] = "toggle";
    ChallengeItem(Ref<Quest> quest, int width);

    // With a button that makes it the quest to follow.
    void showDropDown(bool fShowButton);
    void hideDropDown();
    void update(bool fShowButton);  // its steps have changed
    Quest* getQuest() const { return quest_.get(); }
    double height() const override { return height_; }

private:
    void build();
    void addIcon();
    void addCloseButton();
    Ref<runtime::DisplayObject> makeSteps(double& bottom);
    Ref<runtime::DisplayObject> makeStep(const QuestLeg& leg, int number);
    std::string markupOf(const QuestLeg& leg, int number) const;
    void addActivateButton(double& bottom);
    void drawBackground();
    void askToDelete();

    const Ref<Quest> quest_;
    const int width_;
    double collapsed_ = 0, height_ = 0;
    Ref<runtime::Sprite> background_, words_, dropDown_;  // the last one only while it is open
    Ref<runtime::DisplayObject> more_;
    Ref<SpriteButtonText> activate_;
};

}  // namespace zantalia
