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
#include "Contract.h" // made by the build
#include "engine/card/Samplers.h"

namespace engine::card {
namespace {
// The text's declarations become members here. Each half has this struct as a base, which lets
// inputs() report the shared inputs as one block.
struct Inputs {
#include "engine/render/shaders/Inputs.glsl"
};

namespace full {
#include "engine/card/MeshPrograms.inl"
}
namespace simple {
#define SIMPLE
#include "engine/card/MeshPrograms.inl"
#undef SIMPLE
} // namespace simple

// Stays defined for three programs, which differ in their pixel texts.
#define CORNERS "engine/render/shaders/CoverCorners.glsl"
#define PROGRAM Floor
#define PIXELS "engine/render/shaders/FloorPixels.glsl"
#include "engine/card/Program.inl"
#undef PIXELS
#define PROGRAM Soft
#define PIXELS "engine/render/shaders/SoftPixels.glsl"
#include "engine/card/Program.inl"
#undef PIXELS
#define PROGRAM Smooth
#define PIXELS "engine/render/shaders/SmoothPixels.glsl"
#include "engine/card/Program.inl"
#undef PIXELS
#undef CORNERS

#define PROGRAM ShiningFigures
#define CORNERS "engine/render/shaders/StandingCorners.glsl"
#define PIXELS "engine/render/shaders/ShiningPixels.glsl"
#include "engine/card/Program.inl"
#undef CORNERS
#undef PIXELS

#define PROGRAM FlatThings
#define BETWEEN_THEM "engine/render/shaders/FlatBetween.glsl"
#define CORNERS "engine/render/shaders/FlatCorners.glsl"
#define PIXELS "engine/render/shaders/FlatPixels.glsl"
#include "engine/card/Program.inl"
#undef BETWEEN_THEM
#undef CORNERS
#undef PIXELS

// These three texts serve all four programs that follow; only EFFECT changes from one to the next.
#define BETWEEN_THEM "engine/render/shaders/UiBetween.glsl"
#define CORNERS "engine/render/shaders/UiCorners.glsl"
#define PIXELS "engine/render/shaders/UiPixels.glsl"
#define PROGRAM UiPlain
#define EFFECT "engine/render/shaders/PlainEffect.glsl"
#include "engine/card/Program.inl"
#undef EFFECT
#define PROGRAM UiGrey
#define EFFECT "engine/render/shaders/GreyEffect.glsl"
#include "engine/card/Program.inl"
#undef EFFECT
#define PROGRAM UiHole
#define EFFECT "engine/render/shaders/HoleEffect.glsl"
#include "engine/card/Program.inl"
#undef EFFECT
#define PROGRAM UiWipe
#define EFFECT "engine/render/shaders/WipeEffect.glsl"
#include "engine/card/Program.inl"
#undef EFFECT

// Builds the half in memory that the caller provides, which must have the Stage's size and
// alignment. Stage has no counterpart that destroys it.
template <class Half> void Make(void* memory) { new (memory) Half{}; }
// flatten draws the calls inside main into this one function where possible, so that the many
// small operations on wide numbers don't each cost a call. The pointer must come from Make for the
// same Half.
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
        // Corners have no colour to report; their result stays 0.
        if constexpr (std::is_base_of_v<PixelStage, Half>)
            stage.result = OffsetOf(half().result);
        stage.inputs = inputs();
        stage.attributes = attributes();
        return stage;
    }
private:
    const Half& half() const { return *static_cast<const Half*>(m_sample.data()); }
    // Measures the distance from the start of the sample, which works for bases as well as
    // members. The part must be a reference into the sample itself; a copy would give a
    // meaningless distance.
    template <class Part> std::size_t OffsetOf(const Part& part) const
    {
        return std::size_t(reinterpret_cast<const std::byte*>(&part) - static_cast<const std::byte*>(m_sample.data()));
    }
    // A vec3 consists of three Wides and so counts 3.
    template <class Part> static constexpr int COUNT = int(sizeof(Part) / sizeof(Wide));

    template <class Part> Stage::Input Input(std::string_view name, const Part& part) const
    {
        // An int is smaller than one Wide, so COUNT would give 0 for it; it gets its own case with
        // a count of 1.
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
// Tries each name in ALL_INPUTS and adds those that this half has. The test works because Half is
// a template parameter: a missing member makes the condition false instead of stopping the
// compiler.
#define INPUT(name)                                                                                                    \
    if constexpr (requires(const Half& half) { half.name; })                                                           \
        found.push_back(Input(#name, half().name));
        ALL_INPUTS
#undef INPUT
        return found;
    }

    std::vector<Stage::Attribute> attributes() const
    {
        // Locations that aren't filled in below keep a count of 0, which means that the program
        // doesn't read them.
        std::vector<Stage::Attribute> found(8);
#define ATTRIBUTE(place, name)                                                                                         \
    if constexpr (requires(const Half& half) { half.name; })                                                           \
        found[place] = {OffsetOf(half().name), COUNT<decltype(half().name)>};
        // One telling member decides which list of locations applies, and the first match wins. A
        // half with none of the three keeps eight unread locations. Corners with a new layout need
        // a branch of their own.
        if constexpr (requires(const Half& half) { half.row0; }) {
            ATTRIBUTES_OF_MeshCorners
        } else if constexpr (requires(const Half& half) { half.pageNumber; }) {
            ATTRIBUTES_OF_UiCorners
        } else if constexpr (requires(const Half& half) { half.texelPlace; }) {
            ATTRIBUTES_OF_FlatCorners
        }
#undef ATTRIBUTE
        return found;
    }

    // Must stand before m_sample, which is made from it; members are initialized in the order of
    // their declaration.
    const Stage m_stage{.size = sizeof(Half), .make = Make<Half>, .run = Run<Half>};
    const Object m_sample{m_stage};
};

template <class Both> Program Describe(std::string_view name, bool drops = false)
{
    // Counts single numbers, not vectors: a vec3 and a vec2 make 5. More than MOST_BETWEEN stops
    // the build.
    constexpr int between =
        std::is_empty_v<typename Both::Between> ? 0 : int(sizeof(typename Both::Between) / sizeof(Wide));
    static_assert(between <= MOST_BETWEEN);
    return {name, between, drops, Finder<typename Both::Corners>().Find(), Finder<typename Both::Pixels>().Find()};
}

const std::vector<Program>& Programs()
{
    // Never freed or changed, so the pointers that FindProgram gives out stay valid until the
    // process ends. Names must match to the letter, including the space at the end of "ui ". The
    // flag true marks programs that may leave out pixels.
    static const auto& programs = *new std::vector<Program>{
        Describe<full::Solid>("solid"),
        Describe<full::Skin>("skin"),
        Describe<full::Ground>("ground"),
        Describe<full::Water>("water"),
        Describe<full::Belt>("belt"),
        Describe<full::Cut>("cut", true),
        Describe<full::Flat>("flat"),
        Describe<full::Depth>("depth"),
        Describe<full::SkinDepth>("skin depth"),
        Describe<simple::Solid>("simple solid"),
        Describe<simple::Skin>("simple skin"),
        Describe<simple::Ground>("simple ground"),
        Describe<simple::Water>("simple water"),
        Describe<simple::Belt>("simple belt"),
        Describe<simple::Cut>("simple cut", true),
        Describe<simple::Flat>("simple flat"),
        Describe<simple::Depth>("simple depth"),
        Describe<simple::SkinDepth>("simple skin depth"),
        Describe<Floor>("light from the floor"),
        Describe<Soft>("soft shadows"),
        Describe<Smooth>("smooth edges"),
        Describe<ShiningFigures>("shining figures"),
        Describe<FlatThings>("flat things"),
        Describe<UiPlain>("ui ", true),
        Describe<UiGrey>("ui Grey", true),
        Describe<UiHole>("ui Hole", true),
        Describe<UiWipe>("ui Wipe", true),
    };
    return programs;
}
} // namespace

const Program* FindProgram(std::string_view name)
{
    // Has to come before Programs(), since building the list makes samples with code compiled for
    // these instructions.
    if (!__builtin_cpu_supports("avx2") || !__builtin_cpu_supports("fma"))
        return nullptr;
    const auto found = std::ranges::find(Programs(), name, &Program::name);
    return found == Programs().end() ? nullptr : &*found;
}
} // namespace engine::card
#else
// Without x86-64 no program is compiled, so every name is unknown.
const engine::card::Program* engine::card::FindProgram(std::string_view) { return nullptr; }
#endif
