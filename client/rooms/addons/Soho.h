#pragma once
#include "client/core/time/Delayer.h"
#include "client/model/Lottery.h"
#include "client/rooms/addons/RoomAddOn.h"
#include "client/rooms/fountain/SMessengerKV.h"
#include "client/ui/StaysTrue.h"

namespace zantalia {

class SpriteLotteryInfo;

// Velvet Hill: a fountain that takes wishes. Once a day somebody wins all coins in it.
class Soho : public RoomAddOn {
public:
    static constexpr int itemidFountainPet = LotteryStatus::kSecondPrize;
    static Ref<runtime::Sprite> makeArrow();

protected:
    void onReveal() override;
    void onAction(const std::string& target) override;

private:
    void look();
    void onStatus(ParamsLotteryStatus* status);
    void showPanel();
    void openDialog();

    Ref<ParamsLotteryStatus> status_;
    std::int64_t read_ = 0;  // when that was so
    Ref<SpriteLotteryInfo> panel_;
    Ref<runtime::DisplayObject> holder_;  // of the panel, in the room
    Ref<Cancellable> drawn_;              // what is there after the draw
    bool fWishes_ = false;                // before anything is known of the lottery
    StaysTrue true_{*this, {this, [this] {
                                if (panel_) look();  // others wish, too
                            }}};
};

}  // namespace zantalia
