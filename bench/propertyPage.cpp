/*
 * Times opening a property page and refreshing it after some values have changed. Page owns the
 * values and a frame with the property page in it, which gets its rows through a callback that
 * reads those values. A benchmark thus changes a value directly and then calls refresh.
 */
#include "UI/properties/propertyPage.h"
#include "Foundation/settings/appSettings.h"
#include "toolkit.h"

#include <wx/app.h>
#include <wx/frame.h>

// A page of 150 parameters, 50 of them lists of 40 inputs. Needs a display:
//   tools/withDisplay build/release/bench/benchmarks --benchmark_filter=PropertyPage

namespace {

struct Page {
    eAppSettings settings;
    ProgramObject<eAppSettings> installed{settings};
    std::vector<double> values = std::vector<double>(150);
    wxFrame* frame = new wxFrame(nullptr, wxID_ANY, "Parameters", wxDefaultPosition, wxSize(360, 600));
    // The callback holds this Page, so the object must stay where it is. The frame is the parent
    // and deletes the page with itself.
    PropertyPage* page = new PropertyPage(frame, [this] { return rows(); });

    Page() {
        frame->Show();
        page->refresh();
        wxYield();
    }
    ~Page() { delete frame; }

    PropertyRows rows() {
        ePropertyEnumList inputs;
        for (int i = 0; i < 40; ++i)
            inputs.push_back({wxString::Format("Analog input %d", i), i});
        PropertyRows rows;
        for (double& value : values) {
            // The distance from the first element gives the index, so labels run from 0 to 149.
            const wxString label = wxString::Format("Parameter %d", static_cast<int>(&value - values.data()));
            if (rows.size() % 3 == 0)
                rows.push_back(choiceRow(label, {static_cast<int>(value), [](int) {}}, inputs));
            else
                rows.push_back(numberRow(label, value, {.maximum = 1000, .units = "kPa"}));
        }
        return rows;
    }
};

void PropertyPageOpens(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    for (auto _ : state)
        Page();
}

/// The argument is the number of values that have changed.
void PropertyPageRefreshes(benchmark::State& state) {
    if (!hasToolkit(state)) return;
    Page page;
    for (auto _ : state) {
        // Rows 0, 3, 6 and so on are lists, so 3 * i + 1 hits number rows only: 1, 4, 7, up to 28
        // for ten changes.
        for (int i = 0; i < state.range(0); ++i)
            page.values[3 * i + 1] += 1;
        page.page->refresh();
    }
}

BENCHMARK(PropertyPageOpens)->Unit(benchmark::kMillisecond);
BENCHMARK(PropertyPageRefreshes)->Arg(0)->Arg(1)->Arg(10)->Unit(benchmark::kMillisecond);

} // namespace
