/*
 * Keeps a body's fields as one run of bytes in wire form, each a word of type and tag followed by
 * its value. Adding removes a field of the same tag and appends the new one at the end; reading
 * finds the field's word and decodes the value from there. An index of places is built on demand
 * by searches and thrown away when a field is removed. Bytes, places and child lists come from the
 * arena, which frees nothing singly, so a run or list that outgrows its room is copied and the old
 * one left behind.
 */
#include "client/protocol/MessageBody.h"

#include <cstring>
#include <stdexcept>

#include "client/boot/Future.h"
#include "client/protocol/FieldBytes.h"
#include "client/protocol/MessageArena.h"
#include "client/protocol/MsgTag.h"

namespace zantalia {

namespace {
constexpr std::size_t kSmallestGrowth = 128;
}

MessageBody& MessageBody::makeIn(MessageArena& arena, int tagValue) {
    // The arena gives back its blocks without running destructors, so a body must not get a member
    // that needs one.
    static_assert(std::is_trivially_destructible_v<MessageBody>);
    return *::new (arena.take(sizeof(MessageBody))) MessageBody(arena, tagValue);
}

Ref<MessageBody> MessageBody::makeBody(int tagValue) {
    // The temporary reference to the new arena lasts until the end of this expression; share() has
    // to take its own before that, or the body would be gone.
    return makeIn(*runtime::make<MessageArena>(), tagValue).share();
}

Ref<MessageBody> MessageBody::makeForReading(std::size_t size) {
    // The size is a hint for the arena's blocks, not a limit: 1000 bytes to read ask for a block
    // of 3000.
    return makeIn(*runtime::make<MessageArena>(3 * size), 0).share();
}

// Counts on the arena but points at the body, so holding one child keeps the whole message's
// memory.
Ref<MessageBody> MessageBody::share() { return Ref<MessageBody>(this, &arena_); }

// The slower way of find(), taken when the next place in order is not the wanted one. It looks
// from next_ to the end, then from the start up to next_. With tags 5, 7, 9 and next_ at 2, a
// search for 5 passes 9, finds it at place 0 and sets next_ to 1.
const char* MessageBody::search(Tag tag) const {
    // Fields appended since the last search have no places yet.
    if (placedSize_ < size_) [[unlikely]]
        placeFields();
    const int wanted = wireTag(tag);
    if (next_ && places_[next_ - 1].tag == wanted) return bytes_ + places_[next_ - 1].offset;  // the same again
    for (std::uint32_t i = next_; i < placeCount_; ++i) {
        if (places_[i].tag == wanted) {
            next_ = i + 1;
            return bytes_ + places_[i].offset;
        }
    }
    for (std::uint32_t i = 0; i < next_; ++i) {
        if (places_[i].tag == wanted) {
            next_ = i + 1;
            return bytes_ + places_[i].offset;
        }
    }
    // Reached although the mark was set: tags 3 and 67 share a mark, and removing a field leaves
    // its mark.
    return nullptr;
}

void MessageBody::reservePlaces(std::size_t count) const {
    if (count <= placeRoom_) return;
    auto* places = static_cast<Place*>(arena_.take(count * sizeof(Place)));
    std::copy_n(places_, placeCount_, places);
    places_ = places;
    placeRoom_ = std::uint32_t(count);
}

void MessageBody::placeFields() const {
    // The loop writes without checking for room, so fieldCount_ must match the number of fields in
    // the bytes.
    reservePlaces(fieldCount_);
    while (placedSize_ < size_) {
        const char* field = bytes_ + placedSize_;
        places_[placeCount_++] = {placedSize_, tagAt(field)};
        placedSize_ = std::uint32_t(fieldEnd(field) - bytes_);
    }
}

void MessageBody::grow(std::size_t more) {
    // Rounded up to eight like the arena's own sizes, otherwise the end of the run would not meet
    // the arena's next free byte and could not be extended. 10 bytes ask for 128, 201 for 208.
    const std::size_t growth = std::max<std::size_t>(more + 7 & ~std::size_t(7), kSmallestGrowth);
    if (bytes_ && arena_.extend(bytes_ + room_, growth)) {
        room_ += std::uint32_t(growth);
        return;
    }
    // Doubling keeps copies rare when many fields are added: 300 bytes used and a growth of 128
    // give a room of 728.
    room_ = std::uint32_t((2 * size_ + growth + 7) & ~std::size_t(7));
    char* bytes = static_cast<char*>(arena_.take(room_));
    if (size_) std::memcpy(bytes, bytes_, size_);
    bytes_ = bytes;
}

void MessageBody::remove(Tag tag) {
    const char* field = search(tag);
    if (!field) return;
    const char* end = fieldEnd(field);
    // The two ranges can overlap, so memcpy would not do.
    std::memmove(bytes_ + (field - bytes_), end, std::size_t(bytes_ + size_ - end));
    size_ -= std::uint32_t(end - field);
    --fieldCount_;
    // Later fields have moved, so their offsets are void; the next search builds the places anew.
    // The tag's mark stays, since another field may share it.
    placeCount_ = placedSize_ = next_ = 0;
}

void MessageBody::addField(Tag tag, Types type, const FieldValue& value) {
    // Encoded first because append() needs the size.
    const std::string bytes = bytesOf(type, value);
    std::memcpy(append(tag, type, bytes.size()), bytes.data(), bytes.size());
    // Only ever added to here, so a later field with a binary form does not hide an earlier one
    // without.
    fBroken_ = fBroken_ || type == Types::FLOAT || type < Types::BYTE;
}

void MessageBody::addString(Tag tag, std::string_view text) {
    // The length travels in 16 bits. Thrown before anything is removed, so the old field survives.
    if (text.size() > 0xFFFF) throw std::length_error("A text is longer than 65535 bytes");
    if (mayHold(tag)) [[unlikely]]
        return appendText(tag, std::string(text));  // it may be a part of the field that goes now
    // Nothing is removed on this path, and if the run moves, its old bytes stay in the arena, so a
    // view of another field of this body can still be copied.
    appendText(tag, text);
}

void MessageBody::appendText(Tag tag, std::string_view text) {
    char* to = putBigEndian(append(tag, Types::STRING, 2 + text.size()), std::uint16_t(text.size()));
    if (!text.empty()) std::memcpy(to, text.data(), text.size());
}

void MessageBody::addShort(Tag tag, std::int32_t value) {
    // Only the low 16 bits travel: 40000 is read back as -25536.
    putBigEndian(append(tag, Types::SHORT, 2), std::int16_t(value));
}

void MessageBody::addByte(Tag tag, std::int32_t value) {
    if (value < 0 || value > 255) {
        throw std::out_of_range("Out of range value passed to addByte " + std::to_string(value));
    }
    *append(tag, Types::BYTE, 1) = char(value);
}

void MessageBody::addFixedPoint(Tag tag, Fixp value) {
    // The inner call writes the scale factor and returns the position behind it, where the fixed
    // number follows.
    putBigEndian(putBigEndian(append(tag, Types::FIXED_POINT, 8), value.scaleFactor()), value.fixed());
}

void MessageBody::addByteArray(Tag tag, std::string_view bytes) {
    char* to = putBigEndian(append(tag, Types::BYTE_ARRAY, 4 + bytes.size()), std::int32_t(bytes.size()));
    if (!bytes.empty()) std::memcpy(to, bytes.data(), bytes.size());
}

namespace {

// Shorter numbers are widened with their sign; types other than these three give 0.
std::int32_t integerAt(const char* field) {
    const Types type = typeAt(field);
    if (type == Types::INTEGER) return getBigEndian<std::int32_t>(field + 2);
    if (type == Types::SHORT) return getBigEndian<std::int16_t>(field + 2);
    return type == Types::BYTE ? std::int8_t(field[2]) : 0;
}

std::string_view textAt(const char* field) { return {field + 4, getBigEndian<std::uint16_t>(field + 2)}; }

// Whether the field has a value of this type; none and NULL have none, and any other type throws.
bool holdsValue(const char* field, Tag tag, Types type) {
    if (!field || typeAt(field) == Types::NULL_) return false;
    if (typeAt(field) == type) return true;
    throw std::invalid_argument("The field " + tag.toDebugString() + " is of type " + typeAt(field).toString());
}

}  // namespace

std::int32_t MessageBody::getInteger(Tag tag) const {
    const char* field = find(tag);
    return field ? integerAt(field) : 0;
}

bool MessageBody::getBoolean(Tag tag) const {
    const char* field = find(tag);
    if (!field) return false;
    const Types type = typeAt(field);
    if (type == Types::BOOLEAN) return field[2];
    // Any text but the empty one is true, even "0" or "false".
    if (type == Types::STRING) return !textAt(field).empty();
    if (type < Types::BOOLEAN) return integerAt(field) != 0;
    // For the types left, having a value is enough, whatever the value is.
    return !std::holds_alternative<std::monostate>(valueAt(field));
}

std::string_view MessageBody::viewString(Tag tag) const {
    const char* field = find(tag);
    return field && typeAt(field) == Types::STRING ? textAt(field) : std::string_view();
}

std::string MessageBody::getString(Tag tag) const {
    const char* field = find(tag);
    if (!field) return {};
    return typeAt(field) == Types::STRING ? std::string(textAt(field)) : toText(valueAt(field));
}

Long MessageBody::getLong(Tag tag) const {
    const char* field = find(tag);
    // An INTEGER is accepted too and widened with its sign, instead of throwing like other types.
    if (field && typeAt(field) == Types::INTEGER) return Long::fromInt(integerAt(field));
    if (!holdsValue(field, tag, Types::LONG)) return Long();
    // The lower half travels first, as addLong() writes it: 2^32 + 5 is a 5 followed by a 1.
    return Long(getBigEndian<std::int32_t>(field + 6), getBigEndian<std::uint32_t>(field + 2));
}

std::optional<std::int64_t> MessageBody::getDate(Tag tag) const {
    const char* field = find(tag);
    // Has to come before getLong(), which reads NULL as 0 and would turn "no date" into 1970.
    if (field && typeAt(field) == Types::NULL_) return std::nullopt;
    return getLong(tag).to64();
}

std::string MessageBody::getByteArray(Tag tag) const {
    const char* field = find(tag);
    if (!holdsValue(field, tag, Types::BYTE_ARRAY)) return {};
    // A negative length gives an empty result; cast as it is, it would become a huge size.
    return std::string(field + 6, std::size_t(std::max(0, getBigEndian<std::int32_t>(field + 2))));
}

std::optional<Fixp> MessageBody::getFixedPoint(Tag tag) const {
    const char* field = find(tag);
    if (!holdsValue(field, tag, Types::FIXED_POINT)) return std::nullopt;
    return std::get<Fixp>(valueAt(field));
}

FieldValue MessageBody::getValue(Tag tag) const {
    const char* field = find(tag);
    return field ? valueAt(field) : FieldValue();
}

std::vector<MessageField> MessageBody::getFields() const {
    std::vector<MessageField> fields;
    fields.reserve(fieldCount_);
    // Walks the bytes themselves, so the fields come in wire order and the place where the next
    // search begins is left alone.
    for (const char* field = bytes_; field < bytes_ + size_; field = fieldEnd(field)) {
        fields.push_back({Tag::makeTag(tagAt(field)), typeAt(field), valueAt(field)});
    }
    return fields;
}

MessageBody* MessageBody::getChild(int index) const {
    return index >= 0 && index < getNumberChildren() ? children_[index] : nullptr;
}

MessageBody* MessageBody::getChildByTag(Tag tag) const {
    for (MessageBody* child : children()) {
        if (child->tag_ == tag.getValue()) return child;
    }
    return nullptr;
}

// Only pointers move, so references to children stay good, but a span taken from children()
// earlier still shows the old list.
void MessageBody::reserveChildren(std::size_t count) {
    if (count <= childRoom_) return;
    auto** children = static_cast<MessageBody**>(arena_.take(count * sizeof(MessageBody*)));
    std::copy_n(children_, childCount_, children);
    children_ = children;
    childRoom_ = std::uint32_t(count);
}

void MessageBody::appendChild(MessageBody& child) {
    if (childCount_ == childRoom_) reserveChildren(std::max(4u, 2 * childRoom_));
    children_[childCount_++] = &child;
}

MessageBody& MessageBody::createChild(Tag tag) {
    // The child lies in this body's arena, so it needs no reference of its own.
    MessageBody& child = makeIn(arena_, tag.getValue());
    appendChild(child);
    return child;
}

void MessageBody::addChild(const Ref<MessageBody>& child) {
    // The list holds plain pointers; without this, the child's memory could go while it is still
    // listed.
    arena_.keep(child->arena_);
    appendChild(*child);
}

void MessageBody::removeChild(const MessageBody* child) {
    MessageBody** end = children_ + childCount_;
    MessageBody** found = std::find(children_, end, child);
    if (found == end) return;
    // Closes the gap and keeps the order of the others. The child's memory stays with its arena.
    std::copy(found + 1, end, found);
    --childCount_;
}

std::string MessageBody::toString() const {
    if (!Future::fEnabled()) return {};
    std::string text = "[MessageBody Tag: " + std::to_string(tag_) + " Children: " + std::to_string(childCount_);
    const char* separator = " Fields: ";
    for (const MessageField& field : getFields()) {
        text += separator + ("[" + std::to_string(field.tag.getValue()) + "] = ") + field.valueText() + "(" +
                field.type.toString() + ")";
        separator = ", ";
    }
    return text + "]";
}

std::string MessageBody::toDebugString() const {
    const MsgTag kind = MsgTag::makeTag(tag_);
    std::string text =
        "MessageBody Debug String for Root Tag " + (kind ? kind.toDebugString() : getTag().toString()) + ":\n";
    describe(text, "> ");
    return text;
}

// Each level adds "> " to the prefix, so the root's lines begin with "> " and its children's with
// "> > ".
void MessageBody::describe(std::string& text, const std::string& prefix) const {
    text += prefix + "Child: " + getTag().toString() + "\n";
    for (const MessageField& field : getFields()) text += prefix + "* Field: " + field.toString() + "\n";
    if (!hasChildren()) text += prefix + "> No children.\n";
    for (const MessageBody* child : children()) child->describe(text, prefix + "> ");
}

}  // namespace zantalia
