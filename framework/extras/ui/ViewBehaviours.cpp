#include "framework/extras/ui/ViewBehaviours.h"

#include "engine/assets/MergedModel.h"
#include "engine/base/Random.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/ui/RectTransform.h"
#include "framework/core/Log.h"

namespace game {
using engine::Axis, engine::Ease, engine::Mat4, engine::MeshRenderer, engine::Random, engine::RectTransform;

static std::vector<RectTransform*> ActiveChildren(SceneObject& container)
{
    RectTransform::Of(container)->SetPivot({0.5f, 1});
    std::vector<RectTransform*> children;
    for (int i = 0; i < container.childCount(); ++i)
        if (RectTransform* const child = RectTransform::Of(container.child(i));
            child && container.child(i).isActive()) {
            child->SetPivot({0.5f, 0.5f});
            child->SetAnchors({0.5f, 1}, {0.5f, 1});
            children.push_back(child);
        }
    return children;
}

void GrideLayout::BuildChild()
{
    if (m_Col <= 0 || m_Row <= 0) {
        Log::w("row or col cant be 0");
        m_Col = 1;
        m_Row = object().childCount();
    }
    const Vec2 step = m_CellSize + m_Spacing;
    const float left = -step.x * float(m_Col - 1) / 2;
    int n = 0;
    for (RectTransform* const child : ActiveChildren(object())) {
        child->SetSize({child->size().x, m_CellSize.y});
        child->SetPlace({left + step.x * float(n % m_Col), -step.y * float(n / m_Col) - m_CellSize.y / 2});
        ++n;
    }
}

void VerticalLayout::BuildChild()
{
    float y = 0;
    for (RectTransform* const child : ActiveChildren(object())) {
        const float height = child->size().y;
        if (height > 0.002f && &child->object() != &object().child(0))
            y -= spacing;
        child->SetPlace({0, y - height / 2});
        y -= height;
    }
}

void CombineMesh::OnStart()
{
    const Mat4 toMe = glm::inverse(object().world());
    std::vector<engine::PlacedPart> pieces;
    for (const Ref<MeshRenderer>& renderer : object().FindAllBelow<MeshRenderer>()) {
        const engine::Asset<engine::Model> model = renderer->shown();
        if (!model)
            continue;
        for (const engine::ModelPart& part : model->parts) {
            const bool isWhole = renderer->shownNode().empty();
            if (isWhole || model->nodes[std::size_t(part.node)].name == renderer->shownNode())
                pieces.push_back(
                    {model, &part,
                     toMe * renderer->object().world() * (isWhole ? model->RestMatrix(part.node) : Mat4(1))});
        }
        if (&renderer->object() != &object())
            renderer->object().SetActive(false);
    }
    const Ref<MeshRenderer> own = object().Find<MeshRenderer>();
    (own ? *own : object().Add<MeshRenderer>())
        .SetModel(engine::Asset<engine::Model>::Own(object().name(), engine::MergeModels(object().name(), pieces)));
}

void AlwaysLookAtCam::OnStep(float)
{
    if (type == LookAtType::EveryPhysicsStep)
        TurnToCamera();
}

void AlwaysLookAtCam::OnLateFrame(float)
{
    if (type == LookAtType::EveryFrame)
        TurnToCamera();
}

void AlwaysLookAtCam::TurnToCamera()
{
    constexpr Vec3 UP[] = {{0, 1, 0}, {0, -1, 0}, {1, 0, 0}, {-1, 0, 0}, {0, 0, 1}, {0, 0, -1}};
    if (const auto camera = engine::Camera::Main())
        object().LookAt(camera->object().position(), UP[int(dirType)]);
}

engine::Tween AnimMoveUp::Rise()
{
    const auto height = float(Random::Range(160, 300));
    return MoveLocalTo(object(), Axis::Y, height, Random::Range(3.5f, 5.0f)).After(Random::Range(0.6f, 1.2f));
}

void AnimMoveUp::OnFrame(float)
{
    if (m_Rising)
        return;
    const Vec3 position = object().localPosition();
    object().SetLocalPosition({position.x, m_BaseY, position.z});
    m_Rising = Rise().Repeat(-1);
}

void AnimMoveUp::PlayAnim()
{
    engine::KillTweens(object());
    m_Rising = Rise().Then({this, &AnimMoveUp::PlayAnim});
}

void RotateSelf::StartRotate()
{
    if (!m_Anim)
        m_Anim = RotateBy(object(), {0, 0, 360}, 0.5f).With(Ease::Linear).Repeat(-1);
}
} // namespace game
