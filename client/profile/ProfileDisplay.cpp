#include "client/profile/ProfileDisplay.h"

#include "client/assets/ArtLibrary.h"
#include "client/assets/Night.h"
#include "client/avatar/SpriteAvatar.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/time/Delayer.h"
#include "client/model/Player.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfilePages.h"
#include "client/profile/ProfileSettings.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteNav.h"
#include "client/ui/Styles.h"

namespace zantalia {

using namespace runtime;

// --- pages ---

Ref<DisplayObject> SpriteProfileContent::buildTitleText(const std::string& key) {
    if (key.empty()) return make<Sprite>();
    return TextHelper::buildDialogText(LS(key), Styles::textformatProfile2SectionTitle, ProfileDisplay::getTextColor(),
                                       ProfileDisplay::getTextOpacity());
}

Ref<Sprite> SpriteProfileContent::buildEmpty(const char* art, const FString& words, double width, std::uint32_t color) {
    constexpr int kGap = 14;
    auto made = make<Sprite>();
    auto drawing = made->addChild(ArtLibrary::create(art));
    drawing->setX((width - drawing->width()) / 2);
    made->addChild(TextHelper::buildCenteredLabel(TextHelper::setFormat(16, Klocalefont::NORMAL, color), words, width))
        ->setY(drawing->height() + kGap);
    return made;
}

ProfileDisplay* SpriteProfileContent::getDisplay() {
    return Profile::instance ? Profile::instance->getDisplay() : nullptr;
}

Ref<Npath> SpriteProfileContent::crumbs(const Ref<Npath>& npath) {
    auto crumbs = npath->clone();
    if (npath->cnpe() < 2) return crumbs;
    crumbs->trimTail();
    crumbs->add(ProfilePages::npeOfPage(npath->npeTail()));
    return crumbs;
}

void SpriteProfileContent::resizeContent(int width, int height) {
    if (getScaleFactor() > 0) return setScale(getScaleFactor());
    const Rect drawn = localBounds();
    if (drawn.width > 0 && drawn.height > 0) setScale(std::min(width / drawn.width, height / drawn.height));
}

// --- the frame ---

ProfileDisplay::ProfileDisplay(Player& profilee, const Ref<SpriteNav>& nav)
    : profilee_(&profilee), background_(addChild(ArtLibrary::create("MC_prof_background"))), nav_(nav) {
    for (std::size_t i = 0; i < layers_.size(); ++i) {
        layers_[i] = addChild(make<Sprite>());
        layers_[i]->setName("d" + std::to_string(i));
    }
    // Before the button hears it: what opens at once takes the press away.
    addEventListener("mouseDown", {this, [this](Event&) { fPressed_ = true; }}, true);
    for (const char* end : {"pressEnd", "pressLost"}) listen(end, this, [this] { fPressed_ = false; });
}

SpriteAvatar* ProfileDisplay::avatar() const {
    return avatarHolder_ ? dynamic_cast<SpriteAvatar*>(avatarHolder_->childAt(0)) : nullptr;
}

Person* ProfileDisplay::spritePerson() const { return avatar() ? avatar()->spritePerson.get() : nullptr; }

void ProfileDisplay::addFeaturesToSlot(std::string_view name, Things things) {
    const LayoutSlot slot = ProfileLayoutSimple::getSlot(name);
    std::erase(things, nullptr);
    Things& shown = slots_[slot.name];
    SpriteHelper::removeIfPresent(shown);
    shown = things;
    if (things.empty()) return;
    Container* layer = layers_[std::size_t(slot.depth)].get();
    if (slot.style == LayoutSlot::kCenter) {
        Layr::centerX(slot.x, Layr::List(things.begin(), things.end()), layer);
        return Layr::centerY(slot.y, Layr::List(things.begin(), things.end()));
    }
    const bool fRow = slot.style == LayoutSlot::kListH;
    Layr::List list;
    for (const Ref<DisplayObject>& thing : things) {
        list.emplace_back(thing);
        list.emplace_back(fRow ? slot.xMargin : slot.yMargin);
    }
    if (fRow) {
        Layr::listH(slot.ref, slot.x, list, layer);
    } else {
        Layr::listV(slot.ref, slot.y, list, layer);
    }
    for (const Ref<DisplayObject>& thing : things) {
        fRow ? thing->setY(slot.y + slot.yMargin) : thing->setX(slot.x + slot.xMargin);
    }
}

void ProfileDisplay::fitTitle() {
    const Things &title = slots_[TITLE_SLOT], &places = slots_[X_SLOT];
    if (title.empty()) return;
    double end = ProfileLayoutSimple::getSlot(X_SLOT).x;
    for (const Ref<DisplayObject>& place : places) end = std::min(end, place->x());
    title[0]->setScale(1);
    constexpr double kGap = 4;
    title[0]->setScale(std::min(1.0, (end - kGap - title[0]->x()) / title[0]->bounds(title[0].get()).right()));
}

// --- the page ---

void ProfileDisplay::syncDisplayWithContent(const Ref<IProfileContent>& content, const Npe* subNavNode) {
    content_ = content;
    showParts();
    if (subNavNode) select(subNavNode, false);
}

void ProfileDisplay::clear() {
    if (subNav_) addFeaturesToSlot(NAV_SLOT, {nav_});
    subNav_.reset();
    for (std::string_view slot : {CONTENT_TITLE_SLOT, TAB_SLOT, UPPER_AVATAR_SLOT, LOWER_AVATAR_SLOT}) {
        addFeaturesToSlot(slot, {});
    }
}

void ProfileDisplay::syncDisplay() {
    if (fPressed_) return Delayer::nextFrame({this, &ProfileDisplay::syncDisplay});
    showParts();
}

void ProfileDisplay::showParts() {
    clear();
    if (!content_) return;
    const LayoutSlot place = ProfileLayoutSimple::getSlot(CONTENT_SLOT);
    if (content_->fResizeable()) content_->resizeContent(place.width, place.height);
    if (content_->fUsesSubNav()) addSubNav();
    setAvatarStyle();
    addFeaturesToSlot(TAB_SLOT, tabThings());
    addFeaturesToSlot(CONTENT_TITLE_SLOT, {content_->getTitle()});
    content_->postSync();
}

ProfileDisplay::Things ProfileDisplay::tabThings() const {
    Things things;
    for (const TabItem& tab : content_->getTabMap()) {
        if (!tab.dobItem) continue;
        Ref<DisplayObject> thing = tab.dobItem;
        if (thing->width() < tab.minWidth) {
            auto wider = make<Sprite>();
            DrawUtils::fillRect(wider->graphics(), 0, 0, tab.minWidth, 0.01, 0, 0);
            wider->addChild(thing);
            thing = wider;
        }
        things.insert(things.begin(), thing);
    }
    return things;
}

// --- its parts ---

void ProfileDisplay::addSubNav() {
    const LayoutSlot slot = ProfileLayoutSimple::getSlot(NAV_SLOT);
    ProfileSubnav::Items items;
    const Npath* path = nav_->npath.get();
    if (!content_->fAutoSubNav()) {
        items = content_->getSubNavMap();
    } else if (path && path->cnpe() > 2) {
        for (const Ref<Npe>& child : path->npeTail()->rgnpeChildren) {
            items.push_back({.itemId = int(items.size()), .npeItem = child});
        }
    }
    const int room = slot.height - int(nav_->height()) - 2 * slot.yMargin;
    subNav_ = make<ProfileSubnav>(slot.width - 2 * slot.xMargin, room, items, content_->fAutoSubNav());
    subNav_->listen(EventSubnavClick::SUBNAV_CLICK, this, &ProfileDisplay::onSubNav);
    addFeaturesToSlot(NAV_SLOT, {nav_, subNav_});
    subNav_->setX(subNav_->x() + 1);
    SpriteHelper::bringToTop(*nav_);
}

// An entry without a name stands for all that its crumb holds.
void ProfileDisplay::onSubNav(EventSubnavClick& event) {
    if (!content_) return;
    Ref<Npe>& npe = event.subnavItem.npeItem;
    if (npe && !npe->label && nav_->npath) npe = nav_->npath->npeTail();
    content_->handleSubNavClick(event);
    if (content_) addFeaturesToSlot(CONTENT_TITLE_SLOT, {content_->getTitle()});
}

void ProfileDisplay::select(const std::variant<int, const Npe*>& identifier, bool fRaise) {
    if (subNav_) Ref(subNav_)->selectItemIfExists(identifier, fRaise);
}

// --- the figure ---

void ProfileDisplay::setAvatarStyle() {
    if (!avatar()) return;
    avatarHolder_->removeFromParent();
    if (avatarMask_) avatarMask_->removeFromParent();
    avatar()->setVisible(content_ && content_->fUsesAvatar());
    if (!avatar()->visible()) return;
    const AvatarStyle style = content_->getAvatarStyle();
    const Ref<Container> background = style.background ? style.background : make<Sprite>();
    addFeaturesToSlot(style.depth == AvatarStyle::kAboveContent ? UPPER_AVATAR_SLOT : LOWER_AVATAR_SLOT, {background});
    background->setPosition(background->x() + style.offset.x, background->y() + style.offset.y);
    avatarMask_ = style.mask;
    if (avatarMask_) {
        avatarMask_->setPosition(background->x(), background->y());
    } else {
        const LayoutSlot page = ProfileLayoutSimple::getSlot(CONTENT_SLOT);
        auto window = make<Sprite>();
        DrawUtils::fillRect(window->graphics(), 0, 0, page.width, page.height, 0);
        window->setPosition(page.x, page.y);
        avatarMask_ = window;
    }
    addChild(avatarMask_);
    avatarHolder_->setMask(avatarMask_);
    background->addChild(avatarHolder_);
    placeAvatar(style);
}

void ProfileDisplay::placeAvatar(const AvatarStyle& style) {
    static constexpr double kDepths[] = {0, 0, -4000, -5200, -6400, -6500, 0};
    avatar()->setDepth(kDepths[style.style] * (style.style == AvatarStyle::kPercent ? style.pctZoom : 1) + style.away);
    avatar()->setXY(
        ProfileSettings::kAvatarX + style.offset.x + style.headOffset.x,
        ProfileSettings::kAvatarY + style.offset.y + style.headOffset.y, style.style != AvatarStyle::kFullBottom);
}

// --- colours ---

int ProfileDisplay::usualColor() {
    constexpr std::uint32_t kUnchosen = 0x7A4F8E;
    return int(Night::color(kUnchosen));
}

// Nearly black is lit, all others are shaded.
void ProfileDisplay::updateBackgroundColor(int color) {
    constexpr int kNearlyBlack = 0x010101;
    if (color == -1) color = profilee_->profileColor;
    if (color <= 0) color = usualColor();
    if (auto* back = SpriteHelper::getByName(background_.get(), "mc_color_back")) {
        DrawUtils::setColor(*back, std::uint32_t(color));
    }
    const bool fDark = color == kNearlyBlack;
    const auto overlay = [&](DisplayObject* part, double alpha) {
        if (!part) return;
        part->setAlpha(alpha);
        part->setBlendMode(fDark ? BlendMode::Screen : BlendMode::Multiply);
    };
    if (auto* tabs = SpriteHelper::getByName<Container>(background_.get(), "tabRect")) {
        overlay(tabs->childAt(0), fDark ? 0.2 : 0.6);
    }
    overlay(SpriteHelper::getByName(background_.get(), "contentOverlay"), 0.3);
}

TextFormat ProfileDisplay::SubnavTextFormat() {
    TextFormat format = TextHelper::setFormat(11, Klocalefont::NORMAL, getTextColor());
    format.align = TextAlign::Center;
    return format;
}

void ProfileDisplay::setChildTextColor(std::uint32_t color, DisplayObject* object) {
    SpriteHelper::visitAllChildren(object, [color](DisplayObject* one) {
        auto* text = dynamic_cast<TextField*>(one);
        if (text && text->name() != "block") text->setTextColor(color);
    });
}

}  // namespace zantalia
