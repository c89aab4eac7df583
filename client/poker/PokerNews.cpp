/*
 * Moves single fields between XML and C++ values, and sorts a player's action into its kind. Each
 * overload handles both directions, with way_ choosing, so a record lists its fields once for
 * reading and writing.
 */
#include "client/poker/PokerNews.h"

namespace zantalia {
namespace poker {

void XmlFields::operator()(const char* name, int& value) const {
    way_ == Read ? void(value = xml_.child(name).integer()) : void(xml_.add(name, std::to_string(value)));
}
void XmlFields::operator()(const char* name, std::string& value) const {
    way_ == Read ? void(value = xml_.child(name).text()) : void(xml_.add(name, value));
}
void XmlFields::attribute(const char* name, int& value) const {
    way_ == Read ? void(value = xml_.integer(name)) : void(xml_.set(name, value));
}

void XmlFields::operator()(const char* name, std::vector<int>& values) const {
    if (way_ == Read) {
        // Reading appends, so the list has to be empty beforehand, as in the fresh record that
        // read() makes.
        for (const runtime::Xml& one : xml_.children(name)) values.push_back(one.integer());
    } else {
        for (const int value : values) xml_.add(name, std::to_string(value));
    }
}
void XmlFields::operator()(const char* name, std::vector<PlayingCard>& cards) const {
    if (way_ == Read) {
        for (const runtime::Xml& one : xml_.children(name)) cards.push_back(PlayingCard::read(one.text()));
    } else {
        // A card goes out as its number, while reading leaves the text to PlayingCard::read.
        for (const PlayingCard card : cards) xml_.add(name, std::to_string(card.number));
    }
}

}  // namespace poker

PokerStatus::Kind PokerStatus::kind() const {
    // The order decides: an all-in that also carries a call of 20 is AllIn, not Call. After that,
    // call 20 with raise 0 is Call, and call 20 with raise 40 is Raise.
    if (playerFold == 1) return Kind::Fold;
    if (playerAllIn == 1) return Kind::AllIn;
    if (playerCall == 0 && playerRaise == 0 && playerFold == 0 && playerAllIn == 0) return Kind::Check;
    return playerCall > 0 && playerRaise == 0 ? Kind::Call : Kind::Raise;
}

}  // namespace zantalia
