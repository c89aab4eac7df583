#pragma once
#include "client/assets/SADLoader.h"

namespace zantalia {

class Hatchling;

// A critter as dialogs show it: still, and as large as fits around (0, 0).
class CritterPicture : public runtime::Sprite {
public:
    CritterPicture(const Hatchling& hatchling, double width, double height);

private:
    void onLoaded();

    double width_, height_;
    Ref<SADLoader> loader_;
};

// The garden's sign. Its width counts from the beginning, so that it can be placed at once.
class CritterGardenLogo : public SADLoader {
public:
    static constexpr double kWidth = 320.6, kHeight = 167.9;
    static constexpr const char* kLogoURL = "i/world/condos/garden1/logo";

    CritterGardenLogo();
};

// A picture of the content folder, still, fitted around (0, 0).
class GardenPicture : public SADLoader {
public:
    GardenPicture(const std::string& url, double size);
};

}  // namespace zantalia
