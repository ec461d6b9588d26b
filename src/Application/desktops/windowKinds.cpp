/*
 * Holds one constant row for each kind of child window and finds it in two ways: by the enum
 * value, which is a plain index, or by the word that layout files use, which is a search through
 * the rows.
 */
#include "Application/desktops/windowKinds.h"

#include "Foundation/helpers/completeTable.h"
#include "Foundation/texts/textNames.h"

#include <limits>

namespace {

using enum eChildKind;

// A new kind needs its row at the place of its enum value. Fields left out take the defaults of
// `WindowKind`, so rows without key limits have 0 to 0 and are not numbered, while the two scatter
// windows have the keys 0 and 1.
constexpr WindowKind kinds[] = {
    {.kind = none},
    {.kind = variables, .icon = "listView", .edits = true},
    {.kind = table, .icon = "table3d", .edits = true},
    {.kind = gauge, .word = "GAUGE", .icon = "gauge"},
    {.kind = graphLog,
     .word = "LOGGRAPH",
     .title = Text::graphLogTitle,
     .icon = "graph",
     .firstKey = 1,
     .lastKey = std::numeric_limits<int>::max(),
     .namesItself = true,
     .fillsAnySize = true},
    {.kind = logGroup, .word = "RTLOG", .icon = "log"},
    {.kind = scope, .word = "SCOPE", .title = Text::scopeTitle, .icon = "scope", .namesItself = true},
    {.kind = dyno,
     .word = "DYNO",
     .title = Text::dynoTitle,
     .icon = "dyno",
     .namesItself = true,
     .fillsAnySize = true},
    {.kind = tuneDisplay,
     .word = "Tune Display",
     .title = Text::tuneDisplayTitle,
     .icon = "quickTune",
     .edits = true,
     .fillsAnySize = true},
    {.kind = autotune,
     .word = "AUTOTUNE",
     .title = Text::autotune,
     .icon = "autotune",
     .edits = true,
     .namesItself = true},
    {.kind = scatter,
     .word = "Scatter",
     .title = Text::scatterTitle,
     .icon = "scatter",
     .firstKey = 0,
     .lastKey = 1,
     .fillsAnySize = true},
    {.kind = projectComparator,
     .word = "Comparator",
     .title = Text::comparatorTitle,
     .icon = "diff",
     .edits = true,
     .namesItself = true},
};
// `windowKind` indexes without looking at `kind`, so a row out of order would describe the wrong
// window.
static_assert(isInEnumOrder(kinds, &WindowKind::kind), "an eChildKind lacks its row");

} // namespace

const WindowKind& windowKind(eChildKind kind) {
    return kinds[static_cast<int>(kind)];
}

const WindowKind* findWindowKind(const wxString& word) {
    // The comparison is exact, case included: "RTLOG" is found, "rtlog" is not.
    const auto row = std::ranges::find_if(kinds, [&](const WindowKind& each) { return word == each.word; });
    // Several rows have an empty word, and an empty text would match the first of them, so it is
    // turned away here.
    return word.empty() || row == std::end(kinds) ? nullptr : row;
}
