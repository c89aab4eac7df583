# Evenings under node, with the files of this machine: build/web/evening is called as build/release/evening is. Its
# objects are the page's.
set(APART ${CMAKE_SOURCE_DIR}/evening/web/apart.js)
set_target_properties(evening PROPERTIES SUFFIX "" LINK_DEPENDS "${PAGE_SCRIPTS};${APART}")
target_link_options(evening PRIVATE -sENVIRONMENT=node -sNODERAWFS -O1 -sEXIT_RUNTIME --profiling-funcs
  -sEXPORTED_FUNCTIONS=_main,_malloc,_free,_emscripten_stack_get_current,__emscripten_stack_restore
  --pre-js=${APART})
add_custom_command(TARGET evening POST_BUILD VERBATIM
  COMMAND sed -i "1i #!/usr/bin/env node" evening COMMAND chmod +x evening)
