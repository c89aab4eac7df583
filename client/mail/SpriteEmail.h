#pragma once
#include "client/mail/SpriteInbox.h"
#include "client/mail/SpriteOpenEmm.h"
#include "client/profile/SpriteProfileContent.h"

namespace zantalia {

class EventReceivedItemNotification;
class Profile;
class SpriteNpath;

// One's own letters, as a page of the profile: a box for each class, a list at the left and the open letter beside it.
class SpriteEmail : public SpriteProfileContent {
public:
    static constexpr int INBOX_WIDTH = 230;
    explicit SpriteEmail(Profile& profile);

    void visit(const Ref<Npath>& npath, const Npath* from) override;
    Ref<Npath> crumbs(const Ref<Npath>& npath) override;
    void term() override;
    bool fResizeable() const override { return false; }
    bool fUsesSubNav() const override { return true; }
    ProfileSubnav::Items getSubNavMap() override;
    void handleSubNavClick(EventSubnavClick& event) override;
    Ref<runtime::DisplayObject> getTitle() override;
    void postSync() override;

private:
    void onCounts(EventReceivedMail& event);
    void goTo(const Ref<Npe>& npe);
    void showDirectory();
    void showInbox(const KemmFilter& filter);
    void connectButtons();
    void onSelected();
    void refreshWhatChanged(const Emm& emm);
    void askToStar();
    void reply();
    void writeBack(const Ref<Emm>& emm);
    void answer(bool fYes);
    void openGift();
    void use(const Ref<Emm>& emm, bool fContents, const FString& words,
             const Callback<void(EventReceivedItemNotification&)>& used);
    void openClothingGiftBox(const Ref<Emm>& emm);
    void openResidencyGift(const Ref<Emm>& emm);
    // The present could be opened, or is gone: the letter goes, too.
    void tellOpened(const Ref<Emm>& emm, const char* key, bool fSuccess);
    void onFamilyAnswer(const std::string& name, Kserror status);

    Profile& profile_;
    Ref<Player> player_;
    Ref<MessageHandlerEmail> handler_;
    Ref<Npath> path_;
    Ref<SpriteNpath> directory_;
    std::map<int, Ref<SpriteInbox>> inboxes_;  // by class
    Ref<SpriteInbox> inbox_;                   // the one that shows
    Ref<SpriteOpenEmm> opened_;
    Ref<runtime::Sprite> trades_;
};

}  // namespace zantalia
