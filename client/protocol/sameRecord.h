#pragma once
#include "client/protocol/Fields.h"
#include "client/protocol/MyByteArray.h"

namespace zantalia {

// Whether two records say the same: what comes anew may be nothing new.
template <class Record>
bool sameRecord(const Record& one, const Record& other) {
    const auto said = [](const Record& record) {
        const Ref<MessageBody> body = MessageBody::makeBody(0);
        writeRecord(*body, record);
        MyByteArray bytes;
        body->writeBody(bytes);
        return std::string(bytes.bytes());
    };
    return said(one) == said(other);
}

}  // namespace zantalia
