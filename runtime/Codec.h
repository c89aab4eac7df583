#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Bytes are held in std::string. What decodes gives none when the input is broken.
namespace runtime {

class Json;

std::string base64Encode(std::string_view bytes);
// Blanks and line breaks are passed over; missing "=" at the end are forgiven.
std::optional<std::string> base64Decode(std::string_view text);

std::string hex(std::string_view bytes);   // lower case
std::string md5(std::string_view bytes);   // 32 hexadecimal digits
std::string sha1(std::string_view bytes);  // 40
std::uint32_t crc32(std::string_view bytes);
// From the system's random source.
std::string randomBytes(std::size_t count);

// "a b&c" as "a+b%26c".
std::string formEncode(std::string_view text);
std::string formDecode(std::string_view text);
std::string formEncode(const std::vector<std::pair<std::string, std::string>>& variables);
// What comes after so many fields, empty ones counted, is left out.
constexpr int kMostFields = 500;
std::vector<std::pair<std::string, std::string>> formVariables(std::string_view text);
// For paths of addresses: "a b/c" as "a%20b%2Fc".
std::string urlEncode(std::string_view text);

enum class Deflated { Zlib, Raw };
constexpr std::size_t kInflateLimit = 256u << 20;
std::string deflate(std::string_view bytes, Deflated form = Deflated::Zlib);
// None too when more than `limit` bytes would come out.
std::optional<std::string> inflate(std::string_view bytes, Deflated form = Deflated::Zlib,
                                   std::size_t limit = kInflateLimit);

struct ZipEntry {
    std::string name;
    std::string bytes;
};
// All files of an archive, in the order of its directory; none when it is no archive, broken or above the limit.
std::optional<std::vector<ZipEntry>> readZip(std::string_view archive, std::size_t limit = kInflateLimit);
std::string writeZip(const std::vector<ZipEntry>& entries);

// The first value of an AMF 3 stream: objects, lists, texts, numbers, flags; dates as milliseconds, byte arrays as
// texts.
std::optional<Json> readAmf3(std::string_view bytes);

}  // namespace runtime
