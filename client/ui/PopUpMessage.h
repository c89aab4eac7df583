#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

class SpriteButton;

// A small white box with a title, a message and an X. It grows with its message, and raises "close".
class PopUpMessage : public runtime::Sprite {
public:
    explicit PopUpMessage(int width = 250, int height = 0);

    void resize(int w, int h);
    void show(const std::optional<FString>& title = std::nullopt, const std::optional<FString>& message = std::nullopt);
    void showHtml(const std::optional<FString>& title = std::nullopt,
                  const std::optional<FString>& message = std::nullopt);
    void close() { removeFromParent(); }  // without an event
    void setFShowCloseButtion(bool fShow);
    LocaleTextField* title() const { return title_.get(); }
    LocaleTextField* message() const { return message_.get(); }

    // Scales what it shows, but not its X, about its middle.
    void onTweenUpdate(double value);
    void onTweenEnd(double value) { onTweenUpdate(value); }

private:
    void growToMessage();

    Ref<LocaleTextField> title_, message_;
    Ref<SpriteButton> closeButton_;
    Ref<runtime::Sprite> background_;
    int width_ = 0, height_ = 0;
    double scale_ = 1;
};

}  // namespace zantalia
