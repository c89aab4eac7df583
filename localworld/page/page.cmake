# The page that needs no server but one for files: client and world in one program. What the world itself reads comes
# with it; all else of content/ lies beside the page, and is fetched when it is needed.
set(PLANS ${CMAKE_BINARY_DIR}/plans)
add_custom_target(plans WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}/content VERBATIM COMMAND mkdir -p ${PLANS}
  COMMAND find . -type f ( -name *.xml -o -name *.json -o -not -path "./i/*" ) -exec cp -u --parents -t ${PLANS} {} +)
program(alone EXCLUDE_FROM_ALL client/main.cpp localworld/page/main.cpp)
add_dependencies(alone plans)
set_target_properties(alone PROPERTIES OUTPUT_NAME zantalia RUNTIME_OUTPUT_DIRECTORY alone)
target_link_options(alone PRIVATE -O1 -sENVIRONMENT=web -sFORCE_FILESYSTEM
  -sEXPORTED_FUNCTIONS=_main,_malloc,_free,_open_world "SHELL:--pre-js ${CMAKE_SOURCE_DIR}/localworld/page/world.js"
  "SHELL:--preload-file ${CMAKE_SOURCE_DIR}/data@/data" "SHELL:--preload-file ${PLANS}@/content")
