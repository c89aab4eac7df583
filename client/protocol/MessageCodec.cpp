// The binary form of message bodies: their tag, the number of fields (negative when children follow), each field as
// a word of type and tag and its value, the number of children, and the children. All numbers are big-endian.
#include <cstring>
#include <stdexcept>

#include "client/core/text/Utf.h"
#include "client/diag/Output.h"
#include "client/protocol/FieldBytes.h"
#include "client/protocol/Message.h"
#include "client/protocol/MessageArena.h"
#include "client/protocol/MyByteArray.h"

namespace zantalia {

namespace {

constexpr std::size_t kEmptyBody = 6;  // tag, no fields, no children

std::string hexadecimalWord(std::int32_t word) {
    char text[12];
    std::snprintf(text, sizeof(text), "%s%x", word < 0 ? "-" : "", unsigned(std::abs(word)));
    return text;
}

bool isPlainAscii(std::string_view text) {
    constexpr std::uint64_t kHighBits = 0x8080808080808080u;
    const char *at = text.data(), *end = at + text.size();
    std::uint64_t word = 0;
    for (; end - at >= 8; at += 8) {
        std::memcpy(&word, at, 8);
        if (word & kHighBits) return false;
    }
    if (text.size() >= 8) {
        std::memcpy(&word, end - 8, 8);  // some of them a second time
        return !(word & kHighBits);
    }
    for (; at < end; ++at) {
        if (*at & 0x80) return false;
    }
    return true;
}

// A place in the bytes of a message. Copied into a local variable where speed counts: it then stays in registers.
struct Cursor {
    char* at;
    char* end;

    std::size_t left() const { return std::size_t(end - at); }
    char* pass(std::size_t count) {
        if (left() < count) [[unlikely]]
            throwEnd();
        return std::exchange(at, at + count);
    }
    template <class T>
    T number() {
        return getBigEndian<T>(pass(sizeof(T)));
    }
    [[noreturn]] static void throwEnd() { throw EndOfData(); }
};

// Puts "?" for every byte that is no UTF-8.
void repairText(char* text, std::size_t size) {
    const std::string_view whole(text, size);
    for (std::size_t at = 0; at < size;) {
        const std::size_t start = at;
        if (nextCharacter(whole, at) == U'\uFFFD' && whole.substr(start, at - start) != "\uFFFD") {
            std::fill(text + start, text + at, '?');
        }
    }
}

void passText(Cursor& in) {
    const std::size_t size = in.number<std::uint16_t>();
    char* text = in.pass(size);
    if (!isPlainAscii({text, size})) [[unlikely]]
        repairText(text, size);
}

}  // namespace

// Reads from bytes that lie in the message's own memory and stay there as the fields of its bodies.
class MessageBody::Reader {
public:
    Reader(char* bytes, std::size_t size) : start_(bytes), in_{start_, start_ + size} {}

    bool read(MessageBody& body, int depth);
    std::size_t position() const { return std::size_t(in_.at - start_); }

private:
    void readFields(MessageBody& body, int count);
    void passRareValue(MessageBody& body, int word);
    void passList(Types type);
    void reportTag(int word);
    void trace(const char* what, std::int64_t value) {
        if (Message::kTraceMessages) [[unlikely]]
            logStep(what, value);
    }
    void logStep(const char* what, std::int64_t value);

    char* start_;
    Cursor in_;
    bool fGood_ = true;
};

bool MessageBody::Reader::read(MessageBody& body, int depth) {
    if (depth > kMaxDepth) throw std::runtime_error("A message is nested too deep");
    body.tag_ = in_.number<std::int16_t>();
    trace("body", body.tag_);
    const int fields = in_.number<std::int16_t>();
    trace("field count", fields);
    readFields(body, std::abs(fields));
    if (fields > 0) return fGood_;

    const int children = in_.number<std::int16_t>();
    trace("child count", children);
    body.reserveChildren(std::min(std::size_t(std::max(children, 0)), in_.left() / kEmptyBody));
    for (int i = 0; i < children; ++i) {
        MessageBody& child = makeIn(body.arena_, 0);
        body.appendChild(child);
        read(child, depth + 1);
    }
    return fGood_;
}

void MessageBody::Reader::readFields(MessageBody& body, int count) {
    Cursor in = in_;
    char* const start = in.at;
    body.reservePlaces(std::min(std::size_t(count), in.left() / 2));
    Place* place = body.places_;
    std::uint64_t held = 0;
    bool fUnknown = false;
    for (; count > 0; --count) {
        char* field = in.at;
        const int word = in.number<std::int16_t>(), tag = word & kLargestTag;
        // Frequent sizes by themselves, not `pass(size)`: the processor guesses which, and reads on before it has
        // looked it up. Three at most, or the compiler makes a jump through a table of them, which is hard to guess.
        const std::uint8_t size = valueSizeAt(field);
        if (size == 4) {
            in.pass(4);
        } else if (size == kText) {
            passText(in);
        } else if (size == 1) {
            in.pass(1);
        } else if (size <= 8 && size) {
            in.pass(size);
        } else {
            in_ = in;
            passRareValue(body, word);
            in = in_;
        }
        if (Message::kTraceMessages) [[unlikely]] {
            in_ = in;
            logStep("field with word", word);
        }
        if (!Tag::makeTag(tag)) [[unlikely]] {
            reportTag(word);
            fUnknown = true;
            continue;
        }
        *place++ = {std::uint32_t(field - start), tag};
        held |= markOf(tag);
    }
    body.bytes_ = start;
    body.size_ = body.room_ = body.placedSize_ = std::uint32_t(in.at - start);
    body.held_ = held;
    body.placeCount_ = body.fieldCount_ = std::uint16_t(place - body.places_);
    // Fewer marks than fields: perhaps a tag came twice.
    if (fUnknown || std::popcount(held) < int(body.placeCount_)) [[unlikely]]
        body.keepLastOfEach();
    in_ = in;
}

void MessageBody::Reader::passRareValue(MessageBody& body, int word) {
    switch (const Types type = Types::makeType(word >> 10); type) {
        case Types::NULL_:
            return;
        case Types::FLOAT:
            Output::trace("ERROR: FLOAT not supported yet", true);
            break;
        case Types::kInvalidType:
            Output::trace("Invalid type from tagAndType of 0x" + hexadecimalWord(word) + " and type " +
                              std::to_string(word >> 10),
                          true);
            [[fallthrough]];
        case Types::kMinType:
            Output::trace("ERROR: TYPE NOT SUPPORTED " + type.toString(), true);
            break;
        default:
            return passList(type);
    }
    body.fBroken_ = true;  // nothing tells where the next field begins
    fGood_ = false;
}

void MessageBody::Reader::passList(Types type) {
    const std::int32_t count = in_.number<std::int32_t>();
    if (count <= 0) return;
    if (type == Types::STRING_ARRAY) {
        for (std::int32_t i = 0; i < count; ++i) passText(in_);
        return;
    }
    if (std::size_t(count) > in_.left() / elementSize(type)) throw EndOfData();
    char* elements = in_.pass(std::size_t(count) * elementSize(type));
    if (type == Types::BOOLEAN_ARRAY) std::replace_if(elements, in_.at, [](char flag) { return flag != 0; }, 1);
}

void MessageBody::Reader::reportTag(int word) {
    Output::trace(
        "Invalid tag from tagAndType: " + std::to_string(word) + " and tag: " + std::to_string(word & kLargestTag),
        true);
}

void MessageBody::Reader::logStep(const char* what, std::int64_t value) {
    Output::trace(
        std::string("Read ") + what + " " + std::to_string(value) + ", " + std::to_string(position()) + " bytes read");
}

void MessageBody::keepLastOfEach() {
    std::array<std::uint16_t, kLargestTag + 1> last;  // only those of held tags are ever read
    for (std::uint32_t i = 0; i < placeCount_; ++i) last[std::size_t(places_[i].tag)] = std::uint16_t(i);
    char* to = bytes_;
    std::uint32_t kept = 0;
    for (std::uint32_t i = 0; i < placeCount_; ++i) {
        if (last[std::size_t(places_[i].tag)] != i) continue;
        const char* field = bytes_ + places_[i].offset;
        const std::size_t size = std::size_t(fieldEnd(field) - field);
        if (to != field) std::memmove(to, field, size);
        places_[kept++] = {std::uint32_t(to - bytes_), places_[i].tag};
        to += size;
    }
    size_ = placedSize_ = std::uint32_t(to - bytes_);
    fieldCount_ = std::uint16_t(placeCount_ = kept);
}

bool MessageBody::readBody(MyByteArray& buffer) {
    const std::string_view rest = buffer.bytes().substr(buffer.position());
    char* copy = static_cast<char*>(arena_.take(rest.size()));
    if (!rest.empty()) std::memcpy(copy, rest.data(), rest.size());
    size_ = room_ = fieldCount_ = placeCount_ = placedSize_ = next_ = 0;
    held_ = 0;
    fBroken_ = false;
    childCount_ = 0;
    Reader reader(copy, rest.size());
    const bool fGood = reader.read(*this, 1);
    buffer.setPosition(buffer.position() + reader.position());
    return fGood;
}

std::size_t MessageBody::writtenSize() const {
    if (childCount_ > 0x7FFF) return 0;
    if (fBroken_) {
        Output::trace("ERROR: Unknown type in writeBody", true);
        return 0;
    }
    std::size_t size = kEmptyBody + size_;
    for (const MessageBody* child : children()) {
        const std::size_t childSize = child->writtenSize();
        if (!childSize) return 0;
        size += childSize;
    }
    return size;
}

char* MessageBody::writeTo(char* to) const {
    to = putBigEndian(to, std::int16_t(tag_));
    to = putBigEndian(to, std::int16_t(hasChildren() ? -fieldCount_ : fieldCount_));
    if (size_) std::memcpy(to, bytes_, size_);
    to += size_;
    if (hasChildren() || !fieldCount_) to = putBigEndian(to, std::int16_t(childCount_));
    if (Message::kTraceMessages) [[unlikely]]
        Output::trace("Wrote " + toDebugString());
    for (const MessageBody* child : children()) to = child->writeTo(to);
    return to;
}

bool MessageBody::writeBody(MyByteArray& buffer) const {
    const std::size_t size = writtenSize();  // or a little more
    if (size) buffer.written(writeTo(buffer.room(size)));
    return size;
}

}  // namespace zantalia
