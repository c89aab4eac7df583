#include "client/ads/OfferDisplayed.h"

#include <utility>

#include "client/protocol/ClientSocket.h"
#include "client/protocol/Message.h"

namespace zantalia {

void OfferDisplayed::addAvailable(int partner) {
    const auto known = std::ranges::find(available, partner, &std::pair<int, int>::first);
    known == available.end() ? void(available.emplace_back(partner, 1)) : void(++known->second);
}

void OfferDisplayed::send(const AdDemographics& to, bool& fFirst) const {
    auto report = Message::makeMessage(MsgTag::kTagMessageOfferDisplayed);
    report->addBoolean(Tag::kDBEnabled, std::exchange(fFirst, false));
    report->addInteger(Tag::kTagPartner, partner);
    report->addString(Tag::kDBCountry, to.country);
    report->addInteger(Tag::kDBBodyType, to.gender == "female" ? 1 : 2);
    report->addInteger(Tag::kDBAge, to.age);
    report->addBoolean(Tag::kDBGuest, to.guest);
    report->addBoolean(Tag::kDBResident, to.member);
    report->addInteger(Tag::kTagFormat, int(method));
    if (!offerID) report->addInteger(Tag::kTagMethod, reason);
    report->addInteger(Tag::kDBGems, gems);
    if (offerID) {
        report->addString(Tag::kTagID, *offerID);
        report->addInteger(Tag::kTagMethod, reason);
    }
    MessageBody& all = report->createChild(Tag::kDBAvailability);
    for (const auto& [id, count] : available) {
        MessageBody& offer = all.createChild(Tag::kDBOffer);
        offer.addInteger(Tag::kTagPartner, id);
        offer.addInteger(Tag::kDBCount, count);
    }
    ClientSocket::sendInfoSocketMessage(*report);
}

}  // namespace zantalia
