#include "client/boot/TownMemory.h"

#include "client/boot/Interface.h"
#include "client/core/text/Utf.h"

namespace zantalia {

static std::string& namedTown() {
    static std::string town;
    return town;
}

// "HTTP://Town.example/" is "http://town.example". Behind the host, capitals may lead to somebody else.
static std::string plainAddress(const std::string& address) {
    const std::size_t path = std::min(address.find('/', address.find("//") + 2), address.size());
    std::string plain = lowerCase(address.substr(0, path)) + address.substr(path);
    while (plain.ends_with('/')) plain.pop_back();
    return plain;
}

void TownMemory::setTown(const std::string& address, const std::string& ownWorld) {
    const std::string town = plainAddress(address);
    namedTown() = town == plainAddress(ownWorld) ? "" : town;
}

std::string TownMemory::name(std::string_view what) {
    return std::string(what) + (namedTown().empty() ? "" : " ") + namedTown();
}

std::string TownMemory::ofPlayer(const std::string& what) { return name(what + std::to_string(Interface::userID())); }

}  // namespace zantalia
