#include "client/party/wizard/SpritePanelWhoCanAttend.h"

#include "client/boot/Plat.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/party/wizard/SpritePanelScheduleTime.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kRowsTop = 84, kRowHeight = 54, kRowLeft = 78, kToggleWidth = 150, kToggleStep = 160;

template <class... P>
static LString audienceText(const std::string& key, const P&... params) {
    return LS("event_dialog.create.panel_who_can_attend." + key, params...);
}

SpritePanelWhoCanAttend::SpritePanelWhoCanAttend(int width, int height, Ends ends)
    : SpritePanelBase(width, height, audienceText("title"), FString::Empty, true, ends) {
    const Player& me = *Pcache::playerMe();
    auto openTo =
        TextHelper::buildDialogText(audienceText("open_to"), TextHelper::setFormat(14, Klocalefont::BOLD, colorText()));
    addChild(openTo)->setPosition(kRowLeft, kRowsTop - 24);
    addRow({{buttonPublic_, "public"}, {buttonFriends_, "friends"}, {buttonCrew_, "crew"}});
    addRow({{buttonBothGender_, "men_and_women"}, {buttonMaleOnly_, "male_only"}, {buttonFemaleOnly_, "female_only"}});
    addRow({{buttonEverybody_, "everybody"}, {buttonResidentOnly_, "residents"}});
    addLevels();
    buttonCrew_->setVisible(me.crewID > 0);
    (me.isMember ? buttonPublic_ : buttonFriends_)->setFChecked(true);
    buttonBothGender_->setFChecked(true);
    buttonEverybody_->setFChecked(true);
    buttonAllLevels_->setFChecked(true);
    showRights();
    Pcache::changed().registerObserver({this, &SpritePanelWhoCanAttend::showRights});  // he may become a resident here
}

void SpritePanelWhoCanAttend::showRights() {
    const Player* me = Pcache::playerMe();
    if (!me || (notice_ && me->isMember == fMember_)) return;
    fMember_ = me->isMember;
    addNotice();
    for (const Toggle& button : {buttonPublic_, buttonCrew_, buttonMaleOnly_, buttonFemaleOnly_, buttonResidentOnly_,
                                 Toggle(buttonMinLevel_), Toggle(buttonMaxLevel_)}) {
        button->setFEnabled(fMember_);
    }
}

void SpritePanelWhoCanAttend::addNotice() {
    constexpr int kStrip = 40, kButtonHeight = 30;
    if (notice_) notice_->removeFromParent();
    notice_ = addChild(make<Sprite>());
    const TextFormat format = TextHelper::setFormat(14, Klocalefont::NORMAL, fMember_ ? colorText() : Colors::Ink);
    if (fMember_) {
        notice_->addChild(TextHelper::buildDialogText(audienceText("decide"), format))->setPosition(kRowLeft, 24);
    } else {
        notice_->setY(8);
        DrawUtils::fillRoundRect(notice_->graphics(), 0, 0, dxWidth, kStrip, Colors::GoldLight, 12, 1);
        auto notice = notice_->addChild(TextHelper::buildDialogText(audienceText("resident_notice"), format));
        double right = dxWidth;
        if (Plat::current().fSupportsResidencyPurchase()) {
            auto upgrade = notice_->addChild(make<SpriteButtonText>(
                Kbutton::Negative(), audienceText("upgrade_button"),
                Btncontrol::Function(this, [] { SystemLink::navigateTo("payment/upgrade"); }), -1, kButtonHeight));
            right -= upgrade->width() + 8;
            upgrade->setPosition(right, (kStrip - kButtonHeight) / 2);
        }
        TextHelper::scaleToSize(*notice, right - 20);
        notice->setPosition(12, (kStrip - notice->height()) / 2);
    }
}

void SpritePanelWhoCanAttend::addRow(const std::vector<Choice>& choices) {
    const int row = int(rows_.size());
    std::vector<Toggle>& buttons = rows_.emplace_back();
    for (const Choice& choice : choices) {
        const auto select = [this, row, chosen = int(buttons.size())] {
            for (int i = 0; i < int(rows_[row].size()); ++i) rows_[row][i]->setFChecked(i == chosen);
        };
        choice.button = addChild(make<SpriteToggleButtonText>(
            choice.key, audienceText(choice.key), kToggleWidth, SpriteToggleButtonText::Pressed(this, select)));
        choice.button->setPosition(kRowLeft + int(buttons.size()) * kToggleStep, kRowsTop + row * kRowHeight);
        buttons.push_back(choice.button);
    }
}

void SpritePanelWhoCanAttend::addLevels() {
    auto place = [this, i = 0](const Ref<SpriteToggleButtonText>& button) mutable {
        addChild(button)->setPosition(kRowLeft + i++ * kToggleStep, kRowsTop + int(rows_.size()) * kRowHeight);
    };
    buttonAllLevels_ = make<SpriteToggleButtonText>(
        "all_levels", audienceText("all_levels"), kToggleWidth,
        Callback<void()>(this, &SpritePanelWhoCanAttend::onAllLevels));
    const Callback<void()> onLevel(this, &SpritePanelWhoCanAttend::onLevel);
    buttonMinLevel_ = make<SpriteToggleButtonNumber>("min_level", audienceText("min_level"), kToggleWidth, onLevel);
    buttonMaxLevel_ = make<SpriteToggleButtonNumber>("max_level", audienceText("max_level"), kToggleWidth, onLevel);
    place(buttonAllLevels_);
    place(buttonMinLevel_);
    place(buttonMaxLevel_);
}

void SpritePanelWhoCanAttend::onAllLevels() {
    buttonMinLevel_->setFChecked(false);
    buttonMaxLevel_->setFChecked(false);
    onLevel();
}

void SpritePanelWhoCanAttend::onLevel() {
    for (const Ref<SpriteToggleButtonNumber>& button : {buttonMinLevel_, buttonMaxLevel_}) {
        if (!button->fChecked()) button->clearValue();
    }
    buttonAllLevels_->setFChecked(!buttonMinLevel_->fChecked() && !buttonMaxLevel_->fChecked());
}

void SpritePanelWhoCanAttend::updateButtonResidentOnly(int placeid) {
    const bool fForResidents = placeid == SpritePanelScheduleTime::kPlaceVIPOnly;
    buttonEverybody_->setVisible(!fForResidents);
    buttonEverybody_->setFChecked(!fForResidents);
    buttonResidentOnly_->setFChecked(fForResidents);
    buttonResidentOnly_->setX(kRowLeft + (fForResidents ? 0 : kToggleStep));
}

// --- the check ---

FString SpritePanelWhoCanAttend::whatIsWrong() const {
    const bool fMin = buttonMinLevel_->fChecked(), fMax = buttonMaxLevel_->fChecked();
    const int min = buttonMinLevel_->value(), max = buttonMaxLevel_->value();
    const int level = int(Pcache::playerMe()->level);
    if (fMin && min <= 0) return audienceText("error.min_level");
    if (fMax && max <= 0) return audienceText("error.max_level");
    if (fMin && fMax && min > max) return audienceText("error.min_max");
    if (fMin && min > level) return audienceText("error.player_too_low", min, level);
    if (fMax && max < level) return audienceText("error.player_too_high", max, level);
    return FString::Empty;
}

void SpritePanelWhoCanAttend::validate(Validated function) {
    const FString wrong = whatIsWrong();
    const bool fGood = wrong == FString::Empty;
    if (!fGood) showError(wrong);
    function(fGood);
}

void SpritePanelWhoCanAttend::updateEventMessage(PartyWish& wish) {
    constexpr int kEverybody = 0, kWomen = 1, kMen = 2;
    wish.fInviteCrew = buttonCrew_->fChecked();
    wish.fInviteFriends = buttonFriends_->fChecked();
    wish.fInviteEveryone = buttonPublic_->fChecked();
    wish.fInviteResidentsOnly = buttonResidentOnly_->fChecked();
    wish.levelMin = buttonMinLevel_->fChecked() ? buttonMinLevel_->value() : 0;
    wish.levelMax = buttonMaxLevel_->fChecked() ? buttonMaxLevel_->value() : PartyWish::kNoLimit;
    wish.gender = buttonFemaleOnly_->fChecked() ? kWomen : buttonMaleOnly_->fChecked() ? kMen : kEverybody;
}

}  // namespace zantalia
