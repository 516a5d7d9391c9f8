#include <thread>

#include <gmock/gmock.h>

#include "engine/platform/Web.h"
#include "services/sdk/RemoteParams.h"
#include "tests/framework/core/CoreTest.h"
#include "tests/framework/data/DataFolder.h"
#include "tests/framework/extras/WebServer.h"

namespace game {
TEST_F(DataFolder, FetchesExistingRemoteParameters)
{
    RegisterCoreTypes();
    engine::Web::AllowLocal(true);
    TakeEvents();
    WebServer server;
    server.Begin({{"v1/kv/tidewood/c%2F1/speed", WebServer::File(R"({"success": true, "data": {"v": "fast"}})")},
                  {"v1/kv/tidewood/c%2F1/empty", WebServer::File(R"({"success": true, "data": {"v": ""}})")},
                  {"v1/kv/tidewood/c%2F1/no", WebServer::File(R"({"success": false, "data": {"v": "x"}})")}});
    std::string address = server.address("");
    address.pop_back();
    for (const char* key : {"speed", "empty", "no", "missing"})
        FetchRemoteConfParams({address, "tidewood", "c/1", key}, Write);
    std::vector<std::string> faults;
    for (int left = 20; left > 0; left -= server.requests == 4 && !faults.empty() && !s_events.empty()) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        engine::Web::RunCallbacks();
        for (std::string& fault : TakeWarnings())
            faults.push_back(std::move(fault));
    }
    EXPECT_THAT(TakeEvents(), testing::ElementsAre("fast"));
    EXPECT_THAT(faults, testing::ElementsAre(testing::HasSubstr("404 >>> ")));
    engine::Web::Stop();
    engine::Web::AllowLocal(false);
}
} // namespace game
