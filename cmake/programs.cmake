# What can be started: the game, its server, its tests, its benchmarks.
file(GLOB_RECURSE sources CONFIGURE_DEPENDS src/app/*.cpp)
add_executable(kingdom ${sources})
batch(kingdom ${sources})
target_link_libraries(kingdom PRIVATE ${below} device server)

add_executable(kingdom_server src/server/main.cpp)
target_link_libraries(kingdom_server PRIVATE server)

add_executable(kingdom_reminders src/engine/platform/reminders/main.cpp)
target_link_libraries(kingdom_reminders PRIVATE engine PkgConfig::DBUS)
add_dependencies(kingdom kingdom_reminders)

set(CMAKE_UNITY_BUILD OFF)  # tests have fixtures and helpers of the same name
enable_testing()
include(GoogleTest)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
precompiled(usual_in_tests <gmock/gmock.h>)
target_link_libraries(usual_in_tests PRIVATE GTest::gmock)

# tests/<folder>/*_test.cpp are one program, tests/<folder>/bench/*.cpp the benchmarks beside it, which only the target
# "benchmarks" builds. They run in the project's folder, and know no path of this machine, so that the compiler's cache
# serves every checkout. All other sources in tests/<folder> are fixtures. They are a library for the tests of this folder
# and of those after it.
add_custom_target(benchmarks)
add_library(benchmark_main STATIC EXCLUDE_FROM_ALL tests/benchmark_main.cpp)
target_link_libraries(benchmark_main PUBLIC benchmark::benchmark)
add_library(test_main STATIC EXCLUDE_FROM_ALL tests/test_main.cpp)
target_link_libraries(test_main PUBLIC GTest::gmock)
add_custom_target(tests_without_picture)
set(fixtures "")  # the libraries of the folders so far
foreach(folder engine device ${subsystems} server play)
    file(GLOB sources CONFIGURE_DEPENDS tests/${folder}/*_test.cpp)
    file(GLOB helpers CONFIGURE_DEPENDS tests/${folder}/*.cpp)
    list(FILTER helpers EXCLUDE REGEX "_test.cpp$")
    file(GLOB bench CONFIGURE_DEPENDS tests/${folder}/bench/*.cpp)
    if(TARGET ${folder})
        set(tested ${folder})
    else()
        set(tested ${below})
    endif()
    if(NOT folder MATCHES "^(engine|device|foundation|battle|server)$")
        list(APPEND tested server)
    endif()
    if(folder MATCHES "^(battle|server|play)$")  # they need no other part of the game
        list(APPEND tested engine_fixtures foundation_fixtures)
    else()
        list(APPEND tested ${fixtures})
    endif()
    if(helpers)
        add_library(${folder}_fixtures STATIC EXCLUDE_FROM_ALL ${helpers})
        target_include_directories(${folder}_fixtures PRIVATE tests)
        target_precompile_headers(${folder}_fixtures REUSE_FROM usual_in_tests)
        target_link_libraries(${folder}_fixtures PUBLIC ${tested} GTest::gmock)
        list(APPEND fixtures ${folder}_fixtures)
        list(APPEND tested ${folder}_fixtures)
    endif()
    if(sources)
        add_executable(${folder}_tests ${sources})
        target_include_directories(${folder}_tests PRIVATE tests)
        if(NOT folder STREQUAL "device")
            target_precompile_headers(${folder}_tests REUSE_FROM usual_in_tests)
        endif()
        target_link_libraries(${folder}_tests PRIVATE ${tested} test_main)
        if(NOT folder MATCHES "^(play|device)$")
            add_dependencies(tests_without_picture ${folder}_tests)
        endif()
        gtest_discover_tests(${folder}_tests TEST_PREFIX ${folder}. DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60
                             WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
                             PROPERTIES TIMEOUT 900 LABELS ${folder} ENVIRONMENT TEST_LOG=1)
    endif()
    if(bench)
        add_executable(${folder}_bench EXCLUDE_FROM_ALL ${bench})
        target_include_directories(${folder}_bench PRIVATE tests)
        target_link_libraries(${folder}_bench PRIVATE ${tested} benchmark_main)
        add_dependencies(benchmarks ${folder}_bench)
    endif()
endforeach()
add_executable(economy_pace tests/economy/pace/main.cpp)
target_include_directories(economy_pace PRIVATE tests)
target_link_libraries(economy_pace PRIVATE community_fixtures)
add_executable(battle_replay tests/battle/replay/main.cpp)
target_include_directories(battle_replay PRIVATE tests)
target_link_libraries(battle_replay PRIVATE battle_fixtures)
add_executable(battle_balance tests/battle/balance/main.cpp)
target_include_directories(battle_balance PRIVATE tests)
target_link_libraries(battle_balance PRIVATE clash_fixtures)  # the fights are prepared as in the game

add_dependencies(server_tests kingdom_server)
add_dependencies(server_bench kingdom_server)
add_dependencies(play_tests kingdom kingdom_server)
add_dependencies(play_bench kingdom)
add_dependencies(services_tests kingdom_reminders)
target_link_libraries(services_tests PRIVATE PkgConfig::DBUS)
target_link_libraries(kingdom_map_bench PRIVATE device GTest::gmock)
target_link_libraries(clash_bench PRIVATE device GTest::gmock)
target_link_libraries(town_view_bench PRIVATE device GTest::gmock)  # it draws the towns of the tests
target_link_libraries(device_tests PRIVATE kingdom_map_fixtures)  # so does one of these

add_test(NAME scripts.Jobs COMMAND tests/scripts/jobs_test WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
add_test(NAME scripts.MakeConfig COMMAND tests/scripts/make_config_test WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})

# What can be told without a compiler. ./test begins with it.
add_custom_target(check_sources
    COMMAND scripts/check-names COMMAND scripts/check-data-format COMMAND scripts/check-format
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} VERBATIM)
