#include "evening/Wire.h"

#include <cstdint>

#include "evening/apart.h"

static std::string packed(std::size_t number) {
    const auto size = std::uint32_t(number);
    return {reinterpret_cast<const char*>(&size), sizeof size};
}

void Wire::write(const Note& note) const {
    std::string bytes = packed(note.size());
    for (const std::string& part : note) bytes += packed(part.size()) + part;
    sendOn(line_, bytes);
}

// Each call takes long beside what a note needs, and there are some in every step of an evening.
void Wire::read(void* bytes, std::size_t size) const {
    while (heard_.size() < size) heard_ += receiveOn(line_);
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
