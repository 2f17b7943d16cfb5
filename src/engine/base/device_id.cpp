#include "engine/base/device_id.h"

#include "engine/base/engine_log.h"
#include "engine/base/files.h"
#include "engine/base/folders.h"
#include "engine/base/text.h"

#include <unistd.h>

namespace Lib::Engine
{

static Files::Path PathOf(const std::string& fileName) { return CurrentFolders().PersistentData / fileName; }

std::string DeviceSecret(const std::string& fileName, FunctionRef<std::string()> make)
{
    const auto path = PathOf(fileName);
    if (!Files::Exists(path))
    {
        const auto part = PathOf(fileName + "." + Guid::New().ToDigitText() + ".part");
        OutputFile file(part, OpenMode::Truncate, FileAccess::OwnerOnly);
        file.Write(make());
        file.FlushToDisk();

        // unlike a move, a link leaves the file of whoever came first
        if (link(part.c_str(), path.c_str()) != 0 && !Files::Exists(path))
            Files::Move(part, path);
        Files::Delete(part);
    }
    return Files::ReadText(path);
}

Guid DeviceUniqueId()
{
    const std::string fileName = "device-id";
    auto read = [&] { return DeviceSecret(fileName, [] { return Guid::New().ToString(); }); };
    if (auto id = Guid::TryParse(Trim(read())))
        return *id;

    EngineLog::Error("The device's id in {0} is damaged; it gets a new one", PathOf(fileName).native());
    Files::Move(PathOf(fileName), PathOf(fileName + ".damaged"));
    return Guid::Parse(read());
}

}
