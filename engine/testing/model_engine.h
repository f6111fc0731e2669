#pragma once

#include "engine/model/model_state.h"
#include "engine/testing/test_engine.h"

/// A TTestEngine that can hold windows. For tests that link engine_model.
class TModelEngine : public TTestEngine {
public:
    TModelEngine() { VarDefO.Set(&FModelState); }

private:
    TVariabile_DefOchiuri FModelState{*this};
};
