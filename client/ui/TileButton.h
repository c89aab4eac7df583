#pragma once
#include "client/ui/SpriteButton.h"

namespace zantalia {

// A button from the interface art, by its file and the part in it. Fingers may miss it by a little.
class ShapedButton : public SpriteButton {
public:
    ShapedButton(const std::string& file, const std::string& part, Btncontrol::Function onClick = nullptr);
    // From the art library.
    explicit ShapedButton(const std::string& art, Btncontrol::Function onClick = nullptr);
    void reachOut(double margin);
};

// The violet key with an icon that bars and cards have.
class TileButton : public ShapedButton {
public:
    explicit TileButton(const Ref<DisplayObject>& icon, Btncontrol::Function onClick = nullptr, double size = 36);

    void setIcon(const Ref<DisplayObject>& icon);  // none leaves it empty
    double size() const { return size_; }

private:
    double size_;
    Ref<DisplayObject> icon_;
};

}  // namespace zantalia
