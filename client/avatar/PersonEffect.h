#pragma once
#include <string>

#include "runtime/Callback.h"
#include "runtime/Pixels.h"
#include "runtime/Xml.h"

namespace zantalia {

class PartArt;
class Person;
class PersonPart;
using runtime::Ref;

// An item that has no parts but changes the whole figure for as long as it is worn: its size, its glow, a colour or
// the pattern of its skin.
class PersonEffect : public runtime::Shared {
public:
    using Ready = runtime::Callback<void(const Ref<PersonEffect>&)>;

    // `glow` surrounds the figure; `overall` and `width` are scales; `hair`, `eyes` and `skin` are colours; `pattern`
    // names the art of a tile. Calls back once the effect can be worn.
    static Ref<PersonEffect> createFromXML(const runtime::Xml& element, const std::string& url, const Ready& ready);

    explicit PersonEffect(std::string url, std::uint32_t glow = 0) : url_(std::move(url)), glow_(glow) {}
    const std::string& getUrl() const { return url_; }
    virtual void wear(Person& person);
    virtual void remove(Person& person);
    // For what changes parts one by one.
    virtual void applyToPart(PersonPart&) {}
    virtual void removeFromPart(PersonPart&) {}

private:
    std::string url_;
    std::uint32_t glow_;
};

class PersonColorEffect : public PersonEffect {
public:
    using Setter = void (Person::*)(std::uint32_t color, int alpha, bool fTemporary);
    using Resetter = void (Person::*)();
    struct Color {
        const char* name;
        Setter set;
        Resetter reset;
    };

    PersonColorEffect(std::string url, const Color& kind, std::uint32_t color)
        : PersonEffect(std::move(url)), kind_(kind), color_(color) {}
    void wear(Person& person) override;
    void remove(Person& person) override;

private:
    const Color& kind_;
    std::uint32_t color_;
};

class PersonPatternEffect : public PersonEffect {
public:
    static constexpr double kTile = 36;  // its width and height in the art's units

    using PersonEffect::PersonEffect;
    void draw(const PartArt& art);
    void wear(Person& person) override;
    void remove(Person& person) override;

private:
    std::shared_ptr<runtime::Pixels> pattern_;
};

class PersonScaleEffect : public PersonEffect {
public:
    PersonScaleEffect(std::string url, std::uint32_t glow, double overall, double width)
        : PersonEffect(std::move(url), glow), overall_(overall), width_(width) {}
    void wear(Person& person) override;
    void remove(Person& person) override;

private:
    double overall_, width_;
};

}  // namespace zantalia
