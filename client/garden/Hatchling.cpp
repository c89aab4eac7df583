#include "client/garden/Hatchling.h"

#include <cmath>

#include "client/assets/HelperQload.h"
#include "client/assets/SADLoader.h"
#include "client/condo/CondoInfo.h"
#include "client/condo/HomeMessages.h"
#include "client/core/text/HelperString.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "client/garden/CritterAuraSprite.h"
#include "client/garden/GardenClock.h"
#include "client/ui/ClipHelper.h"
#include "runtime/Chance.h"
#include "runtime/Timer.h"

namespace zantalia {

using namespace runtime;

static constexpr const char* kEggMovies[] = {"astage", "bstage", "cstage", "dstage", "dstage"};
// Nests are twice as large as their drawings; what sits in them is not.
static constexpr double kImageScale = 0.5;
static constexpr double kHatchStep = 600, kLatestStart = 5000;

static std::string inFolder(const std::string& folder, const std::string& file) {
    return HelperString::removeDotsFromPath(URLHelper::urlWithVersion(folder + "/" + file));
}

Hatchling::Hatchling(Ref<FurnitureItem> item)
    : item_(std::move(item)),
      incubationTime_(item_->duration_ * 1000.0),
      state_(int(item_->getState())),
      eggItemID_(item_->a_) {
    if (state_ <= State::kReadyToHatch || state_ == State::kEscaped) state_ = stateByTime();
    HelperQload::loadFile(inFolder(item_->getBaseURL(), "item.xml"), {this, &Hatchling::onDescription});
}

Hatchling::~Hatchling() = default;

std::string Hatchling::folderOfEgg() const { return item_->getBaseURL().substr(0, item_->getBaseURL().rfind('/')); }

std::string Hatchling::getImageURL() const {
    constexpr std::size_t kFolderOfLevel = 10;  // some critters have one for each nest
    const std::vector<std::string> parts = HelperString::split(item_->getBaseURL(), '/');
    const bool fOwn = parts.size() > kFolderOfLevel && parts[kFolderOfLevel].find("level") != std::string::npos;
    return item_->getBaseURL() + (fOwn ? "/item.png" : "/level" + std::to_string(nestLevel_) + ".png");
}

void Hatchling::onDescription(const LoadedFile& file) {
    urlHatchling_ = inFolder(folderOfEgg(), "estage.svg");
    for (const Xml& part : file.xml.children("part")) {
        if (const Xml own = part.child("hatchling")) urlHatchling_ = inFolder(item_->getBaseURL(), own["source"]);
        for (const Xml& aura : part.children("aura")) {
            urlAuras_[aura.integer("level")] = inFolder(item_->getBaseURL(), aura["source"]);
        }
    }
    if (state_ == State::kHatching) hatch(true);
    updateState();
}

// --- how far it is ---

// In the lesson it is just ripe, however long it has waited.
double Hatchling::age() const { return fHurried_ ? incubationTime_ : elapsedSince(item_->timeAdded_); }

int Hatchling::stateByTime() const {
    const double elapsed = age();
    if (std::isnan(elapsed) || elapsed < incubationTime_ / 2) return State::kEgg;
    if (elapsed < incubationTime_) return State::kEggCracked;
    return elapsed < kEggsWait * incubationTime_ ? State::kReadyToHatch : State::kEscaped;
}

void Hatchling::updateState() {
    if (state_ == State::kHatching || state_ == State::kEscaped) return;
    if (state_ == State::kRemoved) return remove();
    const int before = state_;
    if (canSell()) {
        item_->setState(std::uint32_t(state_));
    } else {
        state_ = stateByTime();
    }
    if (state_ != before && image_) loadStage();
    if (state_ == before && canSell() && image_) critter_ ? showCritter() : loadCritter();
    if (state_ != before && state_ == State::kEscaped) dispatchEvent(HatchlingEvent(HatchlingEvent::ESCAPE));
    dispatchEvent(HatchlingEvent(HatchlingEvent::UPDATE));
}

void Hatchling::hurry(bool fOn) {
    if (std::exchange(fHurried_, fOn) != fOn && state_ <= State::kReadyToHatch) updateState();
}

void Hatchling::remove() {
    state_ = State::kRemoved;
    item_->setState(State::kRemoved);
    hatchTimer_ = startTimer_ = nullptr;
    stage_ = critterLoader_ = nullptr;
    if (const Ref<Sprite> image = std::exchange(image_, nullptr)) {
        image->removeChildren();
        image->removeFromParent();
    }
}

void Hatchling::setCanHatch(bool fCan) { canHatch_ = fCan || CondoInfo::isMyCondo(); }

void Hatchling::setEggItem(const FurnitureItem& egg) {
    item_->a_ = eggItemID_ = egg.itemID_;
    item_->b_ = item_->sellPrice_ - egg.buyPriceCoins_;
}

// --- the egg's picture ---

Ref<Sprite> Hatchling::getImage(const Ref<DisplayObject>& temporary) {
    if (image_) return image_;
    image_ = make<Sprite>();
    image_->setName("hatchling" + std::to_string(getRank()));
    image_->setScale(kImageScale);
    if (temporary) {
        temporary->setPosition(temporary->x() / kImageScale, temporary->y() / kImageScale);
        temporary->setScale(temporary->scaleX() / kImageScale);
        image_->addChild(temporary);
    }
    loadStage();
    return image_;
}

void Hatchling::loadStage() {
    const bool fAlone = state_ == State::kHatched2;
    if (!fAlone && state_ >= int(std::size(kEggMovies))) return;
    if (fAlone) return loadCritter();
    stage_ = make<SADLoader>();
    stage_->listen("complete", this, &Hatchling::onStage);
    stage_->load(inFolder(folderOfEgg(), std::string(kEggMovies[state_]) + ".svg"));
}

void Hatchling::onStage() {
    if (!image_ || !stage_) return;
    image_->removeChildren();
    image_->addChild(stage_);
    if (Clip* clip = stageClip()) ClipHelper::stopRecursive(clip, 1);
    if (state_ == State::kHatched) critter_ ? showCritter() : loadCritter();
}

Clip* Hatchling::stageClip() const {
    auto* movie = stage_ ? dynamic_cast<Clip*>(stage_->content()) : nullptr;
    return movie ? dynamic_cast<Clip*>(movie->childAt(0)) : nullptr;
}

// --- the critter ---

Ref<SADLoader> Hatchling::loadImage2(const Listener& onLoaded) const {
    if (urlHatchling_.empty()) return nullptr;
    auto loader = make<SADLoader>();
    loader->addEventListener("complete", onLoaded);
    loader->load(urlHatchling_);
    return loader;
}

void Hatchling::loadCritter() {
    if (critterLoader_) return;
    critterLoader_ = loadImage2({this, &Hatchling::onCritter});
    if (critterLoader_) critterLoader_->listen("ioError", this, [this] { critterLoader_ = nullptr; });  // once more
}

void Hatchling::onCritter() {
    auto* movie = dynamic_cast<Clip*>(critterLoader_->content());
    if (!movie) return;
    critter_ = movie;
    for (const Ref<DisplayObject>& child : movie->children()) {
        if (!as<Clip>(child)) continue;
        critter_ = as<Clip>(child);
        break;
    }
    critter_->setTouchable(false);
    critter_->setScale(1 / kImageScale);
    const DisplayObject* foot = critter_->childByName("regpoint");
    critter_->setPosition(foot ? -foot->x() / kImageScale : 0, foot ? -foot->y() / kImageScale : 0);
    if (canSell()) showCritter();
}

// Each begins after a while of its own, so that they don't move in step.
void Hatchling::showCritter() {
    if (!image_ || critter_->parent() == image_.get()) return;
    image_->addChild(critter_);
    attachAura();
    ClipHelper::stopRecursive(critter_.get(), 1);
    startTimer_ = make<Timer>(Chance::between(10, kLatestStart), 1,
                              Listener(this, [this](Event&) { ClipHelper::playRecursive(critter_.get()); }));
    startTimer_->start();
}

void Hatchling::attachAura() {
    if (urlAuras_.empty()) return;
    if (!aura_) {
        auto own = urlAuras_.find(nestLevel_);
        if (own == urlAuras_.end()) own = urlAuras_.find(0);
        if (own == urlAuras_.end()) return;
        aura_ = make<CritterAuraSprite>(own->second, 1);
    }
    aura_->attachToObject(*critter_, *image_);
}

// --- taps and hatching ---

void Hatchling::onClick(MouseEvent& event) {
    if (!canHatch_ || state_ >= State::kHatched) return;
    Clip* clip = stageClip();
    const bool fRipe = state_ == State::kReadyToHatch;
    if (clip) {
        event.stopPropagation();
        const auto rest = [egg = Weak<Clip>(clip), fRipe] {
            if (egg) egg->gotoAndStop(fRipe ? egg->totalFrames() : 1);
        };
        ClipHelper::play(clip, 1, clip->totalFrames(), 1, {this, rest}, true);
    }
    if (!fRipe) return;
    state_ = State::kHatching;
    dispatchEvent(HatchlingEvent(HatchlingEvent::HATCH));
}

void Hatchling::hatch(bool fSuccess) {
    Output::info(std::string("hatch ") + (fSuccess ? "true" : "false"));
    Clip* clip = stageClip();
    if (!fSuccess) {
        state_ = State::kReadyToHatch;
        if (clip) ClipHelper::stop(clip, 1, true);
        return;
    }
    state_ = State::kHatching;
    item_->setState(State::kHatched);
    loadCritter();
    if (clip && clip->currentFrame() == 1) ClipHelper::play(clip, 1, clip->totalFrames(), 1, {this, [] {}}, true);
    const auto onTimer = [this](Event&) {
        const bool fOnItsWay = urlHatchling_.empty() || critterLoader_;
        if (!critter_ && fOnItsWay) return;
        hatchTimer_ = nullptr;
        state_ = State::kHatched;
        item_->setState(State::kHatched);
        if (image_) loadStage();
    };
    hatchTimer_ = make<Timer>(kHatchStep, 0, Listener(this, onTimer));
    hatchTimer_->start();
}

// --- words ---

std::optional<FString> Hatchling::getToolTipText() {
    const bool fMine = CondoInfo::isMyCondo();
    if (canSell()) {
        if (!fMine) return getName();
        return LS(item_->buyPriceCoins_ > 0 ? "condo.hatch.clicktosell" : "condo.hatch.clicktokeep", getName());
    }
    if (state_ == State::kEscaped) return LS(fMine ? "condo.hatch.escapedclick" : "condo.hatch.escaped", getName());
    const double remaining = incubationTime_ - age();
    if (remaining > 0) {
        return LS("condo.hatch.hatchingin", formatDuration(unsigned(std::ceil(remaining / kMinutes))));
    }
    if (!(remaining > (1 - kEggsWait) * incubationTime_)) return std::nullopt;
    if (state_ < State::kReadyToHatch) updateState();
    return canHatch_ ? LS("condo.hatch.clicktohatch", getName()) : getName();
}

FString Hatchling::formatDuration(unsigned minutes) {
    const unsigned days = minutes / 1440, hours = minutes / 60 - days * 24, rest = days ? 0 : minutes % 60;
    std::string text;
    const auto add = [&](unsigned count, const char* one, const char* several) {
        if (count > 0) text += (count == 1 ? LS(one) : LS(several, int(count))).toString() + " ";
    };
    add(days, "condo.hatch.1day", "condo.hatch.days");
    add(hours, "condo.hatch.1hour", "condo.hatch.hours");
    add(days || hours || rest ? rest : 1, "condo.hatch.1minute", "condo.hatch.minutes");
    text.pop_back();
    return FS(text);
}

}  // namespace zantalia
