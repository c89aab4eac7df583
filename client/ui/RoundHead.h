#pragma once
#include "client/ui/SpriteHeadshot.h"

namespace zantalia {

// A player's head in a ring, around (0, 0). Until his picture has come, anybody's.
class RoundHead : public runtime::Sprite {
public:
    explicit RoundHead(double radius);

    void show(const std::string& url, const Ref<Player>& player = nullptr);
    void show(const Ref<runtime::DisplayObject>& picture);
    // Of a Player or a Friend: nothing when he has no pictures.
    template <class T>
    static std::string urlOf(T& who) {
        try {
            return who.getImageUrl(true);
        } catch (const std::exception&) {
            return {};
        }
    }
    void setOnline(std::optional<bool> fOnline);  // a green or grey dot, or none
    void setRing(std::uint32_t color);
    double radius() const { return radius_; }

private:
    void place(runtime::DisplayObject& picture);

    double radius_;
    Ref<runtime::Sprite> inside_, dot_;
    Ref<SpriteHeadshot> headshot_;
    std::string url_;
};

}  // namespace zantalia
