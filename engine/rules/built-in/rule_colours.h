#pragma once

#include "engine/rules/built-in/rule.h"

// The colours of the articles that rules add. The context's table stands on the article.

/// The table on the row of that colour. Without one null, which reads as empty columns, and a
/// colour that was named is reported.
TZDClientDataSet* ColourRow(const TRuleCall& call, TZDClientDataSet* colours, const QString& name);
void ReportMissingColour(const TRuleCall& call, const QString& label, const QString& name,
                         const QString& series);
QString SeriesOfContext(const TLinkContext& context); ///< its window's, else its profile's

/// The code of that row's colour for the article; empty without a row.
QString CodeOfColourRow(const TRuleCall& call, const TDataSet* row);
/// The profile's full colour code, or what the article's script function makes of it.
QString ColourCodeOf(const TRuleCall& call, TProfil& profile, TZDClientDataSet* colours,
                     TZDClientDataSet* foils);
QString ColourCodeOf(const TRuleCall& call, TProfil& profile); ///< by the list's tables

void TakeColours(const TRuleCall& call, const TCuloareSimplu& wanted, TProfil& profile);
void ClearProfileColours(TProfil& profile); ///< but for its cladding

/// Goes to the article in the category of the colour that a row calls similar, whose code stands in
/// `codeColumn`. Answers the row of that colour; what is missing is reported under the label.
TZDClientDataSet* LocateInSimilarColour(const TRuleCall& call, const QString& code,
                                        const TDataSet* row, const QString& codeColumn,
                                        const QString& label);

/// The row of the profile's base colour on one face, for "ParentInt" or "ParentExt". What is
/// missing is reported.
bool IsFaceOfParent(const QString& word);
TZDClientDataSet* RowOfParentsFace(const TRuleCall& call, const QString& word);

/// Puts foils in place of the words for them: "parent", "ApplInt", "ApplIntWnd" and their kin.
void CuloareAplicataExp(const TLinkContext& context, TCuloareSimplu& colours);
