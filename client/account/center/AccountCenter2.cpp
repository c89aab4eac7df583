#include "client/account/center/AccountCenter2.h"

#include "client/account/center/DialogRequestSecretQuestion.h"
#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/boot/Version.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/core/time/Time.h"
#include "client/model/Pcache.h"
#include "client/shell/ShellPages.h"
#include "client/signin/HelperLoginData.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static const ShellPages::Entry kAccountPages[] = {
    ShellPages::Entry("account"), ShellPages::Entry("account/settings"), ShellPages::Entry("account/promotions"),
    ShellPages::Entry("account/sharing")};

static constexpr int kCenterWidth = 750, kCenterHeight = 540, kTabWidth = 150, kTabHeight = 30, kTabsTop = 62,
                     kPagesLeft = 20;

bool AccountCenter2::initComponent(const Ref<NamedValues>&) {
    build();
    GlobalStringResources::bundleGlobal()->listen("complete", this, &AccountCenter2::build);  // another language
    messenger_ = make<SMessengerAccountCenter>();
    Pcache::changed().registerObserver({this, &AccountCenter2::onNews});
    load();
    return true;
}

void AccountCenter2::load() {
    messenger_->sendRequestCharacterDetails(Interface::userID(), {this, &AccountCenter2::onDetails});
}

void AccountCenter2::build() {
    removeChildren();
    const auto paper = addChild(make<Sprite>());
    DrawUtils::fillRoundRect(paper->graphics(), 0, 0, kCenterWidth, kCenterHeight, Colors::Cream, 16);
    FilterHelper::castShadow(*this, *paper, Filter::dropShadow(3, 60, 0, 0.6, 6, 6));
    paper->addChild(ArtLibrary::create("MC_account_street"));
    addChild(
        TextHelper::buildDialogText(LS("account.acc"), TextHelper::setFormat(24, Klocalefont::BOLD, Colors::Cream)))
        ->setPosition(kPagesLeft, 16);
    auto close = addChild(make<SpriteButtonText>(
        Kbutton::Standard(), LS("account.close"), Btncontrol::Function(this, [this] { dispatchEvent(Event("close")); }),
        110));
    close->setPosition((kCenterWidth - close->width()) / 2, kCenterHeight - close->height() - 10);
    if (!player_) return DialogBase2::addLoadingText(*this, kCenterWidth / 2, kCenterHeight / 2, Colors::Violet);
    addStatus(*player_);
    addTabs();
    addFooter(*player_);
}

AccountCenter2::Standing AccountCenter2::standing() {
    const Player* me = Pcache::playerMe();
    if (!me) return {};
    return {me->isMember, me->isPlatinum, me->getDateMembershipExpiration(), me->getDatePlatinumExpiration(),
            HelperLoginData::canBeSaved(*me)};
}

void AccountCenter2::onNews() {
    const Standing before = std::exchange(standing_, standing());
    if (standing_ != before) load();
}

void AccountCenter2::onDetails(ParamsReceivedCharacterDetails* details) {
    if (!details) return;
    player_ = details->player;
    offerSecretQuestion(*player_);
    build();
}

// Once a run of the program.
void AccountCenter2::offerSecretQuestion(const Player& player) {
    static bool fOffered = false;
    if (!player.fRequestSecretQuestion() || std::exchange(fOffered, true)) return;
    make<DialogRequestSecretQuestion>(player.fDemandSecretQuestion())->showModal();
}

void AccountCenter2::addFooter(const Player& player) {
    auto version = TextHelper::buildDialogText(
        FS(Version::getVersion() + ":" + std::to_string(player.getServerID())),
        TextHelper::setFormat(11, Klocalefont::NORMAL, 0x8F7DB8));
    version->setSelectable(true);
    addChild(version)->setPosition(kCenterWidth - kPagesLeft - version->width(), kCenterHeight - 28);
}

void AccountCenter2::addStatus(const Player& player) {
    const auto line = [this](const FString& text, double size, std::uint32_t color, double right, double y) {
        auto field = TextHelper::buildDialogText(text, TextHelper::setFormat(size, Klocalefont::BOLD, color));
        addChild(field)->setPosition(right - field->width(), y);
        return field->x() - 8;
    };
    const char* status = player.isPlatinum ? "account.platinum" : player.isMember ? "account.res" : "account.tour";
    const double left = line(LS(status), 15, Colors::Gold, kCenterWidth - kPagesLeft, 14);
    line(LS("account.status"), 15, Colors::Cream, left, 14);
    const auto until = [](const char* key, std::optional<Date> date) {
        return FS(LS(key).toString() + "   " + Time::formatDate(date));
    };
    const std::optional<Date> member = player.getDateMembershipExpiration(), club = player.getDatePlatinumExpiration();
    const bool fClub = club && *club > 0, fMember = member && *member > 0 && (!fClub || *member > *club);
    double y = 34;
    const auto addDate = [&](const char* key, std::optional<Date> date) {
        line(until(key, date), 12, Colors::Cream, kCenterWidth - kPagesLeft, y);
        y += 17;
    };
    if (fMember) addDate(player.getHasRecurringSubscription() ? "account.newRenew" : "account.newExpires", member);
    if (fClub) {
        addDate(player.getHasRecurringPlatinumSubscription() ? "account.newPlatRenew" : "account.newPlatExpires", club);
    }
}

void AccountCenter2::addTabs() {
    tabs_.clear();
    settings_ = make<AcpanelUserSettings>(messenger_);
    const Ref<Acpanel> panels[] = {
        settings_, make<AcpanelEmailSettings>(messenger_), make<AcpanelCustomSharing>(messenger_)};
    for (const Ref<Acpanel>& panel : panels) {
        auto label = addChild(make<Sprite>());
        label->setPosition(kPagesLeft + int(tabs_.size()) * (kTabWidth + 4), kTabsTop);
        label->setButtonMode(true);
        label->listen("click", this, [this, index = int(tabs_.size())] { gotoTab(index); });
        addChild(panel)->setPosition(kPagesLeft, kTabsTop + kTabHeight);
        tabs_.push_back({panel, label});
    }
    gotoTab(std::min(tab_, int(tabs_.size()) - 1));
}

void AccountCenter2::gotoTab(int index) {
    if (index < 0 || (!tabs_.empty() && index >= int(tabs_.size()))) return;
    tab_ = index;
    for (int i = 0; i < int(tabs_.size()); ++i) {
        const auto& [panel, label] = tabs_[std::size_t(i)];
        const bool fChosen = i == index;
        panel->setVisible(fChosen);
        label->removeChildren();
        label->graphics().clear();

        DrawUtils::fillRoundRect(label->graphics(), 0, 0, kTabWidth, kTabHeight + (fChosen ? 4 : -2),
                                 fChosen ? Colors::Paper : Colors::LilacLight, 8);
        auto text = TextHelper::buildCenteredLabel(
            TextHelper::setFormat(15, Klocalefont::BOLD, fChosen ? Colors::Violet : Colors::Ink), panel->title,
            kTabWidth);
        text->setAutoSize(TextField::AutoSize::None);
        text->setHeight(kTabHeight - 4);
        text->setReduceFontSizeToFit(true);
        text->setTouchable(false);
        label->addChild(text)->setPosition(0, 3);
    }
}

void AccountCenter2::setHideOnlineFriends(bool fHide) {
    if (settings_) settings_->setHideOnlineFriends(fHide);
}

void AccountCenter2::setFoodAutoEquip(bool fAutoEquip) {
    if (settings_) settings_->setFoodAutoEquip(fAutoEquip);
}

static const Components::Entry<AccountCenter2> kAccountCenter2Module("accountcenter");

}  // namespace zantalia
