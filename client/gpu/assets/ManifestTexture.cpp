/*
 * Keeps the lists that say which textures there are, where their files lie and how large they are.
 * After init, load fetches a list once; onFile turns it into entries, then has the animations'
 * data and the atlases fetched side by side. Both report through checkLoaded, and when both are
 * done the waiting callbacks run. Lookups go through getManifest, which searches the loaded lists
 * from the front, so the order of the lists decides when two have the same name. A list that is
 * loading holds itself through self_.
 */
#include "client/gpu/assets/ManifestTexture.h"

#include <stdexcept>

#include "client/core/helpers/Assert.h"
#include "client/core/text/Utf.h"
#include "client/gpu/assets/Atlas.h"
#include "client/gpu/assets/CacheTexture.h"
#include "client/gpu/assets/HelperSkeletal.h"
#include "client/gpu/assets/Qloadmgr.h"
#include "client/gpu/core/Output.h"
#include "runtime/Json.h"
#include "runtime/Log.h"

namespace zantalia {

using namespace runtime;

static constexpr double kDesignHeight = 2160;

namespace {

// init fills this by position, so the order of the fields must match the order of the values
// there.
struct ManifestSettings {
    std::string path, atlasFormat, product, language, resolution;
    bool fInit = false;
};
ManifestSettings& manifestSettings() {
    static auto& settings = *new ManifestSettings;
    return settings;
}

// The one that was asked for last comes first.
std::vector<Ref<ManifestTexture>>& manifests() {
    static auto& all = *new std::vector<Ref<ManifestTexture>>;
    return all;
}

auto findManifest(const std::string& name) {
    return std::find_if(manifests().begin(), manifests().end(), [&](const auto& m) { return m->name() == name; });
}

// The folder needs a slash on both sides: a name that begins with "animations/" does not count.
bool isAnimation(const std::string& txname) { return txname.find("/animations/") != std::string::npos; }

}  // namespace

// The resolution is that of this object, not of the settings. For Atlas with the format "dxt", the
// language flag, language "de" and resolution "1080", the folder is the path plus
// "i/assets/textures/dxt/qv/de/1080/".
std::string Manifesturls::getUrl(Kformat kformat, bool fProductOverride, bool fLanguageOverride) const {
    const ManifestSettings& s = manifestSettings();
    const std::string kind = kformat == Kformat::Png ? "png" : kformat == Kformat::Jpg ? "jpg" : s.atlasFormat;
    return s.path + "i/assets/textures/" + kind + "/" +
           (fProductOverride ? s.product : ManifestTexture::stProductDefault) + "/" +
           (fLanguageOverride ? s.language : ManifestTexture::stLanguageDefault) + "/" + resolution_ + "/";
}

// --- settings ---

void ManifestTexture::init(const std::string& urlImagePathOffset, const std::string& fileFormatAtlas,
                           const std::string& product, const std::string& language, const std::string& resolution) {
    // Lowered before the check, so "DXT" passes and the folders are spelled "dxt".
    const std::string format = lowerCase(fileFormatAtlas);
    Assert::check(format == "png" || format == "dxt" || format == "etc1" || format == "pvr",
                  "Invalid atlas file format: " + format);
    manifestSettings() = {urlImagePathOffset, format, product, language, resolution, true};
}

const std::string& ManifestTexture::urlImagePathOffset() { return manifestSettings().path; }
const std::string& ManifestTexture::stFileFormatAtlas() { return manifestSettings().atlasFormat; }
const std::string& ManifestTexture::stProduct() { return manifestSettings().product; }
const std::string& ManifestTexture::stLanguage() { return manifestSettings().language; }
double ManifestTexture::pctTextureScaleForSkeletalOnlyDoNotUse() {
    // A resolution of "1080" gives 0.5 pixels to a unit. std::stod throws when the text is no
    // number, as before init.
    return std::stod(manifestSettings().resolution) / kDesignHeight;
}

void ManifestTexture::reset() {
    manifests().clear();
    manifestSettings() = {};
}

// --- loading ---

struct ManifestTexture::Animation : Shared {
    std::optional<Json> skeleton, atlas;
};

ManifestTexture::ManifestTexture(std::string name, Options options)
    : name_(std::move(name)), options_(std::move(options)), urls_(options_.resolution) {}

// Defined here, where Animation is a complete type, as the map of animations needs that to let go
// of them.
ManifestTexture::~ManifestTexture() = default;

Ref<Cancellable> ManifestTexture::load(Autocleaner* autocleaner, const std::string& name,
                                       const Callback<void()>& onComplete, const Options& options) {
    Assert::check(manifestSettings().fInit, "You must call ManifestTexture.init before using this API");
    Options wanted = options;
    // Filled in before the comparison, so a request that names the usual resolution and one that
    // leaves it out agree.
    if (wanted.resolution.empty()) wanted.resolution = manifestSettings().resolution;
    auto callback = make<CancellableCallback<>>(autocleaner, onComplete);
    auto found = findManifest(name);
    if (found == manifests().end()) {
        auto manifest = make<ManifestTexture>(name, wanted);
        manifests().insert(manifests().begin(), manifest);
        if (onComplete) manifest->waiting_.push_back(callback);
        manifest->start();
        return callback;
    }
    // Moves the list to the front and keeps the others in order: A B C becomes C A B when C is
    // asked for. getManifest then tries C first.
    std::rotate(manifests().begin(), found, found + 1);
    ManifestTexture& manifest = *manifests().front();
    manifest.compare(wanted);
    // A list that is already there calls back on the next frame too, so callers can count on load
    // returning first.
    if (onComplete && manifest.fLoaded()) callback->doCallbackNextFrame();
    if (onComplete && !manifest.fLoaded()) manifest.waiting_.push_back(callback);
    return callback;
}

// The first request decides.
void ManifestTexture::compare(const Options& wanted) const {
    Assert::check(wanted.overrideSource == options_.overrideSource,
                  "Cannot change source override of already loaded manifest: " + name_ +
                      "current source: " + options_.overrideSource + " new source: " + wanted.overrideSource);
    Assert::check(wanted.overrideDest == options_.overrideDest,
                  "Cannot change the dest override of already loaded manifest: " + name_ +
                      "current dest: " + options_.overrideDest + " new dest: " + wanted.overrideDest);
    Assert::check(wanted.resolution == options_.resolution,
                  "Cannot change the resolution of an already loaded manifest: " + name_);
    Assert::check(wanted.fLoadAnimations == options_.fLoadAnimations,
                  "fLoadAnimations mismatch between loaded manifest and one that is being asked to load");
}

namespace {

// Waits for several lists; nobody else needs to hold it.
struct ManifestBatch : Shared {
    std::size_t left;
    Ref<CancellableCallback<>> callback;
    // A reference to itself keeps the batch alive while it waits; onManifest must break it, or the
    // batch would never be freed.
    Ref<ManifestBatch> self;

    void onManifest() {
        if (--left > 0) return;
        // Moved to a local, so that the batch lives until the callback has returned and goes after
        // that.
        Ref<ManifestBatch> keep = std::exchange(self, nullptr);
        callback->doCallback();
    }
};

}  // namespace

Ref<Cancellable> ManifestTexture::loadBatch(Autocleaner* autocleaner, const std::vector<std::string>& names,
                                            const Callback<void()>& onComplete) {
    auto callback = make<CancellableCallback<>>(autocleaner, onComplete);
    // With no names nothing would ever count down, so the callback is sent from here.
    if (names.empty()) callback->doCallbackNextFrame();
    if (names.empty()) return callback;
    auto batch = make<ManifestBatch>();
    batch->left = names.size();
    batch->callback = callback;
    batch->self = batch;
    // The single loads get no autocleaner: cancelling ends the batch's own callback, while the
    // count goes on. A name given twice is counted twice and reported twice. The last name ends up
    // first in the search order.
    for (const std::string& name : names) load(nullptr, name, {batch, &ManifestBatch::onManifest});
    return callback;
}

void ManifestTexture::unload(const std::string& name) {
    auto found = findManifest(name);
    if (found == manifests().end()) {
        throw std::logic_error("Trying to unload manifest that is not in memory: " + name);
    }
    // Held past the erase, which ends the iterator and may drop the last other reference; the
    // check below still needs the list.
    const Ref<ManifestTexture> manifest = *found;
    manifests().erase(found);
    Assert::check(manifest->fLoaded(), "Cannot unload manifest while it is in the process of loading: " + name);
}

// Without the list nothing on its screens could be laid out.
void ManifestTexture::start() {
    // Keeps the list alive until checkLoaded, even if it is taken out of the vector before its
    // files have come.
    self_ = this;
    // The list itself is read from the default product's and language's png folder at 2160,
    // whatever resolution its textures are loaded in.
    const Manifesturls design("2160");
    const std::string url = design.getUrl(Kformat::Png) + name_ + ".json";
    gpu::Qloadmgr::qloadmgrForUrl(url).addFile(
        url, {this, [this, url](const LoadedFile& file) {
                  if (!file.json) onMissing(url);
                  // A missing file goes on as an empty list, so that those who wait are still
                  // called.
                  onFile(file.json.value_or(Json()));
              }});
}

void ManifestTexture::onMissing(const std::string& url) {
    guarded("Manifest", [&] { gpu::Output::error(this, "Could not load manifest: " + name_ + " from " + url); });
}

void ManifestTexture::onFile(const Json& manifest) {
    const std::string& product = stProduct();
    const std::string& language = stLanguage();
    const bool fProduct = product != stProductDefault, fLanguage = language != stLanguageDefault;
    const Json& groups = manifest["textures"];
    // From the general to the special, as a later entry replaces an earlier one of the same name.
    // A texture listed for the default and for the running language ends up with the language's
    // file; one listed for product and language together beats both.
    parseTextures(groups, false, false);
    if (fLanguage) parseTextures(groups, false, true);
    if (fProduct) parseTextures(groups, true, false);
    if (fProduct && fLanguage) parseTextures(groups, true, true);
    // Needs the entries complete, since it picks the animations from them.
    loadAnimations();
    // Atlases are taken for the default product and language only, which is why addEntry bars
    // replaced entries from them.
    ManifestAtlas::parseAndLoadAtlasDefinitions(
        *this, manifest, stProductDefault, stLanguageDefault, options_.resolution,
        {this, [this] {
             fAtlasesLoaded_ = true;
             checkLoaded();
         }});
}

void ManifestTexture::parseTextures(const Json& groups, bool fProductOverride, bool fLanguageOverride) {
    const std::string product = fProductOverride ? stProduct() : stProductDefault;
    const std::string language = fLanguageOverride ? stLanguage() : stLanguageDefault;
    for (const Json& products : groups) {
        for (const Json& languages : products[product]) {
            if (!languages.has(language)) continue;
            for (const Json& texture : languages[language]) addEntry(texture, fProductOverride, fLanguageOverride);
            // Leaves both loops: only the first place that has the language is read.
            return;
        }
    }
}

void ManifestTexture::addEntry(const Json& texture, bool fProductOverride, bool fLanguageOverride) {
    const std::string name = texture["name"].text();
    if (name.empty()) return;
    const auto folder = [&](Kformat kformat) { return urls_.getUrl(kformat, fProductOverride, fLanguageOverride); };
    const bool fLossy = texture["format"].text() == "lossy", fPng = stFileFormatAtlas() == "png";
    // Asked before the next line, which creates the entry if there is none.
    const bool fReplaced = entries_.contains(name);
    TextureEntry& entry = entries_[name];
    entry.urlPng = folder(Kformat::Png) + name + ".png";
    // Lossy art is a .jpg where atlases are png, and else an .atf from the atlas format's folder.
    // Animations come from that folder as well, as .png or .atf; the rest is plain png.
    if (fLossy) {
        entry.url = fPng ? folder(Kformat::Jpg) + name + ".jpg" : folder(Kformat::Atlas) + name + ".atf";
    } else if (isAnimation(name)) {
        entry.url = folder(Kformat::Atlas) + name + (fPng ? ".png" : ".atf");
    } else {
        entry.url = entry.urlPng;
    }
    entry.textureFormat = fLossy && !fPng ? "compressed" : "bgra";
    // sourceScale is given as a screen height: 1080 makes a scale of 0.5, so a width of 300
    // becomes 600 units. Zero or less counts as 1, which also keeps the divisions below from
    // dividing by zero.
    const double scale = texture["sourceScale"].number(kDesignHeight) / kDesignHeight;
    entry.pctSourceScale = scale > 0 ? scale : 1;
    entry.width = texture["width"].number() / entry.pctSourceScale;
    entry.height = texture["height"].number() / entry.pctSourceScale;
    // A replaced entry has its own picture, while the atlas would show the default one.
    entry.fDoNotLoadFromAtlas = fReplaced || entry.url.ends_with(".jpg");
}

void ManifestTexture::loadAnimations() {
    if (options_.fLoadAnimations) {
        for (const auto& [name, entry] : entries_) {
            if (!isAnimation(name)) continue;
            ++canimationLoading_;
            const std::string url = getUrlSkeletalDat(name);
            gpu::Qloadmgr::qloadmgrForUrl(url).addFile(
                url,
                {this, [this, name = name](const LoadedFile& file) { onAnimation(name, file.bytes.value_or("")); }});
        }
    }
    if (canimationLoading_ > 0) return;
    // Reached when there are no animations or they are not wanted. checkLoaded is not called here;
    // the atlases' callback, which comes on a later frame, does that.
    fAnimationsLoaded_ = true;
}

// One that is broken has no data; the list is complete all the same.
void ManifestTexture::onAnimation(const std::string& txname, std::string bytes) {
    if (!bytes.empty()) {
        guarded(txname, [&] {
            auto animation = make<Animation>();
            // The skeleton is the last value in the file and the atlas lies before it, so these
            // two calls must keep their order: each cuts off what it has read.
            animation->skeleton = HelperSkeletal::readObject(bytes);
            animation->atlas = HelperSkeletal::readObject(bytes);
            // Stored only when both values have been read, so an animation in the map has both;
            // the getters below rely on that.
            animations_[txname] = animation;
        });
    }
    // Counts files that are missing or broken too, or the list would wait for them forever.
    fAnimationsLoaded_ = --canimationLoading_ == 0;
    checkLoaded();
}

void ManifestTexture::checkLoaded() {
    if (!fLoaded()) return;
    // Ends the hold on itself but keeps the list until the callbacks are done, since one of them
    // may unload it.
    Ref<ManifestTexture> keep = std::exchange(self_, nullptr);
    // The vector is emptied first, so a callback that calls load does not change what is being
    // walked through.
    for (const auto& callback : std::exchange(waiting_, {})) callback->doCallback();
}

// --- looking up ---

std::string ManifestTexture::getOverrideName(const std::string& txname) const {
    const std::string& source = options_.overrideSource;
    if (source.empty() || !txname.starts_with(source)) return txname;
    // With the source "a/" and the destination "b/", "a/x" becomes "b/x".
    return options_.overrideDest + txname.substr(source.size());
}

// Each list applies its own override before it looks, so one name may be sought under different
// names. The pointers returned belong to the list and hold only as long as it lives. Without
// fRaise, a name that is not found gives null pointers.
ManifestTexture::Found ManifestTexture::getManifest(const std::string& txname, bool fRaise) {
    for (const Ref<ManifestTexture>& manifest : manifests()) {
        if (!manifest->fLoaded()) continue;
        const std::string name = manifest->getOverrideName(txname);
        auto entry = manifest->entries_.find(name);
        if (entry != manifest->entries_.end()) return {manifest.get(), &entry->second, name};
    }
    if (!fRaise) return {};
    std::string text =
        "Could not find texture in our loaded manifests: " + txname +
        "\r\nDo you need to load a manifest or wait for an existing one to finish loading?  These are "
        "the current manifests:\r\n";
    for (const Ref<ManifestTexture>& manifest : manifests()) {
        text += manifest->name_ + " Loaded: " + (manifest->fLoaded() ? "true" : "false") + "\r\n";
    }
    throw std::runtime_error(text);
}

// No null check is needed on the entry: getManifest throws first.
double ManifestTexture::getWidth(const std::string& txname) { return getManifest(txname).entry->width; }
double ManifestTexture::getHeight(const std::string& txname) { return getManifest(txname).entry->height; }
bool ManifestTexture::fTxnameInLoadedManifest(const std::string& txname) { return getManifest(txname, false).manifest; }
double ManifestTexture::getPctSourceScale(const std::string& txname) {
    return getManifest(txname).entry->pctSourceScale;
}

// From this list's own resolution, which may differ from the one in the settings.
double ManifestTexture::pctTextureScale() const { return std::stod(options_.resolution) / kDesignHeight; }

std::string ManifestTexture::buildAtlasUrl(const std::string& path) const {
    return urls_.getUrl(Kformat::Atlas) + path + (stFileFormatAtlas() == "png" ? ".png" : ".atf");
}

std::string ManifestTexture::getUrlSkeletalDat(const std::string& txname) const {
    return urls_.getUrl(Kformat::Atlas) + txname + ".dat";
}

// Looks for the name as it stands in the list, without applying the override; Found::txname has
// that form. The data belongs to the list and goes with it.
const Json* ManifestTexture::getSkeletalData(const std::string& txname) const {
    auto found = animations_.find(txname);
    Assert::check(found != animations_.end(), "Skeletal data is not available for: " + txname);
    return found == animations_.end() ? nullptr : &*found->second->skeleton;
}

const Json* ManifestTexture::getSkeletalTextureAtlas(const std::string& txname) const {
    auto found = animations_.find(txname);
    Assert::check(found != animations_.end(), "Skeletal texture atlas is not available for: " + txname);
    return found == animations_.end() ? nullptr : &*found->second->atlas;
}

}  // namespace zantalia
