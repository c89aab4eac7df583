#pragma once
#include "client/protocol/MessageBody.h"
#include "client/protocol/MsgTag.h"

namespace zantalia {

class MessageHeader {
public:
    static MessageHeader makeHeader(std::int64_t sender = 0);

    // The part of the program that asked: the server puts it into the reply.
    int getSender() const { return sender_; }
    void setSender(std::int64_t sender);  // 0 to 65535, or it throws
    std::int32_t getMessageID() const { return id_; }

    void readHeader(MyByteArray& buffer);
    void writeHeader(MyByteArray& buffer) const;
    std::string toString() const;

private:
    std::int32_t format_ = 1;
    std::int32_t id_ = 0;
    std::int32_t sender_ = 0;
};

// One unit of the game-server protocol.
class Message final : public runtime::Shared {
public:
    static Ref<Message> makeMessage(MsgTag kind, std::int64_t sender = 0);
    // Shares the body.
    static Ref<Message> makeMessageFromBody(Ref<MessageBody> body);

    // Without a body, to be read.
    explicit Message(Ref<MessageBody> body = nullptr) : body_(std::move(body)) {}

    // Lists every step of reading and writing.
    static inline bool kTraceMessages = false;

    MessageHeader& getHeader() { return header_; }
    const MessageHeader& getHeader() const { return header_; }
    MessageBody& getBody() const { return *body_; }
    MsgTag getTag() const { return MsgTag::makeTag(body_->getTagValue()); }
    std::uint32_t getSender() const { return std::uint32_t(header_.getSender()); }
    void setSender(std::int64_t sender) { header_.setSender(sender); }

    // The same as a body's, with the header before it.
    bool readMessage(MyByteArray& buffer);
    bool writeMessage(MyByteArray& buffer) const;  // into an empty buffer
    std::string toString() const;

    // The body's own operations.
    void addString(Tag tag, std::string_view text) { body_->addString(tag, text); }
    template <class N>
    void addInteger(Tag tag, N value) {
        body_->addInteger(tag, value);
    }
    void addShort(Tag tag, std::int32_t value) { body_->addShort(tag, value); }
    void addByte(Tag tag, std::int32_t value) { body_->addByte(tag, value); }
    void addBoolean(Tag tag, bool flag) { body_->addBoolean(tag, flag); }
    void addLong(Tag tag, Long value) { body_->addLong(tag, value); }
    // Of any object that has its number as `v`.
    template <class T>
    void addLongValue(Tag tag, const T& value) {
        body_->addLong(tag, value.v());
    }
    void addFixedPoint(Tag tag, Fixp value) { body_->addFixedPoint(tag, value); }
    void addByteArray(Tag tag, std::string_view bytes) { body_->addByteArray(tag, bytes); }
    MessageBody& createChild(Tag tag) { return body_->createChild(tag); }
    void addChild(const Ref<MessageBody>& child) { body_->addChild(child); }

    bool fHasField(Tag tag) const { return body_->fHasField(tag); }
    std::int32_t getInteger(Tag tag) const { return body_->getInteger(tag); }
    std::int32_t getShort(Tag tag) const { return body_->getShort(tag); }
    std::int32_t getByte(Tag tag) const { return body_->getByte(tag); }
    bool getBoolean(Tag tag) const { return body_->getBoolean(tag); }
    std::string getString(Tag tag) const { return body_->getString(tag); }
    Long getLong(Tag tag) const { return body_->getLong(tag); }
    std::optional<Fixp> getFixedPoint(Tag tag) const { return body_->getFixedPoint(tag); }
    std::span<MessageBody* const> children() const { return body_->children(); }
    int getNumberChildren() const { return body_->getNumberChildren(); }
    MessageBody* getChild(int index) const { return body_->getChild(index); }
    MessageBody* getChildByTag(Tag tag) const { return body_->getChildByTag(tag); }

private:
    MessageHeader header_;
    Ref<MessageBody> body_;
};

}  // namespace zantalia
