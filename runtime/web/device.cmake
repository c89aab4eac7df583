# What the browser edition is built with: included by the root's CMakeLists.txt.
set(CMAKE_CXX_FLAGS_RELEASE "-Oz") # all of it comes over the line
# Messages name the headers that they come from: not whose folder those lie in.
add_compile_options(-fwasm-exceptions -msimd128 "-ffile-prefix-map=${EMSCRIPTEN_SYSROOT}=.")
# What runs in each frame, and long loops, are worth their size. The painter has flags of its own.
foreach(hot Bitmap Container DisplayObject DrawList PixelTools Pixels Ref Screen Shape SoundEngine Sprite TextField Turned
            web/Window)
  set_source_files_properties(runtime/${hot}.cpp PROPERTIES COMPILE_OPTIONS -O2 SKIP_PRECOMPILE_HEADERS ON
    SKIP_UNITY_BUILD_INCLUSION ON)
endforeach()
file(GLOB PAGE_SCRIPTS CONFIGURE_DEPENDS runtime/web/*.js)
list(PREPEND PAGE_SCRIPTS ${CMAKE_SOURCE_DIR}/runtime/web/Page.js) # the others use what it has
list(REMOVE_DUPLICATES PAGE_SCRIPTS)
add_link_options(-fwasm-exceptions -sALLOW_MEMORY_GROWTH -sINITIAL_MEMORY=128MB
  -sMEMORY_GROWTH_GEOMETRIC_STEP=0.05 -sSTACK_SIZE=4MB
  -sEXPORTED_FUNCTIONS=_main,_malloc,_free -sEXPORTED_RUNTIME_METHODS=UTF8ToString,stringToNewUTF8)
foreach(script ${PAGE_SCRIPTS})
  add_link_options(--pre-js=${script})
endforeach()
