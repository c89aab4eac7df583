#pragma once
#include <deque>
#include <functional>
#include <typeinfo>
#include <vector>

#include "client/protocol/Fields.h"
#include "runtime/Callback.h"

namespace zantalia {

using runtime::Callback;
using runtime::Ref;

// Base of the record that a cache or messenger hands its caller.
class Params : public runtime::Shared {};

// That of a reply whose record names its fields:  using ParamsGetEmailing = ParamsOf<SetEmailing>;
template <class Reply>
class ParamsOf : public Params, public Reply {
public:
    explicit ParamsOf(const Reply& reply) : Reply(reply) {}
    explicit ParamsOf(const MessageBody& body) : Reply(readRecord<Reply>(body)) {}
};

// One question whose answer somebody waits for.
class ServerRequest : public runtime::Shared {
public:
    bool fCancel = false;
    bool fHandled = false;

    // With none when no answer will come. A cancelled request's caller hears nothing.
    void doCallback(Params* params) {
        if (!fCancel) call(params);
    }
    // A question is not asked again for nobody.
    virtual bool isAwaited() const { return !fCancel; }

private:
    virtual void call(Params* params) = 0;
};

// `Result` is the class of record that the caller asked for.
template <class Result>
class ServerRequestFor : public ServerRequest {
public:
    explicit ServerRequestFor(Callback<void(Result*)> callback) : callback_(std::move(callback)) {}

private:
    void call(Params* params) override { callback_(dynamic_cast<Result*>(params)); }

    Callback<void(Result*)> callback_;
};

// What becomes of a request without a connection; compare ServerLine. One that does something is not sent again when
// the server may have heard it.
enum class Repeat {
    Never,           // it is refused, and the player is told so
    Unheard,         // dropped in silence: log lines
    UntilSent,       // what holds later, too, waits
    AfterReconnect,  // what only asks waits, and is asked again as long as its answer gets lost
};
constexpr Repeat repeatIf(bool fOnlyAsks) { return fOnlyAsks ? Repeat::AfterReconnect : Repeat::Never; }

// Told of each question that goes out now, with the kind of its connection: for whoever breaks that before the answer.
inline std::function<void(const std::string& connectionType)> beforeQuestion;

// The requests of one cache or one class of messengers, answered in the order in which they were added, whatever their
// kinds.
class ServerRequestQueue : public runtime::Shared {
public:
    using Send = std::function<bool()>;  // false when nothing could be sent

    explicit ServerRequestQueue(std::string connectionType);
    ~ServerRequestQueue() override;

    // Adds the request and sends it. One that may be repeated waits for the connection when there is none.
    void ask(Ref<ServerRequest> request, Send send, Repeat repeat);
    // The oldest request of that class on its way that `fits`, for whoever completes it, or none.
    template <class T>
    Ref<T> take(const std::function<bool(const T&)>& fits = nullptr) {
        for (auto entry = waiting_.begin(); entry != waiting_.end(); ++entry) {
            Ref<T> request = runtime::as<T>(entry->request);
            if (!request || !entry->fSent || (fits && !fits(*request))) continue;
            waiting_.erase(entry);
            request->fHandled = true;
            return request;
        }
        return nullptr;
    }
    // Completes the oldest request, if there is one.
    void complete(Params* params);
    // The oldest one that waits for such a record, and is of exactly that class.
    template <class Result, class Request = ServerRequestFor<Result>>
    void complete(const Ref<Result>& params) {
        const auto fits = [](const Request& request) { return typeid(request) == typeid(Request); };
        if (const Ref<Request> request = take<Request>(fits)) request->doCallback(params.get());
    }
    // Every caller is told, on the next frame, that no answer will come.
    void failAll();

    bool empty() const { return waiting_.empty(); }
    // The newest request that `fits`, or none. `fSent`: it is on its way already.
    template <class T>
    T* find(const std::function<bool(T&, bool fSent)>& fits) const {
        for (auto entry = waiting_.rbegin(); entry != waiting_.rend(); ++entry) {
            T* request = dynamic_cast<T*>(entry->request.get());
            if (request && fits(*request, entry->fSent)) return request;
        }
        return nullptr;
    }

    // That kind of connection was accepted: what waits for it goes out, queue by queue. First what the player has done
    // meanwhile, or the answers would undo it on the screen.
    static void connected(const std::string& connectionType);
    // That connection will not come back.
    static void givenUp(const std::string& connectionType);

private:
    struct Entry {
        Ref<ServerRequest> request;
        Send send;
        Repeat repeat;
        bool fSent;
    };
    void sendWaiting(bool fOnlyDeeds = false);
    void fail(const ServerRequest& request);
    void onLost(const std::string& type);

    std::string connectionType_;
    std::deque<Entry> waiting_;
    bool fSending_ = false;
};

// The front of a message handler for callers that want one answer a question. A messenger class adds an operation for
// each kind of question and completes the oldest request for each reply.
class SMessengerBase : public runtime::Shared {
public:
    // They keep their places, so that the replies behind them still go where they belong.
    void cancelPendingResponses();

protected:
    explicit SMessengerBase(Ref<ServerRequestQueue> classQueue) : rgserverrequestGlobal_(std::move(classQueue)) {}
    void addServerRequest(Ref<ServerRequest> request, ServerRequestQueue::Send send, Repeat repeat = Repeat::Never);
    template <class Result>
    void ask(Callback<void(Result*)> callback, ServerRequestQueue::Send send, Repeat repeat = Repeat::Never) {
        addServerRequest(runtime::make<ServerRequestFor<Result>>(std::move(callback)), std::move(send), repeat);
    }

private:
    Ref<ServerRequestQueue> rgserverrequestGlobal_;
    std::vector<Ref<ServerRequest>> rgserverrequest_;
};

}  // namespace zantalia
