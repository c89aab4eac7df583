#include "client/inventory/SpriteCategories.h"

#include "client/boot/Plat.h"
#include "client/ui/ButtonUtils.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kTileWidth = 125;

// Fingers need lines farther apart, on phones equally far.
static double lineHeight(const DisplayObject& link) {
    constexpr double kForFingers = 1.6, kOnPhones = 44;
    if (!Plat::current().fSupportsTouchInput()) return link.height();
    return TextHelper::isOnPhone() ? kOnPhones : link.height() * kForFingers;
}

// --- all of them ---

SpriteCategories::SpriteCategories(Catg::List rgcatgRoot, int width, bool fGenderIsBoy, Options options)
    : width_(width), options_(options) {
    const TextFormat bold = TextHelper::setFormat(13, Klocalefont::BOLD, Colors::Cream);
    for (const Ref<Catg>& root : rgcatgRoot) {
        Section& section = sections_.emplace_back();
        const bool fFirst = root == rgcatgRoot.front(), fNamed = root->label.length() > 0;
        if (rgcatgRoot.size() > 1 && fNamed && !(fFirst && options_.fHideFirstLabel)) {
            section.label = TextHelper::buildDialogText(root->label, bold);
        }
        for (const Ref<Catg>& catg : root->rgcatgChild) {
            if (catg->fForGender(fGenderIsBoy)) section.tiles.push_back(makeTile(catg, fGenderIsBoy));
            if (fFirst && options_.fOutfits && catg->fNewCategory) section.tiles.push_back(makeTile(nullptr, false));
        }
    }
    layout();
}

SpriteCategories::~SpriteCategories() = default;

Ref<Sprite> SpriteCategories::makeTile(const Ref<Catg>& catg, bool fGenderIsBoy) {
    Ref<Sprite> tile;
    if (!catg || catg->fNewCategory) {
        tile = make<SpriteCategoryNew>(kTileWidth, catg, options_.fProfile3);
    } else {
        auto icon = catg->createIcon(fGenderIsBoy);
        icon->setScale(0.5);
        tile = make<SpriteCategory>(kTileWidth, icon, catg, fGenderIsBoy, options_);
        tile->setVisible(!catg->fHideWhenEmpty);
    }
    tile->listen(EventCategorySelectionChanged::SELECTION_CHANGED, this, [this](Event& event) {
        dispatchEvent(*event.clone());
    });
    return tile;
}

bool SpriteCategories::fShown(const Ref<Sprite>& tile) const {
    const auto* main = dynamic_cast<SpriteCategory*>(tile.get());
    return tile->visible() && !(options_.fHideEmptyMainCategories && main && main->fEmpty());
}

void SpriteCategories::layout() {
    removeChildren();
    int y = 0;
    for (const Section& section : sections_) {
        std::vector<Ref<Sprite>> shown;
        std::ranges::copy_if(
            section.tiles, std::back_inserter(shown), [this](const auto& tile) { return fShown(tile); });
        if (shown.empty()) continue;
        if (section.label) {
            addChild(section.label)->setPosition(0, y);
            y += int(section.label->height());
        }
        y = layoutTiles(shown, y) + 5;
    }
}

static void setTileBackground(Sprite& tile, int width, int height) {
    if (auto* main = dynamic_cast<SpriteCategory*>(&tile)) return main->setBackground(width, height);
    static_cast<SpriteCategoryNew&>(tile).setBackground(width, height);
}

// The tiles of a row are equally high.
int SpriteCategories::layoutTiles(const std::vector<Ref<Sprite>>& tiles, int y) {
    constexpr int kBetween = 7, kBetweenRows = 11;
    Layr::List list;
    for (const Ref<Sprite>& tile : tiles) {
        if (!list.empty()) list.push_back(kBetween);
        list.push_back(tile);
    }
    Layr::flowH(0, y, width_, kBetweenRows, list, false, this);
    std::map<double, double> heights;
    for (const Ref<Sprite>& tile : tiles) heights[tile->y()] = std::max(heights[tile->y()], tile->height());
    for (const Ref<Sprite>& tile : tiles) setTileBackground(*tile, int(tile->width()), int(heights[tile->y()]));
    return int(tiles.back()->y() + tiles.back()->height());
}

void SpriteCategories::updateItemCounts(const ItemsBySubtype& items, bool fMale) {
    for (const Section& section : sections_) {
        for (const Ref<Sprite>& tile : section.tiles) {
            if (auto* main = dynamic_cast<SpriteCategory*>(tile.get())) main->updateItemCounts(items, fMale);
        }
    }
    layout();
}

// --- one of them ---

static constexpr double kBesideTexts = 6;

SpriteCategory::SpriteCategory(int widthMin, const Ref<DisplayObject>& dobIcon, Ref<Catg> catg, bool fGenderIsBoy,
                               const SpriteCategories::Options& options)
    : catg_(std::move(catg)), options_(options) {
    SpriteHelper::centerUsingImageBounds(*addChild(dobIcon), 20, 18);
    makeTitle(!catg_->fComingSoon);
    double bottom = title_->y() + lineHeight(*title_) + 3;
    for (const Ref<Catg>& child : catg_->getFilteredChildren(fGenderIsBoy)) {
        if (child->fHiddenButStillActive) continue;
        auto& link = links_[child.get()] = addChild(makeLink(child, 0, !child->fComingSoon));
        link->setPosition(16, bottom);
        bottom += lineHeight(*link);
    }
    DrawUtils::fillRect(
        graphics(), 0, 0, std::max<double>(widthMin, localBounds().right() + kBesideTexts), bottom + 5, 0, 0);
}

static Ref<DisplayObject> linkTo(EventDispatcher* tile, const Ref<Catg>& catg, const FString& text,
                                 const TextFormat& format, std::uint32_t color) {
    TextFormat over = format;
    over.underline = true;
    const auto choose = [tile, catg](MouseEvent&) { tile->dispatchEvent(EventCategorySelectionChanged(catg)); };
    auto link =
        ButtonUtils::buildHyperlink(text, TouchButtonHelper::Function(tile, choose), format, over, color, color);
    link->setName(std::string(catg->xmlCategory->label));
    return link;
}

static FString counted(const Catg& catg, int count) {
    return count > 0 ? FS(catg.label.toString() + " (" + std::to_string(count) + ")") : catg.label;
}

void SpriteCategory::makeTitle(bool fActive) {
    if (title_) title_->removeFromParent();
    const std::uint32_t color = fActive ? options_.colorActive : options_.colorInactive;
    // A category without lines below says itself how much it holds.
    const FString text = links_.empty() ? counted(*catg_, citemTotal_) : catg_->label;
    title_ = addChild(linkTo(this, catg_, text, TextHelper::setFormat(15, Klocalefont::BOLD, color), color));
    title_->setPosition(30, 8);
    title_->setAlpha(fActive ? options_.alphaActive : options_.alphaInactive);
}

Ref<DisplayObject> SpriteCategory::makeLink(const Ref<Catg>& catg, int count, bool fActive) {
    constexpr std::uint32_t kLimited = Colors::Gold;
    TextFormat format = Styles::textformatHyperlink;
    format.size = std::min(TextHelper::legible(14), options_.largestLink);
    const std::uint32_t color =
        catg->fLimitedItems ? kLimited
        : fActive           ? options_.colorActive
                            : options_.colorInactive;
    auto link = linkTo(this, catg, counted(*catg, count), format, color);
    link->setAlpha(catg->fLimitedItems || fActive ? options_.alphaActive : options_.alphaInactive);
    return link;
}

void SpriteCategory::setBackground(int width, int height) {
    if (!background_) addChildAt(background_ = SpriteCategoryNew::createBackground(options_.fProfile3), 0);
    if (width >= 0) background_->setWidth(width);
    if (height >= 0) background_->setHeight(height);
}

void SpriteCategory::updateItemCounts(const ItemsBySubtype& items, bool fMale) {
    citemTotal_ = 0;
    for (const Ref<Catg>& child : catg_->getFilteredChildren(fMale)) {
        const auto found = items.find(child->dbSubtype);
        const int count = found == items.end() ? 0 : int(found->second.size());
        citemTotal_ += count;
        const auto link = links_.find(child.get());
        if (link == links_.end()) continue;
        auto fresh = makeLink(child, count, count > 0);
        fresh->setPosition(link->second->x(), link->second->y());
        link->second->removeFromParent();
        link->second = addChild(fresh);
        // What a finger hits between two lines is the one that leads somewhere.
        if (Plat::current().fSupportsTouchInput()) fresh->setTouchable(count > 0);
    }
    makeTitle(!fEmpty());
    if (catg_->fHideWhenEmpty) setVisible(!fEmpty());
    double right = title_->x() + title_->width();
    for (const auto& [catg, link] : links_) right = std::max(right, link->x() + link->width());
    DrawUtils::fillRect(graphics(), 0, 0, right + kBesideTexts, 1, 0, 0);  // the layout that follows goes by it
}

}  // namespace zantalia
