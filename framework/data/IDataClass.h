#pragma once
#include "engine/base/Fields.h"
#include "framework/Engine.h"

namespace game {
// A save document: a tree of records with its own file. Its functions may reset it through its handler's ResetAsNew,
// even while they run.
class IDataClass : public Object {
public:
    virtual void InitWithEmptyData() {} // the state of a new player
    virtual void OnDataLoadFinish() {}  // after a load or reset: fill in missing and derived values
};
} // namespace game
