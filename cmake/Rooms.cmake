# A folder is a room: its sources become one library, found by their place, so no list has to be edited.
#
#   add_room(physics LIBRARIES PkgConfig::BULLET)
#
# Rooms are object libraries: types register themselves, and an archive would lose those that nobody names.
function(add_room folder)
  cmake_parse_arguments(room "" "" "LIBRARIES" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${folder}/*.cpp)
  if(NOT sources)
    return()
  endif()
  file(RELATIVE_PATH name ${CMAKE_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR}/${folder})
  string(REPLACE "/" "-" name ${name})
  add_library(${name} OBJECT ${sources})
  target_link_libraries(${name} PUBLIC ${room_LIBRARIES})
  set_property(GLOBAL APPEND PROPERTY ROOMS ${name})
endfunction()

# Links the rooms whose names begin so: link_rooms(game engine Sources).
function(link_rooms target)
  get_property(rooms GLOBAL PROPERTY ROOMS)
  foreach(top ${ARGN})
    foreach(room ${rooms})
      if(room MATCHES "^${top}(-|$)")
        target_link_libraries(${target} PRIVATE ${room})
      endif()
    endforeach()
  endforeach()
endfunction()
