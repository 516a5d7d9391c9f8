#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/platform/Disk.h"
#include "engine/platform/Files.h"

// A data folder of its own, and all warnings and errors since the test began or last asked.
class DataFolder : public testing::Test {
protected:
    DataFolder()
    {
        engine::Files::SetDataFolder(folder);
        m_listener = engine::AddLogListener(
            [](void* test, const engine::LogEntry& entry) {
                if (entry.kind != engine::LogKind::Info)
                    static_cast<DataFolder*>(test)->m_complaints.push_back(entry.text);
            },
            this);
    }
    ~DataFolder() override
    {
        engine::Disk::Finish(); // else it may still write there
        engine::RemoveLogListener(m_listener);
        std::filesystem::remove_all(folder);
    }
    std::vector<std::string> TakeComplaints()
    {
        engine::DeliverLog(); // also those of threads
        return std::exchange(m_complaints, {});
    }

    const std::string folder = [] {
        const std::string memory = "/dev/shm/"; // a disk would make each save wait
        std::string made = (std::filesystem::exists(memory) ? memory : testing::TempDir()) + "tidewood-XXXXXX";
        return std::string(mkdtemp(made.data()));
    }();
private:
    int m_listener = 0;
    std::vector<std::string> m_complaints;
};
