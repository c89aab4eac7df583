#pragma once
#include <map>
#include <set>

#include "client/contests/ContestNode.h"
#include "client/core/tweening/ValueTween.h"
#include "client/ui/ScrollGuard.h"
#include "client/ui/StepScrollBar.h"

namespace zantalia {

class SpritePlayerPanel;

// Who took part in a fashion contest, the best first: eight people in a row that leads away from the viewer.
class SpritePlayerBrowser : public runtime::Sprite, public ScrollGuard {
public:
    SpritePlayerBrowser();
    ~SpritePlayerBrowser() override;
    void setDataSource(const Ref<ContestNode>& contestNode);
    bool fCanScroll() const override { return scrollbar_->visible(); }

private:
    void shiftTo(int position);
    void askForMissing();
    void showFrom(double position);

    Ref<ContestNode> currentContestNode_;
    std::map<int, Ref<SpritePlayerPanel>> panelData_;  // of those in sight
    std::set<int> asked_;                              // a place without data is asked for once
    Ref<runtime::Sprite> row_;
    Ref<StepScrollBar> scrollbar_;
    Ref<LocaleTextField> tfEmpty_, tfMyPlace_;
    Ref<ValueTween> moving_;
    double currentIndex_ = 0;  // the nearest place in sight; a fraction while it moves
};

// One of them: place, name, picture, and a way to the clothes.
class SpritePlayerPanel : public runtime::Sprite {
public:
    SpritePlayerPanel(const ContestantNode& contestant, ContestNode& contest);
};

}  // namespace zantalia
