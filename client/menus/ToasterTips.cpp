/*
 * Offers ready-made notices to the Toasters. Tips are shown on request, and the ones already shown
 * are kept as bits in local storage, so they don't come again. Upsells come by themselves on a
 * repeating timer, picked by chance, and only while no other notice is waiting or showing.
 */
#include "client/menus/ToasterTips.h"

#include "client/shell/ShellLocalStorage.h"
#include "runtime/Chance.h"

namespace zantalia {

struct ToasterRow {
    const char *text, *icon;
};
// The position of a row is its bit in the stored value, so new tips belong at the end; reordering
// would mix up what players have seen.
static constexpr ToasterRow kToasterTips[] = {
    {"toaster.lowvesk1", "Nav_Game"},     {"toaster.spendvesk", "Vesk_Wheel2"},
    {"toaster.viewmessage", "UC_Inbox"},  {"toaster.viewcomment", "Profile_Comments"},
    {"toaster.viewgear", "Profile_Gear"},
};
static constexpr ToasterRow kToasterUpsells[] = {
    {"toaster.levelupfaster", "Vesk_Wheel2"},    {"toaster.getacondo", "Nav_Condo_Icon"},
    {"toaster.largeralbum", "UC_Album"},         {"toaster.morefriends", "Profile_Friends"},
    {"toaster.biggerinventory", "Profile_Gear"}, {"toaster.monthlygems", "Toast_Gem"},
    {"toaster.monthlyitems", "Icon_Gifting"},
};
static constexpr char kStoredTips[] = "tips";

ToasterTips::ToasterTips(Ref<Toasters> toasters)
    : toasters_(std::move(toasters)), shown_(std::uint32_t(ShellLocalStorage::read(kStoredTips).integer())) {}

// One that could not be shown comes another time.
void ToasterTips::show(int index) {
    // A stored value of 5 has bits 0 and 2 set: tips 0 and 2 are done. The index must lie within
    // kToasterTips.
    if (shown_ >> index & 1) return;
    const ToasterRow& tip = kToasterTips[index];
    if (!toasters_->showToast({.text = LString(tip.text), .icon = tip.icon})) return;
    shown_ |= 1u << index;
    ShellLocalStorage::write(kStoredTips, std::int64_t(shown_));
}

ToasterUpsells::ToasterUpsells(Ref<Toasters> toasters)
    : toasters_(std::move(toasters)),
      timer_(runtime::make<runtime::Timer>(kInterval, 0, runtime::Listener(this, &ToasterUpsells::onTimer))) {
    timer_->start();
}

void ToasterUpsells::onTimer() {
    if (!toasters_->isEmpty()) return;  // news go first
    constexpr int kCount = int(std::size(kToasterUpsells));
    int index = runtime::Chance::below(kCount);
    // Not the same one twice in a row: the next is taken, and after the last, 6, comes (6 + 1) % 7
    // = 0.
    if (index == last_) index = (last_ + 1) % kCount;
    last_ = index;
    const ToasterRow& upsell = kToasterUpsells[index];
    toasters_->showToast({.text = LString(upsell.text), .icon = upsell.icon, .link = "payment/upsell"});
}

}  // namespace zantalia
