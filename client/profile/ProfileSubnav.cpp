#include "client/profile/ProfileSubnav.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/profile/ProfileDisplay.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TouchButtonHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kIconSize = 16;

class ProfileSubnav::SubnavItemButton : public Sprite {
public:
    SubnavItemButton(const SubNavItem& item, int width, int height)
        : item_(item),
          height_(height),
          over_(mark("MC_prof_btn_over", width + 7, -5)),
          selected_(mark("MC_prof_btn_selected", width + 8, -6)) {
        setName(std::to_string(item.itemId));
        setButtonMode(true);
        setMouseChildren(false);
        title_ = addChild(makeTitle(width));
        if (item.fNews && TextHelper::isOnPhone()) {
            auto dot = addChild(make<Sprite>());
            DrawUtils::fillCircle(dot->graphics(), width - 2, 6, 4, Colors::Rose);
        }
        auto hit = addChild(make<Sprite>());
        DrawUtils::fillRect(hit->graphics(), 3, 0, width, height_, 0, 0);
        listen("rollOver", this, [this] { over_->setVisible(!item_.selected); });
        listen("rollOut", this, [this] { over_->setVisible(false); });
        show(item_.selected);
    }

    const SubNavItem& item() const { return item_; }
    void show(bool fSelected) {
        item_.selected = fSelected;
        selected_->setVisible(fSelected);
        if (fSelected) over_->setVisible(false);
        const std::uint32_t color = fSelected ? Colors::Black : Colors::White;
        if (!label_) return ProfileDisplay::setChildTextColor(color, title_.get());
        label_->setTextColor(color);
        if (tile_) tile_->setVisible(fSelected);
    }

private:
    Ref<DisplayObject> mark(const char* art, int width, int x) {
        auto made = addChild(ArtLibrary::create(art));
        made->setWidth(width);
        made->setHeight(height_);
        made->setX(x);
        made->setVisible(false);
        return made;
    }

    static Ref<LocaleTextField> text(const FString& text) {
        return TextHelper::buildDialogText(text, ProfileDisplay::SubnavTextFormat(), Colors::White);
    }

    Ref<DisplayObject> makeTitle(int width) {
        if (item_.dobTitle) {
            auto* words = dynamic_cast<TextField*>(item_.dobTitle.get());
            if (words) TextHelper::scaleToSize(*words, width - 8);
            SpriteHelper::centerUsingImageBounds(*item_.dobTitle, width / 2, height_ / 2);
            item_.dobTitle->setX(2);
            return item_.dobTitle;
        }
        if (!item_.title.empty()) {
            auto title = text(LS(item_.title));
            TextHelper::scaleToSize(*title, width - 8);
            title->setPosition(2, (height_ - title->height()) / 2);
            return title;
        }
        auto title = make<Sprite>();
        if (!item_.npeItem) return title;
        label_ = text(item_.npeItem->label.value_or(LS("store.filter_category.show2")));
        double x = 2;
        if (Ref<DisplayObject> icon = TextHelper::isOnPhone() ? nullptr : item_.npeItem->iconCreate()) {
            tile_ = title->addChild(make<Sprite>());
            DrawUtils::fillRoundRect(tile_->graphics(), int(x) - 1, (height_ - kIconSize) / 2 - 1, kIconSize + 2,
                                     kIconSize + 2, Colors::Violet, 5);
            SpriteHelper::scaleToFit(*icon, kIconSize, kIconSize, true);
            SpriteHelper::centerUsingImageBounds(*icon, int(x) + kIconSize / 2, height_ / 2);
            title->addChild(icon);
            x += kIconSize + 3;
        }
        TextHelper::scaleToSize(*label_, width - x - 6);
        label_->setPosition(x, (height_ - label_->height()) / 2);
        title->addChild(label_);
        return title;
    }

    SubNavItem item_;
    const int height_;
    Ref<DisplayObject> over_, selected_, title_;
    Ref<LocaleTextField> label_;
    Ref<Sprite> tile_;  // icons are drawn for dark ground
};

ProfileSubnav::ProfileSubnav(int width, int room, const Items& itemMap, bool fAutoSubNav) {
    constexpr int kOnPhones = 66, kOnTablets = 42;
    const int most = !Plat::current().fSupportsTouchInput() ? 0 : TextHelper::isOnPhone() ? kOnPhones : kOnTablets;
    const int all = std::max(1, int(itemMap.size()));
    const int height = std::max(kItemHeight, std::min(room / all - kYMargin, most));
    auto entries = make<Sprite>();
    entries->setX(kXMargin);
    int y = kYMargin;
    for (const SubNavItem& item : itemMap) {
        auto button = entries->addChild(make<SubnavItemButton>(item, width - kXMargin, height));
        button->setY(y);
        y += height + kYMargin;
        TouchButtonHelper::addClickSound(button.get());
        button->listen("click", this, [this, one = button.get()] { choose(one->item(), true); });
        buttons_.push_back(button);
    }
    if (!itemMap.empty()) addBackground(width, y, fAutoSubNav);
    addChild(entries);
}

void ProfileSubnav::addBackground(int width, int bottom, bool fAutoSubNav) {
    constexpr int kCrumb = 62;  // of what the entries belong to
    auto background = ArtLibrary::create("MC_prof_btn_default");
    background->setWidth(width - 6);
    background->setHeight(bottom + kYMargin + (fAutoSubNav ? kCrumb - 6 : 0));
    background->setPosition(3, fAutoSubNav ? -kCrumb : 0);
    if (fAutoSubNav) {
        auto line = addChild(ArtLibrary::create("dividerLine"));
        line->setWidth(width - 10);
        line->setHeight(2);
        line->setPosition(5, -10);
    }
    addChild(background);
}

void ProfileSubnav::choose(const SubNavItem& item, bool fRaise) {
    const SubNavItem chosen = item;
    for (const auto& button : buttons_) button->show(button->item().itemId == chosen.itemId);
    if (fRaise) dispatchEvent(EventSubnavClick(chosen));
}

bool ProfileSubnav::selectItemIfExists(const std::variant<int, const Npe*>& identifier, bool sendNavMessage) {
    const SubNavItem* found = nullptr;
    for (const auto& button : buttons_) {
        const SubNavItem& item = button->item();
        const Npe* const* npe = std::get_if<const Npe*>(&identifier);
        if (npe ? *npe && item.npeItem.get() == *npe : item.itemId == std::get<int>(identifier)) found = &item;
    }
    if (found) choose(*found, sendNavMessage);
    return found;
}

}  // namespace zantalia
