#include "client/rooms/addons/MidnightBuffet.h"

#include <algorithm>

#include "client/avatar/ClothingManager.h"
#include "client/avatar/OutfitRequests.h"
#include "client/boot/ComponentFactory.h"
#include "client/core/helpers/Delayer.h"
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
            m_itemsMale[counter].push_back(item.integer("id"));
        }
        for (const runtime::Xml& item : offer.child("Female").children("Item")) {
            m_itemsFemale[counter].push_back(item.integer("id"));
        }
    }
}

std::vector<std::int32_t> BuffetItems::getItemIDs(const std::string& counter, bool fFemale) const {
    const auto& items = fFemale ? m_itemsFemale : m_itemsMale;
    const auto found = items.find(counter);
    return found == items.end() ? std::vector<std::int32_t>() : found->second;
}

MidnightBuffet::MidnightBuffet() {
    constexpr double kBetweenLines = 7000;
    m_talk = make<Timer>(kBetweenLines, int(std::size(kChats)), runtime::Listener(this, &MidnightBuffet::onTalkTimer));
}
MidnightBuffet::~MidnightBuffet() = default;

void MidnightBuffet::onStart() {
    m_items = std::make_unique<BuffetItems>(world().getRoomXML());
    hear(WorldEvent::WALK_START, {this, &MidnightBuffet::onWalkStart});
    hear(WorldEvent::WALK_STOP, {this, [this](WorldEvent& event) { stepBefore(event.getUserID()); }});
    hear(WorldEvent::CHARACTER_CHANGED, {this, &MidnightBuffet::onCharacterChanged});
}

void MidnightBuffet::onMyExit() { m_talk->stop(); }

// --- the host ---

void MidnightBuffet::onReveal() {
    constexpr double kLetsPeopleArrive = 3000;
    Delayer::call(kLetsPeopleArrive, {this, &MidnightBuffet::startChat});
}

void MidnightBuffet::startChat() {
    if (!isHere() || m_talk->isRunning()) return;
    m_talk->reset();
    m_talk->start();
    showChat(0);
    if (RoomObject* fire = world().getItemInRoom("fire")) fire->playAnimation(false, true);
}

void MidnightBuffet::onTalkTimer() {
    if (m_talk->currentCount() < int(std::size(kChats))) return showChat(m_talk->currentCount());
    RoomObject* fire = world().getItemInRoom("fire");
    if (!fire) return;
    fire->stopAnimation();
    fire->setVisible(false);
}

void MidnightBuffet::showChat(int line) {
    const RoomObject* host = world().getItemInRoom("demon");
    const Rect head = host ? host->bounds(this) : Rect{358, 102, 0, 0};
    if (!m_bubble) m_bubble = make<AddOnBubble>();
    m_bubble->say(*this, LS(kChats[line]), {head.x, head.y + head.height / 3});
}

// --- the counters ---

void MidnightBuffet::onAction(const std::string& target) {
    if (target == "demon") startChat();
    if (std::ranges::find(kCounters, target) != std::end(kCounters)) openCounter(target);
}

void MidnightBuffet::openCounter(const std::string& counter) {
    if (!world().getCharacter(myId())) return;
    world().shop("quick", myId(), m_items->getItemIDs(counter, world().isFemale(myId())),
                 {this, &MidnightBuffet::onBuyItem}, LS("shell.place.name148"));
}

void MidnightBuffet::onMessage(const Message& message) {
    if (message.getTag() != MsgTag::kTagMessageBuyItems) return;
    const auto reply = readRecord<PurchaseReply>(message);
    if (!reply.kserror.fSuccess()) return;
    for (const auto& [itemid, rank] : reply.items) m_ranks[itemid] = rank;
}

void MidnightBuffet::onBuyItem(const Ref<Item>& item) {
    if (!isHere()) return;
    m_eaten = item;
    if (const auto rank = m_ranks.find(item->getItemID()); rank != m_ranks.end()) item->setRank(rank->second);
    const Ref<WorldCharacter> me = world().getCharacter(myId());
    if (me)
        me->wearItem(item->getBaseURL(), item->getLocation(), item->getDurationInSeconds() * 1000, item->getItemID());
}

// He has it on: now the server hears of it.
void MidnightBuffet::onCharacterChanged(WorldEvent& event) {
    if (!m_eaten || !isMe(event.getUserID())) return;
    const Ref<WorldCharacter> me = world().getCharacter(myId());
    ClothingManager* clothes = me ? me->getClothingManager_ZT() : nullptr;
    const Ref<Item> eaten = std::exchange(m_eaten, nullptr);
    m_ranks.clear();
    if (!clothes) return;
    clothes->addItem(eaten);
    const UpdateClothes changes = changesToSave(*clothes, myId());
    if (!changes.items.empty()) world().keep(MsgTag::kTagMessageUpdateClothes, changes);
}

// --- the line ---

void MidnightBuffet::onWalkStart(WorldEvent& event) {
    const std::int32_t userid = event.getUserID();
    const std::optional<Position> at = world().getCharacterLocation(userid);
    if (!at || at->m_b >= kLine) return;
    const Position line(at->m_a, kLine, at->m_c);
    const std::optional<Position> destination = event.getWalkDestination();
    world().setCharacterLocation(userid, &line);
    if (destination) world().walkTo(userid, *destination);
}

void MidnightBuffet::stepBefore(std::int32_t userid) {
    constexpr double kStandsStill = 500;
    const std::optional<Position> at = world().getCharacterLocation(userid);
    if (!at || at->m_b != kLine) return;
    Delayer::call(kStandsStill, {this, [this, userid, at = *at] {
                                     const Position before(at.m_a, kBeforeLine, at.m_c);
                                     if (isHere()) world().setCharacterLocation(userid, &before);
                                 }});
}

static const Components::Entry<MidnightBuffet> kMidnightBuffetModule("midnightbuffet");

}  // namespace zantalia
