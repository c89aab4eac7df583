# What a desktop takes besides: included by the root's CMakeLists.txt.
set(DEVICE_PACKAGES sdl2 libcurl libcrypto libssl)
set(CMAKE_ENABLE_EXPORTS ON) # stack traces name functions
add_compile_options(-pthread)
add_link_options(-pthread -fuse-ld=mold)
