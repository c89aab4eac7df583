#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/MovieArt.h"

namespace runtime {

// Turns a movie file into art, each part when it is first asked for.
class MovieReader {
public:
    MovieReader(std::string_view file, std::string url);
    ~MovieReader();

    bool isBroken() const;
    Rect view() const;
    std::vector<std::string> symbols() const;
    bool has(std::string_view name) const;

    std::shared_ptr<const ClipData> root();
    // The part with that name, without its own place, all that it holds under a matrix. None if there is none.
    const ArtItem* part(std::string_view name, const Matrix& matrix = {});

private:
    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace runtime
