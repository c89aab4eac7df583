#pragma once
#include <vector>

#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

class Condo;

// One room on the map of a home.
class CondoRoom : public runtime::Sprite {
public:
    using Buy = runtime::Callback<void(int itemid)>;
    CondoRoom(Condo& home, int roomIndex, bool fOwned, Buy buy);
    void updatePlayerCount();

private:
    void addOffer(double width);
    void markAsHere(double width);
    void onOver(bool fOver);
    void enterRoom();
    void askToBuy();

    Condo& home_;
    int roomIndex_;
    Ref<runtime::DisplayObject> mouseOver_;
    Ref<LocaleTextField> playerCount_;  // none: it doesn't say
    Buy roomBuyCallback_;
};

// All rooms of a home: where one is, where others are, and which ones can be added.
class CondoMap : public runtime::Sprite {
public:
    explicit CondoMap(Condo& condo);
    void update();
    void updatePlayerCounts();

private:
    void buy(int itemid);

    Condo& condo_;
    std::vector<Ref<CondoRoom>> rooms_;
    Ref<runtime::Sprite> blueprint_;
};

}  // namespace zantalia
