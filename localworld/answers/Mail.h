#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "localworld/messages.h"

namespace localworld {

class World;
struct Account;

// A letter as it lies in the box, and a comment on a profile: that is a letter which everybody may read.
struct Letter {
    enum Kind { kGeneral, kRequest, kNotice };

    Long id;
    int to = 0, from = 0;
    std::string subject, text;
    std::int64_t written = 0;
    bool fReplied = false, fRead = false, fSaved = false, fHtml = false;
    int system = 0;  // 1: the world wrote it
    std::string fromName, picture;
    std::string meta;      // XML that tells what it is about
    Kind kind = kGeneral;  // not sent
    bool fPrivate = true;  // not sent

    void fields(const auto& field) {
        field(Tag::kDBEmailID, id);
        field(Tag::kDBUserId, to);
        field(Tag::kDBFromUser, from);
        field(Tag::kDBName, fromName);
        field(Tag::kDBSubject, subject);
        field(Tag::kDBMessage, text);
        field(Tag::kDBCreated, written);
        field(Tag::kDBReplied, fReplied);
        field(Tag::kDBReadEmail, fRead);
        field(Tag::kDBSave, fSaved);
        field(Tag::kDBSystem, system);
        field(Tag::kDBHtml, fHtml);
        field(Tag::kDBThumbnailURL, picture);
        field(Tag::kDBMetaData, meta);
    }
};

// Keeps a letter and tells the player's top bar. Whoever pays or gives something writes one:
//
//     sendLetter(world, {.to = player, .subject = "…", .text = "…", .system = 1, .kind = Letter::kNotice});
Long sendLetter(World& world, Letter letter);
void takeLetterBack(World& world, int receiver, std::int64_t letter);

// Where letters from outside reach him. It has his name, so the postman writes when that is a new one.
std::string mailAddress(const Account& account);
void tellAddress(World& world, const Account& player);

}  // namespace localworld
