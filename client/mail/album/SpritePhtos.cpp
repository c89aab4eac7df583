#include "client/mail/album/SpritePhtos.h"

#include "client/assets/ArtLibrary.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"

namespace zantalia {

using namespace runtime;

static constexpr int kCheckSize = 24, kCheckTouch = 44;
static constexpr std::uint32_t kPrintPaper = Colors::Paper, kChosenFrame = Colors::Gold;

Ref<DisplayObject> SpritePhtos::pictureOf(const Phto& photo, int width, int height) {
    if (photo.isStored()) return make<SpriteLoader>(width, height, photo.urlImage);
    auto holder = make<Sprite>();
    auto picture = holder->addChild(make<Bitmap>(photo.dobOriginal->pixels()));
    SpriteHelper::scaleToFit(*picture, width, height, true);
    picture->setPosition((width - picture->width()) / 2, (height - picture->height()) / 2);
    return holder;
}

// A print with a white border.
class SpritePhtos::Tile : public Sprite {
public:
    Tile(SpritePhtos& grid, const Ref<Phto>& photo) : grid_(grid), photo_(photo), frame_(addChild(make<Sprite>())) {
        auto picture = addChild(pictureOf(*photo, kTileWidth - 10, kTileHeight - 10));
        picture->setPosition(5, 5);
        picture->setTouchable(false);
        setButtonMode(true);
        listen("click", this, [this] { grid_.dispatchEvent(EventPhtoClick(photo_)); });
        check_ = make<Sprite>();
        if (grid.marks_ == kMarks) addChild(check_);
        check_->setName("choosePhoto");
        check_->setPosition(kTileWidth - kCheckTouch, 0);
        DrawUtils::fillRect(check_->graphics(), 0, 0, kCheckTouch, kCheckTouch, 0, 0);
        check_->listen("click", this, [this](Event& event) {
            event.stopPropagation();
            photo_->fSelected = !photo_->fSelected;
            grid_.dispatchEvent(Event(PHTO_CHECK));
        });
        grid.listen(PHTO_CHECK, this, &Tile::update);
        update();
    }

private:
    void update() {
        frame_->graphics().clear();
        DrawUtils::fillRoundRect(
            frame_->graphics(), 0, 0, kTileWidth, kTileHeight, photo_->fSelected ? kChosenFrame : kPrintPaper, 6);
        check_->removeChildren();
        auto mark = check_->addChild(
            ArtLibrary::create(photo_->fSelected ? "CheckBoxChecked_default" : "CheckBoxUnchecked_default"));
        SpriteHelper::scaleToFit(*mark, kCheckSize, kCheckSize, true);
        mark->setPosition(kCheckTouch - kCheckSize - 8, 8);
    }

    SpritePhtos& grid_;
    Ref<Phto> photo_;
    Ref<Sprite> frame_, check_;
};

SpritePhtos::SpritePhtos(int width, int height, Marks marks)
    : list_(addChild(make<SpriteListboxLazy>(
          width, height,
          SpriteListboxLazy::Options{.crocoGrid = std::max(1, (width - 24) / (kTileWidth + kGap)),
                                     .cimageToStore = 0,  // each holds the whole picture
                                     .fSupportSelection = false,
                                     .alphaBackground = 0}))),
      marks_(marks) {
    list_->setFAutoShowScrollbar(true);
}

// What comes anew keeps its marks.
bool SpritePhtos::showPhotos(const Phto::List& photos, int type) {
    const Phto::List marked = rgphtoSelected(true);
    Phto::List now;
    for (const Ref<Phto>& photo : photos) {
        if (type != Phto::kAll && photo->type != type) continue;
        if (photo->isStored() && std::ranges::count(marked, photo->photoid, &Phto::photoid)) photo->fSelected = true;
        now.push_back(photo);
    }
    const auto same = [](const Ref<Phto>& one, const Ref<Phto>& other) {
        return one->isStored() && one->photoid == other->photoid && one->description == other->description;
    };
    if (std::ranges::equal(now, shown_, same)) return false;
    shown_ = std::move(now);
    build();
    return true;
}

void SpritePhtos::build() {
    SpriteListboxLazy::Cells cells;
    for (const Ref<Phto>& photo : shown_) {
        cells.push_back(make<LazyimgDob>(photo, kTileWidth + kGap, kTileHeight + kGap, [this, photo](LazyimgDob&) {
            auto cell = make<Sprite>();
            cell->addChild(make<Tile>(*this, photo))->setPosition(kGap, kGap);
            return cell;
        }));
        if (photo->isStored()) cells.back()->id = photo->photoid.toString();
    }
    list_->showAnew(cells);
}

Phto::List SpritePhtos::rgphtoSelected(bool fSelected) const {
    Phto::List found;
    for (const Ref<Phto>& photo : shown_) {
        if (photo->fSelected == fSelected) found.push_back(photo);
    }
    return found;
}

void SpritePhtos::selectAll(bool fSelect) {
    for (const Ref<Phto>& photo : shown_) photo->fSelected = fSelect;
    dispatchEvent(Event(PHTO_CHECK));
}

}  // namespace zantalia
