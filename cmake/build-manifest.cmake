# Notes beside the program which build it is: its commit, and when that was made, so that the same sources leave the same
# note. Written only when it changes; without git there is none.
execute_process(COMMAND git describe --always --dirty --abbrev=10 "--exclude=*" WORKING_DIRECTORY ${SOURCE}
  OUTPUT_VARIABLE commit OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
execute_process(COMMAND git log -1 --format=%cd "--date=format:%Y-%m-%d %H:%M" WORKING_DIRECTORY ${SOURCE}
  OUTPUT_VARIABLE time OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
if(commit)
  file(CONFIGURE OUTPUT ${OUT} CONTENT "{\"buildStartTime\": \"${time}\", \"scmCommitId\": \"${commit}\"}\n" @ONLY)
endif()
