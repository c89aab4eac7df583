#pragma once
#include <string>
#include <vector>

#include "client/core/localization/LString.h"
#include "runtime/Ref.h"

namespace zantalia {

class MavGemCentral;
struct OfferPartner;

// One tile of gem central: whose page it opens, and what it looks like.
class MavGemProvider : public runtime::Shared {
public:
    MavGemProvider(MavGemCentral& central, const OfferPartner& kgemprovider)
        : central_(central), kgemprovider_(&kgemprovider) {}

    virtual void showOfferWall();
    virtual int providerId() const;
    virtual FString stProviderName() const;
    virtual std::string stProviderIcon() const;  // a texture

protected:
    explicit MavGemProvider(MavGemCentral& central) : central_(central) {}
    void trackOfferWallUse() const;

private:
    MavGemCentral& central_;
    const OfferPartner* kgemprovider_ = nullptr;
};

// The device's own page of offers; in this world the odd jobs of the day.
class MavGemProviderMobileTapjoy : public MavGemProvider {
public:
    explicit MavGemProviderMobileTapjoy(MavGemCentral& central) : MavGemProvider(central) {}
    void showOfferWall() override;
    int providerId() const override { return 77; }
    FString stProviderName() const override { return LS("shell.gems.tapjoy"); }
    std::string stProviderIcon() const override { return "features/gem_center/icons/jobs"; }
};

// Which tiles there are, by platform.
class MavGemCentral : public runtime::Shared {
public:
    MavGemCentral();
    const std::vector<runtime::Ref<MavGemProvider>>& rgmavGemProvider() const { return providers_; }

private:
    std::vector<runtime::Ref<MavGemProvider>> providers_;
};

}  // namespace zantalia
