#include "game/signs/SignRoom.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Button.h"
#include "engine/ui/Joystick.h"
#include "framework/ui/UIMgr.h"
#include "game/entities/GameCamMgr.h"
#include "game/ids/UIID.h"
#include "game/signs/UpgradeBubbles.h"
#include "game/signs/WorldBubble.h"

namespace game {
using engine::Rect, engine::RectTransform;

// With the tail that points down, and what stands out above.
static Rect PlaceOf(const SceneObject& sign, float lift = 0, float above = 0)
{
    constexpr float TAIL = 24;
    const Rect own = RectTransform::Of(sign)->rect();
    const Vec2 at = Vec2(sign.localPosition()) + Vec2(0, lift);
    return {own.min + at - Vec2(0, TAIL), own.max + at + Vec2(0, above)};
}

static auto Meets(const Rect& place)
{
    return [&place](const Rect& other) { return !Common(place, other).isEmpty(); };
}

// Past all that is in its way, upwards or downwards.
static Rect Beyond(const std::vector<Rect>& taken, Rect place, bool isUp)
{
    constexpr float GAP = 3;
    const float height = place.size().y;
    for (auto other = std::ranges::find_if(taken, Meets(place)); other != taken.end();
         other = std::ranges::find_if(taken, Meets(place))) {
        place.min.y = isUp ? other->max.y + GAP : other->min.y - GAP - height;
        place.max.y = place.min.y + height;
    }
    return place;
}

// Where the player is seen: his face is worth more than a number.
static Rect BodyOf(const SceneObject& player, const SceneObject& panel)
{
    constexpr float HEIGHT = 2, WIDTH = 0.5f; // metres, and a share of that
    const auto seen = [&panel](Vec3 place) { return Vec2(panel.ToLocal(ScenePosToUIPos(place))); };
    const Vec2 feet = seen(player.position()), head = seen(player.position() + Vec3(0, HEIGHT, 0));
    const float half = (head.y - feet.y) * WIDTH / 2;
    return {feet - Vec2(half, 0), head + Vec2(half, 0)};
}

void SignRoom::Arrange(const SceneObject& panel, float seconds)
{
    constexpr float FRESH = 0.25f, LEVEL = 18; // units above an offer
    m_screen = RectTransform::Of(panel)->rect();
    if ((m_widgetsAge += seconds) > FRESH) {
        m_widgetsAge = 0;
        FindWidgets(panel);
    }
    // Offers stay where the player stands. What can be tapped comes next, as it is looked for.
    m_taken.clear();
    std::vector<Ref<SceneObject>> buttons, labels;
    for (const Ref<SceneObject>& sign : panel.children()) {
        const Ref<WorldBubble> bubble = sign->Find<WorldBubble>();
        const Ref<NewUpgradeBubble> offer = sign->Find<NewUpgradeBubble>();
        if (offer && offer->isShown())
            m_taken.push_back(PlaceOf(*sign, 0, LEVEL));
        else if (bubble && bubble->isShown())
            (sign->Find<engine::Button>() ? buttons : labels).push_back(sign);
    }
    for (const Ref<SceneObject>& sign : buttons)
        Place(*sign, seconds);
    if (const Ref<SceneObject> player = GameCamMgr::S().player())
        m_taken.push_back(BodyOf(*player, panel));
    for (const Ref<SceneObject>& sign : labels)
        Place(*sign, seconds);
    for (const Ref<SceneObject>& sign : panel.children())
        Fade(*sign, seconds);
}

// All that can be seen or tapped there, but for the stick and the menu's shade.
void SignRoom::FindWidgets(const SceneObject& panel)
{
    constexpr float WIDEST = 600;
    m_widgets.clear();
    const auto screen = UIMgr::S().FindPanel(UIID::GamingPanel);
    if (!screen || screen->object().layerNumber() == LayerDefine::LAYER_HIDE_UI)
        return;
    for (const Ref<SceneObject>& part : screen->object().children()) {
        if (part->Find<engine::Joystick>())
            continue;
        for (const Ref<engine::Graphic>& widget : part->FindAllBelow<engine::Graphic>())
            if (widget->object().isActiveInScene() && widget->rect().size().x < WIDEST) {
                const auto corners = widget->rect().corners();
                m_widgets.push_back({Vec2(panel.ToLocal(corners[0])), Vec2(panel.ToLocal(corners[2]))});
            }
    }
}

bool SignRoom::isFree(const Rect& place) const
{
    return Common(place, m_screen) == place && std::ranges::none_of(m_widgets, Meets(place));
}

void SignRoom::Place(const SceneObject& sign, float seconds)
{
    constexpr float MOVES_A_SECOND = 12;
    WorldBubble& bubble = *sign.Find<WorldBubble>();
    const float lift = bubble.lift();
    const Rect own = PlaceOf(sign, -lift);
    Rect place = Beyond(m_taken, own, true);
    if (!isFree(place))
        if (const Rect below = Beyond(m_taken, own, false); isFree(below))
            place = below;
    m_taken.push_back(place);
    const float missing = place.min.y - own.min.y - lift;
    if (std::abs(missing) > 0.5f)
        bubble.SetLift(lift + missing * std::min(1.0f, MOVES_A_SECOND * seconds));
}

void SignRoom::Fade(const SceneObject& sign, float seconds) const
{
    constexpr float FADES_A_SECOND = 8;
    RectTransform* const flat = RectTransform::Of(sign);
    if (!flat)
        return;
    const float step = FADES_A_SECOND * seconds, opacity = isFree(PlaceOf(sign)) ? 1.0f : 0.0f;
    flat->opacity = std::clamp(opacity, flat->opacity - step, flat->opacity + step);
}
} // namespace game
