#pragma once
#include "client/mail/album/Phto.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class EventPhotoViewer : public runtime::Event {
public:
    static constexpr char PHOTO_VIEWER[] = "photoviewer";
    explicit EventPhotoViewer(int toSide) : Event(PHOTO_VIEWER), step(toSide) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventPhotoViewer>(step); }
    const int step;  // to the one before or after; 0: it has a new caption
};

// A picture as large as it is, with its caption. The album turns the pages.
class SpritePhotoViewer : public DialogBase2 {
public:
    SpritePhotoViewer(const Ref<Phto>& photo, bool fCanEdit, bool fFirst, bool fLast);
    const Ref<Phto> photo;
    void follow(const Phto::List& album);  // another member of the crew may have written the caption
    // Side by side, under the caption.
    void addBelow(const std::vector<Ref<runtime::DisplayObject>>& row);

private:
    void addArrow(int step);
    void showCaption();
    void editCaption();
    void askToReplace(const runtime::Callback<void()>& replace);

    const bool fCanEdit_;
    Ref<runtime::Sprite> caption_;
};

}  // namespace zantalia
