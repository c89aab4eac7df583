#include "client/protocol/Deeds.h"

#include <set>
#include <tuple>

#include "client/core/PlayerReset.h"
#include "client/protocol/ServerLine.h"
#include "runtime/Clock.h"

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

struct Sent {
    std::string connectionType;
    Ref<Message> message;
    bool fLasting;
    double time;
    bool fLost = false;  // with the line
};

std::vector<Sent>& onTheirWay() {
    static auto& deeds = *new std::vector<Sent>;
    return deeds;
}

const PlayerReset::Entry kForgetDeeds(&Deeds::reset);

}  // namespace

Subject& Deeds::answered() {
    static auto& subject = *new Subject;
    return subject;
}

void Deeds::sent(const std::string& connectionType, Message& message) {
    if (sending_ == Kind::Once) openDeeds().insert(deedOf(connectionType, message));
    if (sending_ == Kind::None) return;
    onTheirWay().push_back({connectionType, Ref<Message>(&message), sending_ == Kind::Lasting, runtime::Clock::now()});
}

void Deeds::received(const std::string& connectionType, const Message& message) {
    constexpr double kArrived = 5000;  // on a line that still stands
    std::erase_if(onTheirWay(), [&](const Sent& deed) {
        return deed.connectionType == connectionType && !deed.fLost && deed.time < runtime::Clock::now() - kArrived;
    });
    const auto found = openDeeds().find(deedOf(connectionType, message));
    if (found == openDeeds().end()) return;
    openDeeds().erase(found);
    answered().notifyObservers();
}

void Deeds::lost(const std::string& connectionType) {
    std::erase_if(openDeeds(), [&](const Deed& deed) { return std::get<0>(deed) == connectionType; });
    for (Sent& deed : onTheirWay()) deed.fLost |= deed.connectionType == connectionType;
}

std::vector<Ref<Message>> Deeds::unheard(const std::string& connectionType, std::optional<int> last) {
    std::vector<Ref<Message>> again;
    bool fInVain = false;
    std::erase_if(onTheirWay(), [&](const Sent& deed) {
        if (deed.connectionType != connectionType || !deed.fLost) return false;
        const bool fHeard = !last || deed.message->getHeader().getMessageID() <= *last;
        if (!fHeard && deed.fLasting) again.push_back(deed.message);
        fInVain |= !fHeard && !deed.fLasting;
        return true;
    });
    for (const Ref<Message>& deed : again) deed->setSender(0);  // who asked has heard that no answer will come
    if (fInVain && ServerLine::tellUnheard) ServerLine::tellUnheard();
    return again;
}

void Deeds::reset() {
    openDeeds().clear();
    onTheirWay().clear();
}

void Deeds::forget(const std::string& connectionType, bool (*fUseless)(MsgTag kind)) {
    std::erase_if(onTheirWay(), [&](const Sent& deed) {
        return deed.connectionType == connectionType && fUseless(deed.message->getTag());
    });
}

}  // namespace zantalia
