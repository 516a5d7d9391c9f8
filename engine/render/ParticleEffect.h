#pragma once
#include <functional>
#include <vector>

#include "engine/assets/Model.h"
#include "engine/assets/Picture.h"
#include "engine/render/FlatRenderer.h"

namespace engine {
class CardModel;
class DrawList;
struct ViewVolume;

// Throws small pictures or pieces of a mesh about. It costs nothing until it plays, and plays only to be seen: without
// a window just the time passes. Pairs are the least and the most.
class ParticleEffect : public FlatRenderer {
    COMPONENT(ParticleEffect, FlatRenderer, picture, piece, playsAtStart, loops, isPrewarmed, delay, seconds, burst,
              rate, life, speed, spread, area, size, growth, gravity, drag, spin, streak, lies, fade, colors)
public:
    Asset<Picture> picture;   // none: a soft ball
    Asset<Model> piece;       // instead of a picture
    bool playsAtStart = true; // as soon as it is active
    bool loops = false;
    bool isPrewarmed = false;     // begins as if it had been playing for a while
    float delay = 0, seconds = 1; // of one round
    int burst = 0;                // particles at the beginning of each round …
    float rate = 0;               // … and so many a second during it
    Vec2 life{0.5f, 1};           // seconds
    Vec2 speed{1, 2};             // units a second, along the object's y axis …
    float spread = 25;            // … or up to so many degrees off it; 180 goes everywhere
    Vec3 area{0};                 // how far from the middle they begin
    Vec2 size{0.2f, 0.4f};        // units
    float growth = 1;             // size at the end of life, as a share of that at its beginning
    float gravity = 0, drag = 0;  // units/s²; share of the speed lost in a second
    Vec2 spin{0};                 // degrees a second
    float streak = 0;             // drawn as long as it flies in so many seconds; 0: as long as wide
    bool lies = false;            // flat on the ground, instead of facing the camera
    float fade = 0.5f;            // share of life after which it vanishes slowly
    std::vector<Color> colors;    // each takes one; none: white

    std::function<bool(Vec3 world)> isSeen; // of the place of each; none: everywhere

    void Play(); // from its beginning
    void Stop(); // no new ones; those on their way go on
    bool isPlaying() const { return m_isEmitting || !m_particles.empty(); }
    void SetStartColor(Color color) { m_startColor = color; } // multiplies
    float length() const { return delay + seconds + life.y; } // until the last one of a round has gone
    int count() const { return int(m_particles.size()); }

    void Draw(FlatBatch& batch) const override;
    bool isEmpty() const override { return m_particles.empty() || piece; }
    static void Run(float seconds); // all that play, once a frame
    static void AddPieces(DrawList& list, const ViewVolume& volume, std::uint32_t layers);
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    struct Particle {
        Vec3 from{0}, velocity{0};
        float born = 0, life = 1, size = 1, angle = 0, spin = 0;
        Color color{1};
    };
    struct Moment {
        Vec3 place;
        float size, angle, alpha;
    };
    void Advance(float passed);
    void Emit(int count);
    Moment At(const Particle& particle) const;

    std::vector<Particle> m_particles;
    Color m_startColor{1};
    float m_time = 0, m_emitted = 0;
    int m_round = -1; // whose burst has been thrown
    bool m_isEmitting = false, m_isListed = false;
    std::shared_ptr<CardModel> m_card;
    mutable std::shared_ptr<const Texture> m_texture;
};
} // namespace engine
