#pragma once
#include <vector>

#include "client/menus/NavMenu.h"

namespace zantalia {

// A large menu whose content is a row of panels. From five panels on, the selected one stands large in front, and the
// others shrink and fade with their distance from it.
class NavMenuWithPanels : public NavMenu {
public:
    static constexpr double kSpaceBetweenPanels = 6, kPanelMove = 200;

    NavMenuWithPanels(double w, double h) : NavMenu(w, h, Background::NavMenu, Align::Center) {}
    virtual void update() {}  // the player may do more, or something has opened

protected:
    void addPanel(const Ref<runtime::Container>& panel, runtime::EventType selectedBy = "rollOver");
    virtual void selectPanel(runtime::Container& panel, bool fTween = false);
    virtual void layOut(int selected, bool fTween);
    virtual void panelMoved(runtime::Container& /*panel*/) {}  // at every step
    runtime::Container* getSelectedPanel() const { return selectedPanel_; }

private:
    struct Spot {
        double scale, alpha, x, y;
    };
    bool isSliding(runtime::Point pointer);
    void put(runtime::Container& panel, const Spot& spot, bool fTween);

    std::vector<Ref<runtime::Container>> panels_;
    std::vector<Ref<ValueTween>> moves_;  // one a panel
    runtime::Container* selectedPanel_ = nullptr;
    double panelWidth_ = 0, panelHeight_ = 0;
    runtime::Point pointer_;  // when it last selected one
    double slidesUntil_ = 0;
};

}  // namespace zantalia
