#include "client/rooms/addons/MidnightBuffet.h"

#include <algorithm>

#include "client/avatar/ClothingManager.h"
#include "client/avatar/OutfitRequests.h"
#include "client/boot/ComponentFactory.h"
#include "client/core/time/Delayer.h"
#include "client/model/ItemRecord.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldCharacter.h"
#include "client/world/WorldEvent.h"

namespace zantalia {

using runtime::make;
using runtime::Rect;
using runtime::Timer;

static constexpr const char* kChats[] = {"midcafe.chat1", "midcafe.chat2", "midcafe.chat3"};
static constexpr const char* kCounters[] = {"shopleft", "shopcenter", "shopright"};
static constexpr double kLine = 100, kBeforeLine = 98;  // depth

BuffetItems::BuffetItems(const runtime::Xml& room) {
    for (const char* counter : kCounters) {
        const runtime::Xml offer = room.child(counter);
        for (const runtime::Xml& item : offer.child("Male").children("Item")) {
            itemsMale[counter].push_back(item.integer("id"));
        }
        for (const runtime::Xml& item : offer.child("Female").children("Item")) {
            itemsFemale[counter].push_back(item.integer("id"));
        }
    }
}

std::vector<int> BuffetItems::getItemIDs(const std::string& counter, bool fFemale) const {
    const auto& items = fFemale ? itemsFemale : itemsMale;
    const auto found = items.find(counter);
    return found == items.end() ? std::vector<int>() : found->second;
}

MidnightBuffet::MidnightBuffet() {
    constexpr double kBetweenLines = 7000;
    talk_ = make<Timer>(kBetweenLines, int(std::size(kChats)), runtime::Listener(this, &MidnightBuffet::onTalkTimer));
}
MidnightBuffet::~MidnightBuffet() = default;

void MidnightBuffet::onStart() {
    items_ = std::make_unique<BuffetItems>(world().getRoomXML());
    hear(WorldEvent::WALK_START, {this, &MidnightBuffet::onWalkStart});
    hear(WorldEvent::WALK_STOP, {this, [this](WorldEvent& event) { stepBefore(event.getUserID()); }});
    hear(WorldEvent::CHARACTER_CHANGED, {this, &MidnightBuffet::onCharacterChanged});
}

void MidnightBuffet::onMyExit() { talk_->stop(); }

// --- the host ---

void MidnightBuffet::onReveal() {
    constexpr double kLetsPeopleArrive = 3000;
    Delayer::call(kLetsPeopleArrive, {this, &MidnightBuffet::startChat});
}

void MidnightBuffet::startChat() {
    if (!isHere() || talk_->isRunning()) return;
    talk_->reset();
    talk_->start();
    showChat(0);
    if (RoomObject* fire = world().getItemInRoom("fire")) fire->playAnimation(false, true);
}

void MidnightBuffet::onTalkTimer() {
    if (talk_->currentCount() < int(std::size(kChats))) return showChat(talk_->currentCount());
    RoomObject* fire = world().getItemInRoom("fire");
    if (!fire) return;
    fire->stopAnimation();
    fire->setVisible(false);
}

void MidnightBuffet::showChat(int line) {
    const RoomObject* host = world().getItemInRoom("demon");
    const Rect head = host ? host->bounds(this) : Rect{358, 102, 0, 0};
    if (!bubble_) bubble_ = make<AddOnBubble>();
    bubble_->say(*this, LS(kChats[line]), {head.x, head.y + head.height / 3});
}

// --- the counters ---

void MidnightBuffet::onAction(const std::string& target) {
    if (target == "demon") startChat();
    if (std::ranges::find(kCounters, target) != std::end(kCounters)) openCounter(target);
}

void MidnightBuffet::openCounter(const std::string& counter) {
    if (!world().getCharacter(myId())) return;
    world().shop("quick", myId(), items_->getItemIDs(counter, world().isFemale(myId())),
                 {this, &MidnightBuffet::onBuyItem}, LS("shell.place.name148"));
}

void MidnightBuffet::onMessage(const Message& message) {
    if (message.getTag() != MsgTag::kTagMessageBuyItems) return;
    const auto reply = readRecord<PurchaseReply>(message);
    if (!reply.kserror.fSuccess()) return;
    for (const auto& [itemid, rank] : reply.items) ranks_[itemid] = rank;
}

void MidnightBuffet::onBuyItem(const Ref<Item>& item) {
    if (!isHere()) return;
    eaten_ = item;
    if (const auto rank = ranks_.find(item->getItemID()); rank != ranks_.end()) item->setRank(rank->second);
    const Ref<WorldCharacter> me = world().getCharacter(myId());
    if (me)
        me->wearItem(item->getBaseURL(), item->getLocation(), item->getDurationInSeconds() * 1000, item->getItemID());
}

// The player has put on what he ate: now the server hears of it.
void MidnightBuffet::onCharacterChanged(WorldEvent& event) {
    if (!eaten_ || !isMe(event.getUserID())) return;
    const Ref<WorldCharacter> me = world().getCharacter(myId());
    ClothingManager* clothes = me ? me->getClothingManager_ZT() : nullptr;
    const Ref<Item> eaten = std::exchange(eaten_, nullptr);
    ranks_.clear();
    if (!clothes) return;
    clothes->addItem(eaten);
    const UpdateClothes changes = changesToSave(*clothes, myId());
    if (!changes.items.empty()) world().keep(MsgTag::kTagMessageUpdateClothes, changes);
}

// --- the line ---

void MidnightBuffet::onWalkStart(WorldEvent& event) {
    const int userid = event.getUserID();
    const std::optional<Position> at = world().getCharacterLocation(userid);
    if (!at || at->b >= kLine) return;
    const Position line(at->a, kLine, at->c);
    const std::optional<Position> destination = event.getWalkDestination();
    world().setCharacterLocation(userid, &line);
    if (destination) world().walkTo(userid, *destination);
}

void MidnightBuffet::stepBefore(int userid) {
    constexpr double kStandsStill = 500;
    const std::optional<Position> at = world().getCharacterLocation(userid);
    if (!at || at->b != kLine) return;
    Delayer::call(kStandsStill, {this, [this, userid, at = *at] {
                                     const Position before(at.a, kBeforeLine, at.c);
                                     if (isHere()) world().setCharacterLocation(userid, &before);
                                 }});
}

static const Components::Entry<MidnightBuffet> kMidnightBuffetModule("midnightbuffet");

}  // namespace zantalia
