#include "client/slots/BigMoney.h"

#include "client/assets/ArtLibrary.h"
#include "client/catalog/Tourney.h"
#include "client/core/text/StringUtils.h"
#include "client/slots/SlotMachine.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

Ref<DisplayObject> makeWinIcon(double height) {
    const bool fTourney = &TourneyMan::inst().tourneyPlaying() != &Tourney::None();
    const char* art =
        fTourney                  ? "Icon_Score"
        : !ISlotHost::usesCoins() ? "ic_chips"
        : height > 30             ? "Coin_Big"
                                  : "Coin_Med";
    auto holder = make<Sprite>();
    holder->addChild(ArtLibrary::create(art));
    holder->setScale(height / holder->height());
    return holder;
}

static Ref<LocaleTextField> wordsOf(const FString& text, double size) {
    auto field = TextHelper::buildDialogText(text, TextHelper::setFormat(size, Klocalefont::BOLD, Colors::White));
    field->setFilters({Filter::glow(0xDCB318, 1, 5, 5, 100, 3)});
    return field;
}

BigMoney::BigMoney(double dxMost, double size) : most_(dxMost), size_(size) {
    setTouchable(false);
    // Large letters with an edge of gold, over whatever the machine shows.
    for (const Meant what : {Meant::Pale, Meant::Outside}) setMeant(*this, what);
    row_ = addChild(make<Sprite>());
    icon_ = row_->addChild(makeWinIcon(size * 0.9));
    text_ = row_->addChild(wordsOf(FS("0"), size));
}

void BigMoney::setHeading(const FString& text) {
    if (heading_) heading_->removeFromParent();
    heading_ = addChild(wordsOf(text, size_ * 0.7));
    heading_->setPosition(-heading_->width() / 2, -row_->height() / 2 - heading_->height());
}

void BigMoney::setAmount(double amount) {
    text_->setText(FS(StringUtils::formatInteger(amount)));
    row_->setScale(1);
    const Rect icon = icon_->bounds(row_.get());
    icon_->setPosition(icon_->x() - icon.x, icon_->y() - icon.y - icon.height / 2);
    text_->setPosition(icon.width + size_ / 10, -text_->height() / 2);
    const double width = text_->x() + text_->width();
    row_->setScale(std::min(1.0, (most_ - 60) / width));
    row_->setX(-width * row_->scaleX() / 2);
}

}  // namespace zantalia
