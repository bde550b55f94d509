# A directory is a module: every .cpp in it belongs to its library, every _test.cpp to its test program.
include(GoogleTest)

function(module_sources SOURCES TESTS)
  file(GLOB found CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  set(tests ${found})
  list(FILTER tests INCLUDE REGEX "_test\\.cpp$")
  list(FILTER found EXCLUDE REGEX "_test\\.cpp$")
  set(${SOURCES} ${found} PARENT_SCOPE)
  set(${TESTS} ${tests} PARENT_SCOPE)
endfunction()

# The tests of a directory: one program, run by CTest with a process for each test.
function(add_module_tests NAME TESTS)
  if(NOT TESTS)
    return()
  endif()
  add_executable(${NAME}_test ${TESTS})
  target_link_libraries(${NAME}_test PRIVATE ${ARGN} test_main GTest::gmock)
  gtest_discover_tests(${NAME}_test DISCOVERY_MODE PRE_TEST PROPERTIES TIMEOUT 120)
endfunction()

# add_runtime_module(NAME LIBRARY...): a part of the runtime, linked with the libraries named.
function(add_runtime_module NAME)
  module_sources(sources tests)
  add_library(runtime_${NAME} STATIC ${sources})
  target_link_libraries(runtime_${NAME} PUBLIC ${ARGN})
  target_link_libraries(rexruntime INTERFACE runtime_${NAME})
  add_module_tests(runtime_${NAME} "${tests}" rexruntime)
endfunction()

# add_title_module(NAME): a subsystem of the title. Subsystems call each other freely, so they are one set of objects.
function(add_title_module NAME)
  module_sources(sources tests)
  target_sources(title_objects PRIVATE ${sources})
  add_module_tests(title_${NAME} "${tests}" title)
endfunction()
