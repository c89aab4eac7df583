#pragma once
#include "client/core/helpers/Kenum.h"

namespace zantalia {

// The kinds of party.
class Kparty : public Kenum {
public:
    enum Host { kNoBonus, kCharmBonus };
    constexpr Kparty(int dbvalue, Host host = kNoBonus) : Kenum(std::int64_t(dbvalue)), host_(host) {}
    static const Kparty Unknown, GeneralEvent, Chat, ChatWithPoll, Wedding, Totem, MatchUp;
    static const Kparty& fromValue(int dbvalue);
    static constexpr int idChatRoom = 173;  // the place of all talks

    int dbvalue() const { return int(number()); }
    bool fHostCharmBonus() const { return host_ == kCharmBonus; }
    bool fChat() const { return *this == Chat || *this == ChatWithPoll; }

private:
    Host host_;
};

}  // namespace zantalia
