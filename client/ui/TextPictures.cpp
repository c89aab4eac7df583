#include "client/ui/TextPictures.h"

#include <algorithm>
#include <vector>

#include "client/assets/ArtLibrary.h"
#include "client/assets/ImageLoadHelper.h"
#include "client/chat/Emoticons.h"
#include "runtime/TextField.h"

namespace zantalia {

using namespace runtime;

namespace {

// One picture on its way into a text. It lives for as long as that takes.
class TextPictureLoad : public Shared {
public:
    static void start(const std::string& address, TextField::PictureDone done) {
        auto load = make<TextPictureLoad>(address, std::move(done));
        running().push_back(load);
        load->loader_->load();
    }
    TextPictureLoad(const std::string& address, TextField::PictureDone done)
        : done_(std::move(done)),
          loader_(make<ImageLoadHelper>(std::vector{address}, nullptr,
                                        ImageLoadHelper::Complete(this, &TextPictureLoad::finish))) {}

private:
    static std::vector<Ref<TextPictureLoad>>& running() {
        static std::vector<Ref<TextPictureLoad>> loads;
        return loads;
    }
    void finish() {
        done_(loader_->getContent(0));
        std::erase(running(), Ref<TextPictureLoad>(this));
    }

    TextField::PictureDone done_;
    Ref<ImageLoadHelper> loader_;
};

void findTextPicture(const std::string& address, TextField::PictureDone done) {
    if (Ref<DisplayObject> emoticon = Emoticons::create(address)) return done(emoticon);
    if (ArtLibrary::has(address)) return done(ArtLibrary::create(address));
    TextPictureLoad::start(address, std::move(done));
}

}  // namespace

void TextPictures::install() {
    static const bool fInstalled = [] {
        TextField::setPictureSource(findTextPicture);
        return true;
    }();
    (void)fInstalled;
}

}  // namespace zantalia
