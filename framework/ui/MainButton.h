#pragma once
#include "engine/platform/Keys.h"
#include "engine/ui/Canvas.h"
#include "framework/ui/SoundButton.h"

namespace game {
// Belongs on the main button of a dialog: Return and Space press it as well.
class MainButton : public Component {
    COMPONENT(MainButton, Component)
protected:
    void OnFrame(float) override
    {
        using engine::Keys;
        if (!Keys::wentDown(Keys::Return) && !Keys::wentDown(Keys::Space))
            return;
        const Ref<engine::HitTester> tester = object().FindAbove<engine::HitTester>();
        if (tester && tester->isActive()) // otherwise another dialog covers it
            engine::SendPointer(Ref(object()), engine::PointerEvent::Click);
    }
};
} // namespace game
