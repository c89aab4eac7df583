// The three shops that open when they like.
#include "client/shopping/special/shops.h"
#include "client/assets/LoadHelper.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/model/CacheSystemInfo.h"
#include "client/protocol/Sreq.h"
#include "client/shell/ShellDialogs.h"
#include "client/shopping/special/Rsr.h"
#include "client/shopping/store/StoreItems.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

// --- Gloaming Hill: what was made once too often ---

namespace {

class SreqSaleItems : public SreqFor<SretvalStoreItems> {
public:
    explicit SreqSaleItems(std::uint32_t bodyType) : SreqFor(MsgTag::kTagMessageStoreItems, Ksocket::Info) {
        msg().addBoolean(Tag::kTagSpecial, true);
        msg().addBoolean(Tag::kDBOnSale, true);
        msg().addInteger(Tag::kDBBodyType, std::int32_t(bodyType));
    }
};

}  // namespace

OutletShop::OutletShop() : SpecialShop({"store.outlet", "OutletShop_Splash", 452, 505, KshoppingMethod::DodidMart}) {}

void OutletShop::ask() {
    make<SreqSaleItems>(player().getBodyType())->send({this, [this](SretvalStoreItems* reply) {
                                                           if (!reply) return;
                                                           std::vector<int> items;
                                                           for (const Ref<Item>& item : reply->rgitem) {
                                                               items.push_back(item->getItemID());
                                                           }
                                                           showGoods(items);
                                                       }});
}

// --- Mossbell Meadow: what a mole digs up, for a while ---

MysteryShop::MysteryShop()
    : SpecialShop({"store.mystery", "MysteryShop_Splash", 452, 505, KshoppingMethod::MysteryMart}) {}

void MysteryShop::ask() {
    if (schedule_) return onSchedule();
    schedule_ = make<LoadHelper>(std::vector{Interface::cdnPathOffset() + "games/info/mysteryshop.xml"},
                                 LoadHelper::Complete(this, &MysteryShop::onSchedule), nullptr, true);
}

void MysteryShop::onSchedule() {
    if (!schedule_->isLoaded(0)) return;
    CacheSystemInfo::ensureSystemInfo(
        {this, [this](ParamsEnsureSystemInfo* params) {
             if (!params || !params->systeminfo) return;
             const Date now = params->systeminfo->dateCurrentTime();
             showGoods({}, Rsr::parse(schedule_->getXML(0)).generateResults(Rsr::toScheduleClock(now), player()));
         }});
}

// --- the club's ---

namespace {

struct ClubOffers {
    struct Offer {
        Long rowid, start, end;
        int itemid = 0, count = 0, gems = 0;
        void fields(const auto& field) {
            field(Tag::kDBRowID, rowid);
            field(Tag::kDBItemID, itemid);
            field(Tag::kDBCount, count);
            field(Tag::kDBGems, gems);
            field(Tag::kDBStart, start);
            field(Tag::kDBEnd, end);
        }
    };
    struct All {
        std::vector<Offer> offers;
        void fields(const auto& field) { field(Tag::kDBItems, offers); }
    };
    Long now;
    All all;
    void fields(const auto& field) {
        field(Tag::kTagTime, now);
        field(Tag::kTagAll, all);
    }
};

class SreqPlatinumStoreList : public SreqFor<SretvalOf<ClubOffers>> {
public:
    SreqPlatinumStoreList() : SreqFor(MsgTag::kTagMessagePlatinumStoreList, Ksocket::Info) {}
};

}  // namespace

PlatinumShop::PlatinumShop()
    : SpecialShop({"store.zoeclub", "PlatinumShop_Splash", 614, 535, KshoppingMethod::PlatinumStore}) {}

void PlatinumShop::ask() {
    make<SreqPlatinumStoreList>()->send(
        {this, [this](SretvalOf<ClubOffers>* reply) {
             if (!reply) return;
             std::vector<Ref<Mys>> offers;
             for (const ClubOffers::Offer& offer : reply->all.offers) {
                 offers.push_back(make<MysPlatinum>(offer.itemid, offer.rowid, offer.count, offer.gems,
                                                    reply->now.to64(), offer.start.to64(), offer.end.to64()));
             }
             showGoods({}, std::move(offers));
         }});
}

// In the dialog layer it goes when it is closed.
static Ref<DisplayObject> openClubShop(Shell&, int) {
    auto shop = make<PlatinumShop>();
    shop->addEventListener("close", {shop.get(), [shop = shop.get()] { shop->removeFromParent(); }});
    return shop;
}
static const ShellDialogs::Entry kClubShop("shop.platinum", &openClubShop);

}  // namespace zantalia
