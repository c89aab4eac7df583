#include "client/party/PartySystem.h"

#include <algorithm>
#include <cmath>

#include "client/account/PlayerSave.h"
#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Kworld.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/boot/TownMemory.h"
#include "client/core/text/HelperString.h"
#include "client/diag/Output.h"
#include "client/model/Kcurrency.h"
#include "client/model/Pcache.h"
#include "client/model/Props.h"
#include "client/party/LazyimgDobParty.h"
#include "client/party/PartySystemMessageHandler.h"
#include "client/party/wizard/DialogAddParty2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/SpriteMoney.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr int kHeaderHeight = 28, kListHeight = 450, kListWidth = 968, kFootTop = 484;
static constexpr int kCharmIntro = 12000349;
static constexpr const char* kCharmPartiesOnly = "charmPartiesOnly";

bool PartySystem::initComponent() {
    auto loading = TextHelper::buildDialogText(LS("shell.events.loading"), Styles::textformatEventTitle);
    Layr::centerX(WIDTH / 2, loading, this);
    Layr::centerY(HEIGHT / 2, {loading});
    loading_ = loading;
    handler_ = make<PartySystemMessageHandler>(
        InfoMessageHandler::Accepted(this, &PartySystem::onAccepted),
        Callback<void()>(this, &PartySystem::refreshPartyList));
    handler_->listen(EventManageParty::ADD_PARTY, this, [this](EventManageParty& event) {
        if (event.status.fSuccess()) sought_ = event.partyID;
    });
    handler_->listen(EventManageParty::DELETE_PARTY, this, &PartySystem::onCalledOff);

    terrace_ = addChild(ArtLibrary::create("Party_Terrace"));
    terrace_->setY(HEIGHT - terrace_->height());
    terrace_->setVisible(false);
    list_ = addChild(make<SpriteListboxLazy>(
        kListWidth, kListHeight,
        SpriteListboxLazy::Options{.cimageToStore = 20, .fSupportSelection = false, .alphaBackground = 0}));
    list_->setPosition(PADDING, kHeaderHeight);
    list_->setFAutoShowScrollbar(true);
    buildSplash();
    buildCreateButton();
    if (Kworld::current().fDazmora()) {
        buildHelp();
        buildFilter();
    }
    listen("addedToStage", this, [this] {
        if (fAccepted_) refreshPartyList();
    });
    constexpr double kSecond = 1000;
    clock_ = make<Timer>(kSecond, 0, Listener(this, &PartySystem::followClock));
    clock_->start();
    return true;
}

void PartySystem::onAccepted() {
    Output::debug("PartySystem: getting events");
    fAccepted_ = true;
    refreshPartyList();
}

void PartySystem::gotoMenu(const std::string& submenu) {
    if (submenu == "wedding" || submenu == "party_set") return createParty();
    sought_ = Long::from64(HelperString::toWholeNumber(submenu).value_or(0));
    refreshPartyList();
}

void PartySystem::createParty() {
    const Player* me = Pcache::playerMe();
    if (me && me->isGuest) return void(PlayerSave::save());
    make<DialogAddParty2>(handler_)->showModal();
}

// --- what always shows ---

void PartySystem::buildHeader() {
    static constexpr const char* kTitles[] = {
        "shell.events.header_what", "shell.events.header_details", "shell.events.header_entry",
        "shell.events.header_when"};
    if (header_) header_->removeFromParent();
    header_ = addChild(make<Sprite>());
    header_->setPosition(PADDING, 0);
    for (int i = 0; i < 4; ++i) {
        const int left = LazyimgDobParty::kColumns[i];
        auto title =
            TextHelper::buildDialogText(LS(kTitles[i]), TextHelper::setFormat(14, Klocalefont::BOLD, Colors::White));
        header_->addChild(title)->setPosition(left + 8, std::min(5.0, kHeaderHeight - title->height()));
        if (left) DrawUtils::fillRect(header_->graphics(), left, 4, 1, kHeaderHeight - 4, Colors::White, 0.35);
    }
    header_->setVisible(false);
}

// The player himself could give a party: that text bobs.
void PartySystem::buildSplash() {
    constexpr int kLeft = 120, kTop = 60, kWidth = WIDTH - 2 * kLeft, kHeight = 360, kIcon = 240;
    splash_ = addChild(make<Sprite>());
    DrawUtils::fillRoundRect(splash_->graphics(), kLeft, kTop, kWidth, kHeight, Colors::White, 24, 0.2);
    auto icon = splash_->addChild(ArtLibrary::create("events_icon"));
    icon->setScale(5);
    icon->setPosition(kLeft + 130, kTop + kHeight / 2);
    const auto text = [&](const char* key, double size, const char* face, int x, int y, int width) {
        auto field = TextHelper::buildCenteredLabel(TextHelper::setFormat(size, face, Colors::White), LS(key), width);
        splash_->addChild(field)->setPosition(x, y);
        return field;
    };
    text("shell.events.noevents.title", 30, Klocalefont::BOLD, kLeft + kIcon, kTop + 110, kWidth - kIcon - 20);
    text("shell.events.noevents.text", 18, Klocalefont::NORMAL, kLeft + kIcon, kTop + 165, kWidth - kIcon - 20);
    auto upsell = text("shell.events.noevents.upsell", 18, Klocalefont::BOLD, WIDTH - 170, 404, 160);
    upsell->listen("enterFrame", upsell, [field = upsell.get(), frame = 0]() mutable {
        constexpr int kFrames = 30;
        frame = (frame + 1) % kFrames;
        field->setY(404 + 5 * std::sin(2 * M_PI * frame / kFrames));
    });
    splash_->setVisible(false);
}

void PartySystem::buildCreateButton() {
    constexpr int kWidth = 145, kHeight = 44;
    auto create = addChild(make<SpriteButtonText>(
        Kbutton::BigOrange(), LS("shell.events.createparty"), Btncontrol::Function(this, &PartySystem::createParty),
        kWidth, kHeight));
    create->setName("createParty");
    create->setPosition(WIDTH - create->width() - PADDING, kFootTop);
}

void PartySystem::buildHelp() {
    const auto onHelp = [] {
        constexpr int kTextWidth = 720, kDialogWidth = 780;
        auto text = make<LocaleTextField>();
        text->setDefaultTextFormat(TextHelper::setFormat(20, Klocalefont::NORMAL, Colors::White));
        text->setMultiline(true);
        text->setWordWrap(true);
        text->setWidth(kTextWidth);
        text->setAutoSize(TextField::AutoSize::Left);
        text->setHtmlText(LS("shell.events.long_help"));
        make<DialogMessageBox>(LS("shell.events.help_label"), DialogRows{Ref<DisplayObject>(text)}, DialogBase2::Dlbs(),
                               kDialogWidth, true)
            ->showModal();
    };
    auto help = addChild(
        make<SpriteButtonText>(Kbutton::Small(), LS("shell.events.help_label"), Btncontrol::Function(this, onHelp)));
    help->setScale(1.3);
    help->setPosition(WIDTH - help->width() - 60, -34);
}

std::string PartySystem::registerName() const { return TownMemory::ofPlayer("partysystem."); }

void PartySystem::buildFilter() {
    constexpr int kWidth = 160;
    fCharmPartiesOnly_ = !SharedObjectHelper::hasValue(kCharmPartiesOnly, registerName()) ||
                         SharedObjectHelper::readBoolean(kCharmPartiesOnly, registerName());
    auto label = addChild(TextHelper::buildDialogText(
        LS("shell.events.party_show_label"), TextHelper::setFormat(14, Klocalefont::BOLD, Colors::White)));
    label->setPosition(PADDING, kFootTop + 12);
    filter_ = addChild(make<SpriteCombobox>(kWidth, SpriteCombobox::Options{.fListAbove = true}));
    filter_->addTextItem(LS("shell.events.all_parties_label"), "all");
    filter_->addTextItem(LS("shell.events.charm_only_label"), "charmonly");
    filter_->selectItem(fCharmPartiesOnly_ ? 1 : 0);
    filter_->setPosition(PADDING + label->width() + 8, kFootTop + 10);
    filter_->listen(
        SpriteCombobox::SELECTED_ITEM_CHANGED, this, [this] { onFilter(filter_->getSelectedIndex() == 1); });
}

void PartySystem::onFilter(bool fCharmPartiesOnly) {
    fCharmPartiesOnly_ = fCharmPartiesOnly;
    refreshPartyList();
    SharedObjectHelper::write(kCharmPartiesOnly, fCharmPartiesOnly, true, registerName());
}

// --- the list ---

void PartySystem::refreshPartyList() {
    loading_->setVisible(list_->rglazyimg().empty());
    Partyinfo::getPartyinfo(true, {this, &PartySystem::onPartyinfo});
}

// Rows that are still true stay as they are.
void PartySystem::lookAgain() {
    const auto onNews = [this](Partyinfo::List now, int gemPartyPassPlayer) {
        const auto isSame = [](const Ref<Partyinfo>& a, const Ref<Partyinfo>& b) { return a->isAs(*b); };
        std::ranges::stable_sort(now, {}, &Partyinfo::dateStart);
        if (!std::ranges::equal(now, rgpartyinfo_, isSame)) onPartyinfo(now, gemPartyPassPlayer);
    };
    if (fAccepted_) Partyinfo::getPartyinfo(true, {this, onNews});
}

void PartySystem::onPartyinfo(const Partyinfo::List& rgpartyinfo, int gemPartyPassPlayer) {
    rgpartyinfo_ = rgpartyinfo;
    gemPartyPassPlayer_ = gemPartyPassPlayer;
    showSought();
    Pcache::waitForPlayerMe({this, &PartySystem::layoutList});
}

// Whoever has just published a party finds it on the list, and so does who comes by a notice of one.
void PartySystem::showSought() {
    const auto sought = std::ranges::find(rgpartyinfo_, sought_, &Partyinfo::partyid);
    const bool fHidden = fCharmPartiesOnly_ && sought != rgpartyinfo_.end() && !(*sought)->fCharmParty();
    if (fHidden) filter_->selectItem(0);
}

void PartySystem::followClock() {
    if (!stage()) return;
    bool fOver = false;
    for (const Ref<Lazyimg>& cell : list_->rglazyimg()) {
        auto& row = static_cast<LazyimgDobParty&>(*cell);
        row.followClock();
        fOver = fOver || row.fOver();
    }
    if (fOver) layoutList();
}

void PartySystem::layoutList() {
    buildHeader();
    if (passes_) passes_->removeFromParent();
    loading_->setVisible(false);
    std::ranges::stable_sort(rgpartyinfo_, {}, &Partyinfo::dateStart);

    SpriteListboxLazy::Cells rows;
    const bool fIntro = Props::Totem::fShowIntroCharmParty();
    if (fIntro) rows.push_back(introRow());
    const Date now = Partyinfo::dateNow();
    for (const Ref<Partyinfo>& party : rgpartyinfo_) {
        if (party->dateEnd <= now || (fCharmPartiesOnly_ && !party->fCharmParty())) continue;
        const bool fMine = party->useridHost == Pcache::useridMe();
        rows.push_back(rowOf(party, party == rgpartyinfo_.back(), fIntro && !fMine));
    }
    list_->showAnew(rows);
    const auto sought = std::ranges::find(rows, sought_.toString(), &Lazyimg::id);
    if (sought_.to64() && sought != rows.end()) {
        list_->ensureVisible(sought->get());
        sought_ = Long();
    }
    const bool fEmpty = list_->rglazyimg().empty();
    const double bottom = kHeaderHeight + double(rows.size()) * LazyimgDobParty::dyHeightRow;
    terrace_->setVisible(!fEmpty && bottom <= terrace_->y());
    list_->setVisible(!fEmpty);
    header_->setVisible(!fEmpty && !rgpartyinfo_.empty());
    splash_->setVisible(fEmpty);
    if (!rgpartyinfo_.empty() && gemPartyPassPlayer_ > 0) showPartyPasses();
}

Ref<LazyimgDobParty> PartySystem::rowOf(const Ref<Partyinfo>& party, bool fLast, bool fDisable) {
    auto row = make<LazyimgDobParty>(party, handler_, fLast, fDisable);
    row->id = party->partyid.toString();
    row->listen("close", this, [this] { dispatchEvent(Event("close")); });
    row->listen("off", this, &PartySystem::refreshPartyList);
    row->listen("callOff", this, [this, id = party->partyid] {
        callingOff_ = WaitBox::open();
        if (!handler_->deleteEvent(id)) callingOff_->end(WaitBox::End::ConnectionLost);
    });
    return row;
}

void PartySystem::onCalledOff(EventManageParty& event) {
    if (!callingOff_ || !std::exchange(callingOff_, nullptr)->end(WaitBox::End::Answered)) return;
    const bool fDone = event.status.fSuccess();
    inform(LS(fDone ? "shell.events.delete.sucess.title" : "dialog.title_error"),
           LS(fDone                              ? "shell.events.delete.sucess.text"
              : event.status == Kserror::TooLate ? "shell.events.error.begins"
                                                 : "shell.events.error.over"));
}

// A party that is always there, until the newcomer has been to it.
Ref<LazyimgDobParty> PartySystem::introRow() {
    constexpr int kHouse = 96050, kNowhere = -1, kCharms = 2;
    PartyEntry intro;
    intro.kind = Kparty::Totem.dbvalue();
    intro.useridHost = kHouse;
    intro.placeid = intro.useridPlaceOwner = kNowhere;
    intro.fInviteFriends = intro.fInviteEveryone = true;
    intro.dateEnd = std::numeric_limits<Date>::max();
    intro.title = LS("shell.events.tut.welcome").toString();
    intro.description = LS("shell.events.tut.message").toString();
    intro.itemidEntranceFee = kCharmIntro;
    intro.countEntranceFee = kCharms;
    return rowOf(make<Partyinfo>(intro), rgpartyinfo_.empty(), false);
}

void PartySystem::showPartyPasses() {
    constexpr int kSize = 18, kRight = 620;
    auto line = addChild(make<Sprite>());
    auto label = TextHelper::buildDialogText(
        LS("shell.events.party_pass_credit"), TextHelper::setFormat(kSize, Klocalefont::NORMAL, Colors::White));
    line->addChild(label);
    line->addChild(make<SpriteMoney>(gemPartyPassPlayer_, Kcurrency::Gem, kSize, Colors::White))
        ->setPosition(label->width() + 8, 0);
    line->setPosition(kRight - line->width(), kFootTop + 10);
    passes_ = line;
}

static const Components::Entry<PartySystem> kPartySystemModule("partysystem");

}  // namespace zantalia
