#pragma once
#include <array>

#include "client/core/localization/LocaleTextField.h"
#include "client/ui/Btncontrol.h"
#include "runtime/Timer.h"

namespace zantalia {

// Fills from the left and tells the percentage.
class ProgressBar : public runtime::Sprite {
public:
    // Lower end of the trough, rim, top and bottom of the fill.
    using Colors = std::array<std::uint32_t, 4>;
    static constexpr Colors kColors = {0xBBBBBB, 0x555555, 0xFFB0FF, 0xFF0CFF};

    ProgressBar(int width, int height, int range = 100, const Colors& colors = kColors);

    using runtime::Sprite::set;
    void set(int progress);
    void step(int step = 1) { set(progress_ + step); }
    void reset() { set(0); }
    void setTextColor(std::uint32_t color) { text_->setTextColor(color); }

private:
    int width_, height_, range_, progress_ = 0;
    Ref<runtime::Sprite> fill_;
    Ref<runtime::TextField> text_;
};

// A small window for what loads: a title with running dots, a bar, perhaps a Cancel button. It goes when all is there.
class LoaderProgressBar : public runtime::Sprite {
public:
    static constexpr int kWidth = 180, kMargin = 16;

    explicit LoaderProgressBar(std::optional<FString> title = std::nullopt,
                               Btncontrol::Function cancelHandler = nullptr);

    // Follows what raises "progress", "complete" and "ioError".
    void start(runtime::EventDispatcher* loader);
    void setProgress(double pct);
    void reset();
    void close();
    // Without a parent on stage2d, without a point in the middle.
    void show(runtime::Container* dobcParent = nullptr, std::optional<runtime::Point> center = std::nullopt);

private:
    void showTitle();
    void onTimer();
    void onProgress(runtime::Event& event);

    FString title_;
    Ref<LocaleTextField> titleField_;
    Ref<ProgressBar> bar_;
    Ref<runtime::Timer> timer_;
    double pct_ = 0;
    int dots_ = 0;
};

}  // namespace zantalia
