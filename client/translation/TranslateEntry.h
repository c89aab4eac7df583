#pragma once
#include <string>
#include <vector>

#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;
class ColoredText;
class SpriteCheckbox;

// A row of the list by key: the English text, a box for the translation, and a tick for what shall be sent.
class TranslateEntry : public runtime::Sprite {
public:
    static constexpr char CHECK_STATE_CHANGED[] = "check_state_changed";  // by the player's hand
    static const std::vector<std::string> kParams;                        // "{0}" to "{9}"

    TranslateEntry(const std::string& key, const std::string& locale);

    const std::string& getKey() const { return key_; }
    const std::string& getOriginal() const { return original_; }
    std::string getText() const;
    std::string getTranslation(bool removeParameters = true) const;
    bool shouldSubmit() const;
    void uncheck();
    void finish();  // he has sent it, or thrown it away
    void setText(const std::string& s, std::uint32_t color = 0);
    void setBorderColor(std::uint32_t color);
    void enableEdit(bool val);
    // The player has written here, and it isn't sent yet.
    bool isTyped() const { return fTyped_; }

private:
    std::optional<std::string> check(const std::string& typed);

    const std::string key_, original_;
    std::vector<std::string> values_;  // placeholders of the English text
    Ref<ColoredText> text_;
    Ref<SpriteCheckbox> box_;
    bool fTyped_ = false;
};

}  // namespace zantalia
