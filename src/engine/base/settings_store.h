#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <variant>

namespace Lib::Engine
{

// Small values that the program keeps between runs. Main thread only.
//
// - Reads see earlier writes at once; the disk sees them with the next Flush. The frame loop flushes when
//   the program pauses and when it ends.
// - Several processes may share the file: a flush writes only the keys that this one has changed since its
//   last flush, and takes over what the others wrote.
// - A crash at any moment leaves the old file or the new one. A damaged file is set aside and the store
//   starts empty.
class SettingsStore
{
public:
    using Value = std::variant<std::int32_t, float, std::string>;

    explicit SettingsStore(std::filesystem::path file);

    // the store of this process, in its persistent data folder
    static SettingsStore& Instance();
    static void SetInstance(std::unique_ptr<SettingsStore> store);

    // An absent key and one with a value of another kind give the default.
    std::int32_t Get(const std::string& key, std::int32_t otherwise) const { return Find(key, otherwise); }
    float Get(const std::string& key, float otherwise) const { return Find(key, otherwise); }
    std::string Get(const std::string& key, std::string otherwise) const { return Find(key, std::move(otherwise)); }

    void Set(const std::string& key, Value value);
    bool Has(const std::string& key) const { return _values.contains(key); }
    void Delete(const std::string& key);

    // Does nothing without changes. What can't be written is logged and stays for the next flush.
    void Flush();

private:
    using Values = std::map<std::string, Value>;

    template <class T>
    T Find(const std::string& key, T otherwise) const
    {
        auto found = _values.find(key);
        auto* value = found == _values.end() ? nullptr : std::get_if<T>(&found->second);
        return value ? *value : std::move(otherwise);
    }

    std::optional<Values> Read() const;
    void Write(const Values& values) const;

    std::filesystem::path _file;
    Values _values;

    // since the last flush; none is a deletion
    std::map<std::string, std::optional<Value>> _changes;
};

}
