#pragma once
#include "client/model/CacheSystemInfo.h"
#include "client/rooms/addons/AddOnBubble.h"
#include "client/rooms/addons/RoomAddOn.h"

namespace zantalia {

class ShopDoor;

// Gloaming Hill: a hatch that sells things one day a week, and somebody who knows what one's key can win.
class Nevermore : public RoomAddOn {
public:
    Nevermore();
    ~Nevermore() override;

protected:
    void onStart() override;
    void onMyEntry() override;
    void onEntry(int userid) override;
    void onMyExit() override;
    void onAction(const std::string& target) override;

private:
    void onFirstInfo(ParamsEnsureSystemInfo* answer);
    void onSaleDay(ParamsEnsureSystemInfo* answer);
    void openOutlet();
    void sayWhen(double minutes);
    void onClickNpc(runtime::Event& event);
    void showPrizes();
    void drawPrizes(double margin);

    Ref<ShopDoor> outlet_;
    std::optional<double> saleStart_;  // on the program's clock
    double saleEnd_ = 0;
    bool fClaims_ = false;  // the key opened its chest when the player came
    bool fEntered_ = false;
    Ref<runtime::Sprite> prizes_;
    Ref<AddOnBubble> bubble_;
};

}  // namespace zantalia
