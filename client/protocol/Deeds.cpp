#include "client/protocol/Deeds.h"

#include <set>
#include <tuple>

namespace zantalia {

namespace {

// By the connection, the kind and the number of who asked, which the answer has as well.
using Deed = std::tuple<std::string, int, std::uint32_t>;

std::multiset<Deed>& openDeeds() {
    static auto& deeds = *new std::multiset<Deed>;
    return deeds;
}

Deed deedOf(const std::string& connectionType, const Message& message) {
    return {connectionType, message.getTag().getValue(), message.getSender()};
}

}  // namespace

Subject& Deeds::answered() {
    static auto& subject = *new Subject;
    return subject;
}

void Deeds::sent(const std::string& connectionType, const Message& message) {
    if (fSending_) openDeeds().insert(deedOf(connectionType, message));
}

void Deeds::received(const std::string& connectionType, const Message& message) {
    const auto found = openDeeds().find(deedOf(connectionType, message));
    if (found == openDeeds().end()) return;
    openDeeds().erase(found);
    answered().notifyObservers();
}

void Deeds::lost(const std::string& connectionType) {
    std::erase_if(openDeeds(), [&](const Deed& deed) { return std::get<0>(deed) == connectionType; });
}

}  // namespace zantalia
