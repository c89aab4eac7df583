#pragma once
#include "client/inventory/SpriteInventory2.h"
#include "client/profile/SpriteProfileContent.h"

namespace zantalia {

class Profile;
class SpriteOutfits;

// One's own things as a page of the profile. The figure beside them wears what is tried on, and keeps it when the
// player goes on.
class SpriteInventoryWrapper : public SpriteProfileContent {
public:
    explicit SpriteInventoryWrapper(Profile& profile);
    ~SpriteInventoryWrapper() override;
    const Ref<SpriteInventory2>& actual() const { return actual_; }  // none after term()

    void visit(const Ref<Npath>& npath, const Npath* from) override;
    Ref<Npath> crumbs(const Ref<Npath>& npath) override;
    void term() override;
    void keepClothes();                          // that he has changed
    void updateClothes(const Item::List& worn);  // as the server has them now
    std::vector<Ref<runtime::DisplayObject>> beside() override;

    bool fResizeable() const override { return false; }
    double getScaleFactor() const override { return 1; }
    std::vector<TabItem> getTabMap() override { return {{runtime::make<runtime::Sprite>(), 180}}; }
    bool fUsesAvatar() const override { return true; }
    AvatarStyle getAvatarStyle() override;
    bool fUsesSubNav() const override { return true; }
    bool fAutoSubNav() const override { return true; }
    void handleSubNavClick(EventSubnavClick& event) override;
    void postSync() override;

private:
    void addOutfits(Profile& profile, const Ref<ClothingManager>& clothes);
    void updateWearing();

    Ref<SpriteInventory2> actual_;
    Ref<SpriteOutfits> outfits_;  // none where nobody dresses
    bool fGoToNew_ = false;
};

}  // namespace zantalia
