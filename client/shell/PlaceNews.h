#pragma once
#include <vector>

namespace zantalia {

// For features that wait for the player to be somewhere: told whenever he goes to another place.
//
//     static const PlaceNews::Entry kLook(&lookRound);
class PlaceNews {
public:
    using Function = void (*)();
    struct Entry {
        explicit Entry(Function function) { entries().push_back(function); }
    };
    static void tell() {
        for (Function function : entries()) function();
    }

private:
    static std::vector<Function>& entries() {
        static auto& all = *new std::vector<Function>;
        return all;
    }
};

}  // namespace zantalia
