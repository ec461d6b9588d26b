#pragma once

#include "Application/math/mathChannelValues.h"
#include "Application/math/mathChannels.h"
#include "Foundation/helpers/programObject.h"

#include <functional>

struct LiveData;

/// The user's math channels: their definitions, the file that keeps them, and their values.
///
/// A change is made to what the file holds now, so that clients which run side by side keep each other's
/// channels; it is saved and only then adopted. A file that could not be read is never written over; every
/// change fails with its fault.
///
/// While the store lives, the live map knows it as its source of math channels.
class MathChannelStore final : public MathChannelSource {
public:
    explicit MathChannelStore(LiveData& live);
    ~MathChannelStore() override;
    MathChannelStore(const MathChannelStore&) = delete;
    MathChannelStore& operator=(const MathChannelStore&) = delete;

    /// Takes its channels from this file, and keeps them there from now on. A missing file has none.
    void load(const wxString& path);
    /// Why the file could not be read; empty when it could.
    const wxString& loadError() const { return m_loadError; }

    const MathChannels& definitions() const { return m_definitions; }
    const MathChannel* findById(int id) const { return m_definitions.findById(id); }
    /// Grows with every change of the definitions.
    int revision() const { return m_revision; }

    /// As in `MathChannels`, over the channels of the live map, and saved.
    Result<int> addOrUpdate(int id, const MathChannelInput& input);
    Result<void> remove(int id);

    const MathChannelCache& channelInfo(int id) { return m_values.channelInfo(id); }

    std::vector<int> ids() const override;
    int findByName(const wxString& name) const override { return m_definitions.findByName(name); }
    wxString displayName(int id) const override;
    wxString unit(int id) const override;
    ValueRange displayRange(int id) override { return channelInfo(id).displayRange(); }
    std::span<const float> samples(int id, int frame) override;

private:
    Result<void> change(const std::function<Result<void>(MathChannels&)>& edit);
    void adopt(MathChannels definitions);

    LiveData& m_live;
    wxString m_path;
    wxString m_loadError;
    MathChannels m_definitions;
    MathChannelValues m_values;
    MathChannelValues m_valuesAside; ///< of the live log, while an opened one is shown
    int m_revision = 0;
};

inline MathChannelStore& mathChannelStore() {
    return ProgramObject<MathChannelStore>::get();
}
