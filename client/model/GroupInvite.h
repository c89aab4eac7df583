#pragma once
#include <string>
#include <vector>

#include "client/protocol/Message.h"
#include "runtime/Callback.h"

namespace zantalia {

using runtime::Callback;

// An invitation to join another player's group at the place where it is.
class GroupInvite : public runtime::Shared {
public:
    static constexpr int kTypeNormal = 1;

    explicit GroupInvite(int sender = 0, std::string place = {}, std::string placeName = {}, int placeOwner = 0,
                         std::string senderName = {}, int type = kTypeNormal)
        : m_useridSender(sender),
          m_place(std::move(place)),
          m_placeName(std::move(placeName)),
          m_useridPlaceOwner(placeOwner),
          m_senderName(std::move(senderName)),
          m_type(type) {}

    void readFromMessage(MessageBody& body);
    Ref<Message> createReplyMessage(bool accept) const;
    // Dropped when the invitation came without details.
    void setDetails(const std::vector<MessageField>& rgmessagefield);

    int getSender() const { return m_useridSender; }
    const std::string& getSenderName() const { return m_senderName; }
    void setSenderName(std::string name) { m_senderName = std::move(name); }
    const std::string& getPlace() const { return m_place; }
    const std::string& getPlaceName() const { return m_placeName.empty() ? m_place : m_placeName; }
    int getPlaceOwner() const { return m_useridPlaceOwner; }
    const Ref<MessageBody>& getDetails() const { return m_details; }
    std::string getCategory() const;
    int getServerID() const { return m_serverID; }
    bool changeServer() const { return m_serverID != 0; }
    bool changeRoom() const { return m_newRoom; }
    int getType() const { return m_type; }

    Callback<void()> functionOnDetailsSet, functionOnClosedBetMenu;

private:
    std::int32_t m_useridSender;
    std::string m_place, m_placeName;
    std::int32_t m_useridPlaceOwner;
    Ref<MessageBody> m_details;
    std::int32_t m_serverID = 0;
    bool m_newRoom = false;
    std::string m_senderName;
    std::int32_t m_type;
};

}  // namespace zantalia
