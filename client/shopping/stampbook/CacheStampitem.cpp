#include "client/shopping/stampbook/CacheStampitem.h"

#include "client/boot/Kworld.h"
#include "client/core/time/Delayer.h"

namespace zantalia {

using runtime::make;

static Ref<SretvalGetItemList>& knownStamps() {
    static Ref<SretvalGetItemList> known;
    return known;
}

void CacheStampitem::getStampItems(const Function& callback) {
    if (const Ref<SretvalGetItemList> known = knownStamps()) {
        return Delayer::queue([known, callback] { callback(known->rgstampitem); });
    }
    const auto list = Kworld::current().fDazmora() ? SreqGetItemList::klistAllTotems : SreqGetItemList::klistAllMonthly;
    const auto asked = make<SreqGetItemList>(list);
    asked->send({asked, [callback](SretvalGetItemList* reply) {
                     if (!reply) return;
                     knownStamps() = Ref<SretvalGetItemList>(reply);
                     callback(reply->rgstampitem);
                 }});
}

}  // namespace zantalia
