#pragma once
#include <cstddef>
#include <vector>

#include "runtime/Ref.h"

namespace zantalia {

// The memory of one message: bodies, fields and texts are taken from few large blocks, and all go together when the
// last of its bodies is gone.
class MessageArena final : public runtime::Shared {
public:
    explicit MessageArena(std::size_t expected = 0);
    ~MessageArena() override;

    // Comes with room for a small message behind it.
    static void* operator new(std::size_t size) { return ::operator new(size + kOwnRoom); }
    static void operator delete(void* memory) { ::operator delete(memory); }

    void* take(std::size_t size) {
        size = (size + 7) & ~std::size_t(7);
        if (size > std::size_t(end_ - next_)) addBlock(size);
        char* taken = next_;
        next_ += size;
        return taken;
    }

    // Makes what was taken last longer, if there is room behind it.
    bool extend(const char* end, std::size_t more) {
        if (end != next_ || more > std::size_t(end_ - next_)) return false;
        next_ += more;
        return true;
    }

    // Another message's memory stays for as long as this one.
    void keep(const MessageArena& other) {
        if (&other != this) kept_.push_back(runtime::Ref<const MessageArena>(&other));
    }

private:
    static constexpr std::size_t kOwnRoom = 416;
    struct Block {
        Block* previous;
    };
    void addBlock(std::size_t size);

    Block* blocks_ = nullptr;
    char* next_ = reinterpret_cast<char*>(this + 1);
    char* end_ = next_ + kOwnRoom;
    std::size_t blockSize_;
    std::vector<runtime::Ref<const MessageArena>> kept_;
};

}  // namespace zantalia
