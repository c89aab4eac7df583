#include "client/model/Jackpot.h"

#include "client/boot/Interface.h"
#include "client/protocol/MessageBody.h"

namespace zantalia {

namespace {

struct Jackpots {
    std::optional<Jackpot> lastWon, resident, tourist;
};

Jackpots& jackpots() {
    static Jackpots jackpots;
    return jackpots;
}

}  // namespace

void Jackpot::readFromMessage(const MessageBody& body) {
    m_type = std::uint32_t(body.getInteger(Tag::kTagType));
    m_amount = std::uint32_t(body.getInteger(Tag::kTagSize));
    m_isJackpot = body.getBoolean(Tag::kTagPrize);
    m_isResident = body.getBoolean(Tag::kTagResident);
    m_winnerUserID = body.getInteger(Tag::kTagUser);
    if (!m_isJackpot) return;
    if (m_winnerUserID > 0) {
        m_winnerName = body.getString(Tag::kTagName);
        m_winnerThumbnailURL = body.getString(Tag::kDBThumbnailURL);
        m_timeWon = body.getDate(Tag::kTagTime).value_or(0);
        std::optional<Jackpot>& last = jackpots().lastWon;
        if (!last || m_timeWon > last->m_timeWon) last = *this;
    } else {
        m_displayAmount = std::uint32_t(body.getInteger(Tag::kTagDisplayText));
        (m_isResident ? jackpots().resident : jackpots().tourist) = *this;
    }
}

std::string Jackpot::getWinnerThumbnailURL() const {
    return m_winnerThumbnailURL.empty() ? "" : Interface::cdnDynamicPersonal() + m_winnerThumbnailURL + "/head.png";
}

const std::optional<Jackpot>& Jackpot::getLastJackpotWon() {
    return jackpots().lastWon;
}
const std::optional<Jackpot>& Jackpot::getResidentJackpot() {
    return jackpots().resident;
}
const std::optional<Jackpot>& Jackpot::getTouristJackpot() {
    return jackpots().tourist;
}

}  // namespace zantalia
