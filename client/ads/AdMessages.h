#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {
inline namespace messages {

// Which networks show ads in which country, and what they bring where ads are shown.
RECORD(AdNetwork, (int, id, kTagID), (int, count, kDBCount), (int, weight, kTagValue), (bool, fGuests, kDBGuest),
       (bool, fResidents, kDBMemberIsCurrent), (bool, fApproved, kTagFacebook))
RECORD(AdCountry, (std::string, name, kDBCountry), (std::vector<AdNetwork>, networks, kTagPartner, anyTag))
RECORD(AdRating, (int, id, kDBPartner), (int, placement, kTagMethod), (int, rating, kDBRating))
RECORD(AdTable, (std::vector<AdCountry>, countries, kDBLocation), (std::vector<AdRating>, ratings, kDBLevel))
RECORD(AdProvidersNews, (std::string, country, kDBCountry), (std::string, address, kTagAddress),
       (bool, fEnglish, kTagLanguage), (AdTable, table, kTagData))

// What somebody saw, and what else there was.
RECORD(OffersOfPartner, (int, partner, kTagPartner), (int, count, kDBCount))
RECORD(AvailableOffers, (std::vector<OffersOfPartner>, partners, kDBOffer))
RECORD(OfferReport, (bool, fFirst, kDBEnabled), (int, partner, kTagPartner), (std::string, country, kDBCountry),
       (int, bodyType, kDBBodyType), (int, age, kDBAge), (bool, fGuest, kDBGuest), (bool, fMember, kDBResident),
       (int, method, kTagFormat), (int, reason, kTagMethod), (int, gems, kDBGems),
       (std::optional<std::string>, offerID, kTagID), (AvailableOffers, available, kDBAvailability))

}  // namespace messages
}  // namespace zantalia
