#pragma once
#include <string>

#include "runtime/HttpRequest.h"
#include "runtime/Xml.h"

namespace localworld {

// A page for the player's browser, in the town's colours. Its words may be other players' translations: none of them
// is markup.
inline runtime::HttpReply webPage(const std::string& title, const runtime::Xml& content) {
    const auto titled = [&title](const char* element) { return runtime::Xml::make(element).setText(title).write(); };
    return {200,
            "<!doctype html><meta charset=\"utf-8\"><meta name=\"viewport\" content=\"width=device-width\">" +
                titled("title") +
                "<style>body{background:#271A4A;color:#FFF4DF;font:18px/1.5 sans-serif;margin:0 auto;"
                "max-width:30em;padding:2em}h1{color:#FFC547}li{margin:.6em 0}button{background:#FF7F5C;border:0;"
                "border-radius:.5em;font:inherit;padding:.5em 1.5em}</style>" +
                titled("h1") + content.write(),
            "text/html; charset=utf-8"};
}
inline runtime::HttpReply webPage(const std::string& title, const std::string& words) {
    return webPage(title, runtime::Xml::make("p").setText(words));
}

}  // namespace localworld
