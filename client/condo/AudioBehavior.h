#pragma once
#include <vector>

#include "client/condo/IFurnitureObject.h"
#include "runtime/Xml.h"

namespace zantalia {

class RoomSound;

// A fire that crackles, a clock that ticks: sounds without end, for as long as the thing stands in the room.
class AudioBehavior : public runtime::Shared, public IFurnitureBehavior {
public:
    AudioBehavior(const runtime::Xml& description, const std::string& folder);
    ~AudioBehavior() override;

    void init(FurnitureObject* object, const Ref<WorldClientInterface>& world) override;
    void onPlaced(bool) override;
    void onRemoved() override;
    void setState(int) override {}
    int getState() const override { return 0; }
    void playAudio();
    void stopAudio();

private:
    void onSoundSwitch();

    std::vector<std::string> files_;
    std::vector<Ref<RoomSound>> audio_;
    Ref<WorldClientInterface> wci_;
};

}  // namespace zantalia
