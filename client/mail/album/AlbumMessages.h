/*
 * Declares the records that albums exchange with the game server, each field with its type, its
 * name in the code and the tag under which it travels. MessageHandlerAlbum fills SavePhotos and
 * ManageAlbum to send them, and reads AlbumReply, SavePhotosReply and ManageAlbumReply from what
 * comes back.
 */
#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {

// The name is only the last part of a picture's address: the receiver puts the folder from
// AlbumReply and a slash in front of it.
RECORD(PhotoRecord, (Long, photoid, kDBPhotoID), (std::string, name, kDBName), (int, type, kDBType),
       (std::string, caption, kDBDescription), (std::int64_t, created, kDBCreated))
RECORD(PhotoRoom, (int, used, kTagValue), (int, most, kTagMax))
RECORD(AlbumReply, (int, userid, kTagUser), (std::string, folder, kDBThumbnailURL),
       (std::vector<PhotoRecord>, photos, kDBPhotos), (PhotoRoom, room, kTagPhotoCapacity))
constexpr int kUsualAlbum = 100;  // photos, before somebody has more room
constexpr int kLongestCaption = 40, kCoinsForPhoto = 10;
// A painting brings the document from which it can go on.
RECORD(NewPhoto, (int, format, kTagFormat), (std::string, image, kTagImage, bytes),
       (std::string, caption, kTagDescription), (int, place, kTagPlace), (std::string, document, kTagXML, ifSet))
RECORD(SavePhotos, (int, userid, kTagUser, ifSet), (NewPhoto, photo, kTagPhoto))
RECORD(SavePhotosReply, (int, total, kTagTotal), (Kserror, kserror, kTagStatus), (bool, fFailed, kTagInvalid, ifSet),
       (std::string, text, kTagText, ifSet), (PhotoRoom, room, kTagPhotoCapacity))
RECORD(PhotoChange, (Long, photoid, kTagID), (std::optional<std::string>, caption, kTagDescription))
RECORD(ManageAlbum, (int, userid, kTagUser), (int, action, kTagAction), (std::vector<PhotoChange>, photos, kTagPhoto))
RECORD(ManageAlbumReply, (int, action, kTagAction), (Kserror, kserror, kTagStatus))

}  // namespace zantalia
