#pragma once

namespace runtime {
struct HttpQuery;
struct HttpReply;
}  // namespace runtime

namespace localworld {

struct Account;

// A file to whoever asks; who has it already only hears that it is still the same.
runtime::HttpReply unlessKept(const runtime::HttpQuery& query, runtime::HttpReply reply);

}  // namespace localworld
