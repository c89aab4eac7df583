#include "client/assets/ArtFile.h"

#include <algorithm>
#include <map>

#include "client/assets/KeptFiles.h"
#include "client/assets/Night.h"
#include "client/boot/Interface.h"
#include "runtime/Bitmap.h"
#include "runtime/Clip.h"
#include "runtime/HttpRequest.h"
#include "runtime/Loop.h"
#include "runtime/Pictures.h"

namespace zantalia {

using namespace runtime;

// Never destroyed: files may go at the very end of the program.
static std::map<std::string, ArtFile*>& artFiles() {
    static auto& files = *new std::map<std::string, ArtFile*>;
    return files;
}

Ref<ArtFile> ArtFile::get(const std::string& url) {
    auto found = artFiles().find(url);
    const bool fGood = found != artFiles().end() && !found->second->hasFailed();
    if (fGood && (!found->second->isReady() || KeptFiles::mayKeep(url))) return found->second;
    auto file = make<ArtFile>(url);
    artFiles()[url] = file.get();
    file->start();
    return file;
}

ArtFile::~ArtFile() { forget(); }

// Who asks next gets a new one.
void ArtFile::forget() {
    auto found = artFiles().find(url_);
    if (found != artFiles().end() && found->second == this) artFiles().erase(found);
}

void ArtFile::start() {
    auto bytes = KeptFiles::fetch(url_);
    if (!bytes) return download();
    fFromCache_ = true;
    Loop::get().post([self = Weak<ArtFile>(this), bytes = std::move(*bytes)] {
        if (Ref<ArtFile> file = self.lock()) file->read(bytes);
    });
}

void ArtFile::download() {
    request_ = make<HttpRequest>(url_);
    request_->listen("progress", this, &ArtFile::onProgress);
    request_->listen("complete", this, &ArtFile::onLoaded);
    request_->listen("ioError", this, &ArtFile::onError);
    request_->listen("securityError", this, &ArtFile::onError);
    request_->start();
}

void ArtFile::onProgress() {
    if (request_->bytesTotal() <= 0) return;
    progress_ = request_->bytesLoaded() / request_->bytesTotal();
    dispatchEvent(Event("progress"));
}

void ArtFile::onError(Event& event) {
    if (again_.later(request_->status(), {this, &ArtFile::download})) return;
    httpStatus_ = request_->status();
    auto error = dynamic_cast<ErrorEvent*>(&event);
    error_ = error ? std::make_unique<ErrorEvent>(*error) : std::make_unique<ErrorEvent>(event.type(), "");
    finish(State::Failed);
}

void ArtFile::fail(const std::string& why) {
    if (std::exchange(fFromCache_, false)) return download();  // what was kept is no good
    error_ = std::make_unique<ErrorEvent>("ioError", why, ErrorEvent::kNone);
    finish(State::Failed);
}

void ArtFile::onLoaded() {
    httpStatus_ = request_->status();
    read(request_->bytes());
}

// What players have made: a small file can hold a picture that fills the memory of all who look at it.
static std::int64_t mostPixels(const std::string& url) {
    constexpr std::int64_t kOfPlayers = 1 << 20;
    const std::string folders[] = {Interface::cdnDynamicPhotos(), Interface::cdnDynamicPersonal(),
                                   Interface::cdnDynamicContests(), Interface::cdnDynamicCrews()};
    const auto isThere = [&](const std::string& folder) { return url.starts_with(folder); };
    return std::ranges::any_of(folders, isThere) ? kOfPlayers : kMostPixels;
}

void ArtFile::read(const std::string& bytes) {
    const std::size_t begin = bytes.find_first_not_of("\xEF\xBB\xBF \t\r\n");
    if (begin != std::string::npos && bytes[begin] == '<') {
        MoviePtr movie = Night::movie(Movie::parse(bytes, url_), url_);
        if (movie->isBroken()) return fail("The movie is broken");
        movie_ = movie;
        return succeed();
    }
    const auto onDecoded = [this](PixelsPtr pixels) {
        pixels_ = std::const_pointer_cast<Pixels>(pixels);
        if (pixels_) Night::picture(*pixels_, url_);
        pixels ? succeed() : fail("The file is no picture, or broken");
    };
    decodePictureLater(bytes, {this, onDecoded}, mostPixels(url_));
}

void ArtFile::succeed() {
    if (fFromCache_) {
        KeptFiles::check(url_, {this, [this](bool fNewer) {
                                    if (fNewer) forget();
                                }});
    } else {
        KeptFiles::store(url_, request_->reply());
    }
    finish(State::Ready);
}

void ArtFile::finish(State state) {
    Ref<ArtFile> keep(this);
    state_ = state;
    progress_ = 1;
    request_ = nullptr;
    dispatchEvent(Event(state == State::Failed ? "ioError" : "complete"));
}

Ref<DisplayObject> ArtFile::create() const {
    if (movie_) return movie_->create();
    return pixels_ ? Ref<DisplayObject>(make<Bitmap>(pixels_)) : nullptr;
}

}  // namespace zantalia
