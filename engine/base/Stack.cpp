#include "engine/base/Stack.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <span>
#include <string_view>
#include <typeinfo>
#include <vector>

#include <cxxabi.h>
#include <dlfcn.h>
#include <elf.h>
#include <execinfo.h>
#include <fcntl.h>
#include <link.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

namespace engine {
namespace {
constexpr int DEEPEST = 40, SHOWN = 12;

struct Trace {
    const void* error = nullptr;
    int count = 0;
    std::array<void*, DEEPEST> addresses;
};
thread_local Trace s_thrown;

struct Function {
    std::uintptr_t begin, end;
    const char* name;
};

// Finds function names in the symbol table of the program's own file, unless it has been stripped. libbacktrace would
// also read all shared libraries, which takes 0.1 s and 20 MB at the first exception.
class Functions {
public:
    Functions()
    {
        const int file = open("/proc/self/exe", O_RDONLY | O_CLOEXEC);
        struct stat info {};
        if (file < 0 || fstat(file, &info) != 0)
            return;
        void* const bytes = mmap(nullptr, std::size_t(info.st_size), PROT_READ, MAP_PRIVATE, file, 0);
        close(file);
        if (bytes != MAP_FAILED)
            Read(static_cast<const char*>(bytes));
        std::ranges::sort(m_functions, {}, &Function::begin);
    }
    const char* NameOf(const void* address) const // null if it belongs to another file
    {
        const std::uintptr_t offset = reinterpret_cast<std::uintptr_t>(address) - m_base;
        const auto next = std::ranges::upper_bound(m_functions, offset, {}, &Function::begin);
        return next != m_functions.begin() && offset < std::prev(next)->end ? std::prev(next)->name : nullptr;
    }
private:
    void Read(const char* file)
    {
        const auto* const head = reinterpret_cast<const ElfW(Ehdr)*>(file);
        const std::span sections(reinterpret_cast<const ElfW(Shdr)*>(file + head->e_shoff), head->e_shnum);
        for (const ElfW(Shdr) & section : sections) {
            if (section.sh_type != SHT_SYMTAB)
                continue;
            const char* const names = file + sections[section.sh_link].sh_offset;
            for (const ElfW(Sym) & symbol : std::span(reinterpret_cast<const ElfW(Sym)*>(file + section.sh_offset),
                                                      section.sh_size / sizeof(ElfW(Sym))))
                if ((symbol.st_info & 15) == STT_FUNC && symbol.st_size > 0)
                    m_functions.push_back({symbol.st_value, symbol.st_value + symbol.st_size, names + symbol.st_name});
        }
        dl_iterate_phdr( // the first entry is the program itself
            [](dl_phdr_info* program, std::size_t, void* base) {
                *static_cast<std::uintptr_t*>(base) = program->dlpi_addr;
                return 1;
            },
            &m_base);
    }

    std::vector<Function> m_functions;
    std::uintptr_t m_base = 0;
};

std::string Readable(const char* name)
{
    constexpr std::size_t LONGEST = 110;
    int status = 0;
    char* const whole = abi::__cxa_demangle(name, nullptr, nullptr, &status);
    const std::string text = std::string(whole ? whole : name).substr(0, LONGEST);
    std::free(whole);
    return text;
}

std::string Describe(std::span<void* const> addresses)
{
    static const Functions& functions = *new Functions;
    std::string text;
    int shown = 0;
    for (void* const address : addresses) {
        const char* const name =
            functions.NameOf(static_cast<const char*>(address) - 1); // inside the call, not after it
        if (!name || std::strstr(name, "__cxa_throw"))
            continue;
        text += (text.empty() ? "    " : "\n    ") + Readable(name);
        if (++shown == SHOWN)
            break;
    }
    return text;
}
} // namespace

std::string currentStack()
{
    std::array<void*, DEEPEST> addresses;
    const int count = backtrace(addresses.data(), DEEPEST);
    return Describe(std::span(addresses).first(std::size_t(count)).subspan(1));
}

std::string StackOfException(const void* error)
{
    return error && s_thrown.error == error ? Describe(std::span(s_thrown.addresses).first(std::size_t(s_thrown.count)))
                                            : "";
}
} // namespace engine

// Intercepts every throw to record its stack, which the C++ library doesn't. Declared under another name, because the
// compiler has its own idea of the parameters of __cxa_throw.
[[noreturn]] void OnThrow(void* thrown, std::type_info* type, void (*destroy)(void*)) __asm__("__cxa_throw");

void OnThrow(void* thrown, std::type_info* type, void (*destroy)(void*))
{
    static const auto library = reinterpret_cast<decltype(&OnThrow)>(dlsym(RTLD_NEXT, "__cxa_throw"));
    engine::s_thrown.error = thrown;
    engine::s_thrown.count = backtrace(engine::s_thrown.addresses.data(), engine::DEEPEST);
    library(thrown, type, destroy);
    std::abort();
}
