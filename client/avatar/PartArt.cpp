#include "client/avatar/PartArt.h"

#include <atomic>
#include <map>

#include "client/assets/KeptFiles.h"
#include "client/assets/LoadAgain.h"
#include "client/avatar/PersonPartView.h"
#include "client/diag/Output.h"
#include "runtime/HttpRequest.h"
#include "runtime/Loop.h"
#include "runtime/MovieReader.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using namespace runtime;

// --- reading ---

// `kind` has the flags of all pieces below.
static void flatten(const KeyFrame& frame, const Matrix& place, const PartArt::Piece& kind, PartArt::Pieces& pieces) {
    const auto add = [&](const DrawingPtr& drawing, const Matrix& at, bool fHead) {
        if (drawing) pieces.push_back({drawing, at, kind.fEye, fHead});
    };
    add(frame.drawing, place, kind.fHead);
    for (const ArtItem& item : frame.items) {
        const Matrix matrix = place * item.matrix;
        const bool fHead = kind.fHead || item.name == "head";
        add(item.drawing, matrix, fHead);
        if (!item.clip || item.clip->keys.empty()) continue;
        const bool fEye = kind.fEye || item.name == "left" || item.name == "right";
        flatten(item.clip->keys[0].content(), matrix, {nullptr, {}, fEye, fHead}, pieces);
    }
}

std::shared_ptr<const PartArt> PartArt::read(const ClipData& clip) {
    auto art = std::make_shared<PartArt>();
    std::size_t key = 0;
    for (int frame = 1; frame <= clip.totalFrames && !clip.keys.empty(); ++frame) {
        while (key + 1 < clip.keys.size() && clip.keys[key + 1].frame <= frame) ++key;
        const KeyFrame& content = clip.keys[key].content();
        View& view = art->views_.emplace_back();
        const ArtItem* states = nullptr;
        for (const ArtItem& item : content.items) {
            if (item.name == "state" && item.clip) states = &item;
        }
        if (!states) {
            flatten(content, {}, {}, view.looks.emplace_back().pieces);
            continue;
        }
        art->fStates_ = true;
        for (const KeyFrame& state : states->clip->keys) {
            flatten(state.content(), states->matrix, {}, view.looks.emplace_back(Look{state.label, {}}).pieces);
        }
        if (view.looks.empty()) view.looks.emplace_back();
    }
    art->finish();
    return art->views_.empty() ? nullptr : art;
}

void PartArt::finish() {
    static std::atomic<std::uint64_t> last = 0;
    id_ = ++last;
    for (View& view : views_) {
        if (!fStates_) view.cover = coverOf(view.looks.front().pieces);
    }
    channels();
}

// A part that is fetched ahead may be here before it is known which colours are the wearer's.
std::uint32_t PartArt::channels() const {
    if (channels_ != FigureColors::kNotKnown) return channels_;
    std::uint32_t channels = 0;
    for (const View& view : views_) {
        for (const Look& look : view.looks) {
            for (const Piece& piece : look.pieces) channels |= FigureColors::channelsOf(*piece.drawing);
        }
    }
    return channels_ = channels;
}

PartArt::Cover PartArt::coverOf(const Pieces& pieces) {
    Cover cover;
    Rect ink;
    for (const Piece& piece : pieces) ink = ink.united(piece.place * piece.drawing->ink());
    cover.fFits = ink.x >= Cover::kLeft && ink.right() <= Cover::kLeft + 64 && ink.y >= Cover::kTop &&
                  ink.bottom() <= Cover::kTop + Cover::kRows;
    if (!cover.fFits) return cover;
    Pixels pixels(128, 2 * Cover::kRows);
    const Matrix toPixels = Matrix::scaling(2, 2) * Matrix::translation(-Cover::kLeft, -Cover::kTop);
    for (const Piece& piece : pieces) PixelTools::draw(pixels, *piece.drawing, toPixels * piece.place);
    cover.touched.assign(Cover::kRows, 0);
    cover.filled.assign(Cover::kRows, 0);
    const int top = int(ink.y) - Cover::kTop - 1, bottom = int(ink.bottom()) - Cover::kTop + 1;
    for (int y = std::max(top, 0); y < std::min(bottom, Cover::kRows); ++y) {
        const std::uint32_t *upper = pixels.row(2 * y), *lower = pixels.row(2 * y + 1);
        std::uint64_t touched = 0, filled = 0;
        for (int x = 0; x < 64; ++x, upper += 2, lower += 2) {
            const std::uint32_t any = upper[0] | upper[1] | lower[0] | lower[1];
            if (!any) continue;
            constexpr std::uint32_t kFaint = 60u << 24, kFull = 200u << 24;  // a faint edge is nobody's loss
            touched |=
                std::uint64_t(upper[0] > kFaint || upper[1] > kFaint || lower[0] > kFaint || lower[1] > kFaint) << x;
            filled |= std::uint64_t(upper[0] > kFull && upper[1] > kFull && lower[0] > kFull && lower[1] > kFull) << x;
        }
        cover.touched[std::size_t(y)] = touched;
        cover.filled[std::size_t(y)] = filled;
    }
    return cover;
}

bool PartArt::covers(const PartArt& other, int number) const {
    const Cover &own = view(number).cover, &its = other.view(number).cover;
    if (!own.fFits || !its.fFits) return false;
    for (std::size_t y = 0; y < Cover::kRows; ++y) {
        if (its.touched[y] & ~own.filled[y]) return false;
    }
    return true;
}

std::shared_ptr<const PartArt> PartArt::read(std::string_view file, const std::string& url) {
    MovieReader reader(file, url);
    const ArtItem* part = reader.isBroken() ? nullptr : reader.part("part");
    return part && part->clip ? read(*part->clip) : nullptr;
}

// --- views ---

const PartArt::View& PartArt::view(int number) const {
    std::size_t index = std::size_t(std::clamp(number, 1, PersonPartView::kNumViews) - 1);
    if (views_.size() == 2) {  // one for each side
        index = PersonPartView::getClosestSideViewForAngle(PersonPartView::getAngleForView(number)) !=
                PersonPartView::kViewLeft;
    }
    return views_[std::min(index, views_.size() - 1)];
}

const PartArt::Pieces& PartArt::pieces(int number, std::string_view state) const {
    const std::vector<Look>& looks = view(number).looks;
    for (const Look& look : looks) {
        if (look.state == state) return look.pieces;
    }
    return looks.front().pieces;
}

Rect PartArt::bounds(int number) const {
    Rect all;
    for (const Piece& piece : pieces(number)) all = all.united(piece.place * piece.drawing->bounds());
    return all;
}

Rect PartArt::headBounds(int number) const {
    Rect head;
    for (const Piece& piece : pieces(number)) {
        if (piece.fHead) head = head.united(piece.place * piece.drawing->bounds());
    }
    return head;
}

bool PartArt::contains(int number, Point p) const {
    for (const Piece& piece : pieces(number)) {
        if (piece.drawing->contains(piece.place.inverse() * p)) return true;
    }
    return false;
}

// --- loading ---

namespace {

// One file on its way to all who asked for it. If there is a newer one than the device has, they get that, too.
class PartArtFile : public Shared {
public:
    explicit PartArtFile(std::string url) : url_(std::move(url)) {}

    void add(const PartArt::Done& done) { waiting_.push_back(done); }
    bool isInTheWay() const {
        const auto waits = [](const PartArt::Done& done) { return bool(done); };
        return request_ && request_->bytesLoaded() == 0 && std::ranges::none_of(waiting_, waits);
    }
    void start() {
        auto kept = KeptFiles::fetch(url_);
        if (!kept) return download();
        fChecking_ = KeptFiles::check(url_, {this, &PartArtFile::onChecked});
        read(std::move(*kept), true);
    }

private:
    void download() {
        request_ = make<HttpRequest>(url_);
        request_->listen("complete", this, [this] { read(request_->bytes(), false); });
        for (const char* error : {"ioError", "securityError"}) request_->listen(error, this, &PartArtFile::onError);
        request_->start();
    }
    void onError() {
        if (!again_.later(request_->status(), {this, &PartArtFile::download})) finish(nullptr);
    }
    void read(std::string bytes, bool fKept) {
        auto art = std::make_shared<std::shared_ptr<const PartArt>>();
        Loop::get().work([art, bytes = std::move(bytes), url = url_] { *art = PartArt::read(bytes, url); },
                         [self = Ref<PartArtFile>(this), art, fKept] {
                             if (fKept && !*art) return self->download();
                             if (!fKept && *art) KeptFiles::store(self->url_, self->request_->reply());
                             self->finish(std::move(*art));
                         });
    }
    void onChecked(bool fNewer) {
        fChecking_ = false;
        auto kept = fNewer ? KeptFiles::fetch(url_) : std::nullopt;
        if (kept) read(std::move(*kept), true);
        if (!kept && art_) end();
    }
    void finish(std::shared_ptr<const PartArt> art);
    void end();

    std::string url_;
    Ref<HttpRequest> request_;
    LoadAgain again_;
    std::vector<PartArt::Done> waiting_;
    std::shared_ptr<const PartArt> art_;
    bool fChecking_ = false;
};

std::map<std::string, Ref<PartArtFile>>& partsOnTheirWay() {
    static auto& files = *new std::map<std::string, Ref<PartArtFile>>;
    return files;
}

std::map<std::string, std::weak_ptr<const PartArt>>& knownParts() {
    static auto& parts = *new std::map<std::string, std::weak_ptr<const PartArt>>;
    return parts;
}

void PartArtFile::end() { partsOnTheirWay().erase(url_); }

void PartArtFile::finish(std::shared_ptr<const PartArt> art) {
    Ref<PartArtFile> keep(this);
    art_ = art;
    if (!fChecking_ || !art) end();
    if (art) {
        knownParts()[url_] = art;
    } else {
        Output::warn("There is no art for a figure at " + url_);
    }
    for (const PartArt::Done& done : std::vector(waiting_)) done(art);
}

}  // namespace

void PartArt::load(const std::string& url, const Done& done) {
    const auto known = knownParts()[url].lock();
    if (known && !partsOnTheirWay().contains(url)) return done(known);
    Ref<PartArtFile>& file = partsOnTheirWay()[url];
    const bool fNew = !file;
    if (fNew) file = make<PartArtFile>(url);
    file->add(done);
    if (fNew) Ref<PartArtFile>(file)->start();
    if (known) done(known);
}

void PartArt::dropUnwanted() {
    std::erase_if(partsOnTheirWay(), [](const auto& file) { return file.second->isInTheWay(); });
}

}  // namespace zantalia
