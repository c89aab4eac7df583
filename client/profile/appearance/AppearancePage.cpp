#include "client/profile/appearance/AppearancePage.h"

#include "client/assets/ArtLibrary.h"
#include "client/avatar/ClothingHelper.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/FigureColors.h"
#include "client/avatar/OutfitRequests.h"
#include "client/avatar/SpriteAvatar.h"
#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/Delayer.h"
#include "client/model/Pcache.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfileDisplay.h"
#include "client/profile/ProfileMessageHandler.h"
#include "client/profile/ProfilePages.h"
#include "client/profile/ProfileSettings.h"
#include "client/profile/offerPremiumColors.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Popover.h"
#include "client/ui/RoundHead.h"
#include "client/ui/SpriteHeadshot.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"
#include "runtime/Clip.h"
#include "runtime/Meant.h"
#include "runtime/Movie.h"

namespace zantalia {

using namespace runtime;

static const ProfilePages::Entry kAppearancePage("appearance", [](Profile& profile) {
    return make<AppearancePage>(profile);
});

static constexpr int kChoices = 500, kChoicesLeft = 369, kCell = 44, kRow = 73;  // the figure stands at their left
static constexpr int kButtonsLeft = 50;
static int smallButtonsTop() { return ProfileSettings::contentHeight() - 88; }

AppearancePage::AppearancePage(Profile& profile)
    : SpriteProfileContent("profile.path.appearance"),
      profile_(profile),
      content_(addChild(make<Sprite>())),
      popup_(addChild(make<Sprite>())) {
    setMeant(*this, Meant::Layers);  // choices open over the rest
    popup_->listen("rollOut", this, [this] { popup_->removeChildren(); });
    DrawUtils::fillRect(graphics(), 0, 0, ProfileSettings::kContentWidth, ProfileSettings::contentHeight(), 0, 0);
    content_->setVisible(false);
    CacheInventory::changed().registerObserver({this, &AppearancePage::lookForOwn});
    colors_ = make<AppearanceColors>(Callback<void()>(this, &AppearancePage::build));
}

Person& AppearancePage::person() const { return *profile_.spriteAvatar->spritePerson; }
ClothingManager& AppearancePage::clothes() const { return *profile_.spriteAvatar->clothingmanager(); }

// Seen whole, he stands on the buttons, with room above his head: he may make himself taller.
AvatarStyle AppearancePage::getAvatarStyle() {
    constexpr double kAway = 900, kBelowSoles = 26;
    AvatarStyle style{.style = AvatarStyle::kShoulders, .depth = AvatarStyle::kBelowContent, .headOffset = {9, 12}};
    if (fZoomed_) return style;
    style.style = AvatarStyle::kFullBottom;
    style.headOffset.y = ProfileSettings::kContentY + smallButtonsTop() + kBelowSoles - ProfileSettings::kAvatarY;
    style.away = kAway;
    return style;
}

void AppearancePage::visit(const Ref<Npath>&, const Npath*) {
    if (features_.empty()) profile_.getMessageHandler().requestFeatures(Interface::userID());
    lookForOwn();
}

// --- building ---

void AppearancePage::build() {
    if (!profile_.spriteAvatar->isLoaded()) {
        profile_.spriteAvatar->listen(SpriteAvatar::PERSON_LOADED, this, &AppearancePage::build);
        return;
    }
    if (!colorPicks_.empty()) return;
    buildSwatches();
    buildPanes();
    buildButtons();
    refresh();
}

Ref<SpriteButtonSwatch> AppearancePage::makeSwatch(const Ref<SpriteGridSelect>& choices) {
    auto swatch = make<SpriteButtonSwatch>(choices, nullptr);
    swatch->setName(choices->name());
    swatch->listen("click", this, [this, one = swatch.get()] { open(*one); });
    return swatch;
}

static SpriteGridSelect::Items valuesOf(const AppearanceColors::Colors& colors) {
    return {colors.begin(), colors.end()};
}

// Faces, noses, mouths and eyes look like his own. On the panel's plum the darkest couldn't be seen.
static Ref<DisplayObject> featurePicture(const Item& feature, const Person& person) {
    const FigureColors own{.skin = int(person.getSkinColor()), .eye = int(person.getEyeColor())};
    const auto paint = [own](SADLoader& loaded) {
        const auto* clip = dynamic_cast<Clip*>(loaded.content());
        if (!clip || !clip->movie()) return;
        const MoviePtr painted = clip->movie()->recolored([own](std::uint32_t color) { return own.applyTo(color); });
        loaded.removeChildren();
        loaded.addChild(painted->create());
    };
    auto light = make<Sprite>();
    DrawUtils::fillRoundRect(light->graphics(), 0, 0, kCell, kCell, Colors::Lilac, 6);
    light->addChild(make<SpriteLoader>(
        kCell, kCell, feature.getInventoryImageURL(), SpriteLoader::Options{.onLoaded = {&person, paint}}));
    return light;
}

void AppearancePage::buildSwatches() {
    colorPicks_ = {
        {"skincolor", "cans", "skin color", [](Person& p, std::uint32_t c) { p.setSkinColor(c); },
         [](const Person& p) { return p.getSkinColor(); }},
        {"haircolor", "canh", "hair color", [](Person& p, std::uint32_t c) { p.setHairColor(c); },
         [](const Person& p) { return p.getHairColor(); }},
        {"browcolor", "", "", [](Person& p, std::uint32_t c) { p.setEyebrowColor(c); },
         [](const Person& p) { return p.getEyebrowColor(); }},
        {"eyecolor", "cane", "eye color", [](Person& p, std::uint32_t c) { p.setEyeColor(c); },
         [](const Person& p) { return p.getEyeColor(); }}};
    for (ColorPick& pick : colorPicks_) {
        const bool fSkin = &pick == &colorPicks_[0];
        auto choices = make<SpriteGridSelect>(
            valuesOf(fSkin ? colors_->getSkinColors() : colors_->getHairColors()), fSkin ? 5 : 7,
            LS(std::string("profile.appearance.") + pick.title),
            fSkin ? SpriteGridSelect::Items() : valuesOf(colors_->getPremiumHairColors()), kCell, kCell);
        choices->setName(pick.title);
        choices->listen("selected", this, [this, &pick] { onColor(pick); });
        choices->listen("upsell", this, [] { offerPremiumColors(); });
        pick.swatch = makeSwatch(choices);
    }
    featurePicks_ = {
        {"hair", "hair"}, {"brows", "brow"}, {"eyes", "eyes"}, {"head", "head"}, {"nose", "nose"}, {"mouth", "mout"}};
    for (FeaturePick& pick : featurePicks_) {
        const auto picture = [this](const Value& value) { return featurePicture(*value.object<Item>(), person()); };
        auto choices = make<SpriteGridSelect>(
            SpriteGridSelect::Items(), 5, LS(std::string("profile.appearance.") + pick.title),
            SpriteGridSelect::Items(), kCell, kCell, picture);
        choices->setName(pick.title);
        choices->listen("selected", this, [this, &pick] { onFeature(pick); });
        pick.swatch = makeSwatch(choices);
    }
}

static SliderPane::Scale slider(const char* icon, OutfitLooks::Range range, double usual,
                                std::function<double(const Person&)> get, std::function<void(Person&, double)> set) {
    return {icon, range.least / 1000.0, range.most / 1000.0, usual, std::move(get), std::move(set)};
}
static SliderPane::Scale limb(const char* icon, const std::string& marker) {
    const auto set = [marker](Person& person, double value) {
        for (const char* side : {"left", "right"}) person.setPartScale(marker + side + "_marker", value);
    };
    const auto get = [marker](const Person& person) { return person.getPartScale(marker + "left_marker"); };
    return slider(icon, OutfitLooks::kLimbs, 1, get, set);
}

void AppearancePage::buildPanes() {
    struct Row {
        const char *icon, *title;
        std::vector<Ref<SpriteButtonSwatch>> swatches;
    };
    const auto& color = colorPicks_;
    const auto& feature = featurePicks_;
    const Row rows[] = {
        {"Appearance_Hand", "skincolor", {color[0].swatch}},
        {"Appearance_Face", "head", {feature[3].swatch}},
        {"Appearance_Hair", "hair", {color[1].swatch, feature[0].swatch}},
        {"Appearance_Nose", "nose", {feature[4].swatch}},
        {"Appearance_Eyebrow", "brows", {color[2].swatch, feature[1].swatch}},
        {"Appearance_Lips", "mouth", {feature[5].swatch}},
        {"Appearance_Eye", "eyes", {color[3].swatch, feature[2].swatch}}};
    const int width = (kChoices - 8) / 2;
    for (int i = 0; i < int(std::size(rows)); ++i) {
        auto pane = make<FeaturePane>(
            rows[i].icon, LS(std::string("profile.appearance.") + rows[i].title), width, rows[i].swatches);
        content_->addChild(pane)->setPosition(kChoicesLeft + i % 2 * (width + 8), 8 + i / 2 * kRow);
    }
    if (!Plat::current().fUseScaleSliders()) return;
    const double eyes = Kworld::current().fZantalia() ? 1 : person().isMale() ? 0.8 : 0.7;
    const auto offset = [](bool fAcross) {
        constexpr double kLeast = OutfitLooks::kEyePlace.least / 100.0, kMost = OutfitLooks::kEyePlace.most / 100.0;
        return SliderPane::Scale{
            fAcross ? "ic_wider" : "ic_upOrDown",
            fAcross ? kLeast : kMost,
            fAcross ? kMost : kLeast,
            0,
            [fAcross](const Person& p) { return fAcross ? p.getEyeOffset().x : p.getEyeOffset().y; },
            [fAcross](Person& p, double value) {
                Point at = p.getEyeOffset();
                (fAcross ? at.x : at.y) = value;
                p.setEyeOffset(at);
            }};
    };
    eyes_ = make<SliderPane>(
        "Appearance_Eye", FString(), width, 1, person(),
        std::vector<SliderPane::Scale>{
            slider(
                "ic_SizeUp", OutfitLooks::kEyes, eyes, [](const Person& p) { return p.getEyeScale(); },
                [](Person& p, double value) { p.setEyeScale(value); }),
            offset(true), offset(false)});
    body_ = make<SliderPane>(
        "Appearance_Size", LS("profile.appearance.scale"), kChoices, 2, person(),
        std::vector<SliderPane::Scale>{
            limb("Scale_Upperarm", "arm_upper_"), limb("Scale_Forearm", "arm_lower_"),
            limb("Scale_Upperleg", "leg_upper_"), limb("Scale_Lowerleg", "leg_lower_"),
            slider(
                "Scale_Figure", OutfitLooks::kHeight, 1, [](const Person& p) { return p.getHeightScale(); },
                [](Person& p, double value) {
                    if (p.getOverallScale(true) == p.getOverallScale(false)) p.setHeightScale(value);
                }),
            slider(
                "Scale_Width", OutfitLooks::kWidth, 1, [](const Person& p) { return p.getWidthScale(); },
                [](Person& p, double value) { p.setWidthScale(value); })});
    content_->addChild(eyes_)->setPosition(kChoicesLeft + width + 8, 8 + 3 * kRow);
    content_->addChild(body_)->setPosition(kChoicesLeft, eyes_->y() + eyes_->height() + 8);
    for (const auto& pane : {eyes_, body_}) pane->listen("change", this, &AppearancePage::changed);
    body_->listen("change", this, [this] {
        person().update();               // or he would be measured as he was before
        getDisplay()->setAvatarStyle();  // his head stays in view
    });
}

void AppearancePage::buildButtons() {
    zoomButton_ = make<SpriteButtonText>(
        Kbutton::Standard(), LS("profile.appearance.zoomout"),
        Btncontrol::Function(
            this,
            [this] {
                fZoomed_ = !fZoomed_;
                zoomButton_->setLabel(LS(fZoomed_ ? "profile.appearance.zoomout" : "profile.appearance.zoom"));
                getDisplay()->syncDisplay();
            }),
        130);
    content_->addChild(zoomButton_)->setPosition(kButtonsLeft, smallButtonsTop());
    auto done = make<SpriteButtonText>(Kbutton::BigOrange(), LS("profile.appearance.done"),
                                       Btncontrol::Function(this, [this] { profile_.close(); }), 268, 44);
    content_->addChild(done)->setPosition(kButtonsLeft, ProfileSettings::contentHeight() - 50);
    showGenderButton();
}

// --- choosing ---

void AppearancePage::open(SpriteButtonSwatch& swatch) {
    popup_->removeChildren();
    const Ref<SpriteGridSelect> choices = swatch.getSelector();
    choices->setFPremiumAllowed(Pcache::playerMe()->isMember);  // he may have become one here
    popup_->addChild(choices);
    open_ =
        make<Popover>(*choices, swatch, Popover::Function(choices, [choices = choices.get()] { choices->close(); }));
    const Rect at = swatch.bounds(this);
    choices->setPosition(std::max(0.0, at.right() - choices->width()),
                         std::min(at.y, ProfileSettings::contentHeight() - choices->height() - 4));
}

// --- what there is to choose from ---

// Faces are drawn for one kind of body, as their addresses tell. Of clothes only hair is chosen here, too, unless it
// hangs in the market.
bool AppearancePage::fits(const Item& item) const {
    const Player& me = *Pcache::playerMe();
    if (item.isSkin()) return (item.url_.find("female") == std::string::npos) == me.isMale();
    const bool fLevel = item.getMinimumLevel() <= int(me.level) || clothes().isWearing(item.url_);
    return item.isHair() && !item.isInMarket() && item.canWear(me.getBodyType()) && fLevel;
}

// What the server offers, and then what only he has. What looks the same stands there once.
Item::List AppearancePage::at(const std::string& location) const {
    Item::List found;
    for (const Item::List& items : {features_, own_->items()}) {
        for (const Ref<Item>& item : items) {
            if (item->location_ != location || !fits(*item)) continue;
            const auto same = std::ranges::find(found, item->url_, &Item::url_);
            if (same == found.end()) {
                found.push_back(item);
            } else if (!(*same)->getRank()) {
                *same = item;
            }
        }
    }
    return found;
}

void AppearancePage::lookForOwn() {
    const auto take = [this](ParamsInventory* things) {
        if (!things) return;
        own_ = things->rgitem;
        refresh();
    };
    cache_->requestInventory(Kinventory::Personal, false, Interface::userID(), {this, take});
}

void AppearancePage::addItems(const Item::List& features) {
    features_ = features;
    refresh();
}

void AppearancePage::updateFeatures(const Item::List& worn) {
    if (features_.empty()) return;
    const auto isWornThere = [&](const std::string& url) { return std::ranges::count(worn, url, &Item::url_) > 0; };
    for (const FeaturePick& pick : featurePicks_) {
        // What he is choosing counts more, and another shape hides his face.
        bool fSame = fUpdateNeeded_ || clothes().isWearingAllItem();
        for (const Ref<ClothingItem>& one : clothes().getClothes()) {
            if (one->location_ != pick.location) continue;
            one->isWearingOnServer_ = isWornThere(one->url_);
            fSame = fSame || (one->isWearingOnServer_ && one->isWorn());
        }
        Ref<Item> last;  // hair out of a shop lies over his own
        for (const Ref<Item>& item : at(pick.location)) {
            if (isWornThere(item->url_)) last = item;
        }
        if (last && !fSame) wear(last);
    }
    refresh();
}

void AppearancePage::refresh() {
    if (colorPicks_.empty() || features_.empty()) return;
    for (ColorPick& pick : colorPicks_) {
        AppearanceColors::Colors offered =
            &pick == &colorPicks_[0] ? colors_->getSkinColors() : colors_->getHairColors();
        if (&pick != &colorPicks_[0] && Pcache::playerMe()->isMember) {
            const auto& premium = colors_->getPremiumHairColors();
            offered.insert(offered.end(), premium.begin(), premium.end());
        }
        pick.swatch->getSelector()->select(AppearanceColors::findClosestColor(int(pick.get(person())), offered));
        pick.swatch->update();
    }
    for (FeaturePick& pick : featurePicks_) {
        const Item::List items = at(pick.location);
        pick.swatch->getSelector()->setItems({items.begin(), items.end()});
        const auto worn =
            std::ranges::find_if(items, [this](const Ref<Item>& item) { return clothes().isWearing(item->url_); });
        if (worn != items.end()) pick.swatch->getSelector()->select(*worn);
        pick.swatch->update();
    }
    content_->setVisible(true);
}

void AppearancePage::changed() {
    fUpdateNeeded_ = true;
    profile_.spriteAvatar->keepLooks();
}

void AppearancePage::onColor(ColorPick& pick) {
    pick.set(person(), std::uint32_t(pick.swatch->getSelector()->getSelected().number().value_or(0)));
    refresh();  // faces and noses are shown in his colours
    changed();
    askForCandy(pick);
}

// Sweets colour whoever sucks them, whatever he has chosen.
void AppearancePage::askForCandy(const ColorPick& pick) {
    ClothingManager* clothes = profile_.spriteAvatar->clothingmanager();
    if (!*pick.candy || !clothes->getClothingItemWornAtLocation(pick.candy)) return;
    const auto takeOff = [this, clothes, location = std::string(pick.candy)] {
        // One that he had before it still runs, and comes back.
        while (const ClothingItem* candy = clothes->getClothingItemWornAtLocation(location)) {
            const Ref<Item> item = candy->toItem();
            clothes->removeItem(item, false);
            if (candy->isWorn()) break;
            item->setStatus(Item::kStatusCarried);
            candies_.push_back(item);
        }
        changed();
    };
    ask(LS("profile.appearance.removecandy_title"),
        LS("profile.appearance.removecandy", LS(std::string("character.") + pick.candy), pick.candyName),
        {this, takeOff});
}

void AppearancePage::onFeature(FeaturePick& pick) {
    const Ref<Item> item = pick.swatch->getSelector()->getSelected().object<Item>();
    if (!item) return;
    choose(item);
    pick.swatch->update();
    changed();
}

void AppearancePage::choose(const Ref<Item>& item) {
    chosen_[item->location_] = item;
    wear(item);
}

void AppearancePage::wear(const Ref<Item>& item) {
    if (!item->isSkin()) return clothes().wearItem(item);
    ClothingItem& record = clothes().add(item->url_, item->location_, false, item->getItemID());
    record.isOwnHair_ = record.isHair();
    clothes().wear(item->url_, item->location_);
}

// --- saving ---

// Whoever lacks a part of his face gets the first one. What can't be loaded he has all the same.
void AppearancePage::completeFace() {
    for (const std::string& place : ClothingHelper::kFace) {
        const Item::List items = at(place);
        const bool fHas = std::ranges::any_of(clothes().getClothes(), [&](const Ref<ClothingItem>& one) {
            return one->location_ == place && (one->isWorn() || one->isWearingOnServer_);
        });
        if (!fHas && !items.empty()) choose(items.front());
    }
}

// Where he has chosen something, the server hears what he has there now, and what no longer.
void AppearancePage::applyUpdates() {
    if (features_.empty() || colorPicks_.empty() || !Pcache::playerMe()) return;
    completeFace();
    UpdateFeatures features{.userid = Interface::userID(), .looks = clothes().looks()};
    UpdateClothes others{true, Interface::userID(), {}};
    for (const auto& [location, item] : std::exchange(chosen_, {})) {
        for (const Ref<ClothingItem>& one : clothes().getClothes()) {
            const bool fWorn = one->url_ == item->url_ && (one->isWorn() || one->isHead());  // a beard hides the head
            const bool fBelow = one->isFeature() && !item->isSkin();  // his own hair, when that out of a shop goes
            if (one->location_ != location || fBelow || fWorn == one->isWearingOnServer_) continue;
            one->isWearingOnServer_ = fWorn;
            if (one->isFeature()) {
                features.items.push_back({one->id_, fWorn ? "a" : "d"});
                continue;
            }
            const char* status = fWorn ? Item::kStatusWorn : Item::kStatusCarried;
            others.items.push_back({one->getRank(), one->id_, status});
            if (one->item_) one->item_->setStatus(status);
        }
    }
    ClientSocket::info().keep(MsgTag::kTagMessageUpdateFeatures, features);
    for (const Ref<Item>& item : std::exchange(candies_, {})) {
        others.items.push_back({item->getRank(), item->getItemID(), item->getStatus()});
    }
    if (!others.items.empty()) make<SreqUpdateClothes>(others)->send();
    wearShapeAgain();
    fUpdateNeeded_ = false;
    SpriteHeadshot::updateAllHeadshots();
}

// A ghost has no face: his figure here took the sheet off to show what he chose, and he himself never did.
void AppearancePage::wearShapeAgain() {
    const auto& all = clothes().getClothes();
    const auto shape = std::ranges::find_if(all, [](const Ref<ClothingItem>& one) {
        return one->location_ == "all" && one->isWearingOnServer_ && !one->isWorn();
    });
    if (shape == all.end()) return;
    const Ref<ClothingItem> worn = *shape;
    clothes().updateDefaultOutfit();  // with his new face, for when the sheet comes off
    clothes().wear(worn->url_, worn->location_, false, false, worn->isSpecial(), worn->id_, 0, worn->rank_);
    make<SreqUpdateClothes>(changesToSave(clothes(), Interface::userID()))->send();
}

// --- another body ---

void AppearancePage::showGenderButton() {
    if (gender_) std::exchange(gender_, nullptr)->removeFromParent();
    if (int(profile_.playerProfilee->level) > kLastGenderLevel) return;
    gender_ = content_->addChild(make<Sprite>());
    const FString label = LS(person().isMale() ? "profile.appearance.toFemale" : "profile.appearance.toMale");
    genderButton_ = make<SpriteButtonText>(
        Kbutton::Standard(), label, Btncontrol::Function(this, &AppearancePage::askForGender), 130);
    genderButton_->setName("changeGender");
    gender_->addChild(genderButton_)->setPosition(kButtonsLeft + 138, smallButtonsTop());
    auto other = make<RoundHead>(15);  // so he looks then
    other->show(ArtLibrary::create(person().isMale() ? "Newcomer_female1" : "Newcomer_male1"));
    other->setTouchable(false);
    gender_->addChild(other)->setPosition(genderButton_->x() + genderButton_->width() + 16, smallButtonsTop() + 4);
}

// The player reads what he gets for the things that he has now.
void AppearancePage::askForGender() {
    cache_->requestInventory(Kinventory::Personal, false, Interface::userID(),
                             WaitBox::until<ParamsInventory>({this, &AppearancePage::onOwnForGender}));
}

void AppearancePage::onOwnForGender(ParamsInventory& own) {
    if (!gender_) return;  // he has risen above that level meanwhile
    const FString title = FS(genderButton_->getLabelTextField()->text() + "?");
    auto yes = DialogBase2::createDlbYes();
    yes->listen(EventDlbClick::DLB_CLICK, this, &AppearancePage::changeGender);
    const int refund = own.rgitem->getValueOfItems(Pcache::playerMe()->getBodyType());
    const LString text =
        refund > 0 ? LS("profile.appearance.change_gender_refund", StringUtils::formatInteger(refund), kLastGenderLevel)
                   : LS("profile.appearance.change_gender", kLastGenderLevel);
    make<DialogMessageBox>(title, text, DialogBase2::Dlbs{yes, DialogBase2::createDlbNo()})->showFor(*gender_);
}

// The answer brings a new figure, and a new page with it: this one has nothing more to say.
void AppearancePage::changeGender() {
    if (std::exchange(fGenderAsked_, true)) return;
    applyUpdates();
    features_.clear();
    genderButton_->setLabel(LS("profile.album.upload.dialog.uploading.title"));
    content_->setTouchable(false);
    ClientSocket::addLostListener({this, &AppearancePage::onLost});
    const bool fSent = ClientSocket::info().send(MsgTag::kTagMessageChangeGender, AboutUser(Interface::userID()));
    if (!fSent) onLost(ClientSocket::kTypeInfo);
}

void AppearancePage::onLost(const std::string& connectionType) {
    if (connectionType != ClientSocket::kTypeInfo || !std::exchange(fGenderAsked_, false)) return;
    content_->setTouchable(true);
    showGenderButton();
    profile_.getMessageHandler().requestFeatures(Interface::userID());
    WaitBox::tell(WaitBox::End::ConnectionLost);
}

}  // namespace zantalia
