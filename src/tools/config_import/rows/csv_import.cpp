#include "tools/config_import/rows/csv_import.h"

#include "engine/describe/type_builder.h"
#include "engine/describe/type_table.h"

namespace App::ConfigImport
{

using namespace Lib::Engine;

void CSVImport::Import(ImportRun& run)
{
    if (run.ABTag.empty())
        run.ABTag = _abTag;

    run.Log("Importing...");
    Refresh(run.Assets);
    for (auto& sheet : run.Sheets)
        ImportSheet(run, sheet);
    run.Log("Finished.");
}

void CSVImport::Refresh(EditedAssets& assets)
{
    _mappers.clear();
    _typesByKeyword.clear();
    for (auto* blueprint : assets.GetBlueprints(ImportUtils::InContent(MappersFolder)))
        RunAt(assets.PathOf(*blueprint), [&] {
            std::vector<ConfigTypeMapper*> mappers;
            FindMappers(*blueprint, mappers);
            for (auto* mapper : mappers)
            {
                auto* type = mapper->TargetConfigType;
                if (!type)
                    throw ImportError("ConfigTypeMapper " + mapper->Name() + " type is null--has something changed?");
                if (std::ranges::count(_mappers, type, &ConfigTypeMapper::TargetConfigType) > 0)
                    throw ImportError(Format("Duplicate config mapper: {0}", type->FullName));
                _mappers.push_back(mapper);
            }
        });
}

std::vector<const ConfigTypeMapper*> CSVImport::GetMapperSequence(const ClassInfo& type) const
{
    auto distanceOf = [&](const ConfigTypeMapper* mapper) { return type.DistanceTo(*mapper->TargetConfigType); };

    std::vector<const ConfigTypeMapper*> sequence;
    for (auto* mapper : _mappers)
        if (distanceOf(mapper) >= 0)
            sequence.insert(std::ranges::upper_bound(sequence, distanceOf(mapper), std::greater(), distanceOf), mapper);
    return sequence;
}

const ConfigTypeMapper& CSVImport::GetRootMapper(const ClassInfo& type) const
{
    auto sequence = GetMapperSequence(type);
    if (sequence.empty())
        throw ImportError(Format("No mapper found for {0}", type.FullName));
    return *std::ranges::min(sequence, {}, [&](auto* mapper) { return type.DistanceTo(*mapper->TargetConfigType); });
}

const ClassInfo& CSVImport::GetTypeByKeyword(const std::string& keyword)
{
    if (auto known = _typesByKeyword.find(keyword); known != _typesByKeyword.end())
        return *known->second;

    std::vector<const ClassInfo*> types;
    std::ranges::transform(_mappers, std::back_inserter(types), &ConfigTypeMapper::TargetConfigType);
    std::ranges::copy_if(Types().All(), std::back_inserter(types), [](auto* type) { return IsImportable(*type); });
    for (auto* type : types)
        if (ConfigTypeMapper::GetTypeKeyword(*type) == keyword)
            return *(_typesByKeyword[keyword] = type);
    throw ImportError("No type found for keyword " + keyword);
}

// Exports pad it with empty cells.
static void CheckHeader(const ImportRun& run, const Sheet& sheet)
{
    auto& header = sheet.Rows.front();
    for (auto name : {SourceValues::TYPE_COLUMN_NAME, SourceValues::KEYWORD_COLUMN_NAME})
        if (std::ranges::count(header, name) == 0)
            throw ImportError(
                Format("{0}: expected a column \"{1}\", found {2}", sheet.PlaceOf(0), name, RenderRow(header)));

    for (auto& name : header)
        if (!name.empty() && std::ranges::count(header, name) > 1)
            throw ImportError(Format("{0}: expected one column \"{1}\", found more", sheet.PlaceOf(0), name));
        else if (!name.empty() && !SourceValues::IsVisible(name))
            run.Print(Format("{0}: the column \"{1}\" is not imported", sheet.Name, name));
}

void CSVImport::ImportSheet(ImportRun& run, const Sheet& sheet)
{
    run.Log("Importing from " + sheet.Name);
    if (sheet.Rows.empty())
        return;

    CheckHeader(run, sheet);
    for (std::size_t i = 1; i < sheet.Rows.size(); ++i)
        if (!Sheet::IsBlank(sheet.Rows[i]))
            RunAt(sheet.PlaceOf(i), [&] { ImportRow(run, sheet.Rows.front(), sheet.Rows[i], sheet.PlaceOf(i)); });
}

void CSVImport::ImportRow(ImportRun& run, const Row& header, const Row& row, const std::string& place)
{
    if (row.size() < header.size())
        throw ImportError(Format("expected {0} cells, found {1}", header.size(), row.size()));
    auto cell = [&](std::string_view name) {
        return row[std::size_t(std::ranges::find(header, name) - header.begin())];
    };

    const auto keyword = cell(SourceValues::TYPE_COLUMN_NAME);
    const UniqueNameConfigId id{GetTypeByKeyword(keyword), cell(SourceValues::KEYWORD_COLUMN_NAME)};
    auto* target = id.GetExistingAsset(run);
    if (!target)
        throw ImportError(CreateMissingConfigs ? "CreateMissingConfigs not implemented yet"
                                               : Format("Config {0} not found", id.Render()));

    run.Log("Importing " + id.Render());
    auto mappers = GetMapperSequence(id.Type);
    if (mappers.empty())
        throw ImportError(Format("Mapper not found for {0}", id.Type.FullName));

    SourceValues values(header, row);
    ImportLog log;
    for (auto* mapper : mappers)
        mapper->Import({run, *target, values, log});

    ++run.Rows;
    const auto name = Format("{0}, {1} {2}", place, keyword, id.UniqueName);
    for (auto& change : run.Assets.TakeChanges(place))
        run.Print(name + ": " + change);
    for (auto& error : log.Errors)
        error = place + error;
    log.Conclusion(run, name, values);
}

void ConfigMapper::Import(ImportRun& run)
{
    const auto file = run.Assets.PathOf(Node().Root());
    RunAt(file, [&] {
        if (!_target || !IsImportable(TypeOf(*_target)))
            throw ImportError("expected a config as its _target");

        Row header, row;
        for (auto& [name, text] : _sourceValues)
            header.push_back(name), row.push_back(text);
        SourceValues values(header, row);
        ImportLog log;
        const ImportContext context{run, *_target, values, log, CommonAddress};

        if (_importManager)
        {
            _importManager->Refresh(run.Assets);
            _importManager->GetRootMapper(TypeOf(*_target)).Import(context);
        }
        PerformTransfers(context);
    });

    for (auto& change : run.Assets.TakeChanges(file))
        run.Print(_target->Name() + ": " + change);
}

void CSVImport::Describe(TypeBuilder<CSVImport>& type)
{
    type.Define<SceneBehaviour, IImportJob>({FIELD(CreateMissingConfigs), FIELD(MappersFolder), FIELD(_abTag)});
}

void ConfigMapper::Describe(TypeBuilder<ConfigMapper>& type)
{
    type.Define<AMapper, IImportJob>({FIELD(_importManager), FIELD(_target), FIELD(_sourceValues)});
}

}
