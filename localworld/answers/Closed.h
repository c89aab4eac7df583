#pragma once
#include <string>

#include "localworld/Store.h"
#include "runtime/HttpRequest.h"

namespace localworld {

class Texts;

// What a program that asks for the world reads in its place, as the file with its players can't be used.
runtime::HttpReply closed(const Texts& texts, const std::string& players, const Store::Error& error);

}  // namespace localworld
