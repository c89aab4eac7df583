#include "client/inventory/boxes/HelperEvolveItem.h"

#include "client/core/web/SystemLink.h"
#include "client/model/CacheEvolveItems.h"
#include "client/model/EvolveRequests.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

namespace {

class SreqEvolve : public SreqFor<SretvalOf<EvolveReply>> {
public:
    SreqEvolve(MsgTag kind, const Item& item, int action, int itemidNew) : SreqFor(kind, Ksocket::Info) {
        write(Evolve{action, itemidNew, {item.getItemID(), item.getRank()}});
    }
};

void evolveOnServer(const Ref<Item>& item, const Ref<SreqEvolve>& request, const HelperEvolveItem::Function& done) {
    WaitBox::send(
        request,
        {request,
         [item, done](SretvalOf<EvolveReply>& reply) {
             CacheEvolveItems::setDirty();
             const Ref<Item> now = reply.item ? runtime::make<Item>(*reply.item) : nullptr;
             const bool fDone = reply.kserror.fSuccess() && now;
             if (!fDone) {
                 inform(LS("evolving_item.title"), LS("evolving_item.refused"));
             }
             done(ParamsOpenCloseEvolvingBox{fDone, item, now, !reply.fMore});
         }},
        {.failed = {request, [item, done](WaitBox::End) {
                        SystemLink::navigateTo("invalidateinventory");  // it may have changed all the same
                        done({.itemOld = item});
                    }}});
}

}  // namespace

void HelperEvolveItem::openEvolvingBox(const Ref<Item>& item, const Function& onDone) {
    evolveOnServer(item, runtime::make<SreqEvolve>(MsgTag::kTagMessageEvolveBox, *item, Evolve::kOpen, 0), onDone);
}

// It is free, so the server needn't know how it is paid.
void HelperEvolveItem::boxUpEvolvingItemToSell(const Ref<Item>& item, bool, const Function& onDone) {
    evolveOnServer(item, runtime::make<SreqEvolve>(MsgTag::kTagMessageEvolveBox, *item, Evolve::kBoxUp, 0), onDone);
}

void HelperEvolveItem::changeInto(const Ref<Item>& item, int itemid, bool fForGems, const Function& onDone) {
    const MsgTag kind = fForGems ? MsgTag::kTagMessageEvolveChoice : MsgTag::kTagMessageEvolveReplace;
    evolveOnServer(item, runtime::make<SreqEvolve>(kind, *item, Evolve::kOpen, itemid), onDone);
}

}  // namespace zantalia
