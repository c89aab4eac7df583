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
    static const std::map<int, std::vector<Point>> m_allMoves = {
        {12, {{0, 0}, {4, 3}, {10, 6}, {16, 3}, {20, 0}}},
        {21, {{20, 0}, {16, 3}, {10, 6}, {4, 3}, {0, 0}}},
        {23, {{20, 0}, {24, -3}, {28, -6}, {34, -3}, {40, 0}}},
        {32, {{40, 0}, {34, -3}, {28, -6}, {24, -3}, {20, 0}}},
        {13, {{0, 0}, {4, 3}, {16, 6}, {22, 6}, {28, 6}, {34, 3}, {40, 0}}},
        {31, {{40, 0}, {34, -3}, {20, -6}, {16, -6}, {10, -6}, {4, -3}, {0, 0}}},
    };
    const auto way = m_allMoves.find(10 * from + to);
    return way == m_allMoves.end() ? std::vector<Point>() : way->second;
}

Cups::Cups(DezUzev& parent, const Xml& gameMoves) : m_parent(parent), m_xmlList(gameMoves) {
    setName("cups");
    // They move under his finger: who misses one means nobody behind them.
    DrawUtils::fillRect(graphics(), 0, 0, 2 * kBetweenCups + kCupWidth, kCupHeight, 0, 0);
    for (int cup = 1; cup <= 3; ++cup) {
        const Ref<DisplayObject> picture = ArtLibrary::create("kCup");
        picture->setScale(kCupWidth / picture->width(), kCupHeight / picture->height());
        SimpleTextButton2& button =
            *(m_cupSequence[std::size_t(cup)] = addChild(make<SimpleTextButton2>(picture, picture, picture)));
        button.setName("cup" + std::to_string(cup));
        button.setMouseChildren(false);
        button.listen("click", this, [this, cup] { onClickCup(cup); });
    }
    takeTheirPlaces();
    enableHandCursor(true);
    m_stepTimer = make<runtime::Timer>(CupGame::kStep, 0, runtime::Listener(this, &Cups::onStep));
}

void Cups::disposeCups() {
    for (Ref<Cancellable>* call : {&m_next, &m_lowering, &m_patience}) {
        if (const Ref<Cancellable> waiting = std::exchange(*call, nullptr)) waiting->cancel();
    }
    if (m_stepTimer) m_stepTimer->stop();
    removeFromParent();
}

void Cups::after(double milliseconds, void (Cups::*action)()) {
    if (m_next) m_next->cancel();
    m_next = Delayer::call(milliseconds, {this, action});
}

void Cups::enableHandCursor(bool fEnable) {
    for (int cup = 1; cup <= 3; ++cup) {
        SimpleTextButton2& button = *m_cupSequence[std::size_t(cup)];
        fEnable ? button.enable() : button.disable();
    }
}

void Cups::takeTheirPlaces() {
    for (int place = 1; place <= 3; ++place) {
        m_cups[std::size_t(place)] = place;
        m_cupSequence[std::size_t(place)]->setPosition(kBetweenCups * (place - 1), 0);
    }
}

int Cups::placeOf(int cup) const { return int(std::ranges::find(m_cups, cup) - m_cups.begin()); }

// --- taps: here, and as the server passes them on ---

void Cups::onClickCup(int cup) {
    static constexpr const char* kNames[] = {"", "first", "second", "third"};
    if (!m_cupClickAllowed || !m_firstClick || m_lifted) {
        if (!m_parent.isUserBarista() && isGameCompleted()) m_parent.sendRoomChat(kNoGame);
        return;
    }
    m_firstClick = false;
    if (m_parent.isUserBarista()) {
        m_parent.sendStartCupGameMessage(cup - 1);
    } else {
        m_parent.sendEcho(std::string(kNames[cup]) + ":" + std::to_string(placeOf(cup)));
    }
}

void Cups::cupClicked(int cupIndex, int gameId, int clickedUser) {
    if (cupIndex < 1 || cupIndex > 3 || m_stepTimer->isRunning()) return;
    if (!isGameCompleted() && m_lifted) return;  // who sees the bean guesses nothing
    if (!isGameCompleted()) return guess(cupIndex, clickedUser);
    if (clickedUser == m_parent.BaristaUserID()) return hideBean(m_cups[std::size_t(cupIndex)], gameId, clickedUser);
    if (!m_parent.isMe(clickedUser)) return;
    m_parent.sendRoomChat(kNoGame);
    m_firstClick = true;
}

// --- a game ---

void Cups::hideBean(int cup, int gameId, int user) {
    if (m_lifted) {  // the last game's cup is still up
        m_next = Delayer::call(CupGame::kLowersCup, {this, [=, this] { hideBean(cup, gameId, user); }});
        return;
    }
    m_moves.clear();
    for (const Xml& game : m_xmlList.children("Game")) {
        if (game.integer("id") != gameId) continue;
        for (const Xml& move : game.children("Move")) {
            const std::pair between(move.integer("index1"), move.integer("index2"));
            if (!wayOf(between.first, between.second).empty()) m_moves.push_back(between);
        }
    }
    if (m_moves.size() > CupGame::kMoves) m_moves.resize(CupGame::kMoves);
    m_beanUnderCup = cup;
    m_cupClickAllowed = false;
    m_cupClickedUSers.clear();
    m_participatedUses = 0;
    lift(cup);
    after(CupGame::kShowsBean, &Cups::lower);
    if (m_parent.isMe(user)) m_parent.sendRoomChat(kHidden);
}

void Cups::lift(int cup) {
    if (m_lifted) return;
    m_lifted = cup;
    Sprite& lifted = *m_cupSequence[std::size_t(cup)];
    m_kBean = ArtLibrary::create("kCoffeeBean");
    addChildAt(m_kBean, 0);
    m_kBean->setScale(kBeanSize / m_kBean->width(), kBeanSize / m_kBean->height());
    m_kBean->setPosition(lifted.x() + 2, lifted.y() + kCupHeight - kBeanSize);
    lifted.setY(lifted.y() - kCupHeight);
}

void Cups::lower() {
    enableHandCursor(false);
    m_lowering = Delayer::call(
        CupGame::kLowersCup, {this, [this] {
                                  Sprite& cup = *m_cupSequence[std::size_t(std::exchange(m_lifted, 0))];
                                  cup.setY(cup.y() + kCupHeight);
                                  m_kBean->removeFromParent();
                                  isGameCompleted() ? reset() : shuffle();
                              }});
}

void Cups::shuffle() {
    std::array<int, 4> at = m_cups;
    m_steps.clear();
    for (const auto& [from, to] : m_moves) {
        const std::vector<Point> there = wayOf(from, to), back = wayOf(to, from);
        for (std::size_t i = 0; i < there.size(); ++i) {
            m_steps.push_back({Step{at[std::size_t(from)], there[i]}, Step{at[std::size_t(to)], back[i]}});
        }
        std::swap(at[std::size_t(from)], at[std::size_t(to)]);
    }
    std::ranges::reverse(m_steps);
    m_cups = at;
    m_stepTimer->start();
    after(CupGame::kShuffles, &Cups::openGuessing);
}

void Cups::onStep() {
    if (m_steps.empty()) {
        m_stepTimer->stop();
        m_patience = Delayer::call(CupGame::kPatience, {this, &Cups::onUserDelay});
        return;
    }
    for (const Step& step : m_steps.back()) m_cupSequence[std::size_t(step.cup)]->setPosition(step.to.x, step.to.y);
    m_steps.pop_back();
}

void Cups::openGuessing() {
    if (m_parent.isUserBarista()) m_parent.sendRoomChat(kGuessNow);
    m_cupClickAllowed = m_firstClick = true;
    enableHandCursor(!m_parent.isUserBarista());
}

void Cups::guess(int place, int user) {
    if (m_patience) m_patience->cancel();
    if (user != m_parent.BaristaUserID()) {
        if (m_parent.isMe(user)) {
            m_cupClickAllowed = false;
            m_parent.sendRoomChat(kMyGuess + place);
        }
        ++m_participatedUses;
        if (m_cups[std::size_t(place)] == m_beanUnderCup) m_cupClickedUSers.insert(user);
    }
    after(CupGame::kOthersMayGuess, &Cups::decideWinLoose);
}

void Cups::onUserDelay() {
    if (isGameCompleted() || m_lifted) return;
    lift(std::exchange(m_beanUnderCup, 0));
    lower();
}

void Cups::decideWinLoose() {
    if (m_parent.isUserBarista() && m_participatedUses > 0) {
        m_parent.sendRoomChat(kThereItIs + placeOf(m_beanUnderCup));
        if (m_cupClickedUSers.empty()) m_parent.sendRoomChat(kNobodyKnew);
        m_parent.sendVeskInformationToServer(0, "announceResult");
    }
    if (m_cupClickedUSers.contains(m_parent.myId())) {
        m_parent.sendRoomChat(kIKnewIt);
        m_parent.sendVeskInformationToServer(0, "correctGuess");
    }
    onUserDelay();
}

// Ready for the next one: all cups stand where they began.
void Cups::reset() {
    takeTheirPlaces();
    m_cupClickAllowed = m_firstClick = true;
    enableHandCursor(true);
}

}  // namespace zantalia
