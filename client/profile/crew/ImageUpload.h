#pragma once
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Sreq.h"
#include "client/ui/DialogBase2.h"
#include "runtime/FileChooser.h"
#include "runtime/HttpRequest.h"

namespace zantalia {

class ProgressBar;

class SreqUploadImage : public SreqFor<SretvalOf<UploadStep>> {
public:
    SreqUploadImage(int leg, int type, int ownerID, int gems, Long id = {});
};

// Where the player picks the file.
class SpriteFileLocation : public runtime::Sprite {
public:
    SpriteFileLocation();
    const std::optional<runtime::ChosenFile>& getFile() const { return file_; }

private:
    void browse();

    Ref<LocaleTextField> name_;
    std::optional<runtime::ChosenFile> file_;
};

// Lets the player choose a picture and pay for it: first the server gives it a number, then the file goes there, then
// its price is taken. One at a time; it says itself how it went.
class ImageUpload : public runtime::Shared {
public:
    static constexpr int kMaxFileSize = kLargestCrewPicture, kCrewLogo = 3, kGems = kGemsForCrewPicture;

    // Calls back when everybody can see it.
    static void start(int type, int ownerID, const FString& title, const FString& text, Callback<void()> done);

    ImageUpload(int type, int ownerID, Callback<void()> done);
    void doUpload(const FString& title, const FString& text);
    void terminate();

private:
    using Step = SretvalOf<UploadStep>;
    void onStep(Step* step);
    void onFile();
    void transfer();
    void onSent();
    void fail(const char* title, const FString& text);
    void failBroken() { fail("upload.error", LS("upload.error_generic", kMaxFileSize / 1000)); }

    const int type_, ownerID_;
    Callback<void()> done_;
    Long id_;  // 0 until the server has given it
    Ref<SpriteFileLocation> location_;
    Ref<DialogMessageBox> dialog_, progress_;
    Ref<ProgressBar> bar_;
    std::optional<runtime::ChosenFile> file_;
    Ref<runtime::HttpRequest> request_;
};

}  // namespace zantalia
