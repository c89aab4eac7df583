// Asking somebody for his friendship, by letter.
#include "client/boot/Interface.h"
#include "client/core/web/SystemLink.h"
#include "client/mail/post/SendMessageWindow.h"
#include "client/model/CacheFriends.h"
#include "client/model/Pcache.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/protocol/PlainMessages.h"
#include "client/shell/ShellDialogs.h"
#include "client/ui/CleanText.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

using namespace runtime;

// The words are prepared. Who may chat freely, with somebody who may, can change them.
class FriendRequestMessageWindow : public SendMessageWindow {
public:
    explicit FriendRequestMessageWindow(int userid) : SendMessageWindow(400, 350, kMessageTypeFriend) {
        useridTo = userid;
        setSubject("", false);
        setMessage("", false);
        setBusy(true);
        Pcache::ensurePlayer({userid}, {this, [this](ParamsGetPlayerInfo*) { onDetails(); }});
    }

private:
    void onDetails() {
        const Player *from = Pcache::playerMe(), *to = Pcache::getPlayer(useridTo);
        if (!from || !to) return;
        setBusy(false);
        setToName(to->getName());
        setSubject(LS("profile.friend_request.subject").toString(), false);
        const bool fEdit = from->isOpenChat() && to->isOpenChat();
        setMessage(LS("profile.friend_request.message", to->getName(), from->getName()).toString(), fEdit);
        if (fEdit) goOnWriting("friend " + std::to_string(useridTo));
    }

    void onSend() override { CleanText::whenClean(getMessage(), {this, &FriendRequestMessageWindow::send}); }

    void send() {
        const FriendRequest request(Interface::userID(), useridTo, 1, getSubject(), getMessage());
        if (!ClientSocket::info().insist(MsgTag::kTagMessageFriendRequest, request)) return;
        CacheFriends::setRelationInfo(Interface::userID(), useridTo, {&Krelation::RequestedFriend});
        CacheFriends::changed().notifyObservers();
        forget();
        close();
        SystemLink::questEvent("profile(update,friend)");
    }
};

static const ShellDialogs::Entry kFriendRequestDialog("friendrequest", [](Shell&, int userid) -> Ref<DisplayObject> {
    make<FriendRequestMessageWindow>(userid)->showModal();
    return nullptr;
});

}  // namespace zantalia
