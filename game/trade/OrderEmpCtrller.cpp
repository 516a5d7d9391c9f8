#include "game/trade/OrderEmpCtrller.h"

namespace game {
void OrderEmpCtrller::DoOnActivate(bool)
{
    m_WorkforBuilding->HireLoader(*m_LastFactory, m_WorkerType, position(), m_EmpWalkSpeed);
}
} // namespace game
