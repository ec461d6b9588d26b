#include "support/common/projectFiles.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/files/userRegistry.h"
#include "Foundation/settings/appSettings.h"
#include "Project/files/projectFile.h"
#include "Project/import/projectImport.h"

#include <benchmark/benchmark.h>
#include <wx/filename.h>

/// A project is saved in under 50 ms and opened in under 50 ms; an old one is imported in under 200 ms.

namespace {

/// The delivered definition of the newest firmware, and a file to save to.
struct Project {
    Project() {
        if (const auto loaded = map.parseXMLFile(program.projectDefinition(3075), 3075); !loaded)
            throw std::runtime_error(loaded.error().utf8_string());
    }
    ~Project() { wxRemoveFile(path); }

    ProgramPaths program{QOR_BUILD_DIR};
    UserRegistry registry{wxString(), program.deliveredValuesFile()};
    eAppSettings settings;
    ProgramObject<ProgramPaths> programObject{program};
    ProgramObject<UserRegistry> registryObject{registry};
    ProgramObject<eAppSettings> settingsObject{settings};
    eMemoryMap map;
    wxString path = wxFileName::CreateTempFileName("project");
};

void saveProject(benchmark::State& state) {
    Project project;
    for (auto _ : state)
        if (!writeProjectFile(project.map, project.path)) state.SkipWithError("not saved");
}

void openSavedProject(benchmark::State& state) {
    Project project;
    if (!writeProjectFile(project.map, project.path)) state.SkipWithError("not saved");
    for (auto _ : state)
        if (!openProject(project.map, project.path)) state.SkipWithError("not opened");
}

/// All that an import does but wait: both definitions, the file, the conversion and the undo step.
void importOldProject(benchmark::State& state, const char* sample) {
    Project project;
    eLogMap channels;
    if (!channels.parseXMLFile(project.program.liveDefinition(3075))) state.SkipWithError("no channels");
    const wxString path = wxString(QOR_SOURCE_DIR "/tests/Project/import/") + sample;
    for (auto _ : state) {
        ImportReport report;
        const auto converted = convertOldProject({path, 3075, channels}, report);
        if (!converted || !applyImport(project.map, *converted, generationOfFile(path)))
            state.SkipWithError("not imported");
    }
}

BENCHMARK(saveProject)->Unit(benchmark::kMillisecond);
BENCHMARK(openSavedProject)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(importOldProject, v1, "aspirated4.qor")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(importOldProject, v2, "turbo4.qorn")->Unit(benchmark::kMillisecond);

} // namespace
