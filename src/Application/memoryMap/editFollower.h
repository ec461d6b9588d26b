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

    /// Takes what has changed in the cells of a table since `before` over into a stored state. False for
    /// what is no surface: there each value replaces the stored one.
    virtual bool carryOver(const eMemoryMapTblEntry& table, const MapImages& before, MapImages& state) = 0;
};
