#pragma once
#include <string>

#include "runtime/HttpRequest.h"

namespace localworld {

// A page for the player's browser, in the town's colours. The content is HTML of our own.
inline runtime::HttpReply webPage(const std::string& title, const std::string& content) {
    return {200,
            "<!doctype html><meta charset=\"utf-8\"><meta name=\"viewport\" content=\"width=device-width\"><title>" +
                title +
                "</title><style>body{background:#271A4A;color:#FFF4DF;font:18px/1.5 sans-serif;margin:0 auto;"
                "max-width:30em;padding:2em}h1{color:#FFC547}li{margin:.6em 0}button{background:#FF7F5C;border:0;"
                "border-radius:.5em;font:inherit;padding:.5em 1.5em}</style><h1>" +
                title + "</h1>" + content,
            "text/html; charset=utf-8"};
}

}  // namespace localworld
