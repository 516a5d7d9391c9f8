#include "framework/data/SaveParcel.h"

#include <gmock/gmock.h>

#include "engine/platform/Settings.h"
#include "framework/core/Core.h"
#include "framework/data/DataClassHandler.h"
#include "tests/framework/data/DataFolder.h"

using testing::IsEmpty, testing::SizeIs;

namespace game {
namespace {
class IslandData : public IDataClass {
public:
    int day = 0, coins = 0;
    RECORD(IslandData, day, coins)
};
using Island = DataClassHandler<IslandData>;
const SaveParcel::Contents CONTENTS = SaveParcel::Of<IslandData>();

class SaveParcelTest : public DataFolder {
protected:
    ~SaveParcelTest() override { Island::document().Unload(); }

    static void PlayUntil(int day)
    {
        Start();
        Island::data().day = day;
        Island::Save();
        EXPECT_TRUE(Island::document().Finish());
    }
    static int Start()
    {
        Island::document().Unload();
        engine::FreeDestroyed();
        SaveParcel::Unpack({});
        Island::Load();
        return Island::data().day;
    }
    // A device with keys of its own.
    void TakeOtherDevice() { engine::Files::SetDataFolder(folder + "/other"); }
};
} // namespace

TEST_F(SaveParcelTest, ProgressOpensOnAnotherDeviceAndItsOldOneComesBack)
{
    PlayUntil(12);
    const std::string parcel = SaveParcel::Pack(CONTENTS);
    TakeOtherDevice();
    PlayUntil(3);
    EXPECT_THAT(SaveParcel::OneBefore(), IsEmpty());
    EXPECT_TRUE(SaveParcel::Bring(parcel, CONTENTS));
    PlayUntil(12); // what was brought, not what was written over it
    EXPECT_EQ(Start(), 12);
    EXPECT_TRUE(SaveParcel::Bring(SaveParcel::OneBefore(), CONTENTS));
    EXPECT_EQ(Start(), 3);
    EXPECT_THAT(TakeComplaints(), IsEmpty());
}

TEST_F(SaveParcelTest, OnlyWhatCanBeReadReplacesAnything)
{
    PlayUntil(12);
    const std::string parcel = SaveParcel::Pack(CONTENTS);
    std::string changed = parcel, cut = parcel.substr(0, parcel.size() / 2);
    ++changed[parcel.find("documents") + 40];
    for (const std::string& broken : {std::string(), std::string("{}"), std::string("{\"day\":1}"), changed, cut})
        EXPECT_FALSE(SaveParcel::Bring(broken, CONTENTS)) << broken.substr(0, 100);
    EXPECT_EQ(Start(), 12);
}

// The first versions know only key and documents, and their sum. Later ones had one sum for all.
TEST_F(SaveParcelTest, VersionsReadEachOthersProgress)
{
    PlayUntil(12);
    engine::Settings::Set("bought", 1);
    const SaveParcel::Contents contents = SaveParcel::Of<IslandData>({"bought"});
    const std::string text = SaveParcel::Pack(contents);
    SaveParcel parcel;
    ASSERT_TRUE(engine::ReadJson(text, parcel));
    const std::string progress = parcel.key + "IslandData" + parcel.documents.at("IslandData");
    EXPECT_EQ(parcel.sum, SaveFile::NameHash(progress));
    parcel.bought["bought"] = 2;
    EXPECT_FALSE(SaveParcel::Bring(engine::WriteJson(parcel), contents));
    parcel.boughtSum = 0;
    parcel.sum = SaveFile::NameHash(progress + "bought2");
    EXPECT_TRUE(SaveParcel::Bring(engine::WriteJson(parcel), contents));
}

TEST_F(SaveParcelTest, WhatWasInterruptedIsDoneAgain)
{
    PlayUntil(12);
    const std::string parcel = SaveParcel::Pack(CONTENTS);
    PlayUntil(20);
    ASSERT_TRUE(SaveParcel::Bring(parcel, CONTENTS));
    engine::Files::Delete(Island::dataFilePath()); // as if the power had gone half-way
    EXPECT_EQ(Start(), 12);
}
} // namespace game
