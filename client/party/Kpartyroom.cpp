#include "client/party/Kpartyroom.h"

namespace zantalia {

constinit const Kpartyroom Kpartyroom::Main{-1};
constinit const Kpartyroom Kpartyroom::NoHostYet{0};
constinit const Kpartyroom Kpartyroom::Overflow{1};
constinit const Kpartyroom Kpartyroom::PartyOver{2};
constinit const Kpartyroom Kpartyroom::NoPartyScheduled{3};

const Kpartyroom& Kpartyroom::fromValue(int value) {
    return lookup<Kpartyroom>(value, {&Main, &NoHostYet, &Overflow, &PartyOver, &NoPartyScheduled});
}

}  // namespace zantalia
