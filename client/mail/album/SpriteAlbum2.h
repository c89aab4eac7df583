#pragma once
#include "client/mail/album/SpriteUploadPage.h"
#include "client/profile/SpriteProfileContent.h"

namespace zantalia {

class Profile;
class SpritePhotoViewer;

// An album as a page of the profile: photos, paintings, and on one's own what the camera holds.
class SpriteAlbum2 : public SpriteProfileContent {
public:
    explicit SpriteAlbum2(Profile& profile);

    void visit(const Ref<Npath>& npath, const Npath* from) override;
    Ref<Npath> crumbs(const Ref<Npath>& npath) override;
    void term() override { handler_->close(); }
    bool fResizeable() const override { return false; }
    bool fUsesSubNav() const override { return true; }
    ProfileSubnav::Items getSubNavMap() override;
    void handleSubNavClick(EventSubnavClick& event) override;
    std::vector<TabItem> getTabMap() override;

private:
    SpritePhtos& current() const;
    void goTo(const Ref<Npe>& npe);
    void refresh();
    void onAlbum(EventReceivedAlbum& event);
    void showEmpty(bool fLoading);
    void onCheck();
    void askToDelete();
    void deleteSelected();
    void open(const Ref<Phto>& photo);
    void onViewer(SpritePhotoViewer& viewer, int step);

    Profile& profile_;
    const int userid_;
    const bool fMyAlbum_;
    Ref<MessageHandlerAlbum> handler_;
    Ref<SpritePhtos> photos_;
    Ref<SpriteUploadPage> upload_;
    Ref<runtime::Sprite> empty_;
    Ref<Npath> path_;
    Ref<Npe> npe_;
    int count_ = 0, most_ = -1;
};

}  // namespace zantalia
