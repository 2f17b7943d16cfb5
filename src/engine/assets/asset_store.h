#pragma once

#include "engine/assets/asset.h"
#include "engine/assets/content_fault.h"
#include "engine/assets/content_folder.h"
#include "engine/assets/content_list.h"
#include "engine/assets/node_tree.h"
#include "engine/describe/type_table.h"
#include "engine/describe/values.h"

#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Lib::Engine
{

enum class FileForm
{
    Source, // to be read and changed by people
    Build,  // long lists of numbers are packed
};

struct NestedAsset
{
    std::string Name;
    std::unique_ptr<Asset> Object;
};

// A file of which at least the objects are made. An asset has Main and Nested, other files have a Tree.
struct LoadedFile
{
    ContentFile File;
    std::unique_ptr<Asset> Main;
    std::vector<NestedAsset> Nested; // in file order
    std::unique_ptr<INodeTree> Tree;
    std::vector<const LoadedFile*> References; // the files that it refers to, each once; no scenes
    std::vector<std::string> Templates;        // addresses of those whose text it uses
    bool IsComplete = false;                   // all members are read and all steps have run

    // the main object; none when it could not be made
    Object* MainObject() const { return Main ? Main.get() : Tree ? Tree->Main() : nullptr; }

    // The assets, the main one first; or the components of all nodes.
    void VisitObjects(const std::function<void(Object&)>& visit) const;
};

// Makes the objects of content files, each once. They live as long as the store, that of the program as
// long as the process; so they may refer to each other in circles.
//
// A load reads the wanted files and all that they refer to: first objects, then members. When all are
// there, AfterLoad runs for each in the order of internal ids, then Enabled of the assets. What a file
// says wrong is reported, its member keeps the default, and everything else loads.
//
// An asset may `use` another and state only what differs (see Overlay). It is a whole asset of its own all the same.
class AssetStore
{
public:
    // The folder must outlive the store.
    AssetStore(IContentFolder& folder, ContentList files, FaultReceiver faults = {});
    ~AssetStore();

    AssetStore(const AssetStore&) = delete;
    AssetStore& operator=(const AssetStore&) = delete;

    // The scene layer's reader; without one only assets can be loaded.
    void SetTreeReader(INodeTreeReader& reader) { _treeReader = &reader; }

    const ContentList& Files() const { return _files; }

    // The file's main object, completely loaded; none for an unknown file or one whose main object cannot be made.
    Object* Load(std::string_view address);

    template <class T>
    T* Load(std::string_view address)
    {
        return dynamic_cast<T*>(Load(address));
    }

    // A load in slices: ask for files, then call Advance until it answers true, when all of them are complete.
    void Request(std::string_view address);
    bool Advance(std::chrono::steady_clock::duration limit);

    // The files that are under way: more may join them, and all are complete at once.
    struct FileCounts
    {
        std::size_t Read;
        std::size_t Waiting;
    };
    FileCounts CountFiles() const { return {_filled.size(), _toFill.size()}; }

    // None for a file that was not reached yet.
    const LoadedFile* Find(std::string_view address) const;

    // The object that a reference to this file names: `part` is what follows its colon. None if there is none.
    static Object* FindPart(const LoadedFile& file, std::string_view part, const ClassInfo& wanted);

    // Hands out the nodes of a completely loaded scene. Scenes end, so the next load makes new ones; until
    // then the store doesn't know the file. None when it is not complete.
    std::unique_ptr<INodeTree> TakeScene(std::string_view address);

    // The text that refers to an object from other files, as "Preloaded/UI/Atlas:sword"; empty for one
    // that is from no file.
    std::string ReferenceTo(const Object& object) const;

    // The file and the path in it where an object stands, for faults: the rest is empty.
    ContentFault PlaceOf(const Object& object) const;

    // Without a receiver faults are error entries of the engine log.
    void SetFaultReceiver(FaultReceiver faults);

    // For tools: an asset of its own file, and writing a file back to the folder. A reference to an object that no file
    // has is an InvalidOperationError.
    Asset& Add(std::string_view address, std::unique_ptr<Asset> asset);
    std::string TextOf(std::string_view address, FileForm form = FileForm::Source) const;
    void Save(std::string_view address);

private:
    class References;
    class ReferenceTexts;
    class TreeContext;
    struct Entry;
    using Step = void (*)(const WholeObject&);

    Entry* Open(std::string_view address);
    std::unique_ptr<JsonValue> Read(const ContentFile& file) const;
    std::unique_ptr<JsonValue> ReadAsset(const ContentFile& file, LoadedFile& user) const;
    void MakeAssets(Entry& entry, const FilePlace& place);
    std::unique_ptr<Asset> MakeAsset(const JsonValue& json, const FilePlace& place) const;
    bool Fill(Entry& entry, const std::function<bool()>& isTimeUp);
    void ReadMembers(Entry& entry, Object& object, const JsonValue& json, const FilePlace& place, Object* scope);
    void Complete();
    void Run(Step step, const char* name, Object& object, const Entry& entry) const;
    const JsonValue* FindTemplate(std::string_view address);

    Object* FindTarget(std::string_view text, const ClassInfo& wanted, Entry& from, Object* scope);
    Entry& EntryOf(std::string_view address) const;
    void Report(const FilePlace& place, std::string expected, std::string found) const;

    IContentFolder& _folder;
    ContentList _files;
    FaultReceiver _faults;
    INodeTreeReader* _treeReader = nullptr;

    std::unordered_map<std::string, std::unique_ptr<Entry>> _entries; // by address
    std::unordered_map<const Object*, std::string> _names; // main and nested objects, as references name them
    std::vector<Entry*> _toFill;
    std::vector<Entry*> _filled; // complete when nothing is left to fill

    // texts of templates, kept during a load for those that use them
    std::unordered_map<std::string, std::unique_ptr<JsonValue>> _templates;
};

}
