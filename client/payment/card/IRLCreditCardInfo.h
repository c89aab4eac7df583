#pragma once
#include <map>

#include "client/payment/card/GenericPipeline.h"

namespace zantalia {

class CardExpiry;
class LocaleTextField;
class SpriteCheckbox;
class SpriteCombobox;

// The page of the card form: who pays, and with which card.
class IRLCreditCardInfo : public PipeStep {
public:
    using Values = std::map<std::string, std::string>;

    // `testCard`: the only number that is taken, where no real one may be typed.
    IRLCreditCardInfo(int orderid, Values defaultVals, std::string testCard);

    void drawUI() override;
    Ref<runtime::DisplayObject> submitButton(const Function& onClick) override;

    // "email", "name", "street", "city", "zipCode", "number" and "code", without blanks around them.
    std::string value(const std::string& field) const;
    std::string country() const;
    const CardExpiry& expiry() const { return *expiry_; }
    bool fKeepCard() const;
    FString labelOf(const std::string& field) const;
    void forgetCard();  // its number and code

    const int orderid;
    const std::string testCard;

private:
    struct Place {
        const char *field, *label;
        double x, y, width;
        int maxChars = 80;
        bool fDigits = false;
    };
    void addLabel(const FString& text, double x, double y);
    void addField(const Place& place);
    void addCountries();

    static const Place kPlaces[];
    const Values defaultVals_;
    std::map<std::string, Ref<LocaleTextField>> fields_;
    Ref<SpriteCombobox> country_;
    Ref<CardExpiry> expiry_;
    Ref<SpriteCheckbox> keep_;
};

// Looks at the entries, then sends them. Raises "change" while they are on their way, then "complete" or "Error".
class IRLCreditCardInfoVal : public PipeVal {
public:
    void validate(PipeStep& step, const Good& good, const Bad& bad) override;

private:
    static std::optional<FString> faultOf(const IRLCreditCardInfo& card);
    void send(IRLCreditCardInfo& card);
    void onReply(const std::string& text);

    Bad bad_;
};

}  // namespace zantalia
