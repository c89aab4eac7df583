#pragma once
#include <cstddef>

#include "runtime/Ref.h"

namespace zantalia {

// The memory of one message: bodies, fields and texts are taken from few large blocks, and all go together when the
// last of its bodies is gone.
class MessageArena final : public runtime::Shared {
public:
    explicit MessageArena(std::size_t expected = 0);
    ~MessageArena() override;

    void* take(std::size_t size) {
        size = (size + 7) & ~std::size_t(7);
        if (size > std::size_t(end_ - next_)) addBlock(size);
        char* taken = next_;
        next_ += size;
        return taken;
    }

private:
    struct Block {
        Block* previous;
    };
    void addBlock(std::size_t size);

    Block* blocks_ = nullptr;
    char* next_ = nullptr;
    char* end_ = nullptr;
    std::size_t blockSize_;
};

}  // namespace zantalia
