// The three shops that open when they like.
#include "client/shopping/special/shops.h"
#include "client/assets/LoadHelper.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/Player.h"
#include "client/model/ShopMessages.h"
#include "client/model/shopHours.h"
#include "client/protocol/Sreq.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/shopping/special/Rsr.h"
#include "client/shopping/store/StoreItems.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

// False when it is closed: then it says when it opens next.
static bool isOpenOrSays(double start, double end, const char* name) {
    const double now = Clock::now();
    if (now >= start && now <= end) return true;
    const double wait = now < start ? start - now : start + kWeeks - now;
    static Weak<DialogMessageBox> told;
    if (told && told->stage()) told->close();  // one at a time
    const auto box = make<DialogMessageBox>(LS(name), shopHours(LS(name), wait / kMinutes));
    told = box;
    box->showModal();
    return false;
}

// --- Gloaming Hill: what was made once too often ---

namespace {

bool isOutletOpenOrSays(const SystemInfo& info) {
    return isOpenOrSays(info.tickSaleDayStart, info.tickSaleDayEnd, "nevermore.mart");
}

class SreqSaleItems : public SreqFor<SretvalStoreItems> {
public:
    explicit SreqSaleItems(std::uint32_t bodyType)
        : SreqFor(MsgTag::kTagMessageStoreItems, Ksocket::Info, Repeat::AfterReconnect) {
        write(GoodsWish{.fLeftovers = true, .fReduced = true, .bodyType = int(bodyType)});
    }
};

}  // namespace

OutletShop::OutletShop()
    : SpecialShop({"store.outlet", "OutletShop_Splash", 452, 505, KshoppingMethod::DodidMart, false, true}) {}

void OutletShop::ask() {
    const auto show = [this](SretvalStoreItems* reply) {
        if (!reply) return;
        const Ref<SystemInfo>& info = CacheSystemInfo::systeminfo();
        if (reply->rgitem.empty() && info && !isOutletOpenOrSays(*info)) {
            dispatchEvent(Event("close"));
        } else {
            showGoods(reply->rgitem);  // what is known of them may be from before the sale
        }
    };
    make<SreqSaleItems>(player().getBodyType())->send({this, show});
}

// --- Mossbell Meadow: what a mole digs up, for a while ---

MysteryShop::MysteryShop()
    : SpecialShop({"store.mystery", "MysteryShop_Splash", 452, 505, KshoppingMethod::MysteryMart}) {}

void MysteryShop::ask() {
    if (schedule_ && !schedule_->hadErrors()) return onSchedule();
    schedule_ = make<LoadHelper>(std::vector{Interface::cdnPathOffset() + "games/info/mysteryshop.xml"},
                                 LoadHelper::Complete(this, &MysteryShop::onSchedule), nullptr, true);
}

void MysteryShop::onSchedule() {
    if (!schedule_->isLoaded(0)) return;
    CacheSystemInfo::ensureSystemInfo(
        {this, [this](ParamsEnsureSystemInfo* params) {
             if (!params || !params->systeminfo) return;
             const Date now = params->systeminfo->dateCurrentTime();
             showOffers(Rsr::parse(schedule_->getXML(0)).generateResults(Rsr::toScheduleClock(now), player()));
         }});
}

// --- the club's ---

PlatinumShop::PlatinumShop()
    : SpecialShop({"store.zoeclub", "PlatinumShop_Splash", 614, 535, KshoppingMethod::PlatinumStore, true, false,
                   "Icon_Platinum"}) {}

void PlatinumShop::ask() {
    make<SreqAsk<ClubOffers>>(MsgTag::kTagMessagePlatinumStoreList)
        ->send({this, [this](SretvalOf<ClubOffers>* reply) {
                    if (!reply) return;
                    std::vector<Ref<Mys>> offers;
                    for (const ClubOffer& offer : reply->all.offers) {
                        offers.push_back(make<MysPlatinum>(offer.itemid, offer.rowid, offer.count, offer.gems,
                                                           reply->now.to64(), offer.start.to64(), offer.end.to64()));
                    }
                    showOffers(std::move(offers));
                }});
}

// --- by name ---

// In the dialog layer it goes when it is closed.
template <class Shop>
static Ref<DisplayObject> makeShop() {
    auto shop = make<Shop>();
    shop->listen("close", shop.get(), [shop = shop.get()] { shop->removeFromParent(); });
    return shop;
}

// A link opens what its door would open.
template <class Shop>
static void openShop() {
    ShellDialogContainer::getInstance()->addChildCentered(makeShop<Shop>());
}

static Ref<DisplayObject> openClubShop(Shell&, int) { return makeShop<PlatinumShop>(); }
static Ref<DisplayObject> openOutlet(Shell& shell, int) {
    CacheSystemInfo::ensureSystemInfo({&shell, [](ParamsEnsureSystemInfo* params) {
                                           if (!params || !params->systeminfo) return;
                                           if (isOutletOpenOrSays(*params->systeminfo)) openShop<OutletShop>();
                                       }});
    return nullptr;
}
static Ref<DisplayObject> openMystery(Shell& shell, int) {
    CacheSystemInfo::ensureSystemInfo(
        {&shell, [](ParamsEnsureSystemInfo* params) {
             if (!params || !params->systeminfo) return;
             const SystemInfo& info = *params->systeminfo;
             if (isOpenOrSays(info.tickMysteryShopStart, info.tickMysteryShopEnd, "wonderland.mart"))
                 openShop<MysteryShop>();
         }});
    return nullptr;
}
static const ShellDialogs::Entry kShops[] = {
    {"shop.platinum", &openClubShop}, {"outletshop", &openOutlet}, {"mysteryshop", &openMystery}};

static const Components::Entry<OutletShop> kOutletShopModule("odds_and_evenings");
static const Components::Entry<MysteryShop> kMysteryShopModule("deep_finds");

}  // namespace zantalia
