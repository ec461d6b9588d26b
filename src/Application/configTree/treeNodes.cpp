#include "Application/configTree/treeNodes.h"

#include "Foundation/helpers/runMode.h"

#include <algorithm>

namespace {

template <typename Flags>
bool isInEdition(const Flags& flags) {
    return isVetrano() ? !flags.neroxOnly : !flags.vetranoOnly;
}

} // namespace

bool eFeature::matches(std::uint8_t ecuFeatures) const {
    const bool excluded = featureExcl && (ecuFeatures & featureExcl) == featureExcl;
    return (ecuFeatures & featureIncl) == featureIncl && !excluded;
}

bool eTreeNode::isAvailable() const {
    return isInEdition(*this);
}

bool eParamBlockItem::isAvailable() const {
    return isInEdition(*this);
}

const eParamBlockItem* eParamBlock::findParam(const wxString& rowName) const {
    const auto row = std::ranges::find(params, rowName, &eParamBlockItem::name);
    return row == params.end() ? nullptr : &*row;
}
