#pragma once
#include <utility>

#include "client/ads/incentives/BannerData.h"
#include "client/core/localization/LString.h"
#include "client/ui/Btncontrol.h"
#include "runtime/Clip.h"

namespace zantalia {

class IncentiveBanners;
struct LoadedFile;

// The skin of a banner or of its reward, from the content server. What it needs of the module it asks there.
class IncentiveView : public runtime::Sprite {
public:
    explicit IncentiveView(IncentiveBanners& module);
    virtual void close() {}

protected:
    // The clip "banner" of the file, put on the view; none when it has none.
    runtime::Clip* place(const LoadedFile& skin);
    void showWorld();  // the look of the world that runs
    // A copy in the field's place that follows the language.
    Ref<runtime::TextField> fill(runtime::TextField& field, const std::string& key, const std::vector<FString>& params,
                                 double up, const TextData* text = nullptr);

    IncentiveBanners& module_;
    Ref<runtime::Clip> banner_;
    std::vector<Ref<Btncontrol>> buttons_;
};

class BannerView : public IncentiveView {
public:
    BannerView(IncentiveBanners& module, const BannerData& description);
    void close() override;

private:
    struct Counting {
        Ref<runtime::TextField> field;
        const ElementData* element;
        std::string shown;
    };

    void onSkin(const LoadedFile& skin);
    runtime::DisplayObject* find(const std::string& instance) const;
    void addText(const ElementData& element);
    void addButton(const ElementData& element);
    std::vector<FString> params(const ElementData& element) const;
    void count();

    const BannerData description_;
    std::vector<Counting> counting_;
    bool fClosed_ = false;
};

class ResultsView : public IncentiveView {
public:
    ResultsView(IncentiveBanners& module, int actionId, int coins);

private:
    void onSkin(const LoadedFile& skin);

    const int actionId_, coins_;
};

}  // namespace zantalia
