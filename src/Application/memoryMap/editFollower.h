#pragma once

class EcuSender;
class eMemoryMapTblEntry;
struct MapImages;

/// Brings along what depends on the values of an edit.
///
/// Every edit ends here, whoever makes it: a page, a wizard, a preset, an import. So nobody can forget the
/// tables over an axis or the teeth of a trigger wheel. The start-up sets it for the main memory map; no
/// other map has one.
class EditFollower {
public:
    virtual ~EditFollower() = default;

    /// Changes and sends what depends on the values that differ from `before`. What the edit has sent itself
    /// is as it wants to have it.
    virtual void follow(const MapImages& before, EcuSender& ecu) = 0;

    /// Takes the cells of a table that have changed since `before` over into a stored state with other
    /// breakpoints. False where the state has the same ones, so that the cells go to their places.
    virtual bool carryOver(const eMemoryMapTblEntry& table, const MapImages& before, MapImages& state) = 0;
};
