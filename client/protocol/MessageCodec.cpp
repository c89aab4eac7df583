// The binary form of message bodies: their tag, the number of fields (negative when children follow), each field as
// a word of type and tag and its value, the number of children, and the children. All numbers are big-endian.
#include <bit>
#include <cstring>
#include <stdexcept>

#include "client/core/helpers/Utf.h"
#include "client/diag/Output.h"
#include "client/protocol/FieldBytes.h"
#include "client/protocol/Message.h"
#include "client/protocol/MessageArena.h"
#include "client/protocol/MyByteArray.h"

namespace zantalia {

namespace {

constexpr std::size_t kEmptyBody = 6;  // tag, no fields, no children

template <class T>
T bigEndian(T value) {
    if constexpr (std::endian::native == std::endian::big || sizeof(T) == 1) return value;
    if constexpr (sizeof(T) == 2) return T(__builtin_bswap16(std::uint16_t(value)));
    return T(__builtin_bswap32(std::uint32_t(value)));
}

template <class T>
std::uint8_t* put(std::uint8_t* to, T value) {
    value = bigEndian(value);
    std::memcpy(to, &value, sizeof(T));
    return to + sizeof(T);
}

std::string hexadecimalWord(std::int32_t word) {
    char text[12];
    std::snprintf(text, sizeof(text), "%s%x", word < 0 ? "-" : "", unsigned(std::abs(word)));
    return text;
}

bool isPlainAscii(std::string_view text) {
    std::uint64_t seen = 0, word;
    std::size_t i = 0;
    for (; i + 8 <= text.size(); i += 8) {
        std::memcpy(&word, text.data() + i, 8);
        seen |= word;
    }
    for (; i < text.size(); ++i) seen |= std::uint8_t(text[i]);
    return !(seen & 0x8080808080808080u);
}

}  // namespace

// Reads from bytes that lie in the message's own memory, so that texts need no copy.
class MessageBody::Reader {
public:
    Reader(const Ref<MessageArena>& arena, std::string_view bytes)
        : arena_(arena), start_(bytes.data()), at_(start_), end_(start_ + bytes.size()) {}

    bool read(MessageBody& body, int depth);
    std::size_t position() const { return std::size_t(at_ - start_); }

private:
    std::size_t left() const { return std::size_t(end_ - at_); }
    template <class T>
    T number() {
        T value;
        std::memcpy(&value, bytes(sizeof(T)).data(), sizeof(T));
        return bigEndian(value);
    }
    std::string_view bytes(std::size_t count) {
        if (left() < count) throw EndOfData();
        return {std::exchange(at_, at_ + count), count};
    }
    void readFields(MessageBody& body, int count);
    bool readValue(Field& field);
    std::string_view list(Types type);
    std::string_view text();
    std::string_view textList(std::int32_t count);
    std::string_view keep(std::string_view made);
    void trace(const char* what, std::int64_t value) {
        if (!Message::kTraceMessages) [[likely]]
            return;
        Output::trace(std::string("Read ") + what + " " + std::to_string(value) + ", " + std::to_string(position()) +
                      " read");
    }

    const Ref<MessageArena>& arena_;
    const char* start_;
    const char* at_;
    const char* end_;
    bool fGood_ = true;
    // Where a tag's field lies in the body being read, if a field lies there and has that tag.
    std::uint16_t places_[1024] = {};
};

bool MessageBody::Reader::read(MessageBody& body, int depth) {
    if (depth > kMaxDepth) throw std::runtime_error("A message is nested too deep");
    body.tag_ = number<std::int16_t>();
    trace("body", body.tag_);
    const int fields = number<std::int16_t>();
    trace("field count", fields);
    readFields(body, std::abs(fields));
    if (fields > 0) return fGood_;

    const int children = number<std::int16_t>();
    trace("child count", children);
    body.children_.reserve(std::min(std::size_t(std::max(children, 0)), left() / kEmptyBody));
    for (int i = 0; i < children; ++i) {
        body.children_.push_back(makeBody(arena_, 0));
        read(*body.children_.back(), depth + 1);
    }
    return fGood_;
}

void MessageBody::Reader::readFields(MessageBody& body, int count) {
    body.reserveFields(std::min(std::size_t(count), left() / 2));
    for (int i = 0; i < count; ++i) {
        const int word = number<std::int16_t>();
        const int tagValue = word & 1023;
        const Types type = Types::makeType(word >> 10);
        trace("type and tag", word);
        if (type == Types::kInvalidType) {
            Output::trace("Invalid type from tagAndType of 0x" + hexadecimalWord(word) + " and type " +
                              std::to_string(word >> 10),
                          true);
        }
        Field field{0, std::int8_t(type.getValue()), 0, {0}};
        if (!readValue(field)) fGood_ = false;

        const Tag tag = Tag::makeTag(tagValue);
        if (!tag) {
            Output::trace(
                "Invalid tag from tagAndType: " + std::to_string(word) + " and tag: " + std::to_string(tagValue), true);
            continue;
        }
        field.tag = std::int16_t(tag.getValue());
        std::uint16_t& place = places_[tagValue];
        if (place >= body.fieldCount_ || body.fields_[place].tag != field.tag) {
            place = std::uint16_t(body.fieldCount_++);
            body.held_ |= std::uint64_t(1) << (field.tag & 63);
        }
        body.fields_[place] = field;
    }
}

// False when the type has no binary form. Nothing is read then.
bool MessageBody::Reader::readValue(Field& field) {
    switch (const Types type(field.type); type) {
        case Types::BYTE:
            field.number = number<std::int8_t>();
            break;
        case Types::SHORT:
            field.number = number<std::int16_t>();
            break;
        case Types::INTEGER:
            field.number = number<std::int32_t>();
            break;
        case Types::BOOLEAN:
            field.number = number<std::int8_t>() != 0;
            break;
        case Types::FIXED_POINT: {
            const std::int32_t scale = number<std::int32_t>(), raw = number<std::int32_t>();
            field.number = packFixp(Fixp::fromFixed(scale ? raw : 0, scale));
            break;
        }
        case Types::LONG: {
            const std::uint32_t lower = number<std::uint32_t>();
            field.number = Long(number<std::int32_t>(), lower).to64();
            break;
        }
        case Types::NULL_:
            break;
        case Types::FLOAT:
            Output::trace("ERROR: FLOAT not supported yet", true);
            return false;
        case Types::kInvalidType:
        case Types::kMinType:
            Output::trace("ERROR: TYPE NOT SUPPORTED " + type.toString(), true);
            return false;
        default: {
            const std::string_view bytes = type == Types::STRING ? text() : list(type);
            field.text = bytes.data();
            field.size = std::uint32_t(bytes.size());
            trace("bytes", field.size);
            return true;
        }
    }
    trace("value", field.number);
    return true;
}

std::string_view MessageBody::Reader::keep(std::string_view made) {
    char* copy = static_cast<char*>(arena_->take(made.size()));
    std::memcpy(copy, made.data(), made.size());
    return {copy, made.size()};
}

std::string_view MessageBody::Reader::text() {
    const std::string_view text = bytes(number<std::uint16_t>());
    if (isPlainAscii(text)) [[likely]]
        return text;
    const std::string valid = validUtf8(text);
    return valid == text ? text : keep(valid);
}

std::string_view MessageBody::Reader::list(Types type) {
    const std::int32_t count = number<std::int32_t>();
    if (count <= 0) return {};
    if (type == Types::STRING_ARRAY) return textList(count);
    if (std::size_t(count) > left() / elementSize(type)) throw EndOfData();
    return bytes(std::size_t(count) * elementSize(type));
}

std::string_view MessageBody::Reader::textList(std::int32_t count) {
    const char* start = at_;
    bool fValid = true;
    for (std::int32_t i = 0; i < count; ++i) {
        const std::string_view element = bytes(number<std::uint16_t>());
        fValid = fValid && (isPlainAscii(element) || validUtf8(element) == element);
    }
    const std::string_view elements(start, std::size_t(at_ - start));
    if (fValid) return elements;
    return keep(bytesOf(Types::STRING_ARRAY, valueFromBytes(Types::STRING_ARRAY, elements)));
}

bool MessageBody::readBody(MyByteArray& buffer) {
    const std::string_view rest = buffer.bytes().substr(buffer.position());
    char* copy = static_cast<char*>(arena_->take(rest.size()));
    if (!rest.empty()) std::memcpy(copy, rest.data(), rest.size());
    fieldCount_ = next_ = 0;
    held_ = 0;
    children_.clear();
    Reader reader(arena_, {copy, rest.size()});
    const bool fGood = reader.read(*this, 1);
    buffer.setPosition(buffer.position() + reader.position());
    return fGood;
}

std::uint8_t* MessageBody::writeField(const Field& field, std::uint8_t* to) const {
    const Types type(field.type);
    const std::int64_t number = field.number;
    to = put(to, std::uint16_t(field.type << 10 | (field.tag & 1023)));
    switch (type) {
        case Types::BYTE:
        case Types::BOOLEAN:
            return put(to, std::uint8_t(number));
        case Types::SHORT:
            return put(to, std::uint16_t(number));
        case Types::INTEGER:
            return put(to, std::uint32_t(number));
        case Types::FIXED_POINT:
            return put(put(to, std::uint32_t(number >> 32)), std::uint32_t(number));
        case Types::LONG:
            return put(put(to, std::uint32_t(number)), std::uint32_t(number >> 32));
        case Types::NULL_:
            return to;
        case Types::FLOAT:
            Output::trace("ERROR: FLOAT not supported yet", true);
            return nullptr;
        case Types::kInvalidType:
        case Types::kMinType:
            Output::trace("ERROR: Unknown type in writeBody", true);
            return nullptr;
        case Types::STRING:
            if (field.size > 0xFFFF) throw std::length_error("A text is longer than 65535 bytes");
            to = put(to, std::uint16_t(field.size));
            break;
        default:
            to = put(to, elementCount(type, field.bytes()));
    }
    if (field.size) std::memcpy(to, field.text, field.size);
    return to + field.size;
}

bool MessageBody::writeBody(MyByteArray& buffer) const {
    constexpr std::size_t kLongestHead = 10;  // a field's word and its number, or the count of a text or list
    if (children_.size() > 0x7FFF) return false;
    std::size_t room = kEmptyBody;
    for (std::uint32_t i = 0; i < fieldCount_; ++i) room += kLongestHead + fields_[i].size;

    std::uint8_t* to = buffer.room(room);
    to = put(to, std::int16_t(tag_));
    to = put(to, std::int16_t(children_.empty() ? int(fieldCount_) : -int(fieldCount_)));
    for (std::uint32_t i = 0; i < fieldCount_; ++i) {
        to = writeField(fields_[i], to);
        if (!to) return false;
    }
    if (!children_.empty() || !fieldCount_) to = put(to, std::int16_t(children_.size()));
    buffer.written(to);
    if (Message::kTraceMessages) [[unlikely]]
        Output::trace("Wrote " + toDebugString() + buffer.getStatusString());
    for (const Ref<MessageBody>& child : children_) {
        if (!child->writeBody(buffer)) return false;
    }
    return true;
}

}  // namespace zantalia
