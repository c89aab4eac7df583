# The page: the program, and its data in packages. build_web adds the files of runtime/web/page.
set_target_properties(zantalia PROPERTIES RUNTIME_OUTPUT_DIRECTORY page LINK_DEPENDS "${PAGE_SCRIPTS}")
target_link_options(zantalia PRIVATE -sENVIRONMENT=web -sFORCE_FILESYSTEM --emit-symbol-map)
file(GLOB_RECURSE DATA CONFIGURE_DEPENDS data/*)
add_custom_command(OUTPUT page/data0.pack DEPENDS ${DATA} tools/web/data.js
  COMMAND node ${CMAKE_SOURCE_DIR}/tools/web/data.js ${CMAKE_SOURCE_DIR}/data page)
add_custom_target(page_data DEPENDS page/data0.pack)
add_dependencies(zantalia page_data)

# Other programs run under node, with the files of this machine.
foreach(name localworld evening)
  set_target_properties(${name} PROPERTIES EXCLUDE_FROM_ALL ON LINK_DEPENDS "${PAGE_SCRIPTS}")
  target_link_options(${name} PRIVATE -sENVIRONMENT=node -sNODERAWFS)
endforeach()
