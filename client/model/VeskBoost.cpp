#include "client/model/VeskBoost.h"

#include "client/protocol/MessageBody.h"

namespace zantalia {

void VeskBoost::readFromMessage(const MessageBody& body) {
    m_total = body.getInteger(Tag::kTagTotal);
    m_personal = body.getInteger(Tag::kTagPlayer);
    m_group = body.getInteger(Tag::kTagGroup);
    m_groupAll = body.getInteger(Tag::kTagAll);
    m_resident = body.getInteger(Tag::kTagResident);
    m_facebook = body.getInteger(Tag::kTagPartner);
    m_family = body.getInteger(Tag::kDBFamily);
}

void VeskBoost::resetGroupBoost() {
    m_groupAll = 0;
    m_total = m_personal + m_resident + m_group + m_facebook + m_family;
}

std::string VeskBoost::toString() const {
    return "VeskBoost total=" + std::to_string(m_total) + " p=" + std::to_string(m_personal) +
           " g=" + std::to_string(m_group) + " r=" + std::to_string(m_resident) +
           ":::CoinBoost:" + (m_coinBoost ? m_coinBoost->toString() : "") + "::hp boost:";
}

}  // namespace zantalia
