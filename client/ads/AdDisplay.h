#pragma once
#include "client/rooms/LoadingAd.h"

namespace zantalia {

// Shows what AdInterface has for the way to another room.
class AdDisplay : public LoadingAd {
public:
    void startAd(int kind) override;
    void removeAd() override;
    bool isAdFinished() const override { return fFinished_; }
    bool isShowingAd() const override;
    double getPercentComplete() const override;

    void addProgressBar(const Ref<ZantaliaLoader2>& bar) override;
    void removeProgressBar() override;

private:
    void onAdFinished();

    Ref<ZantaliaLoader2> bar_;
    bool fFinished_ = true;
};

}  // namespace zantalia
