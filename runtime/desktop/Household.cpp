#include "runtime/desktop/Household.h"

#include <boost/asio/post.hpp>
#include <map>

#include "runtime/Log.h"
#include "runtime/Loop.h"

namespace runtime {

namespace asio = boost::asio;

// A program that begins says some 45 texts at once, and a class behind one router may begin together.
static constexpr std::chrono::milliseconds kEach(10), kAhead(15000);

static asio::ip::address plain(const asio::ip::address& address) {
    if (!address.is_v6() || !address.to_v6().is_v4_mapped()) return address;
    return asio::ip::make_address_v4(asio::ip::v4_mapped, address.to_v6());
}

std::shared_ptr<Household> Household::of(const asio::ip::tcp::socket& socket) {
    boost::system::error_code gone;
    const auto there = plain(socket.remote_endpoint(gone).address());
    if (!gone && (there.is_loopback() || there == plain(socket.local_endpoint(gone).address()))) return nullptr;
    return at(gone ? "nobody" : there.to_string());
}

std::shared_ptr<Household> Household::at(const std::string& address) {
    static auto& known = *new std::map<std::string, std::shared_ptr<Household>>;
    // Who hangs up and comes back at once has still said all that.
    const auto past = std::chrono::steady_clock::now() - kAhead;
    std::erase_if(known, [&](const auto& one) { return one.second.use_count() == 1 && one.second->said_ < past; });
    std::shared_ptr<Household>& household = known[address];
    if (!household) household = std::make_shared<Household>(address);
    return household;
}

Household::Counted Household::count(std::atomic<int>& number) {
    ++number;
    return {this, [keep = shared_from_this(), &number](void*) { --number; }};
}

std::chrono::steady_clock::duration Household::restAfter(std::size_t texts) {
    const auto now = std::chrono::steady_clock::now();
    said_ = std::max(said_, now - kAhead) + texts * kEach;
    return said_ - now;
}

void Household::next() {
    Loop::get().post([self = shared_from_this(), job = std::move(waiting_.front())] {
        guarded("Server", job);
        asio::post(NetworkThread::context(), [self] {
            self->waiting_.pop_front();
            if (!self->waiting_.empty()) self->next();
        });
    });
}

void toProgram(const std::shared_ptr<Household>& from, std::function<void()> job) {
    if (!from) return Loop::get().post(std::move(job));
    from->waiting_.push_back(std::move(job));
    if (from->waiting_.size() == 1) from->next();
}

}  // namespace runtime
