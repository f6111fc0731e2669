#pragma once

#include "engine/model/order.h"

// What the checks have said about an order's items: a line for each message, after the name of its
// item.

// Errors
bool AreMsgErr(const TComandaCFU& order);
QString MsgErrText(const TComandaCFU& order);
TStringList MsgErrStrings(const TComandaCFU& order);

// What forbids to save the order
bool AreMsgBlockSave(const TComandaCFU& order);
QString MsgBlockSaveText(const TComandaCFU& order);

// What forbids to print its reports
bool AreMsgBlockReports(const TComandaCFU& order);
QString MsgBlockReportsText(const TComandaCFU& order);
