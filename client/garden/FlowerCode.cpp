#include "client/garden/FlowerCode.h"

#include <algorithm>
#include <string_view>

#include "runtime/Chance.h"

namespace zantalia {

namespace {

constexpr int kFirstKey = 10, kKindsOfPiece = 5;
constexpr const char* kFolders[] = {"space", "normal", "fruit"};  // in the order of the keys
constexpr int kMissingFruitHead = 20, kInItsPlace = 21;

constexpr std::uint32_t kFlowerColors[] = {
    0x0C175F, 0x153E93, 0x1D6FCA, 0x2289C6, 0xA7A3EF, 0x0C325D, 0x84C8EC, 0xDBF8FA, 0x88E4EC, 0x1C6390,
    0x99FF33, 0xFFFF00, 0xDD150C, 0x830C06, 0x600903, 0xE76663, 0xFFAA57, 0xFF6600, 0xFF3300, 0xF07700,
    0xF9EEA5, 0xFFFF7D, 0xFFFF2C, 0xFFCD33, 0x84C8EC, 0xB6EFF3, 0xA7A3EF, 0x2289C6, 0x481AC7, 0x6A1ACC,
    0x430C5E, 0x5E0C41, 0xC81A8A, 0xFFAFB1, 0xFF66CC, 0xFF9A99, 0xC91D4B, 0xFF3300, 0xFF6600, 0x850C06,
    0xB51109, 0xFFFF00, 0xFFCD33, 0xF9EEA5, 0x349115, 0x99FF33, 0x215D0C, 0x03DAAE, 0x84C8EC, 0xB6EFF3,
    0x1C6390, 0x1D34C8, 0x2289C6, 0x4C1395, 0x5E0C5C, 0xC81A8A, 0xC91D4B, 0xFFAFB1};
constexpr std::uint32_t kLeafColors[] = {
    0xE1E1E1, 0xCCCCCC, 0xB1B1B1, 0x9A9A9A, 0x76747F, 0x656571, 0x514F5D, 0xA1B5B7, 0x85B0B3, 0x64A8AD, 0x9392B1,
    0x7B78AE, 0x5C58A9, 0x948813, 0x595E0C, 0x84C81C, 0x215D0C, 0x619213, 0x1CC744, 0x48C71D, 0x99FF33, 0x0C5D20,
    0x86C16C, 0x948813, 0x595E0C, 0x84C81C, 0x215D0C, 0x619213, 0x1CC744, 0x48C71D, 0x99FF33, 0x0C5D20, 0x86C16C};

// The keys that each type draws from.
struct Ranges {
    FlowerCode::Range head, flowerColor, leaf, leafColor;
};
constexpr Ranges rangesOf(FlowerCode::Type type) {
    switch (type) {
        case FlowerCode::Type::Space:
            return {{10, 14}, {10, 21}, {10, 14}, {10, 22}};
        case FlowerCode::Type::Fruit:
            return {{20, 24}, {47, 67}, {20, 24}, {33, 42}};
        default:
            return {{15, 19}, {22, 46}, {15, 19}, {23, 32}};
    }
}

// The number that some digits make; -1 where the code has none.
int field(int code, std::size_t at, std::size_t length) {
    const std::string digits = std::to_string(code);
    if (code < 0 || digits.size() < at + length) return -1;
    return std::stoi(digits.substr(at, length));
}

std::optional<std::string> piece(int key, const char* folder, const char* name) {
    const int index = key - kFirstKey;
    if (index < 0 || index >= int(std::size(kFolders)) * kKindsOfPiece) return std::nullopt;
    return std::string(kFolders[index / kKindsOfPiece]) + "/" + folder + "/" + name +
           std::to_string(index % kKindsOfPiece + 1) + "/" + name;
}

template <std::size_t N>
std::uint32_t color(const std::uint32_t (&table)[N], int key) {
    return key >= kFirstKey && key < kFirstKey + int(N) ? table[key - kFirstKey] : 0;
}

}  // namespace

FlowerCode::Type FlowerCode::getTypeByItemID(int itemid) {
    return itemid == 2029685 ? Type::Space : itemid == 2029684 ? Type::Fruit : Type::Normal;
}

int FlowerCode::rangeRandomSelect(Range range) { return int(runtime::Chance::between(range[0], range[1] + 1)); }

int FlowerCode::generateFlowerCode(int itemid) {
    const Ranges ranges = rangesOf(getTypeByItemID(itemid));
    int code = 0;
    for (const Range& range : {ranges.head, ranges.flowerColor, ranges.leaf, ranges.leafColor}) {
        code = code * 100 + rangeRandomSelect(range);
    }
    return code * 10 + rangeRandomSelect({1, numAlgos});
}

std::optional<std::string> FlowerCode::getFlowerHeadFromCode(int code) {
    const int key = field(code, 0, 2);
    return piece(key == kMissingFruitHead ? kInItsPlace : key, "flowers", "flower");
}
std::optional<std::string> FlowerCode::getLeafHeadFromCode(int code) {
    return piece(field(code, 4, 2), "leaves", "leaf");
}
std::string FlowerCode::getBudFromType(Type type) {
    const char* folder = type == Type::Space ? "space" : type == Type::Fruit ? "fruit" : "normal";
    return std::string(folder) + "/buds/bud1/bud";
}
std::uint32_t FlowerCode::getFlowerColorFromCode(int code) { return color(kFlowerColors, field(code, 2, 2)); }
std::uint32_t FlowerCode::getLeafColorFromCode(int code) { return color(kLeafColors, field(code, 6, 2)); }
std::optional<FlowerCode::Algorithm> FlowerCode::getDrawingAlgoFromCode(int code) {
    const int digit = field(code, 8, 1);
    return digit >= 1 && digit <= numAlgos ? std::optional(Algorithm(digit)) : std::nullopt;
}

}  // namespace zantalia
