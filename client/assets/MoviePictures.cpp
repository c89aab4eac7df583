/*
 * Gives movies and text fields the functions by which they look up pictures. Addresses with a
 * scheme go through ArtFile and a PictureWait; a movie's other files are read and decoded here,
 * and texts try emoticons and the art library first.
 */
#include "client/assets/MoviePictures.h"

#include "client/assets/ArtFile.h"
#include "client/assets/ArtLibrary.h"
#include "client/assets/Emoticons.h"
#include "runtime/Files.h"
#include "runtime/Loop.h"
#include "runtime/Pictures.h"
#include "runtime/TextField.h"

namespace zantalia {

using namespace runtime;

namespace {

// Waits for a file that nobody else may be holding.
struct PictureWait : Shared {
    using Done = std::function<void(const ArtFile&)>;

    // Holds itself through self until finish(), so the caller needs to keep nothing. For a file
    // that is ready, finish() is posted, so done never runs inside the constructor.
    PictureWait(const std::string& address, Done function)
        : done(std::move(function)), file(ArtFile::get(address)), self(this) {
        if (file->isReady()) {
            Loop::get().post([this] { finish(); });
        } else {
            for (const char* end : {"complete", "ioError"}) file->listen(end, this, &PictureWait::finish);
        }
    }
    void finish() {
        // Taking self out makes a second call do nothing.
        if (Ref<PictureWait> keep = std::exchange(self, nullptr)) done(*file);
    }

    Done done;
    Ref<ArtFile> file;
    Ref<PictureWait> self;
};

void findMoviePicture(const std::string& address, const Movie::PictureDone& done) {
    if (address.find("://") != std::string::npos) {
        make<PictureWait>(address, [done](const ArtFile& file) { done(file.pixels()); });
        return;
    }
    // A slot shared by both functions: the first fills it, the second passes it on. A file that
    // can't be read is decoded as empty bytes.
    auto pixels = std::make_shared<std::shared_ptr<Pixels>>();
    Loop::get().work([=, file = Files::readAnywhere(address).value_or("")] { *pixels = decodePicture(file); },
                     [=] { done(*pixels); });
}

void findTextPicture(const std::string& address, const TextField::PictureDone& done) {
    if (Ref<DisplayObject> emoticon = Emoticons::create(address)) return done(emoticon);
    if (ArtLibrary::has(address)) return done(ArtLibrary::create(address));
    make<PictureWait>(address, [done](const ArtFile& file) { done(file.create()); });
}

}  // namespace

void MoviePictures::install() {
    Movie::setPictureSource(findMoviePicture);
    TextField::setPictureSource(findTextPicture);
}

}  // namespace zantalia
