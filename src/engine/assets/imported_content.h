#pragma once

#include "engine/assets/bake.h"
#include "engine/assets/content_fault.h"
#include "engine/assets/content_folder.h"

#include <map>
#include <string>
#include <vector>

namespace Lib::Engine
{

class SourceFile;

// A content folder in which the texts that importers give stand in place of their sources.
class ImportedContent final : public IContentFolder
{
public:
    // Describes all sources. The folder must outlive this.
    ImportedContent(IContentFolder& folder, const FaultReceiver& faults);

    struct Source
    {
        std::string Path;
        SourceHash Hash; // of the file and all that it includes
        std::vector<BakeStep> Steps;
    };
    const std::vector<Source>& Sources() const { return _sources; }

    // none for a text that a person wrote
    const Source* SourceOf(const std::string& path) const;

    std::vector<std::string> List() const override;
    std::string Read(const std::string& path) const override;
    void Write(const std::string& path, std::string_view text) override;
    void Delete(const std::string& path) override { _folder.Delete(path); }

private:
    struct Given
    {
        std::string Text;
        std::size_t Source;
    };

    void Take(SourceFile& source, std::map<std::string, std::string>& owners);

    IContentFolder& _folder;
    std::vector<Source> _sources;
    std::map<std::string, Given> _given; // by path
};

}
