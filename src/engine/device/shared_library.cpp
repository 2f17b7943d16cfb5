#include "engine/device/shared_library.h"

#include "engine/device/device_error.h"

#include <dlfcn.h>
#include <utility>

namespace Lib::Engine
{

SharedLibrary::SharedLibrary(std::string file, std::string package)
    : _file(std::move(file)),
      _package(std::move(package)),
      _handle(dlopen(_file.c_str(), RTLD_NOW | RTLD_LOCAL))
{
    if (!_handle)
        throw DeviceError("The library " + _file + " is missing: install the Debian package " + _package + ".");
}

void* SharedLibrary::Find(const char* name) const
{
    auto* function = dlsym(_handle, name);
    if (!function)
        throw DeviceError("The library " + _file + " lacks " + name + ": update the Debian package " + _package + ".");
    return function;
}

}
