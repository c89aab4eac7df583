#include "client/profile/collections/MessageHandlerQuestOutfit.h"

#include <algorithm>

#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageTable.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

MessageHandlerQuestOutfit::MessageHandlerQuestOutfit() { joinLine(); }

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

void MessageHandlerQuestOutfit::receivedCollections(const CollectionList& list) {
    std::vector<Stg> stages = list.stages;
    std::ranges::stable_sort(stages, {}, &Stg::level);
    for (Stg& stage : stages) {
        std::ranges::copy_if(list.outfits, std::back_inserter(stage.rgcoll), [&](const Coll& coll) {
            return coll.idGroup == stage.idGroup;
        });
        std::ranges::stable_sort(stage.rgcoll, {}, [](const Coll& coll) { return coll.idColl.to64(); });
    }
    dispatchEvent(EventReceivedCollections(list.userid, std::move(stages)));
}

// Who has one colour of a thing has the thing.
void MessageHandlerQuestOutfit::receivedContents(const CollectionThings& contents) {
    const auto fHas = [&](int object) {
        return std::ranges::any_of(
            contents.things, [object](const CollectionThing& one) { return one.owned > 0 && one.object == object; });
    };
    std::vector<int> missing;
    for (const CollectionThing& thing : contents.things) {
        if (!fHas(thing.object)) missing.push_back(thing.itemid);
    }
    dispatchEvent(EventReceivedCollectionContents(contents.userid, std::move(missing)));
}

void MessageHandlerQuestOutfit::receivedChange(const CollectionChanges& changes) {
    dispatchEvent(EventCollectionChanged(changes));
}

}  // namespace zantalia
