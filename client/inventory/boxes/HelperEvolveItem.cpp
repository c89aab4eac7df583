#include "client/inventory/boxes/HelperEvolveItem.h"

#include "client/model/CacheEvolveItems.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

namespace {

class SretvalEvolve : public Sretval {
public:
    SretvalEvolve(Sreq& sreq, MessageBody& body)
        : Sretval(sreq), kserror(body.getKserror()), fMore(body.getBoolean(Tag::kTagNext)) {
        const Item::List items = Item::readItemsFromMessage(body);
        if (!items.empty()) item = items.front();
    }
    const Kserror kserror;
    const bool fMore;
    Ref<Item> item;
};

class SreqEvolve : public SreqFor<SretvalEvolve> {
public:
    SreqEvolve(MsgTag kind, const Item& item, int action, std::int32_t itemidNew) : SreqFor(kind, Ksocket::Info) {
        msg().addInteger(Tag::kTagAction, action);
        if (itemidNew) msg().addInteger(Tag::kTagItem, itemidNew);
        MessageBody& child = msg().createChild(Tag::kDBItems);
        child.addInteger(Tag::kDBItemID, item.getItemID());
        child.addInteger(Tag::kDBRank, item.getRank());
    }
};

enum Action { kOpen = 1, kBoxUp = 2 };

void evolveOnServer(const Ref<Item>& item, const Ref<SreqEvolve>& request, const HelperEvolveItem::Function& done) {
    WaitBox::send(
        request,
        {request,
         [item, done](SretvalEvolve& reply) {
             CacheEvolveItems::setDirty();
             done(ParamsOpenCloseEvolvingBox{reply.kserror.fSuccess() && reply.item, item, reply.item, !reply.fMore});
         }},
        {.failed = {request, [item, done](WaitBox::End) { done({.itemOld = item}); }}});
}

}  // namespace

void HelperEvolveItem::openEvolvingBox(const Ref<Item>& item, const Function& functionDone) {
    evolveOnServer(item, runtime::make<SreqEvolve>(MsgTag::kTagMessageEvolveBox, *item, kOpen, 0), functionDone);
}

// It is free, so the server needn't know how it is paid.
void HelperEvolveItem::boxUpEvolvingItemToSell(const Ref<Item>& item, bool, const Function& functionDone) {
    evolveOnServer(item, runtime::make<SreqEvolve>(MsgTag::kTagMessageEvolveBox, *item, kBoxUp, 0), functionDone);
}

void HelperEvolveItem::changeInto(const Ref<Item>& item, std::int32_t itemid, bool fForGems,
                                  const Function& functionDone) {
    const MsgTag kind = fForGems ? MsgTag::kTagMessageEvolveChoice : MsgTag::kTagMessageEvolveReplace;
    evolveOnServer(item, runtime::make<SreqEvolve>(kind, *item, kOpen, itemid), functionDone);
}

}  // namespace zantalia
