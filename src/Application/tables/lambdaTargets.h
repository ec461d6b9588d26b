#pragma once

#include <vector>

class eConfigTreeStructure;
class eTable3DCfg;

/// The lambda target where each cell of a VE table stands, in the table's own order. Empty for all other
/// tables, and while the two lie over different quantities.
std::vector<float> lambdaTargets(const eTable3DCfg& veTable, const eConfigTreeStructure& tree);
