#include "client/protocol/MessageBody.h"

#include <cstring>

#include "client/boot/Future.h"
#include "client/protocol/FieldBytes.h"
#include "client/protocol/MessageArena.h"
#include "client/protocol/MsgTag.h"

namespace zantalia {

MessageBody::MessageBody(Ref<MessageArena> arena, int tagValue) : arena_(std::move(arena)), tag_(tagValue) {}

MessageBody::~MessageBody() = default;

Ref<MessageBody> MessageBody::makeBody(int tagValue) {
    return makeBody(runtime::make<MessageArena>(), tagValue);
}

Ref<MessageBody> MessageBody::makeForReading(std::size_t size) {
    return makeBody(runtime::make<MessageArena>(3 * size), 0);
}

Ref<MessageBody> MessageBody::makeBody(const Ref<MessageArena>& arena, int tagValue) {
    void* memory = arena->take(sizeof(MessageBody));
    return Ref<MessageBody>(runtime::Adopt{}, ::new (memory) MessageBody(arena, tagValue));
}

void MessageBody::operator delete(MessageBody* body, std::destroying_delete_t) {
    Ref<MessageArena> memory = std::move(body->arena_);  // goes after the body does
    body->~MessageBody();
}

const MessageBody::Field* MessageBody::find(Tag tag) const {
    const int value = tag.getValue();
    if (!(held_ >> (value & 63) & 1)) return nullptr;
    for (std::uint32_t i = next_; i < fieldCount_; ++i) {
        if (fields_[i].tag == value) {
            next_ = i + 1;
            return &fields_[i];
        }
    }
    for (std::uint32_t i = 0; i < next_; ++i) {
        if (fields_[i].tag == value) {
            next_ = i + 1;
            return &fields_[i];
        }
    }
    return nullptr;
}

void MessageBody::reserveFields(std::size_t count) {
    if (count <= fieldRoom_) return;
    auto* fields = static_cast<Field*>(arena_->take(count * sizeof(Field)));
    if (fieldCount_) std::memcpy(fields, fields_, fieldCount_ * sizeof(Field));
    fields_ = fields;
    fieldRoom_ = std::uint32_t(count);
}

MessageBody::Field& MessageBody::place(Tag tag, Types type) {
    auto* field = const_cast<Field*>(find(tag));
    if (!field) {
        if (fieldCount_ == fieldRoom_) reserveFields(std::max(8u, 2 * fieldRoom_));
        field = &fields_[fieldCount_++];
        field->tag = std::int16_t(tag.getValue());
        held_ |= std::uint64_t(1) << (tag.getValue() & 63);
    }
    field->type = std::int8_t(type.getValue());
    field->size = 0;
    return *field;
}

void MessageBody::setBytes(Tag tag, Types type, std::string_view bytes) {
    char* copy = static_cast<char*>(arena_->take(bytes.size()));
    if (!bytes.empty()) std::memcpy(copy, bytes.data(), bytes.size());
    Field& field = place(tag, type);
    field.size = std::uint32_t(bytes.size());
    field.text = copy;
}

void MessageBody::addField(Tag tag, Types type, const FieldValue& value) {
    if (isText(type)) return setBytes(tag, type, bytesOf(type, value));
    setNumber(tag, type, numberOf(type, value));
}

void MessageBody::addString(Tag tag, std::string_view text) {
    setBytes(tag, Types::STRING, text);
}

void MessageBody::addByte(Tag tag, std::int32_t value) {
    if (value < 0 || value > 255) {
        throw std::out_of_range("Out of range value passed to addByte " + std::to_string(value));
    }
    setNumber(tag, Types::BYTE, value);
}

void MessageBody::addFixedPoint(Tag tag, Fixp value) {
    setNumber(tag, Types::FIXED_POINT, packFixp(value));
}

void MessageBody::addByteArray(Tag tag, std::string_view bytes) {
    setBytes(tag, Types::BYTE_ARRAY, bytes);
}

std::int32_t MessageBody::getInteger(Tag tag) const {
    const Field* field = find(tag);
    return field && isWholeNumber(Types(field->type)) ? std::int32_t(field->number) : 0;
}

bool MessageBody::getBoolean(Tag tag) const {
    const Field* field = find(tag);
    if (!field) return false;
    switch (Types(field->type)) {
        case Types::BYTE:
        case Types::SHORT:
        case Types::INTEGER:
        case Types::BOOLEAN:
            return field->number != 0;
        case Types::STRING:
            return field->size != 0;
        case Types::NULL_:
        case Types::FLOAT:
        case Types::kInvalidType:
        case Types::kMinType:
            return false;
        default:
            return true;
    }
}

std::string_view MessageBody::viewString(Tag tag) const {
    const Field* field = find(tag);
    return field && Types(field->type) == Types::STRING ? field->bytes() : std::string_view();
}

std::string MessageBody::getString(Tag tag) const {
    const Field* field = find(tag);
    if (!field) return {};
    if (Types(field->type) == Types::STRING) return std::string(field->bytes());
    return toText(valueOf(*field));
}

namespace {

[[noreturn]] void throwFieldType(Tag tag, int type) {
    throw std::invalid_argument("The field " + tag.toDebugString() + " is of type " + Types(type).toString());
}

}  // namespace

Long MessageBody::getLong(Tag tag) const {
    const Field* field = find(tag);
    if (!field || Types(field->type) == Types::NULL_) return Long();
    if (Types(field->type) != Types::LONG && Types(field->type) != Types::INTEGER) throwFieldType(tag, field->type);
    return Long::from64(field->number);
}

std::optional<std::int64_t> MessageBody::getDate(Tag tag) const {
    const Field* field = find(tag);
    if (field && Types(field->type) == Types::NULL_) return std::nullopt;
    return getLong(tag).to64();
}

std::string MessageBody::getByteArray(Tag tag) const {
    const Field* field = find(tag);
    if (!field || Types(field->type) == Types::NULL_) return {};
    if (Types(field->type) != Types::BYTE_ARRAY) throwFieldType(tag, field->type);
    return std::string(field->bytes());
}

std::optional<Fixp> MessageBody::getFixedPoint(Tag tag) const {
    const Field* field = find(tag);
    if (!field || Types(field->type) == Types::NULL_) return std::nullopt;
    if (Types(field->type) != Types::FIXED_POINT) throwFieldType(tag, field->type);
    return unpackFixp(field->number);
}

FieldValue MessageBody::valueOf(const Field& field) {
    const Types type(field.type);
    return isText(type) ? valueFromBytes(type, field.bytes()) : valueFromNumber(type, field.number);
}

FieldValue MessageBody::getValue(Tag tag) const {
    const Field* field = find(tag);
    return field ? valueOf(*field) : FieldValue();
}

std::vector<MessageField> MessageBody::getFields() const {
    std::vector<MessageField> fields;
    fields.reserve(fieldCount_);
    for (const Field* field = fields_; field != fields_ + fieldCount_; ++field) {
        fields.push_back({Tag(field->tag), Types(field->type), valueOf(*field)});
    }
    return fields;
}

MessageBody* MessageBody::getChild(int index) const {
    return index >= 0 && index < getNumberChildren() ? children_[std::size_t(index)].get() : nullptr;
}

MessageBody* MessageBody::getChildByTag(Tag tag) const {
    for (const Ref<MessageBody>& child : children_) {
        if (child->tag_ == tag.getValue()) return child.get();
    }
    return nullptr;
}

MessageBody& MessageBody::createChild(Tag tag) {
    return *children_.emplace_back(makeBody(arena_, tag.getValue()));
}

void MessageBody::removeChild(const MessageBody* child) {
    auto found = std::find(children_.begin(), children_.end(), child);
    if (found != children_.end()) children_.erase(found);
}

std::string MessageBody::toString() const {
    if (!Future::fEnabled()) return {};
    std::string text = "[MessageBody Tag: " + std::to_string(tag_) + " Children: " + std::to_string(children_.size());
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

void MessageBody::describe(std::string& text, const std::string& prefix) const {
    text += prefix + "Child: " + getTag().toString() + "\n";
    for (const MessageField& field : getFields()) text += prefix + "* Field: " + field.toString() + "\n";
    if (children_.empty()) text += prefix + "> No children.\n";
    for (const Ref<MessageBody>& child : children_) child->describe(text, prefix + "> ");
}

}  // namespace zantalia
