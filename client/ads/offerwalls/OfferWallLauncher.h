#pragma once
#include <memory>
#include <string>

namespace zantalia {

// How a partner's page of offers opens.
class IOfferWallLauncherImpl {
public:
    virtual ~IOfferWallLauncherImpl() = default;
    virtual void showWall(const std::string& partner, int userid, const std::string& userGender, int userAge) = 0;
};

// In a window of its own.
class DefaultOfferWallLauncherImpl : public IOfferWallLauncherImpl {
public:
    void showWall(const std::string& partner, int userid, const std::string& userGender, int userAge) override;
};

// Over the web page that holds the program.
class OverlayOfferWallLauncherImpl : public IOfferWallLauncherImpl {
public:
    void showWall(const std::string& partner, int userid, const std::string& userGender, int userAge) override;
};

// The device's own service, which knows only "tapjoy". Where there is none, the world's own list of odd jobs.
class MobileOfferWallLauncherImpl : public IOfferWallLauncherImpl {
public:
    void showWall(const std::string& partner, int userid, const std::string& userGender, int userAge) override;
};

class OfferWallLauncher {
public:
    OfferWallLauncher() = delete;
    // Throws for a partner that nobody knows.
    static void showWall(const std::string& partner, int userid, const std::string& userGender = "f", int userAge = 0);
    // Without one, the settings decide at the first page.
    static void setImpl(std::unique_ptr<IOfferWallLauncherImpl> impl);
};

}  // namespace zantalia
