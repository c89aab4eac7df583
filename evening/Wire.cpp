#include "evening/Wire.h"

#include <sys/socket.h>

#include <cstdint>
#include <stdexcept>

namespace {

[[noreturn]] void failGone() { throw std::runtime_error("The other player's process is gone"); }

std::string packed(std::size_t number) {
    const auto size = std::uint32_t(number);
    return {reinterpret_cast<const char*>(&size), sizeof size};
}

}  // namespace

void Wire::write(const Note& note) const {
    std::string bytes = packed(note.size());
    for (const std::string& part : note) bytes += packed(part.size()) + part;
    for (std::size_t sent = 0; sent < bytes.size();) {
        const ssize_t more = send(socket_, bytes.data() + sent, bytes.size() - sent, MSG_NOSIGNAL);
        if (more <= 0) failGone();
        sent += std::size_t(more);
    }
}

void Wire::read(void* bytes, std::size_t size) const {
    if (size > 0 && recv(socket_, bytes, size, MSG_WAITALL) != ssize_t(size)) failGone();
}

Note Wire::read() const {
    std::uint32_t size;
    read(&size, sizeof size);
    Note note(size);
    for (std::string& part : note) {
        read(&size, sizeof size);
        part.resize(size);
        read(part.data(), part.size());
    }
    return note;
}
