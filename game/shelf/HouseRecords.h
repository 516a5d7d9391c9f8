#pragma once
#include "game/buildings/Segment.h"
#include "game/records/FactoryData.h"
#include "game/records/VehicleHouseData.h"

namespace game {
// What a bay's record could keep besides the truck that stands there: how long until the next one, and loads that wait for
// it, of which the last one goes first.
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
    int TakeoutStoreItem() // 0: none waits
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

// What a works' record could keep: the kinds of goods that go in and come out one after the other.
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
