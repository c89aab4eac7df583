#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/chat/ChatBubble.h"

namespace zantalia {

class DialogGroupInvite;
struct GroupInvite;

// What a bubble asks of whom it belongs to. All places are in the space of the display object.
class ChatSpeaker {
public:
    virtual ~ChatSpeaker() = default;
    virtual runtime::DisplayObject& display() = 0;
    virtual int getUserID() const = 0;
    virtual std::string getName() const = 0;
    virtual bool isReal() const = 0;       // no inhabitant: his lines gather
    virtual bool canShowChat() const = 0;  // his figure is there, or a room shows one in its place
    virtual double getDepth() const = 0;
    virtual runtime::Point getStagePosition() const = 0;
    virtual std::optional<runtime::Rect> getHeadBounds(const runtime::DisplayObject* space) = 0;
    virtual double getPersonScale() const = 0;
    // Only a head, inside a costume that covers all of him: it has no bounds of its own.
    virtual bool isHeadInCostume() const { return false; }
};

// The bubble over somebody's head. It follows him, and those of a room make way for each other: a bubble that would
// cover another one rises on a longer tail.
class WorldChatBubble : public runtime::Shared {
public:
    // Where it stands; the lower three bits are a Kbubbletail's value. From 16 on the offset is a point of stage2d.
    enum Kind {
        KchatbubbleAbove = 0,
        KchatbubbleRight = 1,
        KchatbubbleLeft = 2,
        KchatbubbleEither = 4,
        KchatbubbleAbsolute = 16
    };
    using Answer = runtime::Callback<void(const Ref<GroupInvite>& invite, bool fAccepted)>;

    explicit WorldChatBubble(ChatSpeaker& person);
    ~WorldChatBubble() override;

    // In a container of the room, or in the person himself. True when it had not been showing.
    bool show(const std::string& text, int chatType = 0, runtime::Container* parent = nullptr,
              const std::string& format = {});
    void showGroupInvite(const Ref<GroupInvite>& invite, runtime::Container* parent, const Answer& answer);
    void askFromElsewhere();  // the same question, where it can be answered
    bool updatePosition();    // at the head; false when there is no place
    void update();            // on each frame while he walks
    void setChatBubble(int kind, double offsetX, double offsetY);
    void setScale(double scaleX, double scaleY);
    void setOffset(double dx, double dy) { chatBubbleOffset_ = {dx, dy}; }
    void reset();
    void hide(bool fFadeOut = true) { chatBubble_->hide(fFadeOut); }
    void leaveWhispers();  // to the friends bar: nobody can read them here
    void destroy();        // before the person goes
    ChatBubble* getBubble() const { return chatBubble_.get(); }

    static bool placeChatBubble(WorldChatBubble* wcb, double minTailHeight = kMinTail);
    // What that one whispered to the player is read, here or in the chat window.
    static void hasAnswered(int userid, bool fInWindow = false);
    // Words that lie there fade: somebody has something to say to the player.
    static void fadeNear(const runtime::Rect& onStage);
    // Words rise above that button, as above those of who stands nearer.
    static void keepOff(const runtime::DisplayObject& button);
    // Words stand beside that column of buttons, which is at the left edge.
    static void keepBeside(const runtime::DisplayObject& column);
    static void enableChatBubbles(bool fEnable, bool fOverlap = true);
    static bool isChatBubblesEnabled();
    static ChatSpeaker* getPersonWhoLastChatted();

private:
    static constexpr double kMinTail = 12;
    struct Spot;

    bool isHidden() const { return !chatBubble_->visible() || !chatBubble_->parent(); }
    std::optional<runtime::Rect> headBounds() const;
    bool isShowing() const;
    void readElsewhere(const std::string& whispers) const;  // on the friends bar
    bool putInto(runtime::Container* parent);
    void moveTo(runtime::Point inPerson);
    void keepOnScreen();
    void moveToFixedPoint();
    double tailOffset() const;
    void onHide();
    static std::vector<Spot> spots();
    static void orderFromFront(const std::vector<Spot>& spots);
    void standBelowOthers();
    static void makeWay(std::vector<Spot>& spots, std::size_t i, bool fAgain, double minTailHeight);

    ChatSpeaker* person_;
    Ref<ChatBubble> chatBubble_;
    int chatBubbleType_ = KchatbubbleAbove;
    runtime::Point chatBubbleOffset_, chatBubbleLocation_;
    runtime::Point scale_;
    double shift_ = 0;  // in from the edge of the screen
    double below_ = 0;  // other words, while the player writes
    double height_ = 0;
    Ref<DialogGroupInvite> invite_;
};

}  // namespace zantalia
