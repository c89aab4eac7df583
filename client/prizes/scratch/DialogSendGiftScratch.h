#pragma once
#include "client/prizes/scratch/ScratchCard.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/PeopleChoice.h"

namespace zantalia {

// Free scratch cards for others.
class DialogSendGiftScratch : public DialogBase2 {
public:
    // So many cards each for these people; all friends are on the list too, if wanted.
    DialogSendGiftScratch(int ccard, bool fFriendsToo, std::vector<int> rguserid);
    static void choose();  // among all friends

private:
    void showPeople(const std::vector<int>& rguserid, bool fFriendsToo);
    void send();
    void onSent(SretvalOf<ScratchCardsSent>& sent);

    const int ccard_;
    Ref<PeopleChoice> people_;
};

}  // namespace zantalia
