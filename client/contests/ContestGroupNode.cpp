#include "client/contests/ContestGroupNode.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/tweening/Tweener.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

struct ContestGroupNode::Place {
    const char *name, *headline;
    int baseWidth;
    Point base, active, offscreen;
    double offscreenTime;
    bool fBack;
};

static constexpr double kHeadlineX = 16, kHeadlineBesideBack = 96;
static constexpr int kListTop = 40, kColumnHeight = 530;

ContestGroupNode::ContestGroupNode(Kind kind)
    : place_([kind]() -> const Place& {
          static const Place kPlaces[] = {
              {"openContests", "contests.entera", 240, {0, 40}, {-644, 40}, {23, 40}, 400, true},
              {"votingContests", "contests.voteona", 428, {240, 40}, {-500, 40}, {912, 40}, 400, false},
              {"resultContests", "contests.viewpast", 242, {668, 40}, {23, 40}, {1578, 40}, 800, true}};
          return kPlaces[kind];
      }()),
      background_(addChild(make<Sprite>())) {
    setName(place_.name);
    setPosition(place_.base.x, place_.base.y);
    DrawUtils::fillRoundRect(
        background_->graphics(), 4, 4, place_.baseWidth - 8, kColumnHeight - 16, Colors::PlumDeep, 10, 0.45);
    if (kind != kResultContests) {
        foot_ = background_->addChild(ArtLibrary::create(place_.name + std::string("_Foot")));
        foot_->setPosition(4, kColumnHeight - 12 - foot_->height());
    }
    headline_ =
        TextHelper::addDialogText(*this, LS(place_.headline), kHeadlineX, 13, Styles::textformatContestBrowserGroups);
    list_ = addChild(make<SpriteListbox>(
        place_.baseWidth - 16, kColumnHeight - 60,
        ScrollableTabPane::Options{.fScroll = true, .topMargin = 4, .bottomMargin = 4, .alpha = 0}));
    list_->setPosition(14, kListTop);
    if (!place_.fBack) return;
    back_ = addChild(make<SpriteButtonText>(
        Kbutton::BigOrange(), LS("contests.back"), Btncontrol::Function(this, [this] { raise("back"); }), 73, 27));
    back_->setPosition(10, 8);
    back_->setVisible(false);
}

int ContestGroupNode::itemWidth() const { return place_.baseWidth - 36; }

void ContestGroupNode::addContest(const Ref<ContestNode>& contest) {
    contests_.push_back(contest);
    list_->addItem(contest);
}

void ContestGroupNode::deleteChildren() {
    scrolled_ = list_->getScrollPosition();
    list_->removeAllItems();
    contests_.clear();
}

void ContestGroupNode::renderState(const StateChange& state) {
    if (foot_) foot_->setVisible(contests_.size() < 2);
    if (state.stateName == StateChange::BASE) {
        background_->setVisible(true);
        headline_->setVisible(true);
        list_->resize(place_.baseWidth - 16, kColumnHeight - 60);
        list_->repositionItems();
        slide(place_.base, 600, kHeadlineX, nullptr);
    } else if (state.stateName == StateChange::ACTIVE) {
        slide(place_.active, 400, kHeadlineBesideBack, "adone");
    } else if (state.stateName == StateChange::OFFSCREEN) {
        slide(place_.offscreen, place_.offscreenTime, kHeadlineBesideBack, "odone");
    } else if (state.stateName == StateChange::ENTERED || state.stateName == StateChange::ENTERFAILED) {
        showInPanel();
    }
    const std::vector<Ref<ContestNode>> all = contests_;
    for (const Ref<ContestNode>& contest : all) {
        contest->renderState(state);
    }
    if (!state.fListShown()) return;
    if (const int scrolled = std::exchange(scrolled_, 0)) list_->scrollTo(scrolled);
    if (all.empty()) return;
    if (all.front()->record().dbStatus == ContestRecord::kVoting) all.front()->showSpotlight();
}

// Without a name for the end the contest goes back to its place in the list, and the way back goes away.
void ContestGroupNode::slide(Point to, double duration, double headlineX, const char* done) {
    const EasingFunction easing = Easing::inOut(&Easing::exponentialIn);
    if (moving_) moving_->stop();
    moving_ = TweenerGroup::mk(nullptr, duration, easing);
    moving_->add(this)->tweenTo("x", to.x)->tweenTo("y", to.y);
    if (back_) {
        moving_->add(headline_.get())->tweenTo("x", headlineX);
        back_->setVisible(done);
        back_->setAlpha(0);
        if (done) moving_->add(back_.get())->tweenTo("alpha", 1);
    }
    moving_->setComplete({this, [this, done] {
                              moving_ = nullptr;
                              if (done) raise(done);
                          }});
    moving_->start();
}

// Who has entered may go on to vote.
void ContestGroupNode::showInPanel() {
    if (place_.fBack) return;
    if (moving_) std::exchange(moving_, nullptr)->stop();
    setPosition(350, 150);
    background_->setVisible(false);
    headline_->setVisible(false);
    list_->resize(place_.baseWidth, 330);
}

}  // namespace zantalia
