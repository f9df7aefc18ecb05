# How a room of the house is built. A room's CMakeLists.txt is, as a rule, one line:
#
#   room(solitaire USES arcade)
#
# It makes a shared library of every source in the folder (tests/ and tools/ excepted), and of tests/*.cpp a
# program `solitaire_tests` whose tests ctest runs one by one. Components register themselves when their
# library is loaded, so a room is linked whole or not at all.
#
# Each tools/NAME.cpp becomes a program `solitaire_NAME`; its head says what for. Content is made by `levels`; the
# others find it packed, and can play the game as tests do. tools/bench.cpp belongs to the benchmarks.
#
# The room's content/ folder is packed into packages/<room>.pack by every build. That of a kit (kits/<kit>/)
# is packed into the package of each room that uses the kit, where a scene says `use: <kit>/<template>`; scenes
# for the kit's own tests stand in its tests/content/.

set(CMAKE_LIBRARY_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/lib)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/bin)
set(CMAKE_BUILD_RPATH ${CMAKE_BINARY_DIR}/lib)
set(CMAKE_POSITION_INDEPENDENT_CODE ON)
set(CMAKE_CXX_COMPILE_OPTIONS_PIE -fPIC)  # programs can then use the precompiled headers of the libraries
set(CMAKE_CXX_FLAGS_RELEASE "-O2 -g1")
add_compile_options("SHELL:-iquote \"${CMAKE_SOURCE_DIR}\"")  # for "..." only: the house's ./new is not <new>
add_compile_options(-Wall -Wextra -Wshadow=local -Wno-maybe-uninitialized -Werror=return-type -fno-math-errno -Wno-subobject-linkage -Wno-psabi)
if(CMAKE_CXX_COMPILER_ID MATCHES Clang)  # it does not know all of these, and warns of much that is meant
  add_compile_options(-Wno-unknown-warning-option -Wno-potentially-evaluated-expression -Wno-overloaded-virtual)
endif()
add_link_options(-Wl,--no-as-needed)

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()
find_program(CCACHE ccache)
if(CCACHE)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} ${CMAKE_SOURCE_DIR}/tools/compile)
  add_compile_options(-fpch-preprocess)
endif()
if(CHECKED)
  add_compile_options(-O1 -fsanitize=address,undefined -fno-sanitize=vptr -fno-sanitize-recover=all)
  add_link_options(-fsanitize=address,undefined)
endif()

# Compiles sources of a room together, which halves the work. Games are changed more often than the rooms below
# them, so they come in small bundles. The checked build has no bundles: it finds what a source forgot to include.
function(bundled target)
  if(NOT CHECKED)
    set(size 8)
    if(CMAKE_CURRENT_SOURCE_DIR MATCHES "/games/[^/]+$")
      set(size 4)
    endif()
    set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_BATCH_SIZE ${size})
  endif()
endfunction()

# What stands above the stage takes the headers that framework has compiled. It is optimised less, since the time of
# a frame is spent in the stage; the compiler takes such headers only where all sources are optimised alike.
function(above_stage target)
  target_compile_options(${target} PRIVATE -O1)
  if(target STREQUAL framework)
    target_precompile_headers(${target} PRIVATE [["engine/precompiled.h"]] [["engine/engine.h"]])
  else()
    target_precompile_headers(${target} REUSE_FROM framework)
  endif()
endfunction()

function(room name)
  cmake_parse_arguments(arg "" "" "USES;LINKS" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} *.cpp)
  list(FILTER sources EXCLUDE REGEX "^((tests|tools)/|play.cpp)")
  add_library(${name} SHARED ${sources})
  set_target_properties(${name} PROPERTIES DEFINE_SYMBOL "")
  target_link_libraries(${name} PUBLIC ${arg_USES} ${arg_LINKS})
  bundled(${name})
  # Named without the folder of this clone: so ccache finds those of all others.
  if(name STREQUAL engine)
    target_precompile_headers(${name} PRIVATE [["engine/precompiled.h"]])
    # The play driver speaks to the test runner, so the program itself goes without it.
    add_library(play SHARED EXCLUDE_FROM_ALL ${CMAKE_SOURCE_DIR}/engine/play.cpp)
    target_compile_definitions(play PRIVATE KIVORA_PACKAGES="${CMAKE_BINARY_DIR}/packages" KIVORA_SHOTS="${CMAKE_SOURCE_DIR}/out/shots")
    target_link_libraries(play PUBLIC engine GTest::gtest)
  else()
    above_stage(${name})
  endif()
  set_property(GLOBAL APPEND PROPERTY rooms ${name})
  file(RELATIVE_PATH content ${CMAKE_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR}/content)
  if(content MATCHES "^kits/")
    set_target_properties(${name} PROPERTIES KIT ${name}=${content})
    string(REPLACE /content /tests/content content ${content})
  endif()
  if(EXISTS ${CMAKE_SOURCE_DIR}/${content})
    room_package(${name} ${content} ${name})
  endif()
  room_tools(${name})
  room_tests(${name})
endfunction()

function(room_tools name)
  file(GLOB sources CONFIGURE_DEPENDS tools/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/bench.cpp$")
  foreach(source IN LISTS sources)
    get_filename_component(tool ${source} NAME_WE)
    set(program ${name}_${tool})
    add_executable(${program} EXCLUDE_FROM_ALL ${source})
    add_dependencies(tests ${program})
    target_link_libraries(${program} PRIVATE ${name})
    above_stage(${program})
    if(NOT tool STREQUAL levels)
      target_link_libraries(${program} PRIVATE play GTest::gmock)
      add_dependencies(${program} common_package ${name}_package)
    endif()
  endforeach()
endfunction()

# Packs a content folder; `library` brings the classes that its scenes use. Games get a zip for download, too.
function(room_package name content library)
  set(packages ${CMAKE_BINARY_DIR}/packages)
  set(options --cache ${packages}/cache)
  if(content MATCHES "^(games|tests)/")
    list(APPEND options --download ${packages}/download)
  endif()
  get_target_property(uses ${library} LINK_LIBRARIES)
  foreach(room ${library} ${uses})
    if(TARGET ${room})
      get_target_property(kit ${room} KIT)
      if(kit)
        list(APPEND options --kit ${kit})
      endif()
    endif()
  endforeach()
  add_custom_command(OUTPUT ${packages}/${name}.pack
    COMMAND pack --content ${content} --common content/common --out ${packages}/${name}.pack ${options}
      --library $<TARGET_FILE:${library}>
    DEPENDS pack ${library} DEPFILE ${packages}/${name}.pack.d WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
    COMMENT "Packing ${name}" VERBATIM)
  add_custom_target(${name}_package ALL DEPENDS ${packages}/${name}.pack)
  set_property(GLOBAL APPEND PROPERTY packages ${packages}/${name}.pack)
endfunction()

# A room that was taken away must not be played any more. The others are packed anew, which their cache makes quick.
function(drop_old_packages)
  get_property(known GLOBAL PROPERTY packages)
  file(GLOB packed ${CMAKE_BINARY_DIR}/packages/*.pack)
  list(REMOVE_ITEM packed ${known})
  if(packed)
    file(REMOVE_RECURSE ${known} ${packed} ${CMAKE_BINARY_DIR}/packages/download)
  endif()
endfunction()

function(room_tests name)
  cmake_parse_arguments(arg "" "" "USES" ${ARGN})
  file(GLOB tests CONFIGURE_DEPENDS tests/*.cpp)
  if(NOT tests OR NOT BUILD_TESTING)
    return()
  endif()
  add_executable(${name}_tests EXCLUDE_FROM_ALL ${tests})
  add_dependencies(tests ${name}_tests)
  bundled(${name}_tests)
  target_link_libraries(${name}_tests PRIVATE ${name} play ${arg_USES} GTest::gmock GTest::gtest GTest::gtest_main)
  if(name MATCHES "^(engine|packer)$")
    target_precompile_headers(${name}_tests REUSE_FROM engine)
  else()
    above_stage(${name}_tests)
  endif()
  add_dependencies(${name}_tests common_package)
  if(TARGET ${name}_package)
    add_dependencies(${name}_tests ${name}_package)
  endif()
  include(GoogleTest)
  gtest_discover_tests(${name}_tests DISCOVERY_MODE PRE_TEST PROPERTIES LABELS ${name} TIMEOUT 300)
endfunction()
