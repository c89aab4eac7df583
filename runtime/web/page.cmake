# The page: the program, and its data in packages, with what lays out letters. build_web adds the files of
# runtime/web/page.
set_target_properties(zantalia PROPERTIES RUNTIME_OUTPUT_DIRECTORY page LINK_DEPENDS "${PAGE_SCRIPTS}")
target_link_options(zantalia PRIVATE -sENVIRONMENT=web -sFORCE_FILESYSTEM --emit-symbol-map)
file(GLOB_RECURSE DATA CONFIGURE_DEPENDS data/*)
file(GLOB_RECURSE FONTS CONFIGURE_DEPENDS /usr/share/fonts/*/noto/Noto*)
add_custom_command(OUTPUT fonts/done DEPENDS ${FONTS} tools/web/letters.py
  COMMAND rm -rf fonts page/letters
  COMMAND /usr/bin/python3 ${CMAKE_SOURCE_DIR}/tools/web/letters.py fonts/files page/letters
  COMMAND touch fonts/done
  COMMENT "Taking the fonts apart" VERBATIM)
add_custom_command(OUTPUT page/data0.pack DEPENDS ${DATA} fonts/done tools/web/data.js
  COMMAND node ${CMAKE_SOURCE_DIR}/tools/web/data.js page ${CMAKE_SOURCE_DIR}/data=/data fonts/files=/ VERBATIM)
add_custom_target(page_data DEPENDS page/data0.pack)
add_dependencies(zantalia page_data)
