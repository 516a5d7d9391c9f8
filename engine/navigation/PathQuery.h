#pragma once
#include <memory>

#include "engine/base/Callback.h"
#include "engine/navigation/Navigation.h"
#include "engine/scene/Component.h"

namespace engine {
// Finds a path, and answers in the next frame, never inside Request(). A new request replaces a pending one. Inactive
// objects get their answers, too.
class PathQuery : public Component {
    COMPONENT(PathQuery, Component)
public:
    using Answer = Callback<std::shared_ptr<const Path>>;

    void Request(Vec3 from, Vec3 to, Answer answer);
    void Cancel();
    bool isPending() const { return m_isPending; }

    static void AnswerAll(float seconds);
private:
    Vec3 m_from{0}, m_to{0};
    Answer m_answer;
    bool m_isPending = false;
};
} // namespace engine
