/*
 * Puts an invitation to a group into a bubble as a question and passes the answer on. show() keeps
 * the invitation in invite_, and a button, the closing of the bubble and takeBack() each empty it
 * by exchange. Whichever comes first therefore counts, and the others find nothing. Closing means
 * no, while taking back gives no answer at all.
 */
#include "client/chat/DialogGroupInvite.h"

#include "client/core/localization/LString.h"
#include "client/core/time/Delayer.h"
#include "client/model/GroupInvite.h"
#include "client/model/OpenQuestions.h"
#include "client/shell/Shell.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

using namespace runtime;

static constexpr int kAnswerWidth = 80;

// Listening is left to the caller, who does it beforehand as show() does.
void DialogGroupInvite::ask(ChatBubble& bubble, const std::string& question, const Callback<void()>& closed) {
    auto yes = make<SpriteButtonText>(Kbutton::Small(), LS("dialog.button_yes"), nullptr, kAnswerWidth);
    auto no = make<SpriteButtonText>(Kbutton::Small(), LS("dialog.button_no"), nullptr, kAnswerWidth);
    yes->setName("yes");
    no->setName("no");
    bubble.showSystemChat(question, {yes, no}, closed);
}

LString DialogGroupInvite::questionOf(const GroupInvite& invite, const std::string& name) {
    if (!invite.fElsewhere || invite.room.empty()) return LS("shell.group.invite_here", name);
    // A room without a name is called by what stands in its room field.
    return LS("shell.group.invite", name, invite.name.empty() ? invite.room : invite.name);
}

void DialogGroupInvite::show(const Ref<GroupInvite>& invite, ChatBubble& bubble) {
    invite_ = invite;
    bubble_ = &bubble;
    OpenQuestions::add(OpenQuestions::Group, invite->userid, {this, [this] { takeBack(); }});
    for (const char* button : {"button:yes", "button:no"}) {
        bubble.listen(button, this, &DialogGroupInvite::onAnswer);
    }
    ask(bubble, questionOf(*invite, invite->senderName).toHtml(), {this, [this] { answer(false); }});
}

Ref<GroupInvite> DialogGroupInvite::takeBack() {
    const Ref<GroupInvite> open = std::exchange(invite_, nullptr);
    // invite_ is empty by now, so if closing runs the callback from show(), no answer is given.
    // The bubble may be gone before the question is.
    if (open && bubble_) bubble_->closeSystem();
    return open;
}

void DialogGroupInvite::askFromElsewhere(const Ref<GroupInvite>& open) {
    // With the room cleared, questionOf() keeps to the wording without a room even though
    // fElsewhere is now set. An invitation that came from elsewhere keeps its room.
    if (!std::exchange(open->fElsewhere, true)) open->room.clear();  // he stands here
    const Shell* shell = ShellSingleton::shell();
    if (!shell) return;
    ShellScreen& screen = shell->getUI();
    // The handler holds a reference of its own, so the invitation lasts until the next frame.
    Delayer::nextFrame({&screen, [&screen, open] { screen.displayGroupInvite(open); }});
}

void DialogGroupInvite::onAnswer(Event& event) {
    // Both go, whichever was pressed, or the handler of the other button would stay on the bubble.
    for (const char* button : {"button:yes", "button:no"}) {
        event.target()->removeEventListener(button, {this, &DialogGroupInvite::onAnswer});
    }
    answer(event.type() == "button:yes");
}

void DialogGroupInvite::answer(bool fYes) {
    if (const Ref<GroupInvite> asked = std::exchange(invite_, nullptr)) answer_(asked, fYes);
}

}  // namespace zantalia
