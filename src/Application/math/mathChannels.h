#pragma once

#include "Application/liveData/channelIds.h"
#include "Application/math/mathProgram.h"

#include <functional>
#include <map>

/// What the user enters for a math channel.
struct MathChannelInput {
    static constexpr int mostDecimalPoints = 6;

    wxString name;
    wxString expression;
    wxString unit = {};
    int decimalPoints = 2;
};

/// A channel that the user defines by a formula. Its name begins with `namePrefix`.
///
/// References are bound to ids, so a formula keeps its meaning when a firmware renames a channel.
struct MathChannel : MathChannelInput {
    static constexpr char namePrefix[] = "math.";
    static constexpr int longestName = 64; ///< behind the prefix

    int id = noChannel;
    MathProgram program;
    std::vector<int> referenceIds; ///< ids of frame or math channels, for each of the program's references

    /// With the channel's decimals, none for a condition; "n/a" for what is no number.
    wxString formatValue(double value) const;
};

/// Whether a name can stand in brackets in a formula, and in a file.
bool hasOnlyNameCharacters(const wxString& name);

/// A set of math channels in which every formula compiles, every reference is bound, and no channel needs
/// itself. A change that fails leaves the set as it was.
struct MathChannels {
    /// The id of the frame channel with this name, or `noChannel`.
    using Resolver = std::function<int(const wxString& name)>;

    std::map<int, MathChannel> channels;
    int nextId = firstMathChannelId; ///< only grows: pages that show a removed channel never get another

    const MathChannel* findById(int id) const;
    /// The id for a full name in any letter case, or `noChannel`.
    int findByName(const wxString& name) const;

    /// Changes a channel, or adds one for `noChannel`, and returns its id. A new name is carried into the
    /// formulas that use the channel.
    Result<int> addOrUpdate(int id, const MathChannelInput& input, const Resolver& resolver);
    /// Fails while another channel uses it.
    Result<void> remove(int id);

    /// Fails on a circle of references, on one to a missing channel, and on more than 64 in a chain.
    Result<void> validateDependencies() const;
};
