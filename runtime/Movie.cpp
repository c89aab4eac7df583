#include "runtime/Movie.h"

#include "runtime/Bitmap.h"
#include "runtime/Clip.h"
#include "runtime/MovieReader.h"
#include "runtime/Shape.h"
#include "runtime/StateButton.h"
#include "runtime/TextField.h"

namespace runtime {

// Other colours, and the drawings that were made in them.
struct Movie::Colors {
    std::function<std::uint32_t(std::uint32_t)> change;
    std::unordered_map<std::uint32_t, std::uint32_t> known;
    std::unordered_map<const Drawing*, DrawingPtr> drawings;

    std::uint32_t operator()(std::uint32_t argb) {
        auto [found, fNew] = known.emplace(argb & 0xFFFFFF, 0);
        if (fNew) found->second = change(found->first) & 0xFFFFFF;
        return (argb & 0xFF000000) | found->second;
    }

    bool recolor(Paint& paint) {
        Paint old = paint;
        paint.argb = (*this)(paint.argb);
        bool fChanged = paint.kind == Paint::Solid && paint.argb != old.argb;
        for (GradientStop& stop : paint.stops) {
            std::uint32_t argb = (*this)(stop.argb);
            fChanged = fChanged || argb != stop.argb;
            stop.argb = argb;
        }
        return fChanged;
    }

    const DrawingPtr& recolor(const DrawingPtr& drawing) {
        auto known = drawings.find(drawing.get());
        if (known != drawings.end()) return known->second;
        std::vector<Figure> figures = drawing->figures();
        bool fChanged = false;
        for (Figure& figure : figures) {
            if (figure.fill) fChanged |= recolor(*figure.fill);
            if (figure.stroke) fChanged |= recolor(figure.stroke->paint);
            if (!figure.group) continue;
            DrawingPtr group = recolor(figure.group);
            fChanged |= group != figure.group;
            figure.group = group;
        }
        return drawings[drawing.get()] = fChanged ? std::make_shared<Drawing>(std::move(figures)) : drawing;
    }
};

namespace {

std::function<void(const std::string&, Movie::PictureDone)>& moviePictures() {
    static std::function<void(const std::string&, Movie::PictureDone)> source;
    return source;
}

}  // namespace

void Movie::setPictureSource(std::function<void(const std::string&, PictureDone)> source) {
    moviePictures() = std::move(source);
}

Movie::Movie() = default;
Movie::~Movie() = default;

MoviePtr Movie::parse(std::string_view file, std::string url) {
    std::shared_ptr<Movie> movie(new Movie);
    movie->reader_ = std::make_shared<MovieReader>(file, url);
    movie->url_ = std::move(url);
    return movie;
}

MoviePtr Movie::recolored(std::function<std::uint32_t(std::uint32_t)> change) const {
    std::shared_ptr<Movie> movie(new Movie);
    movie->reader_ = reader_;
    movie->url_ = url_;
    movie->colors_ = std::make_unique<Colors>();
    if (colors_) {
        change = [first = colors_->change, then = std::move(change)](std::uint32_t rgb) { return then(first(rgb)); };
    }
    movie->colors_->change = std::move(change);
    return movie;
}

bool Movie::isBroken() const { return reader_->isBroken(); }
Rect Movie::view() const { return reader_->view(); }
bool Movie::has(std::string_view name) const { return reader_->has(name); }
std::vector<std::string> Movie::names() const { return reader_->symbols(); }

DrawingPtr Movie::drawing(const DrawingPtr& drawing) const {
    return drawing && colors_ ? colors_->recolor(drawing) : drawing;
}

TextFormat Movie::format(TextFormat format) const {
    if (colors_ && format.color) format.color = (*colors_)(*format.color);
    return format;
}

// --- objects ---

Ref<Clip> Movie::create() const {
    auto clip = runtime::make<Clip>();
    clip->adopt(shared_from_this(), reader_->root());
    return clip;
}

Ref<DisplayObject> Movie::create(std::string_view name, const Matrix& matrix) const {
    const ArtItem* item = reader_->part(name, matrix);
    return item ? make(*item) : nullptr;
}

Ref<DisplayObject> Movie::make(const ArtItem& item) const {
    Ref<DisplayObject> object;
    switch (item.kind) {
        case ArtItem::Clip: {
            auto clip = runtime::make<Clip>();
            clip->adopt(shared_from_this(), item.clip);
            object = clip;
            break;
        }
        case ArtItem::Button:
            object = makeButton(*item.clip);
            break;
        case ArtItem::Shape:
            object = runtime::make<Shape>(drawing(item.drawing));
            break;
        case ArtItem::Text:
            object = makeText(*item.text);
            break;
        case ArtItem::Picture:
            object = makePicture(item);
            break;
    }
    object->setName(item.name);
    object->setVisible(item.fVisible);
    if (item.fLayer) object->setBlendMode(BlendMode::Layer);
    if (item.mask) {
        auto mask = runtime::make<Sprite>();
        mask->graphics().beginFill(0);
        mask->graphics().drawPath(*item.mask);
        object->setMask(mask);
    }
    return object;
}

Ref<DisplayObject> Movie::makeText(const ArtText& text) const {
    auto field = runtime::make<TextField>();
    field->setDefaultTextFormat(format(text.format));
    field->setMultiline(text.fWrap);
    field->setWordWrap(text.fWrap);
    field->setSize(text.size.x, text.size.y);
    field->setText(text.text);
    field->setMouseEnabled(false);
    return field;
}

Ref<DisplayObject> Movie::makeButton(const ClipData& looks) const {
    auto look = [&](std::string_view label) -> Ref<DisplayObject> {
        for (const KeyFrame& key : looks.keys) {
            if (key.label != label) continue;
            auto data = std::make_shared<ClipData>();
            data->keys.push_back(key.content());
            data->keys[0].frame = 1;
            data->grid = looks.grid;
            auto clip = runtime::make<Clip>();
            clip->adopt(shared_from_this(), data);
            return clip;
        }
        return nullptr;
    };
    return runtime::make<StateButton>(look("up"), look("over"), look("down"), look("hit"));
}

// Only files beside the movie or below its folder.
Ref<DisplayObject> Movie::makePicture(const ArtItem& item) const {
    auto holder = runtime::make<Sprite>();
    bool fOutside = item.picture.empty() || item.picture[0] == '/' || item.picture.find(':') != std::string::npos ||
                    item.picture.find("..") != std::string::npos;
    if (fOutside || !moviePictures()) return holder;
    if (item.size.x > 0 && item.size.y > 0) {  // its size counts before it is there
        holder->graphics().beginFill(0, 0);
        holder->graphics().drawRect(0, 0, item.size.x, item.size.y);
    }
    Weak<Sprite> weak(holder);
    moviePictures()(
        url_.substr(0, url_.rfind('/') + 1) + item.picture, [weak, size = item.size](std::shared_ptr<Pixels> pixels) {
            if (!weak || !pixels || pixels->bytes() == 0) return;
            weak->graphics().clear();
            auto bitmap = runtime::make<Bitmap>(pixels);
            if (size.x > 0 && size.y > 0) {
                bitmap->setScale(size.x / pixels->width(), size.y / pixels->height());
            }
            weak->addChild(bitmap);
        });
    return holder;
}

}  // namespace runtime
