/*
 * Adds heap blocks to the arena when its current room is used up, and frees them all together by
 * following the chain from newest to oldest.
 */
#include "client/protocol/MessageArena.h"

namespace zantalia {

namespace {
constexpr std::size_t kSmallestBlock = 512, kLargestBlock = 1 << 16;
}

MessageArena::MessageArena(std::size_t expected) : blockSize_(std::clamp(expected, kSmallestBlock, kLargestBlock)) {}

MessageArena::~MessageArena() {
    while (blocks_) ::operator delete(std::exchange(blocks_, blocks_->previous));
}

void MessageArena::addBlock(std::size_t size) {
    // A request above the block size still fits, as the block is made larger for it. Block sizes
    // double up to the limit: 512, 1024, 2048.
    const std::size_t total = sizeof(Block) + std::max(size, blockSize_);
    auto* block = static_cast<Block*>(::operator new(total));
    block->previous = std::exchange(blocks_, block);
    next_ = reinterpret_cast<char*>(block) + sizeof(Block);
    end_ = reinterpret_cast<char*>(block) + total;
    blockSize_ = std::min(2 * blockSize_, kLargestBlock);
}

}  // namespace zantalia
