# The page that needs no server but one for files: client and world in one program. make_page puts it together.
program(alone EXCLUDE_FROM_ALL client/main.cpp localworld/page/main.cpp)
file(GLOB WORLD_SCRIPTS CONFIGURE_DEPENDS localworld/page/*.js)
set_target_properties(alone PROPERTIES OUTPUT_NAME zantalia RUNTIME_OUTPUT_DIRECTORY alone
  LINK_DEPENDS "${PAGE_SCRIPTS};${WORLD_SCRIPTS}")
target_link_options(alone PRIVATE -sENVIRONMENT=web -sFORCE_FILESYSTEM --emit-symbol-map)
foreach(script ${WORLD_SCRIPTS})
  target_link_options(alone PRIVATE --pre-js=${script})
endforeach()
