#pragma once
#include <string>
#include <vector>

#include "client/avatar/Person.h"
#include "client/rooms/Camera3D.h"
#include "runtime/InputEvents.h"
#include "runtime/Sprite.h"

namespace zantalia {

// Figures of both bodies who stand, turn, walk, sit, dance and change their clothes. A tap on one gives it the next
// movement, with Shift other clothes. Keys: 1 to 6 turn all of them, W and S let them walk and sit, P plays their own
// movements again, J shows their joints.
class AvatarsPage : public runtime::Sprite {
public:
    struct Look {
        unsigned body;
        std::vector<std::string> clothes;
        int skin, hair, eye;  // of the presets
        std::string style;
        int features[4];  // eyes, brows, nose, mouth
        int view;
        std::string animation;
    };

    AvatarsPage();

    static Ref<Person> makePerson(const Look& look);
    static const std::vector<Look>& looks();

private:
    void onKey(runtime::KeyboardEvent& event);
    void onClick(runtime::MouseEvent& event, std::size_t index);
    void startOwnMovements();
    void playAll(const std::string& animation);

    Ref<Camera3D> camera_;
    std::vector<Ref<Person>> people_;
    std::vector<int> taps_;
    bool fJoints_ = false;
};

}  // namespace zantalia
