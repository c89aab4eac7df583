#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/Geometry.h"
#include "runtime/Ref.h"

namespace runtime {

class Clip;
class DisplayObject;
class Movie;
class MovieReader;
class Pixels;
class Drawing;
struct ArtItem;
struct ArtText;
struct ClipData;
struct TextFormat;

using MoviePtr = std::shared_ptr<const Movie>;

// A movie file, read once and shared by all that is made from it.
class Movie : public std::enable_shared_from_this<Movie> {
public:
    // A file that can't be read gives one warning and an empty movie.
    static MoviePtr parse(std::string_view file, std::string url);
    ~Movie();

    const std::string& url() const { return url_; }
    bool isBroken() const;
    Rect view() const;  // as the file declares it

    // The whole movie as a clip.
    Ref<Clip> create() const;
    // A symbol, or any part of the movie that has a name, without its own place. None if there is none.
    // All that it holds may be put under a matrix, which its own scale does not show.
    Ref<DisplayObject> create(std::string_view name, const Matrix& matrix = {}) const;
    bool has(std::string_view name) const;
    std::vector<std::string> names() const;  // of all symbols

    // The same movie in other colours: `change` is asked once for each colour (0xRRGGBB) of fills and lines.
    // Cheap; keep the result to share what it draws.
    MoviePtr recolored(std::function<std::uint32_t(std::uint32_t)> change) const;

    // Finds the picture files that stand beside movies: answers at once or later, with none if there is none.
    using PictureDone = std::function<void(std::shared_ptr<Pixels>)>;
    static void setPictureSource(std::function<void(const std::string& address, PictureDone done)> source);

private:
    friend class Clip;
    struct Colors;
    Movie();

    Ref<DisplayObject> make(const ArtItem& item) const;
    Ref<DisplayObject> makeText(const ArtText& text) const;
    Ref<DisplayObject> makeButton(const ClipData& looks) const;
    Ref<DisplayObject> makePicture(const ArtItem& item) const;
    // In this movie's colours.
    std::shared_ptr<const Drawing> drawing(const std::shared_ptr<const Drawing>& drawing) const;
    TextFormat format(TextFormat format) const;

    std::string url_;
    std::shared_ptr<MovieReader> reader_;
    std::unique_ptr<Colors> colors_;
};

}  // namespace runtime
