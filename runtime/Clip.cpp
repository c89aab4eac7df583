#include "runtime/Clip.h"

#include "runtime/Log.h"
#include "runtime/Movie.h"
#include "runtime/MovieArt.h"
#include "runtime/MovieReader.h"
#include "runtime/Shape.h"
#include "runtime/TextField.h"

namespace runtime {

// An art child and where the frames last put it.
struct Clip::Slot {
    Ref<DisplayObject> object;
    const ArtItem* item = nullptr;
    Matrix matrix;
    double alpha = 1;
    bool fAdded = false;
    bool fFollows = true;  // until the program moves it
};

namespace {

const std::shared_ptr<const ClipData>& emptyClip() {
    static const auto empty = std::make_shared<const ClipData>();
    return empty;
}

int keyAt(const ClipData& data, int frame) {
    auto after = std::upper_bound(
        data.keys.begin(), data.keys.end(), frame, [](int wanted, const KeyFrame& key) { return wanted < key.frame; });
    return int(after - data.keys.begin()) - 1;
}

// Place, turn and scale each go their own way; turns take the shorter one.
Matrix between(const Matrix& from, const Matrix& to, double t) {
    struct Parts {
        double turn, across, skew, down;
        explicit Parts(const Matrix& m)
            : turn(std::atan2(m.b, m.a)),
              across(std::hypot(m.a, m.b)),
              skew(across > 0 ? (m.a * m.c + m.b * m.d) / across : 0),
              down(across > 0 ? m.determinant() / across : m.d) {}
    };
    Parts p(from), q(to);
    auto mix = [t](double a, double b) { return a + (b - a) * t; };
    double turn = p.turn + std::remainder(q.turn - p.turn, 2 * std::acos(-1)) * t;
    Matrix m =
        Matrix::rotation(turn) * Matrix{mix(p.across, q.across), 0, mix(p.skew, q.skew), mix(p.down, q.down), 0, 0};
    m.tx = mix(from.tx, to.tx);
    m.ty = mix(from.ty, to.ty);
    return m;
}

}  // namespace

Clip::Clip() : data_(emptyClip()) {}

Clip::Clip(std::shared_ptr<const Movie> movie, std::string_view symbol) : Clip() {
    const ArtItem* part = symbol.empty() ? nullptr : movie->reader_->part(symbol);
    auto data = part ? part->clip : symbol.empty() ? movie->reader_->root() : nullptr;
    if (data) adopt(std::move(movie), std::move(data));
}

Clip::~Clip() = default;

void Clip::adopt(std::shared_ptr<const Movie> movie, std::shared_ptr<const ClipData> data) {
    movie_ = std::move(movie);
    auto old = std::exchange(data_, std::move(data));  // its items are compared with the new ones
    setScale9Grid(data_->grid);
    key_ = -2;
    enter(std::min(frame_, data_->totalFrames));
    updateTicking();
}

const std::string& Clip::url() const {
    static const std::string none;
    return movie_ ? movie_->url() : none;
}

// --- frames and labels ---

int Clip::totalFrames() const { return data_->totalFrames; }

std::vector<FrameLabel> Clip::labels() const {
    std::vector<FrameLabel> all;
    for (const KeyFrame& key : data_->keys) {
        if (!key.label.empty()) all.push_back({key.label, key.frame});
    }
    return all;
}

int Clip::labelFrame(std::string_view label) const {
    for (const KeyFrame& key : data_->keys) {
        if (!label.empty() && key.label == label) return key.frame;
    }
    return 0;
}

std::string Clip::currentLabel() const {
    for (int i = keyAt(*data_, frame_); i >= 0; --i) {
        if (!data_->keys[i].label.empty()) return data_->keys[i].label;
    }
    return {};
}

bool Clip::goTo(const FrameRef& ref) {
    int frame = ref.label.empty() ? std::clamp(ref.number, 1, totalFrames()) : labelFrame(ref.label);
    if (!frame) {
        logWarning("Clip \"" + name() + "\" has no frame \"" + ref.label + "\" " + url());
        return false;
    }
    bool fNew = frame != frame_;
    enter(frame);
    dispatchEvent(Event("frameConstructed"));
    if (fNew && frame_ == frame) runScript();
    return true;
}

void Clip::gotoAndStop(const FrameRef& frame) {
    Ref<Clip> keep(this);
    bool fWasPlaying = std::exchange(fPlaying_, false);  // first: a script of the frame may start it again
    if (!goTo(frame)) fPlaying_ = fWasPlaying;
    updateTicking();
}

void Clip::gotoAndPlay(const FrameRef& frame) {
    Ref<Clip> keep(this);
    bool fWasPlaying = std::exchange(fPlaying_, true);
    if (!goTo(frame)) fPlaying_ = fWasPlaying;
    updateTicking();
}

void Clip::play() {
    fPlaying_ = true;
    updateTicking();
}

void Clip::stop() {
    fPlaying_ = false;
    updateTicking();
}

void Clip::updateTicking() {
    bool fTicking = fPlaying_ && totalFrames() > 1;
    if (fTicking != fTicking_) setTicking(fTicking_ = fTicking);
}

void Clip::tick() {
    if (!fTicking_) return;
    enter(frame_ % totalFrames() + 1);
    runScript();
}

void Clip::setFrameScript(int frame, Callback<void()> script) {
    std::erase_if(scripts_, [&](const auto& entry) { return entry.first == frame; });
    if (script) scripts_.emplace_back(frame, std::move(script));
}

void Clip::runScript() {
    for (const auto& [frame, script] : scripts_) {
        if (frame != frame_) continue;
        Callback<void()> call = script;
        guarded("Script of clip \"" + name() + "\"", [&] { call(); });
        return;
    }
}

// --- what a frame shows ---

void Clip::enter(int frame) {
    frame_ = frame;
    if (fBuilding_) return;  // a listener of a new child: the loop below takes it up
    fBuilding_ = true;
    for (int key; (key = keyAt(*data_, frame_)) != key_;) {
        key_ = key;
        build();
    }
    fBuilding_ = false;
    glide();
}

// Whether an object that is shown can become what the next key frame asks for.
static bool canBecome(const ArtItem& was, const ArtItem& item) {
    if (was.kind != item.kind || was.name != item.name) return false;
    if (item.kind == ArtItem::Button) return was.clip == item.clip;
    if (item.kind == ArtItem::Picture) return was.picture == item.picture;
    return !item.name.empty() || item.kind == ArtItem::Shape || was.clip == item.clip;
}

void Clip::build() {
    const KeyFrame* key = key_ >= 0 ? &data_->keys[key_].content() : nullptr;
    setArt(key ? movie_->drawing(key->drawing) : nullptr);
    std::vector<Slot> old = std::move(slots_), now;
    for (std::size_t i = 0; key && i < key->items.size(); ++i) {
        const ArtItem& item = key->items[i];
        auto found = std::find_if(
            old.begin(), old.end(), [&](const Slot& slot) { return slot.object && canBecome(*slot.item, item); });
        if (found == old.end()) {
            Slot& slot = now.emplace_back();
            slot.object = movie_->make(item);
            slot.item = &item;
            continue;
        }
        Slot slot = std::move(*found);
        found->object = nullptr;
        const ArtItem& was = *std::exchange(slot.item, &item);
        if (item.kind == ArtItem::Shape) {
            static_cast<Shape&>(*slot.object).setDrawing(movie_->drawing(item.drawing));
        } else if (item.kind == ArtItem::Clip && was.clip != item.clip) {
            static_cast<Clip&>(*slot.object).adopt(movie_, item.clip);
        } else if (item.kind == ArtItem::Text && !(was.text->format == item.text->format)) {
            static_cast<TextField&>(*slot.object).setTextColor(*movie_->format(item.text->format).color);
        }
        now.push_back(std::move(slot));
    }
    int bottom = numChildren();  // the program's own children keep their place below and above the art
    for (Slot& slot : old) {
        int index = childIndex(slot.object.get());
        if (index >= 0) bottom = std::min(bottom, index);
        removeChild(slot.object);
    }
    for (Slot& slot : now) {
        place(slot, slot.item->matrix, slot.item->alpha);
        int index = childIndex(slot.object.get());
        if (index >= 0) bottom = std::min(bottom, index);
    }
    slots_ = std::move(now);
    order(slots_.empty() || slots_.size() == std::size_t(numChildren()) ? 0 : bottom);
}

// New children come between their neighbours in the art. What the program took away stays away.
void Clip::order(int at) {
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        Ref<DisplayObject> object = slots_[i].object;
        if (!std::exchange(slots_[i].fAdded, true)) {
            addChildAt(object, std::min(at, numChildren()));
        } else if (object->parent() != this) {
            continue;
        } else if (childIndex(object.get()) < at) {
            setChildIndex(object.get(), at - 1);
        }
        at = childIndex(object.get()) + 1;
    }
}

void Clip::place(Slot& slot, const Matrix& matrix, double alpha) {
    DisplayObject& object = *slot.object;
    if (slot.fAdded && !(object.matrix() == slot.matrix && object.alpha() == slot.alpha)) slot.fFollows = false;
    if (!slot.fFollows) return;
    object.setMatrix(matrix);
    object.setAlpha(alpha);
    slot.matrix = object.matrix();
    slot.alpha = object.alpha();
}

void Clip::glide() {
    if (key_ < 0 || key_ + 1 >= int(data_->keys.size())) return;
    const KeyFrame& from = data_->keys[key_];
    if (from.tween == KeyFrame::Hold) return;
    const KeyFrame& to = data_->keys[key_ + 1].content();
    double t = double(frame_ - from.frame) / (to.frame - from.frame);
    if (from.tween == KeyFrame::Ease) t = t * t * (3 - 2 * t);
    for (Slot& slot : slots_) {
        if (slot.item->name.empty()) continue;
        auto next = std::find_if(
            to.items.begin(), to.items.end(), [&](const ArtItem& item) { return item.name == slot.item->name; });
        if (next == to.items.end()) continue;
        place(
            slot, between(slot.item->matrix, next->matrix, t), slot.item->alpha + (next->alpha - slot.item->alpha) * t);
    }
}

}  // namespace runtime
