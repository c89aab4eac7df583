#include "client/roomgames/jobs/cafe/DezUzev.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/core/web/SystemLink.h"
#include "client/quests/QuestHint.h"
#include "client/roomgames/jobs/Menu.h"
#include "client/roomgames/jobs/cafe/Cups.h"
#include "client/roomgames/jobs/cafe/Survey.h"
#include "client/world/RoomObject.h"
#include "client/world/RoomSound.h"

namespace zantalia {

using runtime::make;
using runtime::Sprite;
using runtime::Xml;

static constexpr int kCafePlaceID = 107;
static constexpr char kCoffee[] = "coffee", kBehindCounter[] = "behindCounter";
static constexpr double kCafeNotice = 8000;
enum CoffeeLine { kMakingIt = 1, kItIsReady = 2, kThanksForIt = 3 };
enum CafePopup { kWelcomeBarista, kShiftHasEnded, kOnceAVisit };

DezUzev::DezUzev() : JobRoom(kCafePlaceID, FS("Zaru")) {}
DezUzev::~DezUzev() = default;

void DezUzev::onStart() {
    JobRoom::onStart();
    promptHelpWanted_ =
        make<JobSign>(LS("buzz.helpwanted"), runtime::Callback<void()>(this, &DezUzev::onClickOfBaristaSlot));
    promptMakeCoffe_ =
        make<JobSign>(LS("buzz.makecoffee"), runtime::Callback<void()>(this, &DezUzev::onClickCoffeMachine));
    put(promptHelpWanted_, "helpWanted");
    put(promptMakeCoffe_, "makeCoffee");
    put(steam_ = make<Sprite>(), "steam");
    steam_->setTouchable(false);

    coffeeCup_ = putButton("kCoffee_Cup", "coffeeCup", {this, &DezUzev::onCoffeeCupClick});
    coffeeCup_->setVisible(false);
    surveyButton_ = putButton("kMagazine", "magazine", {this, &DezUzev::showSurveyMenu});
    QuestHint::register_(QuestHint::kHintSurvey, this);

    auto stereo = make<Sprite>();
    stereo->setTouchable(false);
    put(stereo, "stereo");
    for (const Xml& clip : world().getRoomXML().child("Stereos").children("Stereo")) {
        if (clip.integer("id") != 1) continue;
        loadPicture(clip["file"], {this, [stereo](const Ref<DisplayObject>& picture) { stereo->addChild(picture); }});
    }
    openFloor(kBehindCounter, false);
}

void DezUzev::onLoaded() {
    watchItem("zaru", {this, [this] {
                           const bool fCup = coffeeCup_->visible();
                           isUserBarista() ? onClickCoffeMachine() : onCoffeeCupClick();  // a guest means the cup there
                           return fCup || isUserBarista();
                       }});
    watchItem("counter", {this, &DezUzev::isUserBarista});  // who stands behind it isn't told that it is closed
}

void DezUzev::onMyExit() {
    for (const Ref<Cancellable>& waiting : {brewing_, drinking_}) {
        if (waiting) waiting->cancel();
    }
    QuestHint::unregister(HintPattern(QuestHint::kHintSurvey), this);
    closeSurvey();
    if (cups_) cups_->disposeCups();
    JobRoom::onMyExit();
}

// --- the barista ---

void DezUzev::onSlotMade(Slot& slot) {
    if (slot.Type() == "barista") addJob(slot, promptHelpWanted_.get());
}

void DezUzev::onClickOfBaristaSlot() {
    const Slot* job = freeSlot("barista");
    if (!job) return;
    if (fHasWorked_) return showPopUpBox(kOnceAVisit, kCafeNotice);
    claim(*job);
}

void DezUzev::onTaken(Slot& slot, int userid) {
    Job* job = jobAt(slot.SlotNum());
    if (!job) return;
    job->takeJob(userid, Job::kShift);
    dress(userid);
    showCupGame();
    if (!isMe(userid)) return;
    fHasWorked_ = true;
    walkToWork(slot, kBehindCounter, {this, [this] {
                                          fAtWork_ = true;
                                          world().rotateTo(myId(), 0, true);  // to his guests
                                          showPopUpBox(kWelcomeBarista, kCafeNotice);
                                      }});
    sendVeskInformationToServer(0, "becomeBarista");
    job->sendJobStartMessage(world());
    job->showJobClock(world());
}

void DezUzev::dress(int userid) {
    const Slot* slot = slotOf(userid, "barista");
    if (!slot) return;
    holdInHand(userid, "");
    jobAt(slot->SlotNum())->wearUniform(world(), uniformOf("Barista", userid));
    if (!cups_) showCupGame();
}

void DezUzev::onFreed(Slot& slot, int userid) {
    Job* job = jobAt(slot.SlotNum());
    if (!job) return;
    requestClothes(userid);
    job->leaveJob();
    if (isMe(userid)) {
        fAtWork_ = false;
        world().rotateTo(myId(), 0);
        leaveWork(kBehindCounter);
    }
    if (cups_) cups_->disposeCups();
    cups_ = nullptr;
    if (brewing_) brewing_->cancel();
    showCup(false);
}

// What brews now is nobody's, also while the server hasn't answered.
void DezUzev::leaveJob() {
    const Slot* slot = slotOf(myId(), "barista");
    if (!slot) return;
    if (brewing_) brewing_->cancel();
    request(*slot, false);
}

void DezUzev::onReceivedEnd() {
    leaveJob();
    showPopUpBox(kShiftHasEnded, kCafeNotice);
}

// Whoever comes out from behind the counter has had enough.
void DezUzev::onMyMove(const Position& to) {
    closeSurvey();
    fFetches_ = spot("pickUp").contains(to);
    if (!fAtWork_ || !myJob() || spot(kBehindCounter).contains(to)) return;
    closePopUp();
    myJob()->sendJobLeaveMessage(world());
    leaveJob();
}

void DezUzev::onControls() {
    promptHelpWanted_->setVisible(BaristaUserID() == 0);
    promptMakeCoffe_->setVisible(isUserBarista() && !isCoffeeBrewing_);
    const bool fMayBrew = isUserBarista() && !coffeeCup_->visible();
    if (RoomObject* machine = world().getItemInRoom("zaru")) machine->setCursor(fMayBrew ? "coffeecup" : "");
}

void DezUzev::onEntry(int userid) {
    JobRoom::onEntry(userid);
    if (isMe(userid)) return sendEcho("IsCoffeeBrewed");
    if (hasCoffee(myId())) sendEcho("WearingCoffeeGloves");
}

// --- coffee: every program brews it when the barista's word comes back ---

void DezUzev::onEchoMessage(int userid, const Words& words) {
    const std::string& verb = words[0];
    if (verb == "StartedMakingCoffee") {
        fAwaitsCup_ = true;
        if (userid == BaristaUserID()) makeCoffee();
    }
    // The barista may have gone just before, and what newcomers are told of may be taken by now.
    if (verb == "CoffeeCupReady" && BaristaUserID() && std::exchange(fAwaitsCup_, false)) showCup(true);
    if (verb == "IsCoffeeBrewed" && !isMe(userid) && coffeeCup_->visible()) sendEcho("CoffeeCupReady");
    if (verb == "WearingCoffeeGloves") holdInHand(userid, kCoffee);
    if (verb == "CoffeeTaken") {
        if (isMe(userid)) sendRoomChat(kThanksForIt);
        holdInHand(userid, kCoffee);
        showCup(false);
    }
    const bool fGuess = verb == "first" || verb == "second" || verb == "third";
    if (fGuess && words.size() > 1 && cups_) cups_->cupClicked(std::atoi(words[1].c_str()), -1, userid);
}

bool DezUzev::hasCoffee(int userid) const { return inHandOf(userid) == kCoffee; }

void DezUzev::onClickCoffeMachine() {
    if (!isUserBarista() || coffeeCup_->visible()) return;
    sendEcho("StartedMakingCoffee");
    sendVeskInformationToServer(0, "makeCoffee");
}

void DezUzev::makeCoffee() {
    constexpr double kShortest = 1500;
    espressoMachineSound_ = world().playSound("coffee_maker");
    isCoffeeBrewing_ = true;
    if (isUserBarista()) sendRoomChat(kMakingIt);
    showSteam(1);
    if (brewing_) brewing_->cancel();
    const double length = espressoMachineSound_ ? espressoMachineSound_->getLength() : 0;
    brewing_ = Delayer::call(std::max(length, kShortest), {this, &DezUzev::onBrewed});
    onControls();
}

void DezUzev::onBrewed() {
    constexpr double kDrips = 1500;
    showSteam(2);
    brewing_ = Delayer::call(kDrips, {this, [this] {
                                          showSteam(3);
                                          if (!isUserBarista()) return;
                                          sendEcho("CoffeeCupReady");
                                          sendRoomChat(kItIsReady);
                                      }});
}

void DezUzev::showSteam(int clip) {
    steam_->removeChildren();
    if (clip == 0) return;
    loadPicture("steam_00" + std::to_string(clip) + ".svg",
                {this, [this](const Ref<DisplayObject>& picture) {
                     steam_->removeChildren();
                     if (isCoffeeBrewing_) steam_->addChild(picture);
                 }});
}

void DezUzev::showCup(bool fReady) {
    isCoffeeBrewing_ = fReady;
    coffeeCup_->setVisible(fReady);
    if (!fReady) showSteam(0);
    onControls();
}

void DezUzev::onCoffeeCupClick() {
    if (!coffeeCup_->visible()) return;
    if (isUserBarista()) {
        sendRoomChat(kItIsReady);
        return sendVeskInformationToServer(0, "coffeeReady");
    }
    if (!fFetches_) leavePlace();  // a second tap doesn't cost him his seat
    world().walkTo(myId(), spot("pickUp"), {this, [this](int) { afterTakingCoffee(); }});
}

void DezUzev::afterTakingCoffee() {
    constexpr double kFirstSip = 1500;
    if (!isHere() || myJob()) return;
    pausePointer();
    sendEcho("CoffeeTaken");
    sendVeskInformationToServer(0, "takeCoffeeCup");
    drinking_ = Delayer::call(kFirstSip, {this, [this] {
                                              resumePointer();
                                              comeBack();
                                          }});
}

// --- the cups ---

void DezUzev::showCupGame() {
    constexpr double kForFingers = 3;  // as large as they stand on the counter
    const Xml games = world().getRoomXML().child("CupGames");
    if (!games.flag("enabled")) return;
    if (cups_) cups_->disposeCups();
    cups_ = make<Cups>(*this, games);
    auto holder = make<Sprite>();
    holder->addChild(cups_)->setScale(kForFingers);
    put(holder, "cups");
}

void DezUzev::sendStartCupGameMessage(int startingPositionOfTheBall) {
    const int games = int(world().getRoomXML().child("CupGames").children("Game").size());
    world().keep(
        MsgTag::kTagMessageStart,
        StartWork{.duration = CupGame::kLongest, .start = startingPositionOfTheBall, .least = 1, .most = games});
}

void DezUzev::onReceivedStart(const WorkStarted& news) {
    if (news.time > 0 || !cups_) return;  // that was a job's
    cups_->cupClicked(news.start.value_or(0) + 1, news.gameID.value_or(0), BaristaUserID());
}

// --- the magazine ---

void DezUzev::showSurveyMenu() {
    constexpr double kWidth = 240, kRow = 36, kX = 375, kY = 180;
    if (surveyMenu_ || surveyScreen_) return closeSurvey();
    std::vector<HoverList::Row> rows;
    for (const Xml& survey : world().getRoomXML().child("Surveys").children("Survey")) {
        rows.push_back({LS(survey["caption"])});
    }
    surveyMenu_ =
        make<Menu>(HoverList::Look{kWidth, kRow, 14}, rows, HoverList::Chosen(this, &DezUzev::showSurveyScreen));
    surveyMenu_->listen("escape", this, &DezUzev::closeSurvey);
    putOnScreen(surveyMenu_, kX, kY, kRow);
}

void DezUzev::showSurveyScreen(int survey) {
    constexpr double kX = 285, kY = 130, kRow = 36;
    closeSurvey();
    const Xml chosen = world().getRoomXML().child("Surveys").children("Survey")[std::size_t(survey)];
    surveyScreen_ = make<Survey>(
        world().getRoomURL() + "/", chosen["path"],
        runtime::Callback<void(bool)>(
            this,
            [this](bool fComplete) {
                SystemLink::questEvent("do(107, survey)");
                if (fComplete) sendVeskInformationToServer(0, "surveyComplete");
            }),
        runtime::Callback<void()>(this, &DezUzev::closeSurvey));
    surveyScreen_->listen("escape", this, &DezUzev::closeSurvey);
    putOnScreen(surveyScreen_, kX, kY, kRow);
}

void DezUzev::closeSurvey() {
    if (const Ref<Sprite> menu = std::exchange(surveyMenu_, nullptr)) menu->removeFromParent();
    if (const Ref<Survey> screen = std::exchange(surveyScreen_, nullptr)) screen->removeFromParent();
}

bool DezUzev::placeHint(const Ref<DisplayObject>& hint, const std::string&) {
    surveyButton_->parent()->addChild(hint);
    hint->setPosition(surveyButton_->x(), surveyButton_->y());
    return true;
}

static const Components::Entry<DezUzev> kDezUzevModule("dezuzev");

}  // namespace zantalia
