#include "client/prizes/scratch/DialogSendGiftScratch.h"

#include "client/model/CacheFriends.h"
#include "client/model/Pcache.h"
#include "client/ui/RoundHead.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr int kWidth = 420, kHeight = 430;

void DialogSendGiftScratch::choose() { make<DialogSendGiftScratch>(1, true, std::vector<int>())->showModal(); }

DialogSendGiftScratch::DialogSendGiftScratch(int ccard, bool fFriendsToo, std::vector<int> rguserid)
    : DialogBase2(kWidth, kHeight, {make<Dlb>(LS("scratchcard.send.button"), nullptr, false), createDlbCancel()},
                  LS("scratchcard.send.title")),
      ccard_(ccard) {
    setName("sendScratchCards");
    layout();
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogSendGiftScratch::send);
    people_ =
        addChild(make<PeopleChoice>(dxWidthInner(), dyHeightInner() - buttonBarHeight, LS("scratchcard.no_friends")));
    people_->setPosition(xLeft(), yTop());
    people_->listen("change", this, [this] { enableDlb(rgdlb[0].get(), !people_->chosen().empty()); });
    enableDlb(rgdlb[0].get(), false);
    const int me = Pcache::useridMe();
    const auto show = [this, rguserid, fFriendsToo](ParamsGetPlayerInfo*) { showPeople(rguserid, fFriendsToo); };
    rguserid.push_back(me);  // there is always somebody to ask for
    Pcache::ensurePlayer(rguserid, {this, show});
}

void DialogSendGiftScratch::showPeople(const std::vector<int>& rguserid, bool fFriendsToo) {
    std::vector<PeopleChoice::Person> people;
    for (const int userid : rguserid) {
        Player* player = Pcache::getPlayer(userid);
        if (player) people.push_back({std::to_string(userid), player->getName(), {}, RoundHead::urlOf(*player)});
    }
    if (!fFriendsToo) return people_->show(std::move(people));
    CacheFriends::ensureFriendList(
        Pcache::useridMe(), false, {this, [this, people](ParamsEnsureFriendList* list) {
                                        std::vector<PeopleChoice::Person> all = people;
                                        for (const Ref<Friend>& one : list ? list->rgfriend : Friend::List()) {
                                            const std::string id = std::to_string(one->getUserID());
                                            if (std::ranges::count(all, id, &PeopleChoice::Person::id)) continue;
                                            all.push_back({id, one->getName(), {}, RoundHead::urlOf(*one), false});
                                        }
                                        people_->show(std::move(all));
                                    }});
}

void DialogSendGiftScratch::send() {
    std::vector<int> to;
    for (const std::string& id : people_->chosen()) to.push_back(std::atoi(id.c_str()));
    WaitBox::send(make<SreqSendScratchCards>(ccard_, to), {this, &DialogSendGiftScratch::onSent});
}

void DialogSendGiftScratch::onSent(SretvalOf<ScratchCardsSent>& sent) {
    const Ref<DialogSendGiftScratch> keep(this);
    close();
    std::string names;
    for (const PeopleChoice::Person& person : people_->people()) {
        if (!std::ranges::count(sent.to, std::atoi(person.id.c_str()))) continue;
        names += (names.empty() ? "" : ", ") + person.name;
    }
    const LString text =
        !names.empty()                     ? LS("scratchcard.sent", names)
        : sent.kserror == Kserror::TooSoon ? LS("scratchcard.too_soon")
        : sent.kserror == Kserror::Blocked
            ? LS("quickshop.gift.blocked.1")
            : LS("scratchcard.not_sent");
    inform(LS("scratchcard.send.title"), text);
}

}  // namespace zantalia
