#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {

RECORD(PhotoRecord, (Long, photoid, kDBPhotoID), (std::string, name, kDBName), (int, type, kDBType),
       (std::string, caption, kDBDescription), (std::int64_t, created, kDBCreated))
RECORD(PhotoRoom, (int, used, kTagValue), (int, most, kTagMax))
RECORD(AlbumReply, (int, userid, kTagUser), (std::string, folder, kDBThumbnailURL),
       (std::vector<PhotoRecord>, photos, kDBPhotos), (PhotoRoom, room, kTagPhotoCapacity))
RECORD(PhotoChange, (Long, photoid, kTagID), (std::optional<std::string>, caption, kTagDescription))
RECORD(ManageAlbum, (int, userid, kTagUser), (int, action, kTagAction), (std::vector<PhotoChange>, photos, kTagPhoto))
RECORD(ManageAlbumReply, (int, action, kTagAction), (Kserror, kserror, kTagStatus))

}  // namespace zantalia
