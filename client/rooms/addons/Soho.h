#pragma once
#include "client/rooms/addons/RoomAddOn.h"
#include "client/rooms/fountain/SMessengerKV.h"

namespace zantalia {

class SpriteLotteryInfo;

// Velvet Hill: a fountain that takes wishes. Once a day somebody wins all coins in it.
class Soho : public RoomAddOn {
public:
    static constexpr int itemidFountainPet = 2037868;
    static Ref<runtime::Sprite> makeArrow();

protected:
    void onReveal() override;
    void onAction(const std::string& target) override;

private:
    void onStatus(ParamsLotteryStatus* status);
    void openDialog();

    Ref<ParamsLotteryStatus> status_;
    Ref<SpriteLotteryInfo> panel_;
    bool fWishes_ = false;  // before anything is known of the lottery
};

}  // namespace zantalia
