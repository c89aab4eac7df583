#pragma once
#include "client/contests/ContestNode.h"
#include "client/ui/SpriteListbox.h"

namespace zantalia {

class SpriteButtonText;
class TweenerGroup;

// A column of contests: those that take entries, those that people vote on, or those that are over. It slides aside for
// a ranking or for the entry panel.
class ContestGroupNode : public BrowseNode {
public:
    enum Kind { kOpenContests, kVotingContests, kResultContests };
    explicit ContestGroupNode(Kind kind);

    int itemWidth() const;
    void addContest(const Ref<ContestNode>& contest);
    void deleteChildren();
    void repositionItems() { list_->repositionItems(); }  // one has grown
    const std::vector<Ref<ContestNode>>& contests() const { return contests_; }

    void renderState(const StateChange& state) override;

private:
    struct Place;
    void slide(runtime::Point to, double duration, double headlineX, const char* done);
    void showInPanel();

    const Place& place_;
    Ref<runtime::Sprite> background_;
    Ref<runtime::DisplayObject> foot_;  // a picture below a short list; none below the results
    Ref<LocaleTextField> headline_;
    Ref<SpriteButtonText> back_;  // none in the middle
    Ref<SpriteListbox> list_;
    Ref<TweenerGroup> moving_;
    std::vector<Ref<ContestNode>> contests_;
    int scrolled_ = 0;  // before the list came anew
};

}  // namespace zantalia
