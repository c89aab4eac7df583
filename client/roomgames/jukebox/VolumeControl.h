#pragma once
#include "client/ui/SpriteButton.h"

namespace zantalia {

// A short track with its label above. Raises "change" with every move of its thumb, and when it is let go.
class VolumeControl : public runtime::Sprite {
public:
    static constexpr int kTrack = 80;

    explicit VolumeControl(const FString& label);
    double getVolume() const;  // 0 to 1
    void setVolume(double volume);

private:
    void onMove();
    void moveTo(double x);

    Ref<SpriteButton> thumb_;
    Ref<runtime::DisplayObject> filler_;
    double offsetX_ = 0;
};

}  // namespace zantalia
