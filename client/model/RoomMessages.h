#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {

// What people say and do in a room, on the way to the server and from there to everybody in it.

constexpr int kLongestLine = 128;     // that one says, also in a whisper
constexpr double kLineStands = 6000;  // milliseconds over the speaker's head
constexpr int kFewLettersLeft = 20;   // from here on one sees how many more fit, while one writes
// `fHandled`: the shell has shown it.
RECORD(RoomChat, (int, userid, kTagUser), (std::string, text, kTagText), (std::string, format, kTagFormat),
       (bool, fHandled, kTagSpecial, ifSet), (int, category, kTagCategory, ifSet))
// To one other, who is `userid` on the way there and `to` on the way back; or to one's group. `open`: the chat window.
RECORD(WhisperChat, (int, userid, kTagUser), (int, to, kTagToPlayer, ifSet), (std::string, text, kTagText),
       (bool, fHelp, kTagHelp), (std::optional<int>, open, kDBState), (int, category, kTagCategory, ifSet),
       (std::string, format, kTagFormat, ifSet))
// What somebody has dug up: he hears it from the server, and the others from him.
RECORD(DigPrizeNews, (int, itemid, kDBItemID), (std::string, url, kDBItemURL), (std::string, name, kDBName))
RECORD(DigReply, (std::optional<DigPrizeNews>, prize, kTagPrize))
// Anything that the others' programs must hear, told apart by its text.
RECORD(Echo, (int, userid, kTagUser), (std::string, text, kTagText), (std::optional<int>, itemid, kTagID),
       (std::string, url, kTagURL, ifSet), (std::optional<int>, x, kTagDestX), (std::optional<int>, y, kTagDestY),
       (std::optional<int>, count, kTagTotal), (std::string, chat, kTagChat, ifSet),
       (std::optional<bool>, fOn, kTagStatus), (std::string, game, kTagGameName, ifSet),
       (std::optional<DigPrizeNews>, prize, kTagPrize))
// How far somebody is in a game that he plays at one of the room's boards.
RECORD(BoardState, (int, score, kTagScore), (int, level, kTagLevel), (std::string, stats, kTagStats, ifSet))

struct StartAnimation {
    int userid = 0;
    std::string animation, type = {};
    std::optional<int> degrees = {}, offset = {};
    bool fEarn = false, fEcho = true, fLoop = false, fInterrupt = false;
    void fields(const auto& field) {
        field(Tag::kTagUser, userid);
        field.ifSet(Tag::kTagAnimation, animation);
        field(Tag::kTagFacing, degrees);
        field.ifSet(Tag::kTagType, type);
        field(Tag::kTagCommand, fEarn, Tag::kTagEcho, fEcho, Tag::kTagLoop, fLoop, Tag::kTagInterrupt, fInterrupt);
        field(Tag::kTagZ, offset);
    }
};

// How fast people walk, in room units in ten seconds; and the speed that means: is there at once.
constexpr int kWalkingSpeed = 6000, kInstantSpeed = 32767;
RECORD(StandAt, (std::int16_t, x, kTagX), (std::int16_t, y, kTagY), (std::int16_t, z, kTagZ))
RECORD(Destination, (std::int16_t, x, kTagDestX), (std::int16_t, y, kTagDestY), (std::int16_t, z, kTagDestZ),
       (std::int16_t, speed, kTagSpeed))
RECORD(WalkRequest, (std::optional<Destination>, to, kTagMoving))
struct MoveNews {
    int userid = 0;
    std::int16_t x = 0, y = 0, z = 0;
    Destination to;
    int duration = 0, time = 0;  // tenths of a second: the whole leg, and what is gone of it
    void fields(const auto& field) {
        field(Tag::kTagUser, userid, Tag::kTagStartX, x, Tag::kTagStartY, y, Tag::kTagStartZ, z);
        to.fields(field);
        field(Tag::kTagDuration, duration, Tag::kTagTime, time);
    }
};

// A seat or a place of work: a wish, or news of who has it.
RECORD(SlotChange, (int, slot, kTagSlot), (int, userid, kTagUser, ifSet), (std::optional<bool>, fTake, kTagTake),
       (std::optional<bool>, fTaken, kTagStatus))
RECORD(SlotList, (std::vector<UserStatus>, slots, kTagSlot, anyTag))

// So many points for what he has done here, in all.
RECORD(RoomActivity, (std::optional<int>, userid, kTagUser), (std::optional<int>, score, kTagScore))

// What a room's people know of each other. What isn't there hasn't changed.
struct PersonInfo {
    int userid = 0, y = 0, z = 0, toX = 0, toY = 0, toZ = 0, bodyType = 0, chatLevel = 0;
    std::uint32_t expToNextLevel = 0, totalExpToLevel = 0;
    std::string name;
    bool fPlayer = true, fMale = false, fMoving = false, fLevelUp = false;  // inhabitants on duty are no players
    std::optional<int> x, imageVersion, imageTypes, crewID, level, activity, tokens;
    std::optional<std::uint32_t> gems, nameIconId;
    std::optional<bool> fMember, fPlatinum, fAway;
    std::optional<std::string> url, game;
    std::optional<Long> money;
    void fields(const auto& field) {
        field(Tag::kTagUser, userid, Tag::kTagPlayer, fPlayer, Tag::kTagX, x, Tag::kTagY, y, Tag::kTagZ, z);
        field.ifSet(Tag::kTagMoving, fMoving, Tag::kTagDestX, toX, Tag::kTagDestY, toY, Tag::kTagDestZ, toZ);
        field(Tag::kTagName, name, Tag::kTagMale, fMale, Tag::kDBBodyType, bodyType, Tag::kDBThumbnailURL, url);
        field(Tag::kDBImageVersion, imageVersion, Tag::kDBImageTypes, imageTypes, Tag::kDBCrew, crewID);
        field(Tag::kTagMoney, money, Tag::kTagCash, gems, Tag::kTagLevel, level, Tag::kTagToken, tokens);
        field(Tag::kTagExpToNextLevel, expToNextLevel, Tag::kTagTotalExpToLevel, totalExpToLevel);
        field(Tag::kDBChatLevel, chatLevel, Tag::kDBMemberIsCurrent, fMember, Tag::kDBIsPlatinumResident, fPlatinum);
        field(Tag::kDBIcon, nameIconId, Tag::kTagAction, activity, Tag::kTagGameName, game, Tag::kTagAFK, fAway);
        field.ifSet(Tag::kTagUp, fLevelUp);
    }
};
RECORD(PeopleInRoom, (std::vector<PersonInfo>, list, kTagPerson, anyTag))
RECORD(PeopleList, (std::optional<PeopleInRoom>, people, kTagPeople))

}  // namespace zantalia
