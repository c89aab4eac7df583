#pragma once
#include "client/core/localization/LString.h"
#include "client/party/Partyinfo.h"
#include "client/ui/Lazyimg.h"
#include "runtime/Sprite.h"

namespace zantalia {

class Item;
class LocaleTextField;
class PartySystemMessageHandler;
class Player;
class SpriteButton;
class WaitBox;
struct SretvalRoomFull;

// A row of the list of events. Raises "close" when the player goes away from here, and "callOff" when he has said that
// his party shall not be. What he has begun goes on though the list has come anew meanwhile, without this row.
class LazyimgDobParty : public LazyimgDob {
public:
    // The columns: what, details, entry, when.
    static constexpr int kColumns[] = {0, 330, 650, 750};
    static constexpr int dxWidthRow = 950, dyHeightRow = 75, dyHeightInner = dyHeightRow - 1;

    LazyimgDobParty(Ref<Partyinfo> partyinfo, Ref<PartySystemMessageHandler> handler, bool fLastlyListed = false,
                    bool fDisable = false);

    void clearImage() override;
    bool fOver() const { return party_->dateEnd <= Partyinfo::dateNow(); }
    void followClock();  // says how long it still takes, and offers the way once it has begun

private:
    using Sprite = runtime::Sprite;

    bool fTutorial() const { return party_->placeid == -1; }
    Ref<Sprite> build();
    void addWhat(Sprite& row);
    void addHost(Sprite& row, const Player& host);
    void addDetails(Sprite& row);
    void addEntry(Sprite& row);
    void addFee(Sprite& row, const Item& item);
    void showWhen(Sprite& row);
    void showTime(Sprite& row);
    FString place() const;
    std::string picture() const;

    void onGo();
    void onRoomFull(const SretvalRoomFull& reply);
    void restore(bool fWorks);
    void go(int answer);
    void onReport();
    void onDelete();

    Ref<Partyinfo> party_;
    Ref<PartySystemMessageHandler> handler_;
    bool fLast_, fDisable_;
    Ref<SpriteButton> go_;
    Ref<runtime::DisplayObject> wave_;
    Ref<LocaleTextField> when_;
    Ref<WaitBox> asking_;
    Date asked_ = 0;
};

}  // namespace zantalia
