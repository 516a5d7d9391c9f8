#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/assets/Pack.h"
#include "engine/base/Clock.h"
#include "engine/platform/Keys.h"
#include "engine/platform/Pointer.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Ui.h"

namespace engine {
// A phone screen without a window, and a simulated finger.
class UiTestScreen : public testing::Test {
protected:
    UiTestScreen()
    {
        Clock::Restart(DateTime::Of(2026, 1, 1));
        ClearTweens();
        Frame::SetStepped(true);
        Pack::Mount("content");
        Window::SetSize(720, 1280);
        StartUi();
        canvas = Instantiate(Assets::Load<Template>("ui/Screen")).Child("canvas");
    }
    ~UiTestScreen() override
    {
        Lift();
        Run(2);
        Touch::Forget();
        StickInput::Clear();
        Frame::Reset();
        Clock::SetTimeScale(1);
        Pack::Clear();
    }

    SceneObject& Build(std::string_view text) // takes the same text as a panel file
    {
        const std::unique_ptr<Template> panel = ReadTemplate(text, "test");
        return Instantiate(panel->original(), canvas);
    }
    static void Run(int frames)
    {
        for (int i = 0; i < frames; ++i)
            Frame::Run(Frame::STEPPED);
    }
    static Vec2 ScreenOf(const SceneObject& widget, Vec2 share = Vec2(0.5f))
    {
        const std::array<Vec3, 4> corners = widget.Find<RectTransform>()->corners();
        return Vec2(Canvas::Above(widget)->camera()->ToScreen(glm::mix(corners[0], corners[2], Vec3(share, 0))));
    }

    static void Press(Vec2 screen) { Pointer::Press(screen), Run(1); }
    static void Move(Vec2 screen) { Pointer::Move(screen), Run(1); }
    static void Lift() { Pointer::Release(Pointer::Get().position), Run(1); }
    static void Tap(Vec2 screen) { Press(screen), Lift(); }
    static void Tap(const SceneObject& widget) { Tap(ScreenOf(widget)); }

    Ref<SceneObject> canvas;
};
} // namespace engine
