#include "client/shopping/MessageHandlerBuyItem.h"

#include "client/model/ItemEvents.h"
#include "client/model/Pcache.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MsgSource.h"

namespace zantalia {

MessageHandlerBuyItem::MessageHandlerBuyItem() {
    m_type = ClientSocket::kTypeInfo;
    setSocket(ClientSocket::cloneInfoSocket(*this));
    ClientSocket::addLostListener({this, &MessageHandlerBuyItem::onLost});
}

bool MessageHandlerBuyItem::buyItemsFromStore(KshoppingMethod kshoppingmethod, const Item::List& rgitem) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageBuyItems);
    message->addInteger(Tag::kTagSource, MsgSource::kSourceDialogBuyItem);
    message->addInteger(Tag::kTagMethod, int(kshoppingmethod));
    const Player* me = Pcache::playerMe();
    message->addInteger(Tag::kDBItemSeed, me ? me->getSeedItem() : 0);
    for (const Ref<Item>& item : rgitem) {
        message->createChild(Tag::kDBItems).addInteger(Tag::kDBItemID, item->getItemID());
    }
    return sendMessage(*message);
}

bool MessageHandlerBuyItem::receivedMessage(Message& message) {
    if (message.getTag() != MsgTag::kTagMessageBuyItems) return false;
    if (message.getInteger(Tag::kTagSource) == MsgSource::kSourceDialogBuyItem) {
        dispatchEvent(EventBuyItems(message.getBody()));
    }
    return true;
}

void MessageHandlerBuyItem::onLost(const std::string& type) {
    if (type == ClientSocket::kTypeInfo) dispatchEvent(runtime::Event("lost"));
}

void MessageHandlerBuyItem::term() {
    if (getSocket()) getSocket()->quit();
}

MessageHandlerDialogBuyItems::MessageHandlerDialogBuyItems() {
    m_type = ClientSocket::kTypeInfo;
    setSocket(ClientSocket::cloneInfoSocket(*this));
}

bool MessageHandlerDialogBuyItems::requestRelatedItems(int itemid) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageItemVariations);
    message->addInteger(Tag::kTagItem, itemid);
    return sendMessage(*message);
}

bool MessageHandlerDialogBuyItems::receivedMessage(Message& message) {
    if (message.getTag() != MsgTag::kTagMessageItemVariations) return false;
    std::vector<std::int32_t> related;
    for (const MessageBody* child : message.children()) related.push_back(child->getInteger(Tag::kDBItemID));
    dispatchEvent(EventReceivedRelatedItems(message.getInteger(Tag::kTagItem), std::move(related)));
    return true;
}

void MessageHandlerDialogBuyItems::term() {
    if (getSocket()) getSocket()->quit();
}

}  // namespace zantalia
