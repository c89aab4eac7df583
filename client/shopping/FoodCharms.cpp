// What one eats and drinks for luck in the sister world. Elsewhere there is nothing of that kind.
#include "client/boot/Kworld.h"
#include "client/model/Pcache.h"
#include "client/rooms/BuyFood.h"
#include "client/shell/ShellMenus.h"
#include "client/shopping/CharmLuck.h"
#include "client/shopping/DialogBuyItemsBase.h"

namespace zantalia {

static Ref<NavMenu> sellFood(Shell&) {
    runtime::make<DialogQuickShop>(*Pcache::playerMe(), BuyFood::rgitemidToShow(), false, CharmLuck::purchase(),
                                   LS("buy_food_charms.title"))
        ->showModal();
    return nullptr;
}

static const ShellMenus::Entry kFood("buy_food",
                                     {.make = &sellFood, .fReady = [] { return Kworld::current().fDazmora(); }});

}  // namespace zantalia
