#pragma once
#include <memory>
#include <string>

#include "runtime/DrawList.h"

namespace runtime {

// Carries out lists of drawing commands on the processor: the picture is cut into tiles, which all cores draw from the
// front to the back. Tiles that show the same as the last time stay as they are.
class Painter {
public:
    Painter();
    ~Painter();

    // The background lies under everything (premultiplied, like every pixel). A target that shows the last picture of
    // this painter is brought up to date; any other is drawn anew.
    void paint(const DrawList& list, Pixels& target, std::uint32_t background = 0);
    // What the last call drew anew, in pixels of the target.
    const std::vector<Rect>& changedAreas() const;

private:
    struct State;
    std::unique_ptr<State> state_;
};

// Makes pictures that a target of that size will need, until that time at most, so that drawing the list is quick then.
void drawAhead(const DrawList& list, int width, int height, double until);

// Draws over what the target shows.
void drawOver(const DrawList& list, Pixels& target);

// Draws the whole list once.
Pixels drawn(const DrawList& list, int width, int height, std::uint32_t background = 0);

// Makes its folder, too. Throws when the file can't be written.
void savePng(const Pixels& pixels, const std::string& file);

}  // namespace runtime
