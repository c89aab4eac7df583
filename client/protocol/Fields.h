#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/protocol/MessageBody.h"

namespace zantalia {

// A record that names its fields once, for the program that reads them and the world that writes them, or the other way
// round:
//
//     struct Guest {
//         int userid = 0;
//         std::string name;
//         void fields(const auto& field) {
//             field(Tag::kDBUserId, userid);
//             field(Tag::kDBName, name);
//         }
//     };
//     const auto guest = readRecord<Guest>(body);
//     writeRecord(body, guest);
//
// Fields are texts, numbers, bools, Long and Kserror; records in a child of that tag, or in one child each when it is a
// list of them; and optional ones of all these. Doubles travel with three decimals, up to two million.
//
// What is absent keeps the value that the record gives it. What comes in another kind reads as in a MessageBody.
template <class Record, class Field>
concept HasFields = requires(Record& record, const Field& field) { record.fields(field); };

class FieldReader {
public:
    explicit FieldReader(const MessageBody& body) : body_(body) {}

    void operator()(Tag tag, bool& value) const;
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
    // One child each, whatever its tag.
    template <HasFields<FieldReader> Record>
    void anyTag(Tag /*written*/, std::vector<Record>& records) const {
        for (const MessageBody* child : body_.children()) FieldReader(*child).read(records.emplace_back());
    }
    template <class Record>
    void read(Record& record) const {
        record.fields(*this);
    }

private:
    bool fHas(Tag tag) const;

    const MessageBody& body_;
};

class FieldWriter {
public:
    explicit FieldWriter(MessageBody& body) : body_(body) {}

    void operator()(Tag tag, bool value) const { body_.addBoolean(tag, value); }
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
    template <HasFields<FieldWriter> Record>
    void anyTag(Tag tag, std::vector<Record>& records) const {
        (*this)(tag, records);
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
void writeRecord(MessageBody& body, Record record) {
    FieldWriter(body).write(record);
}

// The reply to a wish: granted, or why not.
struct StatusReply {
    Kserror kserror = Kserror::Success;
    void fields(const auto& field) { field(Tag::kTagStatus, kserror); }
};

}  // namespace zantalia
