/*
 * Puts a header before a body and takes it off again. On the wire come the length, the format, the
 * id and the sender, then the body. Messages built here take their id from one running counter,
 * while a message that is read gets the id and sender from the buffer.
 */
#include "client/protocol/Message.h"

#include <stdexcept>

#include "client/diag/Output.h"
#include "client/protocol/MyByteArray.h"

namespace zantalia {

namespace {

std::int32_t nextMessageId() {
    static std::uint32_t last = 0;
    // Keeps the id from turning negative: after 0x7FFFFFFF comes 0, then 1.
    return std::int32_t(++last & 0x7FFFFFFF);
}

}  // namespace

MessageHeader MessageHeader::makeHeader(std::int64_t sender) {
    MessageHeader header;
    header.id_ = nextMessageId();
    header.setSender(sender);
    return header;
}

void MessageHeader::setSender(std::int64_t sender) {
    if (sender < 0 || sender > 0xFFFF) throw std::out_of_range("sender value won't fit in a short");
    sender_ = std::int32_t(sender);
}

void MessageHeader::readHeader(MyByteArray& buffer) {
    buffer.readInteger();  // the length: a body tells by itself where it ends
    format_ = buffer.readByte();
    id_ = buffer.readInteger();
    sender_ = buffer.readShort();
    if (Message::kTraceMessages) Output::trace(toString());
}

void MessageHeader::writeHeader(MyByteArray& buffer) const {
    if (Message::kTraceMessages) Output::trace("Writing header " + toString());
    buffer.writeByte(format_);
    buffer.writeInteger(id_);
    buffer.writeShort(sender_);
}

std::string MessageHeader::toString() const {
    return "[MsgHeader Format: " + std::to_string(format_) + " MsgID: " + std::to_string(id_) +
           " Sender: " + std::to_string(sender_) + "]";
}

Ref<Message> Message::makeMessage(MsgTag kind, std::int64_t sender) {
    // The header is made with sender 0 first; a sender out of range throws in the next step, and
    // the new message is released with its reference.
    Ref<Message> message = makeMessageFromBody(MessageBody::makeBody(kind.getValue()));
    message->setSender(sender);
    return message;
}

Ref<Message> Message::makeMessageFromBody(Ref<MessageBody> body) {
    auto message = runtime::make<Message>(std::move(body));
    message->header_ = MessageHeader::makeHeader();
    return message;
}

bool Message::readMessage(MyByteArray& buffer) {
    header_ = MessageHeader();
    // A new body instead of refilling the old one, so whoever shares the old one keeps it
    // unchanged. Its memory is sized before the header is taken from the buffer.
    body_ = MessageBody::makeForReading(buffer.bytesAvailable());
    header_.readHeader(buffer);
    return body_->readBody(buffer);
}

bool Message::writeMessage(MyByteArray& buffer) const {
    buffer.writeInteger(0);
    header_.writeHeader(buffer);
    const bool fWritten = body_->writeBody(buffer);
    // The length does not count its own four bytes: with 7 bytes of header and 20 of body the
    // buffer holds 31, and 27 is noted. It counts from the buffer's start, hence the need for an
    // empty one.
    buffer.insertInteger(std::int32_t(buffer.length() - 4), 0);
    return fWritten;
}

std::string Message::toString() const {
    return "[Message Header: " + header_.toString() + " Message Body: " + body_->toString() + "]";
}

}  // namespace zantalia
