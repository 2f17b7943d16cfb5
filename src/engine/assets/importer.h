#pragma once

#include "engine/assets/bake.h"
#include "engine/assets/content_list.h"
#include "engine/assets/json.h"
#include "engine/describe/type_table.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// An importer turns a source, a file of another kind than the three texts, into assets, blueprints or scenes.
//
// - Describing is fast and needs no device. It gives texts as a person could have written them, with all that a
//   server knows; the content step goes on with them as with any other.
// - Baking makes what is large or slow. Only the content tool does it, and only for sources that have changed.

namespace Lib::Engine
{

class SourceFile;

struct Importer
{
    std::string Ending; // ".png"
    std::string Makers; // a hash of the code that bakes, see game_makers; another one bakes all sources anew
    std::function<void(SourceFile& source)> Describe;
    std::string Folder{}; // "Maps": only for the files below it
};

struct Importers
{
    // Replaces one of the same ending and folder.
    static void Add(Importer importer);

    // none for a file that is no source
    static const Importer* Find(std::string_view path);
};

// What an importer reads and gives while it describes one source. An error that it throws is a fault of that file.
class SourceFile
{
public:
    SourceFile(const IContentFolder& folder, const std::vector<std::string>& paths, std::string path,
               const Importer& importer, FaultReceiver faults);

    const std::string& Path() const { return _path; }       // "Battle/Ground/Grass.png"
    const std::string& Address() const { return _address; } // "Battle/Ground/Grass"
    const std::string& Bytes() const { return *_bytes; }

    // Another file that this one depends on, by its path in the content; none when there is no such file. A change
    // of it makes the source bake anew.
    const std::string* Include(const std::string& path);

    // all files of the content
    const std::vector<std::string>& Paths() const { return _paths; }

    // Reads NAME.import, if there is one, into a described record.
    template <class T>
    void ReadSettings(T& settings)
    {
        ReadSettings(&settings, *TypePointer<T>);
    }

    // `file` is the source or one that it includes; line 0 is the whole file. A source with faults is not baked.
    void Report(const std::string& file, int line, std::string expected, std::string found);
    void Report(const ContentFault& fault);

    // The text of a content file, at this source's address or any other.
    void Give(std::string address, ContentKind kind, const JsonValue& text);

    // The members of one asset of this class, at the source's address.
    void GiveAsset(std::string_view className, JsonValue::Object members);

    void AddBake(BakeStep step) { _steps.push_back(std::move(step)); }

private:
    friend class ImportedContent;

    void ReadSettings(void* settings, const TypeInfo& type);

    const IContentFolder& _folder;
    const std::vector<std::string>& _paths;
    std::string _path;
    std::string _address;
    FaultReceiver _faults;
    bool _hasFaults = false;

    std::map<std::string, std::string> _read;
    const std::string* _bytes;
    SourceHash _hash;

    std::vector<std::pair<std::string, std::string>> _given; // path and text
    std::vector<BakeStep> _steps;
};

// ".asset", ".blueprint" or ".scene"
const char* EndingOf(ContentKind kind);

// The fault at a line of a source; 0 is the whole file.
ContentFault FaultAtLine(std::string file, int line, std::string expected, std::string found);

}
