// The shops of the town: a panel for each kind, and in the last one those that are open from everywhere.
#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/web/SystemLink.h"
#include "client/menus/NavMenuWithPanels.h"
#include "client/model/Pcache.h"
#include "client/quests/QuestHint.h"
#include "client/shell/Places.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellMenus.h"
#include "client/shell/ShellSettings.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TouchButtonHelper.h"

namespace zantalia {

using namespace runtime;

namespace {

constexpr double kMenuWidth = 980, kMenuHeight = 580, kPanelWidth = 220, kPanelHeight = 492, kPanelMargin = 18;
constexpr int kPictureWidth = 190, kPictureHeight = 120;
constexpr char kSpecialty[] = "specialty";

// A shop as its panel shows it.
struct ShopEntry {
    std::string name;
    FString title, description;
    std::string icon, link;
    int placeID = 0;
    bool fNew = false, fLocked = false;
};

bool isMember() {
    const Player* me = Pcache::playerMe();
    return me && (me->isPlatinum || me->isMember);
}

// Shops that are no places.
std::vector<ShopEntry> worldwideShops() {
    const std::string icons = Interface::imagePathOffset() + "i/world/shared/assets/";
    const Player* me = Pcache::playerMe();
    std::vector<ShopEntry> shops;
    if (Kworld::current().fDazmora()) {  // what one wears and eats at a casino
        shops.push_back({"dazmora", LS("store.popup_title.dazmora"), LS("shell.shop.dazmora.desc"),
                         icons + "ss_icon.svg", "dialog/shop.dazmora"});
        shops.push_back(
            {"food", LS("buy_food_charms.title"), LS("buy_food_charms.message"), icons + "food.svg", "menu/buy_food"});
    }
    shops.push_back({"market", LS("shell.shop.market.name"), LS("shell.shop.market.desc"), icons + "mp_icon.svg",
                     "shop/marketplace"});
    if (me && !me->isFeatureLocked(LockedFeatures::kOmniStore)) {
        shops.push_back(
            {"omni", LS("shell.shop.omni.name"), LS("shell.shop.omni.desc"), icons + "ss_icon.svg", "shop/omni"});
    }
    if (me && me->isPlatinum) {
        shops.push_back({"plat", LS("account.platinum"), LS("paymentchoice_platinum_ad_shop_sub"),
                         icons + "devuzavi.svg", "shop/platinum"});
    }
    if (isMember()) {
        shops.push_back({"auction", LS("shell.shop.auctions"), LS("shell.shop.auctions.desc"), icons + "auctions.svg",
                         "shop/auction"});
        shops.back().fNew = true;
    }
    return shops;
}

std::vector<ShopEntry> shopsIn(const Place& category) {
    std::vector<ShopEntry> shops;
    for (const Ref<Place>& shop : category.getPlacesInside()) {
        if ((shop->isFuture() && !ShellSettings::isFutureOn()) || shop->excludeFromMenu()) continue;
        const Place* district = Places::getPlaceDistrict(shop->getName());
        shops.push_back({shop->getName(), shop->getDisplayName(), shop->getDescription(),
                         Interface::imagePathOffset() + shop->getIconURL(), "place/" + shop->getName(), shop->getID(),
                         shop->isNew(), district && district->isLocked()});
    }
    return shops;
}

Ref<LocaleTextField> paragraph(const FString& text, TextFormat format, double y) {
    format.align = TextAlign::Center;
    auto words = make<LocaleTextField>();
    words->setDefaultTextFormat(format);
    words->setMultiline(true);
    words->setWordWrap(true);
    words->setWidth(kPanelWidth - 2 * kPanelMargin);
    words->setText(text);
    words->setHeight(words->textHeight() + 4);
    words->setPosition(kPanelMargin, y);
    return words;
}

// --- one kind of shops ---

class ShopPanel : public Sprite {
public:
    ShopPanel(const Place& category, const Callback<void(const ShopEntry&)>& onChosen)
        : art_("ShopMenu_" + category.getMapSymbol()),
          about_(addChild(make<Sprite>())),
          picture_(addChild(make<Sprite>())),
          chosen_(onChosen) {
        setName(category.getName());
        light(false);
        const bool fAll = Plat::current().fSupportsTouchInput();
        addChild(ArtLibrary::create(art_ + "_Awning"));
        auto title = TextHelper::buildDialogText(
            category.getDisplayName(), TextHelper::setFormat(24, Klocalefont::BLACK, Colors::Cream));
        Layr::centerX(kPanelWidth / 2, title, this);
        title->setY(14);
        showCategory();
        std::vector<ShopEntry> shops = shopsIn(category);
        double foot = kPanelHeight - 6;
        if (category.getName() == kSpecialty) {
            for (ShopEntry& shop : worldwideShops()) shops.push_back(std::move(shop));
            const double size = TextHelper::legible(13);
            auto note = addChild(paragraph(
                LS("shell.shop.worldwide"), TextHelper::setFormat(size, Klocalefont::NORMAL, Colors::Lilac), 0));
            foot = std::min(kPanelHeight - 36, kPanelHeight - 14 - note->height());
            note->setY(foot);
        }
        // No finger rests on a name to read more: there it stands below.
        const double top = fAll ? 196 : 290, row = std::min(fAll ? 140.0 : 34.0, (foot - top) / double(shops.size()));
        const bool fNoteBelow = foot < kPanelHeight - 50;  // two lines of it, on small phones
        if (top + double(shops.size()) * row <= kPanelHeight - 66 && !fNoteBelow) {
            addChildAt(ArtLibrary::create("ShopMenu_Pavement"), 0)->setY(kPanelHeight - 76);
        }
        for (std::size_t i = 0; i < shops.size(); ++i) {
            addEntry(shops[i], top + double(i) * row, row);
        }
        shown_ = first_;
        // The panel leads to the shop that it shows, else to its first.
        listen("click", this, [this](Event& event) {
            const bool fEntry = event.targetAs<DisplayObject>()->buttonMode();
            if (shown_ && !fEntry) chosen_(*shown_);
        });
        listen("rollOver", this, [this] { light(true); });
        listen("rollOut", this, [this] {
            light(false);
            showCategory();
        });
    }
    double width() const override { return kPanelWidth * scaleX(); }
    double height() const override { return kPanelHeight * scaleY(); }
    DisplayObject* entryOf(int placeID) const {
        const auto found = entries_.find(placeID);
        return found == entries_.end() ? nullptr : found->second.get();
    }

private:
    void light(bool fOver) {
        graphics().clear();
        DrawUtils::fillRoundRect(
            graphics(), 0, 0, kPanelWidth, kPanelHeight, fOver ? Colors::Violet : Colors::PlumLight, 14);
        DrawUtils::drawRoundRect(
            graphics(), 1, 1, kPanelWidth - 2, kPanelHeight - 2, fOver ? Colors::Gold : Colors::VioletLight, 13, 1, 2);
    }

    void show(const Ref<DisplayObject>& picture) {
        picture_->removeChildren();
        picture_->addChild(picture);
        picture_->setPosition((kPanelWidth - kPictureWidth) / 2, 125 - kPictureHeight / 2);
    }
    void showCategory() {
        shown_ = first_;
        about_->removeChildren();
        if (!Plat::current().fSupportsTouchInput()) {
            auto sign = about_->addChild(ArtLibrary::create(art_ + "_Sign"));
            sign->setPosition((kPanelWidth - sign->width()) / 2, 196);
        }
        show(ArtLibrary::create(art_));
    }
    void showShop(const ShopEntry& shop) {
        shown_ = shop;
        about_->removeChildren();
        auto name =
            about_->addChild(paragraph(shop.title, TextHelper::setFormat(17, Klocalefont::BOLD, Colors::Cream), 190));
        about_->addChild(paragraph(shop.description, TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::LilacLight),
                                   name->y() + name->height()));
        show(make<SpriteLoader>(kPictureWidth, kPictureHeight, shop.icon));
    }

    void addEntry(const ShopEntry& shop, double y, double height) {
        auto entry = addChild(make<Sprite>());
        entry->setName(shop.name);
        entry->setPosition(kPanelMargin, y);
        const auto words = TextHelper::addDialogText(
            *entry, shop.title, 0, 5, TextHelper::setFormat(16, Klocalefont::BOLD, Colors::Cream));
        DrawUtils::fillRect(entry->graphics(), -6, 0, kPanelWidth - 2 * kPanelMargin + 12, height, 0, 0);
        TextHelper::scaleToSize(*words, kPanelWidth - 2 * kPanelMargin);
        if (Plat::current().fSupportsTouchInput()) addDescription(*entry, shop, words->y() + words->height(), height);
        if (!first_ && !shop.fLocked) first_ = shop;
        if (shop.fLocked) {
            auto lock = entry->addChild(ArtLibrary::create("Icon_Lock"));
            lock->setScale(0.6);
            words->setX(lock->width() + 4);
            entry->setAlpha(0.5);
            entry->setTouchable(false);
        } else if (shop.fNew) {
            auto mark = entry->addChild(ArtLibrary::create("IconNew"));
            mark->setPosition(words->width() + 5, 8);
        }
        entry->setButtonMode(true);
        entry->setMouseChildren(false);
        entry->listen("rollOver", this, [this, shop] { showShop(shop); });
        TouchButtonHelper::addClickAndHighlight(
            entry.get(), TouchButtonHelper::Function(this, [this, shop](MouseEvent& event) {
                event.stopPropagation();
                chosen_(shop);
            }));
        if (shop.placeID) entries_[shop.placeID] = entry;
    }

    // All of it, or the sentences or words for which there is room, or none.
    static void addDescription(Sprite& entry, const ShopEntry& shop, double y, double height) {
        constexpr double kWidth = kPanelWidth - 2 * kPanelMargin;
        const TextFormat format = TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::LilacLight);
        auto words = TextHelper::buildWrappedText(format, shop.description, kWidth);
        std::string text = shop.description.toString();
        for (std::size_t end; y + words->height() > height && (end = text.rfind(' ')) != text.npos;) {
            text.resize(end);
            if (text.ends_with(',')) text.pop_back();
            words = TextHelper::buildWrappedText(format, FS(text.ends_with('.') ? text : text + "..."), kWidth);
        }
        if (y + words->height() > height) return;
        words->setPosition(0, y);
        entry.addChild(words);
    }

    const std::string art_;
    const Ref<Sprite> about_, picture_;
    const Callback<void(const ShopEntry&)> chosen_;
    std::map<int, Ref<DisplayObject>> entries_;  // by the number of the place
    std::optional<ShopEntry> first_, shown_;
};

// --- all of them ---

class ShopMenu : public NavMenuWithPanels, public IQuestHintDisplay {
public:
    ShopMenu() : NavMenuWithPanels(kMenuWidth, kMenuHeight) {
        addTitleBar(FS(ShellSettings::getDisplayName()), LS("shell.shop.title"));
        for (const Ref<Place>& category : Places::getShops()) {
            panels_.push_back(make<ShopPanel>(*category, Callback<void(const ShopEntry&)>(this, &ShopMenu::choose)));
            addPanel(panels_.back());
        }
        if (!panels_.empty()) selectPanel(*panels_.front());
        QuestHint::register_(QuestHint::kHintShop, this);
    }
    ~ShopMenu() override { QuestHint::unregister(QuestHint::kHintShop, this); }

    bool placeHint(const Ref<DisplayObject>& hint, const std::string& text) override {
        const std::vector<std::string> words = QuestHint::getArgs(text);
        const int place = words.empty() ? 0 : std::atoi(words[0].c_str());
        if (!isOpen() || !stage() || !place) return false;
        for (const Ref<ShopPanel>& panel : panels_) {
            DisplayObject* entry = panel->entryOf(place);
            if (!entry) continue;
            hint->setPosition(entry->x() - 10, entry->y() + entry->height() / 2);
            panel->addChild(hint);
            return true;
        }
        return false;
    }

private:
    void choose(const ShopEntry& shop) {
        close();
        SystemLink::navigateTo(shop.link);
    }

    std::vector<Ref<ShopPanel>> panels_;
};

// Members see more.
const ShellMenus::Entry kShopMenu("shop",
                                  {.make = [](Shell&) -> Ref<NavMenu> { return make<ShopMenu>(); }, .fMadeAnew = true});

}  // namespace

}  // namespace zantalia
