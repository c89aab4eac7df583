#include "client/protocol/MessageField.h"

#include "client/core/text/HelperNumber.h"

namespace zantalia {

namespace {

struct ValueText {
    std::string operator()(std::monostate) const { return "null"; }
    std::string operator()(std::int32_t value) const { return std::to_string(value); }
    std::string operator()(bool flag) const { return flag ? "true" : "false"; }
    std::string operator()(const std::string& text) const { return text; }
    std::string operator()(Long value) const { return value.toString(); }
    std::string operator()(Fixp value) const { return HelperNumber::toText(value.number()); }
    template <class T>
    std::string operator()(const std::vector<T>& list) const {
        std::string text;
        for (std::size_t i = 0; i < list.size(); ++i) text += (i ? "," : "") + (*this)(T(list[i]));
        return text;
    }
};

bool isSecretTag(Tag tag) {
    switch (tag) {
        case Tag::kTagSessionID:
        case Tag::kTagPassword:
        case Tag::kDBPassword:
        case Tag::kDBChangePassword:
            return true;
        default:
            return false;
    }
}

}  // namespace

std::string toText(const FieldValue& value) { return std::visit(ValueText(), value); }

std::string MessageField::valueText() const { return isSecretTag(tag) ? "(hidden)" : toText(value); }

std::string MessageField::toString() const {
    return "[MessageField Tag: " + tag.toString() + " Type: " + type.toString() + " Value: " + valueText() + "]";
}

bool MessageField::equals(const MessageField& other) const {
    return tag == other.tag && type == other.type && toText(value) == toText(other.value);
}

}  // namespace zantalia
