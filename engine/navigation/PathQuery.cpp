#include "engine/navigation/PathQuery.h"

#include <vector>

#include "engine/navigation/NavMap.h"

namespace engine {
static std::vector<Ref<PathQuery>>& Waiting()
{
    static auto& waiting = *new std::vector<Ref<PathQuery>>;
    return waiting;
}

void PathQuery::Request(Vec3 from, Vec3 to, Answer answer)
{
    m_from = from;
    m_to = to;
    m_answer = std::move(answer);
    if (!std::exchange(m_isPending, true))
        Waiting().push_back(*this);
}

void PathQuery::Cancel()
{
    m_isPending = false;
    m_answer = nullptr;
    std::erase(Waiting(), Ref<PathQuery>(*this));
}

void PathQuery::AnswerAll(float)
{
    if (!currentNavMap() && Navigation::isScanning())
        return; // the first map is still being drawn
    for (const Ref<PathQuery>& query : std::exchange(Waiting(), {})) {
        if (!query || !query->m_isPending)
            continue; // cancelled by an earlier answer
        query->m_isPending = false;
        const Answer answer = std::exchange(query->m_answer, nullptr);
        const auto path = std::make_shared<const Path>(Navigation::FindPath(query->m_from, query->m_to));
        Guard("path answer", [&] { answer(path); });
    }
}
} // namespace engine
