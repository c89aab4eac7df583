#include "client/garden/Hatchling.h"

#include <cmath>

#include "client/assets/HelperQload.h"
#include "client/assets/SADLoader.h"
#include "client/condo/CondoInfo.h"
#include "client/condo/HomeMessages.h"
#include "client/core/helpers/HelperString.h"
#include "client/core/helpers/URLHelper.h"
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
static constexpr double kMinute = 60000;

static std::string inFolder(const std::string& folder, const std::string& file) {
    return HelperString::removeDotsFromPath(URLHelper::urlWithVersion(folder + "/" + file));
}

Hatchling::Hatchling(Ref<FurnitureItem> item)
    : m_item(std::move(item)),
      m_incubationTime(m_item->m_duration * 1000.0),
      m_state(int(m_item->getState())),
      m_eggItemID(m_item->m_a) {
    if (m_state <= State::kReadyToHatch || m_state == State::kEscaped) m_state = stateByTime();
    HelperQload::loadFile(inFolder(m_item->getBaseURL(), "item.xml"), {this, &Hatchling::onDescription});
}

Hatchling::~Hatchling() = default;

std::string Hatchling::folderOfEgg() const { return m_item->getBaseURL().substr(0, m_item->getBaseURL().rfind('/')); }

std::string Hatchling::getImageURL() const {
    constexpr std::size_t kFolderOfLevel = 10;  // some critters have one for each nest
    const std::vector<std::string> parts = HelperString::split(m_item->getBaseURL(), '/');
    const bool fOwn = parts.size() > kFolderOfLevel && parts[kFolderOfLevel].find("level") != std::string::npos;
    return m_item->getBaseURL() + (fOwn ? "/item.png" : "/level" + std::to_string(m_nestLevel) + ".png");
}

void Hatchling::onDescription(const LoadedFile& file) {
    m_urlHatchling = inFolder(folderOfEgg(), "estage.svg");
    for (const Xml& part : file.xml.children("part")) {
        if (const Xml own = part.child("hatchling")) m_urlHatchling = inFolder(m_item->getBaseURL(), own["source"]);
        for (const Xml& aura : part.children("aura")) {
            m_urlAuras[aura.integer("level")] = inFolder(m_item->getBaseURL(), aura["source"]);
        }
    }
    if (m_state == State::kHatching) hatch(true);
    updateState();
}

// --- how far it is ---

// In the lesson it is just ripe, however long it has waited.
double Hatchling::age() const { return m_fHurried ? m_incubationTime : elapsedSince(m_item->m_timeAdded); }

int Hatchling::stateByTime() const {
    const double elapsed = age();
    if (std::isnan(elapsed) || elapsed < m_incubationTime / 2) return State::kEgg;
    if (elapsed < m_incubationTime) return State::kEggCracked;
    return elapsed < kEggsWait * m_incubationTime ? State::kReadyToHatch : State::kEscaped;
}

void Hatchling::updateState() {
    if (m_state == State::kHatching || m_state == State::kEscaped) return;
    if (m_state == State::kRemoved) return remove();
    const int before = m_state;
    if (canSell()) {
        m_item->setState(std::uint32_t(m_state));
    } else {
        m_state = stateByTime();
    }
    if (m_state != before && m_image) loadStage();
    if (m_state == before && canSell() && m_image) m_critter ? showCritter() : loadCritter();
    if (m_state != before && m_state == State::kEscaped) dispatchEvent(HatchlingEvent(HatchlingEvent::ESCAPE));
    dispatchEvent(HatchlingEvent(HatchlingEvent::UPDATE));
}

void Hatchling::hurry(bool fOn) {
    if (std::exchange(m_fHurried, fOn) != fOn && m_state <= State::kReadyToHatch) updateState();
}

void Hatchling::remove() {
    m_state = State::kRemoved;
    m_item->setState(State::kRemoved);
    m_hatchTimer = m_startTimer = nullptr;
    m_stage = m_critterLoader = nullptr;
    if (const Ref<Sprite> image = std::exchange(m_image, nullptr)) {
        image->removeChildren();
        image->removeFromParent();
    }
}

void Hatchling::setCanHatch(bool fCan) { m_canHatch = fCan || CondoInfo::isMyCondo(); }

void Hatchling::setEggItem(const FurnitureItem& egg) {
    m_item->m_a = m_eggItemID = egg.m_itemID;
    m_item->m_b = m_item->m_sellPrice - egg.m_buyPriceCoins;
}

// --- the egg's picture ---

Ref<Sprite> Hatchling::getImage(const Ref<DisplayObject>& temporary) {
    if (m_image) return m_image;
    m_image = make<Sprite>();
    m_image->setName("hatchling" + std::to_string(getRank()));
    m_image->setScale(kImageScale);
    if (temporary) {
        temporary->setPosition(temporary->x() / kImageScale, temporary->y() / kImageScale);
        temporary->setScale(temporary->scaleX() / kImageScale);
        m_image->addChild(temporary);
    }
    loadStage();
    return m_image;
}

void Hatchling::loadStage() {
    const bool fAlone = m_state == State::kHatched2;
    if (!fAlone && m_state >= int(std::size(kEggMovies))) return;
    if (fAlone) return loadCritter();
    m_stage = make<SADLoader>();
    m_stage->listen("complete", this, &Hatchling::onStage);
    m_stage->load(inFolder(folderOfEgg(), std::string(kEggMovies[m_state]) + ".svg"));
}

void Hatchling::onStage() {
    if (!m_image || !m_stage) return;
    m_image->removeChildren();
    m_image->addChild(m_stage);
    if (Clip* clip = stageClip()) ClipHelper::stopRecursive(clip, 1);
    if (m_state == State::kHatched) m_critter ? showCritter() : loadCritter();
}

Clip* Hatchling::stageClip() const {
    auto* movie = m_stage ? dynamic_cast<Clip*>(m_stage->content()) : nullptr;
    return movie ? dynamic_cast<Clip*>(movie->childAt(0)) : nullptr;
}

// --- the critter ---

Ref<SADLoader> Hatchling::loadImage2(const Listener& onLoaded) const {
    if (m_urlHatchling.empty()) return nullptr;
    auto loader = make<SADLoader>();
    loader->addEventListener("complete", onLoaded);
    loader->load(m_urlHatchling);
    return loader;
}

void Hatchling::loadCritter() {
    if (m_critterLoader) return;
    m_critterLoader = loadImage2({this, &Hatchling::onCritter});
    if (m_critterLoader) m_critterLoader->listen("ioError", this, [this] { m_critterLoader = nullptr; });  // once more
}

void Hatchling::onCritter() {
    auto* movie = dynamic_cast<Clip*>(m_critterLoader->content());
    if (!movie) return;
    m_critter = movie;
    for (const Ref<DisplayObject>& child : movie->children()) {
        if (!as<Clip>(child)) continue;
        m_critter = as<Clip>(child);
        break;
    }
    m_critter->setTouchable(false);
    m_critter->setScale(1 / kImageScale);
    const DisplayObject* foot = m_critter->childByName("regpoint");
    m_critter->setPosition(foot ? -foot->x() / kImageScale : 0, foot ? -foot->y() / kImageScale : 0);
    if (canSell()) showCritter();
}

// Each begins after a while of its own, so that they don't move in step.
void Hatchling::showCritter() {
    if (!m_image || m_critter->parent() == m_image.get()) return;
    m_image->addChild(m_critter);
    attachAura();
    ClipHelper::stopRecursive(m_critter.get(), 1);
    m_startTimer = make<Timer>(Chance::between(10, kLatestStart), 1,
                               Listener(this, [this](Event&) { ClipHelper::playRecursive(m_critter.get()); }));
    m_startTimer->start();
}

void Hatchling::attachAura() {
    if (m_urlAuras.empty()) return;
    if (!m_aura) {
        auto own = m_urlAuras.find(m_nestLevel);
        if (own == m_urlAuras.end()) own = m_urlAuras.find(0);
        if (own == m_urlAuras.end()) return;
        m_aura = make<CritterAuraSprite>(own->second, 1);
    }
    m_aura->attachToObject(*m_critter, *m_image);
}

// --- taps and hatching ---

void Hatchling::onClick(MouseEvent& event) {
    if (!m_canHatch || m_state >= State::kHatched) return;
    Clip* clip = stageClip();
    const bool fRipe = m_state == State::kReadyToHatch;
    if (clip) {
        event.stopPropagation();
        const auto rest = [egg = Weak<Clip>(clip), fRipe] {
            if (egg) egg->gotoAndStop(fRipe ? egg->totalFrames() : 1);
        };
        ClipHelper::play(clip, 1, clip->totalFrames(), 1, {this, rest}, true);
    }
    if (!fRipe) return;
    m_state = State::kHatching;
    dispatchEvent(HatchlingEvent(HatchlingEvent::HATCH));
}

void Hatchling::hatch(bool fSuccess) {
    Output::info(std::string("hatch ") + (fSuccess ? "true" : "false"));
    Clip* clip = stageClip();
    if (!fSuccess) {
        m_state = State::kReadyToHatch;
        if (clip) ClipHelper::stop(clip, 1, true);
        return;
    }
    m_state = State::kHatching;
    m_item->setState(State::kHatched);
    loadCritter();
    if (clip && clip->currentFrame() == 1) ClipHelper::play(clip, 1, clip->totalFrames(), 1, {this, [] {}}, true);
    const auto onTimer = [this](Event&) {
        const bool fOnItsWay = m_urlHatchling.empty() || m_critterLoader;
        if (!m_critter && fOnItsWay) return;
        m_hatchTimer = nullptr;
        m_state = State::kHatched;
        m_item->setState(State::kHatched);
        if (m_image) loadStage();
    };
    m_hatchTimer = make<Timer>(kHatchStep, 0, Listener(this, onTimer));
    m_hatchTimer->start();
}

// --- words ---

std::optional<FString> Hatchling::getToolTipText() {
    const bool fMine = CondoInfo::isMyCondo();
    if (canSell()) {
        if (!fMine) return getName();
        return LS(m_item->m_buyPriceCoins > 0 ? "condo.hatch.clicktosell" : "condo.hatch.clicktokeep", getName());
    }
    if (m_state == State::kEscaped) return LS(fMine ? "condo.hatch.escapedclick" : "condo.hatch.escaped", getName());
    const double remaining = m_incubationTime - age();
    if (remaining > 0) {
        return LS("condo.hatch.hatchingin", formatDuration(unsigned(std::ceil(remaining / kMinute))));
    }
    if (!(remaining > (1 - kEggsWait) * m_incubationTime)) return std::nullopt;
    if (m_state < State::kReadyToHatch) updateState();
    return m_canHatch ? LS("condo.hatch.clicktohatch", getName()) : getName();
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
