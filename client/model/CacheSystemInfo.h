#pragma once
#include <optional>

#include "client/core/time/Time.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/ServerRequest.h"

namespace zantalia {

// The server's clock and the store's timed days, as one reply told them.
class SystemInfo : public runtime::Shared {
public:
    static constexpr int kHoursOfSale = 24, kHoursOfMysteryShop = 24;  // from when it opens

    explicit SystemInfo(const GetSystemInfoReply& news);

    Date dateCurrentTime() const;
    bool fSaleOnNow() const;
    bool fMysteryOnNow() const;

    Date dateLastServerUpdate;
    int dbStoreRotation;  // 0: no sale day
    int dbOnSale;         // the number of the sale day, which items name
    // On the program's own clock.
    double tickSaleDayStart = 0, tickSaleDayEnd = 0;
    double tickMysteryShopStart = 0, tickMysteryShopEnd = 0;

private:
    const double tickDateCurrentWasSet_;
};

struct ParamsEnsureSystemInfo : Params {
    explicit ParamsEnsureSystemInfo(Ref<SystemInfo> info) : systeminfo(std::move(info)) {}
    Ref<SystemInfo> systeminfo;
};

class CacheSystemInfo {
public:
    using Function = Callback<void(ParamsEnsureSystemInfo*)>;

    // None before the first reply.
    static const Ref<SystemInfo>& systeminfo();
    // What the server's dates are compared with: its own clock, and the device's before the first reply.
    static Date now();
    static bool fInit();
    static void ensureInit();
    // Always asks the server.
    static void ensureSystemInfo(Function callback = nullptr);
    static void receivedSystemInfo(const GetSystemInfoReply& news);
    // After a reconnect: asks anew. Who waits goes on waiting.
    static void reinit();
    static void reset();
};

}  // namespace zantalia
