#pragma once
#include "client/mail/album/MessageHandlerAlbum.h"
#include "client/mail/album/SpritePhtos.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

// A photo that somebody chose for something, and the title that he gives it there.
class ParamOnPicked : public runtime::Shared {
public:
    explicit ParamOnPicked(Ref<Phto> photo) : phto(std::move(photo)) {}
    const Ref<Phto> phto;
    std::string title;
};

// The photos of somebody's album, to take one of them. A tap chooses it and closes.
class PhotoPicker : public DialogBase2 {
public:
    using Picked = runtime::Callback<void(const Ref<ParamOnPicked>& picked)>;

    PhotoPicker(Picked onPicked, int userid);

private:
    void onAlbum(EventReceivedAlbum& event);
    void hangFrames();

    const Picked picked_;
    const int userid_;
    Ref<MessageHandlerAlbum> handler_;
    Ref<SpritePhtos> photos_;
    Ref<LocaleTextField> empty_;
    Ref<runtime::DisplayObject> frames_;
};

}  // namespace zantalia
