/*
 * Fills a page with two rows of figures built from a fixed table of looks, and lets clicks and
 * keys move or dress them. The constructor makes one figure for each look and keeps it in people_;
 * the table, people_ and taps_ share one index, so their order must stay the same.
 * startOwnMovements reads the table again by that index, at the start and whenever P is pressed.
 * Colours come from a list file, while clothes and features become image paths that are given to
 * the person one by one.
 */
#include "client/gallery/AvatarsPage.h"

#include "client/avatar/PersonPartView.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/ListFile.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/gallery/GalleryContent.h"
#include "runtime/Json.h"

namespace zantalia {

using namespace runtime;

// Built at the first call and shared from then on, so references to its entries stay valid. A new
// look needs no other change: the constructor takes its count from here.
const std::vector<AvatarsPage::Look>& AvatarsPage::looks() {
    static const std::vector<Look> all = {
        {1, {"dungarees_001", "trainers_001"}, 3, 6, 1, "bun", {3, 2, 1, 1}, 3, "wave"},
        {2,
         {"tee_002", "bomber_001", "jeans_001", "hightops_001", "beanie_001"},
         7,
         0,
         3,
         "fade",
         {1, 1, 2, 1},
         3,
         "static"},
        {1, {"dress_002", "pumps_001", "glasses_001"}, 0, 0, 4, "bob", {2, 2, 2, 2}, 4, "talk"},
        {2, {"shirt_001", "flares_001", "loafers_001", "shades_001"}, 1, 5, 0, "sweep", {2, 2, 1, 2}, 2, "talk"},
        {1, {"hoodie_001", "joggers_001", "hightops_001"}, 8, 1, 3, "curls", {1, 1, 1, 3}, 3, "dance_001"},
        {2, {"stripes_001", "shorts_001", "loafers_001", "scarf_001"}, 2, 3, 5, "shag", {3, 2, 1, 3}, 4, "dance_002"},
        {1, {"dress_001", "loafers_001", "sunhat_001"}, 1, 4, 1, "wave", {1, 1, 1, 1}, 2, "static"},
        {2,
         {"tee_001", "joggers_001", "trainers_001", "satchel_001", "beard"},
         5,
         0,
         3,
         "buzz",
         {4, 3, 2, 1},
         3,
         "idle_breathe"},
        {1, {"knit_001", "skirt_001", "boots_001"}, 4, 2, 2, "pony", {4, 3, 1, 2}, 5, "walk_001"},
        {2,
         {"knit_001", "blazer_001", "jeans_001", "boots_001", "moustache"},
         0,
         7,
         5,
         "knot",
         {2, 3, 1, 2},
         4,
         "walk_001"},
        {1, {"tank_001", "raincoat_001", "jeans_001", "boots_001"}, 9, 9, 4, "pixie", {3, 1, 2, 3}, 3, "sit"},
        {2, {"tee_002", "dungarees_001", "trainers_001", "crown_001"}, 6, 10, 0, "crop", {1, 2, 1, 1}, 3, "cheer"},
    };
    return all;
}

// The file is read at the first call and kept for later ones. A colour is a text such as
// "#6B4A5E"; the + 1 skips the # and the rest is read as hexadecimal.
static std::uint32_t presetColor(const char* channel, int index) {
    static const Json colors = readListFile(galleryContentFile("/i/avatars/colours.json"));
    return std::uint32_t(std::strtoul(colors["presets"][channel][index].text("#000000").c_str() + 1, nullptr, 16));
}

// Scales red, green and blue separately and rounds: 0xC86432 with 0.72 turns 200, 100 and 50 into
// 144, 72 and 36, which is 0x904824. The factor must not exceed 1, or a channel could spill into
// its neighbour.
static std::uint32_t darker(std::uint32_t rgb, double factor) {
    std::uint32_t result = 0;
    for (int shift : {16, 8, 0}) result |= std::uint32_t((rgb >> shift & 255) * factor + 0.5) << shift;
    return result;
}

static void wearAll(Person& person, const AvatarsPage::Look& look) {
    const std::string body = look.body == Person::kMale ? "male/" : "female/", initial = body.substr(0, 1);
    // Pads by plain text, so it fits numbers of one digit: 3 gives "_003", and a female figure's
    // eyes become "female/feye_003".
    const auto number = [](int n) { return "_00" + std::to_string(n); };
    std::string head = body + initial + "head_001";
    std::vector<std::string> items = {
        body + initial + "eye" + number(look.features[0]), body + initial + "eyebrow" + number(look.features[1]),
        body + "nose" + number(look.features[2]), body + "mouth" + number(look.features[3]),
        body + "hair_" + look.style};
    for (const std::string& item : look.clothes) {
        // A beard is a whole head of its own and takes the place of the plain one, so it is not
        // added to the items. A moustache is an extra item, but lies with the male parts instead
        // of the clothes.
        if (item == "beard") {
            head = "male/beard_001";
        } else {
            items.push_back(item == "moustache" ? "male/moustache_001" : "clothes/" + item);
        }
    }
    // Body and head are put in front once the loop has settled which head it is, so they are added
    // before the features, the hair and the clothes.
    items.insert(items.begin(), {body + "body_001", head});
    for (const std::string& item : items) person.addItem(Interface::imagePathOffset() + "i/avatars/" + item);
}

// The figure is returned dressed and coloured, but without camera, position or movement. The
// constructor adds the first two and startOwnMovements the last.
Ref<Person> AvatarsPage::makePerson(const Look& look) {
    auto person = make<Person>(look.body);
    const std::uint32_t hair = presetColor("hair", look.hair);
    person->setSkinColor(presetColor("skin", look.skin));
    person->setHairColor(hair);
    person->setEyeColor(presetColor("eye", look.eye));
    // Brows have no preset in the look; they follow the hair at 72 percent of its brightness.
    person->setEyebrowColor(darker(hair, 0.72));
    person->setCameraAngle(PersonPartView::getAngleForView(look.view));
    wearAll(*person, look);
    return person;
}

AvatarsPage::AvatarsPage() : camera_(make<Camera3D>()), taps_(looks().size()) {
    constexpr double kScale = 0.44;
    for (std::size_t i = 0; i < looks().size(); ++i) {
        // Six figures to a row, by whole-number division: index 7 is column 1 of row 1 and stands
        // at x 249, y 603.
        const double x = 85 + double(i % 6) * 164, y = 285 + double(i / 6) * 318;
        graphics().beginFill(0x6B4A5E, 0.2);
        // The shadow is centred on the very point where the figure is placed, so the two must use
        // the same x and y.
        graphics().drawEllipse(x - 38, y - 8, 76, 16);
        graphics().endFill();
        auto person = addChild(makePerson(looks()[i]));
        person->setCamera(camera_);
        person->setScreenPosition(x, y, 1000 / kScale);
        // Keeps the index and not the figure, because onClick needs it for the tap counter as
        // well.
        person->listen("click", this, [this, i](MouseEvent& event) { onClick(event, i); });
        people_.push_back(person);
    }
    // Has to come after the loop, as it walks through people_.
    startOwnMovements();
    stage2d()->listen("keyDown", this, &AvatarsPage::onKey);
}

void AvatarsPage::startOwnMovements() {
    for (std::size_t i = 0; i < people_.size(); ++i) {
        const std::string& animation = looks()[i].animation;
        people_[i]->addAnimation(animation, animation);
        people_[i]->setDefaultPose("idle_breathe", true);
        people_[i]->startAnimation(animation, false, animation != "wave" && animation != "cheer");
    }
}

void AvatarsPage::playAll(const std::string& animation) {
    for (const auto& person : people_) person->startAnimation(animation, false, true);
}

void AvatarsPage::onKey(KeyboardEvent& event) {
    const int key = event.keyCode();
    if (key >= '1' && key <= '6') {
        // The key code of a digit is its character code, so '4' - '0' gives view 4.
        for (const auto& person : people_) person->rotateTo(PersonPartView::getAngleForView(key - '0'));
    }
    if (key == 'W') playAll("walk_001");
    if (key == 'S') playAll("sit");
    if (key == 'P') startOwnMovements();
    if (key == 'J') {
        // One flag is flipped once and handed to everybody, so the figures cannot get out of step
        // with each other.
        fJoints_ = !fJoints_;
        for (const auto& person : people_) person->enableAnimationDebug(fJoints_);
    }
}

void AvatarsPage::onClick(MouseEvent& event, std::size_t index) {
    static constexpr const char* movements[] = {"dance_001", "sit", "dance_002", "wave", "cheer", "talk", "walk_001"};
    static constexpr const char* tops[] = {"tee_001", "hoodie_001", "knit_001", "stripes_001"};
    Person& person = *people_[index];
    const int tap = taps_[index]++;
    if (event.shiftKey()) {
        const std::string path = Interface::imagePathOffset() + "i/avatars/clothes/";
        person.removeItem(path + tops[tap % 4]);
        person.addItem(path + tops[(tap + 1) % 4]);
        return;
    }
    // The count wraps around the seven movements: 0 is dance_001, 6 is walk_001, and 7 is
    // dance_001 again.
    const std::string animation = movements[tap % std::size(movements)];
    person.addAnimation(animation, animation);
    person.startAnimation(animation, false, animation != "wave" && animation != "cheer");
}

}  // namespace zantalia
