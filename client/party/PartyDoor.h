#pragma once
#include "client/core/localization/LString.h"
#include "client/party/Partyinfo.h"
#include "client/ui/SpriteModal.h"
#include "runtime/TextFormat.h"

namespace zantalia {

// There is no room for one more.
class SpritePartyFull : public SpriteModal {
public:
    SpritePartyFull();

private:
    void addText(const FString& text, const runtime::TextFormat& format, double y, double delay);
};

// The question of a talk: who comes in says what he thinks. Answers count from 1.
void showPartyPoll(const Partyinfo& partyinfo, const Callback<void(int answer)>& chosen);

}  // namespace zantalia
