#pragma once
#include "client/protocol/PlainMessages.h"

namespace zantalia {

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
        field(Tag::kDBEmailID, id, Tag::kDBUserId, to, Tag::kDBFromUser, from, Tag::kDBName, fromName);
        field(Tag::kDBSubject, subject, Tag::kDBMessage, text, Tag::kDBCreated, written, Tag::kDBReplied, fReplied);
        field(Tag::kDBReadEmail, fRead, Tag::kDBSave, fSaved, Tag::kDBSystem, system, Tag::kDBHtml, fHtml);
        field(Tag::kDBThumbnailURL, picture, Tag::kDBMetaData, meta);
    }
};

constexpr int kMostLettersAtOnce = 500;
// The player's box, with so many letters as he asked for.
struct Inbox : InboxReply {
    int source = 0;
    std::vector<Letter> letters;
    void fields(const auto& field) {
        field.ifSet(Tag::kTagSource, source);
        InboxReply::fields(field);
        field(Tag::kDBEmail, letters);
    }
};

// One that is written: the answer is a SendInboxMessageReply.
constexpr int kLongestLetter = 4096, kLongestSubject = 40, kLongestComment = 500;
RECORD(WrittenLetter, (int, to, kTagToPlayer), (std::string, subject, kDBSubject), (std::string, text, kDBMessage),
       (bool, fPrivate, kTagEmail), (std::optional<bool>, fCrew, kDBCrew), (std::optional<Long>, replyTo, kDBReplyID),
       (std::optional<int>, type, kDBType))

// What becomes of letters: they are read, kept or deleted.
struct LettersChange {
    std::vector<Long> letters;
    std::optional<int> owner;   // of the box
    std::optional<int> userid;  // on whose profile one's own comments are
    std::optional<bool> fKeep;
    void fields(const auto& field) {
        field(Tag::kDBUserId, owner, Tag::kTagUser, userid, Tag::kTagStatus, fKeep);
        field.each(Tag::kTagEmail, Tag::kTagID, letters);
    }
};

}  // namespace zantalia
