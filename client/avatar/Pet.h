#pragma once
#include "client/rooms/Position.h"
#include "runtime/Sprite.h"

namespace zantalia {

class ArtFile;
class Person;
using runtime::Ref;

// An animal that trots after its owner.
class Pet : public runtime::Sprite {
public:
    Pet(std::string name, const std::string& url);
    ~Pet() override;

    void setOwner(const Ref<Person>& owner);
    void setShadow(const Ref<DisplayObject>& shadow);
    using runtime::DisplayObject::setPosition;
    void setPosition(const Position& position);

private:
    void tick() override;
    void follow();
    void show();
    void placeShadow();  // below its feet

    Ref<ArtFile> file_;
    Ref<Person> owner_;
    Ref<DisplayObject> body_, shadow_;
    Position position_;
    double lastTick_ = 0;
};

}  // namespace zantalia
