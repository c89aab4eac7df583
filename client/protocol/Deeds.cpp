#include "client/protocol/Deeds.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "client/boot/SharedObjectHelper.h"
#include "client/boot/TownMemory.h"
#include "client/core/PlayerReset.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MyByteArray.h"
#include "client/protocol/ServerLine.h"
#include "runtime/Clock.h"
#include "runtime/Codec.h"
#include "runtime/Log.h"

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

enum class State {
    OnItsWay,
    Lost,   // with the line
    Waits,  // for one
};

struct Sent {
    std::string connectionType;
    Ref<Message> message;
    bool fLasting;
    double time;
    State state = State::OnItsWay;
    bool fOpen = false;  // without an answer when the line was lost
};

std::vector<Sent>& onTheirWay() {
    static auto& deeds = *new std::vector<Sent>;
    return deeds;
}

const PlayerReset::Entry kForgetDeeds(&Deeds::reset);

bool fTakenOver = false;  // what lay aside when the program began

// By who did them, and where: nobody else who plays on this device does them, nor does another town hear them.
std::string keyAside() { return TownMemory::ofPlayer("deeds-"); }

void forgetAside() {
    if (!SharedObjectHelper::hasValue(keyAside())) return;
    SharedObjectHelper::remove(keyAside());
    SharedObjectHelper::flush();
}

// Of the program that was ended, as if they had got lost on their way.
void takeOver() {
    if (std::exchange(fTakenOver, true)) return;
    const runtime::Json aside = SharedObjectHelper::read(keyAside());
    forgetAside();
    std::vector<Sent> deeds;
    for (const runtime::Json& deed : aside["deeds"]) {
        runtime::guarded("Deeds", [&] {  // a damaged one keeps nobody out
            MyByteArray bytes(runtime::base64Decode(deed.text()).value_or(""));
            const auto message = runtime::make<Message>();
            if (message->readMessage(bytes))
                deeds.push_back({ClientSocket::kTypeInfo, message, true, runtime::Clock::now(), State::Lost});
        });
    }
    onTheirWay().insert(onTheirWay().begin(), deeds.begin(), deeds.end());
}

}  // namespace

Subject& Deeds::answered() {
    static auto& subject = *new Subject;
    return subject;
}

void Deeds::hold(const std::string& connectionType, Message& message) {
    onTheirWay().push_back({connectionType, Ref<Message>(&message), true, runtime::Clock::now(), State::Waits});
}

void Deeds::sent(const std::string& connectionType, Message& message) {
    if (sending_ == Kind::Once) openDeeds().insert(deedOf(connectionType, message));
    if (sending_ == Kind::None) return;
    onTheirWay().push_back({connectionType, Ref<Message>(&message), sending_ == Kind::Lasting, runtime::Clock::now()});
}

void Deeds::received(const std::string& connectionType, const Message& message) {
    // On a line that still stands. One that takes nothing ends in half that time (noticeDeadLine); until then a phone
    // at the edge of its cell may hear without being heard. Some are answered by another kind of message.
    constexpr double kArrived = 30000, kAnswered = 300000;
    std::erase_if(onTheirWay(), [&](const Sent& deed) {
        const bool fOpen = openDeeds().contains(deedOf(connectionType, *deed.message));
        return deed.connectionType == connectionType && deed.state == State::OnItsWay &&
               deed.time < runtime::Clock::now() - (fOpen ? kAnswered : kArrived);
    });
    const auto found = openDeeds().find(deedOf(connectionType, message));
    if (found == openDeeds().end()) return;
    openDeeds().erase(found);
    answered().notifyObservers();
}

void Deeds::lost(const std::string& connectionType) {
    for (Sent& deed : onTheirWay()) {
        if (deed.connectionType != connectionType || deed.state != State::OnItsWay) continue;
        deed.state = State::Lost;
        deed.fOpen = openDeeds().contains(deedOf(connectionType, *deed.message));
    }
    std::erase_if(openDeeds(), [&](const Deed& deed) { return std::get<0>(deed) == connectionType; });
}

std::vector<Ref<Message>> Deeds::unheard(const std::string& connectionType, std::optional<int> last) {
    std::vector<Ref<Message>> again;
    bool fInVain = false, fUnsure = connectionType != ClientSocket::kTypeInfo;
    if (connectionType == ClientSocket::kTypeInfo) takeOver();
    std::erase_if(onTheirWay(), [&](const Sent& deed) {
        if (deed.connectionType != connectionType || deed.state == State::OnItsWay) return false;
        const bool fWent = deed.state == State::Lost;
        const bool fHeard = fWent && (!last || deed.message->getHeader().getMessageID() <= *last);
        if (fWent) deed.message->setSender(0);  // who asked has heard that no answer will come
        if (!fHeard && deed.fLasting) again.push_back(deed.message);
        fInVain |= !fHeard && !deed.fLasting;
        fUnsure |= fHeard && deed.fOpen;
        return true;
    });
    if (fInVain && ServerLine::tellUnheard) ServerLine::tellUnheard(!fUnsure);
    return again;
}

bool Deeds::wait(const std::string& connectionType) {
    return std::ranges::any_of(onTheirWay(), [&](const Sent& deed) {
        return deed.connectionType == connectionType && deed.state != State::OnItsWay;
    });
}

void Deeds::reset() {
    fTakenOver = false;
    openDeeds().clear();
    onTheirWay().clear();
}

void Deeds::forget(const std::string& connectionType, bool (*fUseless)(MsgTag kind)) {
    std::erase_if(onTheirWay(), [&](const Sent& deed) {
        return deed.connectionType == connectionType && fUseless(deed.message->getTag());
    });
}

// --- what the device keeps ---

void Deeds::putAside() {
    if (!fTakenOver) return;  // what lies there comes first
    runtime::Json deeds = runtime::Json::list();
    for (const Sent& deed : onTheirWay()) {
        const bool fOwnLine = deed.connectionType == ClientSocket::kTypeInfo;
        if (!fOwnLine || !deed.fLasting || !deed.message->getTag().is(MsgTag::His)) continue;
        // Numbered as if it went out now: once the server has heard anything later, it has heard this, too.
        MessageHeader& header = deed.message->getHeader();
        if (deed.state == State::Waits) header = MessageHeader::makeHeader(header.getSender());
        MyByteArray bytes;
        if (deed.message->writeMessage(bytes)) deeds.append(runtime::base64Encode(bytes.bytes()));
    }
    if (deeds.size() == 0) return;
    const std::int64_t program = ClientSocket::idConnectionLinking().to64();
    SharedObjectHelper::write(
        keyAside(), runtime::Json::object({{"program", program}, {"deeds", std::move(deeds)}}), true);
}

void Deeds::takeBack() {
    if (fTakenOver) forgetAside();
}

std::int64_t Deeds::programBefore() {
    return fTakenOver ? 0 : SharedObjectHelper::read(keyAside())["program"].integer();
}

}  // namespace zantalia
