#pragma once
#include "client/mail/album/SpriteUploadPage.h"
#include "client/profile/SpriteProfileContent.h"
#include "client/ui/StaysTrue.h"

namespace zantalia {

class ImageLoadHelper;
class Profile;
class SpritePhotoViewer;
class WaitBox;
struct ParamsCrewRanks;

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
    void look() { handler_->requestAlbum(userid_); }
    void onAlbum(EventReceivedAlbum& event);
    void showEmpty(bool fLoading);
    void onNewPictures();
    void onCheck();
    void onRanks(ParamsCrewRanks* ranks);
    void askToDelete();
    void deleteSelected();
    void mail();
    void postToNetwork();
    void onMovedToCrew(Kserror status);
    void open(const Ref<Phto>& photo);
    void onViewer(SpritePhotoViewer& viewer, int step);

    Profile& profile_;
    const int userid_;
    const bool fMyAlbum_;
    bool fCanEdit_, fMaySendToCrew_ = false;
    Ref<MessageHandlerAlbum> handler_;
    Ref<SpritePhtos> photos_;
    Ref<SpriteUploadPage> upload_;
    Ref<runtime::Sprite> empty_;
    Ref<Npath> path_;
    Ref<Npe> npe_;
    int count_ = 0, most_ = -1;
    Ref<WaitBox> moving_;
    Ref<ImageLoadHelper> loading_;  // what goes to the network
    StaysTrue true_{*this, {this, &SpriteAlbum2::look}};
};

}  // namespace zantalia
