#pragma once

namespace zantalia {

// Finds the pictures that movies and marked-up texts refer to: files beside a movie; emoticons, names of the
// art library, addresses.
class MoviePictures {
public:
    static void install();
};

}  // namespace zantalia
