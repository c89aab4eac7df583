#pragma once
#include <string>

namespace zantalia {

// Serves the files of content/ inside the program for as long as it runs, as the place of all pictures.
void serveGalleryContent();
// One of them as a file.
std::string galleryContentFile(const std::string& path);

}  // namespace zantalia
