# Writes a stamp that shows whether content and program belong together: cmake -DROOT=… -DOUT=FOLDER -P stamp.cmake. It
# changes with commits, but not with uncommitted edits. Without git, it depends on all content files.
cmake_minimum_required(VERSION 3.21)
execute_process(COMMAND git -C ${ROOT} rev-parse HEAD:content
                OUTPUT_VARIABLE stamp ERROR_QUIET OUTPUT_STRIP_TRAILING_WHITESPACE)
if(NOT stamp)
  file(GLOB_RECURSE files ${ROOT}/content/*)
  foreach(file ${files})
    file(SHA1 ${file} sum)
    string(APPEND stamp ${sum})
  endforeach()
  string(SHA1 stamp "${stamp}")
endif()
# Both files are only written if they change.
file(CONFIGURE OUTPUT ${OUT}/Stamp.h @ONLY CONTENT "constexpr const char* CONTENT_STAMP = \"@stamp@\";\n")
file(CONFIGURE OUTPUT ${OUT}/pack.stamp @ONLY CONTENT "@stamp@")
