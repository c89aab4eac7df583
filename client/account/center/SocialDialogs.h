#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// Asks before the player's account and that on the social network part.
class DialogDisconnectFBUser : public DialogMessageBox {
public:
    DialogDisconnectFBUser();
};

// Why something with the social network didn't work.
class DialogFbError : public DialogMessageBox {
public:
    explicit DialogFbError(const std::string& stkeyError);
};

// An address and a password for a player whose account a partner has made.
class DialogRegisterFBUser : public DialogMessageBox {
public:
    DialogRegisterFBUser();

private:
    struct Fields {
        Ref<LocaleTextField> email, password, error;
    };
    explicit DialogRegisterFBUser(const Fields& fields);
    static Fields makeFields();
    void onSubmit();
    void onMerged(bool fAnswered, const std::string& refusal);

    const Fields fields_;
};

}  // namespace zantalia
