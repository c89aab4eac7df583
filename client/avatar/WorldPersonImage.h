#pragma once
#include <optional>
#include <string>

#include "client/rooms/Camera3D.h"
#include "runtime/Sprite.h"

namespace zantalia {

class ArtFile;
class Person;
using runtime::Callback;

// The figure of somebody in a room, or a finished picture of him until it is built.
class WorldPersonImage : public runtime::Sprite {
public:
    explicit WorldPersonImage(Person& person);
    ~WorldPersonImage() override;
    void destroy();

    void load(const std::string& url);  // the picture
    void onPersonLoaded();              // from now on the figure shows
    void reloadPerson();                // the picture stands in for it again, if there is one
    bool isPersonImageLoaded() const { return fFigure_ || picture_; }
    bool isShowingPlaceholder() const { return !fFigure_ && picture_; }

    using runtime::DisplayObject::setPosition;
    void setPosition(const Position& position);
    const Position& getPosition() const { return position_; }  // of the picture; the figure may be further already
    runtime::Point getScreenPosition() const;
    std::optional<runtime::Rect> getHeadBounds(const DisplayObject* space) const;
    void setOffset(double height, double duration);
    void setCamera(const Ref<Camera3D>& camera);

    // Taps close beside him and on his name are meant for him, unless they hit somebody else.
    void widenTouchArea(const DisplayObject& namePlate, double margin);

    void dropTemporaryScale();
    void removeTemporaryEffects();

protected:
    bool ownHit(runtime::Point local) const override;

private:
    bool isAnybodyDrawnAt(runtime::Point local) const;
    void showPicture();
    void place();

    Ref<Person> person_;
    Ref<ArtFile> file_;
    Ref<DisplayObject> picture_;
    Position position_;
    double height_ = 0;  // above it
    runtime::Weak<const DisplayObject> namePlate_;
    double touchMargin_ = 0;
    bool fFigure_ = false;
};

}  // namespace zantalia
