#pragma once
#include "client/mail/album/Phto.h"
#include "client/ui/SpriteListboxLazy.h"

namespace zantalia {

class EventPhtoClick : public runtime::Event {
public:
    static constexpr char PHTO_CLICK[] = "phto_click";
    explicit EventPhtoClick(Ref<Phto> photo) : Event(PHTO_CLICK), phto(std::move(photo)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventPhtoClick>(phto); }
    const Ref<Phto> phto;
};

// Pictures side by side, each with a mark to choose it unless they are plain. Raises "phto_click", and "phto_check"
// when marks change.
class SpritePhtos : public runtime::Sprite {
public:
    static constexpr char PHTO_CHECK[] = "phto_check";
    static constexpr int kTileWidth = 150, kTileHeight = 112, kGap = 14;

    enum Marks { kMarks, kPlain };
    SpritePhtos(int width, int height, Marks marks = kMarks);
    // Whether there is something new.
    bool showPhotos(const Phto::List& photos, int type = Phto::kAll);
    const Phto::List& rgphto() const { return shown_; }
    Phto::List rgphtoSelected(bool fSelected = true) const;
    void selectAll(bool fSelect);
    bool fEmpty() const { return shown_.empty(); }
    int dyHeight() const { return list_->getDyHeightOuter(); }
    int duContent() const { return list_->duContent(); }

    // The picture in its own frame of that size.
    static Ref<runtime::DisplayObject> pictureOf(const Phto& photo, int width, int height);

private:
    class Tile;
    void build();

    Phto::List shown_;
    Ref<SpriteListboxLazy> list_;
    const Marks marks_;
};

}  // namespace zantalia
