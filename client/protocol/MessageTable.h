#pragma once
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <vector>

#include "client/protocol/Fields.h"

namespace zantalia {

// Which function of a handler takes which kind of message. One static table a class:
//
//     static const MessageTable<ShellMessageHandler> table = {
//         {MsgTag::kTagMessageMyDetails, &ShellMessageHandler::receivedMyDetails},
//     };
//     return table.hand(*this, message);
//
// A function takes the message, its body, a record that names its fields, or nothing.
template <class Handler>
class MessageTable {
public:
    struct Row {
        using TakesMessage = void (Handler::*)(Message&);
        using TakesBody = void (Handler::*)(const MessageBody&);
        using TakesNothing = void (Handler::*)();

        Row(MsgTag kind, TakesMessage method) : kind(kind), message(method) {}
        Row(MsgTag kind, TakesBody method) : kind(kind), body(method) {}
        Row(MsgTag kind, TakesNothing method) : kind(kind), nothing(method) {}
        template <class Record>
        Row(MsgTag kind, void (Handler::*method)(const Record&))
            : kind(kind), record([method](Handler& handler, const MessageBody& body) {
                  (handler.*method)(readRecord<Record>(body));
              }) {}

        MsgTag kind;
        TakesMessage message = nullptr;
        TakesBody body = nullptr;
        TakesNothing nothing = nullptr;
        std::function<void(Handler&, const MessageBody&)> record;
    };

    MessageTable(std::initializer_list<Row> rows) : rows_(rows) {
        for (std::size_t i = 0; i < rows_.size(); ++i) {
            std::size_t kind = std::size_t(rows_[i].kind.getValue());
            if (kind >= places_.size()) places_.resize(kind + 1);
            places_[kind] = std::uint16_t(i + 1);
        }
    }

    const Row* find(MsgTag kind) const {
        std::size_t place = std::size_t(kind.getValue());
        return place < places_.size() && places_[place] ? &rows_[places_[place] - 1u] : nullptr;
    }

    // False when no function takes messages of this kind.
    bool hand(Handler& handler, Message& message) const {
        const Row* row = find(message.getTag());
        if (!row) return false;
        if (row->message) {
            (handler.*row->message)(message);
        } else if (row->body) {
            (handler.*row->body)(message.getBody());
        } else if (row->record) {
            row->record(handler, message.getBody());
        } else {
            (handler.*row->nothing)();
        }
        return true;
    }

private:
    std::vector<Row> rows_;
    std::vector<std::uint16_t> places_;  // by kind: the row's number plus 1
};

}  // namespace zantalia
