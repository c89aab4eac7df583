#pragma once
#include <functional>

#include "client/core/broadcasting/Subject.h"
#include "client/model/Player.h"
#include "client/protocol/Fields.h"

namespace zantalia {

RECORD(MoneyNews, (std::optional<Long>, coins, kTagMoney), (std::optional<std::uint32_t>, gems, kTagCash))

// The one hand that changes coins and gems. Everybody may look at them, in the player's record.
class Purse {
public:
    // What the server says of somebody: each connection's handler hands it on.
    static void setMoney(Player& player, const MoneyNews& news);
    static void setMoney(Player& player, const MessageBody& body) { setMoney(player, readRecord<MoneyNews>(body)); }
    // For what brings a whole record anew, the purse among the rest.
    static void change(const Player& player, const std::function<void()>& how);
    // What a purchase takes from the player, or a sale brings him, shown before the server has answered. What it says
    // next counts.
    static void expect(std::int64_t coins, std::int64_t gems = 0);
    // The player's own is another one now.
    static Subject& changed();
};

}  // namespace zantalia
