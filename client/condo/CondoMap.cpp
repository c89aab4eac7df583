#include "client/condo/CondoMap.h"

#include "client/assets/ArtLibrary.h"
#include "client/condo/Condo.h"
#include "client/condo/CondoInfo.h"
#include "client/condo/CondoInfoMessageHandler.h"
#include "client/core/text/StringUtils.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr Point kRoomPositions[] = {
    {51, 134}, {51, 41}, {180, 41}, {307, 41}, {180, 134}, {307, 134}, {180, 226}, {307, 226}};
static constexpr double kWidth = 500, kHeight = 405;
static constexpr double kDimmed = 0.75;

static Ref<LocaleTextField> centred(Container& parent, const FString& text, double y, double width, double size,
                                    double alpha = 1) {
    TextFormat format = Styles::textformatDialogHeadingWhite;
    format.size = size;
    format.align = TextAlign::Center;
    auto field = TextHelper::buildDialogText(text, format);
    field->setMultiline(true);
    field->setWordWrap(true);
    field->setAutoSize(TextField::AutoSize::Center);
    field->setWidth(width);
    field->setPosition(0, y);
    field->setAlpha(alpha);
    field->setTouchable(false);
    parent.addChild(field);
    return field;
}

// --- one room ---

CondoRoom::CondoRoom(Condo& home, int roomIndex, bool fOwned, Buy buy)
    : home_(home), roomIndex_(roomIndex), roomBuyCallback_(std::move(buy)) {
    const char* art = roomIndex == 0 ? "livingRoom" : fOwned ? "smallRoom" : "Room_unpurchased";
    const Ref<DisplayObject> outline = addChild(ArtLibrary::create(art));
    const double width = outline->width();
    const bool fHere = CondoInfo::getCurrentRoom() == roomIndex;
    auto name =
        centred(*this, CondoInfo::getRoomName(roomIndex).value_or(FString()), 12, width, 14, fOwned ? 1 : kDimmed);
    if (fHere) {
        markAsHere(width);
        name->setTextColor(Colors::Ink);
    }
    if (!fOwned) {
        if (CondoInfo::isMyCondo()) addOffer(width);
        return;
    }
    if (!fHere) {
        playerCount_ = centred(*this, FString(), 32, width, 12, kDimmed);
        updatePlayerCount();
    }
    setButtonMode(true);
    setMouseChildren(false);
    listen("rollOver", this, [this](Event&) { onOver(true); });
    listen("rollOut", this, [this](Event&) { onOver(false); });
    listen("click", this, &CondoRoom::enterRoom);
}

void CondoRoom::markAsHere(double width) {
    const Ref<DisplayObject> glow = addChildAt(ArtLibrary::create("CurrentRoom"), 0);
    if (roomIndex_ == 0) glow->setHeight(ArtLibrary::size("livingRoom").y);
    const Ref<DisplayObject> flag = addChild(ArtLibrary::create("youAreHere"));
    SpriteHelper::setTextByName(flag.get(), "text", LS("condo.map.youarehere").toString());
    flag->setPosition((width - flag->width()) / 2, 40);
}

void CondoRoom::addOffer(double width) {
    const int price = CondoInfo::getRoomBuyPrice(roomIndex_);
    if (price <= 0) {
        centred(*this, LS("condo.room.comingsoon"), 40, width, 14, kDimmed);
        return;
    }
    constexpr int kButtonWidth = 80, kButtonHeight = 26;
    auto button = make<SpriteButtonText>(
        Kbutton::SmallLowerCase(), LS("condo.map.add"), Btncontrol::Function(this, [this] { askToBuy(); }),
        kButtonWidth, kButtonHeight);
    button->setPosition((width - kButtonWidth) / 2, 34);
    addChild(button);
    auto field = TextHelper::buildDialogText(FS(std::to_string(price)), Styles::textformatDialogHeadingWhite);
    const double y = std::min(63.0, ArtLibrary::size("Room_unpurchased").y - field->height());  // phones' are larger
    const Ref<DisplayObject> gem = addChild(ArtLibrary::create("Gem"));
    gem->setScale(0.36);
    gem->setPosition(36, 63);
    field->setPosition(60, y);
    addChild(field);
}

void CondoRoom::updatePlayerCount() {
    if (!playerCount_) return;
    const int count = CondoInfo::getNumPlayers(roomIndex_);
    playerCount_->setText(count == 1 ? LS("condo.room.oneplayer") : LS("condo.room.players", count));
}

void CondoRoom::onOver(bool fOver) {
    if (!mouseOver_) {
        mouseOver_ = ArtLibrary::create("Blueprint_mouseOver");
        if (roomIndex_ == 0) mouseOver_->setHeight(ArtLibrary::size("livingRoom").y);
    }
    if (fOver) {
        addChildAt(mouseOver_, 0);
    } else {
        mouseOver_->removeFromParent();
    }
}

void CondoRoom::enterRoom() {
    removeEventListener("click", {this, &CondoRoom::enterRoom});
    const auto room = CondoInfo::getRoomURL(roomIndex_);
    if (room) SystemLink::navigateTo("place/" + *room + "?owner=" + std::to_string(CondoInfo::ownerID()));
}

void CondoRoom::askToBuy() {
    const int price = CondoInfo::getRoomBuyPrice(roomIndex_);
    const Player* me = Pcache::playerMe();
    const int gems = me ? int(me->getGems()) : 0;
    if (gems < price) {
        return inform(LS("condo.buy_error.title"), LS("condo.buy_error.gems", price, gems), &home_);
    }
    // The map may come anew while he thinks about it.
    const auto answer = [buy = roomBuyCallback_, item = CondoInfo::getRoomItemID(roomIndex_)] { buy(item); };
    const auto buy = make<Dlb>(LS("condo.room.buy"), Dlb::Function(roomBuyCallback_, answer));
    make<DialogMessageBox>(
        LS("condo.room.buy_title", CondoInfo::getRoomName(roomIndex_)),
        LS("condo.room.buy_text", StringUtils::formatInteger(price)),
        DialogBase2::Dlbs{buy, DialogBase2::createDlbCancel()})
        ->showFor(home_);
}

// --- the whole ---

CondoMap::CondoMap(Condo& condo) : condo_(condo) {
    const Ref<DisplayObject> background = addChild(ArtLibrary::create("Menu_PopUp_BG"));
    background->setWidth(kWidth);
    background->setHeight(kHeight);
    const Ref<DisplayObject> blueprint = ArtLibrary::create("blueprint_BG");
    blueprint_ = addChild(make<Sprite>());
    blueprint_->addChild(blueprint);
    blueprint_->setPosition((kWidth - blueprint->width()) / 2, 34);
    TextFormat heading = Styles::textformatDialogHeadingWhite;
    heading.size = 16;
    auto title = TextHelper::buildDialogText(LS("condo.map.title"), heading);
    title->setPosition(blueprint_->x(), 7);
    addChild(title);
    auto hint = TextHelper::buildDialogText(LS("condo.map.click"), Styles::textformatDialogTextLarge);
    hint->setPosition(62, 44);
    addChild(hint);
    update();
    auto close = make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, [this] { removeFromParent(); }));
    close->setPosition(kWidth - close->width() - 4, 5);
    addChild(close);
}

void CondoMap::update() {
    for (const Ref<CondoRoom>& room : rooms_) room->removeFromParent();
    rooms_.clear();
    const std::vector<int> owned = CondoInfo::getRooms();
    for (int i = 0; i < int(std::size(kRoomPositions)); ++i) {
        const bool fOwned = std::ranges::find(owned, i) != owned.end();
        const auto& room =
            rooms_.emplace_back(make<CondoRoom>(condo_, i, fOwned, CondoRoom::Buy(this, &CondoMap::buy)));
        room->setPosition(kRoomPositions[i].x, kRoomPositions[i].y);
        blueprint_->addChild(room);
    }
}

void CondoMap::updatePlayerCounts() {
    for (const Ref<CondoRoom>& room : rooms_) room->updatePlayerCount();
}

void CondoMap::buy(int itemid) {
    if (condo_.getInfoMessageHandler()) condo_.getInfoMessageHandler()->buyCondoRoom(itemid);
}

}  // namespace zantalia
