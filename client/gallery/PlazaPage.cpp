#include "client/gallery/PlazaPage.h"

#include "client/core/localization/Klocalefont.h"
#include "client/ui/Colors.h"

#include "runtime/Files.h"
#include "runtime/Movie.h"

namespace zantalia {

using namespace runtime;

namespace {

constexpr double kRoomWidth = 1600;
constexpr double kRoomHeight = 658;
constexpr double kStart = 305;
constexpr double kDialogWidth = 400;
constexpr double kDialogHeight = 216;

struct PlazaThing {
    const char* file;
    double x, y, scale;
};

// From the back to the front.
const PlazaThing kThings[] = {
    {"10-sky", 0, 0, 1},
    {"12-harbour", 0, 0, 1},
    {"14-far-houses", 0, 0, 1},
    {"16-ground", 0, 0, 1},
    {"20-houses-left", 0, 0, 1},
    {"22-houses-right", 0, 0, 1},
    {"50-orange-tree", 424, 424, 0.806},
    {"50-lamp", 560, 428, 0.812},
    {"50-lamp", 1034, 428, 0.812},
    {"50-bench", 652, 436, 0.825},
    {"50-orange-tree", 36, 436, 0.825},
    {"50-notice-board", 1226, 446, 0.84},
    {"50-chair-teal-right", 92, 474, 0.883},
    {"50-chair-teal-left", 208, 474, 0.883},
    {"50-table-cake", 150, 474, 0.883},
    {"50-flower-cart", 1506, 484, 0.898},
    {"50-chair-coral-right", 290, 512, 0.942},
    {"50-chair-coral-left", 414, 512, 0.942},
    {"50-table-candle", 352, 512, 0.942},
    {"50-fountain", 800, 522, 0.957},
    {"50-chair-coral-right", 109, 560, 1.015},
    {"50-chair-coral-left", 243, 560, 1.015},
    {"50-table-candle", 176, 560, 1.015},
    {"60-lights", 0, 0, 1},
    {"70-plants", 0, 0, 1},
};

MoviePtr movieAt(const std::string& path) {
    const std::string file = Files::shippedFolder() + "/" + path;
    return Movie::parse(Files::readAnywhere(file).value_or(""), file);
}

Ref<TextField> textAt(double x, double y, double width, const char* font, double size, std::uint32_t color) {
    auto field = make<TextField>();
    TextFormat format;
    format.font = font;
    format.size = size;
    format.color = color;
    format.align = TextAlign::Center;
    field->setDefaultTextFormat(format);
    field->setPosition(x, y);
    field->setWidth(width);
    field->setWordWrap(true);
    field->setMultiline(true);
    field->setAutoSize(TextField::AutoSize::Center);
    field->setMouseEnabled(false);
    return field;
}

}  // namespace

PlazaPage::PlazaPage() : target_(kStart) {
    buildRoom();
    buildDialog();
    listen("enterFrame", this, &PlazaPage::scroll);
}

void PlazaPage::buildRoom() {
    room_ = addChild(make<Sprite>());
    room_->setName("plaza");
    std::map<std::string, MoviePtr> movies;
    for (const PlazaThing& thing : kThings) {
        MoviePtr& movie = movies[thing.file];
        if (!movie)
            movie = movieAt("../content/i/world/arcadia-boardwalk-exterior/" + std::string(thing.file) + ".svg");
        auto clip = room_->addChild(movie->create());
        clip->setName(thing.file);
        clip->setPosition(thing.x, thing.y);
        clip->setScale(thing.scale);
    }
}

void PlazaPage::buildDialog() {
    dialog_ = addChild(make<Sprite>());
    dialog_->setName("dialog");
    dialog_->setFilters({Filter::dropShadow(6, 90, Colors::Ink, 0.45, 24, 24)});
    if (Ref<DisplayObject> back = movieAt("art/ui/dialog.svg")->create("Dialog_BackgroundInner")) {
        back->setWidth(kDialogWidth);
        back->setHeight(kDialogHeight);
        dialog_->addChild(back);
    }
    dialog_->addChild(textAt(40, 3, kDialogWidth - 80, Klocalefont::BLACK, 20, Colors::Cream))
        ->setText("Arcadia Boardwalk");
    dialog_->addChild(textAt(30, 62, kDialogWidth - 60, Klocalefont::NORMAL, 16, Colors::Plum))
        ->setText("The lanterns are lit and the fountain is running. Have a look around!");
    addButton("button-secondary", "To the café", 30, 146, 164, {this, [this] { look(-400); }});
    addButton("button-primary", "To the theatre", 206, 146, 164, {this, [this] { look(400); }});
    addButton("button-close", "", kDialogWidth - 17, 12, 0, {this, [this] { dialog_->setVisible(false); }})
        ->setName("close");
}

Ref<Clip> PlazaPage::addButton(const std::string& file, const std::string& label, double x, double y, double width,
                               Callback<void()> onClick) {
    MoviePtr movie = movieAt("art/ui/" + file + ".svg");
    const std::string name = file.substr(file.find('-') + 1);
    auto button = as<Clip>(movie->create(name));
    if (!button) button = make<Clip>();
    auto holder = dialog_->addChild(make<Sprite>());
    holder->setPosition(x, y);
    holder->addChild(button);
    if (width > 0) button->setWidth(width);
    if (!label.empty()) {
        holder->addChild(textAt(0, 7, width, Klocalefont::BLACK, 16, Colors::Paper))->setText(label);
    }
    holder->setButtonMode(true);
    holder->setMouseChildren(false);
    button->gotoAndStop("up");
    const auto shows = [button = Weak<Clip>(button)](const char* frame) {
        return [button, frame] {
            if (button) button->gotoAndStop(frame);
        };
    };
    holder->listen("rollOver", holder, shows("over"));
    holder->listen("rollOut", holder, shows("up"));
    holder->listen("mouseDown", holder, shows("down"));
    holder->listen("pressEnd", holder, shows("up"));
    holder->listen("click", this, [onClick] { onClick(); });
    return button;
}

void PlazaPage::setSize(double width, double height) {
    const double scale = std::max(height / kRoomHeight, width / kRoomWidth);
    room_->setScale(scale);
    width_ = width / scale;
    const double dialogScale = std::min({scale, width / (kDialogWidth + 20), height / (kDialogHeight + 20)});
    dialog_->setScale(dialogScale);
    dialog_->setPosition(std::round((width - kDialogWidth * dialogScale) / 2),
                         std::round((height - kDialogHeight * dialogScale) * 0.72));
    scroll();
}

void PlazaPage::look(double by) { target_ = std::clamp(target_ + by, 0.0, kRoomWidth - width_); }

void PlazaPage::scroll() {
    const double to = std::clamp(target_, 0.0, std::max(0.0, kRoomWidth - width_));
    scrollX_ = std::abs(to - scrollX_) < 0.5 ? to : scrollX_ + (to - scrollX_) * 0.12;
    room_->setX(-std::round(scrollX_ * room_->scaleX()));  // by whole pixels, or every picture would be made anew
}

}  // namespace zantalia
