#include "client/model/Purse.h"

#include <algorithm>

#include "client/model/Pcache.h"

namespace zantalia {

void Purse::setMoney(Player& player, const MoneyNews& news) {
    change(player, [&] {
        if (news.coins) player.money = Coins(*news.coins);
        if (news.gems) player.gems_ = *news.gems;
    });
}

void Purse::change(const Player& player, const std::function<void()>& how) {
    const auto purse = [&player] { return std::pair(Long(player.money), player.getGems()); };
    const auto before = purse();
    how();
    if (&player == Pcache::playerMe() && before != purse()) changed().notifyObservers();
}

void Purse::expect(std::int64_t coins, std::int64_t gems) {
    Player* me = Pcache::playerMe();
    if (!me) return;
    me->money = Coins(Long::from64(me->money.to64() + coins));
    if (gems) me->gems_ = std::uint32_t(std::max<std::int64_t>(0, me->getGems() + gems));
    changed().notifyObservers();
}

Subject& Purse::changed() {
    static auto& subject = *new Subject;
    return subject;
}

}  // namespace zantalia
