#include "runtime/desktop/WebSocketReader.h"

#include <utility>

namespace runtime {

namespace {

constexpr std::uint8_t kLast = 0x80, kMasked = 0x80, kKind = 0x0F, kLength = 0x7F;
constexpr std::size_t kShort = 125, kMask = 4;

std::uint64_t number(std::string_view bytes) {
    std::uint64_t value = 0;
    for (const char c : bytes) value = value << 8 | std::uint8_t(c);
    return value;
}

// How many bytes hold the length, after the one that says it for short frames.
std::size_t sizeOfLength(std::size_t length) { return length <= kShort ? 0 : length == kShort + 1 ? 2 : 8; }

}  // namespace

bool WebSocketReader::take(std::string_view bytes) {
    messages.clear();
    pings.clear();
    bytes_ += bytes;
    std::string_view rest = bytes_;
    bool fGood = true;
    while (fGood && rest.size() >= 2) {
        const std::uint8_t first = std::uint8_t(rest[0]), second = std::uint8_t(rest[1]);
        const std::size_t more = sizeOfLength(second & kLength), header = 2 + more + kMask;
        const bool fPlain = (first & ~(kLast | kKind)) == 0 && (second & kMasked);  // each browser masks what it sends
        if (!fPlain) return false;
        if (rest.size() < header) break;
        const std::uint64_t length = more ? number(rest.substr(2, more)) : second & kLength;
        if (length > longest_) return false;
        if (rest.size() < header + length) break;
        std::string content(rest.substr(header, length));
        for (std::size_t i = 0; i < content.size(); ++i) content[i] ^= rest[header - kMask + i % kMask];
        rest.remove_prefix(header + length);
        fGood = takeFrame(Frame(first & kKind), first & kLast, std::move(content));
    }
    bytes_.erase(0, bytes_.size() - rest.size());
    return fGood;
}

bool WebSocketReader::takeFrame(Frame kind, bool fLast, std::string content) {
    switch (kind) {
        case Frame::More:
        case Frame::Text:
        case Frame::Binary:
            if ((kind == Frame::More) != fMessage_ || message_.size() + content.size() > longest_) return false;
            message_ += content;
            fMessage_ = !fLast;
            if (fLast) messages.push_back(std::exchange(message_, {}));
            return true;
        case Frame::Ping:
            if (fLast && content.size() <= kShort) pings.push_back(std::move(content));
            return true;
        case Frame::Pong:
            return true;
        case Frame::Close:
            break;
    }
    return false;
}

std::string WebSocketReader::frame(Frame kind, std::string_view content) {
    const std::size_t size = content.size();
    const std::size_t length = size <= kShort ? size : size <= 0xFFFF ? kShort + 1 : kShort + 2;
    std::string bytes{char(kLast | std::uint8_t(kind)), char(length)};
    for (std::size_t left = sizeOfLength(length); left > 0; --left) bytes += char(size >> 8 * (left - 1));
    return bytes.append(content);
}

}  // namespace runtime
