#include "client/payment/DialogQuickBuy.h"

#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/core/PlayerReset.h"
#include "client/model/Props.h"
#include "client/payment/QuickBuyInfo.h"

namespace zantalia {

using namespace runtime;

static constexpr int kQuickBuyWidth = 472, kQuickBuyHeight = 492;

static Ref<DialogQuickBuy>& quickBuyDialog() {
    static auto& dialog = *new Ref<DialogQuickBuy>;
    return dialog;
}

static const PlayerReset::Entry kForgetQuickBuy([] { quickBuyDialog() = nullptr; });

void DialogQuickBuy::show() {
    QuickBuyInfo::getQuickBuyInfo([](const Ref<QuickBuyInfo>& info) {
        if (info == QuickBuyInfo::None()) {
            throw std::logic_error(
                "Either no quick buy info or world does not support quick buy.  Do not show DialogQuickBuy");
        }
        if (!quickBuyDialog() || quickBuyDialog()->card_ != info) {  // it names the card, and charges it
            quickBuyDialog() = make<DialogQuickBuy>(OnlyOne());
            quickBuyDialog()->card_ = info;
            quickBuyDialog()->load();
        }
        const Ref<DialogQuickBuy> dialog = quickBuyDialog();
        if (!dialog->stage()) dialog->DialogMessageBox::showModal();
    });
}

DialogQuickBuy::DialogQuickBuy(OnlyOne)
    : DialogMessageBox(LS("purchase_center.quickbuy.more"), nullptr, Dlbs(), kQuickBuyWidth, true) {
    resize(kQuickBuyWidth, kQuickBuyHeight, false);
}

void DialogQuickBuy::load() {
    sprite_->setPosition(xLeft(), yTop());
    addChild(sprite_);
    waiter_ = make<LoadWaiter>(this);
    ComponentFactory::createComponent(Interface::cdnPathOffset() + "games/info/quickbuy", make<NamedValues>(),
                                      ComponentFactory::Complete(this, &DialogQuickBuy::onModule));
}

void DialogQuickBuy::onModule(const Ref<DisplayObject>& module) {
    spriteQuickBuy_ = module;
    sprite_->addChild(module);
    module->listen("ready", this, [this] { waiter_->remove(); });
    module->listen("failed", this, [this] {
        waiter_->remove();
        if (quickBuyDialog() == this) quickBuyDialog() = nullptr;  // the next asks anew
    });
    module->listen("complete", this, &DialogQuickBuy::close);
}

void DialogQuickBuy::close() {
    const Ref<DialogQuickBuy> keep(this);
    DialogMessageBox::close();
    if (!Props::ComponentLoading::fUnloadDialogQuickBuy()) return;
    ComponentFactory::unloadComponent(spriteQuickBuy_.get());
    if (quickBuyDialog() == this) quickBuyDialog() = nullptr;
}

}  // namespace zantalia
