#include "client/model/GroupInvite.h"

namespace zantalia {

void GroupInvite::readFromMessage(MessageBody& body) {
    m_useridSender = body.getInteger(Tag::kTagUser);
    m_place = body.getString(Tag::kTagPlace);
    m_placeName = body.getString(Tag::kTagName);
    m_useridPlaceOwner = body.getInteger(Tag::kTagOwner);
    MessageBody* details = body.getChildByTag(Tag::kTagDetails);
    m_details = details ? details->share() : nullptr;
    m_serverID = body.getInteger(Tag::kTagServer);
    m_newRoom = body.getBoolean(Tag::kTagNew);
    m_type = body.getInteger(Tag::kTagType);
    if (m_type == 0) m_type = kTypeNormal;
}

Ref<Message> GroupInvite::createReplyMessage(bool accept) const {
    Ref<Message> message = Message::makeMessage(MsgTag::kTagMessageJoinGroup);
    message->addInteger(Tag::kTagUser, m_useridSender);
    message->addBoolean(Tag::kTagJoin, accept);
    message->addString(Tag::kTagPlace, m_place);
    message->addInteger(Tag::kTagOwner, m_useridPlaceOwner);
    if (m_type) message->addInteger(Tag::kTagType, m_type);
    if (m_details) message->addChild(m_details);
    return message;
}

void GroupInvite::setDetails(const std::vector<MessageField>& rgmessagefield) {
    if (m_details) {
        for (const MessageField& field : rgmessagefield) m_details->addField(field);
    }
    functionOnDetailsSet();
}

std::string GroupInvite::getCategory() const {
    return m_details ? m_details->getString(Tag::kTagCategory) : std::string();
}

}  // namespace zantalia
