#pragma once
#include "client/contests/ContestNode.h"
#include "client/mail/album/PhotoPicker.h"
#include "client/ui/SpriteButton.h"
#include "runtime/Timer.h"

namespace zantalia {

class ImageLoadHelper;

// The panel in which the player takes part in a contest: with what he wears, or with a photo of his album. Then he
// votes on some pairs, and reads whether he is in. It asks for things by way of its contest.
class SpriteEnterContest : public BrowseNode {
public:
    SpriteEnterContest();
    ~SpriteEnterContest() override;

    void renderState(const StateChange& state) override;
    void setPlayerImage(const std::string& image);
    void refreshVoting();
    void onAnswered();  // another try may begin

private:
    struct Slot;
    static constexpr int kWidth = 640, kHeight = 514;

    void buildEnter();
    void buildPhotoEnter();
    void buildVote();
    void buildThanks();
    void showPage(const Ref<runtime::Sprite>& page);
    void refreshEnterImage();
    void refreshPhotoUI();
    void keepTitle() const;
    void forgetTitle() const;
    std::string unfinished() const;
    void setThanksMessage(bool fSuccess);
    void onShare();

    void onEnter();
    void checkFee();
    void onSelectPhoto();
    void onPicked(const Ref<ParamOnPicked>& picked);
    void onCancel();
    void onUpdate();
    void lookForPicture();
    Ref<SpriteButtonText> addButton(const char* key, int width, void (SpriteEnterContest::*onClick)());

    Ref<ContestNode> currentContestNode_;
    Ref<runtime::Sprite> spEnter_, spPhotoEnter_, spVote_, spThanks_;
    Ref<SpriteButtonText> btnEnter_, btnCancel_, btnBack_, btnShare_, btnSelectPhoto_, btnUpdate_;
    // Of the two ways to take part.
    Ref<LocaleTextField> tfEnterTitle_, tfEntryCost_, tfPhotoEnterTitle_, tfPhotoEntryCost_, tfTitleBox_, tfUpdate_;
    Ref<runtime::Sprite> spEntryPhoto_, spSelectedPhoto_;
    // Of the pairs.
    Ref<LocaleTextField> tfVoteRound_, tfVoteQuestion_;
    std::vector<Slot> slots_;
    Ref<ImageLoadHelper> votePictures_;
    Ref<LocaleTextField> tfThanksByline_, tfThanksDetails_;

    Ref<runtime::Timer> looking_;  // for a new picture of the player
    int versionBefore_ = 0;
    bool fReload_ = false;
};

}  // namespace zantalia
