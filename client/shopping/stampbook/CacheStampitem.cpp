#include "client/shopping/stampbook/CacheStampitem.h"

#include "client/boot/Kworld.h"
#include "client/core/time/Delayer.h"
#include "client/core/time/Time.h"
#include "client/model/CacheSystemInfo.h"

namespace zantalia {

using runtime::make;

// Of one day: each month begins with other stamps.
struct KnownStamps {
    Ref<SretvalGetItemList> list;
    Date when = 0;
};
static KnownStamps& knownStamps() {
    static KnownStamps known;
    return known;
}

void CacheStampitem::getStampItems(const Function& callback) {
    const Date now = CacheSystemInfo::now();
    const Ref<SretvalGetItemList> known = knownStamps().list;
    if (known && Time::compareDays(knownStamps().when, now) == 0) {
        return Delayer::queue([known, callback] { callback(known->rgstampitem); });
    }
    const auto list = Kworld::current().fDazmora() ? SreqGetItemList::klistAllTotems : SreqGetItemList::klistAllMonthly;
    const auto asked = make<SreqGetItemList>(list);
    asked->send({asked, [callback, now](SretvalGetItemList* reply) {
                     if (!reply) return;
                     knownStamps() = {Ref<SretvalGetItemList>(reply), now};
                     callback(reply->rgstampitem);
                 }});
}

}  // namespace zantalia
