#include "evening/Damage.h"

#include <limits>

#include "localworld/Connection.h"

using zantalia::FieldValue;
using zantalia::Long;
using zantalia::MessageBody;
using zantalia::MessageField;

namespace {

constexpr int kOneMessageIn = 12, kOneFileIn = 40;

const std::string kTexts[] = {
    "",
    "\xff\xc0 \xed\xa0\x80",
    "<b><font size=\"9000\" color=\"x\"><a href=\"event:dialog/payment\">tap</a>",
    "%s%n%d {0} {9} $1",
    "../../../../etc/passwd",
    "http://127.0.0.1:1/nowhere",
    "-1",
    "99999999999999999999",
    "NaN",
    "{\"a\":[",
    "<xml><",
    "a,b,,;|:\n\t\r",
    "\u202E\u0301\u0301\u0301\U0001F9D1\u200D\U0001F680",
    std::string(60000, 'W'),
};
constexpr std::int32_t kNumbers[] = {
    0,
    -1,
    1,
    127,
    255,
    65536,
    1000000007,
    std::numeric_limits<std::int32_t>::max(),
    std::numeric_limits<std::int32_t>::min()};

int sizeOf(const MessageBody& body) {
    int size = int(body.getFields().size());
    for (const MessageBody* child : body.children()) size += 1 + sizeOf(*child);
    return size;
}

struct Copier {
    std::minstd_rand& dice;
    int victim;  // so many fields and children later

    FieldValue strange(const FieldValue& value) const {
        const unsigned i = dice();
        if (std::holds_alternative<std::string>(value)) return kTexts[i % std::size(kTexts)];
        if (std::holds_alternative<std::int32_t>(value)) return kNumbers[i % std::size(kNumbers)];
        if (const bool* flag = std::get_if<bool>(&value)) return !*flag;
        if (std::holds_alternative<Long>(value))
            return Long(kNumbers[i % std::size(kNumbers)], std::uint32_t(kNumbers[i / 16 % std::size(kNumbers)]));
        return value;
    }
    void copy(const MessageBody& from, MessageBody& to) {
        for (const MessageField& field : from.getFields()) {
            if (victim-- != 0) {
                to.addField(field);
            } else if (const unsigned what = dice() % 8; what == 0) {
                to.addString(field.tag, "of another kind");
            } else if (what > 1) {
                to.addField(field.tag, field.type, strange(field.value));
            }  // or it is missing
        }
        for (const MessageBody* child : from.children()) {
            int times = 1;
            if (victim-- == 0) times = dice() % 2 ? 0 : 2;
            for (int i = 0; i < times; ++i) copy(*child, to.createChild(child->getTag()));
        }
    }
};

}  // namespace

std::string Damage::frame(std::string_view frame) {
    if (!fHappens(kOneMessageIn)) return std::string(frame);
    const auto message = localworld::messageOf(frame);
    const int size = message ? sizeOf(message->getBody()) : 0;
    if (size == 0) return std::string(frame);
    const auto strange = zantalia::Message::makeMessage(message->getTag(), message->getSender());
    Copier{dice_, int(below(std::size_t(size)))}.copy(message->getBody(), strange->getBody());
    return localworld::frameOf(*strange);
}

std::string Damage::bytes(std::string bytes) {
    if (bytes.empty()) return bytes;
    const std::size_t at = below(bytes.size()), length = std::min(below(200), bytes.size() - at);
    switch (below(5)) {
        case 0:
            bytes.resize(at);
            break;
        case 1:
            bytes.erase(at, length);
            break;
        case 2:
            bytes.insert(below(bytes.size()), bytes.substr(at, length));
            break;
        case 3:
            bytes.insert(at, kTexts[below(std::size(kTexts))]);
            break;
        default:
            // A number becomes another one, where there are some.
            if (const std::size_t digit = bytes.find_first_of("0123456789", at); digit != std::string::npos) {
                bytes.replace(digit, 1, below(2) ? "-99999999" : "0");
            } else {
                bytes[at] = char(below(256));
            }
    }
    return bytes;
}

runtime::HttpReply Damage::reply(runtime::HttpReply reply) {
    if (!fHappens(kOneFileIn)) return reply;
    if (fHappens(6)) return {below(2) ? 200 : 500, "<html><body>Please come back later</body></html>", "text/html"};
    reply.body = bytes(std::move(reply.body));
    return reply;
}
