#pragma once

#include "platform/script/internal/instance.h"

namespace Scripting {

// Both raise EScriptCompileError. They only read the instance: its declarations and its hooks.
TSharedProgram CompileProgram(const TInstance& instance, const QString& text);
/// Sees the globals of the instance's program.
TSharedProgram CompileExpression(const TInstance& instance, const QString& text);

std::optional<TType> FindType(const TDeclarations& declarations, const QString& key);

} // namespace Scripting
