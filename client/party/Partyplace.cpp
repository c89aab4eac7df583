#include "client/party/Partyplace.h"

#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/shell/Places.h"

namespace zantalia {

const std::vector<Partyplace>& Partyplace::rgpartyplaceWorld() {
    static const std::vector<Partyplace> kTown{
        {103, true}, {107},       {112},       {106, true}, {110},       {129},       {111, true}, {134, true},
        {122, true}, {120, true}, {130, true}, {113},       {114},       {135},       {140, true}, {146},
        {147, true}, {150, true}, {148},       {154, true}, {170, true}, {171, true}, {162, true}, {163}};
    static const std::vector<Partyplace> kBexmoor{{191, true}, {190, true}},
        kPemberlit{{172, true}, {1300, true}, {1301, true}};
    if (!Kworld::current().fDazmora()) return kTown;
    return Kenv::current().fBexmoor() ? kBexmoor : Kenv::current().fPemberlit() ? kPemberlit : kTown;
}

std::string Partyplace::urlIcon(int placeid) {
    const Place* place = Places::getPlaceByID(placeid);
    const bool fHome = !place || place->isCondo() || place->hasCondo();
    return fHome ? "" : Interface::imagePathOffset() + place->getIconURL();
}

}  // namespace zantalia
