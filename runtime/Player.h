#pragma once
#include <memory>
#include <string>

#include "runtime/DrawList.h"

namespace runtime {

// Carries out lists of drawing commands, on the processor.
class Player {
public:
    Player();
    ~Player();

    // The target is filled with the background first (premultiplied, like every pixel).
    void play(const DrawList& list, Pixels& target, std::uint32_t background = 0);

private:
    struct State;
    std::unique_ptr<State> state_;
};

// Draws the whole list at once, on this thread, and keeps nothing.
Pixels drawn(const DrawList& list, int width, int height, std::uint32_t background = 0);

// Throws when the file can't be written.
void savePng(const Pixels& pixels, const std::string& file);

}  // namespace runtime
