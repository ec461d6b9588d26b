/*
 * Supplies both kinds of autotune with the same made-up drive: `record` puts each frame in the
 * stored log and in the live history, numbered by one running stamp. Moving the stamp on without
 * frames makes a gap. Derived tests alter the table, the settings or single channels and then look
 * at the model, the locks and the ECU's notes.
 */
#pragma once

#include "Application/autotune/autotuneRecord.h"
#include "Application/autotune/cellLocks.h"
#include "Application/autotune/liveTuner.h"
#include "Application/liveData/liveData.h"
#include "Application/tables/fuelSettings.h"
#include "support/common/configTrees.h"
#include "support/common/ecuRecorder.h"
#include "support/common/foundation.h"
#include "support/common/paths.h"

#include <gtest/gtest.h>

#include <wx/file.h>

#include <map>

/// The delivered definitions with an ECU that notes what it is sent, and both kinds of autotune.
class TuningBench : public testing::Test {
protected:
    using Values = std::map<std::string, float>;

    TuningBench() {
        EXPECT_TRUE(live.liveMap.parseXMLFile(sourceFolder() + "/data/XML/log/version3_075.xml"));
        map.ecu = &ecu;
        // The model was built before this body loaded the channels and set the ECU, so it is
        // brought up to date here.
        model.refresh();
    }

    void fill(float ve) {
        for (int y = 0; y < table.height; ++y)
            for (int x = 0; x < table.width; ++x)
                table.setCellValue(x, y, ve);
    }

    /// Frames of a warm engine that runs steadily and on target right on the cell `home`, but for `changes`.
    /// The ECU has the map's settings.
    void record(int count, Values changes = {}) {
        // `insert` keeps keys that are already there, so the caller's values win over these
        // defaults.
        changes.insert({{"RPM", 4000},
                        {"MAP", 60},
                        {"TPS", 20},
                        {"CLT", 90},
                        {"VE", 50},
                        {"wboLambda", 1},
                        {"lambdaTarget", 1},
                        {"wboVS", 2.77F},
                        {"wboRI", 0.8F}});
        eLogFrame frame;
        frame.setFuelScale(fuelScaleOf(map));
        for (const auto& [name, value] : changes) {
            eLogMapEntry channel = *live.liveMap.findChannel(name.c_str());
            channel.bindTo(frame);
            channel.setValue(value);
        }
        eLogMapEntry stamp = *live.liveMap.findChannel("frameStamp");
        stamp.bindTo(frame);
        for (int i = 0; i < count; ++i) {
            // The stamp wraps to 0 after 255, so a loss of exactly 256 frames would look like no
            // gap.
            stamp.setRawValue(++m_stamp % 256);
            live.frames.record({&frame, 1});
            live.history.add(frame);
        }
    }
    /// So many frames get lost.
    void lose(int count) { m_stamp += count; }

    /// The firmware has no such channel.
    void dropChannel(const wxString& name) {
        wxString text;
        // Starts from the delivered definition again, so a channel dropped by an earlier call is
        // back and one is missing at a time.
        wxFile(sourceFolder() + "/data/XML/log/version3_075.xml").ReadAll(&text);
        text.Replace("name=\"" + name + "\"", "name=\"other\"");
        ASSERT_TRUE(live.liveMap.parseXMLFile(foundation.folder.write("live.xml", text.utf8_string())));
    }

    // Column 4, row 10, where the default MAP of 60 meets the default RPM of 4000.
    static constexpr TableCell home{4, 10};

    // The order matters: members are built from top to bottom, and the model and the tuner are
    // given members that stand above them.
    TestFoundation foundation;
    TestDefinition definition;
    eMemoryMap& map = definition.map;
    eMemoryMapTblEntry& table = *map.getTable("veTable");
    EcuRecorder ecu;
    LiveData live;
    eTable3DCfg model{definition.page("Fueling", "VE table 1"), table, map, live};
    eRtaCellLocks locks;
    LiveTuner tuner{model, live, locks};
    eAutotuneRecord autotune;

private:
    int m_stamp = 0;
};
