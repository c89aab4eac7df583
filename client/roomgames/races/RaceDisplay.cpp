#include "client/roomgames/races/RaceDisplay.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/assets/SADLoader.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/roomgames/races/ThrowParticle.h"
#include "client/ui/Colors.h"
#include "client/ui/FilterHelper.h"
#include "client/ui/TextHelper.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldClientInterface.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"
#include "runtime/Meant.h"

namespace zantalia {

using runtime::Clock;
using runtime::Filter;
using runtime::make;
using runtime::Point;
using runtime::Rect;
using runtime::Sprite;

static constexpr Point kIceCorners[] = {{-310, 301}, {-316, 353}, {-322, 404}, {-327, 456}, {-331, 512}, {-335, 567}};
static constexpr double kIceScales[] = {0.88, 0.91, 0.94, 0.97, 1, 1.03};

// --- flags ---

RaceFlag::RaceFlag(const Item& item, std::uint32_t color) {
    picture_ = addChild(make<Sprite>());
    const auto loader = picture_->addChild(make<SADLoader>());
    loader->load(item.getInventoryImageURL());
    name_ = TextHelper::addDialogText(
        *this, FS(""), 12, 28, {.font = Klocalefont::NORMAL, .size = TextHelper::legible(13), .color = color});
    FilterHelper::setFiltersFor(name_, {Filter::dropShadow(1, 45, 0, 1, 4, 4, 3)});
    setTouchable(false);
}

void RaceFlag::setName(const std::string& name) { name_->setText(name); }

void RaceDisplay::setFlag(const Item& item) {
    constexpr double kLeans = 10;
    removeFlags();
    for (int i = 0; i < RaceMessages::kLanes; ++i) {
        lane(i).flag = make<RaceFlag>(item, Colors::White);
        lane(i).flag->setPosition(175 - 5 * i, 272 + 52 * i);
        lane(i).flag->turn(kLeans);
    }
}

void RaceDisplay::addFlag(int number, const std::string& name) {
    if (!lane(number).flag) return;
    if (!name.empty()) lane(number).flag->setName(name);  // its owner may have left
    lane(number).sprite->addChild(lane(number).flag);
}

void RaceDisplay::removeFlags() {
    for (const Lane& lane : lanes_) {
        if (!lane.flag) continue;
        lane.flag->removeFromParent();
        lane.flag->setName("");
    }
}

// --- lanes ---

RaceDisplay::RaceDisplay(Ref<WorldClientInterface> world) : world_(std::move(world)) {
    spinner_ = addChild(ArtLibrary::create<runtime::Clip>("Race_Spinner"));
    spinner_->setPosition(-119, 175);
    spinner_->setTouchable(false);
    spinner_->gotoAndStop(1);
    for (int i = 0; i < RaceMessages::kLanes; ++i) {
        Lane& lane = this->lane(i);
        lane.sprite = addChild(make<Sprite>());
        lane.sprite->setName("lane" + std::to_string(i));
        lane.name = make<LocaleTextField>();
        lane.name->setDefaultTextFormat(
            {.font = Klocalefont::NORMAL, .size = TextHelper::legible(16), .color = 0x4E2D24});
        lane.name->resize(kIceCorners[i].x + 190 - 10 * i, kIceCorners[i].y + 15, 300, 24);
        FilterHelper::setFiltersFor(lane.name, {Filter::dropShadow(1, 225, 0x33211F, 1, 2, 2, 2)});
        lane.place = make<LocaleTextField>();
        lane.place->setDefaultTextFormat(
            {.font = Klocalefont::BOLD, .size = 20, .color = Colors::White, .align = runtime::TextAlign::Center});
        lane.place->resize(getEnd(i).x - 26, getEnd(i).y - 13, 20, 30);
        FilterHelper::setFiltersFor(lane.place, {Filter::dropShadow(1, 45, 0, 1, 4, 4, 3)});  // it may stand on ice
        lane.name->setTouchable(false);
        setMeant(*lane.name, runtime::Meant::Outside);  // between the ropes
        lane.place->setTouchable(false);
        setMeant(*lane.place, runtime::Meant::Cut);  // other crabs pass before it
    }
}

RaceDisplay::~RaceDisplay() { EnterFrameHelper::removeListener({this, &RaceDisplay::meltIce}, false); }

// Ropes and posts of the room's picture, to stand before the crabs.
void RaceDisplay::makeOverlays() {
    for (int i = 0; i < RaceMessages::kLanes; ++i) {
        const auto overlay = make<RoomObject>();
        overlay->add(ArtLibrary::create("Lane_Mask_" + std::to_string(i + 1)));
        overlay->setPosition(-495, i < 5 ? 300 : 558);
        overlay->setTouchable(false);
        overlay->setVisible(false);
        lane(i).overlay = overlay;
    }
    cutOverlay(0);
}

// One in each turn of the loop, since all together would hold it up.
void RaceDisplay::cutOverlay(int number) {
    const RoomObject* back = world_->getItemInRoom("back");
    if (!back) return;
    lane(number).overlay->makeOverlayFromMask(*back);
    lane(number).overlay->setVisible(true);
    if (++number == RaceMessages::kLanes) return;
    runtime::Loop::get().post([self = runtime::Weak<RaceDisplay>(this), number] {
        if (Ref<RaceDisplay> display = self.lock()) display->cutOverlay(number);
    });
}

void RaceDisplay::addRacer(const Ref<Racer>& racer) {
    if (!lanes_[0].overlay) makeOverlays();
    Lane& lane = this->lane(racer->lane());
    const Point start = getStart(racer->lane());
    racer->setPosition(start.x, start.y);
    lane.sprite->addChild(lane.name);
    lane.sprite->addChild(lane.place);
    lane.sprite->addChild(racer);
    lane.sprite->addChild(lane.overlay);
    if (lane.flag && lane.flag->parent()) lane.sprite->addChild(lane.flag);
}

void RaceDisplay::removeRacerAt(int number) {
    const std::string name = "racer" + std::to_string(number);
    while (runtime::DisplayObject* racer = lane(number).sprite->childByName(name)) racer->removeFromParent();
}

void RaceDisplay::setRacerName(const Racer& racer) {
    constexpr double kBetweenPosts = 118;
    LocaleTextField& name = *lane(racer.lane()).name;
    name.setText(racer.item() ? racer.item()->getName() : "");
    name.setScale(std::min(1.0, kBetweenPosts / std::max(1.0, name.textWidth())));
    lane(racer.lane()).place->setText("");
}

void RaceDisplay::setRacerProgress(Racer& racer, double pct) {
    const double from = getStart(racer.lane()).x, to = getEnd(racer.lane()).x;
    racer.setX(from + pct * (to - from));
    if (pct == 1) lane(racer.lane()).place->setText(std::to_string(racer.place()));
}

int RaceDisplay::getFlagSlot(Point point) {
    constexpr double kSize = 50;
    for (int i = 0; i < RaceMessages::kLanes; ++i) {
        const double left = 140 - 5 * i, top = 250 + 52 * i;
        if (point.x >= left && point.x < left + kSize && point.y >= top && point.y < top + kSize) return i;
    }
    return -1;
}

// The one in front, of several.
int RaceDisplay::getRacerAtPoint(Point stage) const {
    for (int i = RaceMessages::kLanes - 1; i >= 0; --i) {
        const auto* racer = lanes_[std::size_t(i)].sprite->childByName("racer" + std::to_string(i));
        if (racer && racer->visible() && racer->localBounds().contains(SpriteStage2d::mapCoordToLocal(racer, stage)))
            return i;
    }
    return -1;
}

// A crab reaches into the lane behind it: whoever aims at it means its own lane.
int RaceDisplay::getSlotAtPoint(Point stage) const {
    constexpr double kAbove = 5, kBelow = 50;  // from rope to rope
    if (const int racer = getRacerAtPoint(stage); racer >= 0) return racer;
    const Point point = SpriteStage2d::mapCoordToLocal(this, stage);
    for (int i = 0; i < RaceMessages::kLanes; ++i) {
        const Point start = getStart(i), end = getEnd(i);
        if (point.x > end.x && point.x < start.x + 80 && point.y > end.y - kAbove && point.y < end.y + kBelow) return i;
    }
    return -1;
}

// --- ice ---

void RaceDisplay::addIceToLane(int number, double milliseconds) {
    constexpr double kFirstAlpha = 0.9;
    Lane& lane = this->lane(number);
    if (lane.ice) {
        lane.iceEnds += milliseconds;
        return;
    }
    lane.iceEnds = Clock::now() + milliseconds;
    lane.ice = ArtLibrary::create("Iced_Lane");
    const Point corner = kIceCorners[number];
    const double scale = kIceScales[number];
    lane.ice->setName("ice" + std::to_string(number));
    lane.ice->setPosition(corner.x + lane.ice->width() * (1 - scale), corner.y);
    lane.ice->setScaleX(scale);
    lane.ice->setAlpha(kFirstAlpha);
    const runtime::DisplayObject* racer = lane.sprite->childByName("racer" + std::to_string(number));
    lane.sprite->addChildAt(lane.ice, std::max(0, racer ? lane.sprite->childIndex(racer) : 0));
    EnterFrameHelper::addListener({this, &RaceDisplay::meltIce}, false);
}

void RaceDisplay::meltIce() {
    constexpr double kMelting = 300;
    bool fLeft = false;
    for (Lane& lane : lanes_) {
        if (!lane.ice) continue;
        const double alpha = std::clamp((lane.iceEnds - Clock::now()) / kMelting, 0.0, 1.0);
        lane.ice->setAlpha(alpha);
        if (alpha == 0) std::exchange(lane.ice, nullptr)->removeFromParent();
        fLeft |= bool(lane.ice);
    }
    if (!fLeft) EnterFrameHelper::removeListener({this, &RaceDisplay::meltIce}, false);
}

// --- the board and its prizes ---

void RaceDisplay::setBackground(int frame, const runtime::Callback<void()>& onDone) {
    spins_.push_back({frame, onDone});
    if (spins_.size() > 1) return;
    spinner_->listen("enterFrame", this, &RaceDisplay::onSpin);
    spin();
}

void RaceDisplay::spin() {
    constexpr int kQuarterTurn = 3;
    hiddenAt_ = (spinner_->currentFrame() + kQuarterTurn - 1) % spinner_->totalFrames() + 1;
    spinner_->play();
}

void RaceDisplay::onSpin() {
    constexpr int kQuarterTurn = 4;
    const int frame = spinner_->currentFrame(), end = spins_.front().frame;
    if (frame == hiddenAt_ && end) {
        hiddenAt_ = 0;
        spinner_->setVisible(true);
        const int from = end - kQuarterTurn;
        return spinner_->gotoAndPlay(from > 0 ? from : from + spinner_->totalFrames());
    }
    if (frame != (end ? end : hiddenAt_)) return;
    if (!end) spinner_->setVisible(false);
    spinner_->stop();
    const runtime::Callback<void()> onDone = spins_.front().onDone;
    spins_.pop_front();
    if (spins_.empty()) {
        spinner_->removeEventListener("enterFrame", {this, &RaceDisplay::onSpin});
    } else {
        spin();
    }
    if (onDone) onDone();
}

void RaceDisplay::showPrizes(const std::vector<Ref<RacePrize>>& prizes) {
    constexpr double kWidth = 150, kPicture = 70;
    removePrizes();
    for (const Ref<RacePrize>& prize : prizes) {
        if (!prize->fits(RacePrize::myBody())) continue;
        if (prize->position() > 2) break;
        const auto box = addChild(make<Sprite>());
        box->setName("prize" + std::to_string(prize->position() - 1));
        box->setPosition(prize->position() == 1 ? -295 : -95, 102);
        box->setTouchable(false);
        FilterHelper::setFiltersFor(box, {Filter::dropShadow(1, 45, 0, 0.7, 6, 6, 2)});
        const auto picture = box->addChild(prize->getImage(kPicture));
        picture->setPosition((kWidth - kPicture) / 2, 22);
        const std::string words = prize->item() ? prize->item()->getName() : StringUtils::formatInteger(prize->count());
        const auto label = box->addChild(TextHelper::buildCenteredLabel(
            {.font = Klocalefont::NORMAL, .size = TextHelper::legible(14), .color = Colors::White}, FS(words), kWidth));
        label->setPosition(0, 108);
    }
}

void RaceDisplay::removePrizes() {
    for (int i = numChildren() - 1; i >= 0; --i) {
        if (childAt(i)->name().starts_with("prize")) removeChildAt(i);
    }
}

// --- confetti ---

namespace {

// Lives as long as a snippet is in the air.
class Confetti : public Sprite {
public:
    Confetti() {
        constexpr int kSnippets = 100;
        constexpr double kLongest = 5000;
        setTouchable(false);
        for (int i = 0; i < kSnippets; ++i) {
            snippets_.push_back(make<ConfettiParticle>());
            snippets_.back()->init({}, kLongest);
            addChild(snippets_.back()->picture());
        }
        listen("enterFrame", this, [this] {
            for (const auto& snippet : snippets_) snippet->update(Clock::now());
            if (numChildren() == 0) removeFromParent();
        });
    }

private:
    std::vector<Ref<ConfettiParticle>> snippets_;
};

}  // namespace

void RaceDisplay::playConfettiAnimation(const Racer& racer) {
    const Point finish = getEnd(racer.lane());
    addChild(make<Confetti>())->setPosition(finish.x - 20, finish.y);
}

}  // namespace zantalia
