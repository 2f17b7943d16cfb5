/*
 * Keeps settings in memory and stores them in a text file that several processes may share. The
 * constructor reads the file; Set and Delete then alter the values in memory and note each change
 * by key. Flush takes the lock, reads the file again, applies only the noted changes and replaces
 * the file, so what other processes stored under other keys survives. Errors while loading or
 * flushing are logged and not passed on to the caller.
 */
#include "engine/base/settings_store.h"

#include "engine/base/engine_log.h"
#include "engine/base/error.h"
#include "engine/base/files.h"
#include "engine/base/folders.h"
#include "engine/base/process.h"
#include "engine/base/text.h"

#include <cassert>
#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <system_error>
#include <unistd.h>

// The file is text: a first line with the version, then a line "kind, key, value" for each setting,
// separated by tabs. The kinds are i, f and s.

namespace Lib::Engine
{

using Path = std::filesystem::path;
using Value = SettingsStore::Value;

static constexpr std::string_view FIRST_LINE = "settings 1";

namespace
{

// Keeps other processes out. The lock is a file of its own, because the settings file is replaced.
class FileLock
{
public:
    // O_CLOEXEC keeps a program started meanwhile from inheriting the descriptor, which would hold
    // the lock beyond this object's life.
    explicit FileLock(const Path& path) : _file(open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600))
    {
        int result = _file < 0 ? -1 : 0;
        // A signal can interrupt the wait for the lock; only then is it tried again.
        while (_file >= 0 && (result = flock(_file, LOCK_EX)) != 0 && errno == EINTR)
            ;
        if (result == 0)
            return;
        // The text is fetched before close, which may change errno. The destructor doesn't run
        // after a throwing constructor, so the file is closed here.
        auto reason = std::generic_category().message(errno);
        if (_file >= 0)
            close(_file);
        throw IoError("Cannot lock " + path.native() + ": " + reason, path);
    }

    // Closing gives up the lock. The lock file itself stays for the next user.
    ~FileLock() { close(_file); }

    FileLock(const FileLock&) = delete;
    FileLock& operator=(const FileLock&) = delete;

private:
    int _file;
};

// Leaves no raw tab or line break in a key or text, so the file can be split at those before
// anything is unescaped.
void AppendEscaped(std::string& line, std::string_view text)
{
    for (char c : text)
    {
        if (c == '\\')
            line += "\\\\";
        else if (c == '\n')
            line += "\\n";
        else if (c == '\t')
            line += "\\t";
        else
            line += c;
    }
}

std::string Unescaped(std::string_view text)
{
    std::string result;
    result.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); ++i)
    {
        if (text[i] != '\\')
        {
            result += text[i];
            continue;
        }
        // A backslash at the very end gives '\0' here and is refused like an unknown escape.
        char escaped = ++i < text.size() ? text[i] : '\0';
        if (escaped != '\\' && escaped != 'n' && escaped != 't')
            throw FormatError("A setting has an unknown escape.");
        result += escaped == 'n' ? '\n' : escaped == 't' ? '\t' : '\\';
    }
    return result;
}

// Its errors are logged, so they must not quote a value: some are secret.
Value ParseValue(std::string_view kind, std::string_view text)
{
    // Texts are taken before any number is tried, so "7" of kind s stays a text.
    if (kind == "s")
        return Unescaped(text);
    if (auto number = TryParseInt<std::int32_t>(text); number && kind == "i")
        return *number;
    if (auto number = TryParseFloat<float>(text); number && kind == "f")
        return *number;
    throw FormatError("A setting has an unknown kind or no number.");
}

std::map<std::string, Value> ParseSettings(std::string_view text)
{
    auto lines = Split(text, '\n');
    // FormatSettings ends each line with a line break, so the last part must be empty. A file cut
    // off within a line fails here instead of giving a shortened value.
    if (lines.size() < 2 || lines.front() != FIRST_LINE || !lines.back().empty())
        throw FormatError("The first or the last line is missing.");

    std::map<std::string, Value> values;
    for (std::size_t i = 1; i + 1 < lines.size(); ++i)
    {
        auto parts = Split(lines[i], '\t');
        if (parts.size() != 3)
            throw FormatError("A line has not three parts.");
        // When a key occurs twice, the later line wins.
        values.insert_or_assign(Unescaped(parts[1]), ParseValue(parts[0], parts[2]));
    }
    return values;
}

std::string FormatSettings(const std::map<std::string, Value>& values)
{
    std::string text(FIRST_LINE);
    text += '\n';
    for (auto& [key, value] : values)
    {
        // The index of the variant picks the letter, 1 giving f, so its alternatives must stay in
        // the order integer, float, text that ParseValue expects.
        text += "ifs"[value.index()];
        text += '\t';
        AppendEscaped(text, key);
        text += '\t';
        if (auto* number = std::get_if<std::int32_t>(&value))
            text += std::to_string(*number);
        else if (auto* fraction = std::get_if<float>(&value))
            text += ToText(*fraction);
        else
            AppendEscaped(text, std::get<std::string>(value));
        text += '\n';
    }
    return text;
}

Path With(Path path, const char* ending) { return path += ending; }

std::unique_ptr<SettingsStore>& TheInstance()
{
    static std::unique_ptr<SettingsStore> instance;
    return instance;
}

}

// Opens the default store on first use, unless SetInstance has put one in place before. After
// SetInstance with null, the next call opens the default again.
SettingsStore& SettingsStore::Instance()
{
    assert(IsMainThread());
    auto& instance = TheInstance();
    if (!instance)
        instance = std::make_unique<SettingsStore>(CurrentFolders().PersistentData / "settings");
    return *instance;
}

void SettingsStore::SetInstance(std::unique_ptr<SettingsStore> store) { TheInstance() = std::move(store); }

SettingsStore::SettingsStore(Path file) : _file(std::move(file))
{
    try
    {
        FileLock lock(With(_file, ".lock"));
        // Reading needs the lock too, since Read may move a damaged file away. After an error the
        // store starts without values.
        _values = Read().value_or(Values());
    }
    catch (const Error& error)
    {
        EngineLog::Error("The stored settings can't be used: {0}", error.Message());
    }
}

void SettingsStore::Set(const std::string& key, Value value)
{
    assert(IsMainThread());
    // Copied here first, because the next line moves the value away.
    _changes[key] = value;
    _values[key] = std::move(value);
}

void SettingsStore::Delete(const std::string& key)
{
    assert(IsMainThread());
    // An empty entry records the deletion; without it, Flush would bring the key back from the
    // file.
    _changes[key] = std::nullopt;
    _values.erase(key);
}

void SettingsStore::Flush()
{
    assert(IsMainThread());
    if (_changes.empty())
        return;
    try
    {
        FileLock lock(With(_file, ".lock"));

        // what we hold ourselves is the best copy of a file that was damaged meanwhile
        auto stored = Read();
        auto merged = stored.value_or(_values);
        // If another process stored a = 1 and b was set to 2 here, the result holds both. For a
        // key changed on both sides, the change made here wins.
        for (auto& [key, value] : _changes)
        {
            if (value)
                merged[key] = *value;
            else
                merged.erase(key);
        }
        // Without a stored file the two always differ, so one is written even when no values are
        // left.
        if (merged != stored)
            Write(merged);
        _values = std::move(merged);
        // Reached only once the file is written. After an error the changes stay noted, and the
        // next Flush tries them again.
        _changes.clear();
    }
    catch (const Error& error)
    {
        EngineLog::Error("The settings can't be stored: {0}", error.Message());
    }
}

// None when there is no usable file; a damaged one is then out of the way. One that can't be read for now, as with
// too many files open, stays: that is an IoError.
std::optional<SettingsStore::Values> SettingsStore::Read() const
{
    try
    {
        return ParseSettings(Files::ReadText(_file));
    }
    catch (const FileNotFoundError&)
    {
        return std::nullopt;
    }
    catch (const FormatError& error)
    {
        auto aside = With(_file, ".damaged");
        Files::Move(_file, aside);
        EngineLog::Error("The settings file is damaged and was moved to {0}: {1}", aside.native(), error.Message());
        return std::nullopt;
    }
}

void SettingsStore::Write(const Values& values) const
{
    // The fixed name needs the lock that Flush holds, or two writers would share one file. The
    // content goes to disk before the move, so the settings file is replaced only by a complete
    // one.
    auto next = With(_file, ".new");
    OutputFile file(next, OpenMode::Truncate, FileAccess::OwnerOnly);
    file.Write(FormatSettings(values));
    file.FlushToDisk();
    file.Close();
    Files::Move(next, _file);
}

}
