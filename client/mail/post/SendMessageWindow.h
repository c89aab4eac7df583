#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// Something to write to somebody: his name, a subject and the words.
class SendMessageWindow : public DialogBase2 {
public:
    enum Type { kMessageTypeNormal, kMessageTypeFriend };

    explicit SendMessageWindow(int width = 400, int height = 350, Type type = kMessageTypeNormal);

    void setToName(const std::string& name);
    void setSubject(const std::string& text, bool userCanEdit = true);
    void setMessage(const std::string& text, bool userCanEdit = true);
    std::string getSubject() const;
    std::string getMessage() const;
    int getToUser() const { return useridTo; }
    Type getMessageType() const { return type_; }
    bool isFriendMessage() const { return type_ == kMessageTypeFriend; }

protected:
    virtual void onSend() = 0;
    void setBusy(bool fBusy);
    // With what was left in the letter of that name.
    void goOnWriting(const std::string& letter);
    void forget();

    int useridTo = 0;

private:
    void onAdded();

    const Type type_;
    Ref<LocaleTextField> textfieldTo_, textfieldSubject_, textfieldMessage_;
};

}  // namespace zantalia
