#include "tools/check/Lists.h"

#include "engine/base/Numbers.h"
#include "framework/core/ConfigAsset.h"
#include "framework/core/Log.h"
#include "framework/data/LanguageTable.h"
#include "game/aims/TaskMgr.h"
#include "game/shop/IapItemSO.h"
#include "game/shop/SignPanel.h"

using namespace game;

namespace {
bool isCount(const std::string& text) { return engine::ParseLong(text).value_or(0) > 0; }

void CheckText(std::string_view list, const std::string& of, const std::string& key)
{
    if (!key.empty() && !TDLanguageTable::TryGet(key))
        Log::e("{0}, {1}: no text is called \"{2}\"", list, of, key);
}

void CheckOffers(const IapItemSO& offers)
{
    for (const IapItemConf& offer : offers.productConfs) {
        CheckText("IapItemConfig", offer.productId, offer.desc);
        const bool isExchange =
            offer.type == IapItemTypeEnum::ExchangeCoin || offer.type == IapItemTypeEnum::MgrLottery;
        if (isExchange && offer.costAmount < 0)
            Log::e("IapItemConfig, {0}: its price is below nothing", offer.productId);
    }
}

void CheckGifts(const std::vector<SignItemConf>& gifts, const IapItemSO& offers)
{
    for (std::size_t day = 1; day <= gifts.size(); ++day) {
        const SignItemConf& gift = gifts[day - 1];
        if (gift.rewardType == SignRewardType::MgrTicket) {
            const IapItemConf* const product = offers.GetProdConfById(gift.rewardInfo);
            if (!product || product->type != IapItemTypeEnum::MgrLottery)
                Log::e("SignItemConfig, day {0}: no draw of managers in IapItemConfig is called \"{1}\"", day,
                       gift.rewardInfo);
        } else if (!isCount(gift.rewardInfo)) {
            Log::e("SignItemConfig, day {0}: \"{1}\" is no number", day, gift.rewardInfo);
        }
        CheckText("SignItemConfig", "day " + std::to_string(day),
                  gift.rewardType == SignRewardType::Coin ? gift.rewardDes : "");
    }
}

void CheckTask(const TaskItemConf& task)
{
    if (!TaskMgr::isHandler(task.handlerName))
        Log::e("TaskItemConfig, {0}: nobody counts for \"{1}\"", task.uid, task.handlerName);
    if (!isCount(task.goalInfo))
        Log::e("TaskItemConfig, {0}: \"{1}\" is no goal", task.uid, task.goalInfo);
    CheckText("TaskItemConfig", std::to_string(task.uid), task.desc);
}
} // namespace

void CheckLists()
{
    const auto offers = LoadConfig<IapItemSO>("IapItemConfig");
    CheckOffers(offers);
    CheckGifts(LoadConfig<SignItemSO>("SignItemConfig").rewardConf, offers);
    const auto tasks = LoadConfig<TaskItemSO>("TaskItemConfig");
    for (const GroupTaskItemConf& group : tasks.dailyTasks)
        for (const TaskItemConf& task : group.groupTasks)
            CheckTask(task);
    for (const TaskItemConf& task : tasks.extraDailyTasks)
        CheckTask(task);
}
