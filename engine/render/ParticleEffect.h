#pragma once
#include <functional>
#include <vector>

#include "engine/assets/Model.h"
#include "engine/assets/Picture.h"
#include "engine/render/FlatRenderer.h"

namespace engine {
class GpuModel;
class DrawList;
struct ViewFrustum;

// Emits small pictures or meshes as particles. Costs nothing until it plays. Without a window, time passes but nothing
// is emitted. Pairs are minimum and maximum.
class ParticleEffect : public FlatRenderer {
    COMPONENT(ParticleEffect, FlatRenderer, picture, piece, playsAtStart, loops, isPrewarmed, delay, seconds, burst,
              rate, life, speed, spread, area, size, growth, gravity, drag, spin, streak, lies, fade, colors)
public:
    Asset<Picture> picture;   // none: a soft dot
    Asset<Model> piece;       // instead of a picture
    bool playsAtStart = true; // as soon as it is active
    bool loops = false;
    bool isPrewarmed = false;     // begins as if it had been playing for a while
    float delay = 0, seconds = 1; // before the first round; duration of a round
    int burst = 0;                // particles at the start of each round
    float rate = 0;               // particles per second during a round
    Vec2 life{0.5f, 1};           // seconds
    Vec2 speed{1, 2};             // units per second, along the object's y axis
    float spread = 25;            // maximum angle off that axis, in degrees; 180: all directions
    Vec3 area{0};                 // half the size of the box in which they start
    Vec2 size{0.2f, 0.4f};        // units
    float growth = 1;             // final size relative to the initial size
    float gravity = 0, drag = 0;  // units/s²; exponential loss of speed per second
    Vec2 spin{0};                 // degrees per second
    float streak = 0;             // length as the distance flown in this many seconds; 0: as long as wide
    bool lies = false;            // flat on the ground, instead of facing the camera
    float fade = 0.5f;            // share of life after which it fades out
    std::vector<Color> colors;    // each particle gets one of these; none: white

    std::function<bool(Vec3 world)> isSeen; // called with each particle's position; none: all are visible

    void Play(); // from the beginning
    void Stop(); // emits no more; existing particles finish
    bool isPlaying() const { return m_isEmitting || !m_particles.empty(); }
    void SetStartColor(Color color) { m_startColor = color; } // multiplied with the particle's colour
    float length() const { return delay + seconds + life.y; } // until the last particle of a round has disappeared
    int count() const { return int(m_particles.size()); }

    void Draw(FlatBatch& batch) const override;
    bool isEmpty() const override { return m_particles.empty() || piece; }
    static void Run(float seconds); // updates all playing effects, once a frame
    static void AddPieces(DrawList& list, const ViewFrustum& volume, std::uint32_t layers);
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    struct Particle {
        Vec3 from{0}, velocity{0};
        float born = 0, life = 1, size = 1, angle = 0, spin = 0;
        Color color{1};
    };
    struct ParticleState {
        Vec3 place;
        float size, angle, alpha;
    };
    void Advance(float passed);
    void Emit(int count);
    ParticleState StateOf(const Particle& particle) const;

    std::vector<Particle> m_particles;
    Color m_startColor{1};
    float m_time = 0, m_emitted = 0;
    int m_round = -1; // last round whose burst was emitted
    bool m_isEmitting = false, m_isListed = false;
    std::shared_ptr<GpuModel> m_gpuModel;
    mutable std::shared_ptr<const Texture> m_texture;
};
} // namespace engine
