#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "client/core/object_cleanup/Cancellable.h"

namespace runtime {
class Json;
}

namespace zantalia {

// The kinds of texture file.
enum class Kformat { Png, Jpg, Atlas };

// The folders of the image server that hold textures of one resolution.
class Manifesturls {
public:
    explicit Manifesturls(std::string resolution) : resolution_(std::move(resolution)) {}
    // With a flag, the folder of the product or language that runs; else the default one's.
    std::string getUrl(Kformat kformat, bool fProductOverride = false, bool fLanguageOverride = false) const;

private:
    std::string resolution_;
};

// What is known of a texture without its file. Sizes are in a space 2160 units high.
struct TextureEntry {
    std::string url, urlPng;
    double width = 0, height = 0;
    double pctSourceScale = 1;  // at which its art was made
    std::string textureFormat = "bgra";
    bool fDoNotLoadFromAtlas = false;
};

// The list of the textures of one folder: "shared/manifest". A name is found in the list that was asked for last; it
// can be looked up as soon as that list has called back.
class ManifestTexture : public runtime::Shared {
public:
    static constexpr char stProductDefault[] = "qv";
    static constexpr char stLanguageDefault[] = "en";

    static void init(const std::string& urlImagePathOffset, const std::string& fileFormatAtlas,
                     const std::string& product, const std::string& language, const std::string& resolution);

    struct Options {
        std::string overrideSource, overrideDest;  // names that begin with the first are looked up with the second
        std::string resolution;                    // the usual one
        bool fLoadAnimations = true;
    };
    // Calls back on a later frame, also when the file cannot be had: the list is empty then. Cancelling ends the call
    // only.
    static Ref<Cancellable> load(Autocleaner* autocleaner, const std::string& name, const Callback<void()>& onComplete,
                                 const Options& options);
    static Ref<Cancellable> load(Autocleaner* autocleaner, const std::string& name,
                                 const Callback<void()>& onComplete = nullptr) {
        return load(autocleaner, name, onComplete, Options());
    }
    static Ref<Cancellable> loadBatch(Autocleaner* autocleaner, const std::vector<std::string>& names,
                                      const Callback<void()>& onComplete);
    static void unload(const std::string& name);  // its textures stay with who has them
    static void reset();

    // A name that is in no loaded list throws.
    static double getWidth(const std::string& txname);
    static double getHeight(const std::string& txname);
    static bool fTxnameInLoadedManifest(const std::string& txname);

    static const std::string& urlImagePathOffset();
    static const std::string& stFileFormatAtlas();
    static const std::string& stProduct();
    static const std::string& stLanguage();
    // Pixels to a unit, for textures drawn from movies.
    static double pctTextureScaleForSkeletalOnlyDoNotUse();

    // --- for texture managers and atlases ---
    struct Found {
        ManifestTexture* manifest = nullptr;
        const TextureEntry* entry = nullptr;
        std::string txname;  // after the list's own override
    };
    static Found getManifest(const std::string& txname, bool fRaise = true);
    static double getPctSourceScale(const std::string& txname);

    bool fLoaded() const { return fAtlasesLoaded_ && fAnimationsLoaded_; }
    const std::string& name() const { return name_; }
    double pctTextureScale() const;
    std::string buildAtlasUrl(const std::string& path) const;
    std::string getUrlSkeletalDat(const std::string& txname) const;
    const runtime::Json* getSkeletalData(const std::string& txname) const;
    const runtime::Json* getSkeletalTextureAtlas(const std::string& txname) const;
    const Manifesturls& urls() const { return urls_; }

    ManifestTexture(std::string name, Options options);
    ~ManifestTexture() override;

private:
    struct Animation;
    void start();
    void compare(const Options& wanted) const;
    void onMissing(const std::string& url);
    void onFile(const runtime::Json& manifest);
    void parseTextures(const runtime::Json& groups, bool fProductOverride, bool fLanguageOverride);
    void addEntry(const runtime::Json& texture, bool fProductOverride, bool fLanguageOverride);
    void loadAnimations();
    void onAnimation(const std::string& txname, std::string bytes);
    void checkLoaded();
    std::string getOverrideName(const std::string& txname) const;

    std::string name_;
    Options options_;
    Manifesturls urls_;
    std::map<std::string, TextureEntry, std::less<>> entries_;
    std::map<std::string, Ref<Animation>> animations_;
    std::vector<Ref<CancellableCallback<>>> waiting_;
    int canimationLoading_ = 0;
    Ref<ManifestTexture> self_;  // while it loads
    bool fAtlasesLoaded_ = false, fAnimationsLoaded_ = false;
};

}  // namespace zantalia
