#pragma once
#include <map>
#include <optional>

#include "client/chat/ChatLogStyle.h"
#include "client/chat/ChatType.h"
#include "client/chat/SpriteChatUI.h"
#include "client/ui/Colors.h"

namespace zantalia {

class ChatBubble;
class LocaleTextField;
class RoundHead;

// Somebody who plays along: his head, his name, and over it what he says.
class GamePlayerPane : public runtime::Sprite {
public:
    GamePlayerPane(int userid, runtime::Container& bubbles);
    ~GamePlayerPane() override;

    void update();  // his record may have changed
    void showChat(const std::string& chat, int chatType, const std::string& format);
    void glow();  // luck has found him
    int getUserID() const { return userid_; }

private:
    int userid_;
    runtime::Container& bubbles_;
    Ref<RoundHead> head_;
    Ref<LocaleTextField> name_;
    Ref<ChatBubble> bubble_;
};

// Those panes in a row, in two colours by turns. A game may show only those at its own table.
class GamePlayerList : public runtime::Sprite {
public:
    explicit GamePlayerList(OpenCard openCard);

    void setPlayers(const std::vector<int>& players);
    void updateLayout(const std::vector<int>& rguserid);
    void resetChatFilter();
    void setBackgroundColors(std::uint32_t first, std::uint32_t second);
    GamePlayerPane* getPane(int userid) const;
    void setWidth(double width) override;

private:
    void layout();
    void openCardOver(GamePlayerPane& pane);

    OpenCard openCard_;
    std::vector<int> players_;
    std::optional<std::vector<int>> filter_;
    std::map<int, Ref<GamePlayerPane>> panes_;
    Ref<runtime::Sprite> bubbles_;
    std::uint32_t colors_[2] = {Colors::PlumDeep, Colors::Plum};
    double width_ = 0;
};

// Who else is here, shown along the lower edge of a casino game: the room with its people is hidden behind it.
class SpriteDazmoraGamePlayers : public runtime::Sprite {
public:
    static constexpr double kHeight = 64;

    SpriteDazmoraGamePlayers(const ChatLogStyle& style, OpenCard openCard);

    void updatePlayers();
    void updateTotems(int userid);
    void showChat(int fromUserID, const std::string& chat, const ChatType& type, const std::string& format);
    void notifyTotemPayout();
    void notifyBetPlaced(int dBetsPlaced = 1);
    bool fHidden() const { return !visible(); }

    const Ref<GamePlayerList> spritePlayersInRoom;
};

}  // namespace zantalia
