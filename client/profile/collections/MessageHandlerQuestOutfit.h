#pragma once
#include <vector>

#include "client/protocol/Fields.h"
#include "client/protocol/MessageHandler.h"

namespace zantalia {

enum class Klock { Unlocked = 1, UnlockedNext, Completed };

// An outfit that belongs together. Whole, it earns coins every day.
struct Coll {
    Long idColl, idGroup;  // of itself and of its stage
    int citemOwned = 0, citemTotal = 0;
    int klock = 0, ccoinPerDay = 0;
    std::string url, stName;

    bool fComplete() const { return klock == int(Klock::Completed); }
    void fields(const auto& field) {
        field(Tag::kDBCollectionID, idColl, Tag::kDBGroupID, idGroup, Tag::kDBCount, citemOwned);
        field(Tag::kDBTotal, citemTotal, Tag::kDBStatus, klock, Tag::kDBCoinsPerDay, ccoinPerDay, Tag::kDBURL, url);
        field(Tag::kDBName, stName);
    }
};

// Some outfits, and the prize for all of them.
struct Stg {
    Long idGroup;
    int level = 0, klock = 0, itemidAward = 0;
    std::string urlAward, stNameAward;  // a key of the texts
    bool fPlayerHasAward = false;
    std::vector<Coll> rgcoll;

    void fields(const auto& field) {
        field(Tag::kDBGroupID, idGroup, Tag::kDBLevel, level, Tag::kDBStatus, klock, Tag::kDBItemID, itemidAward);
        field(Tag::kDBItemURL, urlAward, Tag::kDBName, stNameAward, Tag::kDBReward, fPlayerHasAward);
    }
};

class EventReceivedCollections : public runtime::Event {
public:
    static constexpr char RECEIVED_COLLECTIONS[] = "event_received_collections";
    EventReceivedCollections(int user, std::vector<Stg> stages)
        : Event(RECEIVED_COLLECTIONS), userid(user), rgstg(std::move(stages)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventReceivedCollections>(*this); }

    int userid;
    std::vector<Stg> rgstg;
};

class EventReceivedCollectionContents : public runtime::Event {
public:
    static constexpr char RECEIVED_CONTENTS[] = "event_received_collection_contents";
    EventReceivedCollectionContents(int user, std::vector<int> missing)
        : Event(RECEIVED_CONTENTS), userid(user), rgitemidMissing(std::move(missing)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventReceivedCollectionContents>(*this); }

    int userid;
    std::vector<int> rgitemidMissing;
};

class EventCollectionChanged : public runtime::Event {
public:
    static constexpr char COLLECTION_CHANGED[] = "event_collection_changed";
    struct Change {
        Long idColl;
        int citemOwned = 0;
        bool fCompleted = false;
        int itemidAward = 0;  // given for the stage, 0 for none

        void fields(const auto& field) {
            field(Tag::kDBCollectionID, idColl, Tag::kDBCount, citemOwned, Tag::kTagEnd, fCompleted);
            field(Tag::kDBItemID, itemidAward);
        }
    };
    EventCollectionChanged(std::vector<Change> changes, int perDay)
        : Event(COLLECTION_CHANGED), rgchange(std::move(changes)), ccoinPerDay(perDay) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventCollectionChanged>(*this); }

    std::vector<Change> rgchange;
    int ccoinPerDay;
};

// Asks about outfits that belong together, on a connection of its own.
class MessageHandlerQuestOutfit : public MessageHandler {
public:
    MessageHandlerQuestOutfit();
    void close();

    void requestCollections(int userid);
    void requestCollectionContents(int userid, const Coll& coll);
    bool receivedMessage(Message& message) override;

private:
    void receivedCollections(const MessageBody& body);
    void receivedContents(const MessageBody& body);
    void receivedChange(const MessageBody& body);
};

}  // namespace zantalia
