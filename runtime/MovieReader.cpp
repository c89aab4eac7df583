/*
 * Turns an SVG file into the clips, key frames and drawings that display objects are made from.
 * Loading only parses the file and indexes its ids and names; the art is built on request by
 * root() and part(). From there clip() and body() walk the elements and gather what they find in a
 * Content: plain shapes as figures, named or animated parts as items. Key frames after the first
 * are read later through callbacks into State, which must still be alive then. State also keeps
 * the finished clips and the running totals that limit the work.
 */
#include "runtime/MovieReader.h"

#include <deque>
#include <pugixml.hpp>
#include <set>
#include <unordered_set>

#include "runtime/Fonts.h"
#include "runtime/Hash.h"
#include "runtime/Log.h"
#include "runtime/MovieStyle.h"
#include "runtime/SvgValues.h"
#include "runtime/Xml.h"

namespace runtime {

namespace {

using Node = pugi::xml_node;

// Well above what real art needs.
constexpr std::size_t kMaxBytes = 32 << 20;
// Holds for the nesting in the file, which index() checks, and for the nesting while drawing,
// where uses add to it.
constexpr int kMaxDepth = 100;
constexpr int kMaxElements = 250000;  // in the file, and again drawn by way of `use`
constexpr std::size_t kMaxPoints = 5'000'000;
// Also what ends a circle of uses, as nothing else looks for one while drawing.
constexpr int kMaxUseDepth = 16;
constexpr int kMaxFrames = 100000;

// A Definition shows nothing where it stands; it is reached only by reference or by name.
enum class Tag { Unknown, Group, Shape, Text, Image, Use, Definition };

Tag tagOf(const Node& node) {
    static const std::unordered_map<std::string_view, Tag> tags = {
        {"svg", Tag::Group},
        {"g", Tag::Group},
        {"symbol", Tag::Definition},
        {"defs", Tag::Definition},
        {"linearGradient", Tag::Definition},
        {"radialGradient", Tag::Definition},
        {"clipPath", Tag::Definition},
        {"path", Tag::Shape},
        {"rect", Tag::Shape},
        {"circle", Tag::Shape},
        {"ellipse", Tag::Shape},
        {"line", Tag::Shape},
        {"polyline", Tag::Shape},
        {"polygon", Tag::Shape},
        {"text", Tag::Text},
        {"image", Tag::Image},
        {"use", Tag::Use},
        {"title", Tag::Definition},
        {"desc", Tag::Definition},
        {"metadata", Tag::Definition},
    };
    // The root needs "svg" to be a group; one nested deeper is turned away in element().
    auto found = tags.find(node.name());
    return found == tags.end() ? Tag::Unknown : found->second;
}

std::string_view textOf(const Node& node, const char* attribute) { return node.attribute(attribute).value(); }

double numberOf(const Node& node, const char* attribute, double otherwise = 0) {
    return svg::number(textOf(node, attribute)).value_or(otherwise);
}

Matrix placeOf(const Node& node) { return svg::transform(textOf(node, "transform")); }

// An element with nothing but an id has a name too, and isObject() makes an object of its own from
// it.
std::string_view nameOf(const Node& node) {
    auto name = textOf(node, "data-name");
    return name.empty() ? textOf(node, "id") : name;
}

bool isButton(const Node& node) { return textOf(node, "data-button") == "true"; }

// A plain href wins over the older xlink:href when both are there.
std::string_view targetOf(const Node& use) {
    auto href = textOf(use, "href");
    return svg::reference(href.empty() ? textOf(use, "xlink:href") : href);
}

// The drawn outline of a shape element, without its own place.
Path outlineOf(const Node& node) {
    std::string_view tag = node.name();
    if (tag == "path") return svg::path(textOf(node, "d"));
    Path path;
    if (tag == "rect") {
        Rect r{numberOf(node, "x"), numberOf(node, "y"), numberOf(node, "width"), numberOf(node, "height")};
        auto rx = svg::number(textOf(node, "rx")), ry = svg::number(textOf(node, "ry"));
        // A radius that is missing takes the value of the other, as SVG has it: rx="4" alone gives
        // 4 and 4, and neither gives square corners.
        if (!r.isEmpty()) path.roundRect(r, rx.value_or(ry.value_or(0)), ry.value_or(rx.value_or(0)));
    } else if (tag == "circle" || tag == "ellipse") {
        // `r` stands in for a missing rx or ry, so one branch serves both tags: a circle with
        // r="5" gets 5 and 5.
        double r = numberOf(node, "r"), rx = numberOf(node, "rx", r), ry = numberOf(node, "ry", r);
        if (rx > 0 && ry > 0) path.ellipse({numberOf(node, "cx"), numberOf(node, "cy")}, rx, ry);
    } else if (tag == "line") {
        path.moveTo({numberOf(node, "x1"), numberOf(node, "y1")});
        path.lineTo({numberOf(node, "x2"), numberOf(node, "y2")});
    } else {
        auto n = svg::numbers(textOf(node, "points"));
        // Takes the numbers in pairs and drops an odd one at the end: five numbers give two
        // points.
        for (std::size_t i = 0; i + 1 < n.size(); i += 2)
            i ? path.lineTo({n[i], n[i + 1]}) : path.moveTo({n[i], n[i + 1]});
        if (tag == "polygon" && !path.isEmpty()) path.close();
    }
    return path;
}

// Scales only the top byte and keeps the colour: 0xFF at 0.5 is 127.5, rounded to 0x80. `alpha`
// must lie in 0 to 1, or the result runs out of its byte; the callers clamp the opacities that
// they read themselves.
void fade(Paint& paint, double alpha) {
    auto faded = [&](std::uint32_t argb) {
        return (argb & 0xFFFFFF) | std::uint32_t(std::lround((argb >> 24) * alpha)) << 24;
    };
    paint.argb = faded(paint.argb);
    for (GradientStop& stop : paint.stops) stop.argb = faded(stop.argb);
}

// What an element or key frame shows: a drawing, objects above it, drawings between them.
struct Content {
    // Not yet in the frame: flush() makes one drawing of them as soon as an object comes on top or
    // the frame ends.
    std::vector<Figure> figures;
    KeyFrame frame;
    std::optional<Rect> grid;

    void add(ArtItem item) {
        // What was drawn before the object must lie below it, so those figures are closed off
        // first.
        flush();
        frame.items.push_back(std::move(item));
    }
    void flush() {
        if (figures.empty()) return;
        auto drawing = std::make_shared<Drawing>(std::move(figures));
        figures.clear();
        // Only the very first drawing can be the frame's own, since that one lies below all items.
        // A later one becomes a Shape item to keep its place between the objects: shape, clip,
        // shape gives a drawing and two items.
        if (frame.items.empty() && !frame.drawing) {
            frame.drawing = drawing;
        } else {
            ArtItem& item = frame.items.emplace_back();
            item.kind = ArtItem::Shape;
            item.drawing = drawing;
        }
    }
    // Moves the frame out, so call it once and last. `grid` is not part of the frame and can still
    // be read afterwards.
    KeyFrame finish() {
        flush();
        return std::move(frame);
    }
};

// Whether it looks the same faded as a whole or each figure for itself.
bool fadesAlike(const std::vector<Figure>& figures) {
    // A fill and a stroke overlap along the edge, so even a single figure with both would let the
    // fill show through its line when each is faded.
    return figures.empty() || (figures.size() == 1 && !(figures[0].fill && figures[0].stroke) && !figures[0].group);
}

// A clip as the only item counts as not alike without a look inside it.
bool fadesAlike(const KeyFrame& frame) {
    if (frame.items.empty()) return !frame.drawing || fadesAlike(frame.drawing->figures());
    return frame.items.size() == 1 && !frame.drawing && frame.items[0].kind != ArtItem::Clip;
}

// Counts the depth down again on whichever return leaves the scope, which element() and isPlain()
// rely on.
struct Level {
    explicit Level(int& depth) : depth_(depth) { ++depth_; }
    ~Level() { --depth_; }
    int& depth_;
};

}  // namespace

struct MovieReader::State {
    std::string url;
    pugi::xml_document file;
    Node svg;
    // The keys are views into the text that `file` holds, so they are good only as long as the
    // document is loaded and unchanged.
    std::unordered_map<std::string_view, Node> ids, names;
    // What was warned of already, by tag name or by a word for the kind of trouble, so that a file
    // with a thousand such places gives one line in the log.
    std::set<std::string_view> warned;
    std::unordered_map<std::uint64_t, std::shared_ptr<const ClipData>> clips;  // by content and style
    std::unordered_map<std::size_t, std::uint64_t> hashes;                     // of nodes
    // Holds a provisional answer while isPlain() is still at work on a node.
    std::unordered_map<std::size_t, bool> plain;                               // nodes that are drawing only
    struct Part {
        std::string name;
        Matrix matrix;
        ArtItem item;
    };
    // A deque, because part() hands out pointers into it and adding at its end leaves them valid.
    std::deque<Part> parts;  // that were asked for
    int depth = 0;           // of the element at work, uses included
    int useDepth = 0;
    // This and `points` are totals for the life of the reader and are not set back between
    // requests; key frames that are read late count towards them too.
    int elements = 0;
    std::size_t points = 0;

    void load(std::string_view bytes);
    bool index();
    void warn(std::string_view what);

    std::optional<Paint> paint(const MovieStyle::Ink& ink, double opacity, const Path& path, const Matrix& matrix);
    std::shared_ptr<const Path> clipPath(const Node& node, const Matrix& matrix);

    void children(const Node& node, const Matrix& matrix, const MovieStyle& style, Content& out);
    void element(const Node& node, const Matrix& outer, const MovieStyle& outerStyle, Content& out);
    void body(const Node& node, const Matrix& matrix, const MovieStyle& style, Content& out);
    void shape(const Node& node, const Matrix& matrix, const MovieStyle& style, Content& out);
    void text(const Node& node, const Matrix& matrix, const MovieStyle& style, Content& out);
    void use(const Node& node, const Matrix& matrix, const MovieStyle& style, Content& out);
    void wrap(Content inner, double opacity, std::shared_ptr<const Path> clip, Content& out);

    bool isObject(const Node& node);
    bool isPlain(const Node& node);
    ArtItem item(const Node& node, const Matrix& matrix, const MovieStyle& style);
    void fill(ArtItem& item, const Node& node, const MovieStyle& style);
    std::shared_ptr<const ArtText> textData(const Node& node, const MovieStyle& style, Matrix& matrix);
    std::shared_ptr<const ClipData> clip(const Node& node, const MovieStyle& style);
    void keyFrames(const Node& node, const MovieStyle& style, ClipData& data);
    std::optional<Rect> keyFrame(const Node& node, const MovieStyle& style, const KeyFrame& key);
    std::uint64_t contentHash(const Node& node);
    MovieStyle styleAround(const Node& node);
};

// --- the file ---

void MovieReader::State::warn(std::string_view what) { logWarning("Movie " + url + ": " + std::string(what)); }

void MovieReader::State::load(std::string_view bytes) {
    if (bytes.size() > kMaxBytes) return warn("the file is too large");
    auto result = file.load_buffer(bytes.data(), bytes.size(), pugi::parse_default | pugi::parse_trim_pcdata);
    if (!result) {
        std::string error;
        (void)Xml::parse(bytes, &error);  // it says where
        return warn(error);
    }
    // From here on `svg` is the sign of success: isBroken() asks only for it, so each failure
    // below has to leave it empty.
    svg = file.document_element();
    if (std::string_view(svg.name()) != "svg") {
        warn("is no SVG");
    } else if (index()) {
        return;
    }
    svg = Node();
}

// Walks without recursion: how deep the file is nested is known only afterwards.
bool MovieReader::State::index() {
    int depth = 0, count = 0;
    for (Node node = svg; node;) {
        if (++count > kMaxElements) return warn("has too many elements"), false;
        // emplace() keeps the first entry, so where an id or name occurs twice the first one in
        // the file wins.
        if (auto id = textOf(node, "id"); !id.empty()) ids.emplace(id, node);
        if (auto name = textOf(node, "data-name"); !name.empty()) names.emplace(name, node);
        if (node.first_child()) {
            if (++depth > kMaxDepth) return warn("is nested too deep"), false;
            node = node.first_child();
            continue;
        }
        // Climbs until there is a next sibling. The stop at the root matters: without it the walk
        // would leave the root element for the document node.
        while (node && node != svg && !node.next_sibling()) {
            node = node.parent();
            --depth;
        }
        node = node == svg ? Node() : node.next_sibling();
    }
    return true;
}

// --- drawings ---

std::optional<Paint> MovieReader::State::paint(const MovieStyle::Ink& ink, double opacity, const Path& path,
                                               const Matrix& matrix) {
    // No value means that nothing is painted. A gradient that is unknown, or has no stops, ends
    // the same way and does not fall back to a plain colour.
    if (ink.fNone) return {};
    Paint paint = Paint::solid(0xFF000000 | ink.rgb);
    if (!ink.gradient.empty()) {
        auto found = ids.find(ink.gradient);
        if (found == ids.end() || !std::string_view(found->second.name()).ends_with("Gradient")) return {};
        // The gradient is laid out by the bounds of the path in its own space, so `matrix` must
        // still be put in front to follow the path to where it is drawn.
        paint = movieGradient(found->second, path.bounds());
        if (paint.stops.empty()) return {};
        points += paint.stops.size();
        paint.matrix = matrix * paint.matrix;
    }
    if (opacity != 1) fade(paint, opacity);
    return paint;
}

// The dashes of the line. So many are enough: after them it goes on without gaps.
static Path dashed(const Path& path, double dash, double gap) {
    // The limit is tested only while ink is on, so the line ends in a solid stretch and not in a
    // gap.
    constexpr std::size_t kMost = 10'000;
    Path cut;
    const Path flat = path.flattened(0.1);
    const Point* next = flat.points.data();
    Point at, start;
    double left = dash;  // of the dash or gap that one is in
    bool fInk = true;
    for (Path::Verb verb : flat.verbs) {
        // Close has no point of its own in the list; taking one here would shift all that follow.
        const Point to = verb == Path::Close ? start : *next++;
        if (verb == Path::Move) {
            start = at = to, left = dash, fInk = true;
            cut.moveTo(to);
            continue;
        }
        const double length = (to - at).length();
        double done = 0;
        // Goes from turn to turn along one straight piece. With dash 4, gap 2 and length 10 it
        // turns at 4 and 6, and the last 4 are drawn below: ink from 0 to 4 and from 6 to 10.
        // `fInk` has already flipped when `left` is set anew. A piece of no length does not enter
        // the loop, so the division is by more than 0.
        for (; length - done > left && (cut.verbs.size() < kMost || !fInk); left = fInk ? dash : gap) {
            done += left;
            const Point turn = at + (to - at) * (done / length);
            fInk ? cut.lineTo(turn) : cut.moveTo(turn);
            fInk = !fInk;
        }
        // What is left of the dash or gap carries over, so the pattern runs on around corners and
        // starts afresh only at a Move.
        left -= length - done;
        if (fInk) cut.lineTo(to);
        at = to;
    }
    return cut;
}

// The figure holds the path with its matrix already applied, so the stroke width must be scaled
// along: width 2 at scale 3 becomes 6. The paints are made from the path before that, as gradients
// need its own bounds.
void MovieReader::State::shape(const Node& node, const Matrix& matrix, const MovieStyle& style, Content& out) {
    Path path = outlineOf(node);
    points += path.points.size();
    if (path.isEmpty()) return;
    Figure figure;
    figure.fill = paint(style.fill, style.fillOpacity, path, matrix);
    if (style.strokeWidth > 0) {
        if (auto ink = paint(style.stroke, style.strokeOpacity, path, matrix)) {
            figure.stroke = Stroke{style.strokeWidth * matrix.scale(), style.cap, style.join, style.miterLimit, *ink};
        }
    }
    if (!figure.fill && !figure.stroke) return;
    figure.path.add(path, matrix);
    figure.fEvenOdd = style.fEvenOdd;
    figure.fHit = style.fHit;
    if (!figure.stroke || style.dash <= 0 || style.gap <= 0) return out.figures.push_back(std::move(figure));
    // The dashed line becomes a figure of its own, as the fill needs the uncut outline. It is cut
    // before the matrix is applied, so dash and gap are in the element's own units, and it is
    // added after the fill to lie above it.
    Figure line{.stroke = std::exchange(figure.stroke, std::nullopt), .fHit = style.fHit};
    line.path.add(dashed(path, style.dash, style.gap), matrix);
    points += line.path.points.size();
    if (figure.fill) out.figures.push_back(std::move(figure));
    out.figures.push_back(std::move(line));
}

// Text without a name is drawn as outlines and only filled; a stroke in its style has no effect
// here. Text with a name becomes a text object through textData().
void MovieReader::State::text(const Node& node, const Matrix& matrix, const MovieStyle& style, Content& out) {
    auto outline = Fonts::outline(node.child_value(), style.textFormat());
    points += outline.path.points.size();
    if (outline.path.isEmpty()) return;
    Path path;
    // The anchor is the part of the width that lies left of x: with x 100, width 40 and anchor 0.5
    // the text starts at 80.
    path.add(
        outline.path, Matrix::translation(numberOf(node, "x") - outline.width * style.anchor, numberOf(node, "y")));
    Figure figure;
    figure.fill = paint(style.fill, style.fillOpacity, path, matrix);
    figure.path.add(path, matrix);
    figure.fEvenOdd = false;
    figure.fHit = style.fHit;
    if (figure.fill) out.figures.push_back(std::move(figure));
}

// Null means no clipping, also when the reference leads nowhere. A target without shapes gives an
// empty path, which is not null and which callers still take for a clip. Only shapes directly
// inside the target count, not those in groups or uses.
std::shared_ptr<const Path> MovieReader::State::clipPath(const Node& node, const Matrix& matrix) {
    auto id = svg::reference(textOf(node, "clip-path"));
    auto found = ids.find(id);
    if (id.empty() || found == ids.end()) return nullptr;
    auto path = std::make_shared<Path>();
    for (Node child : found->second.children()) {
        if (tagOf(child) == Tag::Shape) path->add(outlineOf(child), matrix * placeOf(found->second) * placeOf(child));
    }
    points += path->points.size();
    return path;
}

// --- elements ---

void MovieReader::State::children(const Node& node, const Matrix& matrix, const MovieStyle& style, Content& out) {
    for (Node child : node.children()) {
        if (child.type() == pugi::node_element) element(child, matrix, style, out);
    }
}

void MovieReader::State::element(const Node& node, const Matrix& outer, const MovieStyle& outerStyle, Content& out) {
    Tag tag = tagOf(node);
    if (tag == Tag::Definition) return;
    if (tag == Tag::Unknown || (tag == Tag::Group && std::string_view(node.name()) == "svg")) {
        if (warned.insert(node.name()).second) warn("<" + std::string(node.name()) + "> is not shown");
        return;
    }
    // Tested before each element, so a single large one may still overshoot the point limit; the
    // next is then refused. What was drawn up to then stays.
    if (++elements > kMaxElements || points > kMaxPoints || depth > kMaxDepth) {
        if (warned.insert("elements").second) warn("draws too much");
        return;
    }
    Level level(depth);
    Matrix matrix = outer * placeOf(node);
    // Must come before the test of `display`: a hidden object is still made, only invisible, while
    // a hidden drawing is left out. It gets the outer style because item() applies the node's own.
    if (isObject(node)) return out.add(item(node, matrix, outerStyle));
    if (textOf(node, "display") == "none") return;

    MovieStyle style = outerStyle;
    style.apply(node);
    double opacity = std::clamp(numberOf(node, "opacity", 1), 0.0, 1.0);
    auto clip = clipPath(node, matrix);
    // Without fading or clipping the figures go straight into the outer content and can share one
    // drawing with their neighbours.
    if (opacity == 1 && !clip) return body(node, matrix, style, out);
    Content inner;
    body(node, matrix, style, inner);
    wrap(std::move(inner), opacity, clip, out);
}

void MovieReader::State::body(const Node& node, const Matrix& matrix, const MovieStyle& style, Content& out) {
    switch (tagOf(node)) {
        case Tag::Shape:
            return shape(node, matrix, style, out);
        case Tag::Text:
            return text(node, matrix, style, out);
        case Tag::Use:
            return use(node, matrix, style, out);
        default:
            // The grid is brought into the space of the content that is being filled, like the
            // figures.
            if (auto grid = svg::rect(textOf(node, "data-slice"))) out.grid = matrix * *grid;
            return children(node, matrix, style, out);
    }
}

// A symbol that is drawing only becomes part of the drawing here.
void MovieReader::State::use(const Node& node, const Matrix& matrix, const MovieStyle& style, Content& out) {
    // The place of the use itself is already in `matrix`. Next come its x and y, then the
    // transform of the target, so the target turns and scales inside the shifted space.
    auto found = ids.find(targetOf(node));
    if (found == ids.end() || useDepth >= kMaxUseDepth) return;
    const Node& target = found->second;
    Matrix place = matrix * Matrix::translation(numberOf(node, "x"), numberOf(node, "y")) * placeOf(target);
    MovieStyle own = style;
    own.apply(target);
    double opacity = std::clamp(numberOf(target, "opacity", 1), 0.0, 1.0);
    ++useDepth;
    Content inner;
    body(target, place, own, inner);
    // The grid of a symbol is meant for that symbol alone and must not become the grid of the clip
    // that draws it.
    inner.grid.reset();
    --useDepth;
    wrap(std::move(inner), opacity, clipPath(target, place), out);
}

// Fades and cuts what stands together as one picture.
void MovieReader::State::wrap(Content inner, double opacity, std::shared_ptr<const Path> clip, Content& out) {
    if (inner.grid) out.grid = inner.grid;
    // Objects can't go into a drawing, so they get a clip around them that carries the opacity and
    // the mask. Its matrix stays the identity, as all within is already in the outer space.
    if (!inner.frame.items.empty()) {
        auto data = std::make_shared<ClipData>();
        ArtItem item;
        item.alpha = opacity;
        item.mask = std::move(clip);
        data->keys.push_back(inner.finish());
        item.fLayer = opacity != 1 && !fadesAlike(data->keys[0]);
        item.clip = std::move(data);
        return out.add(std::move(item));
    }
    auto& figures = inner.figures;
    if (figures.empty()) return;
    bool fCut = std::any_of(figures.begin(), figures.end(), [](const Figure& f) { return bool(f.clip); });
    // A group is needed in two cases. Two overlapping figures at 0.5 would cover 0.75 where they
    // meet if each were faded by itself. And a figure has room for one clip, so a second one must
    // go on a group around it.
    if ((opacity != 1 && !fadesAlike(figures)) || (clip && fCut)) {
        Figure group;
        group.group = std::make_shared<Drawing>(std::move(figures));
        group.groupAlpha = opacity;
        figures.clear();
        figures.push_back(std::move(group));
    } else if (opacity != 1) {
        // Here fadesAlike() has made sure that there is exactly one figure, with a fill or a
        // stroke but not both.
        if (figures[0].fill) fade(*figures[0].fill, opacity);
        if (figures[0].stroke) fade(figures[0].stroke->paint, opacity);
    }
    for (Figure& figure : figures) {
        if (clip) figure.clip = clip;
        out.figures.push_back(std::move(figure));
    }
}

// --- objects ---

bool MovieReader::State::isObject(const Node& node) {
    // Images count even without a name, since a drawing can't hold them.
    if (!nameOf(node).empty() || node.attribute("data-frames") || tagOf(node) == Tag::Image) return true;
    if (tagOf(node) != Tag::Use) return false;
    auto found = ids.find(targetOf(node));
    // A use without a name is an object only if its target holds one; otherwise use() melts it
    // into the drawing.
    return found != ids.end() && !isPlain(found->second);
}

// Whether nothing inside is an object of its own.
bool MovieReader::State::isPlain(const Node& node) {
    // The entry must be there before the children are looked at, or a circle of uses would not
    // end.
    auto [known, fNew] = plain.emplace(node.hash_value(), true);  // a circle of uses counts as plain
    if (!fNew || depth > kMaxDepth) return known->second;
    Level level(depth);
    bool fPlain = !node.attribute("data-frames") && tagOf(node) != Tag::Image;
    for (Node child : node.children()) {
        if (!fPlain) break;
        if (child.type() != pugi::node_element || tagOf(child) == Tag::Definition) continue;
        fPlain = !isObject(child) && isPlain(child);
    }
    // Looked up anew, because the calls for the children may have grown the map and made `known`
    // invalid.
    return plain[node.hash_value()] = fPlain;
}

ArtItem MovieReader::State::item(const Node& node, const Matrix& matrix, const MovieStyle& outerStyle) {
    MovieStyle style = outerStyle;
    style.apply(node);
    ArtItem item;
    item.name = nameOf(node);
    item.matrix = matrix;
    item.alpha = std::clamp(numberOf(node, "opacity", 1), 0.0, 1.0);
    item.fVisible = textOf(node, "display") != "none";
    // The mask is kept in the object's own space, so the matrix of the object is left out here.
    item.mask = clipPath(node, Matrix());
    fill(item, node, style);
    // Must follow fill(), which makes the clip. The keys may be empty, as with a use whose target
    // is not found or key frames that were all refused.
    item.fLayer = item.alpha != 1 && item.clip && !item.clip->keys.empty() && !fadesAlike(item.clip->keys[0]);
    return item;
}

// What the object is, going by the element.
void MovieReader::State::fill(ArtItem& item, const Node& node, const MovieStyle& style) {
    Tag tag = tagOf(node);
    if (tag == Tag::Text) {
        item.kind = ArtItem::Text;
        item.text = textData(node, style, item.matrix);
    } else if (tag == Tag::Image) {
        item.kind = ArtItem::Picture;
        item.picture = textOf(node, "href");
        item.matrix = item.matrix * Matrix::translation(numberOf(node, "x"), numberOf(node, "y"));
        item.size = {numberOf(node, "width"), numberOf(node, "height")};
    } else if (tag == Tag::Use) {
        auto found = ids.find(targetOf(node));
        // Set before the target is looked up, so that a use that leads nowhere still gives an
        // empty clip and not a null one.
        item.clip = std::make_shared<ClipData>();
        if (found == ids.end() || useDepth >= kMaxUseDepth) return;
        MovieStyle own = style;
        own.apply(found->second);
        item.matrix =
            item.matrix * Matrix::translation(numberOf(node, "x"), numberOf(node, "y")) * placeOf(found->second);
        ++useDepth;
        // The target decides what the object is, be it text, picture, button or clip; name,
        // opacity and visibility stay those of the use.
        fill(item, found->second, own);
        --useDepth;
    } else if (Node only = node.first_child(); only && !only.next_sibling() && isButton(only) && !isButton(node)) {
        MovieStyle own = style;  // a symbol that is a button and nothing else
        own.apply(only);
        item.matrix = item.matrix * placeOf(only);
        fill(item, only, own);
    } else {
        // A single named shape ends here too: it becomes a clip whose one key frame holds the
        // drawing.
        item.kind = isButton(node) ? ArtItem::Button : ArtItem::Clip;
        item.clip = clip(node, style);
    }
}

// Moves `matrix` to the corner of the text box, so that the text object itself starts at 0, 0.
std::shared_ptr<const ArtText> MovieReader::State::textData(const Node& node, const MovieStyle& style, Matrix& matrix) {
    auto data = std::make_shared<ArtText>();
    data->text = node.child_value();
    data->format = style.textFormat();
    double size = style.fontSize;
    auto box = svg::rect(textOf(node, "data-box"));
    if (!box) {
        double width = Fonts::outline(data->text, data->format).width + 4;
        // The y of SVG text is its baseline, so the box starts above it, with 2 to spare on each
        // side. Size 20, text width 50, anchor 0.5 at 100, 100 gives a box at 73, 78 of 54 by 28.
        box = Rect{numberOf(node, "x") - width * style.anchor, numberOf(node, "y") - size - 2, width, size * 1.2 + 4};
    }
    data->size = {box->width, box->height};
    data->fWrap = box->height > 2.6 * size + 4;  // room for two lines
    matrix = matrix * Matrix::translation(box->x, box->y);
    return data;
}

// --- clips ---

// Equal contents give the same clip, so that a part that is in several key frames goes on undisturbed.
std::shared_ptr<const ClipData> MovieReader::State::clip(const Node& node, const MovieStyle& style) {
    // The style belongs in the key because it is inherited: the same symbol used under a red and a
    // blue group gives two clips.
    const std::uint64_t key = (Hash() << contentHash(node) << style.hash()).value();
    if (auto found = clips.find(key); found != clips.end()) return found->second;
    auto data = std::make_shared<ClipData>();
    if (node.attribute("data-frames")) {
        keyFrames(node, style, *data);
    } else {
        Content content;
        body(node, Matrix(), style, content);
        data->grid = content.grid;
        data->keys.push_back(content.finish());
    }
    // The element's own grid goes before one found further in, and no matrix applies, as this is
    // already the clip's space.
    if (auto grid = svg::rect(textOf(node, "data-slice"))) data->grid = grid;
    return clips[key] = data;
}

void MovieReader::State::keyFrames(const Node& node, const MovieStyle& style, ClipData& data) {
    // Clamped as a double first, since a number too large for an int could not be converted.
    data.totalFrames = int(std::clamp(numberOf(node, "data-frames", 1), 1.0, double(kMaxFrames)));
    for (Node child : node.children()) {
        int frame = int(numberOf(child, "data-frame"));
        int last = data.keys.empty() ? 0 : data.keys.back().frame;
        if (tagOf(child) == Tag::Definition || child.type() != pugi::node_element) continue;
        // Frames must rise strictly from 1 to the total: of 1, 5, 5, 3 only the first two are
        // kept. A missing number reads as 0 and is refused too.
        if (frame <= last || frame > data.totalFrames) {
            if (warned.insert("data-frame").second) warn("a key frame stands in a wrong place");
            continue;
        }
        KeyFrame& key = data.keys.emplace_back();
        key.frame = frame;
        key.label = textOf(child, "data-label");
        auto tween = textOf(child, "data-tween");
        key.tween = tween == "linear" ? KeyFrame::Linear : tween == "ease" ? KeyFrame::Ease : KeyFrame::Hold;
        MovieStyle own = style;
        own.apply(child);
        if (data.keys.size() == 1) {
            // The first key frame is read at once because the grid of the clip comes from it, and
            // item() looks at it to decide on fading.
            data.grid = keyFrame(child, own, key);
        } else {
            // The key comes in as a parameter and is not captured: `keys` still grows, and its
            // elements move when it does. The node and the style are captured by value for the
            // same reason of outliving this loop.
            key.read = [this, child, own](const KeyFrame& later) { keyFrame(child, own, later); };
        }
    }
}

std::optional<Rect> MovieReader::State::keyFrame(const Node& node, const MovieStyle& style, const KeyFrame& key) {
    Content content;
    Matrix place = placeOf(node);
    double opacity = std::clamp(numberOf(node, "opacity", 1), 0.0, 1.0);
    // A key frame has no place, opacity or mask of its own, so these are worked into its content.
    if (auto cut = clipPath(node, place); cut || opacity != 1) {
        Content inner;
        body(node, place, style, inner);
        wrap(std::move(inner), opacity, cut, content);
    } else {
        body(node, place, style, content);
    }
    KeyFrame made = content.finish();
    // Only drawing and items are taken over; number, label and tween were set by keyFrames(), and
    // `made` has just the defaults.
    key.drawing = std::move(made.drawing);
    key.items = std::move(made.items);
    return content.grid;
}

// Of all that decides what a clip shows: not its own name, place and transparency.
std::uint64_t MovieReader::State::contentHash(const Node& node) {
    // The same names are listed again below, where the parent adds them for its children: where a
    // child stands and what it is called does change what the parent shows. Both lists must stay
    // alike.
    static const std::unordered_set<std::string_view> own = {
        "id", "data-name", "transform", "opacity", "display", "clip-path"};
    auto [known, fNew] = hashes.emplace(node.hash_value(), 0);
    if (!fNew) return known->second;
    Hash all;
    all << node.name();
    for (pugi::xml_attribute attribute : node.attributes()) {
        if (!own.contains(attribute.name())) all << attribute.name() << attribute.value();
    }
    for (Node child : node.children()) {
        all << child.value() << contentHash(child);
        for (const char* name : {"id", "data-name", "transform", "opacity", "display", "clip-path"}) {
            all << textOf(child, name);
        }
    }
    return hashes[node.hash_value()] = all.value();
}

MovieStyle MovieReader::State::styleAround(const Node& node) {
    std::vector<Node> around;
    for (Node n = node.parent(); n && n.type() == pugi::node_element; n = n.parent()) around.push_back(n);
    MovieStyle style;
    // From the root inwards, so that the nearer element has the last word. The node itself is left
    // out, as item() applies it.
    for (auto n = around.rbegin(); n != around.rend(); ++n) style.apply(*n);
    return style;
}

// --- for movies ---

MovieReader::MovieReader(std::string_view file, std::string url) : state_(std::make_unique<State>()) {
    // The address has to be set first, since the warnings of load() name it.
    state_->url = std::move(url);
    state_->load(file);
}

MovieReader::~MovieReader() = default;

bool MovieReader::isBroken() const { return !state_->svg; }

Rect MovieReader::view() const {
    const Node& svg = state_->svg;
    return svg::rect(textOf(svg, "viewBox")).value_or(Rect{0, 0, numberOf(svg, "width"), numberOf(svg, "height")});
}

std::vector<std::string> MovieReader::symbols() const {
    std::vector<std::string> all;
    for (const auto& [id, node] : state_->ids) {
        if (std::string_view(node.name()) == "symbol") all.emplace_back(id);
    }
    // The map has no order of its own, so sorting is what makes the list the same each time.
    std::sort(all.begin(), all.end());
    return all;
}

bool MovieReader::has(std::string_view name) const {
    return state_->ids.contains(name) || state_->names.contains(name);
}

std::shared_ptr<const ClipData> MovieReader::root() {
    if (isBroken()) return std::make_shared<ClipData>();
    MovieStyle style;
    // clip() expects a style that already includes the element, so the root's own is applied here.
    style.apply(state_->svg);
    return state_->clip(state_->svg, style);
}

// Works on a copy, since the clip may be shared through `clips`. All key frames are read now,
// because the matrix can only be applied to content that is there. Clips further in stay shared:
// they follow the matrix of their item.
static std::shared_ptr<const ClipData> placed(const ClipData& data, const Matrix& matrix) {
    auto moved = std::make_shared<ClipData>(data);
    for (KeyFrame& key : moved->keys) {
        key.content();
        if (key.drawing) key.drawing = placed(*key.drawing, matrix);
        for (ArtItem& item : key.items) item.matrix = matrix * item.matrix;
    }
    if (moved->grid) moved->grid = matrix * *moved->grid;
    return moved;
}

const ArtItem* MovieReader::part(std::string_view name, const Matrix& matrix) {
    for (const State::Part& known : state_->parts) {
        if (known.name == name && known.matrix == matrix) return &known.item;
    }
    auto found = state_->ids.find(name);
    if (found == state_->ids.end()) found = state_->names.find(name);
    if (found == state_->names.end()) return nullptr;
    const Node& node = found->second;
    Tag tag = tagOf(node);
    if (tag == Tag::Unknown || (tag == Tag::Definition && std::string_view(node.name()) != "symbol")) return nullptr;
    ArtItem item = state_->item(node, Matrix(), state_->styleAround(node));
    // What is asked for by name stands for itself, so neither its name nor a `display` of "none"
    // in the file goes along.
    item.name.clear();
    item.fVisible = true;
    // The matrix goes under the content and not into item.matrix. Texts and pictures have no clip,
    // so it does not reach them.
    if (item.clip && !(matrix == Matrix())) item.clip = placed(*item.clip, matrix);
    return &state_->parts.emplace_back(State::Part{std::string(name), matrix, std::move(item)}).item;
}

}  // namespace runtime
