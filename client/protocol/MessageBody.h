#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "client/core/text/HelperNumber.h"
#include "client/protocol/FieldBytes.h"
#include "client/protocol/Kserror.h"
#include "runtime/Ref.h"

namespace zantalia {

class MessageArena;
class MsgTag;
class MyByteArray;
using runtime::Ref;

// The form in which all game-server data is read and written: a tag, fields known by their tags, and child bodies.
// The tag of a message's own body is the kind of message; a child's says what the child stands for.
//
// All bodies of a message lie in one piece of memory, which is there for as long as somebody holds the message or one
// of them. References and pointers to a body do not hold it: share() does.
class MessageBody {
public:
    static Ref<MessageBody> makeBody(int tagValue);
    static Ref<MessageBody> makeBody(Tag tag) { return makeBody(tag.getValue()); }
    // To be read from so many bytes.
    static Ref<MessageBody> makeForReading(std::size_t size);

    Ref<MessageBody> share();

    int getTagValue() const { return tag_; }
    Tag getTag() const { return Tag::makeTag(tag_); }

    // Each replaces a field of the same tag. What is read back is what travels: a byte of 200 is -56.
    void addField(const MessageField& field) { addField(field.tag, field.type, field.value); }
    void addField(Tag tag, Types type, const FieldValue& value);  // a value of another kind is converted
    void addString(Tag tag, std::string_view text);               // up to 65535 bytes, or it throws
    // Fractions are dropped, wider numbers wrap.
    template <class N>
        requires std::is_arithmetic_v<N>
    void addInteger(Tag tag, N value) {
        if constexpr (std::is_floating_point_v<N>) {
            setInteger(tag, HelperNumber::toInt32(value));
        } else {
            setInteger(tag, std::int32_t(value));
        }
    }
    void addShort(Tag tag, std::int32_t value);
    void addByte(Tag tag, std::int32_t value);  // 0 to 255, or it throws
    void addBoolean(Tag tag, bool flag) { *append(tag, Types::BOOLEAN, 1) = char(flag); }
    void addLong(Tag tag, Long value) {
        putBigEndian(putBigEndian(append(tag, Types::LONG, 8), value.getLower()), value.getUpper());
    }
    void addFixedPoint(Tag tag, Fixp value);
    void addByteArray(Tag tag, std::string_view bytes);

    // An absent field reads as 0, false or "".
    bool fHasField(Tag tag) const { return find(tag); }
    bool containsTag(Tag tag) const { return find(tag); }
    std::int32_t getInteger(Tag tag) const;
    std::int32_t getShort(Tag tag) const { return getInteger(tag); }
    std::int32_t getByte(Tag tag) const { return getInteger(tag); }
    bool getBoolean(Tag tag) const;
    std::string getString(Tag tag) const;        // any value in words
    std::string_view viewString(Tag tag) const;  // a text without copying it, there until this body changes
    // These throw when the field is of another kind.
    Long getLong(Tag tag) const;
    std::optional<std::int64_t> getDate(Tag tag) const;  // milliseconds since 1970; absent is 0
    std::string getByteArray(Tag tag) const;
    std::optional<Fixp> getFixedPoint(Tag tag) const;
    FieldValue getValue(Tag tag) const;
    Kserror getKserror() const { return Kserror::fromCode(getInteger(Tag::kTagStatus)); }
    std::vector<MessageField> getFields() const;

    // for (MessageBody* child : body.children())
    std::span<MessageBody* const> children() const { return {children_, childCount_}; }
    bool hasChildren() const { return childCount_; }
    int getNumberChildren() const { return int(childCount_); }
    MessageBody* getChild(int index) const;     // none when there are fewer
    MessageBody* getChildByTag(Tag tag) const;  // the first, or none
    MessageBody& createChild(Tag tag);
    void addChild(const Ref<MessageBody>& child);
    void removeChild(const MessageBody* child);

    // Replaces everything in this body. False when a field's type is unknown: what follows it cannot be trusted.
    // Throws for a body that ends too early (EndOfData) or is nested more than kMaxDepth deep.
    bool readBody(MyByteArray& buffer);
    // False when a value has no binary form.
    bool writeBody(MyByteArray& buffer) const;
    static constexpr int kMaxDepth = 64;

    std::string toString() const;  // empty but for developers
    std::string toDebugString() const;

private:
    class Reader;
    struct Place {
        std::uint32_t offset;
        std::int32_t tag;
    };

    MessageBody(MessageArena& arena, int tagValue) : arena_(arena), tag_(tagValue) {}
    static MessageBody& makeIn(MessageArena& arena, int tagValue);

    // Most absent fields are told by the last six bits of their tags alone.
    static std::uint64_t markOf(int tag) { return std::uint64_t(1) << ((tag < 0 ? 0 : tag) & 63); }
    bool mayHold(Tag tag) const { return held_ & markOf(tag.getValue()); }
    // The field's word, or none. Nearly all fields are asked for in their own order, and a call costs more than the
    // look.
    [[gnu::always_inline]] const char* find(Tag tag) const {
        if (next_ < placeCount_ && places_[next_].tag == tag.getValue()) return bytes_ + places_[next_++].offset;
        return mayHold(tag) ? search(tag) : nullptr;
    }
    const char* search(Tag tag) const;
    // A new last field, without its value.
    char* append(Tag tag, Types type, std::size_t valueSize) {
        if (mayHold(tag)) [[unlikely]]
            remove(tag);
        if (room_ - size_ < 2 + valueSize) [[unlikely]]
            grow(2 + valueSize);
        char* field = bytes_ + size_;
        size_ += std::uint32_t(2 + valueSize);
        ++fieldCount_;
        held_ |= markOf(tag.getValue());
        return putBigEndian(field, std::uint16_t(type.getValue() << 10 | wireTag(tag)));
    }
    void appendText(Tag tag, std::string_view text);
    void remove(Tag tag);
    void keepLastOfEach();
    void reservePlaces(std::size_t count) const;
    void placeFields() const;
    void grow(std::size_t more);
    void reserveChildren(std::size_t count);
    void appendChild(MessageBody& child);
    void setInteger(Tag tag, std::int32_t value) { putBigEndian(append(tag, Types::INTEGER, 4), value); }
    std::size_t writtenSize() const;  // 0 when it can't be written
    char* writeTo(char* to) const;
    void describe(std::string& text, const std::string& prefix) const;

    MessageArena& arena_;
    char* bytes_ = nullptr;  // the fields as they travel
    std::uint32_t size_ = 0;
    std::uint32_t room_ = 0;
    // Where each field begins, for as many as were needed yet. A search goes on where the last one ended.
    mutable Place* places_ = nullptr;
    mutable std::uint32_t placeCount_ = 0;
    mutable std::uint32_t placeRoom_ = 0;
    mutable std::uint32_t placedSize_ = 0;
    mutable std::uint32_t next_ = 0;
    std::int32_t tag_;
    std::uint64_t held_ = 0;
    std::uint16_t fieldCount_ = 0;
    bool fBroken_ = false;  // holds a field without binary form
    MessageBody** children_ = nullptr;
    std::uint32_t childCount_ = 0;
    std::uint32_t childRoom_ = 0;
};

}  // namespace zantalia
