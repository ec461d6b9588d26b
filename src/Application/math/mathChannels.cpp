/*
 * Checks and stores the definitions of math channels. `addOrUpdate` completes the name, compiles
 * the formula, binds each reference to a channel id and tries the result in a copy of the set,
 * which replaces the set only when all has gone well. From then on references are held by id, and
 * the names in the formulas are rewritten when a channel gets a new one. `DependencyWalk` makes
 * sure that no channel depends on itself, which the recursive computation of values relies on.
 */
#include "Application/math/mathChannels.h"

#include "Application/math/mathReferences.h"
#include "Foundation/helpers/textHelpers.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace {

constexpr int longestChain = 64;

/// The full name for what the user typed, with or without the prefix.
Result<wxString> fullName(wxString typed) {
    const wxString prefix = MathChannel::namePrefix;
    typed.Trim().Trim(false);
    // The prefix is recognised in any case and put back in its own spelling, so it has to be lower
    // case itself. The length below is counted without it.
    if (typed.Lower().StartsWith(prefix)) typed.erase(0, prefix.length()).Trim(false);
    if (typed.empty() || typed.length() > MathChannel::longestName || !hasOnlyNameCharacters(typed))
        return Failure{"Enter a name of 1-64 characters, without brackets or line breaks."};
    return prefix + typed;
}

struct Binding {
    int id = noChannel;
    int lookback = 0;
};

/// A reference that the channel had before stays bound as it was. A whole name counts before a look-back.
Binding bindReference(const std::string& reference, const MathChannel& channel, const MathChannels& set,
                      const MathChannels::Resolver& resolver) {
    // Compared with the names of the stored program, so an edit elsewhere in the formula cannot
    // turn a reference to another channel that now answers to the name.
    if (const MathChannel* before = set.findById(channel.id)) {
        const auto& names = before->program.referenceNames;
        const std::size_t i = std::ranges::find(names, reference) - names.begin();
        if (i < names.size()) return {before->referenceIds[i], before->program.referenceLookbacks[i]};
    }
    const auto resolveReferenceName = [&](std::string_view text) {
        const wxString name = wxString::FromUTF8(text.data(), text.size());
        // The channel's own new name is not in the set yet. Bound to its own id, it is later
        // reported as a circular reference and not as an unknown channel.
        const int id = name.IsSameAs(channel.name, false) ? channel.id : set.findByName(name);
        return id != noChannel ? id : resolver(name);
    };
    if (const int id = resolveReferenceName(reference); id != noChannel) return {id};
    const auto lookback = splitLookback(reference);
    return lookback ? Binding{resolveReferenceName(lookback->name), lookback->samples} : Binding();
}

// Fills `referenceIds` and `referenceLookbacks` in the order of `referenceNames`; the three are
// read by the same index. The channel has to come without ids, since they are appended.
Result<void> compileAndBind(MathChannel& channel, const MathChannels& set,
                            const MathChannels::Resolver& resolver) {
    auto program = MathProgram::compile(channel.expression.utf8_string());
    if (!program) return Failure{program.error()};
    channel.program = std::move(*program);
    channel.program.referenceLookbacks.clear();
    for (const std::string& reference : channel.program.referenceNames) {
        const Binding binding = bindReference(reference, channel, set, resolver);
        if (binding.id == noChannel)
            return Failure{"Unknown channel: [" + wxString::FromUTF8(reference) + "]."};
        channel.referenceIds.push_back(binding.id);
        channel.program.referenceLookbacks.push_back(binding.lookback);
    }
    return {};
}

Result<void> carryNewName(MathChannels& set, const MathChannel& renamed) {
    for (auto& [id, user] : set.channels) {
        user.expression = withNewName(user, renamed);
        auto program = MathProgram::compile(user.expression.utf8_string());
        if (!program) return Failure{"Cannot update dependent formula."};
        // Only the names are taken from the new program. Ids and look-backs stay as bound, which
        // holds because a new name does not change the order of the references. Without this,
        // `bindReference` would not find the old binding at the next edit.
        user.program.referenceNames = std::move(program->referenceNames);
    }
    return {};
}

/// Follows the references of each channel once.
class DependencyWalk {
public:
    explicit DependencyWalk(const MathChannels& set) : m_set(set) {}

    Result<void> checkDependencies(int id, int depth) {
        if (depth > longestChain) return Failure{"Too many nested math channels (maximum 64)."};
        const MathChannel* channel = m_set.findById(id);
        if (!channel) return Failure{"Missing math channel dependency."};
        if (m_sound.contains(id)) return {};
        if (!m_entered.insert(id).second)
            return Failure{"Circular reference involving " + channel->name + "."};
        for (const int reference : channel->referenceIds) {
            // Frame channels refer to nothing and end the path.
            if (!isMathChannelId(reference)) continue;
            if (auto checked = checkDependencies(reference, depth + 1); !checked) return checked;
        }
        m_sound.insert(id);
        return {};
    }

private:
    const MathChannels& m_set;
    std::set<int> m_entered;
    std::set<int> m_sound;
};

} // namespace

wxString MathChannel::formatValue(double value) const {
    // Covers NaN and both infinities.
    if (!std::isfinite(value)) return "n/a";
    return wxString::Format("%.*f", program.booleanResult ? 0 : decimalPoints, value);
}

bool hasOnlyNameCharacters(const wxString& name) {
    return name.find_first_of("[]") == wxString::npos && withoutControls(name) == name;
}

const MathChannel* MathChannels::findById(int id) const {
    const auto found = channels.find(id);
    return found == channels.end() ? nullptr : &found->second;
}

int MathChannels::findByName(const wxString& name) const {
    // Upper and lower case count as equal, so names that differ only in that cannot stand side by
    // side.
    for (const auto& [id, channel] : channels)
        if (channel.name.IsSameAs(name, false)) return id;
    return noChannel;
}

Result<int> MathChannels::addOrUpdate(int id, const MathChannelInput& input, const Resolver& resolver) {
    if (input.decimalPoints < 0 || input.decimalPoints > MathChannel::mostDecimalPoints)
        return Failure{"Decimal points must be an integer from 0 to 6."};
    const auto name = fullName(input.name);
    if (!name) return Failure{name.error()};
    // A channel may keep its own name, or change only its case.
    if (const int namesake = findByName(*name); namesake != noChannel && namesake != id)
        return Failure{"A channel with this name already exists."};
    if (id == noChannel && nextId > lastMathChannelId)
        return Failure{"No more math channel IDs are available."};
    if (id == noChannel) id = nextId;
    if (!isMathChannelId(id)) return Failure{"Invalid math channel ID."};

    MathChannel channel{{*name, input.expression, withoutControls(input.unit), input.decimalPoints}, id};
    if (const auto bound = compileAndBind(channel, *this, resolver); !bound) return Failure{bound.error()};

    // Everything below works on the copy, so a failure leaves the set as it was.
    MathChannels changed = *this;
    changed.channels[id] = channel;
    // Grows past an id that the caller chose, and `remove` does not lower it, so a removed
    // channel's id is not given out again.
    changed.nextId = std::max(nextId, id + 1);
    Result<void> done = changed.validateDependencies();
    // `before` points into the unchanged set and still has the old name. Here case counts, so that
    // formulas follow a change of case too.
    if (const MathChannel* before = findById(id); done && before && before->name != channel.name)
        done = carryNewName(changed, channel);
    if (!done) return Failure{done.error()};
    *this = std::move(changed);
    return id;
}

Result<void> MathChannels::remove(int id) {
    // Keeps every bound math reference valid. An id that does not exist is used by nobody, and
    // removing it succeeds without effect.
    for (const auto& [userId, user] : channels)
        if (std::ranges::count(user.referenceIds, id) > 0)
            return Failure{"This channel is used by " + user.name + "."};
    channels.erase(id);
    return {};
}

Result<void> MathChannels::validateDependencies() const {
    // One walk serves all channels, so what was found sound from one is not followed again from
    // the next.
    DependencyWalk walk(*this);
    for (const auto& [id, channel] : channels)
        if (auto checked = walk.checkDependencies(id, 0); !checked) return checked;
    return {};
}
