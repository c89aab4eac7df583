#include "client/party/Kparty.h"

namespace zantalia {

constinit const Kparty Kparty::Unknown{-1};
constinit const Kparty Kparty::GeneralEvent{1};
constinit const Kparty Kparty::Chat{2};
constinit const Kparty Kparty::ChatWithPoll{3};
constinit const Kparty Kparty::Wedding{4};
constinit const Kparty Kparty::Totem{5, kCharmBonus};
constinit const Kparty Kparty::MatchUp{6};

const Kparty& Kparty::fromValue(int dbvalue) {
    return lookup<Kparty>(dbvalue, {&Unknown, &GeneralEvent, &Chat, &ChatWithPoll, &Wedding, &Totem, &MatchUp});
}

}  // namespace zantalia
