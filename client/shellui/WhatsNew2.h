#pragma once
#include <optional>
#include <vector>

#include "client/core/time/Time.h"
#include "client/ui/ScrollableTabPane.h"
#include "runtime/Sprite.h"
#include "runtime/Xml.h"

namespace zantalia {

class ImageLoadHelper;
class LoadHelper;
class Player;

// One piece of news: whom it is for, what it says and where it leads.
class WhatsNewItem : public runtime::Shared {
public:
    void readFromXML(const runtime::Xml& element);
    bool shouldShow(Date serverTime, const Player& player) const;
    bool isTop() const { return top_; }
    // "2025-12-18" or "2025-12-18 20:00", by the device's clock.
    static std::optional<Date> readDate(const std::string& text);

    const std::string& picture() const { return file_; }
    const std::string& link() const { return link_; }  // empty: it leads nowhere
    const std::string& title() const { return title_; }
    const std::string& text() const { return long_; }
    std::optional<Date> date() const { return date_; }

private:
    std::string file_, link_, title_, long_, who_, partner_, world_;
    int age_ = 0;
    bool partners_ = true, top_ = false;
    std::optional<Date> date_, expires_;
};

// Greets the player with the news of the day, and says what waits for him.
class WhatsNew2 : public runtime::Sprite {
public:
    static constexpr int kWidth = 712, kHeight = 540, kMargin = 16;

    WhatsNew2();
    ~WhatsNew2() override;

    void show(Date serverTime, int unreadEmail = 0, int unreadComments = 0, int eventsToday = 0);
    void setNewEmail(int count) { addCountToButton("messages", count); }
    void setNewComments(int count) { addCountToButton("comments", count); }
    void setEventsToday(int count) { addCountToButton("events", count); }
    void close();

    // Without what hangs over its edges.
    double width() const override { return kWidth * scaleX(); }
    double height() const override { return kHeight * scaleY(); }

    using Items = std::vector<Ref<WhatsNewItem>>;
    // What he sees of all these. Top news come alone, while they last.
    static Items chosenFor(const Player& player, Date serverTime, const Items& all);
    static int getNumNewGames();  // of this world
    // On another day than the last time.
    static bool shouldShow(Date lastSeen, Date now) { return Time::compareDays(lastSeen, now) != 0; }

private:
    struct Panel {
        Ref<WhatsNewItem> item;
        Ref<runtime::Sprite> sprite;
        Ref<runtime::Sprite> pictureHolder;
        Ref<ImageLoadHelper> picture;  // none until it is needed
    };

    void addTopBar();
    void addGoldenKey();
    void addCountToButton(const std::string& name, int count);
    void onNews(LoadHelper& loader);
    void buildItems();
    Panel createPanel(const Ref<WhatsNewItem>& item);
    void ensureImagesLoaded();
    void follow(const std::string& link);

    Date serverTime_ = 0;
    Ref<LoadHelper> loader_;
    bool fShown_ = false;
    Ref<LocaleTextField> welcome_;
    Ref<runtime::Sprite> topBar_;
    std::vector<Panel> panels_;
    Ref<ScrollableTabPane> list_;
};

}  // namespace zantalia
