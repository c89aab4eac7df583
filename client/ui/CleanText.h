#pragma once
#include "client/protocol/MessageHandler.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/ServerRequest.h"

namespace zantalia {

// What the server found in a text: words that this player may not write, and the stricter list for what everybody
// reads. The tagged texts have each of them between "<bad>" and "</bad>", as DialogBadWords shows them.
class ParamsCleanText : public Params {
public:
    explicit ParamsCleanText(const CleanTextReply& found);

    std::string taggedForMe, taggedWhiteList;
    bool fNotCleanForMe, fDoesNotPassWhiteList;
};

// Asks the server about typed words before they go to others.
class CleanText : public MessageHandler {
public:
    // With none when no answer came: the player has been told.
    using Function = Callback<void(ParamsCleanText*)>;
    static void clean(std::string_view text, const Function& function);
    // Goes on with a clean text only, and shows the others to the player. What everybody can read has stricter rules.
    enum Readers { kFriends, kEverybody };
    static void whenClean(std::string_view text, const Callback<void()>& function, Readers readers = kFriends);

    CleanText();
    bool receivedMessage(Message& message) override;
    static void reset();

private:
    static CleanText& instance();

    Ref<ServerRequestQueue> queue_;
};

}  // namespace zantalia
