#include "game/entities/CheckDownloaded.h"

#include "engine/assets/AssetDownloads.h"
#include "engine/assets/Pack.h"
#include "framework/data/LanguageTable.h"
#include "framework/ui/FloatMessage.h"

namespace game {
bool CheckDownloaded(std::string_view file)
{
    if (!engine::AssetDownloads::isDownloadPending(engine::Pack::Find(file, "")))
        return true;
    FloatMessage::S().ShowMsg(TDLanguageTable::Get("Map_loading"));
    return false;
}
} // namespace game
