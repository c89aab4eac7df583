#include "client/party/charm/HelperTotemParty.h"

#include "client/boot/Plat.h"
#include "client/core/web/SystemLink.h"
#include "client/diag/Output.h"
#include "client/diag/Serverlog.h"
#include "client/model/Pcache.h"
#include "client/model/Props.h"
#include "client/model/RoomMessages.h"
#include "client/party/charm/DialogPartyBouncer.h"
#include "client/party/charm/SpriteTotemPartyTrigger.h"
#include "client/rooms/Room.h"
#include "client/shell/ServerNews.h"
#include "client/shell/ShellConnection.h"
#include "client/shopping/HelperBuyItem.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldEvent.h"

namespace zantalia {

using namespace runtime;

static constexpr const char* kOutside = "place/districts/dazmora/exterior";

static bool isRoomFree() {
    const ShellCommands* shell = ShellConnection::shell();
    return !shell || shell->isRoomFree();
}

static void onGift(Shell&, const MessageBody&) {
    const auto party = Partyinfo::getTotemParty();
    if (!party) return;
    party->onPartyGiftReceived();
    SystemLink::toast(LS("toaster.partycharms").toString() + "&icon=MC_QV_Starrate");
}
static const ServerNews::Entry kGift(MsgTag::kTagMessagePartyGiftReceived, &onGift);

HelperTotemParty::HelperTotemParty(Container& spriteParent, const Ref<WorldClientInterface>& wci, int cplayer)
    : cplayer_(std::max(1, cplayer)), spriteParent_(&spriteParent), wci_(wci) {
    wci_->listen(WorldEvent::RECEIVED_MESSAGE, this, &HelperTotemParty::onMessage);
    spriteParent_->listen("removedFromStage", this, &HelperTotemParty::handleRoomExit);
}

HelperTotemParty::~HelperTotemParty() = default;

// --- who begins ---

void HelperTotemParty::handleRoomLoaded(int useridOwner) {
    useridOwner_ = useridOwner;
    Partyinfo::setTotemParty(Ref<HelperTotemParty>(this));
    Partyinfo::getPartyinfo(
        false, {this, [this](const Partyinfo::List& rgpartyinfo, int) {
                    if (!fHere_) return;
                    const Ref<Partyinfo> party = Partyinfo::getHostCharmParty(useridOwner_, rgpartyinfo);
                    if (party) return startHostParty(party);
                    checkForBouncer();
                }});
}

void HelperTotemParty::startHostParty(const Ref<Partyinfo>& partyinfo) {
    make<SreqHostParty>(SreqHostParty::KactionStartHosting, partyinfo->partyid)
        ->send({this, [this, partyinfo](SretvalHostParty* reply) {
                    if (reply && fHere_) onHosting(*partyinfo, *reply);
                }});
}

void HelperTotemParty::onHosting(const Partyinfo& party, const SretvalHostParty& reply) {
    const Kserror& kserror = reply.kserror;
    if (kserror == Kserror::TooSoon || kserror == Kserror::TooLate || kserror == Kserror::AlreadyTaken) return;
    if (kserror == Kserror::InvalidState || kserror == Kserror::WrongPlace) {
        if (party.useridHost == Pcache::useridMe()) {
            showModal(make<DialogMessageBox>(
                LS("totem_party.host.trigger.title"), FString(Props::Shell::stWrongServerNeedRefresh())));
        }
        return;
    }
    if (!kserror.fSuccess() && kserror != Kserror::AlreadyHas) {
        Serverlog::send("Error from HostParty: " + std::to_string(kserror.code()));
        showModal(make<DialogMessageBox>(LS("totem_party.host.error.title"), LS("totem_party.host.error")));
    }
    checkForBouncer();
}

// The host at once, his guests a little later: perhaps he is not there.
void HelperTotemParty::notifyPartyEventStarted(const Ref<Partyinfo>& partyinfo) {
    constexpr double kHostFirst = 10000;
    if (!fHere_ || partyinfo->useridHost != useridOwner_ || !partyinfo->fCharmParty()) return;
    if (useridOwner_ == Pcache::useridMe()) return startHostParty(partyinfo);
    Delayer::call(kHostFirst, {this, [this, partyinfo] {
                                   if (fHere_) startHostParty(partyinfo);
                               }});
}

void HelperTotemParty::onMessage(WorldEvent& event) {
    const Message& message = *event.getMessage();
    if (message.getTag() == MsgTag::kTagMessagePartyStarting) {
        if (readRecord<PartyStartingNews>(message).userid != Pcache::useridMe()) checkForBouncer();
    } else if (message.getTag() == MsgTag::kTagMessagePeopleStatus) {
        const auto here = readRecord<PeopleList>(message).people;
        if (!here) return;
        cplayer_ = std::max(1, int(std::ranges::count(here->list, true, &PersonInfo::fPlayer)));
        if (spritePartyTrigger_) spritePartyTrigger_->setCplayer(cplayer_);
    }
}

// --- the bouncer ---

void HelperTotemParty::checkForBouncer() {
    make<SreqPartyBouncer>(SreqPartyBouncer::KactionWantsToEnter)->send({this, [this](SretvalPartyBouncer* reply) {
                                                                             if (reply && fHere_) onBouncer(*reply);
                                                                         }});
}

void HelperTotemParty::onBouncer(const SretvalPartyBouncer& reply) {
    const Kpartyroom* room = reply.kpartyroom();
    if (!room) return Output::error("Unhandled Kpartyroom: " + std::to_string(reply.type));
    if (*room == Kpartyroom::Main) {
        if (reply.fEntranceFee() && !std::exchange(fBouncerHasBeenShown_, true)) showBouncerWithFee(reply);
    } else if (*room == Kpartyroom::Overflow || *room == Kpartyroom::PartyOver) {
        const bool fOver = *room == Kpartyroom::PartyOver;
        showModal(make<DialogMessageBox>(
            LS("totem_party.bouncer.message.title"),
            LS(fOver ? "totem_party.bouncer.message.party_over" : "totem_party.bouncer.message.overflow")));
    }
}

void HelperTotemParty::showBouncerWithFee(const SretvalPartyBouncer& reply) {
    const int gems = reply.gems;
    const bool fPasses = reply.fCanPayWithPartyPasses();
    dialog_ = make<DialogPartyBouncer>(
        reply, Callback<void()>(this, [this, gems, fPasses] { onAgrees(gems, fPasses); }),
        Callback<void()>(this, &HelperTotemParty::bounce));
    showModal(dialog_);
    waitForAnswer();
}

// Whoever can't make up his mind is shown out. Nobody hurries him before he sees the room, nor while he does something
// else over it, such as buying gems.
void HelperTotemParty::waitForAnswer() {
    constexpr double kPatience = 40000, kLookAgain = 2000;
    if (countdown_) std::exchange(countdown_, nullptr)->cancel();
    if (!fHere_) return;
    const bool fSeen = wci_->getRoom() && wci_->getRoom()->isRevealed() && isRoomFree();
    countdown_ = fSeen ? Delayer::call(kPatience, {this, &HelperTotemParty::losePatience})
                       : Delayer::call(kLookAgain, {this, &HelperTotemParty::waitForAnswer});
}

void HelperTotemParty::losePatience() { isRoomFree() ? bounce() : waitForAnswer(); }

void HelperTotemParty::closeDialog() {
    if (countdown_) std::exchange(countdown_, nullptr)->cancel();
    if (const Ref<SpriteModal> dialog = std::exchange(dialog_, nullptr)) dialog->close();
}

void HelperTotemParty::bounce() {
    closeDialog();
    if (fHere_) SystemLink::navigateTo(kOutside);
}

void HelperTotemParty::onAgrees(int gemEntryFee, bool fPasses) {
    if (countdown_) std::exchange(countdown_, nullptr)->cancel();
    if (!fPasses && int(Pcache::playerMe()->getGems()) < gemEntryFee) {
        return showError(LS("totem_party.bouncer.error.not_enough_gems"));
    }
    make<SreqPartyBouncer>(SreqPartyBouncer::KactionAgreesToFee, gemEntryFee)
        ->send({this, [this, gemEntryFee, fPasses](SretvalPartyBouncer* reply) {
                    if (!fHere_) return;
                    if (!reply) return bounce();
                    onAgreed(*reply, gemEntryFee, fPasses);
                }});
}

void HelperTotemParty::onAgreed(const SretvalPartyBouncer& reply, int gemEntryFee, bool fPasses) {
    const Kserror& kserror = reply.kserror;
    if (kserror == Kserror::InsufficientMoney) return showError(LS("totem_party.bouncer.error.not_enough_gems"));
    if (kserror == Kserror::Full) return showError(LS("totem_party.bouncer.error.room_full"));
    if (!kserror.fSuccess()) return showError(LS("totem_party.bouncer.error.price"));
    closeDialog();
    HelperBuyItem::gemTotemPartyCommitment = fPasses ? 0 : gemEntryFee;
    addPartyTriggerUI(gemEntryFee, fPasses);
}

void HelperTotemParty::showError(const FString& text) {
    closeDialog();
    auto box = make<DialogMessageBox>(
        LS("totem_party.bouncer.error.title"), text, DialogBase2::Dlbs{DialogBase2::createDlbClose()});
    box->listen("close", this, [this] {
        if (dialog_) bounce();
    });
    dialog_ = box;
    showModal(dialog_);
    waitForAnswer();
}

void HelperTotemParty::showModal(const Ref<SpriteModal>& dialog) {
    constexpr int kWidth = 990, kHeight = 658;
    dialog->showModal(spriteParent_.get(), Colors::Black, 0.5, kWidth, kHeight);
}

// --- waiting for the charms ---

// Whoever was away for long is asked anew. Servers that have begun anew don't know that the party goes on.
void HelperTotemParty::onReturn() {
    if (!fHere_ || !useridOwner_) return;
    if (spritePartyTrigger_) fBouncerHasBeenShown_ = false;
    handleRoomLoaded(useridOwner_);
}

void HelperTotemParty::addPartyTriggerUI(int gemEntryFee, bool fPasses) {
    constexpr double kALittle = 15000;
    if (spritePartyTrigger_) spritePartyTrigger_->removeFromParent();
    spritePartyTrigger_ = spriteParent_->addChild(make<SpriteTotemPartyTrigger>(useridOwner_, gemEntryFee, fPasses));
    constexpr Point kBelowButtons{8, 125}, kBesideButtons{76, 46};  // for fingers, which are larger
    const Point place = Plat::current().fSupportsTouchInput() ? kBesideButtons : kBelowButtons;
    spritePartyTrigger_->setPosition(place.x, place.y);
    spritePartyTrigger_->setCplayer(cplayer_);
    const auto isFull = [this] { return cplayer_ >= Props::Shell::cplayerRequiredToStartTotemParty(); };
    if (!isFull()) return;
    Delayer::call(kALittle, {this, [this, isFull] {
                                 if (fHere_ && isFull()) doTriggerTotemBuy();
                             }});
}

void HelperTotemParty::doTriggerTotemBuy() {
    make<SreqHostParty>(SreqHostParty::KactionTriggerAtPartyLimit, Long(), false)
        ->send({this, [this](SretvalHostParty* reply) {
                    if (!reply || !fHere_) return;
                    if (reply->kserror.fSuccess()) {
                        onPartyGiftReceived();
                        Partyinfo::clearCache();
                    } else if (reply->kserror != Kserror::TooFew && reply->kserror != Kserror::InvalidPrice) {
                        showModal(
                            make<DialogMessageBox>(LS("totem_party.host.trigger.title"), LS("totem_party.host.error")));
                    }
                }});
}

void HelperTotemParty::onPartyGiftReceived() {
    HelperBuyItem::resetTotemPartyCommitment();
    if (spritePartyTrigger_) std::exchange(spritePartyTrigger_, nullptr)->removeFromParent();
}

void HelperTotemParty::handleRoomExit() {
    if (!std::exchange(fHere_, false)) return;
    onPartyGiftReceived();
    closeDialog();
    wci_->removeEventListener(WorldEvent::RECEIVED_MESSAGE, {this, &HelperTotemParty::onMessage});
}

}  // namespace zantalia
