#pragma once
#include <string>
#include <vector>

#include "client/core/broadcasting/Subject.h"

namespace runtime {
class Bitmap;
}

namespace zantalia {

using runtime::Ref;

// The last photos, until the player puts them into an album. The device has them from the moment in which they are
// taken: whatever ends the program, and whoever plays here meanwhile, he finds them again.
class PhotoCache {
public:
    static constexpr int kCapacity = 20;
    static PhotoCache& instance();
    static void reset();

    // The oldest goes when there is no room.
    void addPicture(Ref<runtime::Bitmap> picture, int placeidWhereTaken);
    bool containsPictureFromPlace(int placeid) const;
    bool isFull() const { return int(pictures_.size()) >= kCapacity; }
    bool isEmpty() const { return pictures_.empty(); }
    const std::vector<Ref<runtime::Bitmap>>& pictures() const { return pictures_; }
    void remove(const std::vector<Ref<runtime::Bitmap>>& pictures);
    static Subject& changed();

private:
    PhotoCache() = default;
    void load();

    std::vector<Ref<runtime::Bitmap>> pictures_;
    int owner_ = 0;
};

}  // namespace zantalia
