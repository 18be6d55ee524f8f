# The source files of a folder are compiled as one unit, so that the headers they share are read once.
# The price: names that are local to a file must differ from those of the other files in its folder.

# All source files below `folder`, but those that match `all_but`. Nothing is listed by hand.
function(sources_of folder all_but result)
  file(GLOB_RECURSE sources RELATIVE ${CMAKE_SOURCE_DIR} CONFIGURE_DEPENDS ${folder}/*.cpp)
  list(FILTER sources EXCLUDE REGEX ${all_but})
  set(${result} ${sources} PARENT_SCOPE)
endfunction()

# Moves the entries that match `pattern` from the list `from` to the list `result`.
macro(take_out from pattern result)
  set(${result} ${${from}})
  list(FILTER ${result} INCLUDE REGEX ${pattern})
  list(FILTER ${from} EXCLUDE REGEX ${pattern})
endmacro()

# Writes one file for each folder of `sources`, and more for a large one, or all other cores would wait for it at the end.
# CMake's own unity files hold absolute paths, which would keep worktrees from sharing the compiler cache.
function(units_of room sources result)
  set(units)
  foreach(source ${sources})
    cmake_path(GET source PARENT_PATH folder)
    string(REPLACE "/" "-" unit ${folder})
    math(EXPR files "${files_${unit}} + 1")
    set(files_${unit} ${files})
    if(files GREATER 16)
      math(EXPR part "(${files} - 1) / 16 + 1")
      string(APPEND unit "-${part}")
    endif()
    list(APPEND units ${unit})
    string(APPEND text_${unit} "#include \"${source}\"\n")
  endforeach()
  list(REMOVE_DUPLICATES units)
  foreach(unit ${units})
    file(CONFIGURE OUTPUT ${room}/${unit}.cpp CONTENT "${text_${unit}}")  # is written only if it has changed
  endforeach()
  list(TRANSFORM units REPLACE ".+" "${CMAKE_BINARY_DIR}/${room}/\\0.cpp")
  set(${result} ${units} PARENT_SCOPE)
endfunction()
