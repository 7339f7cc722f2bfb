find_package(PkgConfig REQUIRED)
find_package(Python3 REQUIRED COMPONENTS Interpreter)
find_package(Threads REQUIRED)
find_package(box2d REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
pkg_check_modules(LIBRARIES REQUIRED IMPORTED_TARGET
  sdl2 SDL2_image SDL2_ttf fmt spdlog libcurl cpp-httplib sqlite3 libcrypto zlib)

# Every target compiles with the same flags, so that they can share one precompiled header.
add_library(dependencies INTERFACE)
target_link_libraries(dependencies INTERFACE PkgConfig::LIBRARIES box2d::box2d Threads::Threads)
