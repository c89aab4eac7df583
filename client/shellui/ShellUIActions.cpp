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
    if (!msgHandler_) return;
    const std::string& action = event.getAction();
    const int itemid = event.getItemID();
    if (event.type() == ActionEvent::MOVE) {
        if (!action.empty()) msgHandler_->requestStartAnimation(action);
        return;
    }
    if (event.type() == ActionEvent::BUY) return buyItem(itemid);
    WorldClientInterface* world = getWorld().worldInterface();
    if (!world) return;  // between two rooms
    if (!msgHandler_->canSend() || !world->canSend()) return;
    if (event.type() == ActionEvent::THROW) {
        world->throwItem(ShellPlayers::useridMe(), itemid, action, event.getDest());
    } else {
        world->emote(ShellPlayers::useridMe(), itemid, action);
    }
    if (itemid != ActionItem::kMiniQuestItem && itemid != ActionItem::kCrewLogoEmoticon) msgHandler_->useItem(itemid);
}

// The price leaves the purse at once; the server's answer sets the balance right.
void ShellUIBase::buyItem(int itemid) {
    const ActionItem* item = moves_->getActionItem(itemid);
    if (!item) return;
    if (msgHandler_->buyItem(itemid, item->getBuyQuantity())) {
        Purse::expect(-item->getBuyPriceCoins(), -item->getBuyPriceGems());
    } else {
        moves_->confirmBuy(false, {});
    }
}

void ShellUIBase::refundItem(int itemid) {
    const ActionItem* item = moves_->getActionItem(itemid);
    if (item) Purse::expect(item->getBuyPriceCoins(), item->getBuyPriceGems());
}

void ShellUIBase::addMiniTab(const std::string& imageURL, const std::string& name) {
    if (moves_) moves_->addMiniTab(imageURL, name);
}

}  // namespace zantalia
