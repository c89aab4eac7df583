#pragma once
#include "client/protocol/Fields.h"
#include "client/protocol/Message.h"
#include "client/protocol/ServerRequest.h"
#include "runtime/Callback.h"
#include "runtime/Log.h"

namespace zantalia {

using runtime::Callback;

// The connection a typed request goes on.
enum class Ksocket { Info, Town };

// A request that is answered once. Replies come in the order of the requests.
class Sreq : public ServerRequest {
public:
    // The request keeps its place in the queue, and its reply is dropped.
    void cancel() { fCancel = true; }
    MsgTag msgtag() const { return msgtag_; }
    bool fReceived() const { return fReceived_; }
    // Without a connection it goes out later.
    bool fWaits() const { return repeat_ == Repeat::AfterReconnect || repeat_ == Repeat::UntilSent; }
    std::string toString() const;

    // The dispatchers call these.
    void waitIn(ServerRequestQueue& queue, int source, const std::function<bool(Message&)>& send);
    static bool receive(ServerRequestQueue& queue, int source, Message& message);

protected:
    // One that only asks says so with Repeat::AfterReconnect, one that holds later, too, with Repeat::UntilSent.
    Sreq(MsgTag msgtag, Ksocket ksocket, Repeat repeat = Repeat::Never);
    Message& msg() { return *msg_; }
    template <class Record>
    void write(const Record& record) {
        writeRecord(msg_->getBody(), record);
    }
    void sendOnce();

private:
    void call(Params*) override { receive(nullptr); }
    void receive(MessageBody* body);
    virtual void answer(MessageBody* body) = 0;  // with none when no answer will come

    Ref<Message> msg_;
    MsgTag msgtag_;
    Ksocket ksocket_;
    Repeat repeat_;
    bool fSent_ = false;
    bool fReceived_ = false;
};

// Base of the record that a typed request's reply is read into.
class Sretval : public runtime::Shared {
public:
    Sreq& sreq() const { return *sreq_; }

protected:
    explicit Sretval(Sreq& sreq) : sreq_(&sreq) {}

private:
    Ref<Sreq> sreq_;
};

// The reply of a record that names its own fields:  using SretvalPeopleMet = SretvalOf<PeopleMet>;
template <class Record>
class SretvalOf : public Sretval, public Record {
public:
    SretvalOf(Sreq& sreq, const MessageBody& body) : Sretval(sreq), Record(readRecord<Record>(body)) {}
};

// A typed request whose reply becomes a `Reply`, made from the request and the reply's body:
//
//     class SreqBuyCharm : public SreqFor<SretvalBuyCharm> {
//     public:
//         explicit SreqBuyCharm(int id) : SreqFor(MsgTag::kTagMessageBuyCharm, Ksocket::Info) {
//             write(AboutID(id));
//         }
//     };
//     make<SreqBuyCharm>(5)->send({this, &Shop::onBought});   // void onBought(SretvalBuyCharm* reply)
//
// The callback comes on a later event, with none when the request could not be sent (the player knows it then), its
// connection was lost or the reply can't be read. Such a request is not repeated: the server may have carried it out.
// One that only asks is made with Repeat::AfterReconnect: it waits for the connection and gets none only when that is
// given up, so its callback may take a reference, and is not called then. One that does what holds later, too, is made
// with Repeat::UntilSent: it waits as well, and goes out again when the line broke before the server heard it; its
// callback gets none then.
template <class Reply>
class SreqFor : public Sreq {
public:
    using Retval = Reply;
    using Function = Callback<void(Reply*)>;

    Ref<SreqFor> send(Function function = nullptr) {
        fCaller_ = bool(function);
        callback_ = std::move(function);
        sendOnce();
        return Ref<SreqFor>(this);
    }
    bool isAwaited() const override { return Sreq::isAwaited() && (!fCaller_ || callback_); }

protected:
    using Sreq::Sreq;

private:
    void answer(MessageBody* body) override {
        if (!callback_) return;
        Ref<Reply> reply;
        if (body) runtime::guarded(msgtag().toDebugString(), [&] { reply = runtime::make<Reply>(*this, *body); });
        callback_(reply.get());
    }

    Function callback_;
    bool fCaller_ = false;
};

// Asks for a record, and needs no class of its own:  make<SreqAsk<PeopleMet>>(kind, AboutUser{5})->send(…)
template <class Record>
class SreqAsk : public SreqFor<SretvalOf<Record>> {
public:
    explicit SreqAsk(MsgTag kind, Ksocket ksocket = Ksocket::Info)
        : SreqFor<SretvalOf<Record>>(kind, ksocket, Repeat::AfterReconnect) {}
    template <HasFields<FieldWriter> Wish>
    SreqAsk(MsgTag kind, const Wish& wish, Ksocket ksocket = Ksocket::Info) : SreqAsk(kind, ksocket) {
        this->write(wish);
    }
};

}  // namespace zantalia
