#pragma once
#include <string>
#include <vector>

// What one process tells another: a word for what it is, and more.
using Note = std::vector<std::string>;

// Two processes that take turns: only one of them writes at a time.
class Wire {
public:
    explicit Wire(int line) : line_(line) {}
    // Both throw std::runtime_error once the other process is gone.
    void write(const Note& note) const;
    Note read() const;

private:
    void read(void* bytes, std::size_t size) const;

    int line_;  // of beside()
    mutable std::string heard_;  // and not read yet
};
