#include "client/contests/SpriteEnterContest.h"

#include "client/assets/ArtLibrary.h"
#include "client/assets/ImageLoadHelper.h"
#include "client/boot/Interface.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/protocol/LockedFeatures.h"
#include "client/shell/social/SocialHelper.h"
#include "client/ui/CleanText.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/Unfinished.h"

namespace zantalia {

using namespace runtime;

static constexpr int kPhotoWidth = 360, kPhotoHeight = 270, kFigureWidth = 200, kFigureHeight = 300;
static constexpr int kSlotWidth = 200, kSlotHeight = 250, kMargin = 26;

static std::string noTitle() { return LS("contests.enterdesc").toString(); }

struct SpriteEnterContest::Slot {
    Ref<Sprite> frame, picture;
    Ref<LocaleTextField> name;
    Ref<SpriteButtonText> vote;
};

static Ref<Sprite> addFrame(Container& parent, double x, double y, int width, int height) {
    auto frame = parent.addChild(make<Sprite>());
    frame->setPosition(x, y);
    DrawUtils::fillRoundRect(frame->graphics(), 0, 0, width, height, Colors::PlumLight, 10, 0.8);
    return frame;
}

// Who stands, stands at the foot; photos hang in the middle.
static void placeIn(DisplayObject& picture, int width, int height) {
    SpriteHelper::scaleToFit(picture, width - 12, height - 12, true);
    const double below = height - picture.height() - 6;
    picture.setPosition((width - picture.width()) / 2, picture.width() > picture.height() ? below / 2 : below);
}

SpriteEnterContest::SpriteEnterContest() : slots_(2) {
    setName("enterContest");
    setPosition(261, 600);
    addChild(ArtLibrary::create("Contest_Hall"))->setPosition(4, 4);
    buildEnter();
    buildPhotoEnter();
    buildVote();
    buildThanks();
    btnEnter_ = addButton("contests.entercontest", 150, &SpriteEnterContest::onEnter);
    btnCancel_ = addButton("contests.cancel", 100, &SpriteEnterContest::onCancel);
    btnBack_ = addButton("contests.backtocontests", 130, &SpriteEnterContest::onCancel);
    btnShare_ = addButton("profile.button.fbshare", 130, &SpriteEnterContest::onShare);
    btnShare_->setX(kWidth - kMargin - 272);
    btnEnter_->setX(kWidth - kMargin - 150);
    btnCancel_->setX(btnEnter_->x() - 112);
    btnBack_->setX(kWidth - kMargin - 130);
    showPage(nullptr);
    Unfinished::watch(*this, {this, &SpriteEnterContest::keepTitle});
}

SpriteEnterContest::~SpriteEnterContest() = default;

Ref<SpriteButtonText> SpriteEnterContest::addButton(const char* key, int width, void (SpriteEnterContest::*onClick)()) {
    auto button = addChild(
        make<SpriteButtonText>(Kbutton::ZTStandard(), LS(key), Btncontrol::Function(this, onClick), width, 32));
    button->setName(key);
    button->setY(kHeight - 44);
    return button;
}

// --- its pages ---

void SpriteEnterContest::buildEnter() {
    spEnter_ = make<Sprite>();
    const auto text = [this](double x, double y, const TextFormat& format) {
        return TextHelper::addDialogText(*spEnter_, FString::Empty, x, y, format, Colors::Cream);
    };
    tfEnterTitle_ = text(kMargin, 20, Styles::textformatContestBrowserTitle);
    TextHelper::addDialogText(
        *spEnter_, LS("contests.yourcurrent"), kMargin, 58, Styles::textformatContestBrowserMedium);
    spEntryPhoto_ = addFrame(*spEnter_, kMargin, 84, kFigureWidth, kFigureHeight);
    auto details =
        spEnter_->addChild(TextHelper::buildWrappedText(Styles::textformatEventTextWhite, LS("contests.details"), 320));
    details->setPosition(260, 90);
    tfUpdate_ = text(260, 190, Styles::textformatEventTextWhite);
    tfUpdate_->setText(LS("contests.imageoutofdate"));
    btnUpdate_ = spEnter_->addChild(make<SpriteButtonText>(
        Kbutton::ZTStandard(), LS("contests.update"), Btncontrol::Function(this, &SpriteEnterContest::onUpdate), 130,
        30));
    btnUpdate_->setPosition(260, 216);
    tfEntryCost_ = text(260, 350, Styles::textformatContestBrowserGroups);
}

void SpriteEnterContest::buildPhotoEnter() {
    spPhotoEnter_ = make<Sprite>();
    tfPhotoEnterTitle_ =
        TextHelper::addDialogText(*spPhotoEnter_, FString::Empty, kMargin, 20, Styles::textformatContestBrowserTitle);
    auto frame = addFrame(*spPhotoEnter_, kMargin, 58, kPhotoWidth + 4, kPhotoHeight + 4);
    DrawUtils::fillRect(frame->graphics(), 0, 0, kPhotoWidth + 4, kPhotoHeight + 4, Colors::Paper);
    DrawUtils::fillRect(frame->graphics(), 2, 2, kPhotoWidth, kPhotoHeight, Colors::Ink);
    spSelectedPhoto_ = frame->addChild(make<Sprite>());
    spSelectedPhoto_->setPosition(2, 2);
    btnSelectPhoto_ = spPhotoEnter_->addChild(make<SpriteButtonText>(
        Kbutton::ZTStandard(), LS("contests.selpho"), Btncontrol::Function(this, &SpriteEnterContest::onSelectPhoto),
        160, 34));
    btnSelectPhoto_->setName("selectPhoto");
    tfPhotoEntryCost_ =
        TextHelper::addDialogText(*spPhotoEnter_, FString::Empty, kMargin, 400, Styles::textformatContestBrowserGroups);
}

void SpriteEnterContest::buildVote() {
    spVote_ = make<Sprite>();
    TextHelper::addDialogText(
        *spVote_, LS("contests.completeyour"), kMargin, 16, Styles::textformatContestBrowserTitle);
    auto help =
        spVote_->addChild(TextHelper::buildWrappedText(Styles::textformatEventTextWhite, LS("contests.helpvote"), 500));
    help->setPosition(kMargin, 42);
    tfVoteRound_ = TextHelper::addDialogText(*spVote_, FString::Empty, kWidth - 70, 12, Styles::textformatButtonHuge);
    tfVoteQuestion_ =
        TextHelper::addDialogText(*spVote_, FString::Empty, kMargin, 92, Styles::textformatContestBrowserGroups);
    for (int i = 0; i < 2; ++i) {
        Slot& slot = slots_[std::size_t(i)];
        const double x = i ? kWidth / 2 + 30 : kWidth / 2 - 30 - kSlotWidth;
        slot.frame = addFrame(*spVote_, x, 118, kSlotWidth, kSlotHeight);
        slot.picture = slot.frame->addChild(make<Sprite>());
        slot.name = spVote_->addChild(
            TextHelper::buildCenteredLabel(Styles::textformatContestBrowserMedium, FString::Empty, kSlotWidth));
        slot.name->setPosition(x, 374);
        slot.vote = spVote_->addChild(make<SpriteButtonText>(
            Kbutton::BlueShell(), LS("contests.vote"),
            Btncontrol::Function(this, [this, i] { i ? currentContestNode_->vote2() : currentContestNode_->vote1(); }),
            120, 34));
        slot.vote->setName(i ? "voteRight" : "voteLeft");
        slot.vote->setPosition(x + (kSlotWidth - 120) / 2, 400);
    }
}

void SpriteEnterContest::buildThanks() {
    spThanks_ = make<Sprite>();
    tfThanksByline_ = TextHelper::addDialogText(*spThanks_, FString::Empty, kMargin, 16, Styles::textformatEventTitle);
    tfThanksDetails_ = spThanks_->addChild(
        TextHelper::buildWrappedText(Styles::textformatEventTextWhite, FString::Empty, kWidth - 2 * kMargin));
    tfThanksDetails_->setPosition(kMargin, 46);
}

void SpriteEnterContest::showPage(const Ref<Sprite>& page) {
    SpriteHelper::removeIfPresent({spEnter_, spPhotoEnter_, spVote_, spThanks_});
    if (page) addChildAt(page, 1);  // in the hall
    const bool fEntry = page && (page == spEnter_ || page == spPhotoEnter_);
    btnEnter_->setVisible(fEntry);
    btnCancel_->setVisible(fEntry);
    btnBack_->setVisible(page && page == spThanks_);
    btnShare_->setVisible(false);
}

void SpriteEnterContest::renderState(const StateChange& state) {
    switch (state.stateName) {
        case StateChange::BASE:
        case StateChange::ACTIVE:
            setPosition(261, 600);
            refreshPhotoUI();
            return showPage(nullptr);
        case StateChange::OFFSCREENDONE: {
            // Each column says that it has come to its place.
            if (currentContestNode_ == state.targetNode && btnEnter_->visible()) return;
            currentContestNode_ = state.targetNode;
            setPosition(261, 40);
            refreshPhotoUI();
            refreshEnterImage();
            const bool fPhoto = currentContestNode_->record().dbKind == ContestRecord::PHOTOTYPE;
            btnEnter_->setFEnabled(!fPhoto);
            tfUpdate_->setVisible(true);
            btnUpdate_->setVisible(true);
            return showPage(fPhoto ? spPhotoEnter_ : spEnter_);
        }
        case StateChange::PREENTER:
            forgetTitle();
            showPage(spVote_);
            return refreshVoting();
        case StateChange::ENTERED:
        case StateChange::ENTERFAILED:
            currentContestNode_ = state.targetNode;
            setPosition(261, 40);
            setThanksMessage(state.stateName == StateChange::ENTERED);
            forgetTitle();
            showPage(spThanks_);
            return btnShare_->setVisible(state.stateName == StateChange::ENTERED && SocialHelper::isConnected());
        default:
            return;
    }
}

void SpriteEnterContest::refreshEnterImage() {
    const FString title = currentContestNode_->getTitle();
    tfEnterTitle_->setText(LS("contests.enterstring", title));
    tfPhotoEnterTitle_->setText(LS("contests.photoenterstring", title));
    tfEntryCost_->setText(LS("contests.entercost", currentContestNode_->record().dbCoins));
    tfPhotoEntryCost_->setText(LS("contests.photoentercost", currentContestNode_->record().dbCoins));
}

void SpriteEnterContest::setThanksMessage(bool fSuccess) {
    tfThanksByline_->setText(LS(fSuccess ? "contests.thankyou" : "contests.weresorry"));
    tfThanksDetails_->setText(LS(fSuccess ? "contests.thanksmessage" : "contests.onetime"));
}

void SpriteEnterContest::onShare() {
    const bool fPhoto =
        currentContestNode_->record().dbKind == ContestRecord::PHOTOTYPE && currentContestNode_->photoPick;
    const FString title = currentContestNode_->getTitle();
    Player& me = *Pcache::playerMe();
    SocialHelper::publishTouch(
        {.trackingTag = "enterContest",
         .title = LS(fPhoto ? "contests.photo.sharetitle" : "contests.sharetitle", title).toString(),
         .description =
             LS(fPhoto ? "contests.photo.sharedescription" : "contests.sharedescription", me.getLongName(), title)
                 .toString(),
         .linkArgs = "?act=contest|" + std::to_string(currentContestNode_->record().dbContestID),
         .imgUrl = fPhoto ? currentContestNode_->photoPick->phto->urlImage : me.getBodyUrl()});
}

// --- taking part ---

void SpriteEnterContest::onEnter() {
    if (currentContestNode_->record().dbKind != ContestRecord::PHOTOTYPE) return checkFee();
    CleanText::whenClean(tfTitleBox_->text(), {this, &SpriteEnterContest::checkFee}, CleanText::kEverybody);
}

void SpriteEnterContest::checkFee() {
    const int fee = currentContestNode_->record().dbCoins;
    if (Pcache::playerMe()->money.to64() < fee) {
        make<DialogMessageBox>(LS("contests.errorenter"), LS("contests.twentycoins", fee, fee),
                               DialogBase2::Dlbs{DialogBase2::createDlbClose()}, 360)
            ->showModal();
        return;
    }
    btnEnter_->setFEnabled(false);  // until the answer: a second tap would be a second entry
    currentContestNode_->enterContest(tfTitleBox_->text());
}

void SpriteEnterContest::onAnswered() { btnEnter_->setFEnabled(true); }

void SpriteEnterContest::onCancel() {
    forgetTitle();
    raise("back");
}

void SpriteEnterContest::onSelectPhoto() {
    const Player& me = *Pcache::playerMe();
    if (me.canUseCamera()) {
        make<PhotoPicker>(PhotoPicker::Picked(this, &SpriteEnterContest::onPicked), me.getUserID())->showModal();
        return;
    }
    make<DialogMessageBox>(
        LS("contests.locked.camera.title"), LS("contests.locked.camera", LockedFeatures::kUseCamera.getLevelRequired()),
        std::nullopt, 360)
        ->showModal();
}

void SpriteEnterContest::onPicked(const Ref<ParamOnPicked>& picked) {
    if (!currentContestNode_) return;
    currentContestNode_->photoPick = picked;
    btnEnter_->setFEnabled(true);
    spSelectedPhoto_->removeChildren();
    spSelectedPhoto_->addChild(make<SpriteLoader>(kPhotoWidth, kPhotoHeight, picked->phto->urlImage));
    btnSelectPhoto_->setLabel(LS("contests.seladifpho"));
    btnSelectPhoto_->setPosition(kMargin + kPhotoWidth + 24, 58);
    tfTitleBox_->setVisible(true);
    const std::string begun = Unfinished::take(unfinished());
    if (!begun.empty()) tfTitleBox_->setText(begun);
}

std::string SpriteEnterContest::unfinished() const {
    return "photo title " + std::to_string(currentContestNode_->record().dbContestID);
}

void SpriteEnterContest::keepTitle() const {
    const bool fBegun = btnEnter_->visible() && tfTitleBox_->visible() && tfTitleBox_->text() != noTitle();
    if (fBegun) Unfinished::keep(unfinished(), tfTitleBox_->text());
}

// As long as it shows: later, nobody knows whether he had begun one.
void SpriteEnterContest::forgetTitle() const {
    tfTitleBox_->setText("");
    keepTitle();
}

void SpriteEnterContest::refreshPhotoUI() {
    spSelectedPhoto_->removeChildren();
    btnSelectPhoto_->setLabel(LS("contests.selpho"));
    btnSelectPhoto_->setPosition(
        kMargin + 2 + (kPhotoWidth - btnSelectPhoto_->width()) / 2, 58 + kPhotoHeight / 2 - 16);
    if (tfTitleBox_) tfTitleBox_->removeFromParent();
    tfTitleBox_ =
        spPhotoEnter_->addChild(DialogBase2::buildTextEntry(kPhotoWidth, 26, false, false, FString(noTitle())));
    tfTitleBox_->setName("photoTitle");
    tfTitleBox_->listen("focusIn", tfTitleBox_, [field = tfTitleBox_.get()] {
        if (field->text() == noTitle()) field->setText("");
    });
    tfTitleBox_->setMaxChars(ContestRecord::kLongestTitle);
    tfTitleBox_->setRestrict("a-zA-Z0-9 ");
    tfTitleBox_->setPosition(kMargin + 2, 58 + kPhotoHeight + 18);
    tfTitleBox_->setVisible(false);
}

// --- how the player looks ---

void SpriteEnterContest::setPlayerImage(const std::string& image) {
    spEntryPhoto_->removeChildren();
    if (image.empty()) return;
    auto picture = spEntryPhoto_->addChild(make<SpriteLoader>(kFigureWidth - 12, kFigureHeight - 12, image));
    picture->setPosition(6, 6);
}

// The shell takes the pictures behind its back; the player's record tells when the server has them.
void SpriteEnterContest::onUpdate() {
    constexpr double kLookEvery = 3000;
    constexpr int kLooks = 10;
    btnUpdate_->setVisible(false);
    btnEnter_->setFEnabled(false);  // or he would enter with the old picture
    tfUpdate_->setText(LS("contests.updating"));
    versionBefore_ = Pcache::playerMe()->imageVersion;
    fReload_ = false;
    SystemLink::navigateTo("profile?imagecap=true");
    looking_ = make<Timer>(kLookEvery, kLooks, Listener(this, &SpriteEnterContest::lookForPicture));
    looking_->start();
}

void SpriteEnterContest::lookForPicture() {
    const Player& me = *Pcache::playerMe();
    const bool fLast = looking_->currentCount() >= looking_->repeatCount();
    if (!fReload_ && me.imageVersion != versionBefore_) {
        fReload_ = true;
        if (!fLast) return;
    }
    if (!fReload_ && !fLast) return;
    looking_->stop();
    if (spEnter_->parent()) btnEnter_->setFEnabled(true);
    tfUpdate_->setVisible(false);
    tfUpdate_->setText(LS("contests.imageoutofdate"));
    if (fReload_) setPlayerImage(me.getBodyUrl());
}

// --- pairs ---

void SpriteEnterContest::refreshVoting() {
    const int round = int(currentContestNode_->candidateVoteRound);
    const EntrantPair& pair = currentContestNode_->candidates.at(std::size_t(round));
    tfVoteRound_->setText(std::to_string(int(currentContestNode_->candidates.size()) - round));
    tfVoteQuestion_->setText(LS("contests.whichof2", currentContestNode_->getTitle()));
    if (votePictures_) votePictures_->stop();
    std::vector<std::string> urls;
    for (const Entrant& one : pair.entrants) {
        Slot& slot = slots_[urls.size()];
        slot.picture->removeChildren();
        slot.name->setText(one.entryName);
        urls.push_back(currentContestNode_->pictureOf(one.entryURL, Interface::getPathDynamicContests()));
    }
    votePictures_ = make<ImageLoadHelper>(
        urls, ImageLoadHelper::Loaded(this, [this](ImageLoadHelper& from, int index) {
            if (&from != votePictures_.get() || !from.getContent(index)) return;
            auto picture = slots_[std::size_t(index)].picture->addChild(from.getContent(index));
            placeIn(*picture, kSlotWidth, kSlotHeight);
        }));
    votePictures_->load();
}

}  // namespace zantalia
