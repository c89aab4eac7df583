#include "client/protocol/MyByteArray.h"

#include <cstring>

#include "client/core/helpers/Utf.h"

namespace zantalia {

std::string MyByteArray::getStatusString() const {
    return std::to_string(position_) + " read out of " + std::to_string(length_);
}

void MyByteArray::write(std::uint32_t value, std::size_t width) {
    char* to = room(width);
    for (std::size_t i = 0; i < width; ++i) to[i] = char(value >> 8 * (width - 1 - i));
    written(to + width);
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

void MyByteArray::insert(std::uint32_t value, std::size_t width, std::size_t index) {
    const std::size_t position = position_;
    setPosition(index);
    write(value, width);
    position_ = position;
}

std::uint32_t MyByteArray::read(std::size_t width) {
    if (bytesAvailable() < width) throw EndOfData();
    std::uint32_t value = 0;
    for (std::size_t i = 0; i < width; ++i) value = value << 8 | std::uint8_t(data_[position_++]);
    return value;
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
