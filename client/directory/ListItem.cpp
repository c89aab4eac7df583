#include "client/directory/ListItem.h"

#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

// How many he has beaten, and whether he is here.
class InfoDisplay : public Sprite {
public:
    explicit InfoDisplay(const DirectoryEntry& entry) {
        constexpr double kRadius = 4, kWidth = ListItem::WIDTH;
        auto label = addChild(TextHelper::buildDialogText(
            LS("directory.won", entry.number), TextHelper::setFormat(11, Klocalefont::BOLD, Colors::GoldLight)));
        const double dot = entry.online ? 2 * kRadius + 4 : 0;
        TextHelper::scaleToSize(*label, kWidth - dot - 8);
        label->setX((kWidth - label->width() + dot) / 2);
        if (entry.online) {
            DrawUtils::fillCircle(graphics(), label->x() - kRadius - 3, label->height() / 2, kRadius, Colors::Leaf);
        }
    }
};

ListItem::ListItem(const DirectoryEntry& entry) : background_(addChild(make<Sprite>())) {
    constexpr int kMostLetters = 55;
    constexpr double kNameY = HEIGHT - 62, kWordsY = HEIGHT - 39, kWordsHeight = 35, kLeastScale = 0.7;
    const bool fPhone = TextHelper::isOnPhone();
    setName("player." + std::to_string(entry.dpIndex + 1));
    setButtonMode(true);
    setMouseChildren(false);
    darken(0.7);
    listen("rollOver", this, [this] { darken(0.9); });
    listen("rollOut", this, [this] { darken(0.7); });
    addBody(entry.imageUrl);

    const auto text = [&](const FString& words, const TextFormat& format, double y) {
        auto field = addChild(TextHelper::buildCenteredLabel(format, words, WIDTH - 10));
        field->setPosition(5, y);
        return field;
    };
    text(std::to_string(entry.dpIndex + 1), TextHelper::setFormat(24, Klocalefont::BOLD, Colors::Cream), 6)
        ->setAlpha(0.5);
    auto name = TextHelper::buildDialogText(entry.name, TextHelper::setFormat(14, Klocalefont::BOLD, Colors::White));
    TextHelper::scaleToSize(*name, WIDTH - 10);
    addChild(name)->setPosition((WIDTH - name->width()) / 2, fPhone ? kNameY + 18 : kNameY);
    setClipRect(Rect{0, 0, WIDTH, HEIGHT + 30});
    addChild(make<InfoDisplay>(entry))->setY(HEIGHT + 4);
    if (fPhone) return;  // his words would be too small to read

    auto about = text(entry.description, TextHelper::setFormat(10, Klocalefont::NORMAL, Colors::White), kWordsY);
    if (about->length() > kMostLetters) about->setText(about->text(0, kMostLetters) + "...");
    if (about->height() > kWordsHeight) {
        about->setScale(std::max(kWordsHeight / about->height(), kLeastScale));
        about->setX((WIDTH - about->width()) / 2);
    }
}

void ListItem::darken(double alpha) {
    background_->graphics().clear();
    Graphics& g = background_->graphics();
    DrawUtils::fillRoundRect(g, 0, 0, WIDTH, HEIGHT, Colors::PlumDeep, 10, alpha);
    DrawUtils::fillRoundRect(g, 0, HEIGHT + 2, WIDTH, 20, Colors::Ink, 8, alpha);
}

// It stands on its feet, whatever it wears on its head.
void ListItem::addBody(const std::string& url) {
    constexpr double kTop = 44;
    SpriteLoader::Options options;
    options.onLoaded = {
        this, [](SADLoader& loader) {
            const double scale = std::min((WIDTH - 8) / loader.width(), (FEET_Y - kTop) / loader.height());
            loader.setScale(loader.scaleX() * std::min(scale, 1.1));
            loader.setPosition((WIDTH - loader.width()) / 2, FEET_Y - loader.height());
        }};
    options.fScaleToFit = options.fCenter = false;
    addChild(make<SpriteLoader>(WIDTH, FEET_Y, url, options));
}

}  // namespace zantalia
