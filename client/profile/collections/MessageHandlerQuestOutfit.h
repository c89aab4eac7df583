#pragma once
#include <vector>

#include "client/model/CollectionRecords.h"
#include "client/protocol/MessageHandler.h"

namespace zantalia {

class EventReceivedCollections : public runtime::Event {
public:
    static constexpr char RECEIVED_COLLECTIONS[] = "event_received_collections";
    EventReceivedCollections(int userid, std::vector<Stg> stages)
        : Event(RECEIVED_COLLECTIONS), userid(userid), rgstg(std::move(stages)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventReceivedCollections>(*this); }

    int userid;
    std::vector<Stg> rgstg;
};

class EventReceivedCollectionContents : public runtime::Event {
public:
    static constexpr char RECEIVED_CONTENTS[] = "event_received_collection_contents";
    EventReceivedCollectionContents(int userid, std::vector<int> missing)
        : Event(RECEIVED_CONTENTS), userid(userid), rgitemidMissing(std::move(missing)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventReceivedCollectionContents>(*this); }

    int userid;
    std::vector<int> rgitemidMissing;
};

class EventCollectionChanged : public runtime::Event {
public:
    static constexpr char COLLECTION_CHANGED[] = "event_collection_changed";
    explicit EventCollectionChanged(const CollectionChanges& changes)
        : Event(COLLECTION_CHANGED), rgchange(changes.changes) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventCollectionChanged>(*this); }

    std::vector<CollectionChange> rgchange;
};

// Asks about outfits that belong together, on a connection of its own.
class MessageHandlerQuestOutfit : public MessageHandler {
public:
    MessageHandlerQuestOutfit();

    void requestCollections(int userid);
    void requestCollectionContents(int userid, const Coll& coll);
    bool receivedMessage(Message& message) override;

private:
    void receivedCollections(const CollectionList& list);
    void receivedContents(const CollectionThings& contents);
    void receivedChange(const CollectionChanges& changes);
};

}  // namespace zantalia
