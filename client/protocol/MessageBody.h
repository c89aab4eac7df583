#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "client/core/helpers/HelperNumber.h"
#include "client/protocol/Kserror.h"
#include "client/protocol/MessageField.h"
#include "runtime/Ref.h"

namespace zantalia {

class MessageArena;
class MsgTag;
class MyByteArray;
using runtime::Ref;

// The form in which all game-server data is read and written: a tag, fields known by their tags, and child bodies.
// The tag of a message's own body is the kind of message; a child's says what the child stands for.
class MessageBody final : public runtime::Shared {
public:
    static Ref<MessageBody> makeBody(int tagValue);
    static Ref<MessageBody> makeBody(Tag tag) { return makeBody(tag.getValue()); }
    // To be read from so many bytes.
    static Ref<MessageBody> makeForReading(std::size_t size);

    int getTagValue() const { return tag_; }
    Tag getTag() const { return Tag::makeTag(tag_); }

    // Each replaces a field of the same tag.
    void addField(const MessageField& field) { addField(field.tag, field.type, field.value); }
    void addField(Tag tag, Types type, const FieldValue& value);  // a value of another kind is converted
    void addString(Tag tag, std::string_view text);
    // Fractions are dropped, wider numbers wrap.
    template <class N>
    requires std::is_arithmetic_v<N>
    void addInteger(Tag tag, N value) {
        if constexpr (std::is_floating_point_v<N>) {
            setNumber(tag, Types::INTEGER, HelperNumber::toInt32(value));
        } else {
            setNumber(tag, Types::INTEGER, std::int32_t(value));
        }
    }
    void addShort(Tag tag, std::int32_t value) { setNumber(tag, Types::SHORT, value); }
    void addByte(Tag tag, std::int32_t value);  // 0 to 255, or it throws
    void addBoolean(Tag tag, bool flag) { setNumber(tag, Types::BOOLEAN, flag); }
    void addLong(Tag tag, Long value) { setNumber(tag, Types::LONG, value.to64()); }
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
    std::string_view viewString(Tag tag) const;  // a text without copying it: there as long as this body is
    // These throw when the field is of another kind.
    Long getLong(Tag tag) const;
    std::optional<std::int64_t> getDate(Tag tag) const;  // milliseconds since 1970; absent is 0
    std::string getByteArray(Tag tag) const;
    std::optional<Fixp> getFixedPoint(Tag tag) const;
    FieldValue getValue(Tag tag) const;
    Kserror getKserror() const { return Kserror::fromCode(getInteger(Tag::kTagStatus)); }
    std::vector<MessageField> getFields() const;

    // for (const Ref<MessageBody>& child : body.children())
    const std::vector<Ref<MessageBody>>& children() const { return children_; }
    bool hasChildren() const { return !children_.empty(); }
    int getNumberChildren() const { return int(children_.size()); }
    MessageBody* getChild(int index) const;     // none when there are fewer
    MessageBody* getChildByTag(Tag tag) const;  // the first, or none
    MessageBody& createChild(Tag tag);
    void addChild(Ref<MessageBody> child) { children_.push_back(std::move(child)); }
    void removeChild(const MessageBody* child);

    // Replaces everything in this body. False when a field's type is unknown: what follows it cannot be trusted.
    // Throws for a body that ends too early (EndOfData) or is nested more than kMaxDepth deep.
    bool readBody(MyByteArray& buffer);
    // False when a value has no binary form.
    bool writeBody(MyByteArray& buffer) const;
    static constexpr int kMaxDepth = 64;

    std::string toString() const;  // empty but for developers
    std::string toDebugString() const;

    static void operator delete(MessageBody* body, std::destroying_delete_t);

private:
    // A number holds every value of fixed size; `text` the bytes of texts and lists in the form of the wire.
    struct Field {
        std::int16_t tag;
        std::int8_t type;
        std::uint32_t size;
        union {
            std::int64_t number;
            const char* text;
        };
        std::string_view bytes() const { return {text, size}; }
    };
    class Reader;

    MessageBody(Ref<MessageArena> arena, int tagValue);
    ~MessageBody() override;
    static Ref<MessageBody> makeBody(const Ref<MessageArena>& arena, int tagValue);

    const Field* find(Tag tag) const;
    Field& place(Tag tag, Types type);
    void reserveFields(std::size_t count);
    void setNumber(Tag tag, Types type, std::int64_t number) { place(tag, type).number = number; }
    void setBytes(Tag tag, Types type, std::string_view bytes);
    static FieldValue valueOf(const Field& field);
    std::uint8_t* writeField(const Field& field, std::uint8_t* to) const;
    void describe(std::string& text, const std::string& prefix) const;

    Ref<MessageArena> arena_;
    Field* fields_ = nullptr;
    std::uint32_t fieldCount_ = 0;
    std::uint32_t fieldRoom_ = 0;
    mutable std::uint32_t next_ = 0;  // fields are mostly asked for in their own order
    int tag_ = 0;
    std::uint64_t held_ = 0;  // a bit for each tag, by its last six bits: most absent fields are told by this alone
    std::vector<Ref<MessageBody>> children_;
};

}  // namespace zantalia
