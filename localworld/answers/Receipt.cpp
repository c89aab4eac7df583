#include "localworld/answers/Receipt.h"

#include "client/model/ShopMessages.h"
#include "localworld/Catalogue.h"

namespace localworld {

void Receipt::send(Connection& by, const Message& asked, Kserror status, const std::vector<Owned>& bought) const {
    zantalia::PurchaseReply reply{
        status, int(coins_ - buyer_.coins), Long::from64(buyer_.coins), gems_ - buyer_.gems, buyer_.gems};
    for (const Owned& thing : bought) reply.items.push_back({thing.item->id, thing.rank});
    by.answer(asked, reply);
}

Kserror statusOf(Purchase result) {
    return result == Purchase::Done ? Kserror::Success
           : result == Purchase::TooExpensive
               ? Kserror::InsufficientMoney
               : Kserror::UnexpectedError;
}

}  // namespace localworld
