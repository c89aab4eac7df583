#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "runtime/Drawing.h"

// The small languages inside SVG attributes. What is malformed ends the value there, as in a browser.
namespace runtime::svg {

// Reads numbers one after the other, across blanks and commas.
class Numbers {
public:
    explicit Numbers(std::string_view text) : text_(text) {}

    std::optional<double> next();
    std::optional<bool> flag();  // of an arc: one digit, perhaps without a blank behind it
    char letter();               // a letter that stands next, else 0
    void skip();
    bool isEnd();
    bool isNumber();

private:
    std::string_view text_;
};

std::vector<double> numbers(std::string_view text);
std::optional<double> number(std::string_view text);
std::optional<Rect> rect(std::string_view text);
// 0xRRGGBB
std::optional<std::uint32_t> color(std::string_view text);
Matrix transform(std::string_view text);
Path path(std::string_view data);
// "url(#name)" and "#name"
std::string_view reference(std::string_view text);

}  // namespace runtime::svg
