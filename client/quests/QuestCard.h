#pragma once
#include <string>
#include <vector>

#include "client/core/localization/LString.h"
#include "client/ui/Btncontrol.h"
#include "client/ui/Colors.h"
#include "runtime/TextFormat.h"

namespace zantalia {

class LocaleTextField;
class QuestReward;

// The card on which quests are offered, told and paid: who speaks at the top, then rows from the top down. Raises
// "stop" for its X and Escape, and whatever its buttons say.
class QuestCard : public runtime::Sprite {
public:
    static constexpr double kMargin = 14, kHeader = 40;
    static constexpr std::uint32_t kInk = Colors::Ink, kPaleInk = Colors::Violet;

    explicit QuestCard(double width = 300);

    void setSpeaker(int npcUserID, const FString& title);
    Ref<LocaleTextField> addText(const FString& text, double size = 14, std::uint32_t color = kInk, bool fBold = false);
    void addRow(const Ref<DisplayObject>& row, double gap = 8);
    // Side by side below the last row, from resize() on; of several, the last one is what most will press.
    void addButton(const FString& label, Btncontrol::Function onClick);
    void addButton(const FString& label, const char* event);
    void addCloseButton();
    void addLine();
    void clearRows();
    // Draws the card around what it holds.
    virtual void resize();
    virtual void close();

    double width() const override { return width_ * scaleX(); }
    double height() const override { return height_ * scaleY(); }
    double inner() const { return width_ - 2 * kMargin; }
    double legible(double size) const;  // for letters: on phones the whole card is larger already

protected:
    double width_, height_ = 0;
    Ref<Sprite> rows_, paper_;

private:
    void say(const char* event);
    void hearEscape();

    Ref<Sprite> head_;
    Ref<LocaleTextField> title_;
    Ref<DisplayObject> close_;
    struct Button {
        FString label;
        Btncontrol::Function onClick;
    };
    void makeButtons();

    std::vector<Button> buttons_;
    Ref<Sprite> buttonRow_;
    double nextY_ = 0;
};

// Art of the library in a square of that size.
Ref<runtime::Sprite> makeQuestIcon(std::string_view name, double size);

// "12 x Snowball" with its picture.
class QuestRewardRow : public runtime::Sprite {
public:
    QuestRewardRow(const QuestReward& reward, double width);
    static FString textOf(const QuestReward& reward);
};

}  // namespace zantalia
