#pragma once
#include "client/ui/DialogBase2.h"

namespace runtime {
class Pixels;
}

namespace zantalia {

// Where photos on their way to the social network stand: ready to go, there, or refused.
class DialogFBPhotoMessage : public DialogBase2 {
public:
    using Thumbs = std::vector<std::shared_ptr<runtime::Pixels>>;
    static constexpr int kMostAtOnce = 8;  // photos

    // `msg` is that of ParamsFacebook; without one, the number of photos was wrong. `callback` sends them.
    explicit DialogFBPhotoMessage(int cphoto, const std::string& msg = {},
                                  const runtime::Callback<void()>& callback = nullptr, const Thumbs& thumbs = {});

    // The whole way of photos into the player's album there: the question, the upload, and what came of it.
    static void postPhotos(const Thumbs& photos, const std::vector<std::string>& captions,
                           const std::string& trackingTag);

private:
    struct Words {
        FString title, text;
        Dlbs buttons;
    };
    DialogFBPhotoMessage(const Words& words, const Thumbs& thumbs);
    static Words wordsFor(int cphoto, const std::string& msg, const runtime::Callback<void()>& callback, bool fSeveral);
    static Ref<runtime::Sprite> stackOf(const Thumbs& thumbs);
};

}  // namespace zantalia
