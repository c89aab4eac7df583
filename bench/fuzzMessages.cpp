// Feeds the reader of game-server messages whatever libFuzzer thinks of:
//   cmake --preset fuzz && cmake --build --preset fuzz --target fuzz_messages
//   build/fuzz/fuzz_messages -max_total_time=600 out/corpus
#include <fstream>
#include <iostream>

#include "client/diag/Output.h"
#include "client/protocol/Message.h"
#include "client/protocol/MyByteArray.h"

using namespace zantalia;

static void touch(const MessageBody& body) {
    for (const MessageField& field : body.getFields()) {
        if (!body.fHasField(field.tag)) std::abort();
        body.getInteger(field.tag);
        body.getBoolean(field.tag);
        body.getString(field.tag);
        field.toString();
    }
    for (const MessageBody* child : body.children()) touch(*child);
}

// Whatever was read can be used, and reads back the same when it is written.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    Output::setOn(OutputLevel::Trace, false);
    MyByteArray buffer(std::string(reinterpret_cast<const char*>(data), size));
    const auto message = runtime::make<Message>();
    try {
        if (!message->readMessage(buffer)) return 0;
    } catch (const std::runtime_error&) {
        return 0;
    }
    touch(message->getBody());
    message->addInteger(Tag::kTagSource, 21);
    MyByteArray written, again;
    if (!message->writeMessage(written)) std::abort();
    written.setPosition(0);
    const auto copy = runtime::make<Message>();
    if (!copy->readMessage(written) || !copy->writeMessage(again) || again.bytes() != written.bytes()) std::abort();
    return 0;
}
