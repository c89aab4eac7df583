#include "client/profile/SpriteContents.h"

#include "client/assets/ArtLibrary.h"
#include "client/model/Player.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfileSettings.h"
#include "client/profile/SpriteNpath.h"
#include "client/profile/crew/CrewPanels.h"
#include "client/ui/RoundHead.h"

namespace zantalia {

using namespace runtime;

// The profile's own picture; crews have a logo.
static Npe::IconFunction headOf(const Ref<Player>& profilee) {
    return [profilee](Npe&, bool) -> Ref<DisplayObject> {
        constexpr int kSize = 55;
        auto icon = make<Sprite>();
        if (!profilee->isCrew()) {
            auto head = icon->addChild(make<RoundHead>(kSize / 2.0));
            head->setPosition(kSize / 2 + 15, kSize / 2 + 2);
            head->show(RoundHead::urlOf(*profilee), profilee);
            return icon;
        }
        icon->addChild(make<CrewPicture>(profilee, "small", kSize))->setPosition(15, 2);
        return icon;
    };
}

SpriteContents::SpriteContents(Profile& profile) : profile_(profile) {
    const int width = ProfileSettings::kContentWidth, height = ProfileSettings::contentHeight();
    auto box = addChild(ArtLibrary::create(ProfileSettings::kAssetProfileContentBox));
    box->setWidth(width);
    box->setHeight(height);
    const Ref<Player>& profilee = profile.playerProfilee;
    const auto whose =
        profilee->isCrew() ? ProfilePages::Whose::Crews
        : profile.isMe(profilee->getUserID())
            ? ProfilePages::Whose::Mine
            : ProfilePages::Whose::AnotherPlayers;
    npeRoot = make<Npe>(
        "", headOf(profilee), LS("profile.path.root"), std::nullopt, ProfilePages::children(whose, *profilee));
    spriteRoot = make<SpriteNpath>(make<Npath>(Npath::Nodes{npeRoot}), width, height);
}

Ref<IProfileContent> SpriteContents::page(const Npath& npath) {
    for (int i = npath.cnpe() - 1; i > 0; --i) {
        const Ref<Npe> npe = ProfilePages::npeOfPage(npath.npeAt(i));
        const ProfilePages::Maker* maker = ProfilePages::find(npe.get());
        if (!maker) continue;
        Ref<IProfileContent>& page = pages_[npe.get()];
        if (!page) page = (*maker)(profile_);
        return page;
    }
    return spriteRoot;
}

IProfileContent* SpriteContents::findPage(const std::string& tab) const {
    const auto page = pages_.find(ProfilePages::npe(tab).get());
    return page == pages_.end() ? nullptr : page->second.get();
}

void SpriteContents::dropPage(const std::string& tab) {
    const auto page = pages_.find(ProfilePages::npe(tab).get());
    if (page == pages_.end()) return;
    if (page->second == shown_) show(nullptr);  // what is being written there goes over to the next one
    page->second->term();
    pages_.erase(page);
}

void SpriteContents::show(const Ref<IProfileContent>& page) {
    if (page == shown_) return;
    const Listener navigation(this, &SpriteContents::onNavigation);
    if (shown_) {
        shown_->removeEventListener(EventNpathNav::NPATH_NAVIGATION, navigation);
        shown_->removeFromParent();
    }
    shown_ = page;
    if (page) page->addEventListener(EventNpathNav::NPATH_NAVIGATION, navigation);
}

void SpriteContents::onNavigation(EventNpathNav& event) { profile_.navigate(event.npath); }

void SpriteContents::destroy() {
    show(nullptr);
    for (const auto& [npe, page] : std::exchange(pages_, {})) page->term();
}

}  // namespace zantalia
