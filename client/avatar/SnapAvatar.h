#pragma once
#include "client/avatar/PersonImageCapture.h"
#include "client/core/time/Delayer.h"

namespace zantalia {

class SpriteAvatar;

// For developers ("snapavatar"): photographs one townsperson after the other and sends the pictures to the server. It
// stands over everything until the last one is done.
class SnapAvatar : public runtime::Sprite {
public:
    static constexpr int kMinUserID = 96100, kMaxUserID = 96200;

    SnapAvatar();
    ~SnapAvatar() override;
    int userid() const { return userid_; }

private:
    void next();
    void dress();
    void capture();
    void sendPNG(const runtime::PixelsPtr& picture, const std::string& fileName) const;
    void wait(double ms, void (SnapAvatar::*then)());

    int userid_ = kMinUserID - 1;
    Ref<SpriteAvatar> avatar_;
    Ref<PersonImageCapture> camera_;
    Ref<Cancellable> waiting_;
};

}  // namespace zantalia
