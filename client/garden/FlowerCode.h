#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>

namespace zantalia {

// How a flower looks, in nine digits: two for its head, two for the head's colour, two for its leaves, two for their
// colour, and one for the way in which it grows.
class FlowerCode {
public:
    enum class Type { Normal, Space, Fruit };
    enum Algorithm { STEMLEAF = 1, BUSHY, LACE, FERN, FLOW3, PINE };
    static constexpr int numAlgos = 6;
    using Range = std::array<int, 2>;

    static int generateFlowerCode(int itemid);
    static Type getTypeByItemID(int itemid);
    static int rangeRandomSelect(Range range);

    // Files below the folder of all pieces, without their ending. None for a number that has no piece.
    static std::optional<std::string> getFlowerHeadFromCode(int code);
    static std::optional<std::string> getLeafHeadFromCode(int code);
    static std::string getBudFromType(Type type);
    static std::uint32_t getFlowerColorFromCode(int code);  // black for an unknown one
    static std::uint32_t getLeafColorFromCode(int code);
    static std::optional<Algorithm> getDrawingAlgoFromCode(int code);
};

}  // namespace zantalia
