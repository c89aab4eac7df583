#include "client/model/Purse.h"

#include <algorithm>

#include "client/model/Pcache.h"
#include "client/protocol/MessageBody.h"

namespace zantalia {

void Purse::setMoney(Player& player, const MessageBody& body) {
    const auto before = std::pair(Long(player.money), player.getGems());
    if (body.fHasField(Tag::kTagMoney)) player.money = Coins(body.getLong(Tag::kTagMoney));
    if (body.fHasField(Tag::kTagCash)) player.m_gems = std::uint32_t(body.getInteger(Tag::kTagCash));
    if (&player == Pcache::playerMe() && before != std::pair(Long(player.money), player.getGems())) {
        changed().notifyObservers();
    }
}

void Purse::expect(std::int64_t coins, std::int64_t gems) {
    Player* me = Pcache::playerMe();
    if (!me) return;
    me->money = Coins(Long::from64(me->money.to64() + coins));
    if (gems) me->m_gems = std::uint32_t(std::max<std::int64_t>(0, me->getGems() + gems));
    changed().notifyObservers();
}

Subject& Purse::changed() {
    static auto& subject = *new Subject;
    return subject;
}

}  // namespace zantalia
