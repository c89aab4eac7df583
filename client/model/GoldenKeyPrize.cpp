#include "client/model/GoldenKeyPrize.h"

#include "client/protocol/MessageBody.h"

namespace zantalia {

void GoldenKeyPrize::readFromMessage(const MessageBody& body) {
    type_ = body.getInteger(Tag::kDBType);
    count_ = unsigned(body.getInteger(Tag::kDBCount));
    itemID_ = body.getInteger(Tag::kDBItemID);
}

std::string GoldenKeyPrize::toString() const {
    return "GoldenKeyPrize " + std::to_string(type_) + " " + std::to_string(count_) + " " + std::to_string(itemID_);
}

}  // namespace zantalia
