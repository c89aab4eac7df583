#pragma once
#include "client/core/helpers/Kenum.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class RadioGroup;

// What somebody is reported for.
class Kreportcat : public Kenum {
public:
    using Kenum::Kenum;
    static const Kreportcat PersonalRequest, Language, ViolentThreat, Criminal;
    static const Kreportcat& fromValue(int value);
    int value() const { return int(number()); }
};

// Tells the moderators about a player.
class DialogReportUser : public DialogBase2 {
public:
    using Function = runtime::Callback<void(int userid, const std::string& text, const Kreportcat& category)>;

    DialogReportUser(int userid, std::string name, Function onReport, const std::string& text = {});

private:
    void send();
    void showCode();

    int userid_;
    std::string name_;
    Function function_;
    Ref<LocaleTextField> text_;
    Ref<RadioGroup> categories_;
    Ref<Dlb> send_;
};

}  // namespace zantalia
