#pragma once
#include "engine/assets/Assets.h"
#include "engine/base/Callback.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Value.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"

// The engine names that most code above the engine uses.
namespace game {
using engine::Args, engine::Asset, engine::Callback, engine::ClassName, engine::Clock, engine::Color, engine::Component,
    engine::DateTime, engine::Format, engine::Guard, engine::Maybe, engine::Object, engine::Quat, engine::Ref,
    engine::Routine, engine::SceneObject, engine::Signal, engine::Value, engine::Vec2, engine::Vec3;

// A callback: Run<int> is called with an int. Tests have to say Callback<int>, because gtest has a function called Run.
template <class... A> using Run = engine::Callback<A...>;
} // namespace game
