# Fails when a file of title/engine includes one of title/game. Run by the build whenever the engine has changed:
# cmake -DSTAMP=FILE -P CheckFloors.cmake
get_filename_component(source ${CMAKE_CURRENT_LIST_DIR} DIRECTORY)
file(GLOB_RECURSE files RELATIVE ${source} ${source}/title/engine/*.h ${source}/title/engine/*.cpp)
foreach(file ${files})
  file(STRINGS ${source}/${file} includes REGEX "^#include \"title/game/")
  foreach(include ${includes})
    string(APPEND wrong "  ${file}: ${include}\n")
  endforeach()
endforeach()
if(wrong)
  message(FATAL_ERROR "title/engine includes nothing of title/game, so that it can carry another game:\n${wrong}"
          "Let the game hand over what is missing: an argument, a value that it sets, or a hook. "
          "What only this game needs belongs to title/game: see title/README.md.")
endif()
file(TOUCH ${STAMP})
