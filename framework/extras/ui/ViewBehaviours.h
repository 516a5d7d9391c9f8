#pragma once
#include "engine/tween/Tween.h"
#include "framework/Engine.h"

// Small animations and layouts, for use in templates.
namespace game {
// BuildChild arranges its active children in a grid below its upper edge.
class GrideLayout : public Component {
    COMPONENT(GrideLayout, Component, m_Spacing, m_Row, m_Col, m_CellSize)
public:
    void BuildChild();
private:
    float m_Spacing = 0;
    int m_Row = 0, m_Col = 0;
    Vec2 m_CellSize{0};
};

// Stacks its active children from the top, each with its own height.
class VerticalLayout : public Component {
    COMPONENT(VerticalLayout, Component, spacing)
public:
    void BuildChild();
    float spacing = 0;
};

// Merges all static models below it into one and disables the originals: many small pieces then cost as much as one.
class CombineMesh : public Component {
    COMPONENT(CombineMesh, Component)
protected:
    void OnStart() override;
};

// Always faces the camera.
class AlwaysLookAtCam : public Component {
    COMPONENT(AlwaysLookAtCam, Component, type, dirType)
public:
    enum class LookAtType { EveryFrame, EveryPhysicsStep };
    enum class DirType { Up, Down, Right, Left, Foward, Back };
    LookAtType type = LookAtType::EveryFrame;
    DirType dirType = DirType::Up; // the object's up direction
protected:
    void OnStep(float) override;
    void OnLateFrame(float) override; // after the camera has moved
private:
    void TurnToCamera();
};

// Rises again and again, at a random pace.
class AnimMoveUp : public Component {
    COMPONENT(AnimMoveUp, Component)
public:
    void PlayAnim(); // continues from its current position, to another height each time
protected:
    void OnCreate() override { m_BaseY = object().localPosition().y; }
    void OnFrame(float seconds) override;
private:
    engine::Tween Rise();
    float m_BaseY = 0;
    engine::Tween m_Rising; // ends when a cached panel closes
};

class RotateSelf : public Component {
    COMPONENT(RotateSelf, Component)
public:
    void StartRotate(); // two turns a second
    void EndRotate() { m_Anim.Kill(); }
private:
    engine::Tween m_Anim;
};
} // namespace game
