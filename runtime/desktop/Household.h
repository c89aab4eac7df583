#pragma once
#include "runtime/desktop/NetworkThread.h"

#include <atomic>
#include <chrono>
#include <deque>
#include <functional>
#include <memory>
#include <string>

namespace runtime {

// All that one address of the network has open at a web server of ours: one phone, or all who live behind one router.
// What comes from there goes to the program one by one, so who asks for much keeps only himself waiting. Lives on the
// network thread. For .cpp files only.
class Household : public std::enable_shared_from_this<Household> {
public:
    // None for this machine, which may do as it likes.
    static std::shared_ptr<Household> of(const boost::asio::ip::tcp::socket& socket);
    static std::shared_ptr<Household> at(const std::string& address);
    explicit Household(std::string address) : address_(std::move(address)) {}

    const std::string& address() const { return address_; }

    // Six connections and two lines are one browser's. What counts here, counts as long as it is held.
    static constexpr int kMostConnections = 60, kMostLines = 60;
    using Counted = std::shared_ptr<void>;
    Counted addConnection() { return count(connections_); }
    Counted addLine() { return count(lines_); }
    int connections() const { return connections_; }
    int lines() const { return lines_; }

    // So many texts came from there on lines: how long to wait before more is read. People say less, and the programs
    // of all others in the room would have to draw it.
    std::chrono::steady_clock::duration restAfter(std::size_t texts);

private:
    friend void toProgram(const std::shared_ptr<Household>& from, std::function<void()> job);
    Counted count(std::atomic<int>& number);
    void next();

    const std::string address_;
    std::atomic<int> connections_ = 0, lines_ = 0;
    std::deque<std::function<void()>> waiting_;  // the first is at work
    std::chrono::steady_clock::time_point said_;
};

// The job is done on the program's thread.
void toProgram(const std::shared_ptr<Household>& from, std::function<void()> job);

}  // namespace runtime
