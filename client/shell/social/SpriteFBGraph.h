#pragma once
#include <optional>

#include "runtime/HttpRequest.h"
#include "runtime/Json.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Callback;
using runtime::Json;
using runtime::Ref;

// One question to the social network about a person, album or picture there, and the display of its answer. Raises
// "update" whenever that changes, and so does the graph that made it.
class SpriteFBGraph : public runtime::Sprite {
public:
    static constexpr char User[] = "user", Page[] = "page", Application[] = "application", Album[] = "album";
    static constexpr char Me[] = "me", Albums[] = "albums", UPDATE[] = "update";
    enum Kind {
        KSimpleObject,  // the answer as text
        KLoading,
        KProfileDefault,  // a name with its picture
        KProfileSmall,
        KProfileStatus,
        KPhotoDefault,
        KPhotoSimple,  // within 50 x 50
        KAlbumSimple,
        KAlbumDefault,
        KNoDisplay,
        KPhoto120x100
    };

    // With variables it is a POST of these. The key that the link holds goes with it.
    explicit SpriteFBGraph(std::string id, const std::string& request = {}, SpriteFBGraph* parentGraph = nullptr,
                           std::optional<runtime::FormVariables> variables = std::nullopt);
    ~SpriteFBGraph() override;

    // The network's sign on pictures of its people.
    static Ref<runtime::DisplayObject> fbIcon();

    // Shows nothing. An answer that didn't come has "error".
    void fetchData(const Callback<void(const Json&)>& callback);
    // Asks anew, or draws what is known.
    void loadDisplay(bool autoLoad = true, int kind = -1);
    void hide();
    const Json& getData() const { return data_; }
    const std::string& url() const { return url_; }

protected:
    virtual int defaultForType(int kind) const { return kind; }
    // Without data, what shows until it comes. May be none.
    virtual Ref<runtime::DisplayObject> spriteFactory(int kind, const Json* data);
    Ref<runtime::DisplayObject> nested(const std::string& id, Kind kind);
    Ref<runtime::DisplayObject> label(const std::string& text, std::uint32_t color, double width);
    const std::string& id() const { return id_; }

private:
    static bool isPicture(int kind) { return kind == KPhotoSimple || kind == KPhoto120x100; }
    void makeRequest();
    void answered(Json data);
    void bubbleEvent();

    std::string id_, url_;
    std::optional<runtime::FormVariables> variables_;
    runtime::Weak<SpriteFBGraph> parentGraph_;
    Ref<runtime::HttpRequest> request_;
    Callback<void(const Json&)> callback_;
    Ref<runtime::DisplayObject> shown_;
    Json data_;
    int kind_ = KNoDisplay;
};

// The card of somebody on the network: his picture and name.
class GraphMe : public SpriteFBGraph {
public:
    static constexpr int kWidth = 300, kHeight = 110;
    using SpriteFBGraph::SpriteFBGraph;

protected:
    Ref<runtime::DisplayObject> spriteFactory(int kind, const Json* data) override;
};

}  // namespace zantalia
