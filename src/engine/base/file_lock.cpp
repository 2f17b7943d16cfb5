/*
 * Holds an exclusive flock for as long as the object lives; closing the descriptor releases it.
 */
#include "engine/base/file_lock.h"

#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace Lib::Engine
{

// O_CREAT is left out for folders, since open refuses it there.
FileLock::FileLock(const std::filesystem::path& path)
    : _file(open(path.c_str(), O_RDONLY | O_CLOEXEC | (std::filesystem::is_directory(path) ? 0 : O_CREAT), 0644))
{
    while (_file >= 0 && flock(_file, LOCK_EX) != 0 && errno == EINTR)
    {
    }
}

FileLock::~FileLock()
{
    if (_file >= 0)
        close(_file);
}

}
