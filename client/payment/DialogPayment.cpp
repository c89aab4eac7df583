#include "client/payment/DialogPayment.h"

#include "client/ads/HelperAdPixels.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/boot/Version.h"
#include "client/core/PlayerReset.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/diag/Tracking.h"
#include "client/model/Pcache.h"
#include "client/model/PlayerRequests.h"
#include "client/model/Props.h"
#include "client/payment/PaymentHelper.h"
#include "client/payment/PaymentPage.h"
#include "client/payment/partners/PartnerPayments.h"
#include "client/shell/ServerNews.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellSettings.h"
#include "client/shell/partner/PartnerPage.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static Ref<DialogPayment>& ownDialog() {
    static auto& dialog = *new Ref<DialogPayment>;
    return dialog;
}

// Opened for a present, or for another country: for this time only.
static Weak<DialogPayment>& passingDialog() {
    static auto& dialog = *new Weak<DialogPayment>;
    return dialog;
}

static bool fHasCard = false;

static const PlayerReset::Entry kForgetDialog([] {
    DialogPayment::close();
    ownDialog() = nullptr;
    fHasCard = false;
});

// --- doors ---

// With an argument the player's country doesn't count.
template <int ktab>
static Ref<DisplayObject> openPayment(Shell&, int ignoreCountry) {
    DialogPayment::showWithIgnoreCountry(ignoreCountry != 0, ktab);
    return nullptr;
}
static const ShellDialogs::Entry kPaymentDialogs[] = {
    {"payment", &openPayment<DialogPayment::ktabResidency>},
    {"buygems", &openPayment<DialogPayment::ktabGems>},
    {"devuzavi", &openPayment<DialogPayment::ktabDevuZavi>}};

// Opens the payment center for a present to somebody else.
template <int ktab>
static Ref<DisplayObject> openPresent(Shell&, int userid) {
    const Kenv& env = Kenv::current();
    if (ktab == DialogPayment::ktabGems && !env.fAllowGemGifts()) {
        inform(LS("quickshop.gem_gift.not_available.title"),
               LS("quickshop.gem_gift.not_available.message", env.displayName()));
    } else if (const Ref<Player> to = ShellPlayers::getPlayer(userid)) {
        DialogPayment::showModal(ktab, to.get());
    }
    return nullptr;
}
static const ShellDialogs::Entry kPresentDialogs[] = {
    {"giftgems", &openPresent<DialogPayment::ktabGems>}, {"giftresidency", &openPresent<DialogPayment::ktabResidency>}};

// Where a partner shows the program, he wants to be ready before the first purchase.
static const ServerNews::Entry kPrepare(MsgTag::kTagMessageAcceptedConnection, [](Shell&, const MessageBody&) {
    if (PartnerPage::fThere() && Kenv::current() != Kenv::Home && !ownDialog()) DialogPayment::init();
});

void DialogPayment::init() {
    Pcache::waitForPlayerMe([] {
        ownDialog() = make<DialogPayment>();
        preparePartner();
        if (Kworld::hasQuickBuyEnabled()) {
            PaymentHelper::getQuickBuyInfo([](const Ref<QuickBuyInfo>& info) {
                fHasCard = info != QuickBuyInfo::None();
            });
        }
        PaymentHelper::UpdateGemBonusOffers();
    });
}

bool DialogPayment::fPlayerSavedCC() { return fHasCard; }

Ref<DisplayObject> DialogPayment::showModal(int ktab, const Player* playerGiftPayment, bool fIgnoreCountryOverride) {
    if (!Kenv::current().fshowPaymentDialog()) return make<Sprite>();
    const ShellSettings* settings = ShellSettings::getInstance();
    const bool fOnPage = settings && !settings->usePaymentDialog() && !Plat::fSupportsAppStorePayment();
    if (fOnPage && !playerGiftPayment) {
        openPaymentPage(*settings);
        return make<Sprite>();
    }
    Ref<DialogPayment> dialog = ownDialog();
    const char* event = ktab == ktabResidency ? "Resident" : "Gems";
    if (fIgnoreCountryOverride || playerGiftPayment) {
        dialog = make<DialogPayment>(playerGiftPayment, fIgnoreCountryOverride);
        passingDialog() = dialog;
        event = fIgnoreCountryOverride ? "IgnoreCountry" : "Gift";
    } else if (!dialog) {
        dialog = ownDialog() = make<DialogPayment>();
    }
    GoogleTrack::track(std::string("PaymentDialogShown_") + event);
    dialog->setTab(ktab);
    if (Container* parent = dialog->parent()) {
        parent->setChildIndex(dialog.get(), parent->numChildren() - 1);
    } else {
        stage2d()->addChild(dialog);
    }
    return dialog;
}

void DialogPayment::close() {
    if (ownDialog()) ownDialog()->removeFromParent();
    if (const Ref<DialogPayment> passing = passingDialog().lock()) passing->removeFromParent();
}

void DialogPayment::notifyServerOfGemUpdate() {
    make<SreqNotifyServer>(false, true, true)->send();
    PartnerPage::call("onPixelEvent", Json::list({"PurchaseCompleted"}));
    HelperAdPixels::run(Interface::userID());
}

// --- one dialog ---

DialogPayment::DialogPayment(const Player* playerGiftPayment, bool fIgnoreCountryOverride) {
    auto parameters = make<NamedValues>();
    if (fIgnoreCountryOverride) parameters->set("ignoreCountryOverride", true);
    if (playerGiftPayment) {
        parameters->set("useridGiftPayment", playerGiftPayment->getUserID());
        parameters->set("stNameGiftPayment", playerGiftPayment->getName());
    }
    parameters->set("fromDialog", true);
    const char* module = Props::Payment::universalPaymentCenter() ? "paymentcenter" : "paymentchoice2";
    ComponentFactory::createComponent(
        Interface::cdnPathOffset() + "games/info/" + module + "?v=" + Version::getVersion(), parameters,
        ComponentFactory::Complete(this, &DialogPayment::onModule));
}

void DialogPayment::onModule(const Ref<DisplayObject>& module) {
    module_ = module;
    setTab(ktab_);
    module_->listen("close", this, [this] { removeFromParent(); });
    addChild(module_);
}

void DialogPayment::setTab(int ktab) {
    ktab_ = ktab;
    static constexpr const char* kTabs[] = {"resident", "gems", "devuzavi"};
    auto module = dynamic_cast<IPaymentModule*>(module_.get());
    if (module && ktab >= ktabResidency && ktab <= ktabDevuZavi) module->setTab(kTabs[ktab]);
}

}  // namespace zantalia
