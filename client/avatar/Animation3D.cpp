#include "client/avatar/Animation3D.h"

#include <algorithm>
#include <cmath>

#include "client/assets/LoadHelper.h"

namespace zantalia {

using runtime::Json;

static constexpr double kCalm = 8.0 / 1000;  // degrees, or units of the art, a millisecond

struct Animation3D::Movement {
    struct Key {
        double at;
        Pose pose;
    };

    Movement(const Json& description, const Skeleton& skeleton);
    Pose poseAt(double milliseconds, bool fLoop) const;

    std::vector<Key> keys;
    double length;
    bool fEase, fLoop, fInterruptible;
    bool fCalm = true;
};

Animation3D::Movement::Movement(const Json& description, const Skeleton& skeleton)
    : length(std::max(description["length"].number(1000), 1.0)),
      fEase(description["ease"].text() == "ease"),
      fLoop(description["loop"].flag()),
      fInterruptible(description["interrupt"].flag(true)) {
    for (const Json& entry : description["keys"]) {
        Key& key = keys.emplace_back(Key{entry["at"].number(), {}});
        const Json &move = entry["move"], &face = entry["face"];
        key.pose.move = {move[0].number(), move[1].number(), move[2].number()};
        for (const Json::Member& turn : entry["turn"].members()) {
            const int marker = skeleton.find(turn.name);
            if (marker < 0) continue;
            key.pose.turns[std::size_t(marker)] = {
                turn.value[0].number(), turn.value[1].number(), turn.value[2].number()};
        }
        key.pose.face = FigureFace::keep({face["eyes"].text(), face["brows"].text(), face["mouth"].text(),
                                          face["hand_left"].text(), face["hand_right"].text()});
    }
    if (keys.empty()) keys.push_back({0, {}});
    for (std::size_t i = 1; i < keys.size(); ++i) {
        const double time = std::max(keys[i].at - keys[i - 1].at, 1.0);
        fCalm = fCalm && Pose::distance(keys[i - 1].pose, keys[i].pose) / time < kCalm;
    }
}

Pose Animation3D::Movement::poseAt(double milliseconds, bool fLoops) const {
    const double ms = fLoops ? std::fmod(std::max(milliseconds, 0.0), length) : std::clamp(milliseconds, 0.0, length);
    std::size_t i = 0;
    while (i + 1 < keys.size() && keys[i + 1].at <= ms) ++i;
    const Key &from = keys[i], &to = keys[std::min(i + 1, keys.size() - 1)];
    double f = std::clamp((ms - from.at) / std::max(to.at - from.at, 1.0), 0.0, 1.0);
    if (fEase) f = f * f * (3 - 2 * f);
    Pose pose = Pose::between(from.pose, to.pose, f);
    pose.face = from.pose.face;  // held until the next key
    return pose;
}

Animation3D::~Animation3D() = default;

void Animation3D::load() {
    const Skeleton* skeleton = Skeleton::get();
    if (isLoaded() || loader_) return;
    const auto goOn = [this] {
        if (Skeleton::get()) load();
    };
    if (!skeleton) return Skeleton::load({this, goOn});
    static auto& known = *new std::map<std::string, std::shared_ptr<const Movement>, std::less<>>;
    static const Skeleton* measured = nullptr;  // for which they are known
    if (std::exchange(measured, skeleton) != skeleton) known.clear();
    const std::size_t slash = url_.rfind('/'), dot = url_.rfind('.');
    const std::string address = dot != url_.npos && (slash == url_.npos || dot > slash) ? url_.substr(0, dot) : url_;
    const std::string word = address.substr(slash == url_.npos ? 0 : slash + 1);
    const Json& shipped = skeleton->animation(word);
    const std::string key = shipped.isNull() ? address : word;
    if (auto found = known.find(key); found != known.end()) return setMovement(found->second);
    if (!shipped.isNull()) return setMovement(known[key] = std::make_shared<Movement>(shipped, *skeleton));
    if (slash == url_.npos) return;
    loader_ = runtime::make<LoadHelper>(
        std::vector{address + ".json"}, LoadHelper::Complete(this, [this, key](LoadHelper& file) {
            const Json description = Json::parse(file.getText(0));
            if (description["keys"].size() == 0) return;
            setMovement(known[key] = std::make_shared<Movement>(description, *Skeleton::get()));
        }));
}

void Animation3D::setMovement(std::shared_ptr<const Movement> movement) {
    movement_ = std::move(movement);
    isInterruptible_ = movement_->fInterruptible;
}

bool Animation3D::isCalm() const { return !movement_ || movement_->fCalm; }

double Animation3D::length() const { return movement_ ? movement_->length : 1000; }

double Animation3D::runLength() const {
    constexpr double kShortestRun = 4000;
    return movement_ && movement_->fLoop ? std::ceil(kShortestRun / length()) * length() : length();
}

Pose Animation3D::poseAt(double milliseconds) const {
    return movement_ ? movement_->poseAt(milliseconds, isLooping() || movement_->fLoop) : Pose();
}

std::optional<Position> Animation3D::getRotationPoint(const std::string& marker, int frame, bool fMale) const {
    const Skeleton* skeleton = Skeleton::get();
    const int index = skeleton ? skeleton->find(marker) : -1;
    if (index < 0 || !isLoaded()) return std::nullopt;
    const Joint joint =
        skeleton->joints(poseAt(frame * 1000 / kFrameRate), fMale, 0, FigureScales())[std::size_t(index)];
    return Position(joint.x, joint.depth, -joint.y);
}

}  // namespace zantalia
