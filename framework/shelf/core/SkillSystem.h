#pragma once
#include <vector>

#include "framework/Engine.h"

namespace game {
class AbstractSkill;
class AbstractSkillSystem;

struct ISkillReleaser { // who uses skills
    virtual ~ISkillReleaser() = default;
    virtual void OnSkillRelease(AbstractSkill&) {}
    virtual void OnSkillRemove(AbstractSkill&) {}
};

struct ISkillReleaseFilter {
    virtual ~ISkillReleaseFilter() = default;
    virtual bool CheckSkillReleaseAble(const AbstractSkill& skill, const ISkillReleaser* releaser) = 0;
};

// Something that somebody can do for a while. Free again after its removal, it may be released anew.
class AbstractSkill : public Object {
public:
    int skillID() const { return m_SkillID; } // -1 while it is free
    float runTime() const { return m_RunTime; }
    AbstractSkillSystem* skillSystem() const { return m_SkillSystem; } // null while it is free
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
    bool m_IsAnnounced = false; // the releaser knows of it
};

// Runs all skills that are released, the youngest first. Filters, the last one first, may refuse a release. Whoever
// owns it calls Update, and removes what belongs to a releaser or filter before that goes.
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

    static void ResetSkillID() { s_NextSkillID = 0; } // else no number is given twice, whatever the system
private:
    std::vector<ISkillReleaseFilter*> m_SkillFilterList;
    std::vector<Ref<AbstractSkill>> m_skills;
    static inline int s_NextSkillID = 0;
};
} // namespace game
