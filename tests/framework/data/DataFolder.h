#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/platform/Disk.h"
#include "engine/platform/Files.h"

// Gives each test its own data folder, and collects warnings and errors until the test takes them.
class DataFolder : public testing::Test {
protected:
    DataFolder()
    {
        engine::Files::SetDataFolder(folder);
        m_listener = engine::AddLogListener(
            [](void* test, const engine::LogEntry& entry) {
                if (entry.kind != engine::LogKind::Info)
                    static_cast<DataFolder*>(test)->m_warnings.push_back(entry.text);
            },
            this);
    }
    ~DataFolder() override
    {
        engine::Disk::Finish(); // otherwise it might still write there
        engine::RemoveLogListener(m_listener);
        std::filesystem::remove_all(folder);
    }
    std::vector<std::string> TakeWarnings()
    {
        engine::DeliverLog(); // including those from threads
        return std::exchange(m_warnings, {});
    }

    const std::string folder = [] {
        const std::string memory = "/dev/shm/"; // in memory, so that saves don't wait for a disk
        std::string made = (std::filesystem::exists(memory) ? memory : testing::TempDir()) + "tidewood-XXXXXX";
        return std::string(mkdtemp(made.data()));
    }();
private:
    int m_listener = 0;
    std::vector<std::string> m_warnings;
};
