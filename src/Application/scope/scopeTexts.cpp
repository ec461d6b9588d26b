/*
 * Composes the title of the scope window from the capture's settings, and a proposed file name
 * from a point in time.
 */
#include "Application/scope/scopeTexts.h"

#include "Application/scope/scopeData.h"
#include "Foundation/texts/textNames.h"

#include <wx/datetime.h>

namespace {

wxString describe(const eScopeCapture& capture) {
    wxString text = wxString::Format("Num tooth: %d, First trigger tooth: %d, Trigger angle: %d, "
                                     "Num cylinders: %d, Inv phase: %d  Ign angle: %.1f ",
                                     capture.toothCount(), capture.firstTriggerTooth(),
                                     capture.triggerAngle(), capture.cylinderCount(),
                                     static_cast<int>(capture.isPhaseInverted()), capture.ignitionAngle());
    // The firing order reads like 1-3-4-2. It has at most eight positions, however many cylinders
    // the capture states, and one without a cylinder shows as 0.
    for (int position = 0; position < capture.firingPositions(); ++position)
        text << (position > 0 ? "-" : "") << capture.cylinderAt(position);
    if (capture.triggerFlags() & eScopeCapture::cdiPulse) text += " CDI pulse ";
    return text;
}

} // namespace

wxString scopeTitle(const ScopeData& scope) {
    // A capture without samples has no settings worth telling, so only the general title and the
    // file name remain.
    const wxString setUp = scope.capture.sampleCount() > 0 ? describe(scope.capture) : wxString();
    return localizedText(Text::scopeTitle) + " " + setUp + " " + scope.fileName;
}

wxString scopeFileName(const wxDateTime& time) {
    const wxDateTime::Tm local = time.GetTm();
    // wxDateTime counts months from 0, so January needs the added 1.
    return wxString("scope_") << local.year << local.mon + 1 << local.mday << "_" << local.hour << local.min;
}
