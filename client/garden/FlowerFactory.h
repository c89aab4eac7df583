#pragma once
#include <map>
#include <string>

#include "client/assets/ArtFile.h"

namespace zantalia {

// The pieces of which flowers consist, loaded one at a time and kept for the visit: first buds, then leaves, then
// heads. Raises "complete" when all that were asked for have come.
class FlowerFactory : public runtime::EventDispatcher {
public:
    enum Kind { BUD, LEAF, HEAD };

    void ensurePiece(Kind kind, const std::string& path);
    // None until it has come, and when it failed: flowers grow without it.
    runtime::DisplayObject* getOriginal(Kind kind, const std::string& path) const;

private:
    struct Piece {
        bool fLoaded = false;
        Ref<runtime::DisplayObject> asset, whole;
    };
    void loadNext();
    void onLoaded();

    std::map<std::pair<Kind, std::string>, Piece> pieces_;
    std::pair<Kind, std::string> current_;
    Ref<ArtFile> file_;
};

}  // namespace zantalia
