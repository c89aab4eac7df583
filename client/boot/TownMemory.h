#pragma once
#include <string>
#include <string_view>

namespace zantalia {

// What the device remembers for one town only, such as the key by which that knows it: who else hears it can sign in
// there as its player. The program's own world needs no name; each town that the player names has a memory of its own.
class TownMemory {
public:
    // The addresses of two mobile servers: the one that he plays on, and that of the program's own world.
    static void setTown(const std::string& address, const std::string& ownWorld);
    // What a register, or a value in one, is called that belongs to this town.
    static std::string name(std::string_view what);
    // The same for what is his alone. Towns number their players from the same number on.
    static std::string ofPlayer(const std::string& what);
};

}  // namespace zantalia
