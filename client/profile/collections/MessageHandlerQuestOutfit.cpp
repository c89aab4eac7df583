#include "client/profile/collections/MessageHandlerQuestOutfit.h"

#include <algorithm>

#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageTable.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

MessageHandlerQuestOutfit::MessageHandlerQuestOutfit() {
    m_type = ClientSocket::kTypeInfo;
    setSocket(ClientSocket::cloneInfoSocket(*this));
}

void MessageHandlerQuestOutfit::close() {
    if (getSocket()) getSocket()->quit();
}

void MessageHandlerQuestOutfit::requestCollections(int userid) {
    ask(MsgTag::kTagMessageCollections, AboutUser(userid));
}

void MessageHandlerQuestOutfit::requestCollectionContents(int userid, const Coll& coll) {
    ask(MsgTag::kTagMessageGetCollection, GetCollection(userid, coll.idColl));
}

bool MessageHandlerQuestOutfit::receivedMessage(Message& message) {
    using Handler = MessageHandlerQuestOutfit;
    static const MessageTable<Handler> table = {
        {MsgTag::kTagMessageCollections, &Handler::receivedCollections},
        {MsgTag::kTagMessageGetCollection, &Handler::receivedContents},
        {MsgTag::kTagMessageCollectionChanged, &Handler::receivedChange},
    };
    return table.hand(*this, message);
}

void MessageHandlerQuestOutfit::receivedCollections(const MessageBody& body) {
    std::vector<Stg> stages;
    for (const MessageBody* child : body.children()) {
        if (child->getTag() == Tag::kDBGroups) stages.push_back(readRecord<Stg>(*child));
    }
    for (const MessageBody* child : body.children()) {
        if (child->getTag() != Tag::kDBCollections) continue;
        const auto coll = readRecord<Coll>(*child);
        for (Stg& stage : stages) {
            if (stage.idGroup == coll.idGroup) stage.rgcoll.push_back(coll);
        }
    }
    std::ranges::stable_sort(stages, {}, &Stg::level);
    for (Stg& stage : stages) {
        std::ranges::stable_sort(stage.rgcoll, {}, [](const Coll& coll) { return coll.idColl.to64(); });
    }
    dispatchEvent(EventReceivedCollections(body.getInteger(Tag::kTagUser), std::move(stages)));
}

// Who has one colour of a thing has the thing.
void MessageHandlerQuestOutfit::receivedContents(const MessageBody& body) {
    const auto children = body.children();
    const auto fHas = [&](int object) {
        return std::ranges::any_of(children, [object](const MessageBody* one) {
            return one->getInteger(Tag::kDBID) > 0 && one->getInteger(Tag::kDBObjectID) == object;
        });
    };
    std::vector<int> missing;
    for (const MessageBody* child : children) {
        if (!fHas(child->getInteger(Tag::kDBObjectID))) missing.push_back(child->getInteger(Tag::kDBItemID));
    }
    dispatchEvent(EventReceivedCollectionContents(body.getInteger(Tag::kTagUser), std::move(missing)));
}

void MessageHandlerQuestOutfit::receivedChange(const MessageBody& body) {
    std::vector<EventCollectionChanged::Change> changes;
    for (const MessageBody* child : body.children()) {
        changes.push_back(readRecord<EventCollectionChanged::Change>(*child));
    }
    dispatchEvent(EventCollectionChanged(std::move(changes), body.getInteger(Tag::kDBCoinsPerDay)));
}

}  // namespace zantalia
