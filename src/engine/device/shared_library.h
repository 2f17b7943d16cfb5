#pragma once

#include <string>

namespace Lib::Engine
{

// A library that is opened at run time, so that a server runs without it and the dozens that it pulls in. It stays open
// to the end of the process: drivers leave threads and exit handlers behind.
class SharedLibrary
{
public:
    // Throws a DeviceError that names the Debian package to install.
    SharedLibrary(std::string file, std::string package);

    // Fills a place in a table of functions. Throws the same error when the library is too old to have it.
    template <class Function>
    void Find(const char* name, Function*& function) const
    {
        function = reinterpret_cast<Function*>(Find(name));
    }

private:
    void* Find(const char* name) const;

    std::string _file;
    std::string _package;
    void* _handle;
};

}
