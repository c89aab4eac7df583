#pragma once
#include "client/boot/Component.h"
#include "client/shell/ShellModules.h"
#include "runtime/Sprite.h"

namespace zantalia {

class AccordianEvent;
class CondoModel;
class CoverFlow;
class CoverFlow3D;
class CoverFlowEvent;
class CoverFlowPages;
class FilterBox;
class SpriteAccordianBase;
using runtime::Ref;

// The directory: homes, crews and players, by what one looks for. Raises "condo_selected" when the player enters one.
class ListBrowser : public runtime::Sprite, public IComponent, public MenuModule {
public:
    bool initComponent() override;
    // "Condos", "Crews" or "Players".
    void gotoMenu(const std::string& category) override { navigateToCategory(category); }
    void navigateToCategory(const std::string& category);

private:
    void buildMenu();
    CoverFlowPages& selectCoverFlow();
    void onAccordianSelect(AccordianEvent& event);
    void onFilterClicked();
    void renderUpdate();
    void onItemClick(CoverFlowEvent& event);

    Ref<CondoModel> model_;
    Ref<SpriteAccordianBase> menu_;
    Ref<FilterBox> filterbox_;
    Ref<CoverFlow> coverFlow_;
    Ref<CoverFlow3D> coverFlow3D_;
};

}  // namespace zantalia
