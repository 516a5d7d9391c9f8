#include "app/Play.h"
#include "engine/base/Log.h"
#include "engine/platform/Device.h"

int main(int count, char** values)
{
    if (!engine::Device::isBrowser()) // a browser's console is for developers
        engine::SetConsoleLogLevel(engine::LogKind::Warning);
    return PlayTidewood(count, values);
}
