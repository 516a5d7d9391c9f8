#include "engine/render/Camera.h"

#include <algorithm>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/platform/Window.h"
#include "engine/render/RenderTarget.h"
#include "engine/scene/Layers.h"

namespace engine {
static std::vector<Camera*>& Cameras()
{
    static auto& cameras = *new std::vector<Camera*>;
    return cameras;
}

Camera::~Camera() { std::erase(Cameras(), this); }
void Camera::OnEnable() { Cameras().push_back(this); }
void Camera::OnDisable() { std::erase(Cameras(), this); }

std::vector<Ref<Camera>> Camera::All()
{
    std::vector<Ref<Camera>> all(Cameras().begin(), Cameras().end());
    std::ranges::stable_sort(all, {}, [](const Ref<Camera>& camera) { return camera->depth; });
    return all;
}

Ref<Camera> Camera::Main()
{
    for (Camera* const camera : Cameras())
        if (camera->object().tag() == MAIN)
            return *camera;
    return nullptr;
}

Vec2 Camera::pictureSize() const { return m_target ? m_target->size() : Window::size(); }
float Camera::aspect() const { return pictureSize().x / std::max(1.0f, pictureSize().y); }

// Screens taller than 9:16 show more above and below instead of less at the sides, so the designed area stays in view.
float Camera::halfHeightAt(float distance) const
{
    constexpr float PHONE = 9.0f / 16;
    if (isOrthographic)
        return halfHeight;
    return distance * std::tan(glm::radians(fieldOfView) / 2) * (m_target ? 1 : std::max(1.0f, PHONE / aspect()));
}

Mat4 Camera::view() const
{
    return glm::mat4_cast(glm::conjugate(object().rotation())) * glm::translate(Mat4(1), -object().position());
}

Mat4 Camera::projection() const
{
    if (!isOrthographic)
        return glm::perspectiveLH_NO(2 * std::atan(halfHeightAt(1)), aspect(), nearest, farthest);
    const float halfWidth = halfHeight * aspect();
    return glm::orthoLH_NO(-halfWidth, halfWidth, -halfHeight, halfHeight, nearest, farthest);
}

std::uint32_t Camera::layers() const { return (seen.empty() ? ~0u : Layers::Mask(seen)) & ~Layers::Mask(hidden); }

Vec3 Camera::ToViewport(Vec3 world) const
{
    const Vec3 place = view() * Vec4(world, 1);
    const float height = halfHeightAt(place.z);
    if (height == 0) // in the plane of the camera itself
        return {0.5f, 0.5f, 0};
    return {place.x / (height * aspect()) / 2 + 0.5f, place.y / height / 2 + 0.5f, place.z};
}

Vec3 Camera::ToWorld(Vec3 viewport) const
{
    const float height = halfHeightAt(viewport.z);
    const Vec3 place((viewport.x * 2 - 1) * height * aspect(), (viewport.y * 2 - 1) * height, viewport.z);
    return object().position() + object().rotation() * place;
}

Vec2 Camera::ScreenToViewport(Vec2 screen) const { return screen / Window::size(); }
Vec3 Camera::ScreenToWorld(Vec3 screen) const { return ToWorld({ScreenToViewport(screen), screen.z}); }
Vec3 Camera::ToScreen(Vec3 world) const
{
    const Vec3 viewport = ToViewport(world);
    return {Vec2(viewport) * Window::size(), viewport.z};
}

ViewFrustum::ViewFrustum(const Mat4& toClip)
{
    const Mat4 rows = glm::transpose(toClip);
    for (int i = 0; i < 6; ++i) {
        const Vec4 side = rows[3] + rows[i / 2] * (i % 2 ? -1.0f : 1.0f);
        sides[std::size_t(i)] = side / glm::length(Vec3(side));
    }
}
} // namespace engine
