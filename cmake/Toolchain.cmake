# Language, warnings, sanitizers and the compiler cache: the same for every target.
set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/bin)
if(NOT CMAKE_BUILD_TYPE)
  set(CMAKE_BUILD_TYPE Release)
endif()
set(CMAKE_CXX_FLAGS_RELEASE "-O2 -g1")

# Guest records are read and written through differing types, and every build has to give the same numbers.
add_compile_options(-fno-strict-aliasing -ffp-contract=off -Wall -Wextra -Wno-missing-field-initializers)
if(SKYREND_WERROR)
  add_compile_options(-Werror)
endif()
if(SKYREND_SANITIZE)
  # The shader compiler's library has no type information, which the vptr check reads.
  add_compile_options(-fsanitize=${SKYREND_SANITIZE} -fno-sanitize=vptr -fno-omit-frame-pointer
                      -fno-sanitize-recover=all)
  add_link_options(-fsanitize=${SKYREND_SANITIZE})
endif()

# Worktrees of one repository share what ccache holds, so paths are kept relative.
find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER
      ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
  add_compile_options(-ffile-prefix-map=${CMAKE_SOURCE_DIR}=.)
endif()

include_directories(${CMAKE_SOURCE_DIR})
find_package(GTest REQUIRED)
