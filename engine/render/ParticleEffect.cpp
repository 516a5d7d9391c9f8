#include "engine/render/ParticleEffect.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Random.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"

namespace engine {
namespace {
std::vector<Ref<ParticleEffect>>& Playing()
{
    static auto& playing = *new std::vector<Ref<ParticleEffect>>;
    return playing;
}

float RandomIn(Vec2 range) { return Random::Range(range.x, range.y); }

// A random direction up to `degrees` off the y axis, evenly distributed over the spherical cap.
Vec3 RandomDirection(float degrees)
{
    const float height = Random::Range(std::cos(glm::radians(degrees)), 1.0f), turn = Random::Range(0.0f, 6.2832f);
    const float width = std::sqrt(std::max(0.0f, 1 - height * height));
    return {width * std::cos(turn), height, width * std::sin(turn)};
}

std::shared_ptr<const Texture> SoftDot()
{
    static std::weak_ptr<const Texture> known;
    if (auto dot = known.lock())
        return dot;
    Picture picture{64, 64, {}};
    for (int i = 0; i < 64 * 64; ++i) {
        const float far = glm::distance(Vec2(i % 64, i / 64), Vec2(31.5f)) / 32;
        picture.pixels.insert(picture.pixels.end(),
                              {255, 255, 255, std::uint8_t(255 * glm::smoothstep(1.0f, 0.6f, far))});
    }
    auto dot = std::make_shared<const Texture>(picture);
    known = dot;
    return dot;
}
} // namespace

void ParticleEffect::OnEnable()
{
    if (playsAtStart)
        Play();
}

void ParticleEffect::OnDisable()
{
    m_isEmitting = false;
    m_particles.clear();
    Hide();
}

void ParticleEffect::Play()
{
    if (!isActive())
        return;
    for (Particle& particle : m_particles) // left over from the last run; they fly on
        particle.born -= m_time;
    m_time = m_emitted = 0;
    m_round = -1;
    m_isEmitting = true;
    Show();
    if (!std::exchange(m_isListed, true))
        Playing().push_back(*this);
    if (isPrewarmed)
        for (int i = 0; i < 20; ++i)
            Advance(length() / 20);
}

void ParticleEffect::Stop() { m_isEmitting = false; }

void ParticleEffect::Run(float passed)
{
    for (std::size_t i = 0; i < Playing().size(); ++i) // by index, since an effect may start others
        if (const Ref<ParticleEffect> effect = Playing()[i])
            effect->Advance(passed);
    std::erase_if(Playing(), [](const Ref<ParticleEffect>& effect) {
        if (!effect || effect->isPlaying())
            return !effect;
        effect->Hide();
        effect->m_isListed = false;
        return true;
    });
}

void ParticleEffect::Advance(float passed)
{
    m_time += passed;
    std::erase_if(m_particles, [this](const Particle& particle) { return m_time - particle.born >= particle.life; });
    const float elapsed = m_time - delay;
    if (!m_isEmitting || elapsed < 0)
        return;
    const int round = loops ? int(elapsed / std::max(0.01f, seconds)) : 0;
    if (round != std::exchange(m_round, round))
        Emit(burst);
    const float due = rate * (loops ? elapsed : std::min(elapsed, seconds));
    Emit(int(due - m_emitted));
    m_emitted += std::floor(std::max(0.0f, due - m_emitted));
    if (!loops && elapsed >= seconds)
        m_isEmitting = false;
}

void ParticleEffect::Emit(int count)
{
    constexpr int MAXIMUM = 1000;
    if (!Window::isOpen())
        return;
    const Mat4& world = object().world();
    for (int i = 0; i < std::min(count, MAXIMUM - int(m_particles.size())); ++i) {
        const Vec3 from(Random::Range(-area.x, area.x), Random::Range(-area.y, area.y), Random::Range(-area.z, area.z));
        Particle particle{.from = world * Vec4(from, 1),
                          .velocity = Vec3(world * Vec4(RandomDirection(spread), 0)) * RandomIn(speed),
                          .born = m_time};
        particle.life = std::max(0.01f, RandomIn(life));
        particle.size = RandomIn(size) * object().worldScale().x;
        particle.angle = Random::Range(0.0f, 360.0f);
        particle.spin = RandomIn(spin);
        if (!colors.empty())
            particle.color = colors[std::size_t(Random::Range(0, int(colors.size())))];
        particle.color *= m_startColor;
        m_particles.push_back(particle);
    }
}

ParticleEffect::ParticleState ParticleEffect::StateOf(const Particle& particle) const
{
    const float age = m_time - particle.born, share = age / particle.life;
    const float travelTime = drag > 0 ? (1 - std::exp(-drag * age)) / drag : age;
    const Vec3 fallen(0, gravity * age * age / 2, 0);
    return {particle.from + particle.velocity * travelTime - fallen, particle.size * glm::mix(1.0f, growth, share),
            particle.angle + particle.spin * age, fade < 1 ? 1 - glm::smoothstep(fade, 1.0f, share) : 1};
}

void ParticleEffect::Draw(FlatBatch& batch) const
{
    if (!m_texture)
        m_texture = picture ? Texture::Of(picture) : SoftDot();
    const Vec3 aside = lies ? Vec3(1, 0, 0) : batch.right(), upward = lies ? Vec3(0, 0, 1) : batch.up();
    for (const Particle& particle : m_particles) {
        const ParticleState now = StateOf(particle);
        if (isSeen && !isSeen(now.place))
            continue;
        const float turn = glm::radians(now.angle);
        Vec2 side = Vec2(std::cos(turn), std::sin(turn)) * now.size / 2.0f, top(-side.y, side.x); // in the picture
        if (streak > 0) {
            top = Vec2(glm::dot(particle.velocity, aside), glm::dot(particle.velocity, upward)) * streak / 2.0f;
            side = Vec2(top.y, -top.x) / std::max(glm::length(top), 1e-4f) * now.size / 2.0f;
        }
        const Vec3 right = aside * side.x + upward * side.y, up = aside * top.x + upward * top.y;
        Color color = particle.color;
        color.a *= now.alpha;
        batch.Add({now.place - right - up, now.place + right - up, now.place + right + up, now.place - right + up},
                  m_texture, color);
    }
}

void ParticleEffect::AddPieces(DrawList& list, const ViewFrustum& volume, std::uint32_t layers)
{
    for (const Ref<ParticleEffect>& playing : Playing()) {
        ParticleEffect* const effect = playing.get();
        if (!effect || !effect->piece || !(layers >> effect->object().layerNumber() & 1))
            continue;
        if (!effect->m_gpuModel)
            effect->m_gpuModel = GpuModel::Of(effect->piece);
        for (const MeshGroup& group : effect->m_gpuModel->groups())
            for (const Particle& particle : effect->m_particles) {
                const ParticleState now = effect->StateOf(particle);
                if (!volume.sees(now.place, now.size))
                    continue;
                const Mat4 turn = glm::mat4_cast(Euler({now.angle, now.angle * 0.7f, 0}));
                Mat4 place = turn * (now.size * now.alpha); // meshes can't fade out, so they shrink
                place[3] = Vec4(now.place, 1);
                MeshInstance instance;
                instance.Place(place, group.part->step);
                const Color tint = glm::clamp(particle.color, 0.0f, 1.0f) * 255.0f;
                instance.tint = {std::uint8_t(tint.r), std::uint8_t(tint.g), std::uint8_t(tint.b), 255};
                list.Add(group, instance);
            }
    }
}
} // namespace engine
