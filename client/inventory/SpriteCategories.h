#pragma once
#include <map>

#include "client/inventory/SpriteCategoryNew.h"
#include "client/ui/Colors.h"

namespace zantalia {

class SpriteCategory;
using ItemsBySubtype = std::map<std::string, Item::List, std::less<>>;

// The categories of one or more trees as tiles, each with links to its parts and how many things are there. Raises
// EventCategorySelectionChanged.
class SpriteCategories : public runtime::Sprite {
public:
    struct Options {
        std::uint32_t colorActive = Colors::Cream;  // of links with items
        double alphaActive = 1;
        std::uint32_t colorInactive = Colors::Cream;
        double alphaInactive = 0.6;
        bool fHideFirstLabel = false;
        bool fHideEmptyMainCategories = false;
        bool fProfile3 = false;   // tiles as in the profile
        bool fOutfits = false;    // a tile of its own, which chooses no category
        double largestLink = 15;  // letters on phones, as tiles lie side by side
    };
    SpriteCategories(Catg::List rgcatgRoot, int width, bool fGenderIsBoy, Options options);
    ~SpriteCategories() override;

    void updateItemCounts(const ItemsBySubtype& items, bool fMale);

private:
    struct Section {
        Ref<runtime::DisplayObject> label;  // or none
        std::vector<Ref<runtime::Sprite>> tiles;
    };
    Ref<runtime::Sprite> makeTile(const Ref<Catg>& catg, bool fGenderIsBoy);
    bool fShown(const Ref<runtime::Sprite>& tile) const;
    void layout();
    int layoutTiles(const std::vector<Ref<runtime::Sprite>>& tiles, int y);

    const int width_;
    const Options options_;
    std::vector<Section> sections_;
};

// One main category: its icon, its name, and a link for each of its parts.
class SpriteCategory : public runtime::Sprite {
public:
    SpriteCategory(int widthMin, const Ref<runtime::DisplayObject>& dobIcon, Ref<Catg> catg, bool fGenderIsBoy,
                   const SpriteCategories::Options& options);

    bool fEmpty() const { return citemTotal_ == 0; }
    void setBackground(int width, int height);  // -1 keeps a side
    void updateItemCounts(const ItemsBySubtype& items, bool fMale);

private:
    Ref<runtime::DisplayObject> makeLink(const Ref<Catg>& catg, int count, bool fActive);
    void makeTitle(bool fActive);

    const Ref<Catg> catg_;
    const SpriteCategories::Options options_;
    int citemTotal_ = 0;
    Ref<runtime::DisplayObject> background_, title_;
    std::map<const Catg*, Ref<runtime::DisplayObject>> links_;
};

}  // namespace zantalia
