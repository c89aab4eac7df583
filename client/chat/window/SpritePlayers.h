#pragma once
#include "client/ui/ScrollableTabPane.h"

namespace zantalia {

class ChatModule;
class ChatPlayerRow;
class EventPlayerUserID;
class LocaleTextField;
class Player;
class PlayerList;

// The people of one tab, by name, the player himself first. A tap opens somebody's card, or his conversation.
class SpritePlayers : public ScrollableTabPane {
public:
    static constexpr double kCounterOnPhones = 1.2;  // of unread whispers

    SpritePlayers(ChatModule& module, Ref<PlayerList> list, double width, double height, std::string rowArt,
                  std::string tab);
    void close();

    double width() const override { return paneWidth_; }
    double height() const override { return paneHeight_; }
    void setWidth(double width) override;
    void setHeight(double height) override;
    void select(int userid);  // marks the row of a conversation; 0: none
    void updateCounters();    // of lines that were not seen

private:
    void onAdded(EventPlayerUserID& event);
    void onRemoved(EventPlayerUserID& event);
    void onPresence(EventPlayerUserID& event);
    void onName(int userid, Player* player);
    void onNews();
    void onTap(int userid);
    void showAnswers();
    ChatPlayerRow* find(int userid) const;
    void layoutSoon();
    void layout();

    ChatModule& module_;  // holds the window
    Ref<PlayerList> list_;
    std::string rowArt_, tab_;
    std::vector<Ref<ChatPlayerRow>> rows_;
    Ref<LocaleTextField> nobody_;  // told to who has no friends here
    int selected_ = 0;
    bool fLayoutDue_ = false;
};

}  // namespace zantalia
