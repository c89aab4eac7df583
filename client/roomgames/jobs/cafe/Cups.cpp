#include "client/roomgames/jobs/cafe/Cups.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/roomgames/jobs/cafe/DezUzev.h"
#include "client/ui/DrawUtils.h"

namespace zantalia {

using runtime::make;
using runtime::Point;
using runtime::Sprite;
using runtime::Xml;

static constexpr double kCupWidth = 15, kCupHeight = 20, kBetweenCups = 20, kBeanSize = 10;
// What the barista or a guest says.
enum CupLine {
    kHidden = 4,
    kNobodyKnew = 6,
    kMyGuess = 6,
    kGuessNow = 10,
    kThereItIs = 10,
    kIKnewIt = 14,
    kNoGame = 15
};

// The way from one place to another: neighbours pass in front, and on the right side behind.
static std::vector<Point> wayOf(int from, int to) {
    static const std::map<int, std::vector<Point>> allMoves_ = {
        {12, {{0, 0}, {4, 3}, {10, 6}, {16, 3}, {20, 0}}},
        {21, {{20, 0}, {16, 3}, {10, 6}, {4, 3}, {0, 0}}},
        {23, {{20, 0}, {24, -3}, {28, -6}, {34, -3}, {40, 0}}},
        {32, {{40, 0}, {34, -3}, {28, -6}, {24, -3}, {20, 0}}},
        {13, {{0, 0}, {4, 3}, {16, 6}, {22, 6}, {28, 6}, {34, 3}, {40, 0}}},
        {31, {{40, 0}, {34, -3}, {20, -6}, {16, -6}, {10, -6}, {4, -3}, {0, 0}}},
    };
    const auto way = allMoves_.find(10 * from + to);
    return way == allMoves_.end() ? std::vector<Point>() : way->second;
}

Cups::Cups(DezUzev& parent, const Xml& gameMoves) : parent_(parent), xmlList_(gameMoves) {
    setName("cups");
    // They move under his finger: who misses one means nobody behind them.
    DrawUtils::fillRect(graphics(), 0, 0, 2 * kBetweenCups + kCupWidth, kCupHeight, 0, 0);
    for (int cup = 1; cup <= 3; ++cup) {
        const Ref<DisplayObject> picture = ArtLibrary::create("kCup");
        picture->setScale(kCupWidth / picture->width(), kCupHeight / picture->height());
        SimpleTextButton2& button =
            *(cupSequence_[std::size_t(cup)] = addChild(make<SimpleTextButton2>(picture, picture, picture)));
        button.setName("cup" + std::to_string(cup));
        button.setMouseChildren(false);
        button.listen("click", this, [this, cup] { onClickCup(cup); });
    }
    takeTheirPlaces();
    enableHandCursor(true);
    stepTimer_ = make<runtime::Timer>(CupGame::kStep, 0, runtime::Listener(this, &Cups::onStep));
}

void Cups::disposeCups() {
    for (Ref<Cancellable>* call : {&next_, &lowering_, &patience_}) {
        if (const Ref<Cancellable> waiting = std::exchange(*call, nullptr)) waiting->cancel();
    }
    if (stepTimer_) stepTimer_->stop();
    removeFromParent();
}

void Cups::after(double milliseconds, void (Cups::*action)()) {
    if (next_) next_->cancel();
    next_ = Delayer::call(milliseconds, {this, action});
}

void Cups::enableHandCursor(bool fEnable) {
    for (int cup = 1; cup <= 3; ++cup) {
        SimpleTextButton2& button = *cupSequence_[std::size_t(cup)];
        fEnable ? button.enable() : button.disable();
    }
}

void Cups::takeTheirPlaces() {
    for (int place = 1; place <= 3; ++place) {
        cups_[std::size_t(place)] = place;
        cupSequence_[std::size_t(place)]->setPosition(kBetweenCups * (place - 1), 0);
    }
}

int Cups::placeOf(int cup) const { return int(std::ranges::find(cups_, cup) - cups_.begin()); }

// --- taps: here, and as the server passes them on ---

void Cups::onClickCup(int cup) {
    static constexpr const char* kNames[] = {"", "first", "second", "third"};
    if (!cupClickAllowed_ || !firstClick_ || lifted_) {
        if (!parent_.isUserBarista() && isGameCompleted()) parent_.sendRoomChat(kNoGame);
        return;
    }
    firstClick_ = false;
    if (parent_.isUserBarista()) {
        parent_.sendStartCupGameMessage(cup - 1);
    } else {
        parent_.sendEcho(std::string(kNames[cup]) + ":" + std::to_string(placeOf(cup)));
    }
}

void Cups::cupClicked(int cupIndex, int gameId, int clickedUser) {
    if (cupIndex < 1 || cupIndex > 3 || stepTimer_->isRunning()) return;
    if (!isGameCompleted() && lifted_) return;  // who sees the bean guesses nothing
    if (!isGameCompleted()) return guess(cupIndex, clickedUser);
    if (clickedUser == parent_.BaristaUserID()) return hideBean(cups_[std::size_t(cupIndex)], gameId, clickedUser);
    if (!parent_.isMe(clickedUser)) return;
    parent_.sendRoomChat(kNoGame);
    firstClick_ = true;
}

// --- a game ---

void Cups::hideBean(int cup, int gameId, int userid) {
    if (lifted_) {  // the last game's cup is still up
        next_ = Delayer::call(CupGame::kLowersCup, {this, [=, this] { hideBean(cup, gameId, userid); }});
        return;
    }
    moves_.clear();
    for (const Xml& game : xmlList_.children("Game")) {
        if (game.integer("id") != gameId) continue;
        for (const Xml& move : game.children("Move")) {
            const std::pair between(move.integer("index1"), move.integer("index2"));
            if (!wayOf(between.first, between.second).empty()) moves_.push_back(between);
        }
    }
    if (moves_.size() > CupGame::kMoves) moves_.resize(CupGame::kMoves);
    beanUnderCup_ = cup;
    cupClickAllowed_ = false;
    cupClickedUSers_.clear();
    participatedUses_ = 0;
    lift(cup);
    after(CupGame::kShowsBean, &Cups::lower);
    if (parent_.isMe(userid)) parent_.sendRoomChat(kHidden);
}

void Cups::lift(int cup) {
    if (lifted_) return;
    lifted_ = cup;
    Sprite& lifted = *cupSequence_[std::size_t(cup)];
    kBean_ = ArtLibrary::create("kCoffeeBean");
    addChildAt(kBean_, 0);
    kBean_->setScale(kBeanSize / kBean_->width(), kBeanSize / kBean_->height());
    kBean_->setPosition(lifted.x() + 2, lifted.y() + kCupHeight - kBeanSize);
    lifted.setY(lifted.y() - kCupHeight);
}

void Cups::lower() {
    enableHandCursor(false);
    lowering_ = Delayer::call(
        CupGame::kLowersCup, {this, [this] {
                                  Sprite& cup = *cupSequence_[std::size_t(std::exchange(lifted_, 0))];
                                  cup.setY(cup.y() + kCupHeight);
                                  kBean_->removeFromParent();
                                  isGameCompleted() ? reset() : shuffle();
                              }});
}

void Cups::shuffle() {
    std::array<int, 4> at = cups_;
    steps_.clear();
    for (const auto& [from, to] : moves_) {
        const std::vector<Point> there = wayOf(from, to), back = wayOf(to, from);
        for (std::size_t i = 0; i < there.size(); ++i) {
            steps_.push_back({Step{at[std::size_t(from)], there[i]}, Step{at[std::size_t(to)], back[i]}});
        }
        std::swap(at[std::size_t(from)], at[std::size_t(to)]);
    }
    std::ranges::reverse(steps_);
    cups_ = at;
    stepTimer_->start();
    after(CupGame::kShuffles, &Cups::openGuessing);
}

void Cups::onStep() {
    if (steps_.empty()) {
        stepTimer_->stop();
        patience_ = Delayer::call(CupGame::kPatience, {this, &Cups::onUserDelay});
        return;
    }
    for (const Step& step : steps_.back()) cupSequence_[std::size_t(step.cup)]->setPosition(step.to.x, step.to.y);
    steps_.pop_back();
}

void Cups::openGuessing() {
    if (parent_.isUserBarista()) parent_.sendRoomChat(kGuessNow);
    cupClickAllowed_ = firstClick_ = true;
    enableHandCursor(!parent_.isUserBarista());
}

void Cups::guess(int place, int userid) {
    if (patience_) patience_->cancel();
    if (userid != parent_.BaristaUserID()) {
        if (parent_.isMe(userid)) {
            cupClickAllowed_ = false;
            parent_.sendRoomChat(kMyGuess + place);
        }
        ++participatedUses_;
        if (cups_[std::size_t(place)] == beanUnderCup_) cupClickedUSers_.insert(userid);
    }
    after(CupGame::kOthersMayGuess, &Cups::decideWinLoose);
}

void Cups::onUserDelay() {
    if (isGameCompleted() || lifted_) return;
    lift(std::exchange(beanUnderCup_, 0));
    lower();
}

void Cups::decideWinLoose() {
    if (parent_.isUserBarista() && participatedUses_ > 0) {
        parent_.sendRoomChat(kThereItIs + placeOf(beanUnderCup_));
        if (cupClickedUSers_.empty()) parent_.sendRoomChat(kNobodyKnew);
        parent_.sendVeskInformationToServer(0, "announceResult");
    }
    if (cupClickedUSers_.contains(parent_.myId())) {
        parent_.sendRoomChat(kIKnewIt);
        parent_.sendVeskInformationToServer(0, "correctGuess");
    }
    onUserDelay();
}

// Ready for the next one: all cups stand where they began.
void Cups::reset() {
    takeTheirPlaces();
    cupClickAllowed_ = firstClick_ = true;
    enableHandCursor(true);
}

}  // namespace zantalia
