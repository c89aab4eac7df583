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

// Each call takes long beside what a note needs, and there are some in every step of an evening.
void Wire::read(void* bytes, std::size_t size) const {
    char more[1 << 14];
    while (heard_.size() < size) {
        const ssize_t come = recv(socket_, more, sizeof more, 0);
        if (come <= 0) failGone();
        heard_.append(more, std::size_t(come));
    }
    heard_.copy(static_cast<char*>(bytes), size);
    heard_.erase(0, size);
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
