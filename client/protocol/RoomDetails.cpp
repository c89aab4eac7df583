/*
 * Reads a room's distinguishing fields from comma-separated text or from JSON, writes them out as
 * JSON, and answers lookups and comparisons on them. Both readers settle an entry's tag and type
 * first, because the type decides how its value is decoded, and an entry that fails this is left
 * out. Lookups take the first field with the tag and convert its value on demand.
 */
#include "client/protocol/RoomDetails.h"

#include <algorithm>

#include "client/core/text/HelperString.h"
#include "client/diag/Output.h"
#include "client/protocol/MessageBody.h"

namespace zantalia {

using runtime::Json;

// When the text yields no whole number the result is 0, so the callers below need no error path.
static std::int64_t wholeNumber(std::string_view text) { return HelperString::toWholeNumber(text).value_or(0); }

// "upper:lower", or the lower half alone.
static Long longFromHalves(std::string_view text) {
    // "1:5" gives upper 1 and lower 5, together 4294967301; a plain "5" gives upper 0.
    std::size_t colon = text.find(':');
    if (colon == std::string_view::npos) return Long(0, std::uint32_t(wholeNumber(text)));
    return Long(std::int32_t(wholeNumber(text.substr(0, colon))), std::uint32_t(wholeNumber(text.substr(colon + 1))));
}

static FieldValue detailValue(Types type, const std::string& text) {
    if (type == Types::STRING) return text;
    if (type == Types::BOOLEAN) return text == "true";
    if (type == Types::LONG) return longFromHalves(text);
    return std::int32_t(wholeNumber(text));
}

RoomDetails RoomDetails::parse(std::string_view text) {
    RoomDetails details;
    if (text.empty()) return details;
    std::vector<std::string> items = HelperString::split(text, ',');
    for (std::size_t i = 0; i < items.size(); i += 3) {
        Tag tag = Tag::makeTagFromName(items[i]);
        // The index check keeps an incomplete last triple from being read past the end: with 4
        // items, i = 3 asks 5 < 4, and the type stays the default one.
        Types type = i + 2 < items.size() ? Types::makeTypeFromName(items[i + 1]) : Types();
        if (tag && type) {
            details.add({tag, type, detailValue(type, items[i + 2])});
        } else {
            Output::warn("Room details: left out " + items[i] + " of " + std::string(text));
        }
    }
    return details;
}

namespace {

struct DetailJson {
    Json operator()(std::monostate) const { return nullptr; }
    Json operator()(Long value) const { return value.to64(); }
    Json operator()(Fixp value) const { return value.number(); }
    template <class T>
    Json operator()(const std::vector<T>& items) const {
        Json list = Json::list();
        for (const T& item : items) list.append(Json(item));
        return list;
    }
    // Catches the kinds that convert to Json directly; the overloads for Long, Fixp and vectors
    // are more exact matches and win over it.
    template <class T>
    Json operator()(const T& value) const {
        return value;
    }
};

}  // namespace

static FieldValue detailFromJson(Types type, const Json& value) {
    if (type == Types::STRING) return value.text();
    if (type == Types::BOOLEAN) return value.flag();
    if (type == Types::LONG) return Long::from64(value.integer());
    if (type == Types::FIXED_POINT) return Fixp::fromNumber(value.number());
    return std::int32_t(value.integer());
}

RoomDetails RoomDetails::fromJson(const Json& json) {
    RoomDetails details;
    for (const Json& item : json) {
        Tag tag = Tag::makeTag(int(item["tag"].integer()));
        Types type = Types::makeType(int(item["type"].integer(-1)));
        bool fKnown = tag && tag != Tag::kInvalidTag && type != Types::kInvalidType;
        // A list is skipped on reading, although toJson can write one.
        if (fKnown && !item["value"].isList()) details.add({tag, type, detailFromJson(type, item["value"])});
    }
    return details;
}

Json RoomDetails::toJson() const {
    Json json = Json::list();
    for (const MessageField& field : fields_) {
        json.append(Json::object({{"tag", field.tag.getValue()},
                                  {"type", field.type.getValue()},
                                  {"value", std::visit(DetailJson(), field.value)}}));
    }
    return json;
}

// Drops every field with the tag, since add() does not check for duplicates and find() would
// otherwise turn up the next one.
void RoomDetails::remove(Tag tag) {
    std::erase_if(fields_, [&](const MessageField& field) { return field.tag == tag; });
}

// The pointer leads into fields_, so it must not be kept across add() or remove().
const MessageField* RoomDetails::find(Tag tag) const {
    auto found = std::ranges::find(fields_, tag, &MessageField::tag);
    return found == fields_.end() ? nullptr : &*found;
}

std::string RoomDetails::getString(Tag tag) const {
    const MessageField* field = find(tag);
    return field ? toText(field->value) : std::string();
}

// Keeps the low 32 bits only: 4294967301 comes back as 5.
std::int32_t RoomDetails::getInteger(Tag tag) const { return std::int32_t(getLong(tag).to64()); }

Long RoomDetails::getLong(Tag tag) const {
    const MessageField* field = find(tag);
    if (!field) return {};
    if (auto value = std::get_if<Long>(&field->value)) return *value;
    // Other kinds go through their text, so a STRING field "42" gives 42, too.
    return Long::from64(wholeNumber(toText(field->value)));
}

bool RoomDetails::contains(const MessageField& field) const {
    return std::ranges::any_of(fields_, [&](const MessageField& own) { return own.equals(field); });
}

// True for empty `others`; a field listed there twice needs only one match here.
bool RoomDetails::containsAll(const RoomDetails& others) const {
    return std::ranges::all_of(others.fields_, [&](const MessageField& field) { return contains(field); });
}

}  // namespace zantalia
