#include "engine/card/Pass.h"

#ifdef __x86_64__
#include <algorithm>
#include <concepts>
#include <new>
#include <type_traits>

#pragma GCC push_options
#pragma GCC target("avx2,fma")
#pragma GCC diagnostic push // the texts are written for a compiler that leaves out what isn't used
#pragma GCC diagnostic ignored "-Wunused-parameter"
#pragma GCC diagnostic ignored "-Wunused-but-set-variable"
#include "engine/card/Samplers.h"

namespace engine::card {
namespace {
struct Inputs {
#include "engine/card/shaders/Inputs.glsl"
};

namespace full {
#include "engine/card/MeshPrograms.inl"
}
namespace simple {
#define SIMPLE
#include "engine/card/MeshPrograms.inl"
#undef SIMPLE
} // namespace simple

#define CORNERS "engine/card/shaders/CoverCorners.glsl"
#define PROGRAM Floor
#define PIXELS "engine/card/shaders/FloorPixels.glsl"
#include "engine/card/Program.inl"
#undef PIXELS
#define PROGRAM Soft
#define PIXELS "engine/card/shaders/SoftPixels.glsl"
#include "engine/card/Program.inl"
#undef PIXELS
#define PROGRAM Smooth
#define PIXELS "engine/card/shaders/SmoothPixels.glsl"
#include "engine/card/Program.inl"
#undef PIXELS
#undef CORNERS

#define PROGRAM FlatThings
#define BETWEEN_THEM "engine/card/shaders/FlatBetween.glsl"
#define CORNERS "engine/card/shaders/FlatCorners.glsl"
#define PIXELS "engine/card/shaders/FlatPixels.glsl"
#include "engine/card/Program.inl"
#undef BETWEEN_THEM
#undef CORNERS
#undef PIXELS

#define BETWEEN_THEM "engine/card/shaders/UiBetween.glsl"
#define CORNERS "engine/card/shaders/UiCorners.glsl"
#define PIXELS "engine/card/shaders/UiPixels.glsl"
#define PROGRAM UiPlain
#define EFFECT "engine/card/shaders/PlainEffect.glsl"
#include "engine/card/Program.inl"
#undef EFFECT
#define PROGRAM UiGrey
#define EFFECT "engine/card/shaders/GreyEffect.glsl"
#include "engine/card/Program.inl"
#undef EFFECT
#define PROGRAM UiCircleHole
#define EFFECT "engine/card/shaders/CircleHoleEffect.glsl"
#include "engine/card/Program.inl"
#undef EFFECT
#define PROGRAM UiWipe
#define EFFECT "engine/card/shaders/WipeEffect.glsl"
#include "engine/card/Program.inl"
#undef EFFECT

template <class Half> void Make(void* memory) { new (memory) Half{}; }
template <class Half> [[gnu::flatten]] void Run(void* half) { static_cast<Half*>(half)->main(); }
} // namespace
#pragma GCC diagnostic pop
#pragma GCC pop_options

namespace {
// Where the parts of a half lie, seen in a sample.
template <class Half> class Finder {
public:
    Stage Find() const
    {
        Stage stage = m_stage;
        stage.between = OffsetOf(static_cast<const typename Half::Between&>(half()));
        if constexpr (std::is_base_of_v<PixelStage, Half>)
            stage.result = OffsetOf(half().result);
        stage.inputs = inputs();
        stage.attributes = attributes();
        return stage;
    }
private:
    const Half& half() const { return *static_cast<const Half*>(m_sample.data()); }
    template <class Part> std::size_t OffsetOf(const Part& part) const
    {
        return std::size_t(reinterpret_cast<const std::byte*>(&part) - static_cast<const std::byte*>(m_sample.data()));
    }
    template <class Part> static constexpr int COUNT = int(sizeof(Part) / sizeof(Wide));

    template <class Part> Stage::Input Input(std::string_view name, const Part& part) const
    {
        if constexpr (std::is_base_of_v<Reader, Part>)
            return {name, Stage::Kind::Reader, OffsetOf(part), 1, Part::FORMAT};
        else if constexpr (std::same_as<Part, int>)
            return {name, Stage::Kind::Whole, OffsetOf(part), 1, {}};
        else
            return {name, Stage::Kind::Number, OffsetOf(part), COUNT<Part>, {}};
    }

    std::vector<Stage::Input> inputs() const
    {
        std::vector<Stage::Input> found{Input("Inputs", static_cast<const Inputs&>(half()))};
#define INPUT(name)                                                                                                    \
    if constexpr (requires(const Half& half) { half.name; })                                                           \
        found.push_back(Input(#name, half().name));
        INPUT(joints)
        INPUT(floorLight)
        INPUT(still)
        INPUT(moving)
        INPUT(stillSoft)
        INPUT(movingSoft)
        INPUT(ripples)
        INPUT(heights)
        INPUT(floorSeen)
        INPUT(depths)
        INPUT(casters)
        INPUT(disc)
        INPUT(all)
        INPUT(lie)
        INPUT(metre)
        INPUT(size)
        INPUT(foot)
        INPUT(deep)
        INPUT(picture)
        INPUT(window)
        INPUT(toClip)
        INPUT(page0)
        INPUT(page1)
        INPUT(page2)
        INPUT(page3)
        INPUT(_Radius)
        INPUT(_Position)
        INPUT(_Radium)
#undef INPUT
        if constexpr (std::is_base_of_v<PixelStage, Half> && requires(const Half& half) { half.place; })
            found.push_back(Input("place", half().place));
        return found;
    }

    template <class Part> Stage::Attribute Attribute(const Part& part) const { return {OffsetOf(part), COUNT<Part>}; }

    std::vector<Stage::Attribute> attributes() const
    {
        const Half& h = half();
        if constexpr (requires { h.row0; }) {
            std::vector<Stage::Attribute> found(8);
            found[0] = Attribute(h.at);
            if constexpr (requires { h.normal; })
                found[1] = Attribute(h.normal), found[2] = Attribute(h.colour), found[6] = Attribute(h.own);
            found[3] = Attribute(h.row0), found[4] = Attribute(h.row1), found[5] = Attribute(h.row2);
            if constexpr (requires { h.tint; })
                found[7] = Attribute(h.tint);
            return found;
        } else if constexpr (requires { h.pageNumber; })
            return {Attribute(h.place), Attribute(h.texelPlace), Attribute(h.tint), Attribute(h.clipPlace),
                    Attribute(h.pageNumber)};
        else if constexpr (requires { h.texelPlace; })
            return {Attribute(h.at), Attribute(h.texelPlace), Attribute(h.tint)};
        else
            return {};
    }

    const Stage m_stage{.size = sizeof(Half), .make = Make<Half>, .run = Run<Half>};
    const Object m_sample{m_stage};
};

template <class Both> Program Describe(std::string_view name, bool drops = false)
{
    constexpr int between =
        std::is_empty_v<typename Both::Between> ? 0 : int(sizeof(typename Both::Between) / sizeof(Wide));
    static_assert(between <= MOST_BETWEEN);
    return {name, between, drops, Finder<typename Both::Corners>().Find(), Finder<typename Both::Pixels>().Find()};
}

const std::vector<Program>& Programs()
{
    static const auto& programs = *new std::vector<Program>{
        Describe<full::Solid>("solid"),
        Describe<full::Skin>("skin"),
        Describe<full::Ground>("ground"),
        Describe<full::Water>("water"),
        Describe<full::Belt>("belt"),
        Describe<full::Flat>("flat"),
        Describe<full::Depth>("depth"),
        Describe<full::SkinDepth>("skin depth"),
        Describe<simple::Solid>("simple solid"),
        Describe<simple::Skin>("simple skin"),
        Describe<simple::Ground>("simple ground"),
        Describe<simple::Water>("simple water"),
        Describe<simple::Belt>("simple belt"),
        Describe<simple::Flat>("simple flat"),
        Describe<simple::Depth>("simple depth"),
        Describe<simple::SkinDepth>("simple skin depth"),
        Describe<Floor>("light from the floor"),
        Describe<Soft>("soft shadows"),
        Describe<Smooth>("smooth edges"),
        Describe<FlatThings>("flat things"),
        Describe<UiPlain>("ui ", true),
        Describe<UiGrey>("ui Grey", true),
        Describe<UiCircleHole>("ui CircleHole", true),
        Describe<UiWipe>("ui Wipe", true),
    };
    return programs;
}
} // namespace

const Program* FindProgram(std::string_view name)
{
    if (!__builtin_cpu_supports("avx2") || !__builtin_cpu_supports("fma"))
        return nullptr;
    const auto found = std::ranges::find(Programs(), name, &Program::name);
    return found == Programs().end() ? nullptr : &*found;
}
} // namespace engine::card
#else
const engine::card::Program* engine::card::FindProgram(std::string_view) { return nullptr; }
#endif
