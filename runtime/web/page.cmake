# The page: the program with its data. build_web adds the files of runtime/web/page.
file(GLOB_RECURSE DATA CONFIGURE_DEPENDS data/*)
set_target_properties(zantalia PROPERTIES RUNTIME_OUTPUT_DIRECTORY page LINK_DEPENDS "${PAGE_SCRIPTS};${DATA}")
target_link_options(zantalia PRIVATE -sENVIRONMENT=web -sFORCE_FILESYSTEM --emit-symbol-map
  "SHELL:--preload-file ${CMAKE_SOURCE_DIR}/data@/data")

# Other programs run under node, with the files of this machine.
foreach(name localworld evening)
  set_target_properties(${name} PROPERTIES EXCLUDE_FROM_ALL ON LINK_DEPENDS "${PAGE_SCRIPTS}")
  target_link_options(${name} PRIVATE -sENVIRONMENT=node -sNODERAWFS)
endforeach()
