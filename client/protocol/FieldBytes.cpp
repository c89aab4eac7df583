#include "client/protocol/FieldBytes.h"

#include "client/protocol/MyByteArray.h"
#include "runtime/NumberText.h"

namespace zantalia {

namespace {

struct WholeValue {
    std::int64_t operator()(std::int32_t value) const { return value; }
    std::int64_t operator()(bool flag) const { return flag; }
    std::int64_t operator()(Long value) const { return value.to64(); }
    std::int64_t operator()(Fixp value) const { return value.integer(); }
    std::int64_t operator()(const std::string& text) const {
        if (text == "true") return 1;
        std::int64_t value = 0;
        std::from_chars(text.data(), text.data() + text.size(), value);
        return value;
    }
    template <class T>
    std::int64_t operator()(const T&) const {
        return 0;
    }
};

std::int32_t integerOf(const FieldValue& value) { return std::int32_t(std::visit(WholeValue(), value)); }

Fixp fixpOf(const FieldValue& value) {
    if (const Fixp* fixp = std::get_if<Fixp>(&value)) return *fixp;
    if (const std::string* text = std::get_if<std::string>(&value)) {
        double number = 0;
        runtime::fromChars(text->data(), text->data() + text->size(), number);
        return Fixp::fromNumber(number);
    }
    return Fixp::fromNumber(double(std::visit(WholeValue(), value)));
}

void writeValue(MyByteArray& bytes, Types type, const FieldValue& value);

// Writes the elements of any list and counts them.
struct ElementWriter {
    Types type;
    MyByteArray& bytes;

    template <class T>
    std::int32_t operator()(const std::vector<T>& list) {
        for (const T& element : list) writeValue(bytes, type, element);
        return std::int32_t(list.size());
    }
    template <class T>
    std::int32_t operator()(const T&) {
        return 0;
    }
};

void writeList(MyByteArray& bytes, Types elementType, const FieldValue& value) {
    const std::size_t start = bytes.position();
    bytes.writeInteger(0);
    bytes.insertInteger(std::visit(ElementWriter{elementType, bytes}, value), start);
}

void writeValue(MyByteArray& bytes, Types type, const FieldValue& value) {
    switch (type) {
        case Types::BYTE:
            return bytes.writeByte(integerOf(value));
        case Types::SHORT:
            return bytes.writeShort(integerOf(value));
        case Types::INTEGER:
            return bytes.writeInteger(integerOf(value));
        case Types::BOOLEAN:
            return bytes.writeBoolean(std::visit(WholeValue(), value) != 0);
        case Types::STRING:
            return bytes.writeString(toText(value));
        case Types::LONG: {
            const Long words = Long::from64(std::visit(WholeValue(), value));
            bytes.writeInteger(std::int32_t(words.getLower()));
            return bytes.writeInteger(words.getUpper());
        }
        case Types::FIXED_POINT:
            bytes.writeInteger(fixpOf(value).scaleFactor());
            return bytes.writeInteger(fixpOf(value).fixed());
        case Types::BYTE_ARRAY: {
            const std::string* content = std::get_if<std::string>(&value);
            bytes.writeInteger(content ? std::int32_t(content->size()) : 0);
            return bytes.writeBytes(content ? std::string_view(*content) : std::string_view());
        }
        case Types::SHORT_ARRAY:
            return writeList(bytes, Types::SHORT, value);
        case Types::INTEGER_ARRAY:
            return writeList(bytes, Types::INTEGER, value);
        case Types::BOOLEAN_ARRAY:
            return writeList(bytes, Types::BOOLEAN, value);
        case Types::STRING_ARRAY:
            return writeList(bytes, Types::STRING, value);
        default:
            return;
    }
}

template <class T, class Read>
std::vector<T> listOf(MyByteArray& bytes, Read read) {
    std::vector<T> list;
    for (std::int32_t count = bytes.readInteger(); count > 0; --count) list.push_back(T((bytes.*read)()));
    return list;
}

FieldValue rareValueAt(Types type, MyByteArray bytes) {
    switch (type) {
        case Types::STRING:
            return bytes.readString();
        case Types::FIXED_POINT: {
            const std::int32_t scale = bytes.readInteger(), raw = bytes.readInteger();
            return Fixp::fromFixed(scale ? raw : 0, scale);
        }
        case Types::BYTE_ARRAY:
            return bytes.readBytes(std::size_t(std::max(0, bytes.readInteger())));
        case Types::SHORT_ARRAY:
            return listOf<std::int32_t>(bytes, &MyByteArray::readShort);
        case Types::INTEGER_ARRAY:
            return listOf<std::int32_t>(bytes, &MyByteArray::readInteger);
        case Types::BOOLEAN_ARRAY:
            return listOf<bool>(bytes, &MyByteArray::readBoolean);
        case Types::STRING_ARRAY:
            return listOf<std::string>(bytes, &MyByteArray::readString);
        default:
            return {};
    }
}

}  // namespace

std::size_t listSize(Types type, const char* list) {
    std::int32_t count = std::max(0, getBigEndian<std::int32_t>(list));
    if (type != Types::STRING_ARRAY) return 4 + std::size_t(count) * elementSize(type);
    const char* at = list + 4;
    for (; count > 0; --count) at += 2 + getBigEndian<std::uint16_t>(at);
    return std::size_t(at - list);
}

std::string bytesOf(Types type, const FieldValue& value) {
    MyByteArray bytes;
    writeValue(bytes, type, value);
    return std::string(bytes.bytes());
}

FieldValue valueAt(const char* field) {
    const Types type = typeAt(field);
    const char* value = field + 2;
    switch (type) {
        case Types::BYTE:
            return std::int32_t(std::int8_t(*value));
        case Types::SHORT:
            return std::int32_t(getBigEndian<std::int16_t>(value));
        case Types::INTEGER:
            return getBigEndian<std::int32_t>(value);
        case Types::BOOLEAN:
            return *value != 0;
        case Types::LONG:
            return Long(getBigEndian<std::int32_t>(value + 4), getBigEndian<std::uint32_t>(value));
        default:
            return rareValueAt(type, MyByteArray(std::string(value, fieldEnd(field))));
    }
}

}  // namespace zantalia
