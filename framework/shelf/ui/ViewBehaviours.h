#pragma once
#include "engine/tween/Tween.h"
#include "framework/Engine.h"

// Small movements and layouts that templates give to their things.
namespace game {
// Lays its active children out below its upper edge, when told.
class GrideLayout : public Component {
    COMPONENT(GrideLayout, Component, m_Spacing, m_Row, m_Col, m_CellSize)
public:
    void BuildChild();
private:
    float m_Spacing = 0;
    int m_Row = 0, m_Col = 0;
    Vec2 m_CellSize{0};
};

// One below the other, each as high as it is.
class VerticalLayout : public Component {
    COMPONENT(VerticalLayout, Component, spacing)
public:
    void BuildChild();
    float spacing = 0;
};

// Joins all still things that are seen below it into one model, and switches them off: a sight of many small pieces then
// costs what one does.
class CombineMesh : public Component {
    COMPONENT(CombineMesh, Component)
protected:
    void OnStart() override;
};

// Always shows its face to whoever looks.
class AlwaysLookAtCam : public Component {
    COMPONENT(AlwaysLookAtCam, Component, type, dirType)
public:
    enum class LookAtType { EveryFrame, EveryPhysicsStep };
    enum class DirType { Up, Down, Right, Left, Foward, Back };
    LookAtType type = LookAtType::EveryFrame;
    DirType dirType = DirType::Up; // what is up while it looks
protected:
    void OnStep(float) override;
    void OnLateFrame(float) override; // when the camera has moved
private:
    void Look();
};

// Rises again and again, each at its own pace.
class AnimMoveUp : public Component {
    COMPONENT(AnimMoveUp, Component)
public:
    void PlayAnim(); // goes on from where it is, to another height each time
protected:
    void OnCreate() override { m_BaseY = object().localPosition().y; }
    void OnFrame(float seconds) override;
private:
    engine::Tween Rise();
    float m_BaseY = 0;
    engine::Tween m_Rising; // ends when a panel closes that is kept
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
