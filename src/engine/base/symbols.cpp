#include "engine/base/symbols.h"

#include "engine/base/type_name.h"

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <dlfcn.h>
#include <elf.h>
#include <fcntl.h>
#include <filesystem>
#include <link.h>
#include <string_view>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>
#include <vector>

// The system names only exported functions. The program's own are found in the symbol table of its file, which is read
// when the first text is asked for. A stripped program shows offsets, which developers resolve with its symbol file.

namespace Lib::Engine
{

namespace
{

struct Function
{
    uint64_t Begin;
    uint64_t End;
    const char* Name;
};

// The functions of the running program by address, relative to where it was loaded. Its file stays mapped for the
// names.
std::vector<Function> ReadProgramFunctions()
{
    std::vector<Function> functions;

    int file = open("/proc/self/exe", O_RDONLY | O_CLOEXEC);
    if (file < 0)
        return functions;
    struct stat status{};
    fstat(file, &status);
    auto size = static_cast<uint64_t>(status.st_size);
    void* mapped = mmap(nullptr, size, PROT_READ, MAP_PRIVATE, file, 0);
    close(file);
    if (mapped == MAP_FAILED)
        return functions;

    auto* bytes = static_cast<const char*>(mapped);
    auto* header = reinterpret_cast<const ElfW(Ehdr)*>(bytes);
    auto* sections = reinterpret_cast<const ElfW(Shdr)*>(bytes + header->e_shoff);
    for (int i = 0; i < header->e_shnum; i++)
    {
        if (sections[i].sh_type != SHT_SYMTAB)
            continue;
        auto* symbols = reinterpret_cast<const ElfW(Sym)*>(bytes + sections[i].sh_offset);
        const char* names = bytes + sections[sections[i].sh_link].sh_offset;
        for (uint64_t k = 0; k < sections[i].sh_size / sizeof(*symbols); k++)
            if (ELF64_ST_TYPE(symbols[k].st_info) == STT_FUNC && symbols[k].st_size > 0)
                functions.push_back(
                    {symbols[k].st_value, symbols[k].st_value + symbols[k].st_size, names + symbols[k].st_name});
    }
    std::ranges::sort(functions, {}, &Function::Begin);
    return functions;
}

const char* FindProgramFunction(uint64_t offset)
{
    static const std::vector<Function> functions = ReadProgramFunctions();
    auto after = std::ranges::upper_bound(functions, offset, {}, &Function::Begin);
    return after != functions.begin() && offset < (after - 1)->End ? (after - 1)->Name : nullptr;
}

}

Symbol FindSymbol(void* returnAddress)
{
    // the call lies before the address to which it returns, which may already belong to the next function
    void* address = static_cast<char*>(returnAddress) - 1;

    Dl_info info{};
    link_map* library = nullptr;
    if (!dladdr1(address, &info, reinterpret_cast<void**>(&library), RTLD_DL_LINKMAP))
        return {"unknown function"};

    // the system gives the program itself no name
    uint64_t offset = reinterpret_cast<uint64_t>(address) - library->l_addr;
    bool isProgram = !library->l_name || !*library->l_name;
    const char* name = isProgram ? FindProgramFunction(offset) : info.dli_sname;
    if (!name)
    {
        char text[32];
        snprintf(text, sizeof(text), "+0x%llx", static_cast<unsigned long long>(offset));
        return {std::filesystem::path(info.dli_fname).filename().string() + text, isProgram};
    }

    std::string readable = Demangle(name);

    // the full name of a plain string hides everything else
    constexpr std::string_view fullString =
        "std::__cxx11::basic_string<char, std::char_traits<char>, std::allocator<char> >";
    for (size_t at = 0; (at = readable.find(fullString, at)) != std::string::npos;)
        readable.replace(at, fullString.size(), "std::string");

    bool isStandard = readable.starts_with("std::") || readable.starts_with("void std::") || readable.starts_with("__");
    return {std::move(readable), isProgram && !isStandard};
}

}
