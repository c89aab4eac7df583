// What the player's figure does on the spot, and what that costs.
#include "client/menus/Moves.h"
#include "client/model/Purse.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/ShellUIBase.h"
#include "client/shellui/ShellUIMessageHandler.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

void ShellUIBase::onAction(ActionEvent& event) {
    if (!m_msgHandler) return;
    const std::string& action = event.getAction();
    const int itemid = event.getItemID();
    if (event.type() == ActionEvent::MOVE) {
        if (!action.empty()) m_msgHandler->requestStartAnimation(action);
        return;
    }
    if (event.type() == ActionEvent::BUY) return buyItem(itemid);
    WorldClientInterface* world = getWorld().worldInterface();
    if (!world) return;  // between two rooms
    if (!m_msgHandler->canSend() || !world->canSend()) return;
    if (event.type() == ActionEvent::THROW) {
        world->throwItem(ShellPlayers::useridMe(), itemid, action, event.getDest());
    } else {
        world->emote(ShellPlayers::useridMe(), itemid, action);
    }
    if (itemid != ActionItem::kMiniQuestItem && itemid != ActionItem::kCrewLogoEmoticon) m_msgHandler->useItem(itemid);
}

// The price leaves the purse at once; the server's answer sets the balance right.
void ShellUIBase::buyItem(int itemid) {
    const ActionItem* item = m_moves->getActionItem(itemid);
    if (!item) return;
    if (m_msgHandler->buyItem(itemid, item->getBuyQuantity())) {
        Purse::expect(-item->getBuyPriceCoins(), -item->getBuyPriceGems());
    } else {
        m_moves->confirmBuy(false, {});
    }
}

void ShellUIBase::refundItem(int itemid) {
    const ActionItem* item = m_moves->getActionItem(itemid);
    if (item) Purse::expect(item->getBuyPriceCoins(), item->getBuyPriceGems());
}

void ShellUIBase::addMiniTab(const std::string& imageURL, const std::string& name) {
    if (m_moves) m_moves->addMiniTab(imageURL, name);
}

}  // namespace zantalia
