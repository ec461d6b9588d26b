/*
 * Hands the state of a running client to the one that replaces it. restartClient collects a
 * RunState, writes the shown log to a file and passes the rest as bytes to the new program;
 * resumeRun puts such a state back, definitions first, then project, device, desktop and log. One
 * list of parts serves both PartWriter and PartReader, so the two directions keep the same order.
 * The recording's path doubles as a flag: empty means that there is no log to load or remove.
 */
#include "UI/mainFrame/runState.h"

#include "Application/liveData/liveData.h"
#include "Core/link/communication.h"
#include "Core/link/deviceManager.h"
#include "Core/logs/frameRecorder.h"
#include "Core/logs/logFiles.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/fileNames.h"
#include "UI/desktops/tabbedView.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/programRestart.h"
#include "UI/mainFrame/definitionSwitch.h"
#include "UI/mainFrame/mainFrame.h"

#include <wx/datetime.h>
#include <wx/filefn.h>
#include <wx/log.h>

#include <cstring>

namespace {

constexpr std::string_view head = "QOR run\n";

/// In the order in which they stand in the bytes.
template <typename State>
void forEachPart(State& state, auto&& part) {
    // The bytes hold neither names nor types of the parts, only their values one after the other.
    // A part added, moved or retyped here changes writing and reading together, but bytes written
    // with another list no longer fit.
    part(state.firmwareVersion);
    part(state.liveVersion);
    part(state.project.variables);
    part(state.project.tables);
    part(state.project.referenceTables);
    part(state.project.ecuVariables);
    part(state.project.ecuTables);
    part(state.project.names);
    part(state.project.home.car.identity);
    part(state.project.home.car.name);
    part(state.project.home.car.isSecret);
    part(state.project.home.isFromCar);
    part(state.project.home.isMemoryKnown);
    part(state.project.home.file);
    part(state.project.home.fileVersion);
    part(state.project.home.kept);
    part(state.project.home.keptIn);
    part(state.project.home.flash);
    part(state.project.history.steps);
    part(state.project.history.present);
    part(state.project.history.position);
    part(state.ecu);
    part(state.deviceId);
    part(state.desktop);
    part(state.recording);
    part(state.logName);
    part(state.unsavedFrames);
    part(state.liveLogsFolder);
}

struct PartWriter {
    std::string bytes;

    void operator()(const auto& value) {
        // The value goes out as it lies in memory, with the size and byte order of this build. The
        // assertion keeps out types such as containers, whose bare bytes would hold pointers into
        // the old process; those need an overload of their own.
        static_assert(std::is_trivially_copyable_v<std::remove_cvref_t<decltype(value)>>);
        bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
    // The closing zero marks the end for the reader, so "AB" takes three bytes and an empty text
    // takes one. A text must hold no zero character itself, or the parts behind it would be read
    // from the wrong place.
    void operator()(const wxString& text) { bytes.append(text.utf8_string()).push_back(0); }
    // The length goes first, since an image may hold zero bytes and so cannot end at one.
    void operator()(const std::vector<std::uint8_t>& image) {
        (*this)(image.size());
        bytes.append(image.begin(), image.end());
    }
    // A flag goes ahead of the step, so a null pointer is written as false alone and comes back as
    // null.
    void operator()(const std::shared_ptr<eUndoOperation>& step) {
        (*this)(step != nullptr);
        if (!step) return;
        (*this)(step->name());
        (*this)(step->images().variables);
        (*this)(step->images().tables);
        (*this)(step->images().names);
    }
    void operator()(const std::vector<std::shared_ptr<eUndoOperation>>& steps) {
        (*this)(steps.size());
        for (const auto& step : steps)
            (*this)(step);
    }
};

struct PartReader {
    std::string_view rest;
    bool isWhole = true;

    void operator()(auto& value) {
        // Once a read runs short, isWhole stays false and the later reads leave their targets
        // alone. So no caller has to check in between; one look at the end is enough.
        isWhole = isWhole && rest.size() >= sizeof value;
        if (!isWhole) return;
        std::memcpy(static_cast<void*>(&value), rest.data(), sizeof value);
        rest.remove_prefix(sizeof value);
    }
    void operator()(wxString& text) {
        const std::size_t end = rest.find('\0');
        isWhole = isWhole && end != rest.npos;
        if (!isWhole) return;
        text = wxString::FromUTF8(rest.data(), end);
        rest.remove_prefix(end + 1);
    }
    void operator()(std::vector<std::uint8_t>& image) {
        std::size_t size = 0;
        (*this)(size);
        // The length is compared with what is left before anything is allocated, so a wrong length
        // ends the reading and does not ask for a huge vector.
        isWhole = isWhole && rest.size() >= size;
        if (!isWhole) return;
        image.assign(rest.begin(), rest.begin() + size);
        rest.remove_prefix(size);
    }
    void operator()(std::shared_ptr<eUndoOperation>& step) {
        bool exists = false;
        (*this)(exists);
        // The flag is also false when the bytes ran out before it, and the step then stays null.
        if (!exists) return;
        wxString name;
        MapImages images;
        (*this)(name);
        (*this)(images.variables);
        (*this)(images.tables);
        (*this)(images.names);
        step = std::make_shared<eUndoOperation>(name, std::move(images));
    }
    void operator()(std::vector<std::shared_ptr<eUndoOperation>>& steps) {
        std::size_t count = 0;
        (*this)(count);
        // The count is not used to reserve room: the list grows step by step and stops at the
        // first short read. It must be empty at the start, as in a fresh RunState, since its own
        // size is the counter.
        while (isWhole && steps.size() < count)
            (*this)(steps.emplace_back());
    }
};

/// Of the present run. The recording is written to its file.
Result<RunState> stateOfRun(QorFrame& frame) {
    RunState state{.firmwareVersion = frame.definitions().loadedVersion(),
                   .liveVersion = frame.definitions().liveVersion(),
                   .project = mainMemoryMap().projectState(),
                   .ecu = communication().firmware(),
                   .deviceId = deviceManager().getCurrentDeviceId(),
                   .desktop = frame.desktopBar().activeTab(),
                   .recording = {},
                   .logName = frameStore().logName,
                   .unsavedFrames = frameStore().unsavedFrames,
                   .liveLogsFolder =
                       liveData().isLogOpened() ? wxString() : frameRecorder().liveLogsFolder()};
    // This concerns frames other than the opened log; the opened log itself is written below. For
    // such a log liveLogsFolder was left empty above, which keeps resumeRun from resuming a live
    // log.
    if (liveData().isLogOpened()) frameRecorder().saveUnsavedFrames(); // of the drive behind it
    if (frameStore().recordedFrameCount() == 0) return state;
    const wxString folder = documentPaths().logsFolder();
    ensureFolder(folder); // without it the writer fails and tells the path
    // The seconds keep two restarts within one minute apart: at 14:07:09 the name ends in
    // "_1407_09_restart", before the extension.
    state.recording = folder + wxDateTime::Now().Format("/%Y%m%d_%H%M_%S_restart") + logExtension;
    const wxBusyCursor busy;
    if (const auto saved = saveLogFile(liveData(), state.recording); !saved) return Failure{saved.error()};
    return state;
}

} // namespace

std::string RunState::toBytes() const {
    PartWriter writer{std::string(head)};
    forEachPart(*this, writer);
    return writer.bytes;
}

std::optional<RunState> RunState::fromBytes(const std::string& bytes) {
    if (!bytes.starts_with(head)) return std::nullopt;
    RunState state;
    PartReader reader{std::string_view(bytes).substr(head.size())};
    forEachPart(state, reader);
    // Too few bytes clear isWhole, and too many leave a rest. Either way the half-filled state is
    // dropped, so a caller gets a complete one or nothing.
    return reader.isWhole && reader.rest.empty() ? std::optional(state) : std::nullopt;
}

void resumeRun(QorFrame& frame, const RunState& state) {
    communication().recallFirmware(state.ecu);
    // Both switches are tried before either result is looked at. If one fails, project, device,
    // desktop and log are left alone, and the recording stays in its file.
    const auto definitions = frame.definitions().switchTo(state.firmwareVersion);
    const auto channels = frame.definitions().switchLiveChannels(state.liveVersion);
    if (!definitions || !channels) return;
    mainMemoryMap().restoreProjectState(state.project);
    deviceManager().resumeDevice(state.deviceId);
    frame.desktopBar().selectTab(state.desktop);

    if (state.recording.empty()) return;
    const wxBusyCursor busy;
    if (const auto loaded = loadLogFile(liveData(), state.recording); !loaded)
        wxLogError("%s", loaded.error());
    else if (loaded->warning.empty())
        wxRemoveFile(state.recording);
    if (!state.liveLogsFolder.empty()) frameRecorder().resumeLiveLog(state.liveLogsFolder);
    // Set after loading, so that the old run's name and count stand, whatever reading the
    // temporary file has put there.
    frameStore().logName = state.logName;
    frameStore().unsavedFrames = state.unsavedFrames;
}

void restartClient(QorFrame& frame) {
    const auto state = stateOfRun(frame);
    if (showFailure(&frame, state)) return;
    showFailure(&frame, frame.saveSettings()); // the new client may read them before this one has closed
    // If no new client was started, nobody will read the recording, so it is removed here.
    if (!restartProgram(runMode().edition, state->toBytes()) && !state->recording.empty())
        wxRemoveFile(state->recording);
}

void restartForEdition(QorFrame& frame, Edition edition) {
    // stateOfRun is called only for the file it writes; the state itself is dropped, since the
    // other edition gets no bytes. Without unsaved frames the call is skipped, and a failed write
    // stops the change of edition.
    if (liveData().recording().unsavedFrames > 0 && showFailure(&frame, stateOfRun(frame))) return;
    showFailure(&frame, frame.saveSettings());
    restartProgram(edition);
}
