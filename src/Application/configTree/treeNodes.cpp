/*
 * Answers whether an ECU or edition has a feature, and finds page rows by label.
 */
#include "Application/configTree/treeNodes.h"

#include "Foundation/helpers/runMode.h"

#include <algorithm>

bool eFeature::matches(std::uint8_t ecuFeatures) const {
    // Without the first test, an empty mask would exclude every ECU. Mask 3 excludes only ECUs
    // with both bits.
    const bool excluded = featureExcl && (ecuFeatures & featureExcl) == featureExcl;
    return (ecuFeatures & featureIncl) == featureIncl && !excluded;
}

bool eFeature::isAvailable() const {
    return isVetrano() ? !neroxOnly : !vetranoOnly;
}

const eParamBlockItem* eParamBlock::findParam(const wxString& rowName) const {
    const auto row = std::ranges::find(params, rowName, &eParamBlockItem::name);
    return row == params.end() ? nullptr : &*row;
}
