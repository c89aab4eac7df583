#include "client/model/CacheSystemInfo.h"

#include "client/core/PlayerReset.h"
#include "client/model/MessageHandlerCaches.h"
#include "client/protocol/MessageBody.h"
#include "runtime/Clock.h"

namespace zantalia {

namespace {

struct SystemInfoState {
    Ref<SystemInfo> info;
    bool fInit = false;
    Ref<ServerRequestQueue> requests = makeCacheQueue();
};

SystemInfoState& systemInfoState() {
    static auto& state = *new SystemInfoState;
    return state;
}

const PlayerReset::Entry kForgetSystemInfo(&CacheSystemInfo::reset);

}  // namespace

SystemInfo::SystemInfo(const GetSystemInfoReply& news)
    : dateLastServerUpdate(news.time.to64()),
      dbStoreRotation(news.storeRotation),
      dbOnSale(news.saleDay),
      tickDateCurrentWasSet_(runtime::Clock::now()) {
    if (!news.next) return;
    tickSaleDayStart = tickDateCurrentWasSet_ + news.next->sale * kMinutes;
    tickSaleDayEnd = tickSaleDayStart + kHoursOfSale * kHours;
    tickMysteryShopStart = tickDateCurrentWasSet_ + news.next->mystery * kMinutes;
    tickMysteryShopEnd = tickMysteryShopStart + kHoursOfMysteryShop * kHours;
}

Date SystemInfo::dateCurrentTime() const {
    return dateLastServerUpdate + Date(runtime::Clock::now() - tickDateCurrentWasSet_);
}

bool SystemInfo::fSaleOnNow() const {
    const double now = runtime::Clock::now();
    return dbStoreRotation != 0 && now >= tickSaleDayStart && now < tickSaleDayEnd;
}

bool SystemInfo::fMysteryOnNow() const {
    const double now = runtime::Clock::now();
    return now >= tickMysteryShopStart && now < tickMysteryShopEnd;
}

const Ref<SystemInfo>& CacheSystemInfo::systeminfo() { return systemInfoState().info; }

Date CacheSystemInfo::now() {
    const Ref<SystemInfo>& info = systeminfo();
    return info ? info->dateCurrentTime() : runtime::Clock::date();
}

bool CacheSystemInfo::fInit() { return systemInfoState().fInit; }

void CacheSystemInfo::ensureInit() {
    if (!std::exchange(systemInfoState().fInit, true)) ensureSystemInfo();
}

void CacheSystemInfo::ensureSystemInfo(Function callback) {
    ensureInit();
    systemInfoState().requests->ask(
        runtime::make<ServerRequestFor<ParamsEnsureSystemInfo>>(std::move(callback)),
        [] { return MessageHandlerCaches::instance().requestSystemInfo(); }, Repeat::AfterReconnect);
}

void CacheSystemInfo::receivedSystemInfo(const GetSystemInfoReply& news) {
    const Ref<SystemInfo> info = systemInfoState().info = runtime::make<SystemInfo>(news);
    systemInfoState().requests->complete(runtime::make<ParamsEnsureSystemInfo>(info).get());
}

void CacheSystemInfo::reinit() {
    systemInfoState().fInit = false;
    ensureInit();
}

void CacheSystemInfo::reset() {
    systemInfoState().requests->failAll();
    systemInfoState().info = nullptr;
    systemInfoState().fInit = false;
}

}  // namespace zantalia
