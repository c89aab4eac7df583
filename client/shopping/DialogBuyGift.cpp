// A present for somebody: one of a few that fit everybody, or more of it elsewhere.
#include "client/shopping/DialogBuyGift.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/model/GiftConstantsQV.h"
#include "client/model/Pcache.h"
#include "client/prizes/scratch/DialogSendGiftScratch.h"
#include "client/shell/IShell.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellPlayers.h"
#include "client/shopping/SpriteBuyItems.h"
#include "client/shopping/store/DialogStore.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

namespace {

// Two lines, which are higher on small phones.
int optionHeight() { return std::max(50, int(2.4 * TextHelper::legible(13)) + 8); }

// What the player must be allowed to do.
enum class Needs { Nothing, Trading, Giving };

// A row above the presents that leads to others.
struct GiftOption {
    const char* name;
    FString text, button;
    const char* icon;
    std::function<void()> chosen;
    Needs needs = Needs::Giving;
    std::function<void(const Ref<DialogBase2>&)> ask = nullptr;  // instead: closes the presents when there is an answer
};

// In the sister world people give each other luck.
std::vector<int> giftsOf(const Kgift& kgift) {
    if (!Kworld::current().fDazmora() || !(kgift == Kgift::Profile)) return kgift.rgitemid;
    std::vector<int> gifts = GiftConstantsQV::rgitemidTotemPartyGifts();
    const std::vector<int> luck = GiftConstantsQV::rgitemidTotemGifts();
    gifts.insert(gifts.end(), luck.begin(), luck.end());
    return gifts;
}

// Says why not.
bool isAllowed(Needs needs) {
    return needs == Needs::Nothing ||
           HelperBuyItem::checkPlayerTransactionAuthorization(*Pcache::playerMe(), needs == Needs::Giving);
}

class DialogBuyGift : public DialogBuyItemsBase {
public:
    DialogBuyGift(const Kgift& kgift, Player& playerTo, const std::vector<GiftOption>& options)
        : DialogBuyItemsBase(
              {.title = LS(kgift == Kgift::Profile ? "profile.send_gift.title" : "profile.send_gift.title_condo"),
               .buttonBuy = LS("profile.send_gift.button_buy")},
              *Pcache::playerMe(), giftsOf(kgift), false,
              {.kshoppingmethod = KshoppingMethod::Gift, .kgift = &kgift, .playerTo = &playerTo},
              int(options.size()) * optionHeight()) {
        setName("gift");
        double y = yTop();
        for (const GiftOption& option : options) {
            addOption(option, y);
            y += optionHeight();
        }
    }

private:
    void addOption(const GiftOption& option, double y) {
        auto row = addChild(make<Sprite>());
        row->setPosition(xLeft(), y);
        DrawUtils::fillRect(row->graphics(), 0, 0, dxWidthInner(), optionHeight() - 2, Colors::GoldLight);
        const Ref<DisplayObject> icon = ArtLibrary::create(option.icon);
        SpriteHelper::scaleToFit(*icon, 32, 32);
        SpriteHelper::centerUsingImageBounds(*icon, 26, optionHeight() / 2);
        row->addChild(icon);
        auto button = make<SpriteButtonText>(
            Kbutton::Small(), option.button,
            Btncontrol::Function(this,
                                 [this, option] {
                                     const Ref<DialogBuyGift> keep(this);
                                     if (!isAllowed(option.needs)) return;
                                     if (option.ask) return option.ask(keep);
                                     option.chosen();
                                     close();
                                 }),
            88);
        button->setName(option.name);
        button->setPosition(dxWidthInner() - button->width() - 10, (optionHeight() - button->height()) / 2);
        row->addChild(button);
        TextFormat format = Styles::textformatDialogText;
        format.color = Colors::Ink;
        auto words = TextHelper::buildWrappedText(format, option.text, button->x() - 60);
        words->setPosition(52, (optionHeight() - words->height()) / 2);
        row->addChild(words);
    }
};

// What makes somebody a resident can be given like any other thing.
void givePass(Player& playerTo) {
    make<DialogBuyItemsBase>(
        DialogBuyItemsBase::Words{.title = LS("quickshop.gift_item.title", playerTo.getName()),
                                  .buttonBuy = LS("quickshop.buying.button_buy")},
        *Pcache::playerMe(), Item::getResidencyGiftIds(), false,
        Purchase{.kshoppingmethod = KshoppingMethod::Gift, .kgift = &Kgift::Profile, .playerTo = &playerTo})
        ->showModal();
}

void askHowToPay(const Ref<Player>& playerTo, const Ref<DialogBase2>& gifts) {
    const auto way = [gifts](const char* label, std::function<void()> give) {
        auto button = make<Dlb>(LS(label));
        button->listen(EventDlbClick::DLB_CLICK, button, [gifts, give = std::move(give)] {
            gifts->close();
            give();
        });
        return button;
    };
    make<DialogMessageBox>(
        LS("quickshop.gift.residency.title"), LS("quickshop.gift.residency.message"),
        DialogBase2::Dlbs{
            way("quickshop.gift.residency.button_cash",
                [playerTo] { ShellSingleton::shell()->showDialog("giftresidency", playerTo->getUserID()); }),
            way("quickshop.gift.residency.button_gems", [playerTo] { givePass(*playerTo); }),
            DialogBase2::createDlbCancel()},
        450)
        ->showModal();
}

std::vector<GiftOption> optionsFor(const Kgift& kgift, Player& playerTo, const GiftSent& sent) {
    std::vector<GiftOption> options;
    if (!playerTo.isCrew() && Kworld::current().fSupportsScratchCards()) {
        options.push_back(
            {"giftscratchcard", LS("profile.gifts.buy_scratchcard", playerTo.getName()),
             LS("profile.gifts.button_free"), "Icon_ScratchCard",
             [userid = playerTo.getUserID()] {
                 make<DialogSendGiftScratch>(1, true, std::vector<int>{userid})->showModal();
             },
             Needs::Nothing});
    }
    // A device's store sells nothing for others.
    if (!playerTo.isCrew() && !Plat::fSupportsAppStorePayment()) {
        options.push_back(
            {"giftgems", LS("profile.gifts.buy_gems", playerTo.getName()), LS("profile.gifts.button_purchase"), "Gem",
             [userid = playerTo.getUserID()] { ShellSingleton::shell()->showDialog("giftgems", userid); },
             Needs::Trading});
    }
    if (!playerTo.isCrew() && Kworld::current().fSupportsResidencyGiftViaProfile()) {
        const Ref<Player> to(&playerTo);
        options.push_back({"giftresidency", LS("profile.gifts.buy_residency", playerTo.getName()),
                           LS("profile.gifts.button_purchase"), "Icon_Member", [to] { givePass(*to); }});
        if (Plat::current().fSupportsResidencyPurchase()) {
            options.back().ask = [to](const Ref<DialogBase2>& gifts) { askHowToPay(to, gifts); };
        }
    }
    if (!playerTo.isCrew() || kgift == Kgift::Condo) {
        const char* words = playerTo.isCrew() ? "profile.gifts.buy_furniture_crew" : kgift.stkeyBuyOtherGifts;
        options.push_back(
            {"giftstore", LS(words, playerTo.getName()), LS("profile.gifts.button_goshop"), "Nav_Shopping_Icon",
             [&kgift, to = Ref<Player>(&playerTo), sent] { showGiftStore(kgift, *to, sent); }});
    }
    return options;
}

template <const Kgift& kgift>
Ref<DisplayObject> openGift(Shell&, int userid) {
    const Ref<Player> to = ShellPlayers::getPlayer(userid);
    if (to) showGifts(kgift, *to);
    return nullptr;
}
const ShellDialogs::Entry kGifts[] = {
    {"gift", &openGift<Kgift::Profile>},
    {"shop.condogift", &openGift<Kgift::Condo>},
    {"shop.gardengift", &openGift<Kgift::Garden>}};

}  // namespace

Ref<DisplayObject> showGifts(const Kgift& kgift, Player& playerTo, const GiftSent& sent) {
    static Weak<DialogBuyGift> before;  // one at a time
    if (before) before->close();
    auto dialog = make<DialogBuyGift>(kgift, playerTo, optionsFor(kgift, playerTo, sent));
    before = dialog;
    dialog->listen(EventBuyItemComplete::BUY_ITEM_COMPLETE, dialog, [sent](EventBuyItemComplete& event) {
        if (event.kserror.fSuccess()) sent(event.rgitem[0]);
    });
    dialog->showModal();
    return dialog;
}

}  // namespace zantalia
