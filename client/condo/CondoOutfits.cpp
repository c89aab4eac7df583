#include "client/condo/CondoOutfits.h"

#include "client/avatar/SavedOutfit.h"
#include "client/condo/Condo.h"
#include "client/condo/CondoInfo.h"
#include "client/inventory/SpriteCondoInventory.h"
#include "client/inventory/outfits/SpriteOutfitSlots.h"
#include "client/model/Player.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr int kSlotsY = 34;
static constexpr int kClearWidth = 120, kClearRow = 30;

// The drawer learns that homes have arrangements.
[[maybe_unused]] static const bool kArrangementsEntered = [] {
    SpriteCondoInventory::arrangements = [](Condo& condo, int width, int height) -> Ref<DisplayObject> {
        return make<CondoOutfits>(condo, width, height);
    };
    return true;
}();

class CondoOutfitter : public Outfitter {
public:
    explicit CondoOutfitter(Condo& condo) : condo_(&condo) {}
    bool isOutfitEmpty() const override { return !condo_ || condo_->isOutfitEmpty(); }
    void wearOutfit(const std::vector<OutfitEntry>& items) override {
        if (condo_) condo_->wearOutfit(items);
    }
    void tellServer(const Callback<void()>& onTold) override {
        if (condo_) condo_->updateFurniture();
        onTold();
    }

private:
    const Weak<Condo> condo_;
};

// Flowers don't survive it when a garden is cleared.
static void askToClear(const Weak<Condo>& home) {
    if (!home) return;
    const char* text = CondoInfo::isGarden() ? "condo.cleargarden" : "profile.outfit.dialog_wear_confirm_condo.message";
    ask(LS("condo.clear"), LS(text), {home.get(), [home] { home->removeAll(); }}, home.get());
}

CondoOutfits::CondoOutfits(Condo& condo, int width, int height) {
    height -= kSlotsY;
    const Ref<Player> owner(CondoInfo::getOwner());
    const int open =
        owner->isCrew() ? kMostArrangements : std::min(owner->getNumFurnitureSetSlots(), kMostArrangements);
    auto title = TextHelper::buildDialogText(LS("condo.arrangements"), Styles::textformatDialogHeadingWhite);
    title->setPosition((width - title->width()) / 2, 6);
    addChild(title);
    auto slots = addChild(make<SpriteOutfitSlots>(SpriteOutfitSlots::Options{
        .width = width,
        .height = height,
        .cslotAvailable = open,
        .cslotLocked = kMostArrangements - open,
        .koutfit = Koutfit::Condo,
        .player = owner,
        .outfitter = make<CondoOutfitter>(condo)}));
    slots->setPosition(0, kSlotsY);
    auto clear = make<SpriteButtonText>(
        Kbutton::SmallLowerCase(), LS("condo.removefurniture"),
        Btncontrol::Function(this, [home = Weak<Condo>(&condo)] { askToClear(home); }), kClearWidth);
    clear->setPosition((width - kClearWidth) / 2, kSlotsY + height + 4);
    addChild(clear);
    auto question = make<SpriteButton>(Kbutton::Question(), Btncontrol::Function(this, [this] { help(); }));
    question->setPosition(width - question->width(), 4);
    addChild(question);
    DrawUtils::drawRoundRect(graphics(), -2, kSlotsY - 2, width + 4, height, Colors::White, 10, 0.2);
    DrawUtils::drawRoundRect(graphics(), -2, kSlotsY + height + 2, width + 4, kClearRow, Colors::White, 10, 0.2);
}

void CondoOutfits::help() {
    constexpr int kBelow = 100;
    constexpr char kName[] = "arrangementsHelp";
    if (parent()->childByName(kName)) return;
    auto box = make<DialogMessageBox>(LS("condo.helptitle"), LS("condo.help.arrangements"));
    box->setName(kName);
    box->show(parent(), int(x()), int(y()) + kBelow);
}

}  // namespace zantalia
