#pragma once
#include <array>
#include <string>

namespace zantalia {

class Kworld;
class Kenv;

// Where the pictures of the guide are, in five styles and two costumes: below the content server's images, without the
// file's extension.
struct MascotPaths {
    std::array<std::string, 5> styles;
    std::string halloween, summer;
};

// The guide of the edition that runs. Empty texts until the shell has set it.
class MascotPath {
public:
    static void setPath(const MascotPaths* paths);
    static void clearPath();
    static const MascotPaths& pathFor(const Kworld& world, const Kenv& env);

    static std::string urlStyle1() { return style(0); }
    static std::string urlStyle2() { return style(1); }
    static std::string urlStyle3() { return style(2); }
    static std::string urlStyle4() { return style(3); }
    static std::string urlStyle5() { return style(4); }
    static std::string urlHalloween();
    static std::string urlSummer();

private:
    static std::string style(int index);
};

}  // namespace zantalia
