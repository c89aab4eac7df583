# What the browser edition is built with: included by the root's CMakeLists.txt.
set(CMAKE_CXX_FLAGS_RELEASE "-Oz") # all of it comes over the line
add_compile_options(-fwasm-exceptions -msimd128)
# Long loops: only so does the compiler take several values at once. The painter's have it everywhere.
set_source_files_properties(runtime/Bitmap.cpp runtime/PixelTools.cpp runtime/Pixels.cpp runtime/SoundEngine.cpp
  PROPERTIES COMPILE_OPTIONS -O2 SKIP_PRECOMPILE_HEADERS ON SKIP_UNITY_BUILD_INCLUSION ON)
file(GLOB PAGE_SCRIPTS CONFIGURE_DEPENDS runtime/web/*.js)
list(PREPEND PAGE_SCRIPTS ${CMAKE_SOURCE_DIR}/runtime/web/Page.js) # the others use what it has
list(REMOVE_DUPLICATES PAGE_SCRIPTS)
add_link_options(-fwasm-exceptions -sALLOW_MEMORY_GROWTH -sINITIAL_MEMORY=128MB -sSTACK_SIZE=4MB
  -sEXPORTED_FUNCTIONS=_main,_malloc,_free -sEXPORTED_RUNTIME_METHODS=UTF8ToString,stringToNewUTF8)
foreach(script ${PAGE_SCRIPTS})
  add_link_options("SHELL:--pre-js ${script}")
endforeach()
# What runs in each frame is worth its size. The painter has flags of its own.
foreach(hot Container DisplayObject DrawList Geometry Recorder Ref Screen Shape Sprite TextField Turned)
  set_source_files_properties(runtime/${hot}.cpp PROPERTIES COMPILE_OPTIONS "-O2" SKIP_PRECOMPILE_HEADERS ON
    SKIP_UNITY_BUILD_INCLUSION ON)
endforeach()
set_source_files_properties(runtime/web/Window.cpp PROPERTIES COMPILE_OPTIONS "-O2" SKIP_PRECOMPILE_HEADERS ON
  SKIP_UNITY_BUILD_INCLUSION ON)
