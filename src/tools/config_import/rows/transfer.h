#pragma once

#include "tools/config_import/rows/assignment_pathway.h"

namespace App::ConfigImport
{

// Makes a value of cells. Its kinds are known only to the mappers' files.
class AExtractor
{
public:
    virtual ~AExtractor() = default;

    // It changes nothing but which cells count as used.
    virtual Value ExtractValue(const ImportContext& context, AssignmentPathway& target) const = 0;

    // what it reads, for reports
    virtual std::string RenderExports() const = 0;

    static void Describe(TypeBuilder<AExtractor>& type);
};

void RegisterExtractors(Lib::Engine::TypeTable& types);

// Carries cells to one place of a config.
struct Transfer
{
    std::unique_ptr<AExtractor> Extractor;
    ConfigImport::TargetValueAddress TargetValueAddress;

    // its failure is only reported
    bool Optional = true;

    // A failed one changes nothing. The file is that of its mapper.
    void PerformTransfer(ImportContext context, const std::string& file) const;

    // "power => Stats.Attack"
    std::string Render() const;

    static void Describe(TypeBuilder<Transfer>& type);
};

}
