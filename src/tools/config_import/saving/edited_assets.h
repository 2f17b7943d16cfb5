#pragma once

#include "engine/assets/asset_store.h"
#include "engine/assets/json.h"
#include "engine/base/ordered_map.h"
#include "engine/scene/node_files.h"

namespace App::ConfigImport
{

using Lib::Engine::Asset, Lib::Engine::ClassInfo, Lib::Engine::JsonValue;

// The content as people have written it, loaded to be changed. Nothing is prepared or baked, and nothing is written:
// it only tells what its files would have to say.
class EditedAssets
{
public:
    // The folder must outlive it. A fault in it is an ImportError.
    explicit EditedAssets(Lib::Engine::IContentFolder& content,
                          const std::function<void(Lib::Engine::AssetStore&)>& beforeLoad = {});

    const Lib::Engine::IContentFolder& Content() const { return _content; }
    Lib::Engine::AssetStore& Store() { return *_store; }

    // Nested ones too; with a folder of the content, only those in or below it. None without one; two are an
    // ImportError.
    Asset* FindContent(std::string_view name, const ClassInfo& type, std::string_view folder = {}) const;

    template <class T>
    T* FindContent(std::string_view name, std::string_view folder = {}) const
    {
        return dynamic_cast<T*>(FindContent(name, Lib::Engine::TypeOf<T>(), folder));
    }

    // the roots of the blueprints in or below a folder, by their paths
    std::vector<Lib::Engine::SceneNode*> GetBlueprints(std::string_view folder);

    std::string PathOf(const Lib::Engine::Object& object) const { return _store->PlaceOf(object).File; }
    bool IsMainAsset(const Asset& asset) const { return !_store->ReferenceTo(asset).contains(':'); }

    // The variant for an A/B flag, else the config itself. One with another flag is an ImportError.
    Asset& GetABConfigContentIfExists(Asset& source, std::string_view tag);
    // It is made where there is none.
    Asset& GetABConfigContent(Asset& source, std::string_view tag);

    // in a file of its own, which is written if the asset is changed
    Asset& Add(std::string_view address, std::unique_ptr<Asset> asset);

    // To be called before each change.
    void SetDirty(Asset& asset);

    // What has changed since the last call, a line for each value. The writer is named when a file has a fault.
    std::vector<std::string> TakeChanges(const std::string& writer);

    // over the whole run, less what was changed back
    std::size_t CountChangedValues() const;

    // by path, of the files that change
    std::map<std::string, std::string> MakeTexts() const;
    std::string WritersOf(const std::string& path) const;

    // An ImportError unless the other, which has read the new texts, holds the same values.
    void CheckAgainst(EditedAssets& reread) const;

private:
    struct Change
    {
        JsonValue AtFirst;
        std::optional<JsonValue> AtLastReport{};
        std::vector<std::string> Writers{};
        // of an asset that has no file yet: what that begins as
        std::string NewText{};
    };

    Asset* FindByReference(const std::string& reference);
    JsonValue Write(const Asset& asset, bool isLean = false) const;

    Lib::Engine::IContentFolder& _content;
    Lib::Engine::NodeTreeReader _trees;
    std::unique_ptr<Lib::Engine::IContentFolder> _texts;
    std::unique_ptr<Lib::Engine::AssetStore> _store;
    std::multimap<std::string, Asset*, std::less<>> _byName;
    Lib::Engine::Map<Asset*, Change> _changes;
    std::vector<Asset*> _unreported;
};

}
