#pragma once

#include "Application/memoryMap/memoryMapDefinition.h"
#include "Application/memoryMap/userNames.h"
#include "Foundation/helpers/result.h"

#include <functional>
#include <list>

class DocumentPaths;
class eMemoryMap;

/// Whose values are open, and where they live: in a file, in their car's memory, in its flash.
///
/// What the ECU runs on is gone with the ignition, and what the PC shows with the program; only a file and
/// the flash last. Everybody who may lose values or puts others in their place asks here:
///
///     if (home.isSafe()) …                    // a file or the car's flash holds them as they are
///     if (home.isMissingInFlash()) …          // the car starts with others the next time
///
/// The answers come from copies that are compared with the open values, so an edit has to tell nothing.
class ValuesHome {
public:
    struct Car {
        wxString identity;     ///< see `ecuIdentity`; empty for an ECU that cannot be told from others
        wxString name;         ///< of the device
        bool isSecret = false; ///< it has a device password: no copy of its values lies on the PC
        bool operator==(const Car& other) const { return identity == other.identity && name == other.name; }
    };
    /// What takes the place of the open values.
    enum class Successor {
        project, ///< of the same car, or of none
        former,  ///< the project before it, or the one behind it: a step is undone, or done again
        car      ///< everything of another one
    };

    /// Where values come from that take the place of others as a whole.
    struct Origin {
        wxString file;       ///< by which they are called
        wxString keptIn;     ///< that file, or a copy
        int firmwareVersion; ///< × 1000, of the file
        bool ownsFile;
        bool isHeld; ///< whoever loses them finds them there again

        /// `isWhole`: the map could take all that the file holds. Else only its name is theirs.
        static Origin fromFile(const wxString& path, int firmwareVersion, bool isWhole = true) {
            return {path, path, firmwareVersion, isWhole, true};
        }
        static Origin defaults() { return {{}, {}, 0, false, true}; }
        /// A package, an import, what an ECU had.
        static Origin noFile() { return {{}, {}, 0, false, false}; }
    };

    explicit ValuesHome(eMemoryMap& map) : m_map(map) {}
    ValuesHome(const ValuesHome&) = delete;
    ValuesHome& operator=(const ValuesHome&) = delete;

    // Whose they are

    /// They came out of `car()`, or were sent to it. It may have gone since.
    bool isFromCar() const { return m_state.isFromCar; }
    /// The one that held the open values last, or those before them.
    const Car& car() const { return m_state.car; }
    /// The path of the file that was opened or saved last; empty for a project without one.
    const wxString& file() const { return m_state.file; }
    /// Are they called by this file? It is theirs, so they may be saved over it without a question. Another
    /// car's file, a delivered map, a copy that the client has made and a file that holds more than they are
    /// not, even if they came from there.
    bool isOwnFile(const wxString& path) const;
    /// The car that they are from, else their file, and the firmware, as the main frame's title names them.
    wxString title() const;
    /// The folders of the device that they belong to: their car, whichever ECU is in sight. Those that no car
    /// has yet belong to the device in whose folder their file lies, else to none: "Default" keeps them.
    DocumentPaths folders() const;
    /// The defaults, as nobody has touched them.
    bool areNobodys() const { return !isFromCar() && keptIn().empty() && equals(m_state.kept); }

    /// Nobody misses them when a car comes with its own. Beside a car in sight even the defaults are meant
    /// to stay.
    bool isNothingOpen() const { return areNobodys() && !m_state.areWanted; }

    // Where they live

    /// One that is still there: what was deleted holds nothing.
    bool isInFile() const;
    /// The path of the file that held them last: their own, or a copy.
    const wxString& keptIn() const { return m_state.keptIn; }
    bool isInFlash() const { return isFromCar() && equals(m_state.flash); }
    /// Nothing would be lost with them.
    bool isSafe() const { return isInFile() || isInFlash() || areNobodys(); }
    bool isMissingInFlash() const { return isFromCar() && !isInFlash(); }
    /// Its flash holds them, and the car itself has confirmed that. What was read from it only has the right
    /// checksums: a store may have broken off behind them.
    bool isStored() const { return m_state.hasStored && isInFlash(); }
    /// Grows when a car begins to run on them. One whose cable was out for a moment has run on.
    int stays() const { return m_stays; }

    /// What an ECU's memory holds, compared with what is known of the open values' car.
    enum class Memory {
        asLeft,    ///< what it confirmed last
        permanent, ///< what its flash holds: it has restarted
        other      ///< changed elsewhere, or nobody knows
    };
    /// By the two checksums that an ECU tells of its images.
    Memory recognise(std::uint16_t variablesCheck, std::uint16_t tablesCheck) const;
    /// By the images themselves, in the layout of the open values.
    Memory recognise(const eMemoryMap& ecu) const;

    // What has happened to them

    /// Others are about to take their place, or the client ends: whoever brings that about calls it once,
    /// first. What no file holds is copied, but for what a car keeps behind its password. Where that fails
    /// they have to stay.
    Result<void> giveWay();
    bool needCopy() const { return !isInFile() && !areNobodys() && !isOnlyInSecretCar(); }
    /// What a car keeps behind its password is not copied: it is lost when others take its place there.
    bool isOnlyInSecretCar() const { return isFromCar() && car().isSecret && !isInFile(); }
    /// Their car starts without them the next time, and is not there to be asked: it is told when it is back.
    bool areLeftBehind() const;
    /// Puts a copy of the map into the quick saves of its car. The start-up sets it for the main memory map.
    std::function<Result<void>(eMemoryMap& values)> keepCopy;

    /// Other values have taken their place as a whole. They are a project of their own: nothing can be
    /// undone, and nobody remembers the old ones.
    void replaced(const Origin& origin);
    /// The same as a part of an undo step.
    void replacedInStep(const Origin& origin);
    /// A file holds them as they are now.
    void savedAs(const wxString& file);
    /// A file beside their own does.
    void copied(const wxString& path);
    /// This car runs on them from now on. `flash` is what its flash holds; null when nobody knows.
    void movedTo(const Car& car, const eMemoryMap* flash);
    void madePermanent();
    /// The car did not confirm that it has stored them: nobody knows what its flash holds.
    void lostFlash() { m_state.flash = {}; }
    /// The car has started anew: its memory holds what its flash does.
    void restarted();
    /// An ECU has come that was never seen before, and has got this name. It may stand in for a broken one,
    /// with which a flash has gone.
    void metNewEcu(const wxString& identity, const wxString& name);
    /// The car that they are from goes on with them, perhaps with another password. Cells count as edited
    /// where its flash has others.
    void goOnIn(const Car& car);
    /// A write to the car was not confirmed: nobody knows what its memory holds.
    void lostTrack() { m_state.isMemoryKnown = false; }
    /// The cable was out before the car that they were meant for had them all, so they are not its own. They
    /// are wanted, even if they are the defaults: its return brings a question.
    void missedCar() {
        m_state.isFromCar = false;
        m_state.areWanted = true;
    }

    /// Hears of it when others take their place, for as long as it lives. Whoever remembers anything about
    /// the open values, such as a lock on a cell, has one from the start-up on.
    class Listener {
    public:
        Listener(ValuesHome& home, std::function<void(Successor)> forget)
            : m_home(home), m_place(home.m_listeners.insert(home.m_listeners.end(), std::move(forget))) {}
        ~Listener() { m_home.m_listeners.erase(m_place); }
        Listener(const Listener&) = delete;
        Listener& operator=(const Listener&) = delete;

    private:
        ValuesHome& m_home;
        std::list<std::function<void(Successor)>>::iterator m_place;
    };
    void tell(Successor successor) const;

    // To be put aside with the project

    struct Copy {
        int firmwareVersion = -1; ///< there is none
        std::array<std::uint8_t, MemoryMapDefinition::variablesCapacity> variables{};
        std::array<std::uint8_t, MemoryMapDefinition::tablesCapacity> tables{};
        decltype(eUserNames::image) names{};
    };
    struct State {
        Car car;
        bool isFromCar = false;
        bool areWanted = false;     ///< by whoever put them up beside a car, or for it
        bool isMemoryKnown = false; ///< the map's copy of the ECU's images
        bool hasStored = false;     ///< the car, what is in `flash`
        wxString file;
        int fileVersion = 0;   ///< × 1000
        bool ownsFile = false; ///< which holds no more than they are
        Copy kept;             ///< by a file, or as the defaults
        wxString keptIn;       ///< that file
        Copy flash;            ///< of the car
    };
    const State& state() const { return m_state; }
    void setState(const State& state) { m_state = state; }
    /// Puts the values of a state in place of these, which it gets: the step that replaced them is undone, or
    /// done again. What the car holds is the same before and after.
    void exchange(State& state);

private:
    bool equals(const Copy& copy) const;
    bool areInCar() const;
    bool isCarInSight() const;
    Memory recogniseBy(const auto& fits) const;

    eMemoryMap& m_map;
    State m_state;
    int m_stays = 0;
    std::list<std::function<void(Successor)>> m_listeners;
};
