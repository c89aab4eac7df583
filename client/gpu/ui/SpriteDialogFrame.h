#pragma once
#include "client/core/localization/LString.h"
#include "client/core/object_cleanup/Autoclean.h"
#include "client/gpu/ui/Button.h"
#include "client/gpu/ui/StyleDialog.h"

namespace zantalia {

class Label;
class Txman;

// The frame of a dialog: its background, and the header with the title between the back and the help button. What it
// makes belongs to the dialog's scope.
class SpriteDialogFrame : public runtime::GpuSprite, public Autocleaner {
public:
    SpriteDialogFrame(Autocleaner* autocleaner, const Ref<const StyleDialog>& style, Txman& txman, double widthFrame,
                      double heightFrame, const std::optional<FString>& title, bool fHeader = true);

    Autoclean* autoclean() override { return autocleaner_->autoclean(); }
    // Of the background; what stands in the header keeps its place.
    double width() const override { return background_->width() * scaleX(); }
    double height() const override { return background_->height() * scaleY(); }
    void setWidth(double width) override;
    void setHeight(double height) override { background_->setHeight(height); }

    std::uint32_t colorBackground() const;
    void setColorBackground(std::uint32_t color);
    void setStTitle(const std::optional<FString>& title);
    void setFEnabled(bool fEnabled);  // the buttons of the header

    void addHelpButton(const Ref<const StyleButton>& styleButton, const Button::Function& onClick);
    void addBackButton(const Ref<Button>& button);
    void removeBackButton();

private:
    Ref<runtime::DisplayObject> buildBackground(Txman& txman, double width, double height) const;
    void layoutHeader();

    Autocleaner* autocleaner_;  // the dialog, whose child this is
    Ref<const StyleDialog> style_;
    Ref<runtime::DisplayObject> background_, highlight_;
    Ref<Label> labelTitle_;
    Ref<Button> buttonHelp_, buttonBack_;
};

}  // namespace zantalia
