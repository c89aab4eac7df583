#include "client/contests/runway/Catwalk.h"

#include <algorithm>

#include "client/boot/ComponentFactory.h"
#include "client/chat/WorldChatBubble.h"
#include "client/contests/runway/CatwalkThrowing.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/web/SystemLink.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/model/Props.h"
#include "client/protocol/PlainMessages.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Kpopnotify.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldCharacter.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static constexpr int kPointsOfVote = 50, kRoundWithoutFail = 5;
static constexpr std::uint32_t kColorLeft = 0x6699FF, kColorRight = 0xFF4455, kColorNone = 0xAB6B00;
static constexpr double kContestantX[] = {-186, 186}, kPhotoX[] = {-269, 272}, kNameY = 448, kCaptionY = 381,
                        kCaptionLine = 16, kGutters = 9;
static constexpr const char* kPlaces[] = {"contestant1", "contestant2"};

static TextFormat signText(double size, bool fBold = false) {
    return {.font = fBold ? Klocalefont::BOLD : Klocalefont::NORMAL, .size = size, .color = Colors::White};
}

Catwalk::Catwalk()
    : sign_(addChild(make<Sprite>())), counter_(make<Counter>(LS("catwalk.waiting"))), flavor_(make<Flavor>()) {}

Catwalk::~Catwalk() { Kpopnotify::setFSuppress(false); }

// --- the room ---

void Catwalk::onStart() {
    for (int side : {kLeft, kRight}) buildSide(side);
    sign_->addChild(counter_);
    counter_->setPosition(-counter_->width() / 2, 296);
    counter_->listen(Counter::TIMER, this, &Catwalk::onCounterEnd);
    buildControls();
    throwing_ = make<CatwalkThrowing>(*this, labels_);
}

void Catwalk::buildSide(int side) {
    Side& made = sides_[side];
    const double x = kContestantX[side];
    made.vote = addChild(make<VoteButton>());
    made.vote->setName(side ? "vote.right" : "vote.left");
    made.vote->setPosition(x - VoteButton::kWidth / 2, 60);
    made.vote->listen("click", this, [this, side] { onVote(side); });
    made.contestant = make<Contestant>(contest_);
    addChild(made.contestant->getNameLabel())->setPosition(x, kNameY);
    made.buy = addChild(make<BuyOutfitButton>(
        LS("catwalk.buy"), side == kRight, Btncontrol::Function(this, [this, side] { onBuyOutfit(side); })));
    made.buy->setName(side ? "buy.right" : "buy.left");
    made.buy->setPosition(x + (side ? 110 : -155), 120);
    made.buy->setVisible(false);
    made.report = addChild(make<SpriteButtonText>(
        Kbutton::Small(), LS("shell.events.report"), Btncontrol::Function(this, [this, side] { onReport(side); }), 60,
        24));
    made.report->setPosition(made.vote->x() + (side ? VoteButton::kWidth + 12 : -12 - made.report->width()), 84);
    made.report->setVisible(false);
    if (RoomObject* place = world().getItemInRoom(kPlaces[side])) place->setTouchable(false);
}

void Catwalk::buildControls() {
    auto more = addChild(make<SpriteButtonText>(
        Kbutton::Small(), LS("catwalk.more"),
        Btncontrol::Function(this, [] { SystemLink::navigateTo("menu/contest"); }), 110, 26));
    more->setPosition(-475, 90);
    auto help = addChild(make<SpriteButton>(Kbutton::Question(), Btncontrol::Function(this, &Catwalk::onHelp)));
    help->setName("runwayHelp");
    help->setPosition(-348, TextHelper::isOnPhone() ? 52 : 40);  // apart from the bar above
    static const auto& kNone =
        *new Ref<Kbutton>(make<Kbutton>("NoneBtn_default", "NoneBtn_mouseOver", "NoneBtn_Selected", signText(18)));
    fail_ = addChild(make<SpriteButtonText>(kNone, LS("catwalk.fail"), Btncontrol::Function(this, &Catwalk::onFail)));
    fail_->setName("vote.neither");
    fail_->setPosition(-fail_->width() / 2, 420);
    fail_->setTouchable(false);
    WorldChatBubble::keepOff(*fail_);
}

// A pack may have been paid without an answer: he may buy again.
void Catwalk::onReturn() { throwing_->askForItems(); }

void Catwalk::onMyExit() {
    throwing_->end();
    for (CatwalkPlayer& player : roster_) player.star->stop();
    roster_.clear();
    labels_.clear();
    for (Side& side : sides_) side.contestant->remove();
}

// People stand still here: their names stay where they arrived, those of the back row between the rows.
void Catwalk::onEntry(int userid) {
    constexpr double kBackRow = 1500, kLargest = 16, kWidest = 89;  // else names touch each other
    const auto at = world().getCharacterLocation(userid);
    const auto stage = world().getCharacterStageLocation(userid);
    RoomObject* holder = world().getItemInRoom(at && at->b >= kBackRow ? "mask2" : "mask1");
    if (holder && stage) {
        auto label = make<Sprite>();
        label->setTouchable(false);
        const Player* me = isMe(userid) ? Pcache::playerMe() : nullptr;
        auto name = label->addChild(TextHelper::buildCenteredLabel(
            signText(std::min(TextHelper::legible(12), kLargest), true),
            me && me->isGuest ? FString(LS("shell.you")) : FS(world().getName(userid)), 200));
        name->setScale(std::min(1.0, kWidest / name->textWidth()));
        name->setX(-name->width() / 2);
        label->setFilters({Filter::dropShadow(0, 45, 0, 1, 4, 4, 2)});
        label->setScale(1 / holder->scaleX());
        const Point place = SpriteStage2d::mapCoordToLocal(holder, {stage->x, stage->y + 3});
        label->setPosition(place.x, place.y);
        if (const auto before = labels_.find(userid); before != labels_.end()) before->second->removeFromParent();
        labels_[userid] = holder->addChild(label);
    }
    if (isMe(userid)) throwing_->askForItems();
}

void Catwalk::onExit(int userid) {
    const auto label = labels_.find(userid);
    if (label == labels_.end()) return;
    label->second->removeFromParent();
    labels_.erase(label);
}

void Catwalk::colorLabel(int userid, std::uint32_t color) {
    const auto label = labels_.find(userid);
    if (label == labels_.end()) return;
    static_cast<TextField*>(label->second->childAt(0))->setTextFormat({.color = color});
}

// --- what the server says ---

void Catwalk::onMessage(const Message& message) {
    const MsgTag kind = message.getTag();
    if (kind == MsgTag::kTagMessageVotingContestStatus) return receivedStatus(readRecord<ContestNews>(message));
    if (kind == MsgTag::kTagMessageGetCandidates) return receivedCandidates(readRecord<Candidates>(message));
    if (kind == MsgTag::kTagMessageVoteInContest) return receivedVotes(readRecord<ContestVotes>(message));
    if (kind == MsgTag::kTagMessageContestClothes) return receivedClothes(readRecord<EntrantClothes>(message));
    if (kind == MsgTag::kTagMessagePeopleStatus) return receivedRoster(readRecord<PeopleList>(message));
    if (kind == MsgTag::kTagMessageRoomActivity) return receivedActivity(readRecord<RoomActivity>(message));
    throwing_->onMessage(message);
}

bool Catwalk::fits(int contest, const char* what) const {
    if (contest == contest_.getID()) return true;
    Output::trace("ERROR: received " + std::string(what) + " for contest " + std::to_string(contest) +
                  " current contest is " + std::to_string(contest_.getID()));
    return false;
}

void Catwalk::receivedStatus(const ContestNews& news) {
    const bool fKnown = contest_.getID();
    if (!contest_.readFromMessage(news)) return;
    if (contest_.getRound() >= kRoundWithoutFail) fail_->removeFromParent();
    if (!fKnown) dressRoom();
    buildSign();
    showVoting();
}

// No vote counts once the last pair of a finished contest has left.
void Catwalk::showVoting() {
    const bool fPair = sides_[kLeft].contestant->getImage() != nullptr, fVotes = fPair || !contest_.isFinished();
    for (Side& side : sides_) {
        side.vote->setVisible(fVotes);
        side.report->setVisible(fPair && contest_.isPhotoContest() && mayReport());
    }
    fail_->setVisible(fVotes);
    for (const CatwalkPlayer& player : roster_) {
        if (!fVotes && player.star->parent()) player.star->fadeOut();
    }
}

void Catwalk::dressRoom() {
    for (Side& side : sides_) side.vote->setLights(contest_.isClothingContest());
    if (contest_.isClothingContest()) return;
    const double top = TextHelper::isOnPhone() ? 62 : 50;  // a finger just below a key above doesn't vote
    sides_[kLeft].vote->resize(-220, top, 350, 345 - top);
    sides_[kRight].vote->resize(-50, top, 350, 345 - top);
    // The backdrop lies behind the entrants, who hang in the room.
    constexpr int kLayer = 15;
    loadPicture("backdrop_photo.jpg", {this, [this](const Ref<DisplayObject>& picture) {
                                           auto backdrop = make<Sprite>();
                                           backdrop->addChild(picture);
                                           backdrop->setTouchable(false);
                                           auto shade = backdrop->addChild(make<Sprite>());
                                           Paint dusk;
                                           dusk.kind = Paint::Linear;
                                           dusk.matrix = Matrix(0, 600, -600, 0, 0, 100);
                                           dusk.stops = {{0, 0}, {1, 0xB3000000}};
                                           shade->graphics().beginFill(dusk);
                                           shade->graphics().drawRect(0, 100, 990, 600);
                                           shade->graphics().endFill();
                                           world().addItemToRoomXY(backdrop, -495, 0, 0, kLayer);
                                       }});
}

void Catwalk::buildSign() {
    sign_->removeChildren();
    progress_ = sign_->addChild(make<CatwalkProgressBar>());
    progress_->setPosition(-475, 40);
    progress_->update(contest_);
    TextHelper::addDialogText(
        *sign_, contest_.isFinished() ? LS("catwalk.over") : LS("catwalk.contestantsLeft", contest_.getAlive()), -475,
        65, signText(15));
    const auto centred = [this](const FString& words, double size, double y) {
        auto text = sign_->addChild(TextHelper::buildCenteredLabel(signText(size, size > 20), words, 190));
        text->setPosition(-95, y);
    };
    if (!contest_.isFinished()) centred(LS("catwalk.instructions"), 15, 188);
    centred(contest_.getTitle(), 24, 225);
    if (!contest_.isFinished()) sign_->addChild(counter_);
    sign_->setTouchable(false);
}

// --- pairs ---

void Catwalk::receivedCandidates(const Candidates& news) {
    if (!contest_.getID()) return Output::trace("Ignoring candidates because don't have contest info yet");
    if (!fits(news.contest, "candidates")) return;
    if (news.count != 1) return Output::trace("ERROR: received " + std::to_string(news.count) + " pairs");
    const std::vector<EntrantPair> pairs = news.wholePairs();
    if (pairs.empty()) return Output::trace("ERROR: Candidates message has no children");
    for (int side : {kLeft, kRight}) {
        RoomObject* place = world().getItemInRoom(kPlaces[side]);
        if (!place) return;
        sides_[side].contestant->addImage(pairs[0].entrants[std::size_t(side)], *this, Ref<Sprite>(place),
                                          {this, [this, side](Contestant&) { onContestantImageLoaded(side); }});
        sides_[side].buy->setVisible(contest_.isClothingContest());
    }
    showVoting();
    counter_->start(news.secondsLeft.value_or(Candidates::kTimeBetweenCandidatesInSeconds));
    hasVoted_ = false;
    for (const auto& [user, label] : labels_) colorLabel(user, Colors::White);
    for (CatwalkPlayer& player : roster_) {
        if (player.star->parent()) player.star->fadeOut();
        player.vote = kNoVote;
    }
    fail_->setTouchable(false);
    constexpr double kOld = 5 * kMinutes;
    if (progress_ && Clock::now() - progress_->getLastUpdateTime() > kOld) progress_->update(contest_);
}

void Catwalk::onContestantImageLoaded(int side) {
    if (!isHere()) return;
    Side& shown = sides_[side];
    shown.vote->enable(true);
    fail_->setTouchable(true);
    Kpopnotify::setFSuppress(!hasVoted_);  // a notice would lie on a picture, and his time runs
    const double x = (contest_.isPhotoContest() ? kPhotoX : kContestantX)[side];
    shown.contestant->getImage()->setX(x - shown.contestant->getImage()->width() / 2);
    if (!contest_.isPhotoContest()) return;
    const Ref<LocaleTextField>& caption = shown.contestant->getDescription();
    const Ref<TextButton>& owner = shown.contestant->getNameLabel();
    addChild(caption);
    if (TextHelper::isOnPhone()) {  // two lines of larger letters would touch the frame and the lamps
        constexpr double kBelowFrame = kCaptionY + 8, kWidthMax = 420;
        caption->setScale(1);
        TextHelper::scaleToSize(*caption, kWidthMax - owner->width());
        const double left = x - (caption->width() + owner->width()) / 2;
        caption->setPosition(left, kBelowFrame);
        owner->setPosition(left + caption->width() + owner->width() / 2, kBelowFrame);
        return;
    }
    caption->setPosition(x - caption->width() / 2, kCaptionY);
    owner->setPosition(x, kCaptionY + std::max(kCaptionLine, caption->height() - kGutters));
}

void Catwalk::onCounterEnd() {
    Kpopnotify::setFSuppress(false);
    for (Side& side : sides_) side.contestant->remove();
    showVoting();
}

// --- the player's vote ---

void Catwalk::onVote(int side) {
    if (!sendVote(side)) return;
    colorLabel(myId(), side ? kColorRight : kColorLeft);
    sides_[1 - side].vote->setState("up");
    world().playSound("spotlight");
}

void Catwalk::onFail() {
    constexpr double kPause = 2000;
    if (Clock::now() - clickFailTime_ < kPause) return;
    clickFailTime_ = Clock::now();
    if (!sendVote(kFail)) return;
    colorLabel(myId(), kColorNone);
    for (Side& side : sides_) side.vote->setState("up");
}

bool Catwalk::sendVote(int vote) {
    ContestVote cast{.userid = myId()};
    if (vote != kFail) {
        cast.plus = {sides_[vote].contestant->getEntryID()};
        cast.minus = {sides_[1 - vote].contestant->getEntryID()};
    }
    const ContestVotes votes{contest_.getID(), vote != kFail, {cast}};
    if (!world().insist(MsgTag::kTagMessageVoteInContest, votes)) return false;
    Kpopnotify::setFSuppress(false);
    if (std::exchange(hasVoted_, true)) return true;
    score_ += kPointsOfVote;
    world().keep(MsgTag::kTagMessageRoomActivity, RoomActivity{.score = score_});
    return true;
}

// --- everybody's votes ---

void Catwalk::receivedVotes(const ContestVotes& news) {
    if (!fits(news.contest, "results")) return;
    for (const ContestVote& vote : news.votes) {
        const auto player = std::ranges::find(roster_, vote.userid, &CatwalkPlayer::userid);
        if (player == roster_.end()) continue;
        if (!news.fForOne.value_or(false)) {
            showVote(*player, kFail);
        } else if (vote.plus) {
            for (int side : {kLeft, kRight}) {
                if (sides_[side].contestant->getEntryID() == vote.plus->id) showVote(*player, side);
            }
        }
        testFlavor();
    }
}

void Catwalk::showVote(CatwalkPlayer& player, int vote) {
    player.vote = vote;
    colorLabel(player.userid, vote == kFail ? kColorNone : vote == kLeft ? kColorLeft : kColorRight);
    if (vote == kFail) return player.star->stop();
    if (!contest_.isClothingContest()) return;
    constexpr double kHeight = 190, kSpread = 20;
    addChild(player.star);
    player.star->animate({kContestantX[vote], kHeight + Chance::below(int(kSpread))});
}

void Catwalk::testFlavor() {
    constexpr std::size_t kLeastPeople = 4;
    if (roster_.size() < kLeastPeople) return;
    const auto all = std::ptrdiff_t(roster_.size());
    const auto left = std::ranges::count(roster_, int(kLeft), &CatwalkPlayer::vote);
    const auto right = std::ranges::count(roster_, int(kRight), &CatwalkPlayer::vote);
    const auto fail = std::ranges::count(roster_, int(kFail), &CatwalkPlayer::vote);
    const char* key =
        left == all || right == all            ? "catwalk.flavor.unanimous"
        : left + right == all && left == right ? "catwalk.flavor.split"
        : fail == all                          ? "catwalk.flavor.fail"
                                               : nullptr;
    if (key && flavor_->start(LS(key))) addChild(flavor_);
}

void Catwalk::receivedRoster(const PeopleList& news) {
    if (!news.people) return;
    std::vector<CatwalkPlayer> roster;
    for (const PersonInfo& person : news.people->list) {
        const int userid = person.userid;
        const auto known = std::ranges::find(roster_, userid, &CatwalkPlayer::userid);
        if (known == roster_.end()) {
            roster.push_back({userid, make<Star>()});
        } else {
            roster.push_back(*known);
            roster_.erase(known);
        }
    }
    for (CatwalkPlayer& gone : roster_) gone.star->stop();
    roster_ = std::move(roster);
}

// --- clothes, reports, help ---

void Catwalk::onBuyOutfit(int side) {
    world().ask(*messageWith(
        MsgTag::kTagMessageContestClothes, ContestClothes(contest_.getID(), sides_[side].contestant->getEntryID())));
}

void Catwalk::receivedActivity(const RoomActivity& news) {
    if (isMe(news.userid.value_or(0))) score_ = news.score.value_or(score_);
}

void Catwalk::receivedClothes(const EntrantClothes& clothes) {
    if (!fits(clothes.contest, "clothes")) return;
    for (Side& side : sides_) {
        if (side.contestant->getEntryID() != clothes.entry) continue;
        if (!clothes.items.empty()) world().shop("quick", myId(), clothes.items);
        return;
    }
}

bool Catwalk::mayReport() const {
    if (Props::Social::isAlone()) return false;
    const Ref<WorldCharacter> me = world().getCharacter(myId());
    return contest_.getRound() <= kRoundWithoutFail || (me && me->isModerator());
}

void Catwalk::onReport(int side) {
    if (!mayReport()) return;
    const Ref<Contestant> shown = sides_[side].contestant;
    // Until he says yes, another photo may hang there.
    ask(LS("shell.events.report.confirm.title"), LS("shell.events.report.confirm.photo"),
        {this, [shown, reported = shown->getEntrant()] {
             shown->sendReportToServer(reported);
             inform(LS("shell.events.report.success.title"), LS("shell.events.report.success.text"));
         }});
}

void Catwalk::onHelp() {
    if (help_) return;
    // The dialog stands in the room, which takes it away again.
    const auto leave = [this] { std::exchange(help_, nullptr)->removeFromParent(); };
    auto dialog = make<DialogMessageBox>(
        LS("catwalk.help.title"), LS("catwalk.help.content", contest_.getTotalEntrants(), contest_.getAlive()),
        DialogBase2::Dlbs{DialogBase2::createDlbClose(Dlb::Function(this, leave))}, 300, false, false);
    const double larger = TextHelper::legible(13) / 13;
    auto holder = make<Sprite>();
    holder->listen("escape", this, leave);
    holder->addChild(dialog)->setScale(larger);
    help_ = world().addItemToRoomXY(holder, int(-150 * larger), int(290 - 100 * larger), 0, 62);
}

static const Components::Entry<Catwalk> kCatwalkModule("catwalk");

}  // namespace zantalia
