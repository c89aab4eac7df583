/*
 * Fills three steps of the wizard with tiles: the kinds of product, the products of one kind and
 * the ways to pay. Each panel turns its data into tiles of one type, hands them to
 * setSpriteOptions and later casts the chosen tile back to that type to tell what was picked. The
 * kinds also carry advertising and a mascot that follow the choice. The products also follow a
 * timed campaign, whose end rebuilds the tiles without its offers.
 */
#include "client/payment/wizard/WizardPanels.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/core/text/StringUtils.h"
#include "client/model/CacheSystemInfo.h"
#include "client/payment/DateUtils.h"
#include "client/payment/PaymentHelper.h"
#include "client/protocol/JspPosts.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/Kmascot.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kLowTile = 50;

static void showNotice(const char* title, const char* message, int width) {
    make<DialogMessageBox>(LS(title), LS(message), std::nullopt, width)->showModal();
}

// --- kinds ---

SpritePanelKprod::SpritePanelKprod(bool fGift, const Function& onSelection)
    : SpritePanel(LS("purchase_center.select_a_product"), LS("purchase_center.products"), onSelection), fGift_(fGift) {
    // Elsewhere mascot_ stays null, and showMascot() then has nothing to do.
    if (!Kworld::current().fDazmora()) return;
    mascot_ = make<Sprite>();
    mascot_->setMouseEnabled(false);
    mascot_->setMouseChildren(false);
    Kmascot::style4.load({this, [this](QloaderAsset& loaded) {
                              constexpr double kTollimarScale = 0.75, kScale = 0.35;
                              const Ref<DisplayObject> picture = loaded.loader()->content();
                              if (!picture) return;
                              mascot_->addChild(picture);
                              // Scaled before it is placed, because the position uses the scaled
                              // size: a picture 100 by 120 goes to x = 70, y = 372.
                              picture->setScale(Kenv::current().fTollimar() ? kTollimarScale : kScale);
                              mascot_->setPosition((dxWidth - picture->width()) / 2, dyHeight - picture->height() - 8);
                          }});
}

void SpritePanelKprod::setupKprod(const std::vector<Ref<Prod>>& products) {
    std::vector<Ref<SpriteOption>> tiles;
    for (int kprod : Kprod::rgkprod) {
        // A kind without products gets no tile, and the order is that of Kprod::rgkprod.
        if (!Prod::gatherProd(products, kprod).empty()) tiles.push_back(make<SpriteOptionKprod>(kLowTile, kprod));
    }
    setSpriteOptions(tiles);
}

int SpritePanelKprod::kprodSelected() const {
    // The cast holds because setupKprod puts no other type of tile into this panel. The other two
    // panels rely on the same rule.
    const auto* tile = static_cast<const SpriteOptionKprod*>(spriteSelected());
    return tile ? tile->kprod : -1;
}

void SpritePanelKprod::setKprodSelected(int kprod) {
    for (const Ref<SpriteOption>& tile : rgspriteOption()) {
        if (static_cast<SpriteOptionKprod*>(tile.get())->kprod == kprod) return selectOption(tile.get());
    }
    // Who is a member already is offered none.
    if (!fGift_ || kprod == Kprod::Gems) return;
    // exchange returns the old value, so the notice comes the first time and later calls fall back
    // silently.
    if (!std::exchange(fToldMember_, true)) {
        showNotice("purchase_center.error.gift_already_member.title",
                   "purchase_center.error.gift_already_member.message", 450);
    }
    // Goes one level deep at most: either the gem tile is found, or the check above returns for
    // Gems and the choice stays as it was.
    setKprodSelected(Kprod::Gems);
}

void SpritePanelKprod::onSelection() {
    // The advertising comes first, so the column is in its final shape when the listener is told.
    // The mascot comes last and goes by the choice that stands after the listener has run.
    showUpsell();
    SpritePanel::onSelection();
    showMascot();
}

void SpritePanelKprod::showMascot() {
    if (!mascot_) return;
    if (kprodSelected() == Kprod::Gems) {
        addChild(mascot_);
    } else {
        mascot_->removeFromParent();
    }
}

// What speaks for a membership hangs below its tile.
void SpritePanelKprod::showUpsell() {
    // Keys are the names of texts in the artwork, values the localization keys that fill them.
    static const std::map<std::string, std::string> kResident = {
        {"title", "purchase_center.upsell.resident.title"},
        {"text0", "purchase_center.upsell.resident.first"},
        {"text1", "purchase_center.upsell.resident.second"}};
    static const std::map<std::string, std::string> kGems = {
        {"title", "purchase_center.upsell.gems.title"},
        {"text0", "purchase_center.upsell.gems.first"},
        {"text1", "purchase_center.upsell.gems.second"}};
    static const std::map<std::string, std::string> kClub = {
        {"title", "purchase_center.upsell.club.title"},
        {"paymentchoice_platinum_ad_gems_sub", "paymentchoice.platinum_ad.gems_sub"},
        {"text1", "purchase_center.upsell.club.second"}};
    const bool fDazmora = Kworld::current().fDazmora();
    const int chosen = kprodSelected();
    // Every tile is visited, and one without art gets null details, which clears what an earlier
    // choice had hung there. Platinum and Membership advertise on their own tile when chosen;
    // choosing Gems puts an advert under the Membership tile instead, except where fDazmora()
    // holds.
    for (const Ref<SpriteOption>& option : rgspriteOption()) {
        const int kprod = static_cast<SpriteOptionKprod*>(option.get())->kprod;
        const char* art = nullptr;
        const std::map<std::string, std::string>* texts = &kResident;
        if (kprod == Kprod::Platinum && chosen == kprod) {
            art = fDazmora ? "MC_PlatinumUpsell_QV" : "Platinum_upsell";
            texts = &kClub;
        } else if (kprod == Kprod::Membership && chosen == kprod) {
            art = fDazmora ? "MC_ResidentUpsell_QV" : "ResidentUpsell";
        } else if (kprod == Kprod::Membership && chosen == Kprod::Gems && !fDazmora) {
            art = "Gems_residentUpsell";
            texts = &kGems;
        }
        const Ref<DisplayObject> details = art ? ArtLibrary::create(art) : nullptr;
        if (details) {
            SpriteHelper::setLocalizedText(details.get(), *texts);
            SpriteHelper::fixupFontsFromNative(details.get());
            // The more tiles, the smaller the advert, to save height: 1.0 with one tile, 0.85 with
            // four.
            details->setScale(1.05 - 0.05 * double(rgspriteOption().size()));
        }
        option->setDetails(details);
    }
    // Needed again, since selectOption laid out the column before the details changed.
    layout();
}

// --- products ---

SpritePanelProd::SpritePanelProd(const Function& onSelection)
    : SpritePanel(LS("purchase_center.select_an_amount"), LS("purchase_center.amount"), onSelection) {}

// By the server's clock, as the campaign's end. None: it has no end.
static std::optional<double> timeLeft(const ProductCampaignData& campaign) {
    // In milliseconds, and zero or less once the end has passed.
    const auto end = DateUtils::getDateFromStringFormat(campaign.endTime);
    return end ? std::optional(double(*end - CacheSystemInfo::now())) : std::nullopt;
}

// The window may have been made in another week.
void SpritePanelProd::readOffers() {
    const ProductCampaignData* campaign = PaymentHelper::productCampaignData();
    // Cleared before the checks, so a campaign that is missing or over leaves no offers behind.
    offers_.clear();
    // A campaign without an end counts as running here, as 1 stands in for the time left.
    if (!campaign || timeLeft(*campaign).value_or(1) <= 0) return;
    // Reported once per panel, however often the tiles are rebuilt.
    if (!std::exchange(fSeen_, true)) JspPosts::markGemCampaignSeen(std::to_string(campaign->id));
    for (const Json& entry : campaign->gemOffers) {
        offers_[int(entry["product_id"].integer())] = ProductOfferData::parse(entry);
    }
}

void SpritePanelProd::setupProd(int kprod, const std::vector<Ref<Prod>>& products, bool fGift) {
    constexpr int kGemTile = 60, kMemberTile = 80;
    if (!fGift) readOffers();
    const ProductOfferData* last = nullptr;
    std::vector<Ref<SpriteOption>> tiles;
    for (const Ref<Prod>& prod : Prod::gatherProd(products, kprod)) {
        const auto offer = offers_.find(prod->idprod);
        const ProductOfferData* own = offer == offers_.end() ? nullptr : &offer->second;
        // When several products have an offer, the box below the tiles shows that of the last one.
        if (own) last = own;
        tiles.push_back(make<SpriteOptionProd>(kprod == Kprod::Gems ? kGemTile : kMemberTile, prod, own));
    }
    setSpriteOptions(tiles);
    if (box_) box_->removeFromParent();
    // Comes after setSpriteOptions, because the box is placed below the new tiles. Gems get no
    // box, only what their tiles show.
    if (last && kprod != Kprod::Gems) showGemOffer(*last);
    // An end still waiting from an earlier call would rebuild the tiles for the former kind, so it
    // is cancelled before a new one is set.
    if (ending_) std::exchange(ending_, nullptr)->cancel();
    // offers_ is tested first: it is filled only when there is campaign data, which is
    // dereferenced next.
    const auto left = offers_.empty() ? std::nullopt : timeLeft(*PaymentHelper::productCampaignData());
    // The capture copies kprod and the whole product list, so both outlive the caller's own list
    // until the delay is over.
    if (left) ending_ = Delayer::call(*left, {this, [=, this] { endOffers(kprod, products); }});
}

// Nobody pays for more than he gets. What he has chosen stays chosen.
void SpritePanelProd::endOffers(int kprod, const std::vector<Ref<Prod>>& products) {
    // Read before setupProd, which throws the tiles and with them the choice away. The product is
    // then looked for by identity among the new tiles, and selecting it calls onSelection, so the
    // listener learns of the tile without the offer.
    const Ref<Prod> chosen = prodSelected();
    setupProd(kprod, products, false);
    for (const Ref<SpriteOption>& tile : rgspriteOption()) {
        if (static_cast<SpriteOptionProd*>(tile.get())->prod == chosen) selectOption(tile.get());
    }
}

void SpritePanelProd::showGemOffer(const ProductOfferData& offer) {
    // Box and timer are made for the first offer and used again when the kind changes.
    if (!box_) {
        box_ = ArtLibrary::create<Container>("VIPGemOfferAsset");
        SpriteHelper::setTextByName(
            box_.get(), "gems_tf", StringUtils::formatInteger(offer.flatBonus) + " " + offer.bonusDescription);
        timer_ = make<Timer>(1000, 0, Listener(this, &SpritePanelProd::countDown));
        timer_->start();
    }
    if (!timer_) return;  // it is over
    box_->setPosition(kTileLeft, yBelowTiles());
    addChild(box_);
    // Called at once, as the timer's first tick comes only after a second. It may also take the
    // box away again straight off.
    countDown();
}

void SpritePanelProd::countDown() {
    const ProductCampaignData* campaign = PaymentHelper::productCampaignData();
    // Here no end means 0, unlike in readOffers: a campaign without an end has nothing to count
    // down, so the box goes while the offers stay.
    const double left = campaign ? timeLeft(*campaign).value_or(0) : 0;
    if (left < 1000) {
        // A null timer_ is also the mark by which showGemOffer knows not to bring the box back.
        timer_ = nullptr;
        box_->removeFromParent();
        return;
    }
    const auto [count, unit] = HelperString::convertMillisecondsToTimeRemaining(left);
    SpriteHelper::setTextByName(
        box_.get(), "time_tf",
        LS("incentive.vip_bonus_gems.left", "-", "-", std::to_string(int(count)), LS(unit)).toString());
}

Ref<Prod> SpritePanelProd::prodSelected() const {
    const auto* tile = static_cast<const SpriteOptionProd*>(spriteSelected());
    return tile ? tile->prod : nullptr;
}

// --- ways to pay ---

SpritePanelKpayid::SpritePanelKpayid(const Function& onSelection)
    : SpritePanel(LS("purchase_center.select_way_to_pay"), LS("purchase_center.payment_method"), onSelection) {
    // Without help for this environment help_ stays null. Otherwise the button is only built here;
    // layout() puts it on display.
    if (!Kenv::current().fShowPaymentHelp()) return;
    constexpr double kHelpScale = 1.3;
    help_ = make<SpriteButtonText>(
        Kbutton::Small(), LS("shell.events.help_label"), Btncontrol::Function(this, [this] { showHelp(); }));
    help_->setScale(kHelpScale);
}

void SpritePanelKpayid::setupKpayid(const std::vector<std::pair<int, std::string>>& ways,
                                    const std::vector<int>& rgkpayid) {
    std::vector<Ref<SpriteOption>> tiles;
    for (const auto& [id, label] : ways) {
        // ways gives order and labels, rgkpayid what works. With ways 1, 2, 3 and rgkpayid holding
        // 1 and 3, tile 2 is shown disabled.
        const bool fEnabled = std::ranges::count(rgkpayid, id) > 0;
        tiles.push_back(make<SpriteOptionKpayid>(kLowTile, id, label, fEnabled));
        if (fEnabled) continue;
        // The panel's own click listener ignores a disabled tile, so this one tells the player why
        // nothing is chosen.
        tiles.back()->listen("click", this, [] {
            showNotice("purchase_center.error.method_of_payment.title",
                       "purchase_center.error.method_of_payment.message", 425);
        });
    }
    setSpriteOptions(tiles);
}

void SpritePanelKpayid::layout() {
    SpritePanel::layout();
    if (!help_) return;
    // yBelowTiles() already holds one gap, so the button stands 10 below the last tile. It moves
    // along, because every choice and every new set of tiles calls layout().
    help_->setPosition((dxWidth - help_->width()) / 2, yBelowTiles() + kTileGap);
    addChild(help_);
}

int SpritePanelKpayid::kpayidSelected() const {
    const auto* tile = static_cast<const SpriteOptionKpayid*>(spriteSelected());
    return tile ? tile->kpayid : -1;
}

void SpritePanelKpayid::setKpayidSelected(int kpayid) {
    for (const Ref<SpriteOption>& tile : rgspriteOption()) {
        const bool fIt = static_cast<SpriteOptionKpayid*>(tile.get())->kpayid == kpayid;
        if (fIt && tile->fEnabled()) return selectOption(tile.get());
    }
    // An unknown or disabled way clears the choice, and onSelection runs if there was one. The
    // kinds differ: there an unknown value may leave the old choice.
    selectOption(nullptr);
}

// The first way is taken for the player, where it works.
void SpritePanelKpayid::setFEnabled(bool fEnabled) {
    SpritePanel::setFEnabled(fEnabled);
    // A choice already made is kept, and the empty check guards the access to the first tile.
    if (spriteSelected() || rgspriteOption().empty()) return;
    // Only the first tile is tried; if it is disabled, nothing is chosen for the player.
    if (rgspriteOption()[0]->fEnabled()) selectOption(rgspriteOption()[0].get());
}

void SpritePanelKpayid::showHelp() {
    constexpr int kTextWidth = 770, kBoxWidth = 810;
    // Built empty, since the help text has markup and must be set as HTML.
    auto text = TextHelper::buildWrappedText(Styles::textformatDialogText, "", kTextWidth);
    text->setHtmlText(LS("shell.events.help_payment_methods.v2"));
    make<DialogMessageBox>(
        LS("shell.events.help_label"), DialogRows{Ref<DisplayObject>(text)}, DialogBase2::Dlbs(), kBoxWidth, true)
        ->showModal();
}

}  // namespace zantalia
