#pragma once
#include <string>

#include "framework/data/Table.h"

// Tables that the game doesn't use today. Only MissionConf is loaded.
namespace game {
struct TDMissionConf {
    int id = 0;
    std::string handler, eventId, eventPara;
    int target = 0;
    std::string missionDes;
    int rewardType = 0, rewardNum = 0;
    std::string rewardDes, moveTargetPos;
    bool autoMove = false, needArrow = false, needManArrow = false;
    ROW(TDMissionConf, id, handler, eventId, eventPara, target, missionDes, rewardType, rewardNum, rewardDes,
        moveTargetPos, autoMove, needArrow, needManArrow)
};
using TDMissionConfTable = Table<TDMissionConf>;

struct TDPurchase {
    static constexpr std::string_view FILE = "purchase";
    std::string id;
    int itemID = 0;
    std::string itemIcon;
    int purchaseState = 0, productType = 0;
    bool isConsume = false;
    int price = 0;
    std::string serviceKey;
    int itemNum = 0;
    std::string iOSKey, androidKey;
    ROW(TDPurchase, id, itemID, itemIcon, purchaseState, productType, isConsume, price, serviceKey, itemNum, iOSKey,
        androidKey)
};
struct TDPurchaseTable : Table<TDPurchase> {
    static const TDPurchase* GetPurchaseDataByKey(std::string_view androidKey); // null for none
    static std::string GetAllKeyJson(); // all of these keys as a JSON list, for requests to a store
};

struct TDFakeInter {
    int id = 0, range = 0, cd = 0, rate = 0, delay = 0;
    ROW(TDFakeInter, id, range, cd, rate, delay)
};
using TDFakeInterTable = Table<TDFakeInter>;

struct TDAchievement {
    static constexpr std::string_view FILE = "achievement";
    int id = 0, group = 0, rewardGold = 0;
    std::string describe;
    int condition1 = 0, title = 0, condition2 = 0;
    ROW(TDAchievement, id, group, rewardGold, describe, condition1, title, condition2)
};
using TDAchievementTable = Table<TDAchievement>;

struct TDAchievementType {
    static constexpr std::string_view FILE = "achievement_type";
    int id = 0;
    std::string process;
    ROW(TDAchievementType, id, process)
};
using TDAchievementTypeTable = Table<TDAchievementType>;

// The texts that players read come from TDLanguageTable.
struct LanguageRow {
    std::string id, key;
    ROW(LanguageRow, id, key)
};
struct TDLanguageEn : LanguageRow {
    static constexpr std::string_view FILE = "language_en";
};
struct TDLanguageId : LanguageRow {
    static constexpr std::string_view FILE = "language_id";
};
struct TDLanguageJa : LanguageRow {
    static constexpr std::string_view FILE = "language_ja";
};
struct TDLanguageKo : LanguageRow {
    static constexpr std::string_view FILE = "language_ko";
};
using TDLanguageEnTable = Table<TDLanguageEn>;
using TDLanguageIdTable = Table<TDLanguageId>;
using TDLanguageJaTable = Table<TDLanguageJa>;
using TDLanguageKoTable = Table<TDLanguageKo>;
} // namespace game
