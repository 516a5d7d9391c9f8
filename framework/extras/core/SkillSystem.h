#pragma once
#include <vector>

#include "framework/Engine.h"

namespace game {
class AbstractSkill;
class AbstractSkillSystem;

struct ISkillReleaser { // the user of a skill
    virtual ~ISkillReleaser() = default;
    virtual void OnSkillRelease(AbstractSkill&) {}
    virtual void OnSkillRemove(AbstractSkill&) {}
};

struct ISkillReleaseFilter {
    virtual ~ISkillReleaseFilter() = default;
    virtual bool CheckSkillReleaseAble(const AbstractSkill& skill, const ISkillReleaser* releaser) = 0;
};

// A skill that is active for a while. It can be released again after its removal.
class AbstractSkill : public Object {
public:
    int skillID() const { return m_SkillID; } // -1 while inactive
    float runTime() const { return m_RunTime; }
    AbstractSkillSystem* skillSystem() const { return m_SkillSystem; } // null while inactive
    ISkillReleaser* skillReleaser() const { return m_SkillReleaser; }
    void StopSelf();
protected:
    virtual void OnSkillRelease() {}
    virtual void OnSkillUpdate(float /*seconds*/) {}
    virtual void OnSkillRemove() {}
private:
    friend AbstractSkillSystem;

    int m_SkillID = -1;
    float m_RunTime = 0; // seconds since its release
    AbstractSkillSystem* m_SkillSystem = nullptr;
    ISkillReleaser* m_SkillReleaser = nullptr;
};

// Runs all released skills, latest first. Filters, the latest first, may refuse a release. The owner calls Update. It
// must remove a releaser's skills, and unregister a filter, before these are destroyed.
class AbstractSkillSystem {
public:
    AbstractSkillSystem() = default;
    AbstractSkillSystem(const AbstractSkillSystem&) = delete;
    ~AbstractSkillSystem() { RemoveAllSkill(); }

    bool isPause = false;

    void RegisterSkillFilter(ISkillReleaseFilter& filter);
    void UnRegisterSkillFilter(ISkillReleaseFilter& filter) { std::erase(m_SkillFilterList, &filter); }
    bool ReleaseSkill(AbstractSkill& skill, ISkillReleaser* releaser);
    void RemoveSkill(AbstractSkill& skill);
    void RemoveSkillByReleaser(const ISkillReleaser& releaser);
    void RemoveAllSkill();
    void Update(float seconds);

    static void ResetSkillID() { s_NextSkillID = 0; } // otherwise ids are unique across all systems
private:
    std::vector<ISkillReleaseFilter*> m_SkillFilterList;
    std::vector<Ref<AbstractSkill>> m_skills;
    static inline int s_NextSkillID = 0;
};
} // namespace game
