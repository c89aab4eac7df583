#include "client/inventory/outfits/KeptOutfits.h"

#include <algorithm>

#include "client/avatar/PersonImageCapture.h"
#include "client/core/PlayerReset.h"
#include "client/model/Pcache.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static std::map<std::pair<Koutfit, int>, Ref<KeptOutfits>>& keptOutfits() {
    static auto& kept = *new std::map<std::pair<Koutfit, int>, Ref<KeptOutfits>>;
    return kept;
}

static const PlayerReset::Entry kForgetOutfits([] { keptOutfits().clear(); });

KeptOutfits& KeptOutfits::of(Koutfit koutfit, int userid) {
    Ref<KeptOutfits>& kept = keptOutfits()[{koutfit, userid}];
    if (!kept) kept = make<KeptOutfits>(koutfit, userid);
    return *kept;
}

void KeptOutfits::refresh() {
    if (asked_) asked_->cancel();
    asked_ =
        make<SreqGetOutfitNames>(koutfit_, userid_)->send({this, [this](SretvalGetOutfitNames* names) {
                                                               if (!names) return;
                                                               outfits_ = names->group.outfits;
                                                               std::erase_if(outfits_, [this](const auto& one) {
                                                                   return one.koutfit() != koutfit_ || one.islot() < 0;
                                                               });
                                                               dispatchEvent(Event("change"));
                                                           }});
}

void KeptOutfits::remove(int islot) {
    if (asked_) asked_->cancel();  // the list that is on its way still has it
    std::erase_if(outfits_, [islot](const SavedOutfit& one) { return one.islot() == islot; });
    make<SreqDeleteOutfit>(islot, userid_, koutfit_)->send({this, [this] { refresh(); }});
    dispatchEvent(Event("change"));
}

// --- saving ---

// The server keeps what it knows of, so it hears first what is worn.
void KeptOutfits::save(const std::string& name, const Wearer& wearer, int islot, const Callback<void()>& onEnd) {
    if (!ClientSocket::info().canSend()) return onEnd();
    const auto failed = [=, this] {
        refresh();  // it may be kept all the same
        onEnd();
    };
    const Ref<WaitBox> box = WaitBox::open({.text = LS("savedialog.dialog.saving"), .failed = {this, failed}});
    const auto onReply = [=, this](SretvalSaveOutfit* reply) {
        if (!box->end(reply ? WaitBox::End::Answered : WaitBox::End::ConnectionLost) || !reply) return;
        onSaved(*reply, name, wearer, islot);
        onEnd();
    };
    wearer.outfitter->tellServer(
        {this, [=, this] { make<SreqSaveOutfit>(name, koutfit_, userid_, false, islot)->send({this, onReply}); }});
}

void KeptOutfits::onSaved(const SretvalSaveOutfit& reply, const std::string& name, const Wearer& wearer, int islot) {
    if (!reply.kserror.fSuccess()) {
        return tellOutfitNotSaved(reply, {this, [=, this](const std::string& other) { save(other, wearer, islot); }});
    }
    refresh();
    if (koutfit_ == Koutfit::Clothing) offerToShareOutfit(name);
    photograph(normalizeSlot(reply.slot, koutfit_), wearer);
}

// Without new pictures the server would take the old ones, of other clothes.
void KeptOutfits::photograph(int islot, const Wearer& wearer) {
    if (!wearer.person) return;
    const auto take = [this, islot, person = wearer.person] {
        auto capture = make<PersonImageCapture>();
        capture->listen(PersonImageCapture::UPLOAD_FINISHED, this, [this, islot] {
            make<SreqUpdateOutfitImage>(islot)->send({this, [this] { refresh(); }});
        });
        capture->saveImageToServer(*person);
    };
    wearer.outfitter->whenShown({this, take});
}

// --- wearing ---

void KeptOutfits::wear(int islot, const Wearer& wearer, bool fNeedsPicture) {
    const auto putOn = [=, this](SretvalGetOutfit& outfit) {
        if (!outfit.items || outfit.items->list.empty()) {
            inform(LS("profile.outfit.gone.title"), LS("profile.outfit.gone.message"));
            return refresh();
        }
        wearer.outfitter->wearOutfit(outfit.items->list);
        const Player* me = Pcache::playerMe();
        if (!fNeedsPicture || !me || me->isGuest) {
            const auto take = [person = wearer.person] { person->saveImageToServer(); };
            if (wearer.person) wearer.outfitter->whenShown({this, take});
        } else {
            wearer.outfitter->tellServer({this, [=, this] { photograph(islot, wearer); }});
        }
    };
    WaitBox::send(make<SreqGetOutfit>(islot, userid_, koutfit_), {this, putOn});
}

}  // namespace zantalia
