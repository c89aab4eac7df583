#pragma once
#include "client/protocol/Fields.h"
#include "client/protocol/RoomDetails.h"

namespace zantalia {
inline namespace messages {

// What a connection is for: the player's own affairs, or a room. Another room is asked for in the same words.
struct RoomWish {
    std::string type = "info", game = "info", room = {};
    std::int32_t role = 0;
    std::optional<std::int32_t> owner = {};
    std::optional<Long> party = {};
    std::int32_t group = 0, goTo = 0;  // with whom he comes, whom he visits
    RoomDetails details = {};
    std::int32_t port = 0;
    std::string host = {}, environment = {};

    void fields(const auto& field) {
        field(Tag::kTagType, type, Tag::kTagRole, role, Tag::kTagGameName, game);
        field.ifSet(Tag::kTagPlaceName, room);
        field(Tag::kTagPerson, owner, Tag::kTagMeeting, party);
        field.ifSet(Tag::kTagGroup, group, Tag::kTagGoTo, goTo, Tag::kTagDetails, details);
        field.ifSet(Tag::kDBPort, port, Tag::kDBHost, host, Tag::kTagEnvironment, environment);
    }
};

// The first message on every connection: who is there.
struct Handshake {
    Long program;  // the same for all connections of one running program
    std::string session, password = {};
    std::int32_t platform = 0, privateID = 0;
    std::optional<std::int32_t> id = {};
    bool fMaster = false;  // the program's own connection, which all others follow
    Long before = {};      // a program that ended before all that it sent was surely heard
    // All messages that have reached the program on such connections: the server tells what it said after them. 0 tells
    // nothing.
    std::int32_t heard = 0;
    RoomWish wish = {};

    void fields(const auto& field) {
        field(Tag::kDBSourceID, program, Tag::kTagSessionID, session, Tag::kTagID, id);
        field.ifSet(Tag::kTagPassword, password, Tag::kDBPlatform, platform);
        field.ifSet(
            Tag::kTagPrivate, privateID, Tag::kTagMaster, fMaster, Tag::kTagLast, before, Tag::kTagTotal, heard);
        wish.fields(field);
    }
};

// The server lets him in. `last`: the last message that it heard on such a connection before, from this program or the
// one that the handshake names; none when he has played elsewhere since.
RECORD(Welcome, (int, userid, kTagUser), (std::optional<int>, last, kTagLast))

// Where the player has arrived.
RECORD(TownStatus, (std::string, room, kTagURL), (std::string, name, kTagPlaceName), (int, owner, kTagPerson),
       (RoomDetails, details, kTagDetails, ifSet))

// Where somebody is, and whether one may join him there.
struct Whereabouts {
    std::int32_t userid = 0;
    bool fOnline = false, fJoin = false;
    std::string why = {}, room = {}, name = {};  // why not; its address, and what people call it
    std::int32_t owner = 0, server = 0;
    RoomDetails details = {};

    void fields(const auto& field) {
        field(Tag::kTagUser, userid, Tag::kTagJoin, fJoin);
        field.ifSet(Tag::kDBOnline, fOnline, Tag::kTagText, why, Tag::kTagPlace, room, Tag::kTagName, name,
                    Tag::kTagOwner, owner);
        field.ifSet(Tag::kTagServer, server, Tag::kTagDetails, details);
    }
};

}  // namespace messages
}  // namespace zantalia
