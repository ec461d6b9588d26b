#pragma once

#include "Application/desktops/childState.h"
#include "Application/desktops/pixelRect.h"

#include <wx/string.h>

#include <optional>
#include <vector>

/// As many desktops there can be, and as many pages a log graph can have.
inline constexpr int maxDesktops = 20;

/// A desktop, or a page of the log graph, as its tab bar shows it.
struct DesktopTab {
    wxString name;
    bool locked = false; ///< its windows are neither moved nor sized, and none is added without a question
};

/// A window's place and look on one desktop.
struct eDesktopEntry {
    int desktop = 0;
    PixelRect place{}; ///< empty until the desktop was left for the first time
    eChildState state{};
    std::optional<PixelRect> restored{}; ///< of a maximized window: the place it goes back to
};

/// A window as the desktops see it.
class DesktopWindow {
public:
    /// Place and look as they are now; the caller knows the desktop.
    virtual eDesktopEntry viewNow() = 0;
    virtual void showAs(const eDesktopEntry& entry, bool rebuild) = 0;
    virtual void hideFromDesktop() = 0;
    virtual bool isActive() const = 0;

protected:
    ~DesktopWindow() = default;
};

/// A window as a layout file names it. Name and key lead back to the window: those of its configuration item
/// and of the item's top-level item, or a word such as "GAUGE" and what the tool shows.
struct SavedWindow {
    wxString name;
    wxString key;
    std::vector<eDesktopEntry> entries;
    bool keepsSize = false; ///< on another screen: its rows are as high there
};

/// Which window lies where on which desktop.
///
/// A window can lie on several desktops, on each at a place and with a look of its own. The entries of the
/// desktop shown are brought up to date when the user leaves it or saves; in between the windows themselves
/// know best.
///
/// Absent windows are those that a layout file names and nothing could open, because this version of the
/// program or the ECU's definition lacks them. They keep their places through all changes, so that nobody's
/// layout is lost.
class DesktopModel {
public:
    struct Record {
        DesktopWindow* window;
        std::vector<eDesktopEntry> entries; ///< at most one for each desktop
    };

    int activeDesktop() const { return m_active; }
    void setActiveDesktop(int desktop) { m_active = desktop; }

    const std::vector<Record>& records() const { return m_records; }
    std::vector<Record>& records() { return m_records; }
    const std::vector<SavedWindow>& absentWindows() const { return m_absent; }
    std::vector<SavedWindow>& absentWindows() { return m_absent; }

    void add(DesktopWindow* window); ///< on the active desktop
    void remove(const DesktopWindow* window);

    int desktopCountOf(const DesktopWindow* window) const;
    bool isOnActiveDesktop(const DesktopWindow* window) const;
    void addToActiveDesktop(const DesktopWindow* window);
    void removeFromActiveDesktop(DesktopWindow* window);
    /// Of a window that was added.
    const std::vector<eDesktopEntry>& entriesOf(const DesktopWindow* window) const {
        return find(window)->entries;
    }
    void replaceEntries(const DesktopWindow* window, std::vector<eDesktopEntry> entries);

    /// Copies what the windows show into the entries of the active desktop.
    void store();
    /// Shows the windows of a desktop and hides all others.
    void show(int desktop, bool rebuild);

    void moveDesktop(int from, int to);
    void insertDesktop(int index) { m_lastActive[index] = nullptr; }
    /// Its windows stay open on their other desktops. `left` desktops remain.
    void removeDesktop(int index, int left);

    /// The window that was active when a desktop was left.
    DesktopWindow* lastActive(int desktop) const;
    /// Takes the top left window of every desktop for it, after a layout was opened.
    void findTopLeftWindows();

private:
    Record* find(const DesktopWindow* window);
    const Record* find(const DesktopWindow* window) const;
    template <typename Change>
    void changeAllEntries(const Change& change);

    std::vector<Record> m_records;
    std::vector<SavedWindow> m_absent;
    std::vector<DesktopWindow*> m_lastActive = std::vector<DesktopWindow*>(maxDesktops);
    int m_active = 0;
};

/// Where an index of a row stands after one of the row's members moved.
int indexAfterMove(int index, int from, int to);
