#include "client/protocol/FieldBytes.h"

#include <charconv>

#include "client/core/helpers/HelperNumber.h"
#include "client/protocol/MyByteArray.h"

namespace zantalia {

namespace {

struct WholeValue {
    std::int64_t operator()(std::int32_t value) const { return value; }
    std::int64_t operator()(bool flag) const { return flag; }
    std::int64_t operator()(Long value) const { return value.to64(); }
    std::int64_t operator()(Fixp value) const { return value.integer(); }
    std::int64_t operator()(const std::string& text) const {
        if (text == "true") return 1;
        std::int64_t value = 0;
        std::from_chars(text.data(), text.data() + text.size(), value);
        return value;
    }
    template <class T>
    std::int64_t operator()(const T&) const {
        return 0;
    }
};

Fixp fixpOf(const FieldValue& value) {
    if (const Fixp* fixp = std::get_if<Fixp>(&value)) return *fixp;
    if (const std::string* text = std::get_if<std::string>(&value)) {
        double number = 0;
        std::from_chars(text->data(), text->data() + text->size(), number);
        return Fixp::fromNumber(number);
    }
    return Fixp::fromNumber(double(std::visit(WholeValue(), value)));
}

struct ListBytes {
    Types type;
    MyByteArray bytes;

    void add(std::int32_t element) {
        switch (elementSize(type)) {
            case 1:
                return bytes.writeByte(element);
            case 2:
                return bytes.writeShort(element);
            case 4:
                return bytes.writeInteger(element);
            default:
                return bytes.writeString(std::to_string(element));
        }
    }
    void add(const std::string& element) {
        if (type == Types::STRING_ARRAY) return bytes.writeString(element);
        add(std::int32_t(WholeValue()(element)));
    }
    template <class T>
    void operator()(const std::vector<T>& list) {
        for (const T& element : list) add(element);
    }
    void operator()(const std::string& text) {
        if (type == Types::BYTE_ARRAY) return bytes.writeBytes(text);
        add(text);
    }
    template <class T>
    void operator()(const T&) {}
};

template <class T>
std::vector<T> listFromBytes(Types type, std::string_view bytes) {
    MyByteArray buffer(bytes);
    std::vector<T> list;
    while (!buffer.isEOF()) {
        if constexpr (std::is_same_v<T, std::string>) {
            list.push_back(buffer.readString());
        } else if constexpr (std::is_same_v<T, bool>) {
            list.push_back(buffer.readBoolean());
        } else {
            list.push_back(type == Types::SHORT_ARRAY ? buffer.readShort() : buffer.readInteger());
        }
    }
    return list;
}

}  // namespace

std::int32_t elementCount(Types type, std::string_view bytes) {
    if (type != Types::STRING_ARRAY) return std::int32_t(bytes.size() / elementSize(type));
    std::int32_t count = 0;
    for (std::size_t at = 0; at < bytes.size(); ++count) {
        at += 2 + std::size_t(std::uint8_t(bytes[at]) << 8 | std::uint8_t(bytes[at + 1]));
    }
    return count;
}

std::string bytesOf(Types type, const FieldValue& value) {
    if (type == Types::STRING) return toText(value);
    ListBytes list{type, {}};
    std::visit(list, value);
    return std::string(list.bytes.bytes());
}

std::int64_t numberOf(Types type, const FieldValue& value) {
    switch (type) {
        case Types::LONG:
            return std::visit(WholeValue(), value);
        case Types::FIXED_POINT:
            return packFixp(fixpOf(value));
        case Types::BOOLEAN:
            return std::visit(WholeValue(), value) != 0;
        default:
            return std::int32_t(std::visit(WholeValue(), value));
    }
}

FieldValue valueFromBytes(Types type, std::string_view bytes) {
    switch (type) {
        case Types::SHORT_ARRAY:
        case Types::INTEGER_ARRAY:
            return listFromBytes<std::int32_t>(type, bytes);
        case Types::BOOLEAN_ARRAY:
            return listFromBytes<bool>(type, bytes);
        case Types::STRING_ARRAY:
            return listFromBytes<std::string>(type, bytes);
        default:
            return std::string(bytes);
    }
}

FieldValue valueFromNumber(Types type, std::int64_t number) {
    switch (type) {
        case Types::BYTE:
        case Types::SHORT:
        case Types::INTEGER:
            return std::int32_t(number);
        case Types::BOOLEAN:
            return number != 0;
        case Types::LONG:
            return Long::from64(number);
        case Types::FIXED_POINT:
            return unpackFixp(number);
        default:
            return {};
    }
}

}  // namespace zantalia
