#include "client/inventory/SpriteCategoryNew.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TouchButtonHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr double kTight = 5;  // between both lines

SpriteCategoryNew::SpriteCategoryNew(int width, Ref<Catg> category, bool fProfile3)
    : catg(std::move(category)), fProfile3_(fProfile3) {
    DrawUtils::fillRect(graphics(), 0, 0, width, 1, 0, 0);
    const auto text = [&](const char* key, int size, std::uint32_t color, double y) {
        auto label = TextHelper::buildDialogText(LS(key), TextHelper::setFormat(size, Klocalefont::BOLD, color));
        Layr::centerX(width / 2, label, this);
        label->setY(y);
        return label;
    };
    labelNew_ = text(catg ? "store.shop_category_new.new" : "store.shop_category_outfits.my", 24, Colors::Cream, 0);
    labelItems_ = text(catg ? "store.shop_category_new.items" : "store.shop_category_outfits.outfits", 18,
                       Colors::LilacLight, labelNew_->height() - kTight);
    setName(catg ? "NewThings" : "Outfits");
    setButtonMode(true);
    setMouseChildren(false);
    TouchButtonHelper::addClickSound(this);
    listen("click", this, [this] { dispatchEvent(EventCategorySelectionChanged(catg)); });
}

Ref<DisplayObject> SpriteCategoryNew::createBackground(bool fProfile3) {
    if (fProfile3) return ArtLibrary::create("MC_AboutMe_Box");
    auto background = ArtLibrary::create("CategoryBG");
    background->setAlpha(0.3);
    background->setBlendMode(BlendMode::Overlay);
    return background;
}

void SpriteCategoryNew::setBackground(int width, int height) {
    if (!background_) addChildAt(background_ = createBackground(fProfile3_), 0);
    background_->setWidth(width);
    background_->setHeight(height);
    Layr::centerX(width / 2, {labelNew_, labelItems_});
    const double bottom = labelNew_->height() - kTight + labelItems_->height();
    labelNew_->setY(int((height - bottom) / 2));
    labelItems_->setY(labelNew_->y() + labelNew_->height() - kTight);
}

}  // namespace zantalia
