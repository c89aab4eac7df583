#include "client/directory/ListBrowser.h"

#include "client/boot/ComponentFactory.h"
#include "client/core/web/SystemLink.h"
#include "client/directory/CoverFlow.h"
#include "client/directory/CoverFlow3D.h"
#include "client/directory/FilterBox.h"
#include "client/directory/SpriteAccordianBase.h"
#include "client/model/Pcache.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static void addLine(Container& button, const char* key, const TextFormat& format, double width, double y) {
    auto field = TextHelper::addDialogText(button, LS(key), 0, 0, format);
    TextHelper::scaleToSize(*field, width);
    field->setPosition(9, y - field->height() / 2);
}

class SpriteCatButton : public SpriteAccordianButton {
public:
    explicit SpriteCatButton(const std::string& title) : SpriteAccordianButton(83, 38) {
        setName(title);
        addLine(*this, ("directory.cat" + title).c_str(), Styles::textformatContestBrowserTitle, 83 - 18, 19);
    }
};

static Point itemSize() { return TextHelper::isOnPhone() ? Point{130, 50} : Point{110, 46}; }

class SpriteItemButton : public SpriteAccordianButton {
public:
    explicit SpriteItemButton(const DirectoryMenuEntry& entry) : SpriteAccordianButton(itemSize().x, itemSize().y) {
        setName(entry.commonlist);
        addLine(*this, entry.title, Styles::textformatListBrowserAllBtn, itemSize().x - 18, 16);
        addLine(*this, entry.subtitle, Styles::textformatListBrowserItemText, itemSize().x - 22, itemSize().y / 2 + 11);
    }

private:
    void setSelected(bool fSelected) override {
        SpriteAccordianButton::setSelected(fSelected);
        for (const auto& child : children()) {
            if (as<TextField>(child)) child->setAlpha(fSelected ? 1 : 0.75);
        }
    }
};

bool ListBrowser::initComponent() {
    model_ = make<CondoModel>();
    model_->listen(CondoModel::RENDER_UPDATE, this, &ListBrowser::renderUpdate);
    buildMenu();
    coverFlow3D_ = addChild(make<CoverFlow3D>());
    coverFlow_ = addChild(make<CoverFlow>());
    for (CoverFlowPages* one :
         {static_cast<CoverFlowPages*>(coverFlow3D_.get()), static_cast<CoverFlowPages*>(coverFlow_.get())}) {
        one->listen(
            CoverFlowEvent::MORE_DATA, this, [this](CoverFlowEvent& event) { model_->onMoreData(event.dpItemIndex); });
        one->listen(CoverFlowEvent::ITEM_CLICK, this, &ListBrowser::onItemClick);
    }
    filterbox_ = addChild(make<FilterBox>(Callback<void()>(this, [this] { selectCoverFlow().gotoMe(); })));
    filterbox_->setPosition(21, 434);
    filterbox_->listen("change", this, &ListBrowser::onFilterClicked);
    // Whoever opens it again sees what is true by now.
    listen("addedToStage", this, [this](Event& event) {
        if (event.target() == this) model_->refresh();
    });
    selectCoverFlow();
    return true;
}

void ListBrowser::buildMenu() {
    menu_ = addChild(make<SpriteAccordianBase>());
    menu_->setPosition(14, 56);
    for (const DirectoryMenuEntry& entry : CondoModel::menu()) {
        if (!menu_->hasCategory(entry.category)) {
            menu_->addCategory(entry.category, make<SpriteCatButton>(entry.category));
        }
        menu_->addItemToCategory(
            entry.category, int(&entry - &CondoModel::menu().front()), make<SpriteItemButton>(entry));
    }
    menu_->showItem(0);
    menu_->listen(AccordianEvent::ITEM_SELECTED, this, &ListBrowser::onAccordianSelect);
}

void ListBrowser::navigateToCategory(const std::string& category) { menu_->selectCategoryByString(category); }

// --- what it shows ---

static bool isCategory(const DirectoryMenuEntry& entry, std::string_view category) {
    return entry.category == category;
}

// Everybody may look at all crews: the choice of friends is for homes and players.
void ListBrowser::onAccordianSelect(AccordianEvent& event) {
    const DirectoryMenuEntry& entry = CondoModel::menu()[std::size_t(event.item)];
    filterbox_->showFilter(!isCategory(entry, "Crews"));
    model_->select(entry, filterbox_->friendFilter());
}

void ListBrowser::onFilterClicked() { model_->select(model_->selectedItem(), filterbox_->friendFilter()); }

CoverFlowPages& ListBrowser::selectCoverFlow() {
    const bool fPlayers = isCategory(model_->selectedItem(), "Players");
    coverFlow_->setVisible(fPlayers);
    coverFlow3D_->setVisible(!fPlayers);
    if (fPlayers) return *coverFlow_;
    return *coverFlow3D_;
}

void ListBrowser::renderUpdate() {
    const Ref<DirectoryList>& list = model_->dataProvider();
    selectCoverFlow().setData(list);
    filterbox_->setPlayerRankData(list ? list->yourCondo + 1 : 0);
}

// --- where it leads ---

void ListBrowser::onItemClick(CoverFlowEvent& event) {
    const DirectoryEntry& entry = *model_->dataProvider()->items.at(std::size_t(event.dpItemIndex));
    const bool fOwnCrew = entry.type == "crew" && Pcache::playerMe()->crewID == entry.userID;
    if (!event.fPaneClick || entry.type == "players") {
        SystemLink::navigateTo("profile?userid=" + std::to_string(entry.userID));
    } else if (entry.type == "condo" || fOwnCrew) {
        SystemLink::navigateTo("condo?userid=" + std::to_string(entry.userID) + "&type=" + std::to_string(entry.size) +
                               "&server=" + std::to_string(entry.serverID));
        dispatchEvent(Event("condo_selected"));
    } else {
        make<DialogMessageBox>(LS("profile.cannot_enter_condo"), LS("profile.enter_clubhouse_no_invitation"),
                               DialogBase2::Dlbs(), 300, true)
            ->showModal();
    }
}

static const Components::Entry<ListBrowser> kListBrowserModule("listbrowser");

}  // namespace zantalia
