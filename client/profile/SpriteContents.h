#pragma once
#include <map>

#include "client/profile/ProfilePages.h"

namespace zantalia {

class SpriteNpath;

// The pages of one profile. Each is made when it is first visited, and kept until the profile shows somebody else.
class SpriteContents : public runtime::Sprite {
public:
    explicit SpriteContents(Profile& profile);

    // Of the node that the path ends with, or of the first one above that has a page.
    Ref<IProfileContent> page(const Npath& npath);
    IProfileContent* findPage(const std::string& tab) const;  // none before its first visit
    void dropPage(const std::string& tab);
    void show(const Ref<IProfileContent>& page);
    IProfileContent* shown() const { return shown_.get(); }
    void destroy();

    Ref<Npe> npeRoot;
    Ref<SpriteNpath> spriteRoot;

private:
    void onNavigation(EventNpathNav& event);

    Profile& profile_;
    std::map<const Npe*, Ref<IProfileContent>> pages_;
    Ref<IProfileContent> shown_;
};

}  // namespace zantalia
