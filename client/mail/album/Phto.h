#pragma once
#include "client/core/time/Time.h"
#include "client/protocol/Message.h"
#include "runtime/Bitmap.h"

namespace zantalia {

using runtime::Ref;

// A picture of an album, or one that waits to be put into it.
class Phto : public runtime::Shared {
public:
    using List = std::vector<Ref<Phto>>;
    enum Type { kAll, kPhoto, kPainting };

    bool isStored() const { return !urlImage.empty(); }

    Long photoid;
    std::string urlImage, description;
    std::int64_t date = 0;
    Ref<runtime::Bitmap> dobOriginal;  // of one that waits
    int type = kPhoto;
    int ownerID = 0;
    bool fSelected = false;
};

}  // namespace zantalia
