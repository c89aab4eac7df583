#pragma once
#include "client/roomgames/paint/Swatch.h"
#include "client/roomgames/paint/Tools.h"

namespace runtime {
class KeyboardEvent;
class MouseEvent;
}  // namespace runtime

namespace zantalia {

using runtime::Ref;

class Popover;
class TestBridge;
class ToolButton;

// Beside the slate: the tools, the colour of the paint, and what starts the ball. Its drawer of colours also chooses
// the background. The keys 1 to 9 and 0 take the tools, too.
class UIPanel : public runtime::Sprite {
public:
    static constexpr char TOOL_CHANGED[] = "ToolChanged";
    // A background colour is looked at, was chosen, or wasn't.
    static constexpr char BACKGROUND_SELECT[] = "BackgroundColor.onSelect",
                          BACKGROUND_CHANGE[] = "BackgroundColor.onChange",
                          BACKGROUND_CANCEL[] = "BackgroundColor.onCancel";

    UIPanel();
    ~UIPanel() override;
    void setApp(const Ref<TestBridge>& app);  // before anybody can reach it
    std::uint32_t getCurrentColor() const { return color_; }
    std::uint32_t getBackgroundColor() const;
    std::uint32_t getTempBackgroundColor() const { return drawer_->getColor(); }
    void showBackgroundColorSwatch();
    bool isSwatchOpen() const { return drawer_->isOpen(); }
    void closeSwatch() { drawer_->closeSwatch(); }
    void showPlaying(bool fPlaying);

private:
    void addTitle(const char* key, double y);
    ToolButton& addTool(const char* tool, double x, double y);
    void addTrialTools(double y);
    void addPallet(double y);
    void addPlayback(double y);
    void selectTool(ToolButton& button);
    void onKey(runtime::KeyboardEvent& event);
    void showToolHotKeys(bool fShow);
    void onLeft(runtime::MouseEvent& event);
    void showColor(std::uint32_t color);
    void onLookedAt();
    void onChosen();
    void onClosed();

    Ref<TestBridge> app_;
    std::vector<ToolButton*> tools_;
    ToolButton* tool_ = nullptr;  // the one in use
    Ref<runtime::Sprite> pallet_, playPause_;
    Ref<Swatch> drawer_;
    Ref<Popover> open_;  // while the drawer is
    std::uint32_t color_ = Swatch::kFirst;
    bool selectBackgroundColor = false, fPlaying_ = true;
};

}  // namespace zantalia
