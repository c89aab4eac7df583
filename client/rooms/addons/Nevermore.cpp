#include "client/rooms/addons/Nevermore.h"

#include "client/boot/ComponentFactory.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/model/GoldenKey.h"
#include "client/model/shopHours.h"
#include "client/rooms/addons/ShopDoor.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldCharacter.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Clock;
using runtime::make;
using runtime::Rect;
using runtime::Sprite;

static constexpr int kBetweenSales = (7 * 24 - SystemInfo::kHoursOfSale) * 60;  // minutes

Nevermore::Nevermore() = default;
Nevermore::~Nevermore() = default;

void Nevermore::onStart() { outlet_ = make<ShopDoor>(world().getRoomXML().child("Outlet")["url"]); }

void Nevermore::onMyEntry() {
    if (std::exchange(fEntered_, true)) return;
    CacheSystemInfo::ensureSystemInfo({this, &Nevermore::onFirstInfo});
}

void Nevermore::onMyExit() { outlet_->close(); }

void Nevermore::onFirstInfo(ParamsEnsureSystemInfo* answer) {
    onSaleDay(answer);
    if (!answer || !answer->systeminfo) return;
    fClaims_ = GoldenKey::getInstance().canClaimPrize(answer->systeminfo->dateLastServerUpdate);
}

// --- the hatch ---

void Nevermore::onSaleDay(ParamsEnsureSystemInfo* answer) {
    if (!answer || !answer->systeminfo) return;
    saleStart_ = answer->systeminfo->tickSaleDayStart;
    saleEnd_ = answer->systeminfo->tickSaleDayEnd;
}

void Nevermore::onAction(const std::string& target) {
    if (target != "outlet") return;  // seats and doors raise actions, too
    if (saleStart_) return openOutlet();
    CacheSystemInfo::ensureSystemInfo({this, [this](ParamsEnsureSystemInfo* answer) {
                                           onSaleDay(answer);
                                           if (saleStart_ && isHere()) openOutlet();
                                       }});
}

void Nevermore::openOutlet() {
    const double now = Clock::now();
    if (now < *saleStart_) return sayWhen((*saleStart_ - now) / kMinutes);
    if (now > saleEnd_) return sayWhen(kBetweenSales - (now - saleEnd_) / kMinutes);
    outlet_->open();
}

void Nevermore::sayWhen(double minutes) {
    const RoomObject* hatch = world().getItemInRoom("outlet");
    const auto bubble = make<ChatBubble>(0, &Kbubbletail::Bottom, 15, -15);
    bubble->show(shopHours(LS("nevermore.mart"), minutes).toString());
    const Rect place = hatch ? hatch->bounds(this) : Rect{-700, 300, 0, 0};
    showOver(*this, bubble, {place.center().x, place.y}, ChatBubble::readableScale());
}

// --- who knows the keys ---

// She also goes down to the cellars, and comes up again.
void Nevermore::onEntry(int userid) {
    const Ref<WorldCharacter> npc = userid == GoldenKeyValues::kMistress ? world().getCharacter(userid) : nullptr;
    if (npc) npc->addEventListener("click", {this, &Nevermore::onClickNpc}, false, 100);  // before her card
}

void Nevermore::onClickNpc(runtime::Event& event) {
    if (GoldenKey::getInstance().isPickedUp() && !(prizes_ && prizes_->parent())) {
        GoldenKey::getInstance().getPrizeItems({this, &Nevermore::showPrizes});
        event.stopImmediatePropagation();
    }
    if (!fClaims_) return;
    event.stopImmediatePropagation();
    const std::optional<Rect> npc = world().getCharacterBounds(GoldenKeyValues::kMistress, this);
    if (!bubble_) bubble_ = make<AddOnBubble>();
    if (npc) bubble_->say(*this, LS("nevermore.npc.chat1"), {npc->center().x, npc->y});
}

void Nevermore::showPrizes() {
    if (!isHere()) return;
    if (prizes_) return void(addChild(prizes_));
    constexpr double kTop = 25, kScale = 0.3, kGap = 25, kMargin = 20, kLargest = 1.5;
    prizes_ = addChild(make<Sprite>());
    prizes_->setScale(std::min(TextHelper::legible(14) / 14, kLargest));
    prizes_->addChild(TextHelper::buildDialogText(
        LS("nevermore.prizes"), runtime::TextFormat{.font = Klocalefont::BOLD, .size = 14, .color = Colors::Cream}));
    double end = 10;
    for (const Ref<GoldenKeyPrize>& prize : GoldenKey::getInstance().getPrizes()) {
        auto picture = prizes_->addChild(prize->getImage(Colors::White, {this, [this] { drawPrizes(20); }}));
        picture->setScale(kScale);
        picture->setPosition(end, kTop);
        end += picture->width() + kGap;
    }
    const auto leave = [this] { prizes_->removeFromParent(); };
    prizes_->listen("escape", this, leave);
    auto close = prizes_->addChild(make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, leave)));
    close->setPosition(end - 40, 0);
    drawPrizes(30);
    const Rect npc = world().getCharacterBounds(GoldenKeyValues::kMistress, this).value_or(Rect{380, 260, 0, 0});
    const double left = SpriteStage2d::mapCoordToLocal(this, {0, 0}).x + kMargin,
                 right = SpriteStage2d::mapCoordToLocal(this, {SpriteStage2d::designWidth, 0}).x - kMargin;
    const double x = std::min(npc.center().x - prizes_->width() / 2, right - prizes_->width());
    prizes_->setPosition(std::max(x, left), std::max(npc.y - prizes_->height() - 80, 60.0));
}

void Nevermore::drawPrizes(double margin) {
    if (!prizes_) return;
    prizes_->graphics().clear();
    const double scale = prizes_->scaleX();
    const double width = prizes_->width() / scale + 20, height = prizes_->height() / scale + margin;
    DrawUtils::fillRoundRect(prizes_->graphics(), -10, -10, width, height, Colors::PlumDeep, 12);
}

static const Components::Entry<Nevermore> kNevermoreModule("nevermore");

}  // namespace zantalia
