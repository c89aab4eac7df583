/*
 * Has typed text checked by the server and passes the marked result on. clean() opens a wait box
 * and queues a request, receivedMessage() completes it with the reply, and the answer handler
 * closes the box before it calls the caller's function. whenClean() builds on this and goes on
 * only if nothing was marked. One shared instance is made on first use and dropped by reset().
 */
#include "client/ui/CleanText.h"

#include "client/core/PlayerReset.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MsgSource.h"
#include "client/protocol/PlainMessages.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

using runtime::make;

// The holder is never destroyed, so it can still be used while other static objects are torn down
// at exit.
static Ref<CleanText>& cleanTextInstance() {
    static auto& instance = *new Ref<CleanText>;
    return instance;
}

static const PlayerReset::Entry kForgetCleanText(&CleanText::reset);

// The flags read the two texts, which works because the class declares the texts first and members
// are initialised in that order.
ParamsCleanText::ParamsCleanText(const CleanTextReply& found)
    : taggedForMe(found.marked),
      taggedWhiteList(found.markedForAll),
      fNotCleanForMe(!taggedForMe.empty()),
      fDoesNotPassWhiteList(!taggedWhiteList.empty()) {}

CleanText::CleanText() : queue_(make<ServerRequestQueue>(ClientSocket::kTypeInfo)) {}

CleanText& CleanText::instance() {
    Ref<CleanText>& instance = cleanTextInstance();
    if (!instance) {
        instance = make<CleanText>();
        instance->joinLine();
    }
    return *instance;
}

void CleanText::reset() {
    // The holder is emptied before quit(), so a call to instance() from then on makes a new object
    // instead of finding the one that is leaving.
    if (const Ref<CleanText> instance = std::exchange(cleanTextInstance(), nullptr)) instance->getSocket()->quit();
}

void CleanText::clean(std::string_view text, const Function& function) {
    CleanText& self = instance();
    const auto box =
        WaitBox::open({.failed = {&self, [function](WaitBox::End) { function(nullptr); }}, .fGame = false});
    const auto onAnswer = [box = box.get(), function](ParamsCleanText* params) {
        const bool fWaited = box->end(params ? WaitBox::End::Answered : WaitBox::End::ConnectionLost);
        // Only an answer is passed on here. The null for a failure comes from the box's failed
        // handler.
        if (fWaited && params) function(params);
    };
    // The text is copied because the view may no longer be valid when the request is sent again
    // after a reconnect.
    const auto send = [&self, text = std::string(text)] {
        return self.sendMessage(
            *messageWith(MsgTag::kTagMessageCleanText, CleanTextWish(MsgSource::kSourceCleanText, text)));
    };
    self.queue_->ask(make<ServerRequestFor<ParamsCleanText>>(Callback<void(ParamsCleanText*)>(box, onAnswer)), send,
                     Repeat::AfterReconnect);
}

void CleanText::whenClean(std::string_view text, const Callback<void()>& function, Readers readers) {
    clean(text, {&instance(), [function, readers](ParamsCleanText* found) {
                     if (!found) return;
                     // A text can pass for friends and still be held back for everybody, as each
                     // kind of reader has its own marked text. An empty one means that nothing was
                     // found.
                     const std::string& marked = readers == kEverybody ? found->taggedWhiteList : found->taggedForMe;
                     if (marked.empty()) return function();
                     make<DialogBadWords>(FString::Empty, FS(marked))->showModal();
                 }});
}

bool CleanText::receivedMessage(Message& message) {
    if (message.getTag() != MsgTag::kTagMessageCleanText) return false;
    queue_->complete(make<ParamsCleanText>(readRecord<CleanTextReply>(message)).get());
    return true;
}

}  // namespace zantalia
