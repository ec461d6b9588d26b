#pragma once

#include "Application/math/mathProgram.h"

/// The first half of `MathProgram::compile`: instructions, references and filters of a formula.
///
/// Formulas come from files too, so their length, their nesting and their number of instructions are
/// limited.
Result<MathProgram> parseMathExpression(std::string_view source);
