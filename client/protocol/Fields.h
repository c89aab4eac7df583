#pragma once
#include <cmath>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "client/protocol/Message.h"

namespace zantalia {

// A record that names its fields once, for the program that reads them and the world that writes them, or the other way
// round:
//
//     struct Guest {
//         int userid = 0;
//         std::string name;
//         void fields(const auto& field) { field(Tag::kDBUserId, userid, Tag::kDBName, name); }
//     };
//     const auto guest = readRecord<Guest>(message);
//     send(*messageWith(MsgTag::kTagMessageCharacterDetail, Guest{5, "Ebba"}));
//
// Fields are texts, numbers, bools, Long, Kserror and enum classes; records in a child of that tag, or in one child
// each when it is a list of them; and optional ones of all these. Doubles travel with three decimals, up to two
// million.
//
// What is absent keeps the value that the record gives it. What comes in another kind reads as in a MessageBody.
template <class Record, class Field>
concept HasFields = requires(Record& record, const Field& field) { record.fields(field); };
template <class T>
concept EnumClass = std::is_enum_v<T> && !std::is_convertible_v<T, int>;

// What reading and writing share.
template <class Self>
class FieldCalls {
public:
    template <class T, class... More>
    void operator()(Tag tag, T& value, Tag next, More&... more) const {
        self()(tag, value);
        self()(next, more...);
    }
    template <EnumClass Enum>
    void operator()(Tag tag, Enum& value) const {
        auto number = std::int32_t(value);
        self()(tag, number);
        value = Enum(number);
    }
    // Fields that are not written while they are nothing: 0, false, "".
    template <class T, class... More>
    void ifSet(Tag tag, T& value, More&... more) const {
        if (Self::kReads || value != T()) self()(tag, value);
        if constexpr (sizeof...(More) > 0) ifSet(more...);
    }
    // Milliseconds since 1970. What is unknown isn't written; 0 reads as none.
    void time(Tag tag, std::optional<std::int64_t>& value) const {
        if (Self::kReads) value = 0;
        if (value) self()(tag, *value);
        if (Self::kReads && value == 0) value.reset();
    }
    void time(Tag tag, double& value) const {
        auto known = std::isnan(value) ? std::nullopt : std::optional(std::int64_t(value));
        time(tag, known);
        if (Self::kReads) value = double(known.value_or(0));
    }
    template <class Time, class... More>
    void time(Tag tag, Time& value, Tag next, More&... more) const {
        time(tag, value);
        time(next, more...);
    }

private:
    const Self& self() const { return static_cast<const Self&>(*this); }
};

class FieldReader : public FieldCalls<FieldReader> {
public:
    static constexpr bool kReads = true;
    using FieldCalls::operator();
    explicit FieldReader(const MessageBody& body) : body_(body) {}

    void operator()(Tag tag, bool& value) const;
    void operator()(Tag tag, std::int16_t& value) const;
    void operator()(Tag tag, std::int32_t& value) const;
    void operator()(Tag tag, std::uint32_t& value) const;
    void operator()(Tag tag, std::int64_t& value) const;
    void operator()(Tag tag, double& value) const;
    void operator()(Tag tag, std::string& value) const;
    void operator()(Tag tag, Long& value) const;
    void operator()(Tag tag, Kserror& value) const;
    void operator()(Tag tag, std::vector<std::int32_t>& values) const;
    template <class T>
    void operator()(Tag tag, std::optional<T>& value) const {
        if (fHas(tag)) (*this)(tag, value.emplace());
    }
    template <HasFields<FieldReader> Record>
    void operator()(Tag tag, Record& record) const {
        if (const MessageBody* child = body_.getChildByTag(tag)) FieldReader(*child).read(record);
    }
    template <HasFields<FieldReader> Record>
    void operator()(Tag tag, std::vector<Record>& records) const {
        for (const MessageBody* child : body_.children()) {
            if (child->getTag() == tag) FieldReader(*child).read(records.emplace_back());
        }
    }
    void bytes(Tag tag, std::string& value) const;
    // Whatever fields there are.
    void all(std::vector<MessageField>& fields) const { fields = body_.getFields(); }
    // One child each, with that field alone.
    template <class T>
    void each(Tag tag, Tag field, std::vector<T>& values) const {
        for (const MessageBody* child : body_.children()) {
            if (child->getTag() == tag) FieldReader{*child}(field, values.emplace_back());
        }
    }
    template <class T>
    void eachAnyTag(Tag /*written*/, Tag field, std::vector<T>& values) const {
        for (const MessageBody* child : body_.children()) FieldReader{*child}(field, values.emplace_back());
    }
    // The record in the first or second child, whatever its tag.
    void first(Tag /*written*/, auto& record) const { readChild(0, record); }
    void second(Tag /*written*/, auto& record) const { readChild(1, record); }
    // One child each, whatever its tag. A record that has a `tag` keeps it, and is written with its own.
    template <HasFields<FieldReader> Record>
    void anyTag(Tag /*written*/, std::vector<Record>& records) const {
        for (const MessageBody* child : body_.children()) {
            Record& record = records.emplace_back();
            if constexpr (requires { record.tag; }) record.tag = child->getTag();
            FieldReader(*child).read(record);
        }
    }
    template <class Record>
    void read(Record& record) const {
        record.fields(*this);
    }

private:
    bool fHas(Tag tag) const;
    template <class Record>
    void readChild(int index, Record& record) const {
        if (const MessageBody* child = body_.getChild(index)) FieldReader(*child).read(record);
    }
    template <class Record>
    void readChild(int index, std::optional<Record>& record) const {
        if (body_.getChild(index)) readChild(index, record.emplace());
    }

    const MessageBody& body_;
};

class FieldWriter : public FieldCalls<FieldWriter> {
public:
    static constexpr bool kReads = false;
    using FieldCalls::operator();
    explicit FieldWriter(MessageBody& body) : body_(body) {}

    void operator()(Tag tag, bool value) const { body_.addBoolean(tag, value); }
    void operator()(Tag tag, std::int16_t value) const { body_.addShort(tag, value); }
    void operator()(Tag tag, std::int32_t value) const { body_.addInteger(tag, value); }
    void operator()(Tag tag, std::uint32_t value) const { body_.addInteger(tag, value); }
    void operator()(Tag tag, std::int64_t value) const { body_.addLong(tag, Long::from64(value)); }
    void operator()(Tag tag, double value) const;
    void operator()(Tag tag, const std::string& value) const { body_.addString(tag, value); }
    void operator()(Tag tag, Long value) const { body_.addLong(tag, value); }
    void operator()(Tag tag, Kserror value) const { body_.addInteger(tag, value ? value.code() : 0); }
    void operator()(Tag tag, const std::vector<std::int32_t>& values) const;
    template <class T>
    void operator()(Tag tag, std::optional<T>& value) const {
        if (value) (*this)(tag, *value);
    }
    template <HasFields<FieldWriter> Record>
    void operator()(Tag tag, Record& record) const {
        FieldWriter(body_.createChild(tag)).write(record);
    }
    template <HasFields<FieldWriter> Record>
    void operator()(Tag tag, std::vector<Record>& records) const {
        for (Record& record : records) FieldWriter(body_.createChild(tag)).write(record);
    }
    void first(Tag tag, auto& record) const { (*this)(tag, record); }
    void second(Tag tag, auto& record) const { (*this)(tag, record); }
    void bytes(Tag tag, const std::string& value) const { body_.addByteArray(tag, value); }
    void all(const std::vector<MessageField>& fields) const {
        for (const MessageField& field : fields) body_.addField(field);
    }
    template <class T>
    void each(Tag tag, Tag field, const std::vector<T>& values) const {
        for (const T& value : values) FieldWriter(body_.createChild(tag))(field, value);
    }
    template <class T>
    void eachAnyTag(Tag tag, Tag field, const std::vector<T>& values) const {
        each(tag, field, values);
    }
    template <HasFields<FieldWriter> Record>
    void anyTag(Tag tag, std::vector<Record>& records) const {
        for (Record& record : records) {
            if constexpr (requires { record.tag; }) tag = record.tag;
            FieldWriter(body_.createChild(tag)).write(record);
        }
    }
    template <class Record>
    void write(Record& record) const {
        record.fields(*this);
    }

private:
    MessageBody& body_;
};

template <class Record>
Record readRecord(const MessageBody& body) {
    Record record;
    FieldReader(body).read(record);
    return record;
}
template <class Record>
Record readRecord(const Message& message) {
    return readRecord<Record>(message.getBody());
}
template <class Record>
void writeRecord(MessageBody& body, Record record) {
    FieldWriter(body).write(record);
}
// A message that says all by its kind.
struct Nothing {
    void fields(const auto&) {}
};
template <class Record = Nothing>
Ref<Message> messageWith(MsgTag kind, const Record& record = {}, std::int64_t sender = 0) {
    Ref<Message> message = Message::makeMessage(kind, sender);
    writeRecord(message->getBody(), record);
    return message;
}

// A plain record in a row of a table: its name, then type, name and tag of each field. The type may be followed by how
// it travels: (double, since, kDBAdded, time).
//
//     RECORD(Guest, (int, userid, kDBUserId), (std::string, name, kDBName), (bool, fAway, kTagAFK, ifSet))
#define RECORD(Name, ...)                                                       \
    struct Name {                                                               \
        RECORD_ALL(RECORD_MEMBER, __VA_ARGS__) void fields(const auto& field) { \
            RECORD_ALL(RECORD_FIELD, __VA_ARGS__)                               \
        }                                                                       \
    };
#define RECORD_MEMBER(type, name, tag, ...) type name{};
#define RECORD_FIELD(type, name, tag, ...) field __VA_OPT__(.) __VA_ARGS__(Tag::tag, name);
#define RECORD_ALL(row, ...) RECORD_4(RECORD_4(RECORD_4(RECORD_EACH(row, __VA_ARGS__))))
#define RECORD_4(...) RECORD_1(RECORD_1(RECORD_1(RECORD_1(__VA_ARGS__))))
#define RECORD_1(...) __VA_ARGS__
#define RECORD_EACH(row, first, ...) row first __VA_OPT__(RECORD_NEXT RECORD_NONE(row, __VA_ARGS__))
#define RECORD_NEXT() RECORD_EACH
#define RECORD_NONE ()

inline namespace messages {

// What many messages come to.
RECORD(AboutUser, (int, userid, kTagUser))
RECORD(UserStatus, (int, userid, kTagUser), (bool, fStatus, kTagStatus))
RECORD(UserAction, (int, userid, kTagUser), (int, action, kTagAction))
RECORD(UserFields, (int, userid, kTagUser), (std::string, which, kTagFields))  // "all", "location"
RECORD(AboutItem, (int, itemid, kTagItem))
RECORD(AboutID, (int, id, kTagID))
RECORD(TextNews, (std::string, text, kTagText))

// The reply to a wish: granted, or why not.
struct StatusReply {
    Kserror kserror = Kserror::Success;
    void fields(const auto& field) { field(Tag::kTagStatus, kserror); }
};

}  // namespace messages
}  // namespace zantalia
