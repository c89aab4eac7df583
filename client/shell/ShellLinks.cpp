// Internal links: "profile/comments?userid=42", "place/cafe", "dialog/whatsnew".
#include <map>
#include <set>

#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/text/HelperString.h"
#include "client/core/web/URLHelper.h"
#include "client/core/web/URLQueryString.h"
#include "client/diag/Output.h"
#include "client/model/CacheSystemInfo.h"
#include "client/protocol/CrashReportMobile.h"
#include "client/quests/QuestHintDisplay.h"
#include "client/shell/Places.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellExternalComponents.h"
#include "client/shell/ShellMenus.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ShellPages.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellSettings.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/ui/SpriteButton.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

struct Shell::Links {
    // One link, taken apart.
    struct Link {
        explicit Link(const std::string& text) : text(text) {
            std::size_t question = text.find('?');
            key = text.substr(0, question);
            std::size_t slash = key.find('/');
            if (slash != std::string::npos && slash > 0) {
                path = key.substr(slash + 1);
                key.resize(slash);
            }
            if (question == std::string::npos) return;
            std::string variables = text.substr(question + 1);
            for (const std::string& pair : HelperString::split(variables.substr(0, variables.find('?')), '&')) {
                std::size_t equals = pair.find('=');
                if (equals == std::string::npos) throw std::invalid_argument("A variable without a value: " + pair);
                vars[URLHelper::decode(pair.substr(0, equals))] = URLHelper::decode(pair.substr(equals + 1));
            }
        }
        std::string var(const std::string& name) const {
            auto found = vars.find(name);
            return found == vars.end() ? std::string() : found->second;
        }
        int number(const std::string& name) const { return int(HelperString::toNumber(var(name)).value_or(0)); }

        std::string text, key, path;
        std::map<std::string, std::string> vars;
    };
    using Target = void (*)(Shell&, const Link&);

    static void place(Shell& shell, const Link& link) {
        shell.gotoPlace({.room = link.path,
                         .owner = link.number("owner"),
                         .details = Place::parseDetails(link.var("details")),
                         .from = link.var("landing")});
    }
    static void party(Shell& shell, const Link& link) {
        Place* place = Places::getPlaceByID(link.number("placeid"));
        if (!place) throw std::invalid_argument("No such place");
        shell.ui_->forgetToast("menu/events");  // he has chosen one
        auto party = HelperString::toWholeNumber(link.var("partyid"));
        shell.gotoPlayerLocation(PlayerLocation(
            link.number("hostid"), place->getName(), place->getDisplayName().toString(), link.number("ownerid"),
            link.number("server"), Place::parseDetails(link.var("details")), Long::from64(party.value_or(0))));
    }
    static void payment(Shell& shell, const Link& link) {
        static const std::map<std::string, const char*> dialogs = {
            {"buygems", "buygems"},
            {"zong", "mobilePayment"},
            {"mobile", "mobilePayment"},
            {"upsell", "paymentUpsell"},
            {"devuzavi", "devuzavi"}};
        if (link.path == "10dollar") {
            return URLHelper::openWindow(
                Interface::hostPathOffset() + "payment.jsp?promote=true&env=" + Kenv::current().toString() +
                "&locale=" + GlobalStringResources::getLocale());
        }
        auto dialog = dialogs.find(link.path);
        shell.showDialog(dialog == dialogs.end() ? "payment" : dialog->second);
    }
    static Ref<runtime::DisplayObject> partyButton(Shell& shell) {
        constexpr int kWidth = 100, kHeight = 30;
        return runtime::make<SpriteButtonText>(
            Kbutton::BigOrange(), LS("shell.events.go_cap"),
            Btncontrol::Function(&shell, [&shell] { shell.ui_->openMenu("events"); }), kWidth, kHeight);
    }
    static void toaster(Shell& shell, const Link& link) {
        const Date until = std::atoll(link.var("until").c_str());
        shell.showToasterMessage(
            {.text = link.var("text"),
             .icon = link.var("icon"),
             .link = link.var("link"),
             .priority = 1,
             .button = link.var("button") == "true" ? partyButton(shell) : nullptr,
             .color = std::uint32_t(std::strtoul(link.var("color").c_str(), nullptr, 0)),
             .isTrue = [until] { return !until || CacheSystemInfo::now() < until; }});
    }
    static void contest(Shell& shell, const Link& link) {
        shell.gotoPlace(
            {.room = Place::kPlaceCatwalk, .details = {{Tag::kDBContestID, Types::INTEGER, link.number("id")}}});
    }
    static void photo(Shell& shell, const Link& link) {
        if (!shell.getMe()->canUseCamera()) {
            shell.showPopup(
                LS("shell.locked.title"), LS("shell.locked.camera", LockedFeatures::kUseCamera.getLevelRequired()));
            return;
        }
        std::vector<std::string> sides = HelperString::split(link.var("rect"), ',');
        sides.resize(4);
        auto side = [&](int i) { return HelperString::toNumber(sides[std::size_t(i)]).value_or(0); };
        runtime::Rect stage{0, 0, stage2d()->width(), stage2d()->height()};
        runtime::Rect part = stage.intersected({side(0), side(1), side(2), side(3)});
        if (part.width >= 1 && part.height >= 1) shell.ui_->capturePicture(part);
    }
    static void topBar(Shell& shell, const Link& link) {
        auto options = runtime::make<NamedValues>();
        for (const auto& [name, value] : link.vars) options->set(name, value);
        shell.ui_->updateTopBar(options);
    }
    static void web(Shell& shell, const Link& link) {
        std::string social = ShellSettings::getInstance()->socialDomain();
        bool fSocial = !social.empty() && link.text.find(social + "/") != std::string::npos;
        if (!fSocial || !shell.getMe()->isYoung()) URLHelper::openWindow(link.text, fSocial ? "_top" : "_blank");
    }

    static void forum(Shell&, const Link&) {
        std::string host = ShellSettings::getInstance()->forumHost();
        if (!host.empty()) URLHelper::openWindow(host + "/forums");
    }

    static const std::map<std::string, Target>& table();
};

const std::map<std::string, Shell::Links::Target>& Shell::Links::table() {
    using S = Shell;
    using L = Link;
    static const std::map<std::string, Target> targets = {
        {"profile",
         [](S& s, const L& l) {
             s.showProfile(l.path, l.number("userid"), l.var("track"), !l.var("imagecap").empty());
         }},
        {"account", [](S& s, const L& l) { s.showSettings(l.path); }},
        {"world", &place},
        {"place", &place},
        {"party", &party},
        {"game", [](S& s, const L& l) { s.gotoGame(l.path, l.var("wrapper")); }},
        {"condo", [](S& s, const L& l) { s.gotoCondo(l.number("userid"), l.var("room")); }},
        {"home", [](S& s, const L&) { s.gotoHome(); }},
        {"garden", [](S& s, const L& l) { s.gotoCondo(l.number("userid"), "condos/garden1"); }},
        {"payment", &payment},
        {"toaster", &toaster},
        {"dialog", [](S& s, const L& l) { s.showDialog(l.path, l.number("userid")); }},
        {"menu", [](S& s, const L& l) { s.ui_->openMenu(l.path, l.var("submenu")); }},
        {"shop", [](S& s, const L& l) { s.openShop(l.path); }},
        {"contest", &contest},
        {"npc", [](S& s, const L& l) { s.gotoNpc(l.number("userid")); }},
        {"photo", &photo},
        {"questevent", [](S& s, const L& l) { s.sendQuestEvent(l.path); }},
        {"questhint", [](S& s, const L& l) { s.showQuestHint(l.path); }},
        {"whisperchat", [](S& s, const L& l) { s.showChat(l.number("userid")); }},
        {"updatetopbar", &topBar},
        {"updatetotems", [](S& s, const L&) { s.ui_->updateTotems(); }},
        {"notifyBetPlaced", [](S&, const L&) {}},  // nothing shows what is left of a charm
        {"show_food_menu", [](S& s, const L& l) { s.ui_->openMenu("buy_food", l.var("fPartySet")); }},
        {"show_radio_selector",
         [](S& s, const L&) {
             if (WorldClientInterface* room = s.world_->worldInterface()) room->showRadioSelector();
         }},
        {"setsleep", [](S& s, const L& l) { s.setSleepEnabled(l.var("enabled") == "true"); }},
        {"verifyemail", [](S& s, const L&) { s.showEmailVerifyPopup(); }},
        {"prizecentral", [](S& s, const L&) { s.gotoPrizes(); }},
        {"prizes", [](S& s, const L&) { s.gotoPrizes(); }},
        {"invalidateinventory", [](S& s, const L&) { s.updateInventory(); }},
        {"logout", [](S& s, const L&) { s.logout(); }},
        {"reload", [](S& s, const L&) { s.reload(); }},
        {"restart", [](S& s, const L&) { s.restart(); }},
        {"reset", [](S& s, const L&) { s.hardReset(); }},
        {"forum", &forum},
        {"blog",
         [](S&, const L&) {
             URLHelper::openWindow(
                 Interface::hostPathOffset() + "linkpage.jsp?page=blog&env=" + Kenv::current().toString());
         }},
        {"worldmap",
         [](S& s, const L&) {
             if (s.extras_) s.extras_->showWorldMap();
         }},
        {"http:", &web},
        {"https:", &web},
        {"hidechat", [](S& s, const L&) { s.ui_->closeAll(); }},
    };
    return targets;
}

bool Shell::doLink(const std::string& link, const LinkParameter& parameter) {
    if (link == "worldevent" && parameter.event) {
        world_->dispatchEventToWorld(*parameter.event);
        return true;
    }
    CrashReportMobile::writeEntrySystemLink(link);
    try {
        Links::Link parts(link);
        auto target = Links::table().find(parts.key);
        if (target == Links::table().end()) return false;
        target->second(*this, parts);
        return true;
    } catch (const std::exception& error) {
        Output::warn("The link " + link + " failed: " + error.what());
        return false;
    }
}

static std::set<std::string>& pageLinks() {
    static std::set<std::string> links;
    return links;
}

void ShellPages::add(const std::string& link) { pageLinks().insert(link); }

const std::set<std::string>& ShellPages::links() { return pageLinks(); }

bool ShellPages::has(const std::string& link) { return pageLinks().contains(link); }

bool Shell::isReady(const std::string& link) {
    const std::string page = link.substr(0, link.find('?'));
    const std::size_t slash = page.find('/');
    const std::string key = page.substr(0, slash), path = slash == std::string::npos ? "" : page.substr(slash + 1);
    if (key == "menu") return ShellMenus::fReady(path);
    if (key == "dialog") return ShellDialogs::find(path);
    if (key == "payment") return ShellDialogs::find(path == "buygems" ? path : key);
    if (key == "profile" || key == "account") return ShellPages::has(page);
    if (key != "place") return true;
    const Place* place = Places::getPlace(path);
    return place && (!place->isFuture() || ShellSettings::isFutureOn());
}

// Links that do something instead of showing it. The program follows its own; one that comes with the start, from a web
// page or a letter, must not log anybody out.
static bool fOnlyLeads(const std::string& link) {
    static const std::set<std::string> leading = {
        "profile", "account",     "world",        "place",          "party",
        "game",    "condo",       "home",         "garden",         "payment",
        "dialog",  "menu",        "shop",         "contest",        "npc",
        "forum",   "blog",        "prizes",       "worldmap",       "http:",
        "https:",  "whisperchat", "prizecentral", "show_food_menu", "show_radio_selector"};
    return leading.contains(link.substr(0, link.find_first_of("/?")));
}

// By the name of a menu or a dialog, or by a link.
void Shell::openScreen(const std::string& name) {
    if (ShellMenus::find(name)) {
        ui_->openMenu(name);
    } else if (ShellDialogs::find(name)) {
        showDialog(name);
    } else if (!fOnlyLeads(name) || !SystemLink::navigateTo(name)) {
        Output::error("There is no screen \"" + name + "\"");
    }
}

void Shell::showProfile(const std::string& tab, int userid, const std::string& tracking, bool fImageCapture) {
    ui_->showTopBar(true);
    if (userid == 0 || userid == ShellPlayers::useridMe()) ui_->forgetToast("profile/" + tab);
    TrackPath track = tracking.empty() ? TrackPath() : TrackPath({Trk{tracking}});
    if (extras_) extras_->showProfile(userid, tab, track, fImageCapture);
}

void Shell::showSettings(const std::string& tab) {
    if (extras_) extras_->showAccountCenter(tab);
}

bool Shell::hideSettings() {
    if (!extras_ || !extras_->isShowingAccountCenter()) return false;
    extras_->hideAccountCenter();
    return true;
}

void Shell::gotoPrizes() {
    if (extras_) extras_->showPrizeWheel();
}

void Shell::openShop(const std::string& type) {
    if (type == "auction") {
        ui_->openMenu(type);
    } else if (type == "omni" || type == "marketplace" || type == "marketplace_stampbook" || type == "platinum") {
        showDialog("shop." + type);
    }
}

void Shell::showChat(int userid) {
    if (userid > 0 && checkWhisperChatPermission(userid)) ui_->replyToWhisperChat(userid);
}

}  // namespace zantalia
