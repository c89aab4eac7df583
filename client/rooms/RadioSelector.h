#pragma once
#include "client/rooms/RoomSounds.h"
#include "runtime/Sprite.h"

namespace zantalia {

class RadioGroup;

// The stations of a room's radio on a small panel, one of them marked, and a way to switch it off.
class RadioSelector : public runtime::Sprite, public IRadioSelector {
public:
    RadioSelector();

    void setStations(const std::vector<RadioStation>& stations, const Choice& onChoice) override;
    void playStation(int index) override;
    void showUI() override;  // or hides it

private:
    void close() { setVisible(false); }
    void onSelection();

    Ref<RadioGroup> group_;
    Choice choice_;
};

}  // namespace zantalia
