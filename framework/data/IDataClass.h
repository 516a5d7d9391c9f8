#pragma once
#include "engine/base/Fields.h"
#include "framework/Engine.h"

namespace game {
// A save document: one tree of records in a file of its own. It may start itself anew, from within its own functions,
// with its handler's ResetAsNew.
class IDataClass : public Object {
public:
    virtual void InitWithEmptyData() {} // the state of a new player
    virtual void OnDataLoadFinish() {}  // after a load and after a new beginning: what is missing or derived
};
} // namespace game
