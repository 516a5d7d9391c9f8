// Precompiled header: the standard library and engine/base.
#pragma once
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Classes.h"
#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/base/Object.h"
#include "engine/base/Value.h"
