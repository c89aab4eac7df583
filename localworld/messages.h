#pragma once
#include "client/protocol/Fields.h"
#include "client/protocol/Message.h"
#include "client/protocol/PlaceMessages.h"
#include "client/protocol/PlainMessages.h"
#include "runtime/Utf.h"

namespace localworld {

using namespace zantalia::messages;

// The client's own messages, by the names that every file here uses.
using zantalia::Kserror;
using zantalia::Long;
using zantalia::Message;
using zantalia::MessageBody;
using zantalia::messageWith;
using zantalia::MsgTag;
using zantalia::readRecord;
using zantalia::RoomDetails;
using zantalia::Tag;
using zantalia::writeRecord;

// What somebody has written, as far as his text field goes.
inline std::string upTo(int longest, std::string_view written) {
    return std::string(runtime::utf16Prefix(written, longest));
}

// What a player's program sent, read: asked.userid. An answer goes back to it.
template <class Record>
struct Question : Record {
    const Message& message;
    operator const Message&() const { return message; }
};

}  // namespace localworld
