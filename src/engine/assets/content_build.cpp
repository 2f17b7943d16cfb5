/*
 * Runs a whole content build from a source folder into a build folder, and collects what goes
 * wrong as texts where it can go on. Builder imports and loads all sources, runs the Prepare steps
 * on the objects, then bakes, checks, writes the files and hashes the source. Each step works on
 * the store that the steps before have filled or changed, so their order counts. Errors logged
 * meanwhile are caught by ErrorCollector and become faults at the end.
 */
#include "engine/assets/content_build.h"

#include "engine/assets/bakery.h"
#include "engine/assets/content_checks.h"
#include "engine/assets/load_hooks.h"
#include "engine/assets/payload_files.h"
#include "engine/base/engine_log.h"
#include "engine/base/error.h"

#include <algorithm>
#include <atomic>
#include <mutex>
#include <set>
#include <zlib.h>

namespace Lib::Engine
{

namespace
{

// Takes the error entries for as long as it lives; everything else goes on to the handler before.
class ErrorCollector
{
public:
    ErrorCollector() : _handler(std::make_shared<Handler>()) { _handler->Next = EngineLog::SetHandler(_handler); }
    // Puts back the handler that was there before, so nested collectors must end in reverse order.
    ~ErrorCollector() { EngineLog::SetHandler(_handler->Next); }

    ErrorCollector(const ErrorCollector&) = delete;
    ErrorCollector& operator=(const ErrorCollector&) = delete;

    struct Entry
    {
        std::string Text;
        // A handle rather than a pointer, since the object may be gone by the time the entries are
        // read.
        ObjectHandle Context;
    };
    std::vector<Entry> Take() { return _handler->Take(); }
    bool HasSeenWarnings() const { return _handler->HasSeenWarnings; }

private:
    // entries come from any thread
    class Handler : public LogHandler
    {
    public:
        void LogFormat(LogType type, const ILogContext* context, std::string_view format,
                       const std::vector<FormatArgument>& arguments) override
        {
            if (type == LogType::Error || type == LogType::Assert)
                Add(FormatList(format, arguments), context);
            else
            {
                // A warning is only noted here and still reaches the handler before.
                HasSeenWarnings = HasSeenWarnings || type == LogType::Warning;
                Next->LogFormat(type, context, format, arguments);
            }
        }
        void LogException(const std::exception_ptr& error, const ILogContext* context) override
        {
            Add(DescribeError(error), context);
        }

        std::vector<Entry> Take()
        {
            std::lock_guard lock(_mutex);
            // Leaves an empty list behind, so a further call gives only what came in since.
            return std::exchange(_errors, {});
        }

        std::shared_ptr<LogHandler> Next;
        std::atomic<bool> HasSeenWarnings = false;

    private:
        void Add(std::string error, const ILogContext* context)
        {
            // A context that is no Object gives an empty handle, and the fault then names no file.
            auto* object = dynamic_cast<const Object*>(context);
            std::lock_guard lock(_mutex);
            _errors.push_back({std::move(error), object ? object->Handle() : ObjectHandle()});
        }

        std::mutex _mutex;
        std::vector<Entry> _errors;
    };

    std::shared_ptr<Handler> _handler;
};

// Also true when only an ancestor has the step. Marker ancestors don't count.
bool HasPrepare(const ClassInfo& type)
{
    return type.Prepare || std::ranges::any_of(type.Ancestors, [](auto& ancestor) {
               return !ancestor.IsMarker && ancestor.Class->Prepare;
           });
}

class Builder
{
public:
    Builder(IContentFolder& source, IContentFolder& build, const ContentBuildOptions& options)
        : _source(source),
          _build(build),
          _options(options)
    {}

    ContentBuild Run()
    {
        const FaultReceiver receive = [this](const ContentFault& fault) {
            // every source that includes a faulty file meets the same fault
            if (std::ranges::find(_result.Faults, fault.Text()) == _result.Faults.end())
                _result.Faults.push_back(fault.Text());
        };
        auto imported = std::make_unique<ImportedContent>(_source, receive);
        // The reference stays good after the next line, which moves only the pointer to the
        // content and not the content itself.
        auto& sources = *imported;
        _result.Texts = std::move(imported);
        _result.Store = std::make_unique<AssetStore>(sources, ListContent(sources, receive), receive);
        LoadAll();
        Prepare();
        if (_options.WithBakes)
            BakeSources(sources, receive);
        Inspect(receive);
        Write();
        Hash(sources);
        // Read after all steps, so that what any of them logged is included. The store is still
        // alive, which lets an entry with a living object name its file.
        for (auto& [text, context] : _errors.Take())
        {
            auto* object = context.Find();
            _result.Faults.push_back(object ? _result.Store->PlaceOf(*object).File + ": " + text : text);
        }
        _result.HasWarnings = _errors.HasSeenWarnings();
        // The receiver refers to this builder, but the store lives on in the result, so it must
        // let go of it first.
        _result.Store->SetFaultReceiver({});
        return std::move(_result);
    }

private:
    void LoadAll()
    {
        auto& store = *_result.Store;
        if (_options.Trees)
            store.SetTreeReader(*_options.Trees);
        if (_options.BeforeLoad)
            _options.BeforeLoad(store);
        // All files are requested before any time is given to loading. The advance then has no
        // time limit, as no frame waits for it.
        for (auto& file : store.Files().Files())
            store.Request(file.Address);
        store.Advance(std::chrono::steady_clock::duration::max());
    }

    void Prepare()
    {
        for (auto& file : _result.Store->Files().Files())
            if (auto* loaded = _result.Store->Find(file.Address))
                loaded->VisitObjects([&](Object& object) {
                    if (!HasPrepare(TypeOf(object)))
                        return;
                    // Noted before the step runs, so that a step that fails halfway also counts as
                    // having changed the file.
                    _prepared.insert(file.Path());
                    Guard(_result.Store->PlaceOf(object), "its step Prepare to succeed",
                          [&] { RunPrepare(Resolve(&object, *TypeOf<Object>().Type)); });
                });
    }

    // Steps that draw read the payloads of those before them.
    void BakeSources(const ImportedContent& sources, const FaultReceiver& receive)
    {
        // The pointer owns nothing: its owner is empty and it merely points at the build folder.
        // Guard catches what the bakes throw, so the former folder is put back after a failure
        // too.
        auto before = SetPayloadFolder({std::shared_ptr<void>(), &_build});
        Guard({}, "the bakes to be stored",
              [&] { _result.Bakes = Bakery(sources, *_result.Store, _build, receive).Run(); });
        SetPayloadFolder(std::move(before));
    }

    void Inspect(const FaultReceiver& receive)
    {
        if (_options.WithBakes)
            for (auto& bake : ContentChecks::Bakes())
                Guard({}, bake.Name + " to succeed", [&] {
                    ContentInspection content(*_result.Store, receive);
                    bake.Run(content, _build);
                });
        // Made after the bakes have run, and shared by all checks. Each check is guarded by
        // itself, so one that throws doesn't keep the rest from running.
        ContentInspection content(*_result.Store, receive);
        for (auto& check : ContentChecks::Checks())
            Guard({}, "the check " + check.Name + " to succeed", [&] { check.Run(content); });
    }

    // Files are copied as they were written by hand, unless a Prepare step may have changed their objects.
    void Write()
    {
        // The catalogue is entered from the start, or the cleanup at the end could delete it right
        // after it was written.
        std::set<std::string> written{CatalogueFile};
        std::vector<ContentFile> files;
        for (auto file : _result.Store->Files().Files())
        {
            // What didn't load or has no main object is left out of the catalogue. A copy from an
            // earlier build isn't marked as written either.
            auto* loaded = _result.Store->Find(file.Address);
            if (!loaded || !loaded->MainObject())
                continue;
            const auto path = file.Path();
            Guard({path, "", "", ""}, "that it can be written", [&] {
                auto text = _prepared.contains(path) ? _result.Store->TextOf(file.Address, FileForm::Build)
                                                     : _result.Texts->Read(path);
                _build.Write(path, text);
                written.insert(path);
            });
            // The class of the object that was really loaded goes into the list, where
            // Catalogue::Start looks it up to filter by class before loading.
            file.Class = NameInFiles(TypeOf(*loaded->MainObject()));
            files.push_back(std::move(file));
        }
        _result.Files = ContentList(std::move(files));
        _build.Write(CatalogueFile, _result.Files.ToText());
        // Removes content files left from earlier builds. Other files, for which ContentKindOf
        // gives nothing, stay as they are.
        for (auto& path : _build.List())
            if (ContentKindOf(path) && !written.contains(path))
                _build.Delete(path);
    }

    // Equal content has the same hash on all machines. What becomes of it differs with their system's fonts, their
    // graphics driver and the last digits of their numbers.
    void Hash(const ImportedContent& sources)
    {
        // Without the callback IsMade, every file counts as written by hand.
        auto isWritten = [&](const std::string& path) { return !_options.IsMade || !_options.IsMade(path); };
        for (auto& path : _source.List())
            if (isWritten(path) && (path == CatalogueFile || ContentKindOf(path)))
            {
                // The path goes in too, so that renaming a file changes the hash even if its bytes
                // stay the same.
                AddToHash(path);
                AddToHash(_source.Read(path));
            }
        for (auto& source : sources.Sources())
            if (isWritten(source.Path))
                AddToHash(source.Hash.Text());
    }

    // Continues the checksum from its last value, so the order of calls counts. The closing zero
    // byte is included to mark where a text ends: otherwise "ab", "c" and "a", "bc" would give the
    // same hash.
    void AddToHash(const std::string& bytes)
    {
        _result.Hash = static_cast<std::uint32_t>(
            crc32_z(_result.Hash, reinterpret_cast<const Bytef*>(bytes.c_str()), bytes.size() + 1));
    }

    // Runs a step and turns whatever it throws into a fault at the given place, so that the build
    // goes on. The fault goes straight into the result, without the search for duplicates that the
    // receiver makes.
    template <class Step>
    void Guard(ContentFault place, std::string expected, Step step)
    {
        try
        {
            step();
        }
        catch (...)
        {
            place.Expected = std::move(expected);
            place.Found = DescribeError(std::current_exception());
            _result.Faults.push_back(place.Text());
        }
    }

    IContentFolder& _source;
    IContentFolder& _build;
    const ContentBuildOptions& _options;
    ContentBuild _result;
    // Collects from the builder's construction until its end, and so covers every step of Run.
    ErrorCollector _errors;
    std::set<std::string> _prepared; // files
};

}

// The builder keeps only references to the folders and options, which is enough because it is gone
// when this returns.
ContentBuild BuildContent(IContentFolder& source, IContentFolder& build, const ContentBuildOptions& options)
{
    return Builder(source, build, options).Run();
}

}
