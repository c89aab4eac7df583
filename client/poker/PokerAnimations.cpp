// The card table's screen: what moves, and how a hand ends.
#include "client/boot/Plat.h"
#include "client/catalog/KpopupFirstCharmPayout.h"
#include "client/core/text/HelperString.h"
#include "client/core/time/Delayer.h"
#include "client/core/web/SystemLink.h"
#include "client/poker/ZantaliaPokerCore.h"
#include "client/poker/ZantaliaPokerGameUI.h"
#include "client/ui/Kmoneylock.h"
#include "runtime/Chance.h"

namespace zantalia {

using poker::Player;
using runtime::make;
using runtime::Point;

static constexpr double kThrow = 1000;
static constexpr double kShownCard = 1.28, kCardWidth = 34;  // above the line that tells the result

void ZantaliaPokerGameUI::tween(const Ref<DisplayObject>& target, const char* property, double to, double duration,
                                EasingFunction easing, runtime::Callback<void()> onEnd) const {
    // Starts from the present value, so a new tween can take over wherever an earlier one left the
    // target. A property without a value counts as 0.
    const double from = target->get(property).value_or(0);
    make<TweenHelper>(target, property, from, to, duration, std::move(easing))->start(0, false, std::move(onEnd));
}

void ZantaliaPokerGameUI::showText() {
    constexpr double kTop = -300, kRest = 160, kFall = 1000, kFade = 300;
    // There are banners for rounds 0 to 3, and a round outside that range takes the nearest one.
    const int round = std::clamp(current()->currentRound, 0, 3);
    const Ref<Clip> banner = banners_[std::size_t(round)];
    // The last showing left the banner at its resting height, faded and hidden, so all three are
    // set again.
    banner->setY(kTop);
    banner->setAlpha(1);
    banner->setVisible(true);
    // The game goes on as soon as the banner has landed. The fade runs beside the next state and
    // holds nothing up.
    const auto landed = [this, banner = banner.get()] {
        tween(Ref<DisplayObject>(banner), "alpha", 0, kFade, nullptr, {this, [banner] { banner->setVisible(false); }});
        findNextState();
    };
    tween(banner, "y", kRest, kFall, &Easing::bounceOut, {this, landed});
}

void ZantaliaPokerGameUI::showChipAnimation(int position) {
    if (position >= 0) {
        // Places are relative to the table, but the chip flies outside it, so the table's position
        // is added to both ends.
        const Point pot = placeOf("pot") + table_->position(),
                    from = placeOf("chips" + std::to_string(position)) + table_->position();
        chip_->setVisible(true);
        chip_->gotoAndPlay(1);
        throw_ = make<ThrowObject>(chip_, from, pot, kThrow);
        throw_->listen("complete", this, [this] {
            chip_->gotoAndStop(1);
            chip_->setVisible(false);
        });
        controller_->playSound("chips");
    }
    // Does not wait for the chip to arrive. A negative position means nobody paid, and then this
    // is all that happens.
    findNextState();
}

// --- cards on the table turn over, one after another ---

void ZantaliaPokerGameUI::showCardAnimation() {
    cardsToShow_.clear();
    for (int i = 0; i < int(current()->communityCards.size()); ++i) {
        const Ref<Clip> card = partOf(*table_, "cardCommunity" + std::to_string(i));
        // A card whose back still shows has not been turned yet. With three open cards and a
        // fourth just dealt, only index 3 is queued.
        if (card->childByName("mcBack")->visible()) cardsToShow_.push_back(i);
    }
    showNextCard();
}

void ZantaliaPokerGameUI::showNextCard() {
    // The end of the chain: showNextCard starts a flip, cardFlipped shows the face, and
    // cardFinished comes back here until the queue is empty.
    if (cardsToShow_.empty()) return findNextState();
    const int index = cardsToShow_.front();
    cardsToShow_.erase(cardsToShow_.begin());
    controller_->playSound("cardflip");
    const Ref<Clip> card = partOf(*table_, "cardCommunity" + std::to_string(index)),
                    flying = partOf(*table_, "communitySkew" + std::to_string(index));
    // The flying copy stands in for the card on the table. Both its faces are hidden so that only
    // the flip is seen.
    initCard(*flying);
    flying->childByName("mcBack")->setVisible(false);
    flying->childByName("mcCardFront")->setVisible(false);
    card->setVisible(false);
    const Ref<Clip> flip = partOf(*flying, "mcFlip");
    flip->setVisible(true);
    flip->gotoAndPlay(1);
}

void ZantaliaPokerGameUI::cardFlipped(int index) {
    static constexpr double kRestingHeights[] = {2.19, 2.16, 2.15, 2.16, 2.19};
    constexpr double kLarge = 4, kRestingWidth = 2.99, kShrink = 150;
    const auto& cards = current()->communityCards;
    // The state may hold fewer cards by the time a flip ends. Going on to the next card keeps the
    // chain from stopping here.
    if (index >= int(cards.size())) {
        addActivity("Error:  CardMC or ThisCard was NULL");
        return showNextCard();
    }
    const Ref<Clip> flying = partOf(*table_, "communitySkew" + std::to_string(index));
    partOf(*flying, "mcFlip")->setVisible(false);
    showMyCard(flying.get(), cards[std::size_t(index)]);
    // The card on the table gets its face while it is still hidden, so cardFinished only has to
    // swap the two.
    showMyCard(partOf(*table_, "cardCommunity" + std::to_string(index)).get(), cards[std::size_t(index)]);
    flying->setScale(kLarge);
    // Both tweens last equally long, and only the second reports its end, so cardFinished runs
    // once per card. The height depends on the place: 2.19 at both ends, 2.15 in the middle.
    tween(flying, "scaleY", kRestingHeights[index], kShrink);
    tween(flying, "scaleX", kRestingWidth, kShrink, nullptr, {this, [this, index] { cardFinished(index); }});
}

void ZantaliaPokerGameUI::cardFinished(int index) {
    partOf(*table_, "communitySkew" + std::to_string(index))->setVisible(false);
    partOf(*table_, "cardCommunity" + std::to_string(index))->setVisible(true);
    // In any other stage the card is still put down, but the queue is not taken further.
    if (stage_ == Stage::ShowCards) showNextCard();
}

// --- who did what ---

// True when it was an all-in.
bool ZantaliaPokerGameUI::labelAction(int position, const PokerStatus& action) {
    using Kind = PokerStatus::Kind;
    const Seat& seat = seats_[std::size_t(position)];
    const Kind kind = action.kind();
    // These two show their word in the raise label with a number beside it. The rest use the
    // status label alone.
    const bool fAmount = kind == Kind::AllIn || kind == Kind::Raise;
    // Indexed by Kind, so the words must stay in the order of that enum.
    static constexpr const char* kWords[] = {"poker.fold", "poker.allIn", "poker.check", "poker.call", "poker.raise"};
    seat.status->setVisible(!fAmount);
    seat.raise->setVisible(fAmount);
    textOf(*seat.clip, "txtRaiseAmount")->setVisible(false);
    (fAmount ? seat.raise : seat.status)->setText(LS(kWords[int(kind)]));
    // For an all-in the call is part of what he puts in: a raise of 300 on a call of 100 shows
    // 400. A plain raise shows 300.
    if (fAmount)
        setNumber(*seat.clip, "txtRaiseAmount", action.playerRaise + (kind == Kind::AllIn ? action.playerCall : 0));
    if (kind == Kind::Fold) partOf(*seat.clip, "mcDisplay")->gotoAndStop("fold");
    if (action.costsChips()) moneyPosition_ = position;
    return kind == Kind::AllIn;
}

void ZantaliaPokerGameUI::addPlayerStatus(int position, const PokerStatus& action) {
    // labelAction comes first in the condition because the label is needed in every case. The
    // volcano is only for an all-in by somebody else.
    if (!labelAction(position, action) || action.playerID == current()->playerID) return;
    controller_->showVolcano();
    controller_->playSound("allin");
}

void ZantaliaPokerGameUI::addInstantStatus(int raise, int fold, int call, int allin) {
    // Labels the player's own action straight from his buttons' values. A negative position means
    // he has no place at the table, and nothing is labelled.
    const int position = positionOf(controller_->playerSeat());
    if (position >= 0) labelAction(position, {current()->playerID, raise, fold, call, allin});
}

void ZantaliaPokerGameUI::setDealerIcon(int seat) {
    constexpr double kWay = 500;
    const int position = positionOf(seat);
    // Nothing moves if the dealer stays where he was. Without a position the icon goes back to its
    // home.
    if (std::exchange(dealerPosition_, position) == position) return;
    if (position >= 0) seats_[std::size_t(position)].status->setText(LS("poker.dealer"));
    const Ref<Clip> dealer = partOf(*table_, "mcDealer");
    // The home is read once, before the first tween moves the icon. A zero point stands for "not
    // read yet".
    if (dealerHome_ == Point()) dealerHome_ = dealer->position();
    const Point to = position < 0 ? dealerHome_ : placeOf("dealer" + std::to_string(position));
    tween(dealer, "x", to.x, kWay);
    tween(dealer, "y", to.y, kWay);
}

// --- the end of a hand ---

void ZantaliaPokerGameUI::showResult(PokerState& state) {
    // Where fingers tap, the dialog is so large that it covers the cards.
    const double beforeDialog = state.outOfChips && Plat::current().fSupportsTouchInput() ? 4000 : 1800;
    KpopupFirstCharmPayout::Poker.trigger();
    SystemLink::navigateTo("updatetotems");
    Kmoneylock::TexasHoldEm.unlock();
    fResultShown_ = true;
    fWarned_ = false;
    stage_ = Stage::Idle;
    // Always 200 after the moment for the out-of-chips dialog: at 2000 normally, or at 4200 when
    // the dialog is held back for touch.
    Delayer::call(beforeDialog + 200, {this, &ZantaliaPokerGameUI::goOnAfterHand});
    countCashout();
    controller_->hideTorch();
    // First he sees how he lost them. New chips that he has ordered are on their way only after that.
    if (state.outOfChips) Delayer::call(beforeDialog, {controller_, &ZantaliaPokerCore::playerOutOfChips});
    turnText_->setText(LS("poker.roundComplete"));
    autoPlay_->setVisible(false);
    fAutoPlayAllowed_ = false;
    setUIState(Buttons::Disabled, false);
    // Every seat is wiped first, because showResultOf fills in only those that have a result.
    for (const Seat& seat : seats_) {
        seat.status->setVisible(false);
        seat.raise->setVisible(false);
        textOf(*seat.clip, "txtRaiseAmount")->setVisible(false);
        partOf(*seat.clip, "mcDisplay")->gotoAndStop(1);
        const Ref<Clip> panel = partOf(*seat.clip, "mcResult");
        panel->setVisible(false);
        seat.rank->setText("");
        textOf(*panel, "txtResultBlack")->setText("");
        partOf(*panel, "mcCoin")->setVisible(false);
    }
    for (const auto& player : state.playerArray) {
        // The minipot is left out of the stake here and added to the winner's amount in
        // showResultOf. A stake of 1000 with a minipot of 200 shows 800.
        const int position = positionOf(player->playerSeat);
        if (position >= 0)
            setNumber(*seats_[std::size_t(position)].clip, "txtStake", player->playerStake - player->playerMinipot);
    }
    // Largest take first, so takes of -100, 300 and 0 become 300, 0 and -100. This decides whose
    // hand is highlighted, and it reorders the state's own array.
    std::ranges::stable_sort(*state.resultArray, std::greater(), &PokerResult::playerTake);
    bool fHighlighted = false;
    for (const PokerResult& result : *state.resultArray) showResultOf(state, result, fHighlighted);
    controller_->clearHand();
    controller_->clearRound();
    resultHold_->start();
}

void ZantaliaPokerGameUI::showResultOf(PokerState& state, const PokerResult& result, bool& fHighlighted) {
    static constexpr const char* kRanks[] = {
        "",
        "highCard",
        "onePair",
        "twoPair",
        "threeKindShort",
        "straight",
        "flush",
        "fullHouse",
        "fourKindShort",
        "straightFlushShort",
        "royalFlushShort"};
    static constexpr double kFlights[] = {1250, 750, 250};
    constexpr double kWithoutCards = -31;  // in the middle of the place
    constexpr double kBesideTable = -20;   // whose first card lies close to the second place
    const auto found = std::ranges::find(seats_, result.playerID, &Seat::playerID);
    // Players who no longer have a seat are passed over. An id of 0 is nobody, even if a seat
    // should hold 0.
    if (found == seats_.end() || result.playerID == 0) return;
    Seat& seat = *found;
    const int position = int(found - seats_.begin());
    const bool fWon = result.playerTake > 0;
    const Ref<Clip> panel = partOf(*seat.clip, "mcResult"), display = partOf(*seat.clip, "mcDisplay");
    panel->setVisible(true);
    display->gotoAndStop(fWon ? "winner" : "normal");
    partOf(*panel, "mcCoin")->setVisible(fWon);
    seat.rank->setWidth(fWon ? 65 : 122);
    if (fWon) {
        constexpr double kRoom = 43, kMargins = 4;
        setNumber(*panel, "txtResultBlack", result.playerTake + result.playerMinipot);
        TextField* amount = textOf(*panel, "txtResultBlack");
        // The scale is set back to 1 before measuring, as an earlier amount may have squeezed it.
        // A text 86 wide is scaled to 0.5, while one of 30 stays at 1.
        amount->setScaleX(1);
        amount->setWidth(amount->textWidth() + kMargins);
        amount->setScaleX(std::min(1.0, kRoom / amount->textWidth()));
        const Point pot = placeOf("pot") + table_->position(),
                    to = placeOf("chips" + std::to_string(position)) + table_->position();
        seat.throws.clear();
        for (int i = 0; i < 3; ++i) {
            seat.chips[i]->setVisible(true);
            seat.chips[i]->gotoAndPlay(1);
            seat.throws.push_back(make<ThrowObject>(seat.chips[i], pot, to, kFlights[i]));
        }
        // The first flight is the longest, 1250 against 750 and 250, so when it ends all three
        // stacks can be hidden.
        seat.throws[0]->listen("complete", this, [this, position] {
            for (const auto& chips : seats_[std::size_t(position)].chips) {
                chips->gotoAndStop(1);
                chips->setVisible(false);
            }
        });
        const Ref<Clip> win = partOf(*seat.clip, "mcWin");
        win->setVisible(true);
        win->gotoAndPlay(1);
    }
    const Showdown* shown = nullptr;
    for (const Showdown& one : *state.showdownArray) {
        if (one.player && one.player->playerID == result.playerID) shown = &one;
    }
    // The player at position 1 gets (-20, 0) if he won, but (0, -31) if he folded without showing
    // cards.
    const bool fBelowCards = shown || fWon || position == 0;
    panel->setPosition(fBelowCards && position == 1 ? kBesideTable : 0, fBelowCards ? 0 : kWithoutCards);
    if (shown) {
        // The clamp keeps the rank within the eleven names: 7 is a full house, and anything above
        // 10 reads as a royal flush.
        seat.rank->setText(LS(std::string("poker.") + kRanks[std::clamp(shown->rank, 0, 10)]));
        for (std::size_t i = 0; i < std::min<std::size_t>(2, shown->playerCards.size()); ++i) {
            seat.cards[i]->setVisible(true);
            seat.cards[i]->setScale(kShownCard);
            seat.cards[i]->setColorTransform({});
            showMyCard(seat.cards[i].get(), shown->playerCards[i]);
        }
        // One enlarged card width to the left, 1.28 * 34 = 43.52, to make room for the larger
        // scale.
        seat.cards[0]->setX(-kShownCard * kCardWidth);
        // Only the first shown hand is highlighted. Since the results are sorted, it has the
        // largest take of those shown.
        if (!std::exchange(fHighlighted, true)) highlightHand(state, seat, *shown);
    } else if (fWon) {
        // He won without a showdown, so there is no rank to name.
        seat.rank->setText(LS("poker.winner"));
    } else if (result.playerStatus == Player::kFolded || result.playerStatus == Player::kGone) {
        seat.rank->setText(LS(result.playerStatus == Player::kGone ? "poker.left" : "poker.fold"));
        display->gotoAndStop("fold");
    }
    // Sounds and gestures are only for the player himself. A take of exactly 0 has neither.
    if (result.playerID != state.playerID) return;
    if (fWon) {
        controller_->playSound("win");
        controller_->playAnimation(runtime::Chance::below(2) ? "good_med" : "cheer_003", result.playerID);
    } else if (result.playerTake < 0) {
        controller_->playSound("lose");
    }
}

// The cards that made the best hand come forward.
void ZantaliaPokerGameUI::highlightHand(const PokerState& state, Seat& seat, const Showdown& shown) {
    constexpr double kLift = 20;
    const PokerState* before = previous();
    // Where there is a previous state, its last community cards are the ones compared, not those
    // of the state passed in.
    const auto& onTable = before ? before->lastCommunityCards : state.communityCards;
    // Only the leading cards of the best hand count: of five with two relevant, the first two. A
    // negative number is raised to 0 before the cast, which would otherwise make it huge.
    const std::size_t count = std::min(shown.bestHand.size(), std::size_t(std::max(0, shown.numRelevant)));
    // Compares values and not suits, so for a pair of kings each king counts, on the table or in
    // the hand.
    const auto counts = [&](const poker::Card& card) {
        return std::ranges::find(shown.bestHand.begin(), shown.bestHand.begin() + std::ptrdiff_t(count), card.value,
                                 &poker::Card::value) != shown.bestHand.begin() + std::ptrdiff_t(count);
    };
    for (std::size_t i = 0; i < std::min<std::size_t>(kTableCards, onTable.size()); ++i) {
        const Ref<Clip> card = partOf(*table_, "cardCommunity" + std::to_string(i));
        // The shift is relative, so a second call for the same hand would lift the cards again.
        // fHighlighted in showResult prevents that.
        if (counts(onTable[i])) card->setY(card->y() - kLift);
    }
    // Here it is the cards that don't count that move, 10 down, while the others keep their
    // height.
    for (std::size_t i = 0; i < std::min<std::size_t>(2, shown.playerCards.size()); ++i) {
        // The other one sinks: above them stands the name.
        if (!counts(shown.playerCards[i])) seat.cards[i]->setY(seat.cards[i]->y() + kLift / 2);
    }
}

}  // namespace zantalia
