# A directory's .cpp files belong to its layer (the runtime, the title), its _test.cpp files to a test program of its own.
# Adding a file touches no build file. A new directory needs a CMakeLists.txt with `add_module()`.
include(GoogleTest)

# add_layer(NAME LIBRARY...): a set of modules that call each other freely. They are linked as objects, not as an archive:
# the linker must keep what only the settings registry or the image's tables know.
function(add_layer NAME)
  add_library(${NAME}_objects OBJECT)
  target_link_libraries(${NAME}_objects PUBLIC ${ARGN})
  add_library(${NAME} INTERFACE)
  target_link_libraries(${NAME} INTERFACE $<TARGET_OBJECTS:${NAME}_objects> ${ARGN})
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  list(FILTER sources EXCLUDE REGEX "test_main\\.cpp$")
  target_sources(${NAME}_objects PRIVATE ${sources})
  file(GLOB modules CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*/CMakeLists.txt
       ${CMAKE_CURRENT_SOURCE_DIR}/*/*/CMakeLists.txt)
  set(LAYER ${NAME})
  foreach(module ${modules})
    get_filename_component(directory ${module} DIRECTORY)
    add_subdirectory(${directory})
  endforeach()
endfunction()

# add_module(TEST...): the sources and tests of this directory, but for those tests.
function(add_module)
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  foreach(test ${ARGN})
    list(REMOVE_ITEM sources ${CMAKE_CURRENT_SOURCE_DIR}/${test})
  endforeach()
  set(tests ${sources})
  list(FILTER tests INCLUDE REGEX "_test\\.cpp$")
  list(FILTER sources EXCLUDE REGEX "_test\\.cpp$")
  target_sources(${LAYER}_objects PRIVATE ${sources})
  if(tests)
    get_filename_component(module ${CMAKE_CURRENT_SOURCE_DIR} NAME)
    add_tests(${LAYER}_${module} "${tests}" ${LAYER})
  endif()
endfunction()

# add_tests(NAME SOURCES LIBRARY...): one program, run by CTest with a process for each test. It tests the title as its
# original release, or as the World release if it is linked with test_main_world.
function(add_tests NAME SOURCES)
  add_executable(${NAME}_test ${SOURCES})
  if(test_main_world IN_LIST ARGN)
    set(prefix World.)
  else()
    target_link_libraries(${NAME}_test PRIVATE test_main_original)
  endif()
  target_link_libraries(${NAME}_test PRIVATE ${ARGN} GTest::gmock)
  set(seconds 300)  # for a machine that is busy with other things
  if(SKYREND_SANITIZE)
    set(seconds 1800)
  endif()
  gtest_discover_tests(${NAME}_test DISCOVERY_MODE PRE_TEST NO_PRETTY_VALUES TEST_PREFIX "${prefix}"
                       PROPERTIES TIMEOUT ${seconds})
endfunction()
