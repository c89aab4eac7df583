#include "client/inventory/outfits/SpriteSlots.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/core/web/SystemLink.h"
#include "client/inventory/outfits/DialogSave.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TouchButtonHelper.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

// --- a tile ---

SpriteSlot::SpriteSlot(int width, int height, Content what, const Callback<void()>& onDelete)
    : content(std::move(what)) {
    constexpr int kCross = 22;
    const bool fUsed = fOccupied(content.kslot);
    DrawUtils::fillRoundRect(graphics(), 0, 0, width, height, fUsed ? Colors::VioletLight : Colors::Plum, 9);
    if (!fUsed) DrawUtils::drawRoundRect(graphics(), 1, 1, width - 2, height - 2, Colors::VioletLight, 8, 0.6, 1.5);
    setButtonMode(true);
    setName(content.name);

    Ref<DisplayObject> picture = content.dobIcon;
    if (!picture && content.kslot == Kslot::Locked) picture = ArtLibrary::create("Icon_Lock");
    if (!picture && content.kslot == Kslot::Empty) picture = ArtLibrary::movie("ui/icons.svg")->create("plus");
    if (picture) {
        addChild(picture);
        if (!fUsed) SpriteHelper::scaleToFit(*picture, 28, 28, true);
        SpriteHelper::centerUsingImageBounds(*picture, width / 2, (height - (fUsed ? kNameHeight : 0)) / 2.0);
    }
    if (!fUsed) return;
    auto name = TextHelper::buildDialogText(
        FS(content.name), TextHelper::setFormat(13, Klocalefont::BOLD, Colors::Cream), std::nullopt, 1, width - 8);
    Layr::centerX(width / 2, name, this);
    Layr::alignY(Layr::Bottom, height - 2, {name});

    auto cross = make<Sprite>();
    const int reach = std::min(44, width * 2 / 5);  // the middle belongs to the tile
    DrawUtils::fillRect(cross->graphics(), kCross - reach, 0, reach, reach, 0, 0);
    auto art = cross->addChild(ArtLibrary::create("X_Btn_Default"));
    SpriteHelper::scaleToFit(*art, kCross, kCross, true);
    SpriteHelper::centerUsingImageBounds(*art, kCross / 2, kCross / 2);
    cross->setButtonMode(true);
    cross->setName("deleteSlot");
    cross->listen("click", cross, [onDelete](Event& event) {
        event.stopPropagation();
        onDelete();
    });
    addChild(cross)->setPosition(width - kCross - 3, 3);
}

// --- the grid ---

SpriteSlots::SpriteSlots(Options options)
    : options_(std::move(options)), dxSlot_((options_.width - 5) / options_.ccolumn), dySlot_(dxSlot_ * 6 / 7) {
    for (int i = 0; i < options_.cslotAvailable + options_.cslotLocked; ++i) {
        rgspriteSlot_.push_back(makeSlot(i, {i < options_.cslotAvailable ? Kslot::Empty : Kslot::Locked}));
    }
    layoutTiles(rgspriteSlot_, 0, 0, options_.width);
}

Ref<SpriteSlot> SpriteSlots::makeSlot(int islot, SpriteSlot::Content content) {
    auto tile = make<SpriteSlot>(
        dxSlot_, dySlot_, std::move(content), Callback<void()>(this, [this, islot] { askToDelete(islot); }));
    TouchButtonHelper::addClickSound(tile.get());
    tile->setMouseChildren(true);  // its cross is a button, too
    tile->listen("click", this, [this, islot] { onTile(islot); });
    return tile;
}

void SpriteSlots::layoutTiles(const std::vector<Ref<SpriteSlot>>& tiles, int x, int y, int width) {
    Layr::List list;
    for (std::size_t i = 0; i < tiles.size(); ++i) {
        list.push_back(tiles[i]);
        if ((int(i) + 1) % options_.ccolumn != 0) list.push_back(duSpacing);
    }
    Layr::flowH(x, y, width, duSpacing, list, false, this);
}

void SpriteSlots::setSlot(int islot, SpriteSlot::Content content) {
    Ref<SpriteSlot>& place = rgspriteSlot_.at(std::size_t(islot));
    auto tile = makeSlot(islot, std::move(content));
    tile->setPosition(place->x(), place->y());
    if (place->parent() == this) addChild(tile);
    place->removeFromParent();
    place = tile;
}

bool SpriteSlots::hasSlotForName(std::string_view name) const {
    return std::ranges::any_of(rgspriteSlot_, [&](const Ref<SpriteSlot>& tile) { return tile->name() == name; });
}

std::optional<std::string> SpriteSlots::getOutfitName(int islot) const {
    if (islot < 0 || islot >= cslot()) return std::nullopt;
    return rgspriteSlot_[std::size_t(islot)]->content.name;
}

bool SpriteSlots::isDefaultImage(int islot) const {
    if (islot < 0 || islot >= cslot()) return false;
    const Ref<DisplayObject>& picture = rgspriteSlot_[std::size_t(islot)]->content.dobIcon;
    const auto* loader = dynamic_cast<const SpriteLoader*>(picture.get());
    return picture && (picture->name() == "default" || (loader && loader->fMissing()));
}

// --- what the player does ---

void SpriteSlots::onTile(int islot) {
    const SpriteSlot::Content& content = rgspriteSlot_.at(std::size_t(islot))->content;
    if (fOccupied(content.kslot)) {
        dispatchEvent(EventSlotAction(EventSlotAction::USE, islot, content.oData));
    } else if (content.kslot == Kslot::Empty) {
        saveSlot(islot);
    } else if (Plat::current().fSupportsResidencyPurchase()) {
        SystemLink::navigateTo("dialog/upsell");
    }
}

void SpriteSlots::saveSlot(int islot) {
    if (options_.canSave && !options_.canSave()) return;
    make<DialogSave>(DialogSave::Words{.text = options_.saveText(islot)},
                     DialogSave::Named(this, [this, islot](const std::string& name) { onName(islot, name); }))
        ->showModal();
}

void SpriteSlots::onName(int islot, const std::string& name) {
    if (hasSlotForName(name)) {
        inform(LS("profile.outfit.dialog_save_name_in_use.title"),
               LS("profile.outfit.dialog_save_name_in_use.message", name));
        return;
    }
    const Value data = rgspriteSlot_.at(std::size_t(islot))->content.oData;
    dispatchEvent(EventSlotAction(EventSlotAction::SAVE, islot, data, name));
}

void SpriteSlots::askToDelete(int islot) {
    auto yes = make<Dlb>(LS("dialog.button_delete"), Dlb::Function(this, [this, islot] {
                             setSlot(islot, {Kslot::Empty});
                             dispatchEvent(EventSlotAction(EventSlotAction::DELETE, islot));
                         }));
    make<DialogMessageBox>(LS("profile.outfit.dialog_delete.title"), options_.deleteText(islot),
                           DialogBase2::Dlbs{yes, DialogBase2::createDlbCancel()}, 350)
        ->showModal();
}

// --- only what is kept ---

void SpriteActiveSlots::setRankedSlot(double slotRank, int islot, SpriteSlot::Content content) {
    while (cslot() <= islot) rgspriteSlot_.push_back(makeSlot(cslot(), {}));
    setSlot(islot, std::move(content));
    std::erase_if(ranked_, [islot](const auto& one) { return one.second == islot; });
    ranked_.emplace_back(slotRank, islot);
}

void SpriteActiveSlots::layoutSlots() {
    std::ranges::sort(ranked_, std::greater());
    removeChildren();
    std::vector<Ref<SpriteSlot>> used;
    for (const auto& [rank, islot] : ranked_) {
        const Ref<SpriteSlot>& tile = rgspriteSlot_[std::size_t(islot)];
        if (fOccupied(tile->content.kslot)) used.push_back(tile);
    }
    layoutTiles(used, 2, 2, options_.width + 20);
}

void SpriteActiveSlots::purge() {
    removeChildren();
    rgspriteSlot_.clear();
    ranked_.clear();
}

}  // namespace zantalia
