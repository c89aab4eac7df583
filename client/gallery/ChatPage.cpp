/*
 * Builds four pages that show the chat widgets with invented people and lines: bubbles, the chat
 * window, the friends bar and the profile cards. Each builder makes its widgets, feeds them
 * through their usual calls and returns the finished page. The window and friends pages also enter
 * their players in Pcache or CacheFriends, which are reached through static calls and belong to no
 * page.
 */
#include "client/chat/ChatBubble.h"
#include "client/chat/FontSettings.h"
#include "client/chat/Friends.h"
#include "client/chat/window/ChatModel.h"
#include "client/chat/window/ChatModule.h"
#include "client/gallery/WidgetPages.h"
#include "client/model/CacheFriends.h"
#include "client/model/Pcache.h"
#include "client/shell/ShellPlayers.h"
#include "client/shellui/BarButtons.h"
#include "client/shellui/BlockPlayerDialog.h"
#include "client/shellui/MiniProfile.h"
#include "client/shellui/SpriteBottomBar.h"

namespace zantalia {

using namespace runtime;

Ref<DisplayObject> buildChatPage() {
    auto page = make<Sprite>();
    // Hands the bubble back so that a caller can go on with it, as the whisper below does with a
    // second line.
    auto say = [&](double x, double y, const char* text, int kind = 0, const char* format = "",
                   const Kbubbletail* tail = nullptr) {
        auto bubble = make<ChatBubble>(0, tail, 12, 0, 108, 72, 1e9);
        bubble->setPosition(x, y);
        bubble->setScale(4.0 / 3);
        page->addChild(bubble);
        bubble->show(text, true, kind, format);
        return bubble;
    };
    say(40, 40, "Meet me at the fountain!");
    say(220, 40, "Yes!");
    say(400, 40, "Who wants to dance?");
    // A hexadecimal escape swallows every hexadecimal digit after it. It ends correctly here
    // because t, S and the spaces are none; a marked word starting with a to f would need the
    // literal split in two.
    say(580, 40, "A \x1Btune\x1B for \x1BSela Quince\x1B :) and a wink ;)");
    say(760, 40,
        "I have told you a thousand times that the cat has left the café, and that nobody knows where it went.");
    say(40, 200, "Red as a rose", 0, "FFF_LT55,14,ffffff,bold,14824799");
    say(220, 200, "Tiny but loud", 0, "FFF_LT75Black,16,ffc547,bold,2562634");
    say(400, 200, "To your right", 0, "", &Kbubbletail::Left);
    say(580, 200, "To your left", 0, "", &Kbubbletail::Right);
    say(760, 200, "Closed for today", ChatBubble::kChatTypeClosed);
    say(40, 340, "Welcome to the square, traveller.", ChatBubble::kChatTypeNPC);
    // Both lines go to one bubble: the first through say, which passes true, the second directly
    // with false.
    say(220, 340, "Kato:\nDid you see the new cake?", ChatBubble::kChatTypeWhisper)
        ->show("Kato:\nIt is plum.", false, ChatBubble::kChatTypeWhisper);
    say(400, 340, "Juno:\nThe party begins at nine. Bring a lamp.", ChatBubble::kChatTypeSystem);
    auto fonts = make<FontSettings>();
    fonts->setPosition(590, 310);
    page->addChild(fonts);
    return page;
}

// The window in its four looks.
Ref<DisplayObject> buildChatWindowPage() {
    auto page = make<Sprite>();
    const std::pair<int, const char*> people[] = {{101, "Sela"}, {102, "Odile Wren"}, {103, "Bartholomew Nightingale"}};
    std::vector<int> ids;
    // The window and its model are told about people by id alone, so the players are put into
    // Pcache before any window is made.
    for (const auto& [id, name] : people) {
        Pcache::hold(make<Player>(id, name));
        ids.push_back(id);
    }
    // The two bits of look are two switches: 1 is the compressed view, 2 the alternate chat. Look
    // 0 has neither and look 3 has both; the same bits choose column and row, so look 3 stands at
    // 700, 560.
    for (int look = 0; look < 4; ++look) {
        auto window = page->addChild(make<ChatModule>(true));
        window->setFCompressedView(look & 1);
        window->setFAlternateChat(look & 2);
        window->initComponent();
        window->setPosition(look & 1 ? 700 : 200, look & 2 ? 560 : 280);
        ChatModel& model = *window->model();
        model.updatePlayersInRoom(ids);
        window->addPublicChat(101, "Did you see the new cake?");
        window->addPublicChat(102, "It is plum.");
        model.addWhisperChat(103, "Are you there?", 0);
        model.addWhisperChat(101, "Bring a lamp.", 0);
        window->openChatWindow();
        // The last window opens on the whispers and the other three on the public chat, so both
        // tabs can be seen side by side.
        model.setStateTab(look == 3 ? ChatModel::STSTATE_WHISPER_TAB : ChatModel::STSTATE_PUBLIC_TAB);
    }
    return page;
}

Ref<DisplayObject> buildFriendsPage() {
    auto page = make<Sprite>();
    auto bar = make<SpriteBottomBar>();
    bar->setPosition(0, 500);
    page->addChild(bar);
    // Takes the height of the bar, which therefore has to exist first.
    auto friends = make<Friends>(300, bar->height());
    // Ids follow the order of the names, from 100 for Sela to 108 for Ash. The whispers below rely
    // on it: 100 is Sela and 103 is Odile Wren, so a name put in between would change who speaks.
    int userid = 100;
    for (const char* name :
         {"Sela", "Tobin", "Kato", "Odile Wren", "Juno", "Pim Larkin", "Marlo", "Mira Vale", "Ash"}) {
        auto player = make<Player>(userid++, name);
        CacheFriends::addFriend(*player);
        CacheFriends::setOnline(player->getUserID(), true);
    }
    bar->layout({make<AddFriendsButton>()}, {make<CameraButton>(nullptr)}, friends, 500);
    bar->setFriendCounts(2, 9);
    friends->updateFriends();
    friends->whisperChat(100, "Did you see the new cake?", false);
    // This whisper waits until the page is on the stage, while the one above comes before that.
    // The listener holds its own reference to friends, so the object is still there when the event
    // arrives.
    page->listen("addedToStage", page, [friends] { friends->whisperChat(103, "Are you there?", false); });
    return page;
}

Ref<DisplayObject> buildCardsPage() {
    auto page = make<Sprite>();
    // Returns the card because one of them is given a location afterwards.
    auto put = [&](double x, double y, const Ref<Player>& player, const char* mode, bool fFriendBar = false) {
        auto card = make<MiniProfile>(player, fFriendBar);
        card->setMode(mode);
        card->show();
        card->setPosition(x, y);
        page->addChild(card);
        return card;
    };
    auto sela = make<Player>(21, "Sela", "", 31);
    sela->isOnline = true;
    // One player object serves two cards and the dialog below, so the vertical and horizontal
    // modes show the same data.
    put(30, 40, sela, MiniProfile::ST_MODE_VERTICAL);
    put(30, 330, sela, MiniProfile::ST_MODE_HORIZONTAL);
    auto located =
        put(300, 40, make<Player>(22, "Bartholomew Nightingale", "", 163), MiniProfile::ST_MODE_VERTICAL, true);
    located->setLocation(PlayerLocation(22, "arcadia-boardwalk-exterior", "Lantern Square"));
    put(30, 420, make<Player>(23, "Odile Wren", "", 4), MiniProfile::ST_MODE_HORIZONTAL, true);
    put(640, 40, ShellPlayers::getMe(), MiniProfile::ST_MODE_VERTICAL);
    // The dialog gets a function instead of the data. It captures sela by value, so it can still
    // be called after this builder has returned.
    auto block = make<BlockPlayerDialog>(
        [sela] { return BlockPlayerDialog::About{.player = sela, .fInSameRoom = true, .fCanDisconnect = true}; },
        nullptr);
    block->setPosition(380, 330);
    page->addChild(block);
    return page;
}

}  // namespace zantalia
