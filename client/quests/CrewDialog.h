#pragma once
#include "client/quests/QuestCard.h"

namespace zantalia {

class WorldPerson;

// Found a crew: a name, whether it is free, and the price.
class CrewDialog : public QuestCard {
public:
    CrewDialog(WorldPerson& me, int npcUserID);
    void setPosition(runtime::Point at);
    using Sprite::setPosition;
    // What the server says of the name.
    void checkNameResponse(int status, const std::string& alternatives, const std::string& error);

private:
    void ask(const FString& message);
    void checkName();
    void focus();
    void found();
    void onFounded(int status);
    void onLost(const std::string& connectionType);

    runtime::Weak<WorldPerson> me_;
    Ref<LocaleTextField> name_, message_;
    std::string wanted_;   // the name that he has pressed for
    std::string founded_;  // the name of the crew that the server has been asked for
    int questions_ = 0;    // names on which no answer has come
};

}  // namespace zantalia
