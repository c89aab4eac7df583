/*
 * Takes photos through their posting to the social network and shows how it stands. postPhotos
 * makes a Posting, asks for permission and then starts the upload; each step reports to
 * Posting::onStep, which either hands over the pictures or replaces the dialog with one for the
 * new state. The dialog picks its title, text and buttons from the message and shows the
 * thumbnails as a fanned stack.
 */
#include "client/mail/album/DialogFBPhotoMessage.h"

#include "client/shell/social/GraphAlbum.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "runtime/Bitmap.h"

namespace zantalia {

using namespace runtime;

static constexpr int kWidth = 412;

// The base class needs title and buttons at construction, so the words are worked out first and
// passed to the private constructor. Whether they are plural depends on the thumbnails, not on
// cphoto.
DialogFBPhotoMessage::DialogFBPhotoMessage(int cphoto, const std::string& msg, const Callback<void()>& callback,
                                           const Thumbs& thumbs)
    : DialogFBPhotoMessage(wordsFor(cphoto, msg, callback, thumbs.size() > 1), thumbs) {}

DialogFBPhotoMessage::Words DialogFBPhotoMessage::wordsFor(
    int cphoto, const std::string& msg, const Callback<void()>& callback, bool fSeveral) {
    const auto cancel = createDlbNegative(LS("profile.button.cancel"));
    // Only this state uses the callback, so the others can do without one.
    if (msg == ZTFacebook::UPLOAD_PENDING) {
        const auto upload = make<Dlb>(LS("profile.album.path_upload"));
        upload->listen(EventDlbClick::DLB_CLICK, upload, [callback] { callback(); });
        return {LS(fSeveral ? "profile.album.fbuploads" : "profile.album.fbupload"),
                LS(fSeveral ? "profile.album.fbclickuploads" : "profile.album.fbclickupload"),
                {upload, cancel}};
    }
    if (msg == ZTFacebook::UPLOAD_COMPLETE) {
        return {LS("profile.album.fbuploadcomplete"),
                LS("profile.album.fbyourphotos", ZTFacebook::ALBUM_NAME()),
                {make<Dlb>(LS("profile.album.fbok"))}};
    }
    // Any other message counts as a failure; its own text is not shown.
    if (!msg.empty()) return {LS("profil.album.fberrorupload"), LS("profile.album.fbtherewasaproblem"), {cancel}};
    // With a limit of 8, a cphoto of 9 asks for 8 or fewer, while 0 asks for at least 1.
    return {LS("profile.album.fberroruploadfb", kMostAtOnce),
            LS(cphoto > kMostAtOnce ? "profile.album.fb8orfewer" : "profile.album.fbatleast1", kMostAtOnce),
            {cancel}};
}

DialogFBPhotoMessage::DialogFBPhotoMessage(const Words& words, const Thumbs& thumbs)
    : DialogBase2(kWidth, 0, words.buttons, words.title) {
    constexpr int kTextWidth = 380, kTextOnly = 80;
    constexpr double kAbove = 10, kBetween = 24, kBelow = 8;
    const int count = int(thumbs.size());
    const auto text = TextHelper::buildWrappedText(Styles::textformatDialogText, words.text, kTextWidth);
    const auto stack = count ? stackOf(thumbs) : nullptr;
    const double top = kAbove + text->height() + kBetween + 2.5 * count;
    const Rect bounds = stack ? stack->bounds(stack->parent()) : Rect();
    // The larger of two heights wins. With 3 prints the least is 80 + 50 + 39 = 169; a text 40
    // high puts top at 81.5, and a stack 100 high then needs 189.
    resize(kWidth, stack ? std::max(kTextOnly + 50 + 13 * count, int(top + bounds.height + kBelow)) : kTextOnly, true);
    addChild(text)->setPosition(stack ? xLeft() + 4 : xLeft(), yTop() + kAbove);
    if (!stack) return;
    // The box of a tilted stack need not begin at its origin, so its offset is taken out on both
    // axes.
    addChild(stack)->setPosition(xCenter() - (bounds.x + bounds.width / 2), yTop() + top - bounds.y);
}

// Prints with a white border, fanned out; the first lies on top.
Ref<Sprite> DialogFBPhotoMessage::stackOf(const Thumbs& thumbs) {
    constexpr double kScale = 0.2, kTurn = 5;
    auto stack = make<Sprite>();
    for (std::size_t i = 0; i < thumbs.size(); ++i) {
        auto print = make<Sprite>();
        // The paper is 2 pixels larger than the scaled picture, which sits at 1, 1: a photo of 400
        // by 300 becomes 80 by 60 on 82 by 62.
        DrawUtils::fillRect(print->graphics(), 0, 0, int(thumbs[i]->width() * kScale) + 2,
                            int(thumbs[i]->height() * kScale) + 2, Colors::White);
        auto picture = print->addChild(make<Bitmap>(thumbs[i]));
        picture->setScale(kScale);
        picture->setPosition(1, 1);
        print->setPosition(8. * double(i), 4. * double(i));
        print->setRotation(kTurn * double(i));
        print->setFilters({Filter::dropShadow(0, 45, 0x333333, 1, 3, 3, 1, 15)});
        stack->addChildAt(print, 0);
    }
    // Turns the whole fan back by half: three prints at 0, 5 and 10 end up at -7.5, -2.5 and 2.5.
    if (thumbs.size() > 1) stack->setRotation(-kTurn * double(thumbs.size()) / 2);
    return stack;
}

namespace {

class Posting : public Shared {
public:
    Posting(GraphAlbum::Pictures photos, std::vector<std::string> captions)
        : photos_(std::move(photos)), captions_(std::move(captions)) {}

    void onStep(const ParamsFacebook& step) {
        // Here an empty message asks for the pictures, unlike in the dialog, where it stands for a
        // wrong number. prepareForUpload gets onStep again, so its report lands here too.
        if (step.msg.empty()) {
            step.graphAlbum->prepareForUpload({this, &Posting::onStep}, photos_, photos_, captions_);
            return;
        }
        if (dialog_) dialog_->close();
        const auto upload = [album = step.graphAlbum] { album->uploadPhotos(); };
        // The count of -1 goes unread, since the message is not empty at this point.
        dialog_ = make<DialogFBPhotoMessage>(-1, step.msg, Callback<void()>(this, upload), step.thumbs);
        dialog_->showModal();
    }

private:
    const GraphAlbum::Pictures photos_;
    const std::vector<std::string> captions_;
    Ref<DialogFBPhotoMessage> dialog_;
};

}  // namespace

void DialogFBPhotoMessage::postPhotos(const Thumbs& photos, const std::vector<std::string>& captions,
                                      const std::string& trackingTag) {
    // Static, so that the posting outlives this call while its steps report back; a further call
    // puts its own in place.
    static Ref<Posting> current;  // one at a time
    current = make<Posting>(photos, captions);
    const auto begin = [trackingTag] {
        ZTFacebook::getInstance().uploadImage({current, &Posting::onStep}, trackingTag);
    };
    ZTFacebook::getInstance().ensurePermission({"user_photos", "publish_actions"}, {current, begin});
}

}  // namespace zantalia
