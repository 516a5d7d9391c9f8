#include "engine/ui/Joystick.h"

#include <algorithm>
#include <map>

#include "engine/platform/Keys.h"
#include "engine/platform/Pointer.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/FlatTree.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RectTransform.h"

namespace engine {
namespace {
struct StickState {
    std::map<std::string, StickInput, std::less<>> named;
    std::vector<Ref<Object>> locks;
    Ref<Joystick> onScreen; // the one for MOVEMENT
    Vec2 keys{0};
};

StickState& stickState()
{
    static auto& sticks = *new StickState;
    return sticks;
}

Vec2 LimitToOne(Vec2 direction) { return glm::length(direction) > 1 ? glm::normalize(direction) : direction; }
} // namespace

StickInput StickInput::Named(std::string_view name)
{
    StickState& all = stickState();
    std::erase_if(all.locks, [](const Ref<Object>& owner) { return !owner; });
    if (!all.locks.empty())
        return {};
    if (const auto known = all.named.find(name); known != all.named.end())
        return known->second;
    return name == MOVEMENT && all.keys != Vec2(0) ? StickInput{true, all.keys} : StickInput{};
}

void StickInput::Push(std::string_view name, Vec2 axis)
{
    stickState().named.insert_or_assign(std::string(name), StickInput{true, LimitToOne(axis)});
}
void StickInput::Release(std::string_view name) { stickState().named.erase(std::string(name)); }

void StickInput::Lock(Object* owner)
{
    Unlock(owner);
    stickState().locks.emplace_back(owner);
}

void StickInput::Unlock(Object* owner) { std::erase(stickState().locks, Ref<Object>(owner)); }

void StickInput::ReadKeys()
{
    const auto held = [](int key, int other) { return float(Keys::isHeld(key) || Keys::isHeld(other)); };
    const Vec2 direction{held('d', Keys::Right) - held('a', Keys::Left), held('w', Keys::Up) - held('s', Keys::Down)};
    const Ref<Joystick>& stick = stickState().onScreen;
    const bool isAccepted = direction != Vec2(0) && !InputField::isAnyFocused() && (!stick || stick->isTouchable());
    stickState().keys = isAccepted ? LimitToOne(direction) : Vec2(0);
}

void StickInput::Clear() { stickState() = {}; }

void Joystick::OnEnable()
{
    constexpr int LOWEST = -1; // panels start at 0
    if (RectTransform* const own = RectTransform::Of(object()))
        own->orderOverride = LOWEST;
    Release();
    if (stickName == StickInput::MOVEMENT)
        stickState().onScreen = *this;
}
void Joystick::OnDisable() { Release(); }

void Joystick::Release()
{
    StickInput::Release(stickName);
    for (const Ref<RectTransform>& part : {ring, knob})
        if (part)
            part->object().SetActive(false);
}

bool Joystick::isTouchable() const
{
    const RectTransform* const own = RectTransform::Of(object());
    const Ref<Canvas> canvas = Canvas::Above(object());
    const Ref<Camera> camera = canvas ? canvas->camera() : nullptr;
    if (!isActive() || !own || !camera)
        return false;
    const std::array<Vec3, 4> corners = own->corners();
    return std::ranges::any_of(std::array{0.25f, 0.5f, 0.75f}, [&](float height) {
        const Vec3 point = glm::mix(corners[0], corners[2], Vec3(0.5f, height, 0));
        const auto hits = FlatTree::Hits(Vec2(camera->ToScreen(point)));
        return !hits.empty() && hits.front().object == &object();
    });
}

void Joystick::OnPointerDown()
{
    const RectTransform* const own = RectTransform::Of(object());
    const std::optional<Vec2> point = own ? own->ToLocal(Pointer::Get().position) : std::nullopt;
    if (!point)
        return;
    m_middle = *point;
    StickInput::Push(stickName, Vec2(0));
    for (const Ref<RectTransform>& part : {ring, knob})
        if (part) {
            part->object().SetActive(true);
            part->object().SetLocalPosition({m_middle, 0});
        }
}

void Joystick::OnDrag(Vec2 screen)
{
    const RectTransform* const own = RectTransform::Of(object());
    const std::optional<Vec2> point = own ? own->ToLocal(screen) : std::nullopt;
    if (!point)
        return;
    const Vec2 direction = *point - m_middle;
    if (const float length = glm::length(direction); length > reach)
        m_middle += direction * (1 - reach / length);
    StickInput::Push(stickName, (*point - m_middle) / reach);
    if (ring)
        ring->object().SetLocalPosition({m_middle, 0});
    if (knob)
        knob->object().SetLocalPosition({*point, 0});
}

void Joystick::OnDragEnd(Vec2) { Release(); }
void Joystick::OnPointerUp() { Release(); }
} // namespace engine
