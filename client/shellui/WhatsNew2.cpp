#include "client/shellui/WhatsNew2.h"

#include <ctime>
#include <span>

#include "client/assets/ArtLibrary.h"
#include "client/assets/ImageLoadHelper.h"
#include "client/assets/LoadHelper.h"
#include "client/assets/Night.h"
#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/core/web/SystemLink.h"
#include "client/core/web/URLHelper.h"
#include "client/menus/ItemCounter.h"
#include "client/model/Game.h"
#include "client/model/GoldenKey.h"
#include "client/quests/Quest.h"
#include "client/shell/Places.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellSettings.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TileButton.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static constexpr double kListX = 20, kListY = 108, kListWidth = 676, kListHeight = 400;
static constexpr double kPanelWidth = 655, kPanelHeight = 76, kPanelGap = 4, kPictureHeight = 72;
static constexpr double kButtonWidth = 144, kButtonHeight = 45;

static const ShellDialogs::Entry kNewsDialog("whatsnew", [](Shell& shell, int) -> Ref<DisplayObject> {
    if (ShellDialogContainer::getInstance()->numChildren() > 0) return nullptr;
    const PlayerState& state = ShellPlayers::getMyState();
    auto news = make<WhatsNew2>();
    news->show(shell.getServerTime().value_or(Clock::date()), state.unreadEmails, state.newComments);
    return news;
});

// The news of this day, whoever reads them.
static std::vector<Ref<WhatsNewItem>>& newsItems() {
    static std::vector<Ref<WhatsNewItem>> items;
    static Date day = 0;
    const Date now = Clock::date();
    if (WhatsNew2::shouldShow(std::exchange(day, now), now)) items.clear();
    return items;
}

// --- one item ---

std::optional<Date> WhatsNewItem::readDate(const std::string& text) {
    std::tm time = {};
    const int parts = std::sscanf(
        text.c_str(), "%d-%d-%d %d:%d", &time.tm_year, &time.tm_mon, &time.tm_mday, &time.tm_hour, &time.tm_min);
    if (parts < 3) return std::nullopt;
    time.tm_year -= 1900;
    time.tm_mon -= 1;
    time.tm_isdst = -1;
    const std::time_t seconds = std::mktime(&time);
    return seconds == -1 ? std::nullopt : std::optional(Date(seconds) * 1000);
}

void WhatsNewItem::readFromXML(const Xml& element) {
    file_ = element["file"];
    link_ = lowerCase(element["link"]) == "none" ? "" : element["link"];
    title_ = element["title"];
    long_ = element["long"];
    who_ = element["who"];
    age_ = std::atoi(element["age"].c_str());
    partner_ = element["partner"];
    world_ = element["world"];
    partners_ = element["partners"] != "false";
    top_ = element["top"] == "true";
    date_ = readDate(element["date"]);
    expires_ = readDate(element["expires"]);
}

bool WhatsNewItem::shouldShow(Date serverTime, const Player& player) const {
    if (date_ && serverTime < *date_) return false;
    if (expires_ && serverTime >= *expires_) return false;
    if (!world_.empty() && Kworld::fromName(world_) != Kworld::current()) return false;
    if (who_ != "all" && double(player.level) > HelperString::toNumber(who_).value_or(0)) return false;
    if ((age_ == 18 && !player.isAdult()) || (age_ == 13 && player.isYoung())) return false;
    if (!partner_.empty()) return partner_ == Kenv::current().toString();
    return partners_ || Kenv::current() == Kenv::Home || Kenv::current() == Kenv::Affiliate;
}

// --- the panel ---

static Ref<LocaleTextField> addNewsText(Container& parent, const FString& text, const char* font, double size,
                                        double width, TextAlign align = TextAlign::Left) {
    TextFormat format = TextHelper::setFormat(size, font, Colors::Cream);
    format.align = align;
    auto field = make<LocaleTextField>();
    field->setDefaultTextFormat(format);
    field->setMultiline(true);
    field->setWordWrap(true);
    field->setWidth(width);
    field->setAutoSize(TextField::AutoSize::Left);
    field->setMouseEnabled(false);
    field->setText(text);
    parent.addChild(field);
    return field;
}

WhatsNew2::WhatsNew2() {
    if (!newsItems().empty()) return;
    loader_ = make<LoadHelper>(
        std::vector{URLHelper::urlWithVersion(Interface::cdnPathOffset() + "config/whatsnew.xml")},
        LoadHelper::Complete(this, &WhatsNew2::onNews));
}

WhatsNew2::~WhatsNew2() = default;

void WhatsNew2::onNews(LoadHelper& loader) {
    Items all;
    for (const Xml& element : loader.getXML(0).children("new")) {
        all.push_back(make<WhatsNewItem>());
        all.back()->readFromXML(element);
    }
    const auto others = std::ranges::stable_partition(all, &WhatsNewItem::isTop);
    Chance::shuffle(std::span(all.begin(), others.begin()), Chance::series());
    newsItems() = all;
    if (fShown_) buildItems();
}

void WhatsNew2::show(Date serverTime, int unreadEmail, int unreadComments, int eventsToday) {
    serverTime_ = serverTime;
    removeChildren();
    auto background = addChild(ArtLibrary::create("CMNavBackground"));
    background->setWidth(kWidth);
    background->setHeight(kHeight);
    auto close = make<ShapedButton>("ui/button-close.svg", "close", Btncontrol::Function(this, &WhatsNew2::close));
    close->setName("closeButton");
    close->setPosition(kWidth - close->width() * 5 / 6, -close->height() / 6);
    addNewsText(*this, LS("shell.whatsnew.title"), Klocalefont::BOLD, 26, 300)->setPosition(kMargin, kMargin);
    welcome_ = addNewsText(*this, LS("shell.whatsnew.welcome", Quest::nameToSay(*ShellPlayers::getMe())),
                           Klocalefont::NORMAL, 14, 320, TextAlign::Right);
    welcome_->setPosition(close->x() - kMargin - 320, 22);
    addChild(close);
    addTopBar();
    setNewEmail(unreadEmail);
    setNewComments(unreadComments);
    setEventsToday(eventsToday);
    addCountToButton("games", getNumNewGames());
    fShown_ = true;
    if (!newsItems().empty()) buildItems();
}

// What waits for the player himself.
void WhatsNew2::addTopBar() {
    topBar_ = addChild(make<Sprite>());
    topBar_->setPosition(kMargin, 56);
    double x = 0;
    for (const ShellSettings::WhatsNewButton& entry : ShellSettings::kWhatsNewButtons) {
        auto button = topBar_->addChild(make<Sprite>());
        button->setName(entry.name);
        button->setX(x);
        x += kButtonWidth;
        auto glow = button->addChild(make<Sprite>());
        DrawUtils::fillRoundRect(glow->graphics(), 0, 0, kButtonWidth, kButtonHeight, Colors::White, 12);
        glow->setAlpha(0);
        button->listen("rollOver", glow, [g = glow.get()] { g->setAlpha(0.2); });
        button->listen("rollOut", glow, [g = glow.get()] { g->setAlpha(0); });
        auto icon = button->addChild(ArtLibrary::create(entry.icon));
        SpriteHelper::scaleToFit(*icon, 28, 28);
        SpriteHelper::centerUsingImageBounds(*icon, 24, int(kButtonHeight / 2));
        auto label = addNewsText(*button, LS(entry.textKey), Klocalefont::BOLD, 15, kButtonWidth - 36);
        label->setKeepWordsWhole(true);
        label->setPosition(46, (kButtonHeight - label->height()) / 2);
        button->setMouseChildren(false);
        button->setButtonMode(true);
        button->listen("click", this, [link = entry.link] { SystemLink::navigateTo(link); });
    }
    addGoldenKey();
}

// The key that he found, and when it opens its door. On a phone these words have room where he is welcomed.
void WhatsNew2::addGoldenKey() {
    constexpr int kPicture = 30, kText = 104;
    const GoldenKey& key = GoldenKey::getInstance();
    if (!key.isPickedUp() || !key.getItem()) return;
    const double left = kWidth - 2 * kMargin - kPicture - kText - 2;
    auto picture = topBar_->addChild(make<SpriteLoader>(kPicture, kPicture, key.getItem()->getInventoryImageURL()));
    picture->setPosition(left, (kButtonHeight - kPicture) / 2);
    const bool fReady = key.canClaimPrize(serverTime_);
    const FString words =
        fReady ? FString(LS("shell.goldenkey.ready")) : LS("shell.goldenkey.activates", key.getTargetDate());
    if (TextHelper::isOnPhone()) {
        welcome_->setText(words);
        return welcome_->setY(topBar_->y() - welcome_->height());
    }
    auto text = addNewsText(*topBar_, words, Klocalefont::BOLD, 11.5, kText);
    text->setPosition(left + kPicture + 2, (kButtonHeight - text->height()) / 2);
}

int WhatsNew2::getNumNewGames() {
    int count = 0;
    Game::forEachGame([&count](const Game& game) {
        count += game.kworld() == &Kworld::current() && game.isNew() && (!game.isFuture() || Future::fEnabled());
    });
    return count;
}

void WhatsNew2::addCountToButton(const std::string& name, int count) {
    auto button = topBar_ ? dynamic_cast<Container*>(topBar_->childByName(name)) : nullptr;
    if (!button || count <= 0) return;
    auto counter = dynamic_cast<ItemCounter*>(button->childByName("count"));
    if (!counter) {
        counter = button->addChild(make<ItemCounter>()).get();
        counter->setName("count");
        counter->setPosition(35, 12);
    }
    counter->set(count);
}

// --- the list ---

WhatsNew2::Items WhatsNew2::chosenFor(const Player& player, Date serverTime, const Items& all) {
    Items chosen = all;
    std::erase_if(chosen, [&](const auto& item) { return !item->shouldShow(serverTime, player); });
    if (std::ranges::any_of(chosen, &WhatsNewItem::isTop)) {
        std::erase_if(chosen, [](const auto& item) { return !item->isTop(); });
    }
    return chosen;
}

void WhatsNew2::buildItems() {
    list_ = addChild(make<ScrollableTabPane>(
        int(kListWidth), int(kListHeight),
        ScrollableTabPane::Options{.fScroll = true, .topMargin = 0, .bottomMargin = 0, .alpha = 0}));
    list_->setPosition(kListX, kListY);
    list_->listen(ScrollableTabPane::SCROLLPOS_CHANGED, this, &WhatsNew2::ensureImagesLoaded);
    double y = 0;
    for (const Ref<WhatsNewItem>& item : chosenFor(*ShellPlayers::getMe(), serverTime_, newsItems())) {
        panels_.push_back(createPanel(item));
        panels_.back().sprite->setY(y);
        y += panels_.back().sprite->height() + kPanelGap;
        list_->insert(panels_.back().sprite);
    }
    list_->updateScrollBar(int(y));
    ensureImagesLoaded();
}

WhatsNew2::Panel WhatsNew2::createPanel(const Ref<WhatsNewItem>& item) {
    constexpr double textX = 205;
    auto sprite = make<Sprite>();
    sprite->setName(item->link());
    auto title = addNewsText(*sprite, LS(item->title()), Klocalefont::BOLD, 16, kPanelWidth - 290);
    title->setPosition(textX, 6);
    auto text = addNewsText(*sprite, LS(item->text()), Klocalefont::NORMAL, 13, kPanelWidth - 240);
    const double below = title->y() + title->height();
    text->setPosition(textX, std::max(below, ((below + 4) / 2 + kPanelHeight) / 2 - text->height() / 2));
    if (item->date()) {
        const std::string day = Time::formatDate(item->date(), LS("format.date.noseed").toString());
        auto date = addNewsText(*sprite, FS(day), Klocalefont::NORMAL, 12, 150, TextAlign::Right);
        date->setPosition(kPanelWidth - 160, 8);
        date->setAlpha(0.8);
    }
    const double height = std::max(kPanelHeight, text->y() + text->height() + 6);
    DrawUtils::fillRoundRect(
        sprite->graphics(), 0, 0, kPanelWidth, height, Night::color(ShellSettings::kWhatsNewPanelColor), 14, 0.5);
    auto holder = sprite->addChild(make<Sprite>());
    holder->setPosition(4, (height - kPictureHeight) / 2);
    sprite->setMouseChildren(false);
    if (!item->link().empty()) {
        sprite->setButtonMode(true);
        sprite->listen("click", this, [this, link = item->link()] { follow(link); });
    }
    return {item, sprite, holder, nullptr};
}

void WhatsNew2::ensureImagesLoaded() {
    for (Panel& panel : panels_) {
        const double at = panel.sprite->y() - list_->getScrollPosition();
        if (at < -panel.sprite->height() || at > kListHeight || panel.picture || panel.item->picture().empty())
            continue;
        panel.picture = make<ImageLoadHelper>(
            std::vector{Interface::getPathGameImages() + panel.item->picture()},
            ImageLoadHelper::Loaded(
                panel.pictureHolder, [holder = panel.pictureHolder.get()](ImageLoadHelper& loader, int) {
                    if (loader.getContent(0)) holder->addChild(loader.getContent(0));
                }));
        panel.picture->load();
    }
}

// --- where it leads ---

void WhatsNew2::follow(const std::string& link) {
    const Ref<WhatsNew2> keep(this);
    const Ref<Player> me = ShellPlayers::getMe();
    const std::string kind = link.substr(0, link.find('/'));
    std::string target = link;
    if (kind == "crew") {
        target = me->crewID > 0 ? "profile/about?userid=" + std::to_string(me->crewID)
                                : "place/districts/electric_avenue/crew";
    } else if (kind == "residentitem") {
        target = me->isMember ? "condo" : "payment/upgrade";
    } else if (kind == "place") {
        const Place* place = Places::getPlace(link.substr(std::min(link.size(), kind.size() + 1)));
        if (place && place->isLocked()) target = "menu/places";
    }
    close();
    SystemLink::navigateTo(target);
}

void WhatsNew2::close() {
    const Ref<WhatsNew2> keep(this);
    dispatchEvent(Event("close", true));
    removeFromParent();
}

}  // namespace zantalia
