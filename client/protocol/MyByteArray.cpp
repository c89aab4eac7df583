#include "client/protocol/MyByteArray.h"

#include <cstring>

#include "client/core/text/Utf.h"

namespace zantalia {

std::string MyByteArray::getStatusString() const {
    return std::to_string(position_) + " read out of " + std::to_string(length_);
}

void MyByteArray::writeBytes(std::string_view bytes) {
    char* to = room(bytes.size());
    if (!bytes.empty()) std::memcpy(to, bytes.data(), bytes.size());
    written(to + bytes.size());
}

void MyByteArray::writeString(std::string_view text) {
    if (text.size() > 0xFFFF) throw std::length_error("A text is longer than 65535 bytes");
    writeShort(std::int32_t(text.size()));
    writeBytes(text);
}

std::string MyByteArray::readBytes(std::size_t count) {
    if (bytesAvailable() < count) throw EndOfData();
    std::string taken(bytes().substr(position_, count));
    position_ += count;
    return taken;
}

std::string MyByteArray::readString() {
    const std::size_t size = readUnsignedShort();
    return validUtf8(readBytes(size));
}

}  // namespace zantalia
