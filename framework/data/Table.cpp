#include "framework/data/Table.h"

namespace game {
bool detail::ReadTable(std::string_view rowClass, std::string_view tableName, const std::function<void()>& read)
{
    try {
        read();
        Log::i("Parse Success {0}", rowClass);
        return true;
    } catch (const std::exception& error) {
        Log::e("Parse table error TD{0}: {1}", tableName, error.what());
        return false;
    }
}
} // namespace game
