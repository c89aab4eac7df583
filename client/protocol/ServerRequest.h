#pragma once
#include <deque>
#include <vector>

#include "runtime/Callback.h"

namespace zantalia {

using runtime::Callback;
using runtime::Ref;

// Base of the record that a cache or messenger hands its caller.
class Params : public runtime::Shared {};

// One question whose answer somebody waits for.
class ServerRequest : public runtime::Shared {
public:
    bool fCancel = false;
    bool fHandled = false;

    // With none when no answer will come. A cancelled request's caller hears nothing.
    void doCallback(Params* params) {
        if (!fCancel) call(params);
    }

private:
    virtual void call(Params* params) = 0;
};

// `Result` is the class of record that the caller asked for.
template <class Result>
class ServerRequestFor : public ServerRequest {
public:
    explicit ServerRequestFor(Callback<void(Result*)> callback) : functionCallback_(std::move(callback)) {}

private:
    void call(Params* params) override { functionCallback_(dynamic_cast<Result*>(params)); }

    Callback<void(Result*)> functionCallback_;
};

// The requests of one class of messengers, answered in the order in which they were added, whatever their kinds.
class ServerRequestQueue : public runtime::Shared {
public:
    // Emptied when this kind of connection is lost.
    explicit ServerRequestQueue(std::string connectionType);

    void add(Ref<ServerRequest> request) { waiting_.push_back(std::move(request)); }
    // For the request that was added last but could not be sent.
    void takeBack(ServerRequest& request);
    // Completes the oldest request, if there is one.
    void complete(Params* params);
    void failAll();
    bool empty() const { return waiting_.empty(); }

private:
    void onLost(const std::string& type);

    std::string connectionType_;
    std::deque<Ref<ServerRequest>> waiting_;
};

// The front of a message handler for callers that want one answer a question. A messenger class adds an operation for
// each kind of question and completes the oldest request for each reply.
class SMessengerBase : public runtime::Shared {
public:
    // They keep their places, so that the replies behind them still go where they belong.
    void cancelPendingResponses();

protected:
    explicit SMessengerBase(Ref<ServerRequestQueue> classQueue) : rgserverrequestGlobal_(std::move(classQueue)) {}
    void addServerRequest(Ref<ServerRequest> request);
    ServerRequestQueue& rgserverrequestGlobal() { return *rgserverrequestGlobal_; }

private:
    Ref<ServerRequestQueue> rgserverrequestGlobal_;
    std::vector<Ref<ServerRequest>> rgserverrequest_;
};

}  // namespace zantalia
