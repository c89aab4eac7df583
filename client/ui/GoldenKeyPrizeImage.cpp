#include <stdexcept>

#include "client/assets/ArtLibrary.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/localization/LString.h"
#include "client/model/GoldenKeyPrize.h"
#include "client/ui/Colors.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/prizePicture.h"
#include "runtime/TextField.h"

namespace zantalia {

using runtime::Filter;
using runtime::make;
using runtime::Sprite;
using runtime::TextField;

static constexpr double kWidth = 300, kNameTop = 260, kMiddle = 150;

Ref<Sprite> prizePicture(const std::string& url, int size, const runtime::Callback<void()>& onLoaded) {
    auto holder = make<Sprite>();
    SpriteLoader::Options options;
    options.dobDefault = make<Sprite>();
    options.onLoaded = {holder, [onLoaded](SADLoader&) { onLoaded(); }};
    holder->addChild(make<SpriteLoader>(size, size, url, options));
    return holder;
}

static void addName(Sprite& image, const std::string& name, std::uint32_t color) {
    auto field = image.addChild(make<TextField>());
    field->setDefaultTextFormat(
        {.font = Klocalefont::BOLD, .size = 36, .color = color, .align = runtime::TextAlign::Center});
    field->setMultiline(true);
    field->setWordWrap(true);
    field->setWidth(kWidth);
    field->setAutoSize(TextField::AutoSize::Center);
    field->setText(name);
    field->setPosition(0, kNameTop);
    image.graphics().beginFill(0, 0);  // as large as the area, whatever is in it
    image.graphics().drawRect(0, 0, kWidth, kNameTop + field->height());
}

struct PrizeLook {
    int type;
    const char *art, *words;
};
static constexpr PrizeLook kPrizeLooks[] = {
    {GoldenKeyPrize::kTypeGems, "Gem", "prize.gems"},
    {GoldenKeyPrize::kTypeCoins, "Coin_Med", "prize.coins"},
    {GoldenKeyPrize::kTypeVesk, "Icon_VeskBubble", "prize.vesk"},
    {GoldenKeyPrize::kTypeExperience, "Filled_Star", "prize.experience"}};

static void addIcon(Sprite& image, const char* art) {
    auto icon = image.addChild(ArtLibrary::create(art));
    icon->setScale(std::max(180 / icon->width(), 150 / icon->height()));
    const runtime::Rect drawn = icon->bounds(&image);
    icon->setPosition(icon->x() + kMiddle - drawn.center().x, icon->y() + kMiddle - drawn.center().y);
}

Ref<Sprite> GoldenKeyPrize::getImage(std::uint32_t color, const Ready& onReady) const {
    auto image = make<Sprite>();
    if (prize_.type == kTypeItem) {
        constexpr int kSize = 200, kGlowing[] = {2034803, 2034804};
        addName(*image, item_ ? item_->getName() : LS("prize.mystery").toString(), color);
        if (!item_) return onReady(image), image;
        auto picture = image->addChild(prizePicture(
            item_->getInventoryImageURL(), kSize,
            {image, [onReady, image = image.get()] { onReady(Ref<Sprite>(image)); }}));
        picture->setPosition(kMiddle - kSize / 2.0, kMiddle - kSize / 2.0);
        if (std::ranges::find(kGlowing, prize_.itemid) != std::end(kGlowing)) {
            FilterHelper::setFiltersFor(picture.get(), {Filter::glow(Colors::White, 1, 5, 5, 5)});
        }
        return image;
    }
    const auto look = std::ranges::find(kPrizeLooks, prize_.type, &PrizeLook::type);
    if (look == std::end(kPrizeLooks)) throw std::logic_error("invalid prize type " + std::to_string(prize_.type));
    addIcon(*image, look->art);
    addName(*image, LS(look->words, prize_.count).toString(), color);
    onReady(image);
    return image;
}

}  // namespace zantalia
