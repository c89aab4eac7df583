/*
 * Lets a room talk to the WorldClient through the RoomWorld interface. Simple questions and
 * requests go straight on to the client. Quests, throwing and the golden key go to helpers that
 * the client may not have, and then the call does nothing. The adapter holds a plain reference, so
 * the client must outlive it.
 */
#include "client/world/WorldForRoom.h"

#include "client/avatar/WorldPerson.h"
#include "client/quests/NpcManager.h"
#include "client/quests/QuestHint.h"
#include "client/rooms/RoomHints.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldMessageHandler.h"

namespace zantalia {

namespace {

class WorldForRoom : public RoomWorld {
public:
    explicit WorldForRoom(WorldClient& world) : world_(world) {}

    runtime::Container& getApp() override { return world_; }
    Room* getRoom() const override { return world_.getRoom(); }
    int getUserID() const override { return world_.getUserID(); }
    RoomPerson* getMe() const override { return world_.getMe(); }
    RoomPerson* getPerson(int userid) const override { return world_.getPerson(userid); }
    std::vector<RoomPerson*> getPeople() const override {
        // The list is built anew for the caller. Its pointers hold no reference, so they are good
        // only as long as the people themselves.
        std::vector<RoomPerson*> people;
        for (const Ref<WorldPerson>& person : world_.getPeople()) people.push_back(person.get());
        return people;
    }
    Position freePlace(const Position& wanted) const override { return world_.freePlace(wanted); }

    void onRoomXMLLoaded(const runtime::Xml& xml) override { world_.onRoomXMLLoaded(xml); }
    Ref<WorldClientInterface> getInterface() override { return Ref<WorldClientInterface>(world_.getInterface()); }
    void gotoPlace(const std::string& place) override { world_.requestRoom(place); }
    void showQuestHeads(bool fVisible) override {
        if (QuestManager* quests = world_.getQuestManager()) quests->showQuestHeads(fVisible);
    }
    void registerHint(const std::string& pattern, IQuestHintDisplay& room) override {
        // The room is known here by its hint interface, and the cast reaches its dispatcher side.
        // It gives null for a room that is no EventDispatcher.
        QuestHint::register_(patternOf(pattern), dynamic_cast<runtime::EventDispatcher*>(&room));
    }
    void unregisterHint(const std::string& pattern, IQuestHintDisplay& room) override {
        QuestHint::unregister(patternOf(pattern), dynamic_cast<runtime::EventDispatcher*>(&room));
    }
    void updateHints() override { QuestHint::update(); }
    void onHit(int userid) override {
        WorldPerson* person = world_.getPerson(userid);
        // The person may have left before the hit arrives, and then no quest hears of it.
        if (person && world_.getNpcManager()) world_.getNpcManager()->updateMiniQuests(*person, "throw(person)");
    }
    void throwItem(int userid, const std::string& url, runtime::Point stage, int count,
                   const std::string& chat) override {
        if (WorldClientInterface* world = world_.getInterface()) world->throwItem(userid, 0, url, stage, count, chat);
    }
    void grabGoldenKey() override {
        if (WorldMessageHandler* handler = world_.getMessageHandler()) handler->grabGoldenKey();
    }
    void onSound(const std::string& name, bool fStarted) override { world_.onSound(name, fStarted); }

private:
    // Rooms name the item hint by their own constant, which is exchanged for the pattern of
    // QuestHint. Registering and unregistering both pass through here, so the same text leads to
    // the same pattern both times.
    static HintPattern patternOf(const std::string& text) {
        return text == RoomHints::kHintItem ? QuestHint::kHintItem : HintPattern(text);
    }

    WorldClient& world_;
};

}  // namespace

std::unique_ptr<RoomWorld> makeWorldForRoom(WorldClient& world) { return std::make_unique<WorldForRoom>(world); }

}  // namespace zantalia
