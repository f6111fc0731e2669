#pragma once

#include "platform/base/error_text.h"
#include "platform/data/database_error.h"

/// A query was opened whose statement answers no rows, such as an UPDATE. It has been carried out.
class ENoRowsError : public EDatabaseError {
public:
    ENoRowsError() : EDatabaseError(ErrorText("The statement answers no rows")) {}
};
