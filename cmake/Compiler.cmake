# How everything is compiled: one set of flags, one precompiled header, one cache for all work trees.
set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_CXX_SCAN_FOR_MODULES OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

# Numbers come out the same on every machine: no fused operations, no reordering. Nobody reads
# errno after a square root.
set(flags -ffp-contract=off -fno-math-errno -fno-omit-frame-pointer -pthread)
# The cache gives an object to several work trees, so it names its sources from the root of any: debug in the root.
set(paths -ffile-prefix-map=${CMAKE_SOURCE_DIR}=.)
# libstdc++ 12 uses in std::stable_sort what it calls deprecated.
set(warnings -Wall -Wextra -Wno-missing-field-initializers -Wno-missing-designated-field-initializers
  -Wno-deprecated-declarations)
if(WARNINGS_AS_ERRORS)
  list(APPEND warnings -Werror)
endif()
set(definitions -D_GLIBCXX_ASSERTIONS)
if(SANITIZE)
  list(APPEND flags -fsanitize=${SANITIZE} -fno-sanitize-recover=all)
endif()
add_compile_options(${flags} ${paths} ${warnings})
add_compile_definitions(_GLIBCXX_ASSERTIONS)
add_link_options(-fuse-ld=mold -pthread -Wl,--as-needed)
if(SANITIZE)
  add_link_options(-fsanitize=${SANITIZE})
endif()
include_directories(${CMAKE_SOURCE_DIR})

# The precompiled header holds the standard library and GLM only. It lies outside of the trees, because
# ccache takes two copies for two different headers and would miss in every new tree.
string(TOUPPER "${CMAKE_BUILD_TYPE}" type)
separate_arguments(build_flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}}")
set(pch_command ${CMAKE_CXX_COMPILER} -std=c++20 ${build_flags} ${flags} ${definitions}
  -Xclang -fno-pch-timestamp -fpch-instantiate-templates -x c++-header)
file(SHA256 ${CMAKE_CURRENT_LIST_DIR}/std.h content)
file(TIMESTAMP /usr/include/c++/12/vector library_time)
file(TIMESTAMP /usr/include/glm/glm.hpp glm_time)
string(SHA256 key "${pch_command} ${CMAKE_CXX_COMPILER_VERSION} ${content} ${library_time} ${glm_time}")
string(SUBSTRING ${key} 0 16 key)
if(DEFINED ENV{XDG_CACHE_HOME})
  set(cache $ENV{XDG_CACHE_HOME})
else()
  set(cache $ENV{HOME}/.cache)
endif()
set(pch_folder ${cache}/velodash/pch/${key})
if(NOT EXISTS ${pch_folder}/std.h.pch)
  string(RANDOM LENGTH 8 random)
  file(MAKE_DIRECTORY ${pch_folder})
  configure_file(${CMAKE_CURRENT_LIST_DIR}/std.h ${pch_folder}/std.h COPYONLY)
  execute_process(COMMAND ${pch_command} ${pch_folder}/std.h -o ${pch_folder}/${random}.pch
    COMMAND_ERROR_IS_FATAL ANY)
  file(RENAME ${pch_folder}/${random}.pch ${pch_folder}/std.h.pch)  # several trees may do this at once
endif()
add_compile_options("SHELL:-include-pch ${pch_folder}/std.h.pch")

find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env
    CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=true CCACHE_MAXSIZE=20G
    CCACHE_DEPEND=true CCACHE_INODECACHE=true
    CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
endif()
