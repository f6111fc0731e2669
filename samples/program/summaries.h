#pragma once

/// Makes summaries of orders and of production cycles in the sample plant, with columns that count
/// and columns for notes, as an administrator and a planner would.
void MakeSummaries();
