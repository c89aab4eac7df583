#pragma once
#include "client/model/CacheInventory.h"
#include "client/profile/SpriteProfileContent.h"
#include "client/profile/appearance/AppearanceColors.h"
#include "client/profile/appearance/FeaturePane.h"

namespace zantalia {

class ClothingManager;
class Popover;
class Profile;

// The player's own face, hair, colours and proportions. Each choice shows at once on the figure beside it; the server
// hears of all when he goes elsewhere.
class AppearancePage : public SpriteProfileContent {
public:
    explicit AppearancePage(Profile& profile);

    void addItems(const Item::List& features);    // that the server offers
    void updateFeatures(const Item::List& worn);  // as the server has him now
    bool isUpdateNeeded() const { return fUpdateNeeded_; }
    void applyUpdates();
    void onGenderChanged() { fGenderAsked_ = false; }
    void showGenderButton();  // to beginners only

    void visit(const Ref<Npath>& npath, const Npath* from) override;
    bool fResizeable() const override { return false; }
    bool fUsesAvatar() const override { return true; }
    AvatarStyle getAvatarStyle() override;

private:
    struct ColorPick {
        const char *title, *candy, *candyName;  // what is worn there hides the colour
        void (*set)(Person& person, std::uint32_t color);
        std::uint32_t (*get)(const Person& person);
        Ref<SpriteButtonSwatch> swatch = {};
    };
    struct FeaturePick {
        const char *title, *location;
        Ref<SpriteButtonSwatch> swatch = {};
    };

    void build();
    Ref<SpriteButtonSwatch> makeSwatch(const Ref<SpriteGridSelect>& choices);
    void buildSwatches();
    void buildPanes();
    void buildButtons();
    void open(SpriteButtonSwatch& swatch);
    void refresh();
    void lookForOwn();
    bool fits(const Item& item) const;
    Item::List at(const std::string& location) const;
    void choose(const Ref<Item>& item);
    void wear(const Ref<Item>& item);
    void completeFace();
    void wearShapeAgain();
    void onColor(ColorPick& pick);
    void onFeature(FeaturePick& pick);
    void askForCandy(const ColorPick& pick);
    void changed();
    void askForGender();
    void onOwnForGender(ParamsInventory& own);
    void changeGender();
    void onLost(const std::string& connectionType);
    Person& person() const;
    ClothingManager& clothes() const;

    Profile& profile_;
    Ref<AppearanceColors> colors_;
    std::vector<ColorPick> colorPicks_;
    std::vector<FeaturePick> featurePicks_;
    Item::List features_;
    const Ref<CacheInventory> cache_ = runtime::make<CacheInventory>();
    Ref<ItemList> own_ = runtime::make<ItemList>();  // all his things
    std::map<std::string, Ref<Item>> chosen_;        // by location, since he was last saved
    Item::List candies_;                             // that he has taken off here
    Ref<runtime::Sprite> content_, popup_, gender_;
    Ref<Popover> open_;
    Ref<SliderPane> body_, eyes_;
    Ref<SpriteButtonText> zoomButton_, genderButton_;
    bool fZoomed_ = true, fUpdateNeeded_ = false, fGenderAsked_ = false;
};

}  // namespace zantalia
