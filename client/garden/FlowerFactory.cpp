#include "client/garden/FlowerFactory.h"

#include "client/boot/Interface.h"
#include "client/core/helpers/URLHelper.h"
#include "client/diag/Output.h"
#include "runtime/Clip.h"

namespace zantalia {

using namespace runtime;

void FlowerFactory::ensurePiece(Kind kind, const std::string& path) {
    if (m_pieces.try_emplace({kind, path}).second && !m_file) loadNext();
}

DisplayObject* FlowerFactory::getOriginal(Kind kind, const std::string& path) const {
    const auto piece = m_pieces.find({kind, path});
    return piece == m_pieces.end() ? nullptr : piece->second.asset.get();
}

void FlowerFactory::loadNext() {
    for (const auto& [key, piece] : m_pieces) {
        if (piece.fLoaded) continue;
        m_current = key;
        const std::string address =
            Interface::imagePathOffset() + "i/avatars/ministores/facebook/" + key.second + ".svg";
        m_file = ArtFile::get(URLHelper::urlWithVersion(address));
        if (m_file->isReady()) return onLoaded();
        m_file->listen("complete", this, &FlowerFactory::onLoaded);
        m_file->listen("ioError", this, &FlowerFactory::onLoaded);
        return;
    }
    dispatchEvent(Event("complete"));
}

void FlowerFactory::onLoaded() {
    const Ref<ArtFile> file = std::exchange(m_file, nullptr);
    Piece& piece = m_pieces[m_current];
    piece.fLoaded = true;
    piece.whole = file->create();
    auto* movie = dynamic_cast<Container*>(piece.whole.get());
    piece.asset = m_current.first == BUD || !movie ? piece.whole : Ref<DisplayObject>(movie->childAt(0));
    Output::trace(piece.whole ? "loaded" : "IOERROR - ignoring flower part");
    loadNext();
}

}  // namespace zantalia
