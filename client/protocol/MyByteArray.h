#pragma once
#include <algorithm>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>

#include "client/protocol/BigEndian.h"

namespace zantalia {

// A message or buffer ends before what it announced.
class EndOfData : public std::runtime_error {
public:
    EndOfData() : std::runtime_error("End of data was reached") {}
};

// A growing buffer of bytes, read and written at its position. Numbers are big-endian.
class MyByteArray {
public:
    MyByteArray() = default;
    explicit MyByteArray(std::string bytes) : data_(std::move(bytes)), length_(data_.size()) {}

    std::size_t length() const { return length_; }
    std::size_t position() const { return position_; }
    void setPosition(std::size_t position) { position_ = position < length_ ? position : length_; }
    std::size_t bytesAvailable() const { return length_ - position_; }
    bool isEOF() const { return position_ == length_; }
    std::string_view bytes() const { return {data_.data(), length_}; }
    std::string getStatusString() const;
    void clear() { length_ = position_ = 0; }

    void writeByte(std::int32_t value) { write(std::int8_t(value)); }
    void writeShort(std::int32_t value) { write(std::int16_t(value)); }
    void writeInteger(std::int32_t value) { write(value); }
    void writeBoolean(bool flag) { writeByte(flag); }
    void writeBytes(std::string_view bytes);
    void writeString(std::string_view text);
    void insertShort(std::int32_t value, std::size_t index) { insert(std::int16_t(value), index); }
    void insertInteger(std::int32_t value, std::size_t index) { insert(value, index); }

    // These throw EndOfData.
    std::int8_t readByte() { return read<std::int8_t>(); }
    std::int16_t readShort() { return read<std::int16_t>(); }
    std::uint16_t readUnsignedShort() { return read<std::uint16_t>(); }
    std::int32_t readInteger() { return read<std::int32_t>(); }
    std::uint32_t readUnsignedInteger() { return read<std::uint32_t>(); }
    bool readBoolean() { return readByte() != 0; }
    std::string readBytes(std::size_t count);
    std::string readString();

    // Room for so many bytes at the position, to be filled by hand; `written` moves the position behind them.
    char* room(std::size_t count) {
        if (data_.size() - position_ < count) data_.resize(std::max(position_ + count, 2 * data_.size()));
        return data_.data() + position_;
    }
    void written(const char* end) {
        position_ = std::size_t(end - data_.data());
        length_ = std::max(length_, position_);
    }

private:
    template <class T>
    void write(T value) {
        written(putBigEndian(room(sizeof(T)), value));
    }
    template <class T>
    void insert(T value, std::size_t index) {
        const std::size_t position = position_;
        setPosition(index);
        write(value);
        position_ = position;
    }
    template <class T>
    T read() {
        if (bytesAvailable() < sizeof(T)) throw EndOfData();
        const T value = getBigEndian<T>(data_.data() + position_);
        position_ += sizeof(T);
        return value;
    }

    std::string data_;  // longer than what was written, so that it seldom grows
    std::size_t length_ = 0;
    std::size_t position_ = 0;
};

}  // namespace zantalia
