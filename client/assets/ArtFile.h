#pragma once
#include <string>

#include "client/assets/LoadAgain.h"
#include "runtime/EventDispatcher.h"
#include "runtime/LoadEvents.h"
#include "runtime/Movie.h"

namespace runtime {
class HttpRequest;
}

namespace zantalia {

using runtime::Ref;

// A movie or picture at an address, fetched and read once for all who hold it at the time. Raises "progress", then
// "complete" or "ioError", never inside get().
class ArtFile : public runtime::EventDispatcher {
public:
    static Ref<ArtFile> get(const std::string& url);

    const std::string& url() const { return url_; }
    bool isReady() const { return state_ != State::Loading; }
    bool hasFailed() const { return state_ == State::Failed; }
    double progress() const { return progress_; }
    const runtime::ErrorEvent& error() const { return *error_; }                // why it failed
    int httpStatus() const { return httpStatus_; }                              // 0: none came
    const std::shared_ptr<runtime::Pixels>& pixels() const { return pixels_; }  // of a picture
    // A new Clip or Bitmap, none without a file. Bitmaps of one file share their pixels.
    Ref<runtime::DisplayObject> create() const;

    explicit ArtFile(std::string url) : url_(std::move(url)) {}
    ~ArtFile() override;

private:
    enum class State { Loading, Ready, Failed };
    void start();
    void download();
    void onProgress();
    void onLoaded();
    void read(const std::string& bytes);
    void onError(runtime::Event& event);
    void fail(const std::string& why);
    void succeed();
    void finish(State state);
    void forget();

    std::string url_;
    State state_ = State::Loading;
    double progress_ = 0;
    Ref<runtime::HttpRequest> request_;
    LoadAgain again_;
    runtime::MoviePtr movie_;
    std::shared_ptr<runtime::Pixels> pixels_;
    std::unique_ptr<runtime::ErrorEvent> error_;
    int httpStatus_ = 0;
    bool fFromCache_ = false;  // the bytes in hand
};

}  // namespace zantalia
