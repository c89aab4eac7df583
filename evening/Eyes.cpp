#include "evening/Eyes.h"

#include <regex>

#include "runtime/Clock.h"
#include "runtime/PixelTools.h"
#include "runtime/Recorder.h"
#include "runtime/Stage.h"
#include "runtime/System.h"
#include "runtime/TextField.h"

using namespace runtime;

namespace {

constexpr double kLeastContrast = 3, kLeastSize = 8.2;

const char* nameOf(Meant kind) {
    switch (kind) {
        case Meant::Pale:
            return "hard to read";
        case Meant::Cut:
            return "cut off";
        case Meant::Mixed:
            return "on other words";
        case Meant::Outside:
            return "at the edge";
        case Meant::Covered:
            return "covered";
        case Meant::Small:
            return "small for a finger";
        default:
            return "beyond the screen";
    }
}

// Lines that are below the box are never drawn.
bool hasHiddenLines(const TextField& field) {
    if (field.isEditable() || field.numLines() < 2 || field.scrollV() > 1) return false;
    const std::optional<Rect> last = field.charBounds(field.lineOffset(field.numLines() - 1));
    return last && last->center().y > field.localBounds().height;
}

Rect boxOf(const DrawCommand& command) {
    if (command.kind == DrawCommand::Picture) return Matrix(command.matrix) * Rect(command.source);
    return command.kind == DrawCommand::Shape ? Matrix(command.matrix) * command.drawing->ink() : Rect();
}

}  // namespace

std::string wayTo(const DisplayObject& object) {
    constexpr int kNear = 6;
    std::string way;
    const DisplayObject* o = &object;
    for (int i = 0; o && i < kNear; ++i, o = o->parent()) {
        way = o->className() + (o->name().empty() ? "" : "#" + o->name()) + (way.empty() ? "" : "/") + way;
    }
    return way;
}

// In pixels of a plain display.
double letterSize(const TextField& field) {
    if (!field.stage()) return kLeastSize;  // what draws it may make it larger
    const double size = field.textFormat(0, 1).size.value_or(kLeastSize);
    return size * field.matrixTo(nullptr).scale() / System::sharpness();
}

std::vector<SeenText> Eyes::findTexts() {
    std::vector<SeenText> texts;
    std::vector<DrawnText> all;
    Recorder::noteTexts(&all);
    stage_->record(list_);
    Recorder::noteTexts(nullptr);
    stage_->setColor(stage_->color());  // it still has to be drawn for the player
    for (const DrawnText& drawn : all) {
        Rect box;
        for (std::size_t i = drawn.begin; i < drawn.end; ++i) box = box.united(boxOf(list_.commands[i]));
        box = Rect::fromEdges(std::floor(box.x), std::floor(box.y), std::ceil(box.right()), std::ceil(box.bottom()))
                  .intersected({0, 0, double(target_->width()), double(target_->height())});
        if (!box.isEmpty()) texts.emplace_back(*drawn.text, drawn.begin, drawn.end, box);
    }
    return texts;
}

// The whole screen, these texts in another colour.
void Eyes::draw(const Texts& texts, const ColorTransform& color, Pixels& into) {
    const std::vector<DrawCommand> commands = list_.commands;
    const std::size_t colors = list_.colors.size();
    for (const SeenText* text : texts) {
        for (std::size_t i = text->begin; i < text->end; ++i) {
            DrawCommand& command = list_.commands[i];
            if (command.kind > DrawCommand::Triangles) continue;
            const ColorTransform own = command.color < 0 ? ColorTransform() : list_.colors[std::size_t(command.color)];
            command.color = int(list_.colors.size());
            list_.colors.push_back(color * own);
        }
    }
    painter_.paint(list_, *target_, 0xFF000000 | stage_->color());
    into = *target_;
    list_.commands = commands;
    list_.colors.resize(colors);
}

void Eyes::drawLetters(const Texts& texts) {
    DrawList letters;
    for (const SeenText* text : texts) {
        for (std::size_t i = text->begin; i < text->end; ++i) {
            DrawCommand command = list_.commands[i];
            command.color = -1;
            if (command.kind <= DrawCommand::Triangles) letters.commands.push_back(command);  // no clips
        }
    }
    letterPainter_.paint(letters, *letters_);
}

void Eyes::read(std::vector<SeenText>& texts) {
    Texts left;
    for (SeenText& text : texts) left.push_back(&text);
    draw({}, {}, *seen_);
    draw(left, {1, 1, 1, 0}, *bare_);
    while (!left.empty()) {
        Texts apart, others;  // those that don't touch each other are read together
        for (SeenText* text : left) {
            const auto meets = [text](const SeenText* other) { return other->box.intersects(text->box); };
            (std::ranges::any_of(apart, meets) ? others : apart).push_back(text);
        }
        drawLetters(apart);
        draw(apart, ColorTransform::tint(0), *black_);
        draw(apart, ColorTransform::tint(0xFFFFFF), *white_);
        for (SeenText* text : apart) text->read(*letters_, *black_, *white_);
        left = std::move(others);
    }
}

std::vector<Eyes::Fault> Eyes::look(Stage& stage) {
    stage_ = &stage;
    faults_.clear();
    const int width = int(stage.stageWidth()), height = int(stage.stageHeight());
    if (!target_ || target_->width() != width || target_->height() != height) {
        for (auto* picture : {&target_, &seen_, &bare_, &letters_, &black_, &white_})
            *picture = std::make_unique<Pixels>(width, height);
    }
    std::vector<SeenText> texts = findTexts();
    read(texts);
    std::erase_if(texts, [](const SeenText& text) { return !text.isSeen(); });
    for (const SeenText& text : texts) judge(text);
    findMixed(texts);
    findUnreachable(
        stage, [this](Meant kind, const DisplayObject& object, const Rect& place) { complain(kind, object, place); });
    return faults_;
}

void Eyes::judge(const SeenText& text) {
    static const std::regex kHalfANumber("(.*[^0-9])?[0-9][0-9,.]*\\.\\.\\. ?");
    auto* words = dynamic_cast<const TextClient*>(text.object);
    if (words && std::regex_match(words->text(), kHalfANumber)) complain(Meant::Cut, *text.object, text.box);
    if (auto* field = dynamic_cast<const TextField*>(text.object)) {
        if (hasHiddenLines(*field)) complain(Meant::Cut, *text.object, text.box, "after some lines");
        if (const double size = letterSize(*field); size < kLeastSize && stage_->fingerSize() > 0) {
            char number[16];
            std::snprintf(number, sizeof number, "%.1f pixels", size);
            complain(Meant::Pale, *text.object, text.box, number);
        }
    }
    if (!text.isWhole() && isCutOff(text)) {
        complain(Meant::Cut, *text.object, text.box, std::to_string(text.percent()) + " % shows");
    }
    if (const double contrast = text.contrast(*seen_, *bare_); contrast < kLeastContrast) {
        char number[16];
        std::snprintf(number, sizeof number, "%.1f to 1", contrast);
        complain(Meant::Pale, *text.object, text.box, number);
    }
    const bool fCaret = stage_->focus() == text.object;
    if (!fCaret && text.isWhole() && text.isAtEdge(*bare_) && !isBesideWindow(text))
        complain(Meant::Outside, *text.object, text.box);
}

// Not by the window of something that scrolls, nor by another thing that came to lie above.
bool Eyes::isCutOff(const SeenText& text) const {
    if (isClipped(*text.object, text.box)) return true;
    auto* field = dynamic_cast<const TextField*>(text.object);
    const std::optional<Point> at = text.hidden(Stage::shownOf(*text.object));
    if (!at || (field && field->isEditable()) || (stage_->popup() && stage_->popup()->hitTestPoint(*at))) return false;
    for (const DisplayObject* above : stage_->objectsUnderPoint(*at)) {
        if (above == text.object) break;
        if (!isTogether(*above, *text.object)) return false;
    }
    return true;
}

// Whether another window begins right beside it, or its list ends there: then the edge is that one's.
bool Eyes::isBesideWindow(const SeenText& text) const {
    constexpr double kBeside = 3, kStep = 8;
    const Rect around = text.ink().grown(kBeside);
    const Rect whole = text.object->bounds(nullptr), shown = Stage::shownOf(*text.object);
    if (shown.bottom() < std::min(whole.bottom(), around.bottom()) || shown.y > std::max(whole.y, around.y))
        return true;
    const auto isOther = [&](double x, double y) {
        const auto objects = stage_->objectsUnderPoint({x, y});
        return !objects.empty() && !isTogether(*objects.front(), *text.object) &&
               isAbove(*objects.front(), *text.object);
    };
    for (double x = around.x; x < around.right(); x += kStep) {
        if (isOther(x, around.y) || isOther(x, around.bottom())) return true;
    }
    return isOther(around.x, around.center().y) || isOther(around.right(), around.center().y);
}

void Eyes::findMixed(const std::vector<SeenText>& texts) {
    constexpr double kTouch = 2;
    for (auto one = texts.begin(); one != texts.end(); ++one) {
        for (auto other = one + 1; other != texts.end(); ++other) {
            const Rect both = one->ink().intersected(other->ink());
            if (both.width <= kTouch || both.height <= kTouch || !isTogether(*one->object, *other->object)) continue;
            if (one->hasInk(both) && other->hasInk(both)) complain(Meant::Mixed, *other->object, other->box);
        }
    }
}

void Eyes::complain(Meant kind, const DisplayObject& object, const Rect& place, const std::string& more) {
    if (isMeant(object, kind)) return;
    std::string words;
    if (auto* text = dynamic_cast<const TextClient*>(&object)) words = "\"" + text->text().substr(0, 60) + "\" ";
    std::ranges::replace(words, '\n', ' ');
    char where[64];
    std::snprintf(
        where, sizeof where, " at %d,%d %dx%d, ", int(place.x), int(place.y), int(place.width), int(place.height));
    faults_.push_back(
        {kind, nameOf(kind) + std::string(": ") + words + more + where + wayTo(object), place, opacityOf(object)});
}

void Eyes::tell(const std::string& where, const Fault& fault, const std::string& folder) const {
    constexpr double kAround = 30;
    std::string file;
    if (!folder.empty()) {
        const Rect piece =
            fault.place.grown(kAround).intersected({0, 0, double(seen_->width()), double(seen_->height())});
        Pixels picture(std::max(1, int(piece.width)), std::max(1, int(piece.height)));
        PixelTools::copy(picture, *seen_, piece, {0, 0});
        file = folder + "/fault-" + std::to_string(std::hash<std::string>()(fault.what)) + ".png";
        savePng(picture, file);
    }
    std::fprintf(stderr, "%s: %s %s\n", where.c_str(), fault.what.c_str(), file.c_str());
}

void Onlooker::look(Stage& stage, const std::string& where) {
    constexpr double kSettles = 250;
    if (Clock::now() - at_ < kSettles) return;
    at_ = Clock::now();
    std::vector<Eyes::Fault> now = eyes_.look(stage);
    for (const Eyes::Fault& fault : now) {
        const bool fLasts = std::ranges::find(before_, fault) != before_.end();
        if (fLasts && told_.insert(fault.what).second) eyes_.tell(where, fault, folder_);
    }
    before_ = std::move(now);
}
