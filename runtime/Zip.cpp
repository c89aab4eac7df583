#include <zip.h>

#include "runtime/Codec.h"

namespace runtime {

static constexpr zip_int64_t kMostEntries = 100000;

static std::optional<std::string> readEntry(zip_t* archive, zip_uint64_t index, std::size_t limit) {
    zip_file_t* file = zip_fopen_index(archive, index, 0);
    if (!file) return {};
    std::string bytes;
    char buffer[65536];
    zip_int64_t count;
    while ((count = zip_fread(file, buffer, sizeof(buffer))) > 0 && bytes.size() <= limit) {
        bytes.append(buffer, std::size_t(count));
    }
    zip_fclose(file);
    if (count != 0 || bytes.size() > limit) return {};
    return bytes;
}

static std::optional<std::vector<ZipEntry>> readEntries(zip_t* archive, std::size_t limit) {
    std::vector<ZipEntry> entries;
    zip_int64_t count = zip_get_num_entries(archive, 0);
    if (count > kMostEntries) return {};
    for (zip_uint64_t i = 0; i < zip_uint64_t(count); ++i) {
        const char* name = zip_get_name(archive, i, 0);
        if (!name) return {};
        if (std::string_view(name).ends_with('/')) continue;
        auto bytes = readEntry(archive, i, limit);
        if (!bytes) return {};
        limit -= bytes->size();
        entries.push_back({name, std::move(*bytes)});
    }
    return entries;
}

std::optional<std::vector<ZipEntry>> readZip(std::string_view archive, std::size_t limit) {
    zip_source_t* source = zip_source_buffer_create(archive.data(), archive.size(), 0, nullptr);
    zip_t* zip = source ? zip_open_from_source(source, ZIP_RDONLY, nullptr) : nullptr;
    if (!zip) {
        if (source) zip_source_free(source);
        return {};
    }
    auto entries = readEntries(zip, limit);
    zip_discard(zip);
    return entries;
}

std::string writeZip(const std::vector<ZipEntry>& entries) {
    zip_source_t* source = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    zip_t* zip = source ? zip_open_from_source(source, ZIP_TRUNCATE, nullptr) : nullptr;
    if (!zip) throw std::bad_alloc();
    zip_source_keep(source);  // closing the archive would free it
    for (const ZipEntry& e : entries) {
        zip_source_t* content = zip_source_buffer(zip, e.bytes.data(), e.bytes.size(), 0);
        zip_int64_t index = zip_file_add(zip, e.name.c_str(), content, ZIP_FL_ENC_UTF_8 | ZIP_FL_OVERWRITE);
        if (index < 0) throw std::invalid_argument("No name for a ZIP entry: " + e.name);
        // The same content gives the same archive on every day.
        zip_file_set_dostime(zip, zip_uint64_t(index), 0, 0x21, 0);
        zip_set_file_compression(zip, zip_uint64_t(index), ZIP_CM_DEFLATE, 6);
    }
    if (zip_close(zip) != 0) throw std::runtime_error("A ZIP archive could not be written");

    std::string bytes;
    zip_stat_t size;
    if (zip_source_stat(source, &size) == 0 && zip_source_open(source) == 0) {
        bytes.resize(size.size);
        zip_source_read(source, bytes.data(), bytes.size());
        zip_source_close(source);
    }
    zip_source_free(source);
    return bytes;
}

}  // namespace runtime
