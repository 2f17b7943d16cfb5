#pragma once

#include "engine/assets/content_fault.h"
#include "engine/assets/content_folder.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

class AssetStore;

// Tells whether what a bake was made from has changed.
class SourceHash
{
public:
    void Add(std::string_view bytes);
    std::string Text() const;

private:
    std::uint64_t _value = 0xcbf29ce484222325;
};

// What one step of baking makes. An error that the step throws is a fault of its source.
class Bake
{
public:
    explicit Bake(AssetStore* content) : _content(content) {}

    // For a BakedAsset, at a path from PayloadPath.
    void WritePayload(std::string path, std::string_view bytes);

    // Any other file of the build, as it is.
    void WriteFile(std::string path, std::string bytes) { _files.emplace_back(std::move(path), std::move(bytes)); }

    // Nothing is kept of a step with faults.
    void Report(ContentFault fault) { _faults.push_back(std::move(fault)); }

    // All content, loaded. Only for steps on the main thread.
    AssetStore& Content() const;

private:
    friend class Bakery;

    AssetStore* _content;
    std::vector<std::pair<std::string, std::string>> _files;
    std::vector<ContentFault> _faults;
};

enum class BakeThread
{
    Any,  // sees only what it has captured
    Main, // may draw and look at the content; runs after all others
};

struct BakeStep
{
    // Runs when its SourceFile is gone: it captures copies.
    std::function<void(Bake& bake)> Run;

    BakeThread Thread = BakeThread::Any;

    // Addresses of content that it looks at. It runs after their bakes, and anew when they or anything that they
    // refer to has changed.
    std::vector<std::string> Needs{};
};

}
