#include "client/shell/social/SpriteFBGraph.h"

#include "client/assets/ArtLibrary.h"
#include "client/shell/social/ZTFacebook.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

// --- the question ---

SpriteFBGraph::SpriteFBGraph(std::string id, const std::string& request, SpriteFBGraph* parentGraph,
                             std::optional<FormVariables> variables)
    : id_(std::move(id)), variables_(std::move(variables)), parentGraph_(parentGraph) {
    const ZTFacebook& network = ZTFacebook::getInstance();
    url_ = network.urlGraph() + "/" + id_ + (request.empty() ? "" : "/" + request);
    if (!network.fbToken().empty()) url_ += "?access_token=" + network.fbToken();
}

SpriteFBGraph::~SpriteFBGraph() = default;

void SpriteFBGraph::fetchData(const Callback<void(const Json&)>& callback) {
    callback_ = callback;
    makeRequest();
}

void SpriteFBGraph::makeRequest() {
    request_ = make<HttpRequest>(url_, variables_ ? HttpMethod::Post : HttpMethod::Get);
    if (variables_) request_->setVariables(*variables_);
    const auto onError = [this] { answered(Json::object({{"error", true}})); };
    request_->listen("complete", this, [this, onError] {
        const Json answer = Json::parse(request_->text());
        answer.isNull() ? onError() : answered(answer);
    });
    request_->listen("ioError", this, onError);
    request_->listen("securityError", this, onError);
    request_->start();
}

void SpriteFBGraph::answered(Json data) {
    data_ = std::move(data);
    if (const auto callback = std::exchange(callback_, nullptr)) return callback(data_);
    loadDisplay(false);
}

// --- its display ---

void SpriteFBGraph::hide() {
    if (shown_) shown_->removeFromParent();
    shown_.reset();
}

void SpriteFBGraph::loadDisplay(bool autoLoad, int kind) {
    hide();
    if (kind >= 0) kind_ = kind;
    if (isPicture(kind_)) {
        // The picture is the answer.
        data_ = Json::object({{"photo", true}});
    } else if (autoLoad) {
        makeRequest();
    }
    if (data_.isNull()) {
        shown_ = spriteFactory(defaultForType(kind_), nullptr);
    } else if (!data_.has("error")) {
        shown_ = spriteFactory(kind_, &data_);
    }
    if (shown_) addChild(shown_);
    bubbleEvent();
}

void SpriteFBGraph::bubbleEvent() {
    dispatchEvent(Event(UPDATE));
    if (parentGraph_) parentGraph_->bubbleEvent();
}

static Ref<Sprite> block(double width, double height, std::uint32_t color) {
    auto sprite = make<Sprite>();
    sprite->graphics().beginFill(color);
    sprite->graphics().drawRect(0, 0, width, height);
    return sprite;
}

Ref<DisplayObject> SpriteFBGraph::label(const std::string& text, std::uint32_t color, double width) {
    return TextHelper::buildWrappedText(TextHelper::setFormat(12, Klocalefont::NORMAL, color), FString(text), width);
}

Ref<DisplayObject> SpriteFBGraph::nested(const std::string& id, Kind kind) {
    const auto graph = make<SpriteFBGraph>(id, "picture", this);
    graph->loadDisplay(true, kind);
    return graph;
}

Ref<DisplayObject> SpriteFBGraph::spriteFactory(int kind, const Json* data) {
    constexpr std::uint32_t kWhite = 0xFFFFFF, kMagenta = 0xFF00FF, kBlue = 0x0000FF, kGreen = 0x00FF00;
    if (kind == KNoDisplay) return nullptr;
    if (isPicture(kind)) {
        const int width = kind == KPhotoSimple ? 50 : 120, height = kind == KPhotoSimple ? 50 : 100;
        return make<SpriteLoader>(width, height, url_, SpriteLoader::Options{.dobDefault = block(width, height, 0)});
    }
    if (!data) kind = KLoading;
    if (kind == KProfileSmall) return block(40, 90, kBlue);
    if (kind != KLoading && kind != KSimpleObject && kind != KProfileDefault) return block(60, 60, kGreen);
    const auto sprite = make<Sprite>();
    if (kind == KProfileDefault) {
        sprite->addChild(nested(Me, KPhotoSimple));
        sprite->addChild(label((*data)["name"].text(), kWhite, 300))->setPosition(0, 50);
    } else {
        sprite->addChild(block(10, 10, data ? kWhite : kMagenta));
        sprite->addChild(label(data ? data->write() : "loading", kWhite, 300))->setPosition(0, 10);
    }
    return sprite;
}

Ref<DisplayObject> SpriteFBGraph::fbIcon() {
    const auto sign = ArtLibrary::create("Icon_Facebook");
    SpriteHelper::scaleToFit(*sign, 16, 16, true);
    return sign;
}

Ref<DisplayObject> GraphMe::spriteFactory(int kind, const Json* data) {
    constexpr int kMargin = 8;
    const auto card = make<Sprite>();
    card->graphics().lineStyle(1, 0xCCCCCC);
    card->graphics().drawRoundRect(0, 0, kWidth, kHeight, 2 * kMargin, 2 * kMargin);
    if (kind != KProfileDefault) return card;
    card->addChild(nested(id(), KPhotoSimple))->setPosition(kMargin, kMargin);
    const std::string name =
        data ? (*data)["name"].text() : LS("facebook.user", ZTFacebook::getInstance().stName()).toString();
    card->addChild(label(name, 0, kWidth - 200))->setPosition(kMargin, 50 + kMargin);
    card->addChild(fbIcon())->setPosition(42, 42);
    return card;
}

}  // namespace zantalia
