// What one eats and drinks for luck in the sister world. Elsewhere there is nothing of that kind.
#include "client/boot/Kworld.h"
#include "client/model/Pcache.h"
#include "client/rooms/BuyFood.h"
#include "client/shell/ShellMenus.h"
#include "client/shopping/CharmLuck.h"
#include "client/shopping/DialogBuyItemsBase.h"
#include "client/ui/Colors.h"
#include "client/ui/Kmascot.h"
#include "client/ui/SpriteTextBubble.h"
#include "client/ui/TextHelper.h"
#include "runtime/Ref.h"

namespace zantalia {

using runtime::make;

namespace {

constexpr double kCounterHeight = 110;

// Somebody of the room offers it, in the room's own words.
class DialogFoodCharms : public DialogBuyItemsBase {
public:
    DialogFoodCharms()
        : DialogBuyItemsBase({LS("buy_food_charms.title"), LS("quickshop.buying.button_buy")}, *Pcache::playerMe(),
                             BuyFood::rgitemidToShow(), false, CharmLuck::purchase(), int(kCounterHeight)) {
        constexpr double kBubbleX = 88, kBubbleHeight = 64;
        const runtime::TextFormat words{
            .font = Klocalefont::NORMAL, .size = std::min(TextHelper::legible(15), 16.0), .color = Colors::Ink};
        auto bubble = addChild(
            make<SpriteTextBubble>(dxWidthInner() - kBubbleX - 12, kBubbleHeight, BuyFood::stmessage(), words, 20));
        bubble->setPosition(xLeft() + kBubbleX, yTop() + 14);
        BuyFood::kmascotToShow().load({this, &DialogFoodCharms::showMascot});
    }

private:
    void showMascot(QloaderAsset& picture) {
        const Ref<DisplayObject> mascot = picture.loader();
        if (!mascot || mascot->height() <= 0) return;
        addChild(mascot)->setScale((kCounterHeight - 8) / mascot->height());
        mascot->setPosition(xLeft() + 12, yTop() + 6);
    }
};

const ShellMenus::Entry kFood("buy_food", {.make = [](Shell&) -> Ref<NavMenu> {
                                               static runtime::Weak<DialogFoodCharms> shown;
                                               if (shown && shown->stage()) return nullptr;
                                               const auto dialog = make<DialogFoodCharms>();
                                               shown = dialog;
                                               dialog->showModal();
                                               return nullptr;
                                           },
                                           .fReady = [] { return Kworld::current().fDazmora(); }});

}  // namespace

}  // namespace zantalia
