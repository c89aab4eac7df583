#include "client/world/DanceOff.h"

#include <algorithm>

#include "client/avatar/Animation3D.h"
#include "client/avatar/Person.h"
#include "client/avatar/WorldPerson.h"
#include "client/avatar/WorldPersonImage.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/diag/Output.h"
#include "client/model/OpenQuestions.h"
#include "client/model/Pcache.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/SpriteHelper.h"
#include "client/world/DanceOffDialog.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldEvent.h"
#include "client/world/WorldMessageHandler.h"
#include "runtime/InputEvents.h"
#include "runtime/LastTap.h"
#include "runtime/Stage.h"

namespace zantalia {

static constexpr double kPanelX = 35, kPanelY = 75, kResultDelay = 4000;
static constexpr char kBattleStation[] = "districts/beat_street/battle_station";

// In the order in which the server counts them, from 1.
static constexpr struct {
    const char *key, *picture;
    std::uint32_t glow;
} kMoveColors[] = {
    {"r", "DanceOff_Red", 0xFF0000}, {"g", "DanceOff_Green", 0x00FF00}, {"b", "DanceOff_Blue", 0x0000FF}};

DanceOff::DanceOff(WorldClient& world)
    : world_(world),
      resultTimer_(runtime::make<runtime::Timer>(kResultDelay, 1, runtime::Listener(this, &DanceOff::showResult))) {}
DanceOff::~DanceOff() { closePanels(); }

void DanceOff::tell(int userid, DanceAction::Kind action) {
    if (WorldMessageHandler* handler = world_.getMessageHandler()) handler->tellDanceOffStatus(userid, action);
}

std::string DanceOff::nameOf(int userid) const {
    const Player* player = Pcache::getPlayer(userid);
    return player ? player->getName() : "";
}

// --- asking and leaving ---

bool DanceOff::invite(int userid) {
    if (state_ >= kStatePlaying && userid == opponent_) return false;
    if (!world_.getPerson(userid)) return showNotice("danceoff.elsewhere", userid), false;
    removeDanceOffRequestFromUser();
    exitGame();
    opponent_ = userid;
    state_ = kStateRequestPending;
    showWaiting();
    return true;
}

void DanceOff::exitGame() {
    if (opponent_) tell(opponent_, state_ >= kStatePlaying ? DanceAction::kEnd : DanceAction::kRefuse);
    reset();
    fInitiatedExit_ = true;
}

// The two have nothing to do with each other any more.
void DanceOff::leave(int userid) {
    removeDanceOffRequestFromUser(userid);
    if (userid == opponent_) exitGame();
}

void DanceOff::reset() {
    removeGlow();
    resultTimer_->reset();
    state_ = kStateIdle;
    opponent_ = 0;
    fInitiatedExit_ = false;
    closePanels();
}

void DanceOff::onPersonLeft(int userid) {
    removeDanceOffRequestFromUser(userid);
    if (userid == opponent_) reset();
}

void DanceOff::removeDanceOffRequestFromUser(int userid) {
    const auto panels = panels_;
    for (const Ref<DanceOffDialog>& panel : panels) {
        if (!panel->requester || (userid && panel->requester != userid)) continue;
        tell(panel->requester, DanceAction::kRefuse);
        close(panel);
        if (state_ == kStateAsked) state_ = kStateIdle;  // free for the next who asks
    }
}

// --- what the other one does ---

// Who asks him, or whom he has asked or dances with. What others said to him before may come late.
bool DanceOff::isWith(int userid) const {
    return userid == opponent_ || std::ranges::count(panels_, userid, &DanceOffDialog::requester) > 0;
}

void DanceOff::receivedStatus(const UserAction& news) {
    const auto& [userid, action] = news;
    if (!world_.getPerson(userid)) return;
    if (wins_ < 0 && world_.getMessageHandler())
        world_.getMessageHandler()->sendRequestPlayerRecord(kDanceOffWinsOfDay);
    const State before = state_;
    switch (action) {
        case DanceAction::kAsk:
            return state_ == kStateIdle ? showRequest(userid) : tell(userid, DanceAction::kBusy);
        case DanceAction::kStart:
            removeDanceOffRequestFromUser();
            reset();
            opponent_ = userid;
            state_ = kStatePlaying;
            return showBoard();
        case DanceAction::kRefuse:
            if (!isWith(userid) || before > kStateAsked) return;
            reset();
            return showNotice(before == kStateAsked ? "danceoff.cancelled" : "danceoff.rejected", userid);
        case DanceAction::kEnd: {
            if (!isWith(userid)) return;
            const bool fTell = !fInitiatedExit_ && before != kStateIdle && before != kStateRequestPending;
            reset();
            if (fTell) showNotice(before == kStateAsked ? "danceoff.cancelled" : "danceoff.hasleft", userid);
            return;
        }
        case DanceAction::kBusy:
            if (state_ != kStateRequestPending || userid != opponent_) return;
            reset();
            return showNotice("danceoff.busy", userid);
    }
}

void DanceOff::showRequest(int userid) {
    state_ = kStateAsked;
    auto panel = runtime::make<DanceOffDialog>(LS("danceoff.request", nameOf(userid)));
    panel->requester = userid;
    panel->addButton(
        LS("danceoff.accept"), {this, [this, userid] {
                                    WorldMessageHandler* handler = world_.getMessageHandler();
                                    if (!handler || !handler->sendDanceOffStatus(userid, DanceAction::kAccept)) return;
                                    reset();
                                }});
    panel->addButton(LS("danceoff.reject"), {this, [this, userid] {
                                                 tell(userid, DanceAction::kRefuse);
                                                 reset();
                                             }});
    show(panel);
    runtime::LastTap::opened(*panel);
}

// --- the duel ---

void DanceOff::updateAnimations(const std::vector<DanceOffAnimation>& moves) {
    moves_.clear();  // another body has others
    for (const DanceOffAnimation& move : moves) {
        if (move.color.empty()) continue;
        auto [held, fNew] = moves_.try_emplace(move.color, move);
        if (!fNew && move.level > held->second.level) held->second = move;
    }
}

void DanceOff::showBoard() {
    auto board = runtime::make<DanceOffDialog>(LS("danceoff.choose", nameOf(opponent_)));
    for (const auto& color : kMoveColors) {
        const auto move = moves_.find(color.key);
        const std::string key = color.key;
        board->addMove(
            color.picture, move == moves_.end() ? "" : move->second.name, {this, [this, key] { choose(key); }});
    }
    board->addCloseButton({this, &DanceOff::exitGame});
    show(board);
}

void DanceOff::choose(const std::string& color) {
    const auto move = moves_.find(color);
    if (move == moves_.end() || !world_.getMessageHandler()) return;
    if (!world_.getMessageHandler()->sendDanceOffMove(move->second.url, move->second.id)) return;
    closePanels();
    if (world_.getPerson(opponent_)) showWaiting();
}

void DanceOff::receivedResult(const DanceResult& result) {
    if (state_ != kStatePlaying) return Output::info("Error: received dance off result but not playing");
    closePanels();
    state_ = kStateResult;
    winner_ = reward_ = 0;
    for (const DancedMove& move : result.moves) {
        // Whose partner has gone dances alone no further.
        if (!doMove(move.userid, move.animation, move.color)) return;
        if (!move.fWon) continue;
        winner_ = move.userid;
        reward_ = move.reward;
    }
    if (winner_ && winner_ == world_.getUserID()) {
        ++wins_, --toLeaderboard_, ++winsInRow_;
    } else {
        if (winner_) ++losses_;
        winsInRow_ = 0;
    }
    resultTimer_->reset();
    resultTimer_->start();
}

// None for a move that isn't among those of the dancer. One that has only been danced has no name but its address.
static const Animation3D* findMove(const WorldPerson& dancer, const std::string& address) {
    for (const auto& [name, move] : dancer.getPerson()->getAnimations()) {
        if (move->url_ == address && name != address) return move.get();
    }
    return nullptr;
}

bool DanceOff::doMove(int userid, const std::string& url, int type) {
    const Ref<WorldPerson> dancer(world_.getPerson(userid));
    if (!dancer) {
        reset();
        return false;
    }
    const std::uint32_t glow = type >= 1 && type <= 3 ? kMoveColors[type - 1].glow : 0;
    FilterHelper::setFiltersFor(dancer->getPersonImage(), {runtime::Filter::glow(glow, 0.9, 16, 16, 1)});
    glowing_.push_back(userid);
    const std::string address = Interface::imagePathOffset() + url;
    dancer->startAnimation(address, true, 0);
    if (dancer->isMe()) {
        world_.getMessageHandler()->requestStartAnimation(
            {.user = userid, .animation = address, .angle = 0, .fNoEcho = true, .fEarn = true});
    }
    const auto head = dancer->getHeadBounds(&world_);
    const Animation3D* move = findMove(*dancer, address);
    if (!head || !move) return true;
    auto label = runtime::make<DanceOffMoveDisplay>(move->name_, move->level_, glow);
    label->setPosition(head->center().x - label->width() / 2, head->y - 40);
    world_.addChild(label);
    label->start();
    return true;
}

void DanceOff::removeGlow() {
    for (int userid : std::exchange(glowing_, {})) {
        if (WorldPerson* dancer = world_.getPerson(userid)) FilterHelper::removeFiltersFor(dancer->getPersonImage());
    }
}

void DanceOff::showResult() {
    removeGlow();
    state_ = kStatePlaying;
    const bool fWon = winner_ && winner_ == world_.getUserID();
    const char* text = fWon ? "danceoff.won" : winner_ ? "danceoff.lost" : "danceoff.draw";
    std::string words = LS(text, nameOf(opponent_)).toString();
    if (fWon && reward_ > 0) words += " " + LS("danceoff.reward", reward_).toString();
    if (fWon && winsInRow_ > 1) words += " " + LS("danceoff.inarow", winsInRow_).toString();
    if (wins_ >= 0) words += "\n" + LS("danceoff.today", wins_, losses_).toString();
    if (wins_ >= 0 && toLeaderboard_ > 0 && world_.getRoomName() == kBattleStation) {
        words += "\n" + LS("danceoff.toleaderboard", toLeaderboard_).toString();
    }
    const char* icon = fWon ? "DanceOff_Won" : winner_ ? "DanceOff_Lost" : "DanceOff_Draw";
    auto panel = runtime::make<DanceOffDialog>(words, icon);
    panel->addButton(LS("danceoff.again"), {this, [this] {
                                                closePanels();
                                                if (state_ == kStatePlaying) showBoard();
                                            }});
    panel->addButton(LS("danceoff.leave"), {this, &DanceOff::exitGame});
    show(panel);
}

void DanceOff::receivedRecord(const DanceRecord& record) {
    if (record.userid != world_.getUserID()) return;
    wins_ = record.won;
    losses_ = record.total - record.won;
    toLeaderboard_ = record.toLeaderboard;
}

// --- panels ---

void DanceOff::showWaiting() {
    auto panel = runtime::make<DanceOffDialog>(LS("danceoff.waiting", nameOf(opponent_)));
    panel->addButton(LS("danceoff.cancel"), {this, &DanceOff::exitGame});
    show(panel);
}

void DanceOff::showNotice(const char* text, int userid) {
    closeNotice();
    auto panel = runtime::make<DanceOffDialog>(LS(text, nameOf(userid)));
    panel->addButton(LS("dialog.button_close"), {this, &DanceOff::closeNotice});
    notice_ = panel;
    show(panel);
}

// Somebody's question may stand below.
void DanceOff::closeNotice() {
    if (const Ref<DanceOffDialog> notice = notice_.lock()) close(notice);
}

void DanceOff::show(const Ref<DanceOffDialog>& panel) {
    const int with = panel->requester ? panel->requester : opponent_;
    if (with) OpenQuestions::add(OpenQuestions::Duel, with, {panel, [this, with] { leave(with); }});
    if (stageGlobal()->softKeyboard()) stageGlobal()->setFocus(nullptr);  // it would push the panel out of sight
    // The panel lies above menus and dialogs until he presses something else or is asked: what opens then is seen.
    const auto* boxes = SpriteHelper::getByName<runtime::Container>(stage2d(), "messageBox");
    (boxes && boxes->numChildren() > 0 ? world_ : *stage2d()).addChild(panel);
    const auto sink = [this, panel = panel.get()](runtime::Event& event) {
        const bool fOther = !SpriteHelper::isOrHasAncestor(event.targetAs<runtime::DisplayObject>(), panel);
        if (fOther && panel->parent() == stage2d()) world_.addChild(panel);
    };
    stage2d()->addEventListener("mouseDown", {panel.get(), sink}, true);
    stage2d()->addEventListener(OpenQuestions::BOX, {panel.get(), sink});
    stage2d()->listen("keyDown", panel, [sink](runtime::KeyboardEvent& event) {
        if (event.keyCode() == runtime::key::Escape) sink(event);
    });
    makeWay(*panel);
    stageGlobal()->listen("resize", panel, [this, panel = panel.get()] { makeWay(*panel); });
    // The panel makes way for what opens later, too.
    if (WorldClientInterface* room = world_.getInterface()) {
        for (const char* opened : {WorldEvent::CARD, WorldEvent::GROUP_INVITE}) {
            room->listen(opened, panel, [this, panel = panel.get()] { makeWay(*panel); });
        }
    }
    panels_.push_back(panel);
}

// The panel lies neither over the card of whom he is just looking at nor over a question to come along. Where it must,
// it hides as little as can be.
void DanceOff::makeWay(DanceOffDialog& panel) const {
    const runtime::Rect window = SpriteStage2d::window();
    const double height = panel.height(), width = panel.width(),
                 sides[] = {kPanelX, window.x + kPanelX, window.right() - kPanelX - width};
    const auto hidden = [&](double x) {
        double most = 0;
        for (const Ref<WorldPerson>& person : world_.getPeople()) {
            const bool fAsks = OpenQuestions::isOpen(OpenQuestions::Group, person->getUserID());
            const runtime::Rect card = person->getCardBounds().value_or(runtime::Rect()),
                                question = fAsks ? person->getChatBubble()->bounds(stage2d()) : runtime::Rect();
            for (const runtime::Rect& open : {card, question}) {
                most = std::max(most, open.intersected({x, kPanelY, width, height}).width);
            }
        }
        return most;
    };
    panel.setPosition(*std::ranges::min_element(sides, {}, hidden), kPanelY);
}

void DanceOff::close(const Ref<DanceOffDialog>& panel) {
    panel->removeFromParent();
    std::erase(panels_, panel);
}

void DanceOff::closePanels() {
    for (const Ref<DanceOffDialog>& panel : std::exchange(panels_, {})) panel->removeFromParent();
}

}  // namespace zantalia
