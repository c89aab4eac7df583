#pragma once
#include "client/protocol/MessageBody.h"

namespace zantalia {

// Reads a field into a member of its kind.
inline void readField(const MessageBody& body, Tag tag, int& value) { value = body.getInteger(tag); }
inline void readField(const MessageBody& body, Tag tag, std::uint32_t& value) {
    value = std::uint32_t(body.getInteger(tag));
}
inline void readField(const MessageBody& body, Tag tag, bool& value) { value = body.getBoolean(tag); }
inline void readField(const MessageBody& body, Tag tag, std::string& value) { value = body.getString(tag); }
inline void readField(const MessageBody& body, Tag tag, Long& value) { value = body.getLong(tag); }
inline void readField(const MessageBody& body, Tag tag, std::optional<std::int64_t>& value) {
    value = body.getDate(tag);
}
// What is put together from several fields is not read here.
template <class T>
void readField(const MessageBody&, Tag, T&) {}

}  // namespace zantalia
