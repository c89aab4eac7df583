#pragma once
#include <deque>
#include <map>
#include <vector>

#include "client/chat/ChatType.h"
#include "client/ui/ScrollableTabPane.h"

namespace runtime {
class MouseEvent;
class TextField;
}  // namespace runtime

namespace zantalia {

class MiniProfile;

// Hands an opened card to whoever asked for it, to be put in its place.
using CardPlacer = runtime::Callback<void(MiniProfile& card)>;
using OpenCard = runtime::Callback<void(int userid, const CardPlacer& place)>;

// Puts a card at a point of the 2D stage, between the bars.
void placeCardAt(MiniProfile& card, runtime::Point at);

// The people of the room, by name. A tap opens somebody's card.
class ChatPlayerList : public ScrollableTabPane {
public:
    ChatPlayerList(int width, int height, OpenCard openCard);

    void setPlayers(const std::vector<int>& players);
    // What each of them chose when a room asked everybody.
    void setAnswers(std::map<int, int> mapUseridToAnswer);
    void clearAnswers() { setAnswers({}); }

    std::uint32_t colorListbox = 0, colorBackground = 0, colorTopbar = 0;
    int colorPlayer = -1;
    double alphaBackground = 1;
    void updateColors();

private:
    void build();

    OpenCard openCard_;
    std::vector<int> players_;
    std::map<int, int> answers_;
};

// What was said, the newest line at the end.
class ChatLineList : public ScrollableTabPane {
public:
    static constexpr int kMaxLines = 500;
    struct Line {
        std::string name;  // with its colon, or empty
        std::string text;
        const ChatType* type;
        int userid = 0;
    };
    ChatLineList(int width, int height);

    void addLine(const std::string& name, const std::string& text, const ChatType& type);
    void addLines(const std::vector<Line>& lines);
    void clearLines();
    void setSize(int width, int height);
    // A tap on somebody's name; where it stands on the 2D stage.
    runtime::Callback<void(int userid, runtime::Point at)> onName;

    std::uint32_t colorBackground = 0;
    double alphaBackground = 1;
    void updateColors();

private:
    void append(const Line& line);
    void onTap(runtime::MouseEvent& event);
    void fit(bool fToEnd);
    bool isAtEnd() const { return getScrollPosition() >= scroller_->duScrollMax() - 4; }

    Ref<runtime::TextField> field_;
    struct Length {
        int line, name, userid;
    };
    std::deque<Length> lengths_;
};

// The chat log as the player sees it: people at the left, lines at the right. Raises "resize" when it became wider or
// narrower by its layout.
class SpriteChatUI : public runtime::Sprite {
public:
    SpriteChatUI(double width, double widthExpanded, OpenCard openCard);

    void addLine(int fromUserID, const std::string& name, const std::string& text, const ChatType& type);
    void updatePlayers();
    void showPlayers(bool fShow);
    bool isExpanded() const { return fExpanded_; }
    void setExpanded(bool fExpanded);
    // Which sides the player may change in the window that holds it.
    void enableUserResize(bool fWidth, bool fHeight);
    bool canResizeWidth() const { return fResizeWidth_; }
    bool canResizeHeight() const { return fResizeHeight_; }
    // Fills the window and follows its size.
    void open(runtime::Sprite& window, runtime::Container& content);

    double width() const override { return width_; }
    double height() const override { return height_; }
    void setWidth(double width) override;
    void setHeight(double height) override;

    const Ref<ChatPlayerList> spritePlayers;
    const Ref<ChatLineList> spriteChatLog;

private:
    void layout();
    void follow();

    double width_, height_ = 240;
    double widthNormal_, widthExpanded_;
    bool fExpanded_ = false, fShowPlayers_ = true;
    bool fResizeWidth_ = true, fResizeHeight_ = true;
    runtime::Weak<runtime::Sprite> window_;
};

}  // namespace zantalia
