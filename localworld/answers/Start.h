#pragma once
#include <string>

namespace runtime {
struct HttpQuery;
struct HttpReply;
}  // namespace runtime

namespace localworld {

struct Account;

// A file to whoever asks; who has it already only hears that it is still the same.
runtime::HttpReply unlessKept(const runtime::HttpQuery& query, runtime::HttpReply reply);
// The same for what has a version, and is read only if it goes out.
runtime::HttpReply unlessKept(const runtime::HttpQuery& query, runtime::HttpReply reply, const std::string& version);

}  // namespace localworld
