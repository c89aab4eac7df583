#pragma once
#include "client/protocol/Fields.h"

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

}  // namespace zantalia
