#include "client/profile/SpriteNpath.h"

#include "client/core/localization/Klocalefont.h"
#include "client/core/time/Delayer.h"
#include "client/profile/ProfileDisplay.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TouchButtonHelper.h"
#include "runtime/Chance.h"

namespace zantalia {

using namespace runtime;

static constexpr int kTileWidth = 150, kTileHeight = 100, kBoxHeight = 125, kIconSize = 70, kSmallIconSize = 60,
                     kGap = 15;

// An icon that grows and rocks under the pointer, and its name.
class SpriteNpath::Tile : public Sprite {
public:
    Tile(Npe& npe, bool fLargeIcons) {
        setButtonMode(true);
        setMouseChildren(false);
        DrawUtils::fillRect(graphics(), 0, 0, kTileWidth, kTileHeight, 0, 0);
        auto box = addChild(Asset::createObjectBox(kTileWidth, kBoxHeight));
        boxZoom_ = make<TweenerZoom>(box, Ref<DisplayObject>(this), 1.1);
        const bool fTwoLines = npe.secondaryLabel.has_value();
        const int iconSize = fTwoLines ? kSmallIconSize : kIconSize;
        if (Ref<DisplayObject> icon = npe.iconCreate(fLargeIcons)) {
            SpriteHelper::scaleToFit(*icon, iconSize, iconSize, true);
            rocking_ = addChild(make<Sprite>());
            rocking_->setPosition(kTileWidth / 2, kGap + iconSize / 2);
            rocking_->addChild(icon);
            SpriteHelper::centerUsingImageBounds(*icon, 0, 0);
            iconZoom_ = make<TweenerZoom>(icon, Ref<DisplayObject>(this), 1.3);
            listen("rollOver", this, [this] { rock(); });
            listen("rollOut", this, [this] { rest(); });
        }
        constexpr double kLine = 1.25;  // a letter's size
        const double twoLines = kLine * (TextHelper::legible(16) + TextHelper::legible(10));
        const double top = fTwoLines ? std::min(79.0, kBoxHeight - 8 - twoLines) : 100;
        const double bottom = addLabel(npe.label, Klocalefont::BOLD, fTwoLines ? 16 : 14, top);
        if (fTwoLines) addLabel(npe.secondaryLabel, Klocalefont::NORMAL, 10, bottom);
    }

private:
    double addLabel(const std::optional<FString>& text, const char* font, double size, double top) {
        if (!text) return top;
        auto label = TextHelper::buildDialogText(
            *text, TextHelper::setFormat(size, font, ProfileDisplay::getTextColor()), std::nullopt,
            ProfileDisplay::getTextOpacity());
        label->setPosition((kTileWidth - label->width()) / 2, top);
        addChild(label);
        return top + label->height();
    }

    void rock() {
        const double angle = rocking_->rotation() == 0 ? 2 + 2 * Chance::part() : 0;
        tween_ = make<ValueTween>(
            ValueTween::Function(this, [this](double value) { rocking_->setRotation(value); }),
            ValueTween::Function(this,
                                 [this](double value) {
                                     rocking_->setRotation(value);
                                     Delayer::nextFrame({this, [this] {
                                                             if (tween_) rock();
                                                         }});
                                 }),
            rocking_->rotation(), angle, 500 + 499 * Chance::part());
    }
    void rest() {
        if (auto tween = std::exchange(tween_, nullptr)) tween->stop();
        rocking_->setRotation(0);
    }

    Ref<TweenerZoom> boxZoom_, iconZoom_;
    Ref<Sprite> rocking_;
    Ref<ValueTween> tween_;
};

SpriteNpath::SpriteNpath(Ref<Npath> npath, int width, int height, bool fLargeIcons)
    : npath_(std::move(npath)), width_(width), fLargeIcons_(fLargeIcons) {
    DrawUtils::fillRect(graphics(), 0, 0, width, height, 0, 0);
    refreshNpath();
}

void SpriteNpath::refreshNpath() {
    for (const Ref<Tile>& tile : tiles_) tile->removeFromParent();
    tiles_.clear();
    for (const Ref<Npe>& npe : npath_->npeTail()->rgnpeChildren) {
        auto tile = addChild(make<Tile>(*npe, fLargeIcons_));
        tiles_.push_back(tile);
        TouchButtonHelper::addClickSound(tile.get());
        tile->listen("click", this, [this, npe] {
            auto path = npath_->clone();
            path->add(npe);
            dispatchEvent(EventNpathNav(path));
        });
    }
    const int perRow = std::max(1, (width_ + kGap) / (kTileWidth + kGap));
    for (int i = 0; i < int(tiles_.size()); ++i) {
        const int row = i / perRow, inRow = std::min(perRow, int(tiles_.size()) - row * perRow);
        const int left = (width_ - inRow * (kTileWidth + kGap) + kGap) / 2;
        tiles_[std::size_t(i)]->setPosition(left + i % perRow * (kTileWidth + kGap), kGap + row * (kBoxHeight + kGap));
    }
}

}  // namespace zantalia
