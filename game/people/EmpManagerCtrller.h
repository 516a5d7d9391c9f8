#pragma once
#include "game/people/EmpWorkers.h"
#include "game/signs/WorldBubble.h"

namespace game {
struct TDManagerConf;

// Stands beside the managed building, looks around, strolls a little, and now and then remarks on what is lacking.
class EmpManagerCtrller : public EmpCtrller {
    COMPONENT(EmpManagerCtrller, EmpCtrller)
public:
    void Register(bool manualActive) override;
    void SetupState() override;
    void TickOnActive(float seconds) override;
protected:
    Routine Work() override;
private:
    Routine Talk();
    const std::vector<std::string>* Remarks() const; // null: nothing to complain about
    bool lagsBehindItsLine() const;
    bool isTooSlowForItsWorkers() const;

    const TDManagerConf* m_ManagerConf = nullptr;
    Routine m_talk;
    bool m_isChecking = false;
    Ref<WorldBubble> m_Bubble;
};
} // namespace game
