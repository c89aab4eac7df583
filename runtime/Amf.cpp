/*
 * Decodes a value in AMF 3, Flash's binary format, into Json. A marker byte picks the decoding,
 * and containers call back into the same entry point for their members, all eating from the front
 * of one shared view. Strings, objects and class layouts each have a table that grows in reading
 * order, because the data may name an earlier entry by its place instead of repeating it. Reading
 * must therefore follow the byte order exactly, even for parts that are dropped. Broken data
 * throws, and the outermost function turns that into an empty optional.
 */
#include <bit>
#include <stdexcept>

#include "runtime/Codec.h"
#include "runtime/Json.h"

namespace runtime {
namespace {

// The order is the wire format: each marker's byte is its position here, from 0 for Undefined to
// 17 for Dictionary. Dictionary has no case in valueOf, so it ends as broken data.
enum AmfMarker {
    Undefined,
    Null,
    False,
    True,
    Integer,
    Double,
    String,
    XmlDocument,
    Date,
    Array,
    Object,
    XmlText,
    ByteArray,
    IntVector,
    UintVector,
    DoubleVector,
    ObjectVector,
    Dictionary
};

struct AmfBroken : std::runtime_error {
    AmfBroken() : std::runtime_error("Broken AMF 3 data") {}
};

class AmfReader {
public:
    explicit AmfReader(std::string_view bytes) : bytes_(bytes) {}

    Json value() {
        // Bounds the recursion: the 201st nested value throws. A throw leaves depth_ raised, which
        // doesn't matter as the reader is dropped with it.
        if (++depth_ > 200) throw AmfBroken();
        Json result = valueOf(std::uint8_t(take(1)[0]));
        --depth_;
        return result;
    }

private:
    struct Traits {
        std::vector<std::string> names;
        bool fDynamic = false;
    };

    std::string_view take(std::size_t count) {
        if (count > bytes_.size()) throw AmfBroken();
        std::string_view taken = bytes_.substr(0, count);
        bytes_.remove_prefix(count);
        return taken;
    }
    std::uint64_t big(std::size_t width) {
        std::uint64_t value = 0;
        for (char c : take(width)) value = value << 8 | std::uint8_t(c);
        return value;
    }
    // Seven bits a byte, but the fourth counts whole.
    std::uint32_t u29() {
        // Bytes 0x81 0x00 give 1 << 7 | 0 = 128. Three sevens and a final eight make at most 29
        // bits.
        std::uint32_t value = 0;
        for (int i = 0; i < 3; ++i) {
            std::uint32_t next = std::uint32_t(big(1));
            value = value << 7 | (next & 127);
            if (next < 128) return value;
        }
        return value << 8 | std::uint32_t(big(1));
    }
    double real() { return std::bit_cast<double>(big(8)); }

    // The number behind the lowest bit: a length when the bit is set, else the place of an earlier value.
    template <class T>
    const T* earlier(std::uint32_t& header, const std::vector<T>& table) {
        // The header is shifted in place, so the caller finds the length or remaining flags in it
        // when null comes back. For a string, 7 means three new bytes and 2 means entry 1.
        bool fEarlier = !(header & 1);
        header >>= 1;
        if (!fEarlier) return nullptr;
        if (header >= table.size()) throw AmfBroken();
        return &table[header];
    }

    std::string text() {
        std::uint32_t length = u29();
        if (const std::string* known = earlier(length, texts_)) return *known;
        std::string result(take(length));
        // Empty strings take no place in the table, so counting them would shift all later
        // references.
        if (!result.empty()) texts_.push_back(result);
        return result;
    }

    // Objects are numbered when they begin. One that refers to itself can't be told as a value.
    template <class Read>
    Json shared(Read read) {
        std::uint32_t header = u29();
        if (const std::optional<Json>* known = earlier(header, objects_)) {
            if (!*known) throw AmfBroken();
            return **known;
        }
        // The place is taken before reading, so nested objects get later numbers. It is kept as an
        // index because nested reads can grow the vector and move its entries.
        std::size_t place = objects_.size();
        objects_.emplace_back();
        Json result = read(header);
        objects_[place] = result;
        return result;
    }

    Json array(std::uint32_t length) {
        Json named = Json::object();
        // Named members come first and end at an empty key; the unnamed ones follow. If there are
        // any names, the result is an object with the unnamed ones under "0", "1" and so on.
        for (std::string key = text(); !key.empty(); key = text()) named.set(key, value());
        Json list = Json::list();
        for (std::uint32_t i = 0; i < length; ++i) list.append(value());
        if (named.size() == 0) return list;
        for (std::uint32_t i = 0; i < length; ++i) named.set(std::to_string(i), list[std::size_t(i)]);
        return named;
    }

    Json object(std::uint32_t header) {
        // A copy, not a pointer into traits_, since reading the members can add layouts and move
        // the table.
        Traits traits;
        if (const Traits* known = earlier(header, traits_)) {
            traits = *known;
        } else {
            if (header & 1) throw AmfBroken();  // a class that reads itself
            // What is left of the header here is two flags, then the name count. A raw 43 reaches
            // this line as 10: not self-reading, dynamic, two names.
            traits.fDynamic = header & 2;
            text();  // the class's name
            for (std::uint32_t i = header >> 2; i > 0; --i) traits.names.push_back(text());
            traits_.push_back(traits);
        }
        Json result = Json::object();
        for (const std::string& name : traits.names) result.set(name, value());
        if (!traits.fDynamic) return result;
        for (std::string key = text(); !key.empty(); key = text()) result.set(key, value());
        return result;
    }

    template <class Read>
    Json vector(std::uint32_t length, Read read) {
        take(1);  // whether its length is fixed
        Json list = Json::list();
        for (std::uint32_t i = 0; i < length; ++i) list.append(read());
        return list;
    }

    Json valueOf(int marker) {
        switch (marker) {
            case Undefined:
            case Null:
                return {};
            case False:
                return false;
            case True:
                return true;
            case Integer:
                // Shifting up and back spreads bit 28 as the sign, so 0x1FFFFFFF becomes -1.
                return std::int32_t(u29() << 3) >> 3;
            case Double:
                return real();
            case String:
                return text();
            case Date:
                return shared([&](std::uint32_t) { return Json(real()); });
            case Array:
                return shared([&](std::uint32_t length) { return array(length); });
            case Object:
                return shared([&](std::uint32_t header) { return object(header); });
            case XmlDocument:
            case XmlText:
            case ByteArray:
                return shared([&](std::uint32_t length) { return Json(take(length)); });
            case IntVector:
                return shared([&](std::uint32_t n) { return vector(n, [&] { return Json(std::int32_t(big(4))); }); });
            case UintVector:
                return shared([&](std::uint32_t n) { return vector(n, [&] { return Json(std::uint32_t(big(4))); }); });
            case DoubleVector:
                return shared([&](std::uint32_t n) { return vector(n, [&] { return Json(real()); }); });
            case ObjectVector:
                return shared([&](std::uint32_t n) {
                    take(1);
                    // The type name is dropped but must go through text(), as a new one takes a
                    // place in texts_.
                    text();
                    Json list = Json::list();
                    for (; n > 0; --n) list.append(value());
                    return list;
                });
            default:
                throw AmfBroken();
        }
    }

    std::string_view bytes_;
    int depth_ = 0;
    std::vector<std::string> texts_;
    // An entry is empty while its object is still being read, which is how shared() spots a
    // self-reference.
    std::vector<std::optional<Json>> objects_;
    std::vector<Traits> traits_;
};

}  // namespace

std::optional<Json> readAmf3(std::string_view bytes) {
    try {
        // Only AmfBroken is caught. A decoded null is still a filled optional, so callers can tell
        // it from failure.
        return AmfReader(bytes).value();
    } catch (const AmfBroken&) {
        return {};
    }
}

}  // namespace runtime
