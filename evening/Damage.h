#pragma once
#include <functional>
#include <random>
#include <string>
#include <string_view>

#include "runtime/HttpRequest.h"

// What a bad line or a bad server makes of messages and files: most of them arrive as they are, some with a value that
// nobody expects. The same seed does the same.
class Damage {
public:
    explicit Damage(unsigned seed) : dice_(seed) {}

    // A message of a game server.
    std::string frame(std::string_view frame);
    // A page, or a file of the content server.
    runtime::HttpReply reply(runtime::HttpReply reply);
    std::string bytes(std::string bytes);

private:
    bool fHappens(int oneIn) { return dice_() % unsigned(oneIn) == 0; }
    std::size_t below(std::size_t end) { return dice_() % end; }

    std::minstd_rand dice_;
};
