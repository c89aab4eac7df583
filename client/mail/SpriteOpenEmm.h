#pragma once
#include "client/mail/Emm.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

class EventUserHyperlink : public runtime::Event {
public:
    static constexpr char USER_HYPERLINK[] = "user_hyperlink";
    explicit EventUserHyperlink(int userid) : Event(USER_HYPERLINK), userid(userid) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventUserHyperlink>(userid); }
    const int userid;
};

// The letter that is being read, and what one can do with it. The page gives the buttons their meaning.
class SpriteOpenEmm : public runtime::Sprite {
public:
    SpriteOpenEmm(const Ref<Player>& player, int width, int height);
    // What the letter's own button asks for.
    static constexpr char SEE_OFFER[] = "see_offer", OPEN_GIFT[] = "open_gift", UPDATE_CARD[] = "update_card";
    void showEmm(const Ref<Emm>& emm);  // none: an empty sheet

    Ref<SpriteButtonText> buttonDelete, buttonReply, buttonAccept, buttonDeny;
    Ref<SpriteButtonIcon> buttonStar, buttonUnStar;

private:
    void showButtons();
    int addHead(const Ref<Emm>& emm);
    void addBody(const Ref<Emm>& emm, int top);
    void onLink(const Emm& emm, const std::string& event);

    Ref<Player> player_;
    int width_, height_;
    Ref<Emm> emm_;
};

}  // namespace zantalia
