# Two faces of the toolkit: `wx::base` has no windows and serves every floor, `wx::gui` serves src/UI.

find_program(WX_CONFIG NAMES wx-config REQUIRED)

function(qor_add_wx target)
    set(libraries ${ARGN})
    execute_process(COMMAND ${WX_CONFIG} --version=3.2 --cxxflags ${libraries}
        OUTPUT_VARIABLE flags OUTPUT_STRIP_TRAILING_WHITESPACE COMMAND_ERROR_IS_FATAL ANY)
    execute_process(COMMAND ${WX_CONFIG} --version=3.2 --libs ${libraries}
        OUTPUT_VARIABLE links OUTPUT_STRIP_TRAILING_WHITESPACE COMMAND_ERROR_IS_FATAL ANY)
    separate_arguments(flags UNIX_COMMAND "${flags}")
    separate_arguments(links UNIX_COMMAND "${links}")
    set(options ${flags})
    list(FILTER options EXCLUDE REGEX "^-[ID]")
    set(includes ${flags})
    list(FILTER includes INCLUDE REGEX "^-I")
    list(TRANSFORM includes REPLACE "^-I" "")
    set(defines ${flags})
    list(FILTER defines INCLUDE REGEX "^-D")
    list(TRANSFORM defines REPLACE "^-D" "")

    add_library(${target} INTERFACE IMPORTED GLOBAL)
    target_include_directories(${target} SYSTEM INTERFACE ${includes})
    target_compile_definitions(${target} INTERFACE ${defines})
    target_compile_options(${target} INTERFACE ${options})
    target_link_libraries(${target} INTERFACE ${links})
endfunction()

qor_add_wx(wx::base base,xml)
qor_add_wx(wx::gui gl,stc,propgrid,html,core,xml,base)
