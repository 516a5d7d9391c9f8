// Device information in a browser.
#include <emscripten.h>
#include <emscripten/heap.h>
#include <malloc.h>

#include "engine/platform/Device.h"
#include "engine/platform/Network.h"
#include "engine/platform/Window.h"

namespace engine {
Vec2 Device::screenSize() { return Window::size(); }
float Device::dpi() { return 0; }

std::string Device::languageCode()
{
    char code[8] = "";
    EM_ASM({ stringToUTF8(navigator.language, $0, $1); }, code, sizeof code);
    return code;
}

std::int64_t Device::usedMemory() { return std::int64_t(emscripten_get_heap_size()); }
std::int64_t Device::heapMemory() { return std::int64_t(mallinfo().uordblks); }

bool Network::isReachable()
{
    return EM_ASM_INT({ return navigator.onLine; });
}

bool Device::isBrowser() { return true; }

std::string Clipboard::Text() { return {}; } // a page would need the player's permission
void Clipboard::SetText(const std::string& text)
{
    EM_ASM({ navigator.clipboard&& navigator.clipboard.writeText(UTF8ToString($0)); }, text.c_str());
}
} // namespace engine
