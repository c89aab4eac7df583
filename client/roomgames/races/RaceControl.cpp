#include "client/roomgames/races/RaceControl.h"

#include <algorithm>

#include "client/core/time/Delayer.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/diag/Output.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/Pcache.h"
#include "client/roomgames/races/FamiliarRace.h"
#include "client/roomgames/races/RaceDialogs.h"
#include "client/roomgames/races/RaceDisplay.h"
#include "client/roomgames/races/RaceStartDialog.h"
#include "client/roomgames/races/RaceWidgets.h"
#include "client/ui/DialogBase2.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Clock;
using runtime::make;

static constexpr int kNoBoard = 0, kPrizeBoard = 17;

RaceControl::RaceControl(FamiliarRace& app) : app_(app), startClock_(make<RaceClock>()) {
    startClock_->listen("timer", this, &RaceControl::onStartClock);
    makeRacers();
}

void RaceControl::cleanup() {
    startClock_->stop();
    if (pause_) pause_->cancel();
    EnterFrameHelper::removeListener({this, &RaceControl::onEnterFrame}, false);
}

void RaceControl::makeRacers() {
    for (int lane = 0; lane < RaceMessages::kLanes; ++lane) racers_[std::size_t(lane)] = make<Racer>(lane);
}

Racer* RaceControl::getRacerForLane(int lane) const {
    return lane >= 0 && lane < RaceMessages::kLanes ? racers_[std::size_t(lane)].get() : nullptr;
}

void RaceControl::freeze(int lane, int milliseconds) {
    if (Racer* racer = getRacerForLane(lane)) racer->freeze(Clock::now() - startTime_, milliseconds);
}

void RaceControl::beginAnew() {
    if (std::exchange(state_, RaceState::Unknown) != RaceState::Started) return;
    app_.stopMusic();
    for (const Ref<Racer>& racer : racers_) app_.getDisplay().removeRacerAt(racer->lane());
    reset();
    std::exchange(pause_, nullptr)->cancel();  // that track has a clock of its own
}

// --- what the server says ---

void RaceControl::readStatusFromMessage(const RaceStatus& status) {
    const RaceState next = RaceMessages::stateOf(status.state);
    checkTransition(next);
    if (status.start == 0 || next == RaceState::Started || next == RaceState::Finished) {
        hideStartClock();
    } else if (CacheSystemInfo::systeminfo()) {
        updateStartClock(status.start);
    } else {
        CacheSystemInfo::ensureSystemInfo(
            {this, [this, start = status.start](ParamsEnsureSystemInfo*) { updateStartClock(start); }});
    }

    std::vector<int> wanted;
    const bool fOther = std::exchange(fFree_, status.fFree) != status.fFree;
    if (!itemFlag_ || itemFlag_->getItemID() != status.flag || fOther) {
        itemFlag_ = nullptr;
        wanted.push_back(status.flag);
        if (startDialog_) startDialog_->close();
        startDialog_ = nullptr;  // it offers the flag of another track, or for another price
    }
    for (const RacerNews& news : status.racers) {
        Racer* racer = getRacerForLane(news.lane);
        if (!racer) continue;
        if (!racer->readFromStatusMessageChild(news)) app_.getDisplay().removeRacerAt(racer->lane());
        if (racer->item()->getBaseURL().empty()) wanted.push_back(racer->item()->getItemID());
        if (racer->userid() > 0) app_.getDisplay().addFlag(racer->lane(), app_.getPlayerName(racer->userid()));
    }
    if (prizes_.empty()) readPrizes(status);
    if (!wanted.empty()) {
        Mcache::getItemInfo(wanted, {this, [this](ParamsGetItemInfo* found) {
                                         if (found) onItems(*found);
                                     }});
    }
    setState(next);
    if (std::exchange(fReturns_, false)) freeFlagAndIce();
}

// The first and second place take turns, women's prizes come before men's.
void RaceControl::readPrizes(const RaceStatus& status) {
    int number = 0;
    for (const RacePrizeNews& news : status.prizes) {
        const auto prize = make<RacePrize>(1 + number % 2);
        prize->readFromMessage(news);
        if (prize->item()) prize->item()->canWear_ = std::uint32_t(1 + number / 2);
        prizes_.push_back(prize);
        ++number;
    }
}

void RaceControl::onItems(const ParamsGetItemInfo& found) {
    if (!app_.isHere()) return;
    RaceDisplay& display = app_.getDisplay();
    for (const Ref<Item>& item : found.rgitem) {
        if (!item || !std::ranges::count(RaceMessages::FlagItemIDs, item->getItemID())) continue;
        itemFlag_ = item->clone();
        if (fFree_) itemFlag_->buyPriceCoins_ = 0;
        display.setFlag(*item);
        for (const Ref<Racer>& racer : racers_) {
            if (racer->userid() > 0) display.addFlag(racer->lane(), app_.getPlayerName(racer->userid()));
        }
        if (state_ == RaceState::PlaceBets && !startDialog_) {
            display.setBackground(kNoBoard);
            showStartDialog();
        }
    }
    for (const Ref<Racer>& racer : racers_) {
        const auto item = std::ranges::find_if(found.rgitem, [&](const Ref<Item>& one) {
            return one && racer->item() && one->getItemID() == racer->item()->getItemID();
        });
        if (item == found.rgitem.end()) continue;
        racer->updateItem(*item);
        display.addRacer(racer);
        if (state_ == RaceState::Waiting) {
            racer->setVisible(false);
        } else {
            display.setRacerName(*racer);
        }
    }
}

void RaceControl::checkTransition(RaceState next) {
    if (state_ == RaceState::Unknown) return;
    const bool fBack = state_ == RaceState::Started && (next == RaceState::Waiting || next == RaceState::PlaceBets);
    const bool fAgain = state_ == RaceState::Finished && next == RaceState::Started;
    const bool fNeverRan = state_ != RaceState::Started && next == RaceState::Finished && state_ != next;
    if (fBack) {  // its end was missed
        app_.stopMusic();
        if (std::ranges::all_of(racers_, &Racer::hasArrived)) {
            showResults();
        } else {
            for (const Ref<Racer>& racer : racers_) racer->startExitAnimation();
        }
        reset();
    }
    if (fBack || fAgain || fNeverRan)
        Output::error("A race goes from " + std::to_string(int(state_)) + " to " + std::to_string(int(next)));
}

// What was on its way when the connection was lost has not come: the status tells whose flags stand.
void RaceControl::freeFlagAndIce() {
    if (startDialog_ && !startDialog_->isCarried()) putFlagAway();
    if (state_ == RaceState::Started && app_.awaitsHit()) app_.enableIce(true);
}

// --- from state to state ---

void RaceControl::setState(RaceState state) {
    if (state_ == state) return;
    state_ = state;
    if (state == RaceState::Waiting && !pause_) setState(RaceState::PlaceBets);
    if (state == RaceState::PlaceBets) openBets();
    if (state == RaceState::Started) startRace();
    if (state == RaceState::Finished) {
        app_.stopMusic();
        showResults();
        reset();
    }
}

void RaceControl::openBets() {
    RaceDisplay& display = app_.getDisplay();
    prizes_.clear();
    display.removePrizes();
    if (itemFlag_) {
        showStartDialog();
        display.setBackground(kNoBoard);
    }
    for (const Ref<Racer>& racer : racers_) {
        racer->startEntryAnimation();
        if (racer->item() && !racer->item()->getName().empty()) display.setRacerName(*racer);
    }
}

void RaceControl::startRace() {
    app_.startMusic();
    if (startDialog_) startDialog_->close();
    if (startTime_ == 0) {
        startTime_ = Clock::now();
        EnterFrameHelper::addListener({this, &RaceControl::onEnterFrame}, false);
    }
    const int longest = std::ranges::max(racers_, {}, &Racer::finishTime)->finishTime();
    for (const Ref<Racer>& racer : racers_) {
        racer->start(longest);
        if (!app_.isMe(racer->userid())) continue;
        app_.showIce(true);  // he may have been away since he planted his flag
        app_.enableIce(true);
    }
    if (fFree_) return;
    app_.getDisplay().setBackground(kPrizeBoard, {this, [this] { app_.getDisplay().showPrizes(prizes_); }});
}

void RaceControl::reset() {
    app_.enableIce(false);
    app_.showIce(false);
    EnterFrameHelper::removeListener({this, &RaceControl::onEnterFrame}, false);
    startTime_ = 0;
    if (pause_) pause_->cancel();
    pause_ = Delayer::call(RaceMessages::kBetweenRaces, {this, [this] {
                                                             pause_ = nullptr;
                                                             setState(RaceState::PlaceBets);
                                                         }});
    makeRacers();
    app_.getDisplay().removeFlags();
    prizes_.clear();
}

// --- the countdown ---

void RaceControl::updateStartClock(std::int64_t start) {
    constexpr double kTooShortToShow = 2000;
    if (!app_.isHere()) return;
    const double left = double(start - std::int64_t(CacheSystemInfo::systeminfo()->dateCurrentTime()));
    if (left <= 0) {
        if (startDialog_) startDialog_->close();
        return hideStartClock();
    }
    startClock_->start(left);
    app_.addChildAt(startClock_, 0);
    if (left > kTooShortToShow) startClock_->setVisible(true);
}

void RaceControl::hideStartClock() {
    startClock_->stop();
    startClock_->setVisible(false);
}

void RaceControl::onStartClock() {
    if (startDialog_) startDialog_->close();
    if (state_ == RaceState::Waiting || state_ == RaceState::PlaceBets) app_.sendStart();
    startClock_->setVisible(false);
}

// --- flags ---

void RaceControl::showStartDialog() {
    if (!startDialog_) {
        startDialog_ = make<RaceStartDialog>(itemFlag_, Ref<RaceDisplay>(&app_.getDisplay()));
        startDialog_->listen(RaceStartDialog::PLACE_FLAG, this, &RaceControl::onPlaceFlag);
    }
    app_.addChildAt(startDialog_, 0);
    offerFlag();
}

// One for each.
void RaceControl::offerFlag() {
    const auto isMine = [this](const Ref<Racer>& one) { return app_.isMe(one->userid()); };
    if (!startDialog_->isCarried()) startDialog_->setEnabled(std::ranges::none_of(racers_, isMine));
}

void RaceControl::putFlagAway() {
    if (!startDialog_) return;
    startDialog_->removeFlag();
    offerFlag();
}

void RaceControl::onPlaceFlag() {
    const int lane = startDialog_->getFlagSlot();
    const Player* me = Pcache::playerMe();
    if (me && me->money.toNumber() < itemFlag_->getBuyPriceCoins()) return flagError(Kserror::InsufficientMoney);
    if (getRacerForLane(lane)->userid() > 0) return flagError(Kserror::InUse);
    app_.sendPlaceFlag(lane, itemFlag_->getItemID());
}

void RaceControl::readPlaceFlagFromMessage(const FlagPlaced& news) {
    if (news.kserror != Kserror::Success) return flagError(news.kserror);
    Racer* racer = getRacerForLane(news.lane);
    if (!racer) return;
    racer->setUserid(news.userid);
    app_.getDisplay().addFlag(racer->lane(), app_.getPlayerName(news.userid));
    if (app_.isMe(news.userid)) {
        putFlagAway();
        app_.showIce(true);
    }
    if (state_ == RaceState::Waiting || state_ == RaceState::PlaceBets) {
        if (!startClock_->isRunning()) app_.sendStart();
        racer->startWinAnimation(0);
        racer->faceLeft();
    }
    app_.playSound("flag");
}

void RaceControl::flagError(Kserror status) {
    putFlagAway();
    const bool fCheapest = itemFlag_ && itemFlag_->getItemID() == RaceMessages::FlagItemIDs[0];
    FString text = LS(status == Kserror::NotPossible ? "races.error29" : "races.error1");
    if (status == Kserror::TooLate) text = LS("races.error18");
    if (status == Kserror::InUse) text = LS("races.error20");
    if (status == Kserror::InsufficientMoney) {
        text = LS("races.error3");
        if (!fCheapest) text = FS(text.toString() + "\n\n" + LS("races.hint.morerooms").toString());
    }
    const auto box = make<DialogMessageBox>(LS("races.errortitle"), text);
    app_.showDialog(box);
    // The box lies on two lanes: it goes with the bets.
    if (startDialog_) startDialog_->listen("removedFromStage", box.get(), &DialogMessageBox::close);
}

// --- the race ---

void RaceControl::onEnterFrame() {
    const double time = Clock::now() - startTime_;
    std::vector<Racer*> arrivals;
    bool fOver = true;
    for (const Ref<Racer>& racer : racers_) {
        const double progress = racer->getProgress(time);
        fOver &= progress == 1;
        if (progress == 1 && !racer->hasArrived()) {
            const auto isFaster = [&](const Ref<Racer>& other) { return other->finishTime() < racer->finishTime(); };
            racer->arrive(1 + int(std::ranges::count_if(racers_, isFaster)));
            arrivals.push_back(racer.get());
        }
        app_.getDisplay().setRacerProgress(*racer, progress);
    }
    for (Racer* racer : arrivals) arrived(*racer);
    if (fOver) onAllArrived();
}

void RaceControl::arrived(Racer& racer) {
    static constexpr const char* kSounds[] = {"first", "second", "third", nullptr, nullptr, "last"};
    if (const char* sound = kSounds[racer.place() - 1]) app_.playSound(sound);
    if (racer.place() != 1) return;
    racer.startWinAnimation();
    if (app_.isMe(racer.userid())) app_.getDisplay().playConfettiAnimation(racer);
}

void RaceControl::onAllArrived() {
    constexpr double kBeforeResults = 2000;
    app_.stopMusic();
    EnterFrameHelper::removeListener({this, &RaceControl::onEnterFrame}, false);
    Delayer::call(kBeforeResults, {this, [this] {
                                       if (state_ == RaceState::Started) app_.sendFinish();
                                   }});
}

void RaceControl::showResults() {
    const auto mine = std::ranges::find_if(racers_, [&](const Ref<Racer>& one) { return app_.isMe(one->userid()); });
    const int place = mine == racers_.end() ? 0 : (*mine)->place();
    for (const Ref<Racer>& racer : racers_) racer->startExitAnimation();
    if (place == 0) return;
    const auto won = std::ranges::find_if(prizes_, [&](const Ref<RacePrize>& prize) {
        return prize->position() == place && prize->fits(RacePrize::myBody());
    });
    const Ref<RacePrize> prize = won == prizes_.end() ? nullptr : *won;
    if (prize && prize->item()) {
        if (prize->item()->type_ == "emot") {
            app_.updatePlayerEmoticons();
        } else if (!prize->item()->isFurniture()) {
            app_.updatePlayerInventory();
        }
    }
    app_.showDialog(make<RaceResultsDialog>(place, prize));
}

}  // namespace zantalia
