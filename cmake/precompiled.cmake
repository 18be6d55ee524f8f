# Precompiled headers that the compiler cache can share between worktrees, which CMake's own can't be.
# Such a header holds the path of its worktree, so the cache goes by a checksum beside it instead: that of the compiler, its
# options and the whole text that it has read, with relative paths.
get_directory_property(options COMPILE_OPTIONS)
list(FILTER options EXCLUDE REGEX "prefix-map")
get_directory_property(definitions COMPILE_DEFINITIONS)
list(TRANSFORM definitions PREPEND -D)
string(TOUPPER "${CMAKE_BUILD_TYPE}" type)
file(RELATIVE_PATH root ${CMAKE_BINARY_DIR} ${CMAKE_SOURCE_DIR})
string(REGEX REPLACE "([^/])$" "\\1/" root "${root}")  # CMake ends it so only within the tree
string(JOIN " " compile_header ${CMAKE_CXX_COMPILER} -std=c++2b -D_REENTRANT -I${root} -fpch-instantiate-templates
    ${definitions} ${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}} ${options} -w -x c++-header)

# precompile(NAME HEADER [ON EARLIER] [OPTIONS ...])
function(precompile name header)
  cmake_parse_arguments(PARSE_ARGV 2 given "" ON OPTIONS)
  set(headers ${headers_of_${given_ON}} ${root}${header})
  set(headers_of_${name} ${headers} PARENT_SCOPE)
  list(JOIN headers " " headers)
  string(JOIN " " compile ${compile_header} ${given_OPTIONS})
  if(given_ON)
    set(earlier ${given_ON}.pch)
    set(on_earlier "-include-pch ${earlier}")
  endif()
  add_custom_command(OUTPUT ${name}.pch ${name}.pch.sum DEPENDS ${header} ${earlier} DEPFILE ${name}.pch.d VERBATIM
      COMMAND sh -c "${compile} ${on_earlier} ${root}${header} -o ${name}.pch -MD -MF ${name}.pch.d"
      COMMAND sh -c "(${CMAKE_CXX_COMPILER} --version; echo '${compile}'; cat ${headers} | ${compile} - -E -frewrite-includes) | sha256sum >${name}.pch.sum")
endfunction()

function(use_precompiled target name)
  get_target_property(sources ${target} SOURCES)
  set_property(SOURCE ${sources} APPEND PROPERTY OBJECT_DEPENDS ${CMAKE_BINARY_DIR}/${name}.pch)
  target_compile_options(${target} PRIVATE "SHELL:-include-pch ${name}.pch")
endfunction()
