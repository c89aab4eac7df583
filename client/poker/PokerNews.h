#pragma once
#include "client/model/PlayingCard.h"
#include "client/protocol/Fields.h"
#include "runtime/Xml.h"

namespace zantalia {

// A card table and its players' programs send each other texts of XML: a batch of messages, each with its type.
RECORD(PokerText, (std::string, text, kTagCustomGame1))
RECORD(PokerDebugText, (std::string, text, kTagCustomGame3))

namespace poker {

// Reads the fields of such a message, or writes them, each an element of its own. What is absent reads as 0 or "".
class XmlFields {
public:
    enum Way { Read, Write };
    XmlFields(runtime::Xml xml, Way way) : xml_(std::move(xml)), way_(way) {}

    void operator()(const char* name, int& value) const;
    void operator()(const char* name, std::string& value) const;
    void operator()(const char* name, std::vector<int>& values) const;         // one element each
    void operator()(const char* name, std::vector<PlayingCard>& cards) const;  // likewise
    void operator()(const char* name, auto& group) const {
        group.fields(XmlFields(way_ == Read ? xml_.child(name) : xml_.add(name), way_));
    }
    void attribute(const char* name, int& value) const;

private:
    mutable runtime::Xml xml_;
    Way way_;
};

template <class News>
News read(const runtime::Xml& message) {
    News news;
    news.fields(XmlFields(message, XmlFields::Read));
    return news;
}
template <class News>
void write(const runtime::Xml& message, News news) {
    news.fields(XmlFields(message, XmlFields::Write));
}

// One row a message: its type, and its fields by the names of their elements.
#define POKER_NEWS(Name, type, ...)           \
    struct Name {                             \
        static constexpr char kType[] = type; \
        POKER_FIELDS(__VA_ARGS__)             \
    };
#define POKER_FIELDS(...) \
    RECORD_ALL(POKER_MEMBER, __VA_ARGS__) void fields(const auto& field) { RECORD_ALL(POKER_FIELD, __VA_ARGS__) }
#define POKER_MEMBER(type, name) type name{};
#define POKER_FIELD(type, name) field(#name, name);

using Numbers = std::vector<int>;
using Cards = std::vector<PlayingCard>;
struct Chips {
    POKER_FIELDS((int, minipot), (int, stake))
};
struct Bid {
    POKER_FIELDS((int, call), (int, minRaise), (int, maxRaise), (int, step), (int, allin))
};
struct Hand {
    POKER_FIELDS((Cards, card))
};

// What the table tells. Times are seconds.
POKER_NEWS(Login, "login", (int, userID), (std::string, userName))
POKER_NEWS(TableNews, "table", (int, _tableID), (int, smallBlind), (int, defaultBuyin), (int, mode))
POKER_NEWS(FreeSeats, "seatsAvailable", (Numbers, seat))
POKER_NEWS(PlayerNews, "playerStatus", (int, userID), (std::string, playerName), (int, seat), (Chips, currency),
           (std::string, clientStatus), (std::string, gameStatus))
POKER_NEWS(PlayerLeft, "playerLeft", (int, userID), (int, seat))
POKER_NEWS(Round, "round", (int, dealer), (int, currentRound))
POKER_NEWS(YourCards, "yourCards", (Cards, card))
POKER_NEWS(CommunityCards, "communityCards", (Cards, card))
POKER_NEWS(Turn, "turn", (int, inTurn), (int, pot), (int, timeout), (int, currentRound))
POKER_NEWS(ValidTurns, "validTurns", (int, timeout), (Bid, bid))
POKER_NEWS(ShownCards, "showdown", (int, userID), (int, rank), (int, numRelevant), (int, pot), (Hand, cards),
           (Hand, hand))
POKER_NEWS(Result, "result", (int, userID), (int, take), (int, minipot))
POKER_NEWS(Error, "error", (std::string, error))
struct TurnTimeout {
    static constexpr char kType[] = "turnTimeout";
    void fields(const auto&) {}
};
struct OutOfChips {
    static constexpr char kType[] = "outOfChips";
    void fields(const auto&) {}
};

// What a player wishes.
POKER_NEWS(Buyin, "buyin", (std::string, playerName), (int, seat), (std::string, clientStatus), (int, chipCount))
POKER_NEWS(Rebuyin, "rebuyin", (int, chipCount))
POKER_NEWS(Choice, "playerAction", (int, raise), (int, fold))

}  // namespace poker

// One thing that a player did.
struct PokerStatus {
    static constexpr char kType[] = "playerAction";
    int playerID = 0, playerRaise = 0, playerFold = 0, playerCall = 0, playerAllIn = 0;
    void fields(const auto& field) {
        field.attribute("senderID", playerID);
        field("call", playerCall);
        field("raise", playerRaise);
        field("fold", playerFold);
        field("allin", playerAllIn);
    }

    enum class Kind { Fold, AllIn, Check, Call, Raise };
    Kind kind() const;
    bool costsChips() const { return kind() != Kind::Fold && kind() != Kind::Check; }
};

}  // namespace zantalia
