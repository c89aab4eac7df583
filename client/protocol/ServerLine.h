#pragma once
#include "client/protocol/Fields.h"

#pragma GCC diagnostic error "-Wunused-result"  // whoever sends must look whether it went out

namespace zantalia {

// A connection to a game server, as those see it who have something to say there. What changes nothing is asked
// (MessageHandler::ask); for all else there are three ways.
class ServerLine {
public:
    virtual ~ServerLine() = default;

    // For what holds later, too. Without a connection it waits, and goes out once there is one: in order, and before
    // any question. So does what was on its way when the line broke.
    virtual void keep(Message& deed) = 0;
    // For what costs something, or depends on the moment or on others. False: nothing went out, and the player has been
    // told so. The caller leaves the screen as it was. Of what the line loses on its way he is told once he is back.
    [[nodiscard]] virtual bool send(Message& deed) = 0;
    // For log lines and signs of life: dropped in silence when there is no connection.
    virtual void report(Message& news) = 0;
    // Whether `send` would go out now, for what begins before it is sent. False: the player has been told.
    [[nodiscard]] virtual bool canSend() const = 0;

    // With a record that names its fields.
    template <class Record = Nothing>
    void keep(MsgTag kind, const Record& record = {}, int source = 0) {
        keep(*messageWith(kind, record, source));
    }
    template <class Record = Nothing>
    [[nodiscard]] bool send(MsgTag kind, const Record& record = {}, int source = 0) {
        return send(*messageWith(kind, record, source));
    }
    template <class Record = Nothing>
    void report(MsgTag kind, const Record& record = {}, int source = 0) {
        report(*messageWith(kind, record, source));
    }
    // For what the others must hear soon, such as questions: refused without a connection, as by `send`, but what the
    // line loses on its way goes out again.
    template <class Record>
    [[nodiscard]] bool insist(MsgTag kind, const Record& record) {
        if (!canSend()) return false;
        keep(kind, record);
        return true;
    }
    // To somebody's question: "Yes" must be heard soon, "No" holds later, too.
    template <class Record>
    [[nodiscard]] bool answer(MsgTag kind, const Record& record, bool fYes) {
        if (fYes) return insist(kind, record);
        keep(kind, record);
        return true;
    }

    // Tells the player that something has not gone out. False, for whoever returns it.
    static bool refuse();
    static bool isJustRefused();                    // what never went out needs no other words
    static inline void (*tellRefused)() = nullptr;  // ConnectionNotice enters itself
    // That something has gone out, but not arrived. It is certain if no other answer of the game was lost.
    static inline void (*tellUnheard)(bool fCertain) = nullptr;

private:
    static double refusedAt_;
};

}  // namespace zantalia
