#pragma once
#include "game/buildings/Segment.h"
#include "game/records/FactoryData.h"
#include "game/records/VehicleHouseData.h"

namespace game {
// Additional data for a truck bay's record: the time until the next truck, and waiting loads, of which the newest
// leaves first.
class VehicleHouseStore {
public:
    explicit VehicleHouseStore(VehicleHouseInfoRecorder& record) : m_record(record) {}

    void UpdateTimeleft(double seconds) { m_record.timeLeft = seconds; }
    void RegisterSegment(const Ref<Segment>& segment) { m_Seg = segment; } // where its trucks arrive; not saved
    Ref<Segment> GetHouseSegment() const { return m_Seg; }

    bool IsStoreAvailable() const { return m_record.storeItemCounts.size() < 20; }
    void AddStoreCount(int count)
    {
        if (IsStoreAvailable())
            m_record.storeItemCounts.push_back(count);
    }
    int TakeoutStoreItem() // 0: none waiting
    {
        if (m_record.storeItemCounts.empty())
            return 0;
        const int count = m_record.storeItemCounts.back();
        m_record.storeItemCounts.pop_back();
        return count;
    }
private:
    VehicleHouseInfoRecorder& m_record;
    Ref<Segment> m_Seg;
};

// Additional data for a factory's record: queues of the item types going in and coming out.
class FactoryQueue {
public:
    explicit FactoryQueue(FactoryInfoRecorder& record) : m_record(record) {}

    void AddProduceIn(int typeId) { m_record.lstTypesIn.push_back(typeId); }
    void AddProduceOut(int typeId) { m_record.lstTypesOut.push_back(typeId); }
    void RemoveProduceIn() { RemoveFirst(m_record.lstTypesIn); }
    void RemoveProduceOut() { RemoveFirst(m_record.lstTypesOut); }
private:
    static void RemoveFirst(std::vector<int>& types)
    {
        if (!types.empty())
            types.erase(types.begin());
    }

    FactoryInfoRecorder& m_record;
};
} // namespace game
