/*
 * Loads the art of flowers one file at a time and hands out shared originals. A request enters a
 * piece in the map; loadNext() takes the first that isn't loaded, onLoaded() stores it and calls
 * loadNext() again, until none is left and "complete" goes out.
 */
#include "client/garden/FlowerFactory.h"

#include "client/boot/Interface.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "runtime/Clip.h"

namespace zantalia {

using namespace runtime;

void FlowerFactory::ensurePiece(Kind kind, const std::string& path) {
    // While file_ is set a load is under way, and onLoaded() will get to the new piece by itself.
    if (pieces_.try_emplace({kind, path}).second && !file_) loadNext();
}

DisplayObject* FlowerFactory::getOriginal(Kind kind, const std::string& path) const {
    const auto piece = pieces_.find({kind, path});
    return piece == pieces_.end() ? nullptr : piece->second.asset.get();
}

void FlowerFactory::loadNext() {
    for (const auto& [key, piece] : pieces_) {
        if (piece.fLoaded) continue;
        current_ = key;
        const std::string address =
            Interface::imagePathOffset() + "i/avatars/ministores/facebook/" + key.second + ".svg";
        file_ = ArtFile::get(URLHelper::urlWithVersion(address));
        // With a ready file, "complete" may go out before ensurePiece() returns.
        if (file_->isReady()) return onLoaded();
        file_->listen("complete", this, &FlowerFactory::onLoaded);
        file_->listen("ioError", this, &FlowerFactory::onLoaded);
        return;
    }
    dispatchEvent(Event("complete"));
}

void FlowerFactory::onLoaded() {
    const Ref<ArtFile> file = std::exchange(file_, nullptr);
    Piece& piece = pieces_[current_];
    // Set after a failure too, or loadNext() would pick the same piece for ever.
    piece.fLoaded = true;
    piece.whole = file->create();
    auto* movie = dynamic_cast<Container*>(piece.whole.get());
    piece.asset = current_.first == BUD || !movie ? piece.whole : Ref<DisplayObject>(movie->childAt(0));
    Output::trace(piece.whole ? "loaded" : "IOERROR - ignoring flower part");
    loadNext();
}

}  // namespace zantalia
