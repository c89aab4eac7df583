#include "evening/Walk.h"

#include <algorithm>
#include <cstdio>
#include <regex>

#include "client/boot/Kworld.h"
#include "client/core/helpers/Escape.h"
#include "client/diag/Output.h"
#include "client/menus/ShellTopBar.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/shell/Places.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellMenus.h"
#include "client/shell/ShellPages.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/shellui/ShellUIBase.h"
#include "evening/Told.h"
#include "evening/WatchedScreen.h"
#include "evening/Words.h"
#include "runtime/Codec.h"
#include "runtime/Files.h"
#include "runtime/InputEvents.h"
#include "runtime/Inspector.h"
#include "runtime/Loop.h"
#include "runtime/Painter.h"
#include "runtime/Pictures.h"
#include "runtime/Screen.h"
#include "runtime/Script.h"
#include "runtime/TextClient.h"

using namespace runtime;
using namespace zantalia;

namespace {

constexpr int kMarlo = 97001;
constexpr double kOpens = 1200, kArrives = 2500, kCloses = 300, kLongestWay = 10000, kLongestFrame = 16;

Shell& shell() { return *ShellSingleton::shell(); }

// How many pixels differ, and by how much at most in one of their colours. In a picture of another size all do.
std::pair<int, int> difference(const Pixels& one, const Pixels& other) {
    const int count = one.width() * one.height();
    if (one.width() != other.width() || one.height() != other.height()) return {count, 255};
    int pixels = 0, most = 0;
    for (int i = 0; i < count; ++i) {
        const std::uint32_t a = one.row(0)[i], b = other.row(0)[i];
        if (a == b) continue;
        ++pixels;
        for (int shift = 0; shift < 32; shift += 8)
            most = std::max(most, std::abs(int(a >> shift & 255) - int(b >> shift & 255)));
    }
    return {pixels, most};
}

}  // namespace

Walk::Walk(Screen& screen, std::function<void(double)> pass, std::string folder, std::string like)
    : screen_(screen), pass_(std::move(pass)), folder_(std::move(folder)), like_(std::move(like)) {
    sink_ = Output::addSink([this](OutputLevel level, std::string_view text) {
        if (level == OutputLevel::Error || level == OutputLevel::Warn) complain(text);
    });
}

Walk::~Walk() { Output::removeSink(sink_); }

void Walk::complain(std::string_view fault) { faults_.emplace(fault); }

std::vector<Walk::Way> Walk::ways(const Stage& stage) {
    const auto anywhere = [](const Stage&, const DisplayObject&) { return std::optional(Point()); };
    if (!Pcache::playerMe() || !Script::find(stage, "mainButton", anywhere)) return {};
    std::vector<Way> all;
    const auto link = [&all](const std::string& text) {
        all.push_back({text, [text] { SystemLink::navigateTo(text); }});
    };
    const std::string about = "?userid=" + std::to_string(kMarlo);
    for (const std::string& name : ShellDialogs::names()) link("dialog/" + name + about);
    for (const std::string& key : ShellMenus::keys()) {
        if (ShellMenus::fReady(key)) link("menu/" + key);
    }
    for (const std::string& page : ShellPages::links()) {
        link(page);
        if (page.starts_with("profile/")) link(page + about);
    }
    for (const char* text :
         {"menu/throwables", "menu/gems", "menu/coin", "menu/directory", "shop/omni", "shop/marketplace",
          "shop/marketplace_stampbook", "shop/platinum", "shop/auction", "payment/buygems", "payment/mobile",
          "payment/upsell", "payment/devuzavi", "prizes", "verifyemail", "worldmap", "show_food_menu"}) {
        link(text);
    }
    all.push_back({"help", [] { dynamic_cast<ShellUIBase&>(shell().getUI()).getTopBar()->onClickHelp(); }});
    all.push_back({"card", [] { shell().openMiniProfile(kMarlo, 500, 300); }});
    all.push_back({"own card", [] { shell().openMiniProfile(shell().getUserId(), 500, 300); }});
    Places::forEachPlace([&all](Place& place) {
        static const std::set<std::string> kNoRooms = {"chat", "party_intro", "contests"};  // parties, and a menu
        const std::string& room = place.getName();
        const bool fGarden = room == "condos/garden1" && Kworld::current().fDazmora();  // leads to the home
        if (place.isFuture() || kNoRooms.contains(room) || fGarden) return true;
        const PlaceRequest there{.room = room, .details = place.getDetails()};  // contests end meanwhile
        const auto go = [there] { shell().gotoPlace(there); };
        all.push_back({"place/" + room + " " + std::to_string(place.getID()), go, room});
        return true;
    });
    return all;
}

void Walk::lookFor(const DisplayObject& textsIn) {
    static const std::regex kBare("[a-z][A-Za-z0-9_]*(\\.[A-Za-z0-9_]+)+|.*(\\{[0-9]\\}|\\b(null|undefined|NaN)\\b).*");
    if (!textsIn.visible()) return;
    auto* field = dynamic_cast<const TextClient*>(&textsIn);
    if (field && std::regex_match(field->text(), kBare)) complain("no words: " + field->text());
    auto* group = dynamic_cast<const Container*>(&textsIn);
    if (!group) return;
    for (const Ref<DisplayObject>& child : group->children()) lookFor(*child);
}

bool Walk::isNothingOpen() const {
    const auto* dialogs = ShellDialogContainer::getInstance();
    return dialogs && dialogs->numChildren() == 0 && !shell().childByName("popup") &&
           Script::find(screen_.stage(), "mainButton");
}

void Walk::closeAll() {
    static constexpr const char* kWaysBack[] = {
        "closeDialog", "close",      "closeButton", "closeMenu", "closeProfile",
        "closePrizes", "closeStore", "closeShop",   "closeX",    "closeStampBook",
        "Close",       "Cancel",     "Not now",     "No",        "OK"};
    SystemLink::navigateTo("hidechat");
    if (screen_.stage().softKeyboard()) screen_.stage().setFocus(nullptr);  // he puts it away
    pass_(kCloses);
    std::optional<Script::Target> way;
    const auto isThere = [&](const char* name) { return (way = Script::find(screen_.stage(), name)).has_value(); };
    for (int round = 0; round < 8 && std::ranges::any_of(kWaysBack, isThere); ++round) {
        screen_.stage().pointerMoved(way->at);
        screen_.stage().pointerPressed(way->at);
        screen_.stage().pointerReleased(way->at);
        pass_(kCloses);
    }
}

void Walk::openTwice(const Way& way) {
    std::size_t open = 0;
    for (const bool fAgain : {false, true}) {
        Loop::get().post(way.open);
        pass_(kOpens);
        const std::size_t now = Escape::open(screen_.stage()).size();
        if (fAgain && now > open) complain("opens twice");
        open = now;
    }
}

void Walk::leaveByEscape() {
    constexpr int kMost = 8;
    for (int i = 0; i < kMost && !isNothingOpen(); ++i) {
        screen_.stage().keyPressed(key::Escape);
        screen_.stage().keyReleased(key::Escape);
        pass_(kCloses);
    }
    if (!isNothingOpen()) complain("Escape doesn't lead back");
}

bool Walk::leave() {
    closeAll();
    leaveByEscape();
    return isNothingOpen();
}

bool Walk::open(const Way& way) {
    const auto isThere = [&way] { return Inspector::text("players").find(" in " + way.room) != std::string::npos; };
    Loop::get().post(way.open);
    pass_(way.room.empty() ? kOpens : kArrives);
    for (double waited = 0; !way.room.empty() && !isThere() && isNothingOpen(); waited += kOpens) {
        if (waited > kLongestWay) return false;
        pass_(kOpens);
    }
    return true;
}

void Walk::go(const Way& way) {
    auto* watched = dynamic_cast<WatchedScreen*>(&screen_);
    if (watched) watched->takeLongest();
    if (!open(way)) return complain("can't be reached, and nobody says why");
    const auto longest = watched ? watched->takeLongest() : WatchedScreen::Turn();
    if (longest.total() > kLongestFrame) {
        std::printf("%6.1f ms  %s (news %.1f, tick %.1f, drawing %.1f)\n", longest.total(), way.name.c_str(),
                    longest.news, longest.tick, longest.draw);
    }
    lookFor(screen_.stage());
    judge(way);
    std::string file = way.name + ".png";
    std::ranges::replace(file, '/', '-');
    if (!folder_.empty()) savePng(screen_.picture(), folder_ + "/" + file);
    if (!like_.empty()) compare(like_ + "/" + file);
    const std::string keys = Told::seen(file, keysInFront(screen_.stage()), shell().getMe()->getName());
    if (!keys.empty()) keys_ += keys + "\n";
    closeAll();
    if (!isNothingOpen()) return complain("no way back");
    if (!way.room.empty()) return;
    openTwice(way);
    leaveByEscape();
    closeAll();
}

// The same but for what an older cairo does at the edges of a few shapes.
void Walk::compare(const std::string& file) {
    constexpr int kPixels = 250, kMost = 16;
    const auto other = decodePicture(Files::readAnywhere(file).value_or(""));
    if (!other) return complain("no picture " + file);
    const auto [pixels, most] = difference(screen_.picture(), *other);
    if (pixels <= kPixels && most <= kMost) return;
    const std::string mine = file.substr(0, file.size() - 4) + "-other.png";
    savePng(screen_.picture(), mine);
    complain(std::to_string(pixels) + " pixels differ, by " + std::to_string(most) + " at most: " + mine);
}

// What still moves looks better in a moment.
std::vector<Eyes::Fault> Walk::faults() {
    std::vector<Eyes::Fault> faults = eyes_.look(screen_.stage());
    for (int round = 0; round < 2 && !faults.empty(); ++round) {
        pass_(kCloses);
        const std::vector<Eyes::Fault> now = eyes_.look(screen_.stage());
        std::erase_if(faults, [&now](const Eyes::Fault& fault) { return std::ranges::find(now, fault) == now.end(); });
    }
    return faults;
}

void Walk::judge(const Way& way) {
    for (const Eyes::Fault& fault : faults()) {
        if (seen_.insert(fault.what).second) eyes_.tell(way.name, fault, folder_);
    }
}

int Walk::countFaults() {
    int count = 0;
    for (const Way& way : ways(screen_.stage())) {
        faults_.clear();
        go(way);
        for (const std::string& fault : faults_) std::fprintf(stderr, "%s: %s\n", way.name.c_str(), fault.c_str());
        count += int(faults_.size());
        if (!isNothingOpen()) break;
    }
    return count + int(seen_.size());
}
