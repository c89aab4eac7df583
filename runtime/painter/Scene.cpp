#include "runtime/painter/Scene.h"

#include <numeric>
#include <utility>

#include "runtime/Clock.h"
#include "runtime/Prefetch.h"
#include "runtime/painter/Filters.h"
#include "runtime/painter/TilePainter.h"
#include "runtime/painter/Workers.h"

namespace runtime {

namespace {

// Below these, sharing work among the cores costs more than it saves.
constexpr std::uint32_t kFewItems = 1500;
constexpr std::size_t kFewEntries = 20000;
constexpr double kHelperPixels = 60000;  // what is worth waking a core for

// Places are taken to a thousandth of a pixel, so that the same things at another place get the same numbers.
double place(double v) {
    constexpr double unit = 6755399441055744.0 / 1024;
    return std::abs(v) < 1e6 ? (v + unit) - unit : v;
}

bool isUpright(const Matrix& m) { return (m.b == 0 && m.c == 0) || (m.a == 0 && m.d == 0); }

bool isWhole(double v) { return std::abs(v - std::round(v)) < 0.02; }

Box rounded(const Rect& r) {
    return {Box::whole(std::round(r.x)), Box::whole(std::round(r.y)), Box::whole(std::round(r.right())),
            Box::whole(std::round(r.bottom()))};
}

bool isClear(const ColorTransform& t) { return t.alpha <= 0.001 && t.alphaOffset <= 0; }

Hash& operator<<(Hash& hash, const ColorTransform& t) {
    return hash << t.red << t.green << t.blue << t.alpha << t.redOffset << t.greenOffset << t.blueOffset
                << t.alphaOffset;
}

}  // namespace

std::uint32_t transformed(const ColorTransform& t, std::uint32_t argb) {
    auto channel = [&](int shift, double factor, double offset) {
        return std::uint32_t(std::clamp((argb >> shift & 255) * factor + offset + 0.5, 0.0, 255.0)) << shift;
    };
    return channel(24, t.alpha, t.alphaOffset) | channel(16, t.red, t.redOffset) | channel(8, t.green, t.greenOffset) |
           channel(0, t.blue, t.blueOffset);
}

Matrix Scene::matrixOf(std::uint32_t item) const {
    Matrix m = command(item).matrix;
    m.tx = place(m.tx - corner_.x);
    m.ty = place(m.ty - corner_.y);
    return m;
}

void Scene::prepare(const DrawList& list, std::uint32_t begin, std::uint32_t end, Point corner, Box clip) {
    list_ = &list;
    begin_ = begin;
    count_ = end - begin;
    corner_ = corner;
    clip_ = clip;
    fBlends_ = false;
    items_.resize(count_);
    runs_.clear();
    effects_.clear();
    shapes_.clear();
    findGroups();
    fPrepared_ = false;
}

// --- groups ---

void Scene::findGroups() {
    std::vector<Open> open;
    Context context{clip_};
    std::uint32_t run = 0;
    for (std::uint32_t i = 0; i < count_; ++i) {
        const DrawCommand::Kind kind = command(i).kind;
        if (kind <= DrawCommand::Triangles) continue;
        if (run < i) runs_.push_back({run, i, context});
        items_[i] = Item();
        if (kind == DrawCommand::MaskEnd) {
            closeMask(i, open.back(), context);
        } else if (kind == DrawCommand::End) {
            close(i, open.back());
            context = open.back().context;
            open.pop_back();
        } else if (kind == DrawCommand::Layer && command(i).count > 0) {
            i = openLayer(i, context);
        } else {
            open.push_back({i, context, runs_.size()});
            Item& item = items_[i];
            if (kind == DrawCommand::Clip) openClip(i, context);
            if (kind == DrawCommand::Mask) {
                item.kind = Item::Mask;
                context.fShapeOnly = !command(i).fAlphaMask;
            }
            if (kind == DrawCommand::Layer) {
                item.kind = Item::Layer;
                item.blend = command(i).blend;
                item.color = command(i).color;
            }
            item.box = context.clip;
        }
        run = i + 1;
    }
    if (run < count_) runs_.push_back({run, count_, context});
}

void Scene::openClip(std::uint32_t i, Context& context) {
    const DrawCommand& c = command(i);
    const Matrix m = matrixOf(i);
    const Drawing::PlainRect* plain = c.drawing && c.drawing->plainRect() ? &*c.drawing->plainRect() : nullptr;
    const Rect rect = c.drawing ? plain ? plain->rect : c.drawing->bounds() : Rect(c.source);
    if (isUpright(m) && (plain || !c.drawing)) {
        context.clip = context.clip.cut(rounded(m * rect));
        return;
    }
    items_[i].kind = Item::Clip;
    items_[i].hash = (Hash() << m << rect << (c.drawing ? c.drawing->id() : 0)).value();
    context.clip = context.clip.cut(Box::around(m * rect));
}

void Scene::closeMask(std::uint32_t i, Open& mask, Context& context) {
    context = mask.context;
    const std::uint32_t first = mask.item + 1;
    if (i == first + 1 && command(first).kind == DrawCommand::Shape && !command(mask.item).fAlphaMask) {
        const Drawing& drawing = *command(first).drawing;
        if (drawing.plainRect() && isUpright(matrixOf(first))) {  // no more than a clip
            context.clip = context.clip.cut(rounded(matrixOf(first) * drawing.plainRect()->rect));
            items_[mask.item].kind = items_[first].kind = Item::None;
            runs_.resize(mask.runs);
            return;
        }
    }
    prepareRuns(mask.runs);
    runs_.resize(mask.runs);
    Box box;
    for (std::uint32_t k = first; k < i; ++k) {
        if (items_[k].kind != Item::None && items_[k].kind < Item::Layer) box = box.united(items_[k].box);
    }
    context.clip = context.clip.cut(box);
    items_[i].kind = Item::MaskEnd;
    items_[i].box = mask.context.clip;
    items_[mask.item].middle = i;
}

void Scene::close(std::uint32_t i, const Open& group) {
    Item& begin = items_[group.item];
    if (begin.kind == Item::None) return;
    Item& end = items_[i];
    const bool fLayer = begin.kind == Item::Layer;
    end.kind = Item::End;
    end.blend = begin.blend;
    begin.fNeedsGround = fLayer ? begin.blend != BlendMode::Normal && begin.blend != BlendMode::Layer : false;
    if (!fLayer && fBlends_) {
        for (std::uint32_t k = group.item + 1; k < i && !begin.fNeedsGround; ++k) {
            begin.fNeedsGround = items_[k].fNeedsGround;
            if (items_[k].kind == Item::Layer) k = items_[k].partner;
        }
    }
    fBlends_ = fBlends_ || begin.fNeedsGround;
    end.fNeedsGround = begin.fNeedsGround;
    begin.partner = i;
    end.partner = group.item;
    if (begin.blend == BlendMode::Alpha && !Rect(command(group.item).source).isEmpty()) {
        begin.box = begin.box.cut(Box::around(Rect(command(group.item).source))
                                      .moved(-Box::whole(std::round(corner_.x)), -Box::whole(std::round(corner_.y))));
    }
    end.box = begin.box;
    Hash hash;
    hash << int(begin.kind) << int(begin.blend) << begin.hash << int(command(group.item).fAlphaMask);
    if (begin.color >= 0) hash << list_->colors[begin.color];
    begin.hash = hash.value();
    end.hash = 1;
    if (begin.middle) items_[begin.middle].hash = 2;
}

// --- layers that need a picture of their own ---

std::uint32_t Scene::openLayer(std::uint32_t i, const Context& context) {
    std::uint32_t end = i;
    for (int depth = 0;; ++end) {
        const DrawCommand::Kind kind = command(end).kind;
        if (kind == DrawCommand::End) --depth;
        if (kind > DrawCommand::Triangles && kind != DrawCommand::End && kind != DrawCommand::MaskEnd) ++depth;
        if (depth == 0) break;
    }
    for (std::uint32_t k = i; k <= end; ++k) items_[k] = Item();
    if (command(i).color < 0 || !isClear(list_->colors[command(i).color])) makeEffect(i, end, context);
    return end;
}

void Scene::makeEffect(std::uint32_t i, std::uint32_t end, const Context& context) {
    const DrawCommand& c = command(i);
    const Matrix m = matrixOf(i);
    // The scene's corner is a whole pixel of this one, as soon as its contents are moved to a quarter of a pixel.
    const double left = std::round(m.tx * 4) / 4, top = std::round(m.ty * 4) / 4;
    const int x = Box::whole(std::floor(left)), y = Box::whole(std::floor(top));
    Effect effect;
    effect.scene = std::make_unique<Scene>();
    effect.filters = {list_->filters.data() + c.first, c.count};
    const Point corner{c.matrix.tx - (left - x), c.matrix.ty - (top - y)};
    const Box reach = filterReach(effect.filters);
    Box limits = Box::everywhere();
    effect.scene->prepare(*list_, begin_ + i + 1, begin_ + end, corner, limits);
    effect.scene->prepareRuns(0);
    effect.scene->fPrepared_ = true;
    Box ink = effect.scene->ink();
    if (double(ink.width()) * ink.height() > 4e6) {  // only what can be seen
        const Box seen = context.clip.moved(-x, -y);
        limits = {seen.x0 - reach.x1, seen.y0 - reach.y1, seen.x1 - reach.x0, seen.y1 - reach.y0};
        ink = ink.cut(limits);
    }
    if (ink.isEmpty()) return;
    effect.area = {ink.x0 + reach.x0, ink.y0 + reach.y0, ink.x1 + reach.x1, ink.y1 + reach.y1};
    Hash hash;
    hash << effect.scene->hash() << effect.area.x0 << effect.area.y0 << effect.area.x1 << effect.area.y1;
    for (const Filter& f : effect.filters) {
        hash << int(f.kind) << std::uint64_t(f.color) << f.alpha << f.blurX << f.blurY << f.strength << f.distance
             << f.angle << f.quality << (f.fInner | f.fKnockout << 1 | f.fHideObject << 2);
        for (double v : f.matrix) hash << v;
    }
    effect.key = hash.value();

    Item& item = items_[i];
    item.kind = Item::Effect;
    item.blend = c.blend;
    item.fNeedsGround = c.blend != BlendMode::Normal && c.blend != BlendMode::Layer;
    fBlends_ = fBlends_ || item.fNeedsGround;
    item.color = c.color;
    item.extra = std::uint32_t(effects_.size());
    item.dx = x + effect.area.x0;
    item.dy = y + effect.area.y0;
    item.box = effect.area.moved(x, y);
    hash << item.dx << item.dy << int(c.blend);
    item.box = item.box.cut(context.clip);
    if (c.color >= 0) hash << list_->colors[c.color];
    item.hash = hash.value();
    effects_.push_back(std::move(effect));
}

void Scene::Effect::draw() const {
    picture->make([&] {
        auto pixels = std::make_unique<Pixels>(area.width(), area.height());
        scene->draw(*pixels, area.x0, area.y0, {});
        applyFilters(*pixels, filters);
        return pixels;
    });
}

Box Scene::ink() const {
    Box all;
    for (const Item& item : items_) {
        if (item.kind != Item::None && item.kind < Item::Layer) all = all.united(item.box);
    }
    return all;
}

std::uint64_t Scene::hash() const {
    Hash hash;
    for (const Item& item : items_) {
        if (item.kind != Item::None) hash << item.hash;
    }
    return hash.value();
}

// --- what draws ---

void Scene::prepareRuns(std::size_t first) {
    for (std::size_t r = first; r < runs_.size(); ++r) {
        for (std::uint32_t i = runs_[r].begin; i < runs_[r].end; ++i) prepareLeaf(i, runs_[r].context);
    }
}

void Scene::prepareBetween(std::uint32_t begin, std::uint32_t end) {
    auto run = std::partition_point(runs_.begin(), runs_.end(), [&](const Run& r) { return r.end <= begin; });
    for (; run != runs_.end() && run->begin < end; ++run) {
        for (std::uint32_t i = std::max(begin, run->begin); i < std::min(end, run->end); ++i) {
            willWrite(items_[i], 24);
            prepareLeaf(i, run->context);
        }
    }
}

void Scene::prepareLeaf(std::uint32_t i, const Context& context) {
    const DrawCommand& c = command(i);
    Item& item = items_[i];
    item = Item();
    if (!context.fShapeOnly) {
        item.color = c.color;
        if (c.color >= 0 && isClear(list_->colors[c.color])) return;
    }
    item.fShapeOnly = context.fShapeOnly;
    if (c.kind == DrawCommand::Triangles) {
        prepareTriangles(item, c, context);
    } else {
        const Matrix m = matrixOf(i);
        if (!std::isfinite(m.tx + m.ty) || !(std::abs(m.determinant()) > 1e-9)) return;
        if (c.kind == DrawCommand::Picture) {
            preparePicture(item, c, m, context);
        } else {
            prepareShape(item, c, m, context);
        }
    }
    item.box = item.box.cut(context.clip);
    if (item.box.isEmpty()) item.kind = Item::None;
    if (item.kind == Item::None) return;
    Hash hash;
    hash << item.hash << int(item.kind) << item.box.x0 << item.box.y0 << item.box.x1 << item.box.y1;
    if (item.color >= 0) hash << list_->colors[item.color];
    item.hash = hash.value();
}

void Scene::preparePicture(Item& item, const DrawCommand& c, const Matrix& m, const Context& context) {
    const Rect part{0, 0, c.source.width, c.source.height};
    const double slack = 0.25 / std::max({part.width, part.height, 1.0});
    const bool fSameSize = std::abs(m.a - 1) < slack && std::abs(m.d - 1) < slack && std::abs(m.b) < slack &&
                           std::abs(m.c) < slack && isWhole(c.source.x) && isWhole(c.source.y);
    if (fSameSize) {  // as sharp as it is
        item.box = rounded({m.tx, m.ty, part.width, part.height});
        item.dx = item.box.x0 - int(std::round(c.source.x));
        item.dy = item.box.y0 - int(std::round(c.source.y));
        item.kind = context.fShapeOnly ? Item::Fill : Item::Copy;
        item.extra = 0xFF000000;
        item.hash = (Hash() << c.pixels->version() << item.dx << item.dy).value();
        return;
    }
    item.kind = context.fShapeOnly ? Item::Block : Item::Sample;
    item.box = Box::around(m * part);
    item.hash = (Hash() << c.pixels->version() << m << Rect(c.source) << int(c.fSmooth)).value();
}

void Scene::prepareShape(Item& item, const DrawCommand& c, const Matrix& m, const Context& context) {
    if (const auto& plain = c.drawing->plainRect()) {
        if (plain->argb >> 24 == 0 && !context.fShapeOnly) return;
        const Rect rect = m * plain->rect;
        if (isUpright(m) && isWhole(rect.x) && isWhole(rect.y) && isWhole(rect.right()) && isWhole(rect.bottom())) {
            const std::uint32_t argb =
                context.fShapeOnly ? 0xFF000000
                : item.color >= 0  ? transformed(list_->colors[item.color], plain->argb)
                                   : plain->argb;
            item.color = -1;
            item.extra = premultiplied(argb);
            item.kind = item.extra ? Item::Fill : Item::None;
            item.box = rounded(rect);
            item.hash = item.extra;
            return;
        }
    }
    const ShapeRaster raster(*c.drawing, m, context.fShapeOnly);
    item.kind = Item::Shape;
    item.box = raster.box();
    item.hash = (Hash() << raster.key << raster.x << raster.y).value();
}

void Scene::prepareTriangles(Item& item, const DrawCommand& c, const Context& context) {
    if (c.count < 3) return;
    Hash hash;
    hash << c.pixels->version() << int(c.fSmooth) << int(context.fShapeOnly);
    double left = 1e9, top = 1e9, right = -1e9, bottom = -1e9;
    for (std::uint32_t v = c.first; v < c.first + c.count; ++v) {
        const Vertex& vertex = list_->vertices[v];
        const double x = place(vertex.at.x - corner_.x), y = place(vertex.at.y - corner_.y);
        hash << x << y << place(vertex.texture.x) << place(vertex.texture.y) << vertex.q;
        left = std::min(left, x), right = std::max(right, x);
        top = std::min(top, y), bottom = std::max(bottom, y);
    }
    item.kind = Item::Triangles;
    item.box = Box::around(Rect::fromEdges(left, top, right, bottom));
    item.hash = hash.value();
}

// --- tiles ---

Box Scene::Tiles::box(int tile) const {
    const int left = x + tile % columns * kTile, top = y + tile / columns * kTile;
    return {left, top, left + kTile, top + kTile};
}

void Scene::sortIntoTiles() {
    const std::uint32_t size = count_ < kFewItems ? std::max(count_, 1u) : 1024;
    portions_.resize((count_ + size - 1) / size);
    Workers::get().each(int(portions_.size()), [&](int p) {
        const std::uint32_t begin = p * size, end = std::min(begin + size, count_);
        if (!fPrepared_) prepareBetween(begin, end);
        sort(portions_[p], begin, end);
    });
    fPrepared_ = true;
    entries_ = 0;
    for (const Portion& portion : portions_) entries_ += portion.entries.size();
    fPictures_ = std::any_of(items_.begin(), items_.end(), [](const Item& item) {
        return item.kind == Item::Shape || item.kind == Item::Effect || item.kind == Item::Clip;
    });
}

void Scene::sort(Portion& portion, std::uint32_t begin, std::uint32_t end) const {
    auto eachTile = [&](auto&& call) {
        const Box all{0, 0, tiles_.columns * kTile, tiles_.rows * kTile};
        for (std::uint32_t i = begin; i < end; ++i) {
            if (items_[i].kind == Item::None) continue;
            const Box b = items_[i].box.moved(-tiles_.x, -tiles_.y).cut(all);
            if (b.isEmpty()) continue;
            for (int row = b.y0 / kTile; row <= (b.y1 - 1) / kTile; ++row) {
                for (int column = b.x0 / kTile; column <= (b.x1 - 1) / kTile; ++column) {
                    call(row * tiles_.columns + column, i);
                }
            }
        }
    };
    // First how many each tile has, then where they begin, then they themselves, which moves each begin to the next.
    std::vector<std::uint32_t>& starts = portion.starts;
    starts.assign(tiles_.count() + 2, 0);
    eachTile([&](int tile, std::uint32_t) { ++starts[tile + 2]; });
    for (std::size_t tile = 2; tile < starts.size(); ++tile) starts[tile] += starts[tile - 1];
    portion.entries.resize(starts.back());
    eachTile([&](int tile, std::uint32_t i) { portion.entries[starts[tile + 1]++] = i; });
    const bool fGroups = runs_.empty() || runs_[0].end - runs_[0].begin < count_;
    if (fGroups) dropEmptyGroups(portion);
}

// Where a group ends is known only now. Without this, a small thing that fades would change every tile.
void Scene::dropEmptyGroups(Portion& portion) const {
    std::uint32_t next = 0, kept = 0;
    for (int tile = 0; tile < tiles_.count(); ++tile) {
        const std::uint32_t begin = portion.starts[tile] = kept;
        for (const std::uint32_t end = portion.starts[tile + 1]; next < end; ++next) {
            const std::uint32_t i = portion.entries[next];
            const Item& item = items_[i];
            const bool fEmpty = item.kind == Item::End && kept > begin && portion.entries[kept - 1] == item.partner;
            if (fEmpty && !item.fNeedsGround) {
                --kept;
            } else {
                portion.entries[kept++] = i;
            }
        }
    }
    portion.starts[tiles_.count()] = kept;
    portion.entries.resize(kept);
}

std::span<const std::uint32_t> Scene::entriesOf(int tile) const {
    auto part = [tile](const Portion& p) {
        return std::span(p.entries).subspan(p.starts[tile], p.starts[tile + 1] - p.starts[tile]);
    };
    if (portions_.size() == 1) return part(portions_[0]);
    thread_local std::vector<std::uint32_t> all;
    all.clear();
    for (const Portion& portion : portions_) {
        const auto entries = part(portion);
        all.insert(all.end(), entries.begin(), entries.end());
    }
    return all;
}

void Scene::makeAllPictures(int width, int height, double until) {
    tiles_ = {0, 0, (width + kTile - 1) / kTile, (height + kTile - 1) / kTile};
    sortIntoTiles();
    std::vector<int> tiles(tiles_.count());
    std::iota(tiles.begin(), tiles.end(), 0);
    makePictures(tiles, until);
}

// Rasterises and filters what the tiles will show and nobody has drawn yet.
void Scene::makePictures(const std::vector<int>& tiles, double until) {
    struct Piece {
        std::uint32_t shape;
        KeptPicture* picture;
        int column, row;
    };
    std::vector<Piece> pieces;
    std::vector<std::uint32_t> effects;
    for (int tile : tiles) {
        for (std::uint32_t i : entriesOf(tile)) {
            Item& item = items_[i];
            if (item.kind == Item::Effect) {
                Effect& effect = effects_[item.extra];
                if (effect.picture) continue;
                effect.picture = &keptPictures().at(effect.key);
                if (!effect.picture->fAsked.exchange(true)) effects.push_back(item.extra);
            } else if (item.kind == Item::Shape || (item.kind == Item::Clip && command(i).drawing)) {
                if (!item.extra) {
                    const bool fShapeOnly = item.kind == Item::Clip || item.fShapeOnly;
                    shapes_.emplace_back(*command(i).drawing, matrixOf(i), fShapeOnly);
                    item.extra = std::uint32_t(shapes_.size());
                }
                shapes_[item.extra - 1].eachPiece(tiles_.box(tile), [&](int column, int row) {
                    KeptPicture& picture = shapes_[item.extra - 1].find(column, row);
                    if (!picture.fAsked.exchange(true)) pieces.push_back({item.extra - 1, &picture, column, row});
                });
            }
        }
    }
    double pixels = 0;
    for (const Piece& piece : pieces) {
        const ShapeRaster& shape = shapes_[piece.shape];
        pixels +=
            std::min(double(shape.ink.width()) * shape.ink.height(), 65536.0) * double(shape.drawing.figures().size());
    }
    const auto isTimeUp = [&](KeptPicture& picture) {
        if (Clock::now() <= until) return false;
        picture.fAsked = false;
        return true;
    };
    auto rasterise = [&](int p) {
        const Piece& piece = pieces[p];
        if (!isTimeUp(*piece.picture)) shapes_[piece.shape].draw(*piece.picture, piece.column, piece.row);
    };
    Workers::get().each(int(pieces.size()), rasterise, int(std::min(pixels / kHelperPixels, 1000.0)));
    Workers::get().each(int(effects.size()), [&](int e) {
        if (!isTimeUp(*effects_[effects[e]].picture)) effects_[effects[e]].draw();
    });
}

bool Scene::isDifferent(int tile, Ground ground, Shown* shown) const {
    const auto entries = entriesOf(tile);
    if (!shown) return !ground.fKeep || !entries.empty();
    Hash hash;
    hash << std::uint64_t(ground.pixel);
    for (std::uint32_t i : entries) hash << items_[i].hash;
    return std::exchange(shown->tiles[tile], hash.value()) != hash.value();
}

// The part of a tile where items came, went or changed. Those that are still there, in the same order, show the same.
Box Scene::difference(int tile, Shown& shown) const {
    thread_local std::vector<Shown::Entry> before;  // takes turns with the tiles' own, so that none needs new memory
    std::vector<Shown::Entry>& after = shown.entries[tile];
    std::swap(before, after);
    after.clear();
    for (std::uint32_t i : entriesOf(tile)) after.push_back({items_[i].hash, items_[i].box});
    if (before.empty()) return tiles_.box(tile);
    Box area;
    auto i = before.begin();
    auto k = after.begin();
    while (i != before.end() || k != after.end()) {
        const bool fBefore = i != before.end(), fAfter = k != after.end();
        if (fBefore && fAfter && i->hash == k->hash) {
            ++i, ++k;
            continue;
        }
        const bool fWent = fBefore && (!fAfter || (i + 1 != before.end() && (i + 1)->hash == k->hash));
        const bool fCame = fAfter && (!fBefore || (k + 1 != after.end() && (k + 1)->hash == i->hash));
        if (fBefore && (fWent || !fCame)) area = area.united((i++)->box.cut(tiles_.box(tile)));
        if (fAfter && (fCame || !fWent)) area = area.united((k++)->box.cut(tiles_.box(tile)));
    }
    return area;
}

void Scene::draw(Pixels& target, int x, int y, Ground ground, Shown* shown, std::vector<Box>* changed) {
    if (target.bytes() == 0) return;
    tiles_ = {x, y, (target.width() + kTile - 1) / kTile, (target.height() + kTile - 1) / kTile};
    sortIntoTiles();
    const int count = tiles_.count();
    if (shown) {
        if (entries_ > kFewEntries) shown->entries.clear();
        shown->tiles.resize(count, 0);
    }
    auto paint = [&](int tile, const Box& area) {
        TilePainter(*this, entriesOf(tile), tiles_.box(tile)).paint(area, target, x, y, ground);
    };
    std::vector<int> tiles;
    std::vector<Box> areas;
    if (entries_ > kFewEntries && !fPictures_) {  // all in one go
        std::vector<char> drawn(count);
        Workers::get().each(count, [&](int tile) {
            if ((drawn[tile] = isDifferent(tile, ground, shown))) paint(tile, tiles_.box(tile));
        });
        for (int tile = 0; tile < count; ++tile) {
            if (drawn[tile]) areas.push_back(tiles_.box(tile));
        }
    } else {
        if (shown && entries_ <= kFewEntries) shown->entries.resize(count);
        for (int tile = 0; tile < count; ++tile) {
            if (isDifferent(tile, ground, shown)) tiles.push_back(tile);
        }
        if (fPictures_) makePictures(tiles);
        areas.resize(tiles.size());
        const bool fRemembered = shown && !shown->entries.empty();
        const auto areaOf = [&](int tile) { return fRemembered ? difference(tile, *shown) : tiles_.box(tile); };
        // When most is different, each core looks itself what that is.
        const bool fMost = int(tiles.size()) > count / 2;
        double pixels = fMost ? double(tiles.size()) * kTile * kTile : 0;
        for (std::size_t t = 0; t < tiles.size() && !fMost; ++t) {
            areas[t] = areaOf(tiles[t]);
            pixels += double(areas[t].width()) * areas[t].height();
        }
        auto paintChanged = [&](int t) {
            if (fMost) areas[t] = areaOf(tiles[t]);
            if (!areas[t].isEmpty()) paint(tiles[t], areas[t]);
        };
        Workers::get().each(int(tiles.size()), paintChanged, int(pixels / kHelperPixels));
    }
    if (!changed) return;
    const Box all{0, 0, target.width(), target.height()};
    for (const Box& area : areas) {
        if (!area.isEmpty()) changed->push_back(area.moved(-x, -y).cut(all));
    }
}

}  // namespace runtime
