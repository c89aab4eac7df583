#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "client/protocol/MessageField.h"
#include "runtime/Json.h"

namespace zantalia {

// What tells rooms at the same address apart: a category, a contest, an event. The fields travel with every change to
// such a room.
class RoomDetails {
public:
    RoomDetails() = default;
    RoomDetails(std::vector<MessageField> fields) : fields_(std::move(fields)) {}
    RoomDetails(std::initializer_list<MessageField> fields) : fields_(fields) {}

    // Triples of tag, type and value, as places and links write them: "kTagCategory,STRING,Music".
    static RoomDetails parse(std::string_view text);
    // As the device keeps them.
    static RoomDetails fromJson(const runtime::Json& json);
    runtime::Json toJson() const;
    void fields(const auto& field) { field.all(fields_); }
    bool operator==(const RoomDetails&) const = default;

    bool empty() const { return fields_.empty(); }
    std::size_t size() const { return fields_.size(); }
    auto begin() const { return fields_.begin(); }
    auto end() const { return fields_.end(); }

    void add(MessageField field) { fields_.push_back(std::move(field)); }
    void remove(Tag tag);
    // The first with that tag, or none.
    const MessageField* find(Tag tag) const;
    bool has(Tag tag) const { return find(tag); }
    std::string getString(Tag tag) const;    // "" when there is none
    std::int32_t getInteger(Tag tag) const;  // 0 when there is none
    Long getLong(Tag tag) const;             // numbers of every width
    // Which of its machines somebody came for.
    std::string machine() const { return getString(Tag::kTagGameName); }
    bool contains(const MessageField& field) const;
    bool containsAll(const RoomDetails& others) const;

private:
    std::vector<MessageField> fields_;
};

}  // namespace zantalia
