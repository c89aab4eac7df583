#pragma once
#include "client/profile/FamilyRequests.h"
#include "client/profile/ProfileEvents.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/StaysTrue.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

class WaitBox;
class Player;
class Profile;

// A box on the page about somebody: a title, and a small pen where whoever looks may write.
class SpriteAboutPane : public runtime::Sprite {
public:
    SpriteAboutPane(int width, int height, const FString& title);
    double height() const override { return height_; }
    double width() const override { return width_; }

protected:
    static constexpr int kMargin = 12, kContentTop = 36;
    void addPen(const char* name, Btncontrol::Function onClick);
    void setBoxHeight(int height);
    Ref<LocaleTextField> addText(const FString& text, double y, bool fQuiet = false);

    const int width_;
    int height_;

private:
    Ref<runtime::Sprite> box_;
};

// What a player or crew says, up to a thousand letters. Who may write does so in its place.
class SpriteDescription : public SpriteAboutPane {
public:
    SpriteDescription(int width, Profile& profile, bool fPrivate, bool fMayEdit);

private:
    std::string& words() const;
    void showWords();  // also in place of the field
    void edit();
    void save();
    void askToReplace();
    void send();
    void goOnWriting();
    void onUpdated(EventReceivedUpdateDetails& event);

    Profile& profile_;
    const bool fPrivate_, fMayEdit_;
    std::string before_, shown_;
    std::string begun_;  // earlier, and not in the field yet
    Ref<runtime::Sprite> editor_;
    Ref<LocaleTextField> text_, input_;
    Ref<WaitBox> wait_;
};

// Where he is from. The owner chooses.
class SpriteCountryChooser : public SpriteAboutPane {
public:
    SpriteCountryChooser(int width, int height, Profile& profile, bool fHidden);

private:
    void edit();
    void choose(const std::string& code);

    Profile& profile_;
    Ref<LocaleTextField> name_;
    std::string here_;  // the country that he plays from, as long as he hasn't chosen one
};

// The heart he gave, his family, and how many hearts he was given.
class SpriteRelationships : public SpriteAboutPane {
public:
    SpriteRelationships(int width, Profile& profile);

private:
    void ask();
    void look();
    void showFamily(SretvalGetFamily* family);
    void addHead(int userid, const char* words);
    void build();

    Profile& profile_;
    Ref<SretvalGetFamily> family_;
    Ref<runtime::Sprite> heads_;
    int next_ = 0;
    StaysTrue true_{*this, {this, &SpriteRelationships::look}};
};

class SpriteCoins : public SpriteAboutPane {
public:
    SpriteCoins(int width, int height, Profile& profile, bool fHidden);
};

// The crew he belongs to. A tap leads there.
class SpriteMyCrew : public SpriteAboutPane {
public:
    SpriteMyCrew(int width, Profile& profile);
};

// What he was given, the newest first. A tap leads to the giver.
class SpriteGifts : public SpriteAboutPane {
public:
    SpriteGifts(int width, Profile& profile);
    bool show(const std::vector<Itemgift>& gifts);  // whether there is something new

private:
    Profile& profile_;
    std::optional<std::vector<Itemgift>> shown_;
    Ref<runtime::Sprite> gifts_;
};

}  // namespace zantalia
