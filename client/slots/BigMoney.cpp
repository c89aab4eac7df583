#include "client/slots/BigMoney.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/StringUtils.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

BigMoney::BigMoney(double dxMost, double size) : most_(dxMost), size_(size) {
    setTouchable(false);
    row_ = addChild(make<Sprite>());
    auto holder = row_->addChild(make<Sprite>());
    holder->addChild(ArtLibrary::create("Coin_Big"));
    holder->setScale(size * 0.9 / holder->height());
    icon_ = holder;
    text_ = TextHelper::buildDialogText(FS("0"), TextHelper::setFormat(size, "FFF_LT65Bold", Colors::White));
    text_->setFilters({Filter::glow(0xDCB318, 1, 5, 5, 100, 3)});
    row_->addChild(text_);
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
