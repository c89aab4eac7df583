#pragma once
#include "client/shell/social/SpriteFBGraph.h"
#include "client/shell/social/ZTFacebook.h"

namespace zantalia {

class DialogBase2;

// The albums of somebody on the social network. It finds or makes the program's own, and puts photos into it.
class GraphAlbum : public SpriteFBGraph {
public:
    using Progress = Callback<void(const ParamsFacebook&)>;
    using Pictures = std::vector<std::shared_ptr<runtime::Pixels>>;

    explicit GraphAlbum(const std::string& id) : SpriteFBGraph(id, Albums) {}

    // UPLOAD_PENDING follows once there is an album; then the player is asked, and uploadPhotos() does it.
    void prepareForUpload(const Progress& callback, Pictures photos, Pictures thumbs,
                          std::vector<std::string> captions);
    void uploadPhotos();

protected:
    int defaultForType(int) const override { return KAlbumDefault; }
    Ref<runtime::DisplayObject> spriteFactory(int kind, const Json* data) override;

private:
    void ensureAlbum();
    void onAlbum(const Json& album);
    void showProgress();

    Progress callback_;
    Pictures uploadPhotos_, uploadThumbs_;
    std::vector<std::string> uploadCaptions_;
    Json album_;  // once it is found or made
    Ref<SpriteFBGraph> creation_;
    Ref<DialogBase2> progress_;
};

}  // namespace zantalia
