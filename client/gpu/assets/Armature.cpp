#include "client/gpu/assets/Armature.h"

#include <numbers>

namespace zantalia {

using namespace runtime;

static constexpr int kDeepestBone = 64;

static const Json& namedEntry(const Json& list, const std::string& name) {
    static const Json none;
    for (const Json& entry : list) {
        if (entry["name"].text() == name) return entry;
    }
    return none;
}

static Matrix placeOf(const Json& part) {
    const double angle = part["rotation"].number() * std::numbers::pi / 180;
    const double c = std::cos(angle), s = std::sin(angle);
    return Matrix{c, s, -s, c, part["x"].number(), part["y"].number()} *
           Matrix::scaling(part["scaleX"].number(1), part["scaleY"].number(1));
}

static Matrix boneMatrix(const Json& bones, std::string name) {
    Matrix matrix;
    for (int depth = 0; !name.empty() && depth < kDeepestBone; ++depth) {
        const Json& bone = namedEntry(bones, name);
        matrix = placeOf(bone) * matrix;
        name = bone["parent"].text();
    }
    return matrix;
}

Armature::Armature(const Ref<TextureSubExtended>& texture, const Json& armature, const Json& pieces) {
    for (const Json& slot : armature["slots"]) {
        const Json& piece = namedEntry(pieces, slot["piece"].text());
        const Rect region{piece["x"].number(), piece["y"].number(), piece["width"].number(), piece["height"].number()};
        if (region.isEmpty()) continue;
        SubTexture::Cut cut;
        cut.region = region;
        auto image = make<GpuImage>(make<SubTexture>(texture, cut));
        image->setName(slot["name"].text());
        image->setMatrix(boneMatrix(armature["bones"], slot["bone"].text()) * placeOf(slot) *
                         Matrix::translation(-region.width / 2, -region.height / 2));
        addChild(image);
    }
}

GpuImage* Armature::slot(std::string_view name) const { return dynamic_cast<GpuImage*>(childByName(name)); }

}  // namespace zantalia
