#pragma once
#include <variant>

#include "client/quests/QuestCard.h"

namespace zantalia {

class Quest;

// What an inhabitant says to the player, with a tail that points at his mouth. Raises "next" and "stop".
class QuestDialogUI : public QuestCard {
public:
    // The quest that it is about, all open quests, or only who speaks.
    using Subject = std::variant<int, Ref<Quest>, std::vector<Ref<Quest>>>;

    // "accept", "progress", "nothing" or "maxopen".
    static Ref<QuestDialogUI> createDialog(std::string_view type, const Subject& subject, const std::string& playerName,
                                           int speaker = 0);
    // The dialogs lie at the left of who speaks.
    static void setLeft(bool fLeft);

    QuestDialogUI();
    void resize() override;

private:
    void offer(Quest& quest);
    void tellProgress(Quest& quest, int speaker);
    void sayNothing(int npcUserID, const std::string& playerName);
    void refuse(const std::vector<Ref<Quest>>& open, const std::string& playerName);

    static inline bool fLeft_ = false;
    static inline runtime::Weak<QuestDialogUI> last_;
};

}  // namespace zantalia
