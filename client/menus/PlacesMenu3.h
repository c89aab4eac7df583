#pragma once
#include "client/menus/NavMenuWithPanels.h"
#include "client/menus/PlacesIsland.h"
#include "client/quests/IQuestHintDisplay.h"
#include "runtime/Timer.h"

namespace zantalia {

// What a place is like, beside its island.
class PlacesMenuCallout : public runtime::Sprite {
public:
    static constexpr double kWidth = 112, kHeight = 120;
    PlacesMenuCallout();
    void show(Place& place);
    void addLine(runtime::Point to);  // a line to there, in its own coordinates
    void hide();

private:
    void placeIcon();
    Ref<DisplayObject> icon_;
    double height_ = kHeight, iconTop_ = 0;
    Ref<ValueTween> fade_;
};

// The map of the world, by which the player goes to another place. Raises "select" when he has chosen one.
class PlacesMenu3 : public NavMenuWithPanels, public IQuestHintDisplay {
public:
    static constexpr double kMenuWidth = 980, kMenuHeight = 580;

    explicit PlacesMenu3(const Place* currentPlace);

    const Ref<Place>& getSelectedPlace() const { return selectedPlace_; }
    void update() override;
    void close(bool fAnimate = false) override;
    bool placeHint(const Ref<DisplayObject>& hint, const std::string& text) override;

protected:
    void selectPanel(runtime::Container& panel, bool fTween = false) override;
    void layOut(int selected, bool fTween) override;
    void panelMoved(runtime::Container& panel) override;

private:
    void onPlace(PlaceEvent& event);
    void fill();
    void onPress();
    void choose(const Ref<Place>& place);
    void showCallout();

    std::vector<Ref<PlacesIsland>> islands_;
    Ref<Place> selectedPlace_, mouseOverPlace_;
    Ref<PlacesMenuCallout> callout_;
    Ref<runtime::Timer> hover_;
    Ref<ValueTween> row_;  // for fingers
    Ref<runtime::Sprite> sky_;
    double selectedAt_ = 0;
    bool fOnlySelects_ = false;
};

}  // namespace zantalia
