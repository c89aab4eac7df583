#pragma once
#include "client/directory/DirectoryEntry.h"
#include "runtime/Sprite.h"

namespace zantalia {

// A player in the directory: place, figure, name, what he says of himself, and below the card how he does.
class ListItem : public runtime::Sprite {
public:
    static constexpr int WIDTH = 137, HEIGHT = 410, SPACING = 4;
    static constexpr int FEET_Y = 340;  // where its figure stands

    explicit ListItem(const DirectoryEntry& entry);

private:
    void darken(double alpha);
    void addBody(const std::string& url);

    runtime::Ref<runtime::Sprite> background_;
};

}  // namespace zantalia
