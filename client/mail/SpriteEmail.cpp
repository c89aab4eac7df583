#include "client/mail/SpriteEmail.h"

#include "client/ads/FeaturedOffers.h"
#include "client/assets/ArtLibrary.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/SpriteAvatar.h"
#include "client/boot/Kworld.h"
#include "client/core/PlayerReset.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/web/SystemLink.h"
#include "client/inventory/outfits/HelperSetBox.h"
#include "client/mail/post/EmailWindow.h"
#include "client/model/CacheFamily.h"
#include "client/model/CacheFriends.h"
#include "client/model/Mcache.h"
#include "client/model/MessageHandlerCaches.h"
#include "client/model/Pcache.h"
#include "client/payment/card/CardExpiry.h"
#include "client/profile/FamilyRequests.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfileActions.h"
#include "client/profile/ProfileDisplay.h"
#include "client/profile/ProfilePages.h"
#include "client/profile/ProfileSettings.h"
#include "client/profile/SpriteNpath.h"
#include "client/protocol/PlainMessages.h"
#include "client/shell/IShell.h"
#include "client/shopping/trade/SpriteManageTradeOffers.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static const ProfilePages::Entry kMailPage("email", [](Profile& profile) { return make<SpriteEmail>(profile); });

// --- the boxes ---

static UnreadCounts& unread() {
    static UnreadCounts counts;
    return counts;
}

static const PlayerReset::Entry kForgetUnread([] { unread().clear(); });

// How much waits is said at the icon.
static Ref<DisplayObject> iconOf(const char* art, int count, bool fLarge) {
    auto holder = make<Sprite>();
    auto icon = holder->addChild(ArtLibrary::create(art));
    icon->setScale(44 / icon->width());
    if (count == 0) return holder;
    auto badge = holder->addChild(make<Sprite>());
    DrawUtils::fillCircle(badge->graphics(), 0, 0, 13, Colors::Rose);
    auto text = TextHelper::buildDialogText(
        FS(std::to_string(count)), TextHelper::setFormat(fLarge ? 16 : 20, Klocalefont::BOLD, Colors::White));
    TextHelper::scaleToSize(*text, 22);
    badge->addChild(text)->setPosition(-text->width() / 2, -text->height() / 2);
    badge->setScale(fLarge ? 0.6 : 1.2);
    badge->setPosition(fLarge ? 38 : 10, fLarge ? 8 : 10);
    return holder;
}

static int waitingIn(const Npe* npe);

struct Box {
    const KemmFilter* filter;
    Ref<Npe> npe;
};
static const std::vector<Box>& boxes() {
    const auto box = [](const KemmFilter& filter, const char* art) {
        const FString second = filter.getSecLabel();
        return Box{
            &filter,
            make<Npe>(
                "", [art](Npe& npe, bool fLarge) { return iconOf(art, waitingIn(&npe), fLarge); }, std::nullopt,
                filter.getLabel(), Npe::Children(), true, second.length() ? std::optional(second) : std::nullopt)};
    };
    static const auto& all = *new std::vector<Box>{
        box(KemmFilter::ALL, "inbox_all"), box(KemmFilter::GENERAL, "inbox_messages"),
        box(KemmFilter::NOTIFICATION, "inbox_notifications"), box(KemmFilter::REQUEST, "inbox_friendrequests")};
    return all;
}

static constexpr char kTradesLabel[] = "profile.email.heading_trades";

// What others offer for one's things has a pane of its own.
static const Ref<Npe>& tradesNode() {
    const auto icon = [](Npe& npe, bool fLarge) { return iconOf("trade", waitingIn(&npe), fLarge); };
    static const auto& node = *new Ref<Npe>(make<Npe>("", icon, std::nullopt, LS(kTradesLabel)));
    return node;
}

static int waitingIn(const Npe* npe) {
    if (npe == tradesNode()) return unread().empty() ? 0 : Pcache::playerMe()->getNumTradeOffersUnseen();
    const auto box = std::ranges::find(boxes(), npe, [](const Box& one) { return one.npe.get(); });
    return box == boxes().end() ? 0 : unread()[box->filter->value];
}

// In the sister world only the letters about offers lead to them.
static Npe::Children parts() {
    Npe::Children nodes;
    for (const Box& box : boxes()) nodes.push_back(box.npe);
    if (Kworld::current().fZantalia()) nodes.push_back(tradesNode());
    return nodes;
}

static const KemmFilter* filterOf(const Npe* npe) {
    const auto box = std::ranges::find_if(boxes(), [npe](const Box& one) { return one.npe == npe; });
    return box == boxes().end() ? nullptr : box->filter;
}

static bool isPart(const Npe* npe) { return filterOf(npe) || npe == tradesNode().get(); }

// --- the page ---

SpriteEmail::SpriteEmail(Profile& profile)
    : SpriteProfileContent("profile.path.email"),
      profile_(profile),
      player_(Pcache::playerMe()),
      handler_(make<MessageHandlerEmail>()) {
    ProfilePages::npe("email")->setChildren(parts());
    Emm::htmlWelcome.clear();
    for (int i = 1; i <= 6; ++i) {
        const std::string section = "profile.welcome_text.section" + std::to_string(i);
        Emm::htmlWelcome += "<font face=\"FFF_LT65Bold\">" + LS(section + ".title").toHtml() + "</font><br>" +
                            LS(section + ".text").toHtml() + "<br><br>";
    }
    handler_->listen(EventReceivedMail::RECEIVED_MAIL, this, &SpriteEmail::onCounts);
    handler_->listen(MessageHandlerEmail::NEW_MAIL, this, [this] {
        handler_->requestMail(0, 0);
        if (inbox_) inbox_->lookForNew();
    });
    const auto onCard = [this](Event& event) {
        event.stopImmediatePropagation();
        for (const auto& [kind, inbox] : inboxes_) inbox->deleteCreditCardExpirationMessages();
    };
    addEventListener(EventUpdateCreditCardExpiration::CARD_UPDATED, {this, onCard}, true);
    handler_->requestMail(0, 0);
}

// The boxes have a row of their own.
Ref<Npath> SpriteEmail::crumbs(const Ref<Npath>& npath) {
    auto path = npath->clone();
    if (isPart(path->npeTail())) path->trimTail();
    return path;
}

void SpriteEmail::term() { handler_->close(); }

void SpriteEmail::onCounts(EventReceivedMail& event) {
    const bool fNews = unread() != event.mpint_unreadInbox;
    unread() = event.mpint_unreadInbox;
    if (fNews && path_) getDisplay()->syncDisplay();
}

void SpriteEmail::postSync() {
    SpriteProfileContent::postSync();
    if (directory_) directory_->refreshNpath();
}

void SpriteEmail::visit(const Ref<Npath>& npath, const Npath*) {
    path_ = npath->clone();
    for (const auto& [kind, inbox] : inboxes_) inbox->removeFromParent();
    if (directory_) std::exchange(directory_, nullptr)->removeFromParent();
    if (opened_) std::exchange(opened_, nullptr)->removeFromParent();
    if (trades_) trades_->removeFromParent();
    inbox_ = nullptr;
    if (npath->npeTail() == tradesNode()) {
        if (!trades_) {
            trades_ = make<SpriteManageTradeOffers>(ProfileSettings::kContentWidth, ProfileSettings::contentHeight());
        }
        addChild(trades_);
    } else if (const KemmFilter* filter = filterOf(npath->npeTail())) {
        showInbox(*filter);
    } else {
        showDirectory();
    }
}

void SpriteEmail::showDirectory() {
    directory_ =
        addChild(make<SpriteNpath>(path_, ProfileSettings::kContentWidth, ProfileSettings::contentHeight(), true));
    directory_->setPosition(0, 15);
    directory_->listen(EventNpathNav::NPATH_NAVIGATION, this, [this](EventNpathNav& event) {
        dispatchEvent(EventNpathNav(event.npath));
    });
    auto offer = directory_->addChild(FeaturedOffers::getInstance().getEmailOfferSprite());
    offer->setPosition((ProfileSettings::kContentWidth - 600) / 2, ProfileSettings::contentHeight() - 190);
}

void SpriteEmail::showInbox(const KemmFilter& filter) {
    const int width = ProfileSettings::kContentWidth, height = ProfileSettings::contentHeight(), margin = 4;
    Ref<SpriteInbox>& inbox = inboxes_[filter.value];
    if (!inbox) {
        inbox = make<SpriteInbox>(player_, INBOX_WIDTH - margin, height - 2 * margin, handler_, filter);
        inbox->setPosition(margin, margin);
        inbox->listboxEmm->listen(SpriteListbox::SELECTED_ITEM_CHANGED, this, &SpriteEmail::onSelected);
    }
    inbox_ = addChild(inbox);
    opened_ = addChild(make<SpriteOpenEmm>(player_, width - INBOX_WIDTH - margin, height - 5));
    opened_->setPosition(INBOX_WIDTH + margin, 0);
    opened_->listen(EventUserHyperlink::USER_HYPERLINK, this, [this](EventUserHyperlink& event) {
        profile_.switchUser(event.userid);
    });
    opened_->listen(SpriteOpenEmm::SEE_OFFER, this, [this] { goTo(tradesNode()); });
    opened_->listen(SpriteOpenEmm::OPEN_GIFT, this, &SpriteEmail::openGift);
    const auto updated = [letter = opened_.get()] {
        letter->dispatchEvent(Event(EventUpdateCreditCardExpiration::CARD_UPDATED));
    };
    opened_->listen(SpriteOpenEmm::UPDATE_CARD, this, [this, done = Callback<void()>(opened_, updated)] {
        CardExpiry::askForNew(player_->getCreditCardSubscriptionOrderID(), done);
    });
    connectButtons();
    inbox_->gotoPage(0);
}

void SpriteEmail::connectButtons() {
    const auto connect = [this](SpriteButton& button, std::function<void()> what) {
        button.listen("click", this, [this, &button, what] {
            if (button.fEnabled() && inbox_ && inbox_->emmSelected()) what();
        });
    };
    connect(*opened_->buttonStar, [this] { askToStar(); });
    connect(*opened_->buttonUnStar, [this] {
        inbox_->starEmm(inbox_->emmSelected(), false);
        opened_->showEmm(inbox_->emmSelected());
    });
    connect(*opened_->buttonDelete, [this] { inbox_->deleteEmm(inbox_->emmSelected()); });
    connect(*opened_->buttonReply, [this] { reply(); });
    connect(*opened_->buttonAccept, [this] { answer(true); });
    connect(*opened_->buttonDeny, [this] { answer(false); });
}

// --- the row of boxes ---

ProfileSubnav::Items SpriteEmail::getSubNavMap() {
    if (!path_ || !isPart(path_->npeTail())) return {};
    if (path_->npeTail() == tradesNode()) player_->resetNumTradeOffersUnseen();  // he is looking at them
    ProfileSubnav::Items items;
    for (const Ref<Npe>& npe : parts()) {
        items.push_back({.itemId = int(items.size()),
                         .npeItem = npe,
                         .selected = npe == path_->npeTail(),
                         .fNews = waitingIn(npe.get()) > 0});
    }
    return items;
}

void SpriteEmail::handleSubNavClick(EventSubnavClick& event) { goTo(event.subnavItem.npeItem); }

void SpriteEmail::goTo(const Ref<Npe>& npe) {
    auto path = crumbs(path_);
    path->add(npe);
    dispatchEvent(EventNpathNav(path));
}

Ref<DisplayObject> SpriteEmail::getTitle() {
    auto line = make<Sprite>();
    auto page = line->addChild(buildTitleText(title));
    const Npe* npe = path_ ? path_->npeTail() : nullptr;
    if (!isPart(npe)) return line;
    auto dash = line->addChild(
        TextHelper::buildDialogText(FS("-"), TextHelper::setFormat(20, Klocalefont::NORMAL, Colors::Cream)));
    dash->setPosition(page->width() + 5, 0);
    const KemmFilter* filter = filterOf(npe);
    line->addChild(buildTitleText(filter ? filter->label : kTradesLabel))
        ->setPosition(dash->x() + dash->width() + 5, 0);
    return line;
}

// --- reading ---

void SpriteEmail::onSelected() {
    if (!inbox_ || !opened_) return;
    const Ref<Emm> emm = inbox_->emmSelected();
    if (emm && emm->fPromo && !std::exchange(emm->fRead, true)) inbox_->redraw();
    if (emm && !std::exchange(emm->fRead, true)) {
        handler_->markEMailAsRead({emm->emailid});
        handler_->requestMail(0, 0);
        inbox_->redraw();
        refreshWhatChanged(*emm);
    }
    opened_->showEmm(emm);
    getDisplay()->syncDisplay();
}

void SpriteEmail::refreshWhatChanged(const Emm& emm) {
    IShell* shell = ShellSingleton::instance();
    if (!shell) return;
    if (emm.fGift || emm.fCollectionItem || emm.fFriendElevatorPrize) {
        shell->updateInventory();
    } else if (emm.fReceivedGems) {
        MessageHandlerCaches::instance().requestGemUpdate();
    } else if (emm.fTurningOlder) {
        shell->forceAccountCenterReload();
    } else if (emm.fCrewBoot) {
        Pcache::ensurePlayer({player_->getUserID()}, nullptr, true);  // he has no crew any more
    } else if (emm.fCrewPrize) {
        shell->updateStackables();
    }
}

// --- what one does with a letter ---

// Another letter may have come into its place while he reads the question.
void SpriteEmail::askToStar() {
    const auto star = [this, inbox = inbox_, emm = inbox_->emmSelected()] {
        inbox->starEmm(emm, true);
        if (inbox == inbox_) opened_->showEmm(inbox->emmSelected());
    };
    ask(LS("profile.email.startitle"), LS("profile.email.starbody"), {this, star});
}

void SpriteEmail::reply() {
    const Ref<Emm> emm = inbox_->emmSelected();
    if (CacheFriends::fBlockingMe(emm->useridFrom)) {
        make<DialogMessageBox>(LS("profile.email.blocked.title"), LS("profile.email.blocked.text"), std::nullopt, 400)
            ->showFor(*this);
        return;
    }
    const auto onWriter = [this, emm](ParamsGetPlayerInfo* info) {
        const Player* writer = info ? info->getPlayer(emm->useridFrom) : nullptr;
        if (const auto why = writer ? ProfileActions::refusalToWrite(*writer) : std::nullopt) {
            inform(LS("profile.send_not_allowed"), *why, this);
        } else {
            writeBack(emm);
        }
    };
    Pcache::ensurePlayer({emm->useridFrom}, {this, onWriter}, true);
}

void SpriteEmail::writeBack(const Ref<Emm>& emm) {
    auto window = EmailWindow::showEmailDialog(
        {.useridTo = emm->useridFrom,
         .nameTo = emm->name,
         .subject = "RE: " + emm->getSubject(player_.get()),
         .emailidReplyTo = emm->emailid});
    window->listen(EventEmailRepliedTo::EMAIL_REPLIED_TO, this, [inbox = inbox_](EventEmailRepliedTo& event) {
        // None if he had gone on before the window came: the letters are asked for anew when he is back.
        if (inbox && event.emailid) inbox->emailRepliedTo(*event.emailid);
    });
}

// --- presents that wait in their letter ---

void SpriteEmail::openGift() {
    const Ref<Emm> emm = inbox_->emmSelected();
    if (!emm || !handler_->canSend()) return;
    emm->fResidencyGiftToBeOpened ? openResidencyGift(emm) : openClothingGiftBox(emm);
}

// The letter goes with what it brought, even when the answer came too late for whoever waited.
void SpriteEmail::use(const Ref<Emm>& emm, bool fContents, const FString& words,
                      const Callback<void(EventReceivedItemNotification&)>& used) {
    const auto onUsed =
        [inbox = inbox_, emm, used, box = WaitBox::open({.text = words})](EventReceivedItemNotification* event) {
            const bool fWaited = box->end(event ? WaitBox::End::Answered : WaitBox::End::ConnectionLost);
            if (!event) return;
            if (event->kserror.fSuccess() || event->kserror == Kserror::Missing) inbox->deleteEmm(emm);
            if (fWaited) used(*event);
        };
    Mcache::useItem(emm->getItemid(), emm->getGiftRank(), fContents, {this, onUsed});
}

// The clothes are put on, and kept as an outfit.
void SpriteEmail::openClothingGiftBox(const Ref<Emm>& emm) {
    const auto onItem = [this, emm](ParamsGetItemInfo* info) {
        if (!inbox_) return;  // he has gone on
        if (!info || !info->item() || !profile_.spriteAvatar) return tellOpened(emm, "missing", false);
        const auto onUsed = [this, emm, name = info->item()->getName()](EventReceivedItemNotification& event) {
            const Kserror status = event.kserror;
            if (!status.fSuccess()) return tellOpened(emm, status == Kserror::Missing ? "missing" : "unknown", false);
            const Ref<ClothingManager> clothes = profile_.spriteAvatar->clothingmanager();
            make<HelperSetBox>(profile_.spriteAvatar->spritePerson, clothes)
                ->wearSetAndSaveOutfitFromSetboxOpen(
                    name, event, {this, [this, emm] { tellOpened(emm, "gift_box_opened", true); }});
        };
        use(emm, true, LS("dialog.processing_text"), {this, onUsed});
    };
    Mcache::getItemInfo({emm->getItemid()}, {this, onItem});
}

void SpriteEmail::openResidencyGift(const Ref<Emm>& emm) {
    if (player_->getHasRecurringSubscription() || player_->isPlatinum) {
        const std::string key = "profile.residency_gift.open.error_recurring.";
        inform(LS(key + "title"), LS(key + (player_->isPlatinum ? "club" : "message")), this);
        return;
    }
    const auto onUsed = [this, emm](EventReceivedItemNotification& event) {
        if (event.kserror == Kserror::Missing) return tellOpened(emm, "missing", false);
        if (!event.kserror.fSuccess()) {
            inform(LS("profile.residency_gift.open.title"), LS("profile.residency_gift.open.error"), this);
            return;
        }
        profile_.updateInventory();
        Pcache::ensurePlayer({player_->getUserID()}, nullptr, true);
        tellOpened(emm, "residency_gift.open", true);
    };
    use(emm, false, LS("dialog.loading_text"), {this, onUsed});
}

void SpriteEmail::tellOpened(const Ref<Emm>& emm, const char* key, bool fSuccess) {
    if (!fSuccess) {
        inform(LS("profile.gift_box_open_error.title"), LS(std::string("profile.gift_box_open_error.message_") + key),
               this);
        return;
    }
    const auto sendOneBack = [userid = emm->useridFrom] {
        SystemLink::navigateTo("profile/about.sendgift?userid=" + std::to_string(userid));
    };
    const auto yes = make<Dlb>(LS("profile.gift_box_opened.button_yes"), Dlb::Function(this, sendOneBack));
    make<DialogMessageBox>(
        LS(std::string("profile.") + key + ".title"), LS(std::string("profile.") + key + ".message"),
        DialogBase2::Dlbs{yes, DialogBase2::createDlbNegative(LS("profile.gift_box_opened.button_no"))})
        ->showFor(*this);
}

// --- requests ---

// With a full list of friends the request stays.
void SpriteEmail::answer(bool fYes) {
    const Ref<Emm> emm = inbox_->emmSelected();
    if (emm->fFriendRequest) {
        if (fYes && !profile_.checkOkayToAddFriends()) return;
        handler_->sendFriendRequestReponse(emm->useridFrom, fYes);
        // Who has asked may have thought better of it.
        const auto count = [this](ParamsEnsureFriendList& mine) { profile_.cfriendMe = int(mine.rgfriend.size()); };
        if (fYes) CacheFriends::ensureFriendList(player_->getUserID(), false, {this, count}, true);
    } else if (fYes) {
        const auto onAnswer = [this, inbox = inbox_, emm](SretvalChildRequest& reply) {
            if (reply.kserror != Kserror::Full) inbox->deleteEmm(emm);  // else it can be answered later
            onFamilyAnswer(emm->name, reply.kserror);
        };
        return WaitBox::send(make<SreqChildRequest>(emm->useridFrom, KfamilyAction::ReplyYes), {this, onAnswer});
    } else {
        make<SreqChildRequest>(emm->useridFrom, KfamilyAction::ReplyNo)->send(nullptr);
    }
    inbox_->deleteEmm(emm);
}

void SpriteEmail::onFamilyAnswer(const std::string& name, Kserror status) {
    if (status.fSuccess()) CacheFamily::removeFamily(Interface::userID());
    const FString text =
        status.fSuccess()               ? LS("profile.family.child_success", name)
        : status == Kserror::AlreadyHas ? LS("profile.adopt.error.already_parent")
        : status == Kserror::Full       ? LS("profile.family.full", name)
        : status == Kserror::WrongUser  ? LS("profile.adopt.error.descendant", name)
        : status == Kserror::NotPossible
            ? LS("talk.asks_no_more", name)
            : LS("profile.adopt.error.unexpected");
    inform(LS(status.fSuccess() ? "dialog.title_success" : "dialog.title_error"), text, this);
}

}  // namespace zantalia
