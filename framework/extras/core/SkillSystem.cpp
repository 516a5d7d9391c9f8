#include "framework/extras/core/SkillSystem.h"

#include <algorithm>

#include "framework/core/Log.h"

namespace game {
void AbstractSkill::StopSelf()
{
    if (m_SkillSystem)
        m_SkillSystem->RemoveSkill(*this);
}

void AbstractSkillSystem::RegisterSkillFilter(ISkillReleaseFilter& filter)
{
    if (std::ranges::find(m_SkillFilterList, &filter) == m_SkillFilterList.end())
        m_SkillFilterList.push_back(&filter);
}

bool AbstractSkillSystem::ReleaseSkill(AbstractSkill& skill, ISkillReleaser* releaser)
{
    if (skill.m_SkillSystem) {
        Log::w("Skill Already Release.");
        return false;
    }
    for (auto filter = m_SkillFilterList.rbegin(); filter != m_SkillFilterList.rend(); ++filter)
        if (!(*filter)->CheckSkillReleaseAble(skill, releaser))
            return false;
    skill.m_SkillID = ++s_NextSkillID;
    skill.m_RunTime = 0;
    skill.m_SkillSystem = this;
    skill.m_SkillReleaser = releaser;
    m_skills.emplace_back(skill);
    skill.OnSkillRelease();
    if (releaser && skill.m_SkillSystem == this) // otherwise the skill has already ended
        releaser->OnSkillRelease(skill);
    return true;
}

void AbstractSkillSystem::RemoveSkill(AbstractSkill& skill)
{
    if (skill.m_SkillSystem != this)
        return;
    std::erase(m_skills, Ref(skill));
    ISkillReleaser* const releaser = skill.m_SkillReleaser;
    skill.m_SkillSystem = nullptr;
    skill.OnSkillRemove(); // may undo its effect on the releaser, and may be released again
    if (releaser)
        releaser->OnSkillRemove(skill);
    if (skill.m_SkillSystem) // released again meanwhile
        return;
    skill.m_SkillReleaser = nullptr;
    skill.m_SkillID = -1;
}

void AbstractSkillSystem::RemoveSkillByReleaser(const ISkillReleaser& releaser)
{
    const std::vector<Ref<AbstractSkill>> skills = m_skills;
    for (auto skill = skills.rbegin(); skill != skills.rend(); ++skill)
        if (*skill && (*skill)->m_SkillReleaser == &releaser)
            RemoveSkill(**skill);
}

void AbstractSkillSystem::RemoveAllSkill()
{
    const std::vector<Ref<AbstractSkill>> skills = m_skills;
    for (auto skill = skills.rbegin(); skill != skills.rend(); ++skill)
        if (*skill)
            RemoveSkill(**skill);
}

void AbstractSkillSystem::Update(float seconds)
{
    if (isPause)
        return;
    std::erase_if(m_skills, [](const Ref<AbstractSkill>& skill) { return !skill; });
    const std::vector<Ref<AbstractSkill>> skills = m_skills; // each may remove itself and others
    for (auto skill = skills.rbegin(); skill != skills.rend(); ++skill)
        if (*skill && (*skill)->m_SkillSystem == this) {
            (*skill)->m_RunTime += seconds;
            (*skill)->OnSkillUpdate(seconds);
        }
}
} // namespace game
